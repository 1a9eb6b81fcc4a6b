/*
 * Announces the customer screens to the rest of the application while it loads: a component, a
 * permission, two actions on products and two routes. The screens themselves stand behind dynamic
 * imports inside functions, so announcing them doesn't load them.
 */
import { user } from '../data/session/current';
import { contributePermissions } from '../data/session/permissions';
import { register } from '../foundation/component';
import { route, router } from '../foundation/router';
import { catalogue } from '../products/contributions';
import { goToContacts, goToContactsOf } from './links';
import type { CustomerSearch } from './search/customer-search';

register(
  'customer_page_customer_search',
  async () => (await import('./search/customer-search')).CustomerSearch,
);

/**
 * Ties the registered name to its class for the type checker. The class comes in by a type import,
 * which leaves nothing at run time.
 */
declare module '../foundation/component/registry' {
  interface Types {
    customer_page_customer_search: CustomerSearch;
  }
}

contributePermissions({
  editCustomerContacts: (who) => who.hasAccess(['OP_ORDER_ENTRY_UPD', 'CM_COST_SAVINGS_ADD']),
});

const lists = () => import('./products/open-lists');

catalogue.productActions.add(
  {
    text: 'Related Products',
    order: 20,
    when: ({ relatedItems }) => relatedItems,
    page: async (product) => (await lists()).relatedPage(product),
  },
  {
    text: 'Also Bought',
    order: 30,
    when: ({ alsoBought }) => alsoBought && user.isBranch,
    page: async (product) => (await lists()).alsoBoughtPage(product),
  },
);

const load = () => import('./open-page');
/**
 * A function, so that the user is looked at when it is called and not while this module loads.
 */
const before = () => user.isUldaUser;

router.add(
  route(goToContacts, { before, page: async (to) => (await load()).contactsPage(to) }),
  route(goToContactsOf, {
    before,
    // The address has its own names for the two parts, and no CUSTOMER_NAME, so the list opens
    // without one.
    page: async ({ tqLoc: TQ_LOC, customerNo: CUSTOMER_NO }) =>
      (await load()).contactsPage({ TQ_LOC, CUSTOMER_NO }),
  }),
);
