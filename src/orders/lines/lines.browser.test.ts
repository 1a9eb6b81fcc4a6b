/*
 * Tests how the lines of a transaction are loaded, stepped through and read again, and what the
 * actions offered for a line or its header send to the server. The callback given to `fakeServer`
 * runs for each request, so a test changes the variables it closes over to let the server's
 * answers change midway. What was sent is then checked through `server.sent` and `server.names()`.
 * Pages are mounted in a real browser, so most expectations wait for a text to appear, and fixed
 * waits stand where something must not happen.
 */
import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import type { AttachmentsForm } from '../../components/attachments/attachments-form';
import { Notebook } from '../../components/notebooks';
import { pages, setPages } from '../../components/pages';
import { bringOrderBy, preloadOrder, type OrderFacade } from '../../components/order';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { recordOf } from '../../data/session/user-records';
import { user } from '../../data/session/current';
import { device, useDevice, type Device } from '../../device/device';
import { temporary } from '../../device/temporary';
import { type Component, leaveTop } from '../../foundation/component';
import { mount, show } from '../../foundation/testing/mount';
import { offered } from '../../components/actions';
import { headerPapers, mailAbout, orderActions } from '../actions/order-actions';
import { Order } from '../records/order';
import { OrderLine } from '../records/order-line';
import { TeamOrder } from '../records/team-order';
import { LineDetail } from './line-detail';
import { OrderLineList } from './order-line-list';
import { Transaction } from './transaction';
import { TransactionTotal } from './transaction-total';

/**
 * The numbers are texts and out of order on purpose. Sorted as texts, '10' would come before '2';
 * the tests expect 1, 2, 10.
 */
const lines = [10, 2, 1].map((LINE_NO) => ({
  LINE_NO: String(LINE_NO),
  ITEM_DESC: `Item ${LINE_NO}`,
  ORDER_TYPE_CD: 'Q',
  CUST_NO: '77',
  CUSTOMER_NAME: 'LARKFIELD PAPER CO',
}));
/**
 * Its one history row is drawn only once the detail of a line has come, so tests wait for 'Order
 * entered' to know that it has.
 */
const detail = { ORDER_STATUS_DETAIL: { rows: [{ TRAN_TYPE_DESC: 'Order entered' }] } };
const button = (name: string) => page.getByRole('button', { name });

/**
 * Returns the function that puts the former user data back. The user is shared by all tests, so it
 * has to be called when a test ends, mostly through `onTestFinished`.
 */
function signInStaff() {
  const accessControl = { OP_ORDER_ENTRY_UPD: 'Y', PT_PROJECT_TRACKING_UPD: 'Y' };
  const before = user.userData;
  user.userData = recordOf({ type: 'ULDA', accessControl });
  return () => void (user.userData = before);
}

test('lines follow each other by number, and each asks for its history until it has come', async () => {
  let [isDown, areLinesLost] = [true, true];
  const server = fakeServer(({ name, fields }) => {
    if (name.endsWith('.TransactionLineItemDetail'))
      return areLinesLost ? new Error('lost') : { rows: lines };
    return isDown && fields.orderLineNo === '10' ? new Error('lost') : detail;
  });
  fakeSession();
  const transaction = Transaction.from({ tqLoc: 'TX13', orderTypeCd: 'AO', orderCtlNo: '5' });
  const shown = mount(LineDetail, { height: 600, transaction, lineNo: '2' });
  await expect.element(page.getByText('The line couldn’t be loaded.')).toBeVisible();
  areLinesLost = false;
  await button('Retry').click();
  await expect.element(page.getByText('LINE 2')).toBeVisible();
  await expect.element(button('Retry')).not.toBeInTheDocument();
  expect([shown.getTitle(), shown.getSubTitle()]).toEqual(['Larkfield Paper Co', 'OCN: 5']);
  await button('Next').click();
  await expect.element(page.getByText('Item 10')).toBeVisible();
  await expect.element(button('Next')).toBeDisabled();
  // Requests for the list carry no `orderLineNo`, so the filter leaves just those for details, in
  // the order they were sent.
  const asked = () => server.sent.map(({ fields }) => fields.orderLineNo).filter(Boolean);
  await expect.poll(asked).toEqual(['2', '10']);
  // Nobody takes what didn't come for a cost of nothing.
  await expect.element(page.getByText('The line couldn’t be loaded.')).toBeVisible();
  await expect.poll(() => page.getByText('UNIT COST').query()).toBeNull();
  await button('Retry').click();
  await expect.poll(asked).toEqual(['2', '10', '10']);
  isDown = false;
  await button('Prev').click();
  await button('Next').click();
  await expect.element(page.getByText('UNIT COST').last()).toBeVisible();
  await expect.element(page.getByText('Order entered').last()).toBeVisible();
  expect(asked()).toEqual(['2', '10', '10', '10']);
});

