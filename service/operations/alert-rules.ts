/*
 * Lets people find, make, change, delete and share the rules that tell them of something. The
 * rules stand in one map of the company by number; keep writes to it, and what is sent as a whole
 * rule passes through readConfiguration first. For changes, find looks only among the rules that
 * the signed-in person owns, while rulesFor also reaches those of others of which the person
 * hears. Whether a rule is active, pending or expired is not stored but worked out by statusOf
 * when asked.
 */
import { codes } from '../asked.ts';
import { alertGroups, type AlertRule, alertRules, typeOf } from '../company/alert-rules.ts';
import { alertCategories, alertOperators, type AlertType, alertTypes } from '../company/alert-types.ts';
import { dayText } from '../company/dates.ts';
import { employees } from '../company/employees.ts';
import {
  type Call,
  contains,
  existing,
  GENERAL_ERROR,
  type Operations,
  page,
  Refusal,
} from '../operation.ts';
import { isOffered, partners, readConfiguration } from './alert-configuration.ts';
import { branchesOf, coverage } from './staff.ts';
import { locationOf } from './user-data.ts';

export const alertAccess = { signedIn: 'ULDA', rights: ['AM_ALERTS_UPD'] } as const;
const access = alertAccess;

/**
 * The keys are also the type of what statusOf returns, so a new status has to be added here first.
 */
const statuses = { AC: 'Active', PR: 'Pending', EX: 'Expired' } as const;

