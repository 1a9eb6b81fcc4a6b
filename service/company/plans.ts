/*
 * Makes up what representatives plan for the customers of a sample company. `plans` walks through
 * the customers once and adds a call plan and a sales plan for each one it chooses;
 * `planActivities` then hangs up to a few activities on each of these plans. Each function draws
 * from a random source of its own name, and the draws are taken in sequence, so one more or one
 * fewer shifts the values of those after it. `positionOf` stands apart and only places a customer
 * on the map.
 */
import { activityTypes } from './activities.ts';
import type { Company } from './company.ts';
import { type Contact, type Customer, customers } from './customers.ts';
import { type Employee, employees, teamMembers } from './employees.ts';
import { dayIn, inDays } from './dates.ts';
import { organisation } from './organisation.ts';
import { type Random, random } from './random.ts';

/** What a representative wants to reach with a customer ("S"), or when to call there ("C"). */
export interface Plan {
  kind: 'C' | 'S';
  /** "0" for many call plans that were never given a number. */
  id: string;
  name: string;
  customer: Customer;
  employee: Employee;
  isActive: boolean;
  targetDate: string;
  /**
   * Missing together with `targetDate`: null here goes with an empty date there, and only in sales
   * plans.
   */
  targetAmount: number | null;
  goal: number;
  created: Date;
}

export interface PlanActivity {
  number: string;
  /**
   * "0" for the activities of unnumbered call plans, so it doesn't always lead back to a single
   * plan.
   */
  planId: string;
  kind: 'C' | 'S';
  customer: Customer;
  owner: string;
  type: string;
  /** "01" open, "02" closed. */
  status: string;
  title: string;
  due: string;
  comment: string;
  contacts: Contact[];
  meetings: object[];
  schedule: Record<string, unknown> | null;
  address: Record<string, unknown> | null;
  created: Date;
  updated: Date;
  /** What else was sent of it. */
  values?: Readonly<Record<string, string>>;
}

const names = [
  'Grow Bearings',
  'Win the Press Section',
  'Consignment Stock',
  'Second Plant',
  'Drives Upgrade',
];
const titles = [
  'Walk the conveyor line',
  'Go through the open quotes',
  'Meet the new buyer',
  'Show the belt catalogue',
  'Check the consigned bearings',
  'Ask about the winter shutdown, and whether the second crusher is going to be replaced before it',
];
/** At most as many for a customer as it has contacts. */
const talks = ['04', '07'];

/** Representatives plan for most of their customers. */
export function plans(company: Company): Plan[] {
  const source = random('plans');
  const byAccount = new Map(company.get(employees).map((each) => [each.TQ_ACCOUNT, each]));
  const teamMember = company.get(teamMembers);
  const all: Plan[] = [];
  for (const [index, customer] of company.get(customers).entries()) {
    const own = byAccount.get(customer.representative?.user ?? '');
    // `index` counts all customers, not those of the branch. The first six skip the draw.
    const isMine = customer.branch === 'TX13' && (index < 6 || source.chance(0.2));
    // Other customers need a representative who is a known employee; only then does a team member
    // take precedence.
    const employee = isMine ? byAccount.get('SALES') : own && (teamMember(customer) ?? own);
    if (!employee || !(index < 6 || source.chance(0.5))) continue;
    // Shared by both plans of the customer. A customer number of 1234 gives 1234 % 200 = 34, hence
    // -35 days.
    const made = {
      customer,
      employee,
      isActive: source.chance(0.9) || index < 6,
      goal: source.int(0, 1400) / 10,
      created: inDays(-(Number(customer.number) % 200) - 1),
    };
    const target = { targetDate: dayIn(source.int(5, 200)), targetAmount: source.int(5, 90) * 1000 };
    const isNumbered = index < 6 || source.chance(0.7);
    // Counts every plan made so far, so an unnumbered call plan still uses up its number: the
    // first pair is 31000 and 31001.
    const id = String(31_000 + all.length);
    all.push({ kind: 'C', id: isNumbered ? id : '0', name: 'Call Plan', ...made, ...target });
    const hasTarget = source.chance(0.8);
    all.push({
      kind: 'S',
      id: String(31_000 + all.length),
      name: source.pick(names),
      ...made,
      targetDate: hasTarget ? target.targetDate : '',
      targetAmount: hasTarget ? target.targetAmount : null,
    });
  }
  return all;
}

export function planActivities(company: Company): PlanActivity[] {
  const source = random('plan activities');
  const all: PlanActivity[] = [];
  // The count is drawn once for each plan, before its activities.
  for (const plan of company.get(plans))
    for (let count = source.int(0, 3); count > 0; count--)
      all.push({ number: String(810_000 + all.length), ...makeActivity(source, plan) });
  return all;
}

function makeActivity(source: Random, plan: Plan): Omit<PlanActivity, 'number'> {
  const { id, kind, customer, employee } = plan;
  const created = inDays(-source.int(2, 50), source.int(7, 17));
  // The type has to be a key of entry 15, which must exist; "01" is left out.
  const type = source.pick(Object.keys(activityTypes[15]!).filter((each) => each !== '01'));
  return {
    planId: id,
    kind,
    customer,
    owner: employee.EMPLOYEE_ID,
    type,
    status: source.chance(0.75) ? '01' : '02',
    title: source.pick(titles),
    due: dayIn(source.int(-8, 45)),
    comment: source.pick(['', 'Bring the drawings.', 'Ask for Ned at the gate.']),
    contacts: talks.includes(type) ? customer.contacts.slice(0, 1) : [],
    meetings: [],
    schedule: null,
    address: null,
    created,
    updated: created,
  };
}

/** A customer lies somewhere around its branch. */
export function positionOf(company: Company, { branch, number }: Customer) {
  const found = company.get(organisation).branches.find(({ id }) => id === branch);
  const source = random(`position ${number}`);
  // Moves the coordinate by up to a quarter of a degree: a draw of 0.9 adds 0.2. An unknown branch
  // counts as 0 degrees.
  const near = (degrees = 0) => Number((degrees + (source.next() - 0.5) / 2).toFixed(5));
  return { LATITUDE: near(found?.latitude), LONGITUDE: near(found?.longitude) };
}
