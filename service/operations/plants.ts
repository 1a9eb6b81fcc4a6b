/*
 * Lets a device fetch what has changed at a customer's site and send back what was done offline,
 * and answers smaller queries about notebooks, attribute templates and storerooms. A push runs in
 * two passes: numberNew gives final numbers to new rows, then answerTo puts them in place of the
 * device's keys and has carryOut apply the actions one after another. Deleted rows are only marked
 * and get a new time of change, which is how a later pull can report them. Templates, device keys
 * and decisions start from small functions handed to company.get and rely on getting the same
 * object back each time.
 */
import type { Company } from '../company/company.ts';
import { moment } from '../company/dates.ts';
import {
  attributeNames,
  type Kept,
  plants,
  type Plants,
  type PlantTable,
  type Row,
} from '../company/plants.ts';
import {
  type Call,
  contains,
  GENERAL_ERROR,
  INSUFFICIENT_ACCESS,
  type Operations,
  page,
  Refusal,
} from '../operation.ts';
import { ASSET_FILES, attachedToPlants, detach } from './attachments.ts';
import { coverage } from './staff.ts';

const READ = ['CM_SITE_PROFILE_INQ', 'CM_SITE_PROFILE_UPD'];
const WRITE = ['CM_SITE_PROFILE_UPD'];
const ASSETS = ['AT_ASSET_MGMT_UPD'];

/**
 * The data is either the row itself or carries it as JSON text in changeList; answerTo unpacks
 * both.
 */
interface Action {
  type: string;
  action: 'create' | 'update' | 'delete';
  timestamp: number;
  data: Row;
}

/**
 * These names are also the field names in the answer to a pull. Asset history can be pushed but
 * isn't among them.
 */
const pulled: readonly PlantTable[] = [
  'sites',
  'customers',
  'departments',
  'productionLines',
  'storerooms',
  'machines',
  'machineComponents',
  'assets',
  'assetAttributes',
  'notebooks',
];