test('a line that was cancelled meanwhile is no longer shown as open', async () => {
  let rows = lines;
  fakeServer(({ name }) => (name.endsWith('.TransactionLineItemDetail') ? { rows } : detail));
  fakeSession();
  const transaction = Transaction.from({ tqLoc: 'TX13', orderTypeCd: 'AO', orderCtlNo: '5' });
  mount(LineDetail, { height: 600, transaction, lineNo: '2' });
  await expect.element(page.getByText('Order entered')).toBeVisible();
  rows = lines.filter(({ LINE_NO }) => LINE_NO !== '2');
  await transaction.lines.renew({ unseen: true });
  await expect.element(page.getByText('No data available')).toBeVisible();
  await expect.element(page.getByText('Item 2')).not.toBeInTheDocument();
  await button('Next').click();
  await expect.element(page.getByText('Item 1')).toBeVisible();
  await expect.element(page.getByText('No data available')).not.toBeInTheDocument();
});

/**
 * Hides the pages and shows them again, as if people had been elsewhere for 200 ms.
 */
const leaveAndReturn = async (left: readonly Component[]) => {
  for (const each of left) each.setHidden(true);
  await new Promise((resolve) => setTimeout(resolve, 200));
  for (const each of left) each.setHidden(false);
};
/**
 * Only the event is sent; the pages themselves stay visible all the while.
 */
const wake = () => document.dispatchEvent(new Event('visibilitychange'));
/**
 * The texts to wait for, and by their number also the requests expected: the list needs one for
 * its lines, a line needs a second one for its detail.
 */
const [ofList, ofLine] = [['pieces'], ['pieces', 'sent']];

const list = (transaction: Transaction) => mount(OrderLineList, { height: 300, transaction });
const line = (transaction: Transaction) => mount(LineDetail, { height: 300, transaction, lineNo: '2' });

test.each([
  ['its lines', [list], leaveAndReturn, ofList],
  ['one of its lines', [line], leaveAndReturn, ofLine],
  ['a device with both', [list, line], wake, ofLine],
])(
  'staff who come back to an order, to %s, read once what it has come to',
  async (_to, kinds, back, read) => {
    // Stands in both answers, so that '4 pieces' and '4 sent' become '6 pieces' and '6 sent' only
    // through new requests.
    let now = '4';
    const { sent } = fakeServer(({ name }) =>
      name.endsWith('.TransactionLineItemDetail')
        ? { rows: [{ ...lines[1], ITEM_DESC: `${now} pieces` }] }
        : { ORDER_STATUS_DETAIL: { rows: [{ TRAN_TYPE_DESC: `${now} sent` }] } },
    );
    fakeSession();
    const transaction = Transaction.from({ tqLoc: 'TX13', orderTypeCd: 'AO', orderCtlNo: '5' });
    const left = kinds.map((open) => open(transaction));
    for (const what of read) await expect.element(page.getByText(`4 ${what}`).first()).toBeVisible();
    // Counted after everything has come for the first time, so that the difference at the end
    // holds just what the return has caused.
    const before = sent.length;
    now = '6';
    await back(left);
    for (const what of read) await expect.element(page.getByText(`6 ${what}`).first()).toBeVisible();
    // Leaves time for surplus requests to show up in the count. With list and line side by side
    // two are expected, not three, as both share one reading of the lines.
    await new Promise((resolve) => setTimeout(resolve, 300));
    expect(sent.length - before).toBe(read.length);
  },
);

