import type { RequestOptions } from '../request/request';

/** For requests whose failure is told otherwise, or not at all. */
export const quiet = {
  showErrorPopup: false,
  showTimeoutPopup: false,
  showNoConnectionPopup: false,
} satisfies RequestOptions;

/** For those that never wait for a sign-in either. */
export const silent = { ...quiet, showExpirePopup: false } satisfies RequestOptions;

/** For those for which nobody waits: they cover nothing, and let whoever signs in go first. */
export const unnoticed = { ...silent, mask: false, waits: true } satisfies RequestOptions;

/**
 * For those that go before whatever the person asks next. A slow server has as long for them as for that: nothing else is
 * asked until it has answered.
 */
export const first: RequestOptions = { ...silent, mask: false };

/** For whoever reloads the page and waits for the server to know them. */
export const whileRestoring: RequestOptions = { ...silent, mask: false, timeout: 5000 };
