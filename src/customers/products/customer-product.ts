import { flag, number, record, text } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { user } from '../../data/session/current';
import { toLower, toProperCase } from '../../foundation/text';
import { Product } from '../../products/records/product';
import { productStore } from '../../products/records/products';
import { ownPictureAddress } from '../../products/records/texts';
import * as server from '../operations';

/** Lists of a customer's products name their columns in capitals, some with a beginning of their own. */
const fieldsAs = (prefix: string) => {
  const named = (name: string) => ({ mapping: prefix + name });
  return {
    itemNo: text(named('ITEM_NO')),
    mfrCtlNo: text(named('MFR_CTL_NO')),
    groupSerial: text(named('GROUP_SERIAL')),
    manufacturerName: text({ ...named('MFR_NAME'), convert: toProperCase }),
    manufacturerPartNo: text(named('MFG_PART_NO')),
    fullSizeImagePath: text({ ...named('PRIMARY_IMAGE'), convert: ownPictureAddress }),
    defaultSalesUom: text({ ...named('defaultSalesUom'), default: 'EA' }),
    defaultSalesUomDescription: text({
      ...named('defaultSalesUomDescription'),
      default: 'Each',
      convert: toLower,
    }),
    defaultSalesUomQty: number({ ...named('defaultSalesUomQty'), default: 1 }),

    unitPrice: number({ ...named('UNIT_PRICE'), allowNull: true }),
    unitSellPrice: number(named('UNIT_SELL_PRICE')),
    marketPrice: number(named('MARKET_PRICE')),
    incidentalPrice: number(named('INCIDENTAL_PRICE')),
    priceIncrease: flag(named('PRICE_INCREASE')),
    priceSourceDesc: text(named('PRICE_SOURCE_DESC')),
    rebateFlag: flag(named('REBATE_FLAG')),
    skipLockPricing: number(named('SKIP_LOCK_PRICING')),
    customerCost: number(named('CUSTOMER_COST')),
    tqCost: number(named('TQ_COST')),
    sssCustCost: number(named('SSS_CUST_COST')),
    sssFinalCost: number(named('SSS_FINAL_COST')),
    costSource: text(named('COST_SOURCE')),
    costSourceDesc: text(named('COST_SOURCE_DESC')),
    grossProfitPct: number(named('GROSS_PROFIT_PCT')),

    locInv: number(named('TQ_LOC_AVAIL')),
    dcInv: number(named('SRV_DC_AVAIL')),
    allDcInv: number(named('ALL_DC_AVAIL')),
    corpInv: number(named('CORP_AVAIL')),
    corpInterchangeAvail: number(named('CORP_INTERCHANGE_AVAIL')),
    minimumTransferQty: number(named('TRANSFER_MIN_QTY')),
    hasSupplierAvailability: flag(named('SUP_CON_AVAIL')),
    isSupplierConnect: flag(named('IS_SUPPLIER_CONNECT')),
    hasAddOnItems: flag(named('HAS_ADD_ON_ITEMS')),
    hasMultipleUom: flag(named('HAS_MULTIPLE_UOM')),
    supplierCutoffRush: text(named('SUPPLIER_CUT_OFF_RUSH')),
    supplierCutOffSameDay: text(named('SUPPLIER_CUT_OFF_SAME_DAY')),
    supplierPastRush: text(named('SUPPLIER_PAST_RUSH')),
    supplierPastSameDate: text(named('SUPPLIER_PAST_SAME_DAY')),
    supLocName: text(named('SUP_LOC_NAME')),
    /** In all lists under this name. */
    T_ITEM_DESCR: text(),
  };
};

/** A product as the lists of a customer have it, with that customer's price. */
export class CustomerProduct extends record('customer_product', fieldsAs(''), { base: Product }) {
  /** All that stand in no catalogue have the same item number. */
  static override readonly keyNames = ['itemNo', 'tqno', 'manufacturerPartNo'];

  override get shortDescriptions() {
    return { [user.language]: this.T_ITEM_DESCR };
  }

  override get tqno() {
    return this.mfrCtlNo + this.groupSerial;
  }
}

/** One that would go with what the customer buys. */
export class TopProduct extends record(
  'customer_top_product',
  { ...fieldsAs('T_'), incidentalQualify: text({ mapping: 'T_INCIDENTAL_QUALIFY' }) },
  { base: CustomerProduct },
) {}

/** Products that were bought with one. */
export const AlsoBought = productStore({
  model: CustomerProduct,
  source: serverSource(server.alsoBoughtItems),
  paging: true,
});
/** Products that go with one, for a customer. */
export const RelatedProducts = productStore({
  model: CustomerProduct,
  source: serverSource(server.relatedProducts),
  paging: true,
});
/** What a customer buys most often. */
export const FrequentlyPurchased = productStore({
  model: CustomerProduct,
  source: serverSource(server.frequentlyPurchasedItems),
  paging: true,
});
/** What a customer might buy of a product group, `PROD_TYPE`. */
export const TopProducts = productStore({
  model: TopProduct,
  source: serverSource(server.addOnItems),
  paging: true,
});
