import { html, type Content } from '../foundation/component';
import { formatMoney } from '../foundation/number';
import './savings.css';

export const rounded = (amount: number) => formatMoney(amount, { decimals: 0, round: true });
export const cut = (amount: number) => formatMoney(amount, { decimals: 0, round: false });

export type Value = readonly [label: string, value: Content];

/** Up to three figures, the one that matters most last. */
export const valueTable = (values: readonly Value[]) =>
  html`<span class="values"
    >${values.map(
      ([label, value], index) =>
        html`<span class=${index === values.length - 1 ? 'name' : ''}><span>${label}</span>${value}</span>`,
    )}</span
  >`;

export const unnamed = 'Description Unavailable';
