/*
 * A clearable text field for searches, which asks for a search keyboard and passes typed text
 * through plainMarks after Text's own treatment.
 */
import { define } from '../../foundation/component';
import { plainMarks } from '../../foundation/text';
import { Text } from './text';

export class Search extends define(Text, { type: 'tq_search', settings: { clearable: true } }) {
  static inputMode = 'search';
  static enterKey = 'search';
  static keepsPlaceholder = false;

  protected override whileTyped(text: string) {
    return plainMarks(super.whileTyped(text));
  }
}
