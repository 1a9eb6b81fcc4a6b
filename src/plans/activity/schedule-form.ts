/*
 * Lets somebody choose how often an activity comes again, and shows the fields that belong to that
 * choice. The outer form holds the TYPE and one inner form for each frequency; an inner form edits
 * its own part of the same schedule record, so switching the TYPE changes which part is seen and
 * leaves the others as they were. Fields bound by inputsOf write their own value, while
 * hand-written bindings cover the radio buttons and words that follow from other values. Using a
 * field also chooses the radio button it stands beside, except in read-only forms.
 */
import {
  type Form,
  inputsOf,
  NumberField,
  Phrase,
  RadioButton,
  Select,
  whenUsed,
  Words,
} from '../../components/fields';
import { dayBoxes, eachDay } from '../../components/dates/day-boxes';
import { dayNames, dayOptions, monthOptions, weekOptions } from '../../components/dates/recurrence';
import { bindings, Bound, define, element } from '../../foundation/component';
import {
  Bimonthly,
  Daily,
  Fortnightly,
  Monthly,
  monthsOf,
  Schedule,
  scheduleTypes,
  Weekly,
  Yearly,
} from '../records/schedule';

/**
 * Whole numbers from 1 to 99, never empty. The day of the month starts from this too, but
 * MonthlyForm binds other limits for it.
 */
const count = { minValue: 1, maxValue: 99, allowDecimals: false, cls: 'few', required: true } as const;
/**
 * Null, 0 and 1 give the bare unit: 1 gives “day”, 2 gives “days”.
 */
const manyOf = (unit: string, number: number | null) => ((number ?? 0) > 1 ? `${unit}s` : unit);

const daily = inputsOf(Daily);

class DailyForm extends define(daily.Form, {
  type: 'sales_plans_form_activity_schedule_daily',
  eConfig: {
    row: element(Phrase),
    rdEvery: element(RadioButton, { label: 'Every', radioGroup: 'DAILY_SCHEDULE', cls: 'start' }),
    numFrequency: daily(NumberField, 'FREQUENCY', { ...count, errorName: 'Frequency' }),
    unit: element(Words),
  },
  eLayout: [{ name: 'row', children: ['rdEvery', 'numFrequency', 'unit'] }],
}) {
  /**
   * The button shows the opposite of WEEKDAYS_ONLY. Only switching it on writes to the record;
   * switching it off says nothing about what is wanted instead. A record with WEEKDAYS_ONLY set
   * therefore shows the button off until somebody chooses it or uses the number.
   */
  static bindings = bindings<DailyForm>({
    rdEvery: {
      value: new Bound<boolean, DailyForm>(
        (me) => !me.getValue().WEEKDAYS_ONLY,
        (isOn, me) => void (isOn && me.getValue().set({ WEEKDAYS_ONLY: false })),
      ),
    },
    unit: { data: (me) => manyOf('day', me.getValue().FREQUENCY) },
  });

  /**
   * Whoever uses the number means “every so many days”, so WEEKDAYS_ONLY is cleared as the radio
   * button would do it. Read-only is looked up at each use, since it may change after the listener
   * is set. Without a field there is nothing to listen to.
   */
  updateNumFrequency(input: NumberField | null) {
    if (!input) return;
    whenUsed([input], () => void (this.getReadOnly() || this.getValue().set({ WEEKDAYS_ONLY: false })));
  }
}

/** One day of the week; a rule from elsewhere may have several, which stay until somebody chooses. */
const chosenDay = (at: number) =>
  new Bound<boolean, Form<Weekly>>(
    (me) => me.getValue().DAYS[dayNames[at]!],
    (isOn, me) =>
      void me
        .getValue()
        .DAYS.set(
          isOn
            ? Object.fromEntries(dayNames.map((name, index) => [name, index === at]))
            : { [dayNames[at]!]: false },
        ),
  );

/**
 * Ticking the day at index 2 writes true for it and false for the other names, so one day remains.
 * Unticking writes false for that day alone, which may leave the week without a day.
 */
class WeeklyForm extends define(inputsOf(Weekly).Form, {
  type: 'sales_plans_form_activity_schedule_weekly',
  eConfig: dayBoxes,
}) {
  static bindings = bindings<WeeklyForm>(eachDay(chosenDay));
}

