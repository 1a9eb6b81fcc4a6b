/*
 * Decides whether a transaction is one that a rule looks for. For each criterion valueOf fetches
 * what the transaction says, and the function under the operator's number compares it with the
 * rule's value; isMet joins the answers, first within a group and then from group to group. The
 * wait is read from the same criteria: it is the largest age named, so ages of 3 and 10 give 10,
 * and 0 if there is none.
 */
import type { AlertRule, Criterion } from '../company/alert-rules.ts';
import { FIELD } from '../company/alert-types.ts';
import { dateOf, dayOf } from '../company/book/days.ts';
import { dollars } from '../company/book/documents.ts';
import { headerOf } from '../company/book/header.ts';
import { priceOf, type Transaction } from '../company/book/transactions.ts';
import type { Company } from '../company/company.ts';
import { byNumber } from '../company/customers.ts';
import { stamp } from '../company/dates.ts';
import { contains } from '../operation.ts';
import { supplierOf } from './transactions.ts';

type Value = string | number;

/** What a transaction says for a field of the rules. */
export function valueOf(company: Company, transaction: Transaction, field: number): Value {
  const { kind, status, document, lines, day } = transaction;
  const customer = byNumber(company).get(document.customerNo);
  // Functions and not values, so that only the field asked for is worked out.
  const values: Readonly<Record<number, () => Value>> = {
    [FIELD.place]: () => document.branch,
    [FIELD.amount]: () => dollars(priceOf(transaction)),
    // A purchase order's partner is the supplier of its first line; for other kinds it is the
    // customer.
    [FIELD.partner]: () => (kind === 'PO' ? supplierOf(company, lines[0]!).SupplierNo : document.customerNo),
    [FIELD.created]: () => stamp(dateOf(day), ' '),
    [FIELD.lines]: () => lines.length,
    [FIELD.purchaseOrder]: () => headerOf(document).custPoNo,
    [FIELD.representative]: () => customer?.representative?.name ?? '',
    [FIELD.manufacturer]: () => lines[0]?.product?.brand.number ?? '',
    [FIELD.status]: () => (status === 'PS' ? 'Partly shipped' : 'Open'),
    [FIELD.isQuoted]: () => String(document.quoted !== undefined),
    // Counted in days up to now, so the value grows while the transaction stays the same.
    [FIELD.age]: () => dayOf(new Date()) - day,
    [FIELD.corporate]: () => customer?.corporate?.name ?? '',
  };
  // An unknown field gives an empty text, as missing names do above.
  return values[field]?.() ?? '';
}

/**
 * Compared as text, so the number 5 equals '5', and capitals don't matter.
 */
const isSame = (found: Value, value: Value) => String(found).toLowerCase() === String(value).toLowerCase();
/**
 * Cuts 2024-03-05T08:00:00 to 2024-03-05. Two moments of one day are therefore neither before nor
 * after each other.
 */
const dayIn = (value: Value) => String(value).slice(0, 10);

/** By the numbers of the operators. */
const compares: Readonly<Record<number, (found: Value, value: Value) => boolean>> = {
  1: isSame,
  2: (found, value) => !isSame(found, value),
  // Text that is no number becomes NaN, and the comparison is false.
  3: (found, value) => Number(found) > Number(value),
  4: (found, value) => Number(found) < Number(value),
  5: (found, value) => dayIn(found) > dayIn(value),
  6: (found, value) => dayIn(found) < dayIn(value),
  7: contains,
  8: (found, value) => Number(found) >= Number(value),
  9: (found, value) =>
    String(value)
      .split(',')
      .some((each) => isSame(found, each)),
};

/** Whether a transaction is what a rule looks for. */
export function isMet(company: Company, { CONDITIONS }: AlertRule, transaction: Transaction): boolean {
  const holds = ({ ID, OPERATOR, VALUE }: Criterion) =>
    compares[OPERATOR]!(valueOf(company, transaction, ID), VALUE);
  // Groups are joined from left to right without precedence: A, then OR B, then AND C means (A or
  // B) and C. It begins with true, so a rule without groups fits all transactions. That is also
  // why an OR on the first group is ignored: true or anything would always hold.
  return CONDITIONS.reduce((before, group, index) => {
    // Without a COMBINATOR all conditions of the group must hold.
    const own = group.COMBINATOR === 'OR' ? group.CONDITIONS.some(holds) : group.CONDITIONS.every(holds);
    return group.GROUP_COMBINATOR === 'OR' && index > 0 ? before || own : before && own;
  }, true);
}

/** After how many days a rule finds something that has to get old first. */
export const waitOf = ({ CONDITIONS }: AlertRule): number =>
  Math.max(
    0,
    ...CONDITIONS.flatMap((group) => group.CONDITIONS).map(({ ID, VALUE }) =>
      ID === FIELD.age ? Number(VALUE) : 0,
    ),
  );
