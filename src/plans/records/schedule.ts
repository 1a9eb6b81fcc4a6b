import {
  boolean,
  date,
  each,
  number,
  presence,
  check,
  record,
  recordOf,
  text,
  type DataRecord,
} from '../../data/record';
import { dayOf } from '../../components/dates/calendar';
import { dayNames, dayOfMonth, times } from '../../components/dates/recurrence';
import { months, weekdays } from '../../foundation/date-pattern';
import { isEmpty, pruneEmpty } from '../../foundation/values';

const sent = { forActions: 'CU' };

const timeZone = Intl.DateTimeFormat().resolvedOptions().timeZone;
const today = () => new Date();
const required = (name: string) => [presence(`${name} is required`)];

/** What every kind of rule has. */
class Rule extends record('schedule rule', {
  FREQUENCY: number({ ...sent, allowNull: true, default: 1, validators: required('Frequency') }),
  HOUR: number({ ...sent, allowNull: true }),
  TIMEZONE: text({ ...sent, default: timeZone }),
}) {
  /** The rule in words. */
  get RECURRENCE_DISPLAY() {
    return '';
  }
}

export class Daily extends record(
  'daily rule',
  {
    FREQUENCY: number({
      ...sent,
      allowNull: true,
      default: 1,
      validators: [check((count, rule) => count !== null || rule.WEEKDAYS_ONLY, 'Frequency is required')],
    }),
    WEEKDAYS_ONLY: boolean(sent),
  },
  { base: Rule },
) {
  override get RECURRENCE_DISPLAY() {
    return this.WEEKDAYS_ONLY ? 'Weekday' : times(this.FREQUENCY, 'Day');
  }
}

/** A new one begins with today's weekday. */
class DayMap extends record('days of a week', { ...each(boolean(sent), dayNames) }) {
  constructor(data: object = {}, isReply = false) {
    const isGiven = dayNames.some((name) => name in data);
    super(isGiven ? data : { ...data, [dayNames[today().getDay()]!]: true }, isReply);
  }
}

const noDays = Object.fromEntries(dayNames.map((name) => [name, false]));
const isEmptyMap = (days?: object | null) => !Object.keys(days ?? {}).length;

export class Weekly extends record(
  'weekly rule',
  {
    DAYS: recordOf(() => DayMap, {
      mapping: ({ DAYS }) => (isEmptyMap(DAYS) ? undefined : { ...noDays, ...DAYS }),
      validators: [
        check((days: DayMap) => dayNames.some((name) => days[name]), 'At least one day must be selected'),
      ],
    }),
  },
  { base: Rule },
) {
  override get RECURRENCE_DISPLAY() {
    return weekdays.filter((_name, index) => this.DAYS[dayNames[index]!]).join(', ');
  }
}

/** In the first and third week of a month ("F1"), or in the second and fourth ("F2"). */
export class Fortnightly extends record(
  'fortnightly rule',
  {
    FTNTFREQUENCY: text({ ...sent, default: 'F1' }),
    /** The server's own words for it. */
    FTNTWEEK: text(),
  },
  { base: Weekly },
) {}

interface MonthlyRow {
  readonly SPECIFIC?: unknown;
  readonly WHICH?: unknown;
  readonly DAY?: unknown;
}
const isSpecific = ({ SPECIFIC, WHICH }: MonthlyRow) =>
  isEmpty(SPECIFIC) ? !WHICH : SPECIFIC === true || SPECIFIC === 'true' || SPECIFIC === 'Y';

/** On a day of the month, or on a weekday of its first, second, third, fourth or last week; it remembers both. */
export class Monthly extends record(
  'monthly rule',
  {
    SPECIFIC: boolean({ mapping: isSpecific, default: true }),
    DAY_SPECIFIC: number({
      allowNull: true,
      mapping: (row: MonthlyRow) => (isSpecific(row) ? row.DAY : undefined),
      default: () => today().getDate(),
    }),
    DAY_RELATIVE: number({
      allowNull: true,
      mapping: (row: MonthlyRow) => (isSpecific(row) ? undefined : row.DAY),
      default: () => today().getDay(),
    }),
    WHICH_RELATIVE: text({ mapping: (row: MonthlyRow) => row.WHICH || undefined, default: '1' }),
    DAY: number({ ...sent, allowNull: true, persist: false, validators: required('Day') }),
    WHICH: text({ ...sent, allowNull: true, persist: false }),
  },
  { base: Rule },
) {
  override get DAY() {
    return this.SPECIFIC ? this.DAY_SPECIFIC : this.DAY_RELATIVE;
  }
  override get WHICH() {
    return this.SPECIFIC ? null : this.WHICH_RELATIVE;
  }

  override get RECURRENCE_DISPLAY() {
    return `${times(this.FREQUENCY, 'Month')} on the ${dayOfMonth(this)} of the Month`;
  }
}

