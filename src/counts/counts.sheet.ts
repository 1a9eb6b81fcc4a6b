/*
 * Builds sample views of the item card and both pads, each fed with records made by a real Group.
 * Plain rows are loaded through the group's item store, so the parts get an item as its own model
 * shapes it. The variants beside the main settings show a part without a count, or read-only.
 */
import { specimen } from '../foundation/testing/specimen';
import { beltSize, unprocessed } from './keypad/entries';
import { KeepFillPad } from './keypad/keep-fill-pad';
import { Keypad } from './keypad/keypad';
import { ItemInfo } from './page/item-info';
import { Group } from './records/group';

const row = { TQNO: '10013A01000', ITEM_NO: '00471182', BIN_LOCATION: 'C-14-2', TYPE: 'S' };
const full = {
  ...row,
  CUSTOMER_STOCK_NO: '10-4471',
  DESCRIPTION: 'Ball bearing 6205-2RS C3 with polyamide cage and high temperature grease',
  VENDOR_NAME: 'HALVORN',
  UOM: 'EA',
  ON_ORDER_QTY: 24,
};

/** An item in a group of its own. */
function item(data: object, group: object = {}) {
  // The spread comes last, so a PLAN_TYPE passed in, such as PI BELTING, replaces the cycle count.
  const { ITEMS: items } = new Group({ PLAN_TYPE: 'CYCLE COUNT', ...group });
  items.loadRawData([data]);
  return { item: items.rows[0]!, items };
}
/**
 * Drops the store that item() also returns, as the pads have a setting for the item alone.
 */
const counted = (data: object = {}, group?: object) => ({ item: item({ ...row, ...data }, group).item });

const belting = { PLAN_TYPE: 'PI BELTING' };
const belt = { ACTUAL_ITEM_WIDTH: 12.5, ACTUAL_ITEM_LENGTH: 10 };
const activity = { UNPROCESSED_RECEIPT_QTY: 4, UNPROCESSED_USAGE_QTY: 2 };

export default [
  specimen('Item to be counted', ItemInfo, item(full), { empty: item(row) }, true),
  specimen(
    'Keypad',
    Keypad,
    counted({ ACTUAL_COUNT: 18 }),
    { empty: counted(), disabled: { readOnly: true } },
    true,
  ),
  specimen('Keypad for belts', Keypad, { ...counted(belt, belting), entries: beltSize }, {}, true),
  specimen('Keypad for receipts and usage', Keypad, { ...counted(activity), entries: unprocessed }, {}, true),
  specimen(
    'Keep fill',
    KeepFillPad,
    counted({ TQ_REORD_QTY: 12, ACTUAL_COUNT: 12 }),
    { empty: counted({ TQ_REORD_QTY: 12 }), disabled: { readOnly: true } },
    true,
  ),
];
