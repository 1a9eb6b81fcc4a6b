/*
 * Answers staff calls about one account, either a single customer or a national account with its
 * customers at many branches. accountOf turns the call's keys into an Account, which holds the
 * matching customers and the book's documents that belong to them, and refuses the call when no
 * customer matches. The other functions work on that result without looking anything up by key
 * again: overview puts together the short form of each card, while the detail operations return
 * one card by itself. Figures that the book doesn't hold, such as credit limits and stock at the
 * customer's, are drawn from random sources keyed by account or customer number.
 */
import { agreementOf } from '../company/agreements.ts';
import { book } from '../company/book/book.ts';
import { dateOf, dayOf } from '../company/book/days.ts';
import { dollars, type Document } from '../company/book/documents.ts';
import { type Period, totalOf, totals } from '../company/book/figures.ts';
import { receivables } from '../company/book/receivables.ts';
import { shippedLines } from '../company/book/shipping.ts';
import type { Company } from '../company/company.ts';
import { type CorporateAccount, corporateNumber, type Customer, customers } from '../company/customers.ts';
import { employees } from '../company/employees.ts';
import { personName, phone } from '../company/names.ts';
import { cities } from '../company/places.ts';
import { findCategory } from '../company/products/taxonomy.ts';
import { random } from '../company/random.ts';
import { commitmentOf } from '../company/savings.ts';
import { type Call, GENERAL_ERROR, type Operations, page, Refusal } from '../operation.ts';
import { isBookmarked, localRow } from './customers.ts';
import { thisMonth, thisYear, yearBefore } from './sales.ts';
import { agreement, ofCorporate, sums } from './savings.ts';
import { coverage } from './staff.ts';
import { allOf } from './transactions.ts';

/**
 * accountOf needs one of these two keys. When both come, CUSTOMER_NO wins and the national number
 * isn't looked at.
 */
const accountKeys = [['CUSTOMER_NO'], ['NATL_ACCT_NO']];

/** Everything about one account, as sums of the company's book. */
export const snapshot: Operations = {
  'torvekMobileCustomer.CustomerData': {
    signedIn: 'ULDA',
    required: ['custNo', 'tqLoc'],
    answer(call) {
      // This call spells its keys differently, so they are renamed to what accountOf reads.
      // NATL_ACCT_NO isn't passed on, which means that only a single customer can be found here.
      const { custNo: CUSTOMER_NO, tqLoc: TQ_LOC } = call.params;
      return overview(call, accountOf(call, { CUSTOMER_NO, TQ_LOC }));
    },
  },
  'torvekMobileCustomer.CorpData': {
    signedIn: 'ULDA',
    required: ['NATL_ACCT_NO'],
    answer: (call) => overview(call, accountOf(call)),
  },
  'torvekMobileCustomer.aRDetailInfo': {
    signedIn: 'ULDA',
    required: accountKeys,
    answer: (call) => owed(accountOf(call)),
  },
  'torvekMobileCustomer.shipPerformanceDetail': {
    signedIn: 'ULDA',
    required: accountKeys,
    answer: (call) => shipping(accountOf(call).documents),
  },
  'torvekMobileCustomer.customerConsignedCommittedDetail': {
    signedIn: 'ULDA',
    required: accountKeys,
    answer: (call) => stock(accountOf(call).members),
  },
  'torvekMobileCustomer.agreementInfoDetail': {
    signedIn: 'ULDA',
    required: accountKeys,
    answer(call) {
      const { corporate } = accountOf(call);
      // A customer who belongs to no national account has no agreement to show and gets an empty
      // object.
      return corporate ? agreementOf(call.company, corporate) : {};
    },
  },
  'torvekMobileCustomer.vasDetailInfo': {
    signedIn: 'ULDA',
    required: accountKeys,
    answer(call) {
      // One answer serves both kinds of account. The customer's own branch comes first, then that
      // of the national account. The last argument of sums is set only for a national account as a
      // whole; for one customer it stays undefined. members[0] exists because accountOf refuses an
      // account without members.
      const { customer, corporate, members, documents } = accountOf(call);
      return {
        CA_CTL_NO: call.params.CA_CTL_NO ?? '',
        TQ_LOC: customer?.branch ?? corporate?.branch,
        CORP_ACCT_NO: corporate ? corporateNumber(corporate) : '',
        CUSTOMER_NO: customer?.number ?? '',
        ...sums(
          call.company,
          members,
          customer || !corporate ? undefined : ofCorporate(corporateNumber(corporate)),
        ),
        SALES: dollars(totalOf(documents, 'sales', thisYear()).amount),
        AGREEMENT_INFO: agreement(members[0]!),
      };
    },
  },
  'torvekMobileCustomer.corpCustomerContacts': {
    signedIn: 'ULDA',
    required: ['TQ_LOC', 'NATL_ACCT_NO'],
    // Without a CUSTOMER_NO in the call, the members were matched by the number of their national
    // account, so the first of them has one.
    answer: (call) => ({ corpCustContacts: teamOf(call.company, accountOf(call).corporate!) }),
  },
  'torvekMobileCustomer.customerProductSalesByGroup': {
    signedIn: 'ULDA',
    required: ['TQ_LOC', 'CUSTOMER_NO'],
    answer: (call) => page(call, groups(accountOf(call).documents)),
  },
};