const oddMonths = 'JAN, MAR, MAY, JUL, SEP, NOV';
/** In the odd months ("B1") or in the even ones ("B2"). */
export const monthsOf = (frequency: string) =>
  frequency === 'B1' ? oddMonths : 'FEB, APR, JUN, AUG, OCT, DEC';

export class Bimonthly extends record(
  'bimonthly rule',
  {
    BIFREQUENCY: text({ ...sent, default: 'B1' }),
    /** Sent as it came: the server goes by the frequency. */
    BIMNTHMONTHS: text({ ...sent, default: oddMonths }),
  },
  { base: Monthly },
) {
  override get RECURRENCE_DISPLAY() {
    return `${dayOfMonth(this)} in the Months of:\n${monthsOf(this.BIFREQUENCY)}`;
  }
}

export class Yearly extends record(
  'yearly rule',
  {
    MONTH: number({
      ...sent,
      allowNull: true,
      default: () => today().getMonth(),
      validators: required('Month'),
    }),
    SPECIFIC: boolean({ ...sent, mapping: isSpecific, default: true }),
  },
  { base: Monthly },
) {
  override get RECURRENCE_DISPLAY() {
    return `${times(this.FREQUENCY, 'Year')} on the ${dayOfMonth(this)} of ${months[this.MONTH ?? 0]}`;
  }
}

/** The kinds of rules by the server's letters, each with its name and its place in a schedule. */
export const scheduleTypes = {
  D: { text: 'Daily', name: 'DAILY' },
  W: { text: 'Weekly', name: 'WEEKLY' },
  F: { text: 'Fortnightly', name: 'FORTNIGHTLY' },
  M: { text: 'Monthly', name: 'MONTHLY' },
  B: { text: 'Bimonthly', name: 'BIMONTHLY' },
  Y: { text: 'Yearly', name: 'YEARLY' },
} as const;
type Letter = keyof typeof scheduleTypes;

/** The server sends the rule of the type that counts, always under the same name. */
const placed = (type: Letter) => ({
  mapping: (row: Record<string, unknown>) =>
    (row.TYPE === type && row.FREQUENCY) || row[scheduleTypes[type].name] || undefined,
});

/** When an activity comes again. It holds a rule of each kind, so that another choice forgets nothing. */
export class Schedule extends record(
  'activity schedule',
  {
    ACTIVITY_CTL_NO: text(sent),
    ACTIVITY_SCHEDULE_ID: text({ forUpdate: true }),
    END_DATE: date('Y-m-d', {
      ...sent,
      validators: [
        check(
          (end: Date | null, { START_DATE: start }: { START_DATE: Date | null }) =>
            !end || !start || dayOf(end) >= dayOf(start),
          'The end date must be after the start date',
        ),
      ],
    }),
    START_DATE: date('Y-m-d', { ...sent, default: today, validators: required('Start Date') }),
    TYPE: text({ ...sent, default: 'D', validators: required('Schedule Type') }),
    DAILY: recordOf(() => Daily, placed('D')),
    WEEKLY: recordOf(() => Weekly, placed('W')),
    FORTNIGHTLY: recordOf(() => Fortnightly, placed('F')),
    MONTHLY: recordOf(() => Monthly, placed('M')),
    BIMONTHLY: recordOf(() => Bimonthly, placed('B')),
    YEARLY: recordOf(() => Yearly, placed('Y')),
  },
  { idProperty: 'ACTIVITY_SCHEDULE_ID' },
) {
  /** The rule that counts; null for a type that nobody knows. */
  get rule(): (DataRecord & { readonly RECURRENCE_DISPLAY: string }) | null {
    const type = scheduleTypes[this.TYPE as Letter];
    return type ? this[type.name] : null;
  }

  override validate() {
    return [...super.validate(), ...(this.rule?.validate() ?? [])];
  }

  /** As the server takes it with a new activity, or with changes. */
  bodyFor(action: 'C' | 'U') {
    const id = action === 'U' ? { ACTIVITY_SCHEDULE_ID: this.ACTIVITY_SCHEDULE_ID } : {};
    const { rule } = this;
    const days = rule instanceof Weekly ? { DAYS: { ...id, ...rule.DAYS.formatFor(action) } } : {};
    const body = pruneEmpty({
      ...this.formatFor(action),
      FREQUENCY: rule && { ...id, ...rule.formatFor(action), ...days },
    });
    // Without an end it goes on, which the server must hear of one that had an end.
    return action === 'U' && !this.END_DATE ? { ...body, END_DATE: '' } : body;
  }
}
