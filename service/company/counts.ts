/*
 * Gives each branch its stock counts: a fixed list of plans is turned into groups when a branch is
 * first asked for, and these are kept with the company. countGroups picks the customer whose stock
 * a plan concerns and has makeGroup lay the plan's own values over the defaults. The lines of a
 * group are made later still, at the first call of lines() or barcodes(), as one plan alone has
 * 5000 of them. Later calls hand out the same groups, rows and lines, so what callers change in
 * them stays changed.
 */
import type { Company } from './company.ts';
import { type Customer, customers } from './customers.ts';
import { dayIn, moment } from './dates.ts';
import { description, type Product, products } from './products/catalogue.ts';
import { customerParts } from './products/customer-parts.ts';
import { tqNumber } from './products/search.ts';
import { draw } from './products/stock.ts';
import { type Random, random } from './random.ts';

type Row = Record<string, string | number | null>;

/** A part of a count plan, as people count it. */
export interface CountGroup {
  /**
   * assignedTo reads the user and the completion from here at each call, so a change to this
   * object takes effect at once.
   */
  row: Row;
  /** What the plan allows: see PLANS. */
  options: Row;
  /** The customer whose stock it is. */
  customer?: string;
  /**
   * The same array at each call, so that counts entered in a line are kept.
   */
  lines(): Row[];
  /**
   * Made anew from the lines at each call, so changes to these rows are lost.
   */
  barcodes(): Row[];
}

interface Plan {
  /**
   * Compared as text: "CONSIGNMENT" anywhere in it sets CONSIGN, while only exactly "QUARN" gives
   * GROUP_TYPE "Q".
   */
  type: string;
  name: string;
  /**
   * makeLines goes on until it has this many different products, so there must be at least as many
   * to draw from.
   */
  lines: number;
  /**
   * Laid over the default row; its ORDERS also decides the option ORDER.
   */
  row?: Row;
  options?: Row;
  /** Whose stock it is, as the place of a customer among those of the branch. */
  customer?: number;
}

const NOTHING_ALLOWED = {
  CAN_GROUP_ITEMS: 'N',
  CLOSE_AFTER_EMAIL: 'N',
  FORCE_COUNT_ALL_ITEMS: 'N',
  HAS_EMAIL: 'N',
  HAS_MANUAL_SHEETS: 'N',
  REVIEW_VARIANCE: 'N',
};
const MANUAL = { HAS_MANUAL_SHEETS: 'Y' };
/**
 * Parts of a row for the three ways to refill: ORDERS is "Y" in the first two, which thereby get
 * the option ORDER as well.
 */
const [ORDER, MIN_MAX, KEEP_FILL] = [
  { ORDERS: 'Y', REPLEN: 'N' },
  { ORDERS: 'Y', REPLEN: 'M' },
  { ORDERS: 'N', REPLEN: 'Y' },
];

/** What every branch has to count: a group of each kind. */
const PLANS: Plan[] = [
  {
    type: 'CYCLE COUNT',
    name: 'Aisle C, Racks 10 - 18',
    lines: 148,
    options: MANUAL,
    row: assigned('WAREHOUSE'),
  },
  { type: 'CYCLE COUNT', name: 'Whole Warehouse', lines: 5000 },
  { type: 'CYCLE COUNT', name: 'Aisle A, Racks 1 - 9', lines: 90, row: completed() },
  {
    type: 'INVENTORY VALUATION',
    name: 'Year-End Inventory, Cage 2',
    lines: 36,
    options: MANUAL,
    row: assigned('WAREHOUSE'),
  },
  { type: 'PI CONSIGNMENT', name: 'Consigned Bearings', lines: 24, options: MANUAL },
  { type: 'QUARN CONSIGNMENT', name: 'Consigned Drives', lines: 18, customer: 0 },
  { type: 'CYCLE COUNT CONSIGNMENT', name: 'Consigned Seals, Bay 4', lines: 30 },
  { type: 'CYCLE COUNT VALUATION', name: 'Motors over 50 HP', lines: 12 },
  { type: 'PI BELTING', name: 'Belting Slabs', lines: 16, options: MANUAL },
  { type: 'BRANCH RETURN', name: 'Returns to the Distribution Center', lines: 8, row: assigned('WAREHOUSE') },
  {
    type: 'QUARN',
    name: 'Press Room Cabinet',
    lines: 20,
    customer: 0,
    row: ORDER,
    options: { ...MANUAL, HAS_EMAIL: 'Y' },
  },
  { type: 'QUARN', name: 'Maintenance Shop Bins', lines: 32, customer: 0, row: MIN_MAX },
  { type: 'QUARN', name: 'Lubrication Shelf', lines: 9, customer: 0, row: KEEP_FILL },
];

