/*
 * Drives the staff engine against a scripted server and checks what becomes of an order that
 * changes behind the page's back. A test sets a reply, an Error or a function in answers under the
 * name of an operation, acts through engine or host, and then compares what was sent, what the
 * cart shows and what people were told. The first group is about colleagues and lost answers, the
 * second about an order that passes from one customer to another. Answers are looked up when a
 * request comes, so they must be set before the step that asks, and where a test needs the order
 * to be read again it moves Date.now ahead first.
 */
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { changes as told } from '../../../data/changes';
import { requestQueue } from '../../../data/request/request-queue';
import { notice } from '../../../data/request/notice';
import type { Sent } from '../../../data/request/testing';
import { Contact } from '../../../customers/records/contact';
import { orderLists } from './order-lists';
import { StaffEngine } from './staff-engine';
import {
  answers,
  begun,
  block,
  customerOf,
  engine,
  failed,
  host,
  item,
  link,
  loadAnew,
  notices,
  order,
  person,
  product,
  server,
  shopping,
  shown,
  withOrder,
} from './testing';

withOrder();

test('an order that has lain for a while knows what its customer asks for by now', async () => {
  // Builds the reply for customer 100 with a given limit for the PO number. The acknowledgement
  // flag is 'N' unless asked for, so the second reply withdraws what the first one allowed.
  const rules = (customerPoNoMaxLength: number, EDI_855_POAK_S = 'N') => ({
    profile: { ...customerOf('100').profile, EDI_855_POAK_S },
    orderEdits: { customerPoNoMaxLength },
  });
  answers['Customer.Customer'] = rules(10, 'Y');
  await engine.orderFor({ tqLoc: 'TX1', customerNo: '100' });
  host.orderData.ediAck = true;
  // Goes through JSON text and back, so the later order gets plain values only and no live record
  // or list of the first one.
  const kept = JSON.stringify(host.orderData.getData({ persist: true, serialize: true }));
  answers['Customer.Customer'] = rules(22);
  const later = new StaffEngine(host).buildOrderData(JSON.parse(kept));
  await expect.poll(() => later.customerOrderEdits?.customerPoNoMaxLength).toBe(22);
  // ediAck was true when the order was kept, but the customer's flag is 'N' by now, so it is taken
  // back. That correction must not make the order dirty, or people would be asked to save
  // something that they never typed.
  expect([later.shipToCustNo, later.dirty, later.ediAck]).toEqual(['100', false, false]);
  // Nobody is asked about changes that aren't theirs.
  expect(later.hasChanges).toBe(false);
});

