import { define } from '../../foundation/component';
import { plainMarks } from '../../foundation/text';
import { Text } from './text';

/** A name or number that is looked for, now or later: copied from a mail or typed on a tablet, it may have other marks. */
export class PlainText extends define(Text, { type: 'tq_plain_text' }) {
  protected override whileTyped(text: string) {
    return plainMarks(super.whileTyped(text));
  }
}

/** Its county is looked for by its name alone: of a copied address, the comma behind it often comes along. */
export class City extends define(PlainText, { type: 'tq_city' }) {
  protected override parse(text: string) {
    return text.replace(/[\s,]+$/, '');
  }
}
