import { ERROR_NO_CONNECTION, isUnanswered } from '../../data/request/error-codes';
import type { Failure } from '../../data/request/outcome';
import { request } from '../../data/request/request';
import type { ServiceOptions } from '../../data/request/service';
import { user } from '../../data/session/current';
import { orderList } from '../../orders/operations';
import type { Product } from '../../products/records/product';
import { torvekMobileShoppingCart as shoppingCart } from '../operations';
import type { StaffOrder } from './staff-order';

/** The newest ones. */
const looksAt = 3;

type Item = readonly [itemNo: string, quantity: number | null];

interface Begun {
  readonly [name: string]: unknown;
  readonly orderCtlNo: string;
  readonly orderTypeCd?: string;
  readonly items?: readonly { readonly itemNo: string; readonly opQtyOrdered: number }[];
}

const listed = (items: readonly Item[]) =>
  items
    .map((item) => item.join())
    .toSorted()
    .join(' ');

/** Otherwise the server has answered: without such a list people go on as if there were none. */
const mayBeThere = (failure: Failure) => isUnanswered(failure) || failure.code === ERROR_NO_CONNECTION;

/**
 * The order that the server has begun with these products, where its answer was lost and nobody knows the number:
 * undefined when there is none, null when that can't be known.
 */
export async function findBegun(
  order: StaffOrder,
  products: readonly Product[],
  given: ServiceOptions = {},
): Promise<Begun | null | undefined> {
  const options = { ...given, showErrorPopup: false, showTimeoutPopup: false };
  const tqLoc = order.tqLoc || (user.currentRollup?.id ?? '');
  const asked = {
    OTW_currLoc: tqLoc,
    omType: 'OCN',
    tabType: 'orders',
    OM_ORDER_SRCH_ORDERS_OR_QUOTES: 'UFM',
  };
  const found = await request(orderList, asked, options);
  if (!found.success) return mayBeThere(found) ? null : undefined;
  const wanted = listed(products.map(({ itemNo, qty }) => [itemNo, qty]));
  const mine = ((found.data.orders ?? []) as { ENTERED_BY?: string; ORDER_CTL_NO: string }[])
    .filter(({ ENTERED_BY }) => ENTERED_BY === user.userId)
    .map(({ ORDER_CTL_NO }) => ORDER_CTL_NO)
    .toSorted((a, b) => Number(b) - Number(a));
  for (const orderCtlNo of mine.slice(0, looksAt)) {
    const read = await shoppingCart.getOrder({ orderInfo: { tqLoc, orderCtlNo } }, options);
    if (!read.success && mayBeThere(read)) return null;
    const begun = read.data as Begun | null;
    const lines = listed((begun?.items ?? []).map(({ itemNo, opQtyOrdered }) => [itemNo, opQtyOrdered]));
    if (begun?.orderTypeCd === 'U' && lines === wanted) return begun;
  }
  return undefined;
}
