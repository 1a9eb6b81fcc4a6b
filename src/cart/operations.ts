/*
 * Describes the requests about orders, their lines and the checkout: which fields each one needs,
 * which kinds of data it shows or changes, and what its reply has to hold. Staff build an order
 * through torvekMobileShoppingCart and order, while guests and customers go through checkout. Both
 * kinds end up changing 'orders', the same word under which the lists of lines and sources say
 * what they show. Fields and settings that several operations share stand in constants, so a
 * change to one of those reaches each operation that spreads or names it.
 */
import { ERROR_GENERAL, Refusal } from '../data/request/error-codes';
import { operation } from '../data/request/operation';
import { service } from '../data/request/service';

// The order that staff are building lies at the server, which answers each change with the whole order.

const standard = ['customerInfo', 'orderInfo'] as const;

/**
 * Most changes name orderCtlNo under answers. The removal of a line can't, so its complete passes
 * on a reply with a number and turns one without into null, which callers have to expect. The
 * pattern in updateMiniHeaderInfo matches any message that doesn't begin with its prefix: "OE0409
 * ERROR: 902" matches, "OE0409 ERROR: 903 ..." doesn't.
 */
export const torvekMobileShoppingCart = service({
  getOrder: operation({
    name: 'TorvekMobileShoppingCart.Order',
    shows: [],
    required: ['orderInfo'],
    // Runs on the reply before a caller gets it. One with orderCtlNo "900001" is handed on as it
    // is; an empty or absent number ends in a Refusal, so callers needn't look for it again.
    complete(reply) {
      if (!reply.orderCtlNo) throw new Refusal(ERROR_GENERAL);
      return reply;
    },
  }),
  getPriceLocationInfo: operation({
    name: 'TorvekMobileShoppingCart.PriceLocationInfo',
    shows: [],
    required: ['tqLoc', 'mfrCtlNo', 'itemNo', 'groupSerial', 'sourceLoc'],
  }),
  addItems: operation({
    name: 'TorvekMobileShoppingCart.AddItems',
    changes: ['orders'],
    required: [...standard, 'itemList'],
    answers: 'orderCtlNo',
    options: { failureMessage: 'There was a problem adding the item to the cart' },
  }),
  updateItems: operation({
    name: 'TorvekMobileShoppingCart.UpdateItems',
    changes: ['orders'],
    required: [...standard, 'itemInfo'],
    answers: 'orderCtlNo',
    options: { failureMessage: 'There was a problem updating the item' },
  }),
  removeItem: operation({
    name: 'TorvekMobileShoppingCart.RemoveItem',
    changes: ['orders'],
    required: [...standard, 'itemInfo'],
    // With its last line the order is gone.
    complete: (reply) => (reply.orderCtlNo ? reply : null),
    options: { failureMessage: 'There was a problem removing the item from the cart' },
  }),
  updateMultipleItemFields: operation({
    name: 'TorvekMobileShoppingCart.UpdateMultipleItemFields',
    // Whoever shows the order ends what is tried out there: without an answer that would go on for ever.
    changes: [],
    required: [...standard, 'itemInfo'],
    options: { failureMessage: 'There was a problem updating the item' },
  }),
  updateItemSourcing: operation({
    name: 'TorvekMobileShoppingCart.UpdateItemSourcing',
    changes: ['orders'],
    required: [...standard, 'itemInfo', 'sourcingInfo'],
    answers: 'orderCtlNo',
    options: { failureMessage: 'There was a problem updating the line item sourcing' },
  }),
  autoSourcing: operation({
    name: 'TorvekMobileShoppingCart.AutoSourcing',
    changes: ['orders'],
    required: ['orderInfo', 'autoSourcingInfo'],
    answers: 'orderCtlNo',
    options: { failureMessage: 'There was a problem auto sourcing the line item' },
  }),
  updateHeaderField: operation({
    name: 'TorvekMobileShoppingCart.UpdateHeaderField',
    changes: ['orders'],
    required: [...standard, 'fieldName'],
    answers: 'orderCtlNo',
  }),
  updateMiniHeaderInfo: operation({
    name: 'TorvekMobileShoppingCart.UpdateMiniHeaderInfo',
    changes: ['orders'],
    required: [...standard, 'headerInfo'],
    answers: 'orderCtlNo',
    options: {
      failureMessage: 'There was a problem updating the order header',
      // These are told in a box of their own.
      showServerError: /^(?!OE0409 ERROR: 903)/,
    },
  }),
  saveAsOrder: operation({
    name: 'TorvekMobileShoppingCart.SaveAsOrder',
    changes: ['orders'],
    adds: true,
    required: ['orderCtlNo', 'tqLoc'],
  }),
  saveAsQuote: operation({
    name: 'TorvekMobileShoppingCart.SaveAsQuote',
    changes: ['orders'],
    adds: true,
    required: ['orderCtlNo', 'tqLoc'],
  }),
});

