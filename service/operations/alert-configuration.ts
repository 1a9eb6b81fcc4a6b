/*
 * Turns the JSON of an alert rule into a configuration, or refuses it with a reason. Small tests
 * are put together into larger ones until `shape` and `optional` describe a whole rule; this first
 * pass looks at form alone. Then problemOf holds the contents against the rule's type and the
 * company's data. The order matters, because problemOf reads nested members without checking that
 * they are there. The lookup of partners and the question whether a type is on offer also serve
 * other operations.
 */
import { alertGroups, type AlertRule, type Configuration, type Criterion } from '../company/alert-rules.ts';
import { type AlertField, type AlertType, alertTypes, FIELD } from '../company/alert-types.ts';
import type { Company } from '../company/company.ts';
import { customers } from '../company/customers.ts';
import { employees } from '../company/employees.ts';
import { findBrand } from '../company/products/brands.ts';
import { suppliers } from '../company/suppliers.ts';
import { type Call, GENERAL_ERROR, Refusal } from '../operation.ts';
import { locationOf } from './user-data.ts';

/**
 * A test can be handed whatever the JSON held, null and missing members included, so it has to
 * answer false and not throw.
 */
type Test = (value: any) => boolean;

/**
 * Text of blanks alone does not count as text.
 */
const isText: Test = (value) => typeof value === 'string' && value.trim() !== '';
const isFlag: Test = (value) => typeof value === 'boolean';
/**
 * Only the pattern is tested: day, T and time to the second, without a zone. Code that cuts off
 * the first ten characters to get the day relies on it.
 */
const isMoment: Test = (value) => isText(value) && /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d$/.test(value);
/**
 * Both ends belong to the range. Fractions and digits sent as text fail.
 */
const from =
  (least: number, most = Infinity): Test =>
  (value) =>
    Number.isInteger(value) && value >= least && value <= most;
const oneOf =
  (...values: readonly unknown[]): Test =>
  (value) =>
    values.includes(value);
/**
 * An empty list passes; whoever needs an entry must test the length as well.
 */
const listOf =
  (test: Test): Test =>
  (value) =>
    Array.isArray(value) && value.every(test);

/** Exactly these members; those of the second table may be missing. */
const members =
  (tests: Readonly<Record<string, Test>>, optional: Readonly<Record<string, Test>> = {}): Test =>
  (value) =>
    typeof value === 'object' &&
    value !== null &&
    Object.keys(tests).every((name) => name in value) &&
    Object.entries(value).every(([name, each]) => (tests[name] ?? optional[name])?.(each));

const timed = { HOUR: from(0, 23), TIMEZONE: isText };
const ofMonth = { ...timed, FREQUENCY: from(1), DAY: from(0, 31), SPECIFIC: isFlag };
/**
 * Kept apart from ofMonth so that it can be handed over as optional; spread into ofMonth it would
 * become compulsory.
 */
const which = { WHICH: oneOf('1', '2', '3', '4', 'L') };
/**
 * All seven days must be present in a weekly schedule, each as true or false.
 */
const days = ['SUN', 'MON', 'TUE', 'WED', 'THU', 'FRI', 'SAT'].map((day) => [day, isFlag] as const);
/**
 * By the TYPE of the schedule. 'R' is absent because it has no frequency.
 */
const frequencies: Readonly<Record<string, Test>> = {
  D: members({ ...timed, FREQUENCY: from(1), WEEKDAYS_ONLY: isFlag }),
  W: members({ ...timed, DAYS: members(Object.fromEntries(days)) }),
  M: members(ofMonth, which),
  Y: members({ ...ofMonth, MONTH: from(0, 11) }, which),
};
const dates = [{ START_DATE: isMoment }, { END_DATE: isMoment }] as const;
/**
 * As members lets nothing extra through, an 'R' schedule with a FREQUENCY is refused. For another
 * TYPE the matching table applies; an unknown one gets a test that always fails. The end date may
 * be missing in both cases.
 */
const isSchedule: Test = (value) =>
  value?.TYPE === 'R'
    ? members({ TYPE: isText, ...dates[0] }, dates[1])(value)
    : members(
        { TYPE: isText, ...dates[0], FREQUENCY: frequencies[value?.TYPE] ?? (() => false) },
        dates[1],
      )(value);

