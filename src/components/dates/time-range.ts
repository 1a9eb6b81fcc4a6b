/*
 * Keeps two times of day as one span and makes the second follow the first. Both pickers are bound
 * to the span's ends, so a picked time goes through setValue() to applyValue(), which puts the end
 * on the start's day and raises it to the minimum. The settled span is then copied to startTime
 * and endTime, and setting either of those leads back into the span.
 */
import { areEqual } from '../../foundation/values';
import { bindings, Bound, Container, define, element, gathered } from '../../foundation/component';
import { Input } from '../fields/input';
import { dateOf, dayOf } from './calendar';
import type { Span } from './date-range';
import { onStep } from './time';
import { TimePicker } from './time-picker';

const minute = 60_000;

/** The time of day in a value, without seconds. */
function timeOf(value: unknown): Date | null {
  const date = dateOf(value);
  return date && onStep(date, 1);
}

/** This time of day on the day of another one: a picked time is today's, a saved one that of its saving. */
function onDayOf(day: Date | null, time: Date | null): Date | null {
  // Without a start there is no day to move to, so the time keeps its own.
  if (!day || !time) return time;
  return new Date(day.getFullYear(), day.getMonth(), day.getDate(), time.getHours(), time.getMinutes());
}

const end = (name: keyof Span) =>
  new Bound<Date | null, TimeRange>(
    (me) => me.getValue()?.[name],
    (time, me) => me.setValue({ ...me.getValue()!, [name]: time }),
  );

/** From one time to another, both on the same steps; the second one follows the first. */
export class TimeRange extends define(Input, {
  type: 'tq_time_range',
  settings: {
    value: null as Span | null,
    defaultValue: null as Span | null,
    startTime: null as Date | null,
    endTime: null as Date | null,
    stepSize: 1,
    twelveHourFormat: true,
    /** Minutes between the two times. */
    minimumRange: 0,
  },
  eConfig: {
    pickers: element(Container, { cls: 'pair' }),
    tmStart: element(TimePicker, { label: 'From', errorName: 'Start Time' }),
    tmEnd: element(TimePicker, { label: 'To', errorName: 'End Time' }),
  },
  eLayout: [{ name: 'pickers', children: ['tmStart', 'tmEnd'] }],
}) {
  static bindings = bindings<TimeRange>({
    tmStart: {
      value: end('start'),
      stepSize: (me) => me.getStepSize(),
      twelveHourFormat: (me) => me.getTwelveHourFormat(),
      required: (me) => me.getRequired(),
      clearable: (me) => !me.getRequired(),
      readOnly: (me) => me.getReadOnly(),
      disabled: (me) => me.getDisabled(),
    },
    tmEnd: {
      value: end('end'),
      stepSize: (me) => me.getStepSize(),
      twelveHourFormat: (me) => me.getTwelveHourFormat(),
      required: (me) => me.getRequired(),
      clearable: (me) => !me.getRequired(),
      readOnly: (me) => me.getReadOnly(),
      disabled: (me) => me.getDisabled(),
    },
  });

  protected override ready() {
    const now = new Date();
    // A missing start or end time falls back to now; a default that was given is left alone.
    const initial = { start: this.getStartTime() ?? now, end: this.getEndTime() ?? now };
    if (!this.getDefaultValue()) this.setDefaultValue(initial);
    super.ready();
  }

  applyValue(given: Partial<Span> | null, old?: Span | null): Span {
    const start = timeOf(given?.start);
    let end = onDayOf(start, timeOf(given?.end));
    // With a start of 9:00 and a minimum of 30, an end of 9:15 becomes 9:30. The end must be on
    // the start's day before this, or a saved date would decide the comparison. A missing start or
    // end stays missing.
    const earliest = start && +start + this.getMinimumRange() * minute;
    if (earliest && end && +end < earliest) end = new Date(earliest);
    const value = { start, end };
    // As for days: what was made to fit goes back to its field.
    return old && areEqual(value, old) && areEqual(value, given) ? old : value;
  }

  override updateValue(value: Span, old?: Span) {
    super.updateValue(value, old);
    // Both setters may call setValue() again through the update methods below; for an equal span
    // applyValue() then answers with the old object.
    this.setEndTime(value.end);
    this.setStartTime(value.start);
  }

  updateStartTime(start: Date | null) {
    // During configuration there may be no span to spread yet; ready() reads the two times
    // instead.
    if (this.isConfigured) this.setValue({ ...this.getValue()!, start });
  }
  updateEndTime(end: Date | null) {
    if (this.isConfigured) this.setValue({ ...this.getValue()!, end });
  }

  protected override check(value: Span) {
    const { start, end } = value;
    // The end was put on the start's day, so it can differ just by being raised past midnight:
    // 23:30 and 30 minutes give 00:00 of the next day.
    const isOver = start && end && +dayOf(end) !== +dayOf(start);
    return [...super.check(value), ...(isOver ? ['The end must be on the same day as the start'] : [])];
  }

  override validate() {
    return gathered([super.validate(), this.getTmStart()!.validate(), this.getTmEnd()!.validate()]);
  }
}
