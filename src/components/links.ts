import { link } from '../foundation/router';

// The application's own pages, which every feature may open.

/** The tabs; those of orders and the cart belong to their features. */
export const goToHome = link('');
export const goToSearch = link('search');
export const goToMore = link('more');

/** Opens the sign-in page, or closes it. */
export const goToSignIn = link('login');
export const goToSignOut = link('logout');
export const goToForgotPage = link('account/forgot');
/** A customer's account at a glance, and its details. */
export const goToAccount = link('myaccount');
/** Also with the accounts to choose from. */
export const goToAccountDetails = link('userinfo', {} as { readonly change?: true });

/** Where staff choose for which location they act. */
export const goToLocationChoice = link('selectloc');
/** Calls the customer service. */
export const callService = link('call');
