/*
 * Checks both ends of a survey's answers: the empty entries that a question starts with, and what
 * remains of filled-in entries when they are sent. Questions and surveys are read from plain
 * objects, so the defaults and the sorting of the records take part in the results.
 */
import { expect, test } from 'vitest';
import { buildResponseObject, entriesOf, parseResponseObject, type Entry } from './response';
import { Question, Survey } from './survey';

/**
 * Makes choices, rows or columns out of ids: list('c', 'd') gives c at position 0 and d at
 * position 1, each with its id as its text.
 */
const list = (...ids: string[]) => ids.map((id, at) => ({ id, position: at, text: id }));

// The first column holds family and subtype in one string. toEqual disregards the order of keys,
// so these cases settle which entries exist and what is in them, not their sequence.
test.each([
  ['open_ended single', null, { single: { text: null } }],
  ['open_ended multi', { rows: list('r') }, { r: { row_id: 'r', text: null } }],
  ['single_choice menu', { choices: list('c') }, { single: { choice_id: null } }],
  [
    'multiple_choice vertical',
    { choices: list('c'), other: { id: 'o' } },
    { other: { other_id: 'o', text: null }, c: { choice_id: 'c', checked: false } },
  ],
  ['datetime both', { rows: list('r') }, { r: { date: null, time: null, format: 'date_us', row_id: 'r' } }],
  [
    'matrix multi',
    { rows: list('r'), choices: list('c', 'd') },
    {
      r_c: { row_id: 'r', choice_id: 'c', checked: false },
      r_d: { row_id: 'r', choice_id: 'd', checked: false },
    },
  ],
  [
    'matrix single',
    { rows: list('r'), choices: list('c'), other: { id: 'o', apply_all_rows: true } },
    { r: { row_id: 'r', choice_id: null }, r_other: { row_id: 'r', other_id: 'o', text: null } },
  ],
  [
    'matrix menu',
    { rows: list('r'), cols: [{ id: 'a', position: 1, choices: list('c') }, ...list('b')] },
    {
      r_b: { row_id: 'r', col_id: 'b', text: null },
      r_a: { row_id: 'r', col_id: 'a', choice_id: null },
    },
  ],
  [
    'matrix menu',
    { rows: list('r'), cols: list('a'), other: { id: 'o', apply_all_rows: true } },
    {
      r_a: { row_id: 'r', col_id: 'a', text: null },
      r_other: { row_id: 'r', other_id: 'o', text: null },
    },
  ],
] as const)('%s begins with an entry for each answer', (kind, answers, entries) => {
  const [family, subtype] = kind.split(' ');
  expect(entriesOf(Question.read({ family, subtype, answers }))).toEqual(entries);
});

/**
 * Sends a survey of one question and returns the entries that are left. The answers are stored
 * under the very Question object that the survey holds, because the response is a Map and finds
 * its keys by identity. When nothing was answered the page itself is dropped, and the result is
 * undefined.
 */
const sent = (kind: string, answers: Record<string, Entry>, otherIsChoice = false) => {
  const [family, subtype] = kind.split(' ');
  const question = { id: 'q', family, subtype, answers: { other: { is_answer_choice: otherIsChoice } } };
  const survey = Survey.read({ pages: [{ id: 'p', questions: [question] }] });
  const response = new Map([[survey.pages[0]!.questions[0]!, answers]]);
  return parseResponseObject(survey, response).pages[0]?.questions[0]?.answers;
};
/**
 * Months count from 0, so this is 3 February 2024. Day and month differ, which is what tells the
 * two date formats apart below.
 */
const day = new Date(2024, 1, 3);
/**
 * Only 14:07 of this counts. Its own day, 9 June, must not turn up in what is sent.
 */
const time = new Date(2024, 5, 9, 14, 7);
/**
 * What is passed in is spread last and replaces the defaults: moment({ time: null }) leaves the
 * day alone.
 */
const moment = (more: Entry) => ({ r: { row_id: 'r', date: day, time, format: 'date_us', ...more } });

test.each<readonly [string, Record<string, Entry>, Entry[] | undefined]>([
  ['open_ended single', { single: { text: 5 } }, [{ text: '5' }]],
  ['open_ended single', { single: { text: 0 } }, [{ text: '0' }]],
  ['open_ended single', { single: { text: '' } }, undefined],
  ['single_choice menu', { single: { choice_id: '' } }, undefined],
  [
    'multiple_choice vertical',
    {
      c: { choice_id: 'c', checked: true },
      d: { choice_id: 'd', checked: false },
      other: { other_id: 'o', text: 'x' },
    },
    [{ choice_id: 'c' }, { other_id: 'o', text: 'x' }],
  ],
  ['datetime both', moment({ format: 'date_intl' }), [{ row_id: 'r', text: '03/02/2024 2:7 PM' }]],
  ['datetime both', moment({}), [{ row_id: 'r', text: '02/03/2024 2:7 PM' }]],
  ['datetime both', moment({ time: null }), [{ row_id: 'r', text: '02/03/2024' }]],
  ['datetime both', moment({ date: null }), [{ row_id: 'r', text: '2:7 PM' }]],
  ['datetime date_only', moment({ date: null, time: null }), undefined],
])('of %s only what was answered is sent', (kind, answers, entries) => {
  expect(sent(kind, answers)).toEqual(entries);
});

// The text 'x' is among the entries both times. Choosing 'c' only keeps it from being sent, and
// choosing 'other' sends the words without an entry for the choice itself.
test('own words count only while "other" is chosen', () => {
  const other = { other_id: 'o', text: 'x' };
  const choose = (choice_id: string) => sent('single_choice menu', { single: { choice_id }, other }, true);
  expect([choose('other'), choose('c')]).toEqual([[other], [{ choice_id: 'c' }]]);
});

// The question starts with a single text of null, which isn't sent. That leaves the question
// without answers and the page without questions, so both go.
test('an empty survey sends no page', () => {
  const survey = Survey.read({ pages: [{ id: 1, questions: [{ id: 2, family: 'open_ended' }] }] });
  expect(parseResponseObject(survey, buildResponseObject(survey))).toEqual({ pages: [] });
});
