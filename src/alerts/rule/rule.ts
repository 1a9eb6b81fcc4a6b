import { isOver, today } from '../../components/dates/today';
import { toProperCase } from '../../foundation/text';
import { areEqual, isEmpty, pruneEmpty, pruneNil } from '../../foundation/values';
import { type AlertField, complete } from '../records/alert-field';
import { newSchedule, readSchedule, type Schedule, scheduleBody, type ScheduleRow } from './schedule';

/** What rules of a type can test, as the server describes it. */
export interface Definition extends AlertField {
  /** "TQ_LOC", "FAST_FIND", "CODE", "NUMBER", "DATE", "ENUM", "BOOLEAN", or anything else for free text. */
  readonly TYPE?: string;
  readonly IS_AMOUNT?: boolean;
  /** What "FAST_FIND" searches, or the code list of "CODE". */
  readonly SOURCE_NAME?: string;
  /** So many characters start the search. */
  readonly MIN_LENGTH?: number;
  readonly MIN_VALUE?: number | null;
  readonly MAX_VALUE?: number | null;
  /** The choices of an "ENUM". */
  readonly OPTIONS?: readonly string[] | null;
  /** What a criterion begins with. */
  readonly DEFAULT?: AlertField['VALUE'];
  /** The numbers of the operators that it allows. */
  readonly VALID_OPS?: readonly number[];
  readonly DEFAULT_DISPLAY?: boolean;
  readonly IS_CRITERIA?: boolean;
  /** Isn't offered any more. */
  readonly IS_DELETED?: boolean;
}

/** A definition with what somebody has entered for it. */
export interface Criterion extends Definition {
  readonly COMBINATOR?: string | null;
}

export interface CriteriaGroup {
  readonly COMBINATOR: string;
  readonly GROUP_COMBINATOR?: string | null;
  readonly CONDITIONS: readonly Criterion[];
}

/** A type of rules. */
export interface RuleType {
  readonly ID: number;
  readonly VERSION?: number | null;
  readonly CATEGORY_CD: number;
  readonly CATEGORY_DESC?: string;
  readonly DESCRIPTION?: string;
  readonly IS_COPYABLE?: boolean;
  readonly CRITERIA_REQUIRED?: boolean;
  readonly ALLOW_REALTIME?: boolean;
  readonly SMS_ALLOWED?: boolean;
  readonly FIELDS: readonly Definition[];
}

/** What somebody may test beside what every rule of the type has to. */
export const offeredCriteria = ({ FIELDS }: RuleType) =>
  FIELDS.filter(({ IS_CRITERIA, IS_DELETED, REQUIRED }) => IS_CRITERIA && !IS_DELETED && !REQUIRED);

export interface Media {
  readonly SMS: boolean;
  readonly EMAIL: boolean;
  readonly MENU: boolean;
}

/** What people have who choose nothing. */
export const usualMedia: Media = { SMS: false, EMAIL: true, MENU: true };

/** Somebody who gets the alerts: "E" staff, "C" others, "G" a group. */
export interface Subscriber {
  readonly ID: string;
  readonly TYPE: string;
  readonly DISPLAY_NAME?: string;
  readonly EMAIL?: string;
}

/** Says of what somebody wants to hear, when and how. Whoever changes it makes another one. */
export interface Rule {
  /** Null until it is saved. */
  readonly ID: number | null;
  readonly NAME: string;
  readonly TQ_LOC: string;
  /** Its number alone until its description has come. */
  readonly BASE: RuleType | number | null;
  readonly IS_EDITABLE: boolean;
  readonly IS_SHARED: boolean;
  readonly STATUS_CD: string;
  readonly SCHEDULE: Schedule;
  readonly MEDIA: Media;
  readonly SUBSCRIBERS: readonly Subscriber[];
  readonly CONDITIONS: readonly CriteriaGroup[];
  readonly REQUIRED_CONDITIONS: readonly Criterion[];
  /** Numbers of the fields that its alerts show. */
  readonly DISPLAY_FIELDS: readonly number[];
}

