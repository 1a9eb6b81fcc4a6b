/*
 * Answers searches for customers, national accounts, employees and suppliers, looks up tax
 * districts and keeps the bookmarks of whoever asks. Customers and accounts are turned into rows
 * first, and the bookmark flag is added to these before paging. The key of a bookmark is made from
 * a row's own fields, so localRow, corporateRow and the rows given to changeBookmark have to name
 * an account by matching values. profileOf starts from localRow and replaces part of it.
 */
import { bookmarkKey, bookmarksOf, type Marked } from '../company/bookmarks.ts';
import { yearlySales } from '../company/book/yearly-sales.ts';
import type { Company } from '../company/company.ts';
import {
  type CorporateAccount,
  corporateAccounts,
  corporateNumber,
  type Customer,
  customers as allCustomers,
  findCustomer,
} from '../company/customers.ts';
import { employees } from '../company/employees.ts';
import { upTo } from '../company/organisation.ts';
import { caProvinces, cities, usStates } from '../company/places.ts';
import { orderRules } from '../company/order-rules.ts';
import { random } from '../company/random.ts';
import { suppliers } from '../company/suppliers.ts';
import {
  type Call,
  contains,
  existing,
  GENERAL_ERROR,
  type Operations,
  page,
  Refusal,
} from '../operation.ts';
import { geoCode, locationOf } from './user-data.ts';
import { coverage } from './staff.ts';

/** Finding customers, and the others whom forms ask for. */
export const customers: Operations = {
  'TorvekMobileCustomer.Search': {
    signedIn: 'ULDA',
    required: ['query'],
    answer(call) {
      const covers = coverage(call);
      const found = call.company
        .get(allCustomers)
        .filter(
          (each) => covers(each.branch) && namesOf(each).some((text) => contains(text, call.params.query)),
        );
      return page(
        call,
        withBookmarks(
          call,
          found.map((each) => localRow(call.company, each)),
        ),
      );
    },
  },
  'TorvekMobileCustomer.CorporateCustomerSearch': {
    signedIn: 'ULDA',
    required: ['STARTS_WITH'],
    answer(call) {
      // Name and start are both lower-cased, so case doesn't matter. An empty start matches each
      // account, since any string starts with the empty one.
      const start = (call.params.STARTS_WITH ?? '').toLowerCase();
      const found = call.company
        .get(corporateAccounts)
        .filter(({ name, number }) => name.toLowerCase().startsWith(start) || number.startsWith(start))
        .map((account) => corporateRow(call.company, account));
      const { rows, rows_count } = page(call, withBookmarks(call, found));
      return { rows, rows_count, total_rows: rows_count };
    },
  },
  'TorvekMobileCustomer.BookmarkedCustomers': {
    signedIn: 'ULDA',
    answer(call) {
      // Coverage isn't asked here, so a bookmarked customer is listed even where Search would pass
      // over its branch.
      const all = call.company.get(allCustomers).map((each) => localRow(call.company, each));
      return page(call, bookmarkedOf(call, all));
    },
  },
  'TorvekMobileCustomer.BookmarkedNatlAccts': {
    signedIn: 'ULDA',
    answer(call) {
      const all = call.company.get(corporateAccounts).map((account) => corporateRow(call.company, account));
      return page(call, bookmarkedOf(call, all));
    },
  },
  'Customer.UpdateBookmarkedCustomer': {
    signedIn: 'ULDA',
    required: ['customerNo', 'tqLoc', 'action'],
    answer(call) {
      const { tqLoc: TQ_LOC = '', customerNo: CUSTOMER_NO = '' } = call.params;
      // Customers are added with 'new' and national accounts with 'add', while 'remove' serves
      // both. Each caller therefore hands its own word to changeBookmark.
      changeBookmark(call, { TQ_LOC, CUSTOMER_NO, NATL_ACCT_NO: '' }, 'new');
    },
  },
  'Customer.UpdateBookmarkedNatlAcct': {
    signedIn: 'ULDA',
    required: ['natlAcctNo', 'corpLoc', 'action'],
    answer(call) {
      const { corpLoc: TQ_LOC = '', natlAcctNo: NATL_ACCT_NO = '' } = call.params;
      changeBookmark(call, { TQ_LOC, NATL_ACCT_NO }, 'add');
    },
  },
  'Customer.Customer': {
    signedIn: 'ULDA',
    required: ['customerInfo'],
    answer(call) {
      const { tqLoc, customerNo } = call.json<Record<string, string>>('customerInfo') ?? {};
      const customer = existing(findCustomer(call.company, tqLoc, customerNo), 'customer');
      // The bookmark is looked up by the row of localRow and not by the profile, so the key comes
      // from the same fields as in the lists.
      return {
        profile: profileOf(call.company, customer),
        orderEdits: orderRules(customer),
        bookmarked: isBookmarked(call, localRow(call.company, customer)),
      };
    },
  },
  'FastFind.Employees': {
    signedIn: true,
    required: ['QUERY'],
    answer(call) {
      // A filter works only if it is asked for. HAS_VALID_ULDA_USER takes 'true' or 'Y'; with 'N'
      // or 'false' employees without an account are not singled out but listed along with the
      // others.
      const { QUERY, FILTER_BY_LOC, HAS_VALID_ULDA_USER } = call.params;
      const found = call.company
        .get(employees)
        .filter(
          (each) =>
            [each.EMP_DISPLAY_NAME, each.EMPLOYEE_ID].some((text) => contains(text, QUERY)) &&
            (!FILTER_BY_LOC || each.EMP_TQ_LOC === FILTER_BY_LOC) &&
            (!['true', 'Y'].includes(HAS_VALID_ULDA_USER ?? '') || each.TQ_ACCOUNT !== ''),
        );
      return page(call, found);
    },
  },
  'SupplierSearch.FastFind': {
    signedIn: 'ULDA',
    answer(call) {
      // The query may be missing and is then empty. ACTIVE narrows the list with 'Y' alone; any
      // other value lets inactive suppliers through.
      const { query = '', ACTIVE } = call.params;
      const found = call.company
        .get(suppliers)
        .filter(
          (each) =>
            (ACTIVE !== 'Y' || each.SupplierActive === 'Y') &&
            [each.SupplierName, each.SupplierNo].some((text) => contains(text, query)),
        );
      return page(call, found);
    },
  },
  'lists.geoCodesByCityState': {
    token: true,
    required: ['addr', 'state', 'city', 'zip'],
    answer: ({ params }) => ({ success: true, taidArray: taxDistricts(params) }),
  },
};

