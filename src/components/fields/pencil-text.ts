import { define } from '../../foundation/component';
import './pencil-text.css';
import { Text } from './text';

/** Words that couldn't be saved, by what they are about: they stand there again once the pencil is tapped. */
export const unsavedWords = new WeakMap<object, string>();

/**
 * A text that is read until its pencil is tapped. Whoever leaves it with other words fires "edited", and it is read
 * again; it shows what its owner makes of them.
 */
export class PencilText extends define(Text, {
  type: 'pencil_text',
  settings: { readOnly: true, subject: null as object | null },
  events: {} as { edited: [text: string] },
}) {
  static css = 'pencil';
  #before = '';
  /** By a message or a look at another window: whoever comes back from there writes on. */
  #isInterrupted = false;

  protected override ready() {
    super.ready();
    const pencil = this.addButton('pencil-alt', 'Edit', () => this.#toggle());
    // The field keeps the keyboard: leaving it would end the editing that the tap is to end.
    pencil.onmousedown = (event) => event.preventDefault();
    this.on('blur', () => {
      const isInterrupted = document.activeElement === this.control || document.querySelector('dialog:modal');
      this.#isInterrupted = !this.getReadOnly() && !!isInterrupted;
      this.#finish();
    });
    this.on('focus', () => void (this.#isInterrupted && this.#edit()));
    this.showFixed();
  }

  /** Its button works while it is read. */
  protected override showFixed() {
    super.showFixed();
    for (const button of this.box.querySelectorAll('button')) button.disabled = this.getDisabled();
  }

  #toggle() {
    if (!this.getReadOnly()) return this.blur();
    this.#edit();
    this.focus();
  }

  #edit() {
    this.#isInterrupted = false;
    this.#before = this.getValue();
    this.setReadOnly(false);
    const subject = this.getSubject() ?? this;
    this.setValue(unsavedWords.get(subject) || this.getValue());
    unsavedWords.delete(subject);
  }

  #finish() {
    if (this.getReadOnly()) return;
    this.setReadOnly(true);
    if (this.getValue() !== this.#before) this.fire('edited', this.getValue());
  }
}
