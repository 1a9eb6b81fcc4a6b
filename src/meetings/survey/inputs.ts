/*
 * Turns a survey question into a plain description of its inputs, without creating any component.
 * inputsOf drops hidden questions, hands the rest to the function of their family and adds the row
 * for the person's own words where there is one. A matrix goes its own way because it can also
 * name columns. Every input carries an entry and a member, which together say where its answer is
 * kept, so these keys must stay distinct within a question. Rows and choices keep their given
 * order, except that "not applicable" moves to the end in a matrix of radio buttons.
 */
import type { Option } from '../../components/fields';
import { parseDate } from '../../foundation/date-pattern';
import { isEmpty } from '../../foundation/values';
import { textOf } from '../outside-text';
import { datePattern } from './response';
import type { AnswerChoice, AnswerOther, Question } from './survey';

/** How an answer is given; `kinds.ts` has the component of each. */
export type InputKind =
  | 'area'
  | 'checkbox'
  | 'country'
  | 'date'
  | 'email'
  | 'file'
  | 'number'
  | 'phone'
  | 'radio'
  | 'rating'
  | 'select'
  | 'slider'
  | 'state'
  | 'text'
  | 'time'
  | 'writtenDate';

/** One input of a question. */
export interface SurveyInput {
  readonly kind: InputKind;
  /** Its answer: the key of the entry, and the member. */
  readonly entry: string;
  readonly member: 'checked' | 'choice_id' | 'date' | 'text' | 'time';
  readonly label?: string;
  readonly placeholder?: string;
  /** What a message calls it. */
  readonly errorName?: string;
  readonly required?: boolean;
  readonly options?: readonly Option<string>[];
  /** What each mark of a rating stands for. */
  readonly marks?: readonly Option<string>[];
  readonly maxLength?: number | null;
  readonly minValue?: number | null;
  readonly maxValue?: number | null;
  readonly allowDecimals?: boolean;
  readonly step?: number | null;
  /** What a slider shows before anybody moves it. */
  readonly initial?: number | null;
  readonly pattern?: string;
  readonly minDate?: Date | null;
  readonly maxDate?: Date | null;
  readonly accept?: string;
  readonly glyph?: string;
  readonly glyphColor?: string | null;
  /** It is there only while "other" is chosen. */
  readonly onlyWithOther?: boolean;
}

/** Inputs that belong together; those of a table stand in columns below the names of these. */
export interface InputRow {
  readonly text: string;
  readonly inputs: readonly SurveyInput[];
  /**
   * A matrix uses cells while its row fits, datetime puts day and time beside each other, and the
   * others use below.
   */
  readonly layout: 'below' | 'cells' | 'beside';
}

export interface QuestionInputs {
  readonly label: string;
  /** The names of the columns; empty where each input says its own. */
  readonly header: readonly string[];
  readonly rows: readonly InputRow[];
}

const seen = <Each extends { readonly visible: boolean }>(list: readonly Each[]) =>
  list.filter(({ visible }) => visible);
const optionsOf = (choices: readonly AnswerChoice[]): Option<string>[] =>
  seen(choices).map(({ id, text }) => ({ text, value: id }));
/**
 * Emptiness is tested first because Number('') is 0, which would turn a missing bound into a real
 * one. '10' gives 10 and 'soon' gives null.
 */
const numberOf = (value: unknown) => (isEmpty(value) || Number.isNaN(Number(value)) ? null : Number(value));
/**
 * Bounds are read as year, month, day, whichever pattern the person writes in.
 */
const dayOf = (value: unknown) => parseDate(textOf(value), 'Y-m-d');
const below = (...inputs: readonly SurveyInput[]): InputRow => ({ text: '', inputs, layout: 'below' });

/**
 * The entry is "other" for the whole question; a matrix passes one per row, such as r1_other. A
 * num_chars of 0 becomes null.
 */
const otherInput = (other: AnswerOther, entry = 'other'): SurveyInput => ({
  kind: other.num_lines > 1 ? 'area' : 'text',
  entry,
  member: 'text',
  placeholder: other.text,
  maxLength: other.num_chars || null,
});

/** The question's own words at its end; none where each row has them. */
function otherRows({ answers, family, required }: Question): InputRow[] {
  const other = answers?.other;
  // With apply_all_rows the matrix adds such an input to each row itself, so another at the end
  // would ask twice.
  if (!other?.visible || other.apply_all_rows) return [];
  const input = otherInput(other);
  // Only where "other" is one of the choices does the text depend on that choice; otherwise it is
  // an extra that may stay empty.
  if (family !== 'single_choice' || !other.is_answer_choice) return [below(input)];
  // To have chosen it says nothing to the server without the words.
  return [below({ ...input, errorName: other.text, required, onlyWithOther: true })];
}

