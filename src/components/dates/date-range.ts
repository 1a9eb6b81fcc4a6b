import { areEqual } from '../../foundation/values';
import {
  bindings,
  Bound,
  Container,
  define,
  Display,
  element,
  validation,
  type Validation,
} from '../../foundation/component';
import { Checkbox } from '../fields/checkbox';
import { Input } from '../fields/input';
import { addDays, dateOf, dayOf } from './calendar';
import { DatePicker } from './date-picker';
import './date-range.css';

export interface Span {
  readonly start: Date | null;
  readonly end: Date | null;
}

type Value = Span | Date | null;

class TitleDisplay extends define(Display, { type: 'title_display' }) {
  static css = 'label';
  override template(title: string) {
    return title;
  }
}

const isSpan = (value: unknown): value is Span =>
  typeof value === 'object' && value !== null && !(value instanceof Date);

/** One end of the span; of a single day, that day. */
const end = (name: keyof Span) =>
  new Bound<Date | null, DateRange>(
    (me) => me.span[name],
    (date, me) => me.setValue(me.getRange() ? { ...me.span, [name]: date } : date),
  );

/** From one day to another, or a single day: the value is a span or a date. */
export class DateRange extends define(Input, {
  type: 'tq_date_range',
  settings: {
    value: null as Value,
    defaultValue: null as Value,
    /** Whether it asks for a span; the person may change it unless the box for that is hidden. */
    range: true,
    defaultRange: true,
    showToggle: true,
    /** Days between the two dates. */
    minimumRange: 0,
  },
  eConfig: {
    header: element(Container, { cls: 'range-header' }),
    titleDisplay: element(TitleDisplay),
    rangeToggle: element(Checkbox, { label: 'Range' }),
    pickers: element(Container, { cls: 'pair' }),
    startDatePicker: element(DatePicker, { placeholder: 'Select Date' }),
    endDatePicker: element(DatePicker, { placeholder: 'Select Date', label: 'To' }),
  },
  eLayout: [
    { name: 'header', children: ['titleDisplay', 'rangeToggle'] },
    { name: 'pickers', children: ['startDatePicker', 'endDatePicker'] },
  ],
}) {
  static bindings = bindings<DateRange>({
    range: (me) => me.getDefaultRange(),
    titleDisplay: { data: (me) => me.getTitle() || me.getLabel() },
    rangeToggle: {
      when: (me) => me.getShowToggle(),
      value: new Bound(
        (me) => me.getRange(),
        (range, me) => me.setRange(range),
      ),
    },
    startDatePicker: {
      label: (me) => (me.getRange() ? 'From' : ''),
      value: end('start'),
      required: (me) => me.isMarked,
      readOnly: (me) => me.getReadOnly(),
      disabled: (me) => me.getDisabled(),
    },
    endDatePicker: {
      when: (me) => me.getRange(),
      value: end('end'),
      required: (me) => me.isMarked,
      readOnly: (me) => me.getReadOnly(),
      disabled: (me) => me.getDisabled(),
    },
  });

  /** The last second date, which comes back when a single day becomes a span again. */
  #lastEnd: Date | null = null;

  get isMarked() {
    return this.getRequired() && !this.getTitle();
  }

  get span(): Span {
    const value = this.getValue();
    return isSpan(value) ? value : { start: value, end: value };
  }

  applyValue(given: unknown, old?: Value): Value {
    const value = isSpan(given) ? this.#fitting(given) : dateOf(given);
    // What was made to fit goes back to its field as a value of its own, also where that is the one before.
    return areEqual(value, old) && areEqual(value, given) ? old! : value;
  }

  /** The second date follows the first one. */
  #fitting({ start: first, end: last }: Span): Span | null {
    const [start, end] = [dateOf(first), dateOf(last)];
    if (!start) return end && { start, end };
    const earliest = addDays(start, this.getMinimumRange());
    return { start, end: end && dayOf(end) >= dayOf(earliest) ? end : earliest };
  }

  override updateValue(value: Value, old?: Value) {
    super.updateValue(value, old);
    if (value) this.setRange(isSpan(value));
  }

  updateRange(range: boolean) {
    const value = this.getValue();
    if (!value || isSpan(value) === range) return;
    if (!range) this.#lastEnd = this.span.end;
    this.setValue(range ? { start: this.span.start, end: this.#lastEnd } : this.span.start);
  }

  updateMinimumRange() {
    this.setValue(this.getValue());
  }

  protected override showLabel() {
    this.el.role = 'group';
    this.el.ariaLabel = this.getTitle() || this.getLabel() || null;
  }

  override resetToDefault(isQuiet = false) {
    this.setRange(this.getDefaultRange());
    super.resetToDefault(isQuiet);
  }

  protected override missing(): Validation {
    const name = this.getErrorName() || this.getName();
    return validation([this.getRange() ? `${name}: Start, End` : name]);
  }

  override validate(): Validation {
    const { start, end } = this.span;
    const isHalf = this.getRequired() && (start === null) !== (end === null);
    if (!isHalf) return super.validate();
    this.showErrors([this.missingText]);
    return validation([`${this.getErrorName() || this.getName()}: ${start ? 'End' : 'Start'}`]);
  }
}
