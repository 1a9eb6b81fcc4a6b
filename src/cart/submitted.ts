import { Navigator } from '../components/navigation';
import { pages } from '../components/pages';
import { notice } from '../data/request/notice';
import { sessionLink } from '../data/request/session-link';
import { user } from '../data/session/current';
import { keptOrder, type Unread } from './kept-order';

const owner = () => user.userId || '';

async function tell(placed: Unread, which = '') {
  const { person } = sessionLink();
  const message = `The ${placed.isQuote ? 'quote' : 'order'}${which} has been submitted.\nOCN\n${placed.orderCtlNo}`;
  keptOrder.unread = placed;
  await notice.alert({ title: 'Success!', message });
  // Whoever was signed out meanwhile hasn't read it, and the browser has forgotten it with their session.
  const isMissed = person !== null && sessionLink().person !== person;
  keptOrder.unread = isMissed ? placed : null;
}

/** Tells the number of an order or quote that has been placed, and leads back to the cart. */
export async function tellSubmitted(isQuote: boolean, orderCtlNo: string) {
  void tell({ owner: owner(), isQuote, orderCtlNo });
  const tab = await pages.showTab('om_panel_cart_tab');
  if (tab instanceof Navigator) await tab.resetToFirst({ destroy: true });
}

/** The same to whoever hasn't read it before their phone dropped the page: guests find their order by its number only. */
export function tellUnread() {
  const { unread } = keptOrder;
  if (unread?.owner === owner()) void tell(unread, ' that you placed before');
}
