/*
 * Draws amounts as one bar of stacked rectangles, with a scale at the left, names at the right and
 * a line across at the limit. `template` picks a scale that holds both the sum and the limit,
 * turns amounts into heights, and stacks these into the tops from which rectangles and names are
 * placed. `tops` and `name` each carry a position on from part to part, so both must run once
 * through the parts, from first to last.
 */
import { define, Display, html, svg } from '../component';
import './charts.css';
import { scaleOf, shortNumber } from './scale';

export interface Part {
  readonly title: string;
  readonly value: number;
}

const [top, high, left, width, room] = [22, 196, 44, 148, 368];
/**
 * One class for each position, hence no more than three parts.
 */
const looks = ['one', 'two', 'three'];

/** What up to three amounts come to, beside their names and below a line at what they could be. */
export class StackedBar extends define(Display, {
  type: 'stacked_bar',
  settings: {
    parts: [] as readonly Part[],
    /** Below the bar, such as its month. */
    label: '',
    limit: 0,
    limitTitle: '',
  },
}) {
  static css = 'chart-box';

  override template() {
    const [parts, limit] = [this.getParts(), this.getLimit()];
    // A negative amount takes no height, so it can't pull down the parts above it.
    const values = parts.map(({ value }) => Math.max(0, value));
    const sum = values.reduce((all, value) => all + value, 0);
    const scale = scaleOf(Math.max(sum, limit));
    const base = top + high;
    // A limit of 220,500 gives a scale up to 250,000, so its line stands 220,500 / 250,000 × 196,
    // about 173, above the base.
    const heightOf = (value: number) => (value / scale.at(-1)!) * high;
    const line = (value: number) =>
      svg`<path class=${value ? 'scale' : 'base'} d="M${left} ${base - heightOf(value)}H${left + width}" />
        <text x="0" y=${base - heightOf(value) + 5}>${shortNumber(value)}</text>`;
    let below = base;
    // y grows downwards in SVG, so the first part stands on the base and each top is the one
    // before less the part's own height.
    const tops = values.map((value) => (below -= heightOf(value)));
    const bar = (y: number, index: number) =>
      svg`<rect class=${looks[index]!} x=${left + 1} y=${y} width=${width} height=${heightOf(values[index]!)} />`;
    // Names of thin parts keep clear of each other, and below the top.
    let lastName = base + 18;
    const name = ({ title }: Part, index: number) => {
      // Leaves 18 for each name still to come: of three names, the first stays at 76 or below, the
      // second at 58, the third at 40.
      const highest = top + 18 * (parts.length - index);
      const middle = tops[index]! + heightOf(values[index]!) / 2 + 5;
      // Parts of 96, 2 and 2 with a limit of 100 get names at about 129, 58 and 40, though the
      // thin ones would by themselves stand at about 33 and 29.
      lastName = Math.min(lastName - 18, Math.max(middle, highest));
      return svg`<text class="strong clear" x=${left + width + 14} y=${lastName}>${title}</text>`;
    };
    const words = parts.map(({ title, value }) => `${title} ${shortNumber(value)}`).join(', ');
    return html`<svg class="chart" viewBox="0 0 ${room} ${base + 24}" role="img" aria-label=${words}>
      <defs>
        <pattern id="hatch" width="6" height="6" patternUnits="userSpaceOnUse" patternTransform="rotate(45)">
          <path d="M0 0H6V6H0z" fill="var(--paper)" />
          <path d="M0 0V6" stroke="var(--steel)" stroke-width="2" />
        </pattern>
      </defs>
      ${scale.map(line)}${tops.map(bar)}
      <path class="limit" d="M${left} ${base - heightOf(limit)}H${room}" />
      ${parts.map(name)}
      <text class="strong end" x=${room} y=${base - heightOf(limit) - 6}>${this.getLimitTitle()}</text>
      <text class="mid" x=${left + width / 2} y=${base + 18}>${this.getLabel()}</text>
    </svg>`;
  }
}
