import { today } from '../../../components/dates/today';
import type { Failure } from '../../../data/request/outcome';
import { notice } from '../../../data/request/notice';
import { user } from '../../../data/session/current';
import { digest } from '../../../foundation/text';
import { order } from '../../current';
import type { CheckoutOrder } from './checkout-order';

// Of an order without an answer nobody knows whether it has been placed. Here is what people read of it.

const kindOf = (isQuote: boolean) => (isQuote ? 'quote' : 'order');

export const itemsInCart = () =>
  JSON.stringify(order.forCustomers.cartItems.allRows.map((line) => line.fetchServerData()));

const leftOut = new Set(['CARD_NUMBER', 'CVV', 'REQUESTED_DELIVERY_DATE']);

/** All but the card's secrets, and the day, which follows from how the goods go. */
export const sentAs = (body: object) =>
  digest(JSON.stringify(Object.entries(body).filter(([name]) => !leftOut.has(name))));

/** Whether the same person still wants any of what was sent: another cart makes another order. */
export function isTriedAgain(isQuote: boolean): boolean {
  const { orderData } = order.forCustomers;
  if (!orderData.mayBePlaced(isQuote) || !orderData.isFor(user)) return false;
  const sent: { item_no: string; mfr_part_no: string }[] = JSON.parse(orderData.SENT_ITEMS || '[]');
  return order.forCustomers.cartItems.allRows.some((line) =>
    sent.some((each) => each.item_no === line.itemNo && each.mfr_part_no === line.manufacturerPartNo),
  );
}

/** The order of which this page has said so, and the day: whoever orders the same on another one may mean the next. */
let told = '';
const telling = ({ OCN }: CheckoutOrder) => `${OCN} ${+today()}`;

export function tellUnanswered(isQuote: boolean, orderData: CheckoutOrder) {
  const { OCN } = orderData;
  told = telling(orderData);
  const kind = kindOf(isQuote);
  const message =
    `The server didn’t answer. Your ${kind} may have been placed.\nOCN\n${OCN}\n` +
    `You can try again: that makes no second ${kind}. To place another one, clear the cart first.`;
  void notice.alert({ title: 'No Answer', message });
}

/** Whoever loaded the page anew while they waited for the answer has read nothing of it. */
export function tellStillUnanswered(isQuote: boolean, orderData: CheckoutOrder) {
  if (telling(orderData) !== told) tellUnanswered(isQuote, orderData);
}

/** Only the person can find out what became of it. */
export function tellForgotten(isQuote: boolean, ocn: string, failed?: Failure) {
  // Two carts that were joined can leave one each.
  const warning = ocn.includes(',')
    ? 'These orders or quotes may have been placed before. Look for them before you place another.'
    : `Your ${kindOf(isQuote)} may have been placed before. Look for it before you place another.`;
  const message = [failed?.errors?.reason, warning, 'OCN', ocn].filter(Boolean).join('\n');
  void notice.alert({ title: failed ? 'Error' : 'No Answer', message });
}

export function tellPlaced(ocn: string) {
  const message = `Your order has been placed meanwhile.\nOCN\n${ocn}\nIf you go on, what is in your cart becomes another one.`;
  void notice.alert({ title: 'Order Placed', message });
}

/** What was changed since it was first sent may come too late. */
export const confirmChanged = (isQuote: boolean) =>
  notice.confirm({
    title: isQuote ? 'Quote Changed' : 'Order Changed',
    message:
      `Your ${kindOf(isQuote)} may have been placed already, as you first sent it. Trying again doesn’t change ` +
      `its items, and may not change where it goes or how it is paid. It may cost more or less than you see here. ` +
      `To place another ${kindOf(isQuote)}, clear the cart first.\n\nTry again?`,
  });
