/*
 * Runs the order history in a browser against a fake server, and judges it by the requests sent
 * and the rows shown. The user is shared, so tests that sign somebody in do it before they mount
 * and hand temporary a function that sets a guest again. Fake answers are often built from an
 * array that the test changes midway, which plays the part of orders placed elsewhere. Polls wait
 * for something to happen; fixed waits give an unwanted request time to show up before the
 * requests are counted. The later tests drive FoundOrders directly, without a view.
 */
import { expect, onTestFinished, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { isChanged } from '../../components/navigation/unsaved';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { user } from '../../data/session/current';
import { recordOf } from '../../data/session/user-records';
import { useDevice } from '../../device/device';
import { simulatedDevice } from '../../device/simulated/simulated-device';
import { temporary } from '../../device/temporary';
import { settle } from '../../foundation/reactive';
import { drag } from '../../foundation/testing/drag';
import { mount } from '../../foundation/testing/mount';
import { goToOwnOrder } from '../links';
import { ownOrderPage } from '../open-page';
import { FoundOrders } from './found-orders';
import { OrderSearch } from './order-search';
import { OrderStatus } from './order-status';
import { SearchForm } from './search-form';

// The codes given to the page apply to its first list only. The form has a search of its own with
// the defaults 'A' and 'B', so a closed order isn't filtered out when its number is looked for.
test('whoever looks at their open orders finds a closed one by its number, too', async () => {
  user.setUserData(recordOf({ type: 'TQCOM', userID: 'ANN', branchNum: 'TX13', customerNum: '100' }));
  temporary(() => user.setUserData(recordOf({ type: 'GUEST' })));
  fakeSession();
  const server = fakeServer(() => ({ success: true, orders: [{ ocn: '1' }, { ocn: '2' }], data: {} }));
  // One 'type,status' entry for each request so far, so the comparisons below also fail on a
  // request too many.
  const asked = () =>
    server.sent.map(({ fields }) => [fields.ORDER_SEARCH_TYPE, fields.ORDER_SEARCH_STATUS].join());
  const view = mount(OrderStatus, {
    codes: { ORDER_SEARCH_TYPE: 'O', ORDER_SEARCH_STATUS: 'O' },
    width: 400,
    height: 600,
  });
  await expect.poll(asked).toEqual(['O,O']);
  await page.getByRole('button', { name: 'Clear' }).click();
  // The placeholder 'Purchase Order Number' contains these words too, so a match that isn't exact
  // could find the wrong input.
  await userEvent.fill(page.getByPlaceholder('Order Number', { exact: true }), '2');
  // Nobody is asked to stay for it.
  expect(isChanged(view)).toBe(false);
  await page.getByRole('button', { name: 'Search' }).click();
  await expect.poll(asked).toEqual(['O,O', 'A,B']);
});

test('whoever holds their phone sideways sees by what they look for an order', async () => {
  await page.viewport(740, 340);
  // The viewport outlasts the test, so it is put back for those that follow.
  onTestFinished(() => page.viewport(400, 800));
  fakeSession();
  const form = mount(SearchForm, { height: 230 });
  // More than half of the 230 pixels has to remain for the inputs, beside the parts that are
  // docked to the form.
  await expect.poll(() => form.inner.clientHeight).toBeGreaterThan(115);
});

test('a customer who comes back or pulls the list down sees what was ordered on another device', async () => {
  user.setUserData(recordOf({ type: 'TQCOM', userID: 'ANN', branchNum: 'TX13', customerNum: '100' }));
  temporary(() => user.setUserData(recordOf({ type: 'GUEST' })));
  fakeSession();
  // The server answers with this very array, so an unshift below is an order that came in since
  // the last request.
  const orders = [{ ocn: '7' }];
  fakeServer(() => ({ success: true, orders, data: {} }));
  const list = mount(OrderStatus, { width: 400, height: 600 }).getMaster()!.getResultsList()!;
  await expect.element(page.getByText('7', { exact: true })).toBeVisible();
  orders.unshift({ ocn: '8' });
  await drag(list.inner, { y: 180 });
  await expect.element(page.getByText('8', { exact: true })).toBeVisible();
  orders.unshift({ ocn: '9' });
  // Coming back loads the latest orders into a store apart from the list. Its first row is now '9'
  // where the list has '8', and this difference makes the list renew itself.
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.element(page.getByText('9', { exact: true })).toBeVisible();
});

// Fifteen rows are three pages of five. Coming back may ask for the latest page once, but as long
// as its rows equal the first ones of the list, the list must not begin again with five.
test('a customer who comes back to older orders finds them as they were left', async () => {
  user.setUserData(recordOf({ type: 'TQCOM', userID: 'ANN', branchNum: 'TX13', customerNum: '100' }));
  temporary(() => user.setUserData(recordOf({ type: 'GUEST' })));
  fakeSession();
  const device = simulatedDevice();
  temporary(useDevice(device));
  let isReached = true;
  const server = fakeServer(({ fields }) => {
    if (!isReached) return new TypeError('Failed to fetch');
    // Numbers fall as rows go on: beginRowNum 1 gives 899 to 895, and 6 gives 894 to 890. The same
    // request thus brings equal rows each time, and nothing looks new.
    const orders = [0, 1, 2, 3, 4].map((each) => ({ ocn: String(900 - Number(fields.beginRowNum) - each) }));
    return { success: true, orders, data: { totalRowCount: 15 } };
  });
  const list = mount(OrderStatus, { width: 400, height: 600 }).getMaster()!.getResultsList()!;
  const shown = () => list.getStore()?.rows.length;
  await expect.poll(shown).toBe(15);
  const { length } = server.sent;
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.poll(() => server.sent.length).toBe(length + 1);
  // The poll ends with the first request. A renewal of the list would follow only after its
  // answer, so it needs this time to become visible in the count.
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect([shown(), server.sent.length]).toEqual([15, length + 1]);
  // Nobody has asked for news, nor hears that there are none.
  const notices = recordedNotices();
  // From here on requests fail. The one made on coming back is silent, so no notice may appear for
  // it.
  isReached = false;
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.poll(() => server.sent.length).toBe(length + 2);
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(notices.shown).toEqual([]);
  // A phone that wakes may have to find its connection first.
  device.hand.answer({ network: 'offline' });
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.poll(() => server.sent.length).toBe(length + 3);
  await new Promise((resolve) => setTimeout(resolve, 200));
  isReached = true;
  // The load that failed offline is made again once the network is back, without another
  // visibilitychange: that is the fourth request. Its answer equals what is shown, so all 15 rows
  // stay.
  device.hand.answer({ network: 'online' });
  await expect.poll(() => server.sent.length).toBe(length + 4);
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect([shown(), server.sent.length]).toEqual([15, length + 4]);
});

test('what a customer has looked for stays when they have to sign in again, but not for another account', async () => {
  // Only customerNum differs between the two accounts, so nothing else can be what starts the list
  // anew.
  const customer = (customerNum: string) =>
    recordOf({ type: 'TQCOM', userID: 'ANN', branchNum: 'TX13', customerNum });
  user.setUserData(customer('100'));
  temporary(() => user.setUserData(recordOf({ type: 'GUEST' })));
  fakeSession();
  const server = fakeServer(() => ({ success: true, orders: [{ ocn: '7' }], data: {} }));
  const asked = () => server.sent.map(({ fields }) => fields.ORDER_SEARCH_OCN);
  mount(OrderStatus, { width: 400, height: 600 });
  await expect.poll(asked).toEqual(['']);
  await page.getByRole('button', { name: 'Clear' }).click();
  await userEvent.fill(page.getByPlaceholder('Order Number', { exact: true }), '7');
  await page.getByRole('button', { name: 'Search' }).click();
  await expect.poll(asked).toEqual(['', '7']);
  // Data of the same account leaves the store and its search alone. A new store would load by
  // itself and add a third entry.
  user.renewUserData(customer('100'));
  await new Promise((wait) => setTimeout(wait, 100));
  expect(asked()).toEqual(['', '7']);
  // This brings the form to the front, so the visible result at the end also proves that another
  // account leads back to the list.
  await page.getByRole('button', { name: 'Clear' }).click();
  user.renewUserData(customer('200'));
  // The last entry is empty because the new account gets a new store with a fresh search, without
  // the '7' of the account before.
  await expect.poll(asked).toEqual(['', '7', '']);
  await expect.element(page.getByText('Showing 1 Result')).toBeVisible();
});

test('whoever has looked at another of their accounts finds their own order by its number', () => {
  // The name is the third entry of an account; the select offers it after the customer's own name.
  const customerList = [['TX13', '200', 'The Mill']];
  user.setUserData(recordOf({ type: 'TQCOM', userID: 'ANN', name: 'Ann', customerList }));
  temporary(() => user.setUserData(recordOf({ type: 'GUEST' })));
  const search = mount(SearchForm).getFields()!.getValue();
  // The order matters: a new searchType empties the other fields once changes settle, so values
  // set before the first settle would be lost. The second one lets the select react to the new
  // values.
  const asked = (searchType: string, more = {}) => {
    search.searchType = searchType;
    settle();
    search.set(more);
    settle();
    return search.params.searchUser;
  };
  expect(asked('user-number', { searchUser: 'The Mill' })).toBe('The Mill');
  // The change of kind empties searchUser, and the select then takes its first option, 'Ann'. If
  // 'The Mill' stayed, the order would be looked for under the wrong name.
  expect(asked('order-number', { ORDER_SEARCH_OCN: '7' })).toBe('Ann');
});

test.each([
  ['waits for an approval', { type: 'W', user: '' }, {}],
  ['is of another of their accounts', { type: 'A', user: 'The Mill' }, { user: 'The Mill' }],
])('the address of an order finds it again that %s', async (_which, found, more) => {
  user.setUserData(recordOf({ type: 'TQCOM', userID: 'ANN', branchNum: 'TX13', customerNum: '100' }));
  temporary(() => user.setUserData(recordOf({ type: 'GUEST' })));
  fakeSession();
  fakeServer(({ fields }) => {
    // Any other mix of type and user succeeds with an empty list, so the order opens only if the
    // right search is made.
    const isThere = fields.ORDER_SEARCH_TYPE === found.type && (fields.searchUser ?? '') === found.user;
    return { success: true, orders: isThere ? [{ ocn: '7' }] : [], data: {} };
  });
  const opened = await ownOrderPage({ ocn: '7', ...more });
  // The opened page has to give the same address back, including the user where there is one.
  expect(opened?.getRoute()).toBe(goToOwnOrder.hash({ ocn: '7', ...more }));
  opened?.end();
});

// Each row has a search, the approval status that the order has on the server, and how many orders
// should be found. The searches themselves ask for type 'A', so a count of 1 takes a further
// request for 'W'.
test.each([
  [{ ORDER_SEARCH_OCN: '7' }, 'PE', 1],
  [{ ORDER_SEARCH_PO: 'P7' }, 'PE', 1],
  [{ ORDER_SEARCH_PART: 'P7' }, 'PE', 0],
  // Somebody has only begun to check out.
  [{ ORDER_SEARCH_PO: 'P7' }, '', 0],
])('an order that waits for an approval is found by its numbers: %j %s', async (search, status, count) => {
  fakeSession();
  fakeServer(({ fields }) => {
    const { ORDER_SEARCH_TYPE, approvalStatus } = fields;
    // A 'PE' order is found by asking for 'PE' or for no status, one without a status only by
    // asking for none. That difference tells a waiting order from an unfinished one.
    const isFound = ORDER_SEARCH_TYPE === 'W' && [status, ''].includes(approvalStatus!);
    return { success: true, orders: isFound ? [{ ocn: '7' }] : [], data: {} };
  });
  const found = new FoundOrders({ params: new OrderSearch(search).params });
  await found.load();
  expect(found.count).toBe(count);
});

test('all orders are listed where only the first answer says how many there are', async () => {
  fakeSession();
  fakeServer(({ name, fields }) => {
    const begin = Number(fields.beginRowNum);
    // Rows end at 12: from 1 and from 6 come five each, and from 11 the slice leaves two, 11 and
    // 12.
    const orders = [0, 1, 2, 3, 4].map((each) => ({ ocn: String(begin + each) })).slice(0, 13 - begin);
    // Answers to requests of another name say 0, which must not replace the 12 of the first.
    return { success: true, orders, data: { totalRowCount: name.endsWith('.search') ? 12 : 0 } };
  });
  const orders = new FoundOrders();
  await orders.load();
  // The bound stops a store that would claim to have more forever, so the test fails instead of
  // hanging.
  for (let page = 2; page < 9 && orders.hasMore; page++) await orders.loadNextPage();
  expect([orders.count, orders.totalCount]).toEqual([12, 12]);
  orders.end();
});

test('older orders come also where colleagues have ordered more than a page of them meanwhile', async () => {
  fakeSession();
  const all = Array.from({ length: 23 }, (_, index) => `${index}`);
  fakeServer(({ fields: { beginRowNum } }) => {
    const start = Number(beginRowNum) - 1;
    const found = all.slice(start, start + 5).map((ocn) => ({ ocn }));
    return { success: true, orders: found, data: { nextOCN: all[start + 5], totalRowCount: all.length } };
  });
  const orders = new FoundOrders();
  await orders.load();
  await orders.loadNextPage();
  const before = [...all];
  // Six is one more than a page. Rows 11 to 15 are now '4' to '8', all listed already, and a page
  // that adds nothing must not be taken for the end.
  all.unshift('a', 'b', 'c', 'd', 'e', 'f');
  while (orders.hasMore) await orders.loadNextPage();
  // The six newer orders are absent, as nothing has renewed the list.
  expect(orders.rows.map(({ ocn }) => ocn)).toEqual(before);
  orders.end();
});

// The number is the count of rows after the renewal. The last case removes one order at its first
// call and none later, since 17 - 16 is 1 and 16 - 16 is 0.
test.each([
  ['have ordered', (all: string[]) => all.unshift(`new ${all.length}`), 16],
  // Whoever counts the rows would miss one.
  ['have taken back an order', (all: string[]) => all.splice(7, 1), 5],
  ['have taken back one of the latest', (all: string[]) => all.splice(2, all.length - 16), 5],
])('further down their orders, people stay where they are once colleagues %s', async (_what, act, count) => {
  fakeSession();
  const all = Array.from({ length: 17 }, (_, index) => `${index}`);
  fakeServer(({ fields: { beginRowNum, nextOCN } }) => {
    // Behind the last one it begins again.
    const start = nextOCN ? Number(beginRowNum) - 1 : 0;
    const found = all.slice(start, start + 5).map((ocn) => ({ ocn }));
    return { success: true, orders: found, data: { nextOCN: all[start + 5], totalRowCount: all.length } };
  });
  const orders = new FoundOrders();
  await orders.load();
  await orders.loadNextPage();
  // Ten rows are listed by now. With '7' taken back, row 11 is '11', and going on by position
  // would skip '10'.
  act(all);
  await orders.loadNextPage();
  act(all);
  await orders.renew();
  // For new orders: row 11 onwards is '9' to '13', of which four are new, so 14 are listed; the
  // renewal adds the two in front, which makes 16. Where orders were taken back, the list begins
  // again with one page.
  expect(orders.count).toBe(count);
  while (orders.hasMore) await orders.loadNextPage();
  const listed = () => orders.rows.map(({ ocn }) => ocn);
  expect(listed()).toEqual(all);
  act(all);
  await orders.loadNextPage();
  await orders.renew();
  // A Set keeps the first of each number in order, so equality means that none is listed twice.
  expect(listed()).toEqual([...new Set(listed())]);
  orders.end();
});
