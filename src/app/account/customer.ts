import { html, nothing } from '../../foundation/component';
import { digitsOf, formatPhoneNumber } from '../../foundation/text';
import { user } from '../../data/session/current';
import { TqCom } from '../../data/session/tq-com';

/** The customer who is signed in. */
export const customer = () => (user.userData instanceof TqCom ? user.userData : null);

export const phoneLink = (phone: string | null | undefined) =>
  phone ? html`<a class="link" href="tel:${digitsOf(phone)}">${formatPhoneNumber(phone)}</a>` : nothing;

export const mailLink = (address: string | null | undefined) =>
  address ? html`<a class="link" href="mailto:${address}">${address}</a>` : nothing;

export const cityLine = (city = '', state = '', postalCode = '') =>
  city || state ? `${city}, ${state} ${postalCode}` : postalCode;