/** The rules by which people hear of something; each belongs to somebody. */
export const alertRuleOperations: Operations = {
  'AlertsManagement.ConfigurationCategories': {
    ...access,
    answer(call) {
      const offered = alertTypes.filter((type) => isOffered(call, type));
      // A category appears only if it has a type on offer to the caller.
      const rows = alertCategories.filter(({ ID }) => offered.some(({ CATEGORY_CD }) => CATEGORY_CD === ID));
      return { rows, total_count: rows.length };
    },
  },
  'AlertsManagement.BaseConfigurations': {
    ...access,
    answer(call) {
      const offered = alertTypes.filter((type) => isOffered(call, type));
      return page(
        call,
        offered.map(({ ID, CATEGORY_CD, NAME }) => ({ ID, CATEGORY_CD, NAME })),
      );
    },
  },
  'AlertsManagement.BaseConfiguration': {
    ...access,
    required: ['ID'],
    // Old versions and types meant for others are passed over, even if the number is right.
    answer: (call) =>
      described(
        existing(
          alertTypes.find((type) => type.ID === Number(call.params.ID) && isOffered(call, type)),
          'type',
        ),
      ),
  },
  'AlertsManagement.Operators': { ...access, answer: (call) => page(call, alertOperators) },
  'AlertsManagement.ConfigurationStatuses': {
    ...access,
    answer: (call) =>
      page(
        call,
        Object.entries(statuses).map(([ID, NAME]) => ({ ID, NAME })),
      ),
  },
  'AlertsManagement.UserConfigurations': {
    ...access,
    answer(call) {
      const { TQ_LOC, CONFIG_STATUS, START_DATE, END_DATE, CATEGORY_CD, TYPE_CD } = call.params;
      const covers = coverage(call, TQ_LOC);
      // Also what somebody wants to hear of a larger area.
      const isHere = (rule: AlertRule) => {
        const place = locationOf(call.company, rule.TQ_LOC);
        // The choice of a location hides neither a rule that still waits nor one without a known
        // location.
        if (!TQ_LOC || rule.isWaiting || !place) return true;
        // Works in both directions: the rule's place lies in the area asked for, or the area asked
        // for belongs to the rule's place.
        return covers(place.id) || branchesOf(call.company, place)(TQ_LOC);
      };
      // A filter that was not sent lets everything pass. Days are compared as text, and the first
      // and last day both count.
      const found = own(call).filter(
        (rule) =>
          isHere(rule) &&
          (!CONFIG_STATUS || CONFIG_STATUS === statusOf(rule)) &&
          (!START_DATE || dayText(rule.made) >= START_DATE) &&
          (!END_DATE || dayText(rule.made) <= END_DATE) &&
          (!CATEGORY_CD || CATEGORY_CD === String(typeOf(rule).CATEGORY_CD)) &&
          (!TYPE_CD || TYPE_CD === String(rule.BASE.ID)),
      );
      // In the list BASE is just the type's number; the operation for a single rule gives the
      // whole description instead.
      const { rows, rows_count } = page(
        call,
        found.map((rule) => ({ ...rowOf(call, rule), BASE: rule.BASE.ID })),
      );
      return { rows, total_count: rows_count };
    },
  },
  'AlertsManagement.UserConfiguration': {
    ...access,
    required: ['ID'],
    answer(call) {
      // Looks wider than find, so that somebody who only hears of a rule can open it too.
      const rule = existing(
        rulesFor(call, true).find(({ ID }) => ID === Number(call.params.ID)),
        'rule',
      );
      // Subscribers who can no longer be found become undefined here and are left out of the
      // answer.
      const people = rule.SUBSCRIBERS.map(({ ID }) => subscribers(call).find((each) => each.ID === ID));
      return { ...rowOf(call, rule), BASE: described(typeOf(rule)), SUBSCRIBERS: people.filter(Boolean) };
    },
  },
  'AlertsManagement.CreateUserConfiguration': {
    ...access,
    required: ['CONFIGURATION'],
    // Owner and time come from the session and the clock, not from the request. Without an ID,
    // keep gives the rule a new number.
    answer: (call) => keep(call, { ...readConfiguration(call), owner: me(call), made: new Date() }),
  },
  'AlertsManagement.UpdateUserConfiguration': {
    ...access,
    required: ['ID', 'CONFIGURATION'],
    answer(call) {
      const before = changeable(find(call));
      // These outlast the change. isWaiting is left out on purpose of effect: once its new owner
      // saves a shared rule, it is no longer pending.
      const { ID, owner, made, isShared } = before;
      keep(call, { ...readConfiguration(call, before), ID, owner, made, isShared });
    },
  },
  'AlertsManagement.DeleteUserConfiguration': {
    ...access,
    required: ['IDS'],
    answer(call) {
      // All the rules are looked up and checked before the first is deleted, so a fixed one among
      // them stops the request with nothing lost.
      const chosen = call.list('IDS').map((id) => changeable(find(call, id)));
      for (const { ID } of chosen) call.company.get(alertRules).delete(ID);
    },
  },
  'AlertsManagement.ShareUserConfiguration': {
    ...access,
    required: ['ID', 'SHARE_WITH'],
    answer(call) {
      const rule = find(call);
      if (typeOf(rule).isOld) throw new Refusal(GENERAL_ERROR, 'The type has another version by now.');
      const chosen = call.json<AlertRule['SUBSCRIBERS']>('SHARE_WITH') ?? [];
      // Each choice must match a subscriber in both ID and TYPE; a group is then replaced by its
      // members.
      const people = chosen.flatMap(({ ID, TYPE }) => {
        existing(
          subscribers(call).find((each) => each.ID === ID && each.TYPE === TYPE),
          'assignee',
        );
        return membersOf(ID, TYPE);
      });
      // The set gives one copy to somebody chosen more than once: a group of A and B together with
      // A makes two copies, not three.
      for (const owner of new Set(people)) {
        // Without its ID the copy gets a number of its own and doesn't overwrite the original;
        // without isFixed the new owner can change it.
        const { ID: _, isFixed: _fixed, ...copied } = rule;
        const SUBSCRIBERS = [{ ID: owner, TYPE: 'E' }];
        // The copy tells only its new owner, and not before that person has saved it, as isWaiting
        // makes it pending.
        keep(call, { ...copied, SUBSCRIBERS, owner, made: new Date(), isShared: true, isWaiting: true });
      }
    },
  },
  'AlertsManagement.UpdateUserConfigurationMedia': {
    ...access,
    required: ['IDS', 'MEDIA'],
    answer(call) {
      // A medium that is not named is turned off: with only EMAIL sent as true, SMS and MENU end
      // up false.
      const {
        SMS = false,
        EMAIL = false,
        MENU = false,
      } = call.json<Partial<AlertRule['MEDIA']>>('MEDIA') ?? {};
      const rules = codes(call, 'IDS').map((id) => find(call, String(id)));
      // Checked for all the rules before any is written, so one that cannot send texts leaves the
      // others as they were.
      if (SMS && rules.some((rule) => !typeOf(rule).SMS_ALLOWED))
        throw new Refusal(GENERAL_ERROR, 'The type sends no text messages.');
      for (const rule of rules) keep(call, { ...rule, MEDIA: { SMS, EMAIL, MENU } });
    },
  },
  'AlertsManagement.FastFind': {
    ...access,
    required: ['SOURCE_NAME'],
    answer(call) {
      const { SOURCE_NAME, QUERY } = call.params;
      const found = partners(call.company, SOURCE_NAME).filter(({ id, name }) =>
        [id, name].some((text) => contains(text, QUERY)),
      );
      // At most 100 matches are handed on to page. VALUE is the id, which is what a criterion must
      // hold to be accepted later.
      return page(
        call,
        found.slice(0, 100).map(({ id, name }) => ({ DISPLAY: [name, id], VALUE: id })),
      );
    },
  },
  'AlertsManagement.SubscriberSearch': {
    ...access,
    required: ['QUERY', 'SEARCH_TYPE'],
    answer(call) {
      const { QUERY, SEARCH_TYPE } = call.params;
      const found = subscribers(call).filter(
        ({ ID, TYPE, DISPLAY_NAME }) =>
          TYPE === SEARCH_TYPE && [ID, DISPLAY_NAME].some((text) => contains(text, QUERY)),
      );
      return page(call, found);
    },
  },
  'AlertsManagement.SubscriberGroups': {
    ...access,
    answer: (call) =>
      page(
        call,
        subscribers(call).filter(({ TYPE }) => TYPE === 'G'),
      ),
  },
};