/** Sent with each step of a checkout; the answer says what the order costs by now, and when it can arrive. */
export interface StepReply {
  /**
   * The group may be absent, and so may each date in it: readers have to check both levels.
   */
  readonly expDelDts?: {
    readonly groundDelDate?: string;
    readonly twoDayDelDate?: string;
    readonly nextDayDelDate?: string;
  };
  /** Such as "$1,234.50". */
  readonly salesTaxTotal?: string | number;
  /**
   * Comes as text or as a number, like the tax, so it can't go into a sum before it is converted.
   */
  readonly totalFrt?: string | number;
}

/**
 * Spread into the three steps that report costs, after their own entries, so a key added here wins
 * over the same key there. The empty reply only carries the type StepReply; it holds no values at
 * run time.
 */
const step = { token: true, ofAccount: true, reply: {} as StepReply } as const;
/**
 * The three card operations below are shallow copies of this one, each with an ACTION of its own:
 * A, U or D. That leaves CUSTOMER_NO for callers to give. Params added here would be replaced by
 * those of the copies, not merged with them.
 */
const chargeCardUpdate = operation({
  name: 'CheckoutMain.ChargeCardUpdate',
  changes: ['payment cards'],
  required: ['ACTION', 'CUSTOMER_NO'],
  token: true,
});

// The cart of guests and customers, which the server knows from the checkout on.
export const checkout = service({
  synchronizeShoppingCart: operation({
    name: 'TorvekMobileShoppingCart.SynchronizeShoppingCart',
    changes: [],
    ofAccount: true,
    params: { BUS_ACTION: 'providesValidation' },
    required: ['items'],
    answers: 'ocn',
    reply: {} as { ocn: string },
  }),
  updateShippingAndOrderFields: operation({
    name: 'TorvekMobileShoppingCart.UpdateShippingAndOrderFields',
    changes: [],
    ...step,
  }),
  updateOrderFields: operation({ name: 'CheckoutMain.UpdateOrderFields', changes: [], ...step }),
  updateBillingAndOrderFields: operation({
    name: 'CheckoutMain.UpdateBillingAndOrderFields',
    changes: [],
    ...step,
  }),
  completeOrder: operation({
    name: 'TorvekMobileShoppingCart.CompleteOrder',
    changes: ['orders'],
    ofAccount: true,
    token: true,
    answers: 'ocn',
    reply: {} as { ocn: string },
  }),
  addPaymentCard: { ...chargeCardUpdate, params: { ACTION: 'A' } },
  updatePaymentCard: { ...chargeCardUpdate, params: { ACTION: 'U' } },
  deletePaymentCard: { ...chargeCardUpdate, params: { ACTION: 'D' } },
});

/**
 * Shared by reading, updating and deleting an override of the address: a name added here is
 * required in all three.
 */
const ofOrder = ['tqLoc', 'orderCtlNo', 'customerNo'] as const;

/**
 * Creating an order has to answer with its orderCtlNo, since later requests name the order by it.
 * Deleting one asks for no such answer.
 */
