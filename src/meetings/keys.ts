import { logging } from '../data/logging';
import { session, user } from '../data/session/current';
import { device } from '../device/device';
import { isPlainObject } from '../foundation/values';

export interface MeetingKey {
  readonly email: string;
  readonly meetingKey: string;
}

type Keys = Readonly<Record<string, MeetingKey | null>>;

const CACHE_KEY = 'MEETING_KEY_CACHE';
/** Who was signed in last: their keys are nobody else's. */
const OWNER = 'MEETING_KEY_OWNER';
/** Earlier versions didn't note whose keys they kept: whoever signs in first goes on with them. */
const UNKNOWN = 'unknown';

function parsed(text: string | null): Keys | null {
  try {
    const read: unknown = JSON.parse(text ?? '');
    return isPlainObject(read) ? (read as Keys) : null;
  } catch {
    return null;
  }
}

/**
 * With which mail address and key the person has opened private meetings. The device keeps them in its protected
 * storage, a browser until the page is left.
 */
export class MeetingKeys {
  #keys: Keys = {};
  #owner = '';
  /** One after the other, so that the latest state is what stays. */
  #writing: Promise<unknown> = Promise.resolve();
  /** What the device has kept is here. */
  readonly ready = this.#read().catch((error: unknown) => logging.error(error));

  async #read() {
    await device.ready;
    const [kept, owner] = await Promise.all([device.vault?.read(CACHE_KEY), device.vault?.read(OWNER)]);
    this.#owner = owner ?? '';
    this.#keys = parsed(kept ?? null) ?? {};
    // Earlier versions kept them where everybody could read them.
    const clear = globalThis.localStorage?.getItem(CACHE_KEY) ?? null;
    if (clear === null) return;
    if (!kept) this.#keys = parsed(clear) ?? {};
    await device.vault?.write(CACHE_KEY, JSON.stringify(this.#keys));
    localStorage.removeItem(CACHE_KEY);
    if (!this.#owner) this.#write(OWNER, (this.#owner = UNKNOWN));
  }

  #write(name: string, text: string) {
    this.#writing = this.#writing
      .then(() => device.vault?.write(name, text))
      .catch((error: unknown) => logging.error(error));
  }

  #change(keys: Keys) {
    this.#keys = keys;
    this.#write(CACHE_KEY, JSON.stringify(keys));
  }

  getDataFor(meetingId: string): MeetingKey | null {
    return Object.hasOwn(this.#keys, meetingId) ? this.#keys[meetingId]! : null;
  }

  cacheDataFor(meetingId: string, email: string, meetingKey: string) {
    this.#change({ ...this.#keys, [meetingId]: { email, meetingKey } });
  }

  clearCacheFor(meetingId: string) {
    this.#change({ ...this.#keys, [meetingId]: null });
  }

  /** As the server is asked: null for what isn't known. */
  paramsFor(meetingId: string) {
    const { email = null, meetingKey = null } = this.getDataFor(meetingId) ?? {};
    return { email, meetingKey };
  }

  async forgetAll() {
    await this.ready;
    if (Object.keys(this.#keys).length) this.#change({});
    if (this.#owner) this.#write(OWNER, (this.#owner = ''));
  }

  /** Somebody is signed in: keys of somebody else go, also those of a guest. */
  async belongTo(person: string) {
    await this.ready;
    if (person === this.#owner) return;
    if (this.#owner !== UNKNOWN) await this.forgetAll();
    this.#write(OWNER, (this.#owner = person));
  }
}

export const meetingKeys = new MeetingKeys();

const followUser = () => {
  if (user.isLoggedIn && user.userId) void meetingKeys.belongTo(`${user.userType} ${user.userId}`);
};
followUser();
user.on('user_changed', followUser);
// Who is only signed out for being idle comes back.
session.on('logout', (_session, { isIdle }) => {
  if (!isIdle) void meetingKeys.forgetAll();
});
