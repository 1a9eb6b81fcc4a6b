import {
  any,
  boolean,
  type DataRecord,
  each,
  number,
  record,
  type RecordClass,
  recordOf,
  recordsOf,
  text,
} from '../../data/record';
import { isPlainObject } from '../../foundation/values';

const position = (row: any) => Number(row?.position) || 0;

/** The members of a list in their order. */
const inOrder = <R extends DataRecord>(name: string, kind: () => RecordClass<R>) =>
  recordsOf(kind, {
    mapping: ({ [name]: list }) =>
      Array.isArray(list) ? list.toSorted((a, b) => position(a) - position(b)) : [],
  });

const seen = { visible: boolean({ default: true }) };
/** The server also says so by an object, whose words aren't shown. */
const required = { required: boolean({ mapping: (row) => !!row.required }) };

/** Something that can be chosen, or a row to fill in. */
export class AnswerChoice extends record('survey choice', {
  /** Of rows that ask for one detail of a person, which one. */
  ...each(text(), ['id', 'text', 'type']),
  ...seen,
  ...required,
  position: number(),
  /** "Not applicable". */
  is_na: boolean(),
}) {}

/** A column of a matrix has choices of its own. */
class AnswerColumn extends record(
  'survey column',
  { choices: inOrder('choices', () => AnswerChoice) },
  { base: AnswerChoice },
) {}

/** The answer in people's own words. */
export class AnswerOther extends record(
  'survey answer in own words',
  {
    ...each(boolean(), ['apply_all_rows', 'is_answer_choice']),
    ...each(number(), ['num_chars', 'num_lines']),
  },
  { base: AnswerChoice },
) {}

class Answers extends record('survey answers', {
  choices: inOrder('choices', () => AnswerChoice),
  rows: inOrder('rows', () => AnswerChoice),
  cols: inOrder('cols', () => AnswerColumn),
  other: recordOf(() => AnswerOther, { allowNull: true }),
}) {}

class DisplayOptions extends record('survey display options', {
  ...each(text(), ['display_type', 'display_subtype']),
  custom_options: any<Readonly<Record<string, unknown>>>({
    mapping: ({ custom_options: own }) => (isPlainObject(own) ? own : {}),
  }),
}) {}

class Validation extends record('survey validation', { type: text(), ...each(any(), ['min', 'max']) }) {}

export class Question extends record('survey question', {
  ...each(text(), ['id', 'family', 'subtype']),
  ...seen,
  ...required,
  label: text({ mapping: 'headings.0.heading' }),
  answers: recordOf(() => Answers, { allowNull: true }),
  display_options: recordOf(() => DisplayOptions),
  validation: recordOf(() => Validation, { allowNull: true }),
}) {}

class SurveyPart extends record('survey page', {
  id: text(),
  questions: inOrder('questions', () => Question),
}) {}

export class Survey extends record('survey', {
  ...each(text(), ['dynamic_page_id', 'title']),
  pages: inOrder('pages', () => SurveyPart),
}) {}
