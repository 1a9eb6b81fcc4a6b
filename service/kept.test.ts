/*
 * Writes through one operation and reads back through another, so that a test passes only if the
 * service kept the data and its views agree. Each test signs in first and takes control numbers,
 * keys and expected figures from earlier replies, which is why most calls must stay in their
 * order. Signing in again on the same visitor changes the user for whom the next calls are made.
 */
import { describe, expect, test } from 'vitest';
import { mail } from './company/mail.ts';
import { stayOnABusyDay, visitor } from './testing.ts';
import { World } from './world.ts';

async function staff(name = 'SALES') {
  const { ask, signIn } = visitor();
  await signIn(name);
  return ask;
}
type Row = Record<string, any>;

describe('what was sent comes back', () => {
  test('an activity with its new customer, other people and files', async () => {
    const ask = await staff();
    const file = { USER_FILE: 'a.txt', CONTENT_TYPE: 'text/plain', FILE_DATA: btoa('a') };
    const assigned = { EMP_ID: '10004' };
    // The reply names the new activity in camel case, while the later calls expect the same number
    // in upper case.
    const { activityCtlNo: ACTIVITY_CTL_NO } = await ask('Activity.ActivityMaintenance', {
      ACTIVITY_DESCRIPTION: 'Walk the line',
      ACCT_TQ_LOC: 'TX13',
      ACCT: '10000100',
      FOLLOW_UP_DATE: '2099-03-14',
      assignees: { create: [assigned] },
      attachments: [file],
    });
    // A function rather than a stored reply, because the activity is read twice: once to learn the
    // child's number, and once more after the change.
    const detail = () => ask('Activity.ActivityDetail', { ACTIVITY_CTL_NO });
    const [child] = (await detail()).CHILDREN;
    // With the control number this call changes the existing activity. Taking a person off needs
    // the child's own number, not that of the parent. The follow-up date isn't sent again and must
    // survive the change.
    await ask('Activity.ActivityMaintenance', {
      ACTIVITY_CTL_NO,
      ACCT_TQ_LOC: 'ON01',
      ACCT: '10000300',
      assignees: { remove: [{ ...assigned, ACTIVITY_CTL_NO: child.ACTIVITY_CTL_NO }] },
    });
    // The customer name was never sent, so it has to follow from the new account. An empty array
    // matches only an empty array here, so the removed person's child must be gone.
    expect(await detail()).toMatchObject({
      ACCT: '10000300',
      ACCT_TQ_LOC: 'ON01',
      CUSTOMER_NAME: 'SMITH <SONS> & DAUGHTERS',
      FOLLOW_UP_DATE: '2099-03-14',
      CHILDREN: [],
    });
    const files = { ctlNo: ACTIVITY_CTL_NO, entity: 'actvty', lineNo: '0', seqNo: '0' };
    expect((await ask('Attachment.AttachmentList', files)).rows).toMatchObject([{ USER_FILE: 'a.txt' }]);
  });

  test('a line with everything that was written into it, and an order that is confirmed by mail', async () => {
    // The test makes its own world so that it can look into the company's mail, which no reply
    // shows.
    const world = new World();
    const { ask, signIn } = visitor(world);
    await signIn('SALES');
    const customerInfo = { tqLoc: 'TX13', customerNo: '10000100' };
    const change = (operation: string, orderInfo: object, blocks: object) =>
      ask(`TorvekMobileShoppingCart.${operation}`, { customerInfo, orderInfo, ...blocks });
    // Empty order information starts a new order; the number and branch that come back address it
    // in the calls below.
    const { orderCtlNo, tqLoc } = await change('AddItems', {}, { itemList: [{ itemNo: '00100020' }] });
    const itemInfo = {
      orderLineNo: '0001',
      addlInfoChanged: true,
      opQtyOrdered: 4,
      custBinLocation: 'A-7',
      promsdDelivDt: '1900-01-01',
    };
    const { items } = await change('UpdateMultipleItemFields', { orderCtlNo, tqLoc }, { itemInfo });
    expect(items[0]).toMatchObject({ opQtyOrdered: 4, custBinLocation: 'A-7', itemNo: '00100020' });
    // The change flag must not be stored as part of the line, and the date in 1900 must come back
    // as no date at all.
    expect([items[0].promsdDelivDt, items[0].addlInfoChanged]).toEqual([undefined, undefined]);
    const confirmed = { emailToCustomer: true, emailAddress: 'ida@mill.example' };
    await ask('TorvekMobileShoppingCart.SaveAsOrder', { orderCtlNo, tqLoc, ...confirmed });
    // `toMatchObject` also compares the length of arrays, so a second mail would fail the test.
    expect(world.company.get(mail)).toMatchObject([
      { to: 'ida@mill.example', subject: `Order ${orderCtlNo}` },
    ]);
  });

  test('a fortnightly call with its weeks in words', async () => {
    const ask = await staff();
    const { rows } = await ask('SalesPlan.ActivitiesList', { CUSTOMER_NO: '10000100' });
    const DAYS = { SUN: false, MON: true, THU: true };
    // F2 together with Monday and Thursday must be worded as "Monday, Thursday of the 2nd and 4th
    // week"; Sunday is sent as false and stays out of the words.
    const SCHEDULE = { TYPE: 'F', FREQUENCY: { FTNTFREQUENCY: 'F2', DAYS } };
    const { ACTIVITY_CTL_NO } = rows[0];
    await ask('SalesPlan.UpdateActivity', { ACTIVITY_CTL_NO, SCHEDULE });
    const { FREQUENCY } = (await ask('SalesPlan.Activity', { ACTIVITY_CTL_NO })).SCHEDULE;
    expect(FREQUENCY).toMatchObject({ DAYS, FTNTWEEK: 'Monday, Thursday of the 2nd and 4th week' });
  });

  test('emptied amounts as empty, and a line without a count as one that is still to be counted', async () => {
    const ask = await staff('MANAGER');
    const [opportunity] = (await ask('ProjectTrackingCommon.ProjectList', { TQ_LOC: 'TX13' })).rows;
    const { PROJECT_CONTROL_NO } = opportunity;
    await ask('ProjectTrackingCommon.UpdateProject', { PROJECT_CONTROL_NO, POTENTIAL_REVENUE: '' });
    const changed = await ask('ProjectTrackingCommon.ProjectDetail', { PROJECT_CONTROL_NO });
    // An emptied amount has to be null: 0 would be a figure, and an empty string would be text.
    expect(changed.POTENTIAL_REVENUE).toBeNull();

    const [group] = (await ask('TorvekMobileInventory.InventoryCountGroups', { tqLoc: 'TX13' })).rows;
    const { GROUP_ID: groupId, COUNT_PLAN_ID: planId, STOREROOM_NO: storeroomNo } = group;
    const key = { tqLoc: 'TX13', groupId, planId, storeroomNo, userId: 'MANAGER' };
    const { rows } = await ask('TorvekMobileInventory.mobileInventoryCountItems', key);
    const send = async (item: Row) =>
      (await ask('TorvekMobileInventory.UpdateMobileGroupItemsArray', { ...key, itemsArray: [item] }))
        .groupData[0];
    // Zero is a real count and marks the line as updated. The next step sends this very reply back
    // with null, so the `Y` that it carries must turn into `N` again.
    const counted = await send({ ...rows[0], ACTUAL_COUNT: 0 });
    expect(counted).toMatchObject({ ACTUAL_COUNT: 0, USER_UPDATED: 'Y' });
    expect(await send({ ...counted, ACTUAL_COUNT: null })).toMatchObject({
      ACTUAL_COUNT: null,
      USER_UPDATED: 'N',
    });
  });
});

