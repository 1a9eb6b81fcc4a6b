/*
 * Answers the requests by which stock is counted: it lists the groups to count, hands out the
 * lines of one, takes the figures back and makes new groups. Handlers that work on one existing
 * group reach it through findGroup, which searches just what groupsFor yields for the caller, so
 * lookup and visibility are one step. openGroup adds that the count must not be completed yet.
 * Figures, new lines and completion are written onto the group itself, and complete is the one
 * place that ends a count.
 */
import { activities } from '../company/activities.ts';
import { book } from '../company/book/book.ts';
import { dayOf } from '../company/book/days.ts';
import type { Company } from '../company/company.ts';
import { type CountGroup, countGroups, makeGroup, plansOf, stamp } from '../company/counts.ts';
import { customers, findCustomer } from '../company/customers.ts';
import { mail } from '../company/mail.ts';
import { organisation, upTo } from '../company/organisation.ts';
import { findProduct, products } from '../company/products/catalogue.ts';
import { customerPrice } from '../company/products/price.ts';
import { tqNumber } from '../company/products/search.ts';
import {
  type Call,
  existing,
  GENERAL_ERROR,
  INSUFFICIENT_ACCESS,
  type Operations,
  page,
  Refusal,
} from '../operation.ts';
import { coverage } from './staff.ts';

const RIGHTS = ['CT_INQ', 'CT_UPD', 'allowQUARN'];

/** What people count, download and send back. */
export const counts: Operations = {
  'TorvekMobileInventory.InventoryCountGroups': {
    rights: RIGHTS,
    answer(call) {
      // When plansOf yields nothing the plan filter is off; likewise a missing or empty
      // COUNT_COMPLETED lets open and completed groups through.
      const plans = plansOf(call.json<string[]>('countTypes') ?? []);
      const { COUNT_COMPLETED } = call.params;
      const found = groupsFor(call, call.params.tqLoc).filter(
        ({ row }) =>
          (!plans.length || plans.includes(String(row.PLAN_TYPE))) &&
          (!COUNT_COMPLETED || row.COUNT_COMPLETED === COUNT_COMPLETED),
      );
      return page(
        call,
        found.map(({ row }) => row),
      );
    },
  },
  'TorvekMobileInventory.mobileInventoryCountItems': {
    rights: RIGHTS,
    required: ['tqLoc', 'groupId', 'planId', 'storeroomNo'],
    answer: (call) => contentOf(openGroup(call)),
  },
  'TorvekMobileInventory.UpdateMobileGroupItemsArray': {
    rights: RIGHTS,
    required: ['tqLoc', 'storeroomNo', 'groupId', 'planId', 'itemsArray', 'userId'],
    answer: takeCount,
  },
  'TorvekMobileInventory.QuarnCountGroupPassThrough': {
    rights: RIGHTS,
    required: ['programId', 'location', 'storeroom', 'groupId', 'customerNo', 'emailTo'],
    answer(call) {
      const { programId, location, storeroom, groupId, emailTo = '', emailBody = '' } = call.params;
      // The request has its own words for the key: location is the tqLoc and programId the planId.
      // As findGroup is used and not openGroup, a completed count is accepted here too and its
      // mail still goes out.
      const group = findGroup(call, { tqLoc: location, groupId, planId: programId, storeroomNo: storeroom });
      if (call.params.closeCountGroup === 'Y') complete(group, call);
      call.company.get(mail).push({ to: emailTo, subject: `Count ${group.row.NAME}`, text: emailBody });
    },
  },
  'TorvekMobileInventory.ValidateSingleManualItem': {
    rights: RIGHTS,
    required: ['tqLoc'],
    answer({ params }) {
      if (!isKnown(params.mfrCtlNo, params.groupSerialNo, params.itemNo))
        return { success: false, error: 'The item is not in the catalogue.' };
      return { success: true };
    },
  },
  'TorvekMobileInventory.QuarnCustomers': {
    rights: ['CT_INQ', 'CT_UPD'],
    required: ['tqLoc'],
    answer: (call) => ({ quarn_customers: page(call, quarnCustomers(call)) }),
  },
  'CountPlan.PossibleQUARNGroups': {
    rights: ['CT_INQ', 'CT_UPD'],
    required: ['countPlanLocation', 'countPlanCustNo'],
    answer(call) {
      const { countPlanLocation = '', countPlanCustNo = '' } = call.params;
      // Every third customer has one profile only.
      const isSmall = Number(countPlanCustNo.slice(0, 6)) % 3 === 0;
      // Slicing up to undefined keeps the whole list. For customer 00123400 the first six digits
      // give 1234, which leaves 1 when divided by 3, so all profiles are offered; 00123300 gives
      // 1233, which leaves 0, so just the first is.
      const rows = PROFILES.slice(0, isSmall ? 1 : undefined).map((profile) => ({
        ...profile,
        CONSIGN: 'N',
        CUSTOMER_NUMBER: countPlanCustNo,
        TQ_LOC: countPlanLocation,
        PLAN_TYPE: 'QUARN',
      }));
      return page(call, rows);
    },
  },
  'TorvekMobileInventory.CreateInventoryPlanAndGroups': {
    rights: RIGHTS,
    required: ['userId'],
    answer: createGroups,
  },
};

