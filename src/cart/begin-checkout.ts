import { pages } from '../components/pages';
import { notice } from '../data/request/notice';
import { make } from '../foundation/component';
import { order } from './current';

const wizards = {
  staff: { order: 'om_wizard_int_order', quote: 'om_wizard_int_quote' },
  customers: { order: 'om_wizard_ext_order', quote: 'om_wizard_ext_quote' },
} as const;

export interface Asked {
  readonly isQuote: boolean;
  /** A guest who has been asked to sign in, and goes on without. */
  readonly asGuest: boolean;
}

/** Shows the cart, and above it the steps that make an order or a quote of it. */
export async function beginCheckout({ isQuote }: Asked) {
  if (!(await pages.showTab('om_panel_cart_tab'))) return;
  if (!order.cartItems.allRows.every(({ qty }) => qty && qty > 0))
    return void notice.alert({ title: 'Required Fields', message: 'Quantity' });
  const kind = order.isInternal ? wizards.staff : wizards.customers;
  await pages.addItemToTab(await make(kind[isQuote ? 'quote' : 'order'] as never));
}
