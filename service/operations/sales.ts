/*
 * Answers questions about sales, orders, quotes and purchases by summing the documents of the
 * company's book. documentsFor picks the documents that the call covers, periodOf turns a span and
 * a day into a range of days, and levelOf says how lines are grouped and how a group is described.
 * compared brings these together and sets each figure beside that of the year before, while chart
 * does the same along a row of periods. Sums are kept in cents and counts until valueOf turns them
 * into dollars or percent.
 */
import { book } from '../company/book/book.ts';
import { type Day, dateOf, dayOf, inYear, isWorkingDay } from '../company/book/days.ts';
import type { Document, Line } from '../company/book/documents.ts';
import { type Measure, type Period, type Total, totalOf, totals } from '../company/book/figures.ts';
import type { Company } from '../company/company.ts';
import { byNumber, corporateAccounts, type Customer } from '../company/customers.ts';
import { dayText } from '../company/dates.ts';
import { organisation, type Role, upTo } from '../company/organisation.ts';
import { type Call, INSUFFICIENT_ACCESS, type Operations, page, Refusal } from '../operation.ts';
import { branchesOf, coverage } from './staff.ts';
import { locationOf } from './user-data.ts';

const required = ['TQ_LOC', 'BUS_PERIOD', 'REQUEST_TYPE'];
/**
 * The drilldown asks for these in its entry. The summary checks them itself, because there they
 * are needed only when neither a customer nor a national account is named.
 */
const rights = ['v_SALES_COMPARISON', 'v_VIEW_SALES_INQ'];

/** How a location or account does, as sums of the company's book. */
export const sales: Operations = {
  'salesDB.summary': {
    signedIn: 'ULDA',
    required,
    answer(call) {
      const { CUSTOMER_NO, NATL_ACCT_NO } = call.params;
      // Whoever sees an account also sees how it does.
      if (!CUSTOMER_NO && !NATL_ACCT_NO && !call.session.hasRight(rights))
        throw new Refusal(INSUFFICIENT_ACCESS, 'Insufficient access');
      // Each type is a pass of its own over the documents, with one total for the whole selection.
      const rows = ['S', 'GP', 'GP%', 'U'].map((type) => {
        const { now, change } = whole(call, type);
        return { Name: names[type], amount: now, change };
      });
      return page(call, rows);
    },
  },
  'salesDB.drilldown': {
    signedIn: 'ULDA',
    required: [...required, 'DATA_TYPE', 'VIEW_AS_ROLE', 'GROUP_BY'],
    rights,
    answer(call) {
      const { GROUP_BY = '', DATA_TYPE = '' } = call.params;
      const level = levelOf(call, GROUP_BY);
      // The keys that keyOf produced go back to describe of the same level, which fills in names
      // and numbers.
      const found = [...compared(call, DATA_TYPE, level.keyOf)].map(([key, { now, change }]) => ({
        ...level.describe(key),
        dataType: DATA_TYPE,
        amount: now,
        change,
      }));
      return page(call, found);
    },
  },
  'salesInsight.salesInsightData': {
    signedIn: 'ULDA',
    required,
    answer(call) {
      const { GROUP_BY, DATA_TYPE = '', REQUEST_TYPE } = call.params;
      const row = (type: string, { now, change, quantity, quantityChange }: Compared) => ({
        DATA_TYPE: type,
        REQUEST_TYPE,
        AMT: now,
        AMT_PCT_CHG: change,
        QTY: quantity,
        QTY_PCT_CHG: quantityChange,
      });
      // Without a grouping the answer has one row for each of these types, and DATA_TYPE is not
      // looked at.
      if (!GROUP_BY) {
        const types = ['OB', 'OO', 'QB', 'QO', 'QC', 'PS', 'PO'];
        return page(
          call,
          types.map((type) => row(type, whole(call, type))),
        );
      }
      const level = levelOf(call, GROUP_BY);
      const found = [...compared(call, DATA_TYPE, level.keyOf)].map(([key, figures]) => {
        // A place has no customer name, so NAME then takes the name of the location.
        const { tqLoc, custNo = '', natlAcctNo = '', custName, tqLocName } = level.describe(key);
        return {
          TQ_LOC: tqLoc,
          CUSTOMER_NO: custNo,
          NATL_ACCT_NO: natlAcctNo,
          NAME: custName ?? tqLocName,
          ...row(DATA_TYPE, figures),
        };
      });
      return page(call, found);
    },
  },
  'salesInsight.salesInsightChartData': {
    signedIn: 'ULDA',
    required: [...required, 'DATA_TYPE'],
    answer: (call) => chart(call),
  },
  'announcements.current': {
    signedIn: 'ULDA',
    answer: (call) => page(call, ANNOUNCEMENTS),
  },
};

