import { dayOf } from '../../components/dates/calendar';
import { today } from '../../components/dates/today';
import { UNCATALOGUED } from '../../data/constants';
import { bodyOf, date, record, text } from '../../data/record';
import { notice } from '../../data/request/notice';
import { ERROR_GENERAL, Refusal } from '../../data/request/error-codes';
import type { AnyReply } from '../../data/request/operation';
import type { Failure } from '../../data/request/outcome';
import { request } from '../../data/request/request';
import { user } from '../../data/session/current';
import { quiet } from '../../data/session/silent';
import { tabs } from '../../data/session/tabs';
import { TqCom } from '../../data/session/tq-com';
import type { Store } from '../../data/store';
import { pageShown } from '../../foundation/controls';
import { exact } from '../../foundation/number';
import { withContributed } from '../../products/contributions';
import { torvekMobileSOLRSearch } from '../../products/operations';
import { currentPlace } from '../../products/records/current-place';
import { Product } from '../../products/records/product';
import { orderedFor } from '../../products/records/products';

/** In what it is sold. */
const unit = [
  'uomDescription',
  'defaultSalesUomDescription',
  'defaultSalesUom',
  'defaultSalesUomQty',
] as const;
/** What depends on the account that buys. */
const ofAccount = ['unitPrice', 'defaultSalesUnitPrice', ...unit, 'customerStockNo'] as const;

/** For whom and when its price was found, and what was said of it then. */
const foundWith = ({ account, place, readAt, custComment }: Product) => ({
  pricedFor: account ?? place ?? '',
  pricedOn: dayOf(readAt),
  knownComment: custComment,
});

/** A product in the cart of a guest or customer. */
export class CartItem extends record(
  'cart item',
  {
    /** The account whose price it has; empty for that of guests. */
    pricedFor: text({ trim: false }),
    /** The day on which the price came: a cart may lie for weeks. */
    pricedOn: date('Y-m-d'),
    /** What the account has to say of the product; people may write something else into the line. */
    knownComment: text(),
  },
  { base: Product },
) {
  /** Items in people's own words share one number. */
  static override readonly keyNames = ['itemNo', 'manufacturerPartNo'];

  override get isPricedElsewhere(): boolean {
    return !isInOwnWords(this) && this.pricedFor !== (currentPlace() ?? '');
  }

  /** Nobody knows whether it still costs that. */
  get hasOldPrice(): boolean {
    return !isInOwnWords(this) && (this.isPricedElsewhere || +(this.pricedOn ?? 0) !== +today());
  }

  /** Somebody has written something else of it than the account has to say. */
  get hasOwnWords(): boolean {
    return this.custComment !== this.knownComment;
  }

  /** The unit that the quantity counts. */
  get soldIn() {
    return { code: this.defaultSalesUom, quantity: this.defaultSalesUomQty || 1, name: this.uom };
  }

  /** The product where it is no longer sold: without a price, but still what the account wants of it. */
  get #unsold() {
    const values = unit.map((name) => [name, this.get(name)]);
    const { customerStockNo, knownComment: custComment } = this;
    return new Product({
      ...Object.fromEntries(values),
      ...(!this.isPricedElsewhere && { customerStockNo, custComment }),
    });
  }

  /** Costs what the product costs for the account that buys now. */
  takePrice(product = this.#unsold) {
    const values = ofAccount.map((name) => [name, product.get(name)]);
    const { custComment } = product;
    this.set({
      ...Object.fromEntries(values),
      ...(!this.hasOwnWords && { custComment }),
      ...foundWith(product),
    });
    this.orderedFor = orderedFor();
  }

  get subtotal() {
    return exact((this.qty ?? 0) * (this.price ?? 0));
  }

  /** A price that nobody knows here is sent as 0: the server reads numbers. */
  fetchServerData() {
    const { unitPrice, defaultSalesUnitPrice } = this;
    return bodyOf(
      this,
      [
        {
          qty: 'qty',
          mfr_part_no: 'manufacturerPartNo',
          mfr_ctl_no: 'mfrCtlNo',
          item_no: 'itemNo',
          group_serial: 'groupSerial',
          cust_stock_no: 'customerStockNo',
          cust_comment: 'custComment',
          unit_price: 'unitPrice',
          default_sales_unit_price: 'defaultSalesUnitPrice',
          default_sales_uom: 'defaultSalesUom',
          default_sales_uom_qty: 'defaultSalesUomQty',
        },
      ],
      { unitPrice: unitPrice ?? 0, defaultSalesUnitPrice: defaultSalesUnitPrice ?? 0 },
    );
  }
}

