/*
 * Lists specimens of the line chart, the stacked bar and the gauge, each with ordinary settings
 * and with `empty` and `long` variants that name only the settings that differ.
 */
import { specimen, type Specimen } from '../testing/specimen';
import { Gauge } from './gauge';
import { LineChart, type Line } from './line-chart';
import { StackedBar } from './stacked-bar';

const values = [158_405, 196_250, 181_910, 174_380, 236_145, 241_020];
/**
 * The average is that of `values`, 1,188,110 / 6, rounded; the trend is simply a straight line
 * from 160,000 to 235,000.
 */
const lines: readonly Line[] = [
  { look: 'value', values },
  { look: 'avg', title: 'AVG', values: values.map(() => 198_018) },
  { look: 'trend', title: 'TREND', values: values.map((_, month) => 160_000 + month * 15_000) },
];
const labels = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun'];
const days = Array.from({ length: 22 }, (_, day) => day + 1);
/**
 * The null on day 9 leaves a gap in the line. The remainders look scattered but are the same on
 * each run, such as 119 for day 1.
 */
const long = {
  lines: [{ look: 'value', values: days.map((day) => (day === 9 ? null : (day * 7919) % 1300)) }] as const,
  labels: days.map((day) => `6/${day}`),
  axis: 'Business Day',
};

/**
 * Amounts left out count as 0, so `parts()` still gives three named parts.
 */
const parts = (...amounts: readonly number[]) =>
  ['Shipped', 'Quoted', 'Not Shipped'].map((title, index) => ({ title, value: amounts[index] ?? 0 }));
const month = { label: 'June 2026', limitTitle: '$ Value' };

export default [
  specimen(
    'Line chart',
    LineChart,
    { name: 'Orders Created', lines, labels, axis: 'Month' },
    { empty: { lines: [], labels: [] }, long },
    true,
  ),
  specimen(
    'Stacked bar',
    StackedBar,
    { ...month, parts: parts(35_670, 12_007, 2383), limit: 220_500 },
    {
      empty: { parts: parts(), limit: 2300 },
      // More was sold than anybody had hoped for.
      long: { parts: parts(1_358_900, 240, 96_400), limit: 900_000 },
    },
    true,
  ),
  specimen(
    'Gauge',
    Gauge,
    { name: 'Complete', percent: 60 },
    { empty: { percent: 0 }, long: { percent: 100 } },
  ),
] satisfies Specimen[];
