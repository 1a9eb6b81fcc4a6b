import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { pages, setPages } from '../../../components/pages';
import { temporary } from '../../../device/temporary';
import { changes as told } from '../../../data/changes';
import { requestQueue } from '../../../data/request/request-queue';
import { fakeServer, fakeSession, recordedNotices, type Sent } from '../../../data/request/testing';
import { session, signIn, user } from '../../../data/session/current';
import { Contact } from '../../../customers/records/contact';
import { Product } from '../../../products/records/product';
import { keptOrder } from '../../kept-order';
import { orderLists } from './order-lists';
import { Source } from './source';
import type { OrderHost } from './server-order';
import { StaffEngine } from './staff-engine';
import { StaffOrder } from './staff-order';

/** Plays the server's part: answers by operation, or by what it is given for the next one. */
let answers: Record<string, unknown>;
let server: ReturnType<typeof fakeServer>;
let notices: ReturnType<typeof recordedNotices>;
let host: OrderHost;
let link: ReturnType<typeof fakeSession>;
let engine: StaffEngine;
const person = { confirm: true };

const branch = (id: string) => ({ id, PERCEIVED_USER_ROLE: 'BRCH', hasRollupAccess: true });
const item = (itemNo: string, quantity: number, orderLineNo = itemNo) => ({
  itemNo,
  mfrCtlNo: '7',
  groupSerial: 'A1',
  orderLineNo,
  opQtyOrdered: quantity,
  unitSellPrice: 2,
});
const order = (...items: object[]) => ({
  orderCtlNo: '9000001',
  tqLoc: 'TX1',
  shipToCustNo: '99999999',
  items,
});
const product = (itemNo: string, more: object = {}) => Product.read({ itemNo, tqno: '7A1', ...more });
const shopping = (name: string) => `TorvekMobileShoppingCart.${name}`;
const failed = { success: false, errors: { reason_code: 5 } };
const block = ({ fields }: Sent, name: string) => JSON.parse(fields[name]!);
const shown = () => host.cartItems.allRows.map(({ itemNo, qty }) => `${itemNo}: ${qty}`);
const header = ({ orderData }: Pick<OrderHost, 'orderData'> = host) => {
  const { custPoNo, custReleaseNo, dueDate, dirty } = orderData;
  return [custPoNo, custReleaseNo, dueDate?.getDate(), dirty];
};
const customerOf = (number: string) => ({
  profile: { CUSTOMER_NO: number, TQ_LOC: 'TX1', CUSTOMER_NAME: number },
});

beforeEach(() => {
  // A busy machine could take so long that the order is read again.
  const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now());
  temporary(() => clock.mockRestore());
  answers = {
    'Customer.Customer': (sent: Sent) => customerOf(block(sent, 'customerInfo').customerNo),
    'CustomerContact.List': { rows: [] },
    'TorvekMobileShoppingCart.Order': new Error('lost'),
  };
  link = fakeSession();
  person.confirm = true;
  notices = recordedNotices(person);
  server = fakeServer((sent) => {
    const answer = answers[sent.name];
    return typeof answer === 'function' ? answer(sent) : (answer ?? { orderCtlNo: '9000001' });
  });
  const attribute = { ROZODAVA_VEZUZU: { PERCEIVED_ROLE: 'BRCH', BRANCH_CODE: 'TX1' } };
  const rolluptree = [branch('TX1'), branch('TX2'), branch('TX3')];
  session.setUserFacade({
    sessionId: 'S',
    user: { accessControl: { USERID: 'ANN' }, attribute, rolluptree },
  });
  temporary(() => session.setUserFacade(null));
  temporary(() => localStorage.clear());
  const held = { locAfterOrder: null } as OrderHost;
  engine = new StaffEngine(held);
  const beginAnew = () =>
    Object.assign(held, { orderData: engine.buildOrderData(), cartItems: engine.buildCart() });
  host = Object.assign(beginAnew(), { beginAnew, close: beginAnew });
  // Whoever signs out in another test ends all trials.
  temporary(() => host.cartItems.keepTried());
});

/** The page was loaded anew, and the browser has kept the order. */
function loadAnew() {
  const kept = JSON.stringify(host.orderData.getData({ persist: true, serialize: true }));
  engine = new StaffEngine(host);
  Object.assign(host, { orderData: engine.buildOrderData(JSON.parse(kept)), cartItems: engine.buildCart() });
}

/** An order with these lines is open. */
const begun = (...items: object[]) => void engine.syncOrderData(order(...items));

