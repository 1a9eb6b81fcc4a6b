/*
 * Checks the company's book of documents: that its figures split into parts without loss, that
 * changes show at once, and that its branches belong to regions. The tests share one company; the
 * one that adds an order removes it again, so the others see the book unchanged.
 */
import { expect, test } from 'vitest';
import { book } from './company/book/book.ts';
import { dayOf } from './company/book/days.ts';
import { totalOf, totals } from './company/book/figures.ts';
import { Company } from './company/company.ts';
import { organisation, upTo } from './company/organisation.ts';

const company = new Company();
const { documents } = company.get(book);
const { locations } = company.get(organisation);
/**
 * Day 0 of a month is the last day of the month before. In January the range is therefore 1 to 31
 * December of the year before.
 */
const now = new Date();
/** The last one that is over. */
const month = {
  from: dayOf(new Date(now.getFullYear(), now.getMonth() - 1, 1)),
  to: dayOf(new Date(now.getFullYear(), now.getMonth(), 0)),
};
const sum = (parts: Iterable<{ amount: number }>) => [...parts].reduce((all, { amount }) => all + amount, 0);

test('a figure is the sum of its parts, by place, product and day', () => {
  const whole = totalOf(documents, 'sales', month).amount;
  expect(whole).toBeGreaterThan(0);
  const parts = [
    totals(documents, 'sales', month, ({ branch }) => branch),
    totals(documents, 'sales', month, ({ customerNo }) => customerNo),
    totals(documents, 'sales', month, (_document, { product }) => product?.line.group),
  ];
  // Compared without rounding, so no amount may be lost, not even one without a product.
  for (const each of parts) expect(sum(each.values())).toBe(whole);
  // Both ends belong to the month, hence the 1 added.
  const days = Array.from({ length: month.to - month.from + 1 }, (_, day) => ({
    from: month.from + day,
    to: month.from + day,
  }));
  expect(sum(days.map((day) => totalOf(documents, 'sales', day)))).toBe(whole);
});

test('what is placed, changed or removed shows in the sums of its own company only', () => {
  const [own, other] = [company.get(book), new Company().get(book)];
  const today = { from: dayOf(new Date()), to: dayOf(new Date()) };
  const ordered = (which = own) => totalOf(which.documents, 'ordersCreated', today).amount;
  const before = ordered();
  const line = { quantity: 3, price: 1050, cost: 700 };
  const placed = own.add({ customerNo: '10000100', branch: 'TX13', ordered: today.to, lines: [line] });
  // 3 × 1050 is 3150; the cost plays no part. The other company still shows the sum from before.
  expect([ordered() - before, ordered(other)]).toEqual([3150, before]);
  // The line is altered in place, so a sum remembered from the last call would be wrong here.
  own.change(placed.number)!.lines[0]!.quantity = 1;
  expect(ordered() - before).toBe(1050);
  own.remove(placed.number);
  expect(ordered()).toBe(before);
});

test('every branch with business belongs to a region', () => {
  const branches = new Set(documents.map(({ branch }) => branch));
  // EB99 belongs to no region and is left out.
  branches.delete('EB99');
  for (const id of branches) expect(upTo('REG', locations.get(id)!)).toBeDefined();
});
