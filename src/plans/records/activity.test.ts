/*
 * Checks how activities, with their contacts, addresses, meetings and schedules, are read from
 * rows of the server, validated and turned into the bodies that are sent back. Most tests read or
 * create a record, change a few fields and compare the body or the messages. Nested parts travel
 * as JSON text within that body, so several tests parse them first. The later tests deal with
 * schedules, partly by themselves and partly within an activity.
 */
import { expect, test } from 'vitest';
import { PlanActivity, shared, TYPE } from './activity';
import { Schedule } from './schedule';

/**
 * The three fields that identify a contact. The name is added only in the row, so the tests can
 * tell that it isn't sent.
 */
const contact = { CUSTOMER_NO: '10000100', TQ_LOC: 'TX13', SEQUENCE_NO: '1' };
/**
 * A saved sales call with two comments and one contact; tests spread it and replace what they
 * need.
 */
const row = {
  ACTIVITY_CTL_NO: '810001',
  ACTIVITY_DESCRIPTION: 'Walk the line',
  ACTV_TYPE_CD: TYPE.salesCall,
  COMMENTS: [{ DESCRIPTION: 'a' }, { DESCRIPTION: 'b' }],
  CONTACTS: [{ ...contact, NAME: 'Ida' }],
  IS_RECURRING: 'N',
};

test('a change sends what it has to: a contact is replaced, never changed', () => {
  const activity = PlanActivity.read(row);
  // Nothing has been changed yet, and still the number and the comments go along, the latter
  // joined by a line break into one text.
  expect(activity.updateBody).toEqual({ ACTIVITY_CTL_NO: '810001', comment: 'a\nb' });
  const { CONTACTS } = activity;
  CONTACTS.remove(CONTACTS.rows[0]!);
  // The empty second row stands for a contact that nobody has chosen; it must not appear under
  // create.
  CONTACTS.add([{ ...contact, SEQUENCE_NO: '2' }, {}]);
  activity.STATUS_CD = '02';
  expect(activity.updateBody).toEqual({
    ACTIVITY_CTL_NO: '810001',
    STATUS_CD: '02',
    comment: 'a\nb',
    CONTACTS: JSON.stringify({ create: [{ ...contact, SEQUENCE_NO: '2' }], remove: [contact] }),
  });
  // The changes to the contacts are still in the record, but a phone call doesn't send them.
  activity.ACTV_TYPE_CD = TYPE.phoneCall;
  expect(activity.updateBody).not.toHaveProperty('CONTACTS');
});

test('what was emptied goes along as an empty text, and without its last invitee a meeting has none', () => {
  const activity = PlanActivity.read({
    ...row,
    ACTV_TYPE_CD: TYPE.meeting,
    DUE_DATE: '2026-12-01',
    HAS_ADDRESS: 'Y',
    ADDRESS: { ADDRESS1: '1 Pier', PHONE: '2145550123' },
    MEETINGS: [{ MEETING_ID: 'M1', LOCATION: 'Hall 2', recipients: [{ NAME: 'Ida' }] }],
  });
  const { ADDRESS, MEETING } = activity;
  // Null must reach the server as an empty text: a field left out of the body would mean that it
  // is unchanged.
  activity.DUE_DATE = null;
  ADDRESS.PHONE = '';
  MEETING.LOCATION = '';
  MEETING.ATTENDEES.removeAll();
  const body = activity.updateBody as Record<string, string>;
  expect(body.DUE_DATE).toBe('');
  // An empty array of recipients says that nobody is invited any more, which leaving the member
  // out would not.
  expect(JSON.parse(body.MEETINGS!)).toEqual({
    update: [{ MEETING_ID: 'M1', LOCATION: '', recipients: [] }],
  });
  // As a phone call the activity sends its address, the untouched street along with the emptied
  // phone number.
  activity.ACTV_TYPE_CD = TYPE.phoneCall;
  const { ADDRESS: sent } = activity.updateBody as Record<string, string>;
  expect(JSON.parse(sent!)).toMatchObject({ ADDRESS1: '1 Pier', PHONE: '' });
});