test('a contact with the marks of its form, and where a web-store account pays', async () => {
  const { ask, signIn } = visitor();
  await signIn('SALES');
  const account = { tqLoc: 'TX13', customerNo: '10000100' };
  // The marks mix Y and N, so a service that stored the same value for all of them would fail.
  // Some names differ between form and list: `emailInvoice` returns as `EMAIL_INVOICES`.
  const marks = {
    catalogContact: 'Y',
    validateFlag: 'N',
    emailInvoice: 'Y',
    emailOrder: 'N',
    marketingMat: 'N',
  };
  const person = { action: 'Insert', contactName: 'Ida', phoneNo: '5125550188', ...marks };
  await ask('CustomerContact.Update', { ...account, ...person });
  const { rows } = await ask('CustomerContact.List', { TQ_LOC: 'TX13', CUSTOMER_NO: '10000100' });
  // Relies on a new contact being listed last.
  expect(rows.at(-1)).toMatchObject({
    CATALOG_CONTACT: 'Y',
    VALIDATE_FLAG: 'N',
    EMAIL_INVOICES: 'Y',
    EMAIL_ORDERS: 'N',
    MARKETING_MATERIALS: 'N',
  });

  const { userInfo, CSRF_AUTH_TOKEN } = await signIn('shop@hallrepair.example');
  const { userID, branchNum: tqLoc, customerNum: billingCustomerNo } = userInfo;
  const address = { billingCity: 'Calgary', billingState: 'AB', billingCountry: 'Canada' };
  const sent = { userID, tqLoc, billingCustomerNo, ...address, CSRF_AUTH_TOKEN };
  await ask('AccountProfile.UpdateOlasAddresses', sent);
  // Asks for the user information anew, since the one from the sign-in was taken before the
  // address changed.
  const { customerFullInfo } = (await ask('authentication.switch')).userInfo;
  expect(customerFullInfo).toMatchObject({ ...address, billingCountry: 'CANADA' });
});