test('a line that is due in parts has each of them', async () => {
  // Three rows with the same line number, told apart by SCH_SEQ_NO alone.
  const rows = ['1', '2', '3'].map((SCH_SEQ_NO) => ({
    LINE_NO: '1',
    SCH_SEQ_NO,
    ITEM_DESC: `Part ${SCH_SEQ_NO}`,
  }));
  fakeServer(({ name }) => (name.endsWith('.TransactionLineItemDetail') ? { rows } : detail));
  fakeSession();
  const transaction = Transaction.from({ tqLoc: 'TX13', orderTypeCd: 'AO', orderCtlNo: '5' });
  // Without it, line number 1 would lead to the first part.
  const chosen = new Order({ SCH_SEQ_NO: '2' });
  mount(LineDetail, { height: 600, transaction, lineNo: '1', chosen });
  await expect.element(page.getByText('Part 2')).toBeVisible();
  // The number stays 1 while the part changes from 2 to 3, so this step works only because it also
  // sets `chosen`.
  await button('Next').click();
  await expect.element(page.getByText('Part 3')).toBeVisible();
  await expect.element(button('Next')).toBeDisabled();
});

test('a shipper found by its number learns from its lines for which order it is', async () => {
  // The address below names the shipper only; the order number 5 can come from nowhere but this
  // row.
  const shipped = { LINE_NO: '1', ORDER_CTL_NO: '5' };
  const server = fakeServer(({ name }) =>
    name.endsWith('.TransactionLineItemDetail') ? { rows: [shipped] } : detail,
  );
  fakeSession();
  const transaction = Transaction.from({ tqLoc: 'TX13', orderTypeCd: 'SH', shipperCtlNo: '9' });
  await transaction.lines.load();
  const [line] = transaction.lines.rows;
  await transaction.fill(line!);
  const { fields } = server.sent.find(({ name }) => name.endsWith('.OrderManagementLineItemDetail'))!;
  // The number from the row is used for the request of the detail, and is kept in what is known of
  // the transaction.
  expect([fields.orderCtlNo, transaction.known.ORDER_CTL_NO]).toEqual(['5', '5']);
  expect(line!.ORDER_HISTORY.rows).toHaveLength(1);
});

test('nobody writes notes on a shipper without an order, where they were never seen again', async () => {
  onTestFinished(signInStaff());
  // Read anew for each request, so the same shipper can first lack an order and later have order
  // 5.
  let ORDER_CTL_NO = '';
  fakeServer(() => ({ rows: [{ LINE_NO: '1', ORDER_CTL_NO }] }));
  fakeSession();
  const transaction = Transaction.from({ tqLoc: 'TX13', orderTypeCd: 'SH', shipperCtlNo: '9' });
  // Counts the actions named 'Notebook' for the line and for the header together, after a fresh
  // reading. Some entries have no `text`, hence the check before it is compared.
  const offered = async () => {
    await transaction.lines.reload();
    const [line] = transaction.lines.rows;
    return [...orderActions(transaction, line), ...headerPapers(transaction)].filter(
      (each) => 'text' in each && each.text === 'Notebook',
    ).length;
  };
  expect(await offered()).toBe(0);
  ORDER_CTL_NO = '5';
  // One for the line and one for the header.
  expect(await offered()).toBe(2);
});

