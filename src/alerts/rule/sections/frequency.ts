/*
 * Builds the forms that edit how a rule recurs: by day, week, month or year. Each works on its own
 * member of SCHEDULE.frequencies, which its inputs read through entered and change through enter.
 * Where there are two ways to say when, a boolean tells which one counts, and using anything in a
 * row of one way chooses it. The hour and the time zone come from a form that the others extend.
 */
import { dayBoxes, eachDay } from '../../../components/dates/day-boxes';
import { dayNames, dayOptions, monthOptions, weekOptions } from '../../../components/dates/recurrence';
import {
  FieldRow,
  type Input,
  inputsOf,
  NumberField,
  Phrase,
  RadioButton,
  Select,
  whenUsed,
  Words,
} from '../../../components/fields';
import { fastFind } from '../../../components/lookups';
import { timezones } from '../../../data/common/timezone';
import {
  bindings,
  Bound,
  type Component,
  define,
  element,
  type Given,
  type Kind,
} from '../../../foundation/component';
import { peek } from '../../../foundation/reactive';
import { EditedRule } from '../edited-rule';
import { type Frequencies, hours, type Weekly } from '../schedule';
import './schedule.css';

/** Edits what has been entered for one type of frequency. */
class FrequencyForm extends define(inputsOf(EditedRule).Form, {
  type: 'alerts_form_scheduling',
  settings: { frequency: 'D' as keyof Frequencies },
}) {
  /**
   * Looked up again on each access, because enter replaces these objects instead of changing them.
   */
  get entered() {
    return this.getValue().SCHEDULE.frequencies[this.getFrequency()];
  }

  /**
   * Merges the values into this form's frequency and sets a new SCHEDULE on the rule. Each level
   * is copied, so the dates and the frequencies of the other types stay as they were: in the
   * monthly form, DAY_SPECIFIC 15 changes that member of M and nothing else. A read-only form
   * writes nothing.
   */
  enter(values: object) {
    if (this.getReadOnly()) return;
    const edited = this.getValue();
    const { SCHEDULE } = edited;
    const frequencies = { ...SCHEDULE.frequencies, [this.getFrequency()]: { ...this.entered, ...values } };
    edited.set({ SCHEDULE: { ...SCHEDULE, frequencies } });
  }

  /** Whoever uses anything in a row means that row. */
  protected meansWith(row: Component | null, values: object) {
    // Goes through enter, so that using a row of a read-only form changes nothing.
    whenUsed([row!], () => this.enter(values));
  }
}

type Entered = Frequencies['D'] & Frequencies['M'] & Frequencies['Y'];

/** One member of it, under its name. */
const entry = <Made extends Input>(
  kind: Kind<Made>,
  name: keyof Entered,
  given: Given<Made['$settings']> = {},
) =>
  element(kind, {
    name,
    value: new Bound<unknown, Input>(
      (input) => (input.up(FrequencyForm)!.entered as Entered)[name],
      (value, input) => input.up(FrequencyForm)!.enter({ [name]: value }),
    ),
    ...given,
  } as Given<Made['$settings']>);

/** The other side of a yes or no, for the second button of two. */
const isNot = (name: 'SPECIFIC' | 'WEEKDAYS_ONLY') =>
  new Bound<boolean, FrequencyForm>(
    (me) => !(me.entered as Entered)[name],
    (isChosen, me) => void (isChosen && me.enter({ [name]: false })),
  );

/** From 1 to 99; whoever empties it and goes on finds the number that was there. */
class Count extends define(NumberField, {
  type: 'alerts_schedule_count',
  settings: {
    cls: 'few',
    errorName: 'Frequency',
    allowDecimals: false,
    wholeFilter: /^([1-9]\d?)?$/,
  },
}) {
  protected override parse(text: string) {
    // Falling back here keeps an empty count out of the schedule, from which the recurrence text
    // is made.
    return super.parse(text) ?? this.getValue();
  }
}
/**
 * Takes the place of the filter in Count and narrows 1 to 99 down to 1 to 31: 31 passes, 0 and 32
 * don't. Empty text passes too, so that a number can be cleared before another is typed.
 */
const dayOfMonth = { errorName: 'Day', wholeFilter: /^([1-9]|[12]\d|3[01])?$/ };

