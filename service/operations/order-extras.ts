/*
 * Lets staff change the services and the ship-to address of an order, and lists the service codes
 * and countries. Changes to services run through changingItems, which checks the code, finds the
 * order, translates the sent item with itemIn and stores the list that the given function returns.
 * The address handlers set or clear shipTo first and build the order's reply afterwards, so that
 * the reply is made from the changed order.
 */
import { services } from '../company/code-lists.ts';
import { countries } from '../company/places.ts';
import { type Call, GENERAL_ERROR, type Operation, type Operations, page, Refusal } from '../operation.ts';
import { orderReply } from './staff-order-reply.ts';
import { orderOf, WRITE } from './staff-orders.ts';
import { geoCode } from './user-data.ts';

const ofOrder = ['tqLoc', 'orderCtlNo', 'customerNo'];
const ofItem = ['VAS_TYPE', 'VAS_CODE', 'VAS_CTL_NO', 'VAS_TQ_LOC'];

/** What belongs to an order that staff build, beside its header and lines: services and another address. */
export const orderExtras: Operations = {
  'VasCode.VasItems': {
    signedIn: 'ULDA',
    required: ['VAS_TYPE', 'VAS_LINE_NO', 'VAS_TQ_LOC', 'VAS_CTL_NO'],
    answer(call) {
      const { services: all = [] } = orderOfItem(call);
      return page(
        call,
        all.filter(({ VAS_LINE_NO }) => VAS_LINE_NO === call.params.VAS_LINE_NO),
      );
    },
  },
  'VasCode.CreateVasitems': changingItems((items, item) => {
    // The zero keeps Math.max from giving -Infinity on an empty list, so the first item gets "1".
    // After 1, 2 and 4 comes "5": gaps are not filled, and a number sent along is overwritten.
    const last = Math.max(0, ...items.map(({ VAS_SEQUENCE_NO }) => Number(VAS_SEQUENCE_NO)));
    return [...items, { ...item, VAS_SEQUENCE_NO: String(last + 1) }];
  }),
  'VasCode.UpdateVasitems': changingItems((items, item) =>
    items.map((each) => (each.VAS_SEQUENCE_NO === item.VAS_SEQUENCE_NO ? item : each)),
  ),
  'VasCode.DeleteVasitems': changingItems((items, item) =>
    items.filter((each) => each.VAS_SEQUENCE_NO !== item.VAS_SEQUENCE_NO),
  ),
  'TqMobileLists.VasCodes': { answer: () => ({ VAS_CODES: services }) },

  'Order.shipToOverrideSP': {
    signedIn: 'ULDA',
    required: ofOrder,
    answer(call) {
      const { tqLoc, orderCtlNo, customerNo } = call.params;
      // A copied order has brought its address along, with the number of the first.
      return page(call, [{ ...orderOf(call, call.params).shipTo, tqLoc, orderCtlNo, customerNo }]);
    },
  },
  'Order.UpdateShipToOverrideSP': {
    rights: WRITE,
    required: ofOrder,
    answer(call) {
      const order = orderOf(call, call.params);
      // The token is taken out so that it is neither stored with the order nor sent back.
      const { CSRF_AUTH_TOKEN: _, ...address } = call.params;
      order.shipTo = address;
      return [address, orderReply(call.company, order)];
    },
  },
  'Order.DeleteShipToOverrideSP': {
    rights: WRITE,
    required: ofOrder,
    answer(call) {
      const order = orderOf(call, call.params);
      order.shipTo = undefined;
      return [orderReply(call.company, order)];
    },
  },
  'Order.GeoCodeCountries': {
    answer: (call) =>
      page(
        call,
        countries.map(({ code, name }) => ({
          COUNTRY_CD: code,
          GEO_CD_COUNTRY: name.toUpperCase(),
          GEO_CODE: geoCode({ state: code, county: '' }),
          TAID: `${code}00000`,
        })),
      ),
  },
};

const orderOfItem = (call: Call) =>
  orderOf(call, { orderCtlNo: call.params.VAS_CTL_NO, tqLoc: call.params.VAS_TQ_LOC });

type Item = Readonly<Record<string, string>>;

/** The names by which items are sent and those by which they come are not the same. */
function itemIn({ params }: Call): Item {
  // Fields that get another name are taken out here, or they would remain under the old one too.
  // The rest pass unchanged, among them VAS_LINE_NO, by which VasItems filters.
  const { VAS_DESCRIPTION, VAS_QUANTITY, VAS_UNIT_OF_MEASURE, VAS_TQ_LOC, VAS_SEQ_NO, ...sent } = params;
  const { VAS_CHARGABLE_FLAG, VAS_PRINT_DETAIL_FLAG, VAS_PRINT_VAS_REPORT, ...item } = sent;
  // A percentage other than zero wins over the price: "10" gives "10%". With "0" or none, a price
  // of "4.5" gives "$4.50".
  const price = Number(params.VAS_UNIT_PRICE_PCT)
    ? `${params.VAS_UNIT_PRICE_PCT}%`
    : `$${Number(params.VAS_UNIT_PRICE).toFixed(2)}`;
  return {
    ...item,
    DESCRIPTION: VAS_DESCRIPTION ?? '',
    QUANTITY: VAS_QUANTITY ?? '',
    UNIT_OF_MEASURE: VAS_UNIT_OF_MEASURE ?? '',
    TQ_LOC: VAS_TQ_LOC ?? '',
    VAS_SEQUENCE_NO: VAS_SEQ_NO ?? '',
    CHARGEABLE_FLAG: VAS_CHARGABLE_FLAG ?? '',
    PRINT_DETAIL_FLAG: VAS_PRINT_DETAIL_FLAG ?? '',
    PRINT_VAS_REPORT: VAS_PRINT_VAS_REPORT ?? '',
    VALUE_DISPAY: price,
  };
}

function changingItems(change: (items: readonly Item[], item: Item) => readonly Item[]): Operation {
  return {
    rights: WRITE,
    required: ofItem,
    answer(call) {
      // An unknown code is refused before the order is looked up, so nothing has changed by then.
      if (!services.some(({ VAS_CODE }) => VAS_CODE === call.params.VAS_CODE))
        throw new Refusal(GENERAL_ERROR, 'There is no such service.');
      const order = orderOfItem(call);
      // The function must return the whole new list, since its result replaces the old one. An
      // update or deletion whose sequence number matches no item leaves the items as they were.
      order.services = change(order.services ?? [], itemIn(call));
    },
  };
}
