/*
 * Folds a container to a set size along one axis and back: the element gets its final style at
 * once, and an animation plays from the size it had. A change of the setting leads to #fold, which
 * measures, cancels a running movement, fits and animates. The end event comes when a movement
 * finishes, or at once where there is none.
 */
import { Container } from './container';
import { define } from './define';
import { timeOf } from './slide';

/** Folds away towards a side. */
export class CollapsibleContainer extends define(Container, {
  type: 'collapsible_container',
  settings: {
    collapsed: false,
    collapseDirection: 'up' as 'up' | 'down' | 'left' | 'right',
    /** What remains in view, in pixels. */
    collapsedSize: 0,
  },
  events: {} as { collapse_transition_end: [isCollapsed: boolean] },
}) {
  #folding: Animation | null = null;

  collapse() {
    this.setCollapsed(true);
  }

  expand() {
    this.setCollapsed(false);
  }

  protected override ready() {
    super.ready();
    // Begins folded without a movement or an event.
    if (this.getCollapsed()) this.#fit();
  }

  updateCollapsed() {
    if (this.isConfigured) this.#fold();
  }

  get #isVertical(): boolean {
    return this.getCollapseDirection() === 'up' || this.getCollapseDirection() === 'down';
  }

  /** Also from the middle of a movement. */
  get #size(): string {
    const { width, height } = this.el.getBoundingClientRect();
    return `${this.#isVertical ? height : width}px`;
  }

  #fit() {
    const isCollapsed = this.getCollapsed();
    const size = isCollapsed ? `${this.getCollapsedSize()}px` : '';
    this.el.style[this.#isVertical ? 'blockSize' : 'inlineSize'] = size;
    // The keyboard's place would scroll what is merely hidden.
    this.el.style.overflow = isCollapsed ? 'clip' : '';
    // What can't be seen can't get the keyboard.
    this.el.inert = isCollapsed && !this.getCollapsedSize();
  }

  #fold() {
    const { el } = this;
    // Measured before the cancel and the fit, which both change the size: turned round at 120 of
    // 200 pixels, the next movement starts at 120px. Hidden, there is nothing to measure.
    const from = this.isShown ? this.#size : null;
    this.#folding?.cancel();
    this.#folding = null;
    this.#fit();
    const duration = from === null ? 0 : timeOf('--time-fold');
    if (!duration) {
      this.#arrive();
      return;
    }
    const property = this.#isVertical ? 'blockSize' : 'inlineSize';
    const frames = [
      { [property]: from, overflow: 'clip' },
      { [property]: this.#size, overflow: 'clip' },
    ];
    const folding = el.animate(frames, { duration, easing: 'ease' });
    folding.onfinish = () => this.#arrive();
    this.#folding = folding;
  }

  #arrive() {
    this.#folding = null;
    if (!this.isEnded) this.fire('collapse_transition_end', this.getCollapsed());
  }
}
