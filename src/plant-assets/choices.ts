/*
 * Builds the models that filter and sort the lists of a site, labelled in the site's own words.
 * One table holds, per kind of record, the fields to search, the places around it and the fields
 * to sort by; filterOf and sortOf turn an entry into a record class and give null for a kind
 * without one. Field names pass through shownOf on the way, so that filter and sort work on the
 * value that rows show. The labels of the searched fields also serve wordForField, which names a
 * single field.
 */
import { Text, ValidCodes } from '../components/fields';
import { fastFind } from '../components/lookups';
import { SortList } from '../components/sorting';
import { any, record, text, type Field, type RecordClass } from '../data/record';
import { session } from '../data/session/current';
import { bound, element } from '../foundation/component';
import { kinds, wordFor, type KindName } from './kinds';
import { PlaceFastFind } from './place-fast-find';
import type { PlantSite } from './plant-site';
import { historyFields } from './records/asset-history-fields';

type Words = Readonly<Record<string, string>>;

/** The customer's own numbers; what has none is shown, filtered and sorted by the server's. */
const ownNumbers: { readonly [Name in KindName]?: string } & { readonly [Name in Place]: string } = {
  departments: 'CUST_DEPARTMENT_ID',
  productionLines: 'CUST_PROD_LINE_ID',
  machines: 'CUST_MACHINE_ID',
  storerooms: 'CUST_STORE_ID',
  assets: 'CUST_ASSET_NO',
};

/**
 * The keys decide what counts as a place, and the type of ownNumbers then demands a number field
 * for each. Their order is also the order of the place filters of assets.
 */
const descriptions = {
  departments: 'DEPARTMENT_DESCR',
  productionLines: 'PROD_LINE_DESCR',
  machines: 'MACHINE_DESCR',
} as const;
type Place = keyof typeof descriptions;
const placeNames = Object.keys(descriptions) as Place[];

/** Whether a site keeps records of a kind at all. */
export const keeps = ({ site }: PlantSite, name: KindName) => !!site[kinds[name].keptFlag!];

/** Number and description of a place, in the site's own words. */
function wordsOf({ site }: PlantSite, name: Place): Words {
  // For machines called Press this gives CUST_MACHINE_ID as Press ID and MACHINE_DESCR as Press
  // Description.
  const word = wordFor(site, name);
  return { [ownNumbers[name]]: `${word} ID`, [descriptions[name]]: `${word} Description` };
}

/**
 * Places the site doesn't keep are left out; when none is kept the result is an empty object,
 * which adds nothing where it is spread.
 */
const wordsAround = (site: PlantSite, names: readonly Place[]): Words =>
  Object.assign({}, ...names.filter((name) => keeps(site, name)).map((name) => wordsOf(site, name))) as Words;

/** What rows show of a field. */
const shownOf = (name: KindName, field: string) =>
  field === ownNumbers[name] ? 'SHOWN_NUMBER' : field === 'COMPONENT_ITEM_NO' ? 'LINKED_ITEM_NO' : field;

const ofStores = { CUST_STORE_ID: 'Store ID', STORE_NAME: 'Store Name' };
const ofComponents = {
  COMPONENT_SEQ_NO: 'Component ID',
  COMPONENT_DESCR: 'Component Description',
  COMPONENT_ITEM_NO: 'Linked Item Number',
  CUST_STOCK_NBR: 'Customer Part Number',
};

/**
 * Labels come from functions because their words can depend on the site. The order of the keys in
 * the result becomes the order of the filters or sort options.
 */
interface Choices {
  /** Fields that are searched for what is typed. */
  readonly typed: (site: PlantSite) => Words;
  /** Places among which people choose. */
  readonly within?: readonly Place[];
  readonly sorted: (site: PlantSite) => Words;
}

/** By what the lists of a site are filtered and sorted; other kinds have neither. */
const choices: { readonly [Name in KindName]?: Choices } = {
  departments: {
    typed: (site) => wordsOf(site, 'departments'),
    sorted: (site) => wordsOf(site, 'departments'),
  },
  productionLines: {
    typed: (site) => wordsOf(site, 'productionLines'),
    within: ['departments'],
    sorted: (site) => ({ ...wordsOf(site, 'productionLines'), ...wordsAround(site, ['departments']) }),
  },
  machines: {
    typed: (site) => wordsOf(site, 'machines'),
    within: ['departments', 'productionLines'],
    sorted: (site) => ({
      ...wordsOf(site, 'machines'),
      ...wordsAround(site, ['departments', 'productionLines']),
    }),
  },
  storerooms: {
    typed: () => ofStores,
    within: ['departments'],
    sorted: (site) => ({ ...ofStores, ...wordsAround(site, ['departments']) }),
  },
  machineComponents: { typed: () => ofComponents, sorted: () => ofComponents },
  assets: {
    // ASSET_NO stands here for its label, which wordForField reads; in the filter the field of the
    // same name in ofAssets takes its place.
    typed: () => ({ ASSET_NO: 'Asset Number', ASSET_DESC: 'Asset Description', TAG_ID: 'Tag Value' }),
    within: placeNames,
    sorted: (site) => ({
      CUST_ASSET_NO: 'Asset Number',
      ASSET_DESC: 'Asset Description',
      ASSET_STATUS_CD: 'Asset Status',
      LOC_STATUS_CD: 'Location Status',
      ...wordsAround(site, ['machines', 'departments', 'productionLines']),
      REPAIR_SUPPLIER: 'Repair Supplier',
      STORE_ID: 'Store',
      TAG_ID: 'Tag Value',
    }),
  },
};

