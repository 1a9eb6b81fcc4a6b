/** What lasts as long as the browser's session; nothing outside a browser. */
const storage = () => globalThis.sessionStorage as Storage | undefined;

function write(key: string, text: string) {
  try {
    storage()?.setItem(key, text);
  } catch {
    // A full storage costs the user a sign-in after a reload, not their work now.
  }
}

function read(key: string): unknown {
  try {
    return JSON.parse(storage()?.getItem(key) ?? 'null');
  } catch {
    return null;
  }
}

const userKey = 'userData';
const cookieKey = 'Cookie';
const untoldKey = 'untoldLocation';

export const userStorage = {
  readUser: () => read(userKey),
  writeUser: (data: object) => write(userKey, JSON.stringify(data)),
  /** Whom the sign-in page greets: pairs of name and value. */
  writeCookie: (cookie: string) => write(cookieKey, cookie),
  readCookie: () => storage()?.getItem(cookieKey) ?? '',
  /** Whom the server may hold at another location than they see. */
  writeUntold: (userId: string | null) => write(untoldKey, JSON.stringify(userId)),
  readUntold: () => read(untoldKey),
  clear: () => storage()?.clear(),
};
