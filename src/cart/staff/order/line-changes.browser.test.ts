/*
 * Plays whole scenes between the staff engine and a scripted server, then checks the cart, the
 * notices and the requests. `answers` maps an operation to its reply: an object, a function of
 * what was sent, or an Error for an answer that gets lost. `begun` puts an order in place as if it
 * had been read, and `shown` gives its lines as "item: quantity". Many tests change `answers`
 * halfway, so the order of assignments and awaits is the scene itself. What recurs is an addition
 * whose answer is lost: it must be neither doubled nor forgotten.
 */
import { describe, expect, test, vi } from 'vitest';
import { notice } from '../../../data/request/notice';
import { changes as told } from '../../../data/changes';
import type { Sent } from '../../../data/request/testing';
import { session, signIn, user } from '../../../data/session/current';
import { Source } from './source';
import { StaffEngine } from './staff-engine';
import {
  answers,
  begun,
  block,
  engine,
  failed,
  host,
  item,
  link,
  notices,
  open,
  order,
  person,
  product,
  server,
  shopping,
  shown,
  withOrder,
} from './testing';

withOrder();

describe('products', () => {
  test('begin an order, of which there is one however quickly two are added', async () => {
    let lines: object[] = [];
    // The reply repeats all that was added so far, because an answer stands for the whole order.
    // With the newest item alone, item 1 would drop out of the cart when item 2 arrives.
    answers['TorvekMobileShoppingCart.AddItems'] = (sent: Sent) => {
      const added = block(sent, 'itemList').map((each: any) => item(each.itemNo, each.quantity));
      return order(...(lines = [...lines, ...added]));
    };
    // Both calls start before either has an answer. The second must wait for the first, or it too
    // would go out without an order number and begin an order of its own.
    await Promise.all([engine.addToCart([product('1')]), engine.addToCart([product('2', { qty: 4 })])]);
    expect(server.sent.map((sent) => block(sent, 'orderInfo').orderCtlNo)).toEqual([undefined, '9000001']);
    expect(shown()).toEqual(['1: 1', '2: 4']);
  });

  test('that somebody still wanted when they had gone don’t go into the order of whoever comes next', async () => {
    void engine.syncOrderData({ ...order(item('1', 1)), shipToCustNo: '' });
    const { orderData } = host;
    // The person changes while this first request is under way. The addition of item 3 and the
    // order for customer 100 are waiting behind it by then, and so outlive the one who wanted
    // them.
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
    // Leaves time for a request that should not be sent to show up; without the pause the check
    // below could pass too early.
    await new Promise((later) => setTimeout(later, 50));
    answers['TorvekMobileShoppingCart.AddItems'] = {
      ...order(item('2', 1), item('4', 1)),
      orderCtlNo: '9000002',
    };
    expect((await engine.addToCart([product('4')])).success).toBe(true);
    const added = server.sent.filter(({ name }) => name.endsWith('AddItems'));
    // Item 3 is missing on purpose: it was wanted by the person who has gone, and item 4 by the
    // one who came next.
    expect(added.map((sent) => block(sent, 'itemList')[0].itemNo)).toEqual(['4']);
    // Nor does it become that of the customer for whom they were about to order.
    expect(server.sent.map(({ name }) => name)).not.toContain(shopping('UpdateHeaderField'));
  });

  // The two moments differ in which request the person leaves during. Either it is the action
  // itself, or the action's answer is lost and they leave during the reading of the order that
  // follows.
  describe.each([
    ['before the answer', false],
    ['while it was looked for', true],
  ])('are nothing to whoever comes after somebody who has left %s', (_when, isLost) => {
    // Item 1 is on the order already, so adding it raises a quantity through `UpdateItems`; item 3
    // is not, so it goes through `AddItems`.
    test.each([
      ['gave the order to a customer', 'UpdateHeaderField', () => engine.setOrderCustomer('TX1', '100')],
      ['placed it', 'SaveAsOrder', () => engine.submitOrder(false)],
      ['added to it', 'AddItems', () => engine.addToCart([product('3')])],
      ['raised a quantity', 'UpdateItems', () => engine.addToCart([product('1')])],
    ])('and %s', async (_what, name, act) => {
      begun(item('1', 1));
      const theirs = { ...order(item('1', 1)), orderTypeCd: 'O', shipToCustNo: '100' };
      // After the change of person this still returns the first one's order. An engine that took
      // the answer as it comes would put 9000001 with item 1 over the 9000002 that is now open.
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
      // The notices must be empty too: news of how the first person's request went is of no use to
      // the second.
      expect([host.orderData.orderCtlNo, shown(), notices.shown]).toEqual(['9000002', ['2: 1'], []]);
    });
  });

  test('raise the quantity of their line, except made-to-order ones, what has left the house and what comes back', async () => {
    begun(item('1', 1.1), { ...item('9', 1), groupSerial: 'Z01' });
    answers['TorvekMobileShoppingCart.UpdateItems'] = order(item('1', 3.3));
    await engine.addToCart([product('1', { qty: 2.2 })]);
    expect(server.names()).toEqual(['TorvekMobileShoppingCart.UpdateItems']);
    // In floating point 1.1 + 2.2 gives 3.3000000000000003, so the exact 3.3 shows that the sum is
    // rounded before it is sent.
    expect(block(server.sent[0]!, 'itemInfo')).toMatchObject([
      { orderLineNo: '1', opQtyOrdered: 3.3, dirty: 'Y' },
    ]);
    expect([shown(), host.cartItems.allRows[0]!.dirty]).toEqual([['1: 3.3'], false]);
    await engine.addToCart([product('9', { groupSerial: 'Z01', tqno: '7Z01' })]);
    // Neither a line of status "CL" nor one with a negative quantity may be raised. With the "Z01"
    // item above, that makes three additions as new lines.
    for (const line of [{ ...item('5', 1), itemStatus: 'CL' }, item('5', -5)]) {
      begun(line);
      await engine.addToCart([product('5')]);
    }
    expect(server.names().slice(1)).toEqual(Array(3).fill('TorvekMobileShoppingCart.AddItems'));
  });

  // The last column is what stays in the cart. Item 1 stands at 2 and 5 more are wanted, so it
  // reads 7 if all goes well and 2 again if either request fails; item 3 stays once it has been
  // added.
  test.each([
    ['AddItems', ['1: 2']],
    ['UpdateItems', ['1: 2', '3: 1']],
    ['nothing', ['1: 7', '3: 1']],
  ])(
    'of which some are there already leave their quantities as they were when %s fails',
    async (failing, left) => {
      begun(item('1', 2));
      let meanwhile: readonly string[] = [];
      // Looked at from within the request, this catches the cart before any answer: item 1 already
      // reads 7, while item 3 waits for the server. The reply then still says 2 for item 1, and
      // the 7 must outlast it to be sent by `UpdateItems`.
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
    // The server does take the new quantity, 1 + 5 = 6, and just the answer is lost. So `one`
    // changes before the error is returned.
    answers['TorvekMobileShoppingCart.UpdateItems'] = (sent: Sent) => {
      one = item('1', block(sent, 'itemInfo')[0].opQtyOrdered);
      return lost;
    };
    const { success, added } = await engine.addToCart(both);
    // Item 3 was confirmed and is reported in `added`, though the whole call failed. The caller
    // can thus try again with the rest alone.
    expect([success, added]).toEqual([false, [both[1]]]);
    answers['TorvekMobileShoppingCart.Order'] = () => order(one, item('3', 1));
    // The order now shows 6, which is what the lost request had asked for. The goods count as
    // added, but `success` is false because this second try sent nothing itself.
    expect(await engine.addToCart([both[0]!])).toEqual({ success: false, added: [both[0]] });
    expect([shown(), notices.shown]).toEqual([
      ['1: 6', '3: 1'],
      [expect.stringContaining('may have arrived'), expect.stringContaining('has arrived after all')],
    ]);
    // The answer is lost again, yet the order can be read and has 6 + 5 = 11, which is enough to
    // call it a success. People know of the earlier 5 by now, so these are 5 more.
    expect((await engine.addToCart([both[0]!])).success).toBe(true);
    expect(shown()).toEqual(['1: 11', '3: 1']);
  });

  test('of which nothing is heard are added once, however often people try', async () => {
    let lines = [item('1', 1)];
    begun(...lines);
    const lost = new Error('lost');
    // Stands for a request that reaches the server and whose answer doesn't come back: the lines
    // grow, and the caller gets an error.
    const arrive = (sent: Sent) => {
      const added = block(sent, 'itemList').map((each: any) => item(each.itemNo, each.quantity));
      lines = [...lines, ...added];
      return lost;
    };
    answers['TorvekMobileShoppingCart.AddItems'] = arrive;
    answers['TorvekMobileShoppingCart.Order'] = () => order(...lines);
    answers['TorvekMobileShoppingCart.UpdateItems'] = () => order(...(lines = [item('1', 3), lines[1]!]));
    const both = [product('1', { qty: 2 }), product('2')];
    // Although the answer to the addition is lost, the order that is read next has item 2, so the
    // call goes on to raise item 1 and succeeds without a notice.
    expect([(await engine.addToCart(both)).success, shown()]).toEqual([true, ['1: 3', '2: 1']]);

    answers['TorvekMobileShoppingCart.Order'] = lost;
    const add = async (itemNo = '4') => (await engine.addToCart([product(itemNo)])).success;
    // With the order unreadable too, nobody can tell whether item 4 has arrived. The second try
    // must not send it again, for `arrive` would then append a second line, which the next check
    // would show.
    expect([await add(), await add(), shown()]).toEqual([false, false, ['1: 3', '2: 1']]);
    answers['TorvekMobileShoppingCart.Order'] = () => order(...lines);
    expect([await add(), shown()]).toEqual([false, ['1: 3', '2: 1', '4: 1']]);
    expect(notices.shown).toEqual([
      expect.stringContaining('may have arrived'),
      expect.stringContaining('timed out'),
      expect.stringContaining('has arrived after all'),
    ]);

    // This time the request is lost on its way and `lines` stays as it is. Item 1 then goes and
    // item 6 comes, but neither is item 5, so the next try has to send it.
    answers['TorvekMobileShoppingCart.AddItems'] = lost;
    expect(await add('5')).toBe(false);
    // What else has come and gone since tells nothing of it.
    lines = [...lines.slice(1), item('6', 1)];
    answers['TorvekMobileShoppingCart.AddItems'] = () => order(...lines, item('5', 1));
    expect([await add('5'), shown()]).toEqual([true, ['2: 1', '4: 1', '6: 1', '5: 1']]);
  });

  // The last two columns are the order before and after the addition. Between them they cover a
  // raised line, a new line, and an order that has no number yet when the page is loaded anew.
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
        // Copies what is persisted at the very moment of the request. The new engine can know of
        // the addition from this alone, so it must have been noted before the request went out.
        kept = JSON.stringify(host.orderData.getData({ persist: true, serialize: true }));
        return new Promise((resolve) => (answer = resolve));
      };
      answers[shopping('Order')] = { ...order(...has), orderTypeCd: 'U' };
      // Needed where the addition begins the order: what was kept then has no number, and the
      // order has to be found among those that ANN entered.
      answers['TorvekMobileTransactions.OrderManagementOrderList'] = {
        orders: [{ ORDER_CTL_NO: '9000001', ENTERED_BY: 'ANN' }],
      };
      const before = engine.addToCart([product('1')]);
      await expect.poll(() => kept).not.toBe('');
      const later = new StaffEngine(host);
      const orderData = later.buildOrderData(JSON.parse(kept));
      // Both are replaced, so that nothing of the first engine's order or lines is left in the
      // host to help the second.
      Object.assign(host, { orderData, cartItems: later.buildCart() });
      const { success } = await later.addToCart([product('1')]);
      expect([success, shown()]).toEqual([
        false,
        has.map(({ itemNo, opQtyOrdered }) => `${itemNo}: ${opQtyOrdered}`),
      ]);
      // One request in all, from the first engine; the second found the goods in the order and
      // sent none.
      expect(server.names().filter((each) => each.endsWith(name))).toHaveLength(1);
      // Whoever has read that wants more of it.
      answers[shopping('UpdateItems')] = order(item('1', 7));
      expect((await later.addToCart([product('1')])).success).toBe(true);
      // The first engine still waits for its answer. It has to get one, or `before` would never
      // settle and the test would hang.
      answer(failed);
      await before;
    },
  );

  // These items share the number 99999999, so the manufacturer's part number has to tell them
  // apart. "Seal" is asked for and comes back as "SEAL", so case must not count.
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
    // HOSE is new in the order and has the same item number, but it isn't the seal. The seal is
    // therefore tried again, and its answer is lost once more.
    expect(await add('Seal')).toBe(false);
    answers[shopping('Order')] = order(own('BELT'), own('HOSE'), own('SEAL'));
    answers[shopping('AddItems')] = order(own('BELT'), own('HOSE'), own('SEAL'), own('PUMP'));
    // The answer to the pump also brings the seal of the earlier tries. That must not wipe out the
    // memory of them, or the seal would now be sent a second time.
    expect([await add('Pump'), await add('Seal')]).toEqual([true, false]);
    expect(notices.shown.at(-1)).toContain('has arrived after all');
  });

  test('that come late are added once, also where a gateway has turned the second try away', async () => {
    let lines = [item('1', 1)];
    begun(...lines);
    answers['TorvekMobileShoppingCart.Order'] = () => order(...lines);
    // The 429 turns away the second try and says nothing of the first, which may still arrive. If
    // it were taken as a refusal of the goods, the third try would send them again.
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
    // Item 3 goes through although item 2 is still in doubt, and its answer shows that item 2 has
    // come. The next try for item 2 must still be told so instead of raising it to 2.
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
    // Reads the order again; the callback says whether people are looking at it. If they are, they
    // have seen item 2, and a further try means one more of it. If not, that try is taken for a
    // repetition.
    await engine.followOthers(() => isSeen);
    answers['TorvekMobileShoppingCart.UpdateItems'] = order(item('1', 1), item('2', 2));
    expect([await add(), shown()]).toEqual([isSeen, ['1: 1', isSeen ? '2: 2' : '2: 1']]);
  });

  test('that come late one by one are still added once where people then try them together', async () => {
    let lines = [item('1', 1)];
    begun(...lines);
    answers[shopping('Order')] = () => order(...lines);
    answers[shopping('AddItems')] = new Error('lost');
    // Added one at a time, so that each is in doubt by itself; the try below then asks for both in
    // one call and must settle them separately.
    for (const itemNo of ['2', '3']) await engine.addToCart([product(itemNo)]);
    lines = [...lines, item('3', 1)];
    const { success, added } = await engine.addToCart([product('2'), product('3')]);
    // Item 3 has arrived and is reported as added, while the answer for item 2 is lost again. The
    // call fails as a whole but says which part is done.
    expect([success, added?.map(({ itemNo }) => itemNo), shown()]).toEqual([false, ['3'], ['1: 1', '3: 1']]);
  });

  test('join an order that has begun without an answer with others', async () => {
    // This constant is the order as the server has it, and hides the imported helper `begun`
    // within this test.
    const begun = { ...order(item('1', 1)), orderTypeCd: 'U' };
    const list = 'TorvekMobileTransactions.OrderManagementOrderList';
    answers[shopping('AddItems')] = answers[list] = new Error('lost');
    await engine.addToCart([product('1')]);
    answers[list] = { orders: [{ ORDER_CTL_NO: '9000001', ENTERED_BY: 'ANN' }] };
    answers[shopping('Order')] = begun;
    answers[shopping('AddItems')] = { ...begun, items: [item('1', 1), item('2', 1)] };
    // The order with item 1 is found in the list, and after the question item 2 joins it. Item 1
    // isn't sent again and stays at 1.
    expect([(await engine.addToCart([product('2')])).success, shown()]).toEqual([true, ['1: 1', '2: 1']]);
    expect(notices.shown.at(-1)).toContain('Go on with that order?');
  });

  test('whose line people have counted by hand since nothing was heard of them are added again', async () => {
    begun(item('1', 4));
    answers[shopping('Order')] = () => order(item('1', 4));
    answers[shopping('UpdateItems')] = new Error('lost');
    const add = async (qty: number) => (await engine.addToCart([product('1', { qty })])).success;
    // The order can be read and still has 4, so the 5 more have not arrived and the quantity goes
    // back to 4.
    expect([await add(5), shown()]).toEqual([false, ['1: 4']]);
    const arrive = (sent: Sent) => order(item('1', block(sent, 'itemInfo')[0].opQtyOrdered));
    answers[shopping('UpdateItems')] = arrive;
    const [line] = host.cartItems.allRows;
    // The 9 is chosen to be misleading: it equals 4 + 5, the result that the lost request would
    // have had. Once people have saved a quantity by hand, it must not be taken for the late
    // arrival.
    line!.qty = 9;
    await engine.updateCartItem(line!);
    answers[shopping('Order')] = () => order(item('1', 9));
    // The 2 more are sent on top of the counted 9, which gives 11.
    expect([await add(2), shown()]).toEqual([true, ['1: 11']]);
  });

  test('whose line people have removed since it was raised late are added again', async () => {
    answers['TorvekMobileShoppingCart.UpdateItems'] = new Error('lost');
    begun(item('1', 1), item('2', 1));
    const add = async () => (await engine.addToCart([product('1', { qty: 4 })])).success;
    expect(await add()).toBe(false);
    // The lost request has come through late, 1 + 4 = 5. Then the order is read without item 1, so
    // there is no line to raise and the 4 must go in as a new one.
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
    // Two ways for the list to fail, a lost answer and an empty reply. Neither may be read as
    // "there is no such order", for then the goods would be sent again.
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
    // 9000001 alone fits: ANN entered it, once the padding after the name is cut off, and it holds
    // item 1 twice. 9000004 is BEN's, 9000003 is of type "O", and 9000002 holds item 2.
    const orders = [row('9000001', 'ANN     '), row('9000004', 'BEN'), row('9000003'), row('9000002')];
    answers['TorvekMobileTransactions.OrderManagementOrderList'] = { orders };
    expect([await add(), count(), host.orderData.OCN, shown()]).toEqual([false, 1, '9000001', ['1: 2']]);
    expect(notices.shown.slice(2)).toEqual([expect.stringContaining('OCN 9000001')]);

    host.beginAnew();
    person.confirm = false;
    // Adding after `beginAnew` is a new beginning, so it is sent, the second time in all. The
    // order found for it is declined, which leaves the cart without a number and the next try free
    // to send.
    expect([await add(), host.orderData.OCN]).toEqual([false, '']);
    answers['TorvekMobileShoppingCart.AddItems'] = order(item('1', 2));
    expect([await add(), count()]).toEqual([true, 3]);
  });

  test('are nothing to whoever comes while somebody is asked about the order that has begun with them', async () => {
    const list = 'TorvekMobileTransactions.OrderManagementOrderList';
    answers[shopping('AddItems')] = answers[list] = new Error('lost');
    await engine.addToCart([product('1')]);
    answers[list] = { orders: [{ ORDER_CTL_NO: '9000001', ENTERED_BY: 'ANN' }] };
    answers[shopping('Order')] = { ...order(item('1', 1)), orderTypeCd: 'U' };
    // The change of person happens while the question is open. Its "no" would let the goods be
    // sent again, and they would end up in 9000002, which belongs to the next person.
    const asking = vi.spyOn(notice, 'confirm').mockImplementation(async () => {
      link.person = 2;
      host.beginAnew();
      void engine.syncOrderData({ ...order(item('2', 1)), orderCtlNo: '9000002' });
      return false;
    });
    await engine.addToCart([product('1')]);
    expect(asking).toHaveBeenCalledOnce();
    expect(server.names().filter((name) => name === shopping('AddItems'))).toHaveLength(1);
  });

  test('that begin an order without an answer aren’t those of another one in a further tab', async () => {
    // The note in local storage says that ANN has begun 9000001 in another tab. The order matches
    // in person, item and quantity, and the note is what keeps it from being taken for this tab's.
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
    // The answer brings the lines of item 1 the other way round. They keep their places, and the 5
    // goes to the line numbered 2; item 2 is gone and item 4 comes last.
    begun(item('1', 5, '2'), item('1', 1, '1'), item('4', 1, '4'));
    expect(shown()).toEqual(['1: 1', '1: 5', '4: 1']);
    expect(host.cartItems.allRows.slice(0, 2)).toEqual([first, second]);
  });

  // Both parts have the same line number and differ in their suffix, so a match by number alone
  // would mix up their quantities.
  test('of one number stay apart where a part of them was shipped, however often the order comes', async () => {
    const part = (orderLineSuf: string, quantity: number) => ({ ...item('1', quantity), orderLineSuf });
    begun(part('00', 3), part('01', 1));
    begun(part('00', 3), part('01', 2));
    expect(shown()).toEqual(['1: 3', '1: 2']);
    answers['TorvekMobileShoppingCart.UpdateMultipleItemFields'] = order(part('01', 5));
    await engine.updateMultipleItemFields(host.cartItems.allRows[1]!, () => ({ unitCost: 1 }));
    // The answer to a changed field may name that line alone, and part "00" stays. In an order
    // that is read whole, as next, a part that is absent is gone.
    expect(shown()).toEqual(['1: 3', '1: 5']);
    begun(part('01', 5));
    expect(shown()).toEqual(['1: 5']);
    const [line] = host.cartItems.allRows;
    begun(part('02', 2), part('01', 3));
    expect([line!.orderLineSuf, line!.qty, shown()]).toEqual(['01', 3, ['1: 3', '1: 2']]);
  });

  // Item 1 costs 2 in the customer's currency and 3 in the location's. Switching between them is
  // no edit, hence the false in each row, and a line that comes after the switch follows it. Where
  // both currencies are USD, the price is the customer's 2 again, even with "F" chosen.
  test('show their amounts in the currency of the order, which is the customer’s where there is no other', () => {
    const at = (FUNCTIONAL_CURRENCY_CODE: string, line: object) =>
      engine.syncOrderData({ ...order(line), locationProfile: { FUNCTIONAL_CURRENCY_CODE } });
    const prices = () =>
      host.cartItems.allRows.map(({ price, displayCurrencyCd, dirty }) => [price, displayCurrencyCd, dirty]);
    void at('CAD', { ...item('1', 1), exchUnitSellPrice: 3 });
    expect(prices()).toEqual([[2, 'USD', false]]);
    host.orderData.set({ displayCurrencyType: 'F' });
    expect(prices()).toEqual([[3, 'CAD', false]]);
    void at('CAD', { ...item('2', 1), exchUnitSellPrice: 4 });
    expect(prices()).toEqual([[4, 'CAD', false]]);
    void at('USD', item('2', 1));
    expect(prices()).toEqual([[2, 'USD', false]]);
  });

  test('are removed once, and never from the order that has come after theirs', async () => {
    begun(item('1', 1), item('2', 1));
    const [line, other] = host.cartItems.allRows;
    answers['TorvekMobileShoppingCart.RemoveItem'] = order(item('2', 1, '1'));
    // The second call starts before the first is answered and must not send a request of its own,
    // which might hit the line that has taken over the number.
    await Promise.all([engine.removeFromCart(line!), engine.removeFromCart(line!)]);
    host.beginAnew();
    begun(item('3', 1, '2'));
    // `other` is a line of the order that was left. Neither removing it nor clearing its sources
    // may reach the server, as the new order could have a line under the same number.
    await engine.removeFromCart(other!);
    await engine.clearSourcing(other!);
    expect([server.names().length, shown()]).toEqual([1, ['3: 1']]);
  });

  test('that no catalogue has stay where a colleague has removed another one, whose number they have by now', async () => {
    const unlisted = (mfgPartNo: string) => ({ ...item('99999999', 1, '1'), mfgPartNo });
    begun(unlisted('Shaft'), item('2', 1));
    const [shaft] = host.cartItems.allRows;
    // Gear now has both the item number and the line number that Shaft had. A request to remove
    // Shaft by those would remove Gear, so none may be sent.
    begun(unlisted('Gear'), item('2', 1));
    await engine.removeFromCart(shaft!);
    expect([server.names(), shown()]).toEqual([[], ['2: 1', '99999999: 1']]);
  });

  test('are neither gone nor told as added where the answer lacks their order', async () => {
    begun(item('1', 1));
    // The server claims success without sending the order. That isn't enough: the quantity goes
    // back from 4 to 1, and people hear that item 2 may have arrived.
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
    // The call has failed already; the cart is put right by a reading of the order that may come
    // later, hence the polling.
    await expect.poll(shown).toEqual(['2: 1']);
  });

  test('stay beside one that is removed, also where the answer to that says nothing of them', async () => {
    begun(item('1', 1), item('2', 1));
    // An answer without an order could also mean that the last line is gone and the order with it.
    // Item 2 was still there, so the order is read again instead of being ended.
    answers['TorvekMobileShoppingCart.RemoveItem'] = { success: true };
    answers['TorvekMobileShoppingCart.Order'] = order(item('2', 1));
    expect((await engine.removeFromCart(host.cartItems.allRows[0]!)).success).toBe(true);
    expect([host.orderData.OCN, shown()]).toEqual(['9000001', ['2: 1']]);
  });

  test('end the order with the last of them, and bring people home', async () => {
    answers['TorvekMobileShoppingCart.Order'] = { ...order(item('1', 1)), tqLoc: 'TX2' };
    await engine.openOrder('TX2', '9000001', { route: false });
    expect([user.currentRollup?.id, shown()]).toEqual(['TX2', ['1: 1']]);
    // The same bare answer as for a removal among several lines, but here the line was the last
    // one, so the order ends. People go back from TX2, where the order took them, to their own
    // branch TX1.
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
    // Shifts the clock so that the order no longer counts as freshly read. A clock put back by a
    // day must have that effect too, although the time since the reading is then negative.
    vi.spyOn(Date, 'now').mockReturnValue(Date.now() + later);
    answers[shopping('Order')] = order(item('1', 1));
    const remove = () => engine.removeFromCart(host.cartItems.allRows[0]!);
    expect((await remove()).warning?.message).toContain('only line');
    expect([server.names(), shown()]).toEqual([[shopping('Order')], ['1: 1']]);
    // People have now been told that it is the last line, so asking again means that they want the
    // order to end.
    await remove();
    expect(server.names()).toContain(shopping('RemoveItem'));
  });

  test('end no order either where a quantity that is saved behind the question has brought that', async () => {
    begun(item('1', 1), item('2', 1));
    // The time at which people were asked. The saved quantity then brings an order in which item 2
    // is missing, so their consent was given before they could know that this would end it.
    const asked = Date.now();
    vi.spyOn(Date, 'now').mockReturnValue(asked + 60_000);
    answers[shopping('Order')] = answers[shopping('UpdateItems')] = order(item('1', 4));
    const [line] = host.cartItems.allRows;
    line!.opQtyOrdered = 4;
    await engine.updateCartItem(line!);
    expect((await engine.removeFromCart(line!, asked)).warning?.message).toContain('only line');
    // The same call with a question asked after that news goes through.
    await engine.removeFromCart(line!, Date.now());
    expect(server.names().at(-1)).toBe(shopping('RemoveItem'));
  });

  test('stay where an answer lacks the order', async () => {
    begun(item('1', 1));
    await engine.syncOrderData(undefined);
    expect([host.orderData.OCN, shown()]).toEqual(['9000001', ['1: 1']]);
  });
});

