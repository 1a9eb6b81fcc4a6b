/*
 * Builds the records sent to the application for two kinds of user. For staff, a location is
 * tested against the user's home, served and visited locations, and the result decides both the
 * rights listed and which parts of the organisation tree appear. For customers, one chosen
 * customer supplies names, branch, balances and order counts, while the customer list covers all
 * that the user may buy for. Everything is read from stores fetched through `company.get`, and
 * nothing here writes to them.
 */
import { book } from '../company/book/book.ts';
import { dayOf } from '../company/book/days.ts';
import { transactionsOf } from '../company/book/transactions.ts';
import type { Company } from '../company/company.ts';
import { type Customer, customers, VIRTUAL_BRANCH } from '../company/customers.ts';
import { employees } from '../company/employees.ts';
import type { Place } from '../company/names.ts';
import { isWithin, type Location, organisation, upTo } from '../company/organisation.ts';
import { countries } from '../company/places.ts';
import { random } from '../company/random.ts';
import { type CustomerUser, type StaffUser, type User, users } from '../company/users.ts';

/** What the application is told about the person who has signed in. */

export function locationOf(company: Company, id = ''): Location | undefined {
  return company.get(organisation).locations.get(id);
}

/** `rollup`: the user works for it; `realm`: the user may look at it. */
export function accessTo(company: Company, user: StaffUser, location: Location) {
  // An id that names no location covers nothing, so a stale entry in the user's lists gives no
  // access instead of an error.
  const covers = (id: string) => {
    const top = locationOf(company, id);
    return top !== undefined && isWithin(location, top);
  };
  const { home, serves = [], visits = [] } = user;
  return { rollup: [home, ...serves].some(covers), realm: visits.some(covers) };
}

/** The rights that count at a location: elsewhere than at home nothing can be changed. */
export function rightsAt(company: Company, user: StaffUser, location: Location): readonly string[] {
  if (accessTo(company, user, location).rollup) return user.rights;
  // Applies to visited and to unrelated locations alike. The pattern is tied to the end of the
  // code: `X_UPD` is dropped, while `X_UPD_Y` or `v_SALES_COMPARISON` stays.
  return user.rights.filter((code) => !/_(UPD|ADD|MTC|APR)$/.test(code));
}

/**
 * The tree starts at the top of the organisation, not at `location`, so it stays the same
 * whichever location the user is looking at.
 */
export function staffData(company: Company, user: StaffUser, location: Location) {
  return {
    ...locationData(company, user, location),
    active: true,
    prospectsUser: 'Y',
    team: location.role === 'TEAM',
    rolluptree: tree(company, user, company.get(organisation).top),
  };
}

/** The part that a change of the location changes too. */
export function locationData(company: Company, user: StaffUser, location: Location) {
  // A user without an employee record is still served: email and employee number then become empty
  // texts.
  const employee = company.get(employees).find((each) => each.TQ_ACCOUNT === user.name);
  // A right that the user lacks gets no entry at all, rather than an 'N'.
  const codes = rightsAt(company, user, location).map((code) => [code, 'Y'] as const);
  // Needed for USER_ROLE alone, which stays with the user's home while PERCEIVED_ROLE follows the
  // location looked at.
  const home = locationOf(company, user.home);
  // Absent attributes are sent as the text 'null', absent contact details as an empty text.
  // VIEW_COMMISSION is taken from the user's full rights, not from those narrowed to the location.
  return {
    attribute: {
      ROZODAVA_VEZUZU: {
        USER_ROLE: home?.role ?? 'null',
        PERCEIVED_ROLE: `${location.role} `,
        TEAM_TYPE: location.teamType ?? 'null',
        CORP_TQ_LOC: upTo('CORP', location)?.id ?? 'null',
        DIVISION_TQ_LOC: upTo('DIV', location)?.id ?? 'null',
        REGION_TQ_LOC: upTo('REG', location)?.id ?? 'null',
        BRANCH_CODE: location.branch?.id ?? 'null',
        BRANCH_NAME: location.branch ? `${location.name.toUpperCase()}   ` : 'null',
        TEAM_ID: location.role === 'TEAM' ? location.id : 'null',
        TEAM_ROLLUP: location.role === 'TEAM' ? location.name.toUpperCase() : 'null',
      },
    },
    accessControl: { USERID: user.name, ...Object.fromEntries(codes) },
    commissionSecurity: { VIEW_COMMISSION: user.rights.includes('v_SALES_COMPARISON') ? 'Y' : 'N' },
    contactInfo: {
      name: `${user.given} ${user.family}`,
      displayname: `${user.given} ${user.family}`,
      givenname: `${user.given} `,
      sn: user.family,
      email: employee?.EMP_EMAIL ?? '',
      employeenumber: employee?.EMPLOYEE_ID ?? '',
      telephonenumber: location.branch?.phone ?? '',
    },
    userRealm: { REALM: (user.visits ?? []).join(',') },
  };
}

