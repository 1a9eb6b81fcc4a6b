import type { ReportQuery } from '../links';
import { monthOf, monthParams } from './month';

const levels = { CORP: 'Corp', GRP: 'Group', DIV: 'Division', BRCH: 'Branch' } as const;
const all = Object.entries(levels).map(([value, text]) => ({ value, text }));
const customers = [{ value: 'CUST', text: 'Customer' }];

type Tabs = readonly { readonly value: string; readonly text: string }[];

/** By the level of a page, how its rows can be put together; regions and teams have no report. */
const tabs: Readonly<Record<string, Tabs>> = {
  EXEC: all,
  CORP: all.slice(1),
  GRP: all.slice(2),
  DIV: all.slice(3),
  BRCH: customers,
  CUST: customers,
  CORPCUST: [{ value: 'CORPCUST', text: 'Corp Accounts' }],
  PROJ: [{ value: 'PROJ', text: 'Projects' }],
};

export const tabsOf = (level: string | undefined): Tabs => tabs[level ?? ''] ?? [];

export interface Row {
  readonly TQ_LOC: string;
  readonly CUST_NO: string;
  readonly CORP_NO: string;
}

/** What people have chosen in the filter, by its fields. */
export type Chosen = Readonly<Record<string, unknown>>;

export interface Step {
  readonly asked: ReportQuery;
  readonly chosen: Chosen;
}

const without = (chosen: Chosen, ...names: readonly string[]): Chosen =>
  Object.fromEntries(Object.entries(chosen).filter(([name]) => !names.includes(name)));

export const accountOf = ({ CUST_NO, CORP_NO }: Row) => CUST_NO || CORP_NO;

/** From a row to the page below it: its location and account win over those that were chosen. */
export function below(level: string, row: Row, { timestamp = '' }: ReportQuery, chosen: Chosen): Step {
  const isAccount = level === 'CUST' || level === 'CORPCUST';
  const asked = { rollup: isAccount ? 'PROJ' : level, tqLoc: row.TQ_LOC, timestamp };
  const names = isAccount ? ['TQ_LOC', 'CUSTOMER_RECORD'] : ['TQ_LOC'];
  return {
    asked: isAccount ? { ...asked, custNo: accountOf(row) } : asked,
    chosen: without(chosen, ...names),
  };
}

/** The same place seen otherwise: a location that was chosen stays, the account is left behind. */
export const seenAs = (
  rollup: string,
  { tqLoc = '', timestamp = '' }: ReportQuery,
  chosen: Chosen,
): Step => ({
  asked: { rollup, tqLoc, timestamp },
  chosen: without(chosen, 'CUSTOMER_RECORD'),
});

/** A customer's number comes with its location, and is longer than that of a corporate account. */
export const accountParams = (account: string) =>
  account.length > 10 ? { CUSTOMER_ACCOUNT: account } : { CORPORATE_ACCOUNT: account };

/** What the rows of a page are asked with, beside its location, its level and what was chosen. */
export const requestOf = ({ timestamp, custNo }: ReportQuery) => ({
  ...(timestamp && monthParams(monthOf(timestamp))),
  ...(custNo && accountParams(custNo)),
});
