/*
 * Passes rows through `Item` the way the server, a person typing and the device's storage do, and
 * compares the values that come out. The first table covers derived values and what counts as a
 * change, the single test the upload form, the last table the messages for items added by hand.
 * The sample rows below are spread into the cases, which override single fields.
 */
import { expect, test } from 'vitest';
import { Item } from './item';

/**
 * Six digits of a second's fraction are more than a JavaScript Date holds, so a stamp that had
 * gone through a date would not match.
 */
const stamp = '2026-11-02-08.15.02.120034';

/** An item as the server delivers it. */
const delivered = (row: object = {}) =>
  Item.read({ TQNO: '12345a12345', TYPE: 'S', LINE_NO: '12', PAGE_NO: '3', LAST_UPD_TMSTMP: stamp, ...row });

/**
 * Without a mark that it was counted, the zeros become null on reading; a length of 5 alone then
 * leaves the width null, and so the count.
 */
const belt = { PLAN_TYPE: 'PI BELTING', ACTUAL_ITEM_LENGTH: 0, ACTUAL_ITEM_WIDTH: 0, ACTUAL_COUNT: 0 };
/**
 * 10 × 2.5 gives the 25 it came with. Swapping the sides changes both sizes but not the area, and
 * a belt needs both to differ to be changed.
 */
const measured = {
  ...belt,
  USER_UPDATED: 'Y',
  ACTUAL_ITEM_LENGTH: 10,
  ACTUAL_ITEM_WIDTH: 2.5,
  ACTUAL_COUNT: 25,
};
/**
 * Below 10 the order fills up to 40, so 4 gives 36; at exactly 10 nothing is ordered.
 */
const minMax = { PLAN_TYPE: 'QUARN', QUARN_MODEL: 'MM', TQ_MIN_QTY: 10, TQ_MAX_QTY: 40 };

// 1.005 × 1 × 100 is slightly under 100.5 in floating point; cut to 15 digits it is 100.5 and
// rounds to 101, hence 1.01.
test.each<[what: string, row: object, typed: object, now: object]>([
  ['0 before a count is none', { ACTUAL_COUNT: 0 }, {}, { ACTUAL_COUNT: null, IS_UPDATED: false }],
  [
    '0 that was counted stays',
    { ACTUAL_COUNT: '0', USER_UPDATED: 'Y' },
    {},
    { ACTUAL_COUNT: 0, IS_UPDATED: true },
  ],
  ['a count of 0 is one', {}, { ACTUAL_COUNT: 0 }, { LOCAL_USER_UPDATED: true }],
  [
    'the same count again is no change',
    { ACTUAL_COUNT: 7, USER_UPDATED: 'Y' },
    { ACTUAL_COUNT: '7' },
    { LOCAL_USER_UPDATED: false },
  ],
  ['an added item is sent', { NEW_MANUAL_ITEM: true }, { ACTUAL_COUNT: 4 }, { LOCAL_USER_UPDATED: true }],
  ['one taken back isn’t', { NEW_MANUAL_ITEM: true }, { ACTUAL_COUNT: 0 }, { LOCAL_USER_UPDATED: false }],
  ['and keeps its 0', { NEW_MANUAL_ITEM: 'true', ACTUAL_COUNT: 0 }, {}, { ACTUAL_COUNT: 0 }],
  ['receipts are a change', {}, { UNPROCESSED_RECEIPT_QTY: 4 }, { LOCAL_USER_UPDATED: true }],
  [
    'half a belt is no count',
    belt,
    { ACTUAL_ITEM_LENGTH: 5 },
    { ACTUAL_COUNT: null, LOCAL_USER_UPDATED: false },
  ],
  [
    'halves are rounded up',
    belt,
    { ACTUAL_ITEM_LENGTH: 1.005, ACTUAL_ITEM_WIDTH: 1 },
    { ACTUAL_COUNT: 1.01 },
  ],
  [
    'a belt of the same area is the same',
    measured,
    { ACTUAL_ITEM_LENGTH: 2.5, ACTUAL_ITEM_WIDTH: 10 },
    { ACTUAL_COUNT: 25, LOCAL_USER_UPDATED: false },
  ],
  ['too few are filled up', minMax, { ACTUAL_COUNT: 4 }, { ORDER_QTY: 36 }],
  ['a length is filled up', minMax, { ACTUAL_COUNT: 4.27 }, { ORDER_QTY: 35.73 }],
  ['enough is enough', minMax, { ACTUAL_COUNT: 10 }, { ORDER_QTY: 0 }],
  ['nothing counted orders nothing', minMax, {}, { ORDER_QTY: 0, LOCAL_USER_UPDATED: false }],
  [
    'another quantity than the one to order now is a change at once',
    { ...minMax, ORDER_QTY: 5 },
    {},
    { LOCAL_USER_UPDATED: true },
  ],
  [
    'what was counted is ordered',
    { PLAN_TYPE: 'QUARN', QUARN_MODEL: 'O' },
    { ACTUAL_COUNT: 6 },
    { ORDER_QTY: 6 },
  ],
  [
    'the number says the maker and the product',
    {},
    {},
    { MFR_CTL_NO: '12345', GROUP_SERIAL_NO: 'A12345', PAGE_SORT: '1000003000012' },
  ],
  ['a number of five is a maker', { TQNO: '12345' }, {}, { MFR_CTL_NO: '12345', GROUP_SERIAL_NO: '' }],
])('%s', (_what, row, typed, now) => {
  const item = delivered(row);
  item.set(typed);
  // Only the listed fields are compared, and getters such as `ORDER_QTY` are worked out as they
  // are read.
  expect(item).toMatchObject(now);
  // It stays so when it is stored and read again.
  expect(new Item(item.getData({ persist: true, stripData: true }))).toMatchObject(now);
});

