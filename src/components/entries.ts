import { type Component, define } from '../foundation/component';
import { Button } from '../foundation/controls';
import { isWriting } from '../foundation/keyboard';

/** Below the entries of any list that people make themselves. */
export class AddButton extends define(Button, {
  type: 'add_button',
  settings: { text: 'Add', icon: 'plus-circle', kind: 'bare' },
}) {
  protected override ready() {
    super.ready();
    // The second half of a double tap would add another one, or take the keyboard from the first.
    const leave = (tap: MouseEvent) => {
      if (tap.detail < 2) return;
      tap.preventDefault();
      tap.stopImmediatePropagation();
    };
    for (const half of ['mousedown', 'click'] as const) this.listen(this.el, half, leave, { capture: true });
  }
}

/** Behind one of them. */
export class RemoveButton extends define(Button, {
  type: 'remove_button',
  settings: { label: 'Remove', icon: 'trash-alt', kind: 'bare' },
}) {
  /**
   * What is typed behind an entry is for the next field: its first blank would take this entry away. From there, Shift
   * and Tab lead back to the button. Whoever types then has come to correct the entry.
   */
  protected override ready() {
    super.ready();
    const entry = this.owner as Component;
    this.listen(entry.el, 'focusin', ({ target }) => void (this.el.tabIndex = target === this.el ? 0 : -1));
    this.listen(entry.el, 'focusout', () => void (this.el.tabIndex = 0));
    this.listen(this.el, 'keydown', (event) => {
      if (!isWriting(event) || event.key === ' ') return;
      const fields = [...entry.el.querySelectorAll<HTMLInputElement>('input:enabled, textarea:enabled')];
      const last = fields.findLast((each) => each.offsetParent);
      last?.focus();
      last?.select();
    });
  }
}
