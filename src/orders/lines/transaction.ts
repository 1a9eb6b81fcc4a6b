import { dayBegunAt } from '../../components/dates/calendar';
import { whenBack } from '../../components/when-back';
import { unnoticed } from '../../data/session/silent';
import { trackEvent } from '../../foundation/analytics';
import { writeDate } from '../../foundation/date-pattern';
import type { Component } from '../../foundation/component';
import { readNumber } from '../../foundation/number';
import { since } from '../../foundation/since';
import { pruneEmpty } from '../../foundation/values';
import { codeOf, ORDER_TYPE } from '../kinds';
import type { TransactionQuery } from '../links';
import { torvekMobileTransactions } from '../operations';
import { Order } from '../records/order';
import type { OrderLine } from '../records/order-line';
import { OrderLines } from '../records/stores';

const invoiced = ({ INVOICE_DATE }: Order) => INVOICE_DATE && writeDate(INVOICE_DATE, 'm/d/Y');

/** What the answer with its lines says that a transaction comes to, with what is added to its goods. */
export function totalIn(reply: any): number {
  const { TOTAL_ORDER_AMT, INVOICE_TOTAL } = reply?.TOTALS_DATA ?? {};
  return readNumber(TOTAL_ORDER_AMT) || readNumber(INVOICE_TOTAL);
}

/** A transaction with its lines, which its pages share. */
export class Transaction {
  readonly lines = new OrderLines({ params: this.params });
  /** Lines whose cost, history, sources and contacts are there or on their way. */
  readonly #filled = new WeakMap<OrderLine, Promise<boolean>>();
  #renewedAt = 0;

  constructor(readonly order: Order) {}

  static from(address: TransactionQuery) {
    const { tqLoc, orderTypeCd, orderStatus, orderCtlNo, shipperCtlNo, purchCtlNo } = address;
    return new Transaction(
      new Order({
        TQ_LOC: tqLoc,
        ORDER_TYPE_CD: orderTypeCd,
        PROCESS_STATUS: orderStatus,
        ORDER_CTL_NO: orderCtlNo,
        SHIPPER_CTL_NO: shipperCtlNo,
        PURCH_CTL_NO: purchCtlNo,
        ORDER_SEARCH_TYPE: address.orderSearchType,
        INVOICE_DATE: address.date ? dayBegunAt(Number(address.date)) : null,
      }),
    );
  }

  /** By which its lines are asked for, also after it has become another kind of transaction. */
  get params() {
    const { order } = this;
    return pruneEmpty({
      type: codeOf(order.ORDER_TYPE_CD, order.PROCESS_STATUS),
      ctlNo: order.ORDER_CTL_NO,
      tqLoc: order.TQ_LOC,
      EMULATION_LOC: order.TQ_LOC,
      shipperCtlNo: order.SHIPPER_CTL_NO,
      poNo: order.PURCH_CTL_NO,
      loDate: invoiced(order),
    });
  }

  /** What it comes to; 0 until its lines are there. */
  get total() {
    return totalIn(this.lines.reply);
  }

  /** What its address names. */
  get address(): TransactionQuery {
    const { order } = this;
    return pruneEmpty({
      tqLoc: order.TQ_LOC,
      orderTypeCd: order.ORDER_TYPE_CD,
      orderStatus: order.PROCESS_STATUS,
      orderCtlNo: order.ORDER_CTL_NO,
      shipperCtlNo: order.SHIPPER_CTL_NO,
      purchCtlNo: order.PURCH_CTL_NO,
      orderSearchType: order.get('ORDER_SEARCH_TYPE'),
      date: order.INVOICE_DATE && !order.IS_ORDER ? String(order.INVOICE_DATE.getTime()) : undefined,
    });
  }

  /**
   * What is known of the transaction: one that was found by its number learns from its lines whose it is, and so does one
   * that a colleague has given to another customer since a list has named it.
   */
  get known(): Order {
    const { order, lines } = this;
    const [line] = lines.rows;
    // A team's purchase orders may name their supplier in place of an order.
    if (line && order.IS_PO)
      return new Order({ ...order.getData(), ORDER_CTL_NO: line.ORDER_CTL_NO || order.ORDER_CTL_NO });
    if (!line) return order;
    const isSame = order.IS_SHIPPER || !line.CUSTOMER_NO || line.CUSTOMER_NO === order.CUSTOMER_NO;
    if (order.CUSTOMER_NO ? isSame : order.SHIP_TO_CUST_NO) return order;
    const ORDER_CTL_NO = order.ORDER_CTL_NO || line.ORDER_CTL_NO;
    const { CUSTOMER_NO, CUSTOMER_NAME, SHIP_TO_CUST_NO, SHIP_TO_NAME } = line;
    // Its address may only say that it is one of both, or take a quote for an order.
    const isNamed = order.IS_SHIPPER || (order.IS_QUOTE && !line.IS_ORDER);
    const type = line.IS_QUOTE ? ORDER_TYPE.QUOTE : ORDER_TYPE.ORDER;
    return new Order({
      ...order.getData(),
      ORDER_CTL_NO,
      CUSTOMER_NO,
      CUSTOMER_NAME,
      SHIP_TO_CUST_NO,
      SHIP_TO_NAME,
      ORDER_TYPE_CD: isNamed ? order.ORDER_TYPE_CD : type,
    });
  }

