import { html } from '../../foundation/component';

/** Where the CVV stands on the back of a card. */
export const cardBack = html`<svg
  class="card-back"
  viewBox="0 0 300 190"
  role="img"
  aria-label="The CVV is the last three digits in the white strip on the back of the card"
>
  <rect
    x="2"
    y="2"
    width="296"
    height="186"
    rx="14"
    fill="var(--ground)"
    stroke="var(--edge)"
    stroke-width="2"
  />
  <rect x="2" y="26" width="296" height="38" fill="var(--frame)" />
  <rect x="20" y="86" width="200" height="34" fill="var(--paper)" stroke="var(--line)" />
  <text x="128" y="109" font-size="17" fill="var(--ink-soft)">4471</text>
  <text x="180" y="109" font-size="17" font-weight="700" fill="var(--ink)">123</text>
  <rect x="172" y="80" width="46" height="46" rx="23" fill="none" stroke="var(--bad)" stroke-width="3" />
</svg>`;
