import { isOver, today } from '../../../components/dates/today';
import { StoredCard } from '../../../data/common/payment-card';
import { bodyOf, type Members } from '../../../data/record';
import type { Address } from '../../../data/common/address';
import { notice } from '../../../data/request/notice';
import { ERROR_BAD_CSRF } from '../../../data/request/error-codes';
import type { Values } from '../../../data/request/operation';
import type { Failure, Outcome } from '../../../data/request/outcome';
import { sessionLink } from '../../../data/request/session-link';
import { failureMessage } from '../../../data/request/service';
import { showFailure } from '../../../data/request/show-failure';
import { accountProfile } from '../../../data/services/account-profile';
import { user } from '../../../data/session/current';
import { quiet } from '../../../data/session/silent';
import { trackEvent } from '../../../foundation/analytics';
import { formatMoney, readNumber } from '../../../foundation/number';
import { digest } from '../../../foundation/text';
import { currentPlace } from '../../../products/records/current-place';
import { order } from '../../current';
import { checkout, type StepReply } from '../../operations';
import { tellSubmitted } from '../../submitted';
import { countOwnOrders } from '../../../orders/history/own-groups';
import { renewPrices } from '../cart-item';
import type { CustomerCart } from '../customer-cart';
import type { CheckoutOrder } from './checkout-order';
import { findCountry } from './find-country';
import { confirmChanged, itemsInCart, sentAs, tellForgotten, tellPlaced, tellUnanswered } from './second-try';
import { takeUsualAddress } from './usual-address';

/** The session in which the server has heard of the cart; with the next one it may have forgotten it. */
let heardIn: number | null = null;
const isForgotten = () => heardIn !== sessionLink().number;
/** The day on which it has: what is ordered later may cost something else, and can't arrive as early. */
let heardOn: Date | null = null;
const isOfEarlierDay = () => isOver(heardOn);
/** The cart of which this page has told it: another tab may have added to it, and told that. */
let heardItems: string | null = null;
/** The order's `UNHEARD_CARTS`: one of them may also come in place of the next one's, once that is placed or cleared. */
let unheardHere = '';
const mayBeReplaced = ({ UNHEARD_CARTS }: CheckoutOrder, items: string) =>
  UNHEARD_CARTS.split(' ').some((each) => each && each !== digest(items));
/** What this page has heard of the costs: another tab may have chosen another delivery, and told the server that. */
let heardCosts: string | null = null;
const costsOf = ({ TAX, FREIGHT }: CheckoutOrder) => `${TAX} ${FREIGHT}`;
const isCostHeard = (orderData: CheckoutOrder) => heardCosts === null || heardCosts === costsOf(orderData);
/** A cookie can be lost without anybody signing in again: the token is wrong then, too. */
const isLost = ({ code }: Failure) => isForgotten() || code === ERROR_BAD_CSRF;

/** What fails is told once it is known why. Without an answer nothing is ordered yet: people can simply try again. */
const tell = (failed: Failure) =>
  showFailure(failed, { failureMessage, showServerError: true, isRead: true });

/** The steps that are done: what the order costs depends on all of them. */
let savedSteps: readonly StepName[] = [];

/** People have been told why something failed. */
type Ended = Pick<Outcome, 'success'> & Partial<Pick<Outcome, 'code'>>;

/** The branch can place what a customer is still filling in. */
const isPlaced = async (ocn: string) =>
  user.isTqComUser && !!(await countOwnOrders({ ORDER_SEARCH_OCN: ocn, ORDER_SEARCH_TYPE: 'O' }));

/**
 * Tells the server what is in the cart, at what that costs by now, which gives the order its number. Whoever goes on once
 * they know that the one before was placed wants the same again.
 */
