import { sendNew } from '../../../components/send-new';
import type { Outcome } from '../../../data/request/outcome';
import { request } from '../../../data/request/request';
import type { NewOptions, ServiceOptions } from '../../../data/request/service';
import { user } from '../../../data/session/current';
import { allPages } from '../../../data/store/paged';
import { orderList } from '../../../orders/operations';
import type { Product } from '../../../products/records/product';
import { keptOrder, numberIn } from '../../kept-order';
import { order as orderService, torvekMobileShoppingCart as shoppingCart } from '../../operations';
import type { StaffOrder } from './staff-order';

// Whatever was sent without an answer may have arrived: the order at the server says so.

/** So soon after a failure people are told only of that. */
export const quickly = { timeout: 10_000, showTimeoutPopup: false, showErrorPopup: false };

export const unheard = {
  title: 'No Answer',
  message:
    'The server has not answered. The product may have arrived all the same: please look at your orders before you add it again.',
};
export const arrived = {
  title: 'Already Added',
  message: 'What you added before has arrived after all. Please look at the order before you add more.',
};

const emptyHeader = { custPoNo: '', custReleaseNo: '', carrierAccount: '' };
const emptyLine = { custComment: '', custStockNo: '', custPoLineNo: '' };

/** The order as a whole, also where the server leaves out what a colleague has emptied. */
export async function read(
  { tqLoc, orderCtlNo }: Pick<StaffOrder, 'tqLoc' | 'orderCtlNo'>,
  options?: ServiceOptions,
) {
  const outcome = await shoppingCart.getOrder({ orderInfo: { tqLoc, orderCtlNo } }, options);
  if (!outcome.success || !outcome.data) return outcome;
  const { items, ...header } = outcome.data;
  const lines = (items as readonly object[] | undefined)?.map((item) => ({ ...emptyLine, ...item }));
  return { ...outcome, data: { ...emptyHeader, ...header, items: lines } };
}

/** Makes an order or a quote of it. Where no answer comes, the order itself says whether it has become that. */
export function submitted(order: StaffOrder, isQuote: boolean): Promise<Outcome> {
  const { tqLoc, orderCtlNo } = order;
  const type = isQuote ? 'Q' : 'O';
  const send = (options: NewOptions) =>
    isQuote
      ? shoppingCart.saveAsQuote({ ...order.fetchQuoteSaveData(), orderCtlNo, tqLoc }, options)
      : shoppingCart.saveAsOrder({ ...order.fetchOrderSaveData(), orderCtlNo, tqLoc }, options);
  return sendNew(isQuote ? 'quote' : 'order', order, send, async (options) => {
    // A quote that is saved once more stays the same one, but nothing says whether its mail has left.
    if (order.orderTypeCd === type) return order.emailToCustomer || order.faxToCustomer ? null : undefined;
    const { success, data } = await read(order, options);
    if (!success) return null;
    return data.orderTypeCd === type ? data : undefined;
  });
}

/** The newest ones. */
const looksAt = 3;

type Item = readonly [itemNo: string, quantity: number | null];

interface Begun {
  readonly [name: string]: unknown;
  readonly orderCtlNo: string;
  readonly orderTypeCd?: string;
  readonly shipToCustNo?: string;
  readonly items?: readonly { readonly itemNo: string; readonly opQtyOrdered: number }[];
}

const listed = (items: readonly Item[]) =>
  items
    .map((item) => item.join())
    .toSorted()
    .join(' ');

/**
 * The order that the server has begun with these products, where its answer was lost and nobody knows the number:
 * undefined when there is none, null when that can't be known.
 */
export async function findBegun(
  order: StaffOrder,
  products: readonly Pick<Product, 'itemNo' | 'qty'>[],
  given: ServiceOptions = {},
): Promise<Begun | null | undefined> {
  // An empty answer doesn't say that there is none.
  const options = { ...given, isRead: false, showErrorPopup: false, showTimeoutPopup: false };
  const tqLoc = order.tqLoc || (user.currentRollup?.id ?? '');
  const asked = {
    ...allPages,
    OTW_currLoc: tqLoc,
    // The customer may be of another branch than the one for which the person acts.
    EMULATION_LOC: tqLoc,
    omType: 'OCN',
    tabType: 'orders',
    OM_ORDER_SRCH_ORDERS_OR_QUOTES: 'UFM',
  };
  const list = await request(orderList, asked, options);
  // Whoever is refused such a list goes on as if there were none.
  if (!list.success) return list.fate === 'refused' ? undefined : null;
  const wanted = listed(products.map(({ itemNo, qty }) => [itemNo, qty]));
  const { customerNo } = order.fetchCustomerInfoData() as { customerNo: string };
  // Another customer may be served with the same in another tab.
  const known = keptOrder.begun(user.userId ?? '');
  const mine = ((list.data.orders ?? []) as { ENTERED_BY?: string; ORDER_CTL_NO: string }[])
    .filter(({ ENTERED_BY }) => ENTERED_BY === user.userId)
    .map(({ ORDER_CTL_NO }) => String(ORDER_CTL_NO))
    .filter((orderCtlNo) => !known.some((each) => numberIn(each) === orderCtlNo))
    .toSorted((a, b) => Number(b) - Number(a));
  for (const orderCtlNo of mine.slice(0, looksAt)) {
    const found = await read({ tqLoc, orderCtlNo }, options);
    if (!found.success && found.fate !== 'refused') return null;
    const begun = found.data as Begun | null;
    const lines = listed((begun?.items ?? []).map(({ itemNo, opQtyOrdered }) => [itemNo, opQtyOrdered]));
    const isTheirs = begun?.orderTypeCd === 'U' && String(begun.shipToCustNo) === customerNo;
    if (isTheirs && lines === wanted) return begun;
  }
  return undefined;
}

/** Begins an order that has only a customer so far, which no list of the server shows. */
export function begun(order: StaffOrder): Promise<Outcome> {
  const asked = { customerInfo: order.fetchCustomerInfoData() };
  return sendNew('new order', order, (options) => orderService.createEmptyOrder(asked, options));
}
