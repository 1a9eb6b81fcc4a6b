import { Navigator } from '../components/navigation';
import { pages } from '../components/pages';
import { notice } from '../data/request/notice';
import { user } from '../data/session/current';
import { keptOrder } from './kept-order';

const owner = () => user.userId || '';

async function tell(message: string, orderCtlNo: string) {
  await notice.alert({ title: 'Success!', message: `${message}\nOCN\n${orderCtlNo}` });
  keptOrder.unread = null;
}

/** Tells the number of an order or quote that has been placed, and leads back to the cart. */
export async function tellSubmitted(isQuote: boolean, orderCtlNo: string) {
  keptOrder.unread = { owner: owner(), isQuote, orderCtlNo };
  void tell(`The ${isQuote ? 'quote' : 'order'} has been submitted.`, orderCtlNo);
  const tab = await pages.showTab('om_panel_cart_tab');
  if (tab instanceof Navigator) await tab.resetToFirst({ destroy: true });
}

/** The same to whoever hasn't read it before their phone dropped the page: guests find their order by its number only. */
export function tellUnread() {
  const { unread } = keptOrder;
  if (unread?.owner !== owner()) return;
  const kind = unread.isQuote ? 'quote' : 'order';
  void tell(`The ${kind} that you placed before has been submitted.`, unread.orderCtlNo);
}
