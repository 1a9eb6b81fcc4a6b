/*
 * Follows a rule from its making through the choice of a type, reading, copying and checking to
 * the text that the server gets. The samples build on each other: made is a new rule of the type
 * orders, above gives it one criterion, and saved and entered look like replies of the server.
 * Tests spread them and replace the members in question.
 */
import { expect, test } from 'vitest';
import { addDays } from '../../components/dates/calendar';
import { choose, configurationOf, copyOf, describe, newRule, problemsOf, readRule, type Rule } from './rule';

const place = { ID: 1, NAME: 'TQ Location', TYPE: 'TQ_LOC', REQUIRED: true, VALID_OPS: [1] };
/**
 * Its first allowed operator is 3 while above uses 4, so a 4 in a result shows that the entered
 * operator was kept.
 */
const amount = {
  ID: 2,
  NAME: 'Amount',
  TYPE: 'NUMBER',
  IS_AMOUNT: true,
  VALID_OPS: [3, 4],
  DEFAULT_DISPLAY: true,
};
const orders = {
  ID: 7,
  VERSION: 2,
  CATEGORY_CD: 1,
  IS_COPYABLE: true,
  ALLOW_REALTIME: false,
  DESCRIPTION: 'Open Orders',
  FIELDS: [place, amount],
};
/**
 * Has no amount, unlike orders, so a change to it must lose that criterion.
 */
const quotes = { ...orders, ID: 8, ALLOW_REALTIME: true, SMS_ALLOWED: true, FIELDS: [place] };

const mary = { ID: 'SALES', TYPE: 'E', DISPLAY_NAME: "Mary-Kate O'Neill" };
/**
 * Months count from 0, so this is 5 March 2019; a fixed day lets the tests name START_DATE.
 */
const made = choose(newRule(mary, new Date(2019, 2, 5, 14, 7)), orders);
const above = (VALUE: number | null): Rule => ({
  ...made,
  CONDITIONS: [{ COMBINATOR: 'AND', CONDITIONS: [{ ...amount, OPERATOR: 4, VALUE }] }],
});
/**
 * BASE is a number alone, so readRule can't describe the rule, and the tests call describe
 * themselves.
 */
const saved = { ID: 31, NAME: 'Late orders', TQ_LOC: 'TX13', IS_EDITABLE: true, BASE: 7 as never };
const entered = { ...saved, REQUIRED_CONDITIONS: [{ ID: 1, VALUE: 'TX13' }], DISPLAY_FIELDS: [1] };
const sent = (rule: Rule) => JSON.parse(configurationOf(rule));

test('a type brings what its rules must test and show, and forbids what it cannot do', () => {
  // The type doesn't allow real time, so the schedule can't be "R"; field 1 is required and gets
  // its first operator, and field 2 is displayed by default.
  expect(made).toMatchObject({
    SCHEDULE: { TYPE: 'D' },
    REQUIRED_CONDITIONS: [{ ID: 1, NAME: 'TQ Location', OPERATOR: 1 }],
    DISPLAY_FIELDS: [2],
    CONDITIONS: [{ CONDITIONS: [] }],
  });
});

test('only another type empties what was entered', () => {
  // Differs from the usual [2], so that a kept choice can be told from a renewed one.
  const full = { ...above(500), DISPLAY_FIELDS: [1] };
  expect(choose(full, orders)).toMatchObject({
    CONDITIONS: [{ CONDITIONS: [{ VALUE: 500, OPERATOR: 4 }] }],
    DISPLAY_FIELDS: [1],
  });
  expect(choose(full, quotes)).toMatchObject({ CONDITIONS: [{ CONDITIONS: [] }], DISPLAY_FIELDS: [] });
  // Where the other type has no text messages, the box for them is locked.
  const byText = { ...made, BASE: quotes, TQ_LOC: 'TX13', MEDIA: { SMS: true, EMAIL: false, MENU: true } };
  expect(choose(byText, { ...quotes, ID: 9 }).MEDIA).toEqual(byText.MEDIA);
  expect(choose(byText, orders)).toMatchObject({ TQ_LOC: '', MEDIA: { ...byText.MEDIA, SMS: false } });
  // The schedule equals a new one with "D", so it counts as forced by orders and goes back to "R";
  // the monthly one below was somebody's choice and stays.
  expect(choose(made, quotes).SCHEDULE.TYPE).toBe('R');
  const monthly = { ...made, SCHEDULE: { ...made.SCHEDULE, TYPE: 'M' as const } };
  expect(choose(monthly, quotes).SCHEDULE).toEqual(monthly.SCHEDULE);
  // Its description comes after a saved rule that names its type only.
  expect(describe(readRule(entered), orders)).toMatchObject({
    TQ_LOC: 'TX13',
    REQUIRED_CONDITIONS: [{ VALUE: 'TX13', NAME: 'TQ Location' }],
    DISPLAY_FIELDS: [1],
    CONDITIONS: [{ CONDITIONS: [] }],
  });
  const lacking = {
    SUBSCRIBERS: null,
    CONDITIONS: null,
    REQUIRED_CONDITIONS: null,
    SCHEDULE: null,
  } as object;
  // Null has to work like a missing member: defaults in a destructuring stand in for undefined
  // only, so readRule prunes null first.
  expect(describe(readRule({ ...saved, ...lacking }), orders).REQUIRED_CONDITIONS).toHaveLength(1);
  // Nobody can fill in a group of a rule that isn't editable, so it gets no empty one.
  expect(describe(readRule({ ...saved, IS_EDITABLE: false }), orders).CONDITIONS).toEqual([]);
});