describe('products', () => {
  test('begin an order, of which there is one however quickly two are added', async () => {
    let lines: object[] = [];
    answers['TorvekMobileShoppingCart.AddItems'] = (sent: Sent) => {
      const added = block(sent, 'itemList').map((each: any) => item(each.itemNo, each.quantity));
      return order(...(lines = [...lines, ...added]));
    };
    await Promise.all([engine.addToCart([product('1')]), engine.addToCart([product('2', { qty: 4 })])]);
    expect(server.sent.map((sent) => block(sent, 'orderInfo').orderCtlNo)).toEqual([undefined, '9000001']);
    expect(shown()).toEqual(['1: 1', '2: 4']);
  });

  test('that somebody still wanted when they had gone don’t go into the order of whoever comes next', async () => {
    void engine.syncOrderData({ ...order(item('1', 1)), shipToCustNo: '' });
    const { orderData } = host;
    answers['TorvekMobileShoppingCart.UpdateItems'] = async () => {
      session.setUserFacade({ sessionId: 'T', user: { accessControl: { USERID: 'BOB' } } });
      host.beginAnew();
      void engine.syncOrderData({ ...order(item('2', 1)), orderCtlNo: '9000002' });
      return failed;
    };
    host.cartItems.allRows[0]!.qty = 7;
    void engine.updateCartItem(host.cartItems.allRows[0]!);
    void engine.addToCart([product('3')]);
    const given = engine.orderFor({ tqLoc: 'TX1', customerNo: '100' });
    await expect.poll(() => host.orderData === orderData).toBe(false);
    expect((await given).success).toBe(false);
    await new Promise((later) => setTimeout(later, 50));
    answers['TorvekMobileShoppingCart.AddItems'] = {
      ...order(item('2', 1), item('4', 1)),
      orderCtlNo: '9000002',
    };
    expect((await engine.addToCart([product('4')])).success).toBe(true);
    const added = server.sent.filter(({ name }) => name.endsWith('AddItems'));
    expect(added.map((sent) => block(sent, 'itemList')[0].itemNo)).toEqual(['4']);
    // Nor does it become that of the customer for whom they were about to order.
    expect(server.sent.map(({ name }) => name)).not.toContain(shopping('UpdateHeaderField'));
  });

  describe.each([
    ['before the answer', false],
    ['while it was looked for', true],
  ])('are nothing to whoever comes after somebody who has left %s', (_when, isLost) => {
    test.each([
      ['gave the order to a customer', 'UpdateHeaderField', () => engine.setOrderCustomer('TX1', '100')],
      ['placed it', 'SaveAsOrder', () => engine.submitOrder(false)],
      ['added to it', 'AddItems', () => engine.addToCart([product('3')])],
      ['raised a quantity', 'UpdateItems', () => engine.addToCart([product('1')])],
    ])('and %s', async (_what, name, act) => {
      begun(item('1', 1));
      const theirs = { ...order(item('1', 1)), orderTypeCd: 'O', shipToCustNo: '100' };
      const leave = () => {
        session.setUserFacade({ sessionId: 'T', user: { accessControl: { USERID: 'BOB' } } });
        link.person = 2;
        // What they read before was theirs.
        notices.shown.length = 0;
        host.beginAnew();
        void engine.syncOrderData({ ...order(item('2', 1)), orderCtlNo: '9000002' });
        return theirs;
      };
      answers[shopping(name)] = isLost ? new Error('lost') : leave;
      answers[shopping('Order')] = isLost ? leave : theirs;
      await act();
      expect([host.orderData.orderCtlNo, shown(), notices.shown]).toEqual(['9000002', ['2: 1'], []]);
    });
  });

  test('raise the quantity of their line, except made-to-order ones, what has left the house and what comes back', async () => {
    begun(item('1', 1.1), { ...item('9', 1), groupSerial: 'Z01' });
    answers['TorvekMobileShoppingCart.UpdateItems'] = order(item('1', 3.3));
    await engine.addToCart([product('1', { qty: 2.2 })]);
    expect(server.names()).toEqual(['TorvekMobileShoppingCart.UpdateItems']);
    expect(block(server.sent[0]!, 'itemInfo')).toMatchObject([
      { orderLineNo: '1', opQtyOrdered: 3.3, dirty: 'Y' },
    ]);
    expect([shown(), host.cartItems.allRows[0]!.dirty]).toEqual([['1: 3.3'], false]);
    await engine.addToCart([product('9', { groupSerial: 'Z01', tqno: '7Z01' })]);
    for (const line of [{ ...item('5', 1), itemStatus: 'CL' }, item('5', -5)]) {
      begun(line);
      await engine.addToCart([product('5')]);
    }
    expect(server.names().slice(1)).toEqual(Array(3).fill('TorvekMobileShoppingCart.AddItems'));
  });

  test.each([
    ['AddItems', ['1: 2']],
    ['UpdateItems', ['1: 2', '3: 1']],
    ['nothing', ['1: 7', '3: 1']],
  ])(
    'of which some are there already leave their quantities as they were when %s fails',
    async (failing, left) => {
      begun(item('1', 2));
      let meanwhile: readonly string[] = [];
      answers['TorvekMobileShoppingCart.AddItems'] = () => {
        meanwhile = shown();
        return failing === 'AddItems' ? failed : order(item('1', 2), item('3', 1));
      };
      answers['TorvekMobileShoppingCart.UpdateItems'] = (sent: Sent) =>
        failing === 'UpdateItems'
          ? failed
          : order(item('1', block(sent, 'itemInfo')[0].opQtyOrdered), item('3', 1));
      const { success } = await engine.addToCart([product('1', { qty: 5 }), product('3')]);
      expect([success, meanwhile, shown()]).toEqual([failing === 'nothing', ['1: 7'], left]);
    },
  );

  test('that the order has by now are told apart from those that failed, also without an answer', async () => {
    let one = item('1', 1);
    begun(one);
    const both = [product('1', { qty: 5 }), product('3')];
    const lost = new Error('lost');
    answers['TorvekMobileShoppingCart.AddItems'] = () => order(one, item('3', 1));
    answers['TorvekMobileShoppingCart.UpdateItems'] = (sent: Sent) => {
      one = item('1', block(sent, 'itemInfo')[0].opQtyOrdered);
      return lost;
    };
    const { success, added } = await engine.addToCart(both);
    expect([success, added]).toEqual([false, [both[1]]]);
    answers['TorvekMobileShoppingCart.Order'] = () => order(one, item('3', 1));
    expect(await engine.addToCart([both[0]!])).toEqual({ success: false, added: [both[0]] });
    expect([shown(), notices.shown]).toEqual([
      ['1: 6', '3: 1'],
      [expect.stringContaining('may have arrived'), expect.stringContaining('has arrived after all')],
    ]);
    expect((await engine.addToCart([both[0]!])).success).toBe(true);
    expect(shown()).toEqual(['1: 11', '3: 1']);
  });

  test('of which nothing is heard are added once, however often people try', async () => {
    let lines = [item('1', 1)];
    begun(...lines);
    const lost = new Error('lost');
    const arrive = (sent: Sent) => {
      const added = block(sent, 'itemList').map((each: any) => item(each.itemNo, each.quantity));
      lines = [...lines, ...added];
      return lost;
    };
    answers['TorvekMobileShoppingCart.AddItems'] = arrive;
    answers['TorvekMobileShoppingCart.Order'] = () => order(...lines);
    answers['TorvekMobileShoppingCart.UpdateItems'] = () => order(...(lines = [item('1', 3), lines[1]!]));
    const both = [product('1', { qty: 2 }), product('2')];
    expect([(await engine.addToCart(both)).success, shown()]).toEqual([true, ['1: 3', '2: 1']]);

    answers['TorvekMobileShoppingCart.Order'] = lost;
    const add = async (itemNo = '4') => (await engine.addToCart([product(itemNo)])).success;
    expect([await add(), await add(), shown()]).toEqual([false, false, ['1: 3', '2: 1']]);
    answers['TorvekMobileShoppingCart.Order'] = () => order(...lines);
    expect([await add(), shown()]).toEqual([false, ['1: 3', '2: 1', '4: 1']]);
    expect(notices.shown).toEqual([
      expect.stringContaining('may have arrived'),
      expect.stringContaining('timed out'),
      expect.stringContaining('has arrived after all'),
    ]);

    answers['TorvekMobileShoppingCart.AddItems'] = lost;
    expect(await add('5')).toBe(false);
    // What else has come and gone since tells nothing of it.
    lines = [...lines.slice(1), item('6', 1)];
    answers['TorvekMobileShoppingCart.AddItems'] = () => order(...lines, item('5', 1));
    expect([await add('5'), shown()]).toEqual([true, ['2: 1', '4: 1', '6: 1', '5: 1']]);
  });

  test.each([
    ['raise a line', 'UpdateItems', [item('1', 1)], [item('1', 2)]],
    ['are new', 'AddItems', [item('2', 1)], [item('2', 1), item('1', 1)]],
    ['begin the order', 'AddItems', [], [item('1', 1)]],
  ])(
    'that %s are added once, also by a page that was loaded anew before the answer',
    async (_, name, had, has) => {
      if (had.length) begun(...had);
      let kept = '';
      let answer = (_reply: unknown) => {};
      answers[shopping(name)] = () => {
        kept = JSON.stringify(host.orderData.getData({ persist: true, serialize: true }));
        return new Promise((resolve) => (answer = resolve));
      };
      answers[shopping('Order')] = { ...order(...has), orderTypeCd: 'U' };
      answers['TorvekMobileTransactions.OrderManagementOrderList'] = {
        orders: [{ ORDER_CTL_NO: '9000001', ENTERED_BY: 'ANN' }],
      };
      const before = engine.addToCart([product('1')]);
      await expect.poll(() => kept).not.toBe('');
      const later = new StaffEngine(host);
      const orderData = later.buildOrderData(JSON.parse(kept));
      Object.assign(host, { orderData, cartItems: later.buildCart() });
      const { success } = await later.addToCart([product('1')]);
      expect([success, shown()]).toEqual([
        false,
        has.map(({ itemNo, opQtyOrdered }) => `${itemNo}: ${opQtyOrdered}`),
      ]);
      expect(server.names().filter((each) => each.endsWith(name))).toHaveLength(1);
      // Whoever has read that wants more of it.
      answers[shopping('UpdateItems')] = order(item('1', 7));
      expect((await later.addToCart([product('1')])).success).toBe(true);
      answer(failed);
      await before;
    },
  );

  test('that stand in no catalogue are told apart by what they are', async () => {
    const kind = { groupSerial: 'Z1' };
    const own = (mfgPartNo: string) => ({ ...item('99999999', 1, mfgPartNo), mfgPartNo, ...kind });
    const add = async (manufacturerPartNo: string) =>
      (await engine.addToCart([product('99999999', { tqno: '7Z1', manufacturerPartNo, ...kind })])).success;
    begun(own('BELT'));
    answers[shopping('AddItems')] = new Error('lost');
    expect(await add('Seal')).toBe(false);
    // A colleague has described another one meanwhile.
    answers[shopping('Order')] = order(own('BELT'), own('HOSE'));
    expect(await add('Seal')).toBe(false);
    answers[shopping('Order')] = order(own('BELT'), own('HOSE'), own('SEAL'));
    answers[shopping('AddItems')] = order(own('BELT'), own('HOSE'), own('SEAL'), own('PUMP'));
    expect([await add('Pump'), await add('Seal')]).toEqual([true, false]);
    expect(notices.shown.at(-1)).toContain('has arrived after all');
  });

  test('that come late are added once, also where a gateway has turned the second try away', async () => {
    let lines = [item('1', 1)];
    begun(...lines);
    answers['TorvekMobileShoppingCart.Order'] = () => order(...lines);
    const tries = [new Error('lost'), new Response('busy', { status: 429 })];
    answers['TorvekMobileShoppingCart.AddItems'] = () => tries.shift();
    const add = async () => (await engine.addToCart([product('2')])).success;
    expect([await add(), await add(), shown()]).toEqual([false, false, ['1: 1']]);
    lines = [...lines, item('2', 1)];
    expect([await add(), shown()]).toEqual([false, ['1: 1', '2: 1']]);
    expect(notices.shown.at(-1)).toContain('has arrived after all');
  });

  test('that come late keep no others out, and are still added once', async () => {
    let lines = [item('1', 1)];
    begun(...lines);
    answers['TorvekMobileShoppingCart.Order'] = () => order(...lines);
    const add = async (itemNo: string) => (await engine.addToCart([product(itemNo)])).success;
    answers['TorvekMobileShoppingCart.AddItems'] = new Error('lost');
    expect(await add('2')).toBe(false);
    lines = [...lines, item('2', 1)];
    answers['TorvekMobileShoppingCart.AddItems'] = () => order(...(lines = [...lines, item('3', 1)]));
    expect([await add('3'), await add('2'), shown()]).toEqual([true, false, ['1: 1', '2: 1', '3: 1']]);
    expect(notices.shown).toEqual([
      expect.stringContaining('may have arrived'),
      expect.stringContaining('has arrived after all'),
    ]);
  });

  test.each([
    ['are added again once people have seen them in the order', true],
    ['aren’t added again where people had left the order before they came', false],
  ])('that came late %s', async (_what, isSeen) => {
    begun(item('1', 1));
    answers['TorvekMobileShoppingCart.AddItems'] = new Error('lost');
    const add = async () => (await engine.addToCart([product('2')])).success;
    expect(await add()).toBe(false);
    answers['TorvekMobileShoppingCart.Order'] = order(item('1', 1), item('2', 1));
    await engine.followOthers(() => isSeen);
    answers['TorvekMobileShoppingCart.UpdateItems'] = order(item('1', 1), item('2', 2));
    expect([await add(), shown()]).toEqual([isSeen, ['1: 1', isSeen ? '2: 2' : '2: 1']]);
  });

  test('that come late one by one are still added once where people then try them together', async () => {
    let lines = [item('1', 1)];
    begun(...lines);
    answers[shopping('Order')] = () => order(...lines);
    answers[shopping('AddItems')] = new Error('lost');
    for (const itemNo of ['2', '3']) await engine.addToCart([product(itemNo)]);
    lines = [...lines, item('3', 1)];
    const { success, added } = await engine.addToCart([product('2'), product('3')]);
    expect([success, added?.map(({ itemNo }) => itemNo), shown()]).toEqual([false, ['3'], ['1: 1', '3: 1']]);
  });

  test('join an order that has begun without an answer with others', async () => {
    const begun = { ...order(item('1', 1)), orderTypeCd: 'U' };
    const list = 'TorvekMobileTransactions.OrderManagementOrderList';
    answers[shopping('AddItems')] = answers[list] = new Error('lost');
    await engine.addToCart([product('1')]);
    answers[list] = { orders: [{ ORDER_CTL_NO: '9000001', ENTERED_BY: 'ANN' }] };
    answers[shopping('Order')] = begun;
    answers[shopping('AddItems')] = { ...begun, items: [item('1', 1), item('2', 1)] };
    expect([(await engine.addToCart([product('2')])).success, shown()]).toEqual([true, ['1: 1', '2: 1']]);
    expect(notices.shown.at(-1)).toContain('Go on with that order?');
  });

  test('whose line people have removed since it was raised late are added again', async () => {
    answers['TorvekMobileShoppingCart.UpdateItems'] = new Error('lost');
    begun(item('1', 1), item('2', 1));
    const add = async () => (await engine.addToCart([product('1', { qty: 4 })])).success;
    expect(await add()).toBe(false);
    begun(item('1', 5), item('2', 1));
    answers['TorvekMobileShoppingCart.Order'] = order(item('2', 1));
    answers['TorvekMobileShoppingCart.AddItems'] = order(item('2', 1), item('1', 4));
    expect([await add(), shown()]).toEqual([true, ['2: 1', '1: 4']]);
  });

  test('that begin an order without an answer go on with it, unless people say that it isn’t theirs', async () => {
    const begun = { ...order(item('1', 2)), orderTypeCd: 'U', shipToCustNo: 99999999 };
    const row = (ORDER_CTL_NO: string, ENTERED_BY = 'ANN') => ({ ORDER_CTL_NO, ENTERED_BY });
    const others = { '9000002': order(item('2', 2)), '9000003': { ...begun, orderTypeCd: 'O' } };
    answers['TorvekMobileShoppingCart.AddItems'] = new Error('lost');
    const troubles = [new Error('lost'), new Response('')];
    answers['TorvekMobileTransactions.OrderManagementOrderList'] = () => troubles.shift();
    answers['TorvekMobileShoppingCart.Order'] = (sent: Sent) =>
      ({ ...others })[block(sent, 'orderInfo').orderCtlNo as keyof typeof others] ?? begun;
    const add = async () => (await engine.addToCart([product('1', { qty: 2 })])).success;
    const count = () => server.names().filter((name) => name.endsWith('AddItems')).length;
    // Nobody knows whether it has arrived: nothing is sent again.
    expect([await add(), await add(), count()]).toEqual([false, false, 1]);
    expect(notices.shown).toEqual([
      expect.stringContaining('may have arrived'),
      expect.stringContaining('may have arrived'),
    ]);
    const orders = [row('9000001', 'ANN     '), row('9000004', 'BEN'), row('9000003'), row('9000002')];
    answers['TorvekMobileTransactions.OrderManagementOrderList'] = { orders };
    expect([await add(), count(), host.orderData.OCN, shown()]).toEqual([false, 1, '9000001', ['1: 2']]);
    expect(notices.shown.slice(2)).toEqual([expect.stringContaining('OCN 9000001')]);

    host.beginAnew();
    person.confirm = false;
    expect([await add(), host.orderData.OCN]).toEqual([false, '']);
    answers['TorvekMobileShoppingCart.AddItems'] = order(item('1', 2));
    expect([await add(), count()]).toEqual([true, 3]);
  });

  test('that begin an order without an answer aren’t those of another one in a further tab', async () => {
    localStorage.setItem('orderData-begun', JSON.stringify({ 9000001: 'ANN' }));
    answers['TorvekMobileShoppingCart.AddItems'] = new Error('lost');
    answers['TorvekMobileTransactions.OrderManagementOrderList'] = {
      orders: [{ ORDER_CTL_NO: '9000001', ENTERED_BY: 'ANN' }],
    };
    answers['TorvekMobileShoppingCart.Order'] = { ...order(item('1', 2)), orderTypeCd: 'U' };
    const { success } = await engine.addToCart([product('1', { qty: 2 })]);
    expect([success, host.orderData.OCN]).toEqual([false, '']);
    expect(notices.shown).toEqual([expect.stringContaining('may have arrived')]);
  });

  test('that were added on several lines stay there, and lines that are gone go', async () => {
    begun(item('1', 1, '1'), item('1', 2, '2'), item('2', 1, '3'));
    const [first, second] = host.cartItems.allRows;
    begun(item('1', 5, '2'), item('1', 1, '1'), item('4', 1, '4'));
    expect(shown()).toEqual(['1: 1', '1: 5', '4: 1']);
    expect(host.cartItems.allRows.slice(0, 2)).toEqual([first, second]);
  });

  test('of one number stay apart where a part of them was shipped, however often the order comes', async () => {
    const part = (orderLineSuf: string, quantity: number) => ({ ...item('1', quantity), orderLineSuf });
    begun(part('00', 3), part('01', 1));
    begun(part('00', 3), part('01', 2));
    expect(shown()).toEqual(['1: 3', '1: 2']);
    answers['TorvekMobileShoppingCart.UpdateMultipleItemFields'] = order(part('01', 5));
    await engine.updateMultipleItemFields(host.cartItems.allRows[1]!, () => ({ unitCost: 1 }));
    expect(shown()).toEqual(['1: 3', '1: 5']);
    begun(part('01', 5));
    expect(shown()).toEqual(['1: 5']);
    const [line] = host.cartItems.allRows;
    begun(part('02', 2), part('01', 3));
    expect([line!.orderLineSuf, line!.qty, shown()]).toEqual(['01', 3, ['1: 3', '1: 2']]);
  });

  test('show their amounts in the currency of the order', () => {
    begun({ ...item('1', 1), exchUnitSellPrice: 3 });
    const prices = () =>
      host.cartItems.allRows.map(({ price, displayCurrencyCd }) => [price, displayCurrencyCd]);
    expect(prices()).toEqual([[2, 'USD']]);
    host.orderData.set({ displayCurrencyType: 'F', locationProfile: { FUNCTIONAL_CURRENCY_CODE: 'CAD' } });
    expect(prices()).toEqual([[3, 'CAD']]);
    begun({ ...item('2', 1), exchUnitSellPrice: 4 });
    expect([prices(), host.cartItems.allRows[0]!.dirty]).toEqual([[[4, 'CAD']], false]);
  });

  test('are removed once, and never from the order that has come after theirs', async () => {
    begun(item('1', 1), item('2', 1));
    const [line, other] = host.cartItems.allRows;
    answers['TorvekMobileShoppingCart.RemoveItem'] = order(item('2', 1, '1'));
    await Promise.all([engine.removeFromCart(line!), engine.removeFromCart(line!)]);
    host.beginAnew();
    begun(item('3', 1, '2'));
    await engine.removeFromCart(other!);
    await engine.clearSourcing(other!);
    expect([server.names().length, shown()]).toEqual([1, ['3: 1']]);
  });

  test('that no catalogue has stay where a colleague has removed another one, whose number they have by now', async () => {
    const unlisted = (mfgPartNo: string) => ({ ...item('99999999', 1, '1'), mfgPartNo });
    begun(unlisted('Shaft'), item('2', 1));
    const [shaft] = host.cartItems.allRows;
    begun(unlisted('Gear'), item('2', 1));
    await engine.removeFromCart(shaft!);
    expect([server.names(), shown()]).toEqual([[], ['2: 1', '99999999: 1']]);
  });

  test('are neither gone nor told as added where the answer lacks their order', async () => {
    begun(item('1', 1));
    for (const name of ['UpdateItems', 'AddItems']) answers[shopping(name)] = { success: true };
    const line = host.cartItems.allRows[0]!;
    line.opQtyOrdered = 4;
    const outcomes = [await engine.updateCartItem(line), await engine.addToCart([product('2')])];
    expect([outcomes.map(({ success }) => success), shown()]).toEqual([[false, false], ['1: 1']]);
    expect(notices.shown.join()).toContain('may have arrived');
  });

  test('are gone also where the answer to that is lost', async () => {
    begun(item('1', 1), item('2', 1));
    answers['TorvekMobileShoppingCart.RemoveItem'] = new Error('lost');
    answers['TorvekMobileShoppingCart.Order'] = order(item('2', 1));
    expect((await engine.removeFromCart(host.cartItems.allRows[0]!)).success).toBe(false);
    await expect.poll(shown).toEqual(['2: 1']);
  });

  test('stay beside one that is removed, also where the answer to that says nothing of them', async () => {
    begun(item('1', 1), item('2', 1));
    answers['TorvekMobileShoppingCart.RemoveItem'] = { success: true };
    answers['TorvekMobileShoppingCart.Order'] = order(item('2', 1));
    expect((await engine.removeFromCart(host.cartItems.allRows[0]!)).success).toBe(true);
    expect([host.orderData.OCN, shown()]).toEqual(['9000001', ['2: 1']]);
  });

  test('end the order with the last of them, and bring people home', async () => {
    answers['TorvekMobileShoppingCart.Order'] = { ...order(item('1', 1)), tqLoc: 'TX2' };
    await engine.openOrder('TX2', '9000001', { route: false });
    expect([user.currentRollup?.id, shown()]).toEqual(['TX2', ['1: 1']]);
    answers['TorvekMobileShoppingCart.RemoveItem'] = { success: true };
    await engine.removeFromCart(host.cartItems.allRows[0]!);
    expect([host.orderData.OCN, shown(), user.currentRollup?.id, host.locAfterOrder]).toEqual([
      '',
      [],
      'TX1',
      null,
    ]);
  });

  test.each([
    ['meanwhile', 60_000],
    ['while the clock was put back', -86_400_000],
  ])('end no order unasked whose other lines a colleague has removed %s', async (_when, later) => {
    begun(item('1', 1), item('2', 1));
    const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + later);
    temporary(() => clock.mockRestore());
    answers[shopping('Order')] = order(item('1', 1));
    const remove = () => engine.removeFromCart(host.cartItems.allRows[0]!);
    expect((await remove()).warning?.message).toContain('only line');
    expect([server.names(), shown()]).toEqual([[shopping('Order')], ['1: 1']]);
    await remove();
    expect(server.names()).toContain(shopping('RemoveItem'));
  });

  test('end no order either where a quantity that is saved behind the question has brought that', async () => {
    begun(item('1', 1), item('2', 1));
    const asked = Date.now();
    const clock = vi.spyOn(Date, 'now').mockReturnValue(asked + 60_000);
    temporary(() => clock.mockRestore());
    answers[shopping('Order')] = answers[shopping('UpdateItems')] = order(item('1', 4));
    const [line] = host.cartItems.allRows;
    line!.opQtyOrdered = 4;
    await engine.updateCartItem(line!);
    expect((await engine.removeFromCart(line!, asked)).warning?.message).toContain('only line');
    await engine.removeFromCart(line!, Date.now());
    expect(server.names().at(-1)).toBe(shopping('RemoveItem'));
  });

  test('stay where an answer lacks the order', async () => {
    begun(item('1', 1));
    await engine.syncOrderData(undefined);
    expect([host.orderData.OCN, shown()]).toEqual(['9000001', ['1: 1']]);
  });
});

