import { link } from '../../foundation/router';

/** Opens the sign-in page, or closes it. */
export const goToSignIn = link('login');
export const goToSignOut = link('logout');
export const goToForgotPage = link('account/forgot');
/** A customer's account at a glance, and its details. */
export const goToAccount = link('myaccount');
export const goToAccountDetails = link('userinfo');
