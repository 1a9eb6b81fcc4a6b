import type { Document, Line } from '../company/book/documents.ts';
import type { Company } from '../company/company.ts';
import { findCustomer } from '../company/customers.ts';
import type { Product } from '../company/products/catalogue.ts';
import { customerPrice } from '../company/products/price.ts';
import { draw } from '../company/products/stock.ts';

type Prices = Pick<Line, 'price' | 'cost' | 'agreed'>;

/** Cents of the price of one piece, which may have parts of a cent. */
export const cents = (dollars: unknown) => Math.round(Number(dollars || 0) * 1e6) / 1e4;

/** The price of one piece, in dollars. */
export const unitAmount = (amount: number) => Math.round(amount * 1e4) / 1e6;

export const percent = (part: number, whole: number) =>
  whole ? Math.round((10_000 * part) / whole) / 100 : 0;

const agreedAs = (price: number, cost: number): Prices => ({ price, cost, agreed: { price, cost } });

export function priced(
  company: Company,
  { customerNo }: Pick<Document, 'customerNo'>,
  product: Product,
): Prices {
  const customer = findCustomer(company, undefined, customerNo);
  const price = Math.round(cents(customerPrice(product, customer) ?? product.price));
  return agreedAs(price, Math.round(price * 0.7));
}

/** An item in people's own words costs what they say, in the branch's currency. */
export function pricedByHand(
  { unitPrice, unitCost }: Readonly<Record<string, unknown>>,
  rate: number,
): Prices {
  const cost = Number(unitCost) / rate;
  return agreedAs(cents(unitPrice === undefined ? cost / 0.7 : unitPrice), cents(cost));
}

const agreedOf = ({ agreed, price, cost }: Line) => agreed ?? { price, cost };

/** What the agreement asks for goods that cost so much. */
function priceByCost(line: Line) {
  const { price, cost } = agreedOf(line);
  return cost ? Math.round((line.cost * price) / cost) : price;
}

/** Takes the amounts that an update brings. A reset ("R") forgets what was typed, "P" only the price. */
export function takeAmounts(line: Line, item: Readonly<Record<string, any>>, rate: number) {
  const { cost: before } = line;
  line.agreed = agreedOf(line);
  if (item.unitSellPrice !== undefined) line.price = cents(item.unitSellPrice);
  if (item.unitCost !== undefined) line.cost = cents(item.unitCost / rate);
  if (item.reprice === 'R') Object.assign(line, agreedOf(line));
  if (item.reprice === 'P') line.price = priceByCost(line);
  if (line.purchased !== undefined)
    line.purchaseCost = item.updatePOCost === 'Y' ? line.cost : (line.purchaseCost ?? before);
  if (item.updatePOCost === 'Y')
    line.sources = line.sources?.map((each) =>
      each.purchaseQty ? { ...each, unitCost: unitAmount(line.cost) } : each,
    );
}

/** Which part of its cost the supplier of a product takes over, if any. */
export const supportOf = (product?: Product) =>
  product && draw(product, 'support') < 0.4 ? 0.05 + 0.1 * draw(product, 'support part') : 0;

/** Where the cost comes from: an agreement with the supplier, the manufacturer's list, the last purchase. */
function costSource(line: Line) {
  if (line.cost !== agreedOf(line).cost) return 'OV';
  if (supportOf(line.product)) return 'M5';
  return line.product && draw(line.product, 'cost source') < 0.5 ? 'MI' : 'PI';
}

const LEAST_PROFIT = 10;

/** Price, cost and margin of one piece; `rate` is what a dollar is worth at the branch. */
export function priceReply(line: Line, rate: number) {
  const { price, cost } = line;
  const agreed = agreedOf(line);
  const isPriceTyped = price !== agreed.price && price !== priceByCost(line);
  const source = costSource(line);
  const support = source === 'OV' ? 0 : supportOf(line.product);
  const profit = percent(price - cost, price);
  const pricingCost = cost * (1 - support / 2);
  return {
    unitSellPrice: unitAmount(price),
    exchUnitSellPrice: unitAmount(price * rate),
    // Unlike prices, costs are in the branch's currency.
    customerCost: unitAmount(pricingCost * rate),
    exchCustomerCost: unitAmount(pricingCost),
    unitCost: unitAmount(cost * rate),
    exchUnitCost: unitAmount(cost),
    finalCost: unitAmount(cost * (1 - support) * rate),
    repriceSSSCost: unitAmount(agreed.cost * rate),
    supplierSalesSupportCost: support ? unitAmount(cost * (1 - support)) : 0,
    costSource: source,
    priceSourceDesc: isPriceTyped ? '(O)' : '(I)',
    priceOverride: isPriceTyped ? 'Y' : 'N',
    grossProfitPct: profit,
    errorList: profit < LEAST_PROFIT ? [`LOW GROSS PROFIT FOUND ${profit}%`] : [],
  };
}
