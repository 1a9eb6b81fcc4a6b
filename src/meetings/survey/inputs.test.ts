/*
 * Checks which inputs a survey question leads to, from its raw form as the server would describe
 * it. Small helpers build such raw questions, Question.read turns them into records, and inputsOf
 * gives the rows that are compared. The large table covers one input per case; the tests after it
 * cover questions without inputs and the layout of a matrix.
 */
import { expect, test } from 'vitest';
import { inputsOf } from './inputs';
import { Question } from './survey';

/**
 * Each text serves as its own id, with positions from 1: list('a', 'b') gives a at 1 and b at 2.
 */
const list = (...texts: string[]) => texts.map((text, at) => ({ id: text, position: at + 1, text }));
/**
 * The kind is family and subtype with a blank between them. raw is spread last, so a case can
 * replace any of the defaults.
 */
const ask = (kind: string, raw: object = {}) => {
  const [family, subtype] = kind.split(' ');
  return inputsOf(Question.read({ family, subtype, headings: [{ heading: 'Q' }], ...raw }));
};
const first = (kind: string, raw: object) => ask(kind, raw)?.rows[0]?.inputs[0];
/**
 * The bounds are texts on purpose: the cases expect them back as the numbers 1 and 10.
 */
const open = (type: string, more: object = {}) => ({ validation: { type, min: '1', max: '10', ...more } });

// Two cases are easy to misread. 'soon' is no date, so maxDate is null. In the rating, "na" is
// dropped before the marks are numbered, so x is 1 and not 2.
test.each([
  ['open_ended single', open('integer'), { kind: 'number', minValue: 1, maxValue: 10, allowDecimals: false }],
  ['open_ended single', open('decimal'), { kind: 'number', allowDecimals: true }],
  ['open_ended essay', {}, { kind: 'area', entry: 'single' }],
  ['open_ended single', open('email'), { kind: 'email' }],
  ['open_ended single', open('text_length'), { kind: 'text', maxLength: 10 }],
  [
    'open_ended single',
    open('date_intl', { min: '2024-02-03', max: 'soon' }),
    { kind: 'writtenDate', pattern: 'd/m/Y', minDate: new Date(2024, 1, 3), maxDate: null },
  ],
  [
    'open_ended multi',
    { answers: { rows: list('a') }, display_options: { display_type: 'slider' } },
    { kind: 'slider', entry: 'a', label: 'a' },
  ],
  [
    'open_ended single',
    { display_options: { display_type: 'file_upload', custom_options: { option_set: ['.png', '.jpg'] } } },
    { kind: 'file', accept: '.png,.jpg' },
  ],
  [
    'single_choice menu',
    {
      required: {},
      answers: {
        choices: [...list('a'), { id: 'b', visible: false }],
        other: { text: 'Else', is_answer_choice: true },
      },
    },
    {
      kind: 'select',
      required: true,
      options: [
        { text: 'a', value: 'a' },
        { text: 'Else', value: 'other' },
      ],
    },
  ],
  [
    'demographic us',
    { answers: { rows: [{ id: 's', text: 'Your\n State ', type: 'state', required: true }] } },
    { kind: 'state', entry: 's', member: 'text', required: true, errorName: 'Your State' },
  ],
  [
    'demographic international',
    { answers: { rows: [{ id: 's', text: 'State', type: 'state' }] } },
    { kind: 'text' },
  ],
  ['datetime time_only', { answers: { rows: list('a') } }, { kind: 'time', entry: 'a', member: 'time' }],
  [
    'matrix rating',
    {
      answers: {
        rows: list('a'),
        choices: list('na', 'x', 'y').map((each) => ({ ...each, is_na: each.id === 'na' })),
      },
      display_options: { display_type: 'emoji', display_subtype: 'heart' },
    },
    {
      kind: 'rating',
      glyph: 'heart',
      entry: 'a',
      marks: [
        { text: '1', value: 'x' },
        { text: '2', value: 'y' },
      ],
    },
  ],
] as const)('%s is asked with the right input', (kind, raw, input) => {
  // toMatchObject compares just the members that a case names; further ones on the input don't
  // matter.
  expect(first(kind, raw)).toMatchObject(input);
});

// Being required doesn't bring back a hidden question, and "presentation" has no entry among the
// families.
test('what nobody sees is never asked, nor is what nobody knows', () => {
  expect(ask('open_ended single', { visible: false, required: {} })).toBeNull();
  expect(ask('presentation image')).toBeNull();
});

test('a matrix is a table while its cells fit, with "not applicable" at its end', () => {
  // "N/A" is put first here, so the expected header proves that it was moved.
  const choices = [{ id: 'na', text: 'N/A', position: 0, is_na: true }, ...list('Yes', 'No')];
  // The row has no text, so three choices make three cells, which still fit.
  const table = ask('matrix single', { answers: { rows: [{ id: 'r' }], choices } });
  expect(table).toMatchObject({ header: ['Yes', 'No', 'N/A'], rows: [{ layout: 'cells' }] });
  // The row's text is a fourth cell, one too many, so the choices go below it and the header stays
  // empty.
  const stacked = ask('matrix single', { answers: { rows: list('Row'), choices } });
  expect(stacked).toMatchObject({ header: [], rows: [{ layout: 'below', text: 'Row' }] });
});
