/*
 * Defines what an activity is, the code tables that describe it, and the sample activities with
 * which a company begins. The sample is built in one pass over the customers: makeActivity fills
 * in an activity for the chosen owner, and forAssignee derives a second one that points back to it
 * by number. Numbers are given only when an activity joins the list, so both helpers return it
 * without one. Two activities without a customer follow at the end.
 */
import type { Company } from './company.ts';
import { type Customer, customers } from './customers.ts';
import { type Employee, employees, teamMembers } from './employees.ts';
import { type Random, random } from './random.ts';
import { dayIn, inDays } from './dates.ts';

/** Something that somebody has to do: "12" for a customer or lead, "13" what other systems ask for. */
export interface Activity {
  number: string;
  kind: '12' | '13';
  /**
   * A key into activityTypes under the kind: 12 with 03 is a follow-up on a quote.
   */
  type: string;
  /** "01" open, "02" active, "03" closed. */
  status: string;
  subject: string;
  /** The branch, or another location when it is for no customer. */
  place: string;
  team?: string;
  customerNo: string;
  lead?: { id: string; name: string };
  /** Numbers of employees. */
  owner: string;
  /**
   * The same as the owner unless the activity was given to somebody else.
   */
  assignee: string;
  /** That from which an assignee was given this one. */
  from?: string;
  due: string;
  created: Date;
  updated: Date;
  comment: string;
  groups: { EXT_PROD_TYPE: string; DESCRIPTION: string }[];
  meetings: Record<string, unknown>[];
  history: { action: string; description: string; by: string; at: Date; isAssignee?: boolean }[];
  /** What else was sent of it. */
  values?: Readonly<Record<string, string>>;
}

/**
 * Kind first, then type. Under 15 the keys 10 to 12 are integer keys, which JavaScript lists
 * before '01', so Object.keys does not follow the order written here.
 */
export const activityTypes: Record<string, Record<string, string>> = {
  12: {
    '01': 'PHONE CALL',
    '02': 'CUSTOMER VISIT',
    '03': 'FOLLOW UP ON A QUOTE',
    '04': 'PRODUCT DEMONSTRATION',
    '05': 'PLANT SURVEY',
    '06': 'TRAINING',
  },
  13: { '01': 'PICKING', '02': 'ORDER APPROVAL' },
  15: {
    '01': 'NOTE',
    '02': 'NEXT STEPS',
    '03': 'MEETING',
    '04': 'SALES CALL',
    '05': 'ON-SITE VISIT',
    '06': 'EMAIL',
    '07': 'PHONE CALL',
    '08': 'EVENT',
    '09': 'DELIVERY ACTIVITY',
    10: 'SERVICE ACTIVITY',
    11: 'SOCIAL ACTIVITY',
    12: 'WINDOWS OF OPPORTUNITY',
  },
};

/**
 * Open and active are two statuses of one state, O; only 03 has the state C.
 */
export const activityStatuses = [
  { STATUS_CD: '01', STATUS_DESC: 'OPEN', ACTV_STATE_CD: 'O', ACTV_STATE_DESC: 'OPEN' },
  { STATUS_CD: '02', STATUS_DESC: 'ACTIVE', ACTV_STATE_CD: 'O', ACTV_STATE_DESC: 'OPEN' },
  { STATUS_CD: '03', STATUS_DESC: 'CLOSED', ACTV_STATE_CD: 'C', ACTV_STATE_DESC: 'CLOSED' },
];

/**
 * The short description is the first eight characters, blanks included: POWER TRANSMISSION gives
 * "POWER TR".
 */
export const activityProducts = [
  ['BRG', 'BEARINGS'],
  ['PTR', 'POWER TRANSMISSION'],
  ['ELM', 'MOTORS & DRIVES'],
  ['CNV', 'CONVEYOR BELTS'],
  ['HYD', 'HYDRAULICS & PNEUMATICS'],
  ['SEL', 'SEALS'],
  ['LUB', 'LUBRICANTS'],
  ['SAF', 'SAFETY & MRO SUPPLIES'],
].map(([EXT_PROD_TYPE, DESCRIPTION]) => ({
  EXT_PROD_TYPE: EXT_PROD_TYPE!,
  DESCRIPTION: DESCRIPTION!,
  SHORT_DESC: DESCRIPTION!.slice(0, 8),
  VIEW_TYPE: 'A',
}));

