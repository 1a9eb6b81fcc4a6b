import { html, nothing } from '../../foundation/component';
import {
  formatPhoneNumber,
  fromAbroad,
  hasMoreDigits,
  isForeign,
  withoutExtension,
} from '../../foundation/phone-number';
import { digitsOf } from '../../foundation/text';
import './contact.css';

/** The server may write a telephone number as a number. */
type PhoneNumber = string | number | null | undefined;

/** A telephone number as it reads; one with more digits than usual, such as of another country, as it was written. */
export const phoneText = (phone: PhoneNumber) =>
  phone && (isForeign(phone) || hasMoreDigits(phone)) ? phone : formatPhoneNumber(phone);

/** What is dialled: without its +, a number of another country would be one of this country. */
export const dialled = (phone: PhoneNumber) => {
  const text = fromAbroad(String(phone ?? '').trim());
  const digits = digitsOf(withoutExtension(text));
  return digits && (text.startsWith('+') ? '+' : '') + digits;
};

/** Where somebody is reached; nothing without a number or an address, as where somebody has written "see Bob". */
export const phoneLink = (phone: PhoneNumber) =>
  dialled(phone) ? html`<a class="link" href="tel:${dialled(phone)}">${phoneText(phone)}</a>` : nothing;

/** A long address goes on below with its "@". */
const breakable = (address: string) => address.split(/(?=@)/).map((part) => html`${part}<wbr />`);

/** Nothing in it can add a receiver or a text. */
export const mailAddress = (address: string) =>
  `mailto:${encodeURIComponent(address).replaceAll('%40', '@')}`;

export const mailLink = (address: string | null | undefined) =>
  address ? html`<a class="link" href=${mailAddress(address)}>${breakable(address)}</a>` : nothing;

/** Both in one line where there is room, in the row of a person. */
export const reached = (phone: string | null | undefined, address: string | null | undefined) =>
  phone || address ? html`<span class="reached">${phoneLink(phone)}${mailLink(address)}</span>` : nothing;

type Given = string | null;

/** City, state and postal code as they stand on a letter. */
export const cityLine = (city?: Given, state?: Given, postalCode?: Given) =>
  [(city || state) && `${city ?? ''},`, state, postalCode].filter(Boolean).join(' ');

/** Each on a line of its own, without those that are empty. */
export const lines = (...texts: readonly unknown[]) =>
  texts.filter((each) => each && each !== nothing).map((each) => html`<div>${each}</div>`);

/** Texts and templates in one, with a separator between those that are there. */
export const parted = (...parts: readonly unknown[]) =>
  parts
    .filter((each) => each && each !== nothing)
    .map((each, index) => html`${index ? ' - ' : nothing}${each}`);

/** A number that is read letter by letter; nothing without one. */
export const code = (text: string) => (text ? html`<span class="code">${text}</span>` : nothing);

/** As somebody has typed it, line by line. */
export const typed = (text: string) => html`${lines(...text.split('\n'))}`;