const combinator = oneOf('AND', 'OR');
const isCriterion = members(
  {
    ID: from(1),
    OPERATOR: from(1),
    // True and false are not accepted as such: a criterion for a BOOLEAN field has to send the
    // text 'true' or 'false'.
    VALUE: (value) => isText(value) || Number.isFinite(value),
    IS_AMOUNT: isFlag,
    SELECTED: isFlag,
  },
  { COMBINATOR: combinator },
);
/**
 * listOf comes first so that the length is read only from an array. A group without conditions is
 * refused, though a rule may have no groups.
 */
const isGroup = members(
  { COMBINATOR: combinator, CONDITIONS: (value) => listOf(isCriterion)(value) && value.length > 0 },
  { GROUP_COMBINATOR: combinator },
);

/**
 * These members must all be there; those of the table below may be missing, and a name in neither
 * is refused.
 */
const shape: Readonly<Record<string, Test>> = {
  NAME: isText,
  BASE: members({ ID: from(1), VERSION: from(1), CATEGORY_CD: from(1), IS_COPYABLE: isFlag }),
  SCHEDULE: isSchedule,
  MEDIA: members({ SMS: isFlag, EMAIL: isFlag, MENU: isFlag }),
  SUBSCRIBERS: listOf(members({ ID: isText, TYPE: oneOf('E', 'C', 'G') })),
  CONDITIONS: listOf(isGroup),
  REQUIRED_CONDITIONS: listOf(isCriterion),
  DISPLAY_FIELDS: listOf(from(1)),
};
const optional: Readonly<Record<string, Test>> = { ID: from(1), TQ_LOC: isText };

/** The customers or suppliers that a criterion can name. */
export const partners = (company: Company, source = ''): readonly { id: string; name: string }[] =>
  source === 'SUPPLIER'
    ? company.get(suppliers).map(({ SupplierNo, SupplierName }) => ({ id: SupplierNo, name: SupplierName }))
    : company.get(customers).map(({ number, name }) => ({ id: number, name: name.toUpperCase() }));

/**
 * Whether a field accepts one value, by the field's TYPE. Types not named here take text that is
 * not blank.
 */
function takes(company: Company, field: AlertField, value: string | number): boolean {
  const { TYPE, MIN_VALUE = -Infinity, MAX_VALUE = Infinity } = field;
  // A missing limit becomes infinite and so leaves that side open. Text that is no number gives
  // NaN, which fails both comparisons even then.
  if (TYPE === 'NUMBER') return Number(value) >= MIN_VALUE && Number(value) <= MAX_VALUE;
  if (TYPE === 'TQ_LOC') return !!locationOf(company, String(value));
  // The comparison is strict and the ids are text, so a number never matches.
  if (TYPE === 'FAST_FIND') return partners(company, field.SOURCE_NAME).some(({ id }) => id === value);
  if (TYPE === 'CODE') return !!findBrand(String(value));
  if (TYPE === 'ENUM') return !!field.OPTIONS?.includes(String(value));
  if (TYPE === 'BOOLEAN') return ['true', 'false'].includes(String(value));
  return TYPE === 'DATE' ? isMoment(value) : isText(value);
}

/**
 * The operator whose value is a list with commas; the comparison under the same number in
 * alert-criteria.ts splits it likewise.
 */
const severalValues = 9;

function isKnown(company: Company, fields: readonly AlertField[], criterion: Criterion): boolean {
  const { ID, OPERATOR, VALUE, IS_AMOUNT, SELECTED } = criterion;
  const field = fields.find((each) => each.ID === ID);
  // Also ends here when the field is not in the list handed over.
  if (!field?.VALID_OPS.includes(OPERATOR)) return false;
  // With this operator '3,5,8' is tested as '3', '5' and '8', and all must pass. Otherwise the
  // value stays whole and keeps its type.
  const values = OPERATOR === severalValues ? String(VALUE).split(',') : [VALUE];
  return (
    IS_AMOUNT === !!field.IS_AMOUNT &&
    (SELECTED || !field.REQUIRED) &&
    values.every((value) => takes(company, field, value))
  );
}

