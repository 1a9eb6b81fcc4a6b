import { define } from '../../foundation/component';
import { NumberField } from './number-field';

/**
 * How many are wanted, or for how much. What is typed takes the place of the number that is there, after a tap as after
 * the Tab key.
 */
export class Quantity extends define(NumberField, { type: 'tq_quantity' }) {
  protected override ready() {
    super.ready();
    const { control } = this;
    let isNew = false;
    this.listen(control, 'pointerdown', () => (isNew = document.activeElement !== control));
    // Until then the browser puts the cursor where the finger is.
    this.listen(control, 'click', () => {
      if (isNew) control.select();
      isNew = false;
    });
  }
}