interface Node {
  id: string;
  items: Node[];
  /**
   * Lets a node carry its many display fields while `id` and `items` keep their exact types.
   */
  [name: string]: unknown;
}

/** What the user can reach, with the way there from the top. */
function tree(company: Company, user: StaffUser, location: Location): Node[] {
  const { rollup, realm } = accessTo(company, user, location);
  // Children come first, because whether this location is shown depends on what is left of them.
  const items = location.children.flatMap((child) => tree(company, user, child));
  // A location without access stays if something below it is reachable. For a user whose home is
  // one branch, the region above it is kept with both access flags false, and its other branches
  // return an empty list, which `flatMap` makes disappear.
  if (!rollup && !realm && !items.length) return [];
  return [
    {
      id: location.id,
      tq_loc: location.id,
      SHORT_NAME: location.name.toUpperCase(),
      PERCEIVED_USER_ROLE: location.role,
      hasRollupAccess: rollup,
      hasRealmAccess: realm,
      hasVisibility: true,
      leaf: !items.length,
      LOC_TYPE: location.role === 'BRCH' ? 'B' : 'R',
      OPEN_CLOSED: 'O',
      REPORT_MGR: location.branch?.manager?.name ?? '',
      SHOP_ONLY: 'N',
      ...(location.role === 'TEAM' && { team_id: location.id, team_type: location.teamType }),
      items,
    },
  ];
}

/**
 * The result follows the order of the user's own numbers. A number without a customer is skipped,
 * since the empty list in its place is flattened away.
 */
export function customersOf(company: Company, user: CustomerUser): Customer[] {
  const all = company.get(customers);
  return user.customers.flatMap((number) => all.find((each) => each.number === number) ?? []);
}

/** The user as buyer for one of the user's customers, or for none as long as there is no branch. */
export function customerData(company: Company, user: CustomerUser, customer?: Customer) {
  // Undefined without a customer, and also when the customer's location is unknown or has no
  // branch; `branchInfo` is then empty.
  const branch = customer && locationOf(company, customer.branch)?.branch;
  // Whole cents keep the remainders below exact: 19.99 * 100 is slightly less than 1999 in
  // floating point. An amount of 1234.56 becomes 123456 cents, giving a current balance of 1234.56
  // (below 75,000) and a past due balance of 123456 % 90000 = 33456 cents, or 334.56 (below 900).
  const owed = Math.round((customer?.owed ?? 0) * 100);
  // The flags are spread first, so a flag that shares its name with a later field cannot replace
  // it. `pendingApprovalCount` concerns the orders of this customer, `needingApprovalCount` those
  // of the people this user approves for, and the latter is sent as text.
  return {
    ...Object.fromEntries(user.flags.map((flag) => [flag, 'Y'])),
    userID: user.name.toUpperCase(),
    userName: user.name.toUpperCase(),
    name: user.contact,
    email: user.name,
    customerName: customer?.name ?? '',
    customerNum: customer?.number ?? '',
    customerType: customer ? 'C' : 'V',
    natlAcctNo: customer?.corporate ? 'Y' : 'N',
    tqCorpLoc: 'US00',
    corpCd: '1',
    branchNum: customer?.branch ?? VIRTUAL_BRANCH,
    branchInfo: branch
      ? [
          branch.address.line1,
          branch.address.line2,
          '',
          branch.address.city,
          branch.address.state,
          `${branch.address.postal} `,
          branch.address.country,
          branch.phone,
          branch.fax,
          branch.manager?.name ?? '',
          branch.email,
        ]
      : [],
    customerList: customersOf(company, user).map(({ branch: loc, number, name, billing }) => [
      loc,
      number,
      name,
      billing.line1,
      `${billing.city}, ${billing.state}`,
    ]),
    customerFullInfo: customer
      ? fullInfo(user, customer)
      : {
          contactName: user.contact,
          email: user.name,
          contactPhone: user.phone ?? '',
          contactPhoneExt: user.extension ?? '',
          companyName: user.company ?? '',
        },
    currentBalance: (owed % 7_500_000) / 100,
    pastDueBalance: (owed % 90_000) / 100,
    ...orderCounts(company, user, customer),
    pendingApprovalCount: ordersOf(company, user, customer?.number).filter(
      ({ approval }) => approval === 'PE',
    ).length,
    needingApprovalCount: `${waitingFor(company, user).length}`,
    submitterRules: user.approver ? [{ approver: user.approver }] : [],
    approverRules: submittersOf(user).map(({ contact }) => ({ submitter: contact })),
  };
}