/** Customers' plants, as devices keep them to work without a connection. */
export const plantOperations: Operations = {
  'SiteProfileMaintenance.SiteList': {
    signedIn: 'ULDA',
    rights: READ,
    answer(call) {
      const covers = coverage(call, call.params.USER_TQ_LOC ?? call.session.rollup);
      const rows = [...call.company.get(plants).table('sites').values()].map(({ row }) => ({
        ...row,
        CUSTOMER_NAME: row.CP_CUSTOMER_NAME,
      }));
      const { PRIMARY_CUSTOMER, SITE_ID, query = '' } = call.params;
      // SITE_ID must match from its start, while PRIMARY_CUSTOMER may match anywhere in the
      // number. The free query is tried on all values of the row joined by spaces, so it can hit
      // any column.
      const found = (rows as Record<string, string>[]).filter(
        (row) =>
          covers(row.PRIMARY_BRANCH!) &&
          (!SITE_ID || row.SITE_ID!.startsWith(SITE_ID)) &&
          (!PRIMARY_CUSTOMER || row.PRIMARY_CUSTOMER!.includes(PRIMARY_CUSTOMER)) &&
          contains(Object.values(row).join(' '), query),
      );
      return page(call, found);
    },
  },
  'TMSiteProfile.SynchronizeSite': {
    signedIn: 'ULDA',
    rights: READ,
    required: ['SITE_ID'],
    answer(call) {
      const { SITE_ID = '', LAST_UPD_TMSTMP } = call.params;
      const all = call.company.get(plants);
      if (!all.find('sites', { SITE_ID })) throw new Refusal(GENERAL_ERROR, 'The site does not exist.');
      const since = LAST_UPD_TMSTMP ? timeOf(LAST_UPD_TMSTMP) : null;
      // A first pull, without a time, leaves out deleted rows because the device doesn't know them
      // yet. Later pulls include them, marked with DELETED Y, so that the device can drop its
      // copy. Rows changed at exactly the given time are sent again rather than missed.
      const isNew = ({ site, changed, isDeleted }: Kept) =>
        site === SITE_ID && (since === null ? !isDeleted : changed >= since);
      const rows = pulled.map((name) => [
        name,
        [...all.table(name).values()]
          .filter(isNew)
          .map(({ row, isDeleted }) => ({ ...row, DELETED: isDeleted ? 'Y' : 'N' })),
      ]);
      // Attachments carry no site, so it is worked out from the record they belong to. Those whose
      // owner isn't found belong to no site and are left out.
      const attachments = attachedToPlants(call.company, since).filter(
        (row) => ownerSite(all, row) === SITE_ID,
      );
      return { success: true, ...Object.fromEntries(rows), attachments };
    },
  },
  'TMSiteProfile.PushSynchronizeSite': {
    signedIn: 'ULDA',
    rights: WRITE,
    required: ['ACTIONS'],
    answer(call) {
      const actions = call.json<Action[]>('ACTIONS') ?? [];
      // Must come before the first action is carried out: a machine may name a department that is
      // created further down in the same push.
      const numbers = numberNew(call, actions);
      call.company.get(decisions).push(...(call.json<object[]>('CONFLICTS') ?? []));
      // The actions run in the order sent, and a refused one gets its own answer without stopping
      // those after it.
      return { success: true, ACTIONS: actions.map((each) => answerTo(call, each, numbers)) };
    },
  },
  'Notebook.ItemNotebook': {
    signedIn: 'ULDA',
    rights: READ,
    required: ['tqLoc', 'itemNotebookNo', 'itemNotebook_Type'],
    answer(call) {
      const { itemNotebookNo: NOTEBOOK_NO, itemNotebook_Type: NOTEBOOK_TYPE } = call.params;
      const row = call.company.get(plants).find('notebooks', { NOTEBOOK_NO, NOTEBOOK_TYPE })?.row;
      // Cuts the text into pieces of at most 60 characters, line breaks included: 130 characters
      // give 60, 60 and 10. An empty or missing notebook gives no lines, so the row is there
      // whenever a line is built.
      const lines = String(row?.NOTEBOOK_TEXT ?? '').match(/[^]{1,60}/g) ?? [];
      return page(
        call,
        lines.map((LINE_TEXT) => ({ LINE_TEXT, LAST_UPD_TMSTMP: row!.LAST_UPD_TMSTMP as string })),
      );
    },
  },
  'AssetManagement.SaveAssetAttributeTemplate': {
    rights: ASSETS,
    required: ['attrList', 'NAME'],
    answer(call) {
      const all = call.company.get(templates);
      const { NAME = '' } = call.params;
      if (all.some((each) => each.NAME === NAME))
        throw new Refusal(GENERAL_ERROR, 'There is such a template already.');
      // The list starts with T1, so the first template saved becomes T2. Numbering by length holds
      // only as long as templates are never taken out.
      all.push({ TEMPLATE_ID: `T${all.length + 1}`, NAME, attributes: call.json<Row[]>('attrList') ?? [] });
    },
  },
  'AssetManagement.ConsumeAttributeTemplate': {
    rights: ASSETS,
    required: ['TEMPLATE_ID', 'ASSET_NO', 'TYPE'],
    answer(call) {
      const { TEMPLATE_ID, ASSET_NO } = call.params;
      const all = call.company.get(plants);
      const asset = all.find('assets', { ASSET_NO });
      // Saved templates are known by TEMPLATE_ID. One without it is found by its ITEM_ID instead,
      // so the same parameter serves both kinds.
      const template = [...call.company.get(templates), ...itemTemplates].find(
        (each) => (each.TEMPLATE_ID || each.ITEM_ID) === TEMPLATE_ID,
      );
      if (!asset || !template) throw new Refusal(GENERAL_ERROR, 'The asset or the template does not exist.');
      // The attributes are filed under the asset's site with the present time, so that the next
      // pull of that site brings them to the devices.
      for (const { ATTRIBUTE_ID, ATTRIBUTE_VALUE } of template.attributes)
        all.put(
          'assetAttributes',
          asset.site,
          attributeRow({ ASSET_NO, ATTRIBUTE_ID, ATTRIBUTE_VALUE }),
          Date.now(),
        );
    },
  },
  'AttributeTemplateSearch.FastFind': search((company) => company.get(templates)),
  'ItemTemplateSearch.FastFind': search(() => itemTemplates),
  'AttributeSearch.FastFind': search(() =>
    Object.entries(attributeNames).map(([ATTRIBUTE_ID, ATTRIBUTE_NAME]) => ({
      ATTRIBUTE_ID,
      ATTRIBUTE_NAME,
    })),
  ),
  'CustStoreroomsSearch.FastFind': {
    signedIn: 'ULDA',
    answer(call) {
      // Both lists are read as JSON first and otherwise as plain lists. Only the first branch is
      // used, and it applies to all customers; each customer gets the same two storerooms.
      const numbers = call.json<string[]>('CUST_NUMBER_LIST') ?? call.list('CUST_NUMBER_LIST');
      const [STOREROOM_TQ_LOC = ''] =
        call.json<string[]>('CUST_TQ_LOC_LIST') ?? call.list('CUST_TQ_LOC_LIST');
      const rows = numbers.flatMap((CUSTOMER_NO) =>
        ['01', '02'].map((STOREROOM_ID) => ({
          CUSTOMER_NO,
          STOREROOM_TQ_LOC,
          STOREROOM_ID,
          STOREROOM_NAME: STOREROOM_ID === '01' ? 'Main crib' : 'Night crib',
        })),
      );
      return page(call, rows);
    },
  },
  'Storeroom.Storerooms': {
    signedIn: 'ULDA',
    required: ['tqLoc'],
    answer(call) {
      const { tqLoc: TQ_LOC = '' } = call.params;
      const rows = ['1', '2', '3'].map((STOREROOM_NO) => ({
        ID: `${TQ_LOC}${STOREROOM_NO}`,
        TQ_LOC,
        STOREROOM_NO,
        STOREROOM_NAME: `Storeroom ${STOREROOM_NO}`,
        OPEN_CLOSED: 'O',
      }));
      return page(call, rows);
    },
  },
};

