import { figureRow } from '../../../components/cards/figures';
import { PencilText } from '../../../components/fields';
import { hasNews, InPlaceNote } from '../../../components/in-place';
import { Navigator } from '../../../components/navigation';
import { ActionPanel } from '../../../components/panels/action-panel';
import { Tools } from '../../../components/tools/tools';
import { whenBack } from '../../../components/when-back';
import { notice } from '../../../data/request/notice';
import { bindings, Container, define, Display, element, field } from '../../../foundation/component';
import { formatMoney, formatQuantity } from '../../../foundation/number';
import { order } from '../../current';
import { currencyAction } from '../entry/currency-action';
import type { OrderLine } from '../order/order-line';
import { ItemDisplay } from '../../common/item-display';
import { saveLine } from '../../common/save-line';
import './line.css';
import { lineTools } from './line-tools';
import type { PinnedLine } from './pinned-line';

class Pricing extends define(Display, { type: 'om_display_pricing' }) {
  override template({ price, qty, subtotal }: OrderLine) {
    return figureRow([
      { label: 'Price', value: formatMoney(price) },
      { label: 'Quantity', value: formatQuantity(qty) },
      { label: 'Subtotal', value: formatMoney(subtotal) },
    ]);
  }
}

/** Nobody may go on with a line that a colleague has removed. */
export function tellRemoved({ displayName }: OrderLine) {
  const { orderCtlNo } = order.forStaff.orderData;
  const message = `${displayName} has been removed from OCN ${orderCtlNo} meanwhile.`;
  void notice.alert({ title: 'Line Removed', message });
}

const line = (me: PinnedLinePage) => me.getPinnedLine()?.lineItem;

/** One line of an order, and what staff can do with it. */
export class PinnedLinePage extends define(Container, {
  type: 'om_page_int_pinned_line',
  settings: { pinnedLine: null as PinnedLine | null, scrollable: true },
  eConfig: {
    about: element(Container, { cls: 'section about-line' }),
    disItem: element(ItemDisplay),
    comment: element(Container, { cls: 'line-comment' }),
    disCustComment: element(PencilText, { placeholder: 'Extended Description:' }),
    note: element(InPlaceNote),
    disPricing: element(Pricing),
    pinnedActions: element(Tools, { tools: lineTools, cls: 'form' }),
    actionPanel: element(ActionPanel),
  },
  eLayout: [
    {
      name: 'about',
      children: ['disItem', { name: 'comment', children: ['disCustComment', 'note'] }, 'disPricing'],
    },
    'pinnedActions',
  ],
}) {
  static bindings = bindings<PinnedLinePage>({
    title: (me) => `Pinned Line - OCN ${me.getPinnedLine()?.orderData.orderCtlNo ?? ''}`,
    subTitle: (me) => line(me)?.displayName,
    trackViewConfig: (me) => ({ category: 'ULDA/Cart/Pin Line', linker: [line(me)?.itemNo] }),
    disItem: { data: line },
    // The line has what is typed: what a colleague has written meanwhile doesn't take its place.
    disCustComment: { subject: line, value: field(line, 'custComment') },
    note: { data: line },
    disPricing: { data: line },
    pinnedActions: { subject: (me) => me.getPinnedLine() },
    actionPanel: { actions: () => [currencyAction()] },
  });

  protected override ready() {
    super.ready();
    const { lineItem, orderData, costSavingsItems } = this.getPinnedLine()!;
    this.getDisCustComment()!.on('blur', () => void (hasNews(lineItem) && saveLine(lineItem, this)));
    // Files and notes are kept by the number of a line, which another one may have by now.
    whenBack(this, () => order.followOthers());
    // Savings are counted for whoever has the order by now.
    this.follow(
      () => orderData.shipToCustNo,
      (CUSTOMER_NO) => costSavingsItems.setParams({ CUSTOMER_NO }),
    );
    this.followChange(
      () => order.forStaff.cartItems.allRows.includes(line(this)!),
      (isThere) => void (!isThere && this.#leaveWithLine()),
    );
  }

  #leaveWithLine() {
    const { lineItem, orderData } = this.getPinnedLine()!;
    // The pages of an order that has ended go with it.
    if (orderData !== order.forStaff.orderData) return;
    tellRemoved(lineItem);
    void this.up(Navigator)?.resetToFirst({ destroy: true });
  }
}
