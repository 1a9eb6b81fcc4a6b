import { linkSession } from '../request/session-link';
import { Session } from './session';
import { SignIn } from './sign-in';

/** The one session of the page, its person, and how people sign in and out. */
export const session = new Session();
export const { user } = session;
export const signIn = new SignIn(session);

linkSession(signIn);
