import { goBack } from '../components/navigation';
import { create } from '../foundation/component';
import { router } from '../foundation/router';
import { screen } from '../foundation/screen';
import { beginCheckout, type Asked } from './begin-checkout';
import { order } from './current';
import { ExpressOrderPhone, ExpressOrderTablet } from './express/express-order';

/** The lines may still have to come from the browser. */
export async function hasItems() {
  await order.loaded;
  return order.itemCount > 0;
}

export const checkout = (asked: Asked) => () => beginCheckout(asked);

/** The second time it closes again. */
export function expressOrder() {
  if (router.view?.visiblePage?.isOfType('expressordercontainer')) return () => goBack({ destroy: true });
  return screen.isWide ? create(ExpressOrderTablet) : create(ExpressOrderPhone);
}
