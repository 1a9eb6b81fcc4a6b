/*
 * Shows what a customer owes and how many orders, quotes and approvals there are, with buttons
 * that lead on to the orders. The counts table drives both halves: the template draws a row for
 * each entry that applies to the customer, and renewCounts asks for fresh numbers for the entries
 * that can be searched. It stores them on the user under the same names that the rows read.
 */
import { define, Display, html, nothing } from '../../foundation/component';
import { whenMeant } from '../../foundation/controls';
import { formatMoney } from '../../foundation/number';
import { user } from '../../data/session/current';
import type { TqCom } from '../../data/session/tq-com';
import { goToAccount, goToAccountDetails } from '../../components/links';
import type { OrderSearch } from '../../orders/history/order-search';
import { codesOf, countOwnOrders } from '../../orders/history/own-groups';
import { goToOwnOrders } from '../../orders/links';
import { accountTitle, customer } from './customer';

/**
 * Approval rules count just as a non-empty array; anything else, such as null or an empty list,
 * hides the row that depends on them.
 */
const isFilled = (rules: unknown) => Array.isArray(rules) && rules.length > 0;
/**
 * Turns whatever the data holds into a number: '12' gives 12, while undefined or a text without a
 * number gives 0.
 */
const countOf = (value: unknown) => Number(value) || 0;
/**
 * Drops the sign, so -250 appears as 250, and treats null as 0.
 */
const money = (value: number | null) => formatMoney(Math.abs(value ?? 0), { round: true });

interface Count {
  readonly text: string;
  /** Where the customer's data holds it. */
  readonly name: keyof TqCom['$values'];
  /** Opens these orders. */
  readonly group?: string;
  /** Finds what it counts, where it opens nothing. */
  readonly search?: Partial<OrderSearch['$values']>;
  /**
   * Decides whether the row is shown and its count renewed; an entry without it applies to every
   * customer.
   */
  readonly when?: (customer: TqCom) => boolean;
}

const counts: readonly Count[] = [
  { text: 'Open Orders', name: 'openOrderCount', group: 'openorders' },
  { text: 'Unfinished Orders', name: 'unfinishedOrderCount', group: 'unfinished' },
  { text: 'Open Quotes', name: 'openQuoteCount', group: 'openquotes' },
  {
    text: 'Pending Approvals',
    name: 'pendingApprovalCount',
    search: { searchType: 'approval-status', approvalStatus: 'PE' },
    // This entry has a search but no group, so its number is renewed while its row is no button.
    when: (each) => isFilled(each.submitterRules),
  },
  {
    text: 'Needing Approvals',
    name: 'needingApprovalCount',
    // With neither group nor search, this count is never asked for again here and keeps the value
    // it had.
    when: (each) => isFilled(each.approverRules),
  },
];

/** They came with the sign-in, and are others after each order. */
async function renewCounts() {
  // Kept for comparison after the requests, by which time customer() may return another.
  const known = customer();
  if (!known) return;
  // The requests run side by side, and the results are stored together once all are there.
  const renewed = await Promise.all(
    counts.map(async ({ name, group, search = group && codesOf(group), when }) => {
      // An explicit search wins; otherwise it is derived from the group. Entries that don't apply
      // or can't be searched yield null, which is filtered out below so that it doesn't overwrite
      // a known count.
      const isShown = !when || when(known);
      return [name, search && isShown ? await countOwnOrders(search) : null] as const;
    }),
  );
  // The customer may act for another account by now.
  if (known === customer()) user.set(Object.fromEntries(renewed.filter(([, count]) => count !== null)));
}

const openDetails = whenMeant(() => goToAccountDetails({}, { force: true }));

/** A customer's account at a glance: what is owed, and how many orders there are. */
export class Management extends define(Display, {
  type: 'management',
  settings: { title: 'My Account Details', route: goToAccount.hash() },
}) {
  static css = 'paper scroll';

  protected override ready() {
    super.ready();
    // Counts again when isNew is set, not each time the view is seen.
    this.onSeen((isNew) => void (isNew && renewCounts()));
  }

  override template() {
    const known = customer();
    if (!known) return nothing;
    return html`<button type="button" class="row onward" @click=${openDetails}>
        <span class="main">
          <span class="name">${accountTitle(known)}</span>
          ${
            known.customerNum &&
            html`<span class="soft">Customer Number: <span class="code">${known.customerNum}</span></span>`
          }
        </span>
      </button>
      ${known.customerNum && this.#balance(known)}
      ${counts.filter(({ when = () => true }) => when(known)).map((each) => this.#row(each, known))}`;
  }

  /**
   * Called just for a customer with a number; either balance may be null and then shows as zero.
   */
  #balance({ currentBalance, pastDueBalance }: TqCom) {
    return html`<section class="section">
      <h2 class="heading">Current Balance</h2>
      <div class="figures">
        <div><span class="figure">${money(currentBalance)}</span> <span class="soft small">Total</span></div>
        <div>
          <span class="figure">${money(pastDueBalance)}</span> <span class="soft small">Past Due</span>
        </div>
      </div>
    </section>`;
  }

  #row({ text, name, group }: Count, known: TqCom) {
    const content = html`<span class="main">
      <span>${text}</span><span class="amount">${countOf(known.get(name))}</span>
    </span>`;
    // Entries with a group become buttons that open those orders; the others are plain rows with
    // the same content.
    return group
      ? html`<button
          type="button"
          class="row onward"
          @click=${whenMeant(() => goToOwnOrders({ group }, { force: true }))}
        >
          ${content}
        </button>`
      : html`<div class="row">${content}</div>`;
  }
}
