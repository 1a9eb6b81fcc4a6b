import type { AccountAddress } from '../data/common/account';
import { link, type LinkParams, router } from '../foundation/router';

/** The snapshot of an account: `goToCustomer(account.address)`. */
export const goToCustomer = link('customer/detail/:tqLoc/:custInfo');
/** The same, opened from a call plan. */
export const goToCustomerOfPlan = link('callPlan/customer/detail/:tqLoc/:custInfo');

/** What is searched for, as an address has it: "corp" or "local", and the text by `Base64`. */
export interface SearchAddress {
  readonly type: string;
  readonly value: string;
}

/** The same beside the search that found it, where there is room for both. */
export const goToFoundCustomer = link('customer/search/:type/:value/detail/:tqLoc/:custInfo');

/** An account, where there is room with the search beside it. */
export type SnapshotAddress = AccountAddress & Partial<SearchAddress>;

/** Opens pages about an account, whose addresses begin with that of its snapshot. */
function below<const Rest extends string>(rest: Rest) {
  const alone = link(`customer/detail/:tqLoc/:custInfo/${rest}`);
  const beside = link(`customer/search/:type/:value/detail/:tqLoc/:custInfo/${rest}`);
  type To = SnapshotAddress & LinkParams<Rest, {}>;
  const hash = (to: To) => (to.type ? beside : alone).hash(to as never);
  const open = (to: To) => router.redirectTo(hash(to), { force: true });
  return Object.assign(open, { hash, links: [alone, beside] as const });
}

/** One side of an account, such as "inventory"; see `parts.ts`. */
export const goToPart = below(':part');
export const goToSalesPart = below('salesopp/:part');
/** The products of one product group. */
export const goToGroup = below('salesopp/woo/:prodType/:taxonomyId');
