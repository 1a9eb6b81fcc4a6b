import { define, Display, html, nothing, svg } from '../component';
import './charts.css';
import { scaleOf, shortNumber } from './scale';

export interface Line {
  /** What it looks like: the figures themselves, their average, their trend. */
  readonly look: 'value' | 'avg' | 'trend';
  /** In the legend; the figures themselves need none. */
  readonly title?: string;
  /** From left to right; nothing where there is no figure. */
  readonly values: readonly (number | null | undefined)[];
}

const [top, high, below] = [8, 132, 38];
const scaleWidth = 44;
/** The room that labels need, with some between them, in pixels. */
const widthOf = (labels: readonly string[]) => 8 + 7.5 * Math.max(0, ...labels.map(({ length }) => length));

type Point = readonly [x: number, y: number];

/** A figure that is missing in between leaves a gap. */
const pathOf = (points: readonly (Point | null)[]) =>
  points
    .map(
      (point, index) =>
        point && `${points[index - 1] ? 'L' : 'M'}${point.map((at) => at.toFixed(1)).join(' ')}`,
    )
    .filter(Boolean)
    .join('');

/** How figures went from period to period, with their average and trend. It only shows. */
export class LineChart extends define(Display, {
  type: 'line_chart',
  settings: {
    /** What the figures are, for whoever can't see them. */
    name: '',
    lines: [] as readonly Line[],
    /** Below the figures, one for each. */
    labels: [] as readonly string[],
    /** What the labels are. */
    axis: '',
    /** Drawn for this many pixels; the chart measures them. */
    room: 368,
  },
}) {
  static css = 'chart-box';

  protected override ready() {
    super.ready();
    this.onSeen(() => {
      const { paddingInlineStart, paddingInlineEnd } = getComputedStyle(this.el);
      this.setRoom(this.el.clientWidth - parseFloat(paddingInlineStart) - parseFloat(paddingInlineEnd));
    });
  }

  override template() {
    return html`${this.#legend()}${this.#chart()}`;
  }

  #legend() {
    const titled = this.getLines().filter(({ title }) => title);
    if (!titled.length) return nothing;
    const entry = ({ look, title }: Line) =>
      html`<span
        ><svg viewBox="0 0 28 8" aria-hidden="true"><path class=${look} d="M2 4H28" /></svg>${title}</span
      >`;
    return html`<div class="chart-key">${titled.map(entry)}</div>`;
  }

  #chart() {
    const [lines, labels, room] = [this.getLines(), this.getLabels(), this.getRoom()];
    const scale = scaleOf(Math.max(0, ...lines.flatMap(({ values }) => values.map((value) => value ?? 0))));
    const share = (room - scaleWidth) / Math.max(1, labels.length);
    const base = top + high;
    const x = (index: number) => scaleWidth + (index + 0.5) * share;
    const y = (value: number) => base - (Math.max(0, value) / scale.at(-1)!) * high;
    const pointsOf = ({ values }: Line) =>
      values.map((value, index): Point | null => (value == null ? null : [x(index), y(value)]));
    const every = Math.ceil(widthOf(labels) / share);
    const band = (_: string, index: number) =>
      index % 2
        ? nothing
        : svg`<path class="band" d="M${x(index) - share / 2} ${top}h${share}v${high}h${-share}z" />`;
    const height = (
      value: number,
    ) => svg`<path class=${value ? 'scale' : 'base'} d="M${scaleWidth} ${y(value)}H${room}" />
      <text x="0" y=${y(value) + 5}>${shortNumber(value)}</text>`;
    const line = (each: Line) => {
      const points = pointsOf(each);
      const last = each.look === 'value' && points.findLast((point) => point);
      return svg`<path class=${each.look} d=${pathOf(points)} />${
        last ? svg`<circle class="last" cx=${last[0]} cy=${last[1]} r="5" />` : nothing
      }`;
    };
    const label = (text: string, index: number) =>
      index % every ? nothing : svg`<text class="mid" x=${x(index)} y=${base + 18}>${text}</text>`;
    // The figures themselves lie on top.
    const inOrder = lines.toSorted((a, b) => Number(a.look === 'value') - Number(b.look === 'value'));
    return html`<svg class="chart" viewBox="0 0 ${room} ${base + below}" role="img" aria-label=${this.#words}>
      ${labels.map(band)}${scale.map(height)}${inOrder.map(line)}${labels.map(label)}
      <text class="end small" x=${room} y=${base + 35}>${this.getAxis()}</text>
    </svg>`;
  }

  get #words(): string {
    const labels = this.getLabels();
    const { values = [] } = this.getLines().find(({ look }) => look === 'value') ?? {};
    const [from, to] = [values[0], values.at(-1)].map((value) => shortNumber(value ?? 0));
    return values.length
      ? `${this.getName()}, ${labels[0]} to ${labels.at(-1)}: from ${from} to ${to}`
      : this.getName();
  }
}