describe('what others do', () => {
  const read = 'TorvekMobileShoppingCart.Order';

  test('with the order is seen on coming back to it, never over one’s own changes', async () => {
    begun(item('1', 1));
    // Typed but not sent, so this 7 is known to the page alone when the colleague's answer
    // arrives.
    host.cartItems.allRows[0]!.opQtyOrdered = 7;
    answers[read] = { ...order(item('1', 2), item('2', 1)), shipToCustNo: '100' };
    await engine.followOthers();
    expect([shown(), host.orderData.customerName]).toEqual([['1: 7', '2: 1'], '100']);

    let answer = (_reply: object) => {};
    // Keeps the read open until answer is called. So the update below is sent and answered first,
    // and the older state with a single line of quantity 1 arrives last, when it must no longer
    // count.
    answers[read] = () => new Promise((resolve) => (answer = resolve));
    const following = engine.followOthers();
    // One read comes from the first followOthers, the second is the one held open. The update may
    // start only once that is under way, or the two wouldn't overlap.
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
    // Waits in real time, because a request that must not come can't be polled for. A shorter wait
    // could pass merely because the read was still to come.
    await new Promise((resolve) => setTimeout(resolve, 1_200));
    expect(server.names()).not.toContain(read);
    // The third argument makes it news from another window. Without it the same event is the
    // page's own and leads to no read, as just seen.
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
    // Told without the third argument, so for contacts the page's own news counts too: the order
    // holds a list of them that would otherwise keep the old mail address.
    told.fire('told', new Set(['contacts']));
    await expect.poll(known).toEqual(['ann@new.example']);
  });

  test('with a line and its order stays where one’s own change brings it along', async () => {
    begun({ ...item('1', 1), custComment: 'Blue' }, item('2', 1));
    const clock = vi.spyOn(Date, 'now');
    let now = Date.now();
    // Moves the clock by three seconds at each call and leaves it there. The steps below call it
    // before a change so that the engine reads the order again instead of relying on what it has.
    const secondsLater = () => clock.mockReturnValue((now += 3_000));
    const theirs = { ...order({ ...item('1', 3), unitSellPrice: 1.5 }, item('2', 1)), custPoNo: 'P 1' };
    for (const name of [read, ...['UpdateItems', 'UpdateMiniHeaderInfo'].map((each) => shopping(each))])
      answers[name] = theirs;
    // The same operation is sent several times in this test, so the last request of that name is
    // taken, and from it the named block.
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
    // The colleague has raised the line to 8 by now, so adding 2 must send 10. Counting from the 3
    // that the page showed before would give 5.
    expect(sent('UpdateItems', 'itemInfo')).toMatchObject([{ opQtyOrdered: 10 }]);
    answers[read] = { ...theirs, custPoNo: 'P 2' };
    secondsLater();
    host.orderData.custReleaseNo = 'R 7';
    await engine.updateOrderHeader();
    expect(sent('UpdateMiniHeaderInfo', 'headerInfo')).toMatchObject({
      poNumber: 'P 2',
      custReleaseNo: 'R 7',
    });
    // What they have emptied, the server may leave out.
    answers[read] = order(item('1', 8), item('2', 1));
    secondsLater();
    host.orderData.custReleaseNo = 'R 8';
    await engine.updateOrderHeader();
    // The answer has no custPoNo at all. That has to be read as emptied; otherwise the 'P 2' from
    // before would be sent back and restore what the colleague has deleted.
    expect(sent('UpdateMiniHeaderInfo', 'headerInfo')).toMatchObject({ poNumber: '', custReleaseNo: 'R 8' });
    secondsLater();
    first!.custPoLineNo = '3';
    await engine.updateCartItem([first!]);
    // The same holds for a line: 'Red' is missing in the answer, so the comment goes out empty
    // along with the new line number of the PO.
    expect(sent('UpdateItems', 'itemInfo')).toMatchObject([{ custComment: '', custPoLineNo: '3' }]);
  });

  // The empty name leaves the bare prefix of the cart's operations, so requests for customers,
  // contacts or files don't count in the comparisons below.
  const asked = () => server.names().filter((name) => name.startsWith(shopping('')));
  const line = () => host.cartItems.allRows[1]!;
  // Each entry is a function, so line() finds the second row of the order that is open when the
  // change runs. The first four act on that row, and the next test takes them by position; a new
  // entry has to respect that order.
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
      vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
      // Item 3 stands under line number 2 here, where item 2 stood before. A change that went by
      // the number alone would hit 50 pieces of other goods, so nothing but the read may be sent.
      answers[read] = order(item('1', 1), item('3', 50, '2'));
      await change();
      expect([asked(), shown()]).toEqual([[read], ['1: 1', '3: 50']]);
    },
  );

  test.each(Object.entries(changes))('who have placed it is told before it is %s', async (_, change) => {
    // The second line has a source so that the change called 'taken from elsewhere' has something
    // to clear.
    const lines = [item('1', 1), { ...item('2', 1), itemSourcing: [{ requestTo: 'TX6', transferQty: 1 }] }];
    await engine.syncOrderData({ ...order(...lines), orderTypeCd: 'U' });
    vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
    answers[read] = { ...order(...lines), orderTypeCd: 'O' };
    // People answer no to whatever they are asked, so the cart is expected to show the quantities
    // of the order as it was read.
    person.confirm = false;
    await change();
    expect([asked(), shown()]).toEqual([[read], ['1: 1', '2: 1']]);
    expect(notices.shown).toEqual([expect.stringContaining('submitted')]);
    await change();
    // The notice is given once. The repeated change leads to exactly one more request, so whoever
    // knows that the order is placed can still go on.
    expect(asked()).toHaveLength(2);
  });

  test('who have placed it is read before a second quantity holds, too, that was typed meanwhile', async () => {
    const lines = order(item('1', 1), item('2', 1));
    await engine.syncOrderData({ ...lines, orderTypeCd: 'U' });
    vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
    // The question is never answered. The updates have to end nevertheless, or Promise.all below
    // would wait for ever.
    vi.spyOn(notice, 'confirm').mockReturnValue(new Promise(() => {}));
    answers[read] = { ...lines, orderTypeCd: 'O' };
    // Both quantities are typed and saved without waiting in between, so the second save starts
    // while the first one is still reading the order. A single read has to stop both, and both
    // rows go back to 1.
    const typed = host.cartItems.allRows.map((each) => {
      each.opQtyOrdered = 7;
      return engine.updateCartItem(each);
    });
    await Promise.all(typed);
    expect([asked(), shown()]).toEqual([[read], ['1: 1', '2: 1']]);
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
      vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
      answers[read] = { ...lines, shipToCustNo: '200' };
      // In the case 'only then' the change itself finds the new customer when it reads. In the
      // others the page already shows 200 when something is typed, and the warning still has to
      // come.
      if (when !== 'only then') await engine.followOthers();
      // What is still to be told must outlive the loading of the page, not just stand in the
      // memory of the engine.
      if (when.endsWith('anew')) loadAnew();
      // The Set leaves open how often the order was read; what counts is that no request to change
      // it went out.
      expect([(await changes[change]()).success, new Set(asked())]).toEqual([false, new Set([read])]);
      expect(notices.shown).toEqual([expect.stringContaining('OCN 9000001 is for 200 - TX1200 by now.')]);
      // The second try goes through, as people have now been told for whom the order is.
      expect((await changes[change]()).success).toBe(true);
    },
  );

  test.each([
    ['deleted', failed],
    ['submitted', { ...order(item('1', 1), item('2', 1)), orderTypeCd: 'O' }],
  ])('leads on with an order that was %s', async (what, answer) => {
    void engine.syncOrderData({ ...order(item('1', 1)), orderTypeCd: 'U' });
    answers['TorvekMobileShoppingCart.AddItems'] = answer;
    // An empty reply holds no order, so the read after the failed adding can't bring the old one
    // back.
    answers[read] = {};
    person.confirm = false;
    await engine.addToCart([product('2')]);
    await expect.poll(() => notices.shown).toContainEqual(expect.stringContaining(what));
    // People have declined to leave, so the order keeps its number and stays open.
    expect(host.orderData.OCN).toBe('9000001');
    if (what === 'submitted') return;
    // Now they agree, and the deleted order has to give way to an empty one: no number and no
    // lines.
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
    // The reason stands only in the errors of a refusal. It has to reach the notice word for word,
    // whichever of the four operations was refused.
    answers[`TorvekMobileShoppingCart.${name}`] = { success: false, errors: { reason } };
    expect((await change()).success).toBe(false);
    expect(notices.shown).toEqual([expect.stringContaining(reason)]);
  });

  test('says why the server doesn’t show the order: it may only be locked', async () => {
    begun(item('1', 1));
    answers[read] = { success: false, errors: { reason: 'J. Smith is changing the order.' } };
    await engine.followOthers();
    // The lookahead with the s flag rejects 'deleted' anywhere in the notice, across line breaks
    // as well. A refused read is no proof that the order is gone.
    expect(notices.shown).toEqual([expect.stringMatching(/^(?!.*deleted).*J. Smith is changing/s)]);
  });

  test('says whether an order without an answer has been submitted', async () => {
    void engine.syncOrderData({ ...order(item('1', 1)), orderTypeCd: 'U' });
    answers['TorvekMobileShoppingCart.SaveAsQuote'] = new Error('lost');
    // After the lost answer the order is read to find out. Type 'U' shows that it wasn't
    // submitted, so this try fails; with 'Q' the next one succeeds, although its own answer is
    // lost as well.
    answers[read] = { ...order(item('1', 1)), orderTypeCd: 'U' };
    expect((await engine.submitOrder(true)).success).toBe(false);
    answers[read] = { ...order(item('1', 1)), orderTypeCd: 'Q' };
    expect((await engine.submitOrder(true)).success).toBe(true);
    // Success closes the order, hence the empty number. The two notices are in the order of the
    // tries: first the doubt, then the certainty.
    expect([host.orderData.OCN, notices.shown]).toEqual([
      '',
      [expect.stringContaining('may have arrived'), expect.stringContaining('has been submitted')],
    ]);
  });

  test('says the same after a gateway has turned the second try away', async () => {
    void engine.syncOrderData({ ...order(item('1', 1)), orderTypeCd: 'U' });
    answers[read] = new Error('lost');
    // The first trouble leaves open whether the quote arrived. The 429 is a clear refusal, but
    // only of the second try, so it must not wipe out the doubt about the first.
    for (const trouble of [new Error('lost'), new Response('busy', { status: 429 })]) {
      answers['TorvekMobileShoppingCart.SaveAsQuote'] = trouble;
      expect((await engine.submitOrder(true)).success).toBe(false);
    }
    // SaveAsQuote is still answered with 429, so the success below can come only from reading the
    // order, which is a quote by now.
    answers[read] = { ...order(item('1', 1)), orderTypeCd: 'Q' };
    expect((await engine.submitOrder(true)).success).toBe(true);
    expect(notices.shown.at(-1)).toContain('The quote has been submitted');
  });

  test('doesn’t say whether a quote was mailed again without an answer: people are asked before its next mail', async () => {
    // The order is a quote before and after the mail, so its type can't show whether the lost
    // request arrived. That is why reading it again is no help here and people have to decide.
    const quote = { ...order(item('1', 1)), orderTypeCd: 'Q' };
    await engine.syncOrderData(quote);
    host.orderData.set({ emailToCustomer: true });
    answers[read] = quote;
    answers[shopping('SaveAsQuote')] = new Error('lost');
    person.confirm = false;
    await engine.submitOrder(true);
    vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
    await engine.submitOrder(true);
    // Declining the question keeps the second request from being sent; the one counted is the
    // first, whose answer was lost. Without the question the customer might get the same mail
    // twice.
    expect(server.names().filter((name) => name === shopping('SaveAsQuote'))).toHaveLength(1);
  });

  test('is seen before the order is placed', async () => {
    begun(item('1', 1));
    const later = Date.now() + 60_000;
    const clock = vi.spyOn(Date, 'now').mockReturnValue(later);
    answers[read] = { ...order(item('1', 50)), totalOrderAmt: 100, orderTypeCd: '' };
    // Calls the engine anew each time, so the same step can be repeated against other answers and
    // a later clock.
    const place = async () => (await engine.submitOrder(false)).success;
    expect([await place(), shown(), notices.shown]).toEqual([
      false,
      ['1: 50'],
      [expect.stringContaining('The total is now $100.00.')],
    ]);
    // The read alone was sent: placing stops before SaveAsOrder as soon as the quantity and the
    // total turn out to be different.
    expect(server.names()).toEqual([read]);
    // At the same price it is cut to another length, and then it is for another person.
    const cut = order({ ...item('1', 50), custComment: 'Cut to 36 in' });
    // Both rounds keep quantity and total, so only the comment and then the contact differ. The
    // index moves the clock on by one and then two minutes, as each round has to read the order
    // again.
    for (const [minutes, change] of [{}, { custContactName: 'BOB' }].entries()) {
      answers[read] = { ...cut, ...change };
      clock.mockReturnValue(later + (minutes + 1) * 60_000);
      expect(await place()).toBe(false);
    }
    // Whose name people have corrected themselves is no news.
    host.orderData.set({ orderContact: Contact.read({ CONTACT_ID: '1', CONTACT_NAME: 'ROB' }) });
    answers[read] = { ...cut, custContactName: 'ROB' };
    clock.mockReturnValue(later + 180_000);
    expect(await place()).toBe(true);
  });

  test.each([
    [
      'what was typed into the header',
      () => {
        host.orderData.custPoNo = 'P 1';
        return engine.updateOrderHeader({ silent: true });
      },
    ],
    // It is read before an address is saved to which it ships.
    ['a look at the whole order', () => engine.refreshOrder()],
  ])('is seen before the order is placed, also where %s has brought it', async (_, bring) => {
    begun(item('1', 1));
    const left = Date.now();
    const clock = vi.spyOn(Date, 'now').mockReturnValue(left + 60_000);
    answers[read] = answers[shopping('UpdateMiniHeaderInfo')] = {
      ...order(item('1', 1), item('2', 9)),
      custPoNo: 'P 1',
    };
    await bring();
    // The order is already up to date in the page when it is placed, so comparing it with the
    // server would find nothing. What stops it is that the line arrived after the given moment.
    expect([(await engine.submitOrder(false, left)).success, notices.shown]).toEqual([
      false,
      [expect.stringContaining('look through it again')],
    ]);
    // A service of one's own is no news.
    answers[read] = { ...order(item('1', 1), item('2', 9)), custPoNo: 'P 1', totalVas: 20 };
    await engine.refreshOrder();
    // Also where the clock was ahead until then.
    clock.mockReturnValue(left);
    expect((await engine.submitOrder(false, left)).success).toBe(true);
  });

  test('is seen before the order is deleted, also where a quantity that is saved meanwhile has brought it', async () => {
    begun(item('1', 1));
    // The moment at which people asked to delete. The clock is set a minute later, so whatever
    // arrives now counts as not seen by them.
    const asked = Date.now();
    const clock = vi.spyOn(Date, 'now').mockReturnValue(asked + 60_000);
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
    // The colleague's line arrived at 60 seconds and this request dates from 90, so people have
    // seen it. The clock stands at 120 when their own 5 is saved, and that must not stop the
    // deletion.
    await engine.deleteOrder(asked + 90_000);
    expect(server.names()).toContain('Order.DeleteOrder');
  });

  test('waits for the files that were chosen for the customer before a phone has dropped the page', async () => {
    await engine.syncOrderData({ ...order(item('1', 1)), shipToCustNo: '100' });
    // The chosen file is known by its name alone; the list of attachments hasn't been loaded in
    // this test, just as after the page was dropped.
    host.orderData.set({ emailToCustomer: true, attachmentToCustomer: true, chosenFiles: ['/plan'] });
    answers['Attachment.AttachmentList'] = failed;
    // While the list can't be loaded nobody knows whether '/plan' is still attached, so the order
    // isn't placed without it.
    expect((await engine.submitOrder(false)).success).toBe(false);
    answers['Attachment.AttachmentList'] = { rows: [{ FILE_NAME: '/plan' }] };
    expect((await engine.submitOrder(false)).success).toBe(true);
    const placed = server.sent.filter(({ name }) => name === shopping('SaveAsOrder'));
    // One request in all, so the first try sent nothing. The chosen files come first, followed by
    // the order's own attachment, joined by a semicolon.
    expect(placed.map(({ fields }) => fields.emailAttachments)).toEqual(['/plan;Order_Attachment_1']);
  });

  test('is not placed without a word where a colleague has removed a file that was chosen for the customer', async () => {
    await engine.syncOrderData({ ...order(item('1', 1)), shipToCustNo: '100' });
    const chosenFiles = ['/plan', '/price'];
    host.orderData.set({ emailToCustomer: true, attachmentToCustomer: true, chosenFiles });
    answers['Attachment.AttachmentList'] = { rows: chosenFiles.map((FILE_NAME) => ({ FILE_NAME })) };
    // Loads both files first, as people saw them when choosing. The shorter list is set only
    // afterwards, so that the loss shows when the order is placed.
    await host.orderData.list(orderLists.attachments).load();
    answers['Attachment.AttachmentList'] = { rows: [{ FILE_NAME: '/price' }] };
    const told = () => notices.shown.filter((each) => each.includes('no longer attached')).length;
    expect([(await engine.submitOrder(false)).success, told()]).toEqual([false, 1]);
    // The second try is placed without another notice: the count stays at 1, and only the file
    // that is left goes with the mail.
    expect([(await engine.submitOrder(false)).success, told()]).toEqual([true, 1]);
    const placed = server.sent.filter(({ name }) => name === shopping('SaveAsOrder'));
    expect(placed.map(({ fields }) => fields.emailAttachments)).toEqual(['/price;Order_Attachment_1']);
  });

  test('is not placed without a word where a colleague has changed the address to which people have shipped it', async () => {
    await engine.syncOrderData({ ...order(item('1', 1)), shipToCustNo: '100', shipToOverride: 'Y' });
    await engine.setOrderCustomer('TX1', '100');
    const at = (addrLine1: string) => ({ rows: [{ addrLine1, city: 'Dallas' }] });
    answers['Order.shipToOverrideSP'] = at('7 Quay');
    // Brings the address that people have seen. The other one is set afterwards, so it is found
    // only by looking again before the order is placed.
    await host.orderData.list(orderLists.shipToOverride).load();
    answers['Order.shipToOverrideSP'] = at('9 Mill Rd');
    // The notice names the new address as one text, its parts joined by commas and the empty ones
    // left out, so people can judge it without opening it.
    const told = () => notices.shown.filter((each) => each.includes('“9 Mill Rd, Dallas”')).length;
    expect([(await engine.submitOrder(false)).success, told()]).toEqual([false, 1]);
    expect([(await engine.submitOrder(false)).success, told()]).toEqual([true, 1]);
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
    vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
    // Each case lays a single difference over the quote, so every one of the five has to be
    // noticed by itself.
    answers[read] = { ...quote, ...theirs };
    person.confirm = false;
    expect([(await engine.submitOrder(true)).success, server.names()]).toEqual([
      false,
      expect.not.arrayContaining([shopping('SaveAsQuote')]),
    ]);
    expect(notices.shown).toEqual([expect.stringContaining('meanwhile')]);
    // The news must not cost the order its customer, also where that is the very thing that
    // changed.
    expect(host.orderData.lacksCustomer).toBe(false);
    expect((await engine.submitOrder(true)).success).toBe(true);
  });

  test.each([
    ['deleted', 'Order.DeleteOrder', () => engine.deleteOrder()],
    ['emptied', shopping('RemoveItem'), () => engine.removeFromCart(host.cartItems.allRows[0]!)],
  ])('is seen before an order is %s that has been placed', async (_, operation, end) => {
    await engine.syncOrderData({ ...order(item('1', 1)), orderTypeCd: 'U' });
    vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
    answers[read] = { ...order(item('1', 1)), orderTypeCd: 'O' };
    person.confirm = false;
    await end();
    expect(server.names()).not.toContain(operation);
    expect(notices.shown).toEqual([expect.stringContaining('submitted')]);
    // The warning is given once; the same step repeated does send its operation.
    await end();
    expect(server.names()).toContain(operation);
  });

  test('is taken up also when people have to sign in again, and nothing is sent when they leave', async () => {
    begun({ ...item('1', 1), custComment: 'Blue' });
    const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
    // This reply means that the sign-in has run out: it shows up in link.expiries, and the request
    // waits instead of failing.
    const lost = { success: false, errors: { reason_code: 90001 } };
    answers[read] = answers[shopping('UpdateItems')] = lost;
    const change = () => {
      host.cartItems.allRows[0]!.opQtyOrdered = 5;
      return engine.updateCartItem(host.cartItems.allRows[0]!);
    };
    const changing = change();
    await expect.poll(() => link.expiries).toHaveLength(1);
    // The colleague's comment is set while the read is still waiting, so the repeated read is the
    // first to see it.
    answers[read] = answers[shopping('UpdateItems')] = order({ ...item('1', 1), custComment: 'Red' });
    link.number++;
    // Signing in again sends the waiting requests once more. The change may go out only after the
    // read, with the typed 5 and the colleague's 'Red' together.
    await requestQueue.process();
    await changing;
    expect(block(server.sent.at(-1)!, 'itemInfo')).toMatchObject([{ opQtyOrdered: 5, custComment: 'Red' }]);

    for (const step of [change, () => engine.addToCart([product('1')]), () => engine.submitOrder(false)]) {
      begun(item('1', 1));
      clock.mockReturnValue(Date.now() + 60_000);
      answers[read] = lost;
      // Requests and expiries add up over the three rounds, so their numbers are kept here and
      // only what comes later is compared.
      const [sent, asked] = [server.sent.length, link.expiries.length];
      const ending = step();
      await expect.poll(() => link.expiries.length).toBe(asked + 1);
      // The order is dropped, another person is there and the queue is emptied. The step under way
      // has to end by itself, and nothing may be sent in the name of the new person.
      host.beginAnew();
      link.person!++;
      requestQueue.clear();
      await ending;
      // The read that expired is the only request: neither the change, the product nor the order
      // itself followed.
      expect(server.names().slice(sent)).toEqual([read]);
    }
  });

  test('is no matter where the server refuses a change only', async () => {
    begun(item('1', 1), item('2', 1));
    answers['TorvekMobileShoppingCart.RemoveItem'] = failed;
    answers[read] = order(item('1', 1));
    await engine.removeFromCart(host.cartItems.allRows[1]!);
    // The refused line is gone on the server already, so the cart ends up as people wanted. The
    // one notice about the refusal is enough; a second about the missing line would be too much.
    await expect.poll(shown).toEqual(['1: 1']);
    expect(notices.shown).toHaveLength(1);
  });
});