/**
 * The order of the pair matters: the first code stands for odd, the second for even. With F1 and
 * F2, choosing “even” stores F2.
 */
const every = (options: readonly [odd: string, even: string]) => ({
  label: 'Every',
  options: [
    { text: 'odd', value: options[0] },
    { text: 'even', value: options[1] },
  ],
});

const fortnightly = inputsOf(Fortnightly);

/**
 * Takes the day boxes and their bindings from WeeklyForm and puts a row above them for the choice
 * of weeks.
 */
class FortnightlyForm extends define(WeeklyForm, {
  type: 'sales_plans_form_activity_schedule_fortnightly',
  eConfig: {
    row: element(Phrase),
    selEvery: fortnightly(Select, 'FTNTFREQUENCY', every(['F1', 'F2'])),
    weeks: element(Words, { cls: 'name' }),
  },
  eLayout: [{ name: 'row', children: ['selEvery', 'weeks'] }, '...'],
}) {
  static bindings = bindings<FortnightlyForm>({
    weeks: {
      // F1 reads “1st & 3rd week on:”; any other value, even none, reads “2nd & 4th”. The no-break
      // space keeps “week” on the line of the number before it. The cast is needed because the
      // inherited getValue is typed for the weekly record.
      data: (me) =>
        `${(me.getValue() as Fortnightly).FTNTFREQUENCY === 'F1' ? '1st & 3rd' : '2nd & 4th'}\u00A0week on:`,
    },
  });
}

const monthly = inputsOf(Monthly);

/** On a day, or on a weekday of a week: whoever uses one of them means it. */
class MonthlyForm extends define(monthly.Form, {
  type: 'sales_plans_form_activity_schedule_monthly',
  eConfig: {
    everyRow: element(Phrase),
    everyLabel: element(Words, { cls: 'start', data: 'Every' }),
    numFrequency: monthly(NumberField, 'FREQUENCY', { ...count, errorName: 'Frequency' }),
    unit: element(Words),
    specificRow: element(Phrase),
    rdSpecific: monthly(RadioButton, 'SPECIFIC', {
      label: 'On day',
      radioGroup: 'MONTHLY_SCHEDULE',
      cls: 'start',
    }),
    numDay: monthly(NumberField, 'DAY_SPECIFIC', { ...count, errorName: 'Day' }),
    relativeRow: element(Phrase),
    rdRelative: element(RadioButton, { label: 'On the', radioGroup: 'MONTHLY_SCHEDULE', cls: 'start' }),
    selWeek: monthly(Select, 'WHICH_RELATIVE', {
      placeholder: 'Week',
      options: weekOptions,
    }),
    selDay: monthly(Select, 'DAY_RELATIVE', {
      cls: 'wider',
      placeholder: 'Day',
      options: dayOptions,
    }),
  },
  eLayout: [
    { name: 'everyRow', children: ['everyLabel', 'numFrequency', 'unit'] },
    { name: 'specificRow', children: ['rdSpecific', 'numDay'] },
    { name: 'relativeRow', children: ['rdRelative', 'selWeek', 'selDay'] },
  ],
}) {
  /**
   * SPECIFIC decides between the two rows: “On day” is bound to it directly and “On the” shows its
   * opposite. As “On the” writes only when switched on, the two buttons do not write against each
   * other.
   */
  static bindings = bindings<MonthlyForm>({
    unit: { data: (me) => manyOf(me.unitName, me.getValue().FREQUENCY) },
    // Typed before somebody chose a weekday, it may be anything.
    numDay: {
      // While SPECIFIC holds, 45 is refused with “Enter 31 or less”. Once a weekday is chosen both
      // limits are null, so a number left in the unused row cannot block the form.
      minValue: (me) => (me.getValue().SPECIFIC ? 1 : null),
      maxValue: (me) => (me.getValue().SPECIFIC ? 31 : null),
    },
    rdRelative: {
      value: new Bound<boolean, MonthlyForm>(
        (me) => !me.getValue().SPECIFIC,
        (isOn, me) => void (isOn && me.getValue().set({ SPECIFIC: false })),
      ),
    },
  });

  /**
   * The singular word for manyOf. A form that counts something else overrides this and keeps the
   * binding of the unit.
   */
  protected get unitName() {
    return 'month';
  }

  /**
   * Needs the day, week and weekday fields to exist by now, so a form that extends this one must
   * keep all three.
   */
  protected override ready() {
    super.ready();
    // Returns the listener rather than acting at once, so read-only is checked at each use.
    const choose = (SPECIFIC: boolean) => () => {
      if (!this.getReadOnly()) this.getValue().set({ SPECIFIC });
    };
    whenUsed([this.getNumDay()!], choose(true));
    whenUsed([this.getSelWeek()!, this.getSelDay()!], choose(false));
  }
}

