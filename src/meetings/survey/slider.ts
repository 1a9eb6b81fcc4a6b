/*
 * Lets people set a number with a thumb on a line or by typing it into a field beside it. Both
 * parts are bound to the Slider's own value in both directions, so a change in one reaches the
 * other through the Slider.
 */
import { InputGroup } from '../../components/fields/input-group';
import { FieldRow, NumberField } from '../../components/fields';
import { stayWhenScrolled } from '../../components/fields/thumb';
import { bindings, Bound, Component, define, element } from '../../foundation/component';

/** One thumb on a line. */
class Thumb extends define(Component, {
  type: 'slider_thumb',
  settings: { value: null as number | null, minValue: 0, maxValue: 100, step: 1, label: '', disabled: false },
}) {
  static tag = 'input';
  declare readonly el: HTMLInputElement;

  protected override ready() {
    super.ready();
    const { el } = this;
    el.type = 'range';
    // The element's value is a string, so it is made a number before it is stored.
    el.oninput = () => this.setValue(Number(el.value));
    stayWhenScrolled(
      el,
      () => this.getValue(),
      (value) => this.setValue(value),
    );
    // A range input can't be empty: for null the thumb stands at the minimum, while the value
    // stays null. The limits are assigned before the value because the browser forces a value into
    // the current range: 150 would become 100 if it came before a maximum of 200.
    this.follow(
      () => ({
        min: String(this.getMinValue()),
        max: String(this.getMaxValue()),
        step: String(this.getStep()),
        value: String(this.getValue() ?? this.getMinValue()),
        ariaLabel: this.getLabel(),
        disabled: this.getDisabled(),
      }),
      (shown) => void Object.assign(el, shown),
    );
  }
}

const value = () =>
  new Bound<any, Slider>(
    (me) => me.getValue(),
    (number, me) => me.setValue(number),
  );

/** A number that is set with a thumb or typed. */
export class Slider extends define(InputGroup, {
  type: 'slider',
  settings: {
    value: null as number | null,
    minValue: null as number | null,
    maxValue: null as number | null,
    step: null as number | null,
  },
  eConfig: {
    row: element(FieldRow),
    thumb: element(Thumb),
    number: element(NumberField, { width: 80 }),
  },
  eLayout: [{ name: 'row', children: ['thumb', 'number'] }],
}) {
  static bindings = bindings<Slider>({
    thumb: {
      value: value(),
      // The thumb needs two ends and a step, so missing ones become 0, 100 and 1. The number field
      // below gets the limits as they are, null included.
      minValue: (me) => me.getMinValue() ?? 0,
      maxValue: (me) => me.getMaxValue() ?? 100,
      step: (me) => me.getStep() ?? 1,
      label: (me) => me.getLabel() || me.getErrorName(),
      // HTML has no read-only state for a range input, so a read-only slider disables its thumb.
      disabled: (me) => me.getDisabled() || me.getReadOnly(),
    },
    number: {
      value: value(),
      errorName: (me) => me.getLabel() || me.getErrorName(),
      minValue: (me) => me.getMinValue(),
      maxValue: (me) => me.getMaxValue(),
    },
  });
}