test('what was typed for the sources of a line is taken back when they are refused', async () => {
  begun({ ...item('1', 5), itemSourcing: [{ requestTo: 'TX2', transferQty: 5, requestType: 'T' }] });
  const [line] = host.cartItems.allRows;
  answers['TorvekMobileShoppingCart.UpdateItemSourcing'] = failed;
  await engine.clearSourcing(line!);
  // Clearing sends the row with 0 and its former 5 beside it instead of leaving the row out. After
  // the refusal the 5 is back, and the line counts as unchanged.
  expect(block(server.sent[0]!, 'sourcingInfo')).toMatchObject([{ transferQty: 0, transferQtyOrig: 5 }]);
  expect([line!.itemSourcing.rows[0]!.transferQty, line!.dirty]).toEqual([5, false]);
  answers['TorvekMobileShoppingCart.UpdateItemSourcing'] = order(item('1', 5));
  await engine.clearSourcing(line!);
  expect([line!.itemSourcing.rows[0]!.transferQty, line!.dirty]).toEqual([0, false]);
});

test('what others do with the places that a line comes from stays where one’s own asks another', async () => {
  begun(item('1', 20));
  // Makes the order old enough to be read again before sending. That reading brings the
  // colleague's 8 from TX6, which go along in the request together with the 3 from LA2.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
  const theirs = { requestTo: 'TX6', transferQty: 8 };
  answers[shopping('Order')] = order({ ...item('1', 20), itemSourcing: [theirs] });
  const [line] = host.cartItems.allRows;
  line!.itemSourcing.add(new Source({ requestTo: 'LA2', transferQty: 3 }));
  await engine.updateItemSourcing(line!);
  const sent = server.sent.find(({ name }) => name === shopping('UpdateItemSourcing'))!;
  expect(block(sent, 'sourcingInfo')).toMatchObject([
    { sourceLoc: 'TX6', transferQty: 8 },
    { sourceLoc: 'LA2', transferQty: 3 },
  ]);
});