/**
 * What the functions below work on. There is at least one member, and the documents are those of
 * all members together.
 */
interface Account {
  /** Absent for a national account, which has customers at many branches. */
  customer?: Customer;
  /**
   * Set for a national account, and for a single customer who belongs to one. Code that has found
   * no customer may therefore rely on it.
   */
  corporate?: CorporateAccount;
  members: readonly Customer[];
  documents: readonly Document[];
}

/**
 * Finds the members first, then their documents through their customer numbers. A customer has to
 * match by number and also lie at a branch that the coverage of the call takes in; a national
 * account takes all customers who carry its number. The keys default to the call's own parameters.
 */
function accountOf(
  call: Call,
  { TQ_LOC, CUSTOMER_NO, NATL_ACCT_NO }: Partial<Call['params']> = call.params,
): Account {
  const covers = CUSTOMER_NO ? coverage(call, TQ_LOC) : () => true;
  const members = call.company
    .get(customers)
    .filter(({ number, branch, corporate }) =>
      CUSTOMER_NO ? number === CUSTOMER_NO && covers(branch) : corporate?.number === NATL_ACCT_NO,
    );
  // With at least one member made sure of here, later code can use members[0] without a check.
  const [first] = members;
  if (!first) throw new Refusal(GENERAL_ERROR, 'The account does not exist.');
  // A set keeps the pass over the whole book to one quick lookup per document, however many
  // customers a national account has.
  const numbers = new Set(members.map(({ number }) => number));
  const documents = call.company.get(book).documents.filter(({ customerNo }) => numbers.has(customerNo));
  // The customer is set only when the call asked for one, even if a national account has just a
  // single member. The functions below tell the two kinds of account apart by that.
  return { ...(CUSTOMER_NO && { customer: first }), corporate: first.corporate, members, documents };
}

/**
 * Gathers the short form of the cards from the same functions that answer the detail calls, so
 * that both show the same figures.
 */
