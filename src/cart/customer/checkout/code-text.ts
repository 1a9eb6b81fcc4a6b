import { Code } from '../../../components/fields';
import { define } from '../../../foundation/component';

/** A number that people copy from elsewhere: it comes without its dashes, as if it had been typed. */
export class CodeText extends define(Code, { type: 'om_field_code' }) {
  protected override copied(text: string) {
    return text
      .split('')
      .filter((each) => this.accepts(each))
      .join('');
  }
}