function singleChoice(question: Question): InputRow[] {
  const { choices = [], other = null } = question.answers ?? {};
  if (!choices.length) return [];
  // The value is the same word as the default entry of otherInput, which holds the text that goes
  // with this choice.
  const ownWords = other?.is_answer_choice && other.visible ? [{ text: other.text, value: 'other' }] : [];
  const isMenu = question.subtype === 'menu';
  return [
    below({
      kind: isMenu ? 'select' : 'radio',
      entry: 'single',
      member: 'choice_id',
      ...(isMenu && { placeholder: 'Select' }),
      errorName: question.label,
      required: question.required,
      options: [...optionsOf(choices), ...ownWords],
    }),
  ];
}

/**
 * Each choice has an entry of its own, so ticking one box leaves the others as they are.
 */
const multipleChoice = ({ answers }: Question): InputRow[] => [
  below(
    ...(answers?.choices ?? []).map(({ id, text }) => ({
      kind: 'checkbox' as const,
      entry: id,
      member: 'checked' as const,
      label: text,
    })),
  ),
];

/**
 * Types not listed become a plain text input. "state" is missing because it depends on the
 * subtype.
 */
const details: Readonly<Record<string, InputKind>> = { country: 'country', email: 'email', phone: 'phone' };

const demographic = ({ answers, subtype }: Question): InputRow[] => [
  below(
    ...seen(answers?.rows ?? []).map(({ id, text, type, required }): SurveyInput => {
      // Messages and placeholders take one line: "Your\n State " becomes "Your State". The label
      // keeps the text as it came.
      const name = text.replaceAll(/[\r\n]+/g, '').trim();
      // The list of states is for the subtype "us"; elsewhere a state is written as text.
      const kind = type === 'state' && subtype === 'us' ? 'state' : (details[type] ?? 'text');
      return { kind, entry: id, member: 'text', label: text, placeholder: name, errorName: name, required };
    }),
  ),
];

const datetime = ({ answers, subtype }: Question): InputRow[] =>
  seen(answers?.rows ?? []).map(({ id, text }) => {
    // Day and time share the entry of their row and differ by member, so both belong to one
    // answer. A subtype that is neither time_only nor date_only gets the two.
    const day = { kind: 'date', entry: id, member: 'date', placeholder: 'Date' } as const;
    const time = { kind: 'time', entry: id, member: 'time', placeholder: 'Time' } as const;
    return {
      text,
      layout: 'beside',
      inputs: [...(subtype === 'time_only' ? [] : [day]), ...(subtype === 'date_only' ? [] : [time])],
    };
  });

/**
 * openEnded adds entry and member, since one description may serve several rows.
 */
type Settings = Omit<SurveyInput, 'entry' | 'member'>;

/**
 * The order of the tests decides: the display type comes before the validation, so a slider with
 * an integer validation stays a slider.
 */
function openInput({ subtype, validation, display_options }: Question): Settings {
  const { display_type, custom_options: custom } = display_options;
  const { type = '', min, max } = validation ?? {};
  const bounds = { minValue: numberOf(min), maxValue: numberOf(max) };
  if (display_type === 'file_upload') {
    // ['.png', '.jpg'] becomes ".png,.jpg"; anything but an array gives an empty text.
    const types: unknown = custom.option_set;
    return { kind: 'file', accept: Array.isArray(types) ? types.join(',') : '' };
  }
  if (display_type === 'slider')
    return {
      kind: 'slider',
      ...bounds,
      initial: numberOf(custom.starting_position),
      step: numberOf(custom.step_size),
    };
  // Only the type "integer" rules out decimals, so a numerical question without a validation
  // accepts them.
  if (subtype === 'numerical' || type === 'integer' || type === 'decimal')
    return { kind: 'number', ...bounds, allowDecimals: type !== 'integer' };
  if (subtype === 'essay') return { kind: 'area' };
  if (type === 'email') return { kind: 'email' };
  if (type === 'date_us' || type === 'date_intl')
    return { kind: 'writtenDate', pattern: datePattern(type), minDate: dayOf(min), maxDate: dayOf(max) };
  // A maximum that is missing, unreadable or 0 becomes null.
  return { kind: 'text', maxLength: numberOf(max) || null };
}

function openEnded(question: Question): InputRow[] {
  const { label, required, answers } = question;
  const input = { ...openInput(question), member: 'text', errorName: label, required } as const;
  // Without rows there is one input under the fixed entry "single"; with rows, each visible one
  // repeats the same settings under its own id and label.
  if (!answers?.rows.length) return [below({ ...input, entry: 'single' })];
  return [below(...seen(answers.rows).map(({ id, text }) => ({ ...input, entry: id, label: text })))];
}

const glyphs: Readonly<Record<string, string>> = { smiley: 'smile', heart: 'heart', thumb: 'thumbs-up' };

/** What can be chosen comes in its order, "not applicable" at the end. */
const naLast = (choices: readonly AnswerChoice[]) => [
  ...choices.filter(({ is_na }) => !is_na),
  ...choices.filter(({ is_na }) => is_na),
];

