import type { Company } from '../company/company.ts';
import { type Employee, employees } from '../company/employees.ts';
import { isWithin, type Location, organisation, upTo } from '../company/organisation.ts';
import type { StaffUser } from '../company/users.ts';
import { type Call, GENERAL_ERROR, INSUFFICIENT_ACCESS, Refusal } from '../operation.ts';
import { accessTo, locationOf } from './user-data.ts';

/**
 * Whether a branch belongs to the location for which the call asks, which must be one of the user's, and is asked for
 * as what it is.
 */
export function coverage(
  { company, params, session }: Call,
  id = params.tqLoc || params.CLIENT_LOC || session.rollup,
  role = params.SEARCH_ROLE,
): (branch: string) => boolean {
  const location = locationOf(company, id);
  const access = location && accessTo(company, session.user as StaffUser, location);
  if (!location || !(access?.rollup || access?.realm))
    throw new Refusal(INSUFFICIENT_ACCESS, `No access to ${id}.`);
  if (role && role !== location.role) throw new Refusal(GENERAL_ERROR, `${id} is no ${role}.`);
  return branchesOf(company, location);
}

/** Whether a branch belongs to a location; a team looks after the customers around it. */
export function branchesOf(company: Company, location: Location): (branch: string) => boolean {
  const area =
    location.role === 'TEAM' ? (upTo('REG', location) ?? upTo('DIV', location) ?? location) : location;
  const inside = [...company.get(organisation).locations.values()].filter((each) => isWithin(each, area));
  const branches = new Set(inside.map(({ id }) => id));
  return (branch) => branches.has(branch);
}

export const employee = ({ company }: Call, id: string): Employee | undefined =>
  company.get(employees).find(({ EMPLOYEE_ID }) => EMPLOYEE_ID === id);

/** The caller as an employee. */
export const caller = ({ company, session }: Call): Employee =>
  company.get(employees).find(({ TQ_ACCOUNT }) => TQ_ACCOUNT === session.user?.name)!;
