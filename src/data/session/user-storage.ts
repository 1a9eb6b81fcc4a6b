import { keepText, ORDER_KEY } from '../../foundation/kept-texts';
import { since } from '../../foundation/since';

/** What lasts as long as the browser's session; nothing outside a browser. */
const storage = () => globalThis.sessionStorage as Storage | undefined;

/** What every tab of the browser has to know of the session in which they work. */
const common = () => globalThis.localStorage as Storage | undefined;

const keepForTab = (key: string, text: string) => storage()?.setItem(key, text);

function write(key: string, text: string, keep = keepForTab) {
  try {
    keep(key, text);
  } catch {
    // A full storage costs the user a sign-in after a reload, not their work now.
  }
}

function read(key: string, place = storage): unknown {
  try {
    return JSON.parse(place()?.getItem(key) ?? 'null');
  } catch {
    return null;
  }
}

const userKey = 'userData';
const cookieKey = 'Cookie';
const untoldKey = 'untoldLocation';
const lateKey = 'lateFor';

export const userStorage = {
  readUser: () => read(userKey),
  writeUser: (data: object) => write(userKey, JSON.stringify(data)),
  /** Whom the sign-in page greets: pairs of name and value. */
  writeCookie: (cookie: string) => write(cookieKey, cookie),
  readCookie: () => storage()?.getItem(cookieKey) ?? '',
  /** Whom the server may hold at another location than they see. */
  writeUntold: (userId: string | null) => write(untoldKey, JSON.stringify(userId), keepText),
  readUntold: () => read(untoldKey, common),
  /** How long from now on the server may still move somebody to a place that they don't see, whichever tab asked for it. */
  writeLate: (length: number) => write(lateKey, JSON.stringify([Date.now(), length]), keepText),
  get isLate() {
    const [from, length] = (read(lateKey, common) ?? []) as number[];
    return since(from!) < length!;
  },
  clear() {
    const orders = storage()?.getItem(ORDER_KEY);
    storage()?.clear();
    if (orders) write(ORDER_KEY, orders);
  },
};
