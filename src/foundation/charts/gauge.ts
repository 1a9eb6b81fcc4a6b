/*
 * Shows a percentage as large text and as an SVG ring that is open at the bottom. A share from 0
 * to 1 becomes an angle, then a point, then path data, and the track, the filled part and the
 * quarter marks all go through the same helpers.
 */
import { define, Display, html, svg } from '../component';
import './charts.css';

/**
 * `whole` is the sweep of the ring in radians, which leaves about 1.28 open.
 */
const [x, y, radius, whole] = [75, 70, 60, 5];
/**
 * In SVG π/2 points down, so the ring starts half the opening past that, at about 2.21, and runs
 * clockwise.
 */
const first = Math.PI + (2 * Math.PI - whole) / 2 - Math.PI / 2;

const at = (share: number, length = radius) => {
  const angle = first + share * whole;
  return `${(x + length * Math.cos(angle)).toFixed(1)} ${(y + length * Math.sin(angle)).toFixed(1)}`;
};
/**
 * The large-arc flag must change at half a circle: 60% sweeps 3 radians and gets 0, 63% sweeps
 * 3.15 and gets 1.
 */
const arc = (share: number) =>
  `M${at(0)}A${radius} ${radius} 0 ${share * whole > Math.PI ? 1 : 0} 1 ${at(share)}`;

/** How much of something is done: the figure in large type, and a ring. */
export class Gauge extends define(Display, {
  type: 'gauge',
  settings: { percent: 0, name: '' },
}) {
  static css = 'share';

  override template() {
    const percent = this.getPercent();
    // Only the ring is held between empty and full; the text shows the percentage as it is.
    const share = Math.min(1, Math.max(0, percent / 100));
    const marks = [0.25, 0.5, 0.75].map((each) => `M${at(each, radius - 6)}L${at(each, radius + 6)}`);
    return html`<div>
        <span class="percent">${percent}<sup>%</sup></span
        ><span class="soft">${this.getName()}</span>
      </div>
      <svg viewBox="10 5 130 116" aria-hidden="true">
        <path class="track" d=${arc(1)} />
        ${share ? svg`<path class="filled" d=${arc(share)} />` : ''}
        <path class="marks" d=${marks.join('')} />
      </svg>`;
  }
}