/**
 * Besides giving the summary its titles, this table marks the types that are not insight figures.
 * A type added here would have its long period start in January instead of five months back.
 */
const names: Record<string, string> = {
  S: 'Sales',
  GP: 'GP$',
  'GP%': 'GP%',
  U: 'Unbilled',
  AD: 'Avg. Daily',
};
/**
 * Four types read the same sales sums and differ only in what valueOf makes of them.
 */
const measures: Record<string, Measure> = {
  S: 'sales',
  GP: 'sales',
  'GP%': 'sales',
  AD: 'sales',
  U: 'unbilled',
  OB: 'ordersCreated',
  OO: 'ordersOpen',
  QB: 'quotesCreated',
  QO: 'quotesOpen',
  QC: 'quotesConverted',
  PO: 'purchasesOpen',
  PS: 'purchasesSent',
};
const isInsight = (type: string) => type in measures && !(type in names);

const round = (value: number) => Math.round(value * 100) / 100;

function workingDays({ from, to }: Period): number {
  let count = 0;
  for (let day = from; day <= to; day++) if (isWorkingDay(day)) count++;
  // At least 1, because the daily average divides by it and a period may consist of a single
  // weekend.
  return Math.max(1, count);
}

/** What a kind of figure makes of the sums, in dollars or percent. */
function valueOf(type: string, { amount, cost, quantity }: Total, period: Period, orders: number): number {
  // Sums are in cents. An amount of 20000 with a cost of 15000 is a profit of 50 dollars here and
  // of 25 percent in the next case.
  if (type === 'GP') return round((amount - cost) / 100);
  if (type === 'GP%') return amount ? round((100 * (amount - cost)) / amount) : 0;
  if (type === 'AD') return round(amount / 100 / workingDays(period));
  // Quotes converted as a share of the orders created in the same period: 3 of 8 give 37.5.
  // Without orders the rate is 0.
  if (type === 'QC') return orders ? round((100 * quantity) / orders) : 0;
  return round(amount / 100);
}

/** "m/d/Y", or "m/Y" for all that is known of a month. */
function dayIn(text = ''): Day {
  // With two parts the second is the year, though it lands in day: "3/15/2025" gives 3, 15 and
  // 2025, but "3/2025" gives 3 and 2025 with year undefined.
  const [month = 1, day = 1, year] = text.split('/').map(Number);
  if (year) return dayOf(new Date(year, month - 1, day));
  // A month stands for its last day, but not for one later than today, so the month going on ends
  // now.
  return Math.min(lastOfMonth(new Date(day, month - 1)), dayOf(new Date()));
}

/**
 * Day 0 of the next month is the last of this one, which covers leap years and December as well.
 */
const lastOfMonth = (date: Date) => dayOf(new Date(date.getFullYear(), date.getMonth() + 1, 0));

/** A month or year that is going on ends with the day that is asked for. */
function periodOf(span: string, day: Day, isInsightFigure: boolean): Period {
  if (span === 'DAILY') return { from: day, to: day };
  const date = dateOf(day);
  const isCurrent = lastOfMonth(date) >= dayOf(new Date());
  // A month that is over counts in full, whatever day was asked for: 10 March, asked for in May,
  // runs to 31 March.
  const to = isCurrent ? day : lastOfMonth(date);
  if (span === 'MTD') return { from: dayOf(new Date(date.getFullYear(), date.getMonth(), 1)), to };
  // Insight figures cover six months, this one included: August starts on 1 March. Date carries a
  // negative month into the year before, so January starts on 1 August. Other figures start with
  // the calendar year. Spans other than DAILY and MTD end up here.
  const first = isInsightFigure
    ? new Date(date.getFullYear(), date.getMonth() - 5, 1)
    : new Date(date.getFullYear(), 0, 1);
  return { from: dayOf(first), to };
}

