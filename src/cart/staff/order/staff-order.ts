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
  recordOf,
  text,
  type DataRecord,
  type Members,
} from '../../../data/record';
import { notice } from '../../../data/request/notice';
import type { Params, Store } from '../../../data/store';
import { peek } from '../../../foundation/reactive';
import { since } from '../../../foundation/since';
import { dashed, toLower, toProperCase } from '../../../foundation/text';
import { areEqual } from '../../../foundation/values';
import { Customer } from '../../../customers/records/customer';
import { Contact } from '../../../customers/records/contact';
import { Product } from '../../../products/records/product';
import { trimmed } from '../../../products/records/texts';
import { fullNumber } from '../../kept-order';
import { currencies, shown } from './currencies';
import type { SentProducts } from './sent-products';
import { orderLists, type OrderList } from './order-lists';
import type { OverrideAddress } from './override-address';

/** What people type into the header; the server hears of it when they save it. */
const header = [
  'dueDate',
  'custPoNo',
  'custReleaseNo',
  'shipChargesCd',
  'shipMethodCd',
  'carrierCd',
  'carrierAccount',
] as const;

/** With the names of the chosen codes, which the screens show beside them. */
const written = [...header, 'shipChargesDesc', 'shipMethodDesc', 'carrierDesc'] as const;
type Written = (typeof written)[number];

/** An account is one with the carrier whose it is. */
const carrier: readonly Written[] = ['carrierCd', 'carrierDesc', 'carrierAccount'];

/** How the order is confirmed to the customer; the server hears of it when the order is saved. */
const confirmation = new Set([
  'emailToCustomer',
  'emailToCustomerAddress',
  'faxToCustomer',
  'faxToCustomerNumber',
  'attachmentToCustomer',
  'ediAck',
]);

/** What people choose here, or what is read apart from the order: no answer tells it, though it may name it. */
const ownNames = new Set(['customer', 'orderContact', 'displayCurrencyType']);

/** So long after it was sent a slow server may still do what it hasn't answered. */
const late = 120_000;

/** Stands for an order that has no customer yet. */
const nobody = '99999999';

/** Nothing of whom each change names beside the order. */
const noContact = {
  custContactName: '',
  custContactPhone: '',
  custContactEmail: '',
  custContactFax: '',
  webRegistered: false,
  webStatus: '',
  seqNumber: '',
};

const customerInfo: Members<StaffOrder> = [
  'tqLoc',
  { customerNo: 'shipToCustNo', billToNo: 'billToCustNo' },
  { contactName: 'custContactName', contactPhone: 'custContactPhone' },
  { contactEmail: 'custContactEmail', contactFax: 'custContactFax' },
  'webRegistered',
  { webRegisteredStatus: 'webStatus', sequenceNo: 'seqNumber' },
];

const orderInfo: Members<StaffOrder> = [
  'tqLoc',
  'orderCtlNo',
  'storeroomNo',
  'shipToCustNo',
  'orderSourceCd',
  'dueDate',
  'isSourced',
  'showEDIOrderAck',
  { poNumber: 'custPoNo' },
  'shipChargesCd',
  'shipMethodCd',
  'carrierCd',
];

const headerInfo: Members<StaffOrder> = [
  'dueDate',
  { poNumber: 'custPoNo' },
  'custReleaseNo',
  'shipChargesCd',
  'shipMethodCd',
  'carrierCd',
  'carrierAccount',
];

const deletion: Members<StaffOrder> = [
  'tqLoc',
  'orderCtlNo',
  'orderSourceCd',
  'orderTypeCd',
  'hasNotebook',
  'isSourced',
  'deleteOption',
];

/** What kinds of items don't have is left out. */
const addedItem: Members<any> = [
  { quantity: 'qty' },
  'itemNo',
  'tqno',
  'mfrCtlNo',
  'groupSerial',
  { mfgPartNo: 'manufacturerPartNo', custStockNo: 'customerStockNo', description: 'shortDescription' },
  'custComment',
  'custPoLineNo',
];

const savedFields: Members<StaffOrder> = [
  'orderCtlNo',
  'tqLoc',
  'shipToCustNo',
  'processStatus',
  'orderSourceCd',
  'ediCtlNo',
  'dueDate',
  { poAuthorized: 'POAuthorized' },
];