export const order = service({
  createEmptyOrder: operation({
    name: 'Order.EmptyOrder',
    changes: ['orders'],
    adds: true,
    required: ['customerInfo'],
    answers: 'orderCtlNo',
  }),
  deleteOrder: operation({
    name: 'Order.DeleteOrder',
    changes: ['orders'],
    required: ['orderInfo'],
    options: { failureMessage: 'There was a problem deleting the order' },
  }),
  updateShipToOverride: operation({
    name: 'Order.UpdateShipToOverrideSP',
    changes: ['orders'],
    required: ofOrder,
  }),
  deleteShipToOverride: operation({
    name: 'Order.DeleteShipToOverrideSP',
    changes: ['orders'],
    required: ofOrder,
  }),
});

// What belongs to such an order.
export const shipToOverride = operation({ name: 'Order.shipToOverrideSP', shows: [], required: ofOrder });
/**
 * Asks for the line by VAS_LINE_NO and takes no VAS_CODE, whereas the changes in vasCode need the
 * code and not the line.
 */
export const vasItems = operation({
  name: 'VasCode.VasItems',
  shows: ['orders'],
  required: ['VAS_TYPE', 'VAS_LINE_NO', 'VAS_TQ_LOC', 'VAS_CTL_NO'],
});
/**
 * The two fixed params are sent as text, the 0 as well. Callers give only keyCtlNo, the number of
 * the order.
 */
export const orderNotebooks = operation({
  name: 'TorvekMobileShoppingCart.Notebooks',
  shows: ['notes'],
  params: { notebook_Source: 'OCN', keyLineNo: '0' },
  required: ['keyCtlNo'],
});
// Where a line comes from, and who sells it.
export const sourceLocations = operation({
  name: 'TqMobileLists.TorvekMobileSourcingList',
  shows: ['orders'],
  required: [
    'mfrCtlNo',
    'groupSerial',
    'itemNo',
    'orderLineNo',
    'prodGroupNo',
    'tqLoc',
    'customerNo',
    'orderCtlNo',
  ],
  rows: 'sourcingList',
  options: { timeout: 60_000 },
});
/**
 * Requires nothing, so it can be asked before there is an order or a customer.
 */
export const branches = operation({ name: 'Lists.BranchList', shows: [] });
/**
 * The fixed params say what the sourcing is for, and the four required fields say which product it
 * is. No order has to exist.
 */
export const defaultSuppliers = operation({
  name: 'Sourcing.DefaultSuppliers',
  shows: [],
  params: { sourceForCd: 'O', sourceForSeqNo: '0', sourceForCtlNo: '', sourceForTqLoc: '' },
  required: ['mfrCtlNo', 'groupSerial', 'tqLoc', 'itemNo'],
});
/**
 * These names are in capitals, unlike those of sourceLocations: fields gathered for the one have
 * to be renamed for the other.
 */
export const supportPlans = operation({
  name: 'SupplierSalesSupport.OrderItemRebates',
  shows: [],
  required: [
    'TQ_LOC',
    'MFR_CTL_NO',
    'CUSTOMER_NO',
    'GROUP_SERIAL',
    'ORDER_CTL_NO',
    'ORDER_LINE_NO',
    'ORDER_LINE_SUF',
  ],
});
/**
 * The entry rows names the part of the reply that holds the list, as sourcingList does for the
 * sources.
 */
export const vasCodes = operation({ name: 'TqMobileLists.VasCodes', shows: [], rows: 'VAS_CODES' });
export const geoCodeCountries = operation({ name: 'Order.GeoCodeCountries', shows: [] });

/**
 * Identifies an item for creating, updating and deleting alike.
 */
const ofItem = ['VAS_TYPE', 'VAS_CODE', 'VAS_CTL_NO', 'VAS_TQ_LOC'] as const;

/**
 * Only creating is marked with adds. All three change 'orders', which is what vasItems shows.
 */
export const vasCode = service({
  createVasItem: operation({
    name: 'VasCode.CreateVasitems',
    changes: ['orders'],
    adds: true,
    required: ofItem,
  }),
  updateVasItem: operation({ name: 'VasCode.UpdateVasitems', changes: ['orders'], required: ofItem }),
  deleteVasItem: operation({ name: 'VasCode.DeleteVasitems', changes: ['orders'], required: ofItem }),
});
