/*
 * Lays out the account lists, the pending savings and one whole saving as specimens, from made-up
 * rows. The constants are parts that are spread into one another: `sums` goes into three kinds of
 * account, and `signed` is added to `saving` only for the display of a single one.
 */
import { specimen } from '../foundation/testing/specimen';
import { ItemDisplay } from './item/item-display';
import { CorporateAccountList, LocalAccountList } from './lists/account-lists';
import { PendingList } from './lists/item-lists';
import { CorporateAccounts, LocalAccounts } from './records/account';
import { Item } from './records/item';
import { Items } from './records/items';

const sums = { COMMIT_ON_CUR_SALES: 72_000, APPROVED: 22_531.4 };
const local = { ...sums, CUSTOMER_NAME: 'LONE STAR PAPER COMPANY', CUSTOMER_NO: '10000100', TQ_LOC: 'TX13' };
/**
 * A row with a location and a short name in place of a customer, so that the list of local
 * accounts gets both kinds.
 */
const branch = { ...sums, DISPLAY_LOC: 'TX14', SHORT_NAME: 'FORT WORTH' };
const corporate = { ...sums, CORP_ACCT_NAME: 'ATLAS WATER AUTHORITY', CORP_ACCT_NO: 'GA06000771' };

const saving = {
  VAS_CTL_NO: '20800',
  VAS_CODE: '06',
  DESCRIPTION: 'PRODUCT SUBSTITUTION',
  CUSTOMER_NAME: 'LONE STAR PAPER COMPANY',
  CUSTOMER_NO: '10000100',
  TQ_LOC: 'TX13',
  CREATION_TMSTMP: '2026-01-28 13:45:00.123456',
  PROBLEM_SOLUTION: 'Sealed bearings on the press felt rolls instead of open ones.',
  VAS_EXT_PRICE: 4938.78,
};
/**
 * OLD_UNIT_PRICE has to keep the name that TEMPLATE gives its column, as that is what ties the
 * value to its label.
 */
const signed = {
  TEMPLATE: [{ COLUMN_NAME: 'OLD_UNIT_PRICE', DISPLAY_NAME: 'Previous Unit Price', DATA_TYPE: 'DECIMAL' }],
  OLD_UNIT_PRICE: '66.57',
  ATTACHMENTS: [{ USER_FILE: 'measured.pdf', FILE_NAME: 'F1' }],
  SIGNATURE_IMG_PATH:
    'data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 90 30"><path d="M5 20Q20 0 35 20T85 10" fill="none" stroke="black"/></svg>',
  PRINT_SIGNATURE: 'Kimberly Ó',
};

const height = 300;
/**
 * Every call makes its own store, so the empty variant shares no rows with the filled one.
 */
const accounts = (rows: object[]) => ({ store: new LocalAccounts({ data: rows }), height });

export default [
  specimen('Local accounts', LocalAccountList, accounts([local, branch]), { empty: accounts([]) }, true),
  specimen(
    'Corporate accounts',
    CorporateAccountList,
    { store: new CorporateAccounts({ data: [corporate] }), height },
    {},
    true,
  ),
  specimen('Pending savings', PendingList, { store: new Items({ data: [saving] }), height }, {}, true),
  specimen('A saving', ItemDisplay, { item: Item.read({ ...saving, ...signed }) }, {}, true),
];