/** The inputs of a matrix row, and the names of their columns. */
function cellsOf(question: Question, row: AnswerChoice): { inputs: SurveyInput[]; names: string[] } {
  const { subtype, display_options } = question;
  // matrix calls this once per visible row, so the answers are there.
  const { choices, cols } = question.answers!;
  const { id, text } = row;
  const named = { label: text, errorName: text || question.label };
  // Each visible column brings choices of its own, hence a select per cell with row and column in
  // its key, such as r1_c2. This comes before the test for empty choices, because a menu doesn't
  // use the choices of the question.
  if (subtype === 'menu') {
    const shown = seen(cols);
    return {
      names: shown.map((col) => col.text),
      inputs: shown.map((col) => ({
        kind: 'select',
        entry: `${id}_${col.id}`,
        member: 'choice_id',
        label: col.text,
        errorName: col.text,
        options: optionsOf(col.choices),
      })),
    };
  }
  const chosen = { entry: id, member: 'choice_id' } as const;
  if (!choices.length) return { names: [], inputs: [] };
  // One select covers the whole row. Its blank column name keeps matrix from making a header.
  if (subtype === 'ranking')
    return {
      names: [''],
      inputs: [{ kind: 'select', ...chosen, ...named, placeholder: 'Rank', options: optionsOf(choices) }],
    };
  // Several choices may be ticked in a row, so the key holds row and choice; a single choice needs
  // only the row's id.
  if (subtype === 'multi')
    return {
      names: seen(choices).map((each) => each.text),
      inputs: seen(choices).map((each) => ({
        kind: 'checkbox',
        entry: `${id}_${each.id}`,
        member: 'checked',
        label: each.text,
      })),
    };
  if (display_options.display_type === 'emoji')
    return {
      names: [],
      inputs: [
        {
          kind: 'rating',
          ...chosen,
          ...named,
          glyph: glyphs[display_options.display_subtype] ?? 'star',
          glyphColor: (display_options.custom_options.color as string | undefined) ?? null,
          // The third mark stands for the third choice, also where "not applicable" comes first.
          marks: seen(choices)
            .filter((each) => !each.is_na)
            .map((each, at) => ({ text: String(at + 1), value: each.id })),
        },
      ],
    };
  // Names and radio buttons come from the same list, so the columns of the header match the
  // buttons below them.
  const options = optionsOf(naLast(choices));
  return {
    names: options.map((each) => each.text),
    inputs: [{ kind: 'radio', ...chosen, ...named, required: row.required, options }],
  };
}

/** More cells than this stand below each other, each with its name. */
const MOST_CELLS = 3;

/**
 * Counts the columns a row would take. A ranking or an emoji rating is one cell however many
 * choices it has; a menu counts its columns, the others their choices. The row's text adds one:
 * three choices with a text make 4, which is above MOST_CELLS, while a menu of two columns with a
 * text makes 3 and fits.
 */
function cellCount({ subtype, answers, display_options }: Question, { text }: AnswerChoice) {
  const { cols, choices } = answers!;
  const isRated = subtype === 'ranking' || display_options.display_type === 'emoji';
  const own = subtype === 'menu' ? cols : subtype === 'multi' || !isRated ? choices : [];
  return (own.length || 1) + (text ? 1 : 0);
}

function matrix(question: Question): Omit<QuestionInputs, 'label'> {
  const { rows = [], other = null } = question.answers ?? {};
  let header: readonly string[] = [];
  const shown = seen(rows).flatMap((row, index): InputRow[] => {
    const isStacked = cellCount(question, row) > MOST_CELLS;
    const { inputs, names } = cellsOf(question, row);
    // The first visible row names the columns for the whole table. If it has a text, an empty name
    // goes first, so that "Yes" stands above its cell and not above the text.
    if (index === 0 && !isStacked && names.some(Boolean)) header = [...(row.text ? [''] : []), ...names];
    const own: InputRow = { text: row.text, inputs, layout: isStacked ? 'below' : 'cells' };
    const isOwnOther = other?.apply_all_rows && other.visible;
    // The row's own words follow directly after it, under a key that holds the row's id.
    return isOwnOther ? [own, below(otherInput(other, `${row.id}_other`))] : [own];
  });
  return { header, rows: shown };
}

const families: Readonly<Record<string, (question: Question) => InputRow[]>> = {
  single_choice: singleChoice,
  multiple_choice: multipleChoice,
  open_ended: openEnded,
  demographic,
  datetime,
};

/** What a question asks with; null for one that isn't shown, or of a family that nobody knows. */
export function inputsOf(question: Question): QuestionInputs | null {
  const { family, label, visible } = question;
  if (!visible) return null;
  // These two families get no closing row, even if the question has an "other".
  const others = family === 'demographic' || family === 'datetime' ? [] : otherRows(question);
  if (family === 'matrix') {
    const { header, rows } = matrix(question);
    return { label, header, rows: [...rows, ...others] };
  }
  // Object.hasOwn keeps a family called "constructor" from finding an inherited function. An
  // unknown family gives null for the whole question, whatever otherRows returned.
  const rows = Object.hasOwn(families, family) ? families[family]!(question) : null;
  return rows && { label, header: [], rows: [...rows, ...others] };
}
