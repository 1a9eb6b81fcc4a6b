import { define, Display, html, svg } from '../component';
import './charts.css';
import { scaleOf, shortNumber } from './scale';

export interface Part {
  readonly title: string;
  readonly value: number;
}

const [top, high, left, width, room] = [22, 196, 44, 148, 368];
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
    const values = parts.map(({ value }) => Math.max(0, value));
    const sum = values.reduce((all, value) => all + value, 0);
    const scale = scaleOf(Math.max(sum, limit));
    const base = top + high;
    const heightOf = (value: number) => (value / scale.at(-1)!) * high;
    const line = (value: number) =>
      svg`<path class=${value ? 'scale' : 'base'} d="M${left} ${base - heightOf(value)}H${left + width}" />
        <text x="0" y=${base - heightOf(value) + 5}>${shortNumber(value)}</text>`;
    let below = base;
    // Names of thin parts keep clear of each other.
    let lastName = base + 18;
    const part = ({ title }: Part, index: number) => {
      const height = heightOf(values[index]!);
      below -= height;
      lastName = Math.min(lastName - 18, below + height / 2 + 5);
      return svg`<rect class=${looks[index]!} x=${left + 1} y=${below} width=${width} height=${height} />
        <text class="strong" x=${left + width + 14} y=${lastName}>${title}</text>`;
    };
    const words = parts.map(({ title, value }) => `${title} ${shortNumber(value)}`).join(', ');
    return html`<svg class="chart" viewBox="0 0 ${room} ${base + 24}" role="img" aria-label=${words}>
      <defs>
        <pattern id="hatch" width="6" height="6" patternUnits="userSpaceOnUse" patternTransform="rotate(45)">
          <path d="M0 0H6V6H0z" fill="var(--paper)" />
          <path d="M0 0V6" stroke="var(--steel)" stroke-width="2" />
        </pattern>
      </defs>
      ${scale.map(line)}${parts.map(part)}
      <path class="limit" d="M${left} ${base - heightOf(limit)}H${room}" />
      <text class="strong end" x=${room} y=${base - heightOf(limit) - 6}>${this.getLimitTitle()}</text>
      <text class="mid" x=${left + width / 2} y=${base + 18}>${this.getLabel()}</text>
    </svg>`;
  }
}
