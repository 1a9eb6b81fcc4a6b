import { bindings, define, Display, html, nothing } from '../../foundation/component';
import { formatMoney, readNumber, sumOf } from '../../foundation/number';
import type { Transaction } from './transaction';

function totalName({ order }: Transaction) {
  if (order.IS_PO)
    return order.get('ORDER_SEARCH_TYPE') === 'TORVEK_PO' ? 'Torvek PO Total' : 'Vendor PO Total';
  return order.IS_SHIPPER ? 'Shipper Total' : 'Total';
}

/** What a transaction comes to, with what is added to its goods. */
export class TransactionTotal extends define(Display, {
  type: 'om_display_transaction_total',
  settings: { docked: 'bottom' as const, transaction: null as Transaction | null },
}) {
  static bindings = bindings<TransactionTotal>({ hidden: (me) => !me.totals });

  get totals(): Record<string, unknown> | undefined {
    return this.getTransaction()?.lines.reply?.TOTALS_DATA;
  }

  override template() {
    const { totals } = this;
    const transaction = this.getTransaction();
    if (!totals || !transaction) return nothing;
    const amount = (name: string) => readNumber(totals[name]);
    const added = [
      ['Estimated Tax:', amount('TAX_AMT')],
      ['Freight:', amount('TOTAL_FRT')],
      ['Other/VAS:', sumOf([amount('TOTAL_VAS'), amount('OTHER_CHARGES')])],
    ] as const;
    const rows = transaction.order.IS_PO ? [] : added.filter(([, value]) => value > 0);
    return html`<div class="totals">
      ${rows.map(([name, value]) => html`<div><span>${name}</span><span>${formatMoney(value)}</span></div>`)}
      <div>
        <span>${totalName(transaction)}</span><span class="figure">${formatMoney(transaction.total)}</span>
      </div>
    </div>`;
  }
}
