/*
 * A button that shows the direction of a list as its text and switches between the two on each
 * tap. The value is bound to the default.
 */
import { bindings, define } from '../../foundation/component';
import { Button } from '../../foundation/controls';

export type Direction = 'ASC' | 'DESC';

/** Turns a list round: "value_changed" tells which way it runs now. */
export class DirectionToggle extends define(Button, {
  type: 'tq_direction_toggle',
  settings: { value: 'ASC' as Direction, defaultValue: 'ASC' as Direction },
  events: {} as { reset_to_default: [initial: Direction, value: Direction] },
}) {
  static bindings = bindings<DirectionToggle>({
    text: (me) => (me.getValue() === 'DESC' ? 'Descending' : 'Ascending'),
    value: (me) => me.getDefaultValue(),
  });

  protected override ready() {
    super.ready();
    this.on('tap', () => this.setValue(this.getValue() === 'ASC' ? 'DESC' : 'ASC'));
  }

  /**
   * Fires after the value is set, with the default first and the direction it replaced second;
   * when nothing changes, nothing is fired.
   */
  resetToDefault() {
    const [value, initial] = [this.getValue(), this.getDefaultValue()];
    if (value === initial) return;
    this.setValue(initial);
    this.fire('reset_to_default', initial, value);
  }
}