test('an order that has lain for a while knows what its customer asks for by now', async () => {
  const rules = (customerPoNoMaxLength: number, EDI_855_POAK_S = 'N') => ({
    profile: { ...customerOf('100').profile, EDI_855_POAK_S },
    orderEdits: { customerPoNoMaxLength },
  });
  answers['Customer.Customer'] = rules(10, 'Y');
  await engine.orderFor({ tqLoc: 'TX1', customerNo: '100' });
  host.orderData.ediAck = true;
  const kept = JSON.stringify(host.orderData.getData({ persist: true, serialize: true }));
  answers['Customer.Customer'] = rules(22);
  const later = new StaffEngine(host).buildOrderData(JSON.parse(kept));
  await expect.poll(() => later.customerOrderEdits?.customerPoNoMaxLength).toBe(22);
  expect([later.shipToCustNo, later.dirty, later.ediAck]).toEqual(['100', false, false]);
});

describe('what was typed', () => {
  test('into the header survives other answers and a restart, and still counts as unsent', async () => {
    begun(item('1', 1));
    host.orderData.set({ custPoNo: 'PO 7', dueDate: new Date(2026, 2, 7), emailToCustomer: true });
    answers['TorvekMobileShoppingCart.AddItems'] = {
      ...order(item('1', 1)),
      custPoNo: '',
      custReleaseNo: 'R',
    };
    await engine.addToCart([product('2')]);
    expect([header(), host.orderData.emailToCustomer]).toEqual([['PO 7', 'R', 7, true], true]);

    const kept = JSON.stringify(host.orderData.getData({ persist: true, serialize: true }));
    const restored = StaffOrder.restore(JSON.parse(kept));
    expect(header({ orderData: restored })).toEqual(['PO 7', 'R', 7, true]);
    restored.reject();
    expect(header({ orderData: restored })).toEqual(['', 'R', undefined, false]);

    answers['TorvekMobileShoppingCart.UpdateMiniHeaderInfo'] = { ...order(item('1', 1)), custPoNo: 'PO 8' };
    await engine.updateOrderHeader();
    expect(block(server.sent.at(-1)!, 'headerInfo')).toMatchObject({
      poNumber: 'PO 7',
      dueDate: '2026-03-07',
    });
    expect([header(), host.orderData.emailToCustomer]).toEqual([['PO 8', 'R', 7, false], true]);
    const count = server.sent.length;
    expect([(await engine.updateOrderHeader()).success, server.sent.length]).toEqual([true, count]);
  });

  test.each([
    ['reads the order again', { custPoNo: 'PO 8' }],
    ['hears nothing', new Error('lost')],
  ])('into the header and set back after a lost answer is sent where the page %s', async (_, next) => {
    const update = 'TorvekMobileShoppingCart.UpdateMiniHeaderInfo';
    await engine.syncOrderData({ ...order(item('1', 1)), custPoNo: 'PO 7' });
    host.orderData.custPoNo = 'PO 8';
    answers[update] = new Error('lost');
    answers['TorvekMobileShoppingCart.Order'] =
      next instanceof Error ? next : { ...order(item('1', 1)), ...next };
    await engine.updateOrderHeader();
    await engine.followOthers();
    answers[update] = { ...order(item('1', 1)), custPoNo: 'PO 7' };
    host.orderData.custPoNo = 'PO 7';
    await engine.updateOrderHeader();
    expect(
      block(
        server.sent.findLast(({ name }) => name === update)!,
        'headerInfo',
      ),
    ).toMatchObject({
      poNumber: 'PO 7',
    });
    expect(header()).toEqual(['PO 7', '', undefined, false]);
  });

  test('over what a colleague has changed meanwhile shows their text where it is taken back', async () => {
    await engine.syncOrderData({ ...order(item('1', 1)), custPoNo: 'PO 7' });
    host.orderData.custPoNo = 'PO 9';
    await engine.syncOrderData({ ...order(item('1', 1)), custPoNo: 'PO 8' });
    expect(header()[0]).toBe('PO 9');
    host.orderData.takeBackHeader();
    expect(header()).toEqual(['PO 8', '', undefined, false]);
  });

  test('as an account goes to no other carrier, whom a colleague has chosen meanwhile', async () => {
    const held = (carrierCd: string) => ({ ...order(item('1', 1)), orderTypeCd: 'U', carrierCd });
    const headers = () => server.sent.filter(({ name }) => name === shopping('UpdateMiniHeaderInfo'));
    const type = async () => {
      await engine.syncOrderData(held('PARG'));
      host.orderData.carrierAccount = 'P-777';
    };
    await type();
    await engine.syncOrderData(held('CRSG'));
    await engine.updateOrderHeader();
    expect(headers().map((each) => block(each, 'headerInfo'))).toMatchObject([
      { carrierCd: 'PARG', carrierAccount: 'P-777' },
    ]);

    // Whoever closes the order hasn't said that it is to be saved.
    host.beginAnew();
    await type();
    answers[shopping('Order')] = held('CRSG');
    await engine.closeOrder();
    expect(headers()).toHaveLength(1);
  });

  test('for one customer is saved for another, whom a colleague has set meanwhile, only when it is saved again', async () => {
    const held = (shipToCustNo: string) => ({ ...order(item('1', 1)), orderTypeCd: 'U', shipToCustNo });
    const numbers = () =>
      server.sent
        .filter(({ name }) => name === shopping('UpdateMiniHeaderInfo'))
        .map((each) => block(each, 'headerInfo').poNumber);
    await engine.syncOrderData(held('100'));
    host.orderData.custPoNo = 'PO 7';
    answers[shopping('Order')] = held('200');
    const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
    onTestFinished(() => clock.mockRestore());
    expect([(await engine.updateOrderHeader()).success, numbers()]).toEqual([false, []]);
    expect(notices.shown.at(-1)).toContain('Order Changed: OCN 9000001 is for 200 - TX1200 by now.');
    answers[shopping('UpdateMiniHeaderInfo')] = { ...held('200'), custPoNo: 'PO 7' };
    expect([(await engine.updateOrderHeader()).success, numbers()]).toEqual([true, ['PO 7']]);

    // Whoever closes the order isn't there to save it again.
    host.orderData.custPoNo = 'PO 8';
    answers[shopping('Order')] = held('100');
    await engine.closeOrder();
    expect(numbers()).toEqual(['PO 7']);
  });

  test('stays after a failure; only the due date that was refused goes', async () => {
    begun();
    host.orderData.set({ custPoNo: 'PO 7', dueDate: new Date(2026, 2, 7) });
    answers['TorvekMobileShoppingCart.UpdateHeaderField'] = failed;
    await engine.setOrderDueDate(new Date(2026, 2, 7));
    expect(header()).toEqual(['PO 7', '', undefined, true]);
  });

  test('is refused with the server’s words', async () => {
    begun();
    host.orderData.custPoNo = 'X';
    const errors = { hasFatalHeaderErrors: true, headerErrorList: [' No PO. ', 'No date.'] };
    answers['TorvekMobileShoppingCart.UpdateMiniHeaderInfo'] = { ...order(), ...errors };
    expect(await engine.updateOrderHeader()).toMatchObject({ success: false, errorMsg: 'No PO.No date.' });
    host.orderData.custPoNo = 'Y';
    expect((await engine.updateOrderHeader({ silent: true })).success).toBe(true);
    host.orderData.custPoNo = 'Z';
    const reason = 'OE0409 ERROR: 903 AT LINE 7<br>RULE<br>The PO is closed.';
    answers['TorvekMobileShoppingCart.UpdateMiniHeaderInfo'] = { success: false, errors: { reason } };
    await engine.updateOrderHeader();
    expect(notices.shown).toContain('Error: The PO is closed.');
  });

  test('for the sources of a line is taken back when they are refused', async () => {
    begun({ ...item('1', 5), itemSourcing: [{ requestTo: 'TX2', transferQty: 5, requestType: 'T' }] });
    const [line] = host.cartItems.allRows;
    answers['TorvekMobileShoppingCart.UpdateItemSourcing'] = failed;
    await engine.clearSourcing(line!);
    expect(block(server.sent[0]!, 'sourcingInfo')).toMatchObject([{ transferQty: 0, transferQtyOrig: 5 }]);
    expect([line!.itemSourcing.rows[0]!.transferQty, line!.dirty]).toEqual([5, false]);
    answers['TorvekMobileShoppingCart.UpdateItemSourcing'] = order(item('1', 5));
    await engine.clearSourcing(line!);
    expect([line!.itemSourcing.rows[0]!.transferQty, line!.dirty]).toEqual([0, false]);
  });
});

