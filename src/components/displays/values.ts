import { html, nothing, type Content } from '../../foundation/component';
import './values.css';

/** A label above what it names; `tone` says how good that is. */
export interface Value {
  readonly label: string;
  readonly value: Content | number;
  readonly tone?: 'good' | 'bad' | '';
}

/** Values side by side below their labels, in the rows of a list; null leaves a place empty. */
export const values = (list: readonly (Value | null)[]) =>
  html`<span class="labelled-values"
    >${list.map(
      (each) =>
        html`<span
          >${
            each
              ? html`<span class="soft small">${each.label}</span
                  ><b class=${each.tone ?? ''}>${each.value}</b>`
              : nothing
          }</span
        >`,
    )}</span
  >`;
