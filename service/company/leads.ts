/*
 * Makes up the people who have asked about the company: three with fixed names, a crowd spread
 * over the branches, and some who have become customers. All begin as the same kind of drawn
 * record, which later steps overwrite or fill in. Assignees and customer numbers are taken from
 * the company's own staff and customers, so they point at records there. A reason goes only with
 * the status CL; with any other status it stays empty.
 */
import type { Company } from './company.ts';
import { customers } from './customers.ts';
import { inDays } from './dates.ts';
import { employees } from './employees.ts';
import { companyName, email, personName, phone, place, type Place } from './names.ts';
import { organisation } from './organisation.ts';
import { cities, type City, countries } from './places.ts';
import { type Random, random } from './random.ts';

export interface Interest {
  key: string;
  name: string;
}

export interface Lead {
  id: string;
  /** The branch that looks after it. */
  branch: string;
  name: string;
  address: Place;
  /** In words, as strangers write it. */
  country: string;
  /** Absent while nobody knows where the address lies. */
  latitude?: number;
  longitude?: number;
  contact: { name: string; type: string; title: string; phone: string; fax: string; email: string };
  status: string;
  reason: string;
  source: string;
  sender: { name: string; email: string };
  /** The number of an employee. */
  assignee: string;
  customerNo: string;
  created: Date;
  isQualified: boolean;
  industry: string;
  expense: string;
  /** As it was written, before anybody has coded it. */
  typed: { industry: string; brands: string; products: string; services: string; comments: string };
  manufacturers: Interest[];
  groups: Interest[];
  history: { text: string; by: string; at: Date }[];
  notebook: string;
}

/**
 * Ids of these leads begin at 40010 and those of converted ones at 45000, so more than 4,990 would
 * make ids occur twice.
 */
const LEADS = 900;
/**
 * This branch must exist in the organisation, since its id is read below without a check.
 */
const BUSIEST = 'TX13';

const COMMENTS = [
  '',
  '',
  'Please call before 7 AM, I am on the line all day!!',
  'need 40 pcs 6205-2RS <asap> & a quote for "the big gearbox"',
  'Our supplier let us down.\nWho is the rep for our area?',
  '¿Hablan español? Tenemos dos plantas.',
];
/**
 * The empty entry stands here twice so that a blank comes up more often than any single answer.
 */
const BRANDS = ['', '', 'dont know, whatever is on the shelf', 'SAME AS LAST TIME', 'the blue ones'];
const PRODUCTS = ['', 'bearings', 'BELTS; hoses', 'gear box(es)', 'Pumps & seals <3'];

/** Everybody who has asked about the company; the first ones have names on which walks and tests rely. */
export function leads(company: Company): Lead[] {
  const source = random('leads');
  const { branches } = company.get(organisation);
  const staff = company.get(employees);
  const known = company.get(customers);
  // An employee with this account must exist, or the loop over the named leads fails when it reads
  // the number.
  const sales = staff.find(({ TQ_ACCOUNT }) => TQ_ACCOUNT === 'SALES')!;
  // City and state are compared together, as one city name can occur in several states. Without a
  // match the first city of the list stands in.
  const cityOf = ({ address }: (typeof branches)[number]) =>
    cities.find(({ name, state }) => name === address.city && state === address.state) ?? cities[0]!;
  const home = branches.find(({ id }) => id === BUSIEST)!;
  const chicago = cities.find(({ name }) => name === 'Chicago') ?? cities[0]!;
  const named: Lead[] = [
    { ...make(source, 1, home.id, chicago), name: 'Lakeshore Cold Storage', status: 'OU' },
    { ...make(source, 2, home.id, cityOf(home)), name: 'brazos valley <foods> & sons', status: 'OP' },
    { ...make(source, 3, home.id, cityOf(home)), name: 'Red River Gypsum', status: 'PR' },
  ];
  // Settles what the draw leaves open, so that these three have an assignee, an email and the same
  // spelling of the country on every run.
  for (const each of named) {
    each.assignee = sales.EMPLOYEE_ID;
    // Only an empty email is replaced; one that was drawn stays.
    each.contact.email ||= 'office@stranger.example';
    each.country = 'United States';
  }
  const others = Array.from({ length: LEADS }, (_, index) => {
    // The busiest branch gets about 12 in 100 outright, and its ordinary share of the remaining
    // picks as well.
    const branch = source.chance(0.12) ? home : source.pick(branches);
    // Numbers below 10 are left to the named leads, because `make` treats those differently.
    const lead = make(source, index + 10, branch.id, cityOf(branch));
    const colleagues = staff.filter(({ EMP_TQ_LOC }) => EMP_TQ_LOC === branch.id);
    // The assignee stays empty for a branch without staff, and for about three in ten of the other
    // leads.
    if (colleagues.length && source.chance(0.7)) lead.assignee = source.pick(colleagues).EMPLOYEE_ID;
    if (source.chance(0.25)) close(source, lead);
    return lead;
  });
  // The first index counts all customers, active or not: positions 0, 40 and 80 are looked at, and
  // inactive ones among them are dropped. The second index counts only those kept, so their ids
  // run from 45000 without gaps.
  const converted = known
    .filter(({ isActive }, index) => isActive && index % 40 === 0)
    .map((customer, index) => {
      // The fallback only decides which city the coordinates are drawn from; the lead keeps the
      // branch id of its customer.
      const branch = branches.find(({ id }) => id === customer.branch) ?? home;
      // Name, address and codes replace the drawn ones. The address is the customer's own billing
      // object and not a copy, so changing it in place would change the customer too.
      return {
        ...make(source, 5000 + index, customer.branch, cityOf(branch)),
        name: customer.name,
        address: customer.billing,
        status: 'CL',
        reason: 'CV',
        customerNo: customer.number,
      };
    });
  return [...named, ...others, ...converted];
}