  /** Above its lines. They say of a purchase order nothing that stands there. */
  get titles() {
    return titlesOf(this.order.IS_PO ? this.order : this.known);
  }

  /** Reads its lines again, once for all of its pages that people come back to at a time. */
  renew() {
    const { lines } = this;
    if (!lines.hasLoaded || lines.isAwaited || since(this.#renewedAt) < 1000) return;
    this.#renewedAt = Date.now();
    void lines.renew({ unseen: true, told: unnoticed });
  }

  /**
   * Fetches what the list doesn't say of a line, once, and answers whether it is there; after a failure whoever shows
   * the line next asks again.
   */
  fill(line: OrderLine): Promise<boolean> {
    const filled = this.#filled.get(line) ?? this.#fetch(line);
    this.#filled.set(line, filled);
    return filled;
  }

  async #fetch(line: OrderLine): Promise<boolean> {
    const { order } = this;
    // Goods of several orders can leave with one shipper.
    const orderCtlNo = line.ORDER_CTL_NO || order.ORDER_CTL_NO;
    const { success, data } = await torvekMobileTransactions.getLineItemDetail(
      pruneEmpty({
        tqLoc: order.TQ_LOC,
        EMULATION_LOC: order.TQ_LOC,
        orderCtlNo,
        orderLineNo: line.ORDER_LINE_NO,
        orderTypeCd: order.ORDER_TYPE_CD,
        orderStatus: order.PROCESS_STATUS,
        shipperCtlNo: order.SHIPPER_CTL_NO,
        CUSTOMER_NO: this.known.CUSTOMER_NO,
        loDate: order.IS_SHIPPER ? invoiced(order) : null,
      }) as never,
      { mask: false },
    );
    if (!success) {
      this.#filled.delete(line);
      return false;
    }
    const values = {
      ...data?.ORDER_ITEM,
      ORDER_HISTORY: data?.ORDER_STATUS_DETAIL?.rows ?? [],
      ORDER_SOURCING: data?.SOURCING_DATA?.rows ?? [],
    };
    line.set(values, { commit: true });
    trackEvent('Transactions/Order/Line Item', [order.TQ_LOC, orderCtlNo, line.ORDER_LINE_NO]);
    return true;
  }
}

/** Whose transaction it is, and its number. */
function titlesOf(order: Order): { title: string; subTitle: string } {
  const { TQ_LOC, ORDER_CTL_NO, PURCH_CTL_NO, SHIPPER_CTL_NO, CUSTOMER_NAME } = order;
  const ocn = `OCN: ${ORDER_CTL_NO || 'N/A'}`;
  if (order.IS_PO) {
    const name = order.get('ORDER_SEARCH_TYPE') === 'TORVEK_PO' ? 'Torvek PO' : 'Vendor PO';
    return {
      title: order.SUP_LOC_NAME || `${name} Line Items`,
      subTitle: `${name}: ${TQ_LOC} ${PURCH_CTL_NO || 'N/A'}`,
    };
  }
  if (order.IS_SHIPPER)
    return {
      title: order.SHIP_TO_NAME || 'Shipper Line Items',
      subTitle: `Shipper: ${TQ_LOC} ${SHIPPER_CTL_NO || 'N/A'}`,
    };
  if (order.IS_QUOTE) return { title: CUSTOMER_NAME || 'Quote Line Items', subTitle: ocn };
  return { title: CUSTOMER_NAME || 'Order Line Items', subTitle: order.IS_ORDER ? ocn : '' };
}

/** Colleagues change and ship it: whoever comes back to one of its pages reads what it has come to. */
export function renewWhenBack(page: Component & { getTransaction(): Transaction | null }) {
  let isOpen = false;
  whenBack(page, () => {
    if (isOpen) page.getTransaction()?.renew();
    isOpen = true;
  });
}