describe('what others do', () => {
  const read = 'TorvekMobileShoppingCart.Order';

  test('with the order is seen on coming back to it, never over one’s own changes', async () => {
    begun(item('1', 1));
    host.cartItems.allRows[0]!.opQtyOrdered = 7;
    answers[read] = { ...order(item('1', 2), item('2', 1)), shipToCustNo: '100' };
    await engine.followOthers();
    expect([shown(), host.orderData.customerName]).toEqual([['1: 7', '2: 1'], '100']);

    let answer = (_reply: object) => {};
    answers[read] = () => new Promise((resolve) => (answer = resolve));
    const following = engine.followOthers();
    await expect.poll(() => server.names().filter((name) => name === read)).toHaveLength(2);
    answers['TorvekMobileShoppingCart.UpdateItems'] = order(item('1', 7), item('2', 3));
    await engine.updateCartItem(host.cartItems.allRows);
    answer(order(item('1', 1)));
    await following;
    expect([shown(), notices.shown]).toEqual([['1: 7', '2: 3'], []]);
  });

  test('with the order in a window beside this one is seen without coming back, and one’s own asks for nothing', async () => {
    begun(item('1', 1));
    answers[read] = order(item('1', 50));
    told.fire('told', new Set(['orders']));
    await new Promise((resolve) => setTimeout(resolve, 1_200));
    expect(server.names()).not.toContain(read);
    told.fire('told', new Set(['orders']), true);
    await expect.poll(shown).toEqual(['1: 50']);
  });

  test('with the people of the customer counts for the order, too', async () => {
    const person = { CONTACT_ID: '1', CONTACT_NAME: 'Ann', CONTACT_INTNET_ID: 'ann@old.example' };
    answers['CustomerContact.List'] = { rows: [person] };
    await engine.syncOrderData({ ...order(item('1', 1)), shipToCustNo: '100' });
    await engine.setOrderCustomer('TX1', '100');
    const known = () =>
      host.orderData.customerContacts?.allRows.map(({ CONTACT_INTNET_ID }) => CONTACT_INTNET_ID);
    await expect.poll(known).toEqual(['ann@old.example']);
    answers['CustomerContact.List'] = { rows: [{ ...person, CONTACT_INTNET_ID: 'ann@new.example' }] };
    told.fire('told', new Set(['contacts']));
    await expect.poll(known).toEqual(['ann@new.example']);
  });

  test('with a line and its order stays where one’s own change brings it along', async () => {
    begun({ ...item('1', 1), custComment: 'Blue' }, item('2', 1));
    const clock = vi.spyOn(Date, 'now');
    temporary(() => clock.mockRestore());
    let now = Date.now();
    const secondsLater = () => clock.mockReturnValue((now += 3_000));
    const theirs = { ...order({ ...item('1', 3), unitSellPrice: 1.5 }, item('2', 1)), custPoNo: 'P 1' };
    for (const name of [read, ...['UpdateItems', 'UpdateMiniHeaderInfo'].map((each) => shopping(each))])
      answers[name] = theirs;
    const sent = (name: string, part: string) =>
      block(
        server.sent.findLast((each) => each.name === shopping(name))!,
        part,
      );

    secondsLater();
    const [first, second] = host.cartItems.allRows;
    first!.custComment = 'Red';
    second!.opQtyOrdered = 4;
    await engine.updateCartItem([first!, second!]);
    expect(sent('UpdateItems', 'itemInfo')).toMatchObject([
      { opQtyOrdered: 3, unitSellPrice: 1.5, custComment: 'Red' },
      { opQtyOrdered: 4 },
    ]);
    answers[read] = order(item('1', 8), item('2', 1));
    secondsLater();
    await engine.addToCart([product('1', { qty: 2 })]);
    expect(sent('UpdateItems', 'itemInfo')).toMatchObject([{ opQtyOrdered: 10 }]);
    answers[read] = { ...theirs, custPoNo: 'P 2' };
    secondsLater();
    host.orderData.custReleaseNo = 'R 7';
    await engine.updateOrderHeader();
    expect(sent('UpdateMiniHeaderInfo', 'headerInfo')).toMatchObject({
      poNumber: 'P 2',
      custReleaseNo: 'R 7',
    });
  });

  const asked = () => server.names().filter((name) => name.startsWith(shopping('')));
  const line = () => host.cartItems.allRows[1]!;
  const changes = {
    removed: () => engine.removeFromCart(line()),
    changed: () => ((line().opQtyOrdered = 7), engine.updateCartItem(line())),
    priced: () => engine.updateMultipleItemFields(line(), () => ({ unitSellPrice: 1 })),
    'taken from elsewhere': () => engine.clearSourcing(line()),
    renamed: () => ((host.orderData.custPoNo = 'P 1'), engine.updateOrderHeader()),
    sourced: () => engine.autoSource(),
    'given another day': () => engine.setOrderDueDate(new Date(2031, 4, 6)),
    'given another line': () => engine.addToCart([product('3')]),
    'another customer’s': () => engine.setOrderCustomer('TX1', '200'),
  };

  test.each(Object.entries(changes).slice(0, 4))(
    'with a line whose number another one has by now leaves that when the first is %s',
    async (_, change) => {
      begun(item('1', 1), { ...item('2', 1), itemSourcing: [{ requestTo: 'TX6', transferQty: 1 }] });
      const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
      temporary(() => clock.mockRestore());
      answers[read] = order(item('1', 1), item('3', 50, '2'));
      await change();
      expect([asked(), shown()]).toEqual([[read], ['1: 1', '3: 50']]);
    },
  );

  test.each(Object.entries(changes))('who have placed it is told before it is %s', async (_, change) => {
    const lines = [item('1', 1), { ...item('2', 1), itemSourcing: [{ requestTo: 'TX6', transferQty: 1 }] }];
    await engine.syncOrderData({ ...order(...lines), orderTypeCd: 'U' });
    const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
    temporary(() => clock.mockRestore());
    answers[read] = { ...order(...lines), orderTypeCd: 'O' };
    person.confirm = false;
    await change();
    expect([asked(), shown()]).toEqual([[read], ['1: 1', '2: 1']]);
    expect(notices.shown).toEqual([expect.stringContaining('submitted')]);
    await change();
    expect(asked()).toHaveLength(2);
  });

  test.each([
    ['a price', 'only then', 'priced'],
    ['a price', 'before', 'priced'],
    ['a PO number', 'before', 'renamed'],
    ['a PO number', 'before the page was loaded anew', 'renamed'],
  ] as const)(
    'who have given it to another customer is told before %s that was typed for the former one holds, the order read %s',
    async (_, when, change) => {
      const lines = order(item('1', 1), item('2', 1));
      await engine.syncOrderData({ ...lines, shipToCustNo: '100' });
      const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
      temporary(() => clock.mockRestore());
      answers[read] = { ...lines, shipToCustNo: '200' };
      if (when !== 'only then') await engine.followOthers();
      if (when.endsWith('anew')) loadAnew();
      expect([(await changes[change]()).success, new Set(asked())]).toEqual([false, new Set([read])]);
      expect(notices.shown).toEqual([expect.stringContaining('OCN 9000001 is for 200 - TX1200 by now.')]);
      expect((await changes[change]()).success).toBe(true);
    },
  );

  test('with the places that a line comes from stays where one’s own asks another', async () => {
    begun(item('1', 20));
    const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
    temporary(() => clock.mockRestore());
    const theirs = { requestTo: 'TX6', transferQty: 8 };
    answers[read] = order({ ...item('1', 20), itemSourcing: [theirs] });
    const [line] = host.cartItems.allRows;
    line!.itemSourcing.add(new Source({ requestTo: 'LA2', transferQty: 3 }));
    await engine.updateItemSourcing(line!);
    const sent = server.sent.find(({ name }) => name === shopping('UpdateItemSourcing'))!;
    expect(block(sent, 'sourcingInfo')).toMatchObject([
      { sourceLoc: 'TX6', transferQty: 8 },
      { sourceLoc: 'LA2', transferQty: 3 },
    ]);
  });

  test.each([
    ['deleted', failed],
    ['submitted', { ...order(item('1', 1), item('2', 1)), orderTypeCd: 'O' }],
  ])('leads on with an order that was %s', async (what, answer) => {
    void engine.syncOrderData({ ...order(item('1', 1)), orderTypeCd: 'U' });
    answers['TorvekMobileShoppingCart.AddItems'] = answer;
    answers[read] = {};
    person.confirm = false;
    await engine.addToCart([product('2')]);
    await expect.poll(() => notices.shown).toContainEqual(expect.stringContaining(what));
    expect(host.orderData.OCN).toBe('9000001');
    if (what === 'submitted') return;
    person.confirm = true;
    await engine.addToCart([product('2')]);
    await expect.poll(() => [host.orderData.OCN, shown()]).toEqual(['', []]);
  });

  test.each([
    ['takes no order', 'SaveAsOrder', () => engine.submitOrder(false)],
    ['removes no line', 'RemoveItem', () => engine.removeFromCart(host.cartItems.allRows[0]!)],
    ['asks for nothing elsewhere', 'AutoSourcing', () => engine.autoSource()],
    ['changes no due date', 'UpdateHeaderField', () => engine.setOrderDueDate(new Date(2026, 2, 7))],
  ])('says why the server %s', async (_what, name, change) => {
    void engine.syncOrderData({ ...order(item('1', 1)), orderTypeCd: 'U' });
    const reason = 'The goods have left the house.';
    answers[`TorvekMobileShoppingCart.${name}`] = { success: false, errors: { reason } };
    expect((await change()).success).toBe(false);
    expect(notices.shown).toEqual([expect.stringContaining(reason)]);
  });

  test('says why the server doesn’t show the order: it may only be locked', async () => {
    begun(item('1', 1));
    answers[read] = { success: false, errors: { reason: 'J. Smith is changing the order.' } };
    await engine.followOthers();
    expect(notices.shown).toEqual([expect.stringMatching(/^(?!.*deleted).*J. Smith is changing/s)]);
  });

  test('says whether an order without an answer has been submitted', async () => {
    void engine.syncOrderData({ ...order(item('1', 1)), orderTypeCd: 'U' });
    answers['TorvekMobileShoppingCart.SaveAsQuote'] = new Error('lost');
    answers[read] = { ...order(item('1', 1)), orderTypeCd: 'U' };
    expect((await engine.submitOrder(true)).success).toBe(false);
    answers[read] = { ...order(item('1', 1)), orderTypeCd: 'Q' };
    expect((await engine.submitOrder(true)).success).toBe(true);
    expect([host.orderData.OCN, notices.shown]).toEqual([
      '',
      [expect.stringContaining('may have arrived'), expect.stringContaining('has been submitted')],
    ]);
  });

  test('says the same after a gateway has turned the second try away', async () => {
    void engine.syncOrderData({ ...order(item('1', 1)), orderTypeCd: 'U' });
    answers[read] = new Error('lost');
    for (const trouble of [new Error('lost'), new Response('busy', { status: 429 })]) {
      answers['TorvekMobileShoppingCart.SaveAsQuote'] = trouble;
      expect((await engine.submitOrder(true)).success).toBe(false);
    }
    answers[read] = { ...order(item('1', 1)), orderTypeCd: 'Q' };
    expect((await engine.submitOrder(true)).success).toBe(true);
    expect(notices.shown.at(-1)).toContain('The quote has been submitted');
  });

  test('is seen before the order is placed', async () => {
    begun(item('1', 1));
    const later = Date.now() + 60_000;
    const clock = vi.spyOn(Date, 'now').mockReturnValue(later);
    temporary(() => clock.mockRestore());
    answers[read] = { ...order(item('1', 50)), totalOrderAmt: 100, orderTypeCd: '' };
    const place = async () => (await engine.submitOrder(false)).success;
    expect([await place(), shown(), notices.shown]).toEqual([
      false,
      ['1: 50'],
      [expect.stringContaining('The total is now $100.00.')],
    ]);
    expect(server.names()).toEqual([read]);
    clock.mockReturnValue(later + 60_000);
    expect(await place()).toBe(true);
  });

  test('is seen before the order is placed, also where what was typed into the header has brought it', async () => {
    begun(item('1', 1));
    const left = Date.now();
    const clock = vi.spyOn(Date, 'now').mockReturnValue(left + 60_000);
    temporary(() => clock.mockRestore());
    answers[read] = answers[shopping('UpdateMiniHeaderInfo')] = {
      ...order(item('1', 1), item('2', 9)),
      custPoNo: 'P 1',
    };
    host.orderData.custPoNo = 'P 1';
    await engine.updateOrderHeader({ silent: true });
    expect([(await engine.submitOrder(false, left)).success, notices.shown]).toEqual([
      false,
      [expect.stringContaining('look through it again')],
    ]);
    // Also where the clock was ahead until then.
    clock.mockReturnValue(left);
    expect((await engine.submitOrder(false, left)).success).toBe(true);
  });

  test('is seen before the order is deleted, also where a quantity that is saved meanwhile has brought it', async () => {
    begun(item('1', 1));
    const asked = Date.now();
    const clock = vi.spyOn(Date, 'now').mockReturnValue(asked + 60_000);
    temporary(() => clock.mockRestore());
    answers[shopping('UpdateItems')] = order(item('1', 4), item('2', 9));
    const type = (quantity: number) => {
      host.cartItems.allRows[0]!.opQtyOrdered = quantity;
      void engine.updateCartItem(host.cartItems.allRows[0]!);
    };
    answers[read] = order(item('1', 1), item('2', 9));
    type(4);
    await engine.deleteOrder(asked);
    expect([shown(), notices.shown]).toEqual([
      ['1: 4', '2: 9'],
      [expect.stringContaining('changed meanwhile')],
    ]);
    expect(server.names()).not.toContain('Order.DeleteOrder');
    // One's own change is no news.
    clock.mockReturnValue(asked + 120_000);
    answers[read] = order(item('1', 4), item('2', 9));
    answers[shopping('UpdateItems')] = order(item('1', 5), item('2', 9));
    type(5);
    await engine.deleteOrder(asked + 90_000);
    expect(server.names()).toContain('Order.DeleteOrder');
  });

  test('waits for the files that were chosen for the customer before a phone has dropped the page', async () => {
    await engine.syncOrderData({ ...order(item('1', 1)), shipToCustNo: '100' });
    host.orderData.set({ emailToCustomer: true, attachmentToCustomer: true, chosenFiles: ['/plan'] });
    answers['Attachment.AttachmentList'] = failed;
    expect((await engine.submitOrder(false)).success).toBe(false);
    answers['Attachment.AttachmentList'] = { rows: [{ FILE_NAME: '/plan' }] };
    expect((await engine.submitOrder(false)).success).toBe(true);
    const placed = server.sent.filter(({ name }) => name === shopping('SaveAsOrder'));
    expect(placed.map(({ fields }) => fields.emailAttachments)).toEqual(['/plan;Order_Attachment_1']);
  });

  test('is not placed without a word where a colleague has removed a file that was chosen for the customer', async () => {
    await engine.syncOrderData({ ...order(item('1', 1)), shipToCustNo: '100' });
    const chosenFiles = ['/plan', '/price'];
    host.orderData.set({ emailToCustomer: true, attachmentToCustomer: true, chosenFiles });
    answers['Attachment.AttachmentList'] = { rows: chosenFiles.map((FILE_NAME) => ({ FILE_NAME })) };
    await host.orderData.list(orderLists.attachments).load();
    answers['Attachment.AttachmentList'] = { rows: [{ FILE_NAME: '/price' }] };
    const told = () => notices.shown.filter((each) => each.includes('no longer attached')).length;
    expect([(await engine.submitOrder(false)).success, told()]).toEqual([false, 1]);
    expect([(await engine.submitOrder(false)).success, told()]).toEqual([true, 1]);
    const placed = server.sent.filter(({ name }) => name === shopping('SaveAsOrder'));
    expect(placed.map(({ fields }) => fields.emailAttachments)).toEqual(['/price;Order_Attachment_1']);
  });

  test.each([
    ['another customer', { shipToCustNo: '200' }],
    ['another address', { shipToOverride: 'Y' }],
    ['another day', { dueDate: '2030-03-14' }],
    ['a service', { totalVas: 20 }],
    ['an order already', { orderTypeCd: 'O' }],
  ])('is seen before a quote is saved that has %s by now', async (_, theirs) => {
    const quote = { ...order(item('1', 1)), shipToCustNo: '100', orderTypeCd: 'Q' };
    await engine.syncOrderData(quote);
    const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
    temporary(() => clock.mockRestore());
    answers[read] = { ...quote, ...theirs };
    person.confirm = false;
    expect([(await engine.submitOrder(true)).success, server.names()]).toEqual([
      false,
      expect.not.arrayContaining([shopping('SaveAsQuote')]),
    ]);
    expect(notices.shown).toEqual([expect.stringContaining('meanwhile')]);
    expect(host.orderData.lacksCustomer).toBe(false);
    expect((await engine.submitOrder(true)).success).toBe(true);
  });

  test.each([
    ['deleted', 'Order.DeleteOrder', () => engine.deleteOrder()],
    ['emptied', shopping('RemoveItem'), () => engine.removeFromCart(host.cartItems.allRows[0]!)],
  ])('is seen before an order is %s that has been placed', async (_, operation, end) => {
    await engine.syncOrderData({ ...order(item('1', 1)), orderTypeCd: 'U' });
    const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
    temporary(() => clock.mockRestore());
    answers[read] = { ...order(item('1', 1)), orderTypeCd: 'O' };
    person.confirm = false;
    await end();
    expect(server.names()).not.toContain(operation);
    expect(notices.shown).toEqual([expect.stringContaining('submitted')]);
    await end();
    expect(server.names()).toContain(operation);
  });

  test('is taken up also when people have to sign in again, and nothing is sent when they leave', async () => {
    begun({ ...item('1', 1), custComment: 'Blue' });
    const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
    temporary(() => clock.mockRestore());
    const lost = { success: false, errors: { reason_code: 90001 } };
    answers[read] = answers[shopping('UpdateItems')] = lost;
    const change = () => {
      host.cartItems.allRows[0]!.opQtyOrdered = 5;
      return engine.updateCartItem(host.cartItems.allRows[0]!);
    };
    const changing = change();
    await expect.poll(() => link.expiries).toHaveLength(1);
    answers[read] = answers[shopping('UpdateItems')] = order({ ...item('1', 1), custComment: 'Red' });
    link.number++;
    await requestQueue.process();
    await changing;
    expect(block(server.sent.at(-1)!, 'itemInfo')).toMatchObject([{ opQtyOrdered: 5, custComment: 'Red' }]);

    for (const step of [change, () => engine.addToCart([product('1')]), () => engine.submitOrder(false)]) {
      begun(item('1', 1));
      clock.mockReturnValue(Date.now() + 60_000);
      answers[read] = lost;
      const [sent, asked] = [server.sent.length, link.expiries.length];
      const ending = step();
      await expect.poll(() => link.expiries.length).toBe(asked + 1);
      host.beginAnew();
      link.person!++;
      requestQueue.clear();
      await ending;
      expect(server.names().slice(sent)).toEqual([read]);
    }
  });

  test('is no matter where the server refuses a change only', async () => {
    begun(item('1', 1), item('2', 1));
    answers['TorvekMobileShoppingCart.RemoveItem'] = failed;
    answers[read] = order(item('1', 1));
    await engine.removeFromCart(host.cartItems.allRows[1]!);
    await expect.poll(shown).toEqual(['1: 1']);
    expect(notices.shown).toHaveLength(1);
  });
});

