/*
 * Runs the staff pages around an order line in a browser against a fake server, and checks what is
 * sent, what the fields show and which messages come. beforeEach signs a user in, opens order
 * 900001 and pins its one line. The fake server calls the variable answer for shopping cart
 * requests, so a test plays a colleague, a refusal or a lost answer by putting another function
 * there midway. Where an answer is held back, letAnswer releases it and may be called only after
 * the request has come. Clocks are moved on so that the order counts as old and is read again.
 */
import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { Action } from '../../../components/actions';
import type { AttachmentsForm } from '../../../components/attachments/attachments-form';
import { sayInPlace } from '../../../components/in-place';
import { NavContainer } from '../../../components/navigation';
import { pages, setPages } from '../../../components/pages';
import { Customer } from '../../../customers/records/customer';
import { temporary } from '../../../device/temporary';
import { notice } from '../../../data/request/notice';
import { fakeServer, fakeSession, recordedNotices, type Sent } from '../../../data/request/testing';
import { requestQueue } from '../../../data/request/request-queue';
import { session, signIn } from '../../../data/session/current';
import { type Component, create } from '../../../foundation/component';
import { settle } from '../../../foundation/reactive';
import { route, router } from '../../../foundation/router';
import { drag } from '../../../foundation/testing/drag';
import { frames } from '../../../foundation/testing/frames';
import { setLetters } from '../../../foundation/testing/letters';
import { mount, show } from '../../../foundation/testing/mount';
import { Product } from '../../../products/records/product';
import { goToCreate } from '../../../savings/links';
import { Item } from '../../../savings/records/item';
import { SignItem } from '../../../savings/signing/sign-item';
import { CartItemList } from '../../common/cart-item-list';
import { order } from '../../current';
import { CostLookupPage } from './cost/cost-lookup-page';
import { CostingPricingPage } from './costing/costing-pricing-page';
import { cartActions } from '../entry/cart-actions';
import { HeaderPage } from '../entry/header/header-page';
import { shipToOverridePage } from '../entry/header/ship-to-override';
import type { OrderSavingsList } from '../entry/order-savings';
import { VasItemPage } from '../entry/services/vas-item-page';
import { VasList } from '../entry/services/vas-list';
import { StaffCartPage } from '../entry/staff-cart-page';
import { VasItem } from '../order/vas-items';
import { lineTools } from './line-tools';
import { pinLine } from './pin-line';
import { PinnedLine } from './pinned-line';
import { PinnedLinePage } from './pinned-line-page';
import { SourceLocationList } from './sourcing/source-location-list';
import { SourcingInfoPage } from './sourcing/sourcing-info-page';
import { suppliersPage } from './suppliers/suppliers-of-product';
import type { SupportPage } from './suppliers/support-page';

/**
 * The line from which the tests start. Of 10 ordered DC05 already gives 4, so other places can
 * give 6 more. Price 10 and cost 7 make the margin (10 - 7) / 10 = 30%.
 */
const line = {
  orderLineNo: '0001',
  itemNo: '5',
  mfrName: 'HALVORN',
  mfgPartNo: '6205',
  mfrCtlNo: '7',
  groupSerial: 'A1',
  prodGroupNo: '1',
  opQtyOrdered: 10,
  unitSellPrice: 10,
  unitCost: 7,
  customerCost: 7,
  repriceSSSCost: 7,
  grossProfitPct: 30,
  isEditable: true,
  itemSourcing: [{ requestTo: 'DC05', transferQty: 4, qtyRequested: 4 }],
};
/**
 * What more holds is spread last and so replaces the defaults, as locationType W does for DC05.
 */
const place = (location: string, more: object = {}) => ({
  location,
  locationType: 'S',
  qtyAvail: 8,
  transferAllowedFlag: 'Y',
  BRANCH_INFO: { TQ_LOC: location },
  ...more,
});
/**
 * The fake server hands out this very array, so a test that replaces an element changes what the
 * next reading finds. Text boxes follow its order, two to a place: 0 belongs to TX14 and 2 to
 * TX15.
 */
const places = [place('TX14'), place('TX15'), place('DC05', { locationType: 'W', transferQty: 4 })];
const refused = { success: false, errors: { reason_code: 5, reason: 'Somebody was faster.' } };

/**
 * Looked up at each request, so a function that a test puts here counts from the next request on,
 * also while a page is open.
 */
let answer: (sent: Sent) => unknown;
let notices: ReturnType<typeof recordedNotices>;
let server: ReturnType<typeof fakeServer>;
let pinnedLine: PinnedLine;
/**
 * What more holds goes into the one line, what header holds into the order itself. orderWith({}, {
 * orderTypeCd: 'O' }) changes the order and leaves the line as it is.
 */
const orderWith = (more: object = {}, header: object = {}) => ({
  orderCtlNo: '900001',
  tqLoc: 'TX13',
  shipToCustNo: '10000100',
  ...header,
  items: [{ ...line, ...more }],
});
/**
 * Picks the requests that change something by their name, so that readings of the order in between
 * don't disturb the numbers that the tests expect.
 */
const changes = () => server.sent.filter(({ name }) => name.includes('.Update'));
/**
 * A field of a request is JSON text. Parsing throws where the field is absent, which is why
 * answers that serve readings too look at the name or the field first.
 */
const block = ({ fields }: Sent, name: string) => JSON.parse(fields[name]!);

/** Staff have an order with one line open. */
beforeEach(async () => {
  // The order of these steps matters: openOrder sends requests, so the session, the server and an
  // answer with an order must be there before it.
  answer = () => orderWith();
  fakeSession();
  notices = recordedNotices({ confirm: true });
  server = fakeServer((sent) => {
    // The places and the customer don't go through answer, so they still come in tests that refuse
    // or lose the rest.
    if (sent.name.endsWith('.TorvekMobileSourcingList')) return { sourcingList: places };
    if (sent.name === 'Customer.Customer')
      return { profile: { CUSTOMER_NO: '10000100', TQ_LOC: 'TX13', CUSTOMER_NAME: 'MILL' } };
    return sent.name.startsWith('TorvekMobileShoppingCart.') ? answer(sent) : { rows: [] };
  });
  const rolluptree = [{ id: 'TX13', PERCEIVED_USER_ROLE: 'BRCH', hasRollupAccess: true }];
  session.setUserFacade({ sessionId: 'S', user: { accessControl: { USERID: 'ANN' }, rolluptree } });
  temporary(() => session.setUserFacade(null));
  await order.openOrder('TX13', '900001', { route: false });
  const { orderData, cartItems } = order.forStaff;
  pinnedLine = new PinnedLine(cartItems.allRows[0]!, orderData);
  temporary(() => pinnedLine.end());
});

async function ask(field: number, quantity: string) {
  const box = page.getByRole('textbox').nth(field);
  await userEvent.fill(box, quantity);
  await userEvent.keyboard('{Enter}');
  return box;
}

test('whoever finds the order of another tab, or one that was placed, is asked before it gets another customer or is deleted', async () => {
  // Questions are answered with no here, where beforeEach has them answered with yes. Only their
  // wording is compared.
  notices = recordedNotices({ confirm: false });
  order.forStaff.isTakenOver = true;
  await cartActions()[0]!.handler();
  // Opened again with type O, the same order is a placed one, and the question says so instead of
  // speaking of an order begun before.
  answer = () => orderWith({}, { orderTypeCd: 'O' });
  await order.closeOrder();
  await order.openOrder('TX13', '900001', { route: false });
  for (const name of ['Set Customer', 'Delete OCN'])
    await cartActions()
      .find(({ text }) => text === name)!
      .handler();
  // Other messages may come in between, so only the questions are kept, in the order in which they
  // were asked.
  expect(notices.shown.filter((each) => /^(Changing|Delete)/.test(each))).toEqual([
    expect.stringContaining('OCN 900001 was begun before for Mill'),
    expect.stringContaining('OCN 900001 was placed for Mill'),
    expect.stringContaining('delete this OCN? OCN 900001 was placed for Mill'),
  ]);
});

test('a place is asked for a quantity at once, and shows the real one again when that is refused', async () => {
  const list = mount(SourceLocationList, { pinnedLine, height: 600 });
  await expect.element(page.getByText('TX14')).toBeVisible();

  // 7 here and 4 from DC05 make 11, more than the 10 ordered. The page refuses that itself, so no
  // request goes out.
  const box = await ask(0, '7');
  await expect.element(box).toHaveValue('0');
  expect(notices.shown).toEqual([
    'Error: The total sourced quantity (11) is greater than the ordered quantity (10).',
  ]);
  // What is typed after the message is for the next place.
  const told: unknown[] = [];
  // Notes where the keyboard is when the message comes. It must be in the box of TX15 by then, or
  // what people type next would go to the wrong place.
  vi.spyOn(notice, 'alert').mockImplementation(
    async ({ message }) => void told.push([message, document.activeElement]),
  );
  // 9 breaks two limits, the 8 in stock and the 6 that are left to ask for. The message names the
  // stock.
  await userEvent.fill(box, '9');
  await userEvent.tab();
  await expect.poll(() => told).toEqual([['Enter 8 or less', page.getByRole('textbox').nth(2).element()]]);
  expect(changes()).toEqual([]);

  // Readings of the order still succeed, and only the change is refused. 6 and 4 make exactly 10,
  // so this quantity does reach the server.
  answer = ({ name }) => (name.endsWith('.Order') ? orderWith() : refused);
  await userEvent.fill(box, '6');
  // A question that comes over the list takes the keyboard, and gives it back.
  const field = box.element() as HTMLInputElement;
  field.blur();
  await expect.element(box).toHaveValue('0');
  // One request went out, and the line has one source again, so the refused 6 has left nothing
  // behind in it.
  expect([changes().length, pinnedLine.lineItem.itemSourcing.count]).toEqual([1, 1]);
  field.focus();
  const why = page.getByText('Somebody was faster.');
  await expect.element(why).toBeVisible();

  answer = () => orderWith();
  // What is typed when the list scrolls on still counts for its place.
  await userEvent.keyboard('2');
  await expect.element(why).not.toBeInTheDocument();
  // The list has to be long enough for the row of TX14 to leave the screen. It is reloaded before
  // it scrolls, which shows that a new reading doesn't wipe what is typed either.
  places.push(...Array.from({ length: 100 }, (_, at) => place(`TX2${at}`)));
  await list.getStore()!.reload();
  await expect.element(box).toHaveValue('2');
  list.inner.scrollTop = 3000;
  await expect.poll(() => changes().length).toBe(2);
  // The request names the places that already give something beside the new one, so DC05 goes
  // along with its 4.
  expect(block(changes()[1]!, 'sourcingInfo')).toMatchObject([
    { sourceLoc: 'DC05', transferQty: 4, transferQtyOrig: 0 },
    { sourceLoc: 'TX14', transferQty: 2, transferQtyOrig: 0 },
  ]);
});

