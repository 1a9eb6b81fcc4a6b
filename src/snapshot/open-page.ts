/*
 * Turns the addresses of the routes into pages: the snapshot, the search, and the pages that stand
 * above a snapshot. The last kind share one path, which finds the account, takes the snapshot of
 * an open page or loads it, and lets a maker from `parts` do the rest.
 */
import { Account } from '../data/common/account';
import { pages } from '../components/pages';
import { create } from '../foundation/component';
import { router, type Opened } from '../foundation/router';
import { screen } from '../foundation/screen';
import { beside, CustomerView } from './customer-view';
import { CustomerDetail } from './detail/customer-detail';
import { goToGroup, goToPart, goToSalesPart, type SearchAddress, type SnapshotAddress } from './links';
import { groupProducts, parts, salesParts, type Maker } from './parts';
import { loadSnapshot, type Snapshot } from './snapshot';

/**
 * An address without an account, or a snapshot that doesn't load, is passed on as it is, and no
 * page is made.
 */
export async function snapshotPage(to: SnapshotAddress, isOfCallPlan = false) {
  const account = Account.at(to);
  const snapshot = account && (await loadSnapshot(account));
  return snapshot && pageFor(snapshot, to, isOfCallPlan);
}

const pageFor = (snapshot: Snapshot, to: SnapshotAddress, isOfCallPlan = false) =>
  create(CustomerDetail, { snapshot, isOfCallPlan, beside: beside(snapshot, to) });

/** What a text finds, with the first account beside it where there is room. */
export function searchPage(search: SearchAddress): Opened {
  // Kept as a function so that, on a narrow screen, the page is created only after its tab is
  // shown.
  const make = () => create(CustomerView, { search, opensFirst: true });
  if (screen.isWide) return make();
  return async () => {
    await pages.showTab('search_tab_panel');
    await pages.addItemToTab(make());
  };
}

/** A page about the account of its address, above the snapshot, which comes with it unless it is open. */
async function pageOf(
  to: SnapshotAddress,
  make: Maker | undefined,
  routeOf: (place: SnapshotAddress) => string,
): Promise<Opened> {
  // Null means that the address names no account or no known part, undefined that the snapshot
  // didn't load.
  const account = Account.at(to);
  if (!account || !make) return null;
  const open = CustomerDetail.of(account);
  const snapshot = open?.getSnapshot() ?? (await loadSnapshot(account));
  if (!snapshot) return undefined;
  const { type, value } = to;
  const place = { ...snapshot.account.address, ...(type && { type, value }) };
  // A maker gives an address to go to, a function that creates the page, or nothing.
  const made = await make(snapshot, routeOf(place), place);
  if (open) return typeof made === 'function' ? made() : made;
  // The snapshot is added first, so that the page or the redirect that follows comes above it.
  return async () => {
    await pages.addItemToTab(pageFor(snapshot, to), false);
    if (typeof made === 'string') await router.redirectTo(made);
    else if (made) await pages.addItemToTab(made());
  };
}

/**
 * An unknown part finds no maker, which `pageOf` answers with null.
 */
export const partPage = (to: SnapshotAddress & { readonly part: string }) =>
  pageOf(to, parts[to.part], (place) => goToPart.hash({ ...place, part: to.part }));

export const salesPartPage = (to: SnapshotAddress & { readonly part: string }) =>
  pageOf(to, salesParts[to.part], (place) => goToSalesPart.hash({ ...place, part: to.part }));

type GroupAddress = SnapshotAddress & { readonly prodType: string; readonly taxonomyId: string };

export const groupPage = (to: GroupAddress) => {
  const { prodType, taxonomyId } = to;
  // The maker gets "AB" for an address with "ab", while the route built below keeps the spelling
  // it came with.
  const make = groupProducts(prodType.toUpperCase(), taxonomyId);
  return pageOf(to, make, (place) => goToGroup.hash({ ...place, prodType, taxonomyId }));
};