// Each case gives what the server holds by the time of saving, and how many of the two writings,
// file and note, should arrive: 2 for both, 1 for the note alone, 0 for neither.
test.each([
  ['a line that is there', { LINE_NO: '2', ITEM_NO: '7' }, 2],
  ['a line that was removed', { LINE_NO: '1', ITEM_NO: '6' }, 0],
  ['a line whose number is another’s', { LINE_NO: '2', ITEM_NO: '8', ITEM_DESC: 'Belt' }, 0],
  // Whoever has read it can still write there.
  ['a quote that is for somebody else by now', { LINE_NO: '2', CUST_NO: '88' }, 1],
  ['a quote that has gone to another branch', null, 0],
])('files and notes only go where they are meant to: %s', async (where, now, sent) => {
  onTestFinished(signInStaff());
  recordedNotices();
  // What the forms are opened with. Null stands for a transaction without any rows.
  let row: object | null = { LINE_NO: '2', CUST_NO: '77', ITEM_NO: '7', ITEM_DESC: 'Bearing' };
  const server = fakeServer(() => ({ rows: row ? [row] : [] }));
  fakeSession();
  const transaction = Transaction.from({ tqLoc: 'TX13', orderTypeCd: 'Q', orderCtlNo: '5' });
  await transaction.lines.load();
  let files: AttachmentsForm | undefined;
  // Catches the form that would open in a tab and mounts it here, so that the test can reach it.
  const addItemToTab = async (opened: unknown) => void (files = show((await opened) as AttachmentsForm));
  temporary(setPages({ ...pages, addItemToTab }));
  // The cases whose names begin with 'a line' attach to the line, the others to the whole quote.
  const line = where.startsWith('a line') ? transaction.lines.rows[0] : null;
  const [attach] = orderActions(transaction, line);
  void attach!.handler(undefined);
  await expect.poll(() => files).toBeTruthy();
  // The note takes over `mayAdd` from the form for files, so both ask the same question before
  // they write.
  const note = mount(Notebook, { mayAdd: files!.getMayAdd(), keyCtlNo: '5', keyLineNo: '2' });
  note.getForm()!.getValue().set({ NOTEBOOK_TEXT: 'Cut it', NOTEBOOK_TYPE: 'G' });
  // The change has to come after both forms are open and before either of them writes.
  row = now;
  files!.getBtnAddAttachment()!.fire('file_chosen', new File(['cut'], 'drawing.png'));
  // Each writing that is held back shows a message. One OK is due where the file is refused, and a
  // second one below where the note is refused too.
  if (sent < 2) await button('OK').click();
  void note.save();
  if (!sent) await button('OK').click();
  // Counts only the writing requests, as the lines are also read again in between.
  const written = () => server.names().filter((name) => /AttachFile|NotebookUpdate/.test(name)).length;
  await expect.poll(written).toBe(sent);
});

test('the actions of a quote stay where they are when its customer comes', async () => {
  onTestFinished(signInStaff());
  fakeServer(() => ({ rows: [{ LINE_NO: '1', ORDER_CTL_NO: '7', CUSTOMER_NO: '10000100' }] }));
  fakeSession();
  const quote = Transaction.from({ tqLoc: 'TX13', orderTypeCd: 'Q', orderCtlNo: '7' });
  const texts = () => offered(orderActions(quote), undefined).map(({ text }) => text);
  // The actions that are offered but can't be used yet.
  const waiting = () =>
    offered(orderActions(quote), undefined)
      .filter(({ disabled }) => disabled?.(undefined))
      .map(({ text }) => text);
  const before = texts();
  expect(before).toContain('Convert Quote To Order');
  expect(waiting()).toEqual(['Link OCN to a Project', 'View Customer details']);
  await quote.lines.load();
  // Loading must neither add, remove nor move an action; it only enables the two that had waited
  // for the customer.
  expect([texts(), waiting()]).toEqual([before, []]);
});

// The type in the address, the type in the lines, and whether converting is offered: in both cases
// the lines decide.
test.each([
  ['O', 'Q', true],
  ['Q', 'O', false],
])('what an address calls %s, and its lines %s, can be converted: %s', async (named, type, isQuote) => {
  onTestFinished(signInStaff());
  fakeServer(() => ({ rows: [{ ...lines[0], ORDER_TYPE_CD: type }] }));
  fakeSession();
  const transaction = Transaction.from({ tqLoc: 'TX13', orderTypeCd: named, orderCtlNo: '5' });
  await transaction.lines.load();
  const texts = offered(orderActions(transaction), undefined).map(({ text }) => text);
  expect(texts.includes('Convert Quote To Order')).toBe(isQuote);
});

test('lines of several orders on one shipper each show what their own order says', async () => {
  const rows = ['5', '6'].map((ORDER_CTL_NO) => ({ LINE_NO: '1', ORDER_CTL_NO }));
  const server = fakeServer(({ name }) => (name.endsWith('.TransactionLineItemDetail') ? { rows } : detail));
  fakeSession();
  const transaction = Transaction.from({
    tqLoc: 'TX13',
    orderTypeCd: 'SH',
    shipperCtlNo: '9',
    orderCtlNo: '5',
  });
  await transaction.lines.load();
  for (const line of transaction.lines.rows) await transaction.fill(line);
  const asked = server.sent.filter(({ name }) => name.endsWith('.OrderManagementLineItemDetail'));
  // The address names order 5, yet the second line has to be asked for with its own order, 6.
  expect(asked.map(({ fields }) => fields.orderCtlNo)).toEqual(['5', '6']);
});