function overview(call: Call, account: Account) {
  const { company } = call;
  const { customer, corporate, members, documents } = account;
  const profile = customer ? localProfile(company, customer) : nationalProfile(corporate!);
  // Documents are matched as objects, not by number, so allOf has to hand its test the very
  // documents that the book holds.
  const known = new Set(documents);
  // Closed rows go before anything is counted, so both counts below are of open quotes and open
  // orders.
  const open = allOf(company, (each) => known.has(each)).filter(({ status }) => status !== 'CL');
  // Counts open rows of one kind. No period is applied here, although the field is called MTD_QTY.
  const count = (TYPE: string, wanted: string) => ({
    TYPE,
    MTD_QTY: open.filter(({ kind }) => kind === wanted).length,
  });
  const { COMMITTED, CONSIGNED } = stock(members);
  // Adds amounts that are in dollars already and rounds the sum to cents, since sums of fractions
  // drift: 0.1 + 0.2 gives 0.30000000000000004, which becomes 0.3.
  const worth = (rows: readonly { INVENTORY_VALUE: number }[]) =>
    Math.round(rows.reduce((sum, { INVENTORY_VALUE }) => sum + INVENTORY_VALUE, 0) * 100) / 100;
  return {
    profile,
    ...(!customer && { corpPrimaryAccountManager: managerOf(company, corporate!) }),
    receivableinfo: owed(account),
    shippingPerformance: shipping(documents),
    inventoryOverview: { COMMITTED: worth(COMMITTED), CONSIGNED: worth(CONSIGNED) },
    transactioninfo: { rows: [count('Quotes', 'Q'), count('Open Orders', 'O')] },
    ...(corporate && { agreementinfo: { CA_CTL_NO: corporate.agreement } }),
    vasData: { CA_CTL_NO: customer ? (commitmentOf(customer)?.control ?? '') : corporate!.agreement },
    isBookmarked: isBookmarked(call, profile),
  };
}

/** Whoever looks after nobody can't be reached either. */
function reachable(company: Company, user: string | undefined) {
  const found = company.get(employees).find(({ TQ_ACCOUNT }) => TQ_ACCOUNT === user);
  const missing = 'NOT AVAILABLE';
  // The user is tested by itself as well: an undefined one could otherwise match an employee who
  // has no TQ_ACCOUNT.
  if (!user || !found) return { ACCT_REP_PHONE: missing, TORVEK_REP_EMAIL: missing };
  return {
    ACCT_REP_PHONE: phone(random(`phone of ${user}`)),
    TORVEK_REP_EMAIL: found.EMP_EMAIL.toUpperCase(),
  };
}

function localProfile(company: Company, customer: Customer) {
  const { representative, phone: PHONE, billing } = customer;
  // The state is compared too, as cities in different states share names. A billing city that
  // isn't in the list leaves both coordinates null.
  const city = cities.find(({ name, state }) => name === billing.city && state === billing.state);
  return {
    ...localRow(company, customer),
    ACCT_REP_NAME: representative?.name ?? 'HOUSE ACCOUNT',
    ...reachable(company, representative?.user),
    PHONE,
    LATITUDE: city?.latitude ?? null,
    LONGITUDE: city?.longitude ?? null,
  };
}

/**
 * Carries the key NATL_ACCT_NO in place of a customer's number. overview also passes the profile
 * to isBookmarked, so its field names matter beyond the reply.
 */
const nationalProfile = ({ branch, number, agreement: PA_CA_CTL_NO, name }: CorporateAccount) => ({
  TQ_LOC: branch,
  NATL_ACCT_NO: number,
  PA_CA_CTL_NO,
  CUSTOMER_NAME: name.toUpperCase(),
});

/**
 * The name is drawn from a source keyed by the account number, so the overview and the team list
 * show the same person. Only a preferred account gets a way to reach them, that of the user CAM;
 * for others both fields read NOT AVAILABLE.
 */
const managerOf = (company: Company, { number, isPreferred }: CorporateAccount) => {
  const { given, family } = personName(random(`manager of ${number}`));
  return {
    CONTACT_NAME: `${given} ${family}`.toUpperCase(),
    ...(isPreferred ? reachable(company, 'CAM') : reachable(company, undefined)),
  };
};

