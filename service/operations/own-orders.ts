/*
 * Answers searches for orders, by signed-in customers among their own and by guests for a single
 * one. For customers, found gathers the orders of the chosen accounts, isWanted filters them and
 * orderOf shapes the page that is sent. No search is remembered between calls: each request
 * filters and sorts anew, and the client sends back where to go on. Search and reply both take an
 * order's kind from its first transaction.
 */
import { book } from '../company/book/book.ts';
import { chargesOf } from '../company/book/charges.ts';
import { dateOf, dayOf } from '../company/book/days.ts';
import type { Document, Line } from '../company/book/documents.ts';
import { headerOf } from '../company/book/header.ts';
import { transactionsOf } from '../company/book/transactions.ts';
import { findCustomer } from '../company/customers.ts';
import type { CustomerUser } from '../company/users.ts';
import type { Call, Operations } from '../operation.ts';
import { customersOf, ordersOf } from './user-data.ts';

/**
 * Takes dollars, while charges and line prices are in cents, so callers divide by 100 first:
 * 123450 cents become "$1,234.50".
 */
export const money = (dollars: number) =>
  `$${dollars.toLocaleString('en-US', { minimumFractionDigits: 2, maximumFractionDigits: 2 })}`;
const written = (day: number) =>
  dateOf(day).toLocaleDateString('en-US', { year: 'numeric', month: '2-digit', day: '2-digit' });

/** Customers look for their own orders, a few at a time; guests for one whose mail address they know. */
export const ownOrders: Operations = {
  'torvekMobileOrder.search': { signedIn: 'TQCOM', answer: (call) => found(call) },
  'torvekMobileOrder.next': { signedIn: 'TQCOM', answer: (call) => found(call) },
  'torvekMobileOrder.searchPrevious': {
    signedIn: false,
    required: ['ORDER_SEARCH_OCN', 'ORDER_SEARCH_EMAIL'],
    answer(call) {
      const { ORDER_SEARCH_OCN, ORDER_SEARCH_EMAIL } = call.params;
      const order = call.company.get(book).find(ORDER_SEARCH_OCN);
      // Either address will do, the customer's or that of the contact on the order itself.
      const mails = [
        findCustomer(call.company, undefined, order?.customerNo)?.email,
        order?.header?.custContactEmail,
      ];
      const wanted = ORDER_SEARCH_EMAIL?.trim().toLowerCase();
      const isTheirs = mails.some((mail) => mail?.toLowerCase() === wanted);
      // An unknown order and a wrong address give the same empty list, so a guest can't tell which
      // it was.
      return { success: true, orders: order && isTheirs ? [orderOf(call, order)] : [] };
    },
  },
};

const PAGE = 5;

function found(call: Call) {
  const { beginRowNum, nextOCN } = call.params;
  const { company, session } = call;
  const user = session.user as CustomerUser;
  // "By User" offers the person and each of their accounts.
  const named = customersOf(company, user).filter(({ name }) => name === call.params.searchUser);
  // When no account bears the name searched for, the session's own account is used.
  const accounts = named.length ? named.map(({ number }) => number) : [session.customer];
  const own = accounts
    .flatMap((account) => ordersOf(company, user, account))
    .filter((order) => isWanted(call, order))
    // Of one day the one with the highest number is the latest.
    .toSorted((a, b) => begun(b) - begun(a) || Number(b.number) - Number(a.number));
  // beginRowNum counts from one, so 6 starts at index 5. Without nextOCN it is ignored and the
  // list starts at the top.
  const start = nextOCN ? Number(beginRowNum) - 1 : 0;
  const orders = own.slice(start, start + PAGE).map((order) => orderOf(call, order));
  // The first order behind this page tells the client that there is more. Of 12 orders, the page
  // starting at index 10 has none behind it and sends an empty text.
  const next = own[start + PAGE]?.number ?? '';
  return { success: true, orders, data: { nextOCN: next, totalRowCount: own.length } };
}

/**
 * The day of ordering goes before that of quoting. Zero, for neither, sorts last and makes orderOf
 * show today.
 */
const begun = ({ ordered, quoted = 0 }: Document) => ordered ?? quoted;

function isWanted({ params }: Call, order: Document): boolean {
  const { ORDER_SEARCH_OCN: ocn, ORDER_SEARCH_PO: po, ORDER_SEARCH_PART: part, dateFrom, dateTo } = params;
  const { ORDER_SEARCH_TYPE: type, ORDER_SEARCH_STATUS: status, approvalStatus } = params;
  if (approvalStatus && order.approval !== approvalStatus) return false;
  if (ocn && order.number !== ocn) return false;
  if (po && headerOf(order).custPoNo.toLowerCase() !== po.toLowerCase()) return false;
  if (part && !order.lines.some((line) => isOf(line, part))) return false;
  const [transaction] = transactionsOf(order, dayOf(new Date()));
  // What nobody has placed yet is unfinished.
  if (!transaction || type === 'W') return !transaction === (type === 'W');
  // The Swedish format is year-month-day, so comparing texts compares dates. Both ends of the
  // range are included.
  const day = dateOf(transaction.day).toLocaleDateString('sv-SE');
  const isOpen = transaction.status !== 'CL';
  return (
    (type === 'A' || transaction.kind === type) &&
    (status === 'B' || isOpen === (status === 'O')) &&
    (!dateFrom || day >= dateFrom) &&
    (!dateTo || day <= dateTo)
  );
}

/** A part is looked for by its number or by who makes it. */
const isOf = ({ product, written: words }: Line, text: string) =>
  [product?.partNo, product?.brand.name, words?.mfgPartNo].some((each) =>
    each?.toLowerCase().includes(text.toLowerCase()),
  );

function orderOf({ company }: Call, order: Document) {
  // A line without a shipping day defaults to Infinity below, so it is "Open", as is one whose day
  // is still to come.
  const today = dayOf(new Date());
  const [transaction] = transactionsOf(order, today);
  const { goods, tax, freight, total } = chargesOf(company, order);
  const { custPoNo, custReleaseNo } = headerOf(order);
  return {
    ocn: order.number,
    orderDate: written(begun(order) || today),
    orderTypeCode: transaction?.kind ?? 'W',
    poNum: custPoNo,
    releaseNo: custReleaseNo ?? '',
    subTotal: money(goods / 100),
    freightPrice: money(freight / 100),
    taxPrice: money(tax / 100),
    totalPrice: money(total / 100),
    lines: order.lines.map(({ product, written: words, quantity, price, shipped = Infinity }) => ({
      qtyOrdered: quantity,
      mfrPartNo: product?.partNo ?? words?.mfgPartNo ?? '',
      unitPrice: money(price / 100),
      qtyShipped: shipped <= today ? quantity : 0,
      status: shipped <= today ? 'Shipped' : 'Open',
      shipper: shipped <= today ? 'Parcel Ground' : '',
    })),
  };
}
