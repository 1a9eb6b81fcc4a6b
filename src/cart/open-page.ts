/*
 * Lets other code ask whether the cart holds lines, and begin a checkout or open the express
 * order.
 */
import { toggled } from '../components/navigation';
import { create } from '../foundation/component';
import { screen } from '../foundation/screen';
import { beginCheckout, type Asked } from './begin-checkout';
import { order } from './current';
import { ExpressOrderPhone, ExpressOrderTablet } from './express/express-order';

/** The lines may still have to come from the browser. */
export async function hasItems() {
  // Before the lines have loaded, the count could be 0 for a full cart.
  await order.loaded;
  return order.itemCount > 0;
}

export const checkout = (asked: Asked) => () => beginCheckout(asked);

export const expressOrder = () =>
  toggled(() => (screen.isWide ? create(ExpressOrderTablet) : create(ExpressOrderPhone)));
