/*
 * Lists an account's sales by product group, with totals below and a choice that narrows the rows
 * by VIEW_TYPE, and offers the same list as a card. The account supplies the parameters for the
 * store, and the place supplies the address from which a tapped row leads on. Rows and totals are
 * drawn by the same function, which keeps their columns alike.
 */
import type { Account } from '../../data/common/account';
import { List } from '../../components/list/list';
import { ListDisplay } from '../../components/cards/list-display';
import { bindings, define, Display, element, html } from '../../foundation/component';
import { formatMoney, formatPercent, sumOf } from '../../foundation/number';
import { changeMark } from '../../sales/figures';
import { goToGroup, type SnapshotAddress } from '../links';
import { changeOf, ProductGroups, type ProductGroup } from './product-group';
import './group-list.css';

/**
 * A ProductGroup fits this as it is, with its change as a getter; the totals build a plain object
 * of the same shape.
 */
interface Row {
  readonly DESCRIPTION: string;
  readonly SALES: number;
  readonly CHANGE_PCT: number;
}

/**
 * Zero gets no class, so it looks neither good nor bad.
 */
const toneOf = (value: number) => (value > 0 ? 'good' : value < 0 ? 'bad' : '');

/**
 * The closing tag is broken before its bracket so that no white space comes between the cells.
 */
const cells = ({ DESCRIPTION, SALES, CHANGE_PCT }: Row) => {
  const change = formatPercent(CHANGE_PCT);
  return html`<span class="grow">${DESCRIPTION}</span
    ><span class="amount ${toneOf(SALES)}">${formatMoney(SALES)}</span>${changeMark(CHANGE_PCT, change)}`;
};

class Totals extends define(Display, {
  type: 'customer_group_totals',
  settings: { docked: 'bottom' as const },
}) {
  static css = 'row level';
  override template(rows: readonly ProductGroup[]) {
    const sum = (name: 'SALES' | 'SALES_PREV') => sumOf(rows.map((row) => row[name]));
    // The change is worked out from the sums and not from the rows' percentages: 150 after 200 and
    // 50 after 0 make 200 after 200, which is 0 %, though the rows say -25 % and 100 %.
    const [now, before] = [sum('SALES'), sum('SALES_PREV')];
    return cells({ DESCRIPTION: 'Totals', SALES: now, CHANGE_PCT: changeOf(now, before) });
  }
}

/** What a customer buys, by product group, compared with the year before; each leads to its products. */
export class GroupList extends define(List<ProductGroup>, {
  type: 'customer_woo',
  settings: {
    title: 'WoO View',
    store: ProductGroups,
    account: null as Account | null,
    /** The address of the snapshot to which it belongs. */
    place: null as SnapshotAddress | null,
  },
  eConfig: {
    options: {
      options: [
        { value: 'both', text: 'Both' },
        { value: 'C', text: 'Core' },
        { value: 'I', text: 'Industrial' },
      ],
      value: 'both',
      // "both" is not a VIEW_TYPE and therefore gives no filter, while "C" keeps the rows whose
      // VIEW_TYPE equals "C".
      filter: (value: string) => (value === 'both' ? [] : [{ property: 'VIEW_TYPE', value, operator: '=' }]),
    },
    columnHeader: {
      headers: [
        { text: 'Product Group', sort: 'SHORT_DESC', flex: '3' },
        { text: 'Sales', sort: 'SALES', direction: 'DESC', isEnd: true, flex: '2' },
        { text: '% CHG', sort: 'CHANGE_PCT', isEnd: true, flex: '0 0 88px' },
      ],
      sorter: { property: 'SALES', direction: 'DESC' },
    },
    totals: element(Totals),
  },
}) {
  static css = 'customer-groups';
  static bindings = bindings<GroupList>({
    params: (me) => me.getAccount()?.params ?? null,
    totals: { data: (me) => me.getStore()?.rows ?? [], hidden: (me) => me.isMissing },
    trackViewConfig: (me) => ({
      category: 'Customers/Snapshot/Sales Opportunity/Windows of Opportunity',
      linker: Object.values(me.getAccount()?.query ?? {}),
    }),
  });

  protected override classOf() {
    return 'level';
  }

  protected override row(group: ProductGroup) {
    return cells(group);
  }

  protected override onListItemTap({ EXT_PROD_TYPE, TAXONOMY_ID }: ProductGroup) {
    // Without a place there is no address to build on, and the tap does nothing. The type goes
    // into the address in lower case; `groupPage` turns it back into upper case.
    const place = this.getPlace();
    if (!place) return undefined;
    return goToGroup({ ...place, prodType: EXT_PROD_TYPE.toLowerCase(), taxonomyId: TAXONOMY_ID });
  }
}

/** The same among the cards of a snapshot. */
export class GroupCard extends define(ListDisplay, {
  type: 'customer_woo_widget',
  settings: {
    widgetTitle: 'Sales by Product Group',
    btnAction: null,
    account: null as Account | null,
    place: null as SnapshotAddress | null,
  },
  eConfig: { list: element(GroupList) },
}) {
  /**
   * Both have to be handed down: without the account the list has no parameters, without the place
   * its rows lead nowhere.
   */
  static bindings = bindings<GroupCard>({
    list: { account: (me) => me.getAccount(), place: (me) => me.getPlace() },
  });
}