/** Those who look after a national account, with what they are there for. */
function teamOf(company: Company, account: CorporateAccount) {
  // All rows draw from this one source in turn. Another draw, or a change in their order, shifts
  // the values of all that follow.
  const source = random(`team of ${account.number}`);
  const { CONTACT_NAME, TORVEK_REP_EMAIL } = managerOf(company, account);
  const staff = company.get(employees).filter(({ EMP_TQ_LOC }) => EMP_TQ_LOC === account.branch);
  // At most five people of the account's branch, in the order of the employee list. With the
  // manager in front, the team has one to six rows.
  const others = staff.slice(0, 5).map(({ EMP_DISPLAY_NAME, EMP_EMAIL }) => [EMP_DISPLAY_NAME, EMP_EMAIL]);
  // The manager comes first and is the only one marked P. Their address may be the text NOT
  // AVAILABLE; having no @, it is sent as an empty string.
  return [[CONTACT_NAME, TORVEK_REP_EMAIL], ...others].map(([name, email], index) => ({
    SEQUENCE_NO: String(index + 1),
    CONTACT_NAME: source.chance(0.05) ? '' : name,
    CONTACT_INTNET_ID: email!.includes('@') ? email : '',
    CONTACT_PHONE_NO: phone(source),
    PHONE: source.chance(0.3) ? phone(source) : '',
    PRI_SEC_CD: index ? source.pick(['S', 'S', '']) : 'P',
    CTL_NO: source.chance(0.7) ? account.agreement : '',
    JOB_TITLE: source.pick(['ACCOUNT MANAGER', 'BRANCH MANAGER', 'APPLICATION ENGINEER']),
    PROJECT_TITLE: source.pick(['', 'ENERGY SAVINGS']),
  }));
}

/** In dollars; the balance is the sum of the ages. */
function owed({ members, documents }: Account) {
  // Keyed by the first member, so a national account and its first customer draw from the same
  // source.
  const source = random(`credit of ${members[0]!.number}`);
  // Six amounts in cents, from what isn't due yet to what is more than 120 days late. They stay in
  // cents until the reply, so that the sums are exact.
  const ages = receivables(documents, dayOf(new Date()));
  const sum = (parts: readonly number[]) => parts.reduce((all, each) => all + each, 0);
  const balance = sum(ages);
  // One and a half percent of what is more than 60 days late, which are the ages from the fourth
  // on. If these come to 100,000 cents, the charge is 1,500 cents, or 15 dollars.
  const charge = Math.round(0.015 * sum(ages.slice(3)));
  // An account that owes nothing has no unallocated cash either. Otherwise it lowers the total
  // due: a balance of 200,000 cents with a charge of 1,500 and 30,000 unallocated leaves 171,500,
  // or 1,715 dollars.
  const unallocated = balance && source.chance(0.3) ? source.int(1_000, 90_000) : 0;
  const [current, upTo30, upTo60, upTo90, upTo120, older] = ages.map(dollars);
  return {
    ACCOUNT_STATUS_CURRENT: current,
    ACCOUNT_STATUS_1_30: upTo30,
    ACCOUNT_STATUS_31_60: upTo60,
    ACCOUNT_STATUS_61_90: upTo90,
    ACCOUNT_STATUS_91_120: upTo120,
    ACCOUNT_STATUS_OVER_120: older,
    ACCOUNT_STATUS_CR_LIMIT: source.pick([0, 5_000, 25_000, 100_000, 500_000]),
    ACCOUNT_STATUS_ACCOUNT_BALANCE: dollars(balance),
    ACCOUNT_STATUS_UNALC_CASH: dollars(unallocated),
    ACCOUNT_STATUS_SRVCE_CHRG_OWED: dollars(charge),
    ACCOUNT_STATUS_BEYOND_TERMS: dollars(balance - ages[0]!),
    ACCOUNT_STATUS_TOTAL_DUE: dollars(balance + charge - unallocated),
    ACCOUNT_STATUS_TERMS: 'NET 30',
  };
}

