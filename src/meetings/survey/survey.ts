import { isPlainObject } from '../../foundation/values';
import { textOf } from '../outside-text';

type Raw = Readonly<Record<string, any>>;

/** Something that can be chosen, or a row or column to fill in. */
export interface AnswerChoice {
  readonly id: string;
  readonly text: string;
  readonly position: number;
  readonly visible: boolean;
  /** "Not applicable". */
  readonly is_na: boolean;
  /** A column of a matrix has its own. */
  readonly choices: readonly AnswerChoice[];
  /** Of rows that ask for one detail of a person. */
  readonly type: string;
  readonly required: boolean;
}

/** The answer in people's own words. */
export interface AnswerOther extends AnswerChoice {
  readonly apply_all_rows: boolean;
  readonly is_answer_choice: boolean;
  readonly num_chars: number;
  readonly num_lines: number;
}

export interface Answers {
  readonly choices: readonly AnswerChoice[];
  readonly rows: readonly AnswerChoice[];
  readonly cols: readonly AnswerChoice[];
  readonly other: AnswerOther | null;
}

export interface Question {
  readonly id: string;
  readonly position: number;
  readonly family: string;
  readonly subtype: string;
  readonly label: string;
  readonly required: boolean;
  readonly visible: boolean;
  readonly answers: Answers | null;
  readonly display_options: {
    readonly display_type: string;
    readonly display_subtype: string;
    readonly custom_options: Raw;
  };
  readonly validation: { readonly type: string; readonly min: unknown; readonly max: unknown } | null;
}

export interface SurveyPage {
  readonly id: string;
  readonly position: number;
  readonly questions: readonly Question[];
}

export interface Survey {
  readonly dynamic_page_id: string;
  readonly title: string;
  readonly pages: readonly SurveyPage[];
}

const objectOf = (value: unknown): Raw => (isPlainObject(value) ? (value as Raw) : {});
const isTrue = (value: unknown) => value === true || value === 'true';

/** The members of a list in their order. */
const sorted = <Read extends { readonly position: number }>(
  list: unknown,
  read: (raw: Raw) => Read,
): Read[] =>
  (Array.isArray(list) ? list : [])
    .map((each) => read(objectOf(each)))
    .toSorted((a, b) => a.position - b.position);

const choiceOf = (raw: Raw): AnswerChoice => ({
  id: textOf(raw.id),
  text: textOf(raw.text),
  position: Number(raw.position) || 0,
  visible: raw.visible === undefined || isTrue(raw.visible),
  is_na: isTrue(raw.is_na),
  choices: sorted(raw.choices, choiceOf),
  type: textOf(raw.type),
  required: !!raw.required,
});

const answersOf = (raw: Raw): Answers => ({
  choices: sorted(raw.choices, choiceOf),
  rows: sorted(raw.rows, choiceOf),
  cols: sorted(raw.cols, choiceOf),
  other: isPlainObject(raw.other)
    ? {
        ...choiceOf(raw.other),
        apply_all_rows: isTrue((raw.other as Raw).apply_all_rows),
        is_answer_choice: isTrue((raw.other as Raw).is_answer_choice),
        num_chars: Number((raw.other as Raw).num_chars) || 0,
        num_lines: Number((raw.other as Raw).num_lines) || 0,
      }
    : null,
});

export function questionOf(raw: Raw): Question {
  const { display_type, display_subtype, custom_options } = objectOf(raw.display_options);
  const { type, min, max } = objectOf(raw.validation);
  return {
    id: textOf(raw.id),
    position: Number(raw.position) || 0,
    family: textOf(raw.family),
    subtype: textOf(raw.subtype),
    label: textOf(objectOf(raw.headings?.[0]).heading),
    required: !!raw.required,
    visible: raw.visible === undefined || isTrue(raw.visible),
    answers: isPlainObject(raw.answers) ? answersOf(raw.answers) : null,
    display_options: {
      display_type: textOf(display_type),
      display_subtype: textOf(display_subtype),
      custom_options: objectOf(custom_options),
    },
    validation: isPlainObject(raw.validation) ? { type: textOf(type), min, max } : null,
  };
}

/** A survey as the server writes it. */
export const readSurvey = (raw: Raw): Survey => ({
  dynamic_page_id: textOf(raw.dynamic_page_id),
  title: textOf(raw.title),
  pages: sorted(raw.pages, (page) => ({
    id: textOf(page.id),
    position: Number(page.position) || 0,
    questions: sorted(page.questions, questionOf),
  })),
});