/** What people edit, though no list is searched by it and no history tells of it. */
const edited: Words = {
  ATTRIBUTE_VALUE: 'Value',
  COMPONENT_CUST_ID: 'Component Cust ID',
  COMPONENT_QTY: 'Quantity',
  CUST_BIN_LOCATION: 'Bin Location',
  CUSTOMER_SITE_ID: 'Site ID',
  INVENTORY_TYPE: 'Type',
  NOTEBOOK_TEXT: 'Notebook Text',
  SITE_DESCRIPTION: 'Site Description',
  SITE_NAME: 'Site Name',
  STOREROOM_NO: 'Customer Storeroom',
};

/** What people call a field of a record. */
export const wordForField = (site: PlantSite, name: KindName, field: string): string | undefined =>
  choices[name]?.typed(site)[field] ?? historyFields.get(field)?.label ?? edited[field];

/**
 * The property is what gets searched where it differs from the field's name, so CUST_MACHINE_ID
 * can search SHOWN_NUMBER.
 */
const typed = (label: string, property?: string) =>
  text({
    isFilter: true,
    filterConfig: { operator: 'like', property },
    inputConfig: element(Text, { label }),
  });

/**
 * For ids and codes, where a part must not match: machine 7 isn't machine 17.
 */
const exactly = { isFilter: true, filterConfig: { exactMatch: true } } as const;

const code = (codeType: string, label: string) =>
  text({
    ...exactly,
    inputConfig: element(ValidCodes, {
      codeType,
      label,
      displayField: 'DESCRIPTION',
      placeholder: 'All',
      clearable: true,
    }),
  });

/**
 * The asset number is searched in NUMBERS and not in SHOWN_NUMBER, so the server's number also
 * finds an asset that shows the customer's.
 */
const ofAssets = {
  ASSET_NO: typed('Asset Number', 'NUMBERS'),
  ASSET_STATUS_CD: code('QELASTST', 'Asset Status'),
  LOC_STATUS_CD: code('QELLOCST', 'Location Status'),
  SUP_LOC_NO: text({
    isFilter: true,
    filterConfig: { operator: 'has', property: 'SUPPLIERS' },
    inputConfig: element(fastFind.SupplierSearch, {
      label: 'Supplier',
      placeholder: 'All',
      hidden: bound(() => !session.isOnline),
    }),
  }),
};

/** Filters a list of a site, in the site's words. */
export function filterOf(site: PlantSite, name: KindName): RecordClass<any> | null {
  const found = choices[name];
  if (!found) return null;
  const within = (found.within ?? []).filter((place) => keeps(site, place));
  // Later entries win, which is how ofAssets replaces the plain ASSET_NO field. A place filter is
  // keyed by the id field of the place, such as MACHINE_ID, which is then compared with the same
  // field of the listed records.
  const fields: Record<string, Field> = {
    ...Object.fromEntries(
      Object.entries(found.typed(site)).map(([field, label]) => [field, typed(label, shownOf(name, field))]),
    ),
    ...(name === 'assets' && ofAssets),
    ...Object.fromEntries(
      within.map((place) => [
        kinds[place].model.idProperty,
        text({
          ...exactly,
          inputConfig: element(PlaceFastFind, {
            site,
            kind: place,
            label: wordFor(site.site, place),
            placeholder: 'All',
          }),
        }),
      ]),
    ),
  };
  return record(`plant ${name} filter`, fields);
}

/** Sorts a list of a site, at first by the records' own numbers. */
export function sortOf(site: PlantSite, name: KindName): RecordClass<any> | null {
  const found = choices[name];
  if (!found) return null;
  // Only the kind's own number is swapped. In the list of machines CUST_MACHINE_ID becomes
  // SHOWN_NUMBER, while CUST_DEPARTMENT_ID keeps its name, since SHOWN_NUMBER there is the
  // machine's.
  const options = Object.entries(found.sorted(site)).map(([field, label]) => ({
    value: shownOf(name, field),
    text: label,
  }));
  // The default gives the list an order before anybody picks an option. It is the model's id
  // property, which for machines is MACHINE_ID and not one of the options.
  const sortOptions = any({
    default: { property: kinds[name].model.idProperty, direction: 'ASC' },
    isSort: true,
    inputConfig: element(SortList, { fields: options }),
  });
  return record(`plant ${name} sort`, { sortOptions });
}