test('a place can be asked for more once it was refused, where a colleague has ordered more since', async () => {
  // A minute later the order counts as old, so the list has it read when it is shown. With the
  // reading of beforeEach that makes the two awaited below.
  const later = Date.now() + 60_000;
  vi.spyOn(Date, 'now').mockReturnValue(later);
  const list = mount(SourceLocationList, { pinnedLine, height: 600 });
  // The order is read again when its list is shown.
  await expect.poll(() => server.names().filter((name) => name.endsWith('.Order')).length).toBe(2);
  // The page still counts with 10 ordered, so the first 7 is refused, as 7 + 4 = 11. That refusal
  // brings the new order with 20, where the same 7 fits; hence one message and one request.
  answer = () => orderWith({ opQtyOrdered: 20 });
  await ask(0, '7');
  await expect.poll(() => list.getTitle()).toBe('Item Sourcing - Qty 20');
  await ask(0, '7');
  await expect.poll(() => changes().length).toBe(1);
  expect(notices.shown).toHaveLength(1);
});

test('whoever asks for too much sees of which places a colleague has asked it meanwhile', async () => {
  temporary(() => places.splice(1, 1, place('TX15')));
  mount(SourceLocationList, { pinnedLine, height: 600 });
  const theirs = page.getByRole('textbox').nth(2);
  await expect.element(theirs).toHaveValue('0');
  // TX15 gives 4 only after the list was loaded. Its box can show that only if the refused 7 (7 +
  // 4 = 11 of 10) has the places read again.
  places[1] = place('TX15', { transferQty: 4 });
  await ask(0, '7');
  await expect.poll(() => notices.shown.at(-1)).toContain('is greater than the ordered quantity');
  await expect.element(theirs).toHaveValue('4');
});

test('a place that is asked twice before the list is left gives its goods once, at its cost', async () => {
  let letAnswer = () => {};
  // Each request makes a resolver of its own and overwrites letAnswer, so the loop below waits for
  // a request before it releases one. The answer gives back what was asked, with sourceLoc renamed
  // to requestTo as the order has it.
  answer = async (sent) => {
    await new Promise<void>((resolve) => (letAnswer = resolve));
    const asked = block(sent, 'sourcingInfo') as { sourceLoc: string; transferQty: number }[];
    return orderWith({
      itemSourcing: asked.map(({ sourceLoc, ...each }) => ({ ...each, requestTo: sourceLoc })),
    });
  };
  temporary(() => places.splice(1, 1, place('TX15')));
  places[1] = place('TX15', { unitCost: 6.5 });
  const list = mount(SourceLocationList, { pinnedLine, height: 600 });
  await ask(0, '1');
  // The request for TX14 is still held when TX15 is asked for 1 and then for 2. The two must not
  // add up to 3: the last request carries 2, and with the 1 and the 4 the line has 7 of its 10.
  await ask(2, '1');
  await ask(2, '2');
  list.end();
  // Whoever comes back sooner sees it all the same.
  mount(SourceLocationList, { pinnedLine, height: 600 });
  const again = page.getByRole('textbox').nth(2);
  await expect.element(again).toHaveValue('0');
  // The new list has already read its places, hence the 0 above. The 2 must appear in it without
  // anybody reloading the list, once the waiting requests are answered.
  places[1] = place('TX15', { unitCost: 6.5, transferQty: 2 });
  for (const count of [1, 2, 3]) {
    await expect.poll(() => changes().length).toBe(count);
    letAnswer();
  }
  await expect.element(again).toHaveValue('2');
  expect(block(changes()[2]!, 'sourcingInfo')).toMatchObject([
    { sourceLoc: 'DC05' },
    { sourceLoc: 'TX14', transferQty: 1 },
    { sourceLoc: 'TX15', transferQty: 2, unitCost: 6.5 },
  ]);
});

test('places that are asked one after the other on a slow line give their goods before the order is closed', async () => {
  let letAnswer = () => {};
  // The answer leaves out what was asked and names DC05 alone. So TX15 can't come into the second
  // request from the server: its 2 must have been kept in the page, although the list has ended.
  answer = async () => {
    await new Promise<void>((resolve) => (letAnswer = resolve));
    return orderWith({ itemSourcing: line.itemSourcing });
  };
  const list = mount(SourceLocationList, { pinnedLine, height: 600 });
  await ask(0, '1');
  await ask(2, '2');
  list.end();
  // Not awaited here: closing waits for the two requests, and those wait for letAnswer in the
  // loop. Awaiting it at once would stop the test for good.
  const closed = order.closeOrder();
  for (const count of [1, 2]) {
    await expect.poll(() => changes().length).toBe(count);
    letAnswer();
  }
  await closed;
  expect(block(changes()[1]!, 'sourcingInfo')).toContainEqual(
    expect.objectContaining({ sourceLoc: 'TX15', transferQty: 2 }),
  );
});

test('a line comes from nowhere once that is cleared, also where quantities waited to be sent', async () => {
  answer = async (sent) => {
    // The 300 ms keep the first request under way while the second quantity and the clearing are
    // asked for, so that both have to wait their turn.
    await new Promise((resolve) => setTimeout(resolve, 300));
    const asked = block(sent, 'sourcingInfo') as { sourceLoc: string; transferQty: number }[];
    return orderWith({
      itemSourcing: asked.map(({ sourceLoc, ...each }) => ({ ...each, requestTo: sourceLoc })),
    });
  };
  const list = mount(SourceLocationList, { pinnedLine, height: 600 });
  await ask(0, '1');
  await ask(2, '2');
  const clear = list.getActions()!.find((each) => 'text' in each && each.text === 'Clear Source') as Action;
  void clear.handler!(null);
  await expect.poll(() => notices.shown.at(-1)).toMatch('successfully cleared');
  const asked = block(changes().at(-1)!, 'sourcingInfo') as { transferQty: number }[];
  // The last request decides. It sets DC05, TX14 and TX15 to 0, so neither the 1 nor the 2 typed
  // before can come back after it.
  expect(asked.map(({ transferQty }) => transferQty)).toEqual([0, 0, 0]);
});

test('a line comes from nowhere once that is cleared, also where nobody had heard that a place gives something', async () => {
  // The line knows of no source now, while the list of places still says that DC05 gives 4.
  // Clearing must go by the places too, or it would find nothing to take back. That is where the
  // transferQtyOrig of 4 in the request comes from.
  pinnedLine.lineItem.itemSourcing.loadRawData([]);
  const list = mount(SourceLocationList, { pinnedLine, height: 600 });
  await expect.element(page.getByText('TX14')).toBeVisible();
  temporary(() => vi.useRealTimers());
  vi.setSystemTime(Date.now() + 5_000);
  // Puts a note about a change in doubt into the list. The clearing settles that doubt, so the
  // note has to go with it.
  sayInPlace(list.getStore()!.rows[0]!, 'It may have your change.', list, 'DC05');
  await expect.element(page.getByText('It may have your change.')).toBeVisible();
  const clear = list.getActions()!.find((each) => 'text' in each && each.text === 'Clear Source') as Action;
  await clear.handler!(null);
  await expect.element(page.getByText('It may have your change.')).not.toBeInTheDocument();
  expect(changes().map((each) => block(each, 'sourcingInfo'))).toMatchObject([
    [{ sourceLoc: 'DC05', transferQty: 0, transferQtyOrig: 4 }],
  ]);
});

test('two storerooms of a branch each give what they are asked for', async () => {
  const itemSourcing = [{ requestTo: 'TX14', locStoreroomNo: '000', transferQty: 4, qtyRequested: 4 }];
  answer = () => orderWith({ itemSourcing });
  pinnedLine.lineItem.set({ itemSourcing }, { commit: true });
  temporary(() => places.splice(0, 2, place('TX14'), place('TX15')));
  // Both rows are called TX14 and differ in the storeroom number. Quantities kept by the branch
  // alone would mix up the 4 of storeroom 000 with the 2 of 010. Together they are 6, within the
  // 10 ordered.
  places[0] = place('TX14', { locationStoreroomNo: '000', transferQty: 4 });
  places[1] = place('TX14', { locationStoreroomNo: '010' });
  mount(SourceLocationList, { pinnedLine, height: 600 });
  await expect.element(page.getByText('TX14').first()).toBeVisible();
  await ask(2, '2');
  await expect.poll(() => changes().length).toBe(1);
  expect(block(changes()[0]!, 'sourcingInfo')).toMatchObject([
    { sourceLocStoreRoomNo: '000', transferQty: 4 },
    { sourceLocStoreRoomNo: '010', transferQty: 2 },
  ]);
});

