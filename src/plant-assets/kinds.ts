import type { DataRecord, RecordClass } from '../data/record';
import { Asset } from './records/asset';
import { AssetAttribute } from './records/asset-attribute';
import { AssetHistory } from './records/asset-history';
import { Attachment } from './records/attachment';
import { CustomerAccount } from './records/customer-account';
import { Department } from './records/department';
import { Machine } from './records/machine';
import { MachineComponent } from './records/machine-component';
import { Notebook } from './records/notebook';
import { ProductionLine } from './records/production-line';
import { Site } from './records/site';
import { Storeroom } from './records/storeroom';

/** The kinds of record, by their names in pulls and pushes; `site.list(name)` has those of a site. */
interface Records {
  sites: Site;
  customers: CustomerAccount;
  departments: Department;
  productionLines: ProductionLine;
  storerooms: Storeroom;
  machines: Machine;
  machineComponents: MachineComponent;
  assets: Asset;
  assetAttributes: AssetAttribute;
  assetHistory: AssetHistory;
  notebooks: Notebook;
  attachments: Attachment;
}

export type KindName = keyof Records;
export type RecordOf<Name extends KindName> = Records[Name];

export interface RecordKind<R extends DataRecord = DataRecord> {
  readonly model: RecordClass<R>;
  readonly table: string;
  /** How the change log names it. */
  readonly type: string;
  /** What people call one of them; a site may have a word of its own. */
  readonly word: string;
  readonly wordField?: 'DEPARTMENT_REF' | 'PROD_LINE_REF' | 'MACHINE_REF';
  /** The site's flag that tells whether it keeps them. */
  readonly keptFlag?:
    | 'DEPARTMENT_MTNC_FLG'
    | 'PROD_LINE_MTNC_FLG'
    | 'MACHINE_MTNC_FLG'
    | 'STORE_MTNC_FLG'
    | 'ASSET_MGMT_FLG';
  /** How addresses name the list of those that have pages, one of them, and its number. */
  readonly address?: { readonly list: string; readonly one: string; readonly id: string };
  /** The fields that hold another record's number, with that record's kind. */
  readonly names?: Readonly<Record<string, KindName | ((record: any) => KindName | undefined)>>;
  /** Those of them whose record it belongs to, and with which it goes. */
  readonly owner?: string;
  /** The type of its notebook, and what the server calls its files and its picture. */
  readonly notebook?: string;
  readonly files?: string;
  readonly image?: string;
  /** Where the picture's path stands in the record. */
  readonly imageField?: string;
  /** Only the changed fields go along with an update. */
  readonly sendsChangesOnly?: boolean;
  /** What is sent of a record, where that isn't just its fields. */
  readonly body?: (fields: Readonly<Record<string, unknown>>, record: R) => object;
}

const kind = <R extends DataRecord>(row: RecordKind<R>): RecordKind<R> => row;

const place = { DEPARTMENT_ID: 'departments', PROD_LINE_ID: 'productionLines' } as const;