/**
 * Order matters: the first profile is the one small customers are offered, and the one
 * createGroups gives to customers who ask for themselves. Standing below the table that uses it is
 * fine, as it is read when a request is answered and not while the module loads.
 */
const PROFILES = [
  { NAME: 'Tool Crib', ITEM_COUNT: 24, MODEL: 'Order', ORDERS: 'Y', REPLEN: 'N' },
  { NAME: 'Line 3 Cabinet', ITEM_COUNT: 12, MODEL: 'Min/Max', ORDERS: 'Y', REPLEN: 'M' },
  { NAME: 'Oil Store', ITEM_COUNT: 6, MODEL: 'Keep/Fill', ORDERS: 'N', REPLEN: 'Y' },
];

type Key = Partial<Record<'tqLoc' | 'groupId' | 'planId' | 'storeroomNo', string>>;

/** A team counts at all branches of its region or division; customers count their own stock. */
function groupsFor({ company, session }: Call, place = ''): CountGroup[] {
  const { locations, branches } = company.get(organisation);
  // Customers get the groups of their own branch that bear their number, whatever place they ask
  // for.
  if (session.user?.type !== 'ULDA') {
    const branch = findCustomer(company, undefined, session.customer)?.branch;
    return branch ? countGroups(company, branch).filter(({ customer }) => customer === session.customer) : [];
  }
  // An unknown place, or one without a branch, gives an empty list and no error.
  const location = locations.get(place);
  if (location?.role !== 'TEAM') return location?.branch ? countGroups(company, place) : [];
  // The team's parent sets the reach: a branch counts if going up from it to the parent's role
  // ends at that very object. With a region as parent, these are the branches of that region.
  const around = location.parent!;
  return branches
    .filter(({ id }) => upTo(around.role, locations.get(id)!) === around)
    .flatMap(({ id }) => countGroups(company, id));
}

/**
 * The four parts are compared strictly and as text. For customers groupsFor ignores the place, so
 * the test of TQ_LOC is what turns down a request naming another branch.
 */
function findGroup(call: Call, { tqLoc = '', groupId, planId, storeroomNo }: Key): CountGroup {
  return existing(
    groupsFor(call, tqLoc).find(
      ({ row }) =>
        row.TQ_LOC === tqLoc &&
        row.GROUP_ID === groupId &&
        row.COUNT_PLAN_ID === planId &&
        row.STOREROOM_NO === storeroomNo,
    ),
    'count group',
  );
}

/**
 * Fetching the lines and sending figures both pass through here, so neither works once the count
 * is completed.
 */
function openGroup(call: Call): CountGroup {
  const found = findGroup(call, call.params);
  if (found.row.COUNT_COMPLETED === 'Y') throw new Refusal(413, 'The count has been completed.');
  return found;
}

const contentOf = (group: CountGroup) => ({
  rows: group.lines(),
  planOptions: group.options,
  sortFields: SORT_FIELDS,
  itemBarcodes: group.barcodes(),
});

const SORT_FIELDS = [
  { text: 'Page and Line', value: 'PAGE_SORT' },
  { text: 'Bin', value: 'BIN_LOCATION' },
  { text: 'Item Number', value: 'ITEM_NO' },
  { text: 'TQNO', value: 'TQNO' },
  { text: 'Description', value: 'DESCRIPTION' },
];

