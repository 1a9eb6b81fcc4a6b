/*
 * Maps each kind of survey input to the component that shows it, along with functions that build
 * its settings and translate between the stored answer and the component's value. Where both are
 * the same thing, no translation is given. Ratings and written dates are translated in both
 * directions.
 */
import { DatePicker, TimePicker } from '../../components/dates';
import {
  Checkbox,
  Email,
  type Input,
  NumberField,
  Phone,
  Radio,
  Rating,
  Select,
  Text,
  TextArea,
} from '../../components/fields';
import { fastFind } from '../../components/lookups';
import { parseDate, writeDate } from '../../foundation/date-pattern';
import { FileName } from './file-name';
import type { InputKind, SurveyInput } from './inputs';
import { Slider } from './slider';

interface Kind {
  readonly component: new () => Input;
  readonly settings?: (input: SurveyInput) => object;
  /** Where the component's value isn't the answer itself. */
  readonly shown?: (answer: any, input: SurveyInput) => unknown;
  readonly answered?: (value: any, input: SurveyInput) => unknown;
}

const codes = (store: object) => ({ store, valueField: 'DISPLAY' });
const clearable = () => ({ clearable: true });

/** The component of each kind of input. */
export const kinds: Readonly<Record<InputKind, Kind>> = {
  area: { component: TextArea },
  checkbox: { component: Checkbox },
  country: {
    component: fastFind.ValidCodes,
    settings: () =>
      codes({ codeType: 'valid_codes_country_codes', sorters: [{ property: 'TQ_FIRST_SORT' }] }),
  },
  date: { component: DatePicker, settings: clearable },
  email: { component: Email },
  file: { component: FileName, settings: ({ accept }) => ({ accept }) },
  number: { component: NumberField },
  phone: { component: Phone },
  radio: { component: Radio, settings: () => ({ label: '' }) },
  rating: {
    component: Rating,
    settings: ({ marks, glyph, glyphColor }) => ({ limit: marks!.length, glyph, glyphColor, label: '' }),
    // The answer is a mark's value, while the component works with the number in the mark's text:
    // with a mark { value: 'c7', text: '2' } the answer 'c7' shows as 2. An answer that matches no
    // mark shows as 0.
    shown: (id, { marks }) => Number(marks!.find(({ value }) => value === id)?.text ?? 0),
    // The way back compares texts, so position 2 finds the mark whose text is '2'. A position that
    // no mark has as its text is stored as null.
    answered: (position, { marks }) => marks!.find(({ text }) => text === String(position))?.value ?? null,
  },
  select: { component: Select, settings: clearable },
  slider: { component: Slider },
  state: {
    component: fastFind.ValidCodes,
    settings: () => codes({ codeType: 'valid_codes_us_state_codes' }),
  },
  text: { component: Text },
  time: { component: TimePicker, settings: clearable },
  writtenDate: {
    component: DatePicker,
    settings: clearable,
    shown: (text, { pattern }) => parseDate(text ?? '', pattern!),
    // A day that was cleared is passed on as it is, and only a chosen one is written with the
    // pattern.
    answered: (day, { pattern }) => day && writeDate(day, pattern!),
  },
};