/** What this year has brought so far. */
export const thisYear = () => periodOf('YTD', dayOf(new Date()), false);
export const thisMonth = () => periodOf('MTD', dayOf(new Date()), false);
/**
 * Moves both ends back by a year, so a period that is cut off today is compared with one cut off
 * at the same point.
 */
export const yearBefore = ({ from, to }: Period): Period => ({ from: inYear(from, -1), to: inYear(to, -1) });

const nationalAccount = ({ company, params }: Call) =>
  company.get(corporateAccounts).find(({ number }) => number === params.NATL_ACCT_NO);

/**
 * A national account buys everywhere, and its location is part of its number: only a place that was opened within
 * the account stands for what is bought there.
 */
function branchesOfAccount({ company, params }: Call): (branch: string) => boolean {
  const { TQ_LOC, VIEW_AS_ROLE = 'CORPCUST' } = params;
  const location = locationOf(company, TQ_LOC);
  // CORPCUST is the default role and counts purchases at all branches. Another role restricts them
  // to the branches of the location.
  return location && VIEW_AS_ROLE !== 'CORPCUST' ? branchesOf(company, location) : () => true;
}

/** The documents that a call may count: of its location, account, representative. */
function documentsFor(call: Call): readonly Document[] {
  const { params, company } = call;
  const { TQ_LOC, CUSTOMER_NO, NATL_ACCT_NO, TERRITORY } = params;
  // For a national account the branches come from the account's own rule; otherwise from what the
  // caller's location covers.
  const covers = NATL_ACCT_NO ? branchesOfAccount(call) : coverage(call, TQ_LOC);
  const known = byNumber(company);
  const { documents } = company.get(book);
  const accountOf = ({ customerNo }: Document) => known.get(customerNo)?.corporate?.number;
  // Those who buy here, each with all that it buys: so the pages behind them say the same.
  const accounts =
    params.GROUP_BY === 'CORPCUST' && !NATL_ACCT_NO
      ? new Set(documents.filter(({ branch }) => covers(branch)).map(accountOf))
      : undefined;
  // The tests are joined by "and", and a parameter that is not given lets its test pass. Where
  // accounts were collected, belonging to one of them replaces the test of the branch, so
  // purchases made elsewhere count too.
  return documents.filter((document) => {
    const { branch, customerNo } = document;
    return (
      (!NATL_ACCT_NO || accountOf(document) === NATL_ACCT_NO) &&
      (accounts ? accounts.has(accountOf(document)) : covers(branch)) &&
      (!CUSTOMER_NO || customerNo === CUSTOMER_NO) &&
      (!TERRITORY || representativeOf(known.get(customerNo)) === TERRITORY)
    );
  });
}

/** Who has no account of their own counts with the house. */
const HOUSE = 'HOUSE';
/**
 * Both the TERRITORY filter and the grouping by representative use this, so a group and the page
 * behind it agree. An empty user also counts with the house.
 */
const representativeOf = (customer?: Customer) => customer?.representative?.user || HOUSE;

interface Compared {
  /**
   * In dollars or percent, depending on the kind of figure.
   */
  now: number;
  /** In percent of the same days a year before; of a percentage the difference. */
  change: number;
  quantity: number;
  quantityChange: number;
}

/**
 * Zero before gives 0 instead of a division by zero. The absolute value keeps the sign right after
 * a loss: from -50 to 50 is 200, not -200.
 */
const changeOf = (now: number, before: number) =>
  before ? round((100 * (now - before)) / Math.abs(before)) : 0;

/**
 * Decides line by line which group counts it; undefined means that it belongs to none.
 */
type KeyOf = (document: Document, line: Line) => string | undefined;

