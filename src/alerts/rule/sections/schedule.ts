/*
 * Edits when a rule runs: its start and end dates, how often it recurs and at what time, and puts
 * the same schedule into words for reading. All forms share one EditedRule, and a change replaces
 * its SCHEDULE with a copy in which one field differs. The plain frequency form shows the time and
 * a summary of the recurrence; its Advanced button opens a tray with the detailed form for the
 * chosen frequency, working on the same record.
 */
import { DatePicker } from '../../../components/dates';
import { lines } from '../../../components/displays/contact';
import { dayText } from '../../../components/displays/due';
import { facts } from '../../../components/displays/labelled';
import { FieldRow, type Form, inputsOf, Select } from '../../../components/fields';
import { Tray } from '../../../components/panels/tray';
import type { Section } from '../../../components/sections';
import { bindings, Bound, create, define, Display, element, html } from '../../../foundation/component';
import { Button } from '../../../foundation/controls';
import { EditedRule } from '../edited-rule';
import { type Frequencies, recurrenceText, type Schedule, type ScheduleType, timeText } from '../schedule';
import { frequencyForms, TimeForm } from './frequency';

const rule = inputsOf(EditedRule);
type RuleForm = Form<EditedRule>;

/**
 * Ties an input to one field of the schedule. Writing spreads the current SCHEDULE into a new
 * object, so the other fields survive and the record receives a new value: setting TYPE to 'W'
 * keeps both dates and all frequencies.
 */
const part = (name: 'START_DATE' | 'END_DATE' | 'TYPE') =>
  new Bound<unknown, RuleForm>(
    (me) => me.getValue().SCHEDULE[name],
    (value, me) => me.getValue().set({ SCHEDULE: { ...me.getValue().SCHEDULE, [name]: value } }),
  );

class DurationForm extends define(rule.Form, {
  type: 'alerts_form_duration',
  settings: { title: 'Duration' },
  eConfig: {
    row: element(FieldRow),
    dtStart: element(DatePicker, { placeholder: 'Start On', clearable: false }),
    // Whoever lets one that has ended begin again would never hear of anything.
    dtEnd: element(DatePicker, { placeholder: 'End On (Opt.)', alwaysWithin: true }),
  },
  eLayout: [{ name: 'row', children: ['dtStart', 'dtEnd'] }],
}) {
  static bindings = bindings<DurationForm>({
    dtStart: { value: part('START_DATE') as Bound<Date | null, DurationForm> },
    dtEnd: {
      value: part('END_DATE') as Bound<Date | null, DurationForm>,
      // The earliest end follows the start, so moving the start to a later day can make an end
      // date invalid that was valid before.
      minDate: (me) => me.getValue().SCHEDULE.START_DATE,
    },
  });
}

const types: readonly { readonly text: string; readonly value: ScheduleType }[] = [
  { text: 'Real Time', value: 'R' },
  { text: 'Daily', value: 'D' },
  { text: 'Weekly', value: 'W' },
  { text: 'Monthly', value: 'M' },
  { text: 'Yearly', value: 'Y' },
];

const typeOf = (me: RuleForm) => me.getValue().SCHEDULE.TYPE;

class TypeForm extends define(rule.Form, {
  type: 'alerts_form_frequency_type',
  settings: { title: 'Frequency' },
  eConfig: { selType: element(Select, { placeholder: 'Frequency' }) },
}) {
  static bindings = bindings<TypeForm>({
    selType: {
      value: part('TYPE'),
      // Real time is offered just where the rule's type allows it. For a rule without a type the
      // test is undefined, which leaves the four other options.
      options: (me) => types.filter(({ value }) => value !== 'R' || me.getValue().type?.ALLOW_REALTIME),
    },
  });
}

/**
 * Compares the schedule's type with one letter, so at most one of the four detailed forms is
 * there; for 'R' there is none.
 */
const shownFor = (type: keyof Frequencies) => ({ when: (me: AdvancedForm) => typeOf(me) === type });

/**
 * Extends TypeForm to keep the frequency select above the details, so the type can also be
 * switched within the tray.
 */
