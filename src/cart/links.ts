import { link } from '../foundation/router';

interface CheckoutQuery {
  /** Whoever hasn't signed in goes on without: any text. */
  readonly guest?: string;
}

export const goToCart = link('cart');
/** The steps that make an order, or a quote, of what is in the cart. */
export const goToCartOrder = link('cart/order', {} as CheckoutQuery);
export const goToCartQuote = link('cart/quote', {} as CheckoutQuery);

/** Products by their numbers. */
export const goToExpressOrder = link('expressorder');
