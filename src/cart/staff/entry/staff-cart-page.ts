import type { Action } from '../../../components/actions';
import { answered } from '../../../components/answered';
import { Navigator, writesAboutAccount } from '../../../components/navigation';
import { whenBack } from '../../../components/when-back';
import { notice } from '../../../data/request/notice';
import { bindings, define } from '../../../foundation/component';
import { order } from '../../current';
import { pinLine } from '../line/pin-line';
import { CartPage } from '../../common/cart-page';
import type { OrderLine } from '../order/order-line';
import { cartActions } from './cart-actions';
import { chooseCustomer } from './choose-customer';

const customerMissing = {
  title: 'No Customer Set',
  message: 'You must set a customer before proceeding.',
};

const pinning: Action = {
  text: 'Pin Line',
  icon: 'thumbtack',
  handler: async (line: OrderLine) => {
    if (order.forStaff.orderData.shipToCustNo) return pinLine(line);
    await answered(notice.alert(customerMissing));
    return chooseCustomer(() => pinLine(line));
  },
};

/** The order that staff are building at the server. */
export class StaffCartPage extends define(CartPage, {
  type: 'om_page_int_cart',
  eConfig: { cartItemList: { swipeActions: [pinning] } },
}) {
  static bindings = bindings<StaffCartPage>({
    title: () => `Cart - ${order.forStaff.orderData.customerName}`,
    subTitle: () => {
      const { orderCtlNo } = order.forStaff.orderData;
      const { itemCount } = order;
      const lines = itemCount ? `${itemCount} Line${itemCount > 1 ? 's' : ''}` : 'Empty';
      return orderCtlNo ? `OCN ${orderCtlNo} - ${lines}` : lines;
    },
    actions: () => cartActions(),
  });

  protected override ready() {
    super.ready();
    // Pages about an order end with it: nobody may change the next one by what they still show.
    this.followChange(
      () => order.forStaff.orderData,
      () => this.#endOthers(),
    );
    whenBack(this, () => order.followOthers(() => this.isShown));
  }

  /**
   * Another tab may have placed it while somebody records, or signs, what its customer has saved: that stands without it.
   * Whoever ends it here was asked about that.
   */
  #endOthers() {
    const tab = this.up(Navigator);
    const seen = tab?.activeItem;
    const stays = order.forStaff.hasEndedElsewhere && !!seen && writesAboutAccount(seen);
    if (!stays) return void tab?.resetToFirst({ destroy: true });
    for (const each of tab.pages) if (each !== this && each !== seen) each.end();
  }
}