/** By what customers are found: numbers also behind their location, and by that of their national account. */
const namesOf = ({ name, branch, number, corporate }: Customer) => [
  name,
  branch + number,
  corporate ? corporateNumber(corporate) : '',
];

/** Those of whoever asks. */
const marksOf = ({ company, session }: Call) => bookmarksOf(company, session.user?.name);

export const isBookmarked = (call: Call, row: Marked) => marksOf(call).has(bookmarkKey(row));

/**
 * Each row is copied, so the flag, which depends on who asks, never sticks to the row handed in.
 */
const withBookmarks = <Row extends Marked>(call: Call, rows: Row[]) =>
  rows.map((row) => ({ ...row, IS_BOOKMARKED: isBookmarked(call, row) ? 'Y' : 'N' }));

const bookmarkedOf = <Row extends Marked>(call: Call, rows: Row[]) =>
  withBookmarks(call, rows).filter(({ IS_BOOKMARKED }) => IS_BOOKMARKED === 'Y');

/**
 * Relies on marksOf handing over the kept bookmarks themselves, as a change to a copy would be
 * lost. An action that is neither the adding word nor 'remove' is refused before anything changes.
 */
function changeBookmark(call: Call, row: Marked, adding: string) {
  const { action } = call.params;
  if (action === adding) marksOf(call).add(bookmarkKey(row));
  else if (action === 'remove') marksOf(call).delete(bookmarkKey(row));
  else throw new Refusal(GENERAL_ERROR, `Unknown action ${action}.`);
}

/**
 * TQ_LOC is the corporation above the account's branch, PA_TQ_LOC the branch itself.
 * UpdateBookmarkedNatlAcct gets the former as corpLoc, so the two must agree for a bookmark to be
 * found again.
 */
function corporateRow(company: Company, account: CorporateAccount) {
  return {
    NATL_ACCT_NO: account.number,
    TQ_LOC: upTo('CORP', locationOf(company, account.branch)!)?.id ?? '',
    CUSTOMER_NAME: account.name.toUpperCase(),
    PA_CA_CTL_NO: account.agreement,
    PA_TQ_LOC: account.branch,
    PREFERRED: account.isPreferred ? 'Y' : 'N',
    VIEW_PROFILE: 'Y',
    VIEW_COST_COMMIT: 'Y',
    SALES_YTD: corporateSales(company, account.number),
  };
}

