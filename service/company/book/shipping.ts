import { type Day, workingDaysAfter } from './days.ts';
import type { Document, Line } from './documents.ts';
import type { Period } from './figures.ts';

/** Goods in stock are promised for the second working day, others for the fifteenth. */
const promised = (ordered: Day, { purchased }: Line) =>
  workingDaysAfter(ordered, purchased === undefined ? 2 : 15);

/** How many lines left the house in a period, and how many of them in time and with the whole order. */
export function shippedLines(documents: readonly Document[], { from, to }: Period) {
  const count = { lines: 0, inTime: 0, complete: 0 };
  for (const { ordered, lines } of documents) {
    if (ordered === undefined) continue;
    const isComplete = lines.every(({ shipped }) => shipped === lines[0]!.shipped);
    for (const line of lines) {
      const { shipped } = line;
      if (shipped === undefined || shipped < from || shipped > to) continue;
      count.lines++;
      if (shipped <= promised(ordered, line)) count.inTime++;
      if (isComplete) count.complete++;
    }
  }
  return count;
}
