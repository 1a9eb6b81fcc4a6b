/*
 * Keeps the plants of customers in tables in memory and fills them with sample sites. `plants`
 * makes one site for each entry of its list; `makeSite` puts the site first, then its departments,
 * lines and storerooms, then the machines and at last the assets. That order matters, because each
 * step copies the numbers handed out by the one before. All rows go through `Plants`, which files
 * them by their key fields and draws new numbers from a single counter.
 */
import type { Company } from './company.ts';
import { type Customer, customers } from './customers.ts';
import { type Random, random } from './random.ts';

export type Row = Record<string, string | number | undefined>;

/** A row of a customer's plant, and when it last changed, so that devices can be told what is new. */
export interface Kept {
  /**
   * Kept beside the row because some rows, such as asset attributes, have no SITE_ID of their own.
   */
  site: string;
  row: Row;
  changed: number;
  /**
   * A deleted row stays in its table, where `table` still shows it; `find` treats it as missing.
   */
  isDeleted: boolean;
}

/** By which fields the rows of each kind are known. */
const keys = {
  sites: ['SITE_ID'],
  customers: ['SITE_ID', 'TQ_LOCATION', 'CUSTOMER_NUMBER'],
  departments: ['DEPARTMENT_ID'],
  productionLines: ['PROD_LINE_ID'],
  storerooms: ['STORE_ID'],
  machines: ['MACHINE_ID'],
  machineComponents: ['COMPONENT_SEQ_NO'],
  assets: ['ASSET_NO'],
  assetAttributes: ['ASSET_NO', 'ATTRIBUTE_ID'],
  notebooks: ['NOTEBOOK_NO', 'NOTEBOOK_TYPE'],
  history: ['NUMBER'],
} as const;

export type PlantTable = keyof typeof keys;

export class Plants {
  private readonly tables = new Map<PlantTable, Map<string, Kept>>();
  /**
   * The first number given out is 5001, above the site numbers, which begin at 4001. All tables
   * share the counter, so it never gives the same number to two kinds of row.
   */
  private last = 5000;
  /** What devices have created, by the key or content that they sent. */
  readonly created = new Map<string, Kept>();

  /** The field that holds a number given here; none for rows known by several fields. */
  numberField(table: PlantTable): string | undefined {
    // A storeroom gives "STORE_ID"; notebooks, known by number and type, give undefined.
    return keys[table].length === 1 ? keys[table][0] : undefined;
  }

  /**
   * Joins the key fields in the order of `keys`, for example "5100-HP" for an asset attribute.
   * Numbers and texts give the same key, but a missing field silently becomes "undefined".
   */
  keyOf = (table: PlantTable, row: Row): string => keys[table].map((name) => String(row[name])).join('-');

  /**
   * Returns the table itself and not a copy, creating it at first use, so changes to the result
   * are changes to the store.
   */
  table(name: PlantTable): Map<string, Kept> {
    const found = this.tables.get(name) ?? new Map<string, Kept>();
    this.tables.set(name, found);
    return found;
  }

  nextNumber(): string {
    this.last += 1;
    return String(this.last);
  }

  /**
   * Replaces any row with the same key, even a deleted one, which thereby comes back. The row
   * isn't copied, so later changes to the object show here too.
   */
  put(table: PlantTable, site: string, row: Row, changed = 0): Kept {
    const kept: Kept = { site, row, changed, isDeleted: false };
    this.table(table).set(this.keyOf(table, row), kept);
    return kept;
  }

  /**
   * The given row needs no more than the key fields of its table.
   */
  find(table: PlantTable, row: Row): Kept | undefined {
    const found = this.table(table).get(this.keyOf(table, row));
    return found?.isDeleted ? undefined : found;
  }
}

export const attributeNames: Record<string, string> = {
  HP: 'Horsepower',
  RPM: 'Speed',
  VOLT: 'Voltage',
  FRAME: 'Frame size',
  RATIO: 'Gear ratio',
  LUBE: 'Lubricant',
};

interface Plan {
  /**
   * Position among the customers of branch TX13, counted from 0; two sites may share one customer.
   */
  customer: number;
  name: string;
  description?: string;
  /** Its own words for department, line and machine. */
  words?: readonly [department: string, line: string, machine: string];
  /**
   * Decides both the flags of the site and which kinds of row are made for it.
   */
  keeps: readonly ('departments' | 'lines' | 'machines' | 'stores')[];
  departments?: number;
  assets: number;
}

const all = ['departments', 'lines', 'machines', 'stores'] as const;

