/*
 * Pins down how raw rows become records: values go in under the server's names through `read`, and
 * the fields and getters that come out are compared. The tables cover transactions of different
 * kinds, a sales team's rows and the sums, while the single tests deal with identity, rounding and
 * the stores inside a line. Most rows hold only the members that their case turns on, so the
 * getters must also cope with everything else being absent.
 */
import { expect, test } from 'vitest';
import { formatMoney } from '../../foundation/number';
import { Order } from './order';
import { OrderLine, OrderSource } from './order-line';
import { Summary } from './summary';
import { TeamOrder } from './team-order';

test('every field of a transaction is there', () => {
  // Adding or dropping a field changes this count, so a member lost by accident shows up here, and
  // an intended change has to be made in both places.
  expect(Order.fields).toHaveLength(296);
});

test.each([
  [
    'a purchase order names its order in its reference',
    { T_PURCH_CTL_NO: '77', T_PURCH_ORD_REF_NO: 'ocn-123456 ' },
    { ORDER_TYPE_CD: 'PO', IS_PO: true, ORDER_CTL_NO: '123456' },
  ],
  [
    'what has both numbers is a shipper',
    { SHIPPER_CTL_NO: '5', T_PURCH_CTL_NO: '77' },
    { IS_SHIPPER: true, IS_QUICK_SHIPPER: true },
  ],
  [
    'a shipper with an order is no quick one',
    { SHIPPER_CTL_NO: '5', SHIPPER_LINE_NO: '2', ORDER_CTL_NO: '1', EXTENDED_PRICE: '$1,234.50' },
    { IS_QUICK_SHIPPER: false, LINE_NO: '2', TRANSACTION_PRICE: 1234.5 },
  ],
  [
    'an open order without a total or open lines',
    { ORDER_TYPE_CD: 'O', T_PO_STATUS: 'OP', EXTENDED_PRICE_ALL: 125.5, LINES: 0, LINES_ORDERED: 3 },
    { TRANSACTION_PRICE: 125.5, TRANSACTION_LINES: 3, TRANSACTION_LINES_OPEN: 0 },
  ],
  [
    'a closed order',
    { ORDER_TYPE_CD: 'O', T_PO_STATUS: 'CL', TOTAL_ORDER_AMT: 9, LINES: 1, LINES_ORDERED: 3, OPEN_QTY: 2 },
    {
      TRANSACTION_PRICE: 9,
      TRANSACTION_LINES: 3,
      TRANSACTION_LINES_OPEN: null,
      PROCESS_STATUS_DESC: 'Closed',
    },
  ],
  [
    'a line of a purchase order',
    { ORDER_TYPE_CD: 'PO', ORDER_LINE_NO: '1', T_PO_COST: 8, T_OPEN_PO_LINES: 4, EXTENDED_PRICE_ALL: 9 },
    { TRANSACTION_PRICE: 8, TRANSACTION_LINES_OPEN: 4 },
  ],
  ['an item in somebody’s own words', { GROUP_SERIAL: 'z1', T_MFR_CTL_NO: '' }, { Z_CODED: true, TQNO: '' }],
  [
    'an item of the catalogue',
    { GROUP_SERIAL: 'A1', T_MFR_CTL_NO: '003', T_COST: 1, T_ZCODE_FLAG: ' yes ', T_PO_STATUS: 'XX' },
    { Z_CODED: false, TQNO: '003A1', ZCODE_FLAG: true, PROCESS_STATUS_DESC: '', IS_OPEN: false },
  ],
])('%s', (_, row, expected) => {
  // Only the members named in a case are compared. The raw values are converted on the way:
  // `$1,234.50` becomes 1234.5, and ` yes ` becomes true.
  expect(Order.read(row)).toMatchObject(expected);
});

/**
 * One row serves all four types, which shows that the type alone decides where a value appears:
 * `CUST_NO` is the customer of a quote but the receiver of a shipper, and `REF_INFO` yields order
 * 44 only for a purchase order.
 */
