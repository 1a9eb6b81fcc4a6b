/*
 * Shows the agreement of an account as sections of facts, margins, savings commitment and rebates.
 * The template takes the server's reply apart and replaces missing objects and lists with empty
 * ones, so a reply without an agreement still gives the labels with blank values. The rebate
 * section and the exceptions button appear only when the reply has data for them. Pressing the
 * button opens the exceptions in a list of their own.
 */
import type { AnyReply } from '../../data/request/operation';
import { facts, section } from '../../components/displays/labelled';
import { pages } from '../../components/pages';
import { ProductExclusionList, ProductExclusions } from '../../customers/products/product-exclusions';
import { create, define, html, nothing } from '../../foundation/component';
import { stayMarked, whenMeant } from '../../foundation/controls';
import { toProperCase } from '../../foundation/text';
import { AccountPage, columns, isGiven } from './account-page';

const proper = (text?: string) => toProperCase(text ?? '');
/**
 * Only A is spelled out; another code is shown as it came, and a missing one as empty text.
 */
const statusOf = (code = '') => (code === 'A' ? 'Active' : code);
/**
 * Anything but an array counts as no rows, so callers can map over the result and ask for its
 * length without checking.
 */
const rowsOf = (value: unknown): AnyReply[] => (Array.isArray(value) ? value : []);

const line = (name: unknown, figure: unknown) =>
  html`<div class="row"><span class="grow">${name}</span><span class="amount">${figure}</span></div>`;

/** What was agreed with an account: margins by product group, savings, and what comes back at the end. */
export class AgreementPage extends define(AccountPage, {
  type: 'customeragreementinfo',
  settings: {
    title: 'Agreement Information',
    category: 'Agreement Info',
  },
}) {
  /**
   * A margin of zero, also as the text '0.00', isn't given in the sense of isGiven, so its group
   * says See Exceptions instead of 0%.
   */
  override template({ CorporateAgreementData, COST_SAVINGS_COMMITMENT: savings, REBATE_RANGES }: AnyReply) {
    const agreed = (CorporateAgreementData ?? {}) as AnyReply;
    // Missing dates are dropped before joining, so an agreement with only a start shows that date
    // without a dangling "to".
    const duration = [agreed.agreementStartDt, agreed.agreementEndDt].filter(Boolean).join(' to ');
    const revised = [agreed.agreementRevDt, proper(agreed.agreementRevBy)].filter(Boolean).join(' by ');
    const rebates = rowsOf(REBATE_RANGES);
    // Keeps what stands before the first space: '2020-01-01 2020-12-31' gives '2020-01-01'.
    // Without a time frame the split yields one empty text, and the start date stays blank.
    const [start] = String(savings?.TIME_FRAME ?? '').split(' ');
    return html`<div class="section">
        ${facts([
          ['Agreement Type', proper(agreed.agreementType)],
          ['Status', statusOf(agreed.agreementStatus)],
          ['Agreement Duration', duration],
          ['Last Revised', revised],
        ])}
      </div>
      ${section(
        'Product Margins',
        html`${rowsOf(agreed.productGroup).map(({ product, gpPercent }) =>
          line(proper(product), isGiven(gpPercent) ? `${gpPercent}%` : 'See Exceptions'),
        )}${this.#exceptionsButton(agreed.exceptions)}`,
      )}${section(
        'Cost Savings Commitment',
        columns(2, [
          ['Start Date', start],
          ['Commit $', isGiven(savings?.CUR_SALES_COMMIT) ? `$${savings.CUR_SALES_COMMIT}` : ''],
        ]),
      )}${
        rebates.length
          ? section(
              'Rebate Ranges',
              html`<div class="row soft small">
                  <span class="grow">Start Dollar Range</span><span class="end">Percentage</span>
                </div>
                ${rebates.map(({ START_DOLLAR_RANGE: from, START_DOLLAR_PCT: share }) =>
                  line(isGiven(from) ? `$${from}` : '', isGiven(share) ? `${share}%` : ''),
                )}`,
            )
          : nothing
      }`;
  }

  #exceptionsButton(exceptions: unknown) {
    // Only the kind of value counts, not its length: an empty list still gets the button, a
    // missing one doesn't.
    if (!Array.isArray(exceptions)) return nothing;
    const open = whenMeant(() => {
      // The store is filled with the rows that came with the agreement, and a new one is made
      // whenever the list is opened.
      const store = new ProductExclusions({ data: exceptions });
      void stayMarked(pages.addItemToTab(create(ProductExclusionList, { store })));
    });
    return html`<button type="button" class="button onward" @click=${open}>View All Exceptions</button>`;
  }
}
