/*
 * Checks where a tap on a row or a change of view leads, without mounting a page. Each case takes
 * a step from below or seenAs and compares three things: the next page with its groupings, the
 * filter choices that survive, and the fields of its request. The location and account of a tapped
 * row must replace those chosen in the filter.
 */
import { expect, test } from 'vitest';
import { below, requestOf, seenAs, tabsOf, type Step } from './way-down';

/**
 * Months count from zero, so 2 is March. The value is built like that of timestampOf, from the
 * 15th.
 */
const march = String(+new Date(2024, 2, 15));
const dallas = { TQ_LOC: 'TX13', CUST_NO: '', CORP_NO: '' };
/**
 * The row has both numbers, and the customer's wins. Its 12 characters make it a CUSTOMER_ACCOUNT,
 * while the 10 of the corporate number do not pass the limit of more than 10.
 */
const bluewater = { TQ_LOC: 'TX13', CUST_NO: 'TX1310000500', CORP_NO: 'TX13700300' };
const corporate = { ...bluewater, CUST_NO: '' };

const pages = {
  company: { rollup: 'EXEC', tqLoc: 'EXEC' },
  division: { rollup: 'DIV', tqLoc: 'DV05', timestamp: march },
  branch: { rollup: 'BRCH', tqLoc: 'TX13', timestamp: march },
  account: { rollup: 'PROJ', tqLoc: 'TX13', timestamp: march, custNo: 'TX1310000500' },
};
/** Chosen in the filter: a place, an account and something about the opportunities. */
const chosen = { TQ_LOC: 'TX14', CUSTOMER_RECORD: { CUSTOMER_NO: '10000100' }, INDUSTRY: 'MI' };
const { TQ_LOC, CUSTOMER_RECORD, INDUSTRY } = chosen;
/**
 * The last day comes from day 0 of April, which is 31 March.
 */
const inMarch = { OCN_DATE_FROM: '2024-03-01', OCN_DATE_TO: '2024-03-31' };

/** The next page with the groups that it offers first, what stays chosen there, and its request. */
const seen = ({ asked, chosen: kept }: Step) => {
  const { rollup, tqLoc } = asked;
  return [
    `${rollup} ${tqLoc}: ${tabsOf(rollup)
      .map(({ text }) => text)
      .join()}`,
    kept,
    requestOf(asked),
  ];
};

// Each case holds a name, the step and what is expected of it. Going below a place drops the
// chosen TQ_LOC, and going below an account drops CUSTOMER_RECORD as well. Seeing the same place
// otherwise keeps the chosen TQ_LOC. The company page has no timestamp, so its steps ask for no
// dates.
test.each([
  [
    'a group of the company',
    below('GRP', { ...dallas, TQ_LOC: 'GP02' }, pages.company, chosen),
    ['GRP GP02: Division,Branch', { CUSTOMER_RECORD, INDUSTRY }, {}],
  ],
  [
    'a branch of a division',
    below('BRCH', dallas, pages.division, chosen),
    ['BRCH TX13: Customer', { CUSTOMER_RECORD, INDUSTRY }, inMarch],
  ],
  [
    'a customer of a branch',
    below('CUST', bluewater, pages.branch, chosen),
    ['PROJ TX13: Projects', { INDUSTRY }, { ...inMarch, CUSTOMER_ACCOUNT: 'TX1310000500' }],
  ],
  [
    'a corporate account',
    below('CORPCUST', corporate, pages.branch, chosen),
    ['PROJ TX13: Projects', { INDUSTRY }, { ...inMarch, CORPORATE_ACCOUNT: 'TX13700300' }],
  ],
  [
    'the customers of the place where one account was listed',
    seenAs('CUST', pages.account, chosen),
    ['CUST TX13: Customer', { TQ_LOC, INDUSTRY }, inMarch],
  ],
  [
    'the opportunities of the company in no month',
    seenAs('PROJ', pages.company, chosen),
    ['PROJ EXEC: Projects', { TQ_LOC, INDUSTRY }, {}],
  ],
])('the way leads to %s', (_name, step, expected) => {
  expect(seen(step)).toEqual(expected);
});

// A level that is not in the table gives an empty list and not undefined, so callers can read its
// length.
test('a region has no report', () => {
  expect(tabsOf('REG')).toEqual([]);
});