interface Template {
  TEMPLATE_ID: string;
  NAME: string;
  ITEM_ID?: string;
  attributes: Row[];
}

const templates = (_company: Company): Template[] => [
  {
    TEMPLATE_ID: 'T1',
    NAME: 'Small motor',
    attributes: [
      { ATTRIBUTE_ID: 'HP', ATTRIBUTE_VALUE: '5' },
      { ATTRIBUTE_ID: 'LUBE', ATTRIBUTE_VALUE: 'Polyurea' },
    ],
  },
];

const itemTemplates: Template[] = [
  {
    TEMPLATE_ID: '',
    NAME: '',
    ITEM_ID: '10043215',
    attributes: [{ ATTRIBUTE_ID: 'RATIO', ATTRIBUTE_VALUE: '20:1' }],
  },
];

/** What people have decided where two had changed the same. */
const decisions = (_company: Company): object[] => [];

/**
 * Makes a search operation from a source of rows. The source is asked anew at each call, so a
 * template saved a moment ago is found. Nested values such as a template's attributes aren't
 * searched by their content.
 */
function search(rowsOf: (company: Company) => readonly object[]): Operations[string] {
  return {
    signedIn: 'ULDA',
    answer: (call) =>
      page(
        call,
        rowsOf(call.company).filter((row) => contains(Object.values(row).join(' '), call.params.query ?? '')),
      ),
  };
}

/** "2026-05-31-13.45.12.123000" in local time. */
function timeOf(stamp: string): number {
  // The date parts are separated by hyphens and the time parts by dots. Months count from 0 in
  // Date, hence the subtraction. Of the fraction only milliseconds are kept: 123000 adds 123.
  // Cutting the rest off makes the time slightly earlier, so no change is missed.
  const [year, month, day, time = ''] = stamp.split('-');
  const [hour, minute, second, fraction = ''] = time.split('.');
  const date = new Date(
    Number(year),
    Number(month) - 1,
    Number(day),
    Number(hour),
    Number(minute),
    Number(second),
  );
  return date.getTime() + Number(fraction.slice(0, 3));
}

/**
 * The kinds of rows for which a device makes up a key that is exchanged for a number here. Other
 * kinds pass through numberNew untouched.
 */
const numbered: Readonly<Record<string, PlantTable>> = {
  departments: 'departments',
  productionLines: 'productionLines',
  storerooms: 'storerooms',
  machines: 'machines',
  assets: 'assets',
};

/** New rows may name each other in any order, so all are numbered first. A device's key keeps its number. */
function numberNew(call: Call, actions: readonly Action[]): Map<string, string> {
  const known = call.company.get(deviceKeys);
  const all = call.company.get(plants);
  for (const { type, action, data } of actions) {
    const field = numbered[type] && all.numberField(numbered[type]);
    const key = field && String(data[field]);
    // A key that is already known isn't numbered again, so a push repeated after a lost answer
    // leads to the same numbers as the first one.
    if (action === 'create' && key && !known.has(key)) known.set(key, all.nextNumber());
  }
  return known;
}

const deviceKeys = (_company: Company) => new Map<string, string>();

const refused = ({ type, action }: Action, message: string) => ({ success: false, type, action, message });