interface Figures {
  keys: readonly string[];
  of(key: string): { value: number; quantity: number };
}

/** One kind of figure by groups, beside the year before. */
function compared(call: Call, type: string, keyOf: KeyOf): Map<string, Compared> {
  const { REQUEST_TYPE = '', BUS_PERIOD, PRODUCT_CAT_CODE: group } = call.params;
  const period = periodOf(REQUEST_TYPE, dayIn(BUS_PERIOD), isInsight(type));
  const documents = documentsFor(call);
  // Lines of other product groups get no key and so stay out of the sums. The documents themselves
  // are not filtered by product.
  const keyed: KeyOf = (document, line) =>
    !group || line.product?.line.group === group ? keyOf(document, line) : undefined;
  const sumsOf = (measure: Measure, at: Period) => totals(documents, measure, at, keyed);
  const figuresOf = (at: Period): Figures => {
    const sums = sumsOf(measures[type] ?? 'sales', at);
    // A conversion rate needs a second sum, the orders created, to divide by.
    const orders = type === 'QC' ? sumsOf('ordersCreated', at) : undefined;
    const of = (key: string) => {
      // A group may exist in only one of the two years; in the other it counts as zeros.
      const sum = sums.get(key) ?? { amount: 0, cost: 0, quantity: 0 };
      const value = valueOf(type, sum, at, orders?.get(key)?.quantity ?? 0);
      return { value, quantity: sum.quantity };
    };
    return { keys: [...sums.keys()], of };
  };
  const [now, before] = [figuresOf(period), figuresOf(yearBefore(period))];
  // Keys of both years are joined, so a customer who has stopped buying still appears, with 0 now
  // and a change of -100.
  const keys = new Set([...now.keys, ...before.keys]);
  const isRate = type === 'GP%' || type === 'QC';
  return new Map(
    [...keys].map((key) => {
      const [{ value, quantity }, old] = [now.of(key), before.of(key)];
      // Rates are compared by subtraction: from 20 to 25 percent is a change of 5, where changeOf
      // would say 25. The quantity is compared in percent for each type.
      const change = isRate ? round(value - old.value) : changeOf(value, old.value);
      return [key, { now: value, change, quantity, quantityChange: changeOf(quantity, old.quantity) }];
    }),
  );
}

const none: Compared = { now: 0, change: 0, quantity: 0, quantityChange: 0 };
/**
 * The same key for each line puts everything into one group. If nothing was counted there is no
 * such group, and zeros are returned.
 */
const whole = (call: Call, type: string) => compared(call, type, () => '').get('') ?? none;

interface Row {
  tqLoc: string;
  tqLocName?: string;
  custNo?: string;
  custName?: string;
  natlAcctNo?: string;
  repNo?: string;
  repName?: string;
  productCatCode?: string;
  productCatDesc?: string;
}

/** Regions count as divisions, and divisions as groups. */
const roles: Record<string, Role> = { CORP: 'CORP', GRP: 'DIV', DIV: 'REG', BRCH: 'BRCH' };

/**
 * keyOf and describe belong together: describe expects the keys that keyOf of the same level gives
 * out. Where a key leads to no location of its own, the row carries the one that was asked for.
 */