/** Shared with the person by somebody else, and theirs once they save it. */
export const isOffered = ({ IS_SHARED, STATUS_CD }: Pick<Rule, 'IS_SHARED' | 'STATUS_CD'>) =>
  IS_SHARED && STATUS_CD === 'PR';

/** Made for a team, which decides itself who gets its alerts. */
export const isOfTeam = ({ TQ_LOC }: Pick<Rule, 'TQ_LOC'>) => TQ_LOC.length > 4;

const emptyGroup: CriteriaGroup = { COMBINATOR: 'AND', CONDITIONS: [] };

/** A new rule, for whoever makes it. */
export const newRule = (maker: Subscriber | null, now?: Date): Rule => ({
  ID: null,
  NAME: '',
  TQ_LOC: '',
  BASE: null,
  IS_EDITABLE: true,
  IS_SHARED: false,
  STATUS_CD: '',
  SCHEDULE: newSchedule(now),
  MEDIA: usualMedia,
  SUBSCRIBERS: maker ? [maker] : [],
  CONDITIONS: [emptyGroup],
  REQUIRED_CONDITIONS: [],
  DISPLAY_FIELDS: [],
});

const described = ({ BASE }: Rule) => (typeof BASE === 'object' ? BASE : null);

/** With what it has before anybody has entered something. */
export function begun(criterion: Criterion): Criterion {
  const value = isEmpty(criterion.VALUE) ? criterion.DEFAULT : criterion.VALUE;
  return {
    ...criterion,
    OPERATOR: criterion.OPERATOR || criterion.VALID_OPS?.[0],
    // A yes or no is chosen as text.
    VALUE: typeof value === 'boolean' ? String(value) : value,
  };
}

/** The rule's location is that of its required criterion. */
export function withRequired(rule: Rule, REQUIRED_CONDITIONS: readonly Criterion[]): Rule {
  const place = REQUIRED_CONDITIONS.find(({ TYPE }) => TYPE === 'TQ_LOC')?.VALUE;
  return { ...rule, REQUIRED_CONDITIONS, TQ_LOC: String(place ?? rule.TQ_LOC) };
}

/** The description of the rule's type has come: what was entered stays, and what is missing joins it. */
export function describe(rule: Rule, type: RuleType): Rule {
  const { FIELDS, ALLOW_REALTIME } = type;
  const fill = (each: Criterion) => begun(complete(each, FIELDS));
  const isThere = (id: number) => rule.REQUIRED_CONDITIONS.some(({ ID }) => ID === id);
  const missing = FIELDS.filter(({ ID, REQUIRED }) => REQUIRED && !isThere(ID)).map(({ ID }) => ({ ID }));
  const groups = rule.CONDITIONS.length || !rule.IS_EDITABLE ? rule.CONDITIONS : [emptyGroup];
  const isTooSoon = !ALLOW_REALTIME && rule.SCHEDULE.TYPE === 'R';
  const filled = {
    ...rule,
    BASE: type,
    SCHEDULE: isTooSoon ? { ...rule.SCHEDULE, TYPE: 'D' as const } : rule.SCHEDULE,
    CONDITIONS: groups.map((group) => ({ ...group, CONDITIONS: group.CONDITIONS.map(fill) })),
  };
  return withRequired(filled, [...rule.REQUIRED_CONDITIONS, ...missing].map(fill));
}

/** What alerts show unless somebody chooses otherwise. */
const usualFields = (type: RuleType | null) =>
  (type?.FIELDS ?? []).filter(({ DEFAULT_DISPLAY }) => DEFAULT_DISPLAY).map(({ ID }) => ID);

/** In real time again where only the type before didn't allow it, and nobody has chosen when. */
function freedSchedule(rule: Rule): Schedule {
  const { SCHEDULE } = rule;
  const forced = { ...newSchedule(SCHEDULE.START_DATE ?? undefined), TYPE: 'D' };
  const isForced = described(rule)?.ALLOW_REALTIME === false && areEqual(SCHEDULE, forced);
  return isForced ? { ...SCHEDULE, TYPE: 'R' } : SCHEDULE;
}

/** Saved rules may name their type only. */
export const isOfType = ({ BASE }: Pick<Rule, 'BASE'>, type: RuleType) =>
  (typeof BASE === 'object' ? BASE?.ID : BASE) === type.ID;

