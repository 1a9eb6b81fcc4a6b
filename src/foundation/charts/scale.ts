import { formatNumber } from '../number';

const most = 5;

/** Where the lines of a chart stand: from 0 in up to five equal steps of 1, 2 or 5, past the highest value. */
export function scaleOf(highest: number): number[] {
  if (!(highest > 0)) return [0, 1];
  const unit = 10 ** Math.floor(Math.log10(highest / most));
  // Just below a whole number of steps counts as that number.
  const stepsOf = (step: number) => Math.ceil(highest / step - 1e-9);
  const step = [1, 2, 5, 10].map((times) => times * unit).find((each) => stepsOf(each) <= most)!;
  return Array.from({ length: stepsOf(step) + 1 }, (_, index) => Number((index * step).toPrecision(12)));
}

/** As it stands beside a line, such as "1.5K". */
export const shortNumber = (value: number) =>
  value < 1000 ? formatNumber(value) : formatNumber(value, { decimals: 1, shorten: true });
