import { UNCATALOGUED } from '../../../data/constants';
import { user } from '../../../data/session/current';
import {
  any,
  bodyOf,
  boolean,
  date,
  each,
  flag,
  modified,
  number,
  record,
  storeOf,
  text,
} from '../../../data/record';
import { serverRoots } from '../../../data/request/server-roots';
import { exact } from '../../../foundation/number';
import { toProperCase } from '../../../foundation/text';
import { areEqual } from '../../../foundation/values';
import type { Params } from '../../../data/store';
import { Product } from '../../../products/records/product';
import { trimmed } from '../../../products/records/texts';
import { currencies, shown } from './currencies';
import { Sources } from './source';

/** An update sends a group as soon as any of its fields has changed. */
const itemInfo = [
  'unitCost',
  'unitSellPrice',
  'opQtyOrdered',
  'updatePOCost',
  'custStockNo',
  'itemNo',
  'promsdDelivDt',
  'mfrCtlNo',
  'groupSerial',
  'mfgPartNo',
  'custPoLineNo',
  'custComment',
  'affectUsageFlag',
  'priceOverrideReason',
  'compAssocFlag',
  'priceCompFlag',
  'stockingUOM',
  'salesUOM',
  'defaultUOMQty',
  'tqno',
  'reprice',
] as const;

const moreInfo = [
  'inboundFrt',
  'outboundFrt',
  'specialRate',
  'taxCode',
  'shipDate',
  'shipDateDesc',
  'custBinLocation',
  'leadTime',
  'leadTimeInterval',
  'itemSubstituted',
  'requestor',
  'endUser',
  'taxAmt',
  'costCenter',
  'leadTimeComments',
] as const;

const schedule = ['scheduleLineNo', 'scheduleProcessDate', 'schCustReleaseNo'] as const;

const withoutBrackets = (given: string) => given.replace(/[()]/g, '');

/** Letters for where a cost comes from; the first that fits. */
const costLetters: readonly (readonly [RegExp, string])[] = [
  [/^(O[V2-6]|MA)$/, 'M'],
  [/^M[I2-6]$/, 'C'],
  [/^RB$/, 'R'],
  [/^P[I2-6]$/, 'P'],
  [/^R[C2-6]$/, 'A'],
];

/** "abc.jpg" as "abc_small.jpg". */
const smallName = (name: string) => {
  const [start = '', ending] = name.split('.');
  return ending === undefined ? name : `${start}_small.${ending}`;
};

/** Amounts of a line, and whether its purchase takes them too. */
export type Amounts = Pick<OrderLine, 'unitSellPrice' | 'unitCost' | 'updatePOCost'>;

export interface Trial {
  /** Where they are tried out. */
  readonly page?: string;
  readonly before: Amounts;
  readonly tried: Amounts;
  /** The server was to work them out, and nobody has heard which. */
  readonly isUnheard?: boolean;
  /** What the order was when that began. */
  readonly orderTypeCd?: string;
}

