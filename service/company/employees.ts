/*
 * Builds the staff list and finds which of its people, if anyone, looks after a given customer.
 * Staff users and the people drawn for each branch go through the same builder, so both kinds of
 * row have the same form, names in capitals. The customer lookup reads that list and the
 * organisation tree once, then returns a function that can be called for many customers.
 */
import type { Company } from './company.ts';
import type { Customer } from './customers.ts';
import { email, personName } from './names.ts';
import { isWithin, organisation } from './organisation.ts';
import { random } from './random.ts';
import { users } from './users.ts';

/** With the names of the server's rows. */
export interface Employee {
  EMPLOYEE_ID: string;
  EMP_DISPLAY_NAME: string;
  EMP_GIVEN_NAME: string;
  EMP_SIR_NAME: string;
  EMP_EMAIL: string;
  EMP_TQ_LOC: string;
  /** Sign-in name; some have none. */
  TQ_ACCOUNT: string;
}

/** The staff users first, then the others of every branch. */
export function employees(company: Company): Employee[] {
  const source = random('employees');
  const { branches } = company.get(organisation);
  const known = users
    .filter((user) => user.type === 'ULDA')
    .map((user, index) => employee(String(10_001 + index), user.given, user.family, user.home, user.name));
  const others = branches.flatMap((branch, index) =>
    Array.from({ length: source.int(2, 4) }, (_, at) => {
      const { given, family } = personName(source);
      // Each branch has ten numbers to itself, more than the people drawn for it, so none clash:
      // the second person of the third branch gets 20,000 + 2 * 10 + 1 = 20021.
      const number = String(20_000 + index * 10 + at);
      return employee(number, given, family, branch.id, source.chance(0.9) ? `E${number}` : '');
    }),
  );
  return [...known, ...others];
}

/** Who looks after a customer for a team of its region or division; most customers have nobody there. */
export function teamMembers(company: Company): (customer: Customer) => Employee | undefined {
  const { locations } = company.get(organisation);
  const members = company
    .get(employees)
    .filter(({ EMP_TQ_LOC }) => locations.get(EMP_TQ_LOC)?.role === 'TEAM');
  return ({ branch, number }) => {
    // The index runs up to twice the number of members, so half of its values find nobody. With 3
    // members, number 1234 gives 12 % 6 = 0, the first one, and 1534 gives 15 % 6 = 3, nobody.
    // Without members it is NaN, which finds nobody either.
    const member = members[Math.floor(Number(number) / 100) % (2 * members.length)];
    // A team covers whatever lies under its parent, so the customer's branch is tested against
    // that and not against the team.
    const area = member && locations.get(member.EMP_TQ_LOC)!.parent!;
    return area && isWithin(locations.get(branch)!, area) ? member : undefined;
  };
}

function employee(id: string, given: string, family: string, branch: string, account: string): Employee {
  return {
    EMPLOYEE_ID: id,
    EMP_DISPLAY_NAME: `${given} ${family}`.toUpperCase(),
    EMP_GIVEN_NAME: given.toUpperCase(),
    EMP_SIR_NAME: family.toUpperCase(),
    EMP_EMAIL: email(given, family, 'torvek.example'),
    EMP_TQ_LOC: branch,
    TQ_ACCOUNT: account,
  };
}