/** Everything that is kept of a site. Pages, lists and routes are made from this table, too. */
export const kinds: { readonly [Name in KindName]: RecordKind<Records[Name]> } = {
  sites: kind({
    model: Site,
    table: 'QEL_SITES',
    type: 'Site',
    word: 'Site',
    notebook: 'SP',
    files: 'custsite',
    image: 'sitelogo',
    imageField: 'FILE_NAME',
    body: (fields) => ({ ...fields, SI_CUSTOMER_NO: fields.CP_CUSTOMER_NO }),
  }),
  customers: kind({
    model: CustomerAccount,
    table: 'QEL_CUSTOMER_ACCOUNTS',
    type: 'CustomerAccount',
    word: 'Customer',
  }),
  departments: kind({
    model: Department,
    table: 'QEL_DEPARTMENTS',
    type: 'Department',
    word: 'Department',
    wordField: 'DEPARTMENT_REF',
    keptFlag: 'DEPARTMENT_MTNC_FLG',
    address: { list: 'departments', one: 'department', id: 'departmentId' },
    notebook: 'DN',
    files: 'sitedept',
  }),
  productionLines: kind({
    model: ProductionLine,
    table: 'QEL_PRODUCTION_LINES',
    type: 'ProductionLine',
    word: 'Production Line',
    wordField: 'PROD_LINE_REF',
    keptFlag: 'PROD_LINE_MTNC_FLG',
    address: { list: 'prodLines', one: 'prodLine', id: 'productionLineId' },
    names: { DEPARTMENT_ID: 'departments' },
    notebook: 'LN',
    files: 'siteprod',
  }),
  storerooms: kind({
    model: Storeroom,
    table: 'QEL_STOREROOMS',
    type: 'Storeroom',
    word: 'Store',
    keptFlag: 'STORE_MTNC_FLG',
    address: { list: 'stores', one: 'store', id: 'storeroomId' },
    names: { DEPARTMENT_ID: 'departments' },
    notebook: 'SN',
    files: 'sitestor',
  }),
  machines: kind({
    model: Machine,
    table: 'QEL_MACHINES',
    type: 'Machine',
    word: 'Machine',
    wordField: 'MACHINE_REF',
    keptFlag: 'MACHINE_MTNC_FLG',
    address: { list: 'machines', one: 'machine', id: 'machineId' },
    names: place,
    notebook: 'MN',
    files: 'sitemach',
    image: 'machlogo',
    imageField: 'MACHINE_FILE_NAME',
  }),
  machineComponents: kind({
    model: MachineComponent,
    table: 'QEL_MACHINE_COMPONENTS',
    type: 'MachineComponent',
    word: 'BOM Component',
    names: { MACHINE_ID: 'machines', ASSET_NO: 'assets' },
    owner: 'MACHINE_ID',
  }),
  assets: kind({
    model: Asset,
    table: 'QEL_ASSETS',
    type: 'Asset',
    word: 'Asset',
    keptFlag: 'ASSET_MGMT_FLG',
    address: { list: 'assets', one: 'asset', id: 'assetNo' },
    names: { ...place, MACHINE_ID: 'machines', STORE_ID: 'storerooms' },
    notebook: 'RP',
    files: 'qelsmngt',
    image: 'qelsmngt',
    imageField: 'IMAGE_PATH',
    sendsChangesOnly: true,
  }),
  assetAttributes: kind({
    model: AssetAttribute,
    table: 'QEL_ASSET_ATTRIBUTES',
    type: 'AssetAttribute',
    word: 'Asset Attribute',
    names: { ASSET_NO: 'assets' },
    owner: 'ASSET_NO',
  }),
  assetHistory: kind({
    model: AssetHistory,
    table: 'QEL_ASSET_HISTORY',
    type: 'AssetHistory',
    word: 'Asset History',
    names: {
      ASSET_NO: 'assets',
      // What has changed may be the machine at which it stands.
      AFTER_VALUE: ({ FIELD_NAME }: AssetHistory) => kinds.assets.names?.[FIELD_NAME] as KindName,
      BEFORE_VALUE: ({ FIELD_NAME }: AssetHistory) => kinds.assets.names?.[FIELD_NAME] as KindName,
    },
    owner: 'ASSET_NO',
    body: (fields, { FIELD, SECTION }) => ({ changeList: JSON.stringify([{ ...fields, FIELD, SECTION }]) }),
  }),
  notebooks: kind({
    model: Notebook,
    table: 'QEL_NOTEBOOKS',
    type: 'Notebook',
    word: 'Notebook',
    names: { FK_NOTEBOOK_NO: ({ NOTEBOOK_TYPE }: Notebook) => kindWhere('notebook', NOTEBOOK_TYPE) },
    owner: 'FK_NOTEBOOK_NO',
  }),
  attachments: kind({
    model: Attachment,
    table: 'QEL_ATTACHMENTS',
    type: 'Attachment',
    word: 'Attachment',
    names: { CTL_NO: ({ ENTITY }: Attachment) => kindWhere('files', ENTITY) ?? kindWhere('image', ENTITY) },
    owner: 'CTL_NO',
  }),
};

export const kindNames = Object.keys(kinds) as KindName[];

function kindWhere(name: 'notebook' | 'files' | 'image', value: string) {
  return kindNames.find((each) => kinds[each][name] === value);
}

/** The kind of a record, also of a form's copy. */
export const kindOf = (record: DataRecord): KindName => {
  const found = kindNames.find((name) => record instanceof kinds[name].model);
  if (!found) throw new Error(`No site keeps a ${record.kind.type}`);
  return found;
};

/** A site's own word for one of a kind. */
export const wordFor = (site: Site | null, name: KindName) => {
  const { word, wordField } = kinds[name];
  return (wordField && site?.[wordField]) || word;
};

/** The same for all of them. */
export const wordForAll = (site: Site | null, name: KindName) => {
  const { word, wordField } = kinds[name];
  return (wordField && site?.[wordField]) || `${word}s`;
};
