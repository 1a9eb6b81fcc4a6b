import { ValueRange, Text } from '../../components/fields';
import { SortList } from '../../components/sorting';
import { any, type Field, record, text } from '../../data/record';
import { element } from '../../foundation/component';

interface Range {
  readonly from: string | null;
  readonly to: string | null;
}

const range = (title: string, input: Partial<Text['$settings']> = {}) =>
  any<Range | null>({
    inputConfig: element(ValueRange, { label: title, txtFrom: input, txtTo: input }),
  });

/** An end of a range, worked out from what is filled in there. */
const endOf = (name: string, end: keyof Range, property: string, rest = ''): Field<string> => ({
  ...text({
    persist: false,
    isFilter: true,
    filterConfig: { property, operator: end === 'from' ? '>=' : '<=' },
  }),
  compute(filter) {
    const range: Range | null = filter.get(name);
    const value = (range?.[end] ?? '').replaceAll(/\s/g, '');
    return value && value + rest;
  },
});

/** By what the items of a group can be filtered. */
export class ItemFilter extends record('count items filter', {
  MFR_CTL_NO: text({
    isFilter: true,
    inputConfig: element(Text, { label: 'MFR Control Number', placeholder: 'Enter MFR Control Number' }),
  }),
  GROUP_RANGE: range('TQNO Group', {
    inputFilter: /[a-zA-Z]/,
    maxLength: 1,
    strConvert: (letter) => letter.toUpperCase(),
  }),
  GROUP_FROM: endOf('GROUP_RANGE', 'from', 'GROUP_SERIAL_NO'),
  /** With all numbers of the letter. */
  GROUP_TO: endOf('GROUP_RANGE', 'to', 'GROUP_SERIAL_NO', '99999'),
  BIN_RANGE: range('Bin'),
  BIN_FROM: endOf('BIN_RANGE', 'from', 'BIN_LOCATION'),
  BIN_TO: endOf('BIN_RANGE', 'to', 'BIN_LOCATION'),
  LOT_RANGE: range('Lot'),
  LOT_FROM: endOf('LOT_RANGE', 'from', 'LOT_NO'),
  LOT_TO: endOf('LOT_RANGE', 'to', 'LOT_NO'),
}) {}

/** Fields under the names that people read, as the server offers them. */
export type SortFields = SortList['$settings']['fields'];

/** By what they can be sorted, which each plan says for itself. */
export const itemSort = (fields: SortFields) =>
  record('count items sort', {
    sortOptions: any({
      isSort: true,
      default: () => ({ property: 'PAGE_SORT', direction: 'ASC' }),
      inputConfig: element(SortList, { fields }),
    }),
  });
