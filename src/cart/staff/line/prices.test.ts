/*
 * Checks which amounts of a line are shown, which are locked, and what typed amounts turn into
 * with the calculator and without it. The cases build their lines from one set of amounts and lay
 * over it what differs. Access comes from the session's user, which the tests share, so it is
 * replaced where a case depends on it and put back afterwards.
 */
import { afterEach, describe, expect, test } from 'vitest';
import { user } from '../../../data/session/current';
import { recordOf } from '../../../data/session/user-records';
import { OrderLine } from '../order/order-line';
import { asTyped, calculated, locksOf, shownAmounts } from './prices';

const before = user.userData;
afterEach(() => (user.userData = before));

const actAs = (...codes: string[]) => {
  const accessControl = Object.fromEntries(codes.map((code) => [code, 'Y']));
  user.userData = recordOf({ type: 'ULDA', accessControl });
};

/**
 * The three costs differ, so a result tells which one was used: 7, 6 or 7.5. The margin fits the
 * customer's cost: (10 - 6) / 10 is 40 percent.
 */
const amounts = {
  unitSellPrice: 10,
  unitCost: 7,
  customerCost: 6,
  repriceSSSCost: 7.5,
  grossProfitPct: 40,
  isEditable: true,
};
const line = (more: object = {}) => OrderLine.read({ ...amounts, ...more });
/**
 * Null means that nothing was typed; a 0 here would count as typed.
 */
const nothing = { price: null, cost: null, profit: null };

test('only who may sees what goods cost by an agreement', () => {
  actAs();
  expect([line(), line({ costSource: 'M5' })].map((each) => shownAmounts(each).cost)).toEqual([6, 7]);
  actAs('OP_VIEW_SPA_COST');
  expect(shownAmounts(line({ costSource: 'M5' })).cost).toBe(6);
});

test.each([
  ['nothing', {}, ''],
  ['the functional currency', { displayCurrencyType: 'F' }, 'price cost profit'],
  ['a deleted line', { deleteFlag: 'I' }, 'price cost profit'],
  ['a shipped line', { itemStatus: 'PS' }, 'price cost profit'],
  ['a planned line', { isEditable: false, itemStatus: 'PL' }, ''],
  ['a closed line', { isEditable: false, itemStatus: 'OP' }, 'price cost profit'],
  ['a locked price', { priceLocked: true }, 'price profit'],
  ['a locked price of an assembly', { priceLocked: true, compAssocFlag: 'Y' }, ''],
  ['an incidental price', { isIncidentalPricing: true }, 'price'],
  ['a rebate', { costSource: 'RB' }, 'cost'],
  ['an agreement that fixes the cost', { costSource: 'O6' }, 'cost'],
  ['added freight', { freightAdded: 'Y' }, 'cost'],
  ['components', { itemComponents: [{}] }, 'cost'],
])('%s locks what can’t be changed', (_name, more, locked) => {
  // Without this code the planned line would have all three amounts locked, as the closed one has.
  actAs('OP_ORDER_SCHED_UPD');
  const locks = Object.entries(locksOf(line(more)));
  // The names are joined in the order in which locksOf returns its keys, so the expected texts
  // keep to price, cost, profit.
  expect(
    locks
      .filter(([, isLocked]) => isLocked)
      .map(([name]) => name)
      .join(' '),
  ).toBe(locked);
});

describe('the calculator', () => {
  test.each([
    ['a margin', { profit: 25 }, { unitCost: 7.5, unitSellPrice: 8, grossProfitPct: 25 }],
    ['a price', { price: 12.345 }, { unitCost: 7.5, unitSellPrice: 12.345, grossProfitPct: 51.4 }],
    ['a cost', { cost: 9 }, { unitCost: 9 }],
    ['a cost and a margin', { cost: 9, profit: 25 }, { unitCost: 9 }],
    ['nothing', {}, { unitCost: 7.5, unitSellPrice: 10, grossProfitPct: 40 }],
  ])('takes %s', (_name, typed, changes) => {
    // A margin of 25 gives 6 / 0.75 = 8; a price of 12.345 leaves 6.345 / 12.345, rounded to 51.4.
    // A typed cost returns early, so a margin typed with it is left out.
    expect(calculated(line(), { ...nothing, ...typed }, 1)).toEqual(changes);
  });

  test('counts a margin by the cost that takes the place of one that was set by hand', () => {
    const byHand = line({ costSource: 'OV', unitCost: 4, customerCost: 4 });
    const { unitCost, unitSellPrice } = calculated(byHand, { ...nothing, profit: 25 }, 1);
    // 7.5 / 0.75 is 10, where the 4 set by hand would give 5.33.
    expect([unitCost, unitSellPrice]).toEqual([7.5, 10]);
  });

  test('changes nothing that is locked, and earns nothing without a price', () => {
    expect(calculated(line({ priceLocked: true }), nothing, 1)).toEqual({ unitCost: 7.5 });
    // The price comes from the line's margin, 6 / 0.6 = 10, but the margin is counted from the
    // line's own price of 0, for which profitFor returns 0 instead of dividing.
    expect(calculated(line({ unitSellPrice: 0, costSource: 'RB' }), nothing, 1)).toEqual({
      unitSellPrice: 10,
      grossProfitPct: 0,
    });
  });

  test('multiplies by the rate of the order both ways', () => {
    const { unitSellPrice } = calculated(line(), { ...nothing, profit: 25 }, 2);
    const { grossProfitPct } = calculated(line(), { ...nothing, price: 10 }, 2);
    // 6 * 2 / 0.75 is 16, and a price of 10 is worth 20, of which 14 is left: 70 percent.
    expect([unitSellPrice, grossProfitPct]).toEqual([16, 70]);
  });
});

test.each([
  [{}, {}],
  [{ price: 9.455 }, { unitSellPrice: 9.455 }],
  [{ profit: 25 }, { unitSellPrice: 8 }],
  [
    { cost: 9, profit: 25 },
    { unitCost: 9, unitSellPrice: 12 },
  ],
  // Washers: in whole cents they would be sold below their cost.
  [
    { cost: 0.0228, profit: 5 },
    { unitCost: 0.0228, unitSellPrice: 0.024 },
  ],
  [{ price: 9, profit: 25 }, { unitSellPrice: 9 }],
])('without the calculator %o is sent as %o', (typed, changes) => {
  // 0.0228 / 0.95 is 0.024, kept because amounts below 1 get three decimals. A typed price isn't
  // rounded, and it goes before a margin unless isProfitNewer is set.
  expect(asTyped(line(), { ...nothing, ...typed }, 1)).toEqual(changes);
});