test('a purchase order found by its number may be of any day', async () => {
  const server = fakeServer(() => ({ rows: [] }));
  fakeSession();
  // An address carries its day as milliseconds in a text, here '-2208988800000', which has to
  // arrive as 01/01/1900.
  const date = String(Date.UTC(1900, 0, 1));
  await Transaction.from({ tqLoc: 'TX13', orderTypeCd: 'PO', purchCtlNo: '42', date }).lines.load();
  expect(server.sent[0]!.fields).toMatchObject({ poNo: '42', loDate: '01/01/1900' });
});

test('files of a team’s purchase order belong to its order, also where its row names the supplier', async () => {
  fakeServer(() => ({ rows: [{ LINE_NO: '1', ORDER_CTL_NO: '5' }] }));
  fakeSession();
  // 51 is the number of the purchase order itself. That of its order, 5, is known only from the
  // lines.
  const row = { T_TQ_LOC: 'TX13', CTL_NO: '51', TYPE_CODE: 'PO', REF_INFO: 'LARK BEARINGS', CUST_NO: '77' };
  const transaction = new Transaction(TeamOrder.read(row));
  await transaction.lines.load();
  const { ORDER_CTL_NO, TQ_LOC, IS_PO } = transaction.known;
  expect([ORDER_CTL_NO, TQ_LOC, IS_PO]).toEqual(['5', 'TX13', true]);
  // As in the list that led there.
  expect(transaction.titles.title).toBe('LARK BEARINGS');
});

// 8.2 + 0.1 gives 8.299999999999999 in floating point and must still read $8.30; 8.2 - 10 is below
// zero and must not be hidden.
test.each([
  ['add up to the cent', 0.1, '$8.30'],
  ['are shown also where more is credited', -10, '$-1.80'],
])('services and other charges %s', async (_, OTHER_CHARGES, expected) => {
  fakeServer(() => ({
    rows: lines,
    TOTALS_DATA: { TOTAL_VAS: 8.2, OTHER_CHARGES, TOTAL_ORDER_AMT: 20 },
  }));
  fakeSession();
  const transaction = Transaction.from({ tqLoc: 'TX13', orderTypeCd: 'O', orderCtlNo: '5' });
  mount(TransactionTotal, { transaction });
  await expect.element(page.getByText(expected)).toBeVisible();
});

