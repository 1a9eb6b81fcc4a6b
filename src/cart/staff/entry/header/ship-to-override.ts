import { notice } from '../../../../data/request/notice';
import { catchUp } from '../../../../components/catch-up';
import { FormFooter } from '../../../../components/fields';
import { submit } from '../../../../components/submit';
import { failureMessage } from '../../../../data/request/service';
import { bindings, Container, create, define, element } from '../../../../foundation/component';
import { order } from '../../../current';
import { order as orderService, shipToOverride } from '../../../operations';
import { orderLists } from '../../order/order-lists';
import { OverrideAddress } from '../../order/override-address';
import type { StaffOrder } from '../../order/staff-order';
import { OverrideForm } from './override-form';

const clearing = {
  title: 'Clear Information',
  message: 'Are you sure you wish to clear all of address information?',
};

/** The address as a colleague may have changed it since. */
function followColleagues(edited: OverrideAddress) {
  const { tqLoc, orderCtlNo, customerNo } = edited;
  const params = { tqLoc, orderCtlNo, customerNo };
  return catchUp(edited, { operation: shipToOverride, params, rowOf: ({ rows }) => rows?.[0] });
}

/** An address that was typed for one customer isn't another one's unasked: whoever means it saves once more. */
async function isStillFor(edited: OverrideAddress) {
  const { orderTypeCd: before } = order.forStaff.orderData;
  if (!(await order.refreshOrder()).success) return false;
  const { orderCtlNo, orderTypeCd, shipToCustNo, customerAccount } = order.forStaff.orderData;
  // Where a colleague has placed it since, people are asked whether to close it.
  if (orderTypeCd !== before) return false;
  if (edited.customerNo === shipToCustNo) return true;
  edited.customerNo = shipToCustNo;
  const message = `OCN ${orderCtlNo} is for ${customerAccount} by now. If it ships to this address all the same, please save it again.`;
  void notice.alert({ title: 'Order Changed', message });
  return false;
}

/** Ships an order to another address than the customer's. */
class ShipToOverride extends define(Container, {
  type: 'om_page_int_ship_to_override',
  settings: { scrollable: true, address: null as OverrideAddress | null },
  eConfig: {
    form: element(OverrideForm),
    footer: element(FormFooter),
  },
}) {
  static bindings = bindings<ShipToOverride>({
    form: { original: (me) => me.getAddress() },
    footer: {
      btnCancel: (me) => ({ text: 'Clear', handler: () => me.#clear() }),
      btnSave: (me) => ({ handler: () => me.#save() }),
    },
  });

  /** What is missing only shows: the server takes an address as it is. */
  #save() {
    return submit({
      form: this.getForm()!,
      check: null,
      send: async (edited: OverrideAddress) => {
        if (!(await isStillFor(edited))) return { success: false };
        await followColleagues(edited);
        await this.getForm()?.findCounty();
        const { tqLoc, orderCtlNo, customerNo } = edited;
        const address = { ...edited.fetchServerData(), tqLoc, orderCtlNo, customerNo };
        const { success, data } = await orderService.updateShipToOverride(address);
        // Without an answer it may hold all the same.
        await (success ? order.syncOrderData(data[1]) : order.followOthers());
        return { success };
      },
      leave: this,
    });
  }

  #clear() {
    const address = this.getAddress()!;
    const { tqLoc, orderCtlNo, shipperCtlNo, customerNo } = address;
    // What they have saved without an answer is their own.
    const seen = [address.addrLine1, this.getForm()!.getValue().addrLine1];
    return submit({
      confirm: clearing,
      send: async () => {
        if (!(await order.mayChange(null)).success) return { success: false };
        await followColleagues(address);
        // Whoever empties what they have typed doesn't mean an address that they haven't seen.
        if (!seen.includes(address.addrLine1)) {
          const message = `OCN ${orderCtlNo} ships to “${address.addrLine1}” by now. That address is still there.`;
          void notice.alert({ title: 'Order Changed', message });
          await order.refreshOrder();
          return { success: true };
        }
        const place = { tqLoc, orderCtlNo, shipperCtlNo, customerNo };
        const { success, data } = await orderService.deleteShipToOverride(place);
        await (success ? order.syncOrderData(data[0]) : order.followOthers());
        return { success };
      },
      leave: this,
    });
  }
}

/** What the order has now is read first; a new address belongs to the order. */
export async function shipToOverridePage(of: StaffOrder, titles: object) {
  const { success, records } = await of.list(orderLists.shipToOverride).load();
  if (!success) {
    void notice.alert({ title: 'Error', message: failureMessage });
    return null;
  }
  const { tqLoc, orderCtlNo, shipToCustNo: customerNo } = of;
  const address = records[0] ?? new OverrideAddress({ tqLoc, orderCtlNo, customerNo });
  return create(ShipToOverride, { address, ...titles });
}