/** At which hour of which time zone. */
export class TimeForm extends define(FrequencyForm, {
  type: 'alerts_form_time',
  eConfig: {
    timeRow: element(FieldRow),
    selHour: entry(Select, 'HOUR', { placeholder: 'Hour', options: hours, cls: 'schedule-hour' }),
    selZone: entry(fastFind.FastFind, 'TIMEZONE', {
      placeholder: 'Time Zone',
      queryMode: 'local',
      queryParam: 'display',
      displayField: 'display',
      valueField: 'name',
      anyMatch: true,
      clearable: false,
    }),
  },
  eLayout: [{ name: 'timeRow', children: ['selHour', 'selZone'] }],
}) {
  /**
   * The zone is read through peek, so that the list is made again for another frequency but not
   * for each zone that is chosen from it.
   */
  static bindings = bindings<TimeForm>({
    // Each frequency has a zone of its own, which may be missing in the list of all.
    selZone: { store: (me) => me.getFrequency() && timezones(peek(() => me.entered.TIMEZONE)) },
  });
}

/**
 * Every so many days, or on weekdays only. Two radio buttons share one boolean: rdWeekdays holds
 * WEEKDAYS_ONLY itself and rdEvery its opposite.
 */
class DailyForm extends define(TimeForm, {
  type: 'alerts_form_scheduling_daily',
  settings: { frequency: 'D' as const },
  eConfig: {
    everyRow: element(Phrase),
    rdEvery: element(RadioButton, { label: 'Every', radioGroup: 'DAILY_SCHEDULE', cls: 'start' }),
    numFrequency: entry(Count, 'FREQUENCY'),
    days: element(Words, { data: 'day(s)' }),
    rdWeekdays: entry(RadioButton, 'WEEKDAYS_ONLY', { label: 'Weekdays Only', radioGroup: 'DAILY_SCHEDULE' }),
  },
  eLayout: [{ name: 'everyRow', children: ['rdEvery', 'numFrequency', 'days'] }, 'rdWeekdays', '...'],
}) {
  /**
   * Choosing rdEvery writes false. When it is cleared it writes nothing, since rdWeekdays then
   * writes true itself.
   */
  static bindings = bindings<DailyForm>({ rdEvery: { value: isNot('WEEKDAYS_ONLY') } });

  protected override ready() {
    super.ready();
    // Typing a number of days is enough to leave "Weekdays Only"; the button needs no click of its
    // own.
    this.meansWith(this.getEveryRow()!, { WEEKDAYS_ONLY: false });
  }
}

/**
 * Ties a box to one day by its place in dayNames, which follows getDay: 0 is Sunday. A change
 * copies DAYS with that one name replaced, so place 1 switches MON and leaves the other six days
 * alone.
 */
const isOn = (at: number) =>
  new Bound<boolean, WeeklyForm>(
    (me) => (me.entered as Weekly).DAYS[dayNames[at]!],
    (isChosen, me) => me.enter({ DAYS: { ...(me.entered as Weekly).DAYS, [dayNames[at]!]: isChosen } }),
  );

/**
 * One box for each day, in the order of dayBoxes. With no second way to choose, it needs no rows
 * that decide a boolean.
 */
class WeeklyForm extends define(TimeForm, {
  type: 'alerts_form_scheduling_weekly',
  settings: { frequency: 'W' as const },
  eConfig: dayBoxes,
  eLayout: [...(Object.keys(dayBoxes) as (keyof typeof dayBoxes)[]), '...'],
}) {
  static bindings = bindings<WeeklyForm>(eachDay(isOn));
}

/**
 * One group name for both buttons makes them exclude each other. The monthly and the yearly form
 * inherit it alike.
 */
const ofMonth = { radioGroup: 'MONTHLY_SCHEDULE' } as const;

/** On a day of the month, or on a weekday of one of its weeks. */
class OfMonthForm extends define(TimeForm, {
  type: 'alerts_form_scheduling_of_month',
  eConfig: {
    specificRow: element(Phrase),
    rdSpecific: entry(RadioButton, 'SPECIFIC', ofMonth),
    numDay: entry(Count, 'DAY_SPECIFIC', dayOfMonth),
    relativeRow: element(Phrase),
    rdRelative: element(RadioButton, { ...ofMonth, label: 'The' }),
    selWeek: entry(Select, 'WHICH_RELATIVE', { placeholder: 'Week', options: weekOptions }),
    selDay: entry(Select, 'DAY_RELATIVE', { placeholder: 'Day', cls: 'wider', options: dayOptions }),
    relativeEnd: element(Phrase),
  },
}) {
  /**
   * SPECIFIC is true for a day of the month and false for a weekday. Switching loses nothing,
   * because the entries are stored apart under _SPECIFIC and _RELATIVE, and only those that count
   * are picked when the schedule is sent.
   */
  static bindings = bindings<OfMonthForm>({ rdRelative: { value: isNot('SPECIFIC') } });

  protected override ready() {
    super.ready();
    this.meansWith(this.getSpecificRow(), { SPECIFIC: true });
    // The weekday's way is spread over two rows, and using either of them has to choose it.
    for (const row of [this.getRelativeRow(), this.getRelativeEnd()])
      this.meansWith(row, { SPECIFIC: false });
  }
}