test('of a meeting only those go along who were chosen, and what the server knows of them', () => {
  const activity = new PlanActivity({ ACTV_TYPE_CD: TYPE.meeting });
  const { MEETING } = activity;
  // An attendee without any data doesn't make a meeting, so the body has none.
  MEETING.ATTENDEES.add({});
  expect(activity.createBody).not.toHaveProperty('MEETINGS');
  // With a MEETING_ID the meeting counts as saved, and the body puts it under update.
  MEETING.mergeRow({ MEETING_ID: 'M1', recipients: [{ NAME: 'Ida', MEETING_ID: 'M1' }] });
  MEETING.ATTENDEES.add([{ NAME: 'Ned' }, {}]);
  const recipients = [{ NAME: 'Ida', MEETING_ID: 'M1' }, { NAME: 'Ned' }];
  const ACTION = 'NEEDS ACTION';
  // Arrays must have equal length to match, so this also proves that the two empty attendees are
  // gone. The saved recipient keeps its MEETING_ID, and both get the action that stands for no
  // answer yet.
  expect(MEETING.body).toMatchObject({
    update: [{ recipients: recipients.map((each) => ({ ...each, ACTION })) }],
  });
});

test('a change of a meeting keeps whom colleagues have invited or taken out since, and what somebody answered', () => {
  // Each letter of the text becomes one recipient with an address of its own, so ABC gives three.
  const meeting = (names: string, ACTION = 'NEEDS ACTION') =>
    PlanActivity.read({
      ...row,
      MEETINGS: [
        { MEETING_ID: 'M1', recipients: Array.from(names, (NAME) => ({ NAME, EMAIL: `${NAME}@x`, ACTION })) },
      ],
    }).MEETING;
  const mine = meeting('ABC');
  mine.ATTENDEES.remove(mine.ATTENDEES.rows[0]!);
  mine.ATTENDEES.add([{ NAME: 'D', EMAIL: 'D@x' }]);
  mine.followInvitees(meeting('ACE', 'ACCEPTED').ATTENDEES);
  const { recipients } = mine.body!.update![0]!;
  expect(recipients.map(({ NAME, ACTION }) => `${NAME} ${ACTION}`)).toEqual([
    'C ACCEPTED',
    'D NEEDS ACTION',
    'E ACCEPTED',
  ]);
});

test('invitees who share a mailbox keep what each has answered, and a colleague can take out one of them', () => {
  const meeting = (answers: Readonly<Record<string, string>>) => {
    // One address for all of them, so invitees can't be told apart by EMAIL alone.
    const recipients = Object.entries(answers).map(([NAME, ACTION]) => ({ NAME, EMAIL: 'shop@x', ACTION }));
    return PlanActivity.read({ ...row, MEETINGS: [{ MEETING_ID: 'M1', recipients }] }).MEETING;
  };
  const mine = meeting({ Ann: 'NEEDS ACTION', Bob: 'NEEDS ACTION', Cy: 'NEEDS ACTION' });
  // The only change of one's own is the place. The invitees are untouched here, so the list that
  // is sent has to follow the server's.
  mine.LOCATION = 'Hall 2';
  mine.followInvitees(meeting({ Ann: 'ACCEPTED', Bob: 'DECLINED', Dee: 'ACCEPTED' }).ATTENDEES);
  const { recipients } = mine.body!.update![0]!;
  // The first two keep their different answers despite the shared address. The third is no longer
  // on the server and drops out, and the newcomer is added.
  expect(recipients.map(({ NAME, ACTION }) => `${NAME} ${ACTION}`)).toEqual([
    'Ann ACCEPTED',
    'Bob DECLINED',
    'Dee ACCEPTED',
  ]);
});

test('a meeting that becomes longer is sent with its beginning, which a colleague may have changed', () => {
  const [FRM_TIME, TO_TIME, later] = ['10:00', '11:00', '11:30'].map((time) => `2026-12-29 ${time}:00.000`);
  const { MEETING } = PlanActivity.read({ ...row, MEETINGS: [{ MEETING_ID: 'M1', FRM_TIME, TO_TIME }] });
  MEETING.LOCATION = 'Hall 2';
  // A change of place alone sends no times, so it can't overwrite a beginning that a colleague has
  // moved.
  expect(MEETING.body!.update![0]).not.toHaveProperty('FRM_TIME');
  // The start is the same as before and only the end moves from 11:00 to 11:30, yet both have to
  // be sent.
  MEETING.TIME = { start: MEETING.FRM_TIME, end: new Date(later!) };
  const { FRM_TIME: from, TO_TIME: to } = MEETING.body!.update![0]!;
  // Compares up to the minute; seconds and their fractions are cut off.
  expect([from, to].map((time) => String(time).slice(0, 16))).toEqual([
    '2026-12-29 10:00',
    '2026-12-29 11:30',
  ]);
});