test('a rope of 3.3 feet can come from two places, 1.1 and 2.2 of it', async () => {
  // In binary fractions 1.1 + 2.2 is 3.3000000000000003, which is more than 3.3. Compared as they
  // are, the numbers would have the exact rest refused, so one request and no message are
  // expected.
  const itemSourcing = [{ requestTo: 'DC05', transferQty: 1.1, qtyRequested: 1.1 }];
  pinnedLine.lineItem.set({ opQtyOrdered: 3.3, itemSourcing }, { commit: true });
  mount(SourceLocationList, { pinnedLine, height: 600 });
  await expect.element(page.getByText('TX14')).toBeVisible();
  await ask(0, '2.2');
  await expect.poll(() => [changes().length, notices.shown]).toEqual([1, []]);
});

test.each([
  ['before the server has answered', false],
  ['before its answer is lost', true],
])('a place gives nothing when that is taken back %s', async (_when, isLost) => {
  let letAnswer = () => {};
  // What the server has by now. A reading of the order gets it at once, while a change waits for
  // letAnswer before it is written down here.
  let held = orderWith();
  answer = async (sent) => {
    if (sent.name.endsWith('.Order')) return held;
    await new Promise<void>((resolve) => (letAnswer = resolve));
    const asked = block(sent, 'sourcingInfo') as { sourceLoc: string; transferQty: number }[];
    // DC05 comes first in the request and TX14 second, so the element that is skipped is DC05.
    const [, mine] = asked;
    places[0] = place('TX14', { transferQty: mine!.transferQty });
    held = orderWith({
      itemSourcing: asked.map(({ sourceLoc, ...each }) => ({ ...each, requestTo: sourceLoc })),
    });
    // The first answer alone is lost, after the server has taken the 2. The 0 must be sent in both
    // cases, even where the page hasn't heard that the place gives anything.
    return isLost && changes().length === 1 ? new Error('lost') : held;
  };
  temporary(() => places.splice(0, 1, place('TX14')));
  mount(SourceLocationList, { pinnedLine, height: 600 });
  const box = await ask(0, '2');
  await expect.poll(() => changes().length).toBe(1);
  await ask(0, '0');
  letAnswer();
  await expect.poll(() => changes().length).toBe(2);
  letAnswer();
  expect(block(changes()[1]!, 'sourcingInfo')[1]).toMatchObject({ sourceLoc: 'TX14', transferQty: 0 });
  await expect.element(page.getByText('Saving…')).not.toBeInTheDocument();
  await expect.element(box).toHaveValue('0');
});

test('whoever goes on with the keyboard asks a place once, also where that is refused', async () => {
  let letAnswer = () => {};
  answer = async ({ name }) => {
    if (name.endsWith('.Order')) return orderWith();
    await new Promise<void>((resolve) => (letAnswer = resolve));
    return refused;
  };
  temporary(() => places.splice(0, 1, place('TX14')));
  places[0] = place('TX14', { purchaseAllowedFlag: 'Y' });
  mount(SourceLocationList, { pinnedLine, height: 600 });
  const box = page.getByRole('textbox').nth(0);
  await userEvent.fill(box, '2');
  // The first Tab sends the 2. The second one moves on while the answer is still held back, and
  // neither that nor the refusal may send the quantity again.
  await userEvent.keyboard('{Tab}');
  await expect.poll(() => changes().length).toBe(1);
  await userEvent.keyboard('{Tab}');
  letAnswer();
  await expect.element(box).toHaveValue('0');
  expect(changes()).toHaveLength(1);
});

test('a place shows what the server has taken although its answer was lost', async () => {
  mount(SourceLocationList, { pinnedLine, height: 600 });
  const box = page.getByRole('textbox').nth(0);
  await expect.element(box).toHaveValue('0');
  // The change is taken, but its answer is an error. Only what is read afterwards tells of the 2
  // from TX14, so the page has to read again before it decides what to show.
  answer = ({ name }) => {
    const itemSourcing = [...line.itemSourcing, { requestTo: 'TX14', transferQty: 2, qtyRequested: 2 }];
    if (name.endsWith('.Order')) return orderWith({ itemSourcing });
    places[0] = place('TX14', { transferQty: 2 });
    temporary(() => (places[0] = place('TX14')));
    return new Error('lost');
  };
  await ask(0, '2');
  await expect.element(box).toHaveValue('2');
  await expect.poll(() => pinnedLine.lineItem.itemSourcing.count).toBe(2);
  // One request and a line that isn't dirty: the quantity counts as saved and isn't sent a second
  // time.
  expect([changes().length, pinnedLine.lineItem.dirty]).toEqual([1, false]);
});

test('what was typed outlives a refusal, and what was calculated is taken back unless it is saved', async () => {
  let now = {};
  answer = (sent) => {
    const { unitSellPrice, unitCost } = block(sent, 'itemInfo');
    // The price and cost of a calculation come back as the line's own. Leaving without saving
    // therefore has to send the old ones. hasOpenRequest is what brings the message about an open
    // order.
    now = { unitSellPrice, unitCost, customerCost: unitCost };
    return orderWith(now, { hasOpenRequest: true });
  };
  const open = () => mount(CostingPricingPage, { pinnedLine, height: 700 });
  const field = (name: string) => page.getByRole('textbox', { name });
  const button = (name: string) => page.getByRole('button', { name });

  let form = open();
  const calculate = answer;
  // The first calculation is refused, and the typed 50 must stay in its field for another try.
  answer = ({ name }) => (name.endsWith('.Order') ? orderWith() : refused);
  await userEvent.fill(field('GP%:'), '50');
  await button('Calculate').click();
  await expect.poll(() => changes().length).toBe(1);
  await expect.element(field('GP%:')).toHaveValue('50.00');
  answer = calculate;
  await button('Calculate').click();
  // Cost 7 at a margin of 50% gives 7 / (1 - 0.5) = 14.
  await expect.element(field('Price:')).toHaveValue('14.000');

  // The purchase takes the new cost, and later the old one too.
  await userEvent.fill(field('Cost:'), '8');
  await button('Calculate').click();
  await expect.element(button('Update Price')).toBeVisible();
  expect(notices.shown.at(-1)).toContain('Open Order/Request');
  form.end();
  // The four requests are the refused one, the one that gives the price of 14, the one with cost
  // 8, and the one that closing the form sends to bring back price 10 and cost 7.
  await expect.poll(() => changes().length).toBe(4);
  expect(block(changes()[3]!, 'itemInfo')).toMatchObject({
    unitSellPrice: 10,
    unitCost: 7,
    updatePOCost: 'Y',
  });

  form = open();
  await userEvent.fill(field('GP%:'), '50');
  await button('Save').click();
  await expect.poll(() => form.isEnded).toBe(true);
  // Saved without calculating first, 50% gives 14 again. The count is 5 after the form has ended,
  // so a saved form has sent nothing to take its price back.
  expect([changes().length, pinnedLine.lineItem.unitSellPrice]).toEqual([5, 14]);
});

test('the agreement’s price is asked for the cost that was typed last', async () => {
  let unitCost = 7;
  answer = (sent) => {
    // The parentheses let the pattern assign to the outer unitCost; without them the braces would
    // open a block. A reading of the order carries no itemInfo and leaves the cost as it was.
    if (sent.fields['itemInfo']) ({ unitCost } = block(sent, 'itemInfo'));
    return orderWith({ unitCost });
  };
  mount(CostingPricingPage, { pinnedLine, height: 700 });
  const cost = page.getByRole('textbox', { name: 'Cost:' });
  await userEvent.fill(cost, '12');
  await page.getByRole('button', { name: 'Calculate' }).click();
  // The 12 was calculated, while the 1.2 is only typed. Update Price must send the 1.2 with
  // reprice P, and not the cost of the last calculation.
  await userEvent.fill(cost, '1.2');
  await page.getByRole('button', { name: 'Update Price' }).click();
  await expect.poll(() => changes().length).toBe(2);
  expect(block(changes()[1]!, 'itemInfo')).toMatchObject({ unitCost: 1.2, reprice: 'P' });
});

test('a price that was given up over a broken line goes also where another one is saved next', async () => {
  // What the server remembers of two lines, by their number. A calculated price stays here until
  // some request takes it back.
  const prices = { '0001': 10, '0002': 20 } as Record<string, number>;
  const both = () => ({
    ...orderWith(),
    items: Object.entries(prices).map(([orderLineNo, unitSellPrice]) => ({
      ...line,
      orderLineNo,
      unitSellPrice,
    })),
  });
  const take = (sent: Sent) => {
    const { orderLineNo, unitSellPrice } = sent.fields['itemInfo'] ? block(sent, 'itemInfo') : {};
    if (orderLineNo) prices[orderLineNo] = unitSellPrice;
    return both();
  };
  answer = take;
  await order.refreshOrder();
  const { cartItems, orderData } = order.forStaff;
  const next = new PinnedLine(cartItems.allRows[1]!, orderData);
  temporary(() => next.end());

  let form = mount(CostingPricingPage, { pinnedLine, height: 700 });
  const price = page.getByRole('textbox', { name: 'Price:' });
  await userEvent.fill(price, '4');
  await page.getByRole('button', { name: 'Calculate' }).click();
  await expect.poll(() => prices['0001']).toBe(4);
  // Readings go on while changes are lost. Ending the form tries to bring the 10 back, fails, and
  // says so in one message, so the server still has 4 for the first line.
  answer = ({ name }) => (name.endsWith('.Order') ? both() : new Error('lost'));
  form.end();
  await expect.poll(() => notices.shown.length).toBe(1);

  answer = take;
  // This is the form of the other line. Saving its 19 is the next occasion to send the first
  // line's 10, although the form of that line has ended.
  form = mount(CostingPricingPage, { pinnedLine: next, height: 700 });
  await userEvent.fill(price, '19');
  await page.getByRole('button', { name: 'Save' }).click();
  await expect.poll(() => form.isEnded).toBe(true);
  await expect.poll(() => prices).toEqual({ '0001': 10, '0002': 19 });
});