/** A line of an order at the server; the order's screens show it like a product of the catalogue. */
export class OrderLine extends record(
  'order line',
  {
    /** Its number on the order: one product can stand on several lines. */
    orderLineNo: text(),
    ...each(text(), ['orderLineSuf', 'cmpntLineNo', 'shortDesc', 'catalogDesc', 'masterItemDesc']),
    ...each(text(), ['itemStatusDesc', 'itemComment1', 'itemComment2', 'custComment']),
    ...each(text(), ['mfgPartNo', 'mfrDesc', 'mfrImage', 'mfrImageName', 'itemImageName', 'prodGroupNo']),
    ...each(text(), ['custStockNo', 'custPoLineNo', 'custBinLocation', 'costCenter', 'endUser', 'requestor']),
    ...each(text(), ['custStockNoError', 'custPoLineNoError', 'custBinLocationError', 'endUserError']),
    ...each(text(), ['requestorError', 'grossProfitError', 'lineMustShipCompleteError', 'saveErrorDesc']),
    ...each(text(), ['leadTime', 'leadTimeComments', 'leadTimeInterval', 'shipDateDesc', 'shipStatus']),
    ...each(text(), ['salesUOM', 'stockingUOM', 'UOfMCd', 'salesUOMUnitPrice', 'specialRate', 'taxCode']),
    ...each(text(), ['priceCompFlag', 'priceOverrideReason', 'priceOverrideUserid', 'howPricedFlag']),
    ...each(text(), ['paType', 'paType2', 'paType3', 'promotionNo', 'freightAdded', 'costChange']),
    ...each(text(), ['scheduleLineNo', 'scheduleSeqNo', 'scheduleTotalSeqNo', 'schCustReleaseNo']),
    ...each(text(), ['sysconBranch', 'sysconBranch2', 'sysconBranch3', 'sysconNo', 'sysconNo2', 'sysconNo3']),
    ...each(text(), ['ediChgFlag', 'ediDiscrepancy', 'ediLineNo', 'ediOrderCtlNo', 'functionalCurrencyCd']),
    ...each(text(), [
      'cgcGrpCd',
      'cleanPartNo',
      'compAssocFlag',
      'deleteFlag',
      'deleteOption',
      'manCostFlag',
    ]),
    ...each(text(), ['itemSubstituted', 'lastUpdPgm', 'moAssocFlag', 'noSubFlag', 'ownership', 'ppifEdpNo']),
    ...each(text(), [
      'regularSalesItem',
      'schAtComponentLevel',
      'scrunchPartNo',
      'sourcingItem',
      'stkNoFlag',
    ]),
    ...each(text(), ['supplierNo', 'trnReqFlag', 'validProductGroups', 'workOrderFlag', 'abilityOne']),
    ...each(text(), ['creationUserid', 'lastUpdUserid']),
    ...each(text(), ['locationType1', 'locationType2', 'locationType3', 'locationType4', 'locationType5']),
    locationType6: text(),
    mfrName: text({ convert: toProperCase }),
    /** Asks the server to work the price out anew. */
    reprice: text(),
    costSource: text(),
    ...each(text({ convert: withoutBrackets }), ['costSourceDesc', 'priceSourceDesc']),

    opQtyOrdered: number(),
    ...each(number(), ['opQtyBilled', 'opQtyShipped', 'opTotShip', 'allocatedQty', 'sourcedQty']),
    ...each(number(), ['salesUOMQty', 'salesUOMQtyOrdered', 'salesConvFactor', 'transferMinQty']),
    ...each(number(), ['xmlCancelQty', 'xmlReturnQty', 'allDCAvail', 'delayPickDays']),
    ...each(number(), ['cmpntLineNoWithOpenPO', 'cmpntLineNoWithOpenPOAtDC', 'componentLinesSourced']),
    /** In the customer's currency. */
    unitSellPrice: number(),
    /** In the location's currency, unlike all other amounts without "exch". */
    unitCost: number(),
    ...each(number(), ['unitSellPrice2', 'unitSellPrice3', 'custSalesUOMUnitPrice', 'extPrice', 'oldPrice']),
    ...each(number(), ['listPrice', 'listPriceExt', 'indexCardPrice', 'lastSoldPrice', 'paCalcPrice']),
    ...each(number(), ['customerCost', 'finalCost', 'originalCost', 'fulfillmentCost', 'repriceSSSCost']),
    ...each(number(), ['supplierSalesSupportCost', 'priceBasis', 'grossProfitPct']),
    ...each(number(), ['inboundFrt', 'outboundFrt', 'taxAmt', 'taxPct', 'gstTax', 'pstTax']),
    ...each(number(), ['exchCustomerCost', 'exchExtPrice', 'exchGrossProfit', 'exchInboundFrt']),
    ...each(number(), ['exchOutboundFrt', 'exchTaxAmt', 'exchUnitCost', 'exchUnitSellPrice']),
    ...currencies,
    commercialCurrencyCd: text(),
    currencyCustomerCost: shown('customerCost', 'exchCustomerCost'),
    currencyExtPrice: shown('extPrice', 'exchExtPrice'),
    currencyInboundFrt: shown('inboundFrt', 'exchInboundFrt'),
    currencyOutboundFrt: shown('outboundFrt', 'exchOutboundFrt'),
    currencyTaxAmt: shown('taxAmt', 'exchTaxAmt'),
    currencyUnitCost: shown('exchUnitCost', 'unitCost'),
    currencyUnitSellPrice: shown('unitSellPrice', 'exchUnitSellPrice'),

    /** How many there are at seven places. */
    ...each(number(), ['avail1', 'avail2', 'avail3', 'avail4', 'avail5', 'avail6', 'avail7']),
    ...each(text(), ['avail1TQLoc', 'avail2TQLoc', 'avail3TQLoc', 'avail4TQLoc', 'avail5TQLoc']),
    ...each(text(), ['avail6TQLoc', 'avail7TQLoc']),
    ...each(flag(), ['excessInventory1', 'excessInventory2', 'excessInventory3', 'excessInventory4']),
    ...each(flag(), ['excessInventory5', 'excessInventory6']),

    ...each(date('Y-m-d'), ['closureDate', 'custAckDate', 'custReqDate', 'expDeliveryDate', 'expediteDate']),
    ...each(date('Y-m-d'), ['internalExpDate', 'promsdDelivDt', 'scheduleProcessDate', 'shipDate']),
    shipperShipDate: date('Y-m-d'),
    ...each(date('Y-m-d H:i:s.u'), ['creationTmstmp', 'lastUpdTmstmp']),

    ...each(flag(), ['affectUsageFlag', 'bomItemFlag', 'costAvail', 'hasScheduledItems', 'nbFlag']),
    ...each(flag(), ['nbReadFlag', 'priceOverride', 'receivedFlag', 'taaCompliant', 'updatePOCost']),
    ...each(boolean(), ['costCenterRequired', 'custBinLocationRequired', 'custPoLineNoRequired']),
    ...each(boolean(), ['custStockNoRequired', 'endUserRequired', 'requestorRequired']),
    ...each(boolean(), [
      'hasAddOnItems',
      'hasAssets',
      'hasComponentLineError',
      'hasComponentSchedulingError',
    ]),
    ...each(boolean(), ['hasCostSavings', 'hasExcess', 'hasFatalErrors', 'hasFulfillment', 'hasHazardous']),
    ...each(boolean(), ['hasMultipleUOM', 'hasNotebook', 'hasOpenPO', 'hasOpenPOAtDC', 'hasOpenRequest']),
    ...each(boolean(), ['hasOpportunities', 'hasSaveError', 'hasSecInterchange', 'hasTransmittedLine']),
    ...each(boolean(), ['hasTransmittedXfer', 'hasVAS', 'hasWORebate', 'hasXref', 'isEdi', 'isEditable']),
    ...each(boolean(), ['isIncidentalPricing', 'isIncidentalQualify', 'isMTO', 'isMassUpload', 'isSourced']),
    ...each(boolean(), ['delayPickedItem', 'deliveryAndDueDateMismatch', 'governmentPricing']),
    ...each(boolean(), ['immediatePick', 'obsolete', 'pickedItem', 'priceCompliance', 'priceIncrease']),
    ...each(boolean(), ['priceLocked', 'scheduleExists', 'supConAvailable', 'supConCapable']),
    ...each(boolean(), ['supConSearchAllowed', 'supConZcodeExist']),

    ...each(any(), ['defaultUOMQty', 'itemComponents']),
    errorList: any<readonly string[] | null>({ convert: trimmed }),
    ...each(any({ persist: false }), ['attributes', 'featuresAndBenefits', 'imageAttributes']),
    ...each(any({ persist: false }), ['primaryAttributes', 'secondaryAttributes']),
    itemSourcing: storeOf(() => Sources),
    /** Amounts that are only tried out at the server: the browser keeps them, to take them back also after a reload. */
    trial: any<Trial | null>(),

    itemInfoChange: modified(itemInfo, { asFlag: true }),
    moreInfoChange: modified(moreInfo, { asFlag: true }),
    ...each(flag({ persist: false }), ['sourcingInfoChange', 'dirty']),
  },
  { base: Product },
) {
  static override readonly keyNames = ['itemNo', 'orderLineNo', 'orderLineSuf'];

  /** What the server has answered last. */
  #held: Params = {};

  // Under the names of the catalogue.

  override get manufacturerName() {
    return this.mfrName;
  }

  override get manufacturerPartNo() {
    return this.mfgPartNo;
  }

  override get manufacturerDescription() {
    return this.mfrDesc;
  }

  override get customerStockNo() {
    return this.custStockNo;
  }

  override get productGroupNo() {
    return this.prodGroupNo;
  }

  override get shortDescriptions() {
    return { [user.language]: this.shortDesc };
  }

  override get tqno() {
    return this.mfrCtlNo + this.groupSerial;
  }

  override get allDcInv() {
    return this.allDCAvail;
  }

  override get minimumTransferQty() {
    return this.transferMinQty;
  }

  override get uom() {
    return this.salesUOM;
  }

  override get qty(): number {
    return this.opQtyOrdered;
  }

  override set qty(quantity: number | null) {
    this.opQtyOrdered = quantity ?? 0;
  }

  override get price() {
    return this.currencyUnitSellPrice;
  }

  override get fullSizeImagePath() {
    return this.itemImageName && `${serverRoots.imgRoot}item/${this.itemImageName}`;
  }

  override get thumbNailImagePath() {
    return this.itemImageName && `${serverRoots.imgRoot}item/${smallName(this.itemImageName)}`;
  }

  // What only a line has.

  /** What it is, whatever its number. */
  get itemKey() {
    return `${this.itemNo}-${this.tqno}`;
  }

  get subtotal() {
    return exact(this.qty * this.price);
  }

  get cost() {
    return this.customerCost;
  }

  /** Any source was added, changed or removed, and the server doesn't know yet. */
  override get sourcingInfoChange() {
    const { itemSourcing } = this;
    const isChanged = itemSourcing.allRows.some((source) => source.phantom || source.isDirty);
    return isChanged || itemSourcing.changes.removed.length > 0;
  }

  override get dirty() {
    return this.itemInfoChange || this.moreInfoChange || this.sourcingInfoChange;
  }

  get unitCostGP() {
    return this.#grossProfit(this.unitCost);
  }

  get customerCostGP() {
    return this.#grossProfit(this.customerCost);
  }

  get finalCostGP() {
    return this.#grossProfit(this.finalCost);
  }

  #grossProfit(cost: number) {
    const price = this.unitSellPrice;
    return price ? ((price - cost) * 100) / price : 0;
  }

  /** What the supplier adds. */
  get supportAmount() {
    return exact(this.unitCost - this.finalCost);
  }

  get supportsSSS() {
    return this.itemNo !== UNCATALOGUED || this.supplierSalesSupportCost !== 0;
  }

  override get errorList(): readonly string[] {
    return [this.stored('errorList') ?? []].flat();
  }

  get lowGP() {
    return this.errorList.some((error) => error.includes('LOW GROSS PROFIT FOUND'));
  }

  /** The cost was typed in. */
  get costOverride() {
    return /^(O[V1-6]|MA)$/.test(this.costSource);
  }

  get costSourceDescCalc() {
    return costLetters.find(([codes]) => codes.test(this.costSource))?.[1] ?? '';
  }

  /** Those that end a trial; null where nothing is left of it. What a colleague has made of the line since stays. */
  get amountsBefore(): Partial<Amounts> | null {
    if (!this.trial) return null;
    const { before, tried, isUnheard } = this.trial;
    const mine = (['unitSellPrice', 'unitCost'] as const).filter(
      (name) => this[name] !== before[name] && (isUnheard || this[name] === tried[name]),
    );
    // Where the line has its former cost again, its purchase may still have the one that was tried.
    const isLeft = mine.length > 0 || (before.updatePOCost && this.unitCost === before.unitCost);
    const names = [...mine, 'updatePOCost'] as const;
    return isLeft ? Object.fromEntries(names.map((name) => [name, before[name]])) : null;
  }

  /** What comes from elsewhere may go on the customer's own account with a carrier. Answers whether anything did. */
  takeBackAccounts() {
    const charged = this.itemSourcing.allRows.filter(({ carrierAcct }) => carrierAcct);
    for (const source of charged) source.carrierAcct = '';
    return charged.length > 0;
  }

  // What is sent, and what comes back.

  /** Takes the line as the server now holds it, but never over what the server hasn't heard yet. */
  takeReply({ itemSourcing: given, qty: _worked, ...item }: Params) {
    this.#held = item;
    const isAsking = this.sourcingInfoChange;
    // Nothing may stand for none; where the answer lacks them, they stay.
    const itemSourcing: unknown = given === undefined ? null : given || [];
    if (isAsking && Array.isArray(itemSourcing)) (this.itemSourcing as Sources).takeOthers(itemSourcing);
    const sources = itemSourcing && !isAsking ? { itemSourcing } : {};
    // Once all is well, the server may have nothing to say of errors.
    this.mergeData(
      { errorList: [], ...item, ...sources, reprice: '', updatePOCost: false },
      { dirty: false },
    );
  }

  /** Takes back what was typed here over something that others have changed since. */
  leaveOthers() {
    const theirs = OrderLine.read(this.#held);
    const isOthers = ([name, before]: readonly [string, unknown]) =>
      name in this.#held && !areEqual(theirs.get(name), before);
    const names = [...this.modified].filter(isOthers).map(([name]) => name);
    this.resetFieldState(names);
    this.setAny(Object.fromEntries(names.map((name) => [name, theirs.get(name)])), { dirty: false });
  }

  /** The change marks, and the fields of every group that has changed. */
  fetchServerData() {
    return {
      ...bodyOf(this, ['orderLineNo', 'dirty', 'itemInfoChange', 'moreInfoChange', 'sourcingInfoChange']),
      ...(this.itemInfoChange && bodyOf(this, itemInfo)),
      ...this.#furtherChanges(),
    };
  }

  #furtherChanges() {
    return {
      ...(this.moreInfoChange && bodyOf(this, moreInfo)),
      ...(this.sourcingInfoChange && bodyOf(this, ['itemSourcing'])),
    };
  }

  /** The same for costs and prices, in other words. */
  fetchServerDataAlt() {
    const body: Record<string, unknown> = {
      ...bodyOf(this, ['orderLineNo', 'dirty']),
      itemInfoChanged: this.itemInfoChange,
      addlInfoChanged: this.moreInfoChange,
      sourcingInfoChanged: this.sourcingInfoChange,
      ...bodyOf(this, ['updatePOCost']),
      dueDateChanged: false,
      ...(this.itemInfoChange &&
        bodyOf(this, [{ salesUOMQtyOrdered: 'opQtyOrdered' }, ...itemInfo, ...schedule])),
      ...this.#furtherChanges(),
    };
    for (const name of ['promsdDelivDt', 'scheduleProcessDate']) body[name] ||= '1900-01-01';
    return body;
  }

  fetchRemoveData() {
    return bodyOf(this, ['orderLineNo', 'deleteOption', 'nbFlag']);
  }

  fetchSourcingData() {
    return this.itemSourcing.allRows.map((source) => source.fetchServerData());
  }
}
