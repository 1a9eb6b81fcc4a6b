import type { AnyReply } from '../../data/request/operation';
import { section, specs } from '../../components/displays/labelled';
import { define, html } from '../../foundation/component';
import { exact, formatMoney, formatNumber } from '../../foundation/number';
import { AccountPage, sumOf } from './account-page';

const money = (amount: number) => formatMoney(exact(amount), { round: true });
const number = (value: number, decimals: number) =>
  formatNumber(exact(value), { separators: true, decimals });

function stock(title: string, rows: unknown) {
  const sum = (name: string) => sumOf(rows, name);
  return section(
    title,
    specs([
      ['Inventory Amount', money(sum('INVENTORY_VALUE'))],
      ['Balance on Hand', number(sum('INVENTORY_QTY'), 0)],
      ['Turns', number(sum('TURNS'), 2)],
      ['Excess', money(sum('EX_INV_VALUE'))],
      ['Non-Moving', money(sum('NM_INV_VALUE'))],
    ]),
  );
}

/** What is kept for an account, and what lies there and isn't paid yet. */
export class InventoryPage extends define(AccountPage, {
  type: 'customerinventory',
  settings: { title: 'Customer Inventory' },
}) {
  override template({ COMMITTED, CONSIGNED }: AnyReply) {
    return html`${stock('Committed', COMMITTED)}${stock('Consigned', CONSIGNED)}`;
  }
}
