/*
 * Lets staff build an order step by step and then place it as an order or a quote. Most operations
 * are made by changing, which finds the order or begins one, applies a function to it and answers
 * with orderReply. They work directly on the book's document, so the checks have to come before
 * the first assignment: access to the branch, the right customer, and goods that haven't left.
 * setCustomer, newLine and changeLine keep prices and sources in step with customer, branch and
 * quantity, and placing is the last step.
 */
import { book } from '../company/book/book.ts';
import { type Document, hasLeft, type Line, lineNumber, place } from '../company/book/documents.ts';
import { headerOf } from '../company/book/header.ts';
import { takeFrom, upTo } from '../company/book/sources.ts';
import type { Company } from '../company/company.ts';
import { findCustomer } from '../company/customers.ts';
import { mail } from '../company/mail.ts';
import { orderRules } from '../company/order-rules.ts';
import { findProduct, type Product } from '../company/products/catalogue.ts';
import { dayIn } from '../company/dates.ts';
import type { StaffUser } from '../company/users.ts';
import {
  type Call,
  existing,
  GENERAL_ERROR,
  INSUFFICIENT_ACCESS,
  type Operation,
  type Operations,
  Refusal,
} from '../operation.ts';
import { askedSources } from './asked-sources.ts';
import { priced, pricedByHand, takeAmounts } from './line-prices.ts';
import { currencyAt, NOBODY, orderReply } from './staff-order-reply.ts';
import { accessTo, locationOf } from './user-data.ts';

/**
 * Parsed JSON from the call. Nothing about its fields is checked by the type, so the code converts
 * values with Number or String where it stores them.
 */
type Block = Record<string, any>;

export const WRITE = ['OP_ORDER_ENTRY_UPD'];

/** Orders that staff build at the server: each change is answered with the whole order. */
export const staffOrders: Operations = {
  'TorvekMobileShoppingCart.Order': {
    rights: ['OP_ORDER_ENTRY_INQ'],
    required: ['orderInfo'],
    answer: (call) => orderReply(call.company, orderOf(call)),
  },
  'Order.EmptyOrder': {
    rights: WRITE,
    required: ['customerInfo'],
    answer: (call) => orderReply(call.company, begin(call)),
  },
  'TorvekMobileShoppingCart.AddItems': changing(['itemList'], (order, call) => {
    // One at a time, since each new line takes its number from those already in the order.
    for (const item of call.json<Block[]>('itemList') ?? [])
      order.lines.push(newLine(call.company, order, item));
  }),
  'TorvekMobileShoppingCart.UpdateItems': changing(['itemInfo'], (order, call) => {
    for (const item of call.json<Block[]>('itemInfo') ?? []) changeLine(call.company, order, item);
  }),
  'TorvekMobileShoppingCart.UpdateMultipleItemFields': changing(['itemInfo'], (order, call) =>
    changeLine(call.company, order, call.json<Block>('itemInfo') ?? {}),
  ),
  'TorvekMobileShoppingCart.RemoveItem': {
    rights: WRITE,
    required: ['customerInfo', 'orderInfo', 'itemInfo'],
    answer(call) {
      const order = orderOf(call);
      const line = lineOf(order, call.json<Block>('itemInfo')?.orderLineNo);
      // Tested before the line is taken out, so a refusal leaves the order as it was.
      checkIsHere([line]);
      order.lines = order.lines.filter((each) => each !== line);
      // Services that belong to the line go with it; otherwise they would point to a line that no
      // longer exists.
      order.services = order.services?.filter(({ VAS_LINE_NO }) => VAS_LINE_NO !== line.lineNo);
      // An order that loses its last line is removed from the book, and the reply is then empty.
      if (order.lines.length) return orderReply(call.company, order);
      call.company.get(book).remove(order.number);
    },
  },
  'TorvekMobileShoppingCart.UpdateHeaderField': changing(['fieldName'], (order, call) => {
    const { fieldValue, tqLoc } = call.json<Block>('orderInfo') ?? {};
    if (isMoving(call)) {
      // orderOf has checked access to the order's present branch only. The branch it moves to
      // needs a check of its own.
      checkAccess(call, tqLoc);
      setCustomer(call.company, order, tqLoc, fieldValue);
    } else order.header = { ...order.header, [call.params.fieldName!]: fieldValue ?? '' };
  }),
  'TorvekMobileShoppingCart.UpdateMiniHeaderInfo': changing(['headerInfo'], (order, call) => {
    const { poNumber, ...header } = call.json<Block>('headerInfo') ?? {};
    // Comes first, so that a refused number leaves both freight and header untouched.
    checkPoNo(call.company, order, poNumber, header.custReleaseNo);
    // What was chosen in the web store was paid for its way of shipping.
    const { shipMethodCd = '' } = header;
    // Has to be compared before the header is overwritten, or the two methods would always be
    // equal. An empty method counts as no change and keeps the freight.
    if (shipMethodCd && shipMethodCd !== headerOf(order).shipMethodCd) order.freight = undefined;
    // The number is stored under the name custPoNo. If none comes, texts makes it an empty string,
    // which replaces the one before.
    order.header = { ...order.header, ...texts({ ...header, custPoNo: poNumber }) };
  }),
  'TorvekMobileShoppingCart.SaveAsOrder': placing('ordered'),
  'TorvekMobileShoppingCart.SaveAsQuote': placing('quoted'),
  'Order.DeleteOrder': {
    rights: WRITE,
    required: ['orderInfo'],
    answer(call) {
      const order = orderOf(call);
      checkIsHere(order.lines);
      call.company.get(book).remove(order.number);
    },
  },
};

