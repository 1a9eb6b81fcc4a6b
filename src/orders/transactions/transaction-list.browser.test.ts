/*
 * Checks that a mounted transaction list keeps its heading, its store and its rows in step with
 * the filter, the session and changes elsewhere. `settle` lets pending bindings run before a test
 * reads what follows from them.
 */
import { expect, test } from 'vitest';
import { changes } from '../../data/changes';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { user } from '../../data/session/current';
import { recordOf } from '../../data/session/user-records';
import { temporary } from '../../device/temporary';
import { settle } from '../../foundation/reactive';
import { mount } from '../../foundation/testing/mount';
import { TransactionList } from './transaction-list';

test('the heading says whose transactions the filter asks for, and which', () => {
  fakeSession();
  fakeServer(() => ({ orders: [] }));
  const asked = {
    tqLoc: 'TX13',
    orderTypeCd: 'Q',
    orderStatus: '!CL',
    customerNo: '7',
    customerName: 'Lark',
  };
  const list = mount(TransactionList, { asked });
  const heading = () => [list.getTitle(), list.getSubTitle()];
  expect(heading()).toEqual(['Quotes', 'Lark']);
  const filter = list.getStore()!.filterModel!;
  // Customer 8 is not the one whose name came with the query, so “Lark” must go, and no other name
  // is known.
  filter.setAny({ customerNo: '8', orderType: 'O', orderStatus: 'CL', excludeStatus: false });
  settle();
  expect(heading()).toEqual(['Closed Orders', '']);
  // Rejecting the filter brings back what the query asked for, and the name with it.
  filter.reject();
  settle();
  expect(heading()).toEqual(['Quotes', 'Lark']);
});

test('purchase orders that staff have chosen by a filter stay when they have to sign in again', () => {
  // Makes a new record at each call: the same person, but another object.
  const staff = () => recordOf({ type: 'ULDA', userId: 'IDA' });
  user.setUserData(staff());
  temporary(() => user.setUserData(recordOf({ type: 'GUEST' })));
  fakeSession();
  fakeServer(() => ({ rows: [] }));
  const list = mount(TransactionList, { asked: { tqLoc: 'TX13', orderTypeCd: 'PO' } });
  const chosen = list.getStore();
  user.renewUserData(staff());
  settle();
  // Compares identity, since a new store would have lost the chosen filter even if it asked for
  // the same orders.
  expect(list.getStore()).toBe(chosen);
});

test('the purchase order for an order that staff place joins those that are listed', async () => {
  let rows: object[] = [];
  fakeSession();
  fakeServer(() => ({ rows }));
  const list = mount(TransactionList, { height: 600, asked: { tqLoc: 'TX13', orderTypeCd: 'PO' } });
  await expect.poll(() => list.getStore()!.hasLoaded).toBe(true);
  // Changes only what the server will answer; the list learns of it through the message that
  // follows.
  rows = [{ T_PURCH_CTL_NO: '42' }];
  changes.tell('orders');
  await expect.poll(() => list.getStore()!.count).toBe(1);
});
