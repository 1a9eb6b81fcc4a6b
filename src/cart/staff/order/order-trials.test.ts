/*
 * Plays two people at one order, SALES through a StaffEngine and a colleague who asks the world
 * directly, and checks that neither loses what was said. The engine's requests pass through a fake
 * server that can drop, refuse or swallow a change, while the colleague's are untouched by it.
 * Each step copies what the server holds, writes the expected outcome into the copy, acts, and
 * compares the two. Now and then the page also catches up and must then show the same as the
 * server. The first mismatch ends a trial with its log. The world and both visitors are shared by
 * all trials, but each trial opens its own order.
 */
import { isDeepStrictEqual } from 'node:util';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { random } from '../../../../service/company/random.ts';
import { visitor } from '../../../../service/testing.ts';
import { World } from '../../../../service/world.ts';
import type { Done } from '../../../components/order';
import { linkSession } from '../../../data/request/session-link';
import { fakeServer, recordedNotices } from '../../../data/request/testing';
import { signIn } from '../../../data/session/current';
import { withWebStorage } from '../../../data/testing/web-storage';
import { sumOf } from '../../../foundation/number';
import { trials } from '../../../foundation/testing/trials';
import { Products } from '../../../products/records/products';
import { SourceLocations } from '../line/records/source-location';
import { ask, linkSources } from '../line/sourcing';
import type { OrderLine } from './order-line';
import type { OrderHost } from './server-order';
import { StaffEngine } from './staff-engine';

/**
 * Only requests with one of these in their name meet the chosen fate; anything else is answered,
 * so loading and following go on during a failure.
 */
const writes =
  /AddItems|UpdateItems|RemoveItem|UpdateMultipleItemFields|UpdateHeaderField|UpdateItemSourcing|UpdateMiniHeaderInfo/;

/** What people say of an order; the rest follows from it. */
interface Said {
  custPoNo: string;
  shipToCustNo: string;
  carrierAccount: string;
  lines: Record<
    string,
    {
      itemNo: string;
      opQtyOrdered: number;
      custComment: string;
      unitSellPrice: number;
      /** How many come from where. */
      sources: Record<string, number>;
    }
  >;
}

/**
 * A row with quantity 0 is left out, so that asking for none equals having no source: 3 from A and
 * 0 from B give { A: 3 }.
 */
const sourcesOf = (rows: readonly any[]) =>
  Object.fromEntries(
    rows.flatMap(({ requestTo, transferQty }) => (transferQty ? [[requestTo, transferQty]] : [])),
  );

/**
 * Takes both the server's reply, where itemSourcing is a plain list, and the page's records, where
 * it is a store with allRows. Missing comments and accounts become empty strings, or the two sides
 * would differ without anybody having said anything.
 */
const saidOf = ({ custPoNo, shipToCustNo, carrierAccount = '' }: any, lines: readonly any[]): Said => ({
  custPoNo,
  shipToCustNo,
  carrierAccount,
  lines: Object.fromEntries(
    lines.map(({ orderLineNo, itemNo, opQtyOrdered, custComment, unitSellPrice, itemSourcing }) => [
      orderLineNo,
      {
        itemNo,
        opQtyOrdered,
        custComment: custComment ?? '',
        unitSellPrice,
        sources: sourcesOf(itemSourcing.allRows ?? itemSourcing),
      },
    ]),
  ),
});

const world = new World();
const [page, colleague] = [visitor(world), visitor(world)];
/** What becomes of the next change, and how many requests still wait for their answer. */
const server = { fate: 'answered', open: 0 };

beforeAll(async () => {
  // This navigator has no locks, so the page takes none and finds no names of other tabs.
  const browser = { location: { hash: '' }, navigator: { userAgent: '' }, innerWidth: 400, innerHeight: 800 };
  for (const [name, value] of Object.entries(browser)) vi.stubGlobal(name, value);
  await colleague.signIn('COUNTER');
});
// Gives back the real date, which the steps of a trial move forward.
afterEach(() => void vi.useRealTimers());
afterAll(() => void vi.unstubAllGlobals());

