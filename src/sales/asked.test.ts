/*
 * Checks that a request for figures survives the way into an address and back, and that titles,
 * subjects and levels of breakdown follow from it. The round trip runs from addressOf through a
 * link's hash, then through that link's match into askedFrom. Most cases start from one shared
 * request and override only the fields they are about.
 */
import { expect, test } from 'vitest';
import { addressOf, askedFrom, subjectOf, titleOf, type Asked } from './asked';
import { performanceOptions } from './levels';
import { goToInsightChart, goToPerformance } from './links';

/**
 * Date counts months from 0, so 5 is June. The time is midnight in the zone the tests run in,
 * which keeps the expected addresses right wherever that is.
 */
const june = { REQUEST_TYPE: 'MTD', BUS_PERIOD: '06/11/2025', TQ_LOC: 'RG04', VIEW_AS_ROLE: 'DIV' };
const time = new Date(2025, 5, 11).getTime();

// The underscore tells an account from a customer. "004417_" splits into two parts, so askedFrom
// reads an account with an empty location, which it prunes; "004417" alone would be read as a
// customer number. With three parts the first is the customer and the rest the account. The
// percent sign of GP% has to be escaped as %25.
test.each<[string, Asked, string]>([
  ['a percentage', { ...june, DATA_TYPE: 'GP%' }, `gp%25/mtd_${time}/div/rg04`],
  ['a customer', { ...june, DATA_TYPE: 'OB', CUSTOMER_NO: '10000100' }, `ob/mtd_${time}/div/rg04/10000100`],
  [
    'a national account',
    { ...june, DATA_TYPE: 'S', NATL_ACCT_NO: '004417', NATL_ACCT_LOC: 'US00' },
    `s/mtd_${time}/div/rg04/004417_us00`,
  ],
  [
    'a national account without its location',
    { ...june, DATA_TYPE: 'S', NATL_ACCT_NO: '004417' },
    `s/mtd_${time}/div/rg04/004417_`,
  ],
  [
    'a national account by one of its agreements',
    { ...june, DATA_TYPE: 'S', NATL_ACCT_NO: '004417', NATL_ACCT_LOC: 'US00', PA_CA_CTL_NO: '40000' },
    `s/mtd_${time}/div/rg04/004417_us00?agreement=40000`,
  ],
  [
    'a customer that is seen as part of a national account',
    { ...june, DATA_TYPE: 'OB', CUSTOMER_NO: '10000100', NATL_ACCT_NO: '004417', NATL_ACCT_LOC: 'US00' },
    `ob/mtd_${time}/div/rg04/10000100_004417_us00`,
  ],
  [
    'a representative and a product group',
    { ...june, DATA_TYPE: 'S', TERRITORY: 'E22400', PRODUCT_CAT_CODE: '07' },
    `s/mtd_${time}/div/rg04?rep=e22400&group=07`,
  ],
])('the address of %s leads to the same figures', (_what, asked, address) => {
  const hash = goToPerformance.hash(addressOf(asked));
  expect(hash).toBe(`sales/performance/detail/${address}`);
  expect(askedFrom(goToPerformance.address.match(hash)!)).toEqual(asked);
});

/**
 * Chart addresses carry no role, and that absence is what makes askedFrom write whole months for
 * spans other than DAILY.
 */
const found = (hash: string) => askedFrom(goToInsightChart.address.match(`sales/insight/chart/${hash}`)!);

// With no time in the address the day falls back to the current one, so only the shape of the date
// can be tested.
test('an address without a day asks for today, and one without a kind of figure for nothing', () => {
  expect(titleOf(found('oo/daily/tx13')!)).toMatch(/^Orders Open - \d+\/\d+\/\d\d$/);
  expect(found('nothing/daily/tx13')).toBeNull();
});

// Midnight on June 1 is a different instant in each zone: at +13 it is 11:00 UTC on May 31, at -10
// it is 10:00 UTC on June 1. Each must still come out as June.
test('an address means the same day to somebody in another time zone', () => {
  const periods = ['-10', '-05', '+00', '+02', '+09', '+13'].map((offset) => {
    const first = Date.parse(`2025-06-01T00:00${offset}:00`);
    return found(`oo/mtd_${first}/tx13`)?.BUS_PERIOD;
  });
  expect(new Set(periods)).toEqual(new Set(['06/2025']));
});

test.each([
  ['daily', '06/11/2025'],
  ['mtd', '06/2025'],
  ['ytd', '06/2025'],
])('the address of a chart (%s) asks for %s', (span, period) => {
  expect(found(`oo/${span}_${time}/tx13`)?.BUS_PERIOD).toBe(period);
});

// YTD depends on the category of the figure: QO is an insight figure and names its month with "6
// Months", while GP names only the year.
test.each([
  ['GP', 'MTD', 'GP$ - Jun 2025, MTD'],
  ['GP', 'YTD', 'GP$ - 2025, YTD'],
  ['QO', 'YTD', 'Quotes Open - Jun 2025, 6 Months'],
])('%s of %s is called "%s"', (DATA_TYPE, REQUEST_TYPE, title) => {
  expect(titleOf({ ...june, DATA_TYPE, REQUEST_TYPE })).toBe(title);
});

// CORPCUST means the whole account, so the location is left out; a role below that adds it, and
// then the representative.
test.each([
  [{ VIEW_AS_ROLE: 'CORPCUST' }, '004417'],
  [{ VIEW_AS_ROLE: 'BRCH' }, '004417, RG04'],
  [{ VIEW_AS_ROLE: 'REP', TERRITORY: 'E22400' }, '004417, RG04, E22400'],
])('figures of an account, %o, say of which part they are when they are opened again', (part, subject) => {
  expect(subjectOf({ ...june, DATA_TYPE: 'S', NATL_ACCT_NO: '004417', ...part })).toBe(subject);
});

test.each([
  [{ VIEW_AS_ROLE: 'GRP' }, 'Division Branch'],
  [{ VIEW_AS_ROLE: 'DIV' }, 'Branch Rep'],
  [{ VIEW_AS_ROLE: 'DIV', NATL_ACCT_NO: '004417' }, 'Branch'],
  [{ VIEW_AS_ROLE: 'SPV' }, 'Product Branch Customer'],
  [{ VIEW_AS_ROLE: 'SPV', REQUEST_TYPE: 'DAILY', isToday: true }, 'Branch Customer'],
  [{ VIEW_AS_ROLE: 'BRCH', REQUEST_TYPE: 'DAILY', isToday: true }, 'Customer'],
  [{ VIEW_AS_ROLE: 'ELSE' }, ''],
])('%o is broken down by %s', ({ isToday, ...given }: Partial<Asked> & { isToday?: boolean }, levels) => {
  // The current day is worked out at run time in the MM/DD/YYYY form of BUS_PERIOD, because the
  // supervisor's Product level drops out for today's daily figures.
  const today = new Date().toLocaleDateString('en-US', { year: 'numeric', month: '2-digit', day: '2-digit' });
  const asked = { ...june, DATA_TYPE: 'S', ...given, ...(isToday && { BUS_PERIOD: today }) } as Asked;
  expect(
    performanceOptions(asked)
      .map(({ text }) => text)
      .join(' '),
  ).toBe(levels);
});