/** An operation that changes an order, and begins one when the call names none. */
export function changing(
  required: readonly string[],
  change: (order: Document, call: Call) => object | void,
): Operation {
  return {
    rights: WRITE,
    required: ['orderInfo', ...required],
    answer(call) {
      // Without an order number in orderInfo, a new order is begun for the customer in
      // customerInfo, and the change is applied to that.
      const order = call.json<Block>('orderInfo')?.orderCtlNo ? orderOf(call) : begin(call);
      const more = change(order, call);
      // What the change returns is spread last, so it can add fields to the reply or replace some.
      return { ...orderReply(call.company, order), ...more };
    },
  };
}

/**
 * Makes the operation for either way of saving. A quote may become an order later, but not the
 * other way round. The order number and branch come as plain parameters here, not in an orderInfo
 * block, so they are handed to orderOf.
 */
function placing(as: 'ordered' | 'quoted'): Operation {
  return {
    rights: WRITE,
    required: ['orderCtlNo', 'tqLoc'],
    answer(call) {
      const order = orderOf(call, call.params);
      if (!order.customerNo) throw new Refusal(GENERAL_ERROR, 'The order has no customer.');
      if (as === 'quoted' && order.ordered !== undefined)
        throw new Refusal(GENERAL_ERROR, 'An order is no quote any more.');
      // The whole reply is built just for its list of errors. They stop an order, while a quote
      // may be saved with them.
      const { headerErrorList } = orderReply(call.company, order);
      if (as === 'ordered' && headerErrorList.length)
        throw new Refusal(GENERAL_ERROR, headerErrorList.join('').trim());
      const { custContactName: name } = call.params;
      // Somebody else is reached elsewhere.
      const kept =
        name && name !== order.header?.custContactName ? omit(order.header ?? {}, CONTACT) : order.header;
      order.header = { ...kept, ...savedWith(call.params) };
      confirm(call, `${as === 'ordered' ? 'Order' : 'Quote'} ${order.number}`);
      place(order, as);
    },
  };
}

function confirm({ company, params }: Call, subject: string) {
  const { emailToCustomer, emailAddress, emailAttachments: text = '', faxToCustomer, faxNumber } = params;
  // A message goes out only when its flag is the text true and there is somewhere to send it. Both
  // kinds, fax too, are put in the same mail list.
  const asked = [emailToCustomer === 'true' && emailAddress, faxToCustomer === 'true' && faxNumber];
  for (const to of asked) if (to) company.get(mail).push({ to, subject, text });
}

/** What the last step brings: with whom the order was agreed, and how to go on with a quote. */
const savedWith = (params: Call['params']) =>
  Object.fromEntries(
    Object.entries({
      custContactName: params.custContactName,
      custContactPhone: params.custContactPhone,
      quoteNextStepCd: params.quoteNextStep,
      quoteFollowUpDate: params.quoteFollowUpDate,
    }).filter((each): each is [string, string] => !!each[1] && each[1] !== 'null'),
  );

/**
 * Customers who demand a number of their own give each only once, but for releases of a blanket order. The last line says
 * so to people.
 */
