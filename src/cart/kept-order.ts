import { isObject } from '../data/request/error-codes';

const key = 'orderData';
const keys = {
  order: key,
  time: `${key}-lastUpd`,
  owner: `${key}-userId`,
  home: `${key}-locAfterOrder`,
  lines: 'cartItems',
};

/** Days after which nobody goes on with an order that was left. */
const maxAge = 30;
const day = 86_400_000;

/** What the browser holds between two visits: one order at a time, of whoever began it. The cart keeps its lines. */
export const keptOrder = {
  /** Null when it belongs to somebody else, who may still come back, or is too old. */
  read(owner: string): Record<string, unknown> | null {
    try {
      if (localStorage.getItem(keys.owner) !== owner) return null;
      const time = Number(localStorage.getItem(keys.time) ?? Number.NaN);
      if (Math.trunc((Date.now() - time) / day) > maxAge) {
        keptOrder.drop(owner);
        return null;
      }
      const data: unknown = JSON.parse(localStorage.getItem(keys.order) ?? 'null');
      return isObject(data) ? data : {};
    } catch {
      return {};
    }
  },

  /** Nobody has one. */
  get isGone(): boolean {
    try {
      return localStorage.getItem(keys.owner) === null;
    } catch {
      return false;
    }
  },

  /** The location to which staff return afterwards. */
  get home(): string | null {
    try {
      return localStorage.getItem(keys.home) || null;
    } catch {
      return null;
    }
  },

  write(owner: string, data: object, home: string | null) {
    try {
      localStorage.setItem(keys.home, home ?? '');
      localStorage.setItem(keys.order, JSON.stringify(data));
      localStorage.setItem(keys.time, String(Date.now()));
      localStorage.setItem(keys.owner, owner);
    } catch {
      // It then lasts until the page is closed.
    }
  },

  /** Leaves what belongs to somebody else. */
  drop(owner: string) {
    try {
      if (localStorage.getItem(keys.owner) !== owner) return;
      for (const each of Object.values(keys)) localStorage.removeItem(each);
    } catch {
      // Nothing is kept where nothing may be.
    }
  },
};
