import { html, nothing } from '../../foundation/component';
import './summary.css';

export interface Amount {
  readonly label: string;
  /** Below the label. */
  readonly of?: string;
  readonly value: string;
  readonly isLarge?: boolean;
}

/** Amounts below each other, of which one is large. */
export const tally = (rows: readonly Amount[]) =>
  html`<dl class="tally">
    ${rows.map(
      ({ label, of, value, isLarge }) =>
        html`<div>
          <dt>${label}${of ? html`<div class="soft small">${of}</div>` : nothing}</dt>
          <dd class=${isLarge ? 'figure' : ''}>${value}</dd>
        </div>`,
    )}
  </dl>`;