/** Somebody has chosen a type: with another one, whatever only the one before can test, show and do is gone. */
export function choose(rule: Rule, type: RuleType): Rule {
  const { MEDIA } = rule;
  if (isOfType(rule, type)) return describe(rule, type);
  const media = { ...MEDIA, SMS: MEDIA.SMS && !!type.SMS_ALLOWED };
  const emptied = { ...rule, TQ_LOC: '', CONDITIONS: [], REQUIRED_CONDITIONS: [] };
  const renewed = { MEDIA: media, SCHEDULE: freedSchedule(rule), DISPLAY_FIELDS: usualFields(type) };
  return describe({ ...emptied, ...renewed }, type);
}

/** As the server writes a rule. */
export interface RuleReply extends Partial<
  Omit<Rule, 'SCHEDULE' | 'MEDIA' | 'DISPLAY_FIELDS' | 'ID' | 'CONDITIONS'>
> {
  readonly ID: number;
  readonly SCHEDULE?: ScheduleRow;
  readonly MEDIA?: Media | readonly string[];
  readonly CONDITIONS?: readonly Partial<CriteriaGroup>[];
  readonly DISPLAY_FIELDS?: readonly (number | { readonly ID: number })[];
}

const isList = (media: RuleReply['MEDIA']): media is readonly string[] => Array.isArray(media);

export const readMedia = (media: NonNullable<RuleReply['MEDIA']>): Media =>
  isList(media)
    ? { SMS: media.includes('SMS'), EMAIL: media.includes('EMAIL'), MENU: media.includes('MENU') }
    : media;

export function readRule(reply: RuleReply): Rule {
  const { SCHEDULE, MEDIA, SUBSCRIBERS = [], CONDITIONS, DISPLAY_FIELDS, ...row } = pruneNil(reply);
  const made = newRule(null);
  const rule: Rule = {
    ...made,
    IS_EDITABLE: false,
    ...row,
    SCHEDULE: SCHEDULE ? readSchedule(SCHEDULE) : made.SCHEDULE,
    MEDIA: MEDIA ? readMedia(MEDIA) : made.MEDIA,
    SUBSCRIBERS: SUBSCRIBERS.map((each) => ({
      ...each,
      DISPLAY_NAME: toProperCase(each.DISPLAY_NAME ?? ''),
    })),
    CONDITIONS: (CONDITIONS ?? []).map((group) => ({ ...emptyGroup, ...group })),
    DISPLAY_FIELDS: (DISPLAY_FIELDS ?? []).map((each) => (typeof each === 'object' ? each.ID : each)),
  };
  const type = described(rule);
  return type ? describe(rule, type) : rule;
}

const orUsual = <T>(own: readonly T[], usual: readonly T[]) => (own.length ? own : usual);

/** What has ended would never raise an alert again: the copy begins with the day on which it is made. */
const begunAnew = (schedule: Schedule): Schedule =>
  isOver(schedule.END_DATE) ? { ...schedule, START_DATE: today(), END_DATE: null } : schedule;

/** A rule of the person's own, which nobody has saved yet; what the other one lacks is that of any new rule. */
export const copyOf = (rule: Rule, maker: Subscriber | null): Rule => ({
  ...rule,
  ID: null,
  NAME: rule.NAME.trim() ? `Copy of ${rule.NAME}` : rule.NAME,
  IS_EDITABLE: true,
  IS_SHARED: false,
  STATUS_CD: '',
  SCHEDULE: begunAnew(rule.SCHEDULE),
  SUBSCRIBERS: orUsual(rule.SUBSCRIBERS, maker ? [maker] : []),
  CONDITIONS: orUsual(rule.CONDITIONS, [emptyGroup]),
  DISPLAY_FIELDS: orUsual(rule.DISPLAY_FIELDS, usualFields(described(rule))),
});

/** What a rule of its type has to test and doesn't, since somebody went back from an emptied field. */
export const unanswered = ({ REQUIRED_CONDITIONS }: Rule) =>
  REQUIRED_CONDITIONS.filter(({ TYPE, VALUE }) => TYPE && isEmpty(VALUE)).map(({ NAME = '' }) => NAME);