const me = ({ session }: Call) => session.user?.name ?? '';

/** Numbers up to here are those of the rules with which people begin. */
const lastGiven = 10_000;

function keep({ company }: Call, rule: Omit<AlertRule, 'ID'> & { readonly ID?: number }) {
  const rules = company.get(alertRules);
  // Starts above lastGiven even when the map holds only lower numbers: the first new rule gets
  // 10001, the next 10002. A rule that brings its number replaces the one stored under it.
  const ID = rule.ID ?? Math.max(lastGiven, ...rules.keys()) + 1;
  rules.set(ID, { ...rule, ID });
}

const own = (call: Call) =>
  [...call.company.get(alertRules).values()].filter(({ owner }) => owner === me(call));

/**
 * The number is taken from the request unless the caller hands one over, as operations on several
 * rules do. Somebody else's rule counts as not found.
 */
const find = (call: Call, id = call.params.ID) =>
  existing(
    own(call).find(({ ID }) => ID === Number(id)),
    'rule',
  );

/**
 * Gives the rule back so that it can be wrapped around find.
 */
function changeable(rule: AlertRule): AlertRule {
  if (rule.isFixed) throw new Refusal(GENERAL_ERROR, 'Nobody may change this rule.');
  return rule;
}

/** By their sign-in names. */
const membersOf = (id: string, type: string): readonly string[] =>
  type === 'G' ? (alertGroups.find(({ ID }) => ID === id)?.members ?? []) : [id];

/** The rules of which somebody hears; `isWide` with those of the person's own that tell others only, or nobody yet. */
export const rulesFor = (call: Call, isWide = false): readonly AlertRule[] =>
  [...call.company.get(alertRules).values()].filter(
    (rule) =>
      (isWide && rule.owner === me(call)) ||
      (statusOf(rule) === 'AC' &&
        rule.SUBSCRIBERS.some(({ ID, TYPE }) => membersOf(ID, TYPE).includes(me(call)))),
  );

