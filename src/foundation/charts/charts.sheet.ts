import { specimen, type Specimen } from '../testing/specimen';
import { LineChart, type Line } from './line-chart';

const values = [158_405, 196_250, 181_910, 174_380, 236_145, 241_020];
const lines: readonly Line[] = [
  { look: 'value', values },
  { look: 'avg', title: 'AVG', values: values.map(() => 198_018) },
  { look: 'trend', title: 'TREND', values: values.map((_, month) => 160_000 + month * 15_000) },
];
const labels = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun'];
const days = Array.from({ length: 22 }, (_, day) => day + 1);
const long = {
  lines: [{ look: 'value', values: days.map((day) => (day === 9 ? null : (day * 7919) % 1300)) }] as const,
  labels: days.map((day) => `6/${day}`),
  axis: 'Business Day',
};

export default [
  specimen(
    'Line chart',
    LineChart,
    { name: 'Orders Created', lines, labels, axis: 'Month' },
    { empty: { lines: [], labels: [] }, long },
    true,
  ),
] satisfies Specimen[];