async function sendCart(): Promise<Ended> {
  // Nobody orders at what it costs others, or did cost on another day.
  const failed = await renewPrices(order.forCustomers.cartItems);
  if (failed) {
    tell(failed);
    return failed;
  }
  const { orderData } = order.forCustomers;
  const { OCN, UNANSWERED } = orderData;
  const items = itemsInCart();
  const UNHEARD_CARTS = orderData.UNHEARD_CARTS || unheardHere;
  // Before it is sent: the page may be loaded anew while the answer is awaited.
  orderData.UNHEARD_CARTS = `${UNHEARD_CARTS} ${digest(items)}`;
  const outcome = await checkout.synchronizeShoppingCart({ items }, quiet);
  heardIn = outcome.success ? sessionLink().number : null;
  if (outcome.fate !== 'unknown') orderData.UNHEARD_CARTS = UNHEARD_CARTS;
  unheardHere = orderData.UNHEARD_CARTS;
  if (outcome.success) {
    heardOn = today();
    heardItems = items;
    orderData.set({ OCN: outcome.data.ocn, SENT_ITEMS: items, UNANSWERED: '' });
    if (OCN && OCN !== orderData.OCN && !UNANSWERED && (await isPlaced(OCN))) {
      heardIn = null;
      heardItems = '';
      tellPlaced(OCN);
      return { success: false };
    }
  } else tell(outcome);
  return outcome;
}

/** The same where a checkout begins. */
export async function synchronizeCart(): Promise<boolean> {
  savedSteps = [];
  heardCosts = null;
  return (await sendCart()).success;
}

/** What the order costs by now, and when it can arrive. */
function takeReply(orderData: CheckoutOrder, { expDelDts, salesTaxTotal, totalFrt }: StepReply) {
  if (expDelDts)
    orderData.FREIGHT_INFO.set({
      EST_GROUND_DELIVERY: expDelDts.groundDelDate,
      EST_TWO_DAY_DELIVERY: expDelDts.twoDayDelDate,
      EST_NEXT_DAY_DELIVERY: expDelDts.nextDayDelDate,
    });
  orderData.set({ TAX: readNumber(salesTaxTotal), FREIGHT: readNumber(totalFrt) });
}

/** What is saved when a step is done. */
const steps = {
  info: (it: CheckoutOrder) => checkout.updateShippingAndOrderFields(it.fetchInfoData(), quiet),
  shipping: (it: CheckoutOrder) => checkout.updateOrderFields(it.fetchShippingData(), quiet),
  payment: (it: CheckoutOrder) => checkout.updateBillingAndOrderFields(it.fetchPaymentData(), quiet),
} as const;

export type StepName = keyof typeof steps;

export async function saveStep(name: StepName): Promise<Ended> {
  const { orderData } = order.forCustomers;
  // The invoice may go where the goods go, which another step changes.
  await findCountry(orderData.billedAddress);
  const { person } = sessionLink();
  const account = currentPlace();
  const outcome = await steps[name](orderData);
  // Whoever was to sign in again has left, or can't go on for that account: the cart is somebody else's.
  if (sessionLink().person !== person || account !== currentPlace()) return outcome;
  const others = savedSteps.filter((each) => each !== name);
  if ((outcome.success || outcome.errors) && isForgotten()) {
    const heard = await sendCart();
    return heard.success ? saveAgain([...others, name]) : heard;
  }
  if (outcome.success) {
    savedSteps = [...others, name];
    const isOwn = isCostHeard(orderData);
    const isOtherFreight = readNumber(outcome.data.totalFrt) !== orderData.FREIGHT;
    // Another tab may have told the server of another delivery, and have no answer yet: what is chosen here is ordered.
    if (isOwn && isOtherFreight && name !== 'shipping' && others.includes('shipping'))
      return saveStep('shipping');
    takeReply(orderData, outcome.data);
    if (isOwn) heardCosts = costsOf(orderData);
  } else {
    // Guests may have lost their session unnoticed: the server hears of the cart again before the next try.
    if (outcome.errors) heardIn = null;
    tell(outcome);
  }
  return outcome;
}

/** Whoever had to sign in again goes on where they were. */
async function saveAgain(names: readonly StepName[]): Promise<Ended> {
  let outcome!: Ended;
  for (const name of names) {
    outcome = await saveStep(name);
    if (outcome.success) continue;
    // The next try begins with the first of them, too.
    savedSteps = names;
    heardIn = null;
    break;
  }
  return outcome;
}