function levelOf({ company, params }: Call, level: string): { keyOf: KeyOf; describe(key: string): Row } {
  const known = byNumber(company);
  const { locations } = company.get(organisation);
  const here = params.TQ_LOC ?? '';
  const capitals = (text = '') => text.toUpperCase();
  switch (level) {
    case 'CUST':
      return {
        keyOf: ({ customerNo }) => customerNo,
        describe: (custNo) => {
          // A customer who is not known still gets a row, at the requested location and with an
          // empty name.
          const { branch = here, name } = known.get(custNo) ?? {};
          return { tqLoc: branch, custNo, custName: capitals(name) };
        },
      };
    case 'CORPCUST':
      return {
        // Customers without a corporate account have no key and drop out of this grouping.
        keyOf: ({ customerNo }) => known.get(customerNo)?.corporate?.number,
        describe: (natlAcctNo) => {
          // The account is reached through the first customer that belongs to it.
          const account = [...known.values()].find(
            ({ corporate }) => corporate?.number === natlAcctNo,
          )?.corporate;
          return { tqLoc: account?.branch ?? here, natlAcctNo, custName: capitals(account?.name) };
        },
      };
    case 'REP':
      return {
        keyOf: ({ customerNo }) => representativeOf(known.get(customerNo)),
        describe: (repNo) => {
          const customer = [...known.values()].find((each) => representativeOf(each) === repNo);
          // The house has no representative to take a name from, so its title is fixed.
          const name = repNo === HOUSE ? 'House account' : customer?.representative?.name;
          return { tqLoc: here, repNo, repName: capitals(name) };
        },
      };
    case 'PRD_GRP':
      return {
        // Lines without a product are gathered under "00" instead of being lost from the total.
        keyOf: (_document, { product }) => product?.line.group ?? '00',
        describe: (productCatCode) => ({
          tqLoc: here,
          productCatCode,
          productCatDesc: groupName(company, productCatCode),
        }),
      };
    default: {
      // Remembers the place of each branch, as keyOf runs for line after line. It asks has instead
      // of testing the value, so a branch without a place is not looked up again.
      const places = new Map<string, string | undefined>();
      const placeOf = (branch: string) => {
        const location = locations.get(branch);
        // Climbs from the branch to the place of the requested level. A level that is not in roles
        // is treated as a branch.
        return location && upTo(roles[level] ?? 'BRCH', location)?.id;
      };
      return {
        keyOf: ({ branch }) => {
          if (!places.has(branch)) places.set(branch, placeOf(branch));
          return places.get(branch);
        },
        describe: (tqLoc) => ({ tqLoc, tqLocName: capitals(locations.get(tqLoc)?.name) }),
      };
    }
  }
}

function groupName(company: Company, group: string): string {
  // The name is taken from the first product of that group found in the book, as the last step of
  // its path. A group that was never traded, or "00" for lines without a product, keeps its code
  // as its name.
  for (const { lines } of company.get(book).documents)
    for (const { product } of lines)
      if (product?.line.group === group) return product.line.path.at(-1) ?? group;
  return group;
}

/** The periods that a chart shows, the latest last: working days, months or quarters. */
function periodsOf(span: string, day: Day): Period[] {
  if (span === 'DAILY') {
    const days: Day[] = [];
    // Goes back day by day until 20 working days are found. unshift puts the earlier ones in
    // front, so the latest comes last.
    for (let each = day; days.length < 20; each--) if (isWorkingDay(each)) days.unshift(each);
    return days.map((each) => ({ from: each, to: each }));
  }
  // The end of the asked month, or the asked day while that month is going on. It caps the last
  // period below.
  const { to } = periodOf('MTD', day, true);
  const months = span === 'MTD' ? 1 : 3;
  const date = dateOf(day);
  // The first month of the quarter: August is 7, less a remainder of 1 gives 6, July. With single
  // months nothing is taken off.
  const first = date.getMonth() - (date.getMonth() % months);
  return Array.from({ length: span === 'MTD' ? 12 : 6 }, (_, index) => {
    // The index counts upwards from the oldest. For quarters index 0 lies 15 months back, from
    // July to April of the year before, and index 5 is the current quarter.
    const from = new Date(date.getFullYear(), first - (span === 'MTD' ? 11 - index : 3 * (5 - index)), 1);
    const last = new Date(from.getFullYear(), from.getMonth() + months, 0);
    // Only the last period can reach past the cap, so the earlier ones keep their full length.
    return { from: dayOf(from), to: Math.min(dayOf(last), to) };
  });
}