describe('a customer', () => {
  // A customer is known by branch and number together. In the second case the number stays 100 and
  // only the branch differs, yet it has to count as somebody else.
  test.each([
    ['to the next one', 'TX1', '200'],
    ['to one of the same number at another branch', 'TX2', '100'],
  ])('leaves neither another address nor a carrier’s account %s', async (_who, tqLoc, number) => {
    // Plays the server's copy of the header: reply changes this very object and returns it, so it
    // shows at the end what was really saved, apart from what the page shows.
    const held: Record<string, unknown> = { custPoNo: '7', carrierAccount: 'X1', shipToOverride: 'Y' };
    // A supplier sends some of it, on their account as well.
    let itemSourcing = [{ requestTo: '30414', purchaseQty: 1, carrierCd: 'PARG', carrierAcct: 'X1' }];
    const reply = (more: object) => Object.assign(held, order({ ...item('1', 1), itemSourcing }), more);
    answers[shopping('UpdateItems')] = (sent: Sent) => {
      // The sources are sent as JSON text within the line, so they are parsed before they are kept
      // as the server's own.
      itemSourcing = JSON.parse(block(sent, 'itemInfo')[0].itemSourcing);
      return reply({ shipToCustNo: held.shipToCustNo });
    };
    answers['TorvekMobileShoppingCart.UpdateHeaderField'] = (sent: Sent) => {
      // The block names the customer customerNo, the order shipToCustNo. The carrier is made up of
      // branch and number, 'TX2100' for 100 at TX2, so the end shows whether the right customer
      // was given.
      const { customerNo, ...place } = block(sent, 'customerInfo');
      return reply({ ...place, shipToCustNo: customerNo, carrierCd: `${place.tqLoc}${customerNo}` });
    };
    answers['Order.DeleteShipToOverrideSP'] = () => [reply({ ...held, shipToOverride: 'N' })];
    answers['TorvekMobileShoppingCart.UpdateMiniHeaderInfo'] = (sent: Sent) =>
      reply({ ...held, ...block(sent, 'headerInfo') });
    void engine.syncOrderData(reply({}));
    await engine.setOrderCustomer('TX1', '100');
    // The order was for 100 already, so naming them as its customer must not clear anything that
    // belongs to them.
    expect(held).toMatchObject({ carrierAccount: 'X1', shipToOverride: 'Y' });
    expect(itemSourcing).toMatchObject([{ carrierAcct: 'X1' }]);
    // Typed before somebody sees whose order it is.
    host.orderData.carrierAccount = 'X2';
    // 'X2' is typed but not saved at this point. It was meant for the former customer, so it must
    // neither be sent nor stay in the field.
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
    // Only the account of the source is emptied. The quantity and the carrier belong to the order,
    // not to the customer, and stay.
    expect(itemSourcing).toMatchObject([{ purchaseQty: 1, carrierCd: 'PARG', carrierAcct: '' }]);
    expect(host.cartItems.allRows[0]!.dirty).toBe(false);
  });

  test('hears what may still be the former one’s, where no answer tells that it is gone', async () => {
    const itemSourcing = [{ requestTo: '30414', purchaseQty: 1, carrierAcct: 'X1' }];
    const line = { ...item('1', 1), itemSourcing };
    const held = { ...order(line), carrierAccount: 'X1', shipToOverride: 'Y' };
    // The change of the customer is answered, but each request that clears something after it is
    // lost. So the order is the new customer's, while nobody knows what of the former one is left.
    answers[shopping('UpdateItems')] = new Error('lost');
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
    expect(notices.shown).toContainEqual(expect.stringContaining('Lines of the order may still have'));
    // The account still shows, since no answer has confirmed that it is gone. Hiding it would
    // contradict the notices above.
    expect(host.cartItems.allRows[0]!.itemSourcing.allRows[0]).toMatchObject({ carrierAcct: 'X1' });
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
      // Merges by item number and leaves lines that weren't sent as they are, so what was sent by
      // mistake would show up in the comparison.
      lines = lines.map((line) => ({
        ...line,
        ...sentLines.find(({ itemNo }) => itemNo === line.itemNo),
      }));
      return held('200');
    };
    answers['TorvekMobileSOLRSearch.ProductDetail'] = ({ fields: { itemNo, customerNo } }: Sent) => {
      const customerStockNo = customerNo === '100' ? `A-${itemNo}` : itemNo === '1' ? 'B-1' : '';
      const custComment = customerNo === '100' ? 'For A' : '';
      // Item 3 is in no catalogue and gets an empty list. Customer 100 has a number for the
      // others, while the next customer has one for item 1 only.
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
    // Item 1 gets the new customer's number. Item 2 is emptied, as they have none, and so is item
    // 3, which was numbered for another company. 'B-4' isn't among the numbers from before the
    // change, so it stays.
    expect(numbers()).toEqual(['B-1', '', '', 'B-4', '']);
    // The 70 was typed but not saved, and the rewording of other lines must not save it along the
    // way.
    expect(lines[4]!.opQtyOrdered).toBe(1);
    // A comment is replaced only if it equals the one in the catalogue for the former customer.
    // 'By hand' differs from it, and for item 3 there is nothing to compare with, so both stay.
    expect(host.cartItems.allRows.map(({ custComment }) => custComment)).toEqual([
      '',
      'By hand',
      'For A',
      '',
      '',
    ]);
  });

  test('keeps stock numbers and carrier accounts that were typed by hand for another of their addresses, and for nobody else', async () => {
    const itemSourcing = [{ requestTo: 'TX6', transferQty: 1, carrierCd: 'PARG', carrierAcct: 'X1' }];
    const line = { ...item('1', 1), custStockNo: 'LS-4400', itemSourcing };
    let held: object = { carrierAccount: 'X9' };
    const typed = () => [line.custStockNo, line.itemSourcing[0]!.carrierAcct, held];
    answers['Customer.Customer'] = (sent: Sent) => {
      const { customerNo } = block(sent, 'customerInfo');
      const { profile, ...rest } = customerOf(customerNo);
      // 100 and 101 share one billing number and count as the same company; 200 has its own.
      return { ...rest, profile: { ...profile, BILL_TO_NO: customerNo === '200' ? '200' : '100' } };
    };
    answers[shopping('UpdateHeaderField')] = (sent: Sent) => {
      // The server drops the account of the header at each change of customer. To keep it for 101,
      // the engine has to send it again.
      held = { carrierAccount: '' };
      return { ...order(line), ...held, shipToCustNo: block(sent, 'customerInfo').customerNo };
    };
    answers[shopping('UpdateMiniHeaderInfo')] = (sent: Sent) => {
      const { carrierAccount } = block(sent, 'headerInfo');
      held = { carrierAccount };
      return { ...order(line), ...held, shipToCustNo: block(sent, 'customerInfo').customerNo };
    };
    answers[shopping('UpdateItems')] = (sent: Sent) => {
      const [changed] = block(sent, 'itemInfo');
      Object.assign(line, changed, { itemSourcing: JSON.parse(changed.itemSourcing) });
      return { ...order(line), shipToCustNo: '200' };
    };
    answers['TorvekMobileSOLRSearch.ProductDetail'] = { itemList: [] };
    begun(line);
    await engine.setOrderCustomer('TX1', '100');
    // Set as if it were saved already. A dirty field would be a typed change, which is another
    // case.
    host.orderData.set({ carrierAccount: 'X9' }, { dirty: false });
    await engine.setOrderCustomer('TX1', '101');
    // The catalogue knows nothing of the item, so 'LS-4400' can't be looked up for the new
    // address. Within one company it is kept as it is.
    expect(typed()).toEqual(['LS-4400', 'X1', { carrierAccount: 'X9' }]);
    await engine.setOrderCustomer('TX1', '200');
    expect(typed()).toEqual(['', '', { carrierAccount: '' }]);
  });

  test('finds their own stock numbers in a long order without asking for all of them at once, also where an answer is lost', async () => {
    const lines = Array.from({ length: 60 }, (_, at) => ({ ...item(`${at + 1}`, 1), custStockNo: 'A' }));
    answers[shopping('UpdateHeaderField')] = (sent: Sent) => ({
      ...order(...lines),
      shipToCustNo: block(sent, 'customerInfo').customerNo,
    });
    // asked counts the lookups that are under way, most their peak. Counting them all would give
    // 60 however they are spread.
    let [asked, most] = [0, 0];
    answers['TorvekMobileSOLRSearch.ProductDetail'] = async ({ fields: { itemNo } }: Sent) => {
      most = Math.max(most, ++asked);
      // Whoever waits for an answer that is lost knows so last.
      const isLost = itemNo === '5';
      // The lost answer takes 50 milliseconds, the others none, so it ends last in its batch and
      // the other answers must not be thrown away with it.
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
    // 59 numbers are sent. The line whose answer was lost is left alone, and the batches after it
    // are still asked for, because other lookups of its batch did succeed.
    expect(numbers).toEqual(found.map(({ itemNo }) => `B-${itemNo}`));
    expect(most).toBeLessThan(30);
  });

  test('hears that a comment may be the former one’s, where no answer tells whose it is', async () => {
    const line = { ...item('1', 1), custComment: 'For A' };
    answers[shopping('UpdateHeaderField')] = (sent: Sent) => ({
      ...order(line),
      shipToCustNo: block(sent, 'customerInfo').customerNo,
    });
    // No lookup is answered, so whether 'For A' is the former customer's own comment can't be
    // found out. The engine leaves the comment and says so.
    answers['TorvekMobileSOLRSearch.ProductDetail'] = new Error('lost');
    begun(line);
    await engine.setOrderCustomer('TX1', '100');
    expect(notices.shown).toEqual([]);
    await engine.setOrderCustomer('TX1', '200');
    expect(notices.shown).toEqual([
      expect.stringContaining('stock number, comment or carrier account that is not this customer’s'),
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
      // Repeats the account that was sent, so the account at the end is what the engine chose to
      // save, not something the test has fixed.
      answers['TorvekMobileShoppingCart.UpdateMiniHeaderInfo'] = (sent: Sent) =>
        held(has, block(sent, 'headerInfo').carrierAccount);
      void engine.syncOrderData(held('100'));
      answers['TorvekMobileShoppingCart.UpdateHeaderField'] = held('100');
      await engine.setOrderCustomer('TX1', '100');
      answers['TorvekMobileShoppingCart.UpdateHeaderField'] = new Error('lost');
      // After the lost answer the order itself tells whose it is, and the result follows that:
      // true for 200, false for 100.
      answers['TorvekMobileShoppingCart.Order'] = held(has);
      expect((await engine.setOrderCustomer('TX1', '200')).success).toBe(has === '200');
      const told = notices.shown.map((each) => each.split(':')[0]);
      expect(told).toEqual(has === '200' ? [] : ['No Answer']);
      // The loaded customer has to match as well, and the account is emptied only where the order
      // really went to 200.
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
    // Leaves the order in doubt: 200 was asked for, the answer was lost, and the attempt counts as
    // failed. The tests that call this set the reply for reading the order to suit themselves.
    expect((await engine.setOrderCustomer('TX1', '200')).success).toBe(false);
  }

  test('who is chosen again, as nothing was heard, doesn’t get the former one’s carrier account', async () => {
    await giveUnheard();
    // The answer still has 'X1', although the customer is now 200. The engine must remember from
    // the failed try that the account was typed for 100 and clear it.
    answers[shopping('UpdateHeaderField')] = answers[shopping('Order')] = held('200');
    answers[shopping('UpdateMiniHeaderInfo')] = held('200', '');
    expect((await engine.setOrderCustomer('TX1', '200')).success).toBe(true);
    const { shipToCustNo, carrierAccount } = host.orderData;
    expect([shipToCustNo, carrierAccount]).toEqual(['200', '']);
  });

  /** The customer couldn't be loaded when the order came. */
  const seenLater = (act: () => Promise<unknown>) => async () => {
    const known = answers['Customer.Customer'];
    // The read shows the new customer, but they can't be loaded, so the clean-up can't be finished
    // there. It has to be made up for by the step that follows, once they are known.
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
      // In the late case the server still names 100 right after the lost answer. That must not
      // settle the matter, as the change arrives later.
      answers[shopping('Order')] = isLate ? held('100') : new Error('lost');
      expect((await engine.setOrderCustomer('TX1', '200')).success).toBe(false);
      const read = () => server.names().filter((name) => name === shopping('Order'));
      // The reply is swapped only after two reads, so that these still get the old state.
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
      // Polled, as the clean-up may go on after the step itself has ended. The address, the
      // account and the stock number are cleared by three different operations, and all of them
      // have to be through.
      await expect.poll(left).toEqual(['200', '', false, '']);
    },
  );

  /** An order as the server changes it, with something of its customer in each part. */
  function ofFirst() {
    const first = { shipToCustNo: '100', carrierAccount: 'X1', shipToOverride: 'Y' };
    // Each handler below replaces this variable with a changed copy, so the order is what the
    // server has at any time, also after the page was loaded anew.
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
    // Returns a function, not the values, so that a test can look again later. The order is
    // customer, address, account and stock number.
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
      // Cuts the clean-up off at the operation of the case: the request has arrived but is never
      // answered while the page lives. Only the change of the customer takes effect on the server;
      // the other three do not.
      answers[name] = (sent: Sent) => {
        // The server has the change of the customer; nobody says so any more.
        if (name.endsWith('UpdateHeaderField')) answer(sent);
        isSent = true;
        // The open request is ended with the test, so it doesn't wait on into the next one.
        return new Promise((end) => onTestFinished(() => end(failed)));
      };
      void engine.setOrderCustomer('TX1', '200');
      await expect.poll(() => isSent).toBe(true);
      // From here on the server answers as usual, and the new page has to finish what is left. For
      // that, who the former customer was must have been kept outside the page's memory.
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
    // 200 can't be loaded, so the attempt fails after the order may already have been given to
    // them. Nothing of 100 may be cleared yet.
    answers['Customer.Customer'] = (sent: Sent) =>
      block(sent, 'customerInfo').customerNo === '200' ? failed : customerOf('100');
    expect((await engine.setOrderCustomer('TX1', '200')).success).toBe(false);
    expect((await engine.setOrderCustomer('TX1', '100')).success).toBe(true);
    host.orderData.custPoNo = 'PO 7';
    // Saving the header would be the moment for a clean-up that was put off. The address, the
    // account and the number are still as before, because the order is back with their owner.
    expect([(await engine.updateOrderHeader()).success, held()]).toEqual([true, before]);
  });

  test('gets nothing of the former one either where nobody has heard that the order is theirs before it is closed', async () => {
    const held = ofFirst();
    await engine.setOrderCustomer('TX1', '100');
    const [give, read] = ['UpdateHeaderField', 'Order'].map((name) => answers[shopping(name)]) as any[];
    // The server makes the change and then the answer is lost, so its state and what the page
    // knows part here.
    answers[shopping('UpdateHeaderField')] = (sent: Sent) => (give(sent), new Error('lost'));
    answers[shopping('Order')] = new Error('lost');
    expect((await engine.setOrderCustomer('TX1', '200')).success).toBe(false);
    answers[shopping('Order')] = read;
    // Closing is the last chance, as nobody may open this order again here. So it has to read once
    // more, find 200 and clear what is left before it ends.
    await engine.closeOrder();
    expect(held()).toEqual(['200', 'N', '', '']);
  });

  test('who has the order after all gets nothing of the former one either where another one was chosen meanwhile', async () => {
    answers[shopping('Order')] = held('100');
    await giveUnheard();
    // vi.mocked changes only the type, so this relies on Date.now being a mock already when the
    // test runs.
    vi.mocked(Date.now).mockReturnValue(Date.now() + 5_000);
    answers[shopping('Order')] = held('200');
    answers[shopping('UpdateMiniHeaderInfo')] = held('200', '');
    // The order turns out to be for 200 and not for 100, from whom people thought they were taking
    // it. So giving it to 300 stops, and the order is tidied for 200 instead.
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
    // The change itself is answered. What fails is loading the new customer, so the attempt counts
    // as failed although the order is theirs.
    answers[shopping('UpdateHeaderField')] = () => (held = { ...held, shipToCustNo: '200' });
    await engine.syncOrderData(held);
    await engine.setOrderCustomer('TX1', '100');
    const known = answers['Customer.Customer'];
    answers['Customer.Customer'] = new Error('lost');
    expect((await engine.setOrderCustomer('TX1', '200')).success).toBe(false);
    answers['Customer.Customer'] = known;
    await engine.followOthers();
    await engine.refreshOrder();
    // The server's copy and the page have to agree, and the clearing must leave nothing behind to
    // be saved.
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
      // Notes for which customer the address is deleted. The order passes from 100 over 200 to
      // 300, and the address belonged to the first.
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
    // The address is deleted once, in the name of 100. 'For 300' shows that the comment was
    // compared with the words of 100; those of 200, 'For 200', wouldn't have matched and 'For 100'
    // would have stayed.
    expect([cleared, held.items]).toMatchObject([['100'], [{ custComment: 'For 300' }]]);
  });

  test('who has the order after all gets no account that was typed for the former one', async () => {
    let held = { ...order(), shipToCustNo: '100', carrierAccount: '' };
    answers[shopping('Order')] = () => held;
    const accounts: string[] = [];
    answers[shopping('UpdateMiniHeaderInfo')] = (sent: Sent) => {
      // Keeps each account that is sent, not just the last one, since 'X1' must not reach the
      // server even for a moment.
      accounts.push(block(sent, 'headerInfo').carrierAccount);
      return { ...held, carrierAccount: accounts.at(-1) };
    };
    await engine.syncOrderData(held);
    await engine.setOrderCustomer('TX1', '100');
    answers[shopping('UpdateHeaderField')] = new Error('lost');
    await engine.setOrderCustomer('TX1', '200');
    // Typed while the page still takes the order for that of 100. The server's copy goes to 200
    // only after this, and saving the header is what finds out.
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
    // The change that got no answer did arrive. So 200 has the order for a while, but its comment
    // is still the one of 100.
    held = { ...held, shipToCustNo: '200' };
    vi.mocked(Date.now).mockReturnValue(Date.now() + 5_000);
    answers[shopping('UpdateHeaderField')] = () => (held = { ...held, shipToCustNo: '300' });
    expect((await engine.setOrderCustomer('TX1', '300')).success).toBe(true);
    await engine.refreshOrder();
    // The comment has to be compared with that of 100, two customers back. If 200 counted as the
    // former one, 'For 100' would pass for a comment typed by hand and stay.
    expect(held.items).toMatchObject([{ custComment: 'For 300' }]);
  });

  test('gets nothing of the former one either where those couldn’t be loaded', async () => {
    const held = (shipToCustNo: string, more = {}) => ({ ...order(item('1', 1)), shipToCustNo, ...more });
    const theirs = { shipToOverride: 'Y', carrierAccount: 'X1' };
    const known = answers['Customer.Customer'];
    answers['Customer.Customer'] = new Error('lost');
    await engine.syncOrderData(held('100', theirs));
    // Customers can be loaded again from the moment the order changes hands, so 100 stays unknown
    // while 200 is found. What has to go must be told from the order itself.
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
    // Each customer arrives as part of the order, not through setOrderCustomer, so to the engine
    // these are choices of somebody else.
    for (const shipToCustNo of before) await engine.syncOrderData((held = { ...held, shipToCustNo }));
    answers[shopping('UpdateHeaderField')] = new Error('lost');
    answers[shopping('Order')] = held;
    expect((await engine.setOrderCustomer('TX1', '200')).success).toBe(false);
    await engine.followOthers();
    answers[shopping('Order')] = { ...order(item('1', 1)), shipToCustNo: '200' };
    await engine.followOthers();
    host.orderData.custPoNo = 'PO 7';
    // The order shows 200 at last, as this person asked. A warning that it is for somebody else by
    // now would stop the save, so success means that none came.
    expect((await engine.updateOrderHeader()).success).toBe(true);
  });

  test('keeps the address that a colleague has typed who gave them the order, as that had not come', async () => {
    const held = (shipToCustNo: string, more = {}) => ({ ...order(item('1', 1)), shipToCustNo, ...more });
    void engine.syncOrderData(held('100'));
    await engine.setOrderCustomer('TX1', '100');
    answers[shopping('UpdateHeaderField')] = new Error('lost');
    answers[shopping('Order')] = held('100');
    await engine.setOrderCustomer('TX1', '200');
    // Ten minutes later the order still names 100, so the lost change is taken never to have
    // arrived. When 200 shows up after that, it was a colleague who gave it to them.
    const later = Date.now() + 600_000;
    vi.mocked(Date.now).mockReturnValue(later);
    await engine.followOthers();
    answers[shopping('Order')] = held('200', { shipToOverride: 'Y', carrierAccount: 'X9' });
    await engine.followOthers();
    await engine.refreshOrder();
    expect(host.orderData).toMatchObject({ shipToCustNo: '200', shipToOverride: true, carrierAccount: 'X9' });
    // The address and the account came together with the new customer and are theirs. Taking them
    // for leftovers of 100 would delete what the colleague has just typed.
    expect(server.names()).not.toContain('Order.DeleteShipToOverrideSP');
  });
});