test('whoever signs in again finds the price that they had calculated, and saves it', async () => {
  let unitSellPrice = 10;
  answer = (sent) => {
    if (sent.fields['itemInfo']) ({ unitSellPrice } = block(sent, 'itemInfo'));
    return orderWith({ unitSellPrice });
  };
  const form = mount(CostingPricingPage, { pinnedLine, height: 700 });
  const price = page.getByRole('textbox', { name: 'Price:' });
  await userEvent.fill(price, '9');
  await page.getByRole('button', { name: 'Calculate' }).click();
  // trial is there once something was calculated and not saved. Before that, the steps below would
  // have nothing to take back.
  await expect.poll(() => pinnedLine.lineItem.trial).toBeTruthy();
  // Nobody else may take it for the line's price meanwhile.
  await Promise.all([...signIn.lastSteps].map((step) => step()));
  expect(pinnedLine.lineItem.unitSellPrice).toBe(10);
  await expect.element(price).toHaveValue('9.000');
  await page.getByRole('button', { name: 'Save' }).click();
  await expect.poll(() => form.isEnded).toBe(true);
  // 9 for the calculation, 10 when it is taken back, and 9 again when it is saved.
  expect(changes().map((sent) => block(sent, 'itemInfo').unitSellPrice)).toEqual([9, 10, 9]);
});

test('a line that costs nothing, and earns all of its price, takes another price and a cost', async () => {
  // A margin of 100% makes 1 - GP zero, so cost / (1 - GP) would be 0 / 0 here and no number. The
  // form must get by without that sum, and no message may come.
  const free = { costSource: 'OV', unitCost: 0, customerCost: 0, grossProfitPct: 100 };
  answer = () => orderWith(free);
  await order.refreshOrder();
  const sent = () => changes().map((each) => block(each, 'itemInfo'));
  const form = mount(CostingPricingPage, { pinnedLine, height: 700 });
  const tap = (name: string) => page.getByRole('button', { name }).click();
  await tap('Calculate');
  await expect.poll(() => changes().length).toBe(1);
  await userEvent.fill(page.getByRole('textbox', { name: 'Cost:' }), '6');
  await tap('Save');
  await expect.poll(() => form.isEnded).toBe(true);
  expect(notices.shown).toEqual([]);
  // The 7 fits repriceSSSCost alone, as the other costs of the line are 0 in this answer. The
  // price stays 10 both times, also with the typed cost of 6.
  expect(sent()).toMatchObject([
    { unitSellPrice: 10, unitCost: 7 },
    { unitSellPrice: 10, unitCost: 6 },
  ]);
});

test('the keyboard leads from the price to the cost and the profit', async () => {
  const form = mount(CostingPricingPage, { pinnedLine, height: 600 }).getForm()!;
  await userEvent.click(page.getByRole('textbox', { name: 'Price:' }));
  // Nothing is clicked in between, so the values show in which order Tab goes through the fields.
  // Price 30 and cost 20 would make 33.3%, but the 25 typed last must stand in its own field and
  // leave the price at 30.
  for (const typed of ['30', '20', '25']) {
    await userEvent.keyboard(typed);
    await userEvent.tab();
  }
  const { price, cost, profit } = form.getValue();
  expect([price, cost, profit]).toEqual([30, 20, 25]);
});

test.each([
  ['Price:', '12,345.670', () => mount(CostingPricingPage, { pinnedLine, height: 600 })],
  ['Stock Qty', '1,250', () => mount(SourceLocationList, { pinnedLine, height: 600 })],
])('small phones show large amounts whole, also in large letters: %s', async (name, amount, open) => {
  // The size of the window outlives a test, so it is put back for the next ones.
  onTestFinished(() => page.viewport(400, 800));
  answer = () => orderWith({ priceSourceDesc: '[I]' });
  await order.refreshOrder();
  open();
  const field = page.getByRole('textbox', { name }).first();
  await expect.element(field).toBeVisible();
  const input = field.element() as HTMLInputElement;
  // Set on the element itself and past the form, since only the room for the text is measured;
  // nothing is to be checked or sent.
  input.value = amount;
  for (const [width, letters] of [
    [320, '100%'],
    [360, '130%'],
    [360, '160%'],
  ] as const) {
    await page.viewport(width, 600);
    setLetters(letters);
    // Text that doesn't fit makes scrollWidth larger than clientWidth. The label tells at which
    // width and size of letters it failed.
    expect(input.scrollWidth, `${width} ${letters}`).toBe(input.clientWidth);
  }
});

// The line costs 7. A margin of 50% typed after a price gives 7 / 0.5 = 14. A price typed after
// the margin stays 9. A cost of 6 typed last keeps the margin, so the price is 6 / 0.5 = 12.
test.each([
  ['Price: 9, GP%: 50', 14],
  ['GP%: 50, Price: 9', 9],
  ['Price: 9, GP%: 50, Cost: 6', 12],
])('whoever thinks again saves what they typed last: %s', async (typed, price) => {
  const form = mount(CostingPricingPage, { pinnedLine, height: 700 });
  // Fills the fields in the order in which the text names them, since the last one typed decides.
  for (const [, name, amount] of typed.matchAll(/(\S+:) (\d+)/g))
    await userEvent.fill(page.getByRole('textbox', { name }), amount!);
  await page.getByRole('button', { name: 'Save' }).click();
  await expect.poll(() => form.isEnded).toBe(true);
  expect(changes().map((sent) => block(sent, 'itemInfo').unitSellPrice)).toEqual([price]);
});

test.each(['Save', 'Calculate'])(
  'a typed margin is that of the cost which a colleague has given the line since: %s',
  async (name) => {
    mount(CostingPricingPage, { pinnedLine, height: 700 });
    await userEvent.fill(page.getByRole('textbox', { name: 'GP%:' }), '50');
    // The page was opened at cost 7, where 50% would give a price of 14. With the colleague's cost
    // it must be 14 / 0.5 = 28.
    const theirs = { unitCost: 14, customerCost: 14, repriceSSSCost: 14 };
    answer = () => orderWith(theirs);
    temporary(() => vi.useRealTimers());
    // 11 seconds later the order counts as old, so it is read before the price is worked out.
    vi.setSystemTime(Date.now() + 11_000);
    await page.getByRole('button', { name }).click();
    await expect.poll(() => changes().map((sent) => block(sent, 'itemInfo').unitSellPrice)).toEqual([28]);
  },
);

test('a typed price stays in the currency in which it was typed', async () => {
  const { orderData } = order.forStaff;
  orderData.set({ locationProfile: { FUNCTIONAL_CURRENCY_CODE: 'CAD' } }, { dirty: false });
  const form = mount(CostingPricingPage, { pinnedLine, height: 600 }).getForm()!;
  const currency = () => form.getNumPrice()!.getCurrency();
  const price = page.getByRole('textbox', { name: 'Price:' });
  orderData.set({ displayCurrencyType: 'F' });
  // A price that nobody has touched follows the currency of the order. Without this check, the USD
  // at the end could also come from a form that doesn't follow at all.
  await expect.poll(currency).toBe('CAD');
  orderData.set({ displayCurrencyType: 'C' });
  await userEvent.fill(price, '30');
  orderData.set({ displayCurrencyType: 'F' });
  // Lets the form react to the switch first, or the check would pass before anything could go
  // wrong.
  settle();
  expect([form.getNumPrice()!.getValue(), currency()]).toEqual([30, 'USD']);
});

test('what was calculated without an answer may have arrived, and is taken back too', async () => {
  // Once a change was sent, readings give 14 although its answer was lost. So the price may be on
  // the line, and closing the form has to send the 10.
  const arrived = () => (changes().length ? { unitSellPrice: 14 } : {});
  answer = ({ name }) => (name.endsWith('.Order') ? orderWith(arrived()) : new Error('lost'));
  const form = mount(CostingPricingPage, { pinnedLine, height: 700 });
  await userEvent.fill(page.getByRole('textbox', { name: 'GP%:' }), '50');
  await page.getByRole('button', { name: 'Calculate' }).click();
  await expect.poll(() => notices.shown.length).toBe(1);
  form.end();
  await expect.poll(() => changes().map((sent) => block(sent, 'itemInfo').unitSellPrice)).toEqual([14, 10]);
});

test('what a line costs at a branch is asked for again where it didn’t come', async () => {
  let isUp = false;
  answer = () => (isUp ? { itemCost: 6.5, costSource: 'Market' } : new Response('', { status: 502 }));
  mount(CostLookupPage, { pinnedLine });
  const retry = page.getByRole('button', { name: 'Retry' });
  await retry.click();
  isUp = true;
  await retry.click();
  await expect.element(page.getByText('$6.50 | Market')).toBeVisible();
  // The three requests are that of the opening page, the retry that fails as well, and the one
  // after isUp has changed. The button must therefore still work after a failed retry.
  expect(server.sent.filter(({ name }) => name.endsWith('.PriceLocationInfo'))).toHaveLength(3);
});

test.each([
  ['a line', () => mount(PinnedLinePage, { pinnedLine, height: 600 })],
  ['its sources', () => mount(SourceLocationList, { pinnedLine, height: 600 })],
  ['the header', () => mount(HeaderPage, { order: order.forStaff.orderData, height: 600 })],
])(
  'whoever comes back to the device, where %s is open, finds what a colleague has made of the order',
  async (_open, show) => {
    show();
    // Lets the page settle with the old order first, so that the 25 comes from the return to the
    // device and not from opening the page.
    await frames(3);
    answer = () => orderWith({ opQtyOrdered: 25 });
    // The clock stands a minute ahead from here on, where the order counts as old and the return
    // is a reason to read it.
    vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
    document.dispatchEvent(new Event('visibilitychange'));
    await expect.poll(() => order.forStaff.cartItems.allRows.map(({ qty }) => qty)).toEqual([25]);
  },
);

