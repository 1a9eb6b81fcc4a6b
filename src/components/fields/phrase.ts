import { Container, define, Display } from '../../foundation/component';
import './phrase.css';

/** Fields within a sentence: "start" stands in the first column, "few" is for small numbers, "wider" for more room. */
export class Phrase extends define(Container, { type: 'phrase' }) {
  static css = 'phrase';
}

export class Words extends define(Display, { type: 'phrase_words' }) {
  static tag = 'span';
  override template(text: string) {
    return text;
  }
}
