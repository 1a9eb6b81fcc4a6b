/*
 * Runs the staff order engine in a browser against scripted server answers. A test first puts
 * replies into `answers` under the name of a request: an object, an `Error` for an answer that is
 * lost, or a function of what was sent. It then calls the engine and compares three things: what
 * the order in `host` holds, what went out in `server.sent`, and what people were told in
 * `notices.shown`. A reply has to be in place before the call that asks for it, and one set later
 * under the same name takes its place for the requests that follow.
 */
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { pages, setPages } from '../../../components/pages';
import type { Sent } from '../../../data/request/testing';
import { signIn, user } from '../../../data/session/current';
import { Contact } from '../../../customers/records/contact';
import { mount } from '../../../foundation/testing/mount';
import { ConfirmationForm } from '../entry/header/confirmation-form';
import { StaffOrder } from './staff-order';
import {
  answers,
  begun,
  block,
  branch,
  customerOf,
  engine,
  failed,
  header,
  host,
  item,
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

describe('what was typed', () => {
  test('into the header survives other answers and a restart, and still counts as unsent', async () => {
    begun(item('1', 1));
    host.orderData.set({ custPoNo: 'PO 7', dueDate: new Date(2026, 2, 7), emailToCustomer: true });
    // The answer to another request carries header fields as well. The typed 'PO 7' wins over the
    // empty number in it, while the release number, which nobody has touched here, becomes 'R'.
    answers['TorvekMobileShoppingCart.AddItems'] = {
      ...order(item('1', 1)),
      custPoNo: '',
      custReleaseNo: 'R',
    };
    await engine.addToCart([product('2')]);
    expect([header(), host.orderData.emailToCustomer]).toEqual([['PO 7', 'R', 7, true], true]);

    // The JSON round trip stands for a restart. What is kept has to hold both the typed values and
    // those of the server beneath them, otherwise `reject` on the restored order couldn't go back
    // to an empty PO number and 'R'.
    const kept = JSON.stringify(host.orderData.getData({ persist: true, serialize: true }));
    const restored = StaffOrder.restore(JSON.parse(kept));
    expect(header({ orderData: restored })).toEqual(['PO 7', 'R', 7, true]);
    restored.reject();
    expect(header({ orderData: restored })).toEqual(['', 'R', undefined, false]);

    // The server answers with another number than the one it was sent. Once a save has succeeded
    // its word counts, so 'PO 7' goes out, 'PO 8' is shown and the header is no longer unsent. The
    // wish to email the customer stays and doesn't make the header count as unsent.
    answers['TorvekMobileShoppingCart.UpdateMiniHeaderInfo'] = { ...order(item('1', 1)), custPoNo: 'PO 8' };
    await engine.updateOrderHeader();
    expect(block(server.sent.at(-1)!, 'headerInfo')).toMatchObject({
      poNumber: 'PO 7',
      dueDate: '2026-03-07',
    });
    expect([header(), host.orderData.emailToCustomer]).toEqual([['PO 8', 'R', 7, false], true]);
    // With nothing unsent and nothing refused, `updateOrderHeader` returns a success before it
    // asks the server for anything, so the number of requests stays the same.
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
    // 'PO 7' is the number that the server last confirmed before the lost save, so a plain
    // comparison with it would find nothing to send. The server may have taken 'PO 8' all the
    // same, and where the page hears nothing it can't know. The number that was set back must
    // therefore go out in both cases.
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
    // The colleague's 'PO 8' arrives beneath the typed 'PO 9' without showing. Taking the header
    // back then has to lead to 'PO 8', the newest value of the server, and not to the 'PO 7' that
    // was there when typing began.
    await engine.syncOrderData({ ...order(item('1', 1)), custPoNo: 'PO 8' });
    expect(header()[0]).toBe('PO 9');
    host.orderData.takeBackHeader();
    expect(header()).toEqual(['PO 8', '', undefined, false]);
  });

  test('into a header that is left after a save without an answer makes room for what the server holds', async () => {
    await engine.syncOrderData({ ...order(item('1', 1)), custPoNo: 'PO 7' });
    host.orderData.custPoNo = 'PO 8';
    answers[shopping('UpdateMiniHeaderInfo')] = new Error('lost');
    await engine.updateOrderHeader();
    // The save of 'PO 8' got no answer, and the field is given up afterwards. When the server then
    // turns out to hold 'PO 8', it is shown as an ordinary saved value and nothing counts as
    // unsent.
    host.orderData.takeBackHeader();
    await engine.syncOrderData({ ...order(item('1', 1)), custPoNo: 'PO 8' });
    expect(header()).toEqual(['PO 8', '', undefined, false]);
  });

  test('as an account goes to no other carrier, whom a colleague has chosen meanwhile', async () => {
    // The type matters here: on closing, the engine saves a typed header just where `isNewOrder`
    // holds, and a case further down shows that an order of type 'U' has its number saved while
    // one of type 'O' doesn't.
    const held = (carrierCd: string) => ({ ...order(item('1', 1)), orderTypeCd: 'U', carrierCd });
    const headers = () => server.sent.filter(({ name }) => name === shopping('UpdateMiniHeaderInfo'));
    const type = async () => {
      await engine.syncOrderData(held('PARG'));
      host.orderData.carrierAccount = 'P-777';
    };
    await type();
    // The account was typed while the carrier was 'PARG', so an explicit save sends the two
    // together, although 'CRSG' has come in between. Sending the account with the newer carrier
    // would charge an account that belongs to another one.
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

  // An order may change hands while somebody types. The first save then finds out and declines
  // with a notice, so that people see whose order it is by now; the second one counts as their
  // consent. Closing gives no such chance, so the typed number is dropped there.
  test('for one customer is saved for another, whom a colleague has set meanwhile, only when it is saved again', async () => {
    const held = (shipToCustNo: string) => ({ ...order(item('1', 1)), orderTypeCd: 'U', shipToCustNo });
    const numbers = () =>
      server.sent
        .filter(({ name }) => name === shopping('UpdateMiniHeaderInfo'))
        .map((each) => block(each, 'headerInfo').poNumber);
    await engine.syncOrderData(held('100'));
    host.orderData.custPoNo = 'PO 7';
    answers[shopping('Order')] = held('200');
    vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
    // The clock now stands still a minute ahead, which makes what is known of the order old enough
    // to be read again before the save. That reading brings customer 200, `isStillTheirs` fails,
    // and no header goes out.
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
    // A refusal runs the `undo` of this one change, which takes back the due date alone. The PO
    // number has never been sent, so it stays typed and the header still counts as unsent.
    answers['TorvekMobileShoppingCart.UpdateHeaderField'] = failed;
    await engine.setOrderDueDate(new Date(2026, 2, 7));
    expect(header()).toEqual(['PO 7', '', undefined, true]);
  });

  test('is refused with the server’s words', async () => {
    begun();
    host.orderData.custPoNo = 'X';
    const errors = { hasFatalHeaderErrors: true, headerErrorList: [' No PO. ', 'No date.'] };
    answers['TorvekMobileShoppingCart.UpdateMiniHeaderInfo'] = { ...order(), ...errors };
    // Both replies carry the errors, so reading the order again can't clear them. At the second
    // tap nothing is unsent and no header is sent, yet the save still fails because the order
    // remembers the objection. The messages are joined without a separator, which gives 'No PO.No
    // date.' from the two entries.
    answers['TorvekMobileShoppingCart.Order'] = { ...order(), ...errors };
    // Saved once more as it stands, it is still wrong.
    for (const _tap of [1, 2])
      expect(await engine.updateOrderHeader()).toMatchObject({ success: false, errorMsg: 'No PO.No date.' });
    host.orderData.custPoNo = 'Y';
    // Quietly, the same objection is no failure: `silent` turns off the check for fatal header
    // errors, although the answer contains them again.
    expect((await engine.updateOrderHeader({ silent: true })).success).toBe(true);
    host.orderData.custPoNo = 'Z';
    // People are shown the last part of the reason alone. The code and the rule before the line
    // breaks stay out of the notice.
    const reason = 'OE0409 ERROR: 903 AT LINE 7<br>RULE<br>The PO is closed.';
    answers['TorvekMobileShoppingCart.UpdateMiniHeaderInfo'] = { success: false, errors: { reason } };
    await engine.updateOrderHeader();
    expect(notices.shown).toContain('Error: The PO is closed.');
  });
});

describe('a customer', () => {
  test('is loaded before the order begins, and told to the server afterwards', async () => {
    // Without an order number the customer is just loaded, and the order is a phantom: it has a
    // customer but no number. `createEmptyOrder` asks the server to begin it, and the number in
    // the answer ends that state.
    await engine.setOrderCustomer('TX1', '100');
    expect([engine.isPhantomOrder(), host.orderData.customerName]).toEqual([true, '100']);
    answers['Order.EmptyOrder'] = { ...order(), shipToCustNo: '100' };
    await engine.createEmptyOrder();
    expect([engine.isPhantomOrder(), host.orderData.OCN]).toEqual([false, '9000001']);

    // The request succeeds, but the answer names customer 300 where 200 was asked for. The engine
    // compares the account in the answer with the one it wanted and reports a failure, so the
    // order goes on showing 100.
    answers['TorvekMobileShoppingCart.UpdateHeaderField'] = { ...order(), shipToCustNo: '300' };
    expect((await engine.setOrderCustomer('TX1', '200')).success).toBe(false);
    expect(host.orderData.shipToCustNo).toBe('100');
    // The server may write it as a number.
    answers['TorvekMobileShoppingCart.UpdateHeaderField'] = { ...order(), shipToCustNo: 200 };
    expect((await engine.setOrderCustomer('TX1', '200')).success).toBe(true);
    expect(host.orderData.shipToCustNo).toBe('200');
  });

  test('goes on with an order that is theirs or nobody’s, and another one’s stays', async () => {
    begun();
    const hidden = notices.shown.length;
    answers['TorvekMobileShoppingCart.UpdateHeaderField'] = { ...order(), shipToCustNo: '100' };
    // At the first tap the order has a number but no customer, so it is given to 100. At the
    // second it is theirs already and nothing needs to be set. Neither tap asks a question, which
    // the unchanged count of notices shows.
    for (const _tap of [1, 2])
      expect((await engine.orderFor({ tqLoc: 'TX1', customerNo: '100' })).success).toBe(true);
    expect([host.orderData.shipToCustNo, host.orderData.OCN, notices.shown.length]).toEqual([
      '100',
      '9000001',
      hidden,
    ]);
    const sent = server.sent.length;
    // For customer 200 a new order would have to replace the open one, so people are asked first.
    // Their no ends it before anything is sent, and the one added notice is that question.
    person.confirm = false;
    expect((await engine.orderFor({ tqLoc: 'TX1', customerNo: '200' })).success).toBe(false);
    expect([host.orderData.shipToCustNo, server.sent.length]).toEqual(['100', sent]);
    expect(notices.shown.length).toBe(hidden + 1);
  });

  test('of whom the server says nothing gets no new order, and the open one stays', async () => {
    begun(item('1', 1));
    // An answer without a customer counts as a failure even though the request itself went
    // through. The open order is closed after the customer has been loaded and not before, which
    // is why its line is still there.
    answers['Customer.Customer'] = {};
    expect((await engine.createNewOrderWith({ tqLoc: 'TX1', customerNo: '100' })).success).toBe(false);
    expect([shown(), notices.shown.at(-1)]).toEqual([
      ['1: 1'],
      'Error: There was a problem creating the new order.',
    ]);
  });

  test('doesn’t get what they order now into an order that they have placed before, unasked', async () => {
    // The customer number matches, but a placed order isn't taken as the one to go on with.
    // `orderFor` turns to a new order, which costs one question, and the result has customer 100
    // and no number yet.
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
    // The product is in the order by now, so adding it again changes its line through
    // `UpdateItems` and needs the same reply there. No warning comes where the account matches
    // that of the order, or where the product names none.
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
    // Nothing has to be opened again once the customer can be loaded: the next change of the order
    // tries that itself, and then goes on to raise the quantity from 1 to 2.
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
    // The account is the one that the order has already, so its customer is loaded and the server
    // isn't told. Sending `UpdateHeaderField` would give the order to them anew and take the
    // promised prices out of it.
    expect((await engine.setOrderCustomer('TX1', '100')).success).toBe(true);
    expect([host.orderData.customerName, server.names()]).toEqual([
      '100',
      expect.not.arrayContaining([shopping('UpdateHeaderField')]),
    ]);
  });

  test('who is chosen again where the order doesn’t come keeps its prices, too', async () => {
    await engine.syncOrderData({ ...order(item('1', 1)), shipToCustNo: '100' });
    // What is known of the order is a minute old and no newer word comes. The account seems to be
    // the same, but a colleague may have changed it, so the engine reports that the customer
    // wasn't set and sends nothing that could cost the prices.
    vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
    expect((await engine.setOrderCustomer('TX1', '100')).errorMsg).toContain('problem');
    expect(server.names()).not.toContain(shopping('UpdateHeaderField'));
  });
});

describe('another order', () => {
  test('is opened after a question, elsewhere too, and people return to their first location', async () => {
    // The order is put in place without a request, so the count of zero below shows that a no to
    // the question reaches the server with nothing.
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
    // The second order is opened from TX2, yet the way back still leads to TX1. The engine takes
    // it from `user.ledFrom`, which keeps where people began, and not from the location they were
    // in just before.
    await open('TX3');
    expect([user.currentRollup?.id, host.locAfterOrder, shown()]).toEqual(['TX3', 'TX1', ['5: 1']]);
    await engine.closeOrder();
    expect([user.currentRollup?.id, host.locAfterOrder, shown()]).toEqual(['TX1', null, []]);
  });

  test('leads people back to where they were before the order of another tab led them elsewhere', async () => {
    user.set({ ledFrom: 'TX1' });
    user.currentRollup = user.fetchRollupNode('TX2');
    answers['TorvekMobileShoppingCart.Order'] = order(item('5', 1));
    await open('TX3');
    await engine.closeOrder();
    expect(user.currentRollup?.id).toBe('TX1');
  });

  test('leads people back to the location that they have chosen since the one before, and nowhere from there', async () => {
    answers['TorvekMobileShoppingCart.Order'] = order(item('5', 1));
    const seen = () => [user.currentRollup?.id, user.ledFrom];
    const choose = (id: string) => signIn.location.changeUserLocation(id);
    await open('TX2');
    await choose('TX3');
    await open('TX2');
    await engine.closeOrder();
    expect(seen()).toEqual(['TX3', 'TX3']);
    await open('TX2');
    await choose('TX1');
    await engine.closeOrder();
    expect(seen()).toEqual(['TX3', 'TX3']);
    // Here TX1 is chosen by hand and an order of TX1 is opened there. As people are in the right
    // place by their own choice, `#goTo` clears the way back, and closing leaves them in TX1. In
    // the round before, no order was opened after the choice, so closing still led to TX3.
    await open('TX2');
    await choose('TX1');
    await open('TX1');
    await engine.closeOrder();
    expect(seen()).toEqual(['TX1', '']);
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

  test('is confirmed as was chosen before it was left, unless it is for somebody else or placed by now', async () => {
    let held = { ...order(item('1', 1)), orderTypeCd: 'U', shipToCustNo: '100' };
    // The number asked for decides the reply, so that a second order can take the place of the
    // first and the first can be opened again.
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
    // It differs from Jane's own address on purpose: its return shows that the typed address was
    // kept, and not worked out from the contact once more.
    host.orderData.emailToCustomerAddress = 'gate@x.example';
    await open('TX1');
    expect(chosen()).toEqual(['', false, '']);
    await reopen();
    expect(chosen()).toEqual(['Jane', true, 'gate@x.example']);
    await engine.closeOrder();
    // A confirmation is kept under a key made of the user and the order's number, type, customer
    // and contact name. Each change alters one part of that key, so nothing is found under it and
    // the order opens with an empty confirmation.
    for (const change of [{ shipToCustNo: '200' }, { custContactName: 'BOB' }, { orderTypeCd: 'O' }]) {
      const before = held;
      held = { ...held, ...change };
      await reopen();
      expect(chosen()).toEqual(['', false, '']);
      held = before;
    }
  });

  test('isn’t opened where people may only look', async () => {
    // The right to order is what makes the engine demand the same right at TX2. Without it here,
    // the location would be changed with no such condition.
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
    // From here on the way back to TX1 is barred. Closing gives up and keeps the order open, as it
    // could be closed later. A submitted order has ended at the server, so it goes in spite of
    // that, and `locAfterOrder` still names TX1.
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
    // A no from the pages stops both ways to another order before anything is sent. They are asked
    // even when no order is open, since somebody may still be writing about one that has ended
    // elsewhere.
    const mayEndAll = vi.fn<(tab?: string) => Promise<boolean>>(async () => false);
    onTestFinished(setPages({ ...pages, mayEndAll }));
    expect((await open('TX1')).success).toBe(false);
    expect((await engine.createNewOrderWith({ tqLoc: 'TX1', customerNo: '1' })).success).toBe(false);
    expect(mayEndAll.mock.calls).toEqual([['om_panel_cart_tab'], ['om_panel_cart_tab']]);
    expect([server.sent.length, shown()]).toEqual([0, stays]);
  });

  test('opens without a warning about the confirmation of the one before, which is chosen there again', async () => {
    begun(item('1', 1));
    const form = mount(ConfirmationForm, { value: host.orderData });
    await userEvent.fill(page.getByRole('textbox', { name: 'Email Address' }), 'gate@x.example');
    expect(form.isChanged).toBe(true);
    // The form answers for itself whether it holds a change. The engine has to reset the
    // confirmation fields before it asks the pages; the other way round, this form would keep the
    // next order from opening.
    onTestFinished(setPages({ ...pages, mayEndAll: async () => !form.isChanged }));
    answers['TorvekMobileShoppingCart.Order'] = order(item('2', 1));
    expect([(await open('TX1')).success, shown()]).toEqual([true, ['2: 1']]);
  });

  test('begins only once all is sent that was changed in the one before', async () => {
    begun(item('1', 1), item('2', 1));
    answers['TorvekMobileShoppingCart.UpdateItems'] = order(item('1', 5), item('2', 5));
    const lines = [...host.cartItems.allRows];
    for (const line of lines) {
      line.qty = 5;
      void engine.updateCartItem(line);
    }
    // Neither change has been waited for. Closing takes its turn behind them, so both lines reach
    // the server, in their order, before the cart is emptied.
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
    // `typed` looks at all that was sent since the test began, so the order that sends nothing has
    // to come first. After the other one, the list would hold 'PO 7' for both.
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
      // The first save is lost and any later one gets `saved`. With two tries the page hears of
      // release number 7 from its own save; with one it learns of it when it reads the order.
      answers['TorvekMobileShoppingCart.UpdateMiniHeaderInfo'] = () => replies.shift() ?? saved;
      host.orderData.custReleaseNo = '7';
      for (let tried = 0; tried < tries; tried++) await engine.updateOrderHeader();
      answers['TorvekMobileShoppingCart.Order'] = saved;
      await engine.followOthers();
      host.orderData.custPoNo = '47';
      host.orderData.custReleaseNo = '8';
      // Since the page last heard, the PO number has changed at the server from empty to '4711',
      // so that stays and the typed '47' gives way. The release number is still 7 there, so the
      // typed '8' goes out.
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
    // By now the page knows that the order is for 200. Closing takes the typed header back rather
    // than saving it, as it was meant for customer 100.
    await engine.closeOrder();
    expect(server.names()).not.toContain(shopping('UpdateMiniHeaderInfo'));
  });

  test('keeps nobody signed in by a number that the server refuses', async () => {
    await engine.syncOrderData({ ...order(item('1', 1)), orderTypeCd: 'U' });
    answers['TorvekMobileShoppingCart.UpdateMiniHeaderInfo'] = failed;
    host.orderData.custPoNo = 'PO 7';
    // These are the steps that run before signing out. They have to end without an error although
    // the save is refused, and the number is taken back, or it would be sent and refused at each
    // later attempt.
    await Promise.all([...signIn.lastSteps].map((step) => step()));
    expect(header().at(-1)).toBe(false);
  });

  test('takes no answer that was meant for the one before', async () => {
    begun(item('1', 1));
    let answer = (_reply: object) => {};
    answers['TorvekMobileShoppingCart.UpdateItems'] = () => new Promise((resolve) => (answer = resolve));
    const adding = engine.addToCart([product('1')]);
    // The request must be out before the order is replaced. Until then `answer` is still the empty
    // function, and calling it would leave `adding` waiting for good.
    await expect.poll(() => server.names()).toContain('TorvekMobileShoppingCart.UpdateItems');
    host.beginAnew();
    answer(order(item('1', 2)));
    await adding;
    expect([shown(), host.orderData.OCN]).toEqual([[], '']);
  });
});
