/*
 * Maps the last part of an address to a maker that opens that side of an account. A maker takes a
 * loaded snapshot and gives a function that creates the page, an address to go to, or null when
 * reading failed. Pages with server data share read, which asks first and creates the page only
 * once the reply is there; the lists are created without asking here. The savings page also gets
 * its operation, by which it learns of changes.
 */
import type { Shown } from '../data/changes';
import type { AnyReply } from '../data/request/operation';
import type { Outcome } from '../data/request/outcome';
import type { RequestOptions } from '../data/request/request';
import { type Component, create, type Kind } from '../foundation/component';
import { goToContacts } from '../customers/links';
import { FrequentlyPurchased } from '../customers/products/customer-product';
import { CustomerProducts } from '../customers/products/product-lists';
import { savingsParams } from './detail/cards';
import { GroupList } from './groups/group-list';
import { GroupProducts } from './groups/group-products';
import { SalesOpportunity } from './groups/sales-opportunity';
import type { SnapshotAddress } from './links';
import { customerData } from './operations';
import type { AccountPage } from './pages/account-page';
import { AgreementPage } from './pages/agreement';
import { InventoryPage } from './pages/inventory';
import { ReceivablesPage } from './pages/receivables';
import { SavingsPage } from './pages/savings';
import { ShippingPage } from './pages/shipping';
import { nameOf, type Snapshot } from './snapshot';
import { AccountTeam } from './team/account-team';

/** What opens of an account once its data is there: a page, or another address; null where the server tells nothing. */
export type Maker = (
  snapshot: Snapshot,
  route: string,
  place: SnapshotAddress,
) => Promise<(() => Component) | string | null>;

/**
 * The options are left out for the first reading and given when a page reads again.
 */
type Ask = (snapshot: Snapshot, options?: RequestOptions) => Promise<Outcome>;

/**
 * Makes a maker from a page and the question that fills it. Most pages pass no shown, so they are
 * tied to no particular change.
 */
const read =
  (kind: Kind<AccountPage>, ask: Ask, shown: Shown = {}): Maker =>
  async (snapshot, route) => {
    const { success, data } = await ask(snapshot);
    // Asks the same question about the same snapshot, which the page hands back through its again
    // setting. The mask is off for this, yet whoever renews can still turn it on, since their
    // options are spread last.
    const again = (told: RequestOptions) => ask(snapshot, { mask: false, ...told });
    // On failure no page is created, so a page made here starts with a successful reply.
    return success ? () => create(kind, { snapshot, route, data, shown, again }) : null;
  };

/** The agreement's number, by which savings and agreements are found; local accounts also name their national one. */
function agreedParams({ account, data }: Snapshot): AnyReply {
  // The profile may be missing, and the defaults then keep both numbers as empty text instead of
  // undefined.
  const { NATL_ACCT_NO = '', PA_CA_CTL_NO = '' } = (data.profile ?? {}) as AnyReply;
  // CUSTOMER_NO stands after the spread so that it is empty for a national account whatever
  // savingsParams gives.
  return account.isNational
    ? { ...savingsParams(account), CUSTOMER_NO: '', PA_CA_CTL_NO }
    : { ...account.params, NATL_ACCT_NO };
}

const askSavings: Ask = (snapshot, options) => {
  // Taken out of the parameters because savings are asked for by CA_CTL_NO, and the number would
  // otherwise be sent under both names.
  const { PA_CA_CTL_NO, ...params } = agreedParams(snapshot);
  // A national account has its agreement's number in the profile, a local one in vasData. Without
  // either it is empty text.
  const CA_CTL_NO = snapshot.account.isNational ? PA_CA_CTL_NO : (snapshot.data.vasData?.CA_CTL_NO ?? '');
  return customerData.savings({ ...params, CA_CTL_NO }, options);
};

/** The sides of an account, by the last part of their address. */
export const parts: Readonly<Record<string, Maker>> = {
  accountsreceivable: read(ReceivablesPage, ({ account }, options) =>
    customerData.receivables(account.params, options),
  ),
  shippingperformance: read(ShippingPage, ({ account }, options) =>
    customerData.shipping(account.params, options),
  ),
  inventory: read(InventoryPage, ({ account }, options) => customerData.inventory(account.params, options)),
  agreement: read(AgreementPage, (snapshot, options) =>
    customerData.agreement(agreedParams(snapshot), options),
  ),
  costsavings: read(SavingsPage, askSavings, customerData.savings.operation),
  // Reads nothing itself and therefore never gives null; the same holds for the makers of the
  // products and groups below.
  salesopp: async (snapshot, route, place) => () =>
    create(SalesOpportunity, { account: snapshot.account, subTitle: nameOf(snapshot), place, route }),
  // The only maker here that may give an address: a national account opens its team as a list, a
  // local one leads to the contacts page, with location, number and name in the address.
  contacts: async (snapshot, route) => {
    const { account } = snapshot;
    if (account.isNational) return () => create(AccountTeam, { snapshot, route });
    const { location: TQ_LOC, number: CUSTOMER_NO } = account;
    return goToContacts.hash({ TQ_LOC, CUSTOMER_NO, CUSTOMER_NAME: nameOf(snapshot) });
  },
};

/** Where there is something to sell. */
export const salesParts: Readonly<Record<string, Maker>> = {
  // Passes the store and the account's parameters on to a general product list, which differs here
  // only by these settings.
  freqpurch: async (snapshot, route) => () =>
    create(CustomerProducts, {
      title: 'Frequently Purchased Products',
      subTitle: nameOf(snapshot),
      store: FrequentlyPurchased,
      params: snapshot.account.params,
      route,
    }),
  // Needs the place as well as the route, unlike the list of frequent purchases.
  woo: async (snapshot, route, place) => () =>
    create(GroupList, { account: snapshot.account, subTitle: nameOf(snapshot), place, route }),
};

/** The products of a group. */
export const groupProducts =
  (prodType: string, taxonomyId: string): Maker =>
  async (snapshot, route) =>
  () =>
    create(GroupProducts, {
      account: snapshot.account,
      subTitle: nameOf(snapshot),
      prodType,
      taxonomyId,
      route,
    });
