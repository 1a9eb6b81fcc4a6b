/*
 * Sums the stock rows of an account into two sections, one for committed and one for consigned
 * goods. Each section adds up its own rows, and a missing list counts as empty and shows zeros.
 */
import type { AnyReply } from '../../data/request/operation';
import { section, specs } from '../../components/displays/labelled';
import { define, html } from '../../foundation/component';
import { formatMoney, formatNumber, readNumber, sumOf } from '../../foundation/number';
import { AccountPage } from './account-page';

/**
 * Cents stay despite the rounding: 0.1 and 0.2 add up to $0.30.
 */
const money = (amount: number) => formatMoney(amount, { round: true });
const number = (value: number, decimals: number) => formatNumber(value, { separators: true, decimals });

function stock(title: string, given: unknown) {
  const rows: AnyReply[] = Array.isArray(given) ? given : [];
  // Amounts may come as numbers or as text, so each is read before it is added: turns of 1.5 and
  // '2.25' give 3.75. Turns are summed like the rest, not averaged.
  const sum = (name: string) => sumOf(rows.map((row) => readNumber(row[name])));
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