// Each case gives how the quote was found, the due date of its lines, and what the message adds
// for it: 2024/03/07 has passed, 2999/03/07 hasn't.
test.each([
  [
    'branch',
    () => new Order({ TQ_LOC: 'TX13', ORDER_CTL_NO: '5', ORDER_TYPE_CD: 'Q' }),
    '2024/03/07',
    ' Its due date has passed.',
  ],
  ['team', () => TeamOrder.read({ T_TQ_LOC: 'TX13', CTL_NO: '5', TYPE_CODE: 'QU' }), '2999/03/07', ''],
])(
  'a quote of a %s that became an order, if without an answer, is read again and no longer offered for that',
  async (_of, quote, DUE_DATE, late) => {
    const signOut = signInStaff();
    let type = 'Q';
    let TOTAL_ORDER_AMT = '57.33';
    const server = fakeServer(({ name }) => {
      // The order is made, but the answer gets lost, so the page can learn of it only by reading
      // the lines again.
      if (name.endsWith('.SaveQuoteAsOrder')) {
        type = 'O';
        return new Error('lost');
      }
      return {
        rows: lines.map((each) => ({ ...each, ORDER_TYPE_CD: type, DUE_DATE })),
        TOTALS_DATA: { TOTAL_ORDER_AMT },
      };
    });
    fakeSession();
    const list = mount(OrderLineList, { height: 600, transaction: new Transaction(quote()) });
    await expect.element(page.getByText('Item 10')).toBeVisible();
    const offered = () => list.getActionPanel()!.offered.map(({ text }) => text);
    expect(offered()).toContain('Convert Quote To Order');
    // Both actions are kept from the time when it was a quote, since the panel stops offering the
    // conversion later on.
    const [convert, resend] = ['Convert Quote To Order', 'Resend Quote'].map((name) =>
      list.getActionPanel()!.offered.find(({ text }) => text === name)!,
    );
    // Whoever has changed it since may have agreed on something else.
    TOTAL_ORDER_AMT = '1193.85';
    void convert!.handler(undefined);
    await expect.element(page.getByText('The total is now $1,193.85.')).toBeVisible();
    await button('OK').click();
    // The first attempt only reported the new total, $1,193.85 instead of $57.33; nothing was
    // converted.
    expect(type).toBe('Q');
    // The new total has been read by now, so the second attempt goes through.
    void convert!.handler(undefined);
    await expect
      .element(page.getByText(`Quote converted to an order.${late}`, { exact: true }))
      .toBeVisible();
    await button('OK').click();
    await expect.poll(offered).not.toContain('Convert Quote To Order');
    // Another page may still show it as the quote that it was.
    const asked = server.sent.length;
    for (const action of [convert, resend]) {
      void action!.handler(undefined);
      await expect.element(page.getByText('This quote has become an order already.')).toBeVisible();
      await button('OK').click();
    }
    // Both actions read the lines again and stop there: no second conversion and no resending. The
    // set leaves open how often they read.
    expect(new Set(server.names().slice(asked))).toEqual(
      new Set(['TorvekMobileTransactions.TransactionLineItemDetail']),
    );
    // The lines are first asked for as those of a quote and at last as those of an order.
    const types = server.sent.map(({ fields }) => fields.type).filter(Boolean);
    expect([types[0], types.at(-1)]).toEqual(['QU', 'OO']);
    signOut();
  },
);

test('a quote that is for another customer by now, or for other goods at the same price, is ordered only once that was read', async () => {
  onTestFinished(signInStaff());
  // Spread into the row at each request, so changing this object changes what the server says
  // next.
  const named = { CUST_NO: '77', CUSTOMER_NAME: 'LARKFIELD', ITEM_DESC: 'GLOVES, SMALL' };
  const server = fakeServer(() => ({
    rows: [{ ...lines[0], ...named }],
    TOTALS_DATA: { TOTAL_ORDER_AMT: '57.33' },
  }));
  fakeSession();
  const place = { TQ_LOC: 'TX13', ORDER_CTL_NO: '5', ORDER_TYPE_CD: 'Q' };
  // As a list has named it.
  const transaction = new Transaction(new Order({ ...place, CUSTOMER_NO: '77', CUSTOMER_NAME: 'LARKFIELD' }));
  await transaction.lines.load();
  expect(transaction.titles.title).toBe('Larkfield');
  // The total stays at 57.33, so the customer is all that differs.
  Object.assign(named, { CUST_NO: '88', CUSTOMER_NAME: 'VANGUARD' });
  const convert = orderActions(transaction).find(({ text }) => text === 'Convert Quote To Order')!;
  void convert.handler(undefined);
  await expect.element(page.getByText('It is for Vanguard - 88 by now.')).toBeVisible();
  await button('OK').click();
  // The refused attempt has read the lines again, so the title follows the new customer.
  expect(transaction.titles.title).toBe('Vanguard');
  // Customer and total stay as they were last read; only the goods differ, and that has to be
  // enough to stop the conversion.
  named.ITEM_DESC = 'GLOVES, LARGE';
  void convert.handler(undefined);
  await expect.element(page.getByText('This quote has been changed meanwhile.')).toBeVisible();
  await button('OK').click();
  void convert.handler(undefined);
  await expect.element(page.getByText('Quote converted to an order.')).toBeVisible();
  await button('OK').click();
  // Of three attempts, only the one after everything had been read reached the server.
  expect(server.names().filter((name) => name.endsWith('.SaveQuoteAsOrder'))).toHaveLength(1);
});

