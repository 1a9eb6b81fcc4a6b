/*
 * Builds a table of tools, each pairing a mark drawn from the order with a function that makes its
 * page. Both take the order as an argument, so the table itself holds no order. Four entries count
 * a list and hand the list under that same key to their page as its store; the override entry
 * shows a flag and loads its record first.
 */
import { AttachmentsForm } from '../../../../components/attachments/attachments-form';
import { Notebooks } from '../../../../components/notebooks';
import { checked, type Tool } from '../../../../components/tools/tools';
import { bound, create } from '../../../../foundation/component';
import { order as current } from '../../../current';
import { orderLists } from '../../order/order-lists';
import type { StaffOrder } from '../../order/staff-order';
import { OrderSavingsList, savingsOfOrder } from '../order-savings';
import { VasList } from '../services/vas-list';
import { shipToOverridePage } from './ship-to-override';
import { dashed } from '../../../../foundation/text';

/** A colleague may give the order to another customer while the page is open. */
const titles = (name: string, order: StaffOrder) => ({
  title: bound(() => dashed(name, order.customerName)),
  subTitle: `OCN ${order.orderCtlNo}`,
});

/**
 * Asks the current order rather than the one a page was made for, and reduces the answer to its
 * success flag.
 */
const mayAdd = async () => (await current.mayAddPapers()).success;

/** What else belongs to an order, beside its header and its lines. */
export const orderTools: readonly Tool<StaffOrder>[] = [
  {
    text: 'Notebook',
    mark: (order) => order.list(orderLists.notebooks).count,
    // The title is bound and can follow a new customer name, while the keys below are read once,
    // when the page is made.
    page: (order) =>
      create(Notebooks, {
        ...titles('Notebooks', order),
        notebookSource: 'OCN',
        keyCtlNo: order.orderCtlNo,
        keyLineNo: '0',
        tqLoc: order.tqLoc,
        store: order.list(orderLists.notebooks),
        mayAdd,
      }),
  },
  {
    text: 'VAS',
    mark: (order) => order.list(orderLists.vasItems).count,
    page: (order) =>
      create(VasList, {
        ...titles('VAS Items', order),
        ctlNo: order.orderCtlNo,
        tqLoc: order.tqLoc,
        store: order.list(orderLists.vasItems),
      }),
  },
  {
    text: 'Cost Savings',
    mark: (order) => order.list(savingsOfOrder).count,
    // The subject takes the ship-to customer as it is at creation.
    page: (order) =>
      create(OrderSavingsList, {
        ...titles('Cost Savings', order),
        subject: {
          tqLoc: order.tqLoc,
          customerNo: order.shipToCustNo,
          orderCtlNo: order.orderCtlNo,
          orderLineNo: '0',
        },
        store: order.list(savingsOfOrder),
      }),
  },
  {
    text: 'Ship To Override',
    // Without an override the falsy value itself is returned, so checked() is never called.
    mark: ({ shipToOverride }) => shipToOverride && checked(),
    // Asynchronous, unlike its neighbours: it gives null after an error notice if loading fails.
    page: (order) => shipToOverridePage(order, titles('Ship to Override', order)),
  },
  {
    text: 'Attachments',
    mark: (order) => order.list(orderLists.attachments).count,
    // Here lineNo is the number 0, where Notebooks takes its keyLineNo as the string '0'.
    page: (order) =>
      create(AttachmentsForm, {
        ...titles('Attachments', order),
        entity: 'order',
        ctlNo: order.orderCtlNo,
        lineNo: 0,
        tqLoc: order.tqLoc,
        store: order.list(orderLists.attachments),
        mayAdd,
      }),
  },
];
