import { pages } from '../components/pages';
import { unlessLeft } from '../components/unless-left';
import { notice } from '../data/request/notice';
import { make, preload } from '../foundation/component';
import { order } from './current';

const wizards = { order: 'om_wizard_int_order', quote: 'om_wizard_int_quote' } as const;

export interface Asked {
  readonly isQuote: boolean;
  /** A guest who has been asked to sign in, and goes on without. */
  readonly asGuest: boolean;
}

/** Shows the cart, and above it the steps that make an order or a quote of it. */
export async function beginCheckout(asked: Asked) {
  const tab = await pages.showTab('om_panel_cart_tab');
  if (!tab) return;
  // Of goods that come back there are less than none.
  if (!order.cartItems.allRows.every(({ qty }) => qty))
    return void notice.alert({ title: 'Required Fields', message: 'Quantity' });
  const wizard = wizards[asked.isQuote ? 'quote' : 'order'];
  const coming = order.isInternal
    ? preload(wizard).then(() => () => pages.addItemToTab(make(wizard)))
    : import('./customer/checkout/begin').then((each) => () => each.beginCustomersCheckout(tab, asked));
  // On a slow line people would tap "Quote" meanwhile, and both would begin.
  const begin = await unlessLeft<() => unknown>(coming);
  await begin?.();
}
