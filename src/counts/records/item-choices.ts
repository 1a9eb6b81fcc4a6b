import { ValueRange, Text } from '../../components/fields';
import { SortList } from '../../components/sorting';
import { any, record, text } from '../../data/record';
import { element } from '../../foundation/component';

interface Range {
  readonly from: string | null;
  readonly to: string | null;
}

const range = (title: string, input: Partial<Text['$settings']> = {}) =>
  any<Range | null>({
    inputConfig: element(ValueRange, { label: title, txtFrom: input, txtTo: input }),
  });

const bound = (property: string, operator: '>=' | '<=') =>
  text({ persist: false, isFilter: true, filterConfig: { property, operator } });

const plain = (value: string | null | undefined) => (value ?? '').replaceAll(/\s/g, '');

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
  GROUP_FROM: bound('GROUP_SERIAL_NO', '>='),
  GROUP_TO: bound('GROUP_SERIAL_NO', '<='),
  BIN_RANGE: range('Bin'),
  BIN_FROM: bound('BIN_LOCATION', '>='),
  BIN_TO: bound('BIN_LOCATION', '<='),
  LOT_RANGE: range('Lot'),
  LOT_FROM: bound('LOT_NO', '>='),
  LOT_TO: bound('LOT_NO', '<='),
}) {
  override get GROUP_FROM() {
    return plain(this.GROUP_RANGE?.from);
  }
  /** With all numbers of the letter. */
  override get GROUP_TO() {
    const letter = plain(this.GROUP_RANGE?.to);
    return letter && `${letter}99999`;
  }
  override get BIN_FROM() {
    return plain(this.BIN_RANGE?.from);
  }
  override get BIN_TO() {
    return plain(this.BIN_RANGE?.to);
  }
  override get LOT_FROM() {
    return plain(this.LOT_RANGE?.from);
  }
  override get LOT_TO() {
    return plain(this.LOT_RANGE?.to);
  }
}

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