test.each([
  ['is open', true],
  ['is still to open', false],
])('people read once that a colleague has removed a line whose page %s', async (_when, isOpen) => {
  const opened: unknown[] = [];
  // Collects what pinLine would open. Pages may come as promises, so they are awaited first; null
  // means that the line has gone and no page opens.
  setPages({ ...pages, addItemToTab: async (coming) => void opened.push(await coming) });
  const { lineItem } = pinnedLine;
  if (isOpen) mount(PinnedLinePage, { pinnedLine, height: 700 });
  answer = () => ({ ...orderWith(), items: [{ ...line, orderLineNo: '0002' }] });
  await order.refreshOrder();
  if (!isOpen) await pinLine(lineItem);
  await order.refreshOrder();
  settle();
  expect(notices.shown).toEqual([
    `Line Removed: ${lineItem.displayName} has been removed from OCN 900001 meanwhile.`,
  ]);
  expect(opened).toEqual(isOpen ? [] : [null]);
});

/**
 * Runs the tests below in both places, as the line's page and the cart each let people edit the
 * description.
 */
const describing = test.each([
  ['line’s page', () => mount(PinnedLinePage, { pinnedLine, height: 700 })],
  ['cart', () => mount(CartItemList, { height: 700 })],
]);

describing(
  'a description stays as it is typed in the %s when that of a colleague comes',
  async (_at, show) => {
    answer = () => orderWith({ custComment: 'Cut' });
    await order.refreshOrder();
    show();
    const text = page.getByRole('textbox').first();
    await page.getByRole('button', { name: 'Edit' }).click();
    await userEvent.fill(text, 'Cut square');
    // The colleague's text comes while the field is being edited. A field that followed the line
    // now would lose the typed words.
    answer = () => orderWith({ custComment: 'Painted' });
    await order.refreshOrder();
    settle();
    await expect.element(text).toHaveValue('Cut square');
    await userEvent.keyboard('{Enter}');
    // UpdateItems takes a list of lines in itemInfo, hence the [0]. The costing page sends a
    // single object under the same name.
    await expect
      .poll(() => changes().map((sent) => block(sent, 'itemInfo')[0].custComment))
      .toEqual(['Cut square']);
  },
);

describing(
  'a description that was refused in the %s stands there again when its pencil is tapped',
  async (_at, show) => {
    answer = () => orderWith({ custComment: 'Cut' });
    await order.refreshOrder();
    show();
    const [text, pencil] = [page.getByRole('textbox').first(), page.getByRole('button', { name: 'Edit' })];
    // Only UpdateItems is refused. Readings still give Cut, which the field shows until the pencil
    // brings the longer text back.
    answer = ({ name }) => (name.endsWith('.UpdateItems') ? refused : orderWith({ custComment: 'Cut' }));
    await pencil.click();
    await userEvent.fill(text, 'Cut square, with certificate');
    await userEvent.keyboard('{Enter}');
    await expect.element(page.getByText('There was a problem updating the item')).toBeVisible();
    await expect.element(text).toHaveValue('Cut');
    await pencil.click();
    await expect.element(text).toHaveValue('Cut square, with certificate');
  },
);

test.each([
  ['saved', () => ({ success: true })],
  ['sent without an answer', () => new Response('', { status: 502 })],
])('a service that is %s shows in what the order costs', async (_, reply) => {
  const vasItem = new VasItem({ VAS_CODE: 'CUT', VAS_CTL_NO: '900001', TQ_LOC: 'TX13', VAS_TYPE: 'O' });
  mount(VasItemPage, { vasItem, isCreate: true });
  // The total comes with the order as totalVas, so the order has to be read again after the
  // service before its costs are right.
  answer = ({ name }) => (name.startsWith('VasCode.') ? reply() : orderWith({}, { totalVas: 12.5 }));
  await userEvent.fill(page.getByPlaceholder('Enter Price'), '12.5');
  await page.getByRole('button', { name: 'Save' }).click();
  await expect.poll(() => order.forStaff.orderData.currencyTotalVas).toBe(12.5);
});

test.each([
  ['listed', () => lineTools.find(({ text }) => text === 'Cost Savings')!.page!(pinnedLine)],
  ['counted', () => create(PinnedLinePage, { pinnedLine })],
])('the savings of a line are %s for whoever has the order by now', async (_, page) => {
  // page is the parameter here and hides the browser's page of the same name, so this calls the
  // function from the table.
  show(page() as Component);
  const profile = { CUSTOMER_NO: '20', TQ_LOC: 'TX13' };
  order.forStaff.orderData.set({ customer: Customer.read({ profile }) });
  // Looks at the latest request, since one for the former customer may have gone out before the
  // order got customer 20.
  const asked = () => server.sent.findLast(({ name }) => name.endsWith('.CostSavingsList'))?.fields;
  await expect.poll(asked).toMatchObject({ CUSTOMER_NO: '20', ORDER_LINE_NO: '0001' });
});

test('the plans by which a supplier supports a line are asked for whoever has the order by now', async () => {
  const before = pages;
  // Shows at once what would open in a tab. The former pages are put back after the test.
  setPages({ ...pages, addItemToTab: async (added) => void show((await added)!) });
  temporary(() => setPages(before));
  pinnedLine.lineItem.orderLineSuf = '00';
  show(lineTools.find(({ text }) => text === 'Supplier Sales Support')!.page!(pinnedLine) as SupportPage);
  await page.getByRole('button', { name: 'SSS Plans' }).click();
  const asked = () =>
    server.sent.findLast(({ name }) => name.endsWith('.OrderItemRebates'))?.fields.CUSTOMER_NO;
  // The number that is asked for joins branch and customer: TX13 and 10000100 at first, TX13 and
  // 20 later.
  await expect.poll(asked).toBe('TX1310000100');
  const profile = { CUSTOMER_NO: '20', TQ_LOC: 'TX13' };
  order.forStaff.orderData.set({ customer: Customer.read({ profile }) });
  await expect.poll(asked).toBe('TX1320');
});

test('the suppliers of a product go with the branch that buys from them', () => {
  const suppliers = show(suppliersPage(new Product({ itemNo: '5' })));
  // Lets the page take in the present branch first, so that null is a change for it.
  settle();
  session.user.currentRollup = null;
  settle();
  expect(suppliers.isEnded).toBe(true);
});

// hasDueDate goes by the saved date and not by the chosen 6 May. An empty one has the chosen date
// sent, while a saved 1 May lets the page open and leaves the change to the header.
test.each([
  ['sent where the order has none yet', '', ['2031-05-06']],
  ['left to the header where the order has another one', '2031-05-01', []],
])('a due date that was chosen and not saved is %s before goods are sourced', async (_, dueDate, sent) => {
  answer = () => orderWith({}, { dueDate });
  await order.refreshOrder();
  order.forStaff.orderData.dueDate = new Date(2031, 4, 6);
  show((await lineTools.find(({ text }) => text === 'Sourcing')!.page!(pinnedLine))!);
  expect(changes().map((each) => block(each, 'orderInfo').fieldValue)).toEqual(sent);
  expect(notices.shown).toEqual([]);
});

test('a due date that was chosen stays in the header where the server refuses it before goods are sourced', async () => {
  answer = ({ name }) => (name.endsWith('.UpdateHeaderField') ? refused : orderWith());
  const { orderData } = order.forStaff;
  orderData.dueDate = new Date(2031, 4, 6);
  // No page opens while the server has no date, so the tool gives null. The refusal must not cost
  // people the date that they chose, as the next check shows.
  expect(await lineTools.find(({ text }) => text === 'Sourcing')!.page!(pinnedLine)).toBe(null);
  expect(orderData.dueDate).toEqual(new Date(2031, 4, 6));
});

test('no saving begins for the line that has the number of a removed one by now', async () => {
  show(lineTools.find(({ text }) => text === 'Cost Savings')!.page!(pinnedLine) as OrderSavingsList);
  const open = vi.fn<() => void>();
  // Catches the way to the page where a saving begins, so the test learns whether it was taken.
  router.add(route(goToCreate, { open }));
  // Number 0001 is still there, but it holds item 6 now. Going by the number alone would begin the
  // saving for the wrong item.
  answer = () => orderWith({ itemNo: '6' });
  const create = page.getByRole('button', { name: 'Create New' });
  await create.click();
  await expect.poll(() => order.forStaff.cartItems.allRows.map(({ itemNo }) => itemNo)).toEqual(['6']);
  // There is nothing to wait for where nothing should happen, so a wrong step gets 100 ms to show
  // itself.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(open).not.toHaveBeenCalled();
});

const placedElsewhere = async () => order.forStaff.leave(true);

// The three values tell whether the cart, the line's page and the signing page are still there at
// the end. The cart stays and the line's page goes in all four cases. Signing stays where a name
// was entered, unless people leave the order themselves.
test.each([
  ['that is being signed outlives the order of another tab', 'Kim', placedElsewhere, [true, false, true]],
  ['that nobody has begun to sign yet ends with it', '', placedElsewhere, [true, false, false]],
  [
    'outlives the order that people close since a colleague has placed it',
    'Kim',
    async () => {
      // Two readings, so that the open order is seen to change from U to O instead of being placed
      // from the start.
      for (const orderTypeCd of ['U', 'O']) {
        answer = () => orderWith({}, { orderTypeCd });
        await order.refreshOrder();
      }
    },
    [true, false, true],
  ],
  [
    'whose signature people give up ends with the order that they leave',
    'Kim',
    () => order.closeOrder(),
    [true, false, false],
  ],
])('a saving %s', async (_how, name, end, stay) => {
  const tab = mount(NavContainer, { height: 700 });
  const below = [tab.add(StaffCartPage), tab.add(PinnedLinePage, { pinnedLine })];
  const signing = tab.add(SignItem, { item: new Item() });
  await tab.activate(signing);
  signing.getTxtName()!.setValue(name);
  await end();
  await expect.poll(() => [...below, signing].map((each) => !each.isEnded)).toEqual(stay);
});

