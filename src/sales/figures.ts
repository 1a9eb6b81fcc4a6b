import { html } from '../foundation/component';
import { formatNumber } from '../foundation/number';
import './figures.css';

const cut = { separators: true, round: false } as const;

/** Whole dollars, cut and not rounded; the sign stands before the number. */
export const dollars = (amount: number) => `$${formatNumber(amount, { ...cut, decimals: 0 })}`;
export const percent = (amount: number) => `${formatNumber(amount, { ...cut, decimals: 1 })}%`;

/** Compared with a year before. */
export const changeMark = (change: number, text = percent(change)) =>
  html`<span class="change"
    ><span class=${change > 0 ? 'up' : change < 0 ? 'down' : ''}>${text}</span></span
  >`;

/** A row of columns: what it is, the figure, its change. */
export const figureRow = (name: unknown, amount: string, change: number) =>
  html`<span class="grow">${name}</span><span class="amount">${amount}</span>${changeMark(change)}`;
