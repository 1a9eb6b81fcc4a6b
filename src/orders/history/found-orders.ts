import { trackEvent } from '../../foundation/analytics';
import { any, each, record, text } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { Store, type StoreSettings } from '../../data/store';
import type { Source } from '../../data/store/source';
import { nextOrders, searchedOrders } from '../operations';
import { askedAgain } from '../records/asked-again';
import { byPoNumber } from '../records/po-number';
import { OrderSearch } from './order-search';

export interface FoundLine {
  readonly qtyOrdered: unknown;
  readonly mfrPartNo: string;
  readonly unitPrice: unknown;
  readonly qtyShipped: unknown;
  readonly status: string;
  readonly shipper: string;
}

/** An order as its customer sees it, in the server's own words and figures. */
export class FoundOrder extends record('found order', {
  ...each(text(), [
    'ocn',
    'orderDate',
    'orderTypeCode',
    'poNum',
    'releaseNo',
    'subTotal',
    'freightPrice',
    'taxPrice',
    'totalPrice',
  ]),
  lines: any<readonly FoundLine[]>({ default: [] }),
}) {
  static override readonly keyNames = ['ocn', 'orderDate', 'poNum', 'releaseNo'];
}

/**
 * What waits for an approval is unfinished, and only found among those: whoever has its number looks for it as for others.
 * They don't take what they have never sent for ordered.
 */
const byNumber = (source: Source) =>
  askedAgain(byPoNumber(source, 'ORDER_SEARCH_PO'), (params) => {
    const { ORDER_SEARCH_OCN, ORDER_SEARCH_PO, ORDER_SEARCH_TYPE } = params;
    const isNamed = ORDER_SEARCH_OCN || ORDER_SEARCH_PO;
    if (!isNamed || ORDER_SEARCH_TYPE !== 'A') return null;
    return { ...params, ORDER_SEARCH_TYPE: 'W', approvalStatus: 'PE' };
  });

const plain = [serverSource(searchedOrders), serverSource(nextOrders)] as const;
const searching = [byNumber(plain[0]), byNumber(plain[1])] as const;

const PAGE = 5;

const without = (known: readonly FoundOrder[], orders: readonly FoundOrder[]) =>
  orders.filter((order) => !known.some((each) => each.isSameAs(order)));

/** Where the next page begins is in the answer before it; how many there are may only be in the first. */
function source(isSearch = true): Source {
  const [first, following] = isSearch ? searching : plain;
  let cursor = {};
  let total: number | undefined;
  /** What has come, and how many there were when it began to. */
  let known: readonly FoundOrder[] = [];
  let before: number | undefined;
  /** How many have been read of the server's list, where those that joined it since stand before the known ones. */
  let read = 0;
  return {
    shows: first.shows,
    async load(asked) {
      const isNext = (asked.page ?? 1) > 1;
      if (isSearch) trackEvent('Order Status Search Registered');
      const params = { ...asked.params, ...(isNext ? cursor : { nextOCN: '', nextPO: '', nextTIME: '' }) };
      const start = isNext ? read : 0;
      const loaded = await (isNext ? following : first).load({ ...asked, start, params });
      if (!loaded.success) return loaded;
      const { count } = loaded;
      const rows = loaded.rows.map((row) => FoundOrder.read(row));
      // The server gives one page, however many are asked for: where only new ones have joined, the others are still known.
      const isRenewed = asked.limit! > PAGE && rows.length === PAGE;
      const place = isRenewed ? known.findIndex((each) => each.isSameAs(rows.at(-1))) : -1;
      const joined = [...rows, ...without(rows, known.slice(place + 1))];
      if (place >= 0 && joined.length - known.length === count! - before!) {
        [known, before, total, read] = [joined, count, count, joined.length];
        // They may end within a page.
        const page = Math.floor(known.length / PAGE) + Number(known.length === count);
        return { ...loaded, rows: known, page };
      }
      const { nextOCN = '', nextPO = '', nextTIME = '' } = loaded.reply?.data ?? {};
      cursor = { nextOCN, nextPO, nextTIME };
      read = start + rows.length;
      // 0 stands for an unknown number.
      total = count || (isNext ? total : undefined);
      if (!isNext) [known, before] = [[], count];
      // Where one has left, the next may have moved up over the end of those before, and be missing.
      else if (count && count < before!) before = undefined;
      known = [...known, ...without(known, rows)];
      return { ...loaded, rows, count: total };
    },
  };
}

/** The orders of a customer, five a page. */
export class FoundOrders extends Store<FoundOrder> {
  constructor(settings: StoreSettings<FoundOrder> = {}) {
    super({ model: FoundOrder, source: source(), paging: true, pageSize: PAGE, ...settings });
  }
  /** The next page begins behind the last row, whatever has changed before that. */
  protected override get nextPage() {
    return this.currentPage + 1;
  }
}

/** One of them by its number, also an unfinished one: null where there is none, undefined without an answer. */
export async function findOwnOrder(ocn: string, searchUser?: string, told: StoreSettings<FoundOrder> = {}) {
  for (const ORDER_SEARCH_TYPE of ['A', 'W']) {
    const { params } = new OrderSearch({ ORDER_SEARCH_OCN: ocn, searchUser, ORDER_SEARCH_TYPE });
    const { success, records } = await new FoundOrders({ params, source: source(false), ...told }).load();
    if (!success) return undefined;
    const order = records.find((each) => each.ocn === ocn);
    if (order) return order;
  }
  return null;
}