test('a line offers the notes and files of the header where it stands beside the list', async () => {
  const signOut = signInStaff();
  onTestFinished(signOut);
  // The viewport outlasts a test, so it is set back to 400 by 800 for those that follow.
  onTestFinished(() => page.viewport(400, 800));
  fakeServer(({ name }) => (name.endsWith('.TransactionLineItemDetail') ? { rows: lines } : detail));
  fakeSession();
  const transaction = Transaction.from({ tqLoc: 'TX13', orderTypeCd: 'AO', orderCtlNo: '5' });
  const shown = mount(LineDetail, { height: 600, transaction, lineNo: '2' });
  const files = () => shown.getActionPanel()!.offered.filter(({ text }) => text === 'Attachments').length;
  await expect.poll(files).toBe(1);
  await page.viewport(1024, 768);
  // At 1024 wide the attachments of the header join those of the line; before there were only the
  // latter.
  await expect.poll(files).toBe(2);
});

test('people read of a copy that may be there, and its number when they keep the open order', async () => {
  const signOut = signInStaff();
  const notices = recordedNotices({ confirm: true });
  // A 504 leaves open whether the copy was made, and the notice has to say so.
  let reply: object = new Response('', { status: 504 });
  const server = fakeServer(({ name }) => (name.endsWith('.CopyOrderConsolidated') ? reply : { rows: [] }));
  const session = fakeSession();
  // The copy can't be opened, as when people keep the order they have open, so they are told its
  // number instead.
  const open = { openOrder: async () => ({ success: false }), endTrials: async () => ({ success: true }) };
  onTestFinished(bringOrderBy(async () => open as unknown as OrderFacade));
  const order = new Order({ TQ_LOC: 'TX13', ORDER_CTL_NO: '5', ORDER_TYPE_CD: 'O' });
  const copying = orderActions(new Transaction(order)).find(({ text }) => text === 'Copy OCN')!;
  void copying.handler(undefined);
  await button('Copy').click();
  await expect.poll(() => notices.shown).toEqual([expect.stringContaining('new order may have arrived')]);
  let answer: (copy: object) => void = () => {};
  // The answer is held back until the test calls `answer`, which leaves time to go back while the
  // copy is under way.
  reply = new Promise<object>((resolve) => (answer = resolve));
  const asked = server.sent.length;
  await button('Copy').click();
  // Going back before the request is out would test something else.
  await expect.poll(() => server.sent.length).toBeGreaterThan(asked);
  // The browser's own way back.
  leaveTop();
  answer({ NEW_OCN: '6' });
  await expect.element(page.getByText('The copy is OCN TX13 6.')).toBeVisible();
  await button('OK').click();
  // Whoever comes after somebody who was signed out over that question reads nothing.
  open.openOrder = async () => {
    await Promise.resolve();
    session.person = null;
    return { success: false };
  };
  void copying.handler(undefined);
  await button('Copy').click();
  await expect.poll(() => session.person).toBeNull();
  // A message that shouldn't come has no event to wait for, so it gets 100 ms in which it would
  // have appeared.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(document.querySelector('[role=alertdialog]')).toBeNull();
  signOut();
});

/** Its cart has a price of 5 that is only tried out; the order's own is 16. */
async function tryPrice() {
  const order = { price: 5 };
  const endTrials = async (orderCtlNo: string) => {
    // Ends the trial only in a later task, so whoever doesn't wait for it still meets the price of
    // 5.
    await new Promise((resolve) => setTimeout(resolve));
    if (orderCtlNo === '5') order.price = 16;
  };
  const openOrder = async () => ({ success: true });
  onTestFinished(bringOrderBy(async () => ({ endTrials, openOrder }) as unknown as OrderFacade));
  // The order has to be loaded beforehand for its trial price to count in the tests that use it.
  await preloadOrder();
  return order;
}

test('the lines of an order have no price that is only tried out in the cart', async () => {
  const order = await tryPrice();
  // The price is taken when the request arrives: 16 if the trial was ended before, 5 if the lines
  // were read too early.
  fakeServer(() => ({ rows: [{ LINE_NO: '1', UNIT_SELL_PRICE: order.price }] }));
  fakeSession();
  const { lines } = Transaction.from({ tqLoc: 'TX13', orderTypeCd: 'O', orderCtlNo: '5' });
  await lines.load();
  expect(lines.rows.map(({ UNIT_SELL_PRICE }) => UNIT_SELL_PRICE)).toEqual([16]);
});

