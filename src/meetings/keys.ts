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
/** Those of guests, while the device keeps the keys of somebody who has been idle. */
const GUESTS = 'MEETING_KEY_GUESTS';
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
  readonly #keys: Record<string, Keys> = {};
  #owner = '';
  #person = '';
  /** One after the other, so that the latest state is what stays. */
  #writing: Promise<unknown> = Promise.resolve();
  /** What the device has kept is here. */
  readonly ready = this.#read().catch((error: unknown) => logging.error(error));

  async #read() {
    await device.ready;
    const names = [CACHE_KEY, GUESTS, OWNER];
    const [kept, guests, owner] = await Promise.all(names.map(async (name) => device.vault?.read(name)));
    this.#owner = owner ?? '';
    this.#keys[CACHE_KEY] = parsed(kept ?? null) ?? {};
    this.#keys[GUESTS] = parsed(guests ?? null) ?? {};
    // Earlier versions kept them where everybody could read them.
    const clear = globalThis.localStorage?.getItem(CACHE_KEY) ?? null;
    if (clear === null) return;
    if (!kept) this.#keys[CACHE_KEY] = parsed(clear) ?? {};
    await device.vault?.write(CACHE_KEY, JSON.stringify(this.#keys[CACHE_KEY]));
    localStorage.removeItem(CACHE_KEY);
    if (!this.#owner) this.#write(OWNER, (this.#owner = UNKNOWN));
  }

  #write(name: string, text: string) {
    this.#writing = this.#writing
      .then(() => device.vault?.write(name, text))
      .catch((error: unknown) => logging.error(error));
  }

  /** Whose keys count now. */
  get #place() {
    return [this.#person, '', UNKNOWN].includes(this.#owner) ? CACHE_KEY : GUESTS;
  }

  get #current() {
    return this.#keys[this.#place] ?? {};
  }

  #change(keys: Keys, place = this.#place) {
    this.#keys[place] = keys;
    this.#write(place, JSON.stringify(keys));
  }

  getDataFor(meetingId: string): MeetingKey | null {
    return Object.hasOwn(this.#current, meetingId) ? this.#current[meetingId]! : null;
  }

  cacheDataFor(meetingId: string, email: string, meetingKey: string) {
    this.#change({ ...this.#current, [meetingId]: { email, meetingKey } });
  }

  clearCacheFor(meetingId: string) {
    this.#change({ ...this.#current, [meetingId]: null });
  }

  /** As the server is asked: null for what isn't known. */
  paramsFor(meetingId: string) {
    const { email = null, meetingKey = null } = this.getDataFor(meetingId) ?? {};
    return { email, meetingKey };
  }

  async forgetAll() {
    await this.ready;
    for (const [place, keys] of Object.entries(this.#keys))
      if (Object.keys(keys).length) this.#change({}, place);
    if (this.#owner) this.#write(OWNER, (this.#owner = ''));
  }

  /** Whoever signs in loses keys of somebody else, also those of a guest. Guests, '', don't use a person's. */
  async belongTo(person: string) {
    this.#person = person;
    await this.ready;
    if (!person || person !== this.#person) return;
    if (person === this.#owner) return this.#change({}, GUESTS);
    if (this.#owner !== UNKNOWN) await this.forgetAll();
    this.#write(OWNER, (this.#owner = person));
  }
}

export const meetingKeys = new MeetingKeys();

const followUser = () =>
  void meetingKeys.belongTo(user.isLoggedIn && user.userId ? `${user.userType} ${user.userId}` : '');
followUser();
user.on('user_changed', followUser);
// Who is only signed out for being idle comes back.
session.on('logout', (_session, { isIdle }) => {
  if (!isIdle) void meetingKeys.forgetAll();
});
