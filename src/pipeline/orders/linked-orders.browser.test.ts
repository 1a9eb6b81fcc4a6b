/*
 * Checks that the list of linked orders loads again once orders are told to have changed, and that
 * this second load neither masks the screen nor fails without a notice.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { changes } from '../../data/changes';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { LinkedOrders } from './linked-orders';

test('whoever changes an order of an opportunity comes back to what it costs now', async () => {
  // The handler reads this variable at each request, so assigning it changes what the next load
  // brings.
  let MDSE_ORDERED_PRICE = 251.42;
  fakeSession();
  fakeServer(() => ({ rows: [{ ORDER_CTL_NO: '182933', MDSE_ORDERED_PRICE }] }));
  mount(LinkedOrders, { projectNo: '7', height: 300 });
  await expect.element(page.getByText('$251')).toBeVisible();
  MDSE_ORDERED_PRICE = 64.94;
  changes.tell('orders');
  await expect.element(page.getByText('$64')).toBeVisible();
});

test('whoever comes back to the orders of an opportunity waits for nothing, and reads no failure of what they have saved', async () => {
  fakeSession();
  const notices = recordedNotices();
  const masked: boolean[] = [];
  // Taken in turn: the first load gets a row, the one after the change a failure.
  const replies: unknown[] = [{ rows: [{ MDSE_ORDERED_PRICE: 5 }] }, new Response('', { status: 500 })];
  fakeServer(() => {
    masked.push(notices.isMasked);
    return replies.shift();
  });
  mount(LinkedOrders, { projectNo: '7', height: 300 });
  await expect.element(page.getByText('$5')).toBeVisible();
  changes.tell('orders');
  await expect.poll(() => notices.shown).toEqual([expect.stringContaining('could not be loaded again')]);
  // Noted at the moment of each request; two entries also prove that there were two requests and
  // no more.
  expect(masked).toEqual([false, false]);
});
