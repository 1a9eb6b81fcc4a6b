/*
 * Mounts the page of a found order in a real browser against a faked server and session, and
 * checks what is drawn, when it is read again and when it closes. The faked replies read a
 * variable of their test at each request, so changing that variable plays a change made at the
 * server. Coming back is played by leaving and returning, or by a `visibilitychange` event. The
 * signed-in user is shared state, so tests that depend on it set it before they mount anything.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { NavContainer } from '../../components/navigation';
import { pages, setPages } from '../../components/pages';
import { user } from '../../data/session/current';
import { recordOf } from '../../data/session/user-records';
import { Container, create } from '../../foundation/component';
import { settle } from '../../foundation/reactive';
import { leave } from '../../foundation/testing/leave';
import { mount } from '../../foundation/testing/mount';
import { FoundOrderPage } from './found-order-page';
import { FoundOrder } from './found-orders';
import { GuestSearch } from './guest-search';

const customer = (branchNum: string, customerNum: string) =>
  recordOf({ type: 'TQCOM', userID: 'IDA', branchNum, customerNum })!;

// Each row differs from the first account, TX13 and 100, in just one part: the first in the
// customer number, the second in the branch. Either difference alone has to end the page.
test.each([
  ['TX13', '200'],
  ['LA05', '100'],
])(
  'an order of one account is gone when the customer acts for another, but not when the same comes anew: %s %s',
  async (...other) => {
    user.setUserData(customer('TX13', '100'));
    const stack = mount(NavContainer);
    const list = create(Container);
    const page = create(FoundOrderPage);
    await stack.addItem(list);
    await stack.addItem(page);
    // A new record with equal values: the page must compare accounts by what they hold, not by
    // object.
    user.renewUserData(customer('TX13', '100'));
    settle();
    // Checked at once rather than polled, since a poll for "still open" would pass before anything
    // had happened.
    expect([stack.activeItem, page.isEnded]).toEqual([page, false]);
    user.renewUserData(customer(...other));
    await expect.poll(() => page.isEnded).toBe(true);
    expect(stack.activeItem).toBe(list);
  },
);

test('the numbers of the parts stand below their heading', async () => {
  const lines = [{ qtyOrdered: 5, mfrPartNo: '7003-B', unitPrice: '$38.30' }];
  const { el } = mount(FoundOrderPage, { data: FoundOrder.read({ ocn: '7', lines }) });
  await expect.poll(() => el.querySelector('.part')).toBeTruthy();
  const leftOf = (selector: string) => el.querySelector(selector)!.getBoundingClientRect().left;
  // The third header is "Part", after the empty one and "Qty". Equal left edges show that header
  // and rows share their columns.
  expect(leftOf('.header:nth-child(3)')).toBe(leftOf('.part'));
});

test('an order that nothing was added to yet is shown, too', async () => {
  // The template maps over `lines`, so this fails unless reading the record turns null into a
  // list.
  const { el } = mount(FoundOrderPage, { data: FoundOrder.read({ poNum: 'P 7', lines: null }) });
  await expect.poll(() => el.textContent).toContain('P 7');
});

test('whoever wants none of an order’s actions closes them', async () => {
  mount(FoundOrderPage, { data: FoundOrder.read({ ocn: '7' }) });
  await page.getByRole('button', { name: 'Order Actions' }).click();
  await page.getByRole('button', { name: 'Cancel' }).click();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
});

test('a customer who comes back to an order sees what staff have changed there', async () => {
  user.setUserData(customer('TX13', '100'));
  fakeSession();
  // The page starts with $0.00, so $12.50 can only come from the server: the order is read again
  // on first showing, too.
  let totalPrice = '$12.50';
  fakeServer(() => ({ success: true, orders: [{ ocn: '7', totalPrice }], data: {} }));
  const order = mount(FoundOrderPage, { data: FoundOrder.read({ ocn: '7', totalPrice: '$0.00' }) });
  await expect.element(page.getByText('$12.50')).toBeVisible();
  const comeBack = await leave(order);
  totalPrice = '$15.00';
  comeBack();
  await expect.element(page.getByText('$15.00')).toBeVisible();
  // The phone lay there with the order open.
  totalPrice = '$16.00';
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.element(page.getByText('$16.00')).toBeVisible();
});

test('a guest who comes back to their order sees what has become of it', async () => {
  user.setUserData(recordOf({ type: 'GUEST' }));
  fakeSession();
  let status = 'Open';
  const server = fakeServer(() => ({ success: true, orders: [{ ocn: '7', lines: [{ status }] }] }));
  const stack = mount(NavContainer, { height: 600 });
  // Puts the found page on this test's own stack, after waiting for it, as `addItemToTab` may be
  // given a promise.
  setPages({ ...pages, addItemToTab: async (found) => void (await stack.addItem((await found)!)) });
  await stack.addItem(create(GuestSearch));
  await userEvent.fill(page.getByPlaceholder('Order Number'), 'OCN 7');
  await userEvent.fill(page.getByPlaceholder('Email Address'), 'ada@mill.example');
  await page.getByRole('button', { name: 'Search' }).click();
  await expect.element(page.getByText('Open')).toBeVisible();
  status = 'Shipped';
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.element(page.getByText('Shipped')).toBeVisible();
  // The last request is the renewal. It still carries the mail address, and the typed "OCN 7" has
  // become "7".
  const { ORDER_SEARCH_OCN, ORDER_SEARCH_EMAIL } = server.sent.at(-1)!.fields;
  expect([ORDER_SEARCH_OCN, ORDER_SEARCH_EMAIL]).toEqual(['7', 'ada@mill.example']);
});

test('a customer reads that an order is gone only where its number has found it before', async () => {
  user.setUserData(customer('TX13', '100'));
  fakeSession();
  let orders: object[] = [];
  const server = fakeServer(() => ({ success: true, orders, data: {} }));
  const stack = mount(NavContainer);
  const list = create(Container);
  await stack.addItem(list);
  const order = create(FoundOrderPage, { data: FoundOrder.read({ ocn: '7', totalPrice: '$12.50' }) });
  await stack.addItem(order);
  // Waits for a further request instead of a change on the page, because the first renewal below
  // changes nothing there.
  const comeBack = async () => {
    const { length } = server.sent;
    document.dispatchEvent(new Event('visibilitychange'));
    await expect.poll(() => server.sent.length).toBeGreaterThan(length);
  };
  // The number has found nothing so far, so the empty answer leaves the page open without a
  // message.
  await comeBack();
  orders = [{ ocn: '7', totalPrice: '$15.00' }];
  await comeBack();
  await expect.element(page.getByText('$15.00')).toBeVisible();
  // The same empty answer now follows a successful one, and so means that the order is gone.
  orders = [];
  await comeBack();
  await expect.element(page.getByText("Order 7 can't be found any more.")).toBeVisible();
  await page.getByRole('button', { name: 'OK' }).click();
  await expect.poll(() => order.isEnded).toBe(true);
  expect(stack.activeItem).toBe(list);
});
