import { Code } from '../../../components/fields';
import { define } from '../../../foundation/component';

/** A number that people copy from elsewhere: it comes without its dashes, as if it had been typed. */
export class CodeText extends define(Code, { type: 'om_field_code' }) {
  protected override ready() {
    super.ready();
    // A phone's keyboard offers what was copied without pasting it.
    this.listen(this.control, 'beforeinput', (event) => this.#take(event as InputEvent), { capture: true });
  }

  #take(event: InputEvent) {
    const { data, isComposing } = event;
    const left = data?.split('').filter((each) => this.accepts(each));
    if (!left?.length || left.length === data!.length || isComposing) return;
    event.preventDefault();
    event.stopImmediatePropagation();
    document.execCommand('insertText', false, left.join(''));
  }
}
