import { typed } from '../../components/displays/contact';
import { facts, type Labelled } from '../../components/displays/labelled';
import { photo } from '../../components/photo';
import { html, type Content } from '../../foundation/component';
import { keeps } from '../choices';
import { codeName } from '../code-lists';
import { isAway, isInPlant, isInStore } from '../forms/moves';
import { wordFor, type KindName, type RecordOf } from '../kinds';
import { picturesOf } from '../pictures';
import { recordIn } from '../place';
import type { Asset } from '../records/asset';
import type { PlantRecord } from '../records/fields';
import './headers.css';
import { dashed } from '../../foundation/text';

type Part = '' | 'location' | 'tag';
type Headers = {
  readonly [Name in KindName]?: { readonly [Each in Part]?: (record: RecordOf<Name>) => Content };
};

const orNone = (text: string) => text || 'N/A';

/** With the picture by which people know a record, if it has one. */
function besidePicture(record: PlantRecord, content: Content) {
  const [newest] = picturesOf(record);
  if (!newest) return content;
  return html`<div class="lead plant-lead">
    ${photo(newest.FULL_FILE_PATH, 'big')}
    <div>${content}</div>
  </div>`;
}

/** Labelled values, without those that don't apply. */
type Rows = readonly (Labelled | false)[];
const listed = (rows: Rows) => facts(rows.filter((row) => !!row));

/** A place around a record under the site's own word for it; false where the site keeps none. */
function placeRow(
  record: PlantRecord,
  name: 'departments' | 'productionLines' | 'machines',
): Labelled | false {
  const field = { departments: 'DEPARTMENT', productionLines: 'PROD_LINE', machines: 'MACHINE' }[name];
  const site = record.within!;
  const place = recordIn(site, name, record.get(`${field}_ID`)) as PlantRecord | null;
  return keeps(site, name) && [wordFor(site.site, name), orNone(place?.get(`${field}_DESCR`) ?? '')];
}

/** The same only while it stands in one. */
const departmentRow = (record: PlantRecord) =>
  !!record.get('DEPARTMENT_ID') && placeRow(record, 'departments');

function storeroomNumber(number: string) {
  return number ? dashed(number, codeName('qelCustomerStorerooms', number)) : 'N/A';
}

/**
 * What stands above the buttons of a record's page, and on the pages about its location and its tag. The page's title
 * names the record; a site's name also stands beside the pages of its records.
 */
export const headers: Headers = {
  sites: {
    '': (site) =>
      besidePicture(
        site,
        html`<h2 class="name">${site.FULL_DISPLAY}</h2>
          ${listed([
            ['Customer Site ID', orNone(site.CUSTOMER_SITE_ID)],
            ['Description', typed(orNone(site.SITE_DESCRIPTION))],
            ['Customer', orNone(site.CUSTOMER_NAME)],
          ])}`,
      ),
  },
  productionLines: { '': (line) => listed([departmentRow(line)]) },
  storerooms: {
    '': (store) =>
      listed([
        ['Bin Location', orNone(store.CUST_BIN_LOCATION)],
        ['Storeroom Number', storeroomNumber(store.STOREROOM_NO)],
        departmentRow(store),
      ]),
  },
  machines: {
    '': (machine) =>
      besidePicture(
        machine,
        listed([
          ['Serial Number', orNone(machine.SERIAL_NO)],
          ['Model Number', orNone(machine.MODEL_NO)],
          ['Customer Part Number', orNone(machine.CUST_STOCK_NBR)],
        ]),
      ),
    location: (machine) =>
      listed([
        placeRow(machine, 'departments'),
        placeRow(machine, 'productionLines'),
        ['Bay Location', orNone(machine.BAY_LOCATION)],
      ]),
  },
  assets: {
    '': (asset) =>
      besidePicture(
        asset,
        listed([
          [
            'Customer',
            orNone(asset.within!.find('customers', asset.CUSTOMER_ACCOUNT_ID)?.FULL_DISPLAY ?? ''),
          ],
          ['Serial Number', orNone(asset.SERIAL_NO)],
          ['Model Number', orNone(asset.MODEL_NO)],
          ['Customer Part Number', orNone(asset.CUST_PART_NO)],
        ]),
      ),
    location: (asset) => listed(whereIs(asset)),
    tag: ({ TAG_TYPE, TAG_ID }) =>
      facts([
        ['Tag Type', orNone(codeName('qelTagTypes', TAG_TYPE))],
        ['Tag Value', orNone(TAG_ID)],
      ]),
  },
};

/** What tells where an asset is depends on its location status. */
function whereIs(asset: Asset): Rows {
  const { within, STORE_ID, AL_SUP_LOC_NO, SUPPLIER_NAME } = asset;
  const [stands, lies, isGone] = [isInPlant(asset), isInStore(asset), isAway(asset)];
  const store = recordIn(within!, 'storerooms', STORE_ID);
  return [
    ['Location Status', orNone(codeName('qelLocationStatuses', asset.LOC_STATUS_CD))],
    stands && placeRow(asset, 'productionLines'),
    (stands || lies) && placeRow(asset, 'departments'),
    stands && placeRow(asset, 'machines'),
    stands && ['Bay Location', orNone(asset.BAY_LOCATION)],
    lies && keeps(within!, 'storerooms') && ['Store', orNone(store?.STORE_NAME ?? '')],
    isGone && ['Supplier', AL_SUP_LOC_NO ? `${AL_SUP_LOC_NO}-${SUPPLIER_NAME}` : 'N/A'],
    isGone && ['TQ Location', orNone(asset.AL_TQ_LOC)],
  ];
}
