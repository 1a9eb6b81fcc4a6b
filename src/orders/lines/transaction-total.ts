/*
 * Displays what a transaction comes to, preceded by the tax, freight and other charges that were
 * added. The figures come from the reply that brought the transaction's lines, so the display
 * stays hidden until that reply has totals.
 */
import { bindings, define, Display, html, nothing } from '../../foundation/component';
import { formatMoney, readNumber, sumOf } from '../../foundation/number';
import type { Transaction } from './transaction';

/**
 * IS_PO is tested first, so a purchase order is named as one whatever IS_SHIPPER says.
 */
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
    const added = [
      ['Estimated Tax:', ['TAX_AMT']],
      ['Freight:', ['TOTAL_FRT']],
      ['Other/VAS:', ['TOTAL_VAS', 'OTHER_CHARGES']],
    ] as const;
    // Purchase orders get no added rows. For others a row stays if at least one part is above
    // zero: TOTAL_VAS 5 with OTHER_CHARGES 2.5 makes one row of 7.5, while a TAX_AMT of 0 leaves
    // its row out.
    const rows = (transaction.order.IS_PO ? [] : added)
      .map(([name, parts]) => [name, parts.map((part) => readNumber(totals[part]))] as const)
      .filter(([, amounts]) => amounts.some((amount) => amount > 0));
    return html`<div class="totals">
      ${rows.map(([name, amounts]) => html`<div><span>${name}</span><span>${formatMoney(sumOf(amounts))}</span></div>`)}
      <div>
        <span>${totalName(transaction)}</span><span class="figure">${formatMoney(transaction.total)}</span>
      </div>
    </div>`;
  }
}
