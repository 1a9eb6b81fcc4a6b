/*
 * Makes up sales opportunities for some of the customers and ties them to documents from the book.
 * A first pass over the documents gathers recent numbers by customer; a second pass over the
 * customers builds the opportunities and deals those numbers out. The first must be finished
 * before the second begins, because each opportunity is complete when it is added. Numbers and
 * dates among the values are held as text, with an empty string where there is nothing to say.
 */
import { book } from './book/book.ts';
import { dayOf } from './book/days.ts';
import type { Company } from './company.ts';
import { type Customer, customers } from './customers.ts';
import { dayIn, inDays, stamp } from './dates.ts';
import { random } from './random.ts';

/** What may be sold, by the server's names. */
export interface Opportunity {
  number: string;
  /** Everything that people write into it. */
  values: Record<string, string>;
  manufacturers: Record<string, string>[];
  groups: Record<string, string>[];
  /** Control numbers of the orders and quotes that came of it. */
  orders: string[];
  tasks: Task[];
}

export interface Task {
  /**
   * The opportunity's number without its leading zeros, then the place of the task: 20401-01 is
   * the first task of 00020401.
   */
  id: string;
  values: Record<string, string>;
  history: Record<string, string>[];
}

const subjects = [
  ['Dryer section bearings', 'Replace 48 bearings in the August shutdown'],
  ['Conveyor belt splicing', 'Splice kits and two spare belts for the quarry line'],
  ['Gearbox exchange program', 'Six gearboxes a year, with the old ones taken back'],
  ['Consigned seals', 'Seals and gaskets in their own storeroom'],
  ['Pump station, phase 2', 'Couplings, guards and motors for the new pumps'],
  [
    'Predictive maintenance for all presses of the northern plant, including the sensors',
    'Sensors first, parts as they say so',
  ],
] as const;
/**
 * Tasks take these from the top, so an opportunity with two has the first two. The task id puts a
 * fixed 0 before the place, which gives two digits for up to nine steps.
 */
const steps = [
  'Measure the bearing seats',
  'Agree on the dates',
  'Send the drawings',
  'Quote the spare parts',
];

/** The first customers and some of the others have one or two each, with their latest orders. */
export function opportunities(company: Company): Opportunity[] {
  const source = random('opportunities');
  // Holds up to eight document numbers for each customer, in the order of the book: `slice(-7)`
  // keeps the last seven and the new one joins them.
  const recent = new Map<string, string[]>();
  // Documents from before this day are left out. The day of the order counts, and that of the
  // quote only where there is no order.
  const since = dayOf(inDays(-75));
  const documents = company.get(book);
  for (const { customerNo, number, quoted, ordered } of documents.documents)
    // What somebody has ordered before they came here, they link themselves.
    if ((ordered ?? quoted ?? 0) >= since && !documents.isNew(number))
      recent.set(customerNo, [...(recent.get(customerNo) ?? []).slice(-7), number]);
  const all: Opportunity[] = [];
  for (const [index, customer] of company.get(customers).entries()) {
    // The first six customers are kept for certain, and about one in five of the others.
    if (index > 5 && !source.chance(0.2)) continue;
    // Found by the customer number alone, without the branch in front that `CUSTOMER_NUMBER` has.
    const orders = recent.get(customer.number) ?? [];
    // The first two customers have exactly two, whatever is drawn for the rest.
    const count = index < 2 ? 2 : source.int(1, 2);
    for (let at = 0; at < count; at++) {
      // Wraps around the six subjects: customer 7 begins with 7 % 6 = 1 and goes on with 2, so two
      // opportunities of one customer differ in title.
      const [title, description] = subjects[(index + at) % subjects.length]!;
      // Taken from the length of the list before the push, so numbers rise by one without gaps:
      // 00020401, 00020402 and so on.
      const number = String(20_401 + all.length).padStart(8, '0');
      // Days from today, negative for a start in the past. The finish and the dates of the tasks
      // count from the same day, so a task does not start before its opportunity.
      const start = source.int(-30, 40);
      // Orders are dealt out in turn, so that none belongs to two opportunities. With two of them,
      // places 0, 2, 4 and 6 go to the first and 1, 3, 5 and 7 to the second.
      all.push({
        number,
        values: {
          PROJECT_TITLE: title,
          PROJECT_DESCRIPTION: description,
          TQ_LOC: customer.branch,
          PROJECT_TYPE_CD: 'B',
          STATUS: 'O',
          CONFIDENCE_LEVEL: source.pick(['H', 'M', 'L']),
          INDUSTRY: source.pick(['PP', 'AG', 'FB', 'MI']),
          PROJECT_EXPENSE_TYPE: source.pick(['M', 'C', 'O']),
          RECURRENCE_TYPE: source.pick(['N', 'Y']),
          POTENTIAL_REVENUE: String(source.int(5, 50) * 100),
          ESTIMATED_START: dayIn(start),
          ESTIMATED_FINISH: source.chance(0.85) ? dayIn(start + source.int(5, 90)) : '',
          TQ_OWNER: customer.representative?.name ?? '',
          CUSTOMER_OWNER: customer.contacts[0]?.name ?? '',
          NOTEBOOK: source.pick(['', 'Shutdown dates agreed']),
          ...ofCustomer(customer),
        },
        manufacturers: [],
        groups: [],
        orders: orders.filter((_, place) => place % count === at),
        tasks: steps.slice(0, source.int(0, 4)).map((step, place) => ({
          id: `${Number(number)}-0${place + 1}`,
          values: {
            TASK_DESCRIPTION: step,
            ASSIGNED_TO: customer.representative?.name ?? '',
            ESTIMATED_START: dayIn(start + place),
            ESTIMATED_FINISH: dayIn(start + place + 10),
            PERCENT_COMPLETE: String(source.pick([0, 25, 60, 75])),
            STATUS: source.pick(['O', 'O', 'C']),
          },
          history: [
            { SOURCE: 'TASK', ACTION: 'CREATED', USERID: 'SALES', AUDIT_TMPSTMP: stamp(inDays(-40), ' ') },
          ],
        })),
      });
    }
  }
  return all;
}

/** What an opportunity says of its customer. */
export const ofCustomer = ({ branch, number, corporate, billing }: Customer): Record<string, string> => ({
  CUSTOMER_NUMBER: branch + number,
  CORPORATE_ACCOUNT: corporate ? corporate.branch + corporate.number : '',
  CUSTOMER_ADDRESS_TEXT_1: billing.line1.toUpperCase(),
  CUSTOMER_ADDRESS_CITY: billing.city.toUpperCase(),
  CUSTOMER_ADDRESS_STATE: billing.state,
  CUSTOMER_ADDRESS_ZIP: billing.postal,
});