test.each([
  ['placed the order', () => orderWith({}, { orderTypeCd: 'O' })],
  ['removed its line', () => orderWith({ orderLineNo: '0002' }, { orderTypeCd: 'Q' })],
])('no service is charged where a colleague has %s meanwhile', async (_, theirs) => {
  answer = () => orderWith({}, { orderTypeCd: 'Q' });
  await order.refreshOrder();
  // The page knows the order as it was read above. By this clock it counts as old, so saving reads
  // it first and finds what the colleague has done.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
  answer = theirs;
  const vasItem = new VasItem({ VAS_CODE: 'CUT', VAS_CTL_NO: '900001', TQ_LOC: 'TX13', VAS_TYPE: 'O' });
  mount(VasItemPage, { vasItem, isCreate: true, line: pinnedLine.lineItem });
  await userEvent.fill(page.getByPlaceholder('Enter Price'), '12.5');
  const before = server.sent.length;
  await page.getByRole('button', { name: 'Save' }).click();
  // Some request must have followed the click. Otherwise the absence of CreateVasitems would only
  // mean that nothing had happened yet.
  await expect.poll(() => server.sent.length).toBeGreaterThan(before);
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(server.names()).not.toContain('VasCode.CreateVasitems');
});

// takesFiles decides this. A placed order still takes the file, hence 1; a line that is no longer
// among the rows of the open order gives 0.
test.each([
  ['placed the order', () => orderWith({}, { orderTypeCd: 'O' }), 1],
  ['removed its line', () => orderWith({ orderLineNo: '0002' }, { orderTypeCd: 'Q' }), 0],
])('a file is kept with the line for which it was chosen: a colleague has %s', async (_, theirs, kept) => {
  const accessControl = { USERID: 'ANN', OP_ORDER_ENTRY_UPD: 'Y' };
  // Signs in with OP_ORDER_ENTRY_UPD, which the session of beforeEach lacks, so that a file left
  // out here is left out for its line and not for a right.
  session.setUserFacade({ sessionId: 'S', user: { accessControl } });
  answer = () => orderWith({}, { orderTypeCd: 'Q' });
  await order.refreshOrder();
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
  answer = theirs;
  const form = show(
    lineTools.find(({ text }) => text === 'Attachments')!.page!(pinnedLine) as AttachmentsForm,
  );
  const before = server.sent.length;
  // Fired by hand, past the file dialog of the device, which isn't part of the page.
  form.getBtnAddAttachment()!.fire('file_chosen', new File(['cut'], 'drawing.png'));
  await expect.poll(() => server.sent.length).toBeGreaterThan(before);
  await new Promise((resolve) => setTimeout(resolve, 100));
  await expect
    .poll(() => server.names().filter((name) => name === 'Attachment.AttachFile'))
    .toHaveLength(kept);
});

test('an order that a colleague has placed meanwhile ships elsewhere only once people have read so', async () => {
  // Whoever is asked says no here, so the first save ends at the message. The second one goes
  // through without a yes, as people have read by then that the order is placed.
  notices = recordedNotices({ confirm: false });
  answer = () => orderWith({}, { orderTypeCd: 'Q' });
  await order.refreshOrder();
  const override = show((await shipToOverridePage(order.forStaff.orderData, {}))!);
  override.getForm()!.getValue().city = 'Waco';
  answer = () => orderWith({}, { orderTypeCd: 'O' });
  const save = page.getByRole('button', { name: 'Save' });
  await save.click();
  await expect.poll(() => notices.shown).toEqual([expect.stringContaining('submitted meanwhile')]);
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(server.names()).not.toContain('Order.UpdateShipToOverrideSP');
  await save.click();
  await expect.poll(() => server.names()).toContain('Order.UpdateShipToOverrideSP');
});

test('a service whose quantity was emptied isn’t ordered 0 times', async () => {
  const vasItem = new VasItem({ VAS_CODE: 'CUT', VAS_CTL_NO: '900001', TQ_LOC: 'TX13', VAS_TYPE: 'O' });
  mount(VasItemPage, { vasItem, isCreate: true });
  await userEvent.fill(page.getByPlaceholder('Enter Price'), '12.5');
  // An empty field must not pass for the number 0. The page names the quantity and sends nothing,
  // although the price is filled in.
  await userEvent.fill(page.getByPlaceholder('Enter Quantity'), '');
  await page.getByRole('button', { name: 'Save' }).click();
  await expect.poll(() => notices.shown).toEqual([expect.stringContaining('Quantity')]);
  expect(server.names()).not.toContain('VasCode.CreateVasitems');
});

test('a service whose answer was lost is ordered once, also beside another one of the same', async () => {
  // Hides the function place within this test. These fields say where a service belongs.
  const place = { VAS_CTL_NO: '900001', TQ_LOC: 'TX13', VAS_TYPE: 'O', VAS_LINE_NO: '0000' };
  const rows = [{ VAS_CODE: 'CUT', VAS_SEQUENCE_NO: '1', QUANTITY: 1 }];
  let isLost = false;
  server = fakeServer(({ name }) => {
    if (!name.startsWith('VasCode.')) return orderWith();
    // Capitals count: readings end in VasItems, while CreateVasitems has a small i and goes on to
    // the lines below.
    if (name.endsWith('VasItems')) return { rows };
    // With isLost the server takes the service under the next sequence number before the answer is
    // lost. Without it the request fails and rows keeps its one service.
    if (isLost) rows.push({ ...rows[0]!, VAS_SEQUENCE_NO: '2' });
    return new Error('lost');
  });
  // Tells the page what was there before, so that the CUT with number 1 isn't taken for the one
  // being ordered.
  const others = rows.map((row) => VasItem.read(row));
  mount(VasItemPage, { vasItem: new VasItem({ VAS_CODE: 'CUT', ...place }), isCreate: true, others });
  await userEvent.fill(page.getByPlaceholder('Enter Price'), '12.5');
  const save = () => page.getByRole('button', { name: 'Save' }).click();
  // After this try the services still hold number 1 alone. The page can't tell what became of its
  // request and says that it may have arrived.
  await save();
  await expect.poll(() => notices.shown).toEqual([expect.stringContaining('may have arrived')]);
  isLost = true;
  notices = recordedNotices({ confirm: true });
  // Now number 2 turns up beside number 1. The page must take that for its answer: 2 rows and not
  // 3, and no message about an answer that didn't come.
  await save();
  await expect.poll(() => rows.length).toBe(2);
  // What it costs is read once the page is done with it.
  await expect.poll(() => server.names().at(-1)).toBe('TorvekMobileShoppingCart.Order');
  expect(notices.shown.join()).not.toContain('No Answer');
});

// The colleague has set quantity 2, and 5% instead of a price. A typed quantity of 3 leaves the 5%
// alone. A typed price of 3 keeps the quantity of 2 and sets the percentage to 0, as the two
// exclude each other.
test.each([
  ['Enter Quantity', { VAS_QUANTITY: '3', VAS_UNIT_PRICE: '0', VAS_UNIT_PRICE_PCT: '5' }],
  ['Enter Price', { VAS_QUANTITY: '2', VAS_UNIT_PRICE: '3', VAS_UNIT_PRICE_PCT: '0' }],
])('a service keeps what a colleague has changed beside “%s”', async (changed, sent) => {
  const place = { VAS_CTL_NO: '900001', TQ_LOC: 'TX13', VAS_TYPE: 'O', VAS_LINE_NO: '0000' };
  const row = { VAS_CODE: 'CUT', VAS_SEQUENCE_NO: '1', QUANTITY: 1, VAS_UNIT_PRICE: 10 };
  const vasItem = VasItem.read({ ...row, ...place });
  mount(VasItemPage, { vasItem });
  const theirs = { ...row, QUANTITY: 2, VAS_UNIT_PRICE: 0, VAS_UNIT_PRICE_PCT: 5, CHARGEABLE_FLAG: 'N' };
  // Replaced after the page was filled from row, so the page learns of the colleague's values only
  // by reading the service again before it saves.
  server = fakeServer(({ name }) => (name.startsWith('VasCode.') ? { rows: [theirs] } : orderWith()));
  await userEvent.fill(page.getByPlaceholder(changed), '3');
  await page.getByRole('button', { name: 'Save' }).click();
  const update = () => server.sent.find(({ name }) => name === 'VasCode.UpdateVasitems');
  await expect.poll(() => update()?.fields).toMatchObject({ ...sent, VAS_CHARGABLE_FLAG: 'N' });
});

test.each([
  [
    'changed',
    async (vasItem: VasItem) => {
      mount(VasItemPage, { vasItem });
      await page.getByRole('button', { name: 'Save' }).click();
    },
  ],
  [
    'deleted',
    (item: VasItem) => {
      // The first swipe action is the one that deletes. With loadOnPainted off the list doesn't
      // load by itself, and the handler gets the item as it was before the colleague's change.
      const [remove] = mount(VasList, {
        ctlNo: '900001',
        tqLoc: 'TX13',
        loadOnPainted: false,
      }).getSwipeActions()!;
      return remove!.handler(item);
    },
  ],
])('a service that has the number of one that a colleague has removed isn’t %s for that', async (_, go) => {
  const row = { VAS_CODE: 'CUT', DESCRIPTION: 'CUTTING', VAS_SEQUENCE_NO: '1', VAS_UNIT_PRICE: 10 };
  // The same place and sequence number, but another service. Compared by the number alone, it
  // would be changed or deleted instead of the removed one.
  const theirs = { ...row, VAS_CODE: 'PAINT', DESCRIPTION: 'PAINTING' };
  server = fakeServer(({ name }) => (name.startsWith('VasCode.') ? { rows: [theirs] } : orderWith()));
  await go(
    VasItem.read({ ...row, VAS_CTL_NO: '900001', TQ_LOC: 'TX13', VAS_TYPE: 'O', VAS_LINE_NO: '0000' }),
  );
  await expect.poll(() => notices.shown).toEqual([expect.stringContaining('changed to “Painting”')]);
  expect(server.names()).not.toContainEqual(expect.stringMatching(/VasCode\.(Update|Delete)/));
});

