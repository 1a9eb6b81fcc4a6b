/*
 * Mounts a stacked bar and compares the measured boxes of its texts. The parts fill the bar up to
 * the limit or stay far below it, with thin and empty ones among them.
 */
import { expect, test } from 'vitest';
import { mount } from '../testing/mount';
import { StackedBar } from './stacked-bar';

test.each([
  { parts: [100, 0, 0] },
  { parts: [96, 2, 2] },
  { parts: [0, 0, 100] },
  { parts: [70, 20, 10] },
  { parts: [5, 0, 1] },
])('the names of $parts keep clear of each other and of the title above a full bar', ({ parts }) => {
  const titles = ['Shipped', 'Quoted', 'Not Shipped'];
  const { el } = mount(StackedBar, {
    parts: parts.map((value, at) => ({ title: titles[at]!, value })),
    limit: 100,
    limitTitle: '$ Value',
  });
  const boxOf = (text: string) =>
    [...el.querySelectorAll('text')].find(({ textContent }) => textContent === text)!.getBoundingClientRect();
  // From top to bottom: the last part is stacked highest, so its name comes first below the title.
  const order = ['$ Value', ...titles.toReversed()].map(boxOf);
  expect(order[0]!.top).toBeGreaterThanOrEqual(el.querySelector('svg')!.getBoundingClientRect().top);
  // `at` counts within the slice, so `order[at]` is the box just above; an overlap of up to 2
  // pixels passes.
  for (const [at, box] of order.slice(1).entries())
    expect(box.top).toBeGreaterThanOrEqual(order[at]!.bottom - 2);
});
