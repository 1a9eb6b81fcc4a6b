import { define, type Panel } from '../../foundation/component';
import { isWriting } from '../../foundation/keyboard';
import { Field } from './field';
import { goOnTo } from './go-on-to';

/** A field whose value is picked on a panel instead of typed: a tap, Enter, an arrow or whatever somebody types or pastes opens it. */
export abstract class PickedField extends define(Field, { type: 'picked_field' }) {
  #picker: Panel | null = null;

  /** Shows the value and brings another; ends when it is hidden. */
  protected abstract createPicker(): Panel;

  protected override createControl() {
    const control = document.createElement('input');
    control.readOnly = true;
    control.role = 'combobox';
    control.ariaHasPopup = 'dialog';
    control.ariaExpanded = 'false';
    return control;
  }

  protected override ready() {
    super.ready();
    this.control.onclick = () => this.open();
    this.control.onkeydown = (event) => this.#key(event as KeyboardEvent);
    this.control.onpaste = () => this.open();
  }

  override updateReadOnly() {
    this.showFixed();
  }

  protected override empty() {
    this.setValue(null);
  }

  #key(event: KeyboardEvent) {
    const isEmptied = ['Delete', 'Backspace'].includes(event.key) && this.getClearable();
    if (isEmptied && !this.getReadOnly()) this.empty();
    if (!isWriting(event) && !['Enter', 'ArrowDown'].includes(event.key)) return;
    event.preventDefault();
    this.open();
  }

  open() {
    if (this.getReadOnly() || this.getDisabled() || this.#picker?.getOpen()) return;
    this.#picker?.end();
    const picker = this.createPicker();
    this.#picker = picker;
    picker.on('hide', () => (this.control.ariaExpanded = 'false'));
    this.control.ariaExpanded = 'true';
    // Comes after its own answer to a tap on the mask.
    picker.el.addEventListener('click', (event) => {
      const isMask = event.target === picker.el;
      if (isMask && event.pointerType === 'mouse' && !picker.getOpen()) goOnTo(event);
    });
    picker.show();
  }

  override end() {
    this.#picker?.end();
    super.end();
  }
}