/** Without a line there is nothing to be in time with. */
function shipping(documents: readonly Document[]) {
  const month = thisMonth();
  // Builds the same four figures for a period, with the span at the end of each name, so that the
  // month and the year can't be mixed up in the reply.
  const figures = (period: Period, span: string) => {
    const { lines, inTime, complete } = shippedLines(documents, period);
    // A percentage with two decimals: 2 of 3 lines give 20,000 / 3, rounded to 6,667, and so
    // 66.67. Without lines it is 0 instead of a division by zero.
    const share = (part: number) => (lines ? Math.round((10_000 * part) / lines) / 100 : 0);
    return {
      [`LINES_SHIPPED_${span}`]: lines,
      [`ON_TIME_${span}`]: share(inTime),
      [`PAST_DUE_${span}`]: share(lines - inTime),
      [`LINES_SHIPPED_COMPLETE_PCT_${span}`]: share(complete),
    };
  };
  const MAX_MONTH = dateOf(month.to).toLocaleDateString('en', { month: 'long' });
  return { MTD: { ...figures(month, 'MTD'), MAX_MONTH }, YTD: figures(thisYear(), 'YTD') };
}

/** What lies at the customer's and isn't paid yet, and what is kept for them here; most have neither. */
function stock(members: readonly Customer[]) {
  const rowsOf = (kind: string) =>
    members.flatMap(({ number }) => {
      // Each customer and kind has a source of its own. A customer's rows are therefore the same
      // whether they are asked for alone or within a national account.
      const source = random(`${kind} ${number}`);
      // Customers up to this number have rows for certain, others with a chance of one in five.
      // The numbers are compared as text, which agrees with their numeric order only while they
      // have the same length.
      if (!source.chance(number <= '10000200' ? 1 : 0.2)) return [];
      return Array.from({ length: source.int(1, 3) }, () => {
        // In cents. The two parts below are shares of it, at most 20 and 10 percent: with
        // 1,000,000 cents and a draw of 0.5 each, they are 1,000 and 500 dollars.
        const value = source.int(20_000, 4_000_000);
        return {
          INVENTORY_VALUE: dollars(value),
          INVENTORY_QTY: source.int(4, 900),
          TURNS: source.int(20, 900) / 100,
          EX_INV_VALUE: dollars(Math.round(value * 0.2 * source.next())),
          NM_INV_VALUE: dollars(Math.round(value * 0.1 * source.next())),
        };
      });
    });
  return { COMMITTED: rowsOf('committed'), CONSIGNED: rowsOf('consigned') };
}

/**
 * Groups that are shown with VIEW_TYPE C; all others get I. The names have to equal the first step
 * of a product line's path letter for letter, or the group falls among the others.
 */
const core = [
  'Bearings',
  'Belts & Sheaves',
  'Chain & Sprockets',
  'Couplings',
  'Electric Motors',
  'Gears & Drives',
];

/** This year's sales, as the sales card has them, beside the same days of the year before. */
function groups(documents: readonly Document[]) {
  const period = thisYear();
  // Sales are grouped by the top level of the product's taxonomy path. Lines without a product are
  // summed under Other.
  const keyOf = (_document: Document, { product }: Document['lines'][number]) =>
    product?.line.path[0] ?? 'Other';
  const now = totals(documents, 'sales', period, keyOf);
  const before = totals(documents, 'sales', yearBefore(period), keyOf);
  // Takes the groups of both years, so one that sold only last year still appears, with sales of 0
  // now. This year's groups come first.
  return [...new Set([...now.keys(), ...before.keys()])].map((name) => {
    // A group that the taxonomy doesn't know, as may be the case with Other, keeps its row with an
    // empty id.
    const category = String(findCategory(name)?.id ?? '');
    return {
      DESCRIPTION: name,
      SHORT_DESC: name,
      EXT_PROD_TYPE: category,
      TAXONOMY_ID: category,
      VIEW_TYPE: core.includes(name) ? 'C' : 'I',
      SALES: dollars(now.get(name)?.amount ?? 0),
      SALES_PREV: dollars(before.get(name)?.amount ?? 0),
    };
  });
}
