import { beforeEach, expect, test } from 'vitest';
import { temporary } from '../device/temporary';
import { fakeServer, fakeSession, recordedNotices, type Sent } from '../data/request/testing';
import { recordOf } from '../data/session/user-records';
import { User } from '../data/session/user';
import { Product } from '../products/records/product';
import { Order } from './order';

const guest = { type: 'GUEST' };
const ann = { type: 'TQCOM', userID: 'ANN', branchNum: 'TX13', customerNum: '1' };
const bob = { ...ann, userID: 'BOB' };
const staff = { type: 'ULDA', accessControl: { USERID: 'SALES', OP_ORDER_ENTRY_UPD: 'Y' } };

let notices: ReturnType<typeof recordedNotices>;

beforeEach(() => {
  localStorage.clear();
  temporary(() => localStorage.clear());
  notices = recordedNotices();
  fakeSession();
  fakeServer(({ name, fields }: Sent) =>
    name.endsWith('.AddItems')
      ? {
          orderCtlNo: '900001',
          tqLoc: 'TX13',
          shipToCustNo: '99999999',
          items: JSON.parse(fields.itemList!).map((item: any) => ({ ...item, opQtyOrdered: item.quantity })),
        }
      : {},
  );
});

const product = (itemNo: string) => Product.read({ itemNo, tqno: '7A1', unitPrice: 1.15 });

/** The application as it begins for somebody, with whatever the browser has kept. */
async function started(who: object) {
  const user = new User();
  const order = new Order(user);
  const signIn = async (next: object) => {
    user.setUserData(recordOf({ ...next }));
    await order.loaded;
    await Promise.resolve();
    return shown();
  };
  const shown = () => order.cartItems.allRows.map(({ itemNo, qty }) => `${itemNo}: ${qty}`).join(', ');
  await signIn(who);
  return { order, signIn, shown, add: (itemNo: string) => order.addToCart(product(itemNo)) };
}

test('a guest takes the cart along when signing in, and leaves none behind when signing out', async () => {
  const { order, signIn, add } = await started(guest);
  await add('1');
  await order.addToCart([product('2'), product('3')], { silent: true });
  expect(order.cartTotal).toMatchObject({ itemCount: 3, qty: 3, subtotal: 3.45, total: 3.45 });
  expect(await signIn(ann)).toBe('1: 1, 2: 1, 3: 1');
  expect(await signIn(guest)).toBe('');
  expect(localStorage.getItem('cartItems')).toBeNull();
  expect(await signIn(ann)).toBe('');
  expect(notices.shown).toEqual(['Success: Item added to the cart successfully']);
});

test('after a restart a cart waits for its owner, unless somebody else begins another', async () => {
  await (await started(ann)).add('1');
  const { signIn, add, shown } = await started(guest);
  expect(shown()).toBe('');
  expect(await signIn(bob)).toBe('');
  expect((await started(ann)).shown()).toBe('1: 1');
  expect(await signIn(guest)).toBe('');
  await add('2');
  expect((await started(ann)).shown()).toBe('');
  expect((await started(guest)).shown()).toBe('2: 1');
});

test('what one tab of the browser has ordered is no longer in the cart of another', async () => {
  const { add } = await started(guest);
  await add('1');
  const { order, shown } = await started(guest);
  const isHeard = async () => {
    window.dispatchEvent(new StorageEvent('storage', { key: 'cartItems' }));
    await order.loaded;
    return shown();
  };
  await add('2');
  expect(await isHeard()).toBe('1: 1, 2: 1');
  localStorage.clear();
  expect(await isHeard()).toBe('');
});

test('an order of staff ends in every tab; another one there stays', async () => {
  const { order, add } = await started(staff);
  await add('1');
  for (const [orderCtlNo, left] of [
    ['900002', '900001'],
    ['900001', ''],
  ]) {
    const oldValue = JSON.stringify({ ...order.forStaff.orderData.getData({ persist: true }), orderCtlNo });
    window.dispatchEvent(new StorageEvent('storage', { key: 'orderData', oldValue, newValue: null }));
    expect([order.forStaff.orderData.OCN, order.itemCount]).toEqual([left, left ? 1 : 0]);
  }
});

test.each([
  [30, '1: 1'],
  [31, ''],
])('a cart that was left %i days ago', async (days, left) => {
  await (await started(guest)).add('1');
  localStorage.setItem('orderData-lastUpd', String(Date.now() - days * 86_400_000 - 3_600_000));
  expect((await started(guest)).shown()).toBe(left);
});

test('staff never see what somebody else has begun, and go on with their own order', async () => {
  const { order, signIn, add } = await started(guest);
  await add('1');
  expect(await signIn(staff)).toBe('');
  await add('2');
  expect([order.forStaff.orderData.OCN, order.itemCount, order.hasOpenOrder()]).toEqual(['900001', 1, true]);
  order.forStaff.locAfterOrder = 'RG13';
  order.forStaff.orderData.custPoNo = '7';
  await Promise.resolve();
  const later = await started(staff);
  const { orderData, locAfterOrder } = later.order.forStaff;
  expect([later.shown(), orderData.OCN, orderData.custPoNo, locAfterOrder]).toEqual([
    '2: 1',
    '900001',
    '7',
    'RG13',
  ]);
  expect(await signIn(guest)).toBe('');
  expect(order.hasOpenOrder()).toBe(false);
});