test('how goods are sent is saved by the second try, after the first was refused', async () => {
  const { itemSourcing } = pinnedLine.lineItem;
  const form = mount(SourcingInfoPage, { lineItem: pinnedLine.lineItem, source: itemSourcing.allRows[0]! });
  await userEvent.fill(page.getByRole('textbox', { name: 'Carrier Account' }), 'X1');
  const save = () => page.getByRole('button', { name: 'Save' }).click();
  answer = ({ name }) => (name.endsWith('.Order') ? orderWith() : refused);
  await save();
  // The second try waits for the reading that follows the refusal. The form must still count X1 as
  // a change after it.
  await expect.poll(() => server.names().at(-1)).toBe('TorvekMobileShoppingCart.Order');
  answer = () => orderWith();
  await save();
  await expect.poll(() => form.isEnded).toBe(true);
  // The sources are JSON text inside the JSON of itemInfo, so the check looks for X1 within a
  // string.
  expect(block(changes().at(-1)!, 'itemInfo')).toMatchObject([
    { sourcingInfoChange: 'Y', itemSourcing: expect.stringContaining('X1') },
  ]);
});

test('how goods are sent is saved beside what has been changed of it since the page was opened', async () => {
  const [source] = pinnedLine.lineItem.itemSourcing.allRows;
  mount(SourcingInfoPage, { lineItem: pinnedLine.lineItem, source: source! });
  await userEvent.fill(page.getByRole('textbox', { name: 'Carrier Account' }), 'X1');
  // The page was opened with a quantity of 4 and no carrier. The request must carry this 3 and UPS
  // beside the typed X1, or saving would undo them.
  answer = () => orderWith({ itemSourcing: [{ ...line.itemSourcing[0], transferQty: 3, carrierCd: 'UPS' }] });
  // As when another product is added meanwhile.
  await order.refreshOrder();
  await page.getByRole('button', { name: 'Save' }).click();
  await expect.poll(() => changes().length).toBe(1);
  const [{ itemSourcing }] = block(changes()[0]!, 'itemInfo') as [{ itemSourcing: string }];
  expect(JSON.parse(itemSourcing)).toMatchObject([{ transferQty: 3, carrierCd: 'UPS', carrierAcct: 'X1' }]);
});

test('a place that a colleague has cleared isn’t asked again by whoever says how it sends its goods', async () => {
  const { lineItem } = pinnedLine;
  const form = mount(SourcingInfoPage, { lineItem, source: lineItem.itemSourcing.allRows[0]! });
  await userEvent.fill(page.getByRole('textbox', { name: 'Carrier Account' }), 'X1');
  answer = () => orderWith({ itemSourcing: [] });
  temporary(() => vi.useRealTimers());
  // The order counts as old, so saving reads it first and finds DC05 gone. Sending the carrier
  // account all the same would ask DC05 for goods again, so the form ends with a message and no
  // request.
  vi.setSystemTime(Date.now() + 60_000);
  await page.getByRole('button', { name: 'Save' }).click();
  await expect.poll(() => form.isEnded).toBe(true);
  expect(changes()).toEqual([]);
  expect(notices.shown).toEqual([expect.stringContaining('DC05 has been taken out')]);
});

test('whoever looks at the places of a line finds how they send it by now', async () => {
  // The line was opened without a carrierAcct, so X1 can come only from a reading that the list
  // brings about.
  answer = () => orderWith({ itemSourcing: [{ ...line.itemSourcing[0], carrierAcct: 'X1' }] });
  temporary(() => vi.useRealTimers());
  // An order that was opened just now isn't read again.
  vi.setSystemTime(Date.now() + 11_000);
  mount(SourceLocationList, { pinnedLine, height: 600 });
  await expect.poll(() => pinnedLine.lineItem.itemSourcing.allRows[0]!.carrierAcct).toBe('X1');
});

/**
 * The message for people who can't see the note at the line any more. It names the line by maker
 * and part number, and ends with the reason from refused.
 */
const refusal = 'Error: Halvorn 6205: There was a problem updating the item\nSomebody was faster.';

/** Whoever has tapped a link still sees the page for a moment, which on a busy machine is over before a test goes on. */
function leaveOnceRefused({ el }: CartItemList) {
  // An observer is called right after the DOM has changed, sooner than a polling test would notice
  // the note. It stops watching before it hides the list, and so acts once.
  const watching = new MutationObserver(() => {
    if (!el.textContent.includes('There was a problem')) return;
    watching.disconnect();
    el.hidden = true;
  });
  watching.observe(el, { childList: true, characterData: true, subtree: true });
}

