/*
 * Mounts the customer detail in a real browser against a faked server and session, then checks
 * what a user would read, press or cause to be requested. Most tests call `server()` first, so
 * that the fake stands before `show()` mounts the page and requests begin. The import of the plans
 * brings in no name and runs for its effects. Since replies arrive later, most checks poll; those
 * that don't follow one that has already waited, or test something synchronous.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { Account } from '../../data/common/account';
import { fakeServer, fakeSession, type Sent } from '../../data/request/testing';
import { session } from '../../data/session/current';
import { Store } from '../../data/store';
import { CustomerResult } from '../../customers/records/customer-result';
import { CustomerList } from '../../customers/search/customer-list';
import { settle } from '../../foundation/reactive';
import { mount } from '../../foundation/testing/mount';
import '../../plans';
import { streetOf } from './account-header';
import { CustomerDetail } from './customer-detail';

/**
 * The base record, which tests spread and change in single fields. Its telephone number is the
 * server's "Not Available", so the contact can be written to but not called.
 */
const profile = {
  TQ_LOC: 'TX13',
  CUSTOMER_NO: '10000100',
  CUSTOMER_NAME: 'LONE STAR PAPER',
  ADDR_LINE_1: '1 MILL RD',
  ACCT_REP_NAME: 'ANN HALL',
  ACCT_REP_PHONE: 'Not Available',
  TORVEK_REP_EMAIL: 'ANN@TORVEK.EXAMPLE',
};

/**
 * Keyed by request name. The savings make 25.0%, and some counts are text, as a reply may hold
 * them.
 */
const replies: Readonly<Record<string, object>> = {
  'torvekMobileCustomer.vasDetailInfo': { APPROVED: 500, COMMIT_ON_CUR_SALES: 2000 },
  'Activity.ActivityCount': { TOTAL_ACTIVITIES: '7' },
  'SalesPlan.SalesPlan': { TOTAL_SALES_PLANS: '4' },
};

/** Answers most with nothing, but for the alerts, which come when the test lets them. */
function server() {
  let arrive = (_reply: object) => {};
  // A promise runs its executor at once, so `arrive` is already the resolver when it is returned
  // below. Until a test calls it, the request for alerts stays open.
  const alerts = new Promise<object>((resolve) => (arrive = resolve));
  const fake = fakeServer(({ name }: Sent) =>
    name === 'AlertsManagement.AlertCounts' ? alerts : (replies[name] ?? { rows: [] }),
  );
  return { ...fake, arrive };
}

/**
 * The user's rights are set before mounting, because the page reads them as it renders. The
 * mounted detail is returned, so a test can call its methods or look into its `el`.
 */
const show = (data: object, account: Account, isOfCallPlan = false) => {
  fakeSession();
  const accessControl = { USERID: 'ANN', AM_ALERTS_UPD: 'Y', SP_SALES_PLAN_INQ: 'Y' };
  session.setUserFacade({ sessionId: 'S', user: { accessControl } });
  return mount(CustomerDetail, { snapshot: { account, data }, isOfCallPlan, height: 3000 });
};
// The session is shared by the whole module; without this a user would carry over into the next
// test.
afterEach(() => session.setUserFacade(null));

const heading = (name: string) => page.getByRole('heading', { name, exact: true });
/**
 * A tool's text and its count run together in the button, hence names such as "Activities7".
 */
const names = () =>
  page
    .getByRole('button')
    .elements()
    .map((each) => each.textContent.trim());

test('a late count changes what shows it, and no card asks again', async () => {
  const { sent, arrive } = server();
  const { el } = show({ profile }, Account.of(profile)!);
  await expect.element(page.getByText('25.0%')).toBeVisible();
  await expect.element(heading('Sales Plans')).toBeVisible();
  await expect.poll(names).toContain('Activities7');
  // The request must be on its way before the reply is let go, or the count would not be a late
  // one.
  await expect.poll(() => sent.some(({ name }) => name.endsWith('AlertCounts'))).toBe(true);
  arrive({ UNREAD: 1204 });
  await expect.poll(names).toContain('Alerts1,204');
  expect(el.querySelector('[aria-label=Unread]')).not.toBeNull();
  // Requests are compared as JSON text, because a Set tells objects apart by identity. If one is
  // sent twice with the same fields, the list is longer than its set and the test fails.
  const asked = sent.map(({ name, fields }) => JSON.stringify([name, fields]));
  expect(asked).toEqual([...new Set(asked)]);
  // Whoever can't be called can be written to.
  await expect.poll(names).toContain('Email');
});