/** An order that SALES has open on their page, and a colleague on another. */
async function openOrder() {
  fakeServer(async ({ name, fields }) => {
    // An unsent or refused change never reaches the world. A lost one does and alters the order
    // there, though the page hears only of an error.
    const fate = writes.test(name) ? server.fate : 'answered';
    if (fate === 'unsent') return new Error('no connection');
    if (fate === 'refused') return { success: false, errors: { reason_code: 5, reason: 'Told to fail.' } };
    server.open++;
    // Counted down even if the request fails, since the next step waits until none is open.
    const reply = await page.ask(name, fields).finally(() => server.open--);
    return fate === 'lost' ? new Error('no answer') : reply;
  });
  withWebStorage();
  linkSession(signIn);
  const { shown } = recordedNotices({ confirm: true });
  await signIn.login('SALES', 'Torvek26');

  const host = { locAfterOrder: null } as OrderHost;
  const engine = new StaffEngine(host);
  // The engine needs its host first, and the host's order and cart come from the engine, so the
  // host is filled in afterwards.
  const beginAnew = () =>
    void Object.assign(host, { orderData: engine.buildOrderData(), cartItems: engine.buildCart() });
  beginAnew();
  Object.assign(host, { beginAnew, close: beginAnew });
  const found = new Products({ params: { searchTerm: '6205 2rs' } });
  await found.load();
  // Only the last three are put on the order, so a later step can add either a product that is
  // already there or a new one.
  const goods = found.rows.slice(0, 4);
  await engine.setOrderCustomer('TX13', '10000100');
  await engine.addToCart(goods.slice(1));
  // Read only once, so it has to stay after the calls that set the customer and add the goods.
  const orderInfo = { tqLoc: 'TX13', orderCtlNo: host.orderData.orderCtlNo };
  const asColleague = (name: string, given: object = {}) =>
    colleague.ask(`TorvekMobileShoppingCart.${name}`, { orderInfo, customerInfo: {}, ...given });
  return {
    host,
    engine,
    goods,
    shown,
    asColleague,
    // Asked as the colleague, past the fake server, so it tells the truth whatever fate is set.
    held: async () => {
      const held = await asColleague('Order');
      return saidOf(held, held.items);
    },
    seen: () => saidOf(host.orderData, host.cartItems.allRows),
  };
}

const nothing: Done = { success: true };

/** What is left of them when fewer are ordered. */
function upTo(quantity: number, sources: Record<string, number>) {
  // The places are served in turn until nothing is left: 5 of { A: 3, B: 4 } keeps { A: 3, B: 2 },
  // and 2 of them keeps { A: 2 }.
  let left = quantity;
  const kept = Object.entries(sources).map(([place, count]) => {
    const taken = Math.min(left, count);
    left -= taken;
    return [place, taken] as const;
  });
  return Object.fromEntries(kept.filter(([, count]) => count));
}

