/*
 * Decides by which levels figures can be broken down and offers these as options. The role in the
 * request picks a list from one of two tables; for performance, levels that don't suit the request
 * are then taken out. The role functions at the end give the role of the person signed in, while
 * the options functions go by the role they are handed.
 */
import { LEVEL, ROLE } from '../data/constants';
import { today } from '../components/dates/today';
import { user } from '../data/session/current';
import { levelOf } from '../data/session/rollup-node';
import type { Option } from '../foundation/controls';
import { writeDate } from '../foundation/date-pattern';
import type { Asked } from './asked';

const names = {
  CORP: 'Corp',
  GRP: 'Group',
  DIV: 'Division',
  BRCH: 'Branch',
  CORPCUST: 'Corp. Cust.',
  CUST: 'Customer',
  REP: 'Rep',
  PRD_GRP: 'Product',
} as const;
type Level = keyof typeof names;
type Levels = Readonly<Record<string, readonly Level[]>>;

const organisation: Levels = {
  EXEC: ['CORP', 'GRP', 'DIV', 'BRCH'],
  CORP: ['GRP', 'DIV', 'BRCH'],
  GRP: ['DIV', 'BRCH'],
};

/** By which levels figures can be broken down, by the role in which they are seen. */
const performanceLevels: Levels = {
  ...organisation,
  DIV: ['BRCH', 'REP'],
  CAM: ['CORPCUST', 'BRCH', 'CUST'],
  SPV: ['PRD_GRP', 'BRCH', 'CUST'],
  OSV: ['BRCH', 'CUST'],
  TEAM: ['BRCH', 'CUST'],
  CORPCUST: ['BRCH', 'CUST'],
  PRD_GRP: ['BRCH', 'CUST'],
  BRCH: ['CUST', 'REP'],
  REP: ['CUST'],
  REP_ACCT: ['CUST'],
};
const insightLevels: Levels = {
  ...organisation,
  DIV: ['BRCH'],
  TEAM: ['CUST'],
  BRCH: ['CUST'],
  CORPCUST: ['CUST'],
};

/**
 * Without a list, as for an unknown role, there are no options.
 */
const optionsOf = (levels: readonly Level[] = []): Option[] =>
  levels.map((value) => ({ value, text: names[value] }));

/** What such a day has brought so far isn't known by representative or product group yet. */
export const isToday = ({ REQUEST_TYPE, BUS_PERIOD }: Asked) =>
  REQUEST_TYPE === 'DAILY' && BUS_PERIOD === writeDate(today(), 'm/d/Y');

export function performanceOptions(asked: Asked): Option[] {
  const { VIEW_AS_ROLE: role = '', NATL_ACCT_NO } = asked;
  const isOpen = isToday(asked);
  const hasReps = !isOpen && !user.isOSV && !(role === ROLE.DIVISION && NATL_ACCT_NO);
  // A false entry hides nothing, as no level equals it.
  const hidden = [!hasReps && LEVEL.REP, isOpen && LEVEL.PRODUCT_GROUP];
  // Filtering keeps the order of the table, so the first level left is what FigurePage.levelAmong
  // falls back to when it gets these options.
  return optionsOf(performanceLevels[role]?.filter((level) => !hidden.includes(level as never)));
}

export const insightOptions = ({ VIEW_AS_ROLE: role = '' }: Asked) => optionsOf(insightLevels[role]);

export const insightRole = () => levelOf(user.currentRole ?? '');

/** A team is seen as what kind of team it is. */
export const performanceRole = () => (user.isTeam ? (user.currentTeamRole ?? '') : insightRole());