// The action that is pressed, and the end of the name of the request that must not leave before
// the trial has ended.
test.each([
  ['Copy OCN', 'CopyOrderConsolidated'],
  ['Convert Quote To Order', 'SaveQuoteAsOrder'],
])('“%s” takes no price that is only tried out in the cart', async (action, operation) => {
  onTestFinished(signInStaff());
  const order = await tryPrice();
  const taken: number[] = [];
  fakeServer(({ name }) => {
    // Notes the price at the moment the operation arrives, which is what the order would be made
    // with.
    if (name.endsWith(operation)) taken.push(order.price);
    return { rows: [], NEW_OCN: '6' };
  });
  fakeSession();
  const quote = new Order({ TQ_LOC: 'TX13', ORDER_CTL_NO: '5', ORDER_TYPE_CD: 'Q' });
  void orderActions(new Transaction(quote))
    .find(({ text }) => text === action)!
    .handler(undefined);
  // Copying asks first, while converting reports its result afterwards, hence a different button
  // before and after the request.
  if (action === 'Copy OCN') await button('Copy').click();
  await expect.poll(() => taken).toEqual([16]);
  if (action !== 'Copy OCN') await button('OK').click();
  // A dialog left open would stand in the way of the next test.
  await expect.poll(() => document.querySelector('dialog')).toBeNull();
});

test('a message about a line waits for its price, and has the one that a colleague has agreed on since', async () => {
  // The list says nothing of a price, so it has to come from the detail, which fails at first.
  let detail: object = new Error('lost');
  const rows = [{ LINE_NO: '2' }];
  fakeServer(({ name }) => (name.endsWith('.TransactionLineItemDetail') ? { rows } : detail));
  fakeSession();
  const opened: string[] = [];
  // Collects the address that would be opened in the mail program, decoded so that its text can be
  // compared.
  const open = (address: string) => void opened.push(decodeURIComponent(address));
  onTestFinished(useDevice({ ...device, browser: { open } } as unknown as Device));
  const transaction = Transaction.from({ tqLoc: 'TX13', orderTypeCd: 'O', orderCtlNo: '5' });
  await transaction.lines.load();
  const mail = orderActions(transaction, transaction.lines.rows[0]).find(
    ({ text }) => text === 'Email Line',
  )!;
  await mail.handler(undefined);
  // Without a price no message is started, rather than one that names a wrong one.
  expect(opened).toEqual([]);
  // The detail is read again for the second message, or it would still say $9.50 instead of
  // $12.00.
  for (const UNIT_SELL_PRICE of [9.5, 12]) {
    detail = { ORDER_ITEM: { UNIT_SELL_PRICE } };
    await mail.handler(undefined);
  }
  expect(opened).toEqual(['$9.50', '$12.00'].map((price) => expect.stringContaining(`Price - ${price}`)));
});

test('a message about a line of a shipper names the shipper, and the order of that line', () => {
  // The order number here, 4, differs from the 5 of the line, and the body has to name the one of
  // the line.
  const order = new Order({
    TQ_LOC: 'TX13',
    ORDER_CTL_NO: '4',
    SHIPPER_CTL_NO: '9',
    SHIP_TO_NAME: 'Larkfield',
    SHIP_TO_CUST_NO: '7',
  });
  const line = new OrderLine({
    ORDER_LINE_NO: '2',
    ORDER_CTL_NO: '5',
    GROUP_SERIAL: 'Z1',
    UNIT_SELL_PRICE: 9.5,
    // Sold by length, and all of it has left.
    OP_QTY_ORDERED: 12.5,
    OPEN_QTY: 0,
  });
  // The parameters of the address hold subject and body, already decoded.
  const mail = new URL(mailAbout(order, line)).searchParams;
  expect(mail.get('subject')).toBe('TX13 - Larkfield - Shipper 9 - Line 2');
  // The quantity is the 12.5 that were ordered, not the 0 still open, and keeps its decimals.
  // Fields without a value keep their label, so 'TQNO - ' and 'Description - ' end there.
  expect(mail.get('body')!.split('\n')).toEqual([
    'TQ Location - TX13',
    'Customer - Larkfield',
    'Customer No. - 7',
    'OCN - 5',
    'Shipper - 9',
    'TQNO - ',
    'Description - ',
    'Price - $9.50',
    'Quantity - 12.5',
    'Total - $0.00',
  ]);
});