/** Those whose orders the user has to approve. */
const submittersOf = ({ contact }: CustomerUser) =>
  users.filter((each): each is CustomerUser => each.type === 'TQCOM' && each.approver === contact);

/**
 * Goes from submitters to their customers to the orders of those, and keeps what has the approval
 * state 'PE'. A user who approves for nobody gets an empty list, hence a count of "0".
 */
const waitingFor = (company: Company, user: CustomerUser) =>
  submittersOf(user)
    .flatMap((each) => each.customers.flatMap((number) => ordersOf(company, each, number)))
    .filter(({ approval }) => approval === 'PE');

/** The orders of a customer, or of somebody who has no account yet. */
export const ordersOf = (company: Company, { name }: User, customer = '') =>
  company
    .get(book)
    .documents.filter(({ customerNo, buyer }) => (customer ? customerNo === customer : buyer === name));

/** As many as the customer finds when searching for them. */
function orderCounts(company: Company, user: CustomerUser, customer?: Customer) {
  // Taken once, so that all documents are judged by the same day.
  const today = dayOf(new Date());
  // The first transaction stands for the document. A document that has none yields undefined,
  // which is counted as unfinished below.
  const states = ordersOf(company, user, customer?.number).map(
    (document) => transactionsOf(document, today)[0],
  );
  // The optional chaining also guards `each.status`: for an undefined entry the comparison of
  // kinds already fails.
  const open = (kind: string) => states.filter((each) => each?.kind === kind && each.status !== 'CL').length;
  return {
    openOrderCount: open('O'),
    openQuoteCount: open('Q'),
    unfinishedOrderCount: states.filter((each) => !each).length,
  };
}

/**
 * `email` is the name the user signs in with, while the customer's own address goes to
 * `billingEmail`.
 */
function fullInfo(user: CustomerUser, customer: Customer) {
  return {
    contactName: user.contact,
    contactPhone: customer.phone,
    email: user.name,
    companyName: customer.name,
    ...placeInfo('shipping', customer, customer.shipping),
    ...placeInfo('billing', customer, customer.billing),
    billingEmail: customer.email,
  };
}

/**
 * Phone and fax belong to the customer, so they are the same for both kinds; the rest comes from
 * the place. A country code that is not in the list gives an empty name.
 */
function placeInfo(kind: 'shipping' | 'billing', customer: Customer, at: Place): Record<string, string> {
  const members = {
    Addr1: at.line1,
    Addr2: at.line2,
    Addr3: '',
    City: at.city,
    State: at.state,
    PostalCode: at.postal,
    ZipPlusFour: at.plusFour,
    Country: countries.find(({ code }) => code === at.country)?.name.toUpperCase() ?? '',
    County: at.county.toUpperCase(),
    GeoCode: geoCode(at),
    Phone: customer.phone,
    PhoneExt: '',
    Fax: customer.fax,
  };
  // The prefix keeps the two sets apart once they are spread into one object: `Addr1` becomes
  // `shippingAddr1` or `billingAddr1`.
  return Object.fromEntries(Object.entries(members).map(([name, value]) => [kind + name, value]));
}

/** The number of a tax district, the same for the same county. */
export function geoCode({ state, county }: Pick<Place, 'state' | 'county'>): string {
  // The state is part of the key, so that counties of the same name in two states do not share it.
  // Both bounds have seven digits.
  return String(random(state + county).int(1_000_000, 9_999_999));
}