function statusOf({ isWaiting, SCHEDULE }: AlertRule): keyof typeof statuses {
  // Waiting comes before the dates: a pending rule stays pending even after its end.
  if (isWaiting) return 'PR';
  // The last day still counts: an end of 2024-03-05T08:00:00 leaves the rule active all that day
  // and expired from the next. Without an end it doesn't expire.
  return SCHEDULE.END_DATE && SCHEDULE.END_DATE.slice(0, 10) < dayText(new Date()) ? 'EX' : 'AC';
}

/** Everybody who can hear of something. */
const subscribers = ({ company }: Call) => [
  ...company
    .get(employees)
    .filter(({ TQ_ACCOUNT }) => TQ_ACCOUNT)
    .map((each) => ({
      ID: each.TQ_ACCOUNT,
      TYPE: 'E',
      DISPLAY_NAME: each.EMP_DISPLAY_NAME,
      EMAIL: each.EMP_EMAIL,
      MOBILE_PHONE: '',
    })),
  ...alertGroups.map(({ ID, DISPLAY_NAME }) => ({
    ID,
    TYPE: 'G',
    DISPLAY_NAME,
    EMAIL: '',
    MOBILE_PHONE: '',
  })),
];

/**
 * The numbers are given as text here. The category must be among alertCategories, or reading its
 * name throws.
 */
export const typeNames = ({ ID, NAME, CATEGORY_CD }: AlertType) => ({
  TYPE_CD: String(ID),
  TYPE_DESC: NAME,
  CATEGORY_CD: String(CATEGORY_CD),
  CATEGORY_DESC: alertCategories.find((each) => each.ID === CATEGORY_CD)!.NAME,
});

/** The names of those that are on. */
export const mediaOf = ({ MEDIA }: AlertRule) =>
  Object.entries(MEDIA).flatMap(([name, isOn]) => (isOn ? [name] : []));

/**
 * typeNames is spread first, so that CATEGORY_CD becomes a number again. LATEST_VERSION looks at
 * old versions too: with 1 and 2 on record, both report 2.
 */
const described = (type: AlertType) => ({
  ...typeNames(type),
  ID: type.ID,
  VERSION: type.VERSION,
  LATEST_VERSION: Math.max(...alertTypes.filter(({ ID }) => ID === type.ID).map(({ VERSION }) => VERSION)),
  CATEGORY_CD: type.CATEGORY_CD,
  DESCRIPTION: type.NAME,
  CRITERIA_REQUIRED: type.CRITERIA_REQUIRED,
  ALLOW_REALTIME: type.ALLOW_REALTIME,
  SMS_ALLOWED: type.SMS_ALLOWED,
  IS_COPYABLE: !type.isOld,
  FIELDS: type.FIELDS,
});

function rowOf(call: Call, rule: AlertRule) {
  // Takes out what should not appear in the row under its own name; isWaiting shows only through
  // the status.
  const { owner, made, isShared = false, isWaiting: _, isFixed = false, ...configuration } = rule;
  const status = statusOf(rule);
  // The members after the spread replace those of the rule: MEDIA turns from flags into a list of
  // names, so EMAIL alone being on gives ['EMAIL'].
  return {
    ...configuration,
    ...typeNames(typeOf(rule)),
    TQ_LOC_NAME: rule.TQ_LOC ?? '',
    MEDIA: mediaOf(rule),
    CREATION_TMSTMP: `${dayText(made)} ${made.toTimeString().slice(0, 8)}`,
    STATUS_CD: status,
    STATUS_DESC: statuses[status],
    IS_SHARED: isShared,
    IS_ACTIVE: status === 'AC',
    IS_EDITABLE: !isFixed && owner === me(call),
  };
}
