import type { Day } from './book/days.ts';
import { amountOf, type Transaction } from './book/transactions.ts';

/** What can be watched, by the code that alerts carry; all of it concerns transactions, the first category. */
export const alertCategories = [{ ID: 1, NAME: 'Transactions' }];
export const alertTypes = [
  { ID: 1, CATEGORY_CD: 1, NAME: 'Purchase Orders' },
  { ID: 2, CATEGORY_CD: 1, NAME: 'Open Orders' },
  { ID: 3, CATEGORY_CD: 1, NAME: 'Shippers' },
  { ID: 4, CATEGORY_CD: 1, NAME: 'Quotes' },
];

export interface AlertRule {
  readonly id: number;
  readonly type: 1 | 2 | 3 | 4;
  readonly name: string;
  /** So many days after the transaction began. */
  readonly after: number;
  readonly isMet: (transaction: Transaction) => boolean;
}

const isWorth = (kind: Transaction['kind'], dollars: number) => (each: Transaction) =>
  each.kind === kind && amountOf(each) >= dollars * 100;

/** By these rules everybody hears of the business of a place. */
export const alertRules: readonly AlertRule[] = [
  {
    id: 501,
    type: 2,
    name: 'Order waits to be shipped',
    after: 3,
    isMet: (each) => each.kind === 'O' && each.status !== 'CL',
  },
  {
    id: 502,
    type: 4,
    name: 'Quote waits for an answer',
    after: 5,
    isMet: (each) => each.status === 'OP' && isWorth('Q', 100)(each),
  },
  { id: 503, type: 3, name: 'Large order has left', after: 0, isMet: isWorth('SH', 500) },
  {
    id: 504,
    type: 1,
    name: 'Supplier has not delivered a purchase yet',
    after: 10,
    isMet: (each) => each.kind === 'PO' && each.status !== 'CL',
  },
];

/** The day of the alert. */
export const raisedOn = ({ after }: AlertRule, { day }: Transaction): Day => day + after;