/**
 * An item number decides alone; maker and serial are looked at just when it is missing or empty.
 * The serial is upper-cased and the maker is not, so serial 'ab1' finds 'AB1' while the maker must
 * be written exactly.
 */
const isKnown = (maker = '', serial = '', itemNo = '') =>
  itemNo
    ? findProduct(itemNo) !== undefined
    : products().some((product) => tqNumber(product) === maker + serial.toUpperCase());

type Sent = Record<string, string | number | null>;

/**
 * What a known line takes over from the device. Other fields sent along for it are ignored,
 * whereas a new line keeps them.
 */
const COUNTED = [
  'ACTUAL_COUNT',
  'ACTUAL_ITEM_LENGTH',
  'ACTUAL_ITEM_WIDTH',
  'UNPROCESSED_RECEIPT_QTY',
  'UNPROCESSED_USAGE_QTY',
  'ORDER_QTY',
];

/** All lines are taken, or none: each must be as the device knew it, or new and in the catalogue. */
function takeCount(call: Call) {
  const group = openGroup(call);
  const sent = call.json<Sent[]>('itemsArray');
  if (!sent?.length) throw new Refusal(GENERAL_ERROR, 'There is nothing to update.');
  const lines = group.lines();
  // This pass looks up and checks without writing. Any refusal, also one from newLine, therefore
  // leaves the group as it was; writing in the same loop would leave half a count behind.
  const taken = sent.map((item) => {
    const line = lines.find(
      (each) =>
        each.TYPE === item.TYPE &&
        each.PAGE_NO === item.PAGE_NO &&
        each.LINE_NO === item.LINE_NO &&
        each.TQNO === (item.TQNO ?? ''),
    );
    if (!line) return { line: newLine(item), item, isNew: true };
    // The stamp serves as a version: it must come back just as it was handed out. An accepted
    // update writes a new one, so a second device still holding the old stamp is refused and can't
    // overwrite the first.
    if (line.LAST_UPD_TMSTMP !== item.LAST_UPD_TMSTMP)
      throw new Refusal(GENERAL_ERROR, `Line ${line.LINE_NO} of page ${line.PAGE_NO} was changed meanwhile.`);
    return { line, item, isNew: false };
  });
  for (const { line, item, isNew } of taken) {
    // A figure that isn't sent becomes null and so erases the earlier one, while 0 and an empty
    // string are kept as they are.
    for (const name of COUNTED) line[name] = item[name] ?? null;
    // What was emptied again is still to be counted.
    const isCounted = line.ACTUAL_COUNT !== null && line.ACTUAL_COUNT !== '';
    // A count of 0 is a count: just null and the empty string turn the line back to N.
    Object.assign(line, { USER_UPDATED: isCounted ? 'Y' : 'N', LAST_UPD_TMSTMP: stamp() });
    if (isNew) lines.push(line);
  }
  group.row.LINES = lines.length;
  // Must follow the loop, since placeOrder reads the ORDER_QTY just written. Ordering ends the
  // count even with lines uncounted; without an order it ends once the last line is marked Y.
  if (call.params.createOrder === 'Y') placeOrder(call.company, group);
  if (call.params.createOrder === 'Y' || lines.every(({ USER_UPDATED }) => USER_UPDATED === 'Y'))
    complete(group, call);
  // While the count is open the lines go back with their new stamps, which the device needs for
  // its next update. For a completed count false is spread, which adds nothing.
  return { success: true, ...(group.row.COUNT_COMPLETED !== 'Y' && { groupData: lines }) };
}

/** What the customer's shelves lack is ordered. */
function placeOrder(company: Company, group: CountGroup) {
  const customer = findCustomer(company, undefined, group.customer);
  // A line drops out if its product is unknown, its price comes to 0 or its quantity isn't above
  // 0. Prices are whole hundredths: 12.34 becomes 1234, and the cost is 0.7 of that, 863.8,
  // rounded to 864.
  const lines = group.lines().flatMap(({ ITEM_NO, ORDER_QTY }) => {
    const product = findProduct(String(ITEM_NO));
    const price = product && Math.round(100 * (customerPrice(product, customer) ?? 0));
    return price && Number(ORDER_QTY) > 0
      ? [{ product, quantity: Number(ORDER_QTY), price, cost: Math.round(price * 0.7) }]
      : [];
  });
  // Without a customer or anything to order no order is written, yet takeCount goes on and
  // completes the count.
  if (!customer || !lines.length) return;
  const { branch, number: customerNo } = customer;
  company.get(book).add({ branch, customerNo, ordered: dayOf(new Date()), lines });
}

