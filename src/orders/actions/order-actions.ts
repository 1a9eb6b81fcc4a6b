import { device } from '../../device/device';
import { trackEvent } from '../../foundation/analytics';
import { create, make } from '../../foundation/component';
import { alert } from '../../foundation/controls';
import { formatCount, formatMoney, formatQuantity } from '../../foundation/number';
import type { Action, Heading } from '../../components/actions';
import { answered } from '../../components/answered';
import { AttachmentsForm } from '../../components/attachments/attachments-form';
import { latest } from '../../components/catch-up';
import { isOver } from '../../components/dates/today';
import { findListed } from '../../components/find-created';
import { goBack } from '../../components/navigation';
import { sendNew } from '../../components/send-new';
import { order as facade } from '../../components/order';
import { pages } from '../../components/pages';
import { Account } from '../../data/common/account';
import { request } from '../../data/request/request';
import type { NewOptions } from '../../data/request/service';
import { holdMask } from '../../data/request/view-mask';
import { user } from '../../data/session/current';
import { goToCartQuote } from '../../cart/links';
import { mayWrite, seesOpportunities } from '../../pipeline/access';
import { goToLinkOrder } from '../../pipeline/links';
import { goToCustomer } from '../../snapshot/links';
import { codeOf, ORDER_TYPE, PROCESS_STATUS } from '../kinds';
import { totalIn, type Transaction } from '../lines/transaction';
import { lineList, torvekMobileOrder } from '../operations';
import type { Order } from '../records/order';
import { OrderLine } from '../records/order-line';
import { copyOrder } from './copy-order';
import { dashed } from '../../foundation/text';

/** Whose transaction it is. */
const customerOf = (order: Order) => ({
  no: order.CUSTOMER_NO || order.SHIP_TO_CUST_NO,
  name: order.CUSTOMER_NAME || order.SHIP_TO_NAME,
});

/** Goods of several orders can leave with one shipper. */
const numberOf = (order: Order, line: OrderLine | null) => line?.ORDER_CTL_NO || order.ORDER_CTL_NO;

const lineName = (no: string) => `Line ${formatCount(Number(no))}`;

/** A message about one line, for whoever the person writes to. */
export function mailAbout(order: Order, line: OrderLine): string {
  const { no, name } = customerOf(order);
  const { TQ_LOC, IS_SHIPPER, SHIPPER_CTL_NO } = order;
  const ocn = numberOf(order, line);
  const number = IS_SHIPPER ? `Shipper ${SHIPPER_CTL_NO}` : `OCN ${ocn}`;
  const lineNo = (IS_SHIPPER && line.SHIPPER_LINE_NO) || line.ORDER_LINE_NO;
  const body = [
    `TQ Location - ${TQ_LOC}`,
    `Customer - ${name}`,
    `Customer No. - ${no}`,
    `OCN - ${ocn}`,
    IS_SHIPPER && `Shipper - ${SHIPPER_CTL_NO}`,
    `TQNO - ${line.TQNO}`,
    !line.Z_CODED && `Item No. - ${line.ITEM_NO}`,
    `Description - ${line.ITEM_DESC}`,
    `Price - ${formatMoney(line.UNIT_SELL_PRICE)}`,
    // Of what has left already nothing is open, and the total is that of all.
    `Quantity - ${formatQuantity((!line.IS_SHIPPER && line.OP_QTY_ORDERED) || line.TRANSACTION_QTY)}`,
    `Total - ${formatMoney(line.EXTENDED_PRICE)}`,
  ];
  const subject = dashed(TQ_LOC, name, number, lineName(lineNo));
  return `mailto:?subject=${encodeURIComponent(subject)}&body=${encodeURIComponent(body.filter(Boolean).join('\n'))}`;
}

/** The pages below would still offer to convert it. A team's transactions have the type and status in one code. */
async function leaveAsOrder({ order, lines }: Transaction, title: string, message: string) {
  const [type, status] = [ORDER_TYPE.ORDER, PROCESS_STATUS.OPEN];
  const changed = { ORDER_TYPE_CD: type, PROCESS_STATUS: status, TYPE_CODE: codeOf(type, status) };
  for (const each of [order, ...lines.rows]) each.setAny(changed, { commit: true });
  await goBack({ destroy: true });
  await alert({ title, message });
}

/** What the answer with its lines says that people agree on: one size of a glove costs as much as the next. */
const agreedIn = (reply: any) =>
  JSON.stringify([
    totalIn(reply),
    (reply.rows ?? []).map((row: object) => {
      const { ORDER_LINE_NO, ITEM_NO, ITEM_DESC, OP_QTY_ORDERED, DUE_DATE } = OrderLine.read(row);
      return [ORDER_LINE_NO, ITEM_NO, ITEM_DESC, OP_QTY_ORDERED, DUE_DATE];
    }),
  ]);