const ofTeam = { CTL_NO: '8', REF_INFO: 'OCN-44 ', CUST_NO: '10', TRANS_DATE: '2026-12-02', TRANS_AMT: '5' };
/**
 * Months count from 0, so 11 is December. The date is local midnight, which is how `2026-12-02` is
 * expected to be read.
 */
const date = new Date(2026, 11, 2);
test.each([
  ['QU', { IS_QUOTE: true, IS_OPEN: true, ORDER_CTL_NO: '8', CUSTOMER_NO: '10', ORDER_DATE: date }],
  ['CO', { IS_ORDER: true, IS_CLOSED: true, TRANSACTION_PRICE: 5, PO_DATE: null }],
  ['SH', { IS_QUICK_SHIPPER: true, SHIPPER_CTL_NO: '8', SHIP_TO_CUST_NO: '10', CUSTOMER_NO: '' }],
  ['PO', { IS_PO: true, PURCH_CTL_NO: '8', ORDER_CTL_NO: '44', PO_DATE: date, CUSTOMER_NAME: '' }],
])('a team’s %s has its members where others have them', (TYPE_CODE, expected) => {
  expect(TeamOrder.read({ ...ofTeam, TYPE_CODE })).toMatchObject(expected);
});

test('a team’s order is the same one at another place of the list, and not that of another branch', () => {
  // What a case passes is spread last and so replaces the defaults.
  const read = (more: object) =>
    TeamOrder.read({ ...ofTeam, TYPE_CODE: 'OO', T_TQ_LOC: 'TX13', SEQ: 1, ...more });
  // `SEQ` is left out of the keys of `TeamOrder`, and `TQ_LOC` is one of them, so a new place
  // keeps the identity and a new branch breaks it.
  expect(read({}).isSameAs(read({ SEQ: 2 }))).toBe(true);
  expect(read({}).isSameAs(read({ T_TQ_LOC: 'TX15' }))).toBe(false);
});

test('a line costs what the cart said, to the cent', () => {
  const line = OrderLine.read({ ORDER_QTY: 9, ITEM_PRICE: 16.08 });
  expect(formatMoney(line.CALC_EXTENDED_PRICE)).toBe('$144.72');
});

test('a line keeps its own history, also when none came', () => {
  const line = OrderLine.read({ LINE_NO: '3', ORDER_QTY: 4, ITEM_PRICE: 2.5 });
  expect([line.ORDER_LINE_NO, line.CALC_EXTENDED_PRICE, line.ORDER_HISTORY.count]).toEqual(['3', 10, 0]);
  line.set({ ORDER_HISTORY: [{ TRAN_DATE: '2026-12-02', SEQ_GROUP: '2026-12-02-15.04.05.123456' }] });
  const [event] = line.ORDER_HISTORY.rows;
  // The date is null because `2026-12-02` doesn't fit the format `m/d/Y` of that field, while
  // `SEQ_GROUP` has a format of its own and keeps its hour, 15.
  expect([event?.TRAN_DATE, event?.SEQ_GROUP?.getHours()]).toEqual([null, 15]);
  expect(OrderSource.read({ DEFAULT_TRANSMISSION: 'FX' }).TRANSMISSION_DESC).toBe('Fax');
});

test.each([
  [{ TYPE: 'Closed Orders', TQ_LOC: 'TORV' }, ['O', 'CL', 'EXEC']],
  [{ TYPE: 'Quotes', TQ_LOC: 'TORV ' }, ['Q', undefined, 'TORV ']],
  [{ TYPE: 'Else', TQ_LOC: 'TX13' }, [undefined, undefined, 'TX13']],
])('a sum %j', (row, expected) => {
  // The place is compared untrimmed, so `TORV` becomes `EXEC` but `TORV ` with a space stays as it
  // is. A name that belongs to no kind leaves type and status undefined; `Quotes` has a type but
  // no status.
  const { ORDER_TYPE_CD, ORDER_STATUS, TQ_LOC } = Summary.read(row);
  expect([ORDER_TYPE_CD, ORDER_STATUS, TQ_LOC]).toEqual(expected);
});