/**
 * The cart or the day has changed since the checkout began: the person sees what it costs before they order. True where
 * they have `seen` that total.
 */
async function renew(isQuote: boolean, seen?: number): Promise<boolean> {
  const title = 'Cart Changed';
  if (!order.itemCount) {
    void notice.alert({ title, message: 'There are no longer any items in your cart.' });
    return false;
  }
  const what = isOfEarlierDay() ? 'Prices and delivery dates may have' : 'Your cart has';
  if (!(await sendCart()).success) return false;
  order.forCustomers.orderData.UNHEARD_CARTS = unheardHere = '';
  heardCosts = null;
  for (const name of isQuote ? (['info'] as const) : (['info', 'shipping', 'payment'] as const))
    if (!(await saveStep(name)).success) {
      // Nobody has seen yet what it costs, also where another tab tells the server of the same cart.
      heardItems = '';
      return false;
    }
  const { total } = order.cartTotal;
  if (total === seen) return true;
  const message = `${what} changed since you began to check out. The new total is ${formatMoney(total)}.`;
  void notice.alert({ title, message });
  return false;
}

/** Makes an order or a quote of the cart, once. The person is told how it ended. */
export async function placeOrder(isQuote: boolean, more: Values = {}, isRepeated = false): Promise<void> {
  const { orderData, cartItems } = order.forCustomers;
  const account = currentPlace();
  const isSecondTry = orderData.mayBePlaced(isQuote);
  const items = itemsInCart();
  const isHeard = orderData.SENT_ITEMS === items && (heardItems ?? items) === items && isCostHeard(orderData);
  if (!isSecondTry && (isOfEarlierDay() || !isHeard)) return void (await renew(isQuote));
  if (!isSecondTry && mayBeReplaced(orderData, items) && !(await renew(isQuote, order.cartTotal.total)))
    return;
  if (!isSecondTry && isForgotten() && !(await sendCart()).success) return;
  // After a reload no step has done so.
  await findCountry(orderData.billedAddress);
  const body = orderData.fetchOrderData(isQuote);
  const isChanged = orderData.SENT_ITEMS !== itemsInCart() || orderData.SENT_AS !== sentAs(body);
  if (isSecondTry && isChanged && !(await confirmChanged(isQuote))) return;
  // Another tab may be choosing another account, or signing somebody in: the order would be theirs.
  await sessionLink().changing;
  // It may have placed the order, too: the server would take this for the next one there.
  if (account !== currentPlace() || orderData !== order.forCustomers.orderData) return;
  // Before it is sent: the page may be closed while the answer is awaited.
  if (!isSecondTry) orderData.set({ UNANSWERED: body.BUS_ACTION, SENT_AS: sentAs(body) });
  const { person } = sessionLink();
  const { SENT_ITEMS: placed } = orderData;
  const outcome = await checkout.completeOrder({ ...body, ...more }, quiet);
  if (sessionLink().person !== person) return;
  if (outcome.success) return finish(isQuote, orderData, cartItems, placed, outcome.data.ocn);
  if (outcome.fate === 'unknown') return tellUnanswered(isQuote, orderData);
  // A gateway that turns a request away says nothing of the one before.
  const isAnswered = outcome.response?.status === 200;
  if (isAnswered || !isSecondTry) orderData.UNANSWERED = '';
  // Whoever had to sign in again, and can't go on for that account, hasn't ordered for the usual one.
  if (account !== currentPlace()) return;
  // Where it may have been placed, no step was saved: nobody has seen yet what it costs with another delivery.
  if (isSecondTry && isChanged) heardCosts = '';
  if (!isAnswered || isRepeated || !isLost(outcome)) {
    // Whatever the server has lost, it hears again before the next try.
    heardIn = null;
    // A busy server may refuse to try again what it has placed: the next try would begin another one.
    return isSecondTry && isAnswered ? tellForgotten(isQuote, orderData.OCN, outcome) : tell(outcome);
  }
  // Whoever signed in again on another day hasn't seen yet what it costs by now.
  if (!isSecondTry && isOfEarlierDay()) return void (await renew(isQuote));
  const { OCN } = orderData;
  const isKnown = (await sendCart()).success;
  if (isSecondTry) {
    // Nobody has seen yet what it costs with what was added since.
    if (isKnown && placed !== orderData.SENT_ITEMS) heardItems = '';
    return tellForgotten(isQuote, OCN, outcome);
  }
  return isKnown ? placeOrder(isQuote, more, true) : undefined;
}

