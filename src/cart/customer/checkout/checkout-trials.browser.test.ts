/*
 * Plays customers who act at random against a small model of the server, and looks for orders that
 * they didn't see or that were made twice. The seed drives both the customer's next action and the
 * fate of the checkout requests. The model keeps its orders in `all` and the one of the present
 * session in `own`. When one is placed, it is compared with what the customer saw, and the notices
 * then tell which orders they know of. The first mismatch ends the run and comes back with the
 * log, which shows how it came about.
 */
import { expect, test } from 'vitest';
import { random } from '../../../../service/company/random.ts';
import { fakeServer, fakeSession, recordedNotices } from '../../../data/request/testing';
import { user } from '../../../data/session/current';
import { Guest, recordOf } from '../../../data/session/user-records';
import { temporary } from '../../../device/temporary';
import { trials } from '../../../foundation/testing/trials';
import { Product } from '../../../products/records/product';
import { order } from '../../current';
import { isReady } from './begin';
import { placeOrder, saveStep } from './place-order';
import { itemsInCart } from './second-try';

/** An order at the server; it has a kind once it is placed. */
interface Held {
  readonly ocn: string;
  /** The account that pays. */
  account: string;
  items: string;
  freight: number;
  kind?: string;
  /** Its customer has read that it was placed, or that they are to look for it. */
  isKnown?: boolean;
}

/**
 * The part after the second underscore is the price that the model takes as freight:
 * 'MF_UPSG_9.98' costs 9.98. A new entry needs the same form.
 */
const ways = ['MF_UPSG_9.98', 'AF_UPS2_19.98', 'AF_UPSN_29.98'];
/** What anything costs guests, and each of the customer's accounts. */
const prices: Readonly<Record<string, number>> = { guest: 4, 100: 2, 200: 3 };
/**
 * Requests with other names, such as those for prices, are answered at once and never break.
 */
const isPart = /Cart$|ShippingAndOrderFields$|UpdateOrderFields$|BillingAndOrderFields$|CompleteOrder$/;
/**
 * The company name holds the account number, so that `place` can compare the form that was filled
 * in with the account that pays.
 */
const buyerFor = (customerNum: string) =>
  recordOf({
    type: 'TQCOM',
    userID: 'IDA',
    branchNum: 'TX13',
    customerNum,
    customerFullInfo: { contactName: 'Ida', companyName: `Mill ${customerNum}` },
  });

