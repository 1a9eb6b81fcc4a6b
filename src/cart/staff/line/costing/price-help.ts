/*
 * Shows a fixed help page in four labelled sections: the letters beside a price, those beside a
 * cost, the reset button and the calculator. The page reads no data, so whoever changes a letter
 * or a button elsewhere has to change the text here by hand.
 */
import { section } from '../../../../components/displays/labelled';
import { define, Display, html } from '../../../../foundation/component';

/**
 * Gives each string a paragraph of its own.
 */
const list = (lines: readonly string[]) => html`${lines.map((line) => html`<p>${line}</p>`)}`;

/** What the letters beside price and cost mean, and what the buttons do. */
export class PriceHelp extends define(Display, {
  type: 'om_page_int_costing_pricing_help',
  settings: { title: 'Help Center', subTitle: 'Costing/Pricing' },
}) {
  static css = 'paper scrollable';

  /**
   * A letter counts within its section only: M is the market for a price, but a manual override
   * for a cost.
   */
  override template() {
    return html`${section(
      'Price Indicators',
      list([
        'M - Market',
        'I - Category Pricing',
        'O - Override',
        'L - Last Sold Price',
        'B - Mapbook',
        'S - Item Pricing',
      ]),
    )}${section(
      'Cost Indicators',
      list([
        'C - Torvek',
        'M - Manual (Override)',
        'R - Rebate (SSS)',
        'P - Last PI Cost',
        'A - Last Receipt Cost',
      ]),
    )}${section(
      'Reset',
      html`<p class="name">The gray reset button will reset all fields to the original state.</p>`,
    )}${section(
      'Calculator',
      list([
        'Click the calculator to update the fields based on user entry.',
        'If Cost was changed, clicking the Calculator will keep the original price and update GP.',
        'Clicking the Update Price button will update price and GP to reflect what is in the pricing agreement.',
      ]),
    )}`;
  }
}
