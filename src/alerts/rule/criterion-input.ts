/*
 * Chooses the input element that fits the type of a criterion, and writes the value of a criterion
 * as text for people. Both work on the same stored form: a date is text that starts with year,
 * month and day, and asDay makes a Date of it for the picker and text again on the way back. Types
 * without an entry of their own get a plain text input, as do searches and codes without a usable
 * source.
 */
import { DatePicker } from '../../components/dates';
import { type Input, NumberField, PlainText, Select } from '../../components/fields';
import { fastFind } from '../../components/lookups';
import { validCodes } from '../../data/code-lists/valid-codes';
import { serverSource } from '../../data/request/server-source';
import { bound, type Bound, define, element, type ElementConfig } from '../../foundation/component';
import { parseDate, writeDate } from '../../foundation/date-pattern';
import { dateFormats } from '../../foundation/settings';
import { criterionSearch } from '../operations';
import { Found, foundLines } from '../records/found';
import type { Criterion } from './rule';

type Value = Bound<Criterion['VALUE']>;

/**
 * Anchored at the start only, so that a time behind the day, as in 2019-03-05T00:00:00, doesn't
 * matter.
 */
const day = /^\d{4}-\d\d-\d\d/;

const dayOf = (value: Criterion['VALUE']) => parseDate(day.exec(String(value ?? ''))?.[0] ?? '', 'Y-m-d');

/** What a criterion compares with, in which several values have commas between them; days as people write them. */
export function comparedText({ TYPE, VALUE }: Criterion): string {
  const text = String(VALUE ?? '');
  if (TYPE !== 'DATE') return text;
  // The text stays beside its day, so that a part which can't be read as a day is shown as it
  // came.
  const days = text.split(',').map((each) => [each, dayOf(each)] as const);
  return days.map(([each, date]) => (date ? writeDate(date, dateFormats.date) : each)).join(',');
}

/** A day in a field, a text in the rule. */
const asDay = ({ get, set }: Value) =>
  bound(
    () => dayOf(get(undefined)),
    (date: Date | null) => set?.(date && `${writeDate(date, 'Y-m-d')}T00:00:00`, undefined),
  );

/**
 * Texts, since begun makes a text of a boolean: a DEFAULT of false becomes 'false', which is the
 * value of "No".
 */
const yesNo = [
  { text: 'Yes', value: 'true' },
  { text: 'No', value: 'false' },
];

/** Phones write a blank behind a word that they suggest: nothing would ever match with it. */
class ComparedText extends define(PlainText, { type: 'alerts_compared_text' }) {
  protected override parse(text: string) {
    return text.trim();
  }
}

/** The input for the value of a criterion, by its type; null for one that has none. */
export function criterionInput(
  criterion: Criterion,
  { value, required = true }: { readonly value: Value; readonly required?: boolean },
): ElementConfig<Input> | null {
  const { TYPE, NAME = '', SOURCE_NAME = '', MIN_LENGTH, MIN_VALUE, MAX_VALUE, OPTIONS } = criterion;
  const common = { placeholder: NAME, errorName: NAME, required, value: value as Bound<any> };
  const plain = element(ComparedText, { ...common, maxLength: 100 });
  // Functions, so that only the chosen input is made and a code list is looked up for a CODE
  // alone.
  const inputs: Readonly<Record<string, () => ElementConfig<any>>> = {
    TQ_LOC: () => element(fastFind.Location, common),
    // A MIN_LENGTH that is missing or 0 lets the search start at 3 characters, while 2 stays 2.
    FAST_FIND: () =>
      SOURCE_NAME
        ? element(fastFind.FastFind, {
            ...common,
            store: { model: Found, source: serverSource(criterionSearch), params: { SOURCE_NAME } },
            queryParam: 'QUERY',
            displayField: 'name',
            valueField: 'VALUE',
            pickerTpl: foundLines,
            minChars: Number(MIN_LENGTH) || 3,
            autoLoad: true,
          })
        : plain,
    CODE: () =>
      SOURCE_NAME && validCodes.getCodes(SOURCE_NAME)
        ? element(fastFind.ValidCodes, { ...common, store: SOURCE_NAME })
        : plain,
    NUMBER: () => element(NumberField, { ...common, minValue: MIN_VALUE, maxValue: MAX_VALUE }),
    DATE: () => element(DatePicker, { ...common, value: asDay(value) }),
    ENUM: () =>
      element(Select, { ...common, options: (OPTIONS ?? []).map((text) => ({ text, value: text })) }),
    BOOLEAN: () => element(Select, { ...common, options: yesNo, autoSelect: true }),
  };
  // A type that isn't in the table, such as "TEXT", gets the plain input; only a missing or empty
  // one gives null.
  return TYPE ? (inputs[TYPE]?.() ?? plain) : null;
}