/**
 * Nobody orders or sends what a colleague has made of a quote since: they see it first. Where it is an order by now, if
 * only by one's own request whose answer was lost, it becomes neither a quote again nor another order.
 */
async function isAsSeen(quote: Transaction): Promise<boolean> {
  const { lines, order } = quote;
  const { reply: seen } = lines;
  await facade.endTrials(order.ORDER_CTL_NO);
  const { success, data } = await latest((options) => request(lineList, lines.params, options));
  if (!success) return true;
  if (data.rows?.[0]?.ORDER_TYPE_CD === ORDER_TYPE.ORDER) {
    await leaveAsOrder(quote, 'Quote Changed', 'This quote has become an order already.');
    return false;
  }
  const { CUSTOMER_NO, CUSTOMER_NAME } = OrderLine.read(data.rows?.[0] ?? {});
  const { CUSTOMER_NO: before } = quote.known;
  const isAnothers = !!before && !!CUSTOMER_NO && CUSTOMER_NO !== before;
  if (!isAnothers && (!seen || agreedIn(data) === agreedIn(seen))) return true;
  await lines.renew({ unseen: true }).finally(holdMask());
  const customer = isAnothers ? ` It is for ${dashed(CUSTOMER_NAME, CUSTOMER_NO)} by now.` : '';
  const message = data.rows?.length
    ? `This quote has been changed meanwhile.${customer} The total is now ${formatMoney(totalIn(data))}.`
    : 'Somebody else has deleted this quote meanwhile.';
  void alert({ title: 'Quote Changed', message });
  return false;
}

async function convertQuote(quote: Transaction) {
  if (!(await isAsSeen(quote))) return;
  const { order } = quote;
  const { TQ_LOC, ORDER_CTL_NO } = order;
  const asked = { tqLoc: TQ_LOC, orderCtlNo: ORDER_CTL_NO };
  // Without an answer its lines say whether it has become an order.
  const find = findListed<OrderLine>(lineList, quote.lines.params, [ORDER_TYPE.ORDER], (row) => [
    row.ORDER_TYPE_CD,
  ]);
  const send = (options: NewOptions) => torvekMobileOrder.saveQuoteAsOrder(asked, options);
  const { success } = await sendNew('order', order, send, find);
  if (!success) return;
  trackEvent('Transactions/Order/Convert', [TQ_LOC, ORDER_CTL_NO]);
  const isLate = [order, ...quote.lines.rows].some(({ DUE_DATE }) => isOver(DUE_DATE));
  const late = isLate ? ' Its due date has passed.' : '';
  await leaveAsOrder(quote, 'Success', `Quote converted to an order.${late}`);
}

const header = 'Order Header';

/**
 * Nobody finds what is added to a line that a colleague has removed, or it stands with the next product of that number; and
 * what is for one customer would go to another to whom the order was given, unless people add it once they know.
 */
function whileThere({ known, lines }: Transaction, line: OrderLine | null, ocn: string) {
  let theirs = known.CUSTOMER_NO;
  const hasLines = lines.count > 0;
  // Its record may become that of the next one.
  const { ORDER_LINE_NO, ITEM_NO, ITEM_DESC } = line ?? {};
  const isIt = (each: OrderLine) =>
    each.ORDER_LINE_NO === ORDER_LINE_NO && (each.ITEM_NO === ITEM_NO || each.ITEM_DESC === ITEM_DESC);
  const refuse = (title: string, message: string) => {
    void lines.renew({ unseen: true });
    void alert({ title, message });
    return false;
  };
  return async () => {
    const { success, data } = await latest((options) => request(lineList, lines.params, options));
    if (!success) return true;
    const rows = (data.rows ?? []).map((row: object) => OrderLine.read(row));
    const { CUSTOMER_NO = '', CUSTOMER_NAME } = rows[0] ?? {};
    if (theirs && CUSTOMER_NO && CUSTOMER_NO !== theirs) {
      theirs = CUSTOMER_NO;
      const now = `OCN ${ocn} is for ${dashed(CUSTOMER_NAME, CUSTOMER_NO)} by now.`;
      return refuse('Order Changed', `${now} If this is meant for them all the same, please add it again.`);
    }
    if (line ? rows.some(isIt) : rows.length || !hasLines) return true;
    return line
      ? refuse('Line Removed', `${ITEM_DESC} has been removed from the order meanwhile.`)
      : refuse('Order Changed', `OCN ${ocn} has no lines at ${known.TQ_LOC} any more.`);
  };
}

