/*
 * Answers where an item can be had, which suppliers have it, and what a supplier adds to the sale
 * of an order line. Each operation finds its product, supplier or line from the call's parameters,
 * turns it into rows and hands these to page. The first two treat an unknown product mildly, with
 * no rows or a cost of 0, while the rebates go through orderOf and lineOf and are refused when the
 * order or line can't be used.
 */
import type { Line } from '../company/book/documents.ts';
import { organisation, upTo } from '../company/organisation.ts';
import { findProduct, type Product } from '../company/products/catalogue.ts';
import { centers, isExcess, stockAt } from '../company/products/stock.ts';
import { addressOf, type Supplier, suppliersOf } from '../company/suppliers.ts';
import { type Operations, page } from '../operation.ts';
import { supportOf } from './line-prices.ts';
import { lineOf, orderOf } from './staff-orders.ts';

export const sourcing: Operations = {
  'Sourcing.AllLocations': {
    signedIn: 'ULDA',
    required: ['tqLoc', 'itemNo', 'mfrCtlNo', 'groupSerial'],
    answer(call) {
      const { tqLoc = '', itemNo, showAllBranches } = call.params;
      const product = findProduct(itemNo);
      const { locations, branches } = call.company.get(organisation);
      const home = locations.get(tqLoc);
      // An unknown item or location gives an empty page, not a refusal.
      if (!product || !home) return page(call, []);
      // Unless all branches are asked for, only those under the same division as the asking
      // location are kept. The centers aren't filtered this way and are added for any division.
      const division = upTo('DIV', home);
      const near = branches.filter(
        ({ id }) => showAllBranches === 'Y' || upTo('DIV', locations.get(id)!) === division,
      );
      const rows = [
        ...near.map(({ id, name }) => locationRow(product, id, name, 'S')),
        ...centers.map(({ id, name }) => locationRow(product, id, name, 'W')),
      ];
      // Places with nothing to sell are left out, except the asking location, which keeps its row
      // even at 0.
      return page(
        call,
        rows.filter((row) => row.CALC_AVAIL_TO_SELL > 0 || row.TQ_LOC === tqLoc),
      );
    },
  },
  'Sourcing.DefaultSuppliers': {
    signedIn: 'ULDA',
    required: ['mfrCtlNo', 'groupSerial', 'tqLoc', 'itemNo'],
    answer(call) {
      const { mfrCtlNo, itemNo } = call.params;
      const product = findProduct(itemNo);
      // The first supplier in the list is the default one, so the order that suppliersOf gives
      // matters.
      return page(
        call,
        suppliersOf(call.company, mfrCtlNo).map((supplier, index) => supplierRow(supplier, !index, product)),
      );
    },
  },
  'SupplierSalesSupport.OrderItemRebates': {
    signedIn: 'ULDA',
    required: [
      'TQ_LOC',
      'MFR_CTL_NO',
      'CUSTOMER_NO',
      'GROUP_SERIAL',
      'ORDER_CTL_NO',
      'ORDER_LINE_NO',
      'ORDER_LINE_SUF',
    ],
    answer(call) {
      const { TQ_LOC, ORDER_CTL_NO, ORDER_LINE_NO } = call.params;
      // orderOf expects the names of the orderInfo block, so the parameters are renamed. Its
      // refusals hold here as well: a closed order shows no rebates.
      const order = orderOf(call, { tqLoc: TQ_LOC, orderCtlNo: ORDER_CTL_NO });
      return page(call, plansFor(lineOf(order, ORDER_LINE_NO)));
    },
  },
};

/**
 * The cost is taken as 70 percent of the product's price, so a price of 10 gives 7. Without a
 * product it is 0.
 */
function supplierRow(supplier: Supplier, isDefault: boolean, product?: Product) {
  const { line1, city, state, postal } = addressOf(supplier);
  return {
    SUP_LOC_NO: supplier.SupplierNo,
    SUP_LOC_NAME: supplier.SupplierName,
    SUP_ADDR_LINE_1: line1.toUpperCase(),
    SUP_ADDR_LINE_2: '',
    SUP_ADDR_LINE_3: '',
    SUP_CITY: city.toUpperCase(),
    SUP_STATE: state,
    SUP_ZIP: postal,
    SUP_ZIP_PLUS_4: '',
    SUP_PHONE_1: supplier.SupplierPhone,
    SUP_PHONE_2: supplier.SupplierSecPhone,
    DEFAULT_SUPPLIER_FLAG: isDefault ? 'Y' : 'N',
    PURCHASE_ALLOWED: supplier.SupplierActive,
    UNIT_COST: (product?.price ?? 0) * 0.7,
  };
}

/** What a supplier gives towards the sale: a part of the cost ("D"), a factor ("M") or an amount ("N"). */
function plansFor({ product, cost }: Line) {
  const support = supportOf(product);
  // A line described by hand has no product, and some products have no support; neither has plans.
  if (!product || !support) return [];
  // Type N carries money in NET_VALUE, the others a number in PERCENT. For M that number is a
  // factor, not a percentage, so readers must look at the type first.
  const plan = (description: string, type: 'D' | 'M' | 'N', retained: number, shared: number) => ({
    PLAN_DESC: description,
    PLAN_TYPE_DESC: type === 'N' ? 'Rebate' : 'Deviated Cost',
    QUOTE_NUMBER: type === 'M' ? '' : `Q${product.itemNo}`,
    DISCOUNT_TYPE: type,
    S_DISCOUNT_TYPE: type,
    ...(type === 'N'
      ? { NET_VALUE: retained, S_NET_VALUE: shared }
      : { PERCENT: retained, S_PERCENT: shared }),
    START_DATE: '2026-01-01',
    END_DATE: '2027-12-31',
  });
  // The support is a fraction and the cost is in cents. With 0.1 and 5,000 cents the part is 10
  // percent, the amount 5 dollars and the factor below 0.9. The shared values stand for half the
  // support: 5, 2.5 and 0.95.
  const [part, amount] = [support * 100, (cost * support) / 100];
  return [
    plan(`${product.brand.name} End User Support`, 'D', part, part / 2),
    plan('Volume Rebate', 'N', amount, amount / 2),
    plan('Stocking Program', 'M', 1 - support, 1 - support / 2),
  ];
}

/**
 * Only a center (W) allows purchases; a transfer is allowed from either type. The quantities start
 * at 0, as nothing has been requested yet.
 */
function locationRow(product: Product, id: string, name: string, type: 'S' | 'W') {
  return {
    ROW_ID: id,
    TQ_LOC: id,
    TQ_LOC_NAME: name.toUpperCase(),
    LOCATION_DESC: name,
    LOCATION_TYPE: type,
    CALC_AVAIL_TO_SELL: stockAt(product, id),
    EXCESS_FLAG: isExcess(product, id) ? 'Y' : 'N',
    LOT_TRACKING_FLAG: 'N',
    STORE_ROOM_NO: '000',
    PURCHASE_ALLOWED: type === 'W' ? 'Y' : 'N',
    PURCHASE_QTY: 0,
    TRANSFER_ALLOWED: 'Y',
    TRANSFER_QTY: 0,
    REQUEST_STATUS: '',
    REQ_CTL_NO: '',
    STOCK_ORDER_FLAG: 'N',
  };
}
