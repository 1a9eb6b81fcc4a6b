/*
 * Shows unit cost, quantity and unit price of an order line as labelled facts, adding the source
 * of an amount after a bar when there is one.
 */
import { facts } from '../../../../components/displays/labelled';
import { define, Display } from '../../../../foundation/component';
import { formatMoney, formatQuantity } from '../../../../foundation/number';
import type { OrderLine } from '../../order/order-line';

/** An amount, and what it comes from. */
const from = (amount: string, source: string) => (source ? `${amount} | ${source}` : amount);

export class CostPriceQuantity extends define(Display, { type: 'om_display_cost_price_qty' }) {
  override template(line: OrderLine) {
    const { currencyUnitCost, displayCurrencyCd, opQtyOrdered, unitSellPrice } = line;
    // Used only if there is a cost: a cost of 0 shows '---' without currency or source, whereas a
    // price of 0 is still formatted.
    const cost = `${formatMoney(currencyUnitCost)} ${displayCurrencyCd}`;
    return facts([
      ['Unit Cost', currencyUnitCost ? from(cost, line.costSourceDescCalc) : '---'],
      ['Quantity', formatQuantity(opQtyOrdered)],
      ['Unit Price', from(formatMoney(unitSellPrice), line.priceSourceDesc)],
    ]);
  }
}
