/*
 * Draws everything about one saving for reading: a list of facts, its attachments and its total.
 * `ItemDisplay` holds no data but the item, which its bindings hand down to the children, so
 * setting another item renews them all. The facts mix fixed rows with those that the record's own
 * `TEMPLATE` describes. Each part copes with having no item yet.
 */
import type { Attachment } from '../../data/common/attachment';
import { AttachmentList } from '../../components/attachments/attachment-list';
import { cityLine, lines, typed } from '../../components/displays/contact';
import { facts } from '../../components/displays/labelled';
import { describedText } from '../../components/fields/described-fields';
import { Store } from '../../data/store';
import { Attachment as AttachmentRecord } from '../../data/common/attachment';
import { bindings, Container, define, Display, element, html } from '../../foundation/component';
import { writeDate } from '../../foundation/date-pattern';
import { formatMoney } from '../../foundation/number';
import { dateFormats } from '../../foundation/settings';
import { unnamed } from '../figures';
import type { Item } from '../records/item';
import { dashed } from '../../foundation/text';

/**
 * A day that was never set reads "None", not as an empty value.
 */
const dayText = (day: Date | null) => (day ? writeDate(day, dateFormats.date) : 'None');
/**
 * Whatever is not exactly "Y" reads "No", an empty flag included.
 */
const yesNo = (flag: string) => (flag === 'Y' ? 'Yes' : 'No');

class Facts extends define(Display, { type: 'cost_savings_facts', settings: { item: null as Item | null } }) {
  static css = 'section';
  override template() {
    const item = this.getItem();
    // Everything below reads fields of the item, so the empty case has to leave first.
    if (!item) return html``;
    const { BRANCH_SHIP_TO_CITY: city, BRANCH_SHIP_TO_STATE: state } = item;
    // Abroad there is a code of another form.
    const zip = item.BRANCH_SHIP_TO_ZIP_NONUSA || item.BRANCH_SHIP_TO_ZIP;
    // Each column brings its own label and the name of the field to read, so another column in the
    // template needs no change here. The text goes through `describedText`, which formats by the
    // kind of input; an empty result becomes "None".
    const template = item.TEMPLATE.map(
      ({ input, DISPLAY_NAME }) =>
        [DISPLAY_NAME, describedText(input, item.get(input.name)) || 'None'] as const,
    );
    // What is missing is told in two ways: as the word "None", for contacts and days, or as
    // `null`, for the control number, the supplier and the signature, which leaves it to `facts`.
    // The template's rows are spread in the middle, so their place in this array is their place on
    // the page.
    return facts([
      [
        'Branch Information',
        html`${lines(
          `${item.TQ_LOC} ${item.BRANCH_SHIP_TO_NAME}`,
          item.BRANCH_SHIP_TO_ADDR1,
          item.BRANCH_SHIP_TO_ADDR2,
          item.BRANCH_SHIP_TO_ADDR3,
          cityLine(city, state, zip),
        )}`,
      ],
      [
        'Customer Information',
        html`${lines(
          dashed(item.CUSTOMER_NAME, `${item.TQ_LOC}${item.CUSTOMER_NO}`),
          item.CURR_NATL_ACCT_NO && `Corp. Acct: ${item.get('CORP_LOC') ?? ''}${item.CURR_NATL_ACCT_NO}`,
        )}`,
      ],
      ['Cost Savings Code', dashed(item.VAS_CODE, item.DESCRIPTION || unnamed)],
      ['Control Number', item.VAS_CTL_NO || null],
      ['Date of Service', dayText(item.DATE_OF_SERVICE)],
      ['Torvek Contact', item.TORVEK_CONTACT || 'None'],
      ['Customer Contact', item.CUST_NAME || 'None'],
      ['Customer Email', item.CUST_EMAIL_ADDRESS || 'None'],
      ['Customer Title', item.CUST_TITLE || 'None'],
      ['Cost Savings Blitz', yesNo(item.COST_SAVINGS_BLITZ)],
      ['Supplier Assistance', yesNo(item.SUPPLIER_ASSISTANCE)],
      ['Supplier', item.SUPPLIER_ASST_MFR_CTL_NO ? item.SUPPLIER_ASST_MFR_NAME : null],
      ...template,
      ['Problem Solution', typed(item.PROBLEM_SOLUTION)],
      ['Reminder Date', dayText(item.REMINDER_DATE)],
      [
        'Signature',
        item.signatureAddress
          ? html`<img
                class="signature-image"
                src=${item.signatureAddress}
                alt="Signature"
              />${item.PRINT_SIGNATURE}`
          : null,
      ],
    ]);
  }
}

class Heading extends define(Display, { type: 'cost_savings_heading' }) {
  static tag = 'h2';
  static css = 'name savings-section';
  /**
   * The text comes from the `data` that the parent gives, here "Attachments".
   */
  override template(text: string) {
    return text;
  }
}

class Total extends define(Display, { type: 'cost_savings_total', settings: { item: null as Item | null } }) {
  static css = 'savings-total';
  override template() {
    // Without an item or an amount the total is that of zero, so the line always has a figure.
    const amount = formatMoney(this.getItem()?.VAS_EXT_PRICE ?? 0);
    return html`<span class="name">Total Cost Savings</span><span class="figure">${amount}</span>`;
  }
}

/** All that one saving is made of, with its files and its worth. */
export class ItemDisplay extends define(Container, {
  type: 'cost_savings_item_display',
  settings: { item: null as Item | null },
  eConfig: {
    facts: element(Facts),
    heading: element(Heading, { data: 'Attachments' }),
    attachments: element(AttachmentList, { scrollable: false, readOnly: true }),
    total: element(Total),
  },
}) {
  static bindings = bindings<ItemDisplay>({
    facts: { item: (me) => me.getItem() },
    attachments: {
      // The list wants a store, while the record has a plain array, so one is made around it. No
      // item gives an empty store, not a missing one.
      store: (me) =>
        new Store<Attachment>({ model: AttachmentRecord, data: me.getItem()?.ATTACHMENTS ?? [] }),
    },
    total: { item: (me) => me.getItem() },
  });
}