/** Forty steps of a customer who orders over a broken line; answers the first one that harmed them. */
async function findHarm(seed: number) {
  // Choices are drawn in the order of the calls, so one more draw changes what the rest of a known
  // seed does.
  const dice = random(seed);
  const log: string[] = [];
  const session = fakeSession();
  const { shown } = recordedNotices({ confirm: true });
  const all: Held[] = [];
  let own: Held | null = null;
  /** What the customer saw when they ordered; null where they try again. */
  let seen: number | null = null;
  let harm = '';

  const payer = () => user.customerNo ?? 'guest';
  const price = () => prices[payer()]!;
  // The sum starts with the freight: two pieces for account 100 with a freight of 9.98 cost 2 * 2
  // + 9.98 = 13.98.
  const costOf = ({ items, account, freight }: Held) =>
    JSON.parse(items).reduce(
      (sum: number, { qty }: { qty: number }) => sum + qty * prices[account]!,
      freight,
    );
  function place(held: Held, kind: string, company: string) {
    // An order of which the customer has read doesn't count, since they order the next one
    // knowingly.
    const others = all.filter((each) => each.kind === kind && !each.isKnown);
    if (others.length) harm ||= `${held.ocn} was placed beside ${others[0]!.ocn}`;
    held.kind = kind;
    const isForSeen = held.account === payer() && company === `Mill ${held.account}`;
    if (!isForSeen) harm ||= `${held.ocn} is for ${held.account} and ${company}`;
    if (seen === null) return;
    if (held.items !== itemsInCart()) harm ||= `${held.ocn} has other items`;
    // Of a quote they read later what it costs.
    const isAsSeen = kind === 'quoteOrder' || Math.abs(costOf(held) - seen) < 0.01;
    if (!isAsSeen) harm ||= `${held.ocn} costs ${costOf(held)} and not ${seen}`;
  }
  function answer(name: string, { items, FREIGHT, BUS_ACTION, COMPANY_NAME }: Record<string, string>) {
    if (items) {
      const account = payer();
      // The number is worked out before the push, so the first order gets 900001. A placed order
      // is left alone, and a new cart begins another one.
      if (!own || own.kind)
        all.push((own = { ocn: String(900_001 + all.length), account, items, freight: 0 }));
      Object.assign(own, { account, items });
      return { success: true, ocn: own.ocn };
    }
    const isPlacing = name.endsWith('CompleteOrder');
    // CompleteOrder for an order that is placed already gets its number once more and places
    // nothing.
    if (!own || (own.kind && !isPlacing))
      return { success: false, errors: { reason: 'Please begin again.' } };
    if (FREIGHT && !own.kind) own.freight = Number(FREIGHT.split('_')[2]);
    if (isPlacing && !own.kind) place(own, BUS_ACTION!, COMPANY_NAME!);
    return { success: true, ocn: own.ocn, totalFrt: `$${own.freight}`, salesTaxTotal: '$0.00' };
  }
  fakeServer(({ name, fields }) => {
    const product = { itemNo: fields.itemNo, unitPrice: price() };
    if (!isPart.test(name)) return { success: true, list: [], itemList: [product] };
    const isBroken = dice.chance(/CompleteOrder$|Cart$/.test(name) ? 0.5 : 0.05);
    const fate = isBroken
      ? dice.pick(['lost', 'lost', 'lost', 'unsent', 'refused', 'refused', 'busy', 'forgotten'])
      : 'answered';
    log.push(`${name.split('.')[1]} is ${fate}`);
    if (fate === 'unsent') return new Error('no connection');
    if (fate === 'refused') return { success: false, errors: { reason: 'Please try later.' } };
    if (fate === 'busy') return new Response('Busy', { status: 429 });
    // They had to sign in again.
    if (fate === 'forgotten') [own, session.number] = [null, session.number + 1];
    // The model acts before the answer is lost. That sets 'lost' apart from 'unsent', 'refused'
    // and 'busy', which leave its orders as they were.
    const reply = answer(name, fields as Record<string, string>);
    return fate === 'lost' ? new Error('no answer') : reply;
  });

  user.setUserData(dice.chance(0.5) ? new Guest() : buyerFor('100'));
  await order.loaded;
  await order.closeOrder();
  let [isQuote, isAtReview] = [false, false];

  async function read() {
    await Promise.resolve();
    for (const text of shown.splice(0)) {
      log.push(text);
      const named = all.filter(({ ocn, kind }) => kind && text.includes(ocn));
      const isDone = text.includes('has been submitted');
      if (isDone && named[0]?.kind !== (isQuote ? 'quoteOrder' : 'orderOrder')) harm ||= 'It was not placed';
      if (!isDone && !text.includes('Look for')) continue;
      // Must be known before the next line marks all of them as read.
      const isFound = named.some(({ isKnown }) => !isKnown);
      for (const each of named) each.isKnown = true;
      if (isDone || isFound) isAtReview = false;
      // Whoever finds what they were told to look for orders it no more.
      if (!isDone && isFound) await order.closeOrder();
    }
  }

  async function checkOut() {
    isQuote = dice.chance(0.4);
    log.push(`begins ${isQuote ? 'a quote' : 'an order'}`);
    isAtReview = await isReady(isQuote);
    const { orderData } = order.forCustomers;
    if (!user.isLoggedIn) orderData.COMPANY_NAME = 'Mill guest';
    if (!orderData.FREIGHT_INFO.FREIGHT_CODE) orderData.FREIGHT_INFO.DEFAULT_CODE = ways[0]!;
    for (const step of isQuote ? (['info'] as const) : (['info', 'shipping', 'payment'] as const))
      if (isAtReview && !orderData.mayBePlaced(isQuote)) isAtReview = (await saveStep(step)).success;
  }

  for (let step = 0; step < 40 && !harm; step++) {
    const { orderData } = order.forCustomers;
    const chance = dice.next();
    if (!order.itemCount || chance < 0.05) {
      log.push('adds something');
      const itemNo = dice.pick(['1', '2', '3']);
      await order.addToCart(Product.read({ itemNo, unitPrice: price() }), { silent: true });
    } else if (chance < 0.1) {
      const account = dice.pick(['100', '200']);
      log.push(`goes on for account ${account}`);
      // The checkout closes.
      isAtReview &&= account === payer();
      if (user.isLoggedIn) user.renewUserData(buyerFor(account));
      else {
        // A sign-in begins another session, in which the server has no order yet.
        [own, session.number] = [null, session.number + 1];
        user.setUserData(buyerFor(account));
      }
    } else if (!isAtReview || chance < 0.25) await checkOut();
    else if (chance < 0.5 && !isQuote) {
      orderData.FREIGHT_INFO.DEFAULT_CODE = dice.pick(ways);
      log.push(`chooses ${orderData.FREIGHT_INFO.DEFAULT_CODE}`);
      if (!orderData.mayBePlaced(false)) isAtReview = (await saveStep('shipping')).success;
    } else {
      // Read before the order is placed, as the cart may be empty or have other prices afterwards.
      const { total } = order.cartTotal;
      seen = orderData.mayBePlaced(isQuote) ? null : total;
      log.push(`places it at ${total}`);
      await placeOrder(isQuote);
    }
    await read();
  }
  return harm ? { harm, log } : null;
}

test.each(trials())(
  'a customer orders once what they see, at what they see, whichever answers are lost: %d',
  async (seed) => {
    localStorage.clear();
    temporary(() => localStorage.clear());
    expect(await findHarm(seed)).toBeNull();
  },
);
