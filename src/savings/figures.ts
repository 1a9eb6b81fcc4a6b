import { define, Display, html, type Content } from '../foundation/component';
import { formatDollars } from '../foundation/number';
import './savings.css';

export const rounded = (amount: number) => formatDollars(amount, { round: true });

export type Value = readonly [label: string, value: Content];

/** Up to three figures, the one that matters most last. */
export const valueTable = (values: readonly Value[]) =>
  html`<span class="values"
    >${values.map(
      ([label, value], index) =>
        html`<span class=${index === values.length - 1 ? 'name' : ''}><span>${label}</span>${value}</span>`,
    )}</span
  >`;

/** The sums of a list, above its rows. */
export class Totals extends define(Display, {
  type: 'cost_savings_totals',
  settings: {
    /** Further rows are still to come, or couldn't be loaded. */
    isPart: false,
  },
}) {
  static css = 'savings-totals';
  override template(values: readonly Value[]) {
    return html`<span class="name">${this.getIsPart() ? 'Totals so far' : 'Totals'}</span
      >${valueTable(values)}`;
  }
}

export const unnamed = 'Description Unavailable';
