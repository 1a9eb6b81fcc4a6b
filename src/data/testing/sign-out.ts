import { afterAll, afterEach } from 'vitest';
import { requestQueue } from '../request/request-queue';
import { user } from '../session/current';
import { recordOf } from '../session/user-records';
import { userStorage } from '../session/user-storage';

/** Nobody signs in again whom a test has locked out: the next one's requests would wait for them. */
afterEach(() => requestQueue.clear());

/** The files of tests share one page: whoever one of them has signed in is gone for the next. */
afterAll(() => {
  if (user.isLoggedIn) user.setUserData(recordOf({ type: 'GUEST' }));
  userStorage.writeUntold(null);
});