test('the server is sent what it takes, without empty groups and members', () => {
  // ID and TQ_LOC are empty in a new rule and drop out, while VALUE 0 is an answer and stays.
  // SELECTED is true for the required criterion though nobody has set it.
  expect(sent({ ...above(0), NAME: 'Any order' })).toEqual({
    NAME: 'Any order',
    BASE: { ID: 7, VERSION: 2, CATEGORY_CD: 1, IS_COPYABLE: true },
    SCHEDULE: {
      TYPE: 'D',
      START_DATE: '2019-03-05T00:00:00',
      FREQUENCY: { FREQUENCY: 1, WEEKDAYS_ONLY: false, HOUR: 20, TIMEZONE: expect.any(String) },
    },
    MEDIA: { SMS: false, EMAIL: true, MENU: true },
    SUBSCRIBERS: [{ ID: 'SALES', TYPE: 'E' }],
    CONDITIONS: [
      { COMBINATOR: 'AND', CONDITIONS: [{ ID: 2, IS_AMOUNT: true, SELECTED: false, VALUE: 0, OPERATOR: 4 }] },
    ],
    REQUIRED_CONDITIONS: [{ ID: 1, IS_AMOUNT: false, SELECTED: true, OPERATOR: 1 }],
    DISPLAY_FIELDS: [2],
  });
  // The rule holds one empty group, which isn't sent; the list itself still is, as an empty one.
  expect(sent(made).CONDITIONS).toEqual([]);
  expect(sent({ ...made, SUBSCRIBERS: [] }).SUBSCRIBERS).toEqual([]);
});

test('what the server sends comes back to it as it was', () => {
  const rule = {
    ...above(500),
    ID: 31,
    NAME: 'Late',
    TQ_LOC: 'TX13',
    SCHEDULE: { ...made.SCHEDULE, TYPE: 'M' as const },
  };
  const body = sent(rule);
  // The body names its type without FIELDS, which describe needs, so the full description goes
  // back in. MEDIA comes as a list of names here, the other form that readMedia takes.
  const again = sent(readRule({ ...body, BASE: orders, MEDIA: ['EMAIL', 'MENU'] }));
  expect(again).toEqual(body);
});

test('a copy is a new rule of the person', () => {
  const shared = { ...readRule(entered), IS_EDITABLE: false, IS_SHARED: true, STATUS_CD: 'PR' };
  const copy = { ID: null, NAME: 'Copy of Late orders', IS_EDITABLE: true, IS_SHARED: false, STATUS_CD: '' };
  expect(copyOf(shared, mary)).toMatchObject({ ...copy, SUBSCRIBERS: [mary], DISPLAY_FIELDS: [1] });
  // A blank name stays blank: "Copy of" before it would hide from problemsOf that a name is
  // missing.
  expect(copyOf({ ...shared, NAME: ' ' }, null).NAME).toBe(' ');
  const shownAsUsual = copyOf({ ...made, DISPLAY_FIELDS: [] }, null);
  // mary comes from the copied rule, since no maker is given; the empty list of fields is replaced
  // by the usual [2].
  expect(shownAsUsual).toMatchObject({ SUBSCRIBERS: [mary], DISPLAY_FIELDS: [2] });
});

test.each([
  ['has ended', -1],
  ['ends today', 0],
])('a copy of a rule that %s raises alerts', (_when, days) => {
  const END_DATE = addDays(new Date(), days);
  const { SCHEDULE } = copyOf({ ...made, SCHEDULE: { ...made.SCHEDULE, END_DATE } }, mary);
  // The last day still counts: with -1 the end is removed, with 0 it stays as it is.
  expect(SCHEDULE).toMatchObject({ TYPE: 'D', END_DATE: days < 0 ? null : END_DATE });
});

// The new rule lacks a name and a type but isn't blamed for criteria, since every criterion of an
// empty group is complete. A VALUE of null is a problem, and 0 is none.
test.each([
  [newRule(null), ['name', 'type selected']],
  [{ ...above(null), NAME: 'A' }, ['at least one criteria']],
  [{ ...above(0), NAME: 'A' }, []],
  [{ ...made, NAME: 'A' }, []],
])('a rule says what it lacks (%#)', (rule, words) => {
  const problems = problemsOf(rule);
  expect(problems).toHaveLength(words.length);
  words.forEach((word, index) => expect(problems[index]).toContain(word));
});