test('an uploaded line has its stamp to the last digit, and nothing that only the device knows', () => {
  // A lot of 0 is converted to null on reading, and the description left out here is empty, so
  // both are expected as null in the upload.
  const item = delivered({ ACTUAL_COUNT: 0, LOT_NO: 0, ERROR_FOUND: 'N' });
  item.ACTUAL_COUNT = 12;
  const sent = item.fetchUploadData();
  expect(sent).toMatchObject({
    LAST_UPD_TMSTMP: stamp,
    ACTUAL_COUNT: 12,
    LOT_NO: null,
    ERROR_FOUND: 'N',
    DESCRIPTION: null,
  });
  // None of these is marked for update. The text of the stamp does travel, but under
  // `LAST_UPD_TMSTMP`.
  const own = [
    'id',
    'groupId',
    'ACTUAL_COUNT_ORIG',
    'LOCAL_USER_UPDATED',
    'NEW_MANUAL_ITEM',
    'LAST_UPD_TEXT',
  ];
  expect(own.filter((name) => name in sent)).toEqual([]);
});

const byHand = { TYPE: 'M', MFR_CTL_NO: '12345', GROUP_SERIAL_NO: 'A12345', ACTUAL_COUNT: 1 };
/**
 * Both sides sit exactly on their limits, which must still pass. The count of 1 is ignored for a
 * belt, whose area is used instead.
 */
const beltByHand = {
  ...byHand,
  PLAN_TYPE: 'PI BELTING',
  LOT_NO: 4,
  ACTUAL_ITEM_LENGTH: 2000,
  ACTUAL_ITEM_WIDTH: 144,
};

test.each<[data: object, errors: string[]]>([
  [byHand, []],
  [beltByHand, []],
  [
    { ...byHand, MFR_CTL_NO: ' ', ACTUAL_COUNT: null },
    ['MFR Control Number is required.', 'Manual items must have a non-zero quantity.'],
  ],
  [{ ...byHand, ITEM_NO: '1234' }, ['The Item Number must be 8 digits long.']],
  [{ ...beltByHand, ACTUAL_ITEM_WIDTH: 150 }, ['Belting items have a maximum width of 144']],
  [
    { ...beltByHand, ACTUAL_ITEM_LENGTH: 2001, LOT_NO: 0 },
    ['Manual belting items must have a Lot #.', 'Belting items have a maximum length of 2000'],
  ],
])('an item added by hand is checked: %j', (data, errors) => {
  // Sorted on both sides, so the order in which fields are checked doesn't matter, while a missing
  // or additional message still fails.
  expect(new Item(data).getValidationErrors().sort()).toEqual(errors.sort());
});
