/*
 * Holds a time of day in a field, rounded down to a step of minutes, and hands value, step and
 * clock to the sheet on which it is picked.
 */
import { define } from '../../foundation/component';
import { PickedDate } from './picked-date';
import { onStep, stepOf } from './time';
import { TimeSheet } from './time-sheet';

/** A time of day on a step of minutes; one that is picked is today's. */
export class TimePicker extends define(PickedDate, {
  type: 'tq_time_picker',
  settings: { stepSize: 1, twelveHourFormat: true },
}) {
  protected readonly iconName = 'clock';

  protected get pattern() {
    return this.getTwelveHourFormat() ? 'h:i A' : 'H:i';
  }

  applyStepSize(step: number) {
    return stepOf(Number(step));
  }

  /**
   * The inherited pass comes first, as rounding needs a date; null skips the rounding. With a step
   * of 15, 13:52:20 becomes 13:45:00.
   */
  override applyValue(value: unknown, old?: Date | null) {
    const time = super.applyValue(value, old);
    return super.applyValue(time && onStep(time, this.getStepSize()), old);
  }

  protected createPicker() {
    return this.sheet(TimeSheet, {
      value: this.getValue(),
      stepSize: this.getStepSize(),
      twelveHourFormat: this.getTwelveHourFormat(),
    });
  }
}