/** What keeps a new one from being saved beside that, where its type can't do without criteria. */
export function missingCriteria({ BASE, CONDITIONS }: Rule): readonly string[] {
  if (typeof BASE !== 'object' || !BASE || BASE.CRITERIA_REQUIRED === false) return [];
  if (!CONDITIONS.length) return ['The configuration must have at least one criteria.'];
  const areFilled = CONDITIONS.every((group) => group.CONDITIONS.length);
  return areFilled ? [] : ['The configuration must have at least one criteria in each criteria group.'];
}

/** The fields that alerts show once somebody has tapped one: in the order of the type, with those that it needs. */
export const toggleField = ({ FIELDS }: RuleType, shown: readonly number[], tapped: Definition) =>
  FIELDS.filter(({ ID, IS_DELETED, REQUIRED }) => {
    const isShown = REQUIRED || shown.includes(ID) !== (ID === tapped.ID);
    return isShown && !IS_DELETED;
  }).map(({ ID }) => ID);

/** Its alerts show what it tests, and what its type shows anyway. */
export function showCriteria(rule: Rule): Rule {
  const tested = rule.CONDITIONS.flatMap(({ CONDITIONS }) => CONDITIONS.map(({ ID }) => ID));
  const isUsual = (id: number) =>
    described(rule)?.FIELDS.some(({ ID, DEFAULT_DISPLAY }) => ID === id && DEFAULT_DISPLAY);
  const usual = rule.DISPLAY_FIELDS.filter((id) => isUsual(id) && !tested.includes(id));
  return { ...rule, DISPLAY_FIELDS: [...tested, ...usual] };
}

const isComplete = ({ ID, OPERATOR, VALUE }: Criterion) => !!ID && !!OPERATOR && !isEmpty(VALUE);

/** What keeps it from being saved. */
export function problemsOf({ NAME, BASE, CONDITIONS }: Rule): readonly string[] {
  const areComplete = CONDITIONS.every((group) => group.CONDITIONS.every(isComplete));
  return [
    !NAME.trim() && 'The configuration must have a name.',
    BASE === null && 'The configuration must have a type selected.',
    !areComplete &&
      'The criteria groups for the configuration must have at least one criteria and all criteria must be valid.',
  ].filter((problem) => problem !== false);
}

const criterionBody = ({ ID, IS_AMOUNT, SELECTED, REQUIRED, VALUE, OPERATOR, COMBINATOR }: Criterion) => ({
  ID,
  IS_AMOUNT: !!IS_AMOUNT,
  SELECTED: !!SELECTED || !!REQUIRED,
  VALUE,
  OPERATOR,
  COMBINATOR,
});

/** CONFIGURATION, as the server takes a rule. */
export function configurationOf(rule: Rule): string {
  const { ID, TQ_LOC, NAME, MEDIA, DISPLAY_FIELDS } = rule;
  const type = described(rule);
  const groups = rule.CONDITIONS.filter(({ CONDITIONS }) => CONDITIONS.length);
  const body = {
    ID,
    TQ_LOC,
    NAME,
    BASE: type && {
      ID: type.ID,
      VERSION: type.VERSION,
      CATEGORY_CD: type.CATEGORY_CD,
      IS_COPYABLE: !!type.IS_COPYABLE,
    },
    SCHEDULE: scheduleBody(rule.SCHEDULE),
    MEDIA: { SMS: MEDIA.SMS, EMAIL: MEDIA.EMAIL, MENU: MEDIA.MENU },
    SUBSCRIBERS: rule.SUBSCRIBERS.map((each) => ({ ID: each.ID, TYPE: each.TYPE })),
    CONDITIONS: groups.map(({ COMBINATOR, GROUP_COMBINATOR, CONDITIONS }) => ({
      COMBINATOR,
      GROUP_COMBINATOR,
      CONDITIONS: CONDITIONS.map(criterionBody),
    })),
    REQUIRED_CONDITIONS: rule.REQUIRED_CONDITIONS.map(criterionBody),
    DISPLAY_FIELDS,
  };
  return JSON.stringify(pruneEmpty(body, { arrays: true }));
}