function chart(call: Call) {
  const {
    REQUEST_TYPE = '',
    BUS_PERIOD,
    DATA_TYPE = '',
    TQ_LOC,
    CUSTOMER_NO = '',
    NATL_ACCT_NO = '',
  } = call.params;
  const documents = documentsFor(call);
  const periods = periodsOf(REQUEST_TYPE, dayIn(BUS_PERIOD));
  // A type without a measure is charted as orders created.
  const measure = measures[DATA_TYPE] ?? 'ordersCreated';
  const at = (period: Period) => {
    // The orders are summed only for the conversion rate, the one figure that divides by them.
    const orders = DATA_TYPE === 'QC' ? totalOf(documents, 'ordersCreated', period).quantity : 0;
    const sum = totalOf(documents, measure, period);
    return { amount: valueOf(DATA_TYPE, sum, period, orders), quantity: sum.quantity };
  };
  const found = periods.map(at);
  const amounts = line(found.map(({ amount }) => amount));
  const quantities = line(found.map(({ quantity }) => quantity));
  // The totals are worked out anew over the whole range. Rates and daily averages of the single
  // periods could not simply be added up.
  const whole: Period = { from: periods[0]!.from, to: periods.at(-1)!.to };
  const [now, before] = [at(whole), at(yearBefore(whole))];
  const { company } = call;
  // The most specific subject names the chart: the customer, then the national account, then the
  // location.
  const subject = byNumber(company).get(CUSTOMER_NO) ?? nationalAccount(call) ?? locationOf(company, TQ_LOC);
  const rows = periods.map(({ from }, index) => ({
    TQ_LOC,
    NAME: subject?.name.toUpperCase(),
    CUSTOMER_NO,
    NATL_ACCT_NO,
    DATA_TYPE,
    REQUEST_TYPE,
    DATE: dayText(dateOf(from)),
    AMT: found[index]!.amount,
    AMT_AVG: amounts.average,
    AMT_TREND: amounts.trend[index],
    QTY: found[index]!.quantity,
    QTY_AVG: quantities.average,
    QTY_TREND: quantities.trend[index],
  }));
  return {
    ...page(call, rows),
    totals: {
      AMT: now.amount,
      AMT_PCT_CHG: changeOf(now.amount, before.amount),
      QTY: now.quantity,
      QTY_PCT_CHG: changeOf(now.quantity, before.quantity),
    },
  };
}

/** The average of figures, and the straight line that comes nearest to them. */
function line(values: readonly number[]) {
  // Expects at least one value, as the average divides by the count; periodsOf gives no fewer than
  // six.
  const count = values.length;
  const average = values.reduce((sum, each) => sum + each, 0) / count;
  const middle = (count - 1) / 2;
  // A single value has no spread, and 1 avoids dividing by zero; the slope is then 0.
  const spread = values.reduce((sum, _, at) => sum + (at - middle) ** 2, 0) || 1;
  // Least squares, with positions measured from the middle. For 1, 2, 6 the average is 3, the
  // spread 2 and the slope (2 + 0 + 3) / 2 = 2.5, so the trend runs 0.5, 3, 5.5. Rounding waits
  // until the end, so that no error builds up along the line.
  const slope = values.reduce((sum, each, at) => sum + (at - middle) * (each - average), 0) / spread;
  return { average: round(average), trend: values.map((_, at) => round(average + slope * (at - middle))) };
}

/**
 * The same for each caller. BODY holds HTML, whereas SYNOPSIS is plain text.
 */
const ANNOUNCEMENTS = [
  {
    FEATURE_TYPE: 'Branches',
    TITLE: 'Holiday hours',
    BODY: '<p>All branches close at <b>noon</b> on 24 and 31 December. Distribution centers ship as usual.</p>',
    POST_DATE: '2026-12-14',
    SYNOPSIS: 'Branches close at noon on 24 and 31 December.',
    IMAGE: '',
  },
  {
    FEATURE_TYPE: 'Safety',
    TITLE: 'Forklift training for counter and warehouse staff',
    BODY: '<p><a href="/torvek3/fsdb/images/item/bearing-1.svg"><img src="/torvek3/fsdb/images/item/bearing-1.svg" alt="The new certificate" width="120" /></a></p><p>Certificates end after three years.</p><ul><li>Ask your manager for a date</li><li>Bring your old certificate</li></ul>',
    POST_DATE: '2026-12-02',
    SYNOPSIS: 'Certificates end after three years.',
    IMAGE: '',
  },
];
