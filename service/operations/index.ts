/*
 * Joins the operations of all the areas into one table, keyed by their full names. This happens
 * once, while the module loads, so a name claimed by two areas stops the program at its start and
 * not at some later request. A new area takes effect only when it is both imported and handed to
 * join; the order of the areas has no influence on the result.
 */
import type { Operations } from '../operation.ts';
import { accountOperations } from './accounts.ts';
import { activities } from './activities.ts';
import { pipeline } from './pipeline.ts';
import { alertRuleOperations } from './alert-rules.ts';
import { alerts } from './alerts.ts';
import { plans } from './plans.ts';
import { plantOperations } from './plants.ts';
import { addressBook } from './address-book.ts';
import { attachments } from './attachments.ts';
import { branches } from './branches.ts';
import { contacts } from './contacts.ts';
import { checkout } from './checkout.ts';
import { counts } from './counts.ts';
import { customerProducts } from './customer-products.ts';
import { customers } from './customers.ts';
import { leads } from './leads.ts';
import { lineSourcing } from './line-sourcing.ts';
import { lists } from './lists.ts';
import { manufacturers } from './manufacturers.ts';
import { meetings } from './meetings.ts';
import { messages } from './messages.ts';
import { notes } from './notes.ts';
import { orderExtras } from './order-extras.ts';
import { ownOrders } from './own-orders.ts';
import { paymentCards } from './payment-cards.ts';
import { products } from './products.ts';
import { sales } from './sales.ts';
import { costSavings } from './savings.ts';
import { session } from './session.ts';
import { manufacturerPapers } from './manufacturer-papers.ts';
import { supplierDirectory } from './suppliers.ts';
import { snapshot } from './snapshot.ts';
import { sourcing } from './sourcing.ts';
import { staffOrders } from './staff-orders.ts';
import { transactions } from './transactions.ts';

export const operations: Operations = join(
  accountOperations,
  activities,
  pipeline,
  alerts,
  alertRuleOperations,
  plans,
  plantOperations,
  addressBook,
  attachments,
  branches,
  contacts,
  checkout,
  counts,
  customerProducts,
  customers,
  leads,
  lineSourcing,
  lists,
  manufacturers,
  meetings,
  messages,
  notes,
  orderExtras,
  ownOrders,
  paymentCards,
  products,
  sales,
  costSavings,
  session,
  snapshot,
  sourcing,
  staffOrders,
  transactions,
  supplierDirectory,
  manufacturerPapers,
);

function join(...areas: Operations[]): Operations {
  // Without a prototype the table holds just what is put in. An ordinary object would also answer
  // to names such as 'constructor' or 'toString', and a lookup would take these for operations.
  const all: Operations = Object.create(null);
  for (const [name, operation] of areas.flatMap((area) => Object.entries(area))) {
    // Spreading the areas into one object would let the later one win silently, hence the check of
    // each name before it is stored.
    if (all[name]) throw new Error(`Two operations are called ${name}`);
    all[name] = operation;
  }
  return all;
}