test('a saved activity without a meeting is changed without one, until somebody plans it', () => {
  const activity = PlanActivity.read({ ...row, ACTV_TYPE_CD: TYPE.meeting });
  // Subject, date and comments are not enough to count as planning a meeting: the activity stays
  // valid and its body has no MEETINGS.
  activity.MEETING.set({ SUBJECT: 'Walk the line', MEETING_DATE: '2026-12-01', COMMENTS: 'Bring samples' });
  expect([activity.isValid, activity.updateBody]).toEqual([
    true,
    { ACTIVITY_CTL_NO: '810001', comment: 'a\nb' },
  ]);
  // A place does count. From here on the meeting is validated, and only the times are reported,
  // since subject and date are already set.
  activity.MEETING.LOCATION = 'Hall 2';
  expect(activity.getValidationErrors()).toEqual([
    'Meeting start time is required',
    'Meeting end time is required',
  ]);
  expect(activity.updateBody).toHaveProperty('MEETINGS');
});

test('what was ticked for another type neither goes along with a note nor keeps it from being saved', () => {
  const activity = new PlanActivity({ ACTV_TYPE_CD: TYPE.phoneCall, ACTIVITY_DESCRIPTION: 'Was there' });
  activity.set({ IS_RECURRING: true, HAS_ADDRESS: true });
  activity.ADDRESS.CITY = 'Dallas';
  // The end lies a day before the start, which makes the phone call invalid for as long as its
  // schedule counts.
  activity.SCHEDULE.set({ TYPE: 'W', START_DATE: '2026-06-02', END_DATE: '2026-06-01' });
  expect(activity.createBody).toMatchObject({ ADDRESS: '{"CITY":"Dallas"}', SCHEDULE: expect.any(String) });
  expect(activity.isValid).toBe(false);
  // Address and schedule keep their values in the record. A note neither sends nor validates them,
  // so the wrong dates no longer matter.
  activity.ACTV_TYPE_CD = TYPE.note;
  expect(activity.createBody).not.toHaveProperty('ADDRESS');
  expect(activity.createBody).not.toHaveProperty('SCHEDULE');
  expect(activity.isValid).toBe(true);
});

// The messages are compared in their order. The same empty record is refused with different words
// for each type, and one of the types asks for a title only.
test.each([
  [TYPE.note, ['Title is required', 'Note is required']],
  [TYPE.nextSteps, ['Title is required', 'Comment is required']],
  ['06', ['Title is required']],
  [
    TYPE.meeting,
    [
      'Title is required',
      'Meeting start time is required',
      'Meeting Date is required',
      'Subject is required',
      'Meeting end time is required',
    ],
  ],
])('type %s needs its own words', (ACTV_TYPE_CD, messages) => {
  // A comment without text is given on purpose: it must count as no comment.
  const activity = new PlanActivity({ ACTV_TYPE_CD, COMMENTS: [{}] });
  expect(activity.getValidationErrors()).toEqual(messages);
});

test('what is saved comes back into the record that lists show, with its rule under its type', () => {
  // Records read through shared are found again by their number, so a second read of 810001 must
  // give the same object and not an equal one.
  const listed = shared.read(PlanActivity, row);
  const SCHEDULE = {
    ACTIVITY_SCHEDULE_ID: 'S1',
    TYPE: 'W',
    FREQUENCY: { FREQUENCY: 2, DAYS: { MON: true } },
  };
  expect(shared.read(PlanActivity, { ...row, IS_RECURRING: 'Y', SCHEDULE })).toBe(listed);
  const { WEEKLY, DAILY } = listed.SCHEDULE;
  // The rule arrives once, in FREQUENCY, and is put under the member for its type. The daily
  // member gets nothing from it and keeps its default of 1.
  expect([WEEKLY.RECURRENCE_DISPLAY, WEEKLY.FREQUENCY, DAILY.FREQUENCY]).toEqual(['Monday', 2, 1]);
  // A row with only some fields changes just these. The description stays, and what came from the
  // server doesn't make the record dirty.
  shared.read(PlanActivity, { ACTIVITY_CTL_NO: '810001', STATUS_CD: '02' });
  expect(listed).toMatchObject({ STATUS_CD: '02', ACTIVITY_DESCRIPTION: 'Walk the line', isDirty: false });
});

