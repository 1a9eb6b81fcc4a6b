/*
 * Lists and changes the cards stored for a customer. Both handlers begin with cardsOf, which has
 * ownCustomer resolve the account before the store is read and returns the stored array itself, so
 * that additions and removals last. Numbers are masked before they are compared or stored.
 */
import type { Company } from '../company/company.ts';
import type { Customer } from '../company/customers.ts';
import { type Call, GENERAL_ERROR, type Operations, page, Refusal } from '../operation.ts';
import { ownCustomer } from './address-book.ts';

/** The cards that customers of the web store have stored; nobody ever sees more than their last digits. */
export const paymentCards: Operations = {
  'CheckoutMain.ChargeCards': {
    signedIn: 'TQCOM',
    token: true,
    required: ['TQ_LOC', 'CUSTOMER_NO'],
    answer: (call) => page(call, cardsOf(call)),
  },
  'CheckoutMain.ChargeCardUpdate': {
    signedIn: 'TQCOM',
    token: true,
    required: ['ACTION', 'TQ_LOC', 'CUSTOMER_NO', 'CARD_TYPE', 'CARD_NUMBER'],
    answer(call) {
      const cards = cardsOf(call);
      const { ACTION, CARD_TYPE, CARD_NUMBER = '' } = call.params;
      const number = masked(CARD_NUMBER);
      // Since only masked numbers are compared, two cards of one type with the same last four
      // digits count as the same card.
      const known = cards.find((each) => each.CARD_TYPE === CARD_TYPE && each.CARD_NUMBER === number);
      // "A" needs a card that is not there yet; "D" and all other actions need one that is, and
      // the others overwrite its fields.
      if (ACTION === 'A') {
        if (known) throw new Refusal(GENERAL_ERROR, 'The card is stored already.');
        cards.push(cardOf(call, number));
      } else if (!known) throw new Refusal(GENERAL_ERROR, 'The card does not exist.');
      else if (ACTION === 'D') cards.splice(cards.indexOf(known), 1);
      else Object.assign(known, cardOf(call, number));
    },
  },
};

type Card = ReturnType<typeof card>;

/**
 * The stars are always sixteen, whatever the length. Masking a masked number changes nothing, so a
 * client can name a card by the number it was shown.
 */
const masked = (number: string) => '*'.repeat(16) + number.slice(-4);

/** By the number of the customer. */
function stored(_company: Company): Map<string, Card[]> {
  return new Map();
}

function cardsOf(call: Call): Card[] {
  const customer = ownCustomer(call, call.params.TQ_LOC, call.params.CUSTOMER_NO);
  const all = call.company.get(stored);
  const cards = all.get(customer.number) ?? firstCards(customer);
  // The first cards are stored at once; otherwise each call would make them anew and changes would
  // be lost.
  all.set(customer.number, cards);
  return cards;
}

const card = (
  customer: string,
  type: string,
  number: string,
  expires: string,
  name: string,
  label: string,
) => ({
  CUSTOMER_NO: customer,
  CUSTOMER_ACCT_NO: customer,
  CARD_TYPE: type,
  CARD_NUMBER: number,
  CARD_EXPIRE_DT: expires,
  CARDMBR_NAME: name,
  CARDMBR_ID_INFO: label,
  CARD_STATUS: 'A',
  STATUS_FLAG: 'A',
});

function cardOf({ params }: Call, number: string): Card {
  const { CUSTOMER_NO = '', CARD_TYPE = '', EXPIRATION_MONTH, EXPIRATION_YEAR } = params;
  const { NAME_ON_CARD = '', CARDMBR_ID_INFO = '' } = params;
  const expires = `${EXPIRATION_MONTH}/${EXPIRATION_YEAR}`;
  return card(CUSTOMER_NO, CARD_TYPE, number, expires, NAME_ON_CARD, CARDMBR_ID_INFO);
}

/** A good one, one that has expired and one whose number has been damaged. */
const firstCards = ({ number, name }: Customer): Card[] => [
  card(number, 'VISA', masked('1111'), '11/2039', name, 'Purchasing card'),
  card(number, 'MAST', masked('4444'), '03/2019', name, "Foreman's card"),
  card(number, 'AMEX', `${'*'.repeat(16)}x#05`, '08/2038', name, 'Damaged card'),
];
