import type { Company } from './company.ts';
import { type Employee, employees } from './employees.ts';
import { amount, companyName, email, personName, phone, place, type Place } from './names.ts';
import { type Branch, organisation } from './organisation.ts';
import { cities } from './places.ts';
import { type Random, random } from './random.ts';

export interface Customer {
  branch: string;
  /** Eight digits: six of the account, and two of the address to which it ships, "00" for the one that pays. */
  number: string;
  name: string;
  billing: Place;
  shipping: Place;
  phone: string;
  fax: string;
  email: string;
  contacts: Contact[];
  /** Sign-in name and name of the account representative. */
  representative?: { user: string; name: string };
  /** The corporate account to which it belongs. */
  corporate?: CorporateAccount;
  isActive: boolean;
  creditCardOnly: boolean;
  /** What the web store says that it owes, and what of that is late. */
  owed: number | null;
  overdue: number | null;
}

export interface Contact {
  sequence: string;
  name: string;
  description: string;
  type: string;
  isPrimary: boolean;
  phone: string;
  extension: string;
  fax: string;
  email: string;
  mobile?: string;
  /** What the person is sent; marketing materials unless they don't want them. */
  invoices?: boolean;
  orders?: boolean;
  marketing?: boolean;
  catalog?: boolean;
  /** Set unless somebody says no. */
  validated?: boolean;
}

export interface CorporateAccount {
  /** Six digits. */
  number: string;
  /** The branch that looks after it, and the number of its agreement. */
  branch: string;
  agreement: string;
  name: string;
  isPreferred: boolean;
}

/** As cost savings name it, with its branch. */
export const corporateNumber = ({ branch, number }: CorporateAccount) => branch + number;

const CUSTOMERS = 5000;
const CORPORATE_ACCOUNTS = 120;
const FIRST_ACCOUNT = 100_001;
/** The branch of those who buy in the web store only. */
export const VIRTUAL_BRANCH = 'EB99';
/** That of the sample users, so that they have something to look through. */
const BUSIEST_BRANCH = 'TX13';

/** The first ones have names and branches of their own, which the sample users and tests rely on. */
const NAMED: { name: string; branch: string; isShipTo?: true }[] = [
  { name: 'Lone Star Paper Company', branch: 'TX13' },
  { name: 'Lone Star Paper Company', branch: 'TX13', isShipTo: true },
  { name: "O'Reilly's Mill & Gin", branch: 'TX14' },
  { name: 'Smith <Sons> & Daughters', branch: 'ON01' },
  {
    name: 'Consolidated Amalgamated Interstate Manufacturing, Warehousing and Distribution Partners of the Greater Tri-State Area, LLC',
    branch: 'TX13',
  },
  { name: 'Bluewater Bottling', branch: 'TX13' },
  { name: 'Hall Machine Repair', branch: VIRTUAL_BRANCH },
];

export function corporateAccounts(company: Company): CorporateAccount[] {
  const source = random('corporate accounts');
  const { branches } = company.get(organisation);
  return Array.from({ length: CORPORATE_ACCOUNTS }, (_, index) => ({
    number: String(700 + index).padStart(6, '0'),
    branch: source.pick(branches).id,
    agreement: String(40_000 + index * 7),
    name: companyName(source),
    isPreferred: source.chance(0.3),
  }));
}

export function customers(company: Company): Customer[] {
  const source = random('customers');
  const { branches } = company.get(organisation);
  const corporates = company.get(corporateAccounts);
  const staff = new Map<string, Employee[]>();
  for (const employee of company.get(employees)) {
    staff.set(employee.EMP_TQ_LOC, [...(staff.get(employee.EMP_TQ_LOC) ?? []), employee]);
  }
  const all: Customer[] = [];
  while (all.length < CUSTOMERS) {
    const named = NAMED[all.length];
    const last = all.at(-1);
    const payer = (named ? named.isShipTo : source.chance(0.15)) ? last : undefined;
    const id = payer?.branch ?? named?.branch ?? (source.chance(0.05) ? BUSIEST_BRANCH : undefined);
    const branch = branches.find((each) => each.id === id) ?? source.pick(branches);
    const corporate = !named && source.chance(0.2) ? source.pick(corporates) : undefined;
    const plant = corporate && `${corporate.name} #${source.int(1, 400)}`;
    const number = payer ? Number(payer.number) + 1 : nextAccount(last);
    all.push({
      ...makeCustomer(source, number, branch),
      branch: id ?? branch.id,
      name: named?.name ?? plant ?? companyName(source),
      corporate,
      isActive: named !== undefined || source.chance(0.93),
      representative: representative(source, staff.get(id ?? branch.id) ?? []),
      ...(payer && { name: payer.name, corporate: payer.corporate, billing: payer.billing }),
    });
  }
  return all;
}

function nextAccount(last?: Customer): number {
  return 100 * (last ? Number(last.number.slice(0, 6)) + 1 : FIRST_ACCOUNT);
}

/** The parts of a customer that don't depend on others. */
export function makeCustomer(source: Random, number: number, branch: Branch): Customer {
  const city = cities.find(
    ({ name, state }) => name === branch.address.city && state === branch.address.state,
  );
  const home = city ?? cities[0]!;
  const billing = place(source, home);
  return {
    branch: branch.id,
    number: String(number),
    name: '',
    billing,
    shipping: source.chance(0.6) ? { ...billing } : place(source, home),
    phone: phone(source),
    fax: source.chance(0.5) ? phone(source) : '',
    email: `purchasing@customer${number}.example`,
    contacts: Array.from({ length: source.int(0, 5) }, (_, at) => makeContact(source, number, at)),
    isActive: true,
    creditCardOnly: source.chance(0.05),
    owed: source.chance(0.9) ? amount(source, 200) : null,
    overdue: source.chance(0.8) ? amount(source, 200) : null,
  };
}

function representative(source: Random, staff: Employee[]): Customer['representative'] {
  if (!staff.length || source.chance(0.05)) return undefined;
  const { TQ_ACCOUNT, EMP_DISPLAY_NAME } = source.pick(staff);
  return { user: TQ_ACCOUNT, name: EMP_DISPLAY_NAME };
}

function makeContact(source: Random, number: number, at: number): Contact {
  const { given, family } = personName(source);
  return {
    sequence: String(at + 1),
    name: `${given} ${family}`,
    description: source.pick(['', 'Purchasing', 'Maintenance', 'Plant manager', 'Accounts payable']),
    type: source.pick(['B', 'M', 'P', 'A']),
    isPrimary: at === 0,
    phone: source.chance(0.9) ? phone(source) : '',
    extension: source.chance(0.3) ? String(source.int(10, 9999)) : '',
    fax: source.chance(0.2) ? phone(source) : '',
    email: source.chance(0.85) ? email(given, family, `customer${number}.example`) : '',
  };
}

const known = (_company: Company) => new Map<string, Customer>();

/** All customers by their numbers, also those who have become one since. */
export function byNumber(company: Company): ReadonlyMap<string, Customer> {
  const [all, found] = [company.get(customers), company.get(known)];
  for (const each of all.slice(found.size)) found.set(each.number, each);
  return found;
}

/** A customer's number is unique, so that the branch only has to fit where it is given. */
export function findCustomer(company: Company, branch?: string, number = ''): Customer | undefined {
  const found = byNumber(company).get(number);
  return !branch || branch === found?.branch ? found : undefined;
}