describe('figures agree', () => {
  test('of a national account: its row, the branches behind it, and the account itself', async () => {
    stayOnABusyDay();
    const ask = await staff('CAM');
    const asked = { DATA_TYPE: 'S', REQUEST_TYPE: 'YTD', BUS_PERIOD: new Date().toLocaleDateString('en-US') };
    const below = async (more: object) =>
      (await ask('salesDB.drilldown', { ...asked, ...more })).rows as Row[];
    const accounts = await below({ TQ_LOC: 'CAM05', VIEW_AS_ROLE: 'CAM', GROUP_BY: 'CORPCUST' });
    // `toSorted` sorts a copy in descending order, so the first row is the account with the
    // largest amount.
    const largest = accounts.toSorted((a, b) => b.amount - a.amount)[0]!;
    const account = { NATL_ACCT_NO: largest.natlAcctNo };
    const within = { ...account, TQ_LOC: largest.tqLoc };
    const branches = await below({ ...within, VIEW_AS_ROLE: 'CORPCUST', GROUP_BY: 'BRCH' });
    // Whole numbers are compared, because adding many fractions can differ slightly from a total
    // that was summed in another order.
    const sum = (rows: Row[]) => Math.round(rows.reduce((all, { amount }) => all + amount, 0));
    // More than one branch is required, as a single one would agree with the total without any
    // adding up.
    expect([branches.length > 1, sum(branches)]).toEqual([true, sum([largest])]);
    for (const { tqLoc, amount } of branches.slice(0, 3)) {
      const customers = await below({ ...account, TQ_LOC: tqLoc, VIEW_AS_ROLE: 'BRCH', GROUP_BY: 'CUST' });
      expect(sum(customers)).toBe(Math.round(amount));
    }
  });

  test('of savings: a corporate account counts its own records with those of its customers', async () => {
    const ask = await staff();
    const { rows } = await ask('TorvekMobileCostSavings.CorporateAccountList', { TQ_LOC: 'TX13' });
    const NATL_ACCT_NO = rows[0].CORP_ACCT_NO;
    // Read before the new record is made; both figures at the end are measured against it.
    const before = rows[0].PENDING;
    // Ten hours at 50 make the 500.00 by which the pending amount must grow.
    await ask('TorvekMobileCostSavings.CreateCostSavings', {
      CURR_NATL_ACCT_NO: NATL_ACCT_NO,
      VAS_CODE: '03',
      DATE_OF_SERVICE: `${new Date().getFullYear()}-01-10`,
      VAS_TEMPLATE_PARAMS: { HOURS_SAVED: '10', HOUR_COST: '50', VAS_EXT_PRICE: '500.00' },
    });
    const detail = await ask('TorvekMobileCostSavings.CustomerDetail', { NATL_ACCT_NO });
    const items = (await ask('TorvekMobileCostSavings.CostSavingsList', { TQ_LOC: 'TX13', NATL_ACCT_NO }))
      .rows;
    const pending = items.filter((each: Row) => 'PI'.includes(each.CUST_APPROVED));
    const listed = pending.reduce((sum: number, each: Row) => sum + each.VAS_EXT_PRICE, 0);
    // The account's own figure and the sum over its listed records must both have risen by 500.
    // `toFixed(2)` removes the traces of binary fractions from the sum.
    expect([detail.PENDING, Number(listed.toFixed(2))]).toEqual([before + 500, before + 500]);
  });
});

