/*
 * Shows the order once more before it is completed, as sections of labelled rows and a block of
 * totals. Small functions turn the order into the rows of each section, and the page hands them
 * the order along with a callback that leads back to the matching step. The counts under Options
 * come from lists that the order keeps, which are renewed when the page is seen.
 */
import { phoneText } from '../../../../components/displays/contact';
import type { Labelled } from '../../../../components/displays/labelled';
import { LabelledSection } from '../../../../components/panels/labelled-section';
import { renewWhenSeen } from '../../../../components/renew-when-seen';
import { writeDate } from '../../../../foundation/date-pattern';
import { bindings, define, Display, element, html } from '../../../../foundation/component';
import { formatMoney } from '../../../../foundation/number';
import { dateFormats } from '../../../../foundation/settings';
import { isValidDate } from '../../../../foundation/values';
import { type OrderList, orderLists } from '../../order/order-lists';
import type { StaffOrder } from '../../order/staff-order';
import { savingsOfOrder } from '../order-savings';
import { OrderStep } from './order-step';
import './review.css';

const yesOrNo = (is: boolean) => (is ? 'Yes' : 'No');

/**
 * The contact here is the one of the order; the one under Transmit Info is read from
 * ackContactName and may differ.
 */
const customer = (order: StaffOrder): readonly Labelled[] => [
  ['Customer Name:', order.customerName],
  ['Account Number:', order.shipToCustNo],
  ['Contact Name:', order.orderContactName],
];

/**
 * The due date is checked before it is written, so a missing or invalid one reads "N/A". An empty
 * PO number does too, while the remaining rows pass on whatever the order has.
 */
const header = (order: StaffOrder): readonly Labelled[] => [
  ['Due Date:', isValidDate(order.dueDate) ? writeDate(order.dueDate, dateFormats.date) : 'N/A'],
  ['PO Number:', order.custPoNo || 'N/A'],
  ['Release Number:', order.custReleaseNo],
  ['FOB:', order.shipChargesDesc],
  ['Carrier:', order.carrierDesc],
  ['Ship Method:', order.shipMethodDesc],
  ['Carrier Account:', order.carrierAccount],
];

/**
 * These are the lists that options counts. The page renews exactly these, so a list that is
 * counted there belongs here too, or its number may be out of date.
 */
const counted = [orderLists.notebooks, orderLists.vasItems, savingsOfOrder];

/** Before a list has come nobody knows how many there are. */
const countOf = (order: StaffOrder, kind: OrderList<any>) => {
  // A loaded list without rows gives 0, which is a real answer, while one that hasn't loaded gives
  // an empty text.
  const list = order.list(kind);
  return list.hasLoaded ? list.count : '';
};

/**
 * In the last row the label is the whole message: its value is an empty text when there is an
 * override and null when there is none.
 */
const options = (order: StaffOrder): readonly Labelled[] => [
  ['Notebooks:', countOf(order, orderLists.notebooks)],
  ['VAS:', countOf(order, orderLists.vasItems)],
  ['Cost Savings:', countOf(order, savingsOfOrder)],
  ['Has Ship To Address Override', order.shipToOverride ? '' : null],
];

/**
 * Address and fax number are listed whether or not they are used; the Yes or No rows tell which
 * ways are switched on.
 */
const transmission = (order: StaffOrder): readonly Labelled[] => [
  ['Contact Name:', order.ackContactName],
  ['Email Address:', order.emailToCustomerAddress],
  ['Fax:', phoneText(order.faxToCustomerNumber)],
  ['Email to Customer:', yesOrNo(order.emailToCustomer)],
  ['Fax to Customer:', yesOrNo(order.faxToCustomer)],
  ['EDI Transmit:', yesOrNo(order.ediAck)],
];

class OrderTotals extends define(Display, { type: 'om_display_int_order_totals' }) {
  static css = 'section';
  override template(order: StaffOrder) {
    // The const assertion keeps each entry a pair of name and amount, so formatMoney gets the
    // amount's own type and not a mixture with that of the label.
    const amounts = [
      ['Subtotals:', order.currencyTotalOrderAmt],
      ['Freight:', order.currencyTotalFrt],
      ['Tax:', order.currencySalesTaxTotal],
      ['Other/VAS:', order.currencyTotalVas],
    ] as const;
    return html`<h2 class="heading">OCN Totals</h2>
      <dl class="amounts">
        ${amounts.map(
          ([name, amount]) =>
            html`<div>
              <dt>${name}</dt>
              <dd>${formatMoney(amount)}</dd>
            </div>`,
        )}
      </dl>`;
  }
}

/** All that has been said of the order, each part with a way back to where it is changed. */
export class OrderEntryReview extends define(OrderStep, {
  type: 'om_page_int_review',
  settings: {
    title: 'Review',
    /** Leads back to a step, the first being 0. */
    edit: null as ((step: number) => unknown) | null,
  },
  eConfig: {
    btnContinue: { text: 'Complete' },
    disCustomerInfo: element(LabelledSection, { title: 'Customer Info', display: { rows: customer } }),
    disOcnInfo: element(LabelledSection, { title: 'OCN Info', display: { rows: header } }),
    disAdvancedOptions: element(LabelledSection, { title: 'Options', display: { rows: options } }),
    disContactInfo: element(LabelledSection, { title: 'Transmit Info', display: { rows: transmission } }),
    disOrderTotals: element(OrderTotals),
  },
}) {
  static css = 'paper';
  /**
   * The numbers are positions among the wizard's pages: 0 customer, 1 OCN info, 2 options, 3
   * transmit info. OrderEntryWizard looks the page up by that index, so moving or inserting a step
   * there means changing them here. The totals have no step of their own and get only the order.
   */
  static bindings = bindings<OrderEntryReview>({
    disCustomerInfo: (me) => me.#section(0),
    disOcnInfo: (me) => me.#section(1),
    disAdvancedOptions: (me) => me.#section(2),
    disContactInfo: (me) => me.#section(3),
    disOrderTotals: { data: (me) => me.order },
  });

  /**
   * The lists are looked up inside the function, from the order that the page has when it is
   * called.
   */
  protected override ready() {
    super.ready();
    // Not the address, which nobody sees here: placing the order compares it with the one that they have seen.
    renewWhenSeen(this, () => counted.map((kind) => this.order.list<any>(kind)));
  }

  /**
   * The edit setting is read when somebody uses the link, not when the section is bound. Where it
   * is null, nothing happens.
   */
  #section(step: number) {
    return { data: this.order, edit: () => this.getEdit()?.(step) };
  }
}