describe('a quantity of the cart', () => {
  const other = { ...line, itemNo: '6', orderLineNo: '0002' };
  const quantity = (at: number) => page.getByPlaceholder('Qty').nth(at);
  const quantities: Record<string, number> = {};
  let letAnswer: () => void;
  let list: CartItemList;

  beforeEach(async () => {
    // The object is shared by the tests of this group, so both lines go back to 10 before each.
    Object.assign(quantities, { '0001': 10, '0002': 10 });
    answer = async (sent) => {
      if (sent.name.endsWith('.UpdateItems')) {
        // The change is held before it is written down, so readings in the meantime still give the
        // old quantities.
        await new Promise<void>((resolve) => (letAnswer = resolve));
        for (const { orderLineNo, opQtyOrdered } of block(sent, 'itemInfo'))
          quantities[orderLineNo] = opQtyOrdered;
      }
      const items = [line, other].map((each) => ({ ...each, opQtyOrdered: quantities[each.orderLineNo] }));
      return { ...orderWith(), items };
    };
    await order.refreshOrder();
    list = mount(CartItemList, { height: 600 });
  });

  test('is typed whole while that of another line is saved', async () => {
    await userEvent.fill(quantity(0), '12');
    await userEvent.click(quantity(1));
    // Only the 1 is typed when the answer for the other line comes. The 50 typed afterwards must
    // join it to 150; a field that had lost its text or the keyboard would end up with another
    // number.
    await userEvent.fill(quantity(1), '1');
    await expect.element(page.getByText('Saving…')).toBeVisible();
    // Nothing may cover the page while a quantity is saved, or people couldn't type on.
    expect(notices.isMasked).toBe(false);
    letAnswer();
    await expect.element(page.getByText('The item was successfully updated')).toBeVisible();
    await userEvent.keyboard('50');
    await userEvent.keyboard('{Enter}');
    await expect.poll(() => changes().length).toBe(2);
    letAnswer();
    await expect.poll(() => quantities).toEqual({ '0001': 12, '0002': 150 });
    expect(notices.shown).toEqual([]);
  });

  test.each([
    ['before the server has answered', false],
    ['before its answer is lost', true],
  ])('is what it was again when it is set back %s', async (_when, isLost) => {
    const take = answer;
    answer = async (sent) => {
      const taken = await take(sent);
      // The first change alone loses its answer, after take has written the 12 down. The 10 must
      // be sent then, although it is what the line had before.
      return isLost && sent.name.endsWith('.UpdateItems') && changes().length === 1
        ? new Error('lost')
        : taken;
    };
    for (const typed of ['12', '10']) {
      await userEvent.fill(quantity(0), typed);
      await userEvent.keyboard('{Tab}');
    }
    for (const count of [1, 2]) {
      await expect.poll(() => changes().length).toBe(count);
      letAnswer();
    }
    await expect.element(page.getByText('The item was successfully updated')).toBeVisible();
    expect(quantities['0001']).toBe(10);
    await expect.element(quantity(0)).toHaveValue('10');
  });

  test('that was refused while a message had the keyboard is typed anew', async () => {
    answer = ({ name }) => (name.endsWith('.Order') ? { ...orderWith(), items: [line, other] } : refused);
    await userEvent.fill(quantity(0), '7');
    const field = quantity(0).element() as HTMLInputElement;
    field.blur();
    await expect.element(page.getByText('There was a problem updating the item')).toBeVisible();
    field.focus();
    // The 7 must replace the 10 that came back. With the cursor merely put into the field, 107 or
    // 710 would stand there.
    await userEvent.keyboard('7');
    await expect.element(field).toHaveValue('7');
  });

  test('is saved before whoever has left the device is signed out', async () => {
    await userEvent.fill(quantity(0), '12');
    // Not awaited yet, since signing out waits for the change and the change for letAnswer. Until
    // then the session must still be that of the user whose change it is.
    const isOut = signIn.logout({ isIdle: true });
    await expect.poll(() => changes().length).toBe(1);
    expect(session.user.userId).toBe('ANN');
    letAnswer();
    expect([await isOut, quantities['0001']]).toEqual([true, 12]);
  });

  test('that was left half typed doesn’t take the place of what a colleague has saved since', async () => {
    // The 1 stays in the field without Enter or Tab, as when somebody walks away in the middle of
    // 12.
    await userEvent.fill(quantity(0), '1');
    quantities['0001'] = 60;
    temporary(() => vi.useRealTimers());
    vi.setSystemTime(Date.now() + 11_000);
    // In doubt, and with an order that counts as old, the sign-out must find the 60 where the
    // typing began at 10. It then leaves the 1 unsent and says so at the line.
    vi.spyOn(signIn.timer, 'isInDoubt', 'get').mockReturnValue(true);
    void signIn.logout({ isIdle: true });
    await expect.element(page.getByText('Somebody else has changed this item')).toBeInTheDocument();
    expect([changes().length, order.forStaff.cartItems.allRows[0]!.qty]).toEqual([0, 60]);
  });

  // In the second case 13 and 12 are typed while the first 12 is still held. The field ends at
  // what was already asked, so one request has to do.
  test.each([
    ['', []],
    [' also where it was typed once more', ['13', '12']],
  ])('says at its line why it wasn’t saved%s, and is what it was', async (_where, again) => {
    answer = ({ name }) => (name.endsWith('.Order') ? { ...orderWith(), items: [line, other] } : refused);
    const refuse = answer;
    answer = async (sent) => {
      if (sent.name.endsWith('.UpdateItems')) await new Promise<void>((resolve) => (letAnswer = resolve));
      return refuse(sent);
    };
    await userEvent.fill(quantity(1), '12');
    // Whoever goes on by keyboard comes to the line's button first.
    await userEvent.tab();
    for (const typed of again) await userEvent.fill(quantity(1), typed);
    await userEvent.tab();
    await userEvent.tab();
    letAnswer();
    await expect.element(page.getByText('There was a problem updating the item')).toBeVisible();
    expect(changes()).toHaveLength(1);
    await expect.element(quantity(1)).toHaveValue('10');

    // After a new sign-in the location is refused.
    const elsewhere = { success: false, errors: { reason_code: 90001 } };
    answer = ({ name }) => (name.endsWith('.Order') ? { ...orderWith(), items: [line, other] } : elsewhere);
    await userEvent.fill(quantity(1), '12');
    await userEvent.click(quantity(0));
    await expect.poll(() => requestQueue.isClosed).toBe(true);
    requestQueue.clear();
    await expect.element(page.getByText('This was not saved')).toBeVisible();
    await expect.element(quantity(1)).toHaveValue('10');
  });

  test('that was corrected before it was refused isn’t called updated because people pass by it once more', async () => {
    const take = answer;
    answer = (sent) => (changes().length === 2 && sent.name.endsWith('.UpdateItems') ? refused : take(sent));
    for (const [at, typed] of [
      [1, '12'],
      [0, '13'],
      [1, '14'],
      [0, '15'],
    ] as const) {
      await userEvent.fill(quantity(at), typed);
      await userEvent.keyboard('{Tab}');
    }
    letAnswer();
    await expect.poll(() => changes().length).toBe(3);
    await expect.element(quantity(0)).toHaveValue('10');
    await userEvent.click(quantity(0));
    await userEvent.click(quantity(1));
    letAnswer();
    await expect.element(page.getByText('The item was successfully updated')).toBeVisible();
    await expect.element(page.getByText('There was a problem updating the item')).toBeVisible();
    expect(quantities).toEqual({ '0001': 10, '0002': 14 });
    // The end of the page may tell it once more, and not to the next test.
    list.end();
    await frames(3);
  });

  test('that was corrected while another was saved isn’t called updated where both are refused', async () => {
    const take = answer;
    // The 12 is taken and the second request refused. 13 and 14 are typed while the 12 is held and
    // go together, hence two requests. The field falls back to 12, which is saved by now, and not
    // to 10.
    answer = (sent) => (changes().length > 1 && sent.name.endsWith('.UpdateItems') ? refused : take(sent));
    for (const typed of ['12', '13', '14']) {
      await userEvent.fill(quantity(0), typed);
      await userEvent.keyboard('{Tab}');
    }
    leaveOnceRefused(list);
    letAnswer();
    await expect.poll(() => notices.shown).toEqual([refusal]);
    await expect.element(quantity(0)).toHaveValue('12');
    expect(changes()).toHaveLength(2);
  });

  test('says why it was refused in full on a phone, and again to whoever was on the way to another page', async () => {
    // At 320 pixels the note has little room. The positions measured at the end show that it
    // stands below the quantity and doesn't reach beyond its own row.
    list.setWidth(320);
    answer = ({ name }) => (name.endsWith('.Order') ? { ...orderWith(), items: [line, other] } : refused);
    leaveOnceRefused(list);
    await userEvent.fill(quantity(0), '12');
    await userEvent.click(quantity(1));
    await expect.poll(() => notices.shown).toEqual([refusal]);
    // Shown again, as when people come back: the note is still at its line, though the message has
    // given the reason already.
    list.el.hidden = false;
    const note = page.getByText('There was a problem updating the item');
    await expect.element(note).toBeVisible();
    const bottomOf = (el: Element) => el.getBoundingClientRect().bottom;
    const { top, bottom } = note.element().getBoundingClientRect();
    expect(top).toBeGreaterThanOrEqual(bottomOf(quantity(0).element()));
    expect(bottom).toBeLessThanOrEqual(bottomOf(note.element().closest('.row')!));
  });

  test.each([
    ['far', 99_999],
    ['a little', 250],
  ])(
    'that was refused is named to whoever is %s further down a long order by then',
    async (_how, scrollTop) => {
      // 30 lines, 0001 to 0030, are longer than the 600 pixels of the list. The line number serves
      // as part number, so the message shows which line it names.
      const numbers = Array.from({ length: 30 }, (_, at) => String(at + 1).padStart(4, '0'));
      const items = numbers.map((orderLineNo) => ({ ...line, orderLineNo, mfgPartNo: orderLineNo }));
      answer = async ({ name }) => {
        if (name.endsWith('.Order')) return { ...orderWith(), items };
        await new Promise<void>((resolve) => (letAnswer = resolve));
        return refused;
      };
      await order.refreshOrder();
      await userEvent.fill(quantity(0), '12');
      await userEvent.keyboard('{Enter}');
      await expect.poll(() => changes().length).toBe(1);
      list.inner.scrollTop = scrollTop;
      // Leaves the list time to take in the scrolling, so that the line is out of sight when the
      // refusal comes.
      await new Promise((resolve) => setTimeout(resolve, 100));
      letAnswer();
      await expect.poll(() => notices.shown).toEqual([refusal.replace('6205', '0001')]);
    },
  );

  // A line of 10 takes neither a negative quantity nor an empty one. The field goes back to 10
  // with a note on the page, and no request is sent.
  test.each(['-3', ''])('that is left as "%s" is what it was, and nobody hears of it', async (typed) => {
    await userEvent.fill(quantity(0), typed);
    await userEvent.click(quantity(1));
    await expect.element(quantity(0)).toHaveValue('10');
    await expect.element(page.getByText('A quantity is 0 or more. It is 10 again.')).toBeVisible();
    expect(changes()).toEqual([]);
  });

  test('of goods that come back stays below zero', async () => {
    // At -3 the line is one of goods that come back, so a negative number is accepted here that a
    // line of 10 would turn down.
    quantities['0001'] = -3;
    await order.refreshOrder();
    await userEvent.fill(quantity(0), '-2');
    await userEvent.click(quantity(1));
    await expect.poll(() => changes().length).toBe(1);
    letAnswer();
    await expect.poll(() => quantities['0001']).toBe(-2);
  });
});

test('a quantity takes the place of the one before also where its line was pushed aside', async () => {
  mount(CartItemList, { height: 600, swipeActions: [{ text: 'Pin Line', handler: () => {} }] });
  const quantity = page.getByPlaceholder('Qty');
  await expect.element(quantity).toBeVisible();
  const row = quantity.element().closest('.row')!;
  const left = () => Math.round(row.getBoundingClientRect().left);
  const covered = left();
  await drag(row, { x: -150 });
  // Pushed more than 90 pixels to the left, the row lays open the action behind it. It must be
  // back at covered once people type.
  await expect.poll(left).toBeLessThan(covered - 90);
  await userEvent.click(quantity);
  // 9 and not 109: the click must select the old quantity, even though the row moves back at the
  // same time.
  await userEvent.keyboard('9');
  await expect.element(quantity).toHaveValue('9');
  await expect.poll(left).toBe(covered);
});

test('a description in the cart is told to the server once, also when it is emptied', async () => {
  let custComment = 'Gate 3';
  answer = (sent) => {
    // Takes the text of the first line in the list, so that later readings give what was saved,
    // the empty text included.
    if (sent.name.endsWith('.UpdateItems')) [{ custComment }] = block(sent, 'itemInfo');
    return { ...orderWith(), items: [{ ...line, custComment }] };
  };
  await order.refreshOrder();
  mount(CartItemList, { height: 600 });
  const typed = ['Gate 4', ''];
  for (const [at, text] of typed.entries()) {
    await userEvent.click(page.getByRole('button', { name: 'Edit' }));
    await userEvent.fill(page.getByRole('textbox', { name: 'Extended Description:' }), text);
    await userEvent.click(page.getByPlaceholder('Qty'));
    await expect.poll(() => changes().length).toBe(at + 1);
    expect(custComment).toBe(text);
  }
  // Waits until nothing is being saved, so that a third request sent by mistake would be counted
  // below.
  await expect.element(page.getByText('Saving…')).not.toBeInTheDocument();
  expect(changes()).toHaveLength(2);
});

test('whoever describes a line while its quantity is refused reads of that, and not that all was updated', async () => {
  let custComment = 'Gate 3';
  let refuse = () => {};
  // A promise runs its function at once, so refuse is the resolver by the time it is called. The
  // empty function above is there only to begin with.
  const isSeen = new Promise<void>((resolve) => (refuse = resolve));
  answer = async (sent) => {
    if (sent.name.endsWith('.UpdateItems')) {
      // The first change is the quantity, whose refusal waits until the description was typed. The
      // second change is let through.
      if (changes().length === 1) return isSeen.then(() => refused);
      [{ custComment }] = block(sent, 'itemInfo');
    }
    return { ...orderWith(), items: [{ ...line, custComment }] };
  };
  await order.refreshOrder();
  const list = mount(CartItemList, { height: 600 });
  await userEvent.fill(page.getByPlaceholder('Qty'), '14');
  await userEvent.click(page.getByRole('button', { name: 'Edit' }));
  await userEvent.fill(page.getByRole('textbox', { name: 'Extended Description:' }), 'Gate 4');
  await userEvent.keyboard('{Tab}');
  leaveOnceRefused(list);
  refuse();
  // The description is saved although the quantity is refused. The message must be that of the
  // refusal, and the quantity goes back to 10.
  await expect.poll(() => custComment).toBe('Gate 4');
  await expect.poll(() => notices.shown).toEqual([refusal]);
  await expect.element(page.getByPlaceholder('Qty')).toHaveValue('10');
});
