/*
 * Turns address and card records into small read-only displays. An address becomes lines of text,
 * with city and telephone number composed by the helpers here and in contact; a card becomes its
 * brand's icon, its name and its last digits. Empty parts of an address take up no line.
 */
import { define, Display, html, nothing } from '../../foundation/component';
import { icon, type IconName } from '../../foundation/controls';
import { CREDIT } from '../../data/constants';
import type { Address } from '../../data/common/address';
import type { PaymentCard } from '../../data/common/payment-card';
import { cityLine, lines, phoneText } from './contact';

function phoneLine({ PHONE, PHONE_EXT }: Address) {
  // An extension of blanks counts as none. Adding this text, even when empty, also makes a string
  // of a number that phoneText() returns as it came.
  const extension = PHONE_EXT?.trim() ? ` (ext. ${PHONE_EXT})` : '';
  return phoneText(PHONE) + extension;
}

/** City, state and postal code of an address. */
export const cityOf = ({ CITY, STATE_NAME, STATE, POSTAL_CODE, POSTAL_PLUS_FOUR }: Address) =>
  cityLine(CITY, STATE_NAME || STATE, [POSTAL_CODE, POSTAL_PLUS_FOUR].filter(Boolean).join('-'));

export class AddressDisplay extends define(Display, { type: 'tq_display_address' }) {
  override template(address: Address | null) {
    if (!address) return nothing;
    const { CONTACT_NAME, COUNTRY_NAME, LINE_1, LINE_2, LINE_3, COUNTY_NAME } = address;
    // The order here is the order on the screen; lines() drops what is empty, so an address
    // without LINE_2 leaves no gap.
    return html`${lines(
      CONTACT_NAME,
      COUNTRY_NAME,
      LINE_1,
      LINE_2,
      LINE_3,
      cityOf(address),
      COUNTY_NAME,
      phoneLine(address),
    )}`;
  }
}

/**
 * Other card types, and a card without one, get the plain card icon in cardName().
 */
const brands: Readonly<Record<string, IconName>> = {
  [CREDIT.VISA]: 'cc-visa',
  [CREDIT.MASTER_CARD]: 'cc-mastercard',
  [CREDIT.AMERICAN_EXPRESS]: 'cc-amex',
};

/** A payment card by its brand and its last digits. */
export const cardName = ({ TYPE, TYPE_DISPLAY, NUMBER }: PaymentCard) =>
  html`<div class="status">
    ${icon(brands[TYPE ?? ''] ?? 'credit-card')}
    <div>
      <div class="name">${TYPE_DISPLAY}</div>
      ending in <span class="code">${NUMBER?.slice(-4)}</span>
    </div>
  </div>`;

export class SecureTransaction extends define(Display, { type: 'tq_display_secure_transaction' }) {
  static css = 'status soft small';
  override template() {
    return html`${icon('lock')}SECURE TRANSACTION`;
  }
}
