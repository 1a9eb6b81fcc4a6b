/*
 * Keeps a range of two numbers that a slider with two thumbs and two number inputs set together.
 * Both bind to the same settings in both directions, so a thumb that moves and a number that is
 * typed end up in the same place. The inputs limit each other: the lower one goes up to the
 * present upper value, the upper one down to the present lower value.
 */
import { Bound, bindings, define, element } from '../../foundation/component';
import { FieldSet } from './field-set';
import { FieldRow } from './form';
import { NumberField } from './number-field';
import { RangeSlider } from './range-slider';

type Me = DualSliderWithInputs;

const low = () =>
  new Bound<number, Me>(
    (me) => me.getLowValue()!,
    (value, me) => me.setLowValue(value),
  );
const high = () =>
  new Bound<number, Me>(
    (me) => me.getHighValue()!,
    (value, me) => me.setHighValue(value),
  );

/** Two numbers within bounds, set by two thumbs or typed; its value holds them as `low` and `high`. */
export class DualSliderWithInputs extends define(FieldSet, {
  type: 'tq_dual_slider_with_inputs',
  settings: {
    minValue: 0,
    maxValue: 100,
    /** The lower value; the least one unless it is a number. */
    lowValue: null as number | null,
    /** The upper value; the largest one unless it is a number. */
    highValue: null as number | null,
  },
  eConfig: {
    slider: element(RangeSlider),
    row: element(FieldRow),
    lowInput: element(NumberField, { name: 'low', label: 'From' }),
    highInput: element(NumberField, { name: 'high', label: 'To' }),
  },
  eLayout: ['slider', { name: 'row', children: ['lowInput', 'highInput'] }],
}) {
  static bindings = bindings<Me>({
    slider: {
      minValue: (me) => me.getMinValue(),
      maxValue: (me) => me.getMaxValue(),
      low: low(),
      high: high(),
      disabled: (me) => me.getDisabled() || me.getReadOnly(),
    },
    lowInput: { value: low(), minValue: (me) => me.getMinValue(), maxValue: (me) => me.getHighValue() },
    highInput: { value: high(), minValue: (me) => me.getLowValue(), maxValue: (me) => me.getMaxValue() },
  });

  protected override ready() {
    // Setting null sends it through applyLowValue, which puts the least value in its place. This
    // comes before super.ready(), which starts to follow what the inputs hold.
    if (this.getLowValue() === null) this.setLowValue(null);
    if (this.getHighValue() === null) this.setHighValue(null);
    super.ready();
  }

  applyMinValue(value: unknown) {
    return Number(value) || 0;
  }
  applyMaxValue(value: unknown) {
    return Number(value) || 0;
  }
  applyLowValue(value: unknown) {
    return numberOr(this.getMinValue(), value);
  }
  applyHighValue(value: unknown) {
    return numberOr(this.getMaxValue(), value);
  }
}

/**
 * Number(null) and Number('') are both 0, so without the first two checks an emptied input would
 * count as 0. With 10 for `other`, '' and 'abc' give 10, and '12' gives 12.
 */
const numberOr = (other: number, value: unknown) =>
  value === null || value === '' || Number.isNaN(Number(value)) ? other : Number(value);