function answerTo(call: Call, given: Action, numbers: Map<string, string>) {
  const { changeList } = given.data;
  const sent = changeList ? (JSON.parse(changeList as string) as Row[])[0]! : given.data;
  // Any field whose value is a known device key gets the final number, whatever the field is
  // called. This covers the row's own number as well as references to other rows; all other values
  // stay.
  const named = Object.entries(sent).map(([name, value]) => [name, numbers.get(value as string) ?? value]);
  const action = { ...given, data: Object.fromEntries(named) as Row };
  try {
    // The text of the action as it was sent goes along, before keys are exchanged, because
    // carryOut may use it to recognise a repeated create.
    const kept = carryOut(call, action, JSON.stringify(given));
    return {
      success: true,
      type: given.type,
      action: given.action,
      ...(given.action === 'create' && kept?.row),
    };
  } catch (error) {
    // Only a refusal becomes the answer to this one action. Any other error ends the whole push.
    if (error instanceof Refusal) return refused(given, error.reason);
    throw error;
  }
}

function carryOut(call: Call, { type, action, data }: Action, content: string): Kept | undefined {
  const all = call.company.get(plants);
  // Pushing needs the right to maintain sites, and whatever concerns assets needs a second right
  // on top. Notebooks and attachments of assets don't show it in their type, so their data is
  // looked at too.
  const isOfAsset =
    type.startsWith('asset') || data.itemNotebook_Type === 'RP' || data.ENTITY === ASSET_FILES;
  if (isOfAsset && !call.session.hasRight(ASSETS))
    throw new Refusal(INSUFFICIENT_ACCESS, 'Insufficient access.');
  // Attachments aren't kept in the plant tables, so they leave here before a table is chosen. The
  // answer then has no row.
  if (type === 'attachments') return void detach(call.company, data);
  const table = type === 'assetHistory' ? 'history' : (type as PlantTable);
  const row = rowFrom(type, data);
  const field = all.numberField(table);
  if (action === 'create') {
    // What comes a second time has got lost on its way back.
    const id = numbered[type] ? `${type}-${String(row[field!])}` : content;
    // Numbered kinds are recognised by type and final number, such as machines-41, which stays the
    // same because numberNew keeps it for the device's key. The others are recognised by the full
    // text sent. A repeat returns the stored row and creates nothing.
    const known = all.created.get(id);
    if (known) return known;
    check(all, type, row);
    if (field && !row[field]) row[field] = all.nextNumber();
    const site = siteOf(all, row);
    if (!site) throw new Refusal(GENERAL_ERROR, 'It belongs to no site.');
    const made = all.put(
      table,
      site,
      { ...(type !== 'assetHistory' && { SITE_ID: site }), ...row },
      Date.now(),
    );
    // Remembered only once the row is stored, so a create that was refused can be sent again and
    // is then tried afresh.
    all.created.set(id, made);
    return made;
  }
  const found = all.find(table, row);
  if (!found) {
    // Deleting what isn't there counts as done, whereas an update of it is refused because its
    // changes would have nowhere to go.
    if (action === 'delete') return undefined;
    throw new Refusal(GENERAL_ERROR, 'Somebody has deleted it.');
  }
  // The device must send back the time stamp it last received. If it differs, someone has written
  // in between, and neither an update nor a delete goes through. Each accepted update stores a new
  // stamp from rowFrom.
  if (type === 'notebooks' && found.row.LAST_UPD_TMSTMP !== data.itemNotebook_LastUpdTmstmp)
    throw new Refusal(GENERAL_ERROR, 'The notebook was changed by somebody else meanwhile.');
  if (action === 'update') {
    // An update may bring only some fields, so the check runs on the row as it would be
    // afterwards: a new serial number is compared together with the customer number already
    // stored.
    check(all, type, { ...found.row, ...row });
    Object.assign(found.row, row);
  } else {
    found.isDeleted = true;
    removeBelow(all, type, found.row);
  }
  // Without the new time, later pulls would pass over this update or deletion.
  found.changed = Date.now();
  return found;
}

/**
 * Deleting an asset also marks its attributes, and deleting a machine its components. Other kinds
 * have nothing below them here, and it goes only one level down. Each marked row gets its own time
 * of change so that devices hear of it.
 */
function removeBelow(all: Plants, type: string, { ASSET_NO, MACHINE_ID }: Row) {
  const below = {
    assets: ['assetAttributes', { ASSET_NO }],
    machines: ['machineComponents', { MACHINE_ID }],
  } as const;
  const [table, wanted] = below[type as keyof typeof below] ?? [];
  if (!table) return;
  const [[name, value]] = Object.entries(wanted!) as [[string, unknown]];
  for (const each of all.table(table).values())
    if (each.row[name] === value) Object.assign(each, { isDeleted: true, changed: Date.now() });
}

/**
 * A serial number may occur once for each customer. Deleted assets free theirs, the asset itself
 * doesn't count, and the same number at another customer is fine. Assets without a serial number
 * aren't checked.
 */
