// What only signing in needs: the first screen does without it, and the pages where people sign in bring it along.
export { accountOnDevice } from './account-on-device';
export { authenticate } from './authenticate';
export { LOGIN_ERRORS, loginMessage } from './login-failure';
export { accountToKeep, offlineReply } from './offline-reply';
export { takeBackPlace } from './take-back-place';