function checkPoNo(company: Company, order: Document, poNumber = '', releaseNo = '') {
  const customer = findCustomer(company, undefined, order.customerNo);
  // Nothing to check without a number, without a customer, or for one who doesn't demand numbers.
  if (!poNumber || !customer || !orderRules(customer).customerPoNoRequired) return;
  // Looks for another placed order of the same customer with the same number and release. Quotes
  // don't count, and a missing release is the same as an empty one. After number 500 with release
  // 1, release 2 is accepted, but 500 with release 1 again is refused.
  const used = company
    .get(book)
    .documents.find(
      ({ number, customerNo, ordered, header }) =>
        number !== order.number &&
        customerNo === order.customerNo &&
        ordered !== undefined &&
        header?.custPoNo === poNumber &&
        (header.custReleaseNo ?? '') === releaseNo,
    );
  if (!used) return;
  const text = `PO number ${poNumber} was given for OCN ${used.number} already.`;
  throw new Refusal(GENERAL_ERROR, `OE0409 ERROR: 903 DUPLICATE PO<br>${text}`);
}

/** Another customer's order goes to their branch, which the call names by then. */
const isMoving = ({ params }: Call) => params.fieldName === 'shipToCustNo';

/** The order that a call names: not a foreign one, nor one that has left the house. */
export function orderOf(call: Call, named = call.json<Block>('orderInfo') ?? {}): Document {
  const { company } = call;
  const order = company.get(book).change(named.orderCtlNo);
  // A branch named by the call has to be that of the order. While the order moves to another
  // customer, the call names the new branch already, so the comparison is left out.
  if (!order || (named.tqLoc && order.branch !== named.tqLoc && !isMoving(call)))
    throw new Refusal(GENERAL_ERROR, 'The order does not exist.');
  checkAccess(call, order.branch);
  // An order without lines isn't shipped. The length is tested because every() is true for an
  // empty list, which would close each order that has just begun.
  const isShipped = order.lines.length > 0 && order.lines.every(hasLeft);
  if (order.closed !== undefined || isShipped) throw new Refusal(GENERAL_ERROR, 'The order is closed.');
  // Prices are those of the customer whom the call names, too.
  const whose = order.customerNo || NOBODY;
  // A call that names no customer passes. For an order without one, the call may send the number
  // that stands for nobody.
  const { customerNo = whose } = call.json<Block>('customerInfo') ?? {};
  if (customerNo !== whose && !isMoving(call))
    throw new Refusal(GENERAL_ERROR, 'The order is another customer’s.');
  return order;
}

/** The shipment and its invoice would go with the line. */
export function checkIsHere(lines: readonly Line[]) {
  if (lines.some(hasLeft)) throw new Refusal(GENERAL_ERROR, 'The goods have left the house.');
}

/**
 * The location must be known, be a branch and lie within the user's rollup access. All ways to an
 * order, found, begun or moved, pass through here.
 */
function checkAccess({ company, session }: Call, branch: string) {
  const location = locationOf(company, branch);
  if (!location?.branch || !accessTo(company, session.user as StaffUser, location).rollup)
    throw new Refusal(INSUFFICIENT_ACCESS, `No orders can be changed at ${branch}.`);
}

function begin(call: Call): Document {
  const { tqLoc, customerNo } = call.json<Block>('customerInfo') ?? {};
  const branch = tqLoc || call.session.rollup;
  // Comes before the order is added, so a refused call leaves no empty order in the book.
  checkAccess(call, branch);
  // Starts without a customer even if the call names one. setCustomer then does the same work for
  // a new order as for one that changes hands.
  const order = call.company.get(book).add({
    branch,
    customerNo: '',
    lines: [],
    enteredBy: call.session.user?.name,
    header: { dueDate: dayIn(1) },
  });
  if (customerNo && customerNo !== NOBODY) setCustomer(call.company, order, branch, customerNo);
  return order;
}

/** Other people pay other prices, and have contacts, carriers and addresses of their own. */
function setCustomer(company: Company, order: Document, branch: string, number: string) {
  // The customer is looked up at the given branch before anything in the order is touched.
  existing(findCustomer(company, branch, number), 'customer');
  // Naming the same customer again keeps the address, contact and carrier account, but the lines
  // are still priced anew below.
  if (order.customerNo !== number) {
    checkIsHere(order.lines);
    order.shipTo = undefined;
    order.header = omit(order.header ?? {}, [...CONTACT, 'carrierAccount']);
  }
  order.customerNo = number;
  order.branch = branch;
  // priced reads the order, so customer and branch have to be set before this. Lines without a
  // product keep the price they were given by hand.
  for (const line of order.lines) if (line.product) Object.assign(line, priced(company, order, line.product));
}

