import { html } from '../foundation/component';
import { formatNumber } from '../foundation/number';
import './figures.css';

/** Cut and not rounded, as amounts are. */
export const percent = (amount: number) =>
  `${formatNumber(amount, { separators: true, round: false, decimals: 1 })}%`;

/** Compared with a year before. */
export const changeMark = (change: number, text = percent(change)) =>
  html`<span class="change"
    ><span class=${change > 0 ? 'up' : change < 0 ? 'down' : ''}>${text}</span></span
  >`;

/** A row of columns: what it is, the figure, its change. */
export const figureRow = (name: unknown, amount: string, change: number) =>
  html`<span class="grow">${name}</span><span class="amount">${amount}</span>${changeMark(change)}`;