async function finish(
  isQuote: boolean,
  orderData: CheckoutOrder,
  cartItems: CustomerCart,
  placed: string,
  ocn: string,
) {
  const { PAYMENT_CARD, SAVE_CARD, SAVE_BILLING_ADDRESS } = orderData;
  // The order stands, whatever becomes of these.
  if (!isQuote && SAVE_CARD && !orderData.USE_TORVEK_ACCOUNT && PAYMENT_CARD.NEW_CARD)
    await savePaymentCard(orderData);
  if (!isQuote && SAVE_BILLING_ADDRESS) await saveBillingAddress(orderData);
  trackEvent('Cart/Checkout/Complete', [ocn]);
  // Where another tab has placed it too and was answered first, what is in the cart now was added since.
  if (cartItems === order.forCustomers.cartItems) await takeOut(orderData, placed);
  await tellSubmitted(isQuote, ocn);
}

/** Another tab may have begun to check out more than that, or emptied the cart and begun another one. */
async function takeOut({ SENT_ITEMS }: CheckoutOrder, placed: string) {
  const ordered = SENT_ITEMS && placed;
  const isAllOrdered = ordered === itemsInCart();
  if (!isAllOrdered) order.forCustomers.cartItems.takeOut(JSON.parse(ordered || '[]'));
  if (isAllOrdered || !order.itemCount) await order.closeOrder();
  else order.forCustomers.clearOrder();
}

/** Nobody may take a failure here for one of the order. */
const besideOrder = (subject: string) => ({
  subject,
  failureMessage: `The order has been submitted, but the ${subject} could not be saved.`,
});

// Another tab may have chosen another account since: what is kept belongs to the one that has ordered.

async function savePaymentCard({ PAYMENT_CARD, TQ_LOC, CUSTOMER_NO }: CheckoutOrder) {
  const card = new StoredCard(PAYMENT_CARD.getData(true));
  card.DISPLAY_NAME ||= `${card.NAME_ON_CARD}'s Card`;
  await checkout.addPaymentCard(
    { ...card.fetchServerData(), TQ_LOC, CUSTOMER_NO },
    besideOrder('payment card'),
  );
}

const billing: Members<Address> = [
  { billingCustomerName: 'CONTACT_NAME' },
  { billingStreetAddress1: 'LINE_1', billingStreetAddress2: 'LINE_2', billingStreetAddress3: 'LINE_3' },
  { billingCity: 'CITY', billingState: 'STATE', billingProvince: 'STATE', billingCountry: 'COUNTRY_NAME' },
  { billingCounty: 'COUNTY_NAME', billingGeoCode: 'COUNTY' },
  { billingPostalCode: 'POSTAL_CODE', billingZip: 'POSTAL_CODE', billingZipPlusFour: 'POSTAL_PLUS_FOUR' },
];

async function saveBillingAddress(orderData: CheckoutOrder) {
  const { billedAddress, TQ_LOC: tqLoc, CUSTOMER_NO: customerNo } = orderData;
  const { success } = await accountProfile.updateBillingAddress(
    {
      userID: user.userId,
      tqLoc,
      shippingCustomerNo: customerNo,
      billingCustomerNo: customerNo,
      ...bodyOf(billedAddress, billing),
    },
    besideOrder('billing address'),
  );
  if (success && orderData.isFor(user)) takeUsualAddress('billing', billedAddress);
}
