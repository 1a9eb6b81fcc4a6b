import { define, Display, html, nothing } from '../../foundation/component';
import { formatMoney } from '../../foundation/number';
import { signIn, user } from '../../data/session/current';
import { TqCom } from '../../data/session/tq-com';
import { goToAccount, goToAccountDetails } from '../../components/links';
import { goToOwnOrders } from '../../orders/links';
import { accountTitle, customer } from './customer';

const isFilled = (rules: unknown) => Array.isArray(rules) && rules.length > 0;
const countOf = (value: unknown) => Number(value) || 0;
const money = (value: number | null) => formatMoney(Math.abs(value ?? 0), { round: true });

interface Count {
  readonly text: string;
  readonly of: (customer: TqCom) => unknown;
  /** Opens these orders. */
  readonly group?: string;
  readonly when?: (customer: TqCom) => boolean;
}

const counts: readonly Count[] = [
  { text: 'Open Orders', of: (each) => each.openOrderCount, group: 'openorders' },
  { text: 'Unfinished Orders', of: (each) => each.unfinishedOrderCount, group: 'unfinished' },
  { text: 'Open Quotes', of: (each) => each.openQuoteCount, group: 'openquotes' },
  {
    text: 'Pending Approvals',
    of: (each) => each.pendingApprovalCount,
    when: (each) => isFilled(each.submitterRules),
  },
  {
    text: 'Needing Approvals',
    of: (each) => each.needingApprovalCount,
    when: (each) => isFilled(each.approverRules),
  },
];

/** What they owe and have ordered came with their sign-in, and has changed with each order since. */
async function renewFigures() {
  const known = customer();
  if (!known) return;
  const outcome = await signIn.account.askAgain();
  if (!outcome?.success || !outcome.data.userInfo || known !== customer()) return;
  const now = new TqCom(outcome.data.userInfo);
  const { currentBalance, pastDueBalance, openOrderCount, unfinishedOrderCount, openQuoteCount } = now;
  const { pendingApprovalCount, needingApprovalCount } = now;
  const balances = { currentBalance, pastDueBalance };
  const orders = { openOrderCount, unfinishedOrderCount, openQuoteCount };
  user.set({ ...balances, ...orders, pendingApprovalCount, needingApprovalCount });
}

const openDetails = () => goToAccountDetails({}, { force: true });

/** A customer's account at a glance: what is owed, and how many orders there are. */
export class Management extends define(Display, {
  type: 'management',
  settings: { title: 'My Account Details', route: goToAccount.hash() },
}) {
  static css = 'paper scroll';

  protected override ready() {
    super.ready();
    this.onSeen(() => void renewFigures());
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

  #row({ text, of, group }: Count, known: TqCom) {
    const content = html`<span class="main">
      <span>${text}</span><span class="amount">${countOf(of(known))}</span>
    </span>`;
    return group
      ? html`<button
          type="button"
          class="row onward"
          @click=${() => goToOwnOrders({ group }, { force: true })}
        >
          ${content}
        </button>`
      : html`<div class="row">${content}</div>`;
  }
}
