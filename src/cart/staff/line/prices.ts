import { user } from '../../../data/session/current';
import { exact, formatNumber } from '../../../foundation/number';
import { isEmpty, pruneNil } from '../../../foundation/values';
import type { OrderLine } from '../order/order-line';

/** Of one piece: its price, its cost, and the part of the price in percent that is left. */
export interface Amounts {
  readonly price: number;
  readonly cost: number;
  readonly profit: number;
}

/** What somebody has typed and nobody has sent; null where nothing was. */
export type Typed = { readonly [Name in keyof Amounts]: number | null };

/** What an update sets in the line. */
export type Changes = Partial<
  Pick<OrderLine, 'unitSellPrice' | 'unitCost' | 'grossProfitPct' | 'reprice' | 'updatePOCost'>
>;

/** Costs by an agreement with the supplier. */
const agreementCosts = new Set(['M5', 'M6', 'R5', 'R6', 'P5', 'P6', 'O5', 'O6']);
const fixedCosts = new Set(
  ['RB', 'FC'].concat(['M', 'R', 'P', 'O'].flatMap((source) => [`${source}2`, `${source}4`, `${source}6`])),
);

/** Not everybody may know what the goods cost by an agreement. */
export const hidesPricingCost = ({ costSource }: OrderLine) =>
  agreementCosts.has(costSource) && !user.hasAccess('OP_VIEW_SPA_COST');

export const shownAmounts = (line: OrderLine): Amounts => ({
  price: line.currencyUnitSellPrice,
  cost: hidesPricingCost(line) ? line.unitCost : line.customerCost,
  profit: line.grossProfitPct,
});

/** What can't be changed. */
export function locksOf(line: OrderLine): { readonly [Name in keyof Amounts]: boolean } {
  const { itemStatus } = line;
  const isScheduled = !line.isEditable && (itemStatus !== 'PL' || !user.hasAccess('OP_ORDER_SCHED_UPD'));
  const isLocked =
    isScheduled || line.useFunctionalCurrency || line.deleteFlag === 'I' || itemStatus === 'PS';
  const profit = isLocked || (line.priceLocked && !line.compAssocFlag);
  return {
    price: profit || line.isIncidentalPricing,
    cost:
      isLocked ||
      fixedCosts.has(line.costSource) ||
      !isEmpty(line.freightAdded) ||
      !isEmpty(line.itemComponents),
    profit,
  };
}

const toCents = (amount: number, decimals = 2) => Number(formatNumber(exact(amount), { decimals }));
/** Of washers for two cents, whole ones may be less than they cost: nobody sees that before it is saved. */
const toPartsOfCents = (amount: number) => toCents(amount, amount < 1 ? 3 : 2);

/** `exchange` is the order's rate; both ways multiply by it. Null where all of the price is left: any has that margin. */
const priceFor = (cost: number, profit: number, exchange: number, rounded = toCents) =>
  profit < 100 ? rounded((cost * exchange) / (1 - profit / 100)) : null;

function profitFor(price: number, cost: number, exchange: number) {
  const worth = price * exchange;
  return worth ? toCents(((worth - cost) / worth) * 100) : 0;
}

/** Who types a margin asks for its price, also where the price itself can't be typed. */
function priceOf({ price, profit }: Typed, cost: number, exchange: number, rounded = toCents) {
  return price !== null || profit === null ? price : priceFor(cost, profit, exchange, rounded);
}

const withoutNull = (changes: Readonly<Record<string, number | null>>) => pruneNil(changes) as Changes;

/**
 * What the calculator makes of the typed amounts: a price of the margin, or a margin of the price. With a typed cost
 * the price stays; without one, the cost is again that of the agreement. It changes nothing that is locked.
 */
export function calculated(line: OrderLine, typed: Typed, exchange: number): Changes {
  if (typed.cost !== null) return withoutNull({ unitCost: typed.cost, unitSellPrice: typed.price });
  const locks = locksOf(line);
  const { cost, profit } = shownAmounts(line);
  // A margin counts by the cost that takes the place of one that was set by hand.
  const next = line.costOverride && !locks.cost ? line.repriceSSSCost : cost;
  const price = priceOf(typed, next, exchange) ?? (locks.price ? null : priceFor(cost, profit, exchange));
  return withoutNull({
    unitCost: locks.cost ? null : line.repriceSSSCost,
    unitSellPrice: price,
    grossProfitPct: locks.profit
      ? null
      : (typed.profit ?? profitFor(typed.price ?? line.unitSellPrice, cost, exchange)),
  });
}

/** The typed amounts as they are, a margin as its price: whichever of the two was typed last counts. */
export function asTyped(line: OrderLine, typed: Typed & { isProfitNewer?: boolean }, exchange: number) {
  const { price, cost, profit, isProfitNewer } = typed;
  const last = { cost, profit, price: isProfitNewer && profit !== null ? null : price };
  return withoutNull({
    unitCost: cost,
    unitSellPrice: priceOf(last, cost ?? shownAmounts(line).cost, exchange, toPartsOfCents),
  });
}
