/*
 * Leads a cart through checkout as one document in the company's book, to which the session keeps
 * a reference. Synchronizing the cart has to come first, since every later call fetches that
 * document through orderOf and is refused without it. The steps in between each take part of the
 * form and answer with fresh charges. Completion takes the fields again, then places the order or
 * quote, or leaves it waiting for approval, and sends a mail. Once ordered, quoted or waiting, the
 * document is no longer open and the steps refuse to change it.
 */
import { book } from '../company/book/book.ts';
import { chargesOf } from '../company/book/charges.ts';
import { dateOf, dayOf, workingDaysAfter } from '../company/book/days.ts';
import { type Document, type Line, lineNumber, place } from '../company/book/documents.ts';
import type { Company } from '../company/company.ts';
import { findCustomer, VIRTUAL_BRANCH } from '../company/customers.ts';
import { mail } from '../company/mail.ts';
import { findProduct } from '../company/products/catalogue.ts';
import { type Call, GENERAL_ERROR, type Operation, type Operations, Refusal } from '../operation.ts';
import type { Session } from '../session.ts';
import { registerUser } from './accounts.ts';
import { priced } from './line-prices.ts';
import { money } from './own-orders.ts';

/**
 * The cart of a guest or customer on its way to an order: first the lines, which give it its number, then what the
 * person fills in, step after step, and at last the order itself.
 */
export const checkout: Operations = {
  'TorvekMobileShoppingCart.SynchronizeShoppingCart': {
    required: ['items'],
    answer(call) {
      const items = call.json<Item[]>('items') ?? [];
      if (!items.length) throw new Refusal(GENERAL_ERROR, 'The cart is empty.');
      const own = call.session.get(begun);
      const buyer = whose(call);
      // All lines are made before the order is touched, so an item that is refused leaves an
      // earlier cart as it was.
      const lines = items.map((item, index) => ({
        ...lineOf(call.company, buyer, item),
        lineNo: lineNumber(index + 1),
      }));
      // A cart sent again keeps its document and number as long as that is open and still in the
      // book, and with them the freight and header filled in so far. Otherwise a new document is
      // begun.
      if (own.order && isOpen(own.order) && isKept(call, own.order))
        Object.assign(own.order, buyer, { lines });
      else own.order = call.company.get(book).add({ ...buyer, lines, freight: 0, header: {} });
      return { success: true, ocn: own.order.number };
    },
  },
  'TorvekMobileShoppingCart.UpdateShippingAndOrderFields': step(takeInfo),
  'CheckoutMain.UpdateOrderFields': step(takeFreight),
  'CheckoutMain.UpdateBillingAndOrderFields': step(takePayment),
  'TorvekMobileShoppingCart.CompleteOrder': {
    token: true,
    required: ['BUS_ACTION'],
    async answer(call) {
      const order = orderOf(call);
      // The answer to an earlier call may have been lost on its way.
      if (!isOpen(order)) return { success: true, ocn: order.number };
      const isQuote = call.params.BUS_ACTION === 'quoteOrder';
      // Each of these throws when something is missing, so nothing is placed until all have
      // passed. A quote needs just the contact and the shipping address.
      takeInfo(order, call);
      if (!isQuote) {
        takeFreight(order, call);
        takePayment(order, call);
      }
      // This comes before placing, because a failed registration must stop the order. Afterwards
      // the order belongs to the new sign-in name, which is the contact's email.
      if (call.params.CREATE_ACCOUNT === 'Y') {
        createAccount(call);
        order.buyer = call.params.CONTACT_EMAIL;
      }
      const { user } = call.session;
      // An order that needs approval isn't placed here. The mark alone closes it, so a repeated
      // call returns its number and doesn't send it in twice.
      if (!isQuote && user?.type === 'TQCOM' && user.approver) order.approval = 'PE';
      else place(order, isQuote ? 'quoted' : 'ordered');
      confirm(call.company, order, isQuote ? 'Quote' : 'Order');
      return { success: true, ocn: order.number };
    },
  },
};

interface Item {
  qty: number;
  item_no: string;
  mfr_part_no: string;
  mfr_ctl_no: string;
  group_serial: string;
  cust_stock_no: string;
  cust_comment: string;
}

/**
 * The starting value for a session. The order is written into this object, which is how later
 * calls find it.
 */
function begun(_session: Session): { order?: Document } {
  return {};
}

const isOpen = ({ ordered, quoted, approval }: Document) =>
  ordered === undefined && quoted === undefined && !approval;