/**
 * A function declaration, like completed(), because PLANS calls both before their lines are
 * reached.
 */
function assigned(user: string): Row {
  return { ASSIGNED_USER_ID: user };
}

function completed(): Row {
  return { COUNT_COMPLETED: 'Y', DATE_COMPLETED: '11/14/2026', COMPLETED_BY: 'WAREHOUSE' };
}

/** The codes by which plans are asked for. */
const CODES: Record<string, string> = {
  S: 'QUARN',
  B: 'BRANCH RETURN',
  I: 'INVENTORY VALUATION',
  1: 'PI CONSIGNMENT',
  2: 'QUARN CONSIGNMENT',
  3: 'CYCLE COUNT',
  4: 'CYCLE COUNT CONSIGNMENT',
  5: 'CYCLE COUNT VALUATION',
  6: 'PI BELTING',
};

/**
 * The result has a place for each code, and an unknown code leaves undefined there.
 */
export const plansOf = (codes: readonly string[]) => codes.map((code) => CODES[code]);

/** When a line was last changed. */
export const stamp = (at?: Date): string => moment(at).replace(' ', '-').replaceAll(':', '.');

/**
 * Months count from 0, so 10 is November; day and time agree with DATE_CREATED and TIME_CREATED in
 * makeGroup.
 */
const DELIVERED = new Date(2026, 10, 2, 8, 15, 2, 120);

function makeLine(
  source: Random,
  product: Product,
  at: number,
  plan: Plan,
  customer?: Customer,
  csn = '',
): Row {
  // The upper limit of the stock, from which the minimum follows: 20 gives 6. The expected count
  // may lie below that minimum.
  const most = source.int(6, 60);
  // The plan decides this, not the product. Belts are counted by area: a slab of 120 by 24 is
  // expected as 2880.
  const isBelt = plan.type === 'PI BELTING';
  const [length, width] = [source.int(10, 400), source.int(6, 60)];
  return {
    TQNO: tqNumber(product),
    TYPE: 'S',
    LINE_NO: String((at % 25) + 1),
    PAGE_NO: String(Math.floor(at / 25) + 1),
    ITEM_NO: product.itemNo,
    UPC_NO: product.upc,
    BARCODE_VALUE: source.chance(0.3) ? `SHELF-${product.itemNo}` : '',
    CUSTOMER_STOCK_NO: csn,
    SHIP_TO_CUST_NO: customer?.number ?? '',
    DESCRIPTION: description(product),
    VENDOR_NAME: product.brand.name.toUpperCase(),
    UOM: isBelt ? 'SF' : product.line.unit.code,
    BIN_LOCATION: `${'ABCDEF'[Math.floor(at / 60) % 6]}-${(Math.floor(at / 6) % 20) + 1}-${(at % 6) + 1}`,
    BIN_SEQ_NO: at + 1,
    LOT_NO: isBelt ? 400 + at : 0,
    LOT_REFERENCE: isBelt ? `SLAB ${400 + at}` : '',
    EXPECTED_COUNT: isBelt ? length * width : source.int(0, most),
    EXPECTED_ITEM_LENGTH: isBelt ? length : 0,
    EXPECTED_ITEM_WIDTH: isBelt ? width : 0,
    ACTUAL_COUNT: 0,
    ACTUAL_ITEM_LENGTH: 0,
    ACTUAL_ITEM_WIDTH: 0,
    UNPROCESSED_RECEIPT_QTY: 0,
    UNPROCESSED_USAGE_QTY: 0,
    TQ_MIN_QTY: Math.floor(most / 3),
    TQ_MAX_QTY: most,
    TQ_REORD_QTY: source.int(1, 4) * 6,
    ON_ORDER_QTY: draw(product, 'on order') < 0.2 ? source.int(1, 4) * 12 : 0,
    USER_UPDATED: 'N',
    LAST_UPD_TMSTMP: stamp(DELIVERED),
  };
}

