import { define } from '../../foundation/component';
import { plainMarks } from '../../foundation/text';
import { Text } from './text';

/** A name or number that is looked for, now or later: copied from a mail or typed on a tablet, it may have other marks. */
export class PlainText extends define(Text, { type: 'tq_plain_text' }) {
  protected override whileTyped(text: string) {
    return plainMarks(super.whileTyped(text));
  }
}
