import { Navigator } from '../components/navigation';
import { pages } from '../components/pages';
import { notice } from '../data/request/notice';
import { user } from '../data/session/current';
import { keptOrder } from './kept-order';

const owner = () => user.userId || '';

async function tell(isQuote: boolean, orderCtlNo: string, which = '') {
  const message = `The ${isQuote ? 'quote' : 'order'}${which} has been submitted.\nOCN\n${orderCtlNo}`;
  await notice.alert({ title: 'Success!', message });
  keptOrder.unread = null;
}

/** Tells the number of an order or quote that has been placed, and leads back to the cart. */
export async function tellSubmitted(isQuote: boolean, orderCtlNo: string) {
  keptOrder.unread = { owner: owner(), isQuote, orderCtlNo };
  void tell(isQuote, orderCtlNo);
  const tab = await pages.showTab('om_panel_cart_tab');
  if (tab instanceof Navigator) await tab.resetToFirst({ destroy: true });
}

/** The same to whoever hasn't read it before their phone dropped the page: guests find their order by its number only. */
export function tellUnread() {
  const { unread } = keptOrder;
  if (unread?.owner === owner()) void tell(unread.isQuote, unread.orderCtlNo, ' that you placed before');
}
