/*
 * Checks how the summary list counts transactions and where a tap on a row leads. Each test first
 * acts for the branch TX13, then sets up a fake server whose replies the list loads once it is
 * mounted, and taps or reads what has been drawn. The two tests with a list beside it mount a real
 * transaction list and pass it as `shown`, so a tap on its row works on that list's filter and
 * store instead of opening a page.
 */
import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { session } from '../../data/session/current';
import { temporary } from '../../device/temporary';
import { leave } from '../../foundation/testing/leave';
import { mount } from '../../foundation/testing/mount';
import { noteOpened } from '../../foundation/testing/opened';
import { goToTransactions } from '../links';
import { TransactionList } from '../transactions/transaction-list';
import { SummaryList } from './summary-list';

/** Acts for a branch. */
function atBranch() {
  // The session comes first and the person second, and `temporary` takes the person away again so
  // that later tests don't act for TX13.
  fakeSession();
  const branch = { id: 'TX13', PERCEIVED_USER_ROLE: 'BRCH', hasRollupAccess: true };
  session.setUserFacade({
    sessionId: 'S',
    user: { accessControl: { USERID: 'ANN' }, rolluptree: [branch] },
  });
  temporary(() => session.setUserFacade(null));
}

test('a location leads to its transactions, also where the server writes blanks behind it', async () => {
  atBranch();
  // The row names neither an order type code nor a clean location: “Q” has to follow from
  // “Quotes”, and the blanks must be gone before the tap passes the location on.
  fakeServer(() => ({ isBranch: true, rows: [{ TYPE: 'Quotes', TQ_LOC: 'TX13  ', MTD_QTY: 3 }] }));
  const opened = noteOpened(goToTransactions);
  mount(SummaryList, { height: 600, asked: { tqLoc: 'TX13' } });
  // Each poll taps again, until what was opened last has the expected fields.
  const tap = async () => {
    await page.getByText('Quotes').click();
    return opened.at(-1);
  };
  await expect.poll(tap).toMatchObject({ tqLoc: 'TX13', orderTypeCd: 'Q' });
});

test('a quote that a customer asks for meanwhile is counted and listed when staff come back, and once more at the next tap', async () => {
  atBranch();
  let quotes = 3;
  // `quotes` is read at each request, so raising it to 4 later changes only the replies that
  // follow.
  const { sent } = fakeServer(({ name }) =>
    name.endsWith('Summary') ? { rows: [{ TYPE: 'Quotes', MTD_QTY: quotes }] } : { orders: [] },
  );
  const asked = { tqLoc: 'TX13', orderTypeCd: 'Q' };
  const shown = mount(TransactionList, { height: 300, asked });
  const list = mount(SummaryList, { height: 300, asked: { tqLoc: 'TX13' }, shown });
  const count = (figure: string) => page.elementLocator(list.el).getByText(figure, { exact: true });
  await expect.element(count('3')).toBeVisible();
  // Counts the requests for orders so far: one when the list is first painted, a second when staff
  // come back to it, a third at the tap.
  const listed = () => sent.filter(({ name }) => name.endsWith('OrderList')).length;
  // On phones it stands alone.
  (await leave(shown))();
  await expect.poll(listed).toBe(2);
  const comeBack = await leave(list);
  // Raised while the list is away, so a “4” can only come from loading again on return.
  quotes = 4;
  comeBack();
  await expect.element(count('4')).toBeVisible();
  await page.elementLocator(list.el).getByText('Quotes').click();
  await expect.poll(listed).toBe(3);
});

test('whoever has filtered what stands beside the list sees all of it again at a tap on the same row', async () => {
  atBranch();
  const { sent } = fakeServer(({ name }) =>
    name.endsWith('Summary') ? { rows: [{ TYPE: 'Open Orders' }] } : { orders: [] },
  );
  const asked = { tqLoc: 'TX13', orderTypeCd: 'O', orderStatus: 'OP' };
  const shown = mount(TransactionList, { height: 300, asked });
  const list = mount(SummaryList, { height: 300, asked: { tqLoc: 'TX13' }, shown });
  const last = () => sent.findLast(({ name }) => name.endsWith('OrderList'))?.fields;
  const isAll = { omType: 'OCN', OM_ORDER_SRCH_STATUS: 'OP' };
  await expect.poll(last).toMatchObject(isAll);
  // Filters by another type and a number, so the next request differs from what the row stands for
  // in both.
  shown.getStore()!.filterModel!.setAny({ orderType: 'SH', orderCtlNo: '155086' });
  await expect.poll(last).toMatchObject({ omType: 'Shipper', OM_ORDER_SRCH_OCN: '155086' });
  await page.elementLocator(list.el).getByText('Open Orders').click();
  await expect.poll(last).toMatchObject(isAll);
  // `toMatchObject` passes over surplus fields, so a number left behind in the filter needs a
  // check of its own.
  expect(last()).not.toHaveProperty('OM_ORDER_SRCH_OCN');
});

test('the sales of a year stand below “YTD” on a narrow phone, too', async () => {
  await page.viewport(320, 570);
  // Tests in this file share one viewport, so its size has to be put back.
  onTestFinished(() => page.viewport(400, 800));
  atBranch();
  const row = { TYPE: 'Shippers', TODAY_DOLLARS: 12345, MTD_DOLLARS: 234567, YTD_DOLLARS: 2345678 };
  fakeServer(() => ({ isBranch: true, rows: [row] }));
  mount(SummaryList, { height: 500, asked: { tqLoc: 'TX13' } });
  await page.getByText('Dollars').click();
  await expect.element(page.getByText('$2,345,678')).toBeVisible();
  // Equal tops mean that the last figure has not wrapped: in dollars the three columns take 52 +
  // 62 + 82 = 196 of the 320 pixels.
  const top = (text: string) => page.getByText(text).element().getBoundingClientRect().top;
  expect(top('$2,345,678')).toBe(top('$12,345'));
});