test('whoever may see alerts only at their next location reads there how many wait', async () => {
  const { arrive } = server();
  // Resolved before mounting, so the count is ready whenever it is asked for.
  arrive({ UNREAD: 4 });
  show({ profile }, Account.of(profile)!);
  const { user } = session;
  // Rights are now answered by the session's own user, so the `set` calls below take effect.
  fakeSession({ userHasAccess: (codes) => user.hasAccess(codes) });
  // The right to alerts is withdrawn right after mounting and returned once the other counts are
  // there. The tool must then appear with its 4, though it was not offered before.
  user.set({ accessControl: { USERID: 'ANN' } });
  await expect.poll(names).toContain('Activities7');
  user.set({ accessControl: { USERID: 'ANN', AM_ALERTS_UPD: 'Y' } });
  await expect.poll(names).toContain('Alerts4');
});

test('who looks after an account is shown also where the server writes their telephone number as a number', async () => {
  server();
  // A number has no `trim`, so this would throw if the value were not made text first.
  show({ profile: { ...profile, ACCT_REP_PHONE: 2145550123 } }, Account.of(profile)!);
  await expect.element(page.getByText('Ann Hall')).toBeVisible();
  expect(names()).toContain('Email');
});

test('an account’s quotes are counted also where the server writes blanks behind their name', async () => {
  server();
  // The blanks behind the type must not keep it from matching, or the tool would read 0.
  show({ profile, transactioninfo: [{ TYPE: 'Quotes      ', MTD_QTY: 3 }] }, Account.of(profile)!);
  await expect.poll(names).toContain('Quotes3');
});

test('whoever comes back to an account reads what has been ordered since, and finds their bookmark', async () => {
  const counted = (MTD_QTY: number) => ({ profile, transactioninfo: [{ TYPE: 'Open Orders', MTD_QTY }] });
  let answer: object = counted(3);
  // `answer` is read at each request, so assigning it later changes the next reply.
  const { names: asked } = fakeServer(({ name }) => (name.endsWith('CustomerData') ? answer : { rows: [] }));
  const detail = show(counted(2), Account.of(profile)!);
  // Leaves the page and returns to it, with pauses so that hiding and showing don't fall together.
  const comeBack = async () => {
    await new Promise((resolve) => setTimeout(resolve, 1100));
    detail.setHidden(true);
    await new Promise((resolve) => setTimeout(resolve, 100));
    detail.setHidden(false);
  };
  await expect.poll(names).toContain('Open Orders2');
  // Bookmarked before the account is read again, to show that the new data doesn't undo it.
  await detail.toggleBookmark();
  await comeBack();
  await expect.poll(names).toContain('Open Orders3');
  expect(detail.getIsBookmarked()).toBe(true);
  // The second return gets a reply without a profile, which must not wipe what is shown.
  answer = {};
  await comeBack();
  // One request for each return and none for mounting, as the snapshot brought its own data.
  await expect.poll(() => asked().filter((name) => name.endsWith('CustomerData'))).toHaveLength(2);
  // The empty reply gets time to do its harm; checked at once, the old title would prove nothing.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect([detail.getTitle(), names().includes('Open Orders3')]).toEqual(['Lone Star Paper', true]);
});

test('a card whose figures are awaited covers nothing but itself', async () => {
  // A promise that never settles keeps the savings card waiting for the whole test.
  fakeServer(({ name }) => (name.endsWith('vasDetailInfo') ? new Promise(() => {}) : { rows: [] }));
  const { el } = show({ profile }, Account.of(profile)!);
  await expect.element(heading('Cost Savings')).toBeVisible();
  const waiting = el.querySelector('.waiting')!;
  const [inner, card] = [waiting, waiting.parentElement!].map((each) => each.getBoundingClientRect());
  // Strictly inside at top and bottom, so a waiting display as tall as the card or the page would
  // fail.
  expect([inner!.top > card!.top, inner!.bottom < card!.bottom]).toEqual([true, true]);
});

test('what nobody knows of the shipping is no figure', async () => {
  server();
  // Zero lines is a known figure and stays "0"; null is an unknown one and becomes "N/A".
  const MTD = { LINES_SHIPPED_MTD: 0, ON_TIME_MTD: null };
  const { el } = show({ profile, shippingPerformance: { MTD } }, Account.of(profile)!);
  await expect.element(heading('Shipping Performance')).toBeVisible();
  const shown = [...el.querySelectorAll('.shippingperformancewidget .figure')].map((each) =>
    each.textContent.trim(),
  );
  expect(shown).toEqual(['0', 'N/A']);
});

test('the shipping of the year stays chosen once the account has been read again', async () => {
  server();
  const account = Account.of(profile)!;
  const shipped = (LINES_SHIPPED_YTD: number) => ({
    profile,
    shippingPerformance: { MTD: { MAX_MONTH: 'May' }, YTD: { LINES_SHIPPED_YTD } },
  });
  const detail = show(shipped(159), account);
  // The card is taken before the new snapshot is set, so it must be the same one that shows 160
  // afterwards. The month has no count of lines here, so 160 can come only from the chosen year.
  const card = detail.getShippingPerformanceWidget()!;
  card.getTimeSpan()!.setValue('YTD');
  detail.setSnapshot({ account, data: shipped(160) });
  await expect.poll(() => card.el.textContent).toContain('160');
});

