/*
 * Makes up what the service shows of savings and yearly commitments, and describes the forms on
 * which savings are entered. The records are drawn from one seeded generator in the order of the
 * customers, so an extra draw shifts what follows it; a commitment has a generator of its own. The
 * formulas of the price form compute the same amounts that savings() puts into the values of a
 * record.
 */
import type { Company } from './company.ts';
import { corporateNumber, type Customer, customers } from './customers.ts';
import { dayIn } from './dates.ts';
import { brands } from './products/brands.ts';
import { random } from './random.ts';

/** One thing that was done for a customer. Amounts are in cents. */
export interface Saving {
  number: string;
  branch: string;
  customerNo: string;
  /** A corporate account's own records have no customer. */
  corporate?: string;
  code: string;
  status: 'P' | 'A' | 'D' | 'I';
  /**
   * Previous minus new price, times the quantity: (2500 - 500) * 10 = 20000 cents.
   */
  amount: number;
  businessUnit: string;
  created: string;
  /** Everything else, as the application sent it. */
  values: Record<string, unknown>;
  signature?: { image: string; name: string; date: string };
}

const solutions = [
  'Sealed bearings on the press felt rolls instead of open ones.',
  'Synchronous belts on the vacuum pump drives.',
  'Split housings on dryer group 3: a change takes two hours instead of nine, and nobody has to take the shaft out any more.',
  'One gear motor for six drives; five spares less on the shelf.',
  'Rebuilt the gearbox of the second press.',
  'Weekly delivery to the mill store, in place of single parcels.',
];
const units = ['', '', 'Paper Machine 3', 'Finishing', 'Power House'];

/** Commitments run for a year. */
export interface Commitment {
  control: string;
  committed: number;
  percent: number;
  start: string;
  end: string;
}

/**
 * Undefined for about three customers in ten; which ones depends on the number alone, not on who
 * was asked for before.
 */
export function commitmentOf({ number }: Customer): Commitment | undefined {
  const source = random(`commitment ${number}`);
  if (source.chance(0.3)) return undefined;
  const year = new Date().getFullYear();
  return {
    control: `CA${number.slice(1, 6)}`,
    committed: source.int(10, 90) * 100_000,
    percent: source.int(20, 80) / 10,
    start: `${year - 1}-01-01`,
    end: `${year}-12-31`,
  };
}

/** What was recorded so far; larger customers have more of it. */
export function savings(company: Company): Saving[] {
  const source = random('savings');
  const all: Saving[] = [];
  for (const [index, customer] of company.get(customers).entries()) {
    // The first six customers get seven records each without a draw; of the rest about one in
    // eight gets one to six.
    const count = index < 6 ? 7 : source.chance(0.12) ? source.int(1, 6) : 0;
    // The place in the customer's list decides the special cases: 0 and 1 are pending, 3 to 5 each
    // show another variant. A customer with two records thus has pending ones only.
    for (let at = 0; at < count; at++) {
      // The price ranges do not meet, so a saving is at least 10 cents a piece, and the old price
      // that divides below is never zero.
      const [oldPrice, newPrice, quantity] = [
        source.int(800, 9000),
        source.int(200, 790),
        source.int(4, 200),
      ];
      // From 1 to 328 days back, never today: 30 * 10 + 28 is the furthest.
      const day = dayIn(-30 * source.int(0, 10) - source.int(1, 28));
      // Undefined if the customer has no contacts; the name and e-mail address below have
      // fallbacks for that.
      const contact = customer.contacts[0];
      all.push({
        number: String(20_800 + all.length),
        branch: customer.branch,
        customerNo: customer.number,
        corporate: customer.corporate && corporateNumber(customer.corporate),
        code: at === 5 ? '02' : '06',
        status: at < 2 ? 'P' : source.pick(['A', 'A', 'A', 'D'] as const),
        amount: (oldPrice - newPrice) * quantity,
        businessUnit: source.pick(units),
        created: `${day} 13:45:00.123456`,
        values: {
          DATE_OF_SERVICE: day,
          PROBLEM_SOLUTION: source.pick(solutions),
          TORVEK_CONTACT: customer.representative?.name ?? '',
          CUST_NAME: contact?.name ?? '',
          CUST_EMAIL_ADDRESS: contact?.email || customer.email,
          COST_SAVINGS_BLITZ: at === 3 ? 'Y' : 'N',
          SUPPLIER_ASSISTANCE: at === 4 ? 'Y' : 'N',
          SUPPLIER_ASST_MFR_CTL_NO: at === 4 ? brands[0]!.number : '',
          OLD_UNIT_PRICE: (oldPrice / 100).toFixed(2),
          NEW_UNIT_PRICE: (newPrice / 100).toFixed(2),
          NEW_ANNUAL_USAGE_QTY: String(quantity),
          VAS_UNIT_PRICE: ((oldPrice - newPrice) / 100).toFixed(2),
          VAS_UNIT_PRICE_PCT: ((100 * (oldPrice - newPrice)) / oldPrice).toFixed(1),
          VAS_EXT_PRICE: (((oldPrice - newPrice) * quantity) / 100).toFixed(2),
        },
      });
    }
  }
  return all;
}

