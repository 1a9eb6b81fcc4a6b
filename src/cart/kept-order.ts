import { isObject } from '../data/request/error-codes';
import { device } from '../device/device';
import { keepText, ORDER_KEY as key } from '../foundation/kept-texts';

const keys = {
  order: key,
  time: `${key}-lastUpd`,
  owner: `${key}-userId`,
  home: `${key}-locAfterOrder`,
  lines: 'cartItems',
  orderNo: 'cartItems-orderNo',
} as const;
const asides = `${key}-aside`;
const begun = `${key}-begun`;
const unread = `${key}-unread`;

/** The texts under these names. */
type Kept = { readonly [Name in keyof typeof keys]?: string | null };

/** What one tab keeps beyond a reload. A device has only one, and forgets it when it ends the application unseen. */
const ofTab = () => (device.isNative ? localStorage : sessionStorage);

/** Days after which nobody goes on with an order that was left. */
const maxAge = 30;
const day = 86_400_000;

/** Whose an order is, and its number where it lies at the server. */
export interface Belonging {
  readonly owner: string;
  readonly orderNo: string;
}

interface OfTab {
  readonly owner: string;
  readonly order: Record<string, unknown>;
  readonly home: string | null;
}

/** What was placed, and whose it is. */
export interface Unread {
  readonly owner: string;
  readonly isQuote: boolean;
  readonly orderCtlNo: string;
}

function parsed(text: string | null | undefined): unknown {
  try {
    return JSON.parse(text ?? 'null');
  } catch {
    return null;
  }
}

const isFresh = ({ time }: Kept) => !(Math.trunc((Date.now() - Number(time ?? Number.NaN)) / day) > maxAge);

const present = (): Kept =>
  Object.fromEntries(Object.entries(keys).map(([name, each]) => [name, localStorage.getItem(each)]));

function put(kept: Kept) {
  for (const [name, text] of Object.entries(kept))
    if (text === null) localStorage.removeItem(keys[name as keyof Kept]);
    else keepText(keys[name as keyof Kept], text);
}

/** A copy of a tab has what that one keeps, which nobody has left. */
const isCopy = tried(() => {
  const left = `${key}-left`;
  const isLeft = sessionStorage.getItem(left) !== null;
  const stay = () => sessionStorage.removeItem(left);
  stay();
  addEventListener('pageshow', stay);
  addEventListener('pagehide', () => tried(() => sessionStorage.setItem(left, 'true'), undefined));
  return !isLeft && sessionStorage.getItem(key) !== null;
}, false);

const nothing: Kept = { order: null, time: null, owner: null, home: null, lines: null, orderNo: null };

/** The orders of those in whose place somebody else has begun one, by owner. */
function putAside(): Readonly<Record<string, Kept>> {
  const all = (parsed(localStorage.getItem(asides)) ?? {}) as Readonly<Record<string, Kept>>;
  return Object.fromEntries(Object.entries(all).filter(([, kept]) => isFresh(kept)));
}

function keepAll(name: string, all: object) {
  if (Object.keys(all).length) keepText(name, JSON.stringify(all));
  else localStorage.removeItem(name);
}

/** What staff have open in this tab, by owner. */
const allOfTab = () => (parsed(sessionStorage.getItem(key)) ?? {}) as Readonly<Record<string, OfTab>>;

const setAside = (all: Readonly<Record<string, Kept>>) => keepAll(asides, all);

/** How staff find an order wherever they are: by its number alone they do only at its location. */
export const fullNumber = ({ tqLoc, orderCtlNo }: { tqLoc?: unknown; orderCtlNo?: unknown }) =>
  [tqLoc, orderCtlNo].filter(Boolean).join(' ');

/** The order's own number in that. */
export const numberIn = (full: string) => full.split(' ').at(-1);

/** By full number, whose the orders are that staff have begun in any tab and nobody has placed. */
const allBegun = () => Object.entries((parsed(localStorage.getItem(begun)) ?? {}) as Record<string, string>);

/** Another order has taken the place of the one before in this tab. */
function noteBegun(before: OfTab | undefined, { owner, order }: OfTab) {
  const { orderCtlNo, orderTypeCd } = order;
  // With another customer it may have gone to another location.
  const known = [before?.order.orderCtlNo, orderCtlNo];
  const others = allBegun().filter(([each]) => !known.includes(numberIn(each)));
  const own = orderCtlNo && orderTypeCd === 'U' ? [[fullNumber(order), owner]] : [];
  keepAll(begun, Object.fromEntries([...others, ...own]));
}