const whose = ({ company, session }: Call) => {
  // A guest gets an empty customer number and the virtual branch, and is known by user name if
  // there is one. For a customer buyer is explicitly undefined, so that Object.assign clears a
  // guest's name from a cart begun earlier.
  const customer = findCustomer(company, undefined, session.customer);
  return {
    customerNo: customer?.number ?? '',
    branch: customer?.branch ?? VIRTUAL_BRANCH,
    buyer: customer ? undefined : session.user?.name,
  };
};

function lineOf(company: Company, buyer: Pick<Document, 'customerNo'>, item: Item): Line {
  const quantity = Number(item.qty);
  // Written as a negation so that NaN is refused as well: "abc" isn't greater than 0, nor is it
  // less.
  if (!(quantity > 0)) throw new Refusal(GENERAL_ERROR, 'Every item needs a quantity.');
  const product = findProduct(item.item_no);
  // Used only when the catalogue doesn't know the item. The line then carries the customer's own
  // words, with price and cost at 0.
  const words = {
    itemNo: item.item_no,
    mfrCtlNo: item.mfr_ctl_no,
    groupSerial: item.group_serial,
    prodGroupNo: '99',
    mfgPartNo: item.mfr_part_no,
    shortDesc: item.mfr_part_no,
  };
  const beside = { custStockNo: item.cust_stock_no, custComment: item.cust_comment };
  return {
    product,
    quantity,
    ...(product ? priced(company, buyer, product) : { price: 0, cost: 0 }),
    written: { ...(!product && words), ...beside },
  };
}

/** The branch may have deleted it. */
const isKept = ({ company }: Call, { number }: Document) => !!company.get(book).find(number);

function orderOf(call: Call): Document {
  const { order } = call.session.get(begun);
  // The session may still hold an order that has since left the book, which counts as not begun.
  if (!order || !isKept(call, order)) throw new Refusal(GENERAL_ERROR, 'The checkout has not begun.');
  return order;
}

/** Takes what was filled in, and answers what the order costs by now and when it can arrive. */
function step(take: (order: Document, call: Call) => void): Operation {
  return {
    token: true,
    answer(call) {
      const order = orderOf(call);
      if (!isOpen(order)) throw new Refusal(GENERAL_ERROR, 'The order has been placed already.');
      // The fields have to be taken first, since the charges are worked out from the order as it
      // then stands. They come in cents: a tax of 825 is passed on as 8.25.
      take(order, call);
      const { tax, freight } = chargesOf(call.company, order);
      return {
        success: true,
        expDelDts: { groundDelDate: arrival(4), twoDayDelDate: arrival(2), nextDayDelDate: arrival(1) },
        salesTaxTotal: money(tax / 100),
        totalFrt: money(freight / 100),
      };
    },
  };
}

/** As in "Thu Mar 14 00:00:00 CST 2030". */
function arrival(days: number): string {
  const day = dateOf(workingDaysAfter(dayOf(new Date()), days));
  // toDateString gives four parts, such as "Thu Mar 14 2030", between which the fixed time and
  // zone are set.
  const [weekday, month, date, year] = day.toDateString().split(' ');
  return `${weekday} ${month} ${date} 00:00:00 CST ${year}`;
}

function need(params: Call['params'], names: readonly string[], what: string) {
  // An empty text counts as missing, too. The callers rely on this where they use a parameter with
  // an exclamation mark.
  if (names.some((name) => !params[name])) throw new Refusal(GENERAL_ERROR, `${what} is not complete.`);
}

function takeInfo(order: Document, { params }: Call) {
  need(params, ['CONTACT_NAME', 'CONTACT_EMAIL', 'CONTACT_PHONE'], 'The contact');
  need(
    params,
    ['SHIPPING_STREET_ADDRESS1', 'SHIPPING_CITY', 'SHIPPING_POSTAL_CODE', 'SHIPPING_COUNTRY'],
    'The shipping address',
  );
  // takeFreight writes to the same header, so what is there already is spread in first and
  // survives a repeated step.
  order.header = {
    ...order.header,
    custPoNo: params.PO_NUMBER ?? '',
    custReleaseNo: params.RELEASE_NUMBER ?? '',
    custContactName: params.CONTACT_NAME!,
    custContactEmail: params.CONTACT_EMAIL!,
    custContactPhone: params.CONTACT_PHONE!,
    custContactPhoneExt: params.CONTACT_PHONE_EXT ?? '',
    custContactFax: params.CONTACT_FAX ?? '',
    acctDistribution: params.ACCT_DISTRIBUTION ?? '',
  };
  // Replaced as a whole, unlike the header. Postal code 60601 with 1234 becomes "60601-1234", and
  // without the second part there is no dash.
  order.shipTo = {
    name: params.COMPANY_NAME ?? '',
    addrLine1: params.SHIPPING_STREET_ADDRESS1!,
    addrLine2: params.SHIPPING_STREET_ADDRESS2 ?? '',
    addrLine3: params.SHIPPING_STREET_ADDRESS3 ?? '',
    city: params.SHIPPING_CITY!,
    state: params.SHIPPING_STATE ?? '',
    zip: [params.SHIPPING_POSTAL_CODE, params.SHIPPING_ZIP_PLUS_FOUR].filter(Boolean).join('-'),
    geoCode: params.SHIPPING_COUNTY ?? '',
    countyName: params.SHIPPING_NAME ?? '',
    phone: params.SHIPPING_PHONE ?? '',
    phoneExt: params.SHIPPING_PHONE_EXT ?? '',
    fax: params.SHIPPING_FAX ?? '',
    // Only an export has a country.
    country: params.SHIPPING_COUNTRY === 'United States' ? '' : params.SHIPPING_COUNTRY!,
  };
}