/** How many records wait for the approval of a customer. */
export const pendingOf = (company: Company, customer: string) =>
  company.get(savings).filter(({ status, customerNo }) => status === 'P' && customerNo === customer).length;

/**
 * What is passed as `more` comes last and so replaces the defaults, as REQUIRED does for the work
 * area.
 */
const field = (column: string, name: string, type: string, mask: string, more: object = {}) => ({
  COLUMN_NAME: column,
  DISPLAY_NAME: name,
  DATA_TYPE: type,
  INPUT_MASK: mask,
  VALIDATION_REGEX: mask,
  REQUIRED: 'Y',
  DEFAULT_VALUE: '',
  EXPRESSION: '',
  IS_EXPRESSION: '',
  ...more,
});
/**
 * Braces in the text name other columns. The mask lets a result be negative, and the emptied
 * VALIDATION_REGEX replaces the copy of the mask that field() makes.
 */
const formula = (column: string, name: string, text: string, decimals: number) =>
  field(column, name, 'EXPRESSION', `-?[0-9]{1,9}\\.[0-9]{${decimals}}`, {
    EXPRESSION: text,
    IS_EXPRESSION: 'Y',
    VALIDATION_REGEX: '',
  });
/**
 * Two decimals are a must: 48.50 fits, 48.5 does not. String.raw keeps the backslash that makes
 * the dot literal.
 */
const money = String.raw`[0-9]{1,7}\.[0-9]{2}`;

/**
 * VAS_UNIT_PRICE feeds two formulas after it: 25.00 - 5.00 = 20.00, which is 80.0 percent and,
 * times 10, 200.00 a year.
 */
const prices = [
  field('OLD_UNIT_PRICE', 'Previous Unit Price', 'DECIMAL', money),
  field('NEW_UNIT_PRICE', 'New Unit Price', 'DECIMAL', money),
  formula('VAS_UNIT_PRICE', 'Savings per Unit', '{OLD_UNIT_PRICE} - {NEW_UNIT_PRICE}', 2),
  formula('VAS_UNIT_PRICE_PCT', 'Savings in Percent', '100 * {VAS_UNIT_PRICE} / {OLD_UNIT_PRICE}', 1),
  field('NEW_ANNUAL_USAGE_QTY', 'Yearly Quantity', 'INT', '[0-9]{1,6}'),
  formula('VAS_EXT_PRICE', 'Total Yearly Savings', '{VAS_UNIT_PRICE} * {NEW_ANNUAL_USAGE_QTY}', 2),
];
const hours = [
  field('WORK_AREA', 'Work Area', 'FASTFIND', '', { REQUIRED: 'N' }),
  field('HOURS_SAVED', 'Hours Saved', 'DECIMAL', money),
  field('HOUR_COST', 'Cost of an Hour', 'DECIMAL', money, { DEFAULT_VALUE: '48.50' }),
  formula('VAS_EXT_PRICE', 'Total Yearly Savings', '{HOURS_SAVED} * {HOUR_COST}', 2),
];

/** What each code asks for: prices where goods were exchanged, hours elsewhere. */
export const templateOf = (code: string) =>
  (['01', '02', '04', '06'].includes(code) ? prices : hours).map((each) => ({ ...each, VAS_CODE: code }));

export const workAreas = [
  'Boiler house',
  'Conveyors',
  'Finishing',
  'Paper machine 3',
  'Press section',
  'Stores',
];
