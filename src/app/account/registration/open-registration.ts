/*
 * Shows a newly created registration page at each call, in the wide form.
 */
import { create } from '../../../foundation/component';
import { showSignInPage } from '../sign-in-pages';
import { RegistrationPage } from './registration-page';

export const openRegistration = () => showSignInPage(create(RegistrationPage), { isWide: true });