const bimonthly = inputsOf(Bimonthly);

/**
 * Null drops the number and its label, since the choice of odd or even months takes their place.
 * The day and weekday rows are repeated because the layout is given anew.
 */
class BimonthlyForm extends define(MonthlyForm, {
  type: 'sales_plans_form_activity_schedule_bimonthly',
  eConfig: {
    numFrequency: null,
    everyLabel: null,
    selEvery: bimonthly(Select, 'BIFREQUENCY', every(['B1', 'B2'])),
  },
  eLayout: [
    { name: 'everyRow', children: ['selEvery', 'unit'] },
    { name: 'specificRow', children: ['rdSpecific', 'numDay'] },
    { name: 'relativeRow', children: ['rdRelative', 'selWeek', 'selDay'] },
  ],
}) {
  /**
   * Replaces the inherited words, so unitName has no effect here: the text follows from the chosen
   * BIFREQUENCY.
   */
  static bindings = bindings<BimonthlyForm>({
    unit: { cls: () => 'name', data: (me) => monthsOf((me.getValue() as Bimonthly).BIFREQUENCY) },
  });
}

const yearly = inputsOf(Yearly);

/**
 * Reads as one phrase, such as “Every 2 years in” followed by the month. The choice between day
 * and weekday comes from MonthlyForm.
 */
class YearlyForm extends define(MonthlyForm, {
  type: 'sales_plans_form_activity_schedule_yearly',
  eConfig: {
    // The month needs the room.
    everyLabel: { cls: '' },
    inLabel: element(Words, { data: 'in' }),
    selMonth: yearly(Select, 'MONTH', { placeholder: 'Month', options: monthOptions }),
  },
  eLayout: [
    { name: 'everyRow', children: ['everyLabel', 'numFrequency', 'unit', 'inLabel', 'selMonth'] },
    { name: 'specificRow', children: ['rdSpecific', 'numDay'] },
    { name: 'relativeRow', children: ['rdRelative', 'selWeek', 'selDay'] },
  ],
}) {
  protected override get unitName() {
    return 'year';
  }
}

const schedule = inputsOf(Schedule);
/**
 * Ties an inner form to one TYPE: it is there only while that TYPE is chosen, and edits the part
 * of the schedule that scheduleTypes names for it. The parts have different types, which the
 * compiler cannot match to the letter, hence the cast.
 */
const shownFor = (type: keyof typeof scheduleTypes) => ({
  when: (me: ScheduleForm) => me.getValue().TYPE === type,
  value: (me: ScheduleForm) => me.getValue()[scheduleTypes[type].name] as never,
});

/** When an activity comes again. */
export class ScheduleForm extends define(schedule.Form, {
  type: 'sales_plans_form_schedule',
  eConfig: {
    selType: schedule(Select, 'TYPE', {
      label: 'Frequency',
      placeholder: 'Select Frequency',
      options: Object.entries(scheduleTypes).map(([value, { text }]) => ({ text, value })),
    }),
    daily: element(DailyForm),
    weekly: element(WeeklyForm),
    fortnightly: element(FortnightlyForm),
    monthly: element(MonthlyForm),
    bimonthly: element(BimonthlyForm),
    yearly: element(YearlyForm),
  },
}) {
  /**
   * The options of the select come from scheduleTypes by themselves, but a new type shows no
   * fields until it also has an inner form and an entry here.
   */
  static bindings = bindings<ScheduleForm>({
    daily: shownFor('D'),
    weekly: shownFor('W'),
    fortnightly: shownFor('F'),
    monthly: shownFor('M'),
    bimonthly: shownFor('B'),
    yearly: shownFor('Y'),
  });
}