/** Forty changes, each soon after what a colleague may have done; answers the first that ended otherwise than it said. */
async function findDifference(seed: number) {
  const dice = random(seed);
  const { host, engine, goods, asColleague, held, seen, shown } = await openOrder();
  const log = [`trial ${seed}`];
  // Empties the recorded notices into the log, so each stands beside the step after which it was
  // noted.
  const note = (...what: unknown[]) => void log.push([...what, ...shown.splice(0)].join(' '));
  let step = 0;
  const anything = () =>
    dice.pick([
      { opQtyOrdered: dice.int(1, 60) },
      { custComment: `C${step}` },
      { unitSellPrice: dice.int(10, 90) },
    ]);

  async function colleagueChanges() {
    const orderLineNo = dice.pick(Object.keys((await held()).lines));
    if (dice.chance(0.3)) {
      const item = { orderLineNo, ...anything() };
      note('colleague changes', JSON.stringify(item));
      await asColleague('UpdateItems', { itemInfo: [item] });
    } else if (dice.chance(0.1) && host.cartItems.count > 2) {
      note('colleague removes', orderLineNo);
      await asColleague('RemoveItem', { itemInfo: { orderLineNo } });
    }
  }

  /** What SALES can do; each notes in `wanted` what is to come of it. */
  const steps: ((wanted: Said, line: OrderLine) => Promise<Done>)[] = [
    async ({ lines }, line) => {
      const changed = anything();
      // Compared with what the page shows, which may be behind the server.
      const [is] = Object.values(saidOf({}, [line]).lines);
      // Nobody types what they read there.
      if (isDeepStrictEqual(is, { ...is, ...changed })) return nothing;
      note('changes', line.orderLineNo, JSON.stringify(changed));
      const wanted = lines[line.orderLineNo];
      // A colleague may have removed the line while the page still shows it; then nothing is
      // expected to come of the change.
      if (wanted) {
        Object.assign(wanted, changed);
        wanted.sources = upTo(wanted.opQtyOrdered, wanted.sources);
      }
      line.set(changed);
      return engine.updateCartItem(line);
    },
    ({ lines }) => {
      const product = dice.pick(goods);
      const { itemNo } = product;
      product.qty = dice.int(1, 5);
      note('adds', product.qty, itemNo);
      // A product that is on the order already raises the quantity of its line; otherwise it waits
      // under "new" until the server has given it a number.
      const present = Object.values(lines).find((line) => line.itemNo === itemNo);
      if (present) present.opQtyOrdered += product.qty;
      else lines.new = { itemNo, opQtyOrdered: product.qty, custComment: '', unitSellPrice: 0, sources: {} };
      return engine.addToCart([product]);
    },
    async ({ lines }, line) => {
      if (host.cartItems.count < 3) return nothing;
      note('removes', line.orderLineNo);
      delete lines[line.orderLineNo];
      return engine.removeFromCart(line);
    },
    async (_, line) => {
      const unitSellPrice = dice.int(10, 90);
      note('tries', line.orderLineNo, unitSellPrice);
      await engine.updateMultipleItemFields(line, () => ({ unitSellPrice }));
      // Only the trial itself may fail. Ending it has to get through, and since `wanted` is
      // untouched and success is answered, no tried price may remain.
      server.fate = 'answered';
      await engine.endTrials();
      return nothing;
    },
    async ({ lines }, line) => {
      const { mfrCtlNo, groupSerial, itemNo, orderLineNo } = line;
      const of = { mfrCtlNo, groupSerial, itemNo, orderLineNo, prodGroupNo: '01' };
      const places = new SourceLocations({
        params: {
          ...of,
          tqLoc: 'TX13',
          customerNo: host.orderData.shipToCustNo,
          orderCtlNo: host.orderData.orderCtlNo,
        },
      });
      await places.load();
      const given = lines[orderLineNo]?.sources ?? {};
      const free = places.rows.filter((each) => each.transferAllowedFlag && each.maxRequestQty);
      if (!free.length) return nothing;
      const place = dice.pick(free.slice(0, 6));
      const { [place.location]: before = 0, ...others } = given;
      const left = (lines[orderLineNo]?.opQtyOrdered ?? 0) - sumOf(Object.values(others));
      // With 10 ordered, 4 of them from other places and 8 to be had here, this is 0 to 6. It is 0
      // where the others already cover the line.
      const transferQty = dice.int(0, Math.max(0, Math.min(place.maxRequestQty, left)));
      if (transferQty === before) return nothing;
      note('asks', place.location, 'for', transferQty, 'of', orderLineNo, JSON.stringify(given));
      // This is the object inside `wanted`, so writing to it sets the expectation. A place with 0
      // is deleted, as sourcesOf leaves it out too.
      given[place.location] = transferQty;
      if (!transferQty) delete given[place.location];
      place.transferQty = transferQty;
      // Does nothing until `prepare` has run, so a failure before that has nothing to undo.
      let takeBack = () => {};
      const prepare = async () => {
        takeBack = ask(line, place, linkSources(places.rows, line.itemSourcing.allRows).get(place));
        return true;
      };
      const outcome = await engine.updateItemSourcing(line, { prepare });
      if (!outcome.success) takeBack();
      return outcome;
    },
    async ({ lines }, line) => {
      if (!dice.chance(0.3)) return nothing;
      note('clears', line.orderLineNo);
      if (lines[line.orderLineNo]) lines[line.orderLineNo]!.sources = {};
      return engine.clearSourcing(line);
    },
    (wanted) => {
      wanted.carrierAccount = host.orderData.carrierAccount = `A ${step}`;
      note('says', wanted.carrierAccount);
      return engine.updateOrderHeader();
    },
    (wanted) => {
      // The first two share the digits 100001, so moving between them keeps the account; 100005
      // and 100024 are other companies and clear it.
      const customerNo = dice.pick(['10000100', '10000101', '10000500', '10002400']);
      note('gives it to', customerNo);
      // A company has one account, whichever of its addresses the goods go to.
      if (wanted.shipToCustNo.slice(0, 6) !== customerNo.slice(0, 6)) wanted.carrierAccount = '';
      wanted.shipToCustNo = customerNo;
      return engine.setOrderCustomer('TX13', customerNo);
    },
    (wanted) => {
      wanted.custPoNo = host.orderData.custPoNo = `PO ${step}`;
      note('says', wanted.custPoNo);
      return engine.updateOrderHeader();
    },
  ];

  for (step = 1; step <= 40; step++) {
    // A request can outlast the step that sent it, and its late effect would be blamed on the next
    // one.
    while (server.open) await new Promise(setImmediate);
    // The last answer is taken before the clock goes on.
    await new Promise((later) => setTimeout(later, 5));
    // Without fake timers this moves only the date; the waits above still run in real time.
    vi.setSystemTime(Date.now() + dice.int(10, 60) * 1000);
    await colleagueChanges();

    // Taken after the colleague's change, which thereby belongs to what is expected.
    const before = await held();
    const wanted = structuredClone(before);
    server.fate = dice.chance(0.2) ? dice.pick(['unsent', 'refused', 'lost']) : 'answered';
    note(server.fate);
    const { success, fate } = await dice.pick(steps)(wanted, dice.pick(host.cartItems.allRows));
    // As whoever leaves the header's page does.
    host.orderData.takeBackHeader();
    server.fate = 'answered';
    note(success ? 'done' : `not done: ${fate}`);

    const now = await held();
    // What is new has the number and the price that the server gave it.
    const added = Object.keys(now.lines).find((lineNo) => !before.lines[lineNo]);
    // Product, quantity and comment must still be as said. If nothing was added, "new" stays and
    // the comparison with `wanted` fails.
    if (added && wanted.lines.new) {
      const { unitSellPrice, sources } = now.lines[added]!;
      wanted.lines[added] = { ...wanted.lines.new, unitSellPrice, sources };
      delete wanted.lines.new;
    }
    // Another customer pays other prices.
    if (now.shipToCustNo !== before.shipToCustNo)
      for (const [lineNo, { unitSellPrice }] of Object.entries(now.lines))
        if (wanted.lines[lineNo]) wanted.lines[lineNo].unitSellPrice = unitSellPrice;
    // A success must have done exactly what was said. A failure may have done all of it, as when
    // the answer was lost, or nothing, but never a part.
    const isAsSaid = isDeepStrictEqual(now, wanted) || (!success && isDeepStrictEqual(now, before));
    if (!isAsSaid) return { log, now, wanted };

    // In the other six of ten steps the page isn't told to catch up, so later changes may start
    // from old data.
    if (!dice.chance(0.4)) continue;
    vi.setSystemTime(Date.now() + 60_000);
    await engine.followOthers();
    if (!isDeepStrictEqual(seen(), now)) return { log, now, seen: seen() };
  }
  return null;
}

test.each(trials())(
  'an order holds what two people have changed in it, whichever answers are lost: %d',
  async (seed) => {
    // On a mismatch the assertion prints the log with both states, and the seed stands in the
    // test's name.
    expect(await findDifference(seed)).toBeNull();
  },
);
