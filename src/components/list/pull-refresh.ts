import { Container, define, Display, html, nothing } from '../../foundation/component';
import { icon } from '../../foundation/controls';
import { writeDate } from '../../foundation/date-pattern';
import { followDrags } from '../../foundation/drag';
import { dateFormats } from '../../foundation/settings';
import type { Store } from '../../data/store';
import './pull-refresh.css';

const texts = {
  pulling: 'Pull down to refresh...',
  releasing: 'Release to refresh...',
  loading: 'Loading...',
  loaded: 'Loaded.',
};

/** A pull this far loads the list again: the height of the bar, which stays meanwhile. */
const farEnough = 64;
/** The bar comes slower than the finger goes. */
const follows = 0.5;
/** Milliseconds for which the bar still says that the list has loaded. */
const shownLoaded = 600;

/**
 * Loads a list again when a finger pulls the container that it stands in down from its top. It lies over the rows,
 * which stay where they are.
 */
export class PullRefresh extends define(Display, {
  type: 'pull_refresh',
  settings: {
    docked: 'top' as const,
    store: null as Store<any> | null,
    state: 'pulling' as keyof typeof texts,
    lastUpdated: null as Date | null,
    /** Before the first pull there is nothing to see, nor to read out. */
    wasPulled: false,
  },
}) {
  #unfollow = () => {};

  protected override ready() {
    super.ready();
    // By then everything stands in its place, and the frame that shows it isn't held up.
    this.onFirstSeen(() => {
      requestAnimationFrame(() => {
        if (this.parent instanceof Container) this.#attach(this.parent.inner);
      });
    });
  }

  updateStore(store: Store<any> | null) {
    this.#unfollow();
    const noteTime = (_store: unknown, _records: unknown, success: boolean) => {
      if (success) this.setLastUpdated(new Date());
    };
    this.#unfollow = store?.on('load', noteTime) ?? (() => {});
  }

  override template() {
    if (!this.getWasPulled()) return nothing;
    const [state, time] = [this.getState(), this.getLastUpdated()];
    return html`<div class="pulled" role="status">
      ${state === 'loading' ? html`<span class="turning"></span>` : icon('sync-alt')}
      <div>
        <div class="name">${texts[state]}</div>
        ${time ? html`<div class="small soft">Last Updated: ${writeDate(time, `${dateFormats.date} h:iA`)}</div>` : nothing}
      </div>
    </div>`;
  }

  /** Safari and Firefox can't be told by a style to leave a finger that moves down from the top to us. */
  #keepFromScrolling(scroller: HTMLElement) {
    let start: Touch | undefined;
    this.listen(scroller, 'touchstart', ({ touches }) => (start = touches[0]), { passive: true });
    const refuse = (event: TouchEvent) => {
      const { clientX, clientY } = event.touches[0]!;
      const isPulled = start && clientY - start.clientY > Math.abs(clientX - start.clientX);
      if (isPulled && scroller.scrollTop <= 0 && event.cancelable) event.preventDefault();
    };
    this.listen(scroller, 'touchmove', refuse, { passive: false });
  }

  /** Lets a finger pull in the element that scrolls. */
  #attach(scroller: HTMLElement) {
    const mark = () => scroller.classList.toggle('at-top', scroller.scrollTop <= 0);
    mark();
    this.listen(scroller, 'scroll', mark, { passive: true });
    this.keep(() => scroller.classList.remove('at-top'));
    if (!CSS.supports('touch-action', 'pan-down')) this.#keepFromScrolling(scroller);
    this.keep(
      followDrags(scroller, {
        axis: 'y',
        begin: ({ pointerType }, by) =>
          pointerType !== 'mouse' && by > 0 && scroller.scrollTop <= 0 && this.getState() === 'pulling',
        move: (by) => {
          this.setWasPulled(true);
          this.#pull(Math.max(0, by * follows));
          this.setState(by * follows >= farEnough ? 'releasing' : 'pulling');
        },
        end: () => void this.#release(),
      }),
    );
  }

  #pull(pixels: number) {
    this.el.classList.toggle('dragged', pixels > 0);
    this.el.style.setProperty('--pulled', `${Math.min(pixels, farEnough)}px`);
  }

  async #release() {
    this.el.classList.remove('dragged');
    if (this.getState() === 'releasing') {
      this.setState('loading');
      const outcome = await this.getStore()?.reload();
      if (outcome?.success) {
        this.setState('loaded');
        await new Promise((done) => setTimeout(done, shownLoaded));
      }
    }
    this.#pull(0);
    this.setState('pulling');
  }

  override end() {
    this.#unfollow();
    super.end();
  }
}
