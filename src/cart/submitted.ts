import { Navigator } from '../components/navigation';
import { pages } from '../components/pages';
import { notice } from '../data/request/notice';

/** Tells the number of an order or quote that has been placed, and leads back to the cart. */
export async function tellSubmitted(isQuote: boolean, orderCtlNo: string) {
  const message = `The ${isQuote ? 'quote' : 'order'} has been submitted.\nOCN\n${orderCtlNo}`;
  void notice.alert({ title: 'Success!', message });
  const tab = await pages.showTab('om_panel_cart_tab');
  if (tab instanceof Navigator) await tab.resetToFirst({ destroy: true });
}