class AdvancedForm extends define(TypeForm, {
  type: 'alerts_form_frequency_advanced',
  eConfig: {
    daily: frequencyForms.D,
    weekly: frequencyForms.W,
    monthly: frequencyForms.M,
    yearly: frequencyForms.Y,
  },
}) {
  static bindings = bindings<AdvancedForm>({
    daily: shownFor('D'),
    weekly: shownFor('W'),
    monthly: shownFor('M'),
    yearly: shownFor('Y'),
  });
}

/** Changes the schedule at once: there is nothing to save. */
class AdvancedFrequency extends define(Tray, {
  type: 'alerts_panel_frequency_advanced',
  settings: { title: 'Alert Schedule Frequency', destroyOnHide: true, rule: null as EditedRule | null },
  eConfig: { form: element(AdvancedForm), btnSave: null, btnCancel: { text: 'Done', kind: 'go' } },
}) {
  /**
   * The tray's form gets the caller's own record, not a copy. The assertion relies on whoever
   * opens the tray passing a rule, since the setting starts as null.
   */
  static bindings = bindings<AdvancedFrequency>({ form: { value: (me) => me.getRule()! } });
}

class Recurrence extends define(Display, {
  type: 'alerts_schedule_recurrence',
  settings: { schedule: null as Schedule | null },
}) {
  /**
   * Needs a schedule by the time it is drawn; FrequencyForm binds one from the rule.
   */
  override template() {
    return facts([['Recurs Every', recurrenceText(this.getSchedule()!)]]);
  }
}

class FrequencyForm extends define(TypeForm, {
  type: 'alerts_form_frequency',
  eConfig: {
    time: element(TimeForm),
    recurrence: element(Recurrence),
    btnAdvanced: element(Button, { text: 'Advanced', kind: 'bare' }),
  },
}) {
  static bindings = bindings<FrequencyForm>({
    time: {
      // Real-time rules have no time of day and no recurrence, so both elements are left out for
      // them.
      when: (me) => typeOf(me) !== 'R',
      // The cast holds because 'R', the one type without an entry in frequencies, is excluded by
      // the condition above.
      frequency: (me) => typeOf(me) as keyof Frequencies,
    },
    recurrence: { when: (me) => typeOf(me) !== 'R', schedule: (me) => me.getValue().SCHEDULE },
    btnAdvanced: {
      // The tray changes the rule directly, so a read-only form must not offer the way to it.
      when: (me) => !me.getReadOnly(),
      // The binding returns the handler, and the rule is read when the button is pressed, so the
      // tray gets the record that the form holds at that moment.
      handler: (me) => () => create(AdvancedFrequency, { rule: me.getValue() }, me).show(),
    },
  });
}

/** When a rule looks for something to tell. */
class ScheduleForm extends define(rule.Form, {
  type: 'alerts_page_config_schedule',
  eConfig: { duration: element(DurationForm), frequency: element(FrequencyForm) },
}) {
  static bindings = bindings<ScheduleForm>({ readOnly: (me) => !me.getValue().IS_EDITABLE });
}

const inWords: Readonly<Record<ScheduleType, string>> = {
  R: 'Real-time',
  D: 'Daily',
  W: 'Weekly',
  M: 'Monthly',
  Y: 'Yearly',
};

export const scheduleSection: Section<EditedRule> = {
  title: 'Schedule',
  form: element(ScheduleForm),
  rows({ SCHEDULE }) {
    // All frequencies are kept side by side, and TYPE picks the one to describe: with 'W', the
    // time comes from frequencies.W. For 'R' there is no such entry, so the last row gets null
    // instead of a text.
    const { TYPE, START_DATE, END_DATE, frequencies } = SCHEDULE;
    const end = END_DATE ? `Ends on ${dayText(END_DATE)}` : 'No End Date';
    return [
      ['Duration', html`${lines(START_DATE && `Starts on ${dayText(START_DATE)}`, end)}`],
      ['Frequency', inWords[TYPE]],
      [
        'Repeat Every',
        TYPE === 'R' ? null : html`${lines(recurrenceText(SCHEDULE), `@ ${timeText(frequencies[TYPE])}`)}`,
      ],
    ];
  },
};
