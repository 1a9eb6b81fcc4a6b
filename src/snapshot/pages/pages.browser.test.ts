/*
 * Checks in a browser how the account pages turn server replies into text, and when they read
 * again. The table of cases mounts a page with a ready reply and compares labels with values,
 * without a server. The last two tests go through the makers in parts instead, with a fake server
 * and session, because only pages made that way are given the function that reads their data once
 * more.
 */
import { expect, test } from 'vitest';
import { changes } from '../../data/changes';
import { Account } from '../../data/common/account';
import type { AnyReply } from '../../data/request/operation';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { Container, type Component, type Kind } from '../../foundation/component';
import { mount } from '../../foundation/testing/mount';
import { parts } from '../parts';
import type { AccountPage } from './account-page';
import { AgreementPage } from './agreement';
import { InventoryPage } from './inventory';
import { ReceivablesPage } from './receivables';
import { SavingsPage } from './savings';
import { ShippingPage } from './shipping';

/**
 * Shared by all tests here. Its data has no profile, so the pages get an empty name for their
 * subtitle.
 */
const snapshot = { account: Account.local('TX13', '10000100'), data: {} };

/** Labels with their values; of several sections one after the other. */
function shown(kind: Kind<AccountPage>, data: AnyReply): Record<string, string> {
  // The data is handed over as a setting, so the page renders it without asking for anything.
  const { el } = mount(kind, { snapshot, data });
  const found: Record<string, string> = {};
  for (const label of el.querySelectorAll('dt')) {
    // Relies on each dt being followed directly by its value. Runs of white space become one
    // blank, so line breaks in a template don't matter.
    const [name, value] = [label, label.nextElementSibling!].map((each) =>
      each.textContent.trim().replace(/\s+/g, ' '),
    );
    // A label that occurs again adds to its earlier value: Turns of the committed and the
    // consigned stock become '3.75 0.00'.
    found[name!] = name! in found ? `${found[name!]} ${value}` : value!;
  }
  return found;
}

// An expected value of undefined means that the label must not be there at all, while empty text
// means a label without a value. So a credit limit of '0' has to vanish, whereas an approval
// without an agreement keeps its label.
test.each<[string, Kind<AccountPage>, AnyReply, Record<string, string | undefined>]>([
  [
    'amounts are rounded, but what is beyond terms is cut',
    ReceivablesPage,
    {
      ACCOUNT_STATUS_CURRENT: '1234.5',
      ACCOUNT_STATUS_BEYOND_TERMS: 1234.5,
      ACCOUNT_STATUS_TOTAL_DUE: -1234.5,
      ACCOUNT_STATUS_CR_LIMIT: '0',
      ACCOUNT_STATUS_ACCOUNT_BALANCE: 0,
    },
    {
      CURRENT: '$1,235',
      'BEYOND TERMS': '$1,234',
      'TOTAL DUE': '$-1,235',
      '1 - 30': '$0',
      'CREDIT LIMIT': undefined,
      BALANCE: undefined,
      'UNALLOCATED CASH': undefined,
    },
  ],
  ['nothing was shipped this month', ShippingPage, { YTD: { ON_TIME_YTD: 97.44 } }, { YTD: '97.4% N/A N/A' }],
  [
    'stock is summed, turns too',
    InventoryPage,
    {
      COMMITTED: [
        { TURNS: 1.5, INVENTORY_VALUE: '0.1' },
        { TURNS: '2.25', INVENTORY_VALUE: 0.2 },
      ],
    },
    { Turns: '3.75 0.00', 'Inventory Amount': '$0.30 $0.00' },
  ],
  [
    'a percentage goes before an amount',
    SavingsPage,
    {
      CUSTOMER_NO: '10000100',
      APPROVED: 50,
      SALES: 0,
      AGREEMENT_INFO: { commitPercent: 5, commitDollar: 900, custApprReq: 'N' },
    },
    { 'Customer Number': '100001-00', REQUIRED: '5%', APPROVED: '$50 0.00%', 'CUSTOMER REQ': 'No' },
  ],
  [
    'nothing was promised',
    SavingsPage,
    { AGREEMENT_INFO: { commitEndDate: null } },
    { REQUIRED: 'N/A', CURRENT: '$' },
  ],
  ['there is no savings agreement', SavingsPage, { APPROVED: 50 }, { APPROVED: '$ 0.00%', REQUIRED: '' }],
  [
    'an agreement has a status',
    AgreementPage,
    {
      CorporateAgreementData: { agreementStatus: 'A' },
      COST_SAVINGS_COMMITMENT: { CUR_SALES_COMMIT: '0.00' },
    },
    { Status: 'Active', 'Start Date': '', 'Commit $': '' },
  ],
  ['there is no agreement', AgreementPage, {}, { Status: '', 'Last Revised': '' }],
])('%s', (_what, kind, data, expected) => {
  // Only the labels named in a case are compared; others may be on the page. The label goes into
  // the comparison too, so that a failure tells which one is wrong.
  const found = shown(kind, data);
  for (const [label, value] of Object.entries(expected))
    expect([label, found[label]]).toEqual([label, value]);
});

test('exceptions are offered when the agreement has a list of them, even an empty one', () => {
  // The button for the exceptions is the only one that the template has, so finding any button is
  // enough.
  const offered = (data: AnyReply) =>
    !!mount(AgreementPage, { snapshot, data: { CorporateAgreementData: data } }).el.querySelector('button');
  expect([offered({}), offered({ exceptions: [] })]).toEqual([false, true]);
});

test('the savings of an account follow what is decided elsewhere', async () => {
  let APPROVED = 50;
  // The reply is built anew for each request and so picks up the current APPROVED. The empty
  // AGREEMENT_INFO is needed, since without an agreement the page leaves the amounts out.
  const { names } = fakeServer(() => ({ APPROVED, AGREEMENT_INFO: {} }));
  fakeSession();
  // Awaiting the maker already makes the first request; what it returns only creates the page.
  const make = (await parts.costsavings!(snapshot, '', {} as never)) as () => Component;
  const place = mount(Container, { height: 400 });
  const { el } = place.insert(make());
  expect(el.textContent).toContain('$50');
  APPROVED = 75;
  // Savings don't depend on orders, so this must not lead to a request.
  changes.tell('orders');
  changes.tell('savings');
  await expect.poll(() => el.textContent).toContain('$75');
  // One request for opening the page and one for the change in savings; a third would mean that
  // the page had also followed the orders.
  expect(names()).toHaveLength(2);
});

test('whoever comes back to what a customer owes reads what they owe by now', async () => {
  let ACCOUNT_STATUS_CURRENT = 50;
  fakeServer(() => ({ ACCOUNT_STATUS_CURRENT }));
  fakeSession();
  const make = (await parts.accountsreceivable!(snapshot, '', {} as never)) as () => Component;
  const shownPage = mount(Container, { height: 400 }).insert(make());
  ACCOUNT_STATUS_CURRENT = 75;
  // What was read within this second isn't old.
  await new Promise((resolve) => setTimeout(resolve, 1100));
  // Stands for the return to the page; by now the first reading is older than a second and is
  // therefore renewed.
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.poll(() => shownPage.el.textContent).toContain('$75');
});