test('customers without an account find what they have ordered', async () => {
  const { ask, signIn } = visitor();
  await signIn('new@example.com');
  const item = { qty: 1, item_no: '99999999', mfr_part_no: 'Red belt' };
  const { ocn } = await ask('TorvekMobileShoppingCart.SynchronizeShoppingCart', { items: [item] });
  const found = await ask('torvekMobileOrder.search', { ORDER_SEARCH_TYPE: 'W' });
  expect(found.orders.map((order: Row) => order.ocn)).toEqual([ocn]);
  // Searching the whole reply as text finds the count wherever it is nested. The second sign-in is
  // needed because the first came before the order.
  expect(JSON.stringify(await signIn('new@example.com'))).toContain('"unfinishedOrderCount":1');
});

test('customers who may not see prices get none, and nobody but staff the costs', async () => {
  const { ask, signIn } = visitor();
  const account = { TQ_LOC: 'TX13', CUSTOMER_NO: '10000100' };
  const priced = async (name: string) => {
    await signIn(name);
    const { rows } = await ask('TorvekMobileCustomer.CustomerFrequentlyPurchasedItems', account);
    // Looks at which fields exist, not at their values, so a price sent as null would still count
    // as shown. The result keeps the order of the four names below.
    const found = Object.keys(rows.find((row: Row) => row.ITEM_NO));
    return ['UNIT_PRICE', 'MARKET_PRICE', 'TQ_COST', 'GROSS_PROFIT_PCT'].filter((each) =>
      found.includes(each),
    );
  };
  expect(await priced('viewer@lonestar.example')).toEqual([]);
  expect(await priced('buyer@lonestar.example')).toEqual(['UNIT_PRICE', 'MARKET_PRICE']);
  expect(await priced('SALES')).toHaveLength(4);
});

test('call plans are found by their next activity and the day on which they were made', async () => {
  const ask = await staff('REGION');
  const { rows } = await ask('SalesPlan.CallPlanList', { TQ_LOC: 'TX13', ACTIVE: 'Y' });
  // The day is taken from a listed plan, so the test needs no fixed date.
  const { NEXT_DUE_DATE: day, CREATION_TMSTMP } = rows.find((row: Row) => row.NEXT_DUE_DATE);
  const made = CREATION_TMSTMP.slice(0, 10);
  const filtered = {
    TQ_LOC: 'TX13',
    ACTIVE: 'Y',
    DUE_DATE: day,
    CREATION_TMSTMP: { start: made, end: made },
  };
  const found = (await ask('SalesPlan.CallPlanList', filtered)).rows as Row[];
  // `every` is true for an empty list, so the next check would prove nothing without this one.
  expect(found.length).toBeGreaterThan(0);
  expect(found.every((row) => row.NEXT_DUE_DATE === day && row.CREATION_TMSTMP.startsWith(made))).toBe(true);
  const next = { NEXT_DUE_DATE_FROM: day, NEXT_DUE_DATE_TO: day };
  const rollup = await ask('SalesPlan.CallPlanRollup', { TQ_LOC: 'TX13', ROLLUP_TYPE: 'CUST', ...next });
  // The expected keys come from the unfiltered list: branch and customer number joined without a
  // separator, such as `TX1310000100`. Sets are compared because a customer can have several plans
  // due that day.
  const due = rows
    .filter((row: Row) => row.NEXT_DUE_DATE === day)
    .map((row: Row) => row.TQ_LOC + row.CUSTOMER_NO);
  expect(new Set(rollup.rows.map(({ KEY }: Row) => KEY))).toEqual(new Set(due));
});
