import { device } from '../../device/device';
import { uncovered } from '../request/view-mask';
import { fingerprintPrompts } from './fingerprint-prompts';
import { sqlite } from './sqlite';

export interface ActiveUser {
  readonly USER_NAME: string;
  readonly PASSWORD: string;
}

const active = 1;
const declined = 0;

const read = async (where: string, value: string | number) =>
  (
    await sqlite.query(
      `SELECT USER_NAME, PASSWORD FROM TOUCHIDS WHERE ${where} = ? COLLATE NOCASE`,
      [value],
      false,
    )
  ).rows as unknown as ActiveUser[];

const activeUsers = () => read('STATUS', active);

/** People type their names in small letters or capitals. */
const isNamed =
  (name: string) =>
  ({ USER_NAME }: ActiveUser) =>
    USER_NAME.toUpperCase() === name.toUpperCase();

const protect = async (password: string) => (await device.fingerprint?.protect(password)) ?? '';

/** The account whose finger is asked for. */
async function pick(users: readonly ActiveUser[]) {
  if (users.length < 2) return users[0];
  const name = await fingerprintPrompts().chooseUser(users.map(({ USER_NAME }) => USER_NAME));
  return users.find(({ USER_NAME }) => USER_NAME === name);
}

/** Whose finger it was, until the sign-in that follows. */
let released: ActiveUser | null = null;

/** Lets people who once signed in with a password sign in with a finger. */
export const touchId = {
  hasTouchPlugin: () => !!device.fingerprint,

  isTouchAvailable: async () => (await device.fingerprint?.isAvailable()) ?? false,

  hasActiveUsers: () =>
    activeUsers().then(
      (users) => users.length > 0,
      () => false,
    ),

  isUserCached: (userName: string) =>
    read('USER_NAME', userName).then(
      (users) => users.length > 0,
      () => false,
    ),

  /** After each sign-in: renews what is kept of the person, or offers the finger to somebody new. */
  async checkIfCached(userName: string, password: string): Promise<void> {
    if (!(await touchId.isTouchAvailable())) return;
    if (await touchId.isUserCached(userName)) return touchId.updateCredentials(userName, password);
    const answer = await uncovered(() => fingerprintPrompts().offer(userName));
    if (answer !== 'later') await touchId.saveCredentials(userName, password, answer === 'accept');
  },

  /**
   * True after a finger has opened an account, which `getActiveUser` then gives. False when no finger can be
   * asked for. Only the named person's finger counts where a name is given.
   */
  async requestFingerprint(userName?: string): Promise<boolean> {
    released = null;
    const { fingerprint } = device;
    if (!fingerprint || !(await fingerprint.isAvailable())) return false;
    const users = await activeUsers().catch(() => []);
    const user = await pick(userName === undefined ? users : users.filter(isNamed(userName)));
    if (!user) return false;
    try {
      const PASSWORD = await fingerprint.reveal(user.PASSWORD);
      released = { USER_NAME: user.USER_NAME, PASSWORD };
      return true;
    } catch (cause) {
      throw new Error('Unauthorized', { cause });
    }
  },

  /** The account that the last finger opened, once. */
  async getActiveUser(): Promise<ActiveUser | null> {
    const user = released;
    released = null;
    return user;
  },

  async saveCredentials(userName: string, password: string, isActive: boolean): Promise<void> {
    const kept = isActive ? await protect(password) : '';
    const sql = 'INSERT INTO TOUCHIDS (USER_NAME, PASSWORD, STATUS) VALUES (?, ?, ?)';
    await sqlite.query(sql, [userName, kept, isActive ? active : declined], false);
  },

  async updateCredentials(userName: string, password: string): Promise<void> {
    const user = (await activeUsers()).find(isNamed(userName));
    if (!user) return;
    const sql = 'UPDATE TOUCHIDS SET PASSWORD = ? WHERE USER_NAME = ? AND STATUS = ?';
    await sqlite.query(sql, [await protect(password), user.USER_NAME, active], false);
  },

  /** Forgets everybody's choice: all are asked anew. */
  async clearCache(): Promise<void> {
    await sqlite.query('DELETE FROM TOUCHIDS');
  },
};
