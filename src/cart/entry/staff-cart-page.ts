import { Navigator } from '../../components/navigation';
import { bindings, define } from '../../foundation/component';
import { order } from '../current';
import { CartPage } from '../pages/cart-page';
import { cartActions } from './cart-actions';

/** The order that staff are building at the server. */
export class StaffCartPage extends define(CartPage, {
  type: 'om_page_int_cart',
}) {
  static bindings = bindings<StaffCartPage>({
    title: () => `Cart - ${order.staff.orderData.customerName}`,
    subTitle: () => {
      const { orderCtlNo } = order.staff.orderData;
      const { itemCount } = order;
      const lines = itemCount ? `${itemCount} Line${itemCount > 1 ? 's' : ''}` : 'Empty';
      return orderCtlNo ? `OCN ${orderCtlNo} - ${lines}` : lines;
    },
    actions: () => cartActions(),
  });

  protected override ready() {
    super.ready();
    // Pages about an order end with it: nobody may change the next one by what they still show.
    let shown = order.staff.orderData;
    this.follow(
      () => order.staff.orderData,
      (now) => {
        if (now !== shown) void this.up(Navigator)?.resetToFirst({ destroy: true });
        shown = now;
      },
    );
  }
}