const words = (data: string, cls = '') => element(Words, { data, cls });

/**
 * Each way has its own count of months: "Day 15 of every 2 months" is DAY_SPECIFIC 15 with
 * FREQUENCY_SPECIFIC 2, while FREQUENCY_RELATIVE keeps its value. Their error names differ, so
 * that a message can tell which count is meant.
 */
class MonthlyForm extends define(OfMonthForm, {
  type: 'alerts_form_scheduling_monthly',
  settings: { frequency: 'M' as const },
  eConfig: {
    rdSpecific: { label: 'Day', cls: 'start' },
    specificEnd: element(Phrase),
    ofEvery: words('of every', 'start'),
    numSpecific: entry(Count, 'FREQUENCY_SPECIFIC', { errorName: 'Frequency of the day' }),
    unit: words('month(s)'),
    ofEveryRelative: words('of every', 'start'),
    numRelative: entry(Count, 'FREQUENCY_RELATIVE', { errorName: 'Frequency of the weekday' }),
    unitRelative: words('month(s)'),
  },
  eLayout: [
    { name: 'specificRow', children: ['rdSpecific', 'numDay'] },
    { name: 'specificEnd', children: ['ofEvery', 'numSpecific', 'unit'] },
    { name: 'relativeRow', children: ['rdRelative', 'selWeek', 'selDay'] },
    { name: 'relativeEnd', children: ['ofEveryRelative', 'numRelative', 'unitRelative'] },
    { name: 'timeRow', children: ['selHour', 'selZone'] },
  ],
}) {
  protected override ready() {
    super.ready();
    // This row exists only in the monthly form, so the inherited code doesn't cover it. Without
    // this, changing the months behind the day would leave the weekday chosen.
    this.meansWith(this.getSpecificEnd(), { SPECIFIC: true });
  }
}

const month = { placeholder: 'Month', options: monthOptions };

/**
 * One count of years serves both ways, so using its row leaves SPECIFIC as it is. The month is
 * entered for each way and counts from 0: choosing July for the weekday sets MONTH_RELATIVE to 6
 * and doesn't touch MONTH_SPECIFIC.
 */
class YearlyForm extends define(OfMonthForm, {
  type: 'alerts_form_scheduling_yearly',
  settings: { frequency: 'Y' as const },
  eConfig: {
    everyRow: element(Phrase),
    every: words('Every', 'start'),
    numFrequency: entry(Count, 'FREQUENCY'),
    unit: words('year(s) on'),
    selMonth: entry(Select, 'MONTH_SPECIFIC', month),
    day: words('Day'),
    of: words('of', 'start'),
    selMonthRelative: entry(Select, 'MONTH_RELATIVE', month),
  },
  eLayout: [
    { name: 'everyRow', children: ['every', 'numFrequency', 'unit'] },
    { name: 'specificRow', children: ['rdSpecific', 'selMonth', 'day', 'numDay'] },
    { name: 'relativeRow', children: ['rdRelative', 'selWeek', 'selDay'] },
    { name: 'relativeEnd', children: ['of', 'selMonthRelative'] },
    { name: 'timeRow', children: ['selHour', 'selZone'] },
  ],
}) {
  /**
   * The monthly form labels this button "Day", but here a choice of month follows it directly, so
   * a screen reader needs a name from elsewhere.
   */
  protected override ready() {
    super.ready();
    // No word stands beside it.
    this.getRdSpecific()!.control.ariaLabel = 'On a date';
  }
}

/** The form of each type that recurs. */
export const frequencyForms = {
  D: element(DailyForm),
  W: element(WeeklyForm),
  M: element(MonthlyForm),
  Y: element(YearlyForm),
};
