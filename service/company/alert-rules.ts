/*
 * Describes alert rules and builds the ones with which users of type ULDA begin. Each such user
 * gets a copy of every standard rule, completed with an owner, a schedule, subscribers and the
 * fields that its alert type requires or shows. A rule points to its type by number and version
 * together, and the finished rules are kept in a map by their own numbers.
 */
import { type AlertType, alertTypes, FIELD } from './alert-types.ts';
import type { Company } from './company.ts';
import { dayText, inDays } from './dates.ts';
import { type StaffUser, users } from './users.ts';

/**
 * ID is the number of a field in FIELD, and OPERATOR that of an entry in alertOperators; VALUE is
 * what the field is compared with.
 */
export interface Criterion {
  readonly ID: number;
  readonly OPERATOR: number;
  readonly VALUE: string | number;
  readonly IS_AMOUNT: boolean;
  readonly SELECTED: boolean;
}
/**
 * COMBINATOR joins the conditions within the group, GROUP_COMBINATOR the group with others. The
 * large order rule uses both: an amount of at least 500, or at least 20 lines.
 */
export interface CriteriaGroup {
  readonly COMBINATOR: 'AND' | 'OR';
  readonly GROUP_COMBINATOR?: 'AND' | 'OR';
  readonly CONDITIONS: readonly Criterion[];
}

/** What people say of a rule, as they send it. */
export interface Configuration {
  readonly TQ_LOC?: string;
  readonly NAME: string;
  readonly BASE: { readonly ID: number; readonly VERSION: number };
  readonly SCHEDULE: {
    readonly TYPE: string;
    readonly START_DATE: string;
    readonly END_DATE?: string;
    readonly FREQUENCY?: object;
  };
  readonly MEDIA: { readonly SMS: boolean; readonly EMAIL: boolean; readonly MENU: boolean };
  /** "E" staff, by their sign-in names, "G" groups. */
  readonly SUBSCRIBERS: readonly { readonly ID: string; readonly TYPE: string }[];
  readonly CONDITIONS: readonly CriteriaGroup[];
  readonly REQUIRED_CONDITIONS: readonly Criterion[];
  /**
   * Numbers of fields, as in FIELD.
   */
  readonly DISPLAY_FIELDS: readonly number[];
}

export interface AlertRule extends Configuration {
  readonly ID: number;
  /** The sign-in name of whoever may change it. */
  readonly owner: string;
  readonly made: Date;
  /** Came from a colleague; it raises nothing until its owner has saved it. */
  readonly isShared?: boolean;
  readonly isWaiting?: boolean;
  /** Made for everybody: nobody changes it. */
  readonly isFixed?: boolean;
}

/**
 * Both parts must match, because a number can occur in several versions: 4 with 1 finds the old
 * quotes, 4 with 2 the present ones. The pair must exist in alertTypes; the exclamation mark
 * checks nothing at run time.
 */
export const typeOf = ({ BASE }: Pick<Configuration, 'BASE'>): AlertType =>
  alertTypes.find(({ ID, VERSION }) => ID === BASE.ID && VERSION === BASE.VERSION)!;

/** People who hear of something together. */
export const alertGroups = [
  { ID: 'LONESTAR', DISPLAY_NAME: 'SALES TEAM OF THE LONE STAR', TYPE: 'G', members: ['SALES', 'OUTSIDE'] },
  { ID: 'TX13MGT', DISPLAY_NAME: 'MANAGEMENT OF TX13', members: ['MANAGER', 'SUPERVISOR'] },
];

const criterion = (ID: number, OPERATOR: number, VALUE: string | number): Criterion => ({
  ID,
  OPERATOR,
  VALUE,
  IS_AMOUNT: ID === FIELD.amount,
  SELECTED: ID === FIELD.place,
});
const group = (...CONDITIONS: Criterion[]): CriteriaGroup => ({ COMBINATOR: 'AND', CONDITIONS });
/**
 * Operator 8 means "is at least", so amount(500) also matches exactly 500. The value is in
 * dollars, while the book counts in cents.
 */
const amount = (dollars: number) => criterion(FIELD.amount, 8, dollars);
const age = (days: number) => criterion(FIELD.age, 8, days);

const daily = { FREQUENCY: 1, WEEKDAYS_ONLY: true, HOUR: 7, TIMEZONE: 'America/Chicago' };

/**
 * What differs between the standard rules; begin adds the rest.
 */
type Standard = Pick<AlertRule, 'NAME' | 'BASE' | 'CONDITIONS' | 'isFixed'>;

/** The rules with which everybody begins. */
const standard: readonly Standard[] = [
  { BASE: { ID: 2, VERSION: 3 }, NAME: 'Order waits to be shipped', CONDITIONS: [group(age(3))] },
  {
    BASE: { ID: 4, VERSION: 2 },
    NAME: 'Quote waits for an answer',
    CONDITIONS: [group(amount(100), age(5))],
  },
  {
    BASE: { ID: 3, VERSION: 1 },
    NAME: 'Large order has left',
    CONDITIONS: [group(amount(500)), { ...group(criterion(FIELD.lines, 8, 20)), GROUP_COMBINATOR: 'OR' }],
  },
  {
    BASE: { ID: 1, VERSION: 1 },
    NAME: 'Supplier has not delivered a purchase yet',
    CONDITIONS: [group(age(10))],
  },
  // Made before quotes got another version.
  { BASE: { ID: 4, VERSION: 1 }, NAME: 'Very large quote', CONDITIONS: [group(amount(50_000))] },
  {
    BASE: { ID: 5, VERSION: 1 },
    NAME: 'Corporate account places a very large order',
    CONDITIONS: [group(amount(50_000))],
    isFixed: true,
  },
];

/**
 * Required fields become conditions that equal the user's home, which suits only fields that hold
 * a place; a type without required fields, such as number 5, gets none. For open orders the
 * displayed fields come out as 2, 3, 4, 6 and 7. The numbers passed in start at 100 for the first
 * user and 200 for the second, so a user's rules stay apart from the next one's while there are at
 * most 100 standard rules.
 */
function begin(rule: Standard, ID: number, { name, home }: StaffUser): AlertRule {
  const { FIELDS } = typeOf(rule);
  return {
    ...rule,
    ID,
    owner: name,
    made: inDays(-90),
    TQ_LOC: home,
    SCHEDULE: { TYPE: 'D', START_DATE: `${dayText(inDays(-90))}T09:05:00`, FREQUENCY: daily },
    MEDIA: { SMS: false, EMAIL: true, MENU: true },
    SUBSCRIBERS: [{ ID: name, TYPE: 'E' }],
    REQUIRED_CONDITIONS: FIELDS.filter(({ REQUIRED }) => REQUIRED).map(({ ID }) => criterion(ID, 1, home)),
    DISPLAY_FIELDS: FIELDS.filter(({ DEFAULT_DISPLAY }) => DEFAULT_DISPLAY).map((field) => field.ID),
  };
}

/** Everybody's rules by their numbers. */
export const alertRules = (_company: Company) =>
  new Map(
    users
      .filter((user) => user.type === 'ULDA')
      .flatMap((user, at) => standard.map((rule, index) => begin(rule, 100 * (at + 1) + index, user)))
      .map((rule) => [rule.ID, rule]),
  );