test('stock that the customer has since the page was opened leads to all of it', async () => {
  server();
  const account = Account.of(profile)!;
  // Opened without stock; the inventory arrives with the second snapshot, so the card has to be
  // added later and still lead on.
  const detail = show({ profile }, account);
  // The spy stands in for the real method, so the click is recorded and nothing is opened.
  const opened = vi.spyOn(detail, 'openPart').mockResolvedValue(undefined as never);
  detail.setSnapshot({ account, data: { profile, inventoryOverview: { CONSIGNED: 1 } } });
  await expect.element(heading('Inventory')).toBeVisible();
  detail.getInventoryWidget()!.el.querySelector<HTMLElement>('footer button')!.click();
  expect(opened).toHaveBeenCalledWith('inventory');
});

test('whoever comes from a call plan sees the call plans in place of the sales plans', async () => {
  server();
  show({ profile }, Account.of(profile)!, true);
  await expect.element(page.getByText('TOTAL CALL PLANS')).toBeVisible();
  await expect.element(heading('Sales Plans')).not.toBeInTheDocument();
});

test('a national account has neither a place nor alerts, plans or orders of its own', async () => {
  const { sent } = server();
  // Location and national number together make the code "TX13000700" that is looked for below.
  const national = { TQ_LOC: 'TX13', NATL_ACCT_NO: '000700', PA_CA_CTL_NO: '7' };
  show({ profile: national, inventoryOverview: { COMMITTED: 0, CONSIGNED: '1' } }, Account.of(national)!);
  await expect.element(page.getByText('TX13000700')).toBeVisible();
  await expect.element(heading('Inventory')).toBeVisible();
  await expect.element(heading('Sales Plans')).not.toBeInTheDocument();
  // Read once the inventory card is visible, so absent names are not merely buttons that are yet
  // to be drawn.
  const offered = names();
  // Each name is paired with its result, so a failure says which button was there.
  for (const name of ['Map', 'Add Quote/Order', 'Notebook', 'Email'])
    expect([name, offered.includes(name)]).toEqual([name, false]);
  // Matched by its beginning, since a count may follow the name.
  expect(offered.filter((name) => name.startsWith('Alerts'))).toEqual([]);
  const asked = sent.map(({ name }) => name);
  // Hiding the cards isn't enough: their data must not be requested either.
  for (const name of ['AlertsManagement.AlertCounts', 'SalesPlan.SalesPlan'])
    expect(asked).not.toContain(name);
});

test('an account that is bookmarked on its snapshot is marked in the list where it was found', async () => {
  server();
  // Differs in location alone. The locator has to find a single image, so marking both rows would
  // fail.
  const others = { ...profile, TQ_LOC: 'TX14' };
  mount(CustomerList, { store: new Store({ model: CustomerResult, data: [profile, others] }), height: 300 });
  const { el } = show({ profile }, Account.of(profile)!);
  const bookmark = el.querySelector('[aria-pressed]')!;
  // A click event's `detail` holds the number of clicks in a row: 2 is the second of a double tap.
  const tap = (detail: number) => bookmark.dispatchEvent(new MouseEvent('click', { detail }));
  tap(1);
  await expect.element(page.getByRole('img', { name: 'Bookmarked' })).toBeVisible();
  // The second half of a double tap, and a finger that rests.
  tap(2);
  // A further single tap so soon must not count, or it would take the bookmark away again.
  tap(1);
  // Gives an unwanted toggle time to show before the state is read.
  await new Promise((done) => setTimeout(done, 100));
  expect(bookmark.ariaPressed).toBe('true');
});

test('the way leads to the address that was found, also once the account has been read again', () => {
  server();
  const account = Account.of(profile)!;
  const data = { profile: { ...profile, LATITUDE: '32', LONGITUDE: '-96' } };
  const detail = show(data, account);
  // The profile's text becomes numbers, and this is the position until a better one is found.
  expect(detail.position).toEqual({ latitude: 32, longitude: -96 });
  const found = { latitude: 32.5, longitude: -96.5 };
  detail.setFoundPosition(found);
  // Sets the same profile again; its coordinates must not displace the found position.
  detail.setSnapshot({ account, data });
  // The check below doesn't poll, so pending updates have to be through first.
  settle();
  expect(detail.position).toEqual(found);
});

test('the way leads to the address where the server has written zeros for want of a position', () => {
  server();
  // "0.000000" is a non-empty string and so truthy; testing for presence alone would let it
  // through. With null, the map is opened by address.
  const data = { profile: { ...profile, LATITUDE: '0.000000', LONGITUDE: '0.000000' } };
  const detail = show(data, Account.of(profile)!);
  expect(detail.position).toBeNull();
});

test('the street is looked for on the map, and not the dock that stands above it', () => {
  // The first line is used only when neither of the others passes as a street.
  expect(streetOf({ ADDR_LINE_1: 'RECEIVING DOCK', ADDR_LINE_2: '1 MILL RD' })).toBe('1 MILL RD');
});