export function localRow(company: Company, customer: Customer) {
  const { billing, contacts, representative, corporate } = customer;
  // The first contact stands for the account. Without one the phone is the customer's own, and
  // name and mail address stay empty.
  const [contact] = contacts;
  // What the company holds under yearlySales is a function, called here with the customer's
  // number.
  const { thisYear, lastYear } = company.get(yearlySales)(customer.number);
  return {
    CUSTOMER_NO: customer.number,
    TQ_LOC: customer.branch,
    CUSTOMER_NAME: customer.name.toUpperCase(),
    SHORT_NAME: customer.name.toUpperCase().slice(0, 15),
    NATL_ACCT_NO: corporate?.number ?? '',
    ACTIVE: customer.isActive ? 'Y' : 'N',
    ACCT_REP: representative?.name ?? '',
    ADDR_LINE_1: billing.line1,
    ADDR_LINE_2: billing.line2,
    ADDR_LINE_3: '',
    CITY: billing.city.toUpperCase(),
    STATE: billing.state,
    ZIP: billing.postal,
    CONTACT_NAME: contact?.name ?? '',
    CONTACT_PHONE_1: contact?.phone ?? customer.phone,
    CONTACT_INTNET_ID: contact?.email ?? '',
    CREDIT_CARD_ONLY: customer.creditCardOnly ? 'Y' : 'N',
    SALES_YTD: thisYear,
    SALES_PREV_YTD: lastYear,
    ROW_TYPE: 'C',
  };
}

/** The account as order entry knows it. */
function profileOf(company: Company, customer: Customer) {
  const { shipping, representative, corporate } = customer;
  const country = upTo('CORP', locationOf(company, customer.branch)!)?.id ?? '';
  // The spread has to come first, since later fields win: CREDIT_CARD_ONLY turns from 'Y' or 'N'
  // into a boolean, and the address from the billing into the shipping one. ADDR_LINE_3 and the
  // sales stay as localRow made them. BILL_TO_NO keeps six digits and ends in 00, so 00123405 is
  // billed to 00123400.
  return {
    ...localRow(company, customer),
    ACTIVE_CUSTOMER: customer.isActive,
    CREDIT_CARD_ONLY: customer.creditCardOnly,
    BILL_TO_NO: `${customer.number.slice(0, 6)}00`,
    CORP_TQLOC: corporate ? country : '',
    CUST_TELEPHONE: customer.phone,
    ADDR_LINE_1: shipping.line1,
    ADDR_LINE_2: shipping.line2,
    CITY: shipping.city.toUpperCase(),
    STATE: shipping.state,
    ZIP: shipping.postal,
    COUNTRY_CD: shipping.country,
    ACCT_REP_NAME: representative?.name.toUpperCase() ?? '',
    EDI_855_POAK_S: corporate ? 'Y' : 'N',
    SHIP_CHARGES_CD: 'PP',
    SHIP_METHOD_CD: 'GR',
    CARRIER_CD: 'PARG',
  };
}

function corporateSales(company: Company, number: string): number {
  const members = company.get(allCustomers).filter(({ corporate }) => corporate?.number === number);
  const salesOf = company.get(yearlySales);
  // Rounded once, after adding up: 0.1 and 0.2 sum to 0.30000000000000004, which times 100,
  // rounded and divided again is 0.3. An account without members gives 0.
  return Math.round(members.reduce((sum, each) => sum + salesOf(each.number).thisYear, 0) * 100) / 100;
}

/** What the tax service would offer for an address: nothing for a city it doesn't know. */
function taxDistricts({ city = '', state = '', zip = '', addr = '' }: Call['params']) {
  // Blanks around the city and the case of both city and state don't matter, but the name must be
  // whole: a part of it finds nothing.
  const wanted = city.trim().toLowerCase();
  const found = cities.find(
    (each) => each.name.toLowerCase() === wanted && each.state === state.toUpperCase(),
  );
  if (!found) return [];
  // The draws come from a source made from address and zip code. They depend on their order, so
  // another draw put in between would change the numbers that follow.
  const source = random(addr + zip);
  const stateName =
    [...usStates, ...caProvinces].find(({ code }) => code === found.state)?.name ?? found.state;
  // The empty name comes first and is never cut off, so a known city gives at least the county
  // without a special district. That first row has a confidence of 100, as its index 0 cancels the
  // draw; at index 2 a draw of 20 gives 100 - 40 = 60.
  return ['', 'Transit District', 'Improvement District No. 4']
    .slice(0, source.int(1, 3))
    .map((district, index) => ({
      COUNTY: found.county.toUpperCase(),
      DISTRICT: district.toUpperCase(),
      CITY: found.name.toUpperCase(),
      STATE: stateName.toUpperCase(),
      GEOCODE: geoCode({ state: found.state, county: found.county + district }),
      TAID: `${found.state}${source.int(10_000, 99_999)}`,
      CONFIDENCE: 100 - index * source.int(7, 30),
      CLEANSED_ADDRESS: addr.toUpperCase(),
      CLEANSED_CITY: found.name.toUpperCase(),
      CLEANSED_STATE: found.state,
      CLEANSED_POSTAL_CODE: zip,
    }));
}
