/*
 * Opens the pages as a link would, for several kinds of user, and checks what is asked of the
 * server or shown. The main rule is that a customer gets their own account whatever the address
 * says, while staff keep what they opened. Each test signs somebody in first, because the pages go
 * by the current user when they are made.
 */
import { expect, test } from 'vitest';
import { fakeServer, fakeSession, recordedNotices } from '../data/request/testing';
import { user } from '../data/session/current';
import { recordOf } from '../data/session/user-records';
import { temporary } from '../device/temporary';
import { mount } from '../foundation/testing/mount';
import { CostSavingsHome } from './home';
import {
  corporateAccountPage,
  createPage,
  editPage,
  localAccountPage,
  pendingPage,
  summaryPage,
} from './open-page';

/**
 * An account that none of the customers below has, in small letters as in an address.
 */
const theirs = { customerNo: '500', tqLoc: 'ok01' };

test.each([
  ['account', () => localAccountPage(theirs)],
  ['national account', () => corporateAccountPage({ natlAcctNo: 'ga07000702' })],
  ['pending savings', () => pendingPage({ ...theirs, corp: 'ga07000702' })],
  ['savings', () => summaryPage({ type: 'corp', ...theirs })],
])('a customer who follows a link to the %s of somebody else sees their own', async (_which, open) => {
  user.setUserData(recordOf({ type: 'TQCOM', userID: 'ANN', branchNum: 'TX13', customerNum: '100' }));
  temporary(() => user.setUserData(recordOf({ type: 'GUEST' })));
  fakeSession();
  const server = fakeServer(() => ({ success: true, rows: [], rows_count: 0 }));
  const page = open();
  document.body.append(page.el);
  // Without a first request the loop below would have nothing to check and pass.
  await expect.poll(() => server.sent.length).toBeGreaterThan(0);
  page.end();
  for (const { fields } of server.sent) {
    expect(fields).toMatchObject({ TQ_LOC: 'TX13', CUSTOMER_NO: '100' });
    // The corporate number from the link must not go along, or it would widen the request beyond
    // the customer's own account.
    expect(fields.NATL_ACCT_NO).toBeUndefined();
  }
});

// The order is kept only if both customer and location are the user's own. With 100 at tx14, or
// 500 at tx13, it comes out empty.
test.each([
  ['100', 'tx13', '900001'],
  ['100', 'tx14', ''],
  ['500', 'tx13', ''],
])('a customer adds savings to their own order, and to nobody else’s: %s, %s', (customerNo, tqLoc, order) => {
  user.setUserData(recordOf({ type: 'TQCOM', userID: 'ANN', branchNum: 'TX13', customerNum: '100' }));
  temporary(() => user.setUserData(recordOf({ type: 'GUEST' })));
  fakeSession();
  fakeServer(() => ({ success: true, rows: [] }));
  const page = createPage({ customerNo, tqLoc, orderCtlNo: '900001', orderLineNo: '0001' });
  // The customer is 100 in all three cases, even where the link says 500.
  expect(page.getItem()).toMatchObject({ CUSTOMER_NO: '100', ORDER_CTL_NO: order });
  page.end();
});

test('a customer who turns to another account sees all savings there, not those of the former one’s order', async () => {
  const actFor = (branchNum: string) =>
    user.setUserData(recordOf({ type: 'TQCOM', userID: 'ANN', branchNum, customerNum: '100' }));
  actFor('TX13');
  temporary(() => user.setUserData(recordOf({ type: 'GUEST' })));
  fakeSession();
  const server = fakeServer(() => ({ success: true, rows: [], rows_count: 0 }));
  const list = summaryPage({ type: 'local', customerNo: '100', tqLoc: 'tx13', orderCtlNo: '900001' });
  document.body.append(list.el);
  const asked = () => server.sent.at(-1)?.fields;
  await expect.poll(asked).toMatchObject({ TQ_LOC: 'TX13', ORDER_CTL_NO: '900001' });
  // Only the branch changes and the customer number stays 100, so the location alone has to count
  // as another account.
  actFor('TX14');
  await expect.poll(asked).toMatchObject({ TQ_LOC: 'TX14' });
  // The order belonged to the account at TX13 and would leave the list at TX14 empty or wrong.
  expect(asked()).not.toHaveProperty('ORDER_CTL_NO');
  list.end();
});

// Of these roles only "BRCH" gets the list beside the account; the other two see the account
// alone.
test.each([
  ['BRCH', true],
  ['TEAM', false],
  ['EXEC', false],
])('an account stands beside the others of a %s: %s', (PERCEIVED_ROLE, isBeside) => {
  user.setUserData(recordOf({ type: 'ULDA', attribute: { ROZODAVA_VEZUZU: { PERCEIVED_ROLE } } }));
  temporary(() => user.setUserData(recordOf({ type: 'GUEST' })));
  fakeSession();
  fakeServer(() => ({}));
  const page = localAccountPage(theirs);
  expect(!!page.getBeside()).toBe(isBeside);
  page.end();
});

test('staff who have to sign in again still see the customers of the location that they opened', async () => {
  const staff = () => recordOf({ type: 'ULDA', userId: 'IDA' });
  user.setUserData(staff());
  temporary(() => user.setUserData(recordOf({ type: 'GUEST' })));
  fakeSession();
  fakeServer(() => ({ rows: [] }));
  const accounts = mount(CostSavingsHome, { at: 'TX13' }).getLocalAccounts()!;
  // The location that was opened stands as a second page in the list.
  await expect.poll(() => accounts.pages.length).toBe(2);
  // A new record with the same contents, as after signing in again.
  user.renewUserData(staff());
  // That nothing happens can't be polled for, so the test gives a reset some time to show itself.
  await new Promise((wait) => setTimeout(wait, 100));
  expect(accounts.pages.length).toBe(2);
});

test('whoever wants to change a saving that has been decided on meanwhile is told that they can’t', async () => {
  fakeSession();
  fakeServer(() => ({ VAS_CTL_NO: '20800', TQ_LOC: 'TX13', CAN_UPDATE: false }));
  const { shown } = recordedNotices();
  // The server says that the saving can't be updated, so there is no page, and exactly one notice
  // tells why.
  expect(await editPage({ vasCtlNo: '20800', tqLoc: 'tx13' })).toBe(null);
  expect(shown).toHaveLength(1);
});