describe('a customer', () => {
  test('is loaded before the order begins, and told to the server afterwards', async () => {
    await engine.setOrderCustomer('TX1', '100');
    expect([engine.isPhantomOrder(), host.orderData.customerName]).toEqual([true, '100']);
    answers['Order.EmptyOrder'] = { ...order(), shipToCustNo: '100' };
    await engine.createEmptyOrder();
    expect([engine.isPhantomOrder(), host.orderData.OCN]).toEqual([false, '9000001']);

    answers['TorvekMobileShoppingCart.UpdateHeaderField'] = { ...order(), shipToCustNo: '300' };
    expect((await engine.setOrderCustomer('TX1', '200')).success).toBe(false);
    expect(host.orderData.shipToCustNo).toBe('100');
    // The server may write it as a number.
    answers['TorvekMobileShoppingCart.UpdateHeaderField'] = { ...order(), shipToCustNo: 200 };
    expect((await engine.setOrderCustomer('TX1', '200')).success).toBe(true);
    expect(host.orderData.shipToCustNo).toBe('200');
  });

  test.each([
    ['to the next one', 'TX1', '200'],
    ['to one of the same number at another branch', 'TX2', '100'],
  ])('leaves neither another address nor a carrier’s account %s', async (_who, tqLoc, number) => {
    const held: Record<string, unknown> = { custPoNo: '7', carrierAccount: 'X1', shipToOverride: 'Y' };
    const reply = (more: object) => Object.assign(held, order(item('1', 1)), more);
    answers['TorvekMobileShoppingCart.UpdateHeaderField'] = (sent: Sent) => {
      const { customerNo, ...place } = block(sent, 'customerInfo');
      return reply({ ...place, shipToCustNo: customerNo, carrierCd: `${place.tqLoc}${customerNo}` });
    };
    answers['Order.DeleteShipToOverrideSP'] = () => [reply({ ...held, shipToOverride: 'N' })];
    answers['TorvekMobileShoppingCart.UpdateMiniHeaderInfo'] = (sent: Sent) =>
      reply({ ...held, ...block(sent, 'headerInfo') });
    void engine.syncOrderData({ ...held, ...order(item('1', 1)) });
    await engine.setOrderCustomer('TX1', '100');
    expect(held).toMatchObject({ carrierAccount: 'X1', shipToOverride: 'Y' });
    // Typed before somebody sees whose order it is.
    host.orderData.carrierAccount = 'X2';
    await engine.setOrderCustomer(tqLoc, number);
    expect(held).toMatchObject({
      shipToCustNo: number,
      carrierCd: `${tqLoc}${number}`,
      custPoNo: '7',
      carrierAccount: '',
      shipToOverride: 'N',
    });
    const { custPoNo, carrierAccount, shipToOverride, dirty } = host.orderData;
    expect([custPoNo, carrierAccount, shipToOverride, dirty]).toEqual(['7', '', false, false]);
  });

  test('hears what may still be the former one’s, where no answer tells that it is gone', async () => {
    const held = { ...order(item('1', 1)), carrierAccount: 'X1', shipToOverride: 'Y' };
    answers[shopping('UpdateHeaderField')] = (sent: Sent) => ({
      ...held,
      shipToCustNo: block(sent, 'customerInfo').customerNo,
    });
    answers['Order.DeleteShipToOverrideSP'] = answers[shopping('UpdateMiniHeaderInfo')] = new Error('lost');
    void engine.syncOrderData(held);
    await engine.setOrderCustomer('TX1', '100');
    await engine.setOrderCustomer('TX1', '200');
    for (const name of ['Ship To Override', 'Carrier Account'])
      expect(notices.shown).toContainEqual(expect.stringContaining(`former customer’s "${name}"`));
  });

  test('finds their own stock numbers and comments in the order, not those of the one before', async () => {
    let lines = ['1', '2', '3', '4'].map((itemNo) => ({
      ...item(itemNo, 1),
      custStockNo: `A-${itemNo}`,
      custComment: itemNo === '2' ? 'By hand' : 'For A',
    }));
    lines.push({ ...item('5', 1), custStockNo: '', custComment: '' });
    const held = (shipToCustNo: string) => ({ ...order(...lines), shipToCustNo });
    answers[shopping('UpdateHeaderField')] = (sent: Sent) => {
      const { customerNo } = block(sent, 'customerInfo');
      // The server knows one of them itself.
      if (customerNo === '200') lines[3]!.custStockNo = 'B-4';
      return held(customerNo);
    };
    answers[shopping('UpdateItems')] = (sent: Sent) => {
      const sentLines: typeof lines = block(sent, 'itemInfo');
      lines = lines.map((line) => ({
        ...line,
        ...sentLines.find(({ itemNo }) => itemNo === line.itemNo),
      }));
      return held('200');
    };
    answers['TorvekMobileSOLRSearch.ProductDetail'] = ({ fields: { itemNo, customerNo } }: Sent) => {
      const customerStockNo = customerNo === '100' ? `A-${itemNo}` : itemNo === '1' ? 'B-1' : '';
      const custComment = customerNo === '100' ? 'For A' : '';
      return { itemList: itemNo === '3' ? [] : [{ itemNo, customerStockNo, custComment }] };
    };
    const numbers = () => host.cartItems.allRows.map(({ custStockNo }) => custStockNo);
    begun(...lines);
    await engine.setOrderCustomer('TX1', '100');
    expect(numbers()).toEqual(['A-1', 'A-2', 'A-3', 'A-4', '']);
    expect(server.names()).not.toContain(shopping('UpdateItems'));
    // Somebody may still think better of what they have typed.
    host.cartItems.allRows[4]!.opQtyOrdered = 70;
    await engine.setOrderCustomer('TX1', '200');
    expect(numbers()).toEqual(['B-1', '', '', 'B-4', '']);
    expect(lines[4]!.opQtyOrdered).toBe(1);
    expect(host.cartItems.allRows.map(({ custComment }) => custComment)).toEqual([
      '',
      'By hand',
      'For A',
      '',
      '',
    ]);
  });

  test('finds their own stock numbers in a long order without asking for all of them at once, also where an answer is lost', async () => {
    const lines = Array.from({ length: 60 }, (_, at) => ({ ...item(`${at + 1}`, 1), custStockNo: 'A' }));
    answers[shopping('UpdateHeaderField')] = (sent: Sent) => ({
      ...order(...lines),
      shipToCustNo: block(sent, 'customerInfo').customerNo,
    });
    let [asked, most] = [0, 0];
    answers['TorvekMobileSOLRSearch.ProductDetail'] = async ({ fields: { itemNo } }: Sent) => {
      most = Math.max(most, ++asked);
      // Whoever waits for an answer that is lost knows so last.
      const isLost = itemNo === '5';
      await new Promise((resolve) => setTimeout(resolve, isLost ? 50 : 0));
      asked--;
      if (isLost) return new Error('lost');
      return { itemList: [{ itemNo, customerStockNo: `B-${itemNo}` }] };
    };
    let numbers: readonly string[] = [];
    answers[shopping('UpdateItems')] = (sent: Sent) => {
      numbers = block(sent, 'itemInfo').map(({ custStockNo }: { custStockNo: string }) => custStockNo);
      return { ...order(...lines), shipToCustNo: '200' };
    };
    begun(...lines);
    await engine.setOrderCustomer('TX1', '200');
    const found = lines.filter(({ itemNo }) => itemNo !== '5');
    expect(numbers).toEqual(found.map(({ itemNo }) => `B-${itemNo}`));
    expect(most).toBeLessThan(30);
  });

  test('hears that a comment may be the former one’s, where no answer tells whose it is', async () => {
    const line = { ...item('1', 1), custComment: 'For A' };
    answers[shopping('UpdateHeaderField')] = (sent: Sent) => ({
      ...order(line),
      shipToCustNo: block(sent, 'customerInfo').customerNo,
    });
    answers['TorvekMobileSOLRSearch.ProductDetail'] = new Error('lost');
    begun(line);
    await engine.setOrderCustomer('TX1', '100');
    expect(notices.shown).toEqual([]);
    await engine.setOrderCustomer('TX1', '200');
    expect(notices.shown).toEqual([
      expect.stringContaining('stock number or comment that is not this customer’s'),
    ]);
  });

  test.each([
    ['200', ''],
    ['100', 'X1'],
  ])(
    'is the one whom the server has, when a change from 100 to 200 got no answer: %s',
    async (has, account) => {
      const held = (shipToCustNo: string, carrierAccount = 'X1') => ({
        ...order(),
        shipToCustNo,
        carrierAccount,
      });
      answers['TorvekMobileShoppingCart.UpdateMiniHeaderInfo'] = (sent: Sent) =>
        held(has, block(sent, 'headerInfo').carrierAccount);
      void engine.syncOrderData(held('100'));
      answers['TorvekMobileShoppingCart.UpdateHeaderField'] = held('100');
      await engine.setOrderCustomer('TX1', '100');
      answers['TorvekMobileShoppingCart.UpdateHeaderField'] = new Error('lost');
      answers['TorvekMobileShoppingCart.Order'] = held(has);
      expect((await engine.setOrderCustomer('TX1', '200')).success).toBe(has === '200');
      expect(host.orderData).toMatchObject({ shipToCustNo: has, customerName: has, carrierAccount: account });
    },
  );

  const held = (shipToCustNo: string, carrierAccount = 'X1') => ({
    ...order(),
    shipToCustNo,
    carrierAccount,
  });

  /** From the first customer to the second. */
  async function giveUnheard() {
    void engine.syncOrderData(held('100'));
    await engine.setOrderCustomer('TX1', '100');
    answers[shopping('UpdateHeaderField')] = new Error('lost');
    expect((await engine.setOrderCustomer('TX1', '200')).success).toBe(false);
  }

  test('who is chosen again, as nothing was heard, doesn’t get the former one’s carrier account', async () => {
    await giveUnheard();
    answers[shopping('UpdateHeaderField')] = answers[shopping('Order')] = held('200');
    answers[shopping('UpdateMiniHeaderInfo')] = held('200', '');
    expect((await engine.setOrderCustomer('TX1', '200')).success).toBe(true);
    const { shipToCustNo, carrierAccount } = host.orderData;
    expect([shipToCustNo, carrierAccount]).toEqual(['200', '']);
  });

  /** The customer couldn't be loaded when the order came. */
  const seenLater = (act: () => Promise<unknown>) => async () => {
    const known = answers['Customer.Customer'];
    answers['Customer.Customer'] = new Error('lost');
    await engine.followOthers();
    answers['Customer.Customer'] = known;
    await act();
  };

  test.each([
    ['looked at', false, () => engine.followOthers()],
    ['looked at, and was still the former one’s a moment before', true, () => engine.followOthers()],
    ['given to them again', false, seenLater(() => engine.setOrderCustomer('TX1', '200'))],
    ['to be placed', false, seenLater(() => engine.submitOrder(false))],
  ])(
    'who has the order after all, though nothing was heard, gets nothing of the former one once it is %s',
    async (_how, isLate, goOn) => {
      const held = (shipToCustNo: string, more = {}) => ({
        ...order({ ...item('1', 1), custStockNo: 'A-1' }),
        shipToCustNo,
        carrierAccount: 'X1',
        shipToOverride: 'Y',
        ...more,
      });
      void engine.syncOrderData(held('100'));
      await engine.setOrderCustomer('TX1', '100');
      answers[shopping('UpdateHeaderField')] = new Error('lost');
      answers[shopping('Order')] = isLate ? held('100') : new Error('lost');
      expect((await engine.setOrderCustomer('TX1', '200')).success).toBe(false);
      const read = () => server.names().filter((name) => name === shopping('Order'));
      await expect.poll(read).toHaveLength(2);
      await engine.followOthers();
      answers[shopping('Order')] = held('200');
      answers['Order.DeleteShipToOverrideSP'] = [held('200', { shipToOverride: 'N' })];
      const own = held('200', { shipToOverride: 'N', carrierAccount: '' });
      answers[shopping('UpdateMiniHeaderInfo')] = own;
      answers[shopping('UpdateItems')] = { ...own, items: [item('1', 1)] };
      await goOn();
      const left = () => {
        const { shipToCustNo, carrierAccount, shipToOverride } = host.orderData;
        return [shipToCustNo, carrierAccount, shipToOverride, host.cartItems.allRows[0]!.custStockNo];
      };
      await expect.poll(left).toEqual(['200', '', false, '']);
    },
  );

  /** An order as the server changes it, with something of its customer in each part. */
  function ofFirst() {
    const first = { shipToCustNo: '100', carrierAccount: 'X1', shipToOverride: 'Y' };
    let held = { ...order({ ...item('1', 1), custStockNo: 'A-1' }), orderTypeCd: 'U', ...first };
    const change = (more: object) => (held = { ...held, ...more });
    answers[shopping('Order')] = () => held;
    answers[shopping('UpdateHeaderField')] = (sent: Sent) =>
      change({ shipToCustNo: block(sent, 'customerInfo').customerNo });
    answers['Order.DeleteShipToOverrideSP'] = () => [change({ shipToOverride: 'N' })];
    answers[shopping('UpdateMiniHeaderInfo')] = (sent: Sent) =>
      change({ carrierAccount: block(sent, 'headerInfo').carrierAccount });
    answers[shopping('UpdateItems')] = (sent: Sent) =>
      change({ items: [{ ...item('1', 1), custStockNo: block(sent, 'itemInfo')[0].custStockNo }] });
    void engine.syncOrderData(held);
    return () => [
      held.shipToCustNo,
      held.shipToOverride,
      held.carrierAccount,
      (held.items[0] as any).custStockNo,
    ];
  }

  test.each([
    ['the change was answered', shopping('UpdateHeaderField')],
    ['the address was cleared', 'Order.DeleteShipToOverrideSP'],
    ['the account was cleared', shopping('UpdateMiniHeaderInfo')],
    ['the lines were reworded', shopping('UpdateItems')],
  ])(
    'gets nothing of the former one either where the page was loaded anew before %s',
    async (_when, name) => {
      const held = ofFirst();
      await engine.setOrderCustomer('TX1', '100');
      const answer = answers[name] as (sent: Sent) => unknown;
      let isSent = false;
      answers[name] = (sent: Sent) => {
        // The server has the change of the customer; nobody says so any more.
        if (name.endsWith('UpdateHeaderField')) answer(sent);
        isSent = true;
        return new Promise((end) => onTestFinished(() => end(failed)));
      };
      void engine.setOrderCustomer('TX1', '200');
      await expect.poll(() => isSent).toBe(true);
      answers[name] = answer;
      loadAnew();
      await engine.takeOver();
      await expect.poll(held).toEqual(['200', 'N', '', '']);
    },
  );

  test('who takes an order back from one who never came finds it as it was', async () => {
    const held = ofFirst();
    await engine.setOrderCustomer('TX1', '100');
    const before = held();
    answers['Customer.Customer'] = (sent: Sent) =>
      block(sent, 'customerInfo').customerNo === '200' ? failed : customerOf('100');
    expect((await engine.setOrderCustomer('TX1', '200')).success).toBe(false);
    expect((await engine.setOrderCustomer('TX1', '100')).success).toBe(true);
    host.orderData.custPoNo = 'PO 7';
    expect([(await engine.updateOrderHeader()).success, held()]).toEqual([true, before]);
  });

  test('gets nothing of the former one either where nobody has heard that the order is theirs before it is closed', async () => {
    const held = ofFirst();
    await engine.setOrderCustomer('TX1', '100');
    const [give, read] = ['UpdateHeaderField', 'Order'].map((name) => answers[shopping(name)]) as any[];
    answers[shopping('UpdateHeaderField')] = (sent: Sent) => (give(sent), new Error('lost'));
    answers[shopping('Order')] = new Error('lost');
    expect((await engine.setOrderCustomer('TX1', '200')).success).toBe(false);
    answers[shopping('Order')] = read;
    await engine.closeOrder();
    expect(held()).toEqual(['200', 'N', '', '']);
  });

  test('who has the order after all gets nothing of the former one either where another one was chosen meanwhile', async () => {
    answers[shopping('Order')] = held('100');
    await giveUnheard();
    vi.mocked(Date.now).mockReturnValue(Date.now() + 5_000);
    answers[shopping('Order')] = held('200');
    answers[shopping('UpdateMiniHeaderInfo')] = held('200', '');
    expect((await engine.setOrderCustomer('TX1', '300')).success).toBe(false);
    await expect
      .poll(() => [host.orderData.shipToCustNo, host.orderData.carrierAccount])
      .toEqual(['200', '']);
  });

  test('who is given an order but comes only later has nothing of the former one then', async () => {
    let held = { ...order(), shipToCustNo: '100', carrierAccount: 'X1' };
    answers[shopping('Order')] = () => held;
    answers[shopping('UpdateMiniHeaderInfo')] = (sent: Sent) =>
      (held = { ...held, carrierAccount: block(sent, 'headerInfo').carrierAccount });
    answers[shopping('UpdateHeaderField')] = () => (held = { ...held, shipToCustNo: '200' });
    await engine.syncOrderData(held);
    await engine.setOrderCustomer('TX1', '100');
    const known = answers['Customer.Customer'];
    answers['Customer.Customer'] = new Error('lost');
    expect((await engine.setOrderCustomer('TX1', '200')).success).toBe(false);
    answers['Customer.Customer'] = known;
    await engine.followOthers();
    await engine.refreshOrder();
    expect([held.carrierAccount, host.orderData.carrierAccount, host.orderData.dirty]).toEqual([
      '',
      '',
      false,
    ]);
  });

  test('who takes the place of one who never came finds no comment of whoever was before', async () => {
    let held = {
      ...order({ ...item('1', 1), custComment: 'For 100' }),
      shipToCustNo: '100',
      shipToOverride: 'Y',
    };
    answers[shopping('Order')] = () => held;
    answers[shopping('UpdateHeaderField')] = (sent: Sent) =>
      (held = { ...held, shipToCustNo: block(sent, 'customerInfo').customerNo });
    answers[shopping('UpdateItems')] = (sent: Sent) =>
      (held = { ...held, items: [{ ...item('1', 1), custComment: block(sent, 'itemInfo')[0].custComment }] });
    const cleared: unknown[] = [];
    answers['Order.DeleteShipToOverrideSP'] = ({ fields }: Sent) => {
      cleared.push(fields.customerNo);
      return [(held = { ...held, shipToOverride: 'N' })];
    };
    answers['TorvekMobileSOLRSearch.ProductDetail'] = ({ fields }: Sent) => ({
      itemList: [{ itemNo: '1', custComment: `For ${fields.customerNo}` }],
    });
    answers['Customer.Customer'] = (sent: Sent) => {
      const { customerNo } = block(sent, 'customerInfo');
      return customerNo === '200' ? failed : customerOf(customerNo);
    };
    await engine.syncOrderData(held);
    await engine.setOrderCustomer('TX1', '100');
    expect((await engine.setOrderCustomer('TX1', '200')).success).toBe(false);
    expect((await engine.setOrderCustomer('TX1', '300')).success).toBe(true);
    expect([cleared, held.items]).toMatchObject([['100'], [{ custComment: 'For 300' }]]);
  });

  test('who has the order after all gets no account that was typed for the former one', async () => {
    let held = { ...order(), shipToCustNo: '100', carrierAccount: '' };
    answers[shopping('Order')] = () => held;
    const accounts: string[] = [];
    answers[shopping('UpdateMiniHeaderInfo')] = (sent: Sent) => {
      accounts.push(block(sent, 'headerInfo').carrierAccount);
      return { ...held, carrierAccount: accounts.at(-1) };
    };
    await engine.syncOrderData(held);
    await engine.setOrderCustomer('TX1', '100');
    answers[shopping('UpdateHeaderField')] = new Error('lost');
    await engine.setOrderCustomer('TX1', '200');
    host.orderData.carrierAccount = 'X1';
    held = { ...held, shipToCustNo: '200' };
    vi.mocked(Date.now).mockReturnValue(Date.now() + 5_000);
    await engine.updateOrderHeader();
    await engine.refreshOrder();
    expect([accounts.includes('X1'), host.orderData.carrierAccount]).toEqual([false, '']);
  });

  test('finds no comment of one before them, who had the order though nothing was heard of that', async () => {
    let held = { ...order({ ...item('1', 1), custComment: 'For 100' }), shipToCustNo: '100' };
    answers[shopping('Order')] = () => held;
    answers[shopping('UpdateItems')] = (sent: Sent) => {
      const { custComment } = block(sent, 'itemInfo')[0];
      return (held = { ...held, items: [{ ...item('1', 1), custComment }] });
    };
    answers['TorvekMobileSOLRSearch.ProductDetail'] = ({ fields: { itemNo, customerNo } }: Sent) => ({
      itemList: [{ itemNo, custComment: `For ${customerNo}` }],
    });
    await engine.syncOrderData(held);
    await engine.setOrderCustomer('TX1', '100');
    answers[shopping('UpdateHeaderField')] = new Error('lost');
    await engine.setOrderCustomer('TX1', '200');
    held = { ...held, shipToCustNo: '200' };
    vi.mocked(Date.now).mockReturnValue(Date.now() + 5_000);
    answers[shopping('UpdateHeaderField')] = () => (held = { ...held, shipToCustNo: '300' });
    expect((await engine.setOrderCustomer('TX1', '300')).success).toBe(true);
    await engine.refreshOrder();
    expect(held.items).toMatchObject([{ custComment: 'For 300' }]);
  });

  test('gets nothing of the former one either where those couldn’t be loaded', async () => {
    const held = (shipToCustNo: string, more = {}) => ({ ...order(item('1', 1)), shipToCustNo, ...more });
    const theirs = { shipToOverride: 'Y', carrierAccount: 'X1' };
    const known = answers['Customer.Customer'];
    answers['Customer.Customer'] = new Error('lost');
    await engine.syncOrderData(held('100', theirs));
    answers[shopping('UpdateHeaderField')] = () => {
      answers['Customer.Customer'] = known;
      return held('200', theirs);
    };
    answers['Order.DeleteShipToOverrideSP'] = [held('200', { ...theirs, shipToOverride: 'N' })];
    answers[shopping('UpdateMiniHeaderInfo')] = held('200', { shipToOverride: 'N', carrierAccount: '' });
    expect((await engine.setOrderCustomer('TX1', '200')).success).toBe(true);
    expect(host.orderData).toMatchObject({ shipToCustNo: '200', shipToOverride: false, carrierAccount: '' });
  });

  test.each([
    ['nobody’s yet', []],
    ['a colleague’s choice', ['100', '300']],
  ])('who gets an order late that was %s is no news to whoever gave it to them', async (_whose, before) => {
    let held = order(item('1', 1));
    await engine.syncOrderData(held);
    for (const shipToCustNo of before) await engine.syncOrderData((held = { ...held, shipToCustNo }));
    answers[shopping('UpdateHeaderField')] = new Error('lost');
    answers[shopping('Order')] = held;
    expect((await engine.setOrderCustomer('TX1', '200')).success).toBe(false);
    await engine.followOthers();
    answers[shopping('Order')] = { ...order(item('1', 1)), shipToCustNo: '200' };
    await engine.followOthers();
    host.orderData.custPoNo = 'PO 7';
    expect((await engine.updateOrderHeader()).success).toBe(true);
  });

  test('keeps the address that a colleague has typed who gave them the order, as that had not come', async () => {
    const held = (shipToCustNo: string, more = {}) => ({ ...order(item('1', 1)), shipToCustNo, ...more });
    void engine.syncOrderData(held('100'));
    await engine.setOrderCustomer('TX1', '100');
    answers[shopping('UpdateHeaderField')] = new Error('lost');
    answers[shopping('Order')] = held('100');
    await engine.setOrderCustomer('TX1', '200');
    const later = Date.now() + 600_000;
    vi.mocked(Date.now).mockReturnValue(later);
    await engine.followOthers();
    answers[shopping('Order')] = held('200', { shipToOverride: 'Y', carrierAccount: 'X9' });
    await engine.followOthers();
    await engine.refreshOrder();
    expect(host.orderData).toMatchObject({ shipToCustNo: '200', shipToOverride: true, carrierAccount: 'X9' });
    expect(server.names()).not.toContain('Order.DeleteShipToOverrideSP');
  });

  test('goes on with an order that is theirs or nobody’s, and another one’s stays', async () => {
    begun();
    const hidden = notices.shown.length;
    answers['TorvekMobileShoppingCart.UpdateHeaderField'] = { ...order(), shipToCustNo: '100' };
    for (const _tap of [1, 2])
      expect((await engine.orderFor({ tqLoc: 'TX1', customerNo: '100' })).success).toBe(true);
    expect([host.orderData.shipToCustNo, host.orderData.OCN, notices.shown.length]).toEqual([
      '100',
      '9000001',
      hidden,
    ]);
    const sent = server.sent.length;
    person.confirm = false;
    expect((await engine.orderFor({ tqLoc: 'TX1', customerNo: '200' })).success).toBe(false);
    expect([host.orderData.shipToCustNo, server.sent.length]).toEqual(['100', sent]);
    expect(notices.shown.length).toBe(hidden + 1);
  });

  test('of whom the server says nothing gets no new order, and the open one stays', async () => {
    begun(item('1', 1));
    answers['Customer.Customer'] = {};
    expect((await engine.createNewOrderWith({ tqLoc: 'TX1', customerNo: '100' })).success).toBe(false);
    expect([shown(), notices.shown.at(-1)]).toEqual([
      ['1: 1'],
      'Error: There was a problem creating the new order.',
    ]);
  });

  test('doesn’t get what they order now into an order that they have placed before, unasked', async () => {
    const placed = { ...order(item('1', 1)), shipToCustNo: '100', orderTypeCd: 'O' };
    answers['TorvekMobileShoppingCart.Order'] = placed;
    await engine.openOrder('TX1', '9000001', { route: false });
    const asked = notices.shown.length;
    expect((await engine.orderFor({ tqLoc: 'TX1', customerNo: '100' })).success).toBe(true);
    expect([notices.shown.length, host.orderData.OCN, host.orderData.shipToCustNo]).toEqual([
      asked + 1,
      '',
      '100',
    ]);
  });

  test('is named to whoever adds what they found among the products of another one', async () => {
    answers['TorvekMobileShoppingCart.AddItems'] = { ...order(item('1', 1)), shipToCustNo: '100' };
    await engine.orderFor({ tqLoc: 'TX1', customerNo: '100' });
    const told = async (account: string | null) => {
      const { success, warning } = await engine.addToCart([Object.assign(product('1'), { account })]);
      return [success, warning?.message];
    };
    expect(await told('TX1 200')).toEqual([true, 'Added to the open order, which is for 100 - TX1100.']);
    answers['TorvekMobileShoppingCart.UpdateItems'] = answers['TorvekMobileShoppingCart.AddItems'];
    expect([await told('TX1 100'), await told(null)]).toEqual([
      [true, undefined],
      [true, undefined],
    ]);
  });

  test('who can’t be loaded keeps the order from changing, until they are', async () => {
    const load = answers['Customer.Customer'];
    const reason = 'The account is closed.';
    answers['Customer.Customer'] = { success: false, errors: { reason } };
    answers['TorvekMobileShoppingCart.Order'] = { ...order(item('1', 1)), shipToCustNo: '100' };
    await engine.openOrder('TX1', '9000001', { route: false });
    expect(notices.shown).toEqual([expect.stringContaining(reason)]);
    expect(host.orderData.customerName).toBe('No Customer Selected');
    const refused = await engine.addToCart([product('1')]);
    expect([refused.success, refused.errorMsg]).toEqual([false, expect.stringContaining('customer')]);
    expect([shown(), server.names()]).toEqual([['1: 1'], expect.not.arrayContaining([/Items/])]);
    answers['Customer.Customer'] = load;
    answers['TorvekMobileShoppingCart.UpdateItems'] = { ...order(item('1', 2)), shipToCustNo: '100' };
    await engine.addToCart([product('1')]);
    expect([shown(), host.orderData.customerName]).toEqual([['1: 2'], '100']);
  });

  test.each([
    ['who is there', customerOf('100')],
    ['who couldn’t be loaded', failed],
  ])('%s keeps the prices of the order when they are chosen again', async (_, found) => {
    const load = answers['Customer.Customer'];
    answers['Customer.Customer'] = found;
    answers[shopping('Order')] = { ...order(item('1', 1)), shipToCustNo: '100' };
    await engine.openOrder('TX1', '9000001', { route: false });
    answers['Customer.Customer'] = load;
    expect((await engine.setOrderCustomer('TX1', '100')).success).toBe(true);
    expect([host.orderData.customerName, server.names()]).toEqual([
      '100',
      expect.not.arrayContaining([shopping('UpdateHeaderField')]),
    ]);
  });

  test('who is chosen again where the order doesn’t come keeps its prices, too', async () => {
    await engine.syncOrderData({ ...order(item('1', 1)), shipToCustNo: '100' });
    const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
    onTestFinished(() => clock.mockRestore());
    expect((await engine.setOrderCustomer('TX1', '100')).errorMsg).toContain('problem');
    expect(server.names()).not.toContain(shopping('UpdateHeaderField'));
  });
});