/**
 * These fields describe one person and are dropped together, both when the customer changes and
 * when another contact is named.
 */
const CONTACT = ['custContactName', 'custContactPhone', 'custContactEmail', 'custContactFax'];

/**
 * Returns a new object and leaves the given header as it is.
 */
const omit = (block: Document['header'] & object, names: readonly string[]) =>
  Object.fromEntries(Object.entries(block).filter(([name]) => !names.includes(name)));

/** Empty dates come as nothing. */
const texts = (block: Block) =>
  Object.fromEntries(Object.entries(block).map(([name, value]) => [name, String(value ?? '')]));

/** What tells of a change, or what the service works out by itself. */
const NOT_WRITTEN =
  /^(orderLineNo|dirty|\w+Changed?|updatePOCost|reprice|itemSourcing|opQtyOrdered|salesUOMQtyOrdered|unit\w+)$/;

/** In place of an empty date, which some operations don't take. */
const NO_DATE = '1900-01-01';

/**
 * The only fields that a new line takes over as written. An update is handled the other way round:
 * it takes all but those that NOT_WRITTEN names.
 */
const WRITTEN = ['custComment', 'custPoLineNo', 'custStockNo'];

/**
 * An item that the catalogue doesn't have becomes a line described in the caller's own words,
 * priced by hand with the rate of the branch. A known product is priced for the order's customer,
 * and the words sent for it are ignored.
 */
function newLine(company: Company, order: Document, item: Block): Line {
  const product: Product | undefined = findProduct(item.itemNo);
  const { itemNo, mfrCtlNo, groupSerial, mfgPartNo, description, quantity } = item;
  const ownWords = {
    itemNo,
    mfrCtlNo,
    groupSerial,
    mfgPartNo,
    prodGroupNo: '99',
    shortDesc: description ?? mfgPartNo ?? '',
  };
  order.lastLine = 1 + Math.max(order.lastLine ?? 0, ...order.lines.map(({ lineNo }) => Number(lineNo)));
  // A quantity that is missing, 0 or not a number becomes 1.
  const line: Line = {
    product,
    quantity: Number(quantity) || 1,
    ...(product
      ? priced(company, order, product)
      : pricedByHand(item, currencyAt(company, order.branch).rate)),
    lineNo: lineNumber(order.lastLine),
    written: { ...(!product && ownWords), ...written(item) },
  };
  // Set only now, because takeFrom needs the finished line. Goods are first sought at the order's
  // own branch.
  line.sources = takeFrom(company, order, line, [{ id: order.branch, type: 'S' }]);
  return line;
}

/**
 * Empty values are left out, the rest are stored as text.
 */
const written = (item: Block) =>
  Object.fromEntries(WRITTEN.filter((name) => item[name]).map((name) => [name, String(item[name])]));

/**
 * Numbers are compared as text, so the caller has to send them in the form in which the reply gave
 * them. A missing number finds no line and is refused.
 */
export function lineOf(order: Document, number?: string): Line {
  const line = order.lines.find(({ lineNo }) => lineNo === number);
  if (!line) throw new Refusal(GENERAL_ERROR, 'The order has no such line.');
  return line;
}

/** Takes what a line's update brings: nothing of a group that hasn't changed. */
function changeLine(company: Company, order: Document, item: Block) {
  const line = lineOf(order, item.orderLineNo);
  // Before the first assignment, so a line that has left stays unchanged.
  checkIsHere([line]);
  if (item.opQtyOrdered !== undefined) {
    // Unlike in a new line, 0 is kept here, and something that isn't a number becomes 0 as well.
    line.quantity = Number(item.opQtyOrdered) || 0;
    // Where goods of the past come from is known otherwise.
    line.sources &&= upTo(line.quantity, line.sources);
  }
  takeAmounts(line, item, currencyAt(company, order.branch).rate);
  // Keeps only what was truly written. From orderLineNo, priceChanged, custComment and a date of
  // 1900-01-01, just custComment remains.
  const own = Object.entries(item).filter(([name, value]) => !NOT_WRITTEN.test(name) && value !== NO_DATE);
  // Laid over what was there before, so fields that the update doesn't mention keep their values.
  line.written = { ...line.written, ...texts(Object.fromEntries(own)) };
  // Comes last, because the wanted sources are worked out for the line with its new quantity. They
  // arrive as JSON text inside the item, hence the second parse.
  if (item.itemSourcing) line.sources = askedSources(company, order, line, JSON.parse(item.itemSourcing));
}
