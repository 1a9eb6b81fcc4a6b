import type { Component } from '../../foundation/component';
import { type Navigator, visiblePageOf } from '../../components/navigation';
import { isChanged } from '../../components/navigation/unsaved';
import type { Account } from '../../data/common/account';
import type { RollupNode } from '../../data/session/rollup-node';

/** Whether a page shows one customer, who belongs to a location; it may stand beside the search. */
function isOf(page: Component | null, location: RollupNode | null) {
  const shown = page && visiblePageOf(page);
  if (!location || !shown?.isOfType('customer_detail')) return false;
  return (shown as Component & { readonly account: Account }).account.location === location.id;
}

/**
 * What was found belongs to the location before, unless the person has just gone to a customer's own. What they are
 * typing stays with them.
 */
export async function searchElsewhere(tab: Navigator, location: RollupNode | null) {
  if (isChanged(tab)) return;
  const page = tab.activeItem;
  if (!isOf(page, location)) return tab.resetToFirst({ animate: false });
  for (const each of tab.pages.slice(1)) if (each !== page) each.end();
}