describe('another order', () => {
  const open = (tqLoc: string) => engine.openOrder(tqLoc, '9000002', { route: false });

  test('is opened after a question, elsewhere too, and people return to their first location', async () => {
    void engine.syncOrderData({ ...order(item('1', 1)), orderTypeCd: 'U' });
    person.confirm = false;
    expect((await open('TX2')).success).toBe(false);
    expect([server.sent.length, shown()]).toEqual([0, ['1: 1']]);
    expect(notices.shown.at(-1)).toContain('OCN TX1 9000001');

    person.confirm = true;
    const errors = { reason_code: 10000, reason: 'It is closed.' };
    answers['TorvekMobileShoppingCart.Order'] = { success: false, errors };
    expect((await open('TX2')).success).toBe(false);
    expect(notices.shown.at(-1)).toContain(errors.reason);
    expect([user.currentRollup?.id, host.locAfterOrder, shown()]).toEqual(['TX1', null, ['1: 1']]);

    answers['TorvekMobileShoppingCart.Order'] = order(item('5', 1));
    await open('TX2');
    await open('TX3');
    expect([user.currentRollup?.id, host.locAfterOrder, shown()]).toEqual(['TX3', 'TX1', ['5: 1']]);
    await engine.closeOrder();
    expect([user.currentRollup?.id, host.locAfterOrder, shown()]).toEqual(['TX1', null, []]);
  });

  test('leads people back to where they were before the order of another tab led them elsewhere', async () => {
    user.currentRollup = user.fetchRollupNode('TX2');
    keptOrder.write('ANN', { order: JSON.stringify({ tqLoc: 'TX2' }), home: 'TX1' });
    answers['TorvekMobileShoppingCart.Order'] = order(item('5', 1));
    await open('TX3');
    await engine.closeOrder();
    expect(user.currentRollup?.id).toBe('TX1');
  });

  test('leads people to its location also where they had none', async () => {
    user.currentRollup = null;
    answers['TorvekMobileShoppingCart.Order'] = order(item('5', 1));
    await open('TX2');
    expect([user.currentRollup, host.locAfterOrder]).toMatchObject([{ id: 'TX2' }, null]);
    await engine.closeOrder();
    expect([user.currentRollup, shown()]).toMatchObject([{ id: 'TX2' }, []]);
  });

  test('goes on being confirmed to the address that the server knows', async () => {
    const confirmed = { emailToCustomer: true, emailToCustomerAddress: 'gate@x.example' };
    answers['TorvekMobileShoppingCart.Order'] = { ...order(item('5', 1)), ...confirmed, shipToCustNo: '100' };
    await open('TX1');
    const { shipToCustNo, emailToCustomer, emailToCustomerAddress } = host.orderData;
    expect([shipToCustNo, { emailToCustomer, emailToCustomerAddress }]).toEqual(['100', confirmed]);
  });

  test('is confirmed as was chosen before it was left, unless it is another customer’s or placed by now', async () => {
    let held = { ...order(item('1', 1)), orderTypeCd: 'U', shipToCustNo: '100' };
    answers['TorvekMobileShoppingCart.Order'] = (sent: Sent) =>
      block(sent, 'orderInfo').orderCtlNo === '9000001' ? held : { ...held, orderCtlNo: '9000002' };
    const reopen = () => engine.openOrder('TX1', '9000001', { route: false });
    const chosen = () => {
      const { orderContactName, emailToCustomer, emailToCustomerAddress } = host.orderData;
      return [orderContactName, emailToCustomer, emailToCustomerAddress];
    };
    await reopen();
    const jane = { CONTACT_ID: '4', CONTACT_NAME: 'Jane', CONTACT_INTNET_ID: 'jane@x.example' };
    host.orderData.set({ orderContact: Contact.read(jane), emailToCustomer: true });
    host.orderData.emailToCustomerAddress = 'gate@x.example';
    await open('TX1');
    expect(chosen()).toEqual(['', false, '']);
    await reopen();
    expect(chosen()).toEqual(['Jane', true, 'gate@x.example']);
    await engine.closeOrder();
    for (const change of [{ shipToCustNo: '200' }, { orderTypeCd: 'O' }]) {
      const before = held;
      held = { ...held, ...change };
      await reopen();
      expect(chosen()).toEqual(['', false, '']);
      held = before;
    }
  });

  test('isn’t opened where people may only look', async () => {
    const rights = { USERID: 'ANN', OP_ORDER_ENTRY_UPD: 'Y' };
    user.set({ accessControl: rights });
    const change = 'TqMobileRollup.ChangeLocation';
    answers[change] = ({ fields }: Sent) => ({
      accessControl: fields.change_to_tq_loc === 'TX1' ? rights : { USERID: 'ANN' },
    });
    // What they had found at their own location would be gone.
    const moved = vi.fn<() => void>();
    onTestFinished(user.on('rollup_changed', moved));
    expect((await open('TX2')).success).toBe(false);
    expect([user.currentRollup?.id, host.locAfterOrder, user.hasAccess('placeOrder')]).toEqual([
      'TX1',
      null,
      true,
    ]);
    // Pages of other tests may ask for something meanwhile.
    const last = server.sent.findLast(({ name }) => name === change);
    expect([moved.mock.calls, last?.fields.change_to_tq_loc]).toEqual([[], 'TX1']);
    expect(notices.shown).toEqual(['Open Order: You may look at TX2, but not order there.']);
  });

  test('that is saved or deleted is gone although the location stays; one that is left stays with it', async () => {
    answers['TorvekMobileShoppingCart.Order'] = order(item('5', 1));
    await open('TX2');
    answers['TqMobileRollup.ChangeLocation'] = failed;
    await engine.closeOrder();
    expect(shown()).toEqual(['5: 1']);
    const shownTab = vi.fn<(type: string) => Promise<null>>(async () => null);
    setPages({ ...pages, showTab: shownTab });
    await engine.submitOrder(true);
    expect(shownTab).toHaveBeenCalledWith('om_panel_cart_tab');
    expect([shown(), user.currentRollup?.id, host.locAfterOrder]).toEqual([[], 'TX2', 'TX1']);
    expect(notices.shown).toContain('Success!: The quote has been submitted.\nOCN\n9000001');
  });

  test('is left also by whoever may no longer go back to where they came from', async () => {
    answers['TorvekMobileShoppingCart.Order'] = order(item('5', 1));
    await open('TX2');
    user.set({ rolluptree: [branch('TX2')] });
    await engine.closeOrder();
    expect([shown(), user.currentRollup?.id, host.locAfterOrder]).toEqual([[], 'TX2', null]);
  });

  test.each([
    ['the one that is open', () => begun(item('1', 1)), ['1: 1']],
    ['one that was placed in another tab', () => {}, []],
  ])('doesn’t open where somebody would lose what they write about %s', async (_which, begin, stays) => {
    begin();
    const mayEndAll = vi.fn<(tab?: string) => Promise<boolean>>(async () => false);
    onTestFinished(setPages({ ...pages, mayEndAll }));
    expect((await open('TX1')).success).toBe(false);
    expect((await engine.createNewOrderWith({ tqLoc: 'TX1', customerNo: '1' })).success).toBe(false);
    expect(mayEndAll.mock.calls).toEqual([['om_panel_cart_tab'], ['om_panel_cart_tab']]);
    expect([server.sent.length, shown()]).toEqual([0, stays]);
  });

  test('begins only once all is sent that was changed in the one before', async () => {
    begun(item('1', 1), item('2', 1));
    answers['TorvekMobileShoppingCart.UpdateItems'] = order(item('1', 5), item('2', 5));
    const lines = [...host.cartItems.allRows];
    for (const line of lines) {
      line.qty = 5;
      void engine.updateCartItem(line);
    }
    await engine.closeOrder();
    const changed = server.sent.filter(({ name }) => name.endsWith('.UpdateItems'));
    expect(changed.map((sent) => block(sent, 'itemInfo')[0].orderLineNo)).toEqual(['1', '2']);
    expect(shown()).toEqual([]);
  });

  test.each([
    ['is closed', () => engine.closeOrder()],
    ['makes room for another', () => open('TX1')],
    ['is left by whoever signs out', () => Promise.all([...signIn.lastSteps].map((step) => step()))],
  ])('that %s keeps the numbers that were typed and not sent, unless it is placed', async (_case, leave) => {
    const typed = () =>
      server.sent
        .filter(({ name }) => name.endsWith('.UpdateMiniHeaderInfo'))
        .map((sent) => block(sent, 'headerInfo').poNumber);
    for (const [orderTypeCd, kept] of [
      ['O', []],
      ['U', ['PO 7']],
    ] as const) {
      answers['TorvekMobileShoppingCart.UpdateMiniHeaderInfo'] = { ...order(item('1', 1)), custPoNo: 'PO 7' };
      host.beginAnew();
      await engine.syncOrderData({ ...order(item('1', 1)), orderTypeCd });
      host.orderData.custPoNo = 'PO 7';
      await leave();
      expect(typed()).toEqual(kept);
    }
  });

  test.each([
    ['was saved only at the second try', 2],
    ['came late', 1],
  ])(
    'keeps the number that another tab has saved while one was typed here, also where its header %s before',
    async (_when, tries) => {
      const begun = { ...order(item('1', 1)), orderTypeCd: 'U' };
      await engine.syncOrderData(begun);
      const saved = { ...begun, custReleaseNo: '7' };
      const replies = [new Error('lost')];
      answers['TorvekMobileShoppingCart.UpdateMiniHeaderInfo'] = () => replies.shift() ?? saved;
      host.orderData.custReleaseNo = '7';
      for (let tried = 0; tried < tries; tried++) await engine.updateOrderHeader();
      answers['TorvekMobileShoppingCart.Order'] = saved;
      await engine.followOthers();
      host.orderData.custPoNo = '47';
      host.orderData.custReleaseNo = '8';
      answers['TorvekMobileShoppingCart.Order'] = { ...saved, custPoNo: '4711' };
      await engine.closeOrder();
      const sent = server.sent.filter(({ name }) => name.endsWith('.UpdateMiniHeaderInfo'));
      expect(sent.slice(tries).map((each) => block(each, 'headerInfo'))).toMatchObject([
        { poNumber: '4711', custReleaseNo: '8' },
      ]);
    },
  );

  test('keeps no number that was typed before a colleague gave it to another customer', async () => {
    const begun = { ...order(item('1', 1)), orderTypeCd: 'U' };
    await engine.syncOrderData({ ...begun, shipToCustNo: '100' });
    host.orderData.custPoNo = 'PO 7';
    answers[shopping('Order')] = { ...begun, shipToCustNo: '200' };
    // People have come back to it since.
    vi.mocked(Date.now).mockReturnValue(Date.now() + 60_000);
    await engine.followOthers();
    await engine.closeOrder();
    expect(server.names()).not.toContain(shopping('UpdateMiniHeaderInfo'));
  });

  test('keeps nobody signed in by a number that the server refuses', async () => {
    await engine.syncOrderData({ ...order(item('1', 1)), orderTypeCd: 'U' });
    answers['TorvekMobileShoppingCart.UpdateMiniHeaderInfo'] = failed;
    host.orderData.custPoNo = 'PO 7';
    await Promise.all([...signIn.lastSteps].map((step) => step()));
    expect(header().at(-1)).toBe(false);
  });

  const tried = () => server.sent.filter(({ name }) => name.endsWith('.UpdateMultipleItemFields'));

  test.each([
    ['is opened', () => open('TX1')],
    ['of somebody else may follow', () => Promise.all([...signIn.lastSteps].map((step) => step()))],
  ])('%s only once prices that were tried out are what they were', async (_case, leave) => {
    begun(item('1', 1));
    answers['TorvekMobileShoppingCart.UpdateMultipleItemFields'] = (sent: Sent) =>
      order({ ...item('1', 1), unitSellPrice: block(sent, 'itemInfo').unitSellPrice });
    await engine.updateMultipleItemFields(host.cartItems.allRows[0]!, () => ({ unitSellPrice: 9 }));
    // Somebody copies another order meanwhile.
    await engine.endTrials('7');
    expect(tried()).toHaveLength(1);
    await leave();
    expect(tried().map((each) => block(each, 'itemInfo').unitSellPrice)).toEqual([9, 2]);
  });

  test('is copied or ordered elsewhere only once its last change has arrived', async () => {
    begun(item('1', 1));
    let answer = (_reply: object) => {};
    answers['TorvekMobileShoppingCart.UpdateItems'] = () => new Promise((resolve) => (answer = resolve));
    const [line] = host.cartItems.allRows;
    line!.opQtyOrdered = 7;
    void engine.updateCartItem(line!);
    const settled: string[] = [];
    const ends = ['9000001', '7'].map((ocn) => engine.endTrials(ocn).then(() => settled.push(ocn)));
    await expect.poll(() => server.names()).toContain('TorvekMobileShoppingCart.UpdateItems');
    expect(settled).toEqual(['7']);
    answer(order(item('1', 7)));
    await Promise.all(ends);
  });

  test('takes a price that was tried out back the next time where the server has not answered', async () => {
    begun(item('1', 1));
    const name = 'TorvekMobileShoppingCart.UpdateMultipleItemFields';
    const answered = (sent: Sent) =>
      order({ ...item('1', 1), unitSellPrice: block(sent, 'itemInfo').unitSellPrice });
    answers[name] = answered;
    await engine.updateMultipleItemFields(host.cartItems.allRows[0]!, () => ({ unitSellPrice: 9 }));
    answers[name] = new Error('network');
    const aTurn = () => new Promise((resolve) => setTimeout(resolve));
    await aTurn();
    // The lines of the order, where somebody reads them, end it before they are loaded: once.
    const reading = told.on('told', () => void engine.endTrials());
    await engine.endTrials();
    await aTurn();
    reading();
    answers[name] = answered;
    for (const _twice of [1, 2]) await engine.endTrials();
    expect(tried().map((each) => block(each, 'itemInfo').unitSellPrice)).toEqual([9, 2, 2]);
    expect(host.cartItems.allRows[0]!.unitSellPrice).toBe(2);
  });

  test('takes back a price that the server was to work out, also where its answer is lost', async () => {
    begun(item('1', 1));
    const [line] = host.cartItems.allRows;
    const name = 'TorvekMobileShoppingCart.UpdateMultipleItemFields';
    answers[name] = new Error('lost');
    await engine.updateMultipleItemFields(line!, () => ({ reprice: 'P' }));
    begun({ ...item('1', 1), unitSellPrice: 9 });
    answers[name] = order(item('1', 1));
    await engine.endTrials();
    expect([tried().length, line!.unitSellPrice, line!.trial]).toEqual([2, 2, null]);
  });

  test('buys a line at its former cost again where only the line has gone back to it', async () => {
    begun({ ...item('1', 1), unitCost: 7 });
    const [line] = host.cartItems.allRows;
    answers['TorvekMobileShoppingCart.UpdateMultipleItemFields'] = (sent: Sent) =>
      order({ ...item('1', 1), unitCost: block(sent, 'itemInfo').unitCost });
    await engine.updateMultipleItemFields(line!, () => ({ unitCost: 4, updatePOCost: true }));
    await engine.updateMultipleItemFields(line!, () => ({ unitCost: 7 }));
    await engine.endTrials();
    const costs = tried().map((each) => block(each, 'itemInfo'));
    expect(costs.map(({ unitCost, updatePOCost }) => [unitCost, updatePOCost])).toEqual([
      [4, 'Y'],
      [7, 'N'],
      [7, 'Y'],
    ]);
  });

  test('keeps the price that a colleague has given a line while another was tried out', async () => {
    begun(item('1', 1));
    const [line] = host.cartItems.allRows;
    answers['TorvekMobileShoppingCart.UpdateMultipleItemFields'] = order({
      ...item('1', 1),
      unitSellPrice: 9,
    });
    await engine.updateMultipleItemFields(line!, () => ({ unitSellPrice: 9 }));
    begun({ ...item('1', 1), unitSellPrice: 5 });
    await engine.endTrials();
    expect([tried().length, line!.unitSellPrice]).toEqual([1, 5]);
  });

  test('that was placed elsewhere at a price that is tried out here keeps it', async () => {
    const placed = { ...order({ ...item('1', 1), unitSellPrice: 9 }), orderTypeCd: 'U' };
    await engine.syncOrderData({ ...order(item('1', 1)), orderTypeCd: 'U' });
    answers['TorvekMobileShoppingCart.UpdateMultipleItemFields'] = placed;
    await engine.updateMultipleItemFields(host.cartItems.allRows[0]!, () => ({ unitSellPrice: 9 }));
    await engine.syncOrderData({ ...placed, orderTypeCd: 'O' });
    await engine.endTrials();
    expect([tried().length, host.cartItems.tried.length]).toEqual([1, 0]);
  });

  test('takes no answer that was meant for the one before', async () => {
    begun(item('1', 1));
    let answer = (_reply: object) => {};
    answers['TorvekMobileShoppingCart.UpdateItems'] = () => new Promise((resolve) => (answer = resolve));
    const adding = engine.addToCart([product('1')]);
    await expect.poll(() => server.names()).toContain('TorvekMobileShoppingCart.UpdateItems');
    host.beginAnew();
    answer(order(item('1', 2)));
    await adding;
    expect([shown(), host.orderData.OCN]).toEqual([[], '']);
  });
});
