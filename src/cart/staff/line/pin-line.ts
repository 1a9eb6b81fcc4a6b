import { pages } from '../../../components/pages';
import { create } from '../../../foundation/component';
import { router } from '../../../foundation/router';
import { order } from '../../current';
import type { OrderLine } from '../order/order-line';

async function pageOf(lineItem: OrderLine) {
  const seen = router.view?.visiblePage;
  const [{ PinnedLine }, { PinnedLinePage, tellRemoved }] = await Promise.all([
    import('./pinned-line'),
    import('./pinned-line-page'),
  ]);
  // Whoever has gone on to the next step of the order doesn't want it any more.
  if (router.view?.visiblePage !== seen) return null;
  const { cartItems, orderData } = order.forStaff;
  // It may have gone while its customer was chosen.
  if (!cartItems.allRows.includes(lineItem)) {
    tellRemoved(lineItem);
    return null;
  }
  const pinnedLine = new PinnedLine(lineItem, orderData);
  const page = create(PinnedLinePage, { pinnedLine });
  page.keep(pinnedLine);
  return page;
}

/** Puts the page of one line of the order on the active tab. */
export const pinLine = (lineItem: OrderLine) => pages.addItemToTab(pageOf(lineItem));
