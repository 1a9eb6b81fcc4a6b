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

/** Where the next page begins is in the answer before it; how many there are may only be in the first. */
function source(isSearch = true): Source {
  const [first, following] = isSearch ? searching : plain;
  let cursor = {};
  let total: number | undefined;
  return {
    shows: first.shows,
    async load(asked) {
      const isNext = (asked.page ?? 1) > 1;
      if (isSearch) trackEvent('Order Status Search Registered');
      const params = { ...asked.params, ...(isNext ? cursor : { nextOCN: '', nextPO: '', nextTIME: '' }) };
      const loaded = await (isNext ? following : first).load({ ...asked, params });
      if (!loaded.success) return loaded;
      const { nextOCN = '', nextPO = '', nextTIME = '' } = loaded.reply?.data ?? {};
      cursor = { nextOCN, nextPO, nextTIME };
      // 0 stands for an unknown number.
      total = loaded.count || (isNext ? total : undefined);
      return { ...loaded, count: total };
    },
  };
}

/** The orders of a customer, five a page. */
export class FoundOrders extends Store<FoundOrder> {
  constructor(settings: StoreSettings<FoundOrder> = {}) {
    super({ model: FoundOrder, source: source(), paging: true, pageSize: 5, ...settings });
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