function makeLines(company: Company, key: string, plan: Plan, customer?: Customer): Row[] {
  const source = random(`count ${key}`);
  // A customer without parts of their own gets products from the whole catalogue, with an empty
  // stock number.
  const parts = customer ? [...customerParts(company, customer.number).values()] : [];
  const all = products();
  const seen = new Set<Product>();
  const lines: Row[] = [];
  while (lines.length < plan.lines) {
    const part = parts.length ? source.pick(parts) : undefined;
    const product = part?.product ?? source.pick(all);
    // A product stands in a group once, even if the customer has several numbers for it. Skipped
    // draws leave no gap, as the place is the number of lines so far.
    if (seen.has(product)) continue;
    seen.add(product);
    lines.push(makeLine(source, product, lines.length, plan, customer, part?.stockNo));
  }
  return lines;
}

export function makeGroup(
  company: Company,
  branch: string,
  number: number,
  plan: Plan,
  customer?: Customer,
): CountGroup {
  // Group 101 belongs to plan 7101.
  const [groupId, planId] = [String(number), String(7000 + number)];
  const storeroomNo = customer ? '001' : '000';
  let lines: Row[] | undefined;
  const group: CountGroup = {
    customer: customer?.number,
    options: {
      ...NOTHING_ALLOWED,
      ORDER: plan.row?.ORDERS ?? 'N',
      CONSIGN: plan.type.includes('CONSIGNMENT') ? 'Y' : 'N',
      COUNT_PLAN_TYPE: plan.type,
      SOURCE: 'M',
      ...plan.options,
    },
    row: {
      TQ_LOC: branch,
      GROUP_ID: groupId,
      COUNT_PLAN_ID: planId,
      STOREROOM_NO: storeroomNo,
      STOREROOM_NAME: customer ? 'CUSTOMER STOREROOM' : 'BRANCH',
      STOREROOM_CUSTOMER_NO: customer?.number ?? '',
      SHIP_TO_CUST_NO: customer?.number ?? '',
      CUST_NAME: customer?.name.toUpperCase() ?? '',
      NAME: plan.name,
      DESCRIPTION: plan.name,
      PLAN_NAME: plan.name,
      PLAN_TYPE: plan.type,
      GROUP_TYPE: plan.type === 'QUARN' ? 'Q' : 'I',
      LINES: plan.lines,
      ORDERS: 'N',
      REPLEN: 'N',
      PASS_THRU: 'N',
      COUNT_COMPLETED: 'N',
      DATE_CREATED: '11/02/2026',
      TIME_CREATED: '08:15 AM',
      PLAN_START_DATE: '2026-11-02 00:00:00.000000',
      // Devices drop an inventory valuation two months later.
      PLAN_END_DATE: `${dayIn(90)} 00:00:00.000000`,
      ...plan.row,
    },
    lines: () => (lines ??= makeLines(company, `${branch} ${groupId}`, plan, customer)),
    // Every fifth line has one, beginning with the first: 148 lines give 30.
    barcodes: () =>
      group
        .lines()
        .filter((_line, at) => at % 5 === 0)
        .map(({ ITEM_NO }) => ({ ITEM_NO: ITEM_NO!, BARCODE_VALUE: `BIN${ITEM_NO}` })),
  };
  return group;
}

export type { Plan };

const perBranch = (_company: Company) => new Map<string, CountGroup[]>();

/** The groups of a branch, the newest last. */
export function countGroups(company: Company, branch: string): CountGroup[] {
  const all = company.get(perBranch);
  const known = all.get(branch);
  if (known) return known;
  // Plans name a customer by the place in this list, so its order matters.
  const own = company.get(customers).filter((each) => each.branch === branch && each.isActive);
  const made = PLANS.map((plan, at) => {
    // Compared with undefined because 0 is a valid place. Without such a customer the group
    // becomes the branch's own.
    const customer = plan.customer === undefined ? undefined : own[plan.customer];
    // Numbers begin at 101 in each branch, so a group is known only by branch and number together.
    return makeGroup(company, branch, 101 + at, plan, customer);
  });
  all.set(branch, made);
  return made;
}

/** The open groups that somebody is to count at a branch. */
export const assignedTo = (company: Company, branch: string, user: string) =>
  countGroups(company, branch).filter(
    ({ row }) => row.ASSIGNED_USER_ID === user && row.COUNT_COMPLETED !== 'Y',
  );
