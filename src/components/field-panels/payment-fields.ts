/*
 * Supplies the inputs that only a payment card needs: selects for type, month and year, and a code
 * field for the CVV. The selects differ in where their options come from: two have them fixed in
 * their settings, while the year's are worked out when the field gets ready.
 */
import { CREDIT } from '../../data/constants';
import type { DataRecord } from '../../data/record';
import { define, html } from '../../foundation/component';
import { alert, getCardIcon, icon } from '../../foundation/controls';
import { iconElement } from '../../foundation/controls/icon';
import { Code, Select } from '../fields';
import { cardBack } from './card-back';
import './payment-fields.css';
import { dashed } from '../../foundation/text';

export class PaymentCardType extends define(Select, {
  type: 'tq_select_payment_card_type',
  settings: {
    options: [
      { text: 'Visa', value: CREDIT.VISA },
      { text: 'MasterCard', value: CREDIT.MASTER_CARD },
      { text: 'American Express', value: CREDIT.AMERICAN_EXPRESS },
    ],
  },
}) {
  #mark: Element | null = null;

  protected override ready() {
    super.ready();
    this.follow(
      () => getCardIcon((this.getValue() ?? '') as string),
      (name) => {
        // The former mark must go first, as `prepend` only adds: from VISA to AMEX, both would
        // stand in the box. Without an icon name nothing is put in its place.
        this.#mark?.remove();
        this.#mark = name && iconElement(name);
        this.#mark?.classList.add('card-mark');
        if (this.#mark) this.box.prepend(this.#mark);
      },
    );
  }

  /**
   * The `!` takes for granted that there is an icon for each value among the options, so a new
   * option needs one too.
   */
  protected override rowOf(record: DataRecord) {
    return html`${icon(getCardIcon(record.get('value') as string)!)}${super.rowOf(record)}`;
  }
}

const months = 'January February March April May June July August September October November December';

export class PaymentCardMonth extends define(Select, {
  type: 'tq_select_payment_card_month',
  settings: {
    options: months.split(' ').map((name, index) => {
      // Index 0 becomes "01" and index 11 "12": always two digits, the form in which records hold
      // the month.
      const value = String(index + 1).padStart(2, '0');
      return { text: dashed(value, name), value };
    }),
  },
}) {}

/** The year in which a card ends: this one or one of the next twenty. */
export class PaymentCardYear extends define(Select, { type: 'tq_select_payment_card_year' }) {
  protected override ready() {
    super.ready();
    // Read once for each field, so a form left open over New Year keeps the list it began with.
    const first = new Date().getFullYear();
    const years = Array.from({ length: 21 }, (_, index) => String(first + index));
    this.setOptions(years.map((year) => ({ text: year, value: year })));
  }

  /** The card ended in a former one. */
  protected override get nameless() {
    // A year such as 2020 is not among the options; handing back the value itself lets the input
    // show "2020" beside the message that the card has expired.
    return (this.getValue() ?? '') as string;
  }
}

/** The number on the back of a card; it is never kept. */
export class PaymentCardCvv extends define(Code, {
  type: 'tq_text_payment_card_cvv',
  settings: { inputFilter: /\d/, maxLength: 4 },
}) {
  protected override ready() {
    super.ready();
    const tell = () => void alert({ title: 'CVV Location', message: cardBack });
    this.addButton('info-circle', 'CVV Location', tell).classList.add('info');
  }
}
