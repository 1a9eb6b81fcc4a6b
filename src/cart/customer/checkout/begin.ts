import { Navigator } from '../../../components/navigation';
import { pages } from '../../../components/pages';
import { holdMask } from '../../../data/request/view-mask';
import { user } from '../../../data/session/current';
import { trackEvent } from '../../../foundation/analytics';
import { type Component, create } from '../../../foundation/component';
import type { Asked } from '../../begin-checkout';
import { order } from '../../current';
import { goToCartOrder, goToCartQuote } from '../../links';
import { leftOf } from './checkout-order';
import { fillIn } from './fill-in';
import { GuestLogin } from './guest-login';
import { synchronizeCart } from './place-order';
import { isTriedAgain, tellForgotten, tellStillUnanswered } from './second-try';
import { CheckoutWizard, QuoteCheckoutWizard } from './wizard';

/** The server knows the cart, and the order knows the customer. */
export async function isReady(isQuote: boolean): Promise<boolean> {
  const uncover = holdMask();
  try {
    const { UNANSWERED, OCN } = order.forCustomers.orderData;
    // A new cart would become a second order.
    if (isTriedAgain(isQuote)) tellStillUnanswered(isQuote, order.forCustomers.orderData);
    else {
      // What was filled in for another account is wrong for this one.
      if (!order.forCustomers.orderData.isFor(user))
        order.forCustomers.clearOrder(leftOf([order.forCustomers.orderData]));
      // Without an answer the server may have begun another order, which a second try of the last one would place.
      order.forCustomers.orderData.SENT_ITEMS = '';
      if (!(await synchronizeCart())) return false;
      if (UNANSWERED) tellForgotten(UNANSWERED === 'quoteOrder', OCN);
    }
    return await fillIn(order.forCustomers.orderData);
  } finally {
    uncover();
  }
}

/** Guests are asked first whether they want to sign in. */
export async function beginCustomersCheckout(tab: Component, { isQuote, asGuest }: Asked) {
  const route = (isQuote ? goToCartQuote : goToCartOrder).hash(asGuest ? { guest: 'true' } : {});
  if (user.isGuestUser && !asGuest) return pages.addItemToTab(create(GuestLogin, { isQuote, route }));
  const earlier = tab instanceof Navigator ? tab.pages : [];
  // There is one order to fill in.
  for (const page of earlier) if (page instanceof CheckoutWizard) page.end();
  if (!(await isReady(isQuote))) return;
  const shown = tab instanceof Navigator && tab.activeItem;
  const wizard = create(isQuote ? QuoteCheckoutWizard : CheckoutWizard, { route });
  await pages.addItemToTab(wizard, true, shown instanceof GuestLogin);
  trackEvent('Cart/Checkout');
}