/** The files and notes of a transaction's header, or of one line. Without an order nobody would find them again. */
function papersOf(transaction: Transaction, line: OrderLine | null = null): Action<void>[] {
  const { known: order } = transaction;
  const { TQ_LOC } = order;
  const ocn = numberOf(order, line);
  if (!ocn) return [];
  const lineNo = line?.ORDER_LINE_NO || '0';
  const subTitle = line ? lineName(lineNo) : header;
  // What was shipped or bought stays.
  const mayAdd = order.IS_SHIPPER || order.IS_PO ? null : whileThere(transaction, line, ocn);
  return [
    {
      text: 'Attachments',
      icon: 'paperclip',
      handler: () =>
        pages.addItemToTab(
          create(AttachmentsForm, {
            title: `Attachments - OCN ${ocn}`,
            subTitle,
            entity: 'order',
            ctlNo: ocn,
            lineNo,
            tqLoc: TQ_LOC,
            mayAdd,
          }),
        ),
    },
    {
      text: 'Notebook',
      icon: 'book',
      when: () => user.hasAccess('notebookRead'),
      handler: () =>
        pages.addItemToTab(
          make('om_list_notebooks', {
            title: `Notebooks - OCN ${ocn}`,
            subTitle,
            notebookSource: 'OCN',
            keyCtlNo: ocn,
            keyLineNo: lineNo,
            tqLoc: TQ_LOC,
            mayAdd,
          }),
        ),
    },
  ];
}

/** Beside a line, the list of lines has no button to offer these. */
export function headerPapers(transaction: Transaction): (Action<void> | Heading)[] {
  const papers = papersOf(transaction);
  return papers.length ? [{ heading: header }, ...papers] : [];
}

/** What staff can do with a transaction, or with one line of it. */
export function orderActions(transaction: Transaction, line: OrderLine | null = null): Action<void>[] {
  const order = transaction.known;
  const { TQ_LOC, IS_PO, IS_SHIPPER, IS_QUOTE } = order;
  const ocn = numberOf(order, line);
  const customerNo = customerOf(order).no;
  const isOrder = !IS_PO && !IS_SHIPPER;
  const mayChange = isOrder && user.hasAccess('placeOrder');
  const mayOpen = mayChange && !!ocn;
  return [
    ...papersOf(transaction, line),
    {
      text: 'Open OCN',
      icon: 'folder-open',
      when: () => mayOpen,
      handler: () => facade.openOrder(TQ_LOC, ocn, { isQuote: IS_QUOTE }),
    },
    {
      text: 'Copy OCN',
      icon: 'copy',
      when: () => mayOpen,
      handler: async () => {
        const made = await copyOrder(TQ_LOC, ocn);
        if (!made || (await answered(facade.openOrder(TQ_LOC, made))).success) return;
        // It is there all the same, and nothing else names it.
        await alert({ title: 'Copy OCN', message: `The copy is OCN ${TQ_LOC} ${made}.` });
      },
    },
    {
      text: 'Link OCN to a Project',
      icon: 'link',
      when: () => isOrder && mayWrite() && seesOpportunities(),
      disabled: () => !customerNo,
      handler: () => goToLinkOrder({ tqLoc: TQ_LOC, customerNo, orderNo: ocn }, { force: true }),
    },
    {
      text: 'Email Line',
      icon: 'envelope',
      when: () => !!line,
      // Its price may have to come first, and may be another one by now: the page can have lain open since the morning.
      handler: async () => {
        const { lines } = transaction;
        await lines.renew({ unseen: true }).finally(holdMask());
        const isNamed = (each: OrderLine) =>
          each.ORDER_LINE_NO === line!.ORDER_LINE_NO && numberOf(order, each) === ocn;
        const named = lines.rows.filter(isNamed);
        const now = named.find((each) => each.isSamePart(line!)) ?? named[0];
        if (now && (await transaction.fill(now)))
          device.browser.open(mailAbout(transaction.known, now), { isSystem: true });
      },
    },
    {
      text: 'View Customer details',
      icon: 'users',
      when: () => !IS_PO,
      // It may come with the lines only: no other action moves under a finger then, least of all one that orders.
      disabled: () => !customerNo,
      handler: () => goToCustomer(Account.local(TQ_LOC, customerNo).address, { force: true }),
    },
    {
      text: 'Convert Quote To Order',
      icon: 'check',
      when: () => IS_QUOTE && mayChange,
      handler: () => convertQuote(transaction),
    },
    {
      text: 'Resend Quote',
      icon: 'undo',
      when: () => IS_QUOTE && mayOpen,
      handler: async () => {
        if (!(await isAsSeen(transaction))) return;
        const { success } = await facade.openOrder(TQ_LOC, ocn, { route: false });
        if (!success) return;
        trackEvent('Transactions/Quote/Resend', [TQ_LOC, ocn]);
        await goToCartQuote({}, { force: true });
      },
    },
  ];
}
