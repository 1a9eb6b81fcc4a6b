/*
 * Shows from whom an item is bought: the item and its cost on top, its suppliers in a list below.
 * The page holds one pinned line and passes it on through bindings, its item to both displays and
 * the whole of it to the list. The list turns it into request parameters with `askedFor` and draws
 * a row for each supplier that its store holds. A tap on a row goes to that supplier by its
 * location number.
 */
import { cityLine, lines } from '../../../../components/displays/contact';
import { List } from '../../../../components/list/list';
import { ActionPanel } from '../../../../components/panels/action-panel';
import { bindings, Container, define, element, html, nothing } from '../../../../foundation/component';
import { icon } from '../../../../foundation/controls';
import { goToSupplier } from '../../../../suppliers/links';
import { currencyAction } from '../../entry/currency-action';
import { ItemDisplay } from '../../../common/item-display';
import '../line.css';
import type { PinnedLine } from '../pinned-line';
import { type DefaultSupplier, DefaultSuppliers } from '../records/default-supplier';
import { CostPriceQuantity } from './cost-price-quantity';
import { dashed } from '../../../../foundation/text';

/** What the server asks to find who sells an item; a product that stands on no order has less. */
const askedFor = ({ lineItem, orderData }: PinnedLine) => ({
  mfrCtlNo: lineItem.mfrCtlNo,
  groupSerial: lineItem.groupSerial,
  itemNo: lineItem.itemNo,
  productGroupNo: lineItem.productGroupNo,
  orderLineNo: lineItem.orderLineNo || null,
  cmpntLineNo: lineItem.cmpntLineNo || null,
  tqLoc: orderData.tqLoc,
  customerNo: orderData.shipToCustNo || null,
  orderCtlNo: orderData.orderCtlNo || null,
  storeroomNo: orderData.storeroomNo || '000',
  storeRoomOrderFlag: orderData.orderSourceCd === 'SR' ? 'Y' : 'N',
});

/**
 * The pinned line comes from the page's `list` binding; the list itself reads it just to work out
 * its parameters.
 */
class DefaultSupplierList extends define(List<DefaultSupplier>, {
  type: 'om_list_int_default_suppliers',
  settings: { store: DefaultSuppliers, pinnedLine: null as PinnedLine | null },
  eConfig: { pullRefresh: true },
}) {
  /**
   * `askedFor` takes the pinned line apart and would throw on null, so without a line the
   * parameters are null as well.
   */
  static bindings = bindings<DefaultSupplierList>({
    params: (me) => me.getPinnedLine() && askedFor(me.getPinnedLine()!),
  });

  protected override classOf() {
    return 'top onward';
  }

  /**
   * The zip is joined from the parts that are there: "77001" and "1234" give "77001-1234", while
   * an empty second part gives "77001" with no hyphen left hanging. The star has a label of its
   * own because an icon alone tells a screen reader nothing.
   */
  protected override row(supplier: DefaultSupplier) {
    const { SUP_LOC_NO, SUP_LOC_NAME, DEFAULT_SUPPLIER_FLAG, SUP_ZIP, SUP_ZIP_PLUS_4 } = supplier;
    const { SUP_ADDR_LINE_1, SUP_ADDR_LINE_2, SUP_ADDR_LINE_3, SUP_CITY, SUP_STATE } = supplier;
    const zip = [SUP_ZIP, SUP_ZIP_PLUS_4].filter(Boolean).join('-');
    return html`<span>
      <span class="name">${dashed(SUP_LOC_NO, SUP_LOC_NAME)}</span> ${
        DEFAULT_SUPPLIER_FLAG
          ? html`<span role="img" aria-label="Default supplier">${icon('star')}</span>`
          : nothing
      }
      ${lines(SUP_ADDR_LINE_1, SUP_ADDR_LINE_2, SUP_ADDR_LINE_3, cityLine(SUP_CITY, SUP_STATE, zip))}
    </span>`;
  }

  protected override onListItemTap({ SUP_LOC_NO }: DefaultSupplier) {
    return goToSupplier({ supLocNo: SUP_LOC_NO }, { force: true });
  }
}

/** From whom the company buys an item. */
export class DefaultSuppliersPage extends define(Container, {
  type: 'om_page_int_default_suppliers',
  settings: { title: 'Default Suppliers', layout: 'column' as const, pinnedLine: null as PinnedLine | null },
  eConfig: {
    about: element(Container, { cls: 'section about-line' }),
    disItem: element(ItemDisplay),
    disCost: element(CostPriceQuantity),
    list: element(DefaultSupplierList, { flex: 1 }),
    actionPanel: element(ActionPanel),
  },
  eLayout: [{ name: 'about', children: ['disItem', 'disCost'] }, 'list'],
}) {
  static css = 'paper';
  /**
   * Each reading allows for a missing pinned line, since null is the default of that setting. The
   * actions then come out as an empty list rather than undefined.
   */
  static bindings = bindings<DefaultSuppliersPage>({
    subTitle: (me) => me.getPinnedLine()?.lineItem.displayName,
    disItem: { data: (me) => me.getPinnedLine()?.lineItem },
    disCost: { data: (me) => me.getPinnedLine()?.lineItem },
    list: { pinnedLine: (me) => me.getPinnedLine() },
    actionPanel: {
      // A product that stands on no order has one currency.
      actions: (me) => (me.getPinnedLine()?.orderData.multipleCurrencies ? [currencyAction()] : []),
    },
  });
}
