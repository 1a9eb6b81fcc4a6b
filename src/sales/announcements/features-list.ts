import { define, Display, html } from '../../foundation/component';
import { safeHtml } from '../../foundation/safe-html';
import './announcements.css';

export interface Feature {
  /** Marked up by the company. */
  readonly FEATURE?: string;
}

/** What is new in the application, tile by tile. A tap on a picture leads nowhere. */
export class FeaturesList extends define(Display, {
  type: 'featureslist',
  settings: {
    title: 'Features List',
    trackViewConfig: { category: 'View Features' },
    features: [] as readonly Feature[],
  },
}) {
  static css = 'paper scroll';

  override template() {
    const features = this.getFeatures();
    if (!features.length) return html`<p class="empty">No Features Available</p>`;
    const stay = (tap: Event) => (tap.target as Element).matches('img') && tap.preventDefault();
    return html`<div class="feature-tiles" @click=${stay}>
      ${features.map(({ FEATURE = '' }) => html`<div>${safeHtml(FEATURE)}</div>`)}
    </div>`;
  }
}