describe('an order', () => {
  const tried = () => server.sent.filter(({ name }) => name.endsWith('.UpdateMultipleItemFields'));

  // Two ways to leave an order: opening another one, and the steps that run before somebody else
  // may sign in. Both must wait for the price to be put back.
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
    // 9 is the price tried out and 2 the one that the line had before.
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
    // The copy of 9000001 has to wait for the quantity 7 that is still on its way, or it would be
    // made from the old one. Order 7 has no change under way and settles at once.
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
    // The failed attempt keeps the trial, so the first round sends 2 again; once that is answered,
    // the second round has nothing left to send.
    for (const _twice of [1, 2]) await engine.endTrials();
    expect(tried().map((each) => block(each, 'itemInfo').unitSellPrice)).toEqual([9, 2, 2]);
    expect(host.cartItems.allRows[0]!.unitSellPrice).toBe(2);
  });

  test('takes back a price that the server was to work out, also where its answer is lost', async () => {
    begun(item('1', 1));
    const [line] = host.cartItems.allRows;
    const name = 'TorvekMobileShoppingCart.UpdateMultipleItemFields';
    answers[name] = new Error('lost');
    // No price is sent here, as the server works it out, and its answer is lost. The former price
    // of 2 must be kept all the same, so that the 9 found later can be taken back.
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
    // The line is at 7 again, but this request doesn't pass the cost on to the purchase, where the
    // last word was 4. Ending the trial therefore has to send 7 once more, now with "Y".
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
    // The price is now 5, neither the 9 tried out nor the former 2, so somebody else has set it.
    // Going back to 2 would undo their work, and no second request is sent.
    begun({ ...item('1', 1), unitSellPrice: 5 });
    await engine.endTrials();
    expect([tried().length, line!.unitSellPrice]).toEqual([1, 5]);
  });

  test('that was placed elsewhere at a price that is tried out here keeps it', async () => {
    const placed = { ...order({ ...item('1', 1), unitSellPrice: 9 }), orderTypeCd: 'U' };
    await engine.syncOrderData({ ...order(item('1', 1)), orderTypeCd: 'U' });
    answers['TorvekMobileShoppingCart.UpdateMultipleItemFields'] = placed;
    await engine.updateMultipleItemFields(host.cartItems.allRows[0]!, () => ({ unitSellPrice: 9 }));
    // The type goes from "U" to "O" with the tried price of 9 in it. That price now belongs to a
    // placed order, so the trial is dropped without a request.
    await engine.syncOrderData({ ...placed, orderTypeCd: 'O' });
    await engine.endTrials();
    expect([tried().length, host.cartItems.tried.length]).toEqual([1, 0]);
  });
});