/** Says how staff find an order again that they leave before it is placed: no list shows it. */
export const toFindAgain = (number: string) =>
  `OCN ${number} isn't placed yet: search for its number to go on with it.`;

/** What the server also asks for and the application leaves alone. */
const notAsked = (names: string, value: unknown) =>
  Object.fromEntries(names.split(' ').map((name) => [name, value]));

const addressesOf = (contact: Contact | null) => ({
  emailToCustomerAddress: contact?.CONTACT_INTNET_ID ?? '',
  faxToCustomerNumber: contact?.CONTACT_FAX_NO ?? '',
});

/** To whom an order was given, and what of its former customer may still stand in it. */
interface Given {
  /** Whose it was; each as its `account`. */
  readonly from: string;
  readonly payer: string;
  /** Whose it may be by now: an answer can be lost. */
  readonly to: readonly string[];
  readonly at: number;
  readonly stockNos: readonly string[];
  readonly carrierAccount: string;
}

/** An order as the server holds it while staff are building it. Nothing of it is lost with this record. */
export class StaffOrder extends record('staff order', {
  /** The order control number: empty until the server has begun the order. */
  orderCtlNo: text(),
  orderTypeCd: text(),
  /** The location that owns it. */
  tqLoc: text({ depends: ['customer'], convert: (loc, order) => loc || (order.customer?.tqLoc ?? '') }),
  customer: recordOf(() => Customer, { allowNull: true, usePassed: true }),
  /** Whom the server names as its customer. */
  namedCustNo: text({ mapping: 'shipToCustNo' }),
  /** Until nothing of the former customer is left in it, however often the page is loaded anew before. */
  given: any<Given | null>(),
  /** For whom people write into it: others may have given it to another one since, and they haven't read so yet. */
  writtenFor: text(),

  // Its header.
  dueDate: date('Y-m-d'),
  ...each(text(), ['custPoNo', 'custReleaseNo', 'custRfqNo', 'handlingInst', 'projectDistCd']),
  ...each(text(), ['shipChargesCd', 'shipChargesDesc', 'shipMethodCd', 'shipMethodDesc']),
  ...each(text(), ['carrierCd', 'carrierDesc', 'carrierAccount']),
  dirty: modified(header),
  /** What the server holds where something else has been typed: a restart keeps both. */
  unsent: any<Readonly<Record<string, unknown>> | null>(),
  /** Those to which no answer has come: people load the page anew then, and add them again. */
  sentProducts: any<readonly SentProducts[]>({ default: [] }),
  ...each(text(), ['custPoNoError', 'custReleaseNoError', 'custRfqNoError', 'handlingInstError']),
  ...each(text(), ['projectDistCdError', 'freightError', 'grossProfitError', 'deleteErrorDesc']),
  ...each(boolean(), ['custPoNoHardEdit', 'custReleaseNoHardEdit', 'custRfqNoHardEdit', 'freightHardEdit']),
  ...each(boolean(), ['grossProfitHardEdit', 'handlingInstHardEdit', 'projectDistCdHardEdit']),
  ...each(any<readonly string[]>({ default: [], convert: trimmed }), ['headerErrorList', 'lineErrorList']),

  // Whom it is for, as the server knows them.
  custContactName: text({ convert: toProperCase }),
  custContactEmail: text({ convert: toLower }),
  ...each(text(), ['custContactFax', 'custContactPhone', 'seqNumber', 'shipToEmailAddr', 'webStatus']),
  webRegistered: flag(),

  // How it is confirmed to the customer.
  orderContact: recordOf(() => Contact, { allowNull: true, usePassed: true }),
  ...each(boolean(), ['emailToCustomer', 'faxToCustomer', 'attachmentToCustomer']),
  ...each(text(), ['emailToCustomerAddress', 'faxToCustomerNumber']),
  /** Names of the attachments that go along. */
  chosenFiles: any<readonly string[]>({ default: [] }),
  ediAck: flag(),

  // What it costs.
  ...currencies,
  ...each(number(), ['grossProfitDollars', 'grossProfitPct', 'inboundFrt', 'mdseOrderedCost']),
  ...each(number(), ['mdseOrderedPrice', 'otherCharges', 'outboundFrt', 'salesTaxTotal', 'totalFrt']),
  ...each(number(), ['totalOrderAmt', 'totalVas']),
  ...each(number(), [
    'exchGrossProfitDollars',
    'exchGrossProfitPct',
    'exchInboundFrt',
    'exchMdseOrdCustCost',
  ]),
  ...each(number(), ['exchMdseOrderedPrice', 'exchOtherCharges', 'exchOutboundFrt', 'exchSalesTaxTotal']),
  ...each(number(), ['exchTotalFrt', 'exchTotalOrderAmt', 'exchTotalVas']),
  currencyGrossProfitDollars: shown('grossProfitDollars', 'exchGrossProfitDollars'),
  currencyGrossProfitPct: shown('grossProfitPct', 'exchGrossProfitPct'),
  currencyInboundFrt: shown('inboundFrt', 'exchInboundFrt'),
  currencyMdseOrdCustCost: shown('mdseOrderedCost', 'exchMdseOrdCustCost'),
  currencyMdseOrderedPrice: shown('mdseOrderedPrice', 'exchMdseOrderedPrice'),
  currencyOtherCharges: shown('otherCharges', 'exchOtherCharges'),
  currencyOutboundFrt: shown('outboundFrt', 'exchOutboundFrt'),
  currencySalesTaxTotal: shown('salesTaxTotal', 'exchSalesTaxTotal'),
  currencyTotalFrt: shown('totalFrt', 'exchTotalFrt'),
  currencyTotalOrderAmt: shown('totalOrderAmt', 'exchTotalOrderAmt'),
  currencyTotalVas: shown('totalVas', 'exchTotalVas'),
  ...each(number(), ['commercialToFunctionalExchange', 'orderExchange', 'gstTax', 'pstTax']),
  ...each(number(), ['salesTaxAmt', 'salesTaxPct', 'totalListAmt', 'totalListAmtExt']),
  /** What is known of the location. */
  locationProfile: any<Readonly<Record<string, any>> | null>(),

  // What else the server says of it.
  ...each(number(), ['linesOrdered', 'pickDelayDays', 'projectCnt']),
  orderSourceCd: text({ convert: (code) => code || 'MS' }),
  ...each(text(), ['autoSourcingWarning', 'creationUsername', 'defaultConsignee', 'deleteOption']),
  ...each(text(), ['directComponentSourcingWarning', 'directComponentSourcingWarningCode']),
  ...each(text(), ['directLineSourcingWarning', 'directLineSourcingWarningCode', 'ediCtlNo', 'ediDocType']),
  ...each(text(), ['ediIssuesList', 'ediQuoteComplete', 'emailSendUserid', 'emailSendUsername']),
  ...each(text(), ['faxSentNo', 'faxSentUserId', 'faxSentUserName', 'freightRules', 'invoiceList']),
  ...each(text(), ['lastUpdUserid', 'lastUpdUsername', 'objType', 'ocnCopied', 'openSCN', 'openSCNUserid']),
  ...each(text(), ['orderSourceDesc', 'originalOrderCtlNo', 'processStatus', 'quoteNextStepCd']),
  ...each(text(), ['quoteNextStepDesc', 'quoteToOrderUserid', 'quoteToOrderUsername', 'serviceType']),
  ...each(text(), ['shipDateDesc', 'specialTaxCd', 'stagingLoc', 'storeroomNo', 'takenBy', 'taxCode']),
  ...each(text(), ['taxOutbndFrt', 'taxOverrideType', 'taxStatus', 'uploadCtlNo']),
  ...each(date('Y-m-d'), ['custAckDate', 'expDeliveryDate', 'expediteDate', 'internalExpDate', 'orderDate']),
  ...each(date('Y-m-d'), ['quoteFollowUpDate', 'quoteToOrderTmstmp', 'shipDate']),
  ...each(date('m/d/Y'), ['emailSentDate', 'faxSentDate', 'shipperShipDate']),
  ...each(date('Y-m-d H:i:s.u'), ['creationTmstmp', 'lastUpdTmstmp']),
  ...each(flag(), ['codFlag', 'foundLocalContract', 'foundNatlContract', 'freightAllocated']),
  ...each(flag(), ['hasPipelineRpt', 'notebookReadFlag', 'reOrderReminder', 'shipComplete']),
  ...each(flag(), ['shipToOverride', 'trackingFlag']),
  ...each(boolean(), ['ackHasBeenSent', 'allocateFreight', 'allowNonFinanceEdit', 'canSaveAsQuote']),
  ...each(boolean(), ['contactInfoRequired', 'costCenterRequired', 'creditCardApproved']),
  ...each(boolean(), ['creditCardRequired', 'displaySpecialTaxCode', 'displayTaxStatus', 'freightEditable']),
  ...each(boolean(), ['hasActiveWorkOrder', 'hasAddOnItems', 'hasAutoSourcingWarning', 'hasCSN']),
  ...each(boolean(), ['hasCostSavings', 'hasDirectComponentSourcingWarning', 'hasDirectLineSourcingWarning']),
  ...each(boolean(), ['hasErrors', 'hasFatalHeaderErrors', 'hasFatalLineErrors', 'hasHazardousItems']),
  ...each(boolean(), ['hasNotebook', 'hasOpenPO', 'hasOpenPOItems', 'hasOpenPOItemsAtDC', 'hasOpenRequest']),
  ...each(boolean(), ['hasRFQ', 'hasScheduledLines', 'hasShippedLine', 'hasVAS', 'hasWorkOrder']),
  ...each(boolean(), ['invalidCreditCardCustomer', 'isCashSale', 'isEditable', 'isSourced']),
  ...each(boolean(), ['orderSourceCdUpdatable', 'POAuthorized', 'poRequired', 'requiresCarrierAccount']),
  ...each(boolean(), ['showEDIOrderAck', 'showSourcingWarning', 'showWorkOrderWarning', 'stecInvalid']),
  ...each(boolean(), ['thirdPartyAvailable', 'thirdPartyRequired']),
}) {
  readonly #lists = new Map<OrderList<any>, Store<any>>();
  readonly #follow = () => {
    for (const [list, store] of this.#lists) store.setParams(list.params(this));
  };
  /** No answer has come to the header since it was sent last. */
  #isHeaderUnheard = false;

  /** An order that was kept on the device. */
  static restore(data: Params): StaffOrder {
    const { unsent } = data as { unsent?: object | null };
    const order = StaffOrder.read({ ...data, ...unsent });
    order.set(Object.fromEntries(Object.keys(unsent ?? {}).map((name) => [name, data[name]])));
    return order;
  }

  override get unsent() {
    const typed = written.filter((name) => this.isModified(name));
    return typed.length ? bodyOf(new StaffOrder(Object.fromEntries(this.modified)), typed) : null;
  }

  /** Takes the order as the server now holds it, but never over what the server hasn't heard yet. */
  takeReply(reply: Params) {
    // A list may call a code otherwise than the order does, which nobody has typed.
    this.resetFieldState(
      written.filter((name) => name.endsWith('Desc') && !this.isModified(name.replace('Desc', 'Cd'))),
    );
    const typed = this.#withCarrier(written.filter((name) => this.isModified(name)));
    const isKept = (name: string) =>
      ownNames.has(name) ||
      (!!this.orderCtlNo && confirmation.has(name)) ||
      typed.some((each) => each === name);
    const header = Object.entries(reply).filter(([name]) => !isKept(name));
    const namedCustNo = String((reply.shipToCustNo as string | null) || this.namedCustNo).trim();
    // The answer may leave out what the new customer's contact lacks, and that all is well.
    const left = { hasFatalHeaderErrors: false, ...(namedCustNo !== this.namedCustNo && noContact) };
    const { custContactName: before } = this;
    this.mergeData({ ...left, ...Object.fromEntries(header), namedCustNo }, { dirty: false });
    // Whom a colleague has named since comes in the place of the one before, but not of somebody chosen here.
    if (before !== this.custContactName && this.stored('orderContact')?.CONTACT_NAME === before)
      this.set({ orderContact: null }, { dirty: false });
    for (const name of typed) if (name in reply) this.#setBeside(name, reply[name]);
    // With another customer it may have come to a location of the same currency, where nobody can change back.
    if (!this.multipleCurrencies) this.set({ displayCurrencyType: 'C' }, { dirty: false });
    this.#noteAccount();
    // What was sent without an answer has arrived after all.
    if (!this.dirty) this.#isHeaderUnheard = false;
  }

  #noteAccount() {
    const { account, given, writtenFor } = this;
    const isChosen = !writtenFor || given?.to.includes(account);
    // Whoever gives it to them later has seen to what was left, and may have typed another address for them.
    const isOver = !isChosen && given && (account !== given.from || since(given.at) >= late);
    const noted = { writtenFor: isChosen ? account : writtenFor, given: isOver ? null : given };
    this.set(noted, { dirty: false });
  }

  #withCarrier(names: readonly Written[]): readonly Written[] {
    const isIn = (name: Written) => names.includes(name);
    const hasCarrier = carrier.some(isIn);
    return written.filter((name) => isIn(name) || (hasCarrier && carrier.includes(name)));
  }

  /** What was typed stays, and is changed from what the server holds by now: a lost answer may have brought it there. */
  #setBeside(name: Written, held: unknown) {
    const typed = this.get(name);
    this.resetFieldState(name);
    this.setAny({ [name]: held }, { dirty: false });
    this.setAny({ [name]: typed });
  }

  /**
   * Shows what the server holds again, in this one field. After a save without an answer that may be what was sent, which
   * the next reply tells.
   */
  takeBack(name: Written) {
    if (!this.isModified(name)) return;
    this.set(name, this.modified.get(name));
    this.resetFieldState(name);
  }

  /** The same in all that was typed into the header. */
  takeBackHeader() {
    for (const name of written) this.takeBack(name);
  }

  /** The same in what was typed of the carrier. */
  takeBackCarrier() {
    for (const name of carrier) this.takeBack(name);
  }

  noteSent(sent: SentProducts) {
    this.set({ sentProducts: [...this.sentProducts, sent] }, { dirty: false });
  }

  forgetSent(isDone: (sent: SentProducts) => boolean) {
    const sentProducts = this.sentProducts.filter((sent) => !isDone(sent));
    this.set({ sentProducts }, { dirty: false });
  }

  /** Answers how to take back, once the order has been read again, what others have changed since it was typed over. */
  noteTyped(): () => void {
    const before = new Map(this.modified);
    // After a save without an answer, that may be one's own.
    if (this.#isHeaderUnheard) return () => {};
    return () => {
      const isOthers = (name: Written) =>
        this.isModified(name) && !areEqual(this.modified.get(name), before.get(name));
      for (const name of this.#withCarrier(written.filter(isOthers))) this.takeBack(name);
    };
  }

  override noteUnheard() {
    super.noteUnheard();
    this.#isHeaderUnheard = true;
  }

  /** To be called when the header is sent; what it answers takes the sent values as saved. */
  beginHeaderSave(): () => void {
    const sent = written.map((name) => [name, this.get(name)] as const);
    return () => {
      const saved = sent.filter(([name, value]) => areEqual(this.get(name), value));
      this.resetFieldState(saved.map(([name]) => name));
      this.#isHeaderUnheard = false;
    };
  }

  get OCN() {
    return this.orderCtlNo;
  }

  get ORDER_TYPE() {
    return 'INTERNAL';
  }

  get isNewOrder() {
    return this.orderTypeCd === 'U';
  }

  /** Also as a quote. */
  get isPlaced() {
    return !!this.orderTypeCd && !this.isNewOrder;
  }

  get isOrdered() {
    return this.isPlaced && this.orderTypeCd !== 'Q';
  }

  /** Says so of an order that was placed, or of a quote: it may still be open when the next customer comes. */
  get placedFor(): string {
    const what = this.isOrdered ? 'was placed' : 'is a quote';
    return this.isPlaced ? `OCN ${this.OCN} ${what} for ${this.customerAccount}.` : '';
  }

  get leftFor(): string {
    return this.isNewOrder && this.OCN ? toFindAgain(fullNumber(this)) : '';
  }

  get functionalCurrencyCd(): string {
    return this.locationProfile?.FUNCTIONAL_CURRENCY_CODE ?? '';
  }

  get multipleCurrencies() {
    const { functionalCurrencyCd } = this;
    return !!functionalCurrencyCd && functionalCurrencyCd !== this.commercialCurrencyCd;
  }

  // Its customer.

  get customerProfile() {
    return this.customer?.profile ?? null;
  }

  get customerOrderEdits() {
    return this.customer?.orderEdits ?? null;
  }

  get customerContacts() {
    return this.customer?.contacts ?? null;
  }

  get customerName() {
    return this.customerProfile?.CUSTOMER_NAME ?? 'No Customer Selected';
  }

  /** Tells them from others of their name, as lists do. */
  get customerAccount() {
    const { shipToCustNo } = this;
    return dashed(this.customerName, shipToCustNo && `${this.customer!.tqLoc}${shipToCustNo}`);
  }

  get shipToCustNo() {
    return this.customerProfile?.CUSTOMER_NO ?? '';
  }

  get billToCustNo() {
    return this.customerProfile?.BILL_TO_NO ?? '';
  }

  get natlAcctNo() {
    return this.customerProfile?.NATL_ACCT_NO ?? '';
  }

  get customerEDI() {
    return this.customerProfile?.EDI_855_POAK_S ?? false;
  }

  /** The one whom the server names, once the customer's contacts are there. */
  get namedContact(): Contact | null {
    const { custContactName, custContactEmail, custContactPhone, customerContacts } = this;
    const isNamed = (each: Contact) =>
      each.CONTACT_NAME === custContactName &&
      each.CONTACT_INTNET_ID === custContactEmail &&
      each.CONTACT_PHONE_NO === custContactPhone;
    return customerContacts?.allRows.find(isNamed) ?? null;
  }

  /** The person who was chosen, else the one whom the server names. */
  override get orderContact(): Contact | null {
    return this.stored('orderContact') ?? this.namedContact;
  }

  /** Another person is reached at other addresses; what was typed for this one stays, also where theirs are corrected. */
  override set orderContact(contact) {
    const before = this.orderContact;
    this.store('orderContact', contact);
    const { orderContact: now } = this;
    const isOther = now?.CONTACT_ID !== before?.CONTACT_ID;
    const [theirs, former] = [addressesOf(now), addressesOf(before)];
    for (const name of ['emailToCustomerAddress', 'faxToCustomerNumber'] as const)
      if (isOther || this[name] === former[name]) this[name] = theirs[name];
  }

  takeAddresses(contact: Contact | null) {
    this.set(addressesOf(contact));
  }

  get orderContactName() {
    return this.orderContact?.CONTACT_NAME ?? '';
  }

  /** Whoever gets the confirmation. */
  get ackContactName() {
    return this.orderContactName;
  }

  /** The customer whose it is at the server; empty while it is nobody's. */
  get heldFor() {
    return this.namedCustNo === nobody ? '' : this.namedCustNo;
  }

  /** The same with their location: customers of two branches may have one number. */
  get account() {
    return `${this.tqLoc} ${this.heldFor}`.trim();
  }

  get isGivenAway() {
    return !!this.writtenFor && this.writtenFor !== this.account;
  }

  /** It belongs to another customer, to whom it was given here. */
  get isGiven() {
    const { from, to = [] } = this.given ?? {};
    return this.account !== from && to.includes(this.account);
  }

  /** To be called before the server hears of it. */
  noteGiven(account: string, stockNos: readonly string[]) {
    const {
      from = this.account,
      payer = this.billToCustNo,
      to = [],
      stockNos: known = [],
      carrierAccount = this.carrierAccount,
    } = this.given ?? {};
    const all = { to: [...to, account], stockNos: [...known, ...stockNos] };
    this.set({ given: { from, payer, at: Date.now(), carrierAccount, ...all } }, { dirty: false });
  }

  /** The server names a customer who couldn't be loaded: what is sent now would be for somebody else. */
  get lacksCustomer() {
    return !!this.heldFor && this.heldFor !== this.shipToCustNo;
  }

  /** Whether that is its customer's company, too: they have several addresses, each with a number of its own. */
  isOfCompany(tqLoc: string, payer: string) {
    return !!payer && payer === this.billToCustNo && tqLoc === this.tqLoc;
  }

  /** With another customer nothing stays of the person to whom prices would have gone, nor go the files chosen for them. */
  takeCustomer(customer: Customer | null) {
    const { customer: before } = this;
    const isOther =
      !!before && (customer?.customerNo !== before.customerNo || customer.tqLoc !== before.tqLoc);
    const nobodyYet = { orderContact: null, emailToCustomerAddress: '', faxToCustomerNumber: '' };
    // Nobody is asked about it for customers who don't take it.
    const ediAck = this.ediAck && !!customer?.profile?.EDI_855_POAK_S;
    const { billToCustNo: payer } = this;
    // Where an order is that has begun, the server says; any other one follows its customer.
    const tqLoc = this.orderCtlNo ? this.tqLoc : '';
    this.set({ ...(isOther && { ...nobodyYet, ediAck }), customer, tqLoc }, { dirty: false });
    if (isOther && !this.isOfCompany(before.tqLoc, payer)) this.#leaveFiles();
  }

  #leaveFiles() {
    for (const file of this.#lists.get(orderLists.attachments)?.allRows ?? [])
      file.setAny({ SELECTED: false }, { dirty: false });
    this.set({ attachmentToCustomer: false, chosenFiles: [] }, { dirty: false });
  }

  // What belongs to it.

  /** One of its lists, which loads at first use and follows the order. */
  list<R extends DataRecord>(list: OrderList<R>): Store<R> {
    const known = this.#lists.get(list);
    if (known) return known;
    if (!this.#lists.size) this.join({ afterEdit: this.#follow, afterCommit: this.#follow });
    const made = peek(() => new list.store({ autoLoad: true, params: list.params(this) }));
    this.#lists.set(list, made);
    list.begin?.(made, this);
    return made;
  }

  /** Those that have been used: no part of its data, as a getter would be. */
  usedLists(): readonly Store<any>[] {
    return [...this.#lists.values()];
  }

  // What the server hears.

  #whenBegun<Body extends object>(body: () => Body): Body | {} {
    return this.orderCtlNo ? body() : {};
  }

  fetchCustomerInfoData() {
    if (this.shipToCustNo) return bodyOf(this, customerInfo);
    return { tqLoc: this.tqLoc, customerNo: nobody, billToNo: 'null' };
  }

  /**
   * Goes along with each change. What was typed into the header does so only where that is saved: people may still think
   * better of it. Without a number, here and below, the server begins an order.
   */
  fetchOrderInfoData({ isTyped = false } = {}) {
    return this.#whenBegun(() => bodyOf(this, orderInfo, isTyped ? null : this.unsent));
  }

  fetchMinOrderInfo() {
    return this.#whenBegun(() => bodyOf(this, ['tqLoc', 'orderCtlNo']));
  }

  fetchCustomerUpdateOrderData(tqLoc: string, fieldValue: string) {
    return this.#whenBegun(() => ({
      ...bodyOf(this, ['orderCtlNo', 'orderSourceCd', 'custPoNo', 'handlingInst'], this.unsent),
      tqLoc,
      fieldValue,
    }));
  }

  fetchHeaderInfoData() {
    return this.#whenBegun(() => bodyOf(this, headerInfo));
  }

  fetchDeleteOrderData() {
    return this.#whenBegun(() => ({
      ...bodyOf(this, deletion),
      lostSale: '',
      origProcessStatus: '',
      rejectReason: '',
    }));
  }

  /** It was found for another customer, whose stock number and comment it has. */
  isOfAnother({ account, orderedFor }: Partial<Pick<Product, 'account' | 'orderedFor'>>) {
    const theirs = account ?? orderedFor;
    return !!theirs && !!this.customer && theirs !== `${this.customer.tqLoc} ${this.shipToCustNo}`;
  }

  /** A product, or another record of what can be ordered. */
  fetchAddItemData(item: DataRecord) {
    const contact = { contactName: 'custContactName', contactPhone: 'custContactPhone' } as const;
    const reached = { contactEmail: 'custContactEmail', contactFax: 'custContactFax' } as const;
    const isFoundForAnother = item instanceof Product && this.isOfAnother(item);
    return {
      ...(this.shipToCustNo && bodyOf(this, ['dueDate', contact, reached], this.unsent)),
      ...bodyOf<any, Members<any>>(item, addedItem),
      // What staff have typed themselves, for an item outside the catalogue, stays.
      ...(isFoundForAnother && { custStockNo: '', custComment: '' }),
      ...(item.get('isZCode') && bodyOf<any, Members<any>>(item, [{ unitPrice: 'price' }, 'unitCost'])),
    };
  }

  /**
   * To be called before the order is placed: false where the list with the chosen files doesn't come, and, after a word
   * about it, where a colleague has removed one of them.
   */
  async findFiles(): Promise<boolean> {
    const { chosenFiles } = this;
    if (!this.emailToCustomer || !this.attachmentToCustomer || !chosenFiles.length) return true;
    const files = this.list(orderLists.attachments);
    const { success } = await (files.hasLoaded ? files.renew() : files.reload());
    if (!success) return files.hasLoaded;
    const left = chosenFiles.filter((name) => files.allRows.some((file) => file.get('FILE_NAME') === name));
    if (left.length === chosenFiles.length) return true;
    this.set({ chosenFiles: left }, { dirty: false });
    const message = `A file that you have chosen for the customer is no longer attached to OCN ${this.OCN}.`;
    void notice.alert({ title: 'Attachments Changed', message });
    return false;
  }

  /** The same where a colleague has sent the goods elsewhere since people have seen the address: the order names none. */
  async shipsAsSeen(): Promise<boolean> {
    const addresses = this.#lists.get(orderLists.shipToOverride) as Store<OverrideAddress> | undefined;
    const seen = addresses?.allRows[0]?.text;
    if (!this.shipToOverride || !addresses || !seen) return true;
    await addresses.renew();
    const now = addresses.allRows[0]?.text;
    if (!now || now === seen) return true;
    const message = `OCN ${this.OCN} ships to “${now}” by now. Please look at its "Ship To Override" before you go on.`;
    void notice.alert({ title: 'Order Changed', message });
    return false;
  }

  /** What people have chosen about its confirmation, to be set again where it is opened the next time. */
  fetchConfirmation(): Params {
    const names = [...confirmation, 'chosenFiles'];
    // First, since it brings its own addresses.
    const orderContact = this.stored('orderContact');
    return { orderContact, ...Object.fromEntries(names.map((name) => [name, this.get(name)])) };
  }

  /** The attachments that are chosen and wanted, each with its place in the whole list. */
  get #chosenFiles() {
    if (!this.attachmentToCustomer) return '';
    return this.list(orderLists.attachments)
      .allRows.map((file, index) => ({ file, place: index + 1 }))
      .filter(({ file }) => file.get('SELECTED'))
      .map(({ file, place }) => `${file.FILE_NAME};Order_Attachment_${place}`)
      .join(',');
  }

  fetchOrderSaveData() {
    const { orderContact: contact } = this;
    const [custContactName, custContactPhone] = [contact?.CONTACT_NAME, contact?.CONTACT_PHONE_NO];
    return {
      ...bodyOf(this, savedFields),
      ...notAsked('costPrice printWorkOrder withoutCost allocate backOrder tqno binLoc', false),
      prtID: '',
      ...bodyOf(this, [{ storeroom: 'storeroomNo' }, 'ediAck', 'faxToCustomer', 'emailToCustomer']),
      createPickDirective: false,
      ...notAsked('pickPrtID pickBatchPrintDays', ''),
      immediatePick: false,
      ...notAsked('pickSortSeq pickMethod', ''),
      ...notAsked('loadSC50 createSC50 printExtDesc', false),
      ...(contact && {
        custContactName,
        custContactPhone,
        contactName: custContactName,
        contactNumber: custContactPhone,
      }),
      ...(this.faxToCustomer && {
        ...notAsked('faxSubject faxTo faxFrom', ''),
        faxNumber: this.faxToCustomerNumber,
      }),
      ...(this.emailToCustomer && {
        emailSubject: '',
        emailAddress: this.emailToCustomerAddress,
        emailAttachments: this.#chosenFiles,
      }),
    };
  }

  fetchQuoteSaveData() {
    return {
      ...this.fetchOrderSaveData(),
      orderInfo: bodyOf(this, ['orderCtlNo', 'tqLoc']),
      ...notAsked('printType1 printType2 printType3 printType4 printType5', false),
      ...bodyOf(this, [{ quoteNextStep: 'quoteNextStepCd' }, 'quoteFollowUpDate']),
      ...bodyOf(this, [{ completeEdiQuote: 'ediQuoteComplete' }]),
      ...notAsked('quoteComments emailUser emailacctRep', ''),
    };
  }
}
