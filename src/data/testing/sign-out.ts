import { afterAll } from 'vitest';
import { user } from '../session/current';
import { recordOf } from '../session/user-records';
import { userStorage } from '../session/user-storage';

/** The files of tests share one page: whoever one of them has signed in is gone for the next. */
afterAll(() => {
  if (user.isLoggedIn) user.setUserData(recordOf({ type: 'GUEST' }));
  userStorage.writeUntold(null);
});