/** Places among the customers of the sample users' branch. */
const plans: readonly Plan[] = [
  {
    customer: 0,
    name: 'Paper Mill 1',
    description: 'Two machines, around the clock',
    words: ['Area', 'Train', 'Press'],
    keeps: all,
    departments: 4,
    assets: 60,
  },
  { customer: 0, name: 'Finishing Plant', keeps: ['departments', 'stores'], departments: 2, assets: 12 },
  { customer: 2, name: 'Distribution Center West', keeps: all, departments: 40, assets: 5000 },
  { customer: 3, name: 'Bottling Hall', keeps: ['machines'], assets: 25 },
];

const flag = (is: boolean) => (is ? 'Y' : 'N');
const names = ['Pump House', 'Press Section', 'Wood Yard', 'Boiler House', 'Shipping', 'Workshop', 'Winder'];
const machines = ['Conveyor', 'Crusher', 'Vacuum pump', 'Palletizer', 'Fan', 'Mixer'];
/**
 * Paired by position with `groups`, so both lists must keep the same order and length.
 */
const equipment = ['Electric motor', 'Gearbox', 'Centrifugal pump', 'Hydraulic unit', 'Bearing block'];
const groups = ['ELM', 'GBX', 'PMP', 'HYD', 'BRG'];

/** What the distributor keeps of its customers' plants. */
export function plants(company: Company): Plants {
  const source = random('plants');
  const made = new Plants();
  // Needs at least four customers, since the plans below reach up to position 3.
  const near = company.get(customers).filter(({ branch }) => branch === 'TX13');
  // The position in `plans` gives the site number, so inserting a plan ahead of others renumbers
  // those after it.
  for (const [index, plan] of plans.entries())
    makeSite(made, source, plan, String(4001 + index), near[plan.customer]!);
  return made;
}

function makeSite(plants: Plants, source: Random, plan: Plan, site: string, customer: Customer) {
  const { name, description = '', words = ['', '', ''], keeps, departments = 0, assets } = plan;
  const { branch, number } = customer;
  const keepsAll = (each: (typeof keeps)[number]) => keeps.includes(each);
  plants.put('sites', site, {
    SITE_ID: site,
    SITE_NAME: name,
    SITE_DESCRIPTION: description,
    CUSTOMER_SITE_ID: `P${site}`,
    BU_CTL_NO: `9${site}`,
    CP_CUSTOMER_NAME: customer.name.toUpperCase(),
    CP_CUSTOMER_NO: number,
    CP_TQ_LOC: branch,
    PRIMARY_CUSTOMER: `${branch}${number} - ${customer.name}`,
    PRIMARY_BRANCH: branch,
    PARENT_BRANCH: branch,
    ASSET_MGMT_FLG: 'Y',
    DEPARTMENT_MTNC_FLG: flag(keepsAll('departments')),
    PROD_LINE_MTNC_FLG: flag(keepsAll('lines')),
    MACHINE_MTNC_FLG: flag(keepsAll('machines')),
    STORE_MTNC_FLG: flag(keepsAll('stores')),
    DEPARTMENT_REF: words[0],
    PROD_LINE_REF: words[1],
    MACHINE_REF: words[2],
    STATUS_CODE: 'A',
  });
  plants.put('customers', site, {
    SITE_ID: site,
    BU_CTL_NO: `9${site}`,
    CUSTOMER_NUMBER: number,
    TQ_LOCATION: branch,
    CUSTOMER_NAME: customer.name.toUpperCase(),
    ASSET_MANAGEMENT: 'Y',
  });
  // There is always at least one place, even without departments, so that machines or assets have
  // somewhere to go.
  const places = Array.from({ length: Math.max(1, departments) }, (_, index) => {
    // "0" stands for none. The numbers are filled in as each kind is made, and every row spreads
    // the place as it is by then: a line already carries its department, but not yet its
    // storeroom.
    const place = { SITE_ID: site, DEPARTMENT_ID: '0', PROD_LINE_ID: '0', MACHINE_ID: '0', STORE_ID: '0' };
    // The names repeat after seven, with the index added: place 7 is "Pump House 7".
    const title = `${names[index % names.length]}${index < names.length ? '' : ` ${index}`}`;
    const own = (letter: string) => `${letter}${index + 1}`;
    if (keepsAll('departments')) {
      place.DEPARTMENT_ID = plants.nextNumber();
      const row = { CUST_DEPARTMENT_ID: own('D'), DEPARTMENT_DESCR: title };
      plants.put('departments', site, { ...place, ...row });
    }
    if (keepsAll('lines')) {
      place.PROD_LINE_ID = plants.nextNumber();
      plants.put('productionLines', site, {
        ...place,
        CUST_PROD_LINE_ID: own('L'),
        PROD_LINE_DESCR: `${title} line`,
      });
    }
    if (keepsAll('stores')) {
      place.STORE_ID = plants.nextNumber();
      plants.put('storerooms', site, {
        ...place,
        CUST_STORE_ID: own('S'),
        STORE_NAME: `${title} store`,
        INVENTORY_TYPE: 'STD',
      });
    }
    return place;
  });
  // Assets stand at machines where the site keeps them, otherwise directly at the places. Four
  // places give 12 machines and 40 give 120, while a single place still gets 6.
  const stands = keepsAll('machines')
    ? Array.from({ length: Math.max(6, places.length * 3) }, (_, index) =>
        makeMachine(plants, source, site, places[index % places.length]!, index),
      )
    : places;
  // Deals the assets out in turn: 60 on 12 machines makes five each.
  for (let index = 0; index < assets; index++)
    makeAsset(plants, source, site, stands[index % stands.length]!, customer, index);
}