const subjects = [
  'walk the conveyor line with the maintenance lead',
  'ask for the drawings of the press section',
  'follow up on the quote for gear motors',
  'show synchronous belts for the vacuum pumps',
  'count the spares in the mill store',
  'agree on the shutdown in August',
  'find out who buys the lubricants now, and whether the contract with the other distributor really ends in December',
  'bring samples of sealed housings',
];
const comments = ['', '', 'Ask at the gate for a badge.', 'They want prices by Friday.'];

/** Representatives have something to do for many of their customers; the sample users have more. */
export function activities(company: Company): Activity[] {
  const source = random('activities');
  const staff = company.get(employees);
  const byAccount = new Map(staff.map((each) => [each.TQ_ACCOUNT, each]));
  const sales = byAccount.get('SALES')!;
  const teamMember = company.get(teamMembers);
  const all: Activity[] = [];
  // The number follows from the length of the list before the push, so the first is 700100 and the
  // next 700101. It stays unique only as long as nothing is removed while the list is built.
  const add = (made: Omit<Activity, 'number'>) => all.push({ ...made, number: String(700_100 + all.length) });
  for (const customer of company.get(customers)) {
    const owner = byAccount.get(customer.representative?.user ?? '');
    const isNear = customer.branch === sales.EMP_TQ_LOC;
    // Customers whose representative is not among the employees are passed over. Of the others,
    // about half get an activity at the sales user's branch and about 8 in 100 elsewhere.
    if (!owner || !source.chance(isNear ? 0.5 : 0.08)) continue;
    // Near the sales user, about 6 in 10 of these are the sales user's own. The rest go to the
    // customer's team member, or to the representative where there is none.
    const isMine = isNear && source.chance(0.6);
    add(makeActivity(source, customer, isMine ? sales : (teamMember(customer) ?? owner)));
    // Read back from the list because only there does it have its number, which the assignee's
    // activity keeps in "from".
    const first = all.at(-1)!;
    if (source.chance(0.3)) add(forAssignee(first, isMine ? owner.EMPLOYEE_ID : sales.EMPLOYEE_ID));
  }
  for (const each of ['WAREHOUSE', 'MANAGER']) {
    const { EMPLOYEE_ID, EMP_TQ_LOC } = byAccount.get(each)!;
    const own = { place: EMP_TQ_LOC, owner: EMPLOYEE_ID, assignee: EMPLOYEE_ID, groups: [], meetings: [] };
    const made = { created: inDays(-1), updated: inDays(-1), comment: '', history: [], customerNo: '' };
    // The const assertion keeps kind as the literal '13'; as a plain string it would not fit the
    // type of Activity.
    const picking = {
      kind: '13',
      type: '01',
      status: '01',
      subject: 'returns to the distribution center',
    } as const;
    add({ ...own, ...made, ...picking, due: dayIn(1) });
  }
  return all;
}

function makeActivity(source: Random, customer: Customer, owner: Employee): Omit<Activity, 'number'> {
  const created = inDays(-source.int(1, 60), source.int(7, 17));
  return {
    kind: '12',
    type: source.pick(Object.keys(activityTypes[12]!)),
    status: source.pick(['01', '01', '02', '03']),
    subject: source.pick(subjects),
    place: customer.branch,
    customerNo: customer.number,
    owner: owner.EMPLOYEE_ID,
    assignee: owner.EMPLOYEE_ID,
    due: source.chance(0.9) ? dayIn(source.int(-6, 40)) : '',
    created,
    updated: created,
    comment: source.pick(comments),
    groups: source.chance(0.4) ? [source.pick(activityProducts)] : [],
    meetings: [],
    history: [{ action: 'created', description: 'Created', by: owner.EMP_DISPLAY_NAME, at: created }],
  };
}

/** Everybody to whom an activity is given has one of their own. */
export const forAssignee = (first: Activity, assignee: string): Omit<Activity, 'number'> => ({
  ...first,
  assignee,
  from: first.number,
  status: '01',
  groups: [...first.groups],
  meetings: [],
  history: [],
});
