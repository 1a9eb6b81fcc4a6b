import type { Customer } from '../customers.ts';
import { type Product, products } from '../products/catalogue.ts';
import { discountOf } from '../products/price.ts';
import { type Day, dayOf, isWorkingDay, workingDaysAfter } from './days.ts';
import { boughtQuantity, type Taken } from './sources.ts';

/** An amount of the book, which counts in cents. */
export const dollars = (cents: number) => Math.round(cents) / 100;

/** What a line costs: the price of one piece may have parts of a cent, an amount never. */
export const amountOf = ({ price, quantity }: Pick<Line, 'price' | 'quantity'>) =>
  Math.round(price * quantity);

export const sumOf = (lines: readonly Line[]) => lines.reduce((sum, line) => sum + amountOf(line), 0);

/** A line's number by its place, from 1. */
export const lineNumber = (place: number) => String(place).padStart(4, '0');

export const numberOf = ({ lines }: Document, line: Line) =>
  line.lineNo ?? lineNumber(lines.indexOf(line) + 1);

/** Amounts are in cents. */
export interface Line {
  /** Absent for an item in people's own words. */
  product?: Product;
  quantity: number;
  /** For one piece. */
  price: number;
  cost: number;
  /** When it leaves the house; the invoice follows the day after. Absent while nobody knows. */
  shipped?: Day;
  /** When it was ordered from a supplier, and when that order was sent, for what isn't in stock. */
  purchased?: Day;
  sent?: Day;
  /** What the supplier gets for one, where the line's cost has changed since it was ordered there. */
  purchaseCost?: number;
  /** Its number on an order that staff build, and what they write beside it, by the server's names. */
  lineNo?: string;
  written?: Readonly<Record<string, string>>;
  sources?: readonly Taken[];
  /** What the agreement says, where staff may have typed another price or cost. */
  agreed?: { readonly price: number; readonly cost: number };
}

/** What a customer asked for: first a quote or at once an order, which leaves in one or more shipments. */
export interface Document {
  /** The order control number. */
  number: string;
  customerNo: string;
  branch: string;
  quoted?: Day;
  ordered?: Day;
  /** A quote that came to nothing was closed then. */
  closed?: Day;
  lines: Line[];
  /** The highest number that a line has had: notes and files of one that was removed aren't those of another. */
  lastLine?: number;
  /** Who among the staff began it. */
  enteredBy?: string;
  /** Who ordered without an account, by the name with which they sign in. */
  buyer?: string;
  /** What people write into its header, by the server's names; `headerOf` also knows that of past documents. */
  header?: Readonly<Record<string, string>>;
  /** Services that are ordered with the goods, and where these go instead of the customer's address. */
  services?: readonly Readonly<Record<string, string>>[];
  shipTo?: Readonly<Record<string, string>>;
  /** Who pays an order from the web store, as it was sent. */
  billTo?: Readonly<Record<string, string>>;
  /** How an order stands that somebody at the customer must approve: "PE" while it waits. */
  approval?: string;
  /** What was chosen to be paid for freight, in cents; else it follows the way of shipping. */
  freight?: number;
}

export const hasLeft = ({ shipped = Infinity }: Line) => shipped <= dayOf(new Date());

/** Makes an order or a quote of it today. What was either before stays as it is. */
export function place(document: Document, as: 'ordered' | 'quoted') {
  const today = dayOf(new Date());
  document[as] ??= today;
  if (as === 'ordered') for (const line of document.lines) prepare(line, today);
}

/** What isn't bought leaves the house on the second working day. */
function prepare(line: Line, today: Day) {
  const { shipped = Infinity, purchased } = line;
  if (boughtQuantity(line) && purchased === undefined && shipped > today) {
    const sent = workingDaysAfter(today, 1);
    Object.assign(line, { purchased: today, sent, shipped: workingDaysAfter(sent, 10) });
  }
  line.shipped ??= workingDaysAfter(today, 2);
}

/** Numbers like a die, from one that names the subject: the same for the same subject. */
function dice(seed: number): () => number {
  let state = seed | 0;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}

/** How often customers come: a few nearly every day, most once in a month or two. */
function habits(customer: Customer, index: number): number {
  if (!customer.isActive) return 0;
  if (index < 7) return 0.3;
  return 0.005 + 0.08 * dice(Number(customer.number))() ** 3;
}

const favourites = 12;

function lineOf(customer: Customer, day: Day, roll: () => number): Line | null {
  const number = Number(customer.number);
  // Mostly what they have bought before.
  const pick = roll() < 0.8 ? dice(number * 31 + Math.floor(roll() * favourites))() : roll();
  const product = products()[Math.floor(pick * products().length)]!;
  // Large machines are rarely bought.
  if (!product.price || product.price > 3000 * roll()) return null;
  const list = Math.round(product.price * 100);
  const price = Math.max(3, Math.round(list * (1 - discountOf(number, Number(product.line.group)))));
  const quantity = Math.max(1, Math.round(((200 + roll() * 60_000) / price) * roll()));
  const cost = Math.round(price * (0.6 + 0.25 * roll()));
  if (roll() < 0.75)
    return { product, quantity, price, cost, shipped: workingDaysAfter(day, Math.floor(roll() * 4)) };
  const sent = workingDaysAfter(day, Math.floor(roll() * 2));
  const shipped = workingDaysAfter(sent, 3 + Math.floor(roll() * 18));
  return { product, quantity, price, cost, purchased: day, sent, shipped };
}

function documentOf(customer: Customer, day: Day, today: Day, number: string): Document | null {
  const roll = dice(Number(customer.number) * 7919 + day);
  const isQuote = roll() < 0.3;
  const outcome = roll();
  const answer = workingDaysAfter(day, 1 + Math.floor(roll() * 12));
  const ordered = !isQuote ? day : outcome < 0.55 && answer <= today ? answer : undefined;
  const lines: Line[] = [];
  for (let left = 1 + Math.floor(roll() ** 2 * 6); left > 0; left--) {
    const line = lineOf(customer, ordered ?? day, roll);
    if (line) lines.push(ordered === undefined ? withoutShipping(line) : line);
  }
  if (!lines.length) return null;
  const end = workingDaysAfter(day, 15 + Math.floor(outcome * 60));
  return {
    number,
    customerNo: customer.number,
    branch: customer.branch,
    quoted: isQuote ? day : undefined,
    ordered,
    closed: ordered === undefined && end <= today ? end : undefined,
    lines,
  };
}

const withoutShipping = ({ product, quantity, price, cost }: Line): Line => ({
  product,
  quantity,
  price,
  cost,
});

/** Six digits, as people type them. */
const firstNumber = 100_001;

/** The business of all customers since the beginning of the year before last, by the day on which it began. */
export function pastDocuments(customers: readonly Customer[]): Document[] {
  const today = dayOf(new Date());
  const first = dayOf(new Date(new Date().getFullYear() - 2, 0, 1));
  const all: Document[] = [];
  const often = customers.map(habits);
  for (let day = first; day <= today; day++) {
    if (!isWorkingDay(day)) continue;
    customers.forEach((customer, index) => {
      const luck = (Math.imul(Number(customer.number) ^ (day * 0x9e3779b1), 0x85ebca6b) >>> 0) / 2 ** 32;
      if (luck >= often[index]!) return;
      const made = documentOf(customer, day, today, String(firstNumber + all.length));
      if (made) all.push(made);
    });
  }
  return all;
}