/** What is wrong with a rule of a type, in words. */
function problemOf(company: Company, given: Configuration, type: AlertType): string | undefined {
  const { FIELDS, ALLOW_REALTIME, SMS_ALLOWED, CRITERIA_REQUIRED } = type;
  const { TQ_LOC, CONDITIONS, REQUIRED_CONDITIONS, DISPLAY_FIELDS, SUBSCRIBERS } = given;
  // A rule must have as many required criteria as there are fields here, and one for each field.
  // Together these conditions rule out both extras and duplicates.
  const required = FIELDS.filter(({ REQUIRED }) => REQUIRED);
  const tested = FIELDS.filter(({ IS_CRITERIA, IS_DELETED }) => IS_CRITERIA && !IS_DELETED);
  // Stays undefined when no required criterion names the place; then TQ_LOC is not compared.
  const place = REQUIRED_CONDITIONS.find(({ ID }) => ID === FIELD.place)?.VALUE;
  // Kinds 'E' and 'C' are both looked up among the employees' accounts.
  const isThere = (id: string, kind: string) =>
    kind === 'G'
      ? alertGroups.some(({ ID }) => ID === id)
      : company.get(employees).some(({ TQ_ACCOUNT }) => TQ_ACCOUNT === id);
  // All the conditions are worked out before one is chosen, so none may throw because another
  // holds. The order of the entries decides which reason is given when several apply.
  const problems = {
    'The type has no alerts in real time.': given.SCHEDULE.TYPE === 'R' && !ALLOW_REALTIME,
    'The type sends no text messages.': given.MEDIA.SMS && !SMS_ALLOWED,
    'The type needs criteria.': CRITERIA_REQUIRED && !CONDITIONS.length,
    'There is a criterion that the type does not have.': !CONDITIONS.every((group) =>
      group.CONDITIONS.every((each) => isKnown(company, tested, each)),
    ),
    'The required criteria are not those of the type.':
      required.length !== REQUIRED_CONDITIONS.length ||
      !required.every(({ ID }) => REQUIRED_CONDITIONS.some((each) => each.ID === ID)) ||
      !REQUIRED_CONDITIONS.every((each) => isKnown(company, required, each)),
    'The location is not that of the criteria.': place !== undefined && TQ_LOC !== place,
    'There is a field that the type does not show.': !DISPLAY_FIELDS.every((id) =>
      FIELDS.some(({ ID, IS_DELETED }) => ID === id && !IS_DELETED),
    ),
    'There is an assignee whom nobody knows.': !SUBSCRIBERS.every(({ ID, TYPE }) => isThere(ID, TYPE)),
  };
  return Object.entries(problems).find(([, isWrong]) => isWrong)?.[0];
}

/**
 * Returns never, so it can stand behind ?? where a value is expected.
 */
const refuse = (reason: string): never => {
  throw new Refusal(GENERAL_ERROR, reason);
};

/** CONFIGURATION to the letter: nothing else may be in it, and its type must have whatever it names. */
export function readConfiguration(call: Call, before?: AlertRule): Configuration {
  const given = call.json<Configuration & { ID?: number }>('CONFIGURATION') ?? refuse('There is no rule.');
  // Joining the names of both objects finds what is missing as well as what is too much: a missing
  // NAME fails isText, and an unknown member has no test at all. The refusal names all of them
  // together.
  const wrong = Object.keys({ ...shape, ...given }).filter(
    (name) => !(shape[name] ?? optional[name])?.(given[name as keyof Configuration]),
  );
  if (wrong.length) refuse(`The rule is not written as it should be: ${wrong.join(', ')}`);
  const { ID, ...configuration } = given;
  // For a new rule both sides are undefined, so it must not bring a number; a changed rule must
  // repeat its own.
  if (ID !== before?.ID) refuse('The number is not that of the rule.');
  const { BASE } = configuration;
  const type = alertTypes.find((each) => each.ID === BASE.ID && each.VERSION === BASE.VERSION);
  // An existing rule must keep its type and version, and may do so even when that version is old.
  // Only new rules need a type that is on offer.
  const isKept = before?.BASE.ID === BASE.ID && before.BASE.VERSION === BASE.VERSION;
  if (!type || !(before ? isKept : isOffered(call, type))) return refuse('There is no such type.');
  const problem = problemOf(call.company, configuration, type);
  return problem ? refuse(problem) : configuration;
}

/** Teams have types of their own, and others don't concern them. */
export const isOffered = ({ company, session }: Call, { isOld, isForTeams }: AlertType): boolean =>
  !isOld && isForTeams !== (locationOf(company, session.rollup)?.role !== 'TEAM');
