/*
 * Lays out the entries that a survey's questions are filled in with, and reduces them to what is
 * sent. entriesOf gives a question an entry for each possible answer, and buildResponseObject
 * collects these in a Map with the questions as keys. For sending, parseResponseObject takes the
 * entries of each question through sentEntry, then leaves out questions without answers and pages
 * without questions.
 */
import { writeDate } from '../../foundation/date-pattern';
import type { Question, Survey } from './survey';

/** One answer, under the names that the server reads. */
export type Entry = Readonly<Record<string, unknown>>;

export type Entries = Readonly<Record<string, Entry>>;

/** What has been filled in. */
export type SurveyResponse = ReadonlyMap<Question, Entries>;

const keyed = <Each, Value>(list: readonly Each[], entry: (each: Each) => readonly [string, Value]) =>
  Object.fromEntries(list.map(entry)) as Record<string, Value>;

/** The empty answers of a question, each under its key. */
export function entriesOf({ answers, family, subtype, validation }: Question): Record<string, Entry> {
  // A question without a description of its answers is still answered with one text.
  if (!answers) return { single: { text: null } };
  const { choices, rows, cols, other } = answers;
  const blank: Entry = choices.length ? { choice_id: null } : { text: null };
  const own: Record<string, Entry> =
    other && !other.apply_all_rows ? { other: { other_id: other.id, text: null } } : {};
  // Without rows there is one entry named single, except for multiple choice, which has one per
  // choice under the choice's id so that each can be ticked by itself.
  if (!rows.length) {
    if (family !== 'multiple_choice') return { ...own, single: blank };
    return { ...own, ...keyed(choices, ({ id }) => [id, { choice_id: id, checked: false }]) };
  }
  // With apply_all_rows the own words belong to the rows: row r gets the key r_other, and the
  // common entry named other is left out above.
  const ofOther = (row_id: string) =>
    other?.apply_all_rows ? { [`${row_id}_other`]: { row_id, other_id: other.id, text: null } } : {};
  if (cols.length) {
    // Rows r and s with columns a and b give r_a, r_b, s_a and s_b. Whether a cell takes a choice
    // or a text depends on the column's own choices, not on those of the question.
    const cells = rows.flatMap((row) => cols.map((col) => [row, col] as const));
    const cell = keyed(cells, ([row, col]) => [
      `${row.id}_${col.id}`,
      { row_id: row.id, col_id: col.id, ...(col.choices.length ? { choice_id: null } : { text: null }) },
    ]);
    return Object.assign({}, own, cell, ...rows.map(({ id }) => ofOther(id)));
  }
  // The format is kept in the entry because momentOf gets no more than the entry and the subtype
  // when it writes the date.
  const format = validation?.type || 'date_us';
  const ofRow = (row_id: string): Record<string, Entry> => {
    // Several ticks in a row need an entry for each pair, such as r_c and r_d. Otherwise the row
    // has a single entry under its own id.
    if (subtype === 'multi' && family !== 'open_ended')
      return keyed(choices, ({ id }) => [`${row_id}_${id}`, { row_id, choice_id: id, checked: false }]);
    if (family === 'datetime') return { [row_id]: { date: null, time: null, format, row_id } };
    return { [row_id]: { row_id, ...blank } };
  };
  return Object.assign({}, own, ...rows.flatMap(({ id }) => [ofRow(id), ofOther(id)]));
}

/** A survey in which nothing has been filled in. */
export const buildResponseObject = ({ pages }: Survey): SurveyResponse =>
  new Map(pages.flatMap(({ questions }) => questions).map((question) => [question, entriesOf(question)]));

/** Day first where the survey asks for it. */
export const datePattern = (format: unknown) => (format === 'date_intl' ? 'd/m/Y' : 'm/d/Y');

/** "2/3/2024 2:7 PM" has no zeros in its time: so the survey's server knows it. */
const timeText = (time: Date) =>
  `${time.getHours() % 12 || 12}:${time.getMinutes()} ${time.getHours() < 12 ? 'AM' : 'PM'}`;

/**
 * A part that isn't a Date, or that the subtype rules out, becomes an empty string and is filtered
 * out before joining, so a time alone gives '2:7 PM' without a space in front. When both parts are
 * empty, null keeps the entry from being sent.
 */
function momentOf({ date, time, format, row_id }: Entry, subtype: string): Entry | null {
  const day = date instanceof Date && subtype !== 'time_only' ? writeDate(date, datePattern(format)) : '';
  const hour = time instanceof Date && subtype !== 'date_only' ? timeText(time) : '';
  const text = [day, hour].filter(Boolean).join(' ');
  return text ? { row_id, text } : null;
}

/** The answer as it is sent; null for one that isn't. */
function sentEntry(entry: Entry, { family, subtype }: Question): Entry | null {
  const sent: Record<string, unknown> = { ...entry };
  if ('text' in sent) {
    // Null and the empty string mean no answer, but the number 0 is one and is sent as '0'.
    if (!sent.text && sent.text !== 0) return null;
    sent.text = String(Array.isArray(sent.text) ? sent.text[0] : sent.text);
  }
  // An entry with a choice_id goes only once something is chosen. The choice 'other' isn't sent
  // either, as the own words have an entry of their own with an other_id.
  if ('choice_id' in sent && (!sent.choice_id || sent.choice_id === 'other')) return null;
  // The tick itself isn't sent: { choice_id: 'c', checked: true } becomes { choice_id: 'c' }, and
  // an unticked choice disappears. Own words have no tick, so their other_id lets them through.
  if (family === 'multiple_choice' || (family === 'matrix' && subtype === 'multi')) {
    const { checked, ...others } = sent;
    return checked === true || sent.other_id ? others : null;
  }
  return family === 'datetime' ? momentOf(sent, subtype) : sent;
}

function sentAnswers(question: Question, entries: Entries = {}): Entry[] {
  const isChoice = question.family === 'single_choice' && question.answers?.other?.is_answer_choice;
  // The person's own words count only while "other" is chosen.
  const isOtherChosen = !isChoice || entries.single?.choice_id === 'other';
  return Object.entries(entries)
    .filter(([key]) => key !== 'other' || isOtherChosen)
    .map(([, entry]) => sentEntry(entry, question))
    .filter((entry) => entry !== null);
}

/** What is sent: only what has been answered. */
export const parseResponseObject = ({ pages }: Survey, response: SurveyResponse) => ({
  pages: pages
    .map(({ id, questions }) => ({
      id,
      questions: questions
        .map((question) => ({ id: question.id, answers: sentAnswers(question, response.get(question)) }))
        .filter(({ answers }) => answers.length),
    }))
    .filter(({ questions }) => questions.length),
});
