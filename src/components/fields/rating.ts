/*
 * Shows a Radio as a row of glyphs, with options counted up from the limit instead of listed by
 * hand. Choosing one stores its number, and content fills the glyphs up to it.
 */
import { bindings, define, html } from '../../foundation/component';
import { icon, type IconName } from '../../foundation/controls';
import { Radio, type Option } from './radio';
import './rating.css';

/** How good something is, as a row of marks; its value is their number. */
export class Rating extends define(Radio, {
  type: 'tq_rating',
  settings: { limit: 5, glyph: 'star' as IconName, glyphColor: null as string | null, across: true },
}) {
  static bindings = bindings<Rating>({
    // A limit of 3 gives the values 1 to 3, named "1 of 3" to "3 of 3".
    options: (me) =>
      Array.from({ length: me.getLimit() }, (_, at) => ({
        value: at + 1,
        text: `${at + 1} of ${me.getLimit()}`,
      })),
  });

  protected override content({ text, value }: Option) {
    // A value of 3 fills the first three; null counts as 0 and fills none.
    const isFilled = Number(value) <= Number(this.getValue());
    return html`<span
      class=${isFilled ? 'glyph filled' : 'glyph'}
      style=${isFilled && this.getGlyphColor() ? `color: ${this.getGlyphColor()}` : ''}
      role="img"
      aria-label=${text}
      title=${text}
      >${icon(this.getGlyph())}</span
    >`;
  }
}
