import type { RequestOptions } from '../request/request';

/** For requests whose failure is told otherwise, or not at all, and which never wait for a sign-in. */
export const silent: RequestOptions = {
  showErrorPopup: false,
  showExpirePopup: false,
  showTimeoutPopup: false,
  showNoConnectionPopup: false,
};
