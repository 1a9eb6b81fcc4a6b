/*
 * Drives the order-linking list in a real browser against a fake server and compares the exact
 * notices it raises. Each test signs in, mounts the list for order 7 of customer 100 and taps an
 * opportunity. Between the first load and the tap, some tests change the data that the handler
 * closes over, which is how a colleague's change is played. Where linking must not happen, the
 * names of the calls that reached the server prove it.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { temporary } from '../../device/temporary';
import { session } from '../../data/session/current';
import { mount } from '../../foundation/testing/mount';
import { LinkOrder } from './link-order';

/**
 * Has to run before `mount`: the list takes no taps while `mayWrite()` is false.
 */
function signIn() {
  fakeSession();
  session.setUserFacade({
    sessionId: 'S',
    user: { accessControl: { USERID: 'ANN', PT_PROJECT_TRACKING_UPD: 'Y' } },
  });
  temporary(() => session.setUserFacade(null));
}

test.each<[where: string, title: string, between: number, shown?: string]>([
  ['above it', 'Conveyor', 0],
  ['further down than has been loaded', 'Conveyor', 120],
  ['the same', 'Dryer', 0],
  ['by a colleague since the list came', 'Conveyor', 0, 'N'],
])(
  'whoever links an order reads to which opportunity it is linked: %s',
  async (_where, title, between, shown = 'Y') => {
    signIn();
    const others = Array.from({ length: between }, (_, at) => ({ PROJECT_CONTROL_NO: `3${at}` }));
    const dryer = { PROJECT_CONTROL_NO: '1', PROJECT_TITLE: 'Dryer', LINKED: shown };
    const conveyor = { PROJECT_CONTROL_NO: '2', PROJECT_TITLE: 'Conveyor', LINKED: 'N' };
    // With 120 rows between, Dryer is the last of 122, so that its link is found only by reading
    // on page after page.
    const rows = between ? [conveyor, ...others, dryer] : [dryer, conveyor];
    // This handler answers the check of the order's customer, too. Its rows name no customer,
    // which that check lets pass.
    fakeServer(({ fields: { start = 0, limit = 1 } }) => ({
      rows: rows.slice(Number(start), Number(start) + Number(limit)),
      total_count: rows.length,
    }));
    const notices = recordedNotices({ confirm: false });
    mount(LinkOrder, { tqLoc: 'TX13', customerNo: '100', orderNo: '7', height: 500 });
    await expect.element(page.getByText('Conveyor')).toBeVisible();
    // The handler serves this very object, so the next request reads the new mark while the list
    // on screen keeps the old one. Only the case that starts with "N" is changed by it.
    dryer.LINKED = 'Y';
    await page.getByText(title).click();
    const before = title === 'Dryer' ? '' : ' It is linked to Dryer at present.';
    await expect
      .poll(() => notices.shown)
      .toEqual([`Link OCN to a Project: Link order #7 to ${title}?${before}`]);
  },
);

test('an order is linked to an opportunity of another location, for which the filter asks', async () => {
  signIn();
  const dryer = { PROJECT_CONTROL_NO: '1', PROJECT_TITLE: 'Dryer', LINKED: 'Y' };
  const conveyor = { PROJECT_CONTROL_NO: '2', PROJECT_TITLE: 'Conveyor', LINKED: 'N' };
  // Dryer, the linked one, is served for any location but RG13. With the filter at RG13 it isn't
  // in the list on screen, and only the second look at the order's own TX13 finds it.
  fakeServer(({ fields }) => ({ rows: [fields.TQ_LOC === 'RG13' ? conveyor : dryer], total_count: 1 }));
  const notices = recordedNotices({ confirm: false });
  const list = mount(LinkOrder, { tqLoc: 'TX13', customerNo: '100', orderNo: '7', height: 500 });
  list.getStore()!.filterModel!.setAny({ TQ_LOC: 'RG13' });
  await page.getByText('Conveyor').click();
  const asked = 'Link OCN to a Project: Link order #7 to Conveyor? It is linked to Dryer at present.';
  await expect.poll(() => notices.shown).toEqual([asked]);
});

test('no order is linked to an opportunity that a colleague has given to another customer meanwhile', async () => {
  signIn();
  const rows = [
    { PROJECT_CONTROL_NO: '1', PROJECT_TITLE: 'Dryer', LINKED: 'Y' },
    { PROJECT_CONTROL_NO: '2', PROJECT_TITLE: 'Conveyor', LINKED: 'N' },
  ];
  const server = fakeServer(() => ({ rows, total_count: rows.length }));
  const notices = recordedNotices();
  const { el } = mount(LinkOrder, { tqLoc: 'TX13', customerNo: '100', orderNo: '7', height: 500 });
  await expect.element(page.getByText('Conveyor')).toBeVisible();
  // Both the rows and their count come from this array, so the server no longer knows Conveyor
  // while the list still shows it to be tapped.
  rows.pop();
  await page.getByText('Conveyor').click();
  const told = 'Changed Meanwhile: Conveyor isn’t an opportunity of this customer any more.';
  await expect.poll(() => notices.shown).toEqual([told]);
  await expect.poll(() => el.innerText).not.toContain('Conveyor');
  expect(server.names()).not.toContain('ProjectTrackingCommon.LinkOrderToProject');
});

test('no order is linked to an opportunity of its former customer', async () => {
  signIn();
  const titles: Record<string, string> = { 100: 'Conveyor', 200: 'Dryer' };
  // Only the request for the order's lines carries `ctlNo`; it is told customer 200. Every other
  // request gets the one opportunity of the customer it asks for.
  const server = fakeServer(({ fields: { ctlNo, CUSTOMER_NUMBER: whose } }) => ({
    rows: ctlNo
      ? [{ CUST_NO: '200', CUSTOMER_NAME: 'KEYSTONE' }]
      : [{ PROJECT_CONTROL_NO: whose, PROJECT_TITLE: titles[whose!] }],
  }));
  const notices = recordedNotices({ confirm: true });
  mount(LinkOrder, { tqLoc: 'TX13', customerNo: '100', orderNo: '7', height: 500 });
  await page.getByText('Conveyor').click();
  const told = 'Changed Meanwhile: Order #7 is for Keystone - 200 by now.';
  // One notice exactly: the customer has changed, so no question to link may follow. Dryer then
  // appears because the list has moved on to customer 200.
  await expect.poll(() => notices.shown).toEqual([told]);
  await expect.element(page.getByText('Dryer')).toBeVisible();
  expect(server.names()).not.toContain('ProjectTrackingCommon.LinkOrderToProject');
});
