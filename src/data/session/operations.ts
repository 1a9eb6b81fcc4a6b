import { operation } from '../request/operation';
import type { SignInReply } from './sign-in-reply';

// What the session and its person ask of the server: everybody loads this at the start.

export const login = operation({ name: 'authentication.login', changes: [], reply: {} as SignInReply });
export const logout = operation({ name: 'authentication.logout', changes: [] });
/** Where the server may hold the person elsewhere, it is told at once where they are: they can simply try again. */
const takenBack = {
  timeoutTitle: 'Request Timeout',
  timeoutMessage: 'The request timed out. Please try again later.',
} as const;
export const switchAccount = operation({
  name: 'authentication.switch',
  changes: [],
  answers: 'userInfo',
  options: takenBack,
  reply: {} as SignInReply,
});
export const checkStatus = operation({ name: 'tqMobileLog.checkStatus', shows: [] });
export const changeRollup = operation({
  name: 'TqMobileRollup.ChangeLocation',
  changes: [],
  options: takenBack,
});
export const changeLocation = operation({
  name: 'tqMobileRollup.changeLocation',
  changes: [],
  options: takenBack,
});
export const notifications = operation({
  name: 'TorvekMobileNotification.Notifications',
  shows: ['counts', 'savings'],
  rights: ['loggedIn'],
});