function find(owner: string): Kept | null {
  const kept = present();
  if (kept.owner !== owner) return putAside()[owner] ?? null;
  if (isFresh(kept)) return kept;
  put(nothing);
  return null;
}

/** Makes room for an owner. The order of somebody else waits for them. */
function claim(owner: string) {
  const before = present();
  if (before.owner === owner) return;
  const { [owner]: own, ...others } = putAside();
  const isWaiting = before.owner && isFresh(before);
  setAside(isWaiting ? { ...others, [before.owner]: before } : others);
  put({ ...nothing, ...own });
}

/** What isn't allowed to be kept, or has no room, lasts until the page is closed. */
function tried<T>(step: () => T, otherwise: T): T {
  try {
    return step();
  } catch {
    return otherwise;
  }
}

/** What the browser holds between two visits: one order at a time, of whoever began it, and the carts of others. */
export const keptOrder = {
  /** Null when there is none of theirs, or it is too old. */
  read: (owner: string): Record<string, unknown> | null =>
    tried(() => {
      const kept = find(owner);
      const data = parsed(kept?.order);
      return kept && (isObject(data) ? data : {});
    }, {}),

  /** Waits for them while the browser keeps that of somebody else. */
  isAside: (owner: string, orderNo: string): boolean =>
    tried(() => !!putAside()[owner]?.order?.includes(`"orderCtlNo":"${orderNo}"`), false),

  /** Null when those that are kept belong to another order. */
  readLines: ({ owner, orderNo }: Belonging): readonly object[] | null =>
    tried(() => {
      const kept = find(owner);
      if (!kept || (kept.orderNo ?? orderNo) !== orderNo) return null;
      const lines = parsed(kept.lines);
      return Array.isArray(lines) ? lines : [];
    }, null),

  /** The location to which staff return afterwards. */
  home: (owner: string): string | null => tried(() => find(owner)?.home || null, null),

  /** What this tab had open at its start is open in the one of which it is a copy. */
  isCopy,

  /** What staff had open in this tab before a reload: another tab may have begun an order since. */
  readOfTab: (owner: string): OfTab | null => tried(() => allOfTab()[owner] ?? null, null),

  writeOfTab: (kept: OfTab) =>
    tried(() => {
      const before = allOfTab();
      sessionStorage.setItem(key, JSON.stringify({ ...before, [kept.owner]: kept }));
      noteBegun(before[kept.owner], kept);
    }, undefined),

  /** Full numbers of what staff have begun and not placed, also in tabs that are closed by now: no list has them. */
  begun: (owner: string): readonly string[] =>
    tried(() => allBegun().flatMap(([orderNo, whose]) => (whose === owner ? orderNo : [])), []),

  /** Their owner has signed out, and read what they leave. */
  forget: (owner: string) =>
    tried(() => {
      // Other tabs, where they are asked to sign in again, lose only an order that is gone.
      if (localStorage.getItem(keys.owner) === owner) localStorage.setItem(keys.order, '{}');
      keptOrder.drop(owner);
      keepAll(begun, Object.fromEntries(allBegun().filter(([, whose]) => whose !== owner)));
      sessionStorage.setItem(key, JSON.stringify({ ...allOfTab(), [owner]: undefined }));
    }, undefined),

  /** Nobody has one. */
  get isGone(): boolean {
    return tried(() => localStorage.getItem(keys.owner) === null, false);
  },

  /** False when there is no room. */
  write: (owner: string, more: Kept): boolean =>
    tried(() => {
      claim(owner);
      put({ ...more, owner, time: String(Date.now()) });
      return true;
    }, false),

  writeLines: ({ owner, orderNo }: Belonging, lines: readonly object[]): boolean =>
    keptOrder.write(owner, { lines: lines.length ? JSON.stringify(lines) : null, orderNo }),

  /** The last one that was placed in this tab, until its person has read so. */
  get unread(): Unread | null {
    return tried(() => parsed(ofTab().getItem(unread)) as Unread | null, null);
  },
  set unread(placed: Unread | null) {
    tried(() => ofTab().setItem(unread, JSON.stringify(placed)), undefined);
  },

  /** Leaves what belongs to somebody else. */
  drop: (owner: string) =>
    tried(() => {
      if (localStorage.getItem(keys.owner) === owner) put(nothing);
      const { [owner]: _, ...others } = putAside();
      setAside(others);
    }, undefined),
};