function newLine(item: Sent): Sent {
  const [maker, serial] = [String(item.MFR_CTL_NO ?? ''), String(item.GROUP_SERIAL_NO ?? '')];
  if (item.TYPE !== 'M' || !isKnown(maker, serial, String(item.ITEM_NO ?? '')))
    throw new Refusal(GENERAL_ERROR, `Unknown item ${maker}${serial}.`);
  // The TQNO is emptied whatever was sent, in line with the lookup in takeCount, which reads a
  // missing TQNO as empty.
  return { ...item, TQNO: '' };
}

function complete({ row }: CountGroup, { company, session }: Call) {
  // Completing twice changes nothing, so the first date and name stay.
  if (row.COUNT_COMPLETED === 'Y') return;
  // Whoever was asked to pick has done so.
  if (row.PLAN_TYPE === 'BRANCH RETURN')
    for (const activity of company.get(activities))
      if (activity.kind === '13' && activity.place === row.TQ_LOC) activity.status = '03';
  const today = new Date().toLocaleDateString('en-US', { year: 'numeric', month: '2-digit', day: '2-digit' });
  Object.assign(row, { COUNT_COMPLETED: 'Y', DATE_COMPLETED: today, COMPLETED_BY: session.user?.name ?? '' });
}

/**
 * The cut to 40 comes before paging, so further customers can't be reached by asking for later
 * pages.
 */
function quarnCustomers(call: Call) {
  const covers = coverage(call);
  return call.company
    .get(customers)
    .filter(({ branch, isActive }) => covers(branch) && isActive)
    .slice(0, 40)
    .map((customer) => ({
      ADDR_LINE_1: customer.billing.line1.toUpperCase(),
      CITY: customer.billing.city.toUpperCase(),
      CUSTOMER_NAME: customer.name.toUpperCase(),
      CUSTOMER_NO: customer.number,
      TQ_LOC: customer.branch,
      STATE: customer.billing.state,
      ZIP: customer.billing.postal,
      ZIP_PLUS_FOUR: customer.billing.plusFour,
    }));
}

type Profile = (typeof PROFILES)[number];

function createGroups(call: Call) {
  const { company, session, params } = call;
  const isStaff = session.user?.type === 'ULDA';
  // Staff name the customer and send the profiles. Customers stand for themselves: a number or
  // records they send are ignored, and they get the first profile.
  const customer = findCustomer(company, undefined, isStaff ? params.countPlanCustNo : session.customer);
  const profiles = isStaff ? call.json<Profile[]>('records') : [PROFILES[0]!];
  if (!customer || !profiles?.length) throw new Refusal(INSUFFICIENT_ACCESS, 'There is no such customer.');
  // The groups are made one after another, as each takes its number from how many the branch has
  // by then.
  const made = profiles.map((profile) => newGroup(company, customer.branch, customer.number, profile));
  return {
    success: true,
    groups: { rows: made.map(({ row }) => row) },
    items: made.map((group) => ({
      tqLoc: group.row.TQ_LOC,
      groupId: Number(group.row.GROUP_ID),
      planId: Number(group.row.COUNT_PLAN_ID),
      storeroomNo: group.row.STOREROOM_NO,
      ...contentOf(group),
    })),
  };
}

function newGroup(
  company: Company,
  branch: string,
  customerNo: string,
  { NAME, ITEM_COUNT, ORDERS, REPLEN }: Profile,
) {
  // The number is taken before the group is pushed: with 4 groups in the list it is 101 + 4 = 105,
  // and with 5 it is 106. Numbers stay apart as long as the list only grows.
  const all = countGroups(company, branch);
  const customer = findCustomer(company, undefined, customerNo);
  const plan = {
    type: 'QUARN',
    name: NAME,
    lines: ITEM_COUNT,
    row: { ORDERS, REPLEN },
    options: { HAS_MANUAL_SHEETS: 'Y' },
  };
  const group = makeGroup(company, branch, 101 + all.length, plan, customer);
  all.push(group);
  return group;
}