/** The price stands in the code; on an account of the customer the carrier asks for it. */
function takeFreight(order: Document, { params }: Call) {
  // "MF_UPSG_12.50" gives a price of 12.50 and so 1250 cents. Any other code leaves way and price
  // undefined, which makes the account necessary and the freight 0.
  const [, way, price] = /^(MF_UPSG|AF_UPS2|AF_UPSN)_(\d+\.\d\d)$/.exec(params.FREIGHT ?? '') ?? [];
  if (!way) need(params, ['FREIGHT', 'FREIGHT_ACCOUNT'], 'The freight account');
  // Rounding is needed because 19.99 * 100 falls just short of 1999 in floating point.
  order.freight = Math.round(Number(price ?? 0) * 100);
  const shipMethodCd = /UPSN/.test(params.FREIGHT!) ? 'ND' : /UPS2|FEXE/.test(params.FREIGHT!) ? '2D' : 'GR';
  order.header = {
    ...order.header,
    shipMethodCd,
    handlingInst: params.SHIP_INSTRUCTIONS ?? '',
    shipComplete: params.SHIP_COMPLETE ?? '',
    carrierAccount: params.FREIGHT_ACCOUNT ?? '',
    dueDate: params.REQUESTED_DELIVERY_DATE ?? '',
  };
}

/** A card, or without one the account of a customer at a branch. */
function takePayment(order: Document, { params }: Call) {
  need(params, ['BILLING_STREET_ADDRESS1', 'BILLING_CITY', 'BILLING_POSTAL_CODE'], 'The billing address');
  // Not all of its names are spelled alike.
  order.billTo = Object.fromEntries(Object.entries(params).filter(([name]) => name.startsWith('BIL')));
  // Only a customer at a real branch can pay without a card. One at the virtual branch is refused
  // here, as is a guest.
  if (params.CARD_NUMBER === undefined) {
    if (order.customerNo && order.branch !== VIRTUAL_BRANCH) return;
    throw new Refusal(GENERAL_ERROR, 'There is no account to pay on.');
  }
  // The names of the card's fields don't begin with BIL, so they are checked here but not kept in
  // billTo.
  need(params, ['CARD_TYPE', 'NAME_ON_CARD', 'EXPIRATION_MONTH', 'EXPIRATION_YEAR'], 'The payment card');
  // Checks the form alone: 15 or 16 digits, or sixteen asterisks before four digits, and a CVV of
  // 3 or 4 digits.
  const isGood = /^(\*{16}\d{4}|\d{15,16})$/.test(params.CARD_NUMBER) && /^\d{3,4}$/.test(params.CVV ?? '');
  if (!isGood) throw new Refusal(GENERAL_ERROR, 'The payment card was declined.');
}

/** Tells the customer by mail what was taken down. */
function confirm(
  company: Company,
  { number, header = {}, shipTo = {}, billTo = {} }: Document,
  what: string,
) {
  const blocks = Object.entries({ [what]: header, 'Ship to': shipTo, 'Bill to': billTo });
  // Each block is its title and the values that aren't empty, one to a line and without field
  // names.
  const text = blocks.map(([name, values]) => [name, ...Object.values(values).filter(Boolean)].join('\n'));
  const to = header.custContactEmail ?? '';
  company.get(mail).push({ to, subject: `${what} ${number}`, text: text.join('\n\n') });
}

function createAccount(call: Call) {
  const { CONTACT_EMAIL = '', CONTACT_NAME = '', COMPANY_NAME: company } = call.params;
  const { CONTACT_PHONE: phone, CONTACT_PHONE_EXT: extension } = call.params;
  // A problem comes back as text and is thrown below, which is what keeps CompleteOrder from going
  // on.
  const problem = registerUser(call, {
    name: CONTACT_EMAIL,
    contact: CONTACT_NAME,
    phone,
    extension,
    company,
  });
  if (problem) throw new Refusal(GENERAL_ERROR, problem);
}
