/*
 * Lists the orders that a search found, under a bar with their number and a button to clear. The
 * store supplies rows and total; bindings pass the total to the bar and mark the row whose order
 * is open beside the list. A tap opens the order on its own page and hands over whose it is, so
 * that the page can look for it again.
 */
import { bindings, type Component, create, define, Display, element, html } from '../../foundation/component';
import { alert } from '../../foundation/controls';
import { List } from '../../components/list/list';
import { pages } from '../../components/pages';
import { FoundOrderPage } from './found-order-page';
import type { FoundOrder } from './found-orders';

class ResultsBar extends define(Display, {
  type: 'order_results_bar',
  settings: { docked: 'top' as const, count: null as number | null, clear: null as (() => void) | null },
}) {
  static css = 'results-bar paper';

  override template() {
    const count = this.getCount();
    // Null leaves the text empty, while 0 gives "Showing 0 Results" and 1 gives "Showing 1
    // Result".
    const shown = count === null ? '' : `Showing ${count} ${count === 1 ? 'Result' : 'Results'}`;
    return html`<span role="status">${shown}</span
      ><button type="button" class="button bare" @click=${this.getClear()}>Clear</button>`;
  }
}

/** The orders that a customer looked for, the latest first; scrolling brings earlier ones. */
export class HistoryList extends define(List<FoundOrder>, {
  type: 'order_search_results_list',
  settings: {
    emptyText: 'There were no orders found.',
    /** The order beside the list. */
    shown: null as Component | null,
    clear: null as (() => void) | null,
  },
  eConfig: {
    pullRefresh: true,
    resultsText: element(ResultsBar),
    columnHeader: { headers: [{ text: 'Date' }, { text: 'Order', isEnd: true }] },
  },
  eLayout: ['resultsText', '...'],
}) {
  static bindings = bindings<HistoryList>({
    resultsText: {
      // Null while `isMissing` holds, so the bar shows no number then.
      count: (me) => (me.isMissing ? null : (me.getStore()?.totalCount ?? 0)),
      clear: (me) => me.getClear(),
    },
    marked: (me) => {
      const shown = me.getShown();
      // Compares numbers, not records, because the page replaces its record when it renews.
      return ({ ocn }: FoundOrder) => shown instanceof FoundOrderPage && shown.ocn === ocn;
    },
  });

  protected override ready() {
    super.ready();
    this.on('list_store_load', (_list, store, _records, success) => {
      // A failed load also leaves the store without rows, but doesn't prove that there are no
      // orders.
      if (success && !store.count) void alert({ title: 'Order Search', message: this.getEmptyText() });
    });
  }

  protected override row({ orderDate, ocn }: FoundOrder) {
    // Two cells for the two column headers, the second aligned to the end like its header.
    return html`<span>${orderDate}</span><span class="code end">${ocn}</span>`;
  }

  protected override onListItemTap(order: FoundOrder) {
    const { searchType, searchUser } = this.getStore()!.params;
    // Only a search by user number names an owner. The page expects a string, so 42 becomes "42";
    // otherwise it searches without a user.
    const owner = searchType === 'user-number' ? String(searchUser) : undefined;
    return pages.addItemToTab(create(FoundOrderPage, { data: order, owner }));
  }
}