/**
 * Changes the lead in place. The reason CV is not among the picks, so it marks converted leads
 * alone.
 */
function close(source: Random, lead: Lead) {
  lead.status = 'CL';
  lead.reason = source.pick(['DUP', 'NOINT', 'OUT', 'COMP', 'DN']);
}

function make(source: Random, id: number, branch: string, city: City): Lead {
  const { given, family } = personName(source);
  // Shifts a coordinate a little, so that leads of one city do not lie on one spot. A draw of 0.9
  // adds (0.9 - 0.5) / 4 = 0.1 degrees, and a draw of 0.1 takes as much away.
  const near = (degrees: number) => Number((degrees + (source.next() - 0.5) / 4).toFixed(5));
  // Decided once for both coordinates, so a lead has both or neither. Named leads have them for
  // certain.
  const isFound = id < 10 || source.chance(0.9);
  // The same Date object also goes into the first history entry, so setting it in place would move
  // both.
  const created = inDays(-source.int(0, 60), source.int(6, 20));
  const name = companyName(source);
  const contactName = `${given} ${family}`;
  return {
    id: String(40_000 + id),
    branch,
    // Strangers have their own ideas about capitals.
    name: source.pick([name, name, name.toUpperCase(), name.toLowerCase()]),
    address: place(source, city),
    country: source.chance(0.1) ? 'usa' : countries.find(({ code }) => code === city.country)!.name,
    latitude: isFound ? near(city.latitude) : undefined,
    longitude: isFound ? near(city.longitude) : undefined,
    contact: {
      name: source.chance(0.3) ? contactName.toLowerCase() : contactName,
      type: source.chance(0.5) ? 'B' : '',
      title: source.pick(['', 'Buyer', 'maintenance guy', 'Plant Manager']),
      phone: phone(source),
      fax: '',
      email: source.chance(0.8) ? email(given, family, 'stranger.example') : '',
    },
    status: source.pick(['OP', 'OU', 'OR', 'OR', 'PR']),
    reason: '',
    source: source.pick(['WEB', 'WEB', 'SHOW', 'REF', 'CALL', 'MFR']),
    sender: source.chance(0.3) ? { name: 'WEB DESK', email: 'web@torvek.example' } : { name: '', email: '' },
    assignee: '',
    customerNo: '',
    created,
    isQualified: source.chance(0.4),
    industry: source.chance(0.5) ? source.pick(['FB', 'MI', 'PP', 'CH']) : '',
    expense: source.chance(0.4) ? source.pick(['C', 'M', 'O']) : '',
    typed: {
      industry: source.pick(['', 'we make boxes', 'FOOD (frozen)']),
      brands: source.pick(BRANDS),
      products: source.pick(PRODUCTS),
      services: source.pick(['', 'Repair', 'Vibration analysis?']),
      comments: source.pick(COMMENTS),
    },
    manufacturers: [],
    groups: [],
    history: [{ text: 'Lead Created', by: 'WEB DESK', at: created }],
    notebook: source.chance(0.3) ? 'Met at the gate.\nLikes to be called early.' : '',
  };
}