function check(all: Plants, type: string, row: Row) {
  if (type !== 'assets' || !row.SERIAL_NO) return;
  const isTaken = [...all.table('assets').values()].some(
    (each) =>
      !each.isDeleted &&
      each.row.ASSET_NO !== row.ASSET_NO &&
      each.row.SERIAL_NO === row.SERIAL_NO &&
      each.row.CUST_NO === row.CUST_NO,
  );
  if (isTaken) throw new Refusal(GENERAL_ERROR, 'The serial number is in use.');
}

const siteNames = /^(SI|BU)_/;

/** The row as it is kept: some kinds are sent under other names. */
function rowFrom(type: string, data: Row): Row {
  // Notebook numbers are padded to eight digits, 123 becoming 00000123, so that creating and
  // finding use the same form. Sites lose the prefix SI_ or BU_ from their field names, and
  // PRIMARY_TQ_LOC is kept as PRIMARY_BRANCH, the field SiteList filters by. The other kinds are
  // copied, so that a number added later doesn't change the data of the action.
  if (type === 'assetAttributes') return attributeRow(data);
  if (type === 'notebooks')
    return {
      NOTEBOOK_NO: String(data.itemNotebookNo).padStart(8, '0'),
      NOTEBOOK_TYPE: data.itemNotebook_Type,
      TQ_LOC: data.tqLoc,
      NOTEBOOK_TEXT: data.itemNotebook_Text,
      LAST_UPD_TMSTMP: moment(),
    };
  if (type !== 'sites') return { ...data };
  const names = Object.entries(data).map(([name, value]) => [name.replace(siteNames, ''), value]);
  const { PRIMARY_TQ_LOC, ...row } = Object.fromEntries(names) as Row;
  return { ...row, PRIMARY_BRANCH: PRIMARY_TQ_LOC };
}

/**
 * The name is looked up from the number and replaces any name that was sent; an unknown number
 * gives an empty one.
 */
const attributeRow = (data: Row): Row => ({
  ...data,
  ATTRIBUTE_NAME: attributeNames[data.ATTRIBUTE_ID as string] ?? '',
});

/**
 * Tells which table holds the owner of a notebook or an attachment. siteOf looks here by notebook
 * type and ownerSite by entity, so a new kind of owner needs an entry before its site can be
 * found.
 */
const owners: Readonly<Record<string, PlantTable>> = {
  SP: 'sites',
  DN: 'departments',
  LN: 'productionLines',
  MN: 'machines',
  SN: 'storerooms',
  RP: 'assets',
  custsite: 'sites',
  sitelogo: 'sites',
  sitedept: 'departments',
  siteprod: 'productionLines',
  sitemach: 'machines',
  machlogo: 'machines',
  sitestor: 'storerooms',
  qelsmngt: 'assets',
};

/**
 * Table keys are text, so the number is converted first. A missing number finds nothing and gives
 * undefined, which lets siteOf go on to its next attempt.
 */
const keyed = (all: Plants, table: PlantTable, id: unknown) => all.table(table).get(String(id))?.site;

function ownerSite(all: Plants, { ENTITY = '', CTL_NO }: Record<string, string>) {
  return owners[ENTITY] && keyed(all, owners[ENTITY], CTL_NO);
}

/** An asset is sent without its site: where it stands, or whose it is, tells. */
function siteOf(all: Plants, row: Row): string | undefined {
  // The first hit wins, so the order matters: the row's own site, a notebook's owner, then
  // machine, department, storeroom and asset, and the customer's account last. For a machine that
  // stands at another site than the account, the machine decides. If nothing is found, carryOut
  // refuses to create the row.
  const { SITE_ID, NOTEBOOK_TYPE, NOTEBOOK_NO, AP_TQ_LOC, CUST_NO } = row;
  if (SITE_ID) return String(SITE_ID);
  if (NOTEBOOK_TYPE)
    return keyed(all, owners[NOTEBOOK_TYPE as string]!, String(NOTEBOOK_NO).replace(/^0+/, ''));
  const account = [...all.table('customers').values()].find(
    (each) => each.row.TQ_LOCATION === AP_TQ_LOC && each.row.CUSTOMER_NUMBER === CUST_NO,
  );
  return (
    keyed(all, 'machines', row.MACHINE_ID) ??
    keyed(all, 'departments', row.DEPARTMENT_ID) ??
    keyed(all, 'storerooms', row.STORE_ID) ??
    keyed(all, 'assets', row.ASSET_NO) ??
    account?.site
  );
}
