import { device } from '../../device/device';
import { keepText } from '../../foundation/kept-texts';
import { digest } from '../../foundation/text';
import { isObject } from '../request/error-codes';
import { TqCom } from './tq-com';
import { Ulda } from './ulda';
import { recordOf, type UserRecord } from './user-records';
import { since } from '../../foundation/since';

/** How long a tab that closed while it changed the session can hold up the others. */
const longestChange = 30_000;
const useInterval = 10_000;

const keys = { mark: 'session', user: 'sessionUser', change: 'sessionChange', use: 'sessionUse' };
const self = Math.random().toString(36).slice(2);

/** Nothing in the device's shell, which has one page only, and where the browser refuses. */
function read(key: string): string | null {
  try {
    return device.isNative ? null : localStorage.getItem(key);
  } catch {
    return null;
  }
}

function write(key: string, text: string | null) {
  if (device.isNative) return;
  try {
    if (text === null) localStorage.removeItem(key);
    else keepText(key, text);
  } catch {
    // Each tab then knows only of itself: what stood there would mislead the others.
    globalThis.localStorage?.removeItem(key);
  }
}

/** Whether a tab has noted itself within this time; the clock may have been put back since. */
function isNoted(key: string, age: number, isOther = (_tab: string) => true) {
  const [tab, time] = read(key)?.split(' ') ?? [];
  return tab !== undefined && isOther(tab) && since(Number(time)) < age;
}

const isNotedByOthers = (key: string, age: number) => isNoted(key, age, (tab) => tab !== self);

const note = (key: string) => write(key, `${self} ${Date.now()}`);

/** The account or location for which the server holds the session. */
export function placeOf(user: UserRecord | null) {
  if (user instanceof Ulda) return user.currentRollup;
  return user instanceof TqCom ? `${user.branchNum}${user.customerNum}` : '';
}

/** Null for a guest. */
const markOf = (user: UserRecord | null, session = digest(user?.sessionId ?? '')) =>
  user instanceof Ulda || user instanceof TqCom
    ? [session, user.type, user.userId, placeOf(user)].join(' ')
    : null;

const markedSession = () => read(keys.mark)?.split(' ')[0];

/** But for the session's id, which is the server's to tell. */
const writeUser = (user: UserRecord | '' | null) =>
  write(
    keys.user,
    user && JSON.stringify({ ...user.getData({ persist: true }), type: user.type, sessionId: null }),
  );

const endChange = () => void (read(keys.change)?.startsWith(self) && write(keys.change, null));
/** What a page still does when it is closed or loaded anew, as its requests fail, nobody ends any more. */
let isLeft = false;
// The others don't wait for a tab that is closed meanwhile.
for (const event of ['pagehide', 'pageshow'])
  globalThis.window?.addEventListener(event, () => {
    isLeft = event === 'pagehide';
    // A page is shown once its pictures are there: somebody may be signing in by then.
    if (isLeft) endChange();
  });

let own: string | null = null;
/** How many of this tab's own are under way. */
let changes = 0;

/** The tabs of a browser share its cookie, and so one session at the server: here they tell each other whose it is. */
export const tabs = {
  /** What the tab that changed the session last has made of it. */
  get mark() {
    return read(keys.mark);
  },

  /** Whether another tab has changed the session since this one last said whose it is. */
  get hasNews() {
    return tabs.mark !== own;
  },

  knows: (user: UserRecord | null) => tabs.mark === markOf(user),

  /** The session is this person's from now on. */
  tell(user: UserRecord | null) {
    // Whoever goes on without the server's answer has no id: theirs is still the session that the other tabs know.
    const mark = markOf(user, user?.sessionId ? undefined : markedSession());
    // A full storage may tell that there is somebody, and not who: a tab that begins as a guest's then ends no session.
    const isUnreadable = !mark && tabs.hasNews && !tabs.user;
    if (mark !== tabs.mark && !isUnreadable) {
      writeUser(mark && user);
      write(keys.mark, mark);
    }
    own = tabs.mark;
  },

  /** More is known of the person by now. */
  renew: (user: UserRecord) => tabs.knows(user) && writeUser(user),

  /** Whose the session is; the server knows its id. */
  get user(): UserRecord | null {
    try {
      const data: unknown = tabs.mark && JSON.parse(read(keys.user) ?? 'null');
      return isObject(data) ? recordOf(data) : null;
    } catch {
      return null;
    }
  },

  isSession: (sessionId: string | null) => markedSession() === digest(sessionId ?? ''),

  /** Holds back the requests of the other tabs, which would meet a session that isn't theirs or not there yet. */
  async change<T>(step: () => Promise<T>): Promise<T> {
    if (!isLeft) note(keys.change);
    changes++;
    try {
      return await step();
    } finally {
      // Once they can read whose it is.
      setTimeout(() => --changes || endChange());
    }
  },

  /** While another tab changes the session. */
  get changing(): Promise<void> | null {
    if (!isNotedByOthers(keys.change, longestChange)) return null;
    return new Promise<void>((resolve) => setTimeout(resolve, 50)).then(() => tabs.changing ?? undefined);
  },

  /** Idle time counts for the browser, not for a tab. */
  noteUse() {
    if (!isNoted(keys.use, useInterval, (tab) => tab === self)) note(keys.use);
  },

  /** Whether whoever the browser has kept was there a moment ago. The device's shell keeps people itself. */
  wasUsedWithin: (time: number) => device.isNative || isNoted(keys.use, time),

  isUsedElsewhere: (time: number) => isNotedByOthers(keys.use, time),
};
