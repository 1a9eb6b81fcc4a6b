/*
 * Runs the staff engine against a practice service instead of faked answers, from signing in to
 * the order that the server holds in the end. The tests share one service, started once, while
 * each signs in anew and builds its own host and engine. Along the way single answers of the
 * service are lost on purpose, and the expectations show that nothing is added twice and that the
 * order still ends up at the right branch.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { linkSession } from '../../../data/request/session-link';
import { recordedNotices } from '../../../data/request/testing';
import { signIn, user } from '../../../data/session/current';
import { startPractice } from '../../../data/testing/practice-service';
import { withWebStorage } from '../../../data/testing/web-storage';
import { Products } from '../../../products/records/products';
import type { OrderHost } from './server-order';
import { StaffEngine } from './staff-engine';

let practice: Awaited<ReturnType<typeof startPractice>>;
beforeAll(async () => {
  practice = await startPractice();
  // What is counted tells of the browser.
  const browser = { location: { hash: '' }, navigator: { userAgent: '' }, innerWidth: 400, innerHeight: 800 };
  for (const [name, value] of Object.entries(browser)) vi.stubGlobal(name, value);
});
afterAll(async () => {
  vi.unstubAllGlobals();
  await practice.stop();
});

/** The order as the application finds it when it starts. */
function restarted(kept: object = {}) {
  // The engine needs a host before there is an order, since it builds the order and the cart
  // itself. Each beginning fills this same object, so the engine and the test go on seeing the
  // current ones.
  const host = { locAfterOrder: null } as OrderHost;
  const engine = new StaffEngine(host);
  const begin = (data?: object) =>
    Object.assign(host, { orderData: engine.buildOrderData({ ...data }), cartItems: engine.buildCart() });
  begin(kept);
  Object.assign(host, { beginAnew: () => begin(), close: () => begin() });
  return { host, engine };
}

test('staff order a bearing for a customer, go on after a restart, and remove it again', async () => {
  withWebStorage();
  linkSession(signIn);
  const notices = recordedNotices({ confirm: true });
  await signIn.login('sales', 'Torvek26');
  expect(user.currentRollup?.id).toBe('TX13');

  const { host, engine } = restarted();
  expect((await engine.setOrderCustomer('TX13', '10000100')).success).toBe(true);
  const found = new Products({
    params: { searchTerm: '6205 2rs c3', customerNo: '10000100', tqLoc: 'TX13' },
  });
  await found.load();
  const [bearing, other] = found.rows;
  // The server begins the order, and its answer is lost.
  await practice.control('lost', { operation: 'TorvekMobileShoppingCart.AddItems' });
  expect((await engine.addToCart([bearing!])).success).toBe(true);
  // Taking the notices out as they are checked lets the last expectation on them speak only of
  // what came later.
  expect(notices.shown.splice(0)).toEqual([expect.stringContaining(`begun OCN ${host.orderData.OCN}`)]);
  // The bearing is added a second time, so its line must come to 1 + 1 = 2. A repeat of the
  // unanswered request would have made it 3.
  await engine.addToCart([bearing!, other!]);
  // Read only now, because beginning anew puts other objects on the host and earlier references
  // could be stale.
  const { orderData, cartItems } = host;
  const lines = cartItems.rows.map(({ itemNo, qty, price }) => [itemNo, qty, price]);
  expect(lines).toEqual([
    [bearing!.itemNo, 2, bearing!.price],
    [other!.itemNo, 1, other!.price],
  ]);
  expect([orderData.OCN, orderData.customerName, orderData.dirty]).toEqual([
    expect.stringMatching(/^\d{6}$/),
    'Lone Star Paper Company',
    false,
  ]);
  // Changed after the first engine's last request, so the kept data must carry it over the restart
  // until the second engine sends the header.
  orderData.custPoNo = 'PO 7';

  // Going through JSON leaves only what text can hold, as after a real reload: dates come back as
  // strings, and undefined members are gone.
  const kept = JSON.parse(JSON.stringify(orderData.getData({ persist: true, serialize: true })));
  const later = restarted(kept);
  await later.host.cartItems.load();
  expect(later.host.cartItems.rows.map(({ itemNo, qty, price }) => [itemNo, qty, price])).toEqual(lines);
  expect([later.host.orderData.OCN, later.host.orderData.customerName]).toEqual([
    orderData.OCN,
    'Lone Star Paper Company',
  ]);
  expect((await later.engine.updateOrderHeader()).success).toBe(true);
  expect([later.host.orderData.custPoNo, later.host.cartItems.count]).toEqual(['PO 7', 2]);
  // No call above waits for the contacts, so this asks repeatedly until some are there; the name
  // is checked only afterwards.
  await expect.poll(() => later.host.orderData.customerContacts?.count).toBeGreaterThan(0);
  expect(later.host.orderData.orderContactName).not.toBe('');

  for (const line of later.host.cartItems.rows) await later.engine.removeFromCart(line);
  expect([later.host.orderData.OCN, later.host.cartItems.count]).toEqual(['', 0]);
  expect(notices.shown).toEqual([]);
  // The first host was not told of the removal and still has the number, which the server must no
  // longer open.
  expect((await engine.openOrder('TX13', orderData.OCN, { route: false })).success).toBe(false);
});

test('an order moves to the branch of the customer who is corrected, also before it has a line', async () => {
  withWebStorage();
  linkSession(signIn);
  const notices = recordedNotices({ confirm: true });
  await signIn.login('region', 'Torvek26');
  await signIn.location.changeRollup('TX13');
  const { host, engine } = restarted();
  const found = new Products({ params: { searchTerm: '6205 2rs c3' } });
  await found.load();

  await engine.setOrderCustomer('TX13', '10000100');
  // With no line yet, the correction must already decide the branch in which the order is begun.
  await engine.setOrderCustomer('OK04', '10210500');
  await practice.control('lost', { operation: 'TorvekMobileShoppingCart.AddItems' });
  await engine.addToCart([found.rows[0]!]);
  expect(notices.shown.splice(0)).toEqual([expect.stringContaining('begun OCN')]);
  expect(host.orderData.tqLoc).toBe('OK04');
  // Now the answer to the move itself is lost, yet the next product must join the first at TX13,
  // without a notice.
  await practice.control('lost', { operation: 'TorvekMobileShoppingCart.UpdateHeaderField' });
  await engine.setOrderCustomer('TX13', '10000100');
  await engine.addToCart([found.rows[1]!]);
  expect([host.orderData.tqLoc, host.cartItems.count]).toEqual(['TX13', 2]);
  expect(notices.shown).toEqual([]);

  await engine.createNewOrderWith({ tqLoc: 'TX13', customerNo: '10000100' });
  await engine.addToCart([found.rows[0]!]);
  // Here the order has a line already, and it must move all the same.
  await engine.setOrderCustomer('OK04', '10210500');
  expect(host.orderData.tqLoc).toBe('OK04');
});