/** A line of its own for a product, which stays as it is; also for one that has been a line before. */
export function lineFor(product: Product) {
  const { id: _, ...data } = product.getData(true);
  const line = new CartItem({ ...foundWith(product), ...data });
  line.orderedFor = product.account ?? product.orderedFor;
  return line;
}

export const isInOwnWords = ({ itemNo }: Product) => itemNo === UNCATALOGUED;

/** Whoever looks at the lines is not disturbed. */
const quietly = { ...quiet, mask: false };

/** Of goods that were sold by the piece and come in boxes now, people want fewer. */
export function tellOfUnits(lines: readonly CartItem[], before: readonly CartItem['soldIn'][]) {
  const changed = lines.flatMap(({ displayName, soldIn }, at) => {
    const old = before[at]!;
    const isKnown = old.code && soldIn.code;
    const isSame = old.code === soldIn.code && old.quantity === soldIn.quantity;
    return !isKnown || isSame ? [] : [`${displayName}: “${soldIn.name}”, not “${old.name}”`];
  });
  if (!changed.length) return;
  const message = ['These are sold in another unit now. Please check their quantity.', ...changed].join('\n');
  void notice.alert({ title: 'Unit Changed', message });
}

/**
 * So many products at once: the prices of the first lines, which people see, come before the rest, and on a slow line the
 * last ones don't wait for the others until their time is over.
 */
export const asksAtOnce = 24;

/** Only what is an answer of the catalogue says that a product is no longer sold. */
const productNow = {
  ...torvekMobileSOLRSearch.productDetail.operation,
  complete(reply: AnyReply) {
    if (!reply.type && !reply.itemList) throw new Refusal(ERROR_GENERAL);
    return reply;
  },
};

const askFor = ({ itemNo }: CartItem) => request(productNow, withContributed({ itemNo }), quietly);

async function renewAll(lines: Store<CartItem>): Promise<Failure | undefined> {
  const place = currentPlace();
  const { person } = user;
  const asked = new Set<CartItem>();
  let failed: Failure | undefined;
  for (;;) {
    const old = lines.allRows.filter((line) => line.hasOldPrice && !asked.has(line));
    const next = old.slice(0, asksAtOnce);
    if (!next.length) return failed;
    const outcomes = await Promise.all(next.map(askFor));
    // Whoever was away reads what has changed once they are back; nobody else reads what they wanted.
    const shown = pageShown();
    await shown;
    if (person !== null && person !== user.person) return failed;
    if (shown || place !== currentPlace()) return renewAll(lines);
    const units = next.map(({ soldIn }) => soldIn);
    lines.change(() => {
      for (const [at, { success, data }] of outcomes.entries())
        if (success) next[at]!.takePrice(data.itemList?.[0] && Product.read(data.itemList[0]));
    });
    tellOfUnits(next, units);
    for (const each of next) asked.add(each);
    failed ??= outcomes.find((each) => !each.success) as Failure | undefined;
    // Without an answer to any of them the rest can wait until the page is seen again.
    if (outcomes.every(({ fate }) => fate === 'unsent' || fate === 'unknown')) return failed;
  }
}

/** Signed in anew, a customer acts for their usual account: the cart may have been meant for another one. */
function tellOfOtherAccount(lines: Store<CartItem>) {
  const { userData, branchNo, customerNo } = user;
  // Another tab may just have chosen that one for this page, too.
  if (!(userData instanceof TqCom) || userData.account || tabs.hasNews) return;
  const other = lines.allRows
    .map(({ pricedFor }) => pricedFor.split(' '))
    .find(([branch, number]) => number && (branch !== branchNo || number !== customerNo));
  if (!other) return;
  const [branch, number] = other;
  // Only the branch tells accounts of the same number apart.
  const [before, now] =
    number === customerNo ? [`${branch} ${number}`, `${branchNo} ${number}`] : [number, customerNo];
  const buyer = customerNo ? `for account ${now}` : 'without an account';
  const message = `Your cart was filled for account ${before}. You are ordering ${buyer} now.`;
  void notice.alert({ title: 'Other Account', message });
}

const renewing = new WeakMap<Store<CartItem>, Promise<Failure | undefined>>();

/**
 * Lines from a day before, from before the person signed in, or for another account get the present prices, each as it
 * comes. Answers a failure, once no more is to come.
 */
export function renewPrices(lines: Store<CartItem>): Promise<Failure | undefined> {
  if (!renewing.has(lines)) tellOfOtherAccount(lines);
  // These have no price to come, and are for this account from now on.
  for (const line of lines.allRows) if (isInOwnWords(line)) line.pricedFor = currentPlace() ?? '';
  const renewed = renewing.get(lines) ?? renewAll(lines).finally(() => renewing.delete(lines));
  renewing.set(lines, renewed);
  return renewed;
}
