import { operation } from '../data/request/operation';
import { reading, service } from '../data/request/service';

// The order that staff are building lies at the server, which answers each change with the whole order.

const standard = ['customerInfo', 'orderInfo'] as const;

export const torvekMobileShoppingCart = service({
  ...reading({
    getOrder: operation({ name: 'TorvekMobileShoppingCart.Order', required: ['orderInfo'] }),
    getPriceLocationInfo: operation({
      name: 'TorvekMobileShoppingCart.PriceLocationInfo',
      required: ['tqLoc', 'mfrCtlNo', 'itemNo', 'groupSerial', 'sourceLoc'],
    }),
  }),
  addItems: operation({ name: 'TorvekMobileShoppingCart.AddItems', required: [...standard, 'itemList'] }),
  updateItems: operation({
    name: 'TorvekMobileShoppingCart.UpdateItems',
    required: [...standard, 'itemInfo'],
  }),
  removeItem: operation({
    name: 'TorvekMobileShoppingCart.RemoveItem',
    required: [...standard, 'itemInfo'],
    // With its last line the order is gone.
    complete: (reply) => (reply.orderCtlNo ? reply : null),
  }),
  updateMultipleItemFields: operation({
    name: 'TorvekMobileShoppingCart.UpdateMultipleItemFields',
    required: [...standard, 'itemInfo'],
  }),
  updateItemSourcing: operation({
    name: 'TorvekMobileShoppingCart.UpdateItemSourcing',
    required: [...standard, 'itemInfo', 'sourcingInfo'],
  }),
  autoSourcing: operation({
    name: 'TorvekMobileShoppingCart.AutoSourcing',
    required: ['orderInfo', 'autoSourcingInfo'],
  }),
  updateHeaderField: operation({
    name: 'TorvekMobileShoppingCart.UpdateHeaderField',
    required: [...standard, 'fieldName'],
  }),
  updateMiniHeaderInfo: operation({
    name: 'TorvekMobileShoppingCart.UpdateMiniHeaderInfo',
    required: [...standard, 'headerInfo'],
  }),
  saveAsOrder: operation({
    name: 'TorvekMobileShoppingCart.SaveAsOrder',
    required: ['orderCtlNo', 'tqLoc'],
  }),
  saveAsQuote: operation({
    name: 'TorvekMobileShoppingCart.SaveAsQuote',
    required: ['orderCtlNo', 'tqLoc'],
  }),
});

const ofOrder = ['tqLoc', 'orderCtlNo', 'customerNo'] as const;

export const order = service({
  createEmptyOrder: operation({ name: 'Order.EmptyOrder', required: ['customerInfo'] }),
  deleteOrder: operation({ name: 'Order.DeleteOrder', required: ['orderInfo'] }),
  updateShipToOverride: operation({ name: 'Order.UpdateShipToOverrideSP', required: ofOrder }),
  deleteShipToOverride: operation({ name: 'Order.DeleteShipToOverrideSP', required: ofOrder }),
});

// What belongs to such an order.
export const shipToOverride = operation({ name: 'Order.shipToOverrideSP', required: ofOrder });
export const vasItems = operation({
  name: 'VasCode.VasItems',
  required: ['VAS_TYPE', 'VAS_LINE_NO', 'VAS_TQ_LOC', 'VAS_CTL_NO'],
});
export const orderNotebooks = operation({
  name: 'TorvekMobileShoppingCart.Notebooks',
  params: { notebook_Source: 'OCN', keyLineNo: '0' },
  required: ['notebook_Source', 'keyCtlNo', 'keyLineNo'],
});
export const vasCodes = operation({ name: 'TqMobileLists.VasCodes', rows: 'VAS_CODES' });
export const geoCodeCountries = operation({ name: 'Order.GeoCodeCountries' });
