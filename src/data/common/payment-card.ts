/*
 * Describes payment cards, both those typed in and those a customer has stored, and checks them
 * before use. Stored cards extend the typed ones: they read the server's names and split its
 * expiry text, then share the same derived values. Going back, fetchServerData translates the
 * fields to the names of the card requests.
 */
import { boolean, check, each, format, inclusion, presence, record, text } from '../record';
import { serverSource } from '../request/server-source';
import { CREDIT } from '../constants';
import * as server from '../operations';
import { store } from '../store';

/**
 * Types outside this table get an empty TYPE_DISPLAY.
 */
const typeNames: Readonly<Record<string, string>> = {
  [CREDIT.VISA]: 'VISA',
  [CREDIT.MASTER_CARD]: 'MasterCard',
  [CREDIT.AMERICAN_EXPRESS]: 'American Express',
};

/** A full number, or the last four digits of a stored card. */
const isCardNumber = (number: string, { TYPE }: { TYPE: string | null }) =>
  /^\*{16}\d{4}$/.test(number) || (TYPE === CREDIT.AMERICAN_EXPRESS ? /^\d{15}$/ : /^\d{16}$/).test(number);

export class PaymentCard extends record('payment card', {
  ...each(text(), ['CUSTOMER_NO', 'DISPLAY_NAME', 'EXPIRATION_MONTH', 'EXPIRATION_YEAR']),
  CVV: text({
    depends: ['SELECTED'],
    // Runs again when SELECTED changes, and empties the CVV only at the step from true to false. A
    // card that hasn't been selected yet keeps what was entered.
    convert: (cvv, card) => (card.previousValues.get('SELECTED') === true && !card.SELECTED ? '' : cvv),
    validators: [format(/^\d{3,4}$/, 'The CVV is invalid')],
  }),
  EXPIRED: boolean({
    persist: false,
    shownAt: 'EXPIRATION_YEAR',
    validators: [inclusion([false], 'This card has expired')],
  }),
  NAME_ON_CARD: text({ validators: [presence('Name on card is required')] }),
  NUMBER: text({ validators: [check(isCardNumber, 'The card number is invalid')] }),
  SELECTED: boolean({ persist: false }),
  TYPE: text({
    allowNull: true,
    validators: [inclusion(Object.values(CREDIT), 'This type of card is not supported')],
  }),
}) {
  get CARD_ID() {
    return `${this.TYPE ?? ''}-${this.NUMBER}`;
  }

  get CORRUPTED() {
    // Anything but digits and stars counts, so a number typed with spaces does too.
    return /[^\d*]/.test(this.NUMBER);
  }

  /** A card is good until its month ends. */
  override get EXPIRED() {
    // Date counts months from zero, so the card's month names the first day of the next one:
    // 06/2024 ends at 1 July 2024, and month 12 rolls over into January. An empty or unreadable
    // month or year counts as expired.
    const [year, month] = [Number(this.EXPIRATION_YEAR), Number(this.EXPIRATION_MONTH)];
    return !year || !month || Date.now() >= new Date(year, month, 1).getTime();
  }

  /** The person has just typed it in: stored cards are masked. */
  get NEW_CARD() {
    // An empty number has no star either and counts as new.
    return !this.NUMBER.includes('*');
  }

  get TYPE_DISPLAY() {
    return typeNames[this.TYPE ?? ''] ?? '';
  }
}

/** The month or the year of "month/year". */
const partOfExpiry = (index: number) => (row: { CARD_EXPIRE_DT?: unknown; [name: string]: unknown }) =>
  typeof row.CARD_EXPIRE_DT === 'string' ? row.CARD_EXPIRE_DT.split('/')[index] : null;

/** A card that a web-store customer has stored. */
export class StoredCard extends record(
  'stored payment card',
  {
    ...each(text(), ['CARD_STATUS', 'CUSTOMER_ACCT_NO', 'STATUS_FLAG']),
    DISPLAY_NAME: text({ mapping: 'CARDMBR_ID_INFO' }),
    EXPIRATION_MONTH: text({ mapping: partOfExpiry(0) }),
    EXPIRATION_YEAR: text({ mapping: partOfExpiry(1) }),
    NAME_ON_CARD: text({ mapping: 'CARDMBR_NAME', validators: [presence('Name on card is required')] }),
    NUMBER: text({
      mapping: 'CARD_NUMBER',
      validators: [check(isCardNumber, 'The card number is invalid')],
    }),
    TYPE: text({
      mapping: 'CARD_TYPE',
      validators: [inclusion(Object.values(CREDIT), 'This type of card is not supported')],
    }),
  },
  { base: PaymentCard },
) {
  /**
   * CARD_ID is made of the same two fields, so neither can change without the card becoming
   * another one.
   */
  static override readonly keyNames = ['TYPE', 'NUMBER'];
  /**
   * Both are read from the one text CARD_EXPIRE_DT, and a month says nothing without its year.
   */
  static override readonly together = ['EXPIRATION_MONTH', 'EXPIRATION_YEAR'];

  get CARD_EXPIRE_DT() {
    // Puts together again what partOfExpiry took apart, "06" and "2031" giving "06/2031".
    return `${this.EXPIRATION_MONTH}/${this.EXPIRATION_YEAR}`;
  }

  /** The body of the checkout's card requests; the CVV never leaves with it. */
  fetchServerData() {
    // The fields are listed by hand, so a new one isn't sent until it is added here. Month and
    // year go separately, not as the joined text they came in.
    const { CUSTOMER_NO, EXPIRATION_MONTH, EXPIRATION_YEAR, NAME_ON_CARD } = this;
    return {
      CUSTOMER_NO,
      EXPIRATION_MONTH,
      EXPIRATION_YEAR,
      NAME_ON_CARD,
      CARD_NUMBER: this.NUMBER,
      CARD_TYPE: this.TYPE,
      CARDMBR_ID_INFO: this.DISPLAY_NAME,
    };
  }
}

/**
 * Its rows are of the class StoredCard, so they have the server's mappings.
 */
export const PaymentCards = store({
  model: StoredCard,
  source: serverSource(server.paymentCards),
});