/**
 * Returns the row so that an asset can take over the machine's number with those of its place. The
 * place must be spread first, or its "0" would overwrite the new MACHINE_ID.
 */
function makeMachine(plants: Plants, source: Random, site: string, place: Row, index: number): Row {
  const machine = {
    ...place,
    MACHINE_ID: plants.nextNumber(),
    CUST_MACHINE_ID: `M${String(index + 1).padStart(3, '0')}`,
    MACHINE_DESCR: `${source.pick(machines)} ${index + 1}`,
    SERIAL_NO: `SN-${site}-${index}`,
    MODEL_NO: `X${source.int(100, 900)}`,
    BAY_LOCATION: `B${source.int(1, 30)}`,
  };
  plants.put('machines', site, machine);
  plants.put('machineComponents', site, {
    COMPONENT_SEQ_NO: plants.nextNumber(),
    MACHINE_ID: machine.MACHINE_ID,
    COMPONENT_CUST_ID: `C${index + 1}`,
    COMPONENT_DESCR: 'Drive belt',
    COMPONENT_QTY: source.int(1, 6),
    ASSET_NO: '0',
  });
  return machine;
}

function makeAsset(
  plants: Plants,
  source: Random,
  site: string,
  place: Row,
  customer: Customer,
  index: number,
) {
  // Cycles through the five kinds: index 7 gives 2, a centrifugal pump of group PMP.
  const kind = index % equipment.length;
  const ASSET_NO = plants.nextNumber();
  // Without a machine the asset lies in the storeroom and names no line; with one it names machine
  // and line, and its STORE_ID is "0". The department is kept either way.
  const isStored = place.MACHINE_ID === '0';
  plants.put('assets', site, {
    ASSET_NO,
    SITE_ID: site,
    DEPARTMENT_ID: place.DEPARTMENT_ID,
    PROD_LINE_ID: isStored ? '0' : place.PROD_LINE_ID,
    MACHINE_ID: place.MACHINE_ID,
    STORE_ID: isStored ? place.STORE_ID : '0',
    ASSET_DESC: `${equipment[kind]} ${index + 1}`,
    ASSET_GRP_CD: groups[kind],
    ASSET_TYPE_CD: 'CO',
    ASSET_STATUS_CD: source.chance(0.9) ? 'A' : 'S',
    LOC_STATUS_CD: isStored ? 'II' : 'IS',
    SERIAL_NO: `A${site}-${String(index + 1).padStart(5, '0')}`,
    MODEL_NO: `T${source.int(10, 99)}`,
    CUST_ASSET_NO: source.chance(0.8) ? `E${index + 1}` : '',
    AP_TQ_LOC: customer.branch,
    CUST_NO: customer.number,
    TAG_TYPE: 'B',
    TAG_ID: `${site}${index}`,
    ACQ_PRICE: source.int(200, 9000),
    WARR_END_DT: source.chance(0.5) ? '1900-01-01' : '2027-06-30',
  });
  // Each of these must have an entry in `attributeNames`, or its row would go without a name.
  // Together with the asset number they form the key, so one asset can have all four.
  for (const ATTRIBUTE_ID of ['HP', 'RPM', 'VOLT', 'FRAME'])
    plants.put('assetAttributes', site, {
      ASSET_NO,
      ATTRIBUTE_ID,
      ATTRIBUTE_NAME: attributeNames[ATTRIBUTE_ID],
      ATTRIBUTE_VALUE: String(source.int(5, 480)),
    });
}
