import { bodyOf, each, flag, number, record, text, type Members } from '../../../data/record';
import { serverSource } from '../../../data/request/server-source';
import { store } from '../../../data/store';
import { toProperCase } from '../../../foundation/text';
import * as server from '../../operations';

const PRICE = 'price';
const PERCENT = 'percent';

/** One of the two amounts, which goes when the other kind is chosen. */
const amountFor = (kind: string) =>
  number({
    allowNull: true,
    depends: ['VAS_PRICE_TYPE'],
    convert: (amount, item) => (item.VAS_PRICE_TYPE === kind ? amount : null),
  });

const sent: Members<VasItem> = [
  'VAS_CODE',
  { VAS_DESCRIPTION: 'DESCRIPTION' },
  'VAS_GROUP',
  { VAS_UNIT_OF_MEASURE: 'UNIT_OF_MEASURE' },
  'VAS_LINE_NO',
  { VAS_QUANTITY: 'QUANTITY', VAS_TQ_LOC: 'TQ_LOC' },
  'VAS_CTL_NO',
  'VAS_TYPE',
  'VAS_UNIT_PRICE',
  'VAS_UNIT_PRICE_PCT',
  'VAS_CHARGABLE_FLAG',
  'VAS_PRINT_DETAIL_FLAG',
  'VAS_PRINT_VAS_REPORT',
  { VAS_SEQ_NO: 'VAS_SEQUENCE_NO' },
];

/** A service that is ordered with the goods: cutting, painting, a test certificate. */
export class VasItem extends record('vas item', {
  VAS_CODE: text(),
  DESCRIPTION: text({ convert: toProperCase }),
  VAS_GROUP: text(),
  /** Null while somebody types another one. */
  QUANTITY: number({ allowNull: true, default: 1 }),
  UNIT_OF_MEASURE: text(),
  /** Whether a price or a part of the order's amount is asked for it; what it came with decides. */
  VAS_PRICE_TYPE: text({
    mapping: ({ VAS_UNIT_PRICE_PCT }) => (Number(VAS_UNIT_PRICE_PCT) > 0 ? PERCENT : PRICE),
    default: PRICE,
  }),
  VAS_UNIT_PRICE: amountFor(PRICE),
  VAS_UNIT_PRICE_PCT: amountFor(PERCENT),
  VAS_EXT_PRICE: number(),
  ...each(text(), ['TQ_LOC', 'SHIP_TO_CUST_NO', 'VAS_CTL_NO', 'VAS_SEQUENCE_NO', 'VAS_TYPE']),
  /** "0000" for the whole order. */
  VAS_LINE_NO: text(),
  /** The server tells these three by other names than it is sent them. */
  VAS_CHARGABLE_FLAG: flag({
    default: true,
    mapping: (row) => row.CHARGEABLE_FLAG || row.VAS_CHARGABLE_FLAG || undefined,
  }),
  VAS_PRINT_DETAIL_FLAG: flag({
    default: true,
    mapping: (row) => row.PRINT_DETAIL_FLAG || row.VAS_PRINT_DETAIL_FLAG || undefined,
  }),
  VAS_PRINT_VAS_REPORT: flag({ mapping: (row) => row.PRINT_VAS_REPORT || row.VAS_PRINT_VAS_REPORT }),
  ...each(flag(), ['NOTEBOOK_FLAG', 'SUB_FLAG', 'VAS_TAXABLE_FLAG']),
}) {
  static override readonly together = ['VAS_PRICE_TYPE', 'VAS_UNIT_PRICE', 'VAS_UNIT_PRICE_PCT'];

  fetchServerData() {
    const body = bodyOf(this, sent);
    for (const name of ['VAS_QUANTITY', 'VAS_UNIT_PRICE', 'VAS_UNIT_PRICE_PCT']) body[name] ??= 0;
    return body;
  }
}

export const VasItems = store({
  model: VasItem,
  source: serverSource(server.vasItems),
});