/** The members for each type may come, too, without anything in them. */
const unused = { DAILY: '', WEEKLY: '', MONTHLY: '', BIMONTHLY: '', YEARLY: '' };
/**
 * The empty members come first in the row, as texts where objects belong; reading must not let
 * them spoil the rule.
 */
const rule = (TYPE: string, FREQUENCY: object) => Schedule.read({ ...unused, TYPE, FREQUENCY });

// DAY has two meanings: with WHICH it is a weekday, so 2 is Tuesday and 5 is Friday, and without
// it, or with null, a day of the month. MONTH counts from 0, which makes 2 March and 10 November.
// Weekdays are told in the order of the week, not in that of the object. A frequency of 1, also by
// default, is not spoken.
test.each([
  ['D', { FREQUENCY: 3 }, '3 Days'],
  ['D', { WEEKDAYS_ONLY: true }, 'Weekday'],
  ['W', { DAYS: { THU: true, MON: true } }, 'Monday, Thursday'],
  ['M', { DAY: 22 }, 'Month on the 22nd of the Month'],
  ['M', { DAY: 22, SPECIFIC: null, WHICH: null }, 'Month on the 22nd of the Month'],
  ['M', { DAY: 2, WHICH: '3', FREQUENCY: 2 }, '2 Months on the Third Tuesday of the Month'],
  ['B', { DAY: 5, BIFREQUENCY: 'B2' }, '5th in the Months of:\nFEB, APR, JUN, AUG, OCT, DEC'],
  ['Y', { DAY: 12, MONTH: 2 }, 'Year on the 12th of March'],
  ['Y', { DAY: 5, WHICH: 'L', MONTH: 10, FREQUENCY: 2 }, '2 Years on the Last Friday of November'],
])('a rule of type %s is told in words', (type, settings, words) => {
  expect(rule(type, settings).rule?.RECURRENCE_DISPLAY).toBe(words);
});

test('a monthly rule remembers its day and its weekday, and sends the one that counts', () => {
  // Begins as the last Tuesday of the month.
  const schedule = rule('M', { DAY: 2, WHICH: 'L' });
  const { MONTHLY } = schedule;
  // The specific day has a field of its own, so choosing the 17th doesn't overwrite the weekday.
  // The body sends it as DAY, without WHICH.
  MONTHLY.set({ SPECIFIC: true, DAY_SPECIFIC: 17 });
  const { FREQUENCY } = schedule.bodyFor('C');
  expect(FREQUENCY).toMatchObject({ DAY: 17, FREQUENCY: 1 });
  expect(FREQUENCY).not.toHaveProperty('WHICH');
  // Switching back brings out the last Tuesday again, without anything being entered anew.
  MONTHLY.SPECIFIC = false;
  expect(schedule.bodyFor('U').FREQUENCY).toMatchObject({ DAY: 2, WHICH: 'L' });
});

test('a rule without what it needs is refused in the words of the server', () => {
  // A day that is present but false is not a selected one.
  const weekly = rule('W', { DAYS: { MON: false } });
  weekly.set({ START_DATE: '2026-06-02', END_DATE: '2026-06-01' });
  expect(weekly.getValidationErrors()).toEqual([
    'The end date must be after the start date',
    'At least one day must be selected',
  ]);
  // An end on the very day of the start is accepted; only an earlier one is refused.
  weekly.END_DATE = weekly.START_DATE;
  weekly.WEEKLY.DAYS.TUE = true;
  expect(weekly.isValid).toBe(true);
});

test('what a rule from elsewhere lacks keeps nobody from changing the notes', () => {
  // Start date and frequency are empty texts, as a rule made elsewhere may have them, while the
  // weekday is in order.
  const SCHEDULE = { TYPE: 'W', START_DATE: '', FREQUENCY: { FREQUENCY: '', DAYS: { MON: true } } };
  const given = { ACTV_TYPE_CD: TYPE.phoneCall, ACTIVITY_DESCRIPTION: 'Call', IS_RECURRING: 'Y', SCHEDULE };
  const errorsOf = (row: object) => PlanActivity.read(row).getValidationErrors();
  expect(errorsOf(given)).toEqual(['Start Date is required', 'Frequency is required']);
  // With a number the activity is already saved, and the same gaps in its untouched rule are no
  // longer reported.
  expect(errorsOf({ ...given, ACTIVITY_CTL_NO: '810000' })).toEqual([]);
});
