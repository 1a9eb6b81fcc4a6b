/*
 * Lists the tools of an account's page as data: a text, an icon, and functions that take the page
 * and decide whether the tool applies, what count it bears and where it leads. Nothing is computed
 * until such a function is called with a page, so counts and rights are read at that moment.
 */
import { user } from '../../data/session/current';
import type { Tool } from '../../components/tools/tools';
import { trackEvent } from '../../foundation/analytics';
import { formatCount } from '../../foundation/number';
import { goToTransactions } from '../../orders/links';
import type { CustomerDetail } from './customer-detail';

/** Leads to a page that has an address. */
const to = (go: (page: CustomerDetail) => Promise<unknown>) => async (page: CustomerDetail) => {
  // The result of the navigation is dropped for null, unlike Notebook, which hands back what
  // `page.notebook()` gives.
  await go(page);
  return null;
};

const part = (name: string) => to((page) => page.openPart(name));

/** All of them but the closed ones. */
const transactions = (orderTypeCd: 'O' | 'Q') =>
  to((page) => {
    // The location is taken out of the query; whatever else identifies the account is spread in
    // unchanged.
    const { tqLoc, ...number } = page.account.query;
    const customerName = page.getTitle();
    return goToTransactions(
      { orderTypeCd, orderStatus: '!CL', tqLoc, customerName, ...number },
      { force: true },
    );
  });

/** How many there are of a type, as the snapshot has counted them. */
function counted({ data }: CustomerDetail, type: string) {
  // The rows come either bare or inside an object. Types are trimmed, so "Quotes      " with 3
  // matches "Quotes" and gives 3. If a type occurs twice the last row counts, and a missing one
  // counts as 0.
  const { transactioninfo } = data;
  const rows = Array.isArray(transactioninfo) ? transactioninfo : transactioninfo?.rows;
  const found = Array.isArray(rows) ? rows.findLast(({ TYPE }) => TYPE?.trim() === type) : null;
  return formatCount(found?.MTD_QTY ?? 0);
}

const isLocal = ({ account }: CustomerDetail) => !account.isNational;

export const firstTools: readonly Tool<CustomerDetail>[] = [
  { text: 'Contacts', icon: 'users', page: part('contacts') },
  { text: 'Quotes', icon: 'file-alt', mark: (page) => counted(page, 'Quotes'), page: transactions('Q') },
  {
    text: 'Open Orders',
    icon: 'box',
    mark: (page) => counted(page, 'Open Orders'),
    page: transactions('O'),
  },
];

export const lastTools: readonly Tool<CustomerDetail>[] = [
  { text: 'Notebook', icon: 'book', when: isLocal, page: (page) => page.notebook() },
  {
    text: 'Alerts',
    icon: 'bell',
    // Both conditions must hold: a national account gets no Alerts tool even when the user has the
    // right.
    when: (page) => isLocal(page) && user.hasAccess('AM_ALERTS_UPD'),
    mark: (page) => formatCount(page.getUnreadAlerts()),
    page: to((page) => page.openAlerts()),
  },
  {
    text: 'Activities',
    icon: 'running',
    when: isLocal,
    mark: (page) => formatCount(page.getActivities()),
    page: to((page) => page.openActivities()),
  },
  {
    text: 'Committed/Consigned',
    icon: 'boxes',
    when: isLocal,
    page: to((page) => {
      trackEvent('Customers/Inventory/Detail', [page.account.location, page.account.number]);
      return page.openPart('inventory');
    }),
  },
  { text: 'Agreement Information', icon: 'handshake', page: part('agreement') },
];
