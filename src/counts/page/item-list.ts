/*
 * Lists the items of a group in three columns, number, TQNO and quantity, with the description as
 * a further part of each row.
 */
import { define, html } from '../../foundation/component';
import { formatNumber } from '../../foundation/number';
import { List } from '../../components/list/list';
import type { Item } from '../records/item';
import './item-list.css';

/** The items of a group with what was counted. */
export class ItemList extends define(List<Item>, {
  type: 'count_list_items',
  settings: { title: 'List', disableSelection: false, keepSelectedInView: true },
  eConfig: {
    columnHeader: {
      cls: 'counted',
      headers: [{ text: 'Item Number' }, { text: 'TQNO' }, { text: 'Qty', isEnd: true }],
    },
  },
}) {
  /**
   * The same class as on the column header, so change both together.
   */
  protected override classOf() {
    return 'counted';
  }

  protected override row({ ITEM_NO, SHOWN_TQNO, ACTUAL_COUNT, DESCRIPTION }: Item) {
    // Null means not counted yet and shows a dash, while a counted 0 shows as 0. A plain truth
    // test would make the two look alike.
    const count = ACTUAL_COUNT === null ? '-' : formatNumber(ACTUAL_COUNT, { separators: true });
    return html`<span class="code">${ITEM_NO}</span><span class="code">${SHOWN_TQNO}</span
      ><span class="amount">${count}</span
      ><span class="small"><span class="soft">Description:</span> ${DESCRIPTION}</span>`;
  }
}
