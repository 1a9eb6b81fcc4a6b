import type { CodeStore } from '../data/code-lists/valid-codes-store';
import type { DualStore } from '../data/local/dual-store';
import { validCodes } from '../data/code-lists/valid-codes';
import type { CodeRecord } from '../data/code-lists/code-record';
import { PlainCode } from '../data/common/activity-type';
import { each, record, text } from '../data/record';
import { toProperCase } from '../foundation/text';
import { plantLists } from './operations';
import type { PlantSite } from './plant-site';

class AssetAttributeCode extends record(
  'valid_codes_asset_attribute_code',
  each(text(), ['ATTRIBUTE_ID', 'ATTRIBUTE_NAME']),
  { base: PlainCode },
) {
  static readonly code = 'ATTRIBUTE_ID';
  static readonly description = 'ATTRIBUTE_NAME';
}

class CustomerStoreroom extends record(
  'valid_codes_customer_storeroom',
  each(text(), ['CUSTOMER_NO', 'STOREROOM_ID', 'STOREROOM_TQ_LOC', 'STOREROOM_NAME']),
  { base: PlainCode },
) {
  static readonly code = 'STOREROOM_ID';
  static readonly description = 'STOREROOM_NAME';

  constructor(data: Readonly<Record<string, any>> = {}, isReply = false) {
    super(data, isReply);
    // Several customers have a storeroom of the same number.
    this.set({ id: `${this.STOREROOM_TQ_LOC}${this.CUSTOMER_NO}-${this.STOREROOM_ID}` }, { dirty: false });
  }
}

const list = (name: string, codeType: string) => ({
  storeId: `qel.validCodes.${name}`,
  tableName: `VALID_CODES_QEL_${name.toUpperCase()}`,
  codeType,
});

const common = {
  qelAssetStatuses: list('asset_statuses', 'QELASTST'),
  qelAssetGroups: list('asset_groups', 'QELGRPCD'),
  qelLocationStatuses: list('location_statuses', 'QELLOCST'),
  qelTagTypes: list('tag_types', 'QELTGTYP'),
  qelAssetAttributeCodes: {
    storeId: 'qel.valid_codes.asset_attribute_codes',
    tableName: 'QEL_VALID_CODES_ASSET_ATTRIBUTE_CODES',
    operation: plantLists.attributeCodes,
    model: AssetAttributeCode,
  },
  qelTransactionTypes: list('transaction_types', 'QELTRTP'),
};
const storerooms = 'qelCustomerStorerooms';

validCodes.addStore({
  ...common,
  [storerooms]: {
    storeId: 'qel.valid_codes.customer_storerooms',
    tableName: 'QEL_VALID_CODES_CUSTOMER_STOREROOMS',
    operation: plantLists.customerStorerooms,
    model: CustomerStoreroom,
  },
});

/** What people call a code; nothing while its list lacks it. */
export function codeName(list: keyof typeof common | typeof storerooms, code: string): string {
  const found = validCodes.getCodes(list)?.getWhere('CODE', code)[0];
  return toProperCase(found?.get((found.kind as unknown as typeof CodeRecord).description) ?? '');
}

/** For a `Select`. */
export const assetTypes = [
  { value: 'CO', text: 'Customer Owned' },
  { value: 'TQ', text: 'Torvek Owned' },
];
export const inventoryTypes = [
  { value: 'STD', text: 'Standard' },
  { value: 'CNS', text: 'Consigned' },
  { value: 'CMM', text: 'Committed' },
  { value: 'CUS', text: 'Customer Owned' },
  { value: 'VEN', text: 'Vendor Owned' },
];

/** Brings the codes that the pages offer up to date; false when one of the lists didn't come and isn't here either. */
export async function loadValidCodes(): Promise<boolean> {
  const stores = Object.keys(common).map((name) => validCodes.getCodes(name)!);
  const outcomes = await Promise.all(stores.map((store) => store.refreshCodes()));
  return outcomes.every(({ success }, index) => success || stores[index]!.allRows.length > 0);
}

/** The site whose storerooms are offered now: there is one list for all. */
let offeredFor = '';

/** The same with the storerooms of the customers to whom a site belongs. */
export async function loadSiteValidCodes(site: PlantSite): Promise<boolean> {
  offeredFor = site.id;
  const store = validCodes.getCodes(storerooms) as CodeStore & DualStore;
  // What is under way asks for another site, and may get no answer for long.
  store.endLoading();
  await store.refreshCodes();
  const accounts = site.list('customers').rows;
  const numbers = [...new Set(accounts.map(({ CUSTOMER_NUMBER }) => CUSTOMER_NUMBER))];
  const places = [...new Set(accounts.map(({ TQ_LOCATION }) => TQ_LOCATION))];
  store.setParams({ CUSTOMER_NO: numbers, STOREROOM_TQ_LOC: places });
  store.setSecondaryParams({ CUST_NUMBER_LIST: numbers, CUST_TQ_LOC_LIST: places });
  // A refresh without a connection leaves what is there, which may be another site's.
  store.loadData([]);
  return (await store.refreshCodes({ force: true })).success;
}

/** Somebody returns to a site, and may have opened another one in another tab since. */
export async function offerStoreroomsOf(site: PlantSite) {
  if (offeredFor !== site.id) await loadSiteValidCodes(site);
}
