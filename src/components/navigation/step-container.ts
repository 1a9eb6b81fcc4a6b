/*
 * Moves through an ordered set of pages, with navigateTo as the place where a step is actually
 * changed. next and previous look for the innermost navigator that can act, and #step turns a
 * direction into the neighbouring page. Listeners get a Move before the change, when they can
 * still refuse it, and again afterwards. pageState describes the visible step to a navigator
 * around this one, and barState builds on it for the container's own bar.
 */
import { type Component, define, element } from '../../foundation/component';
import { mayGoBack, tellGoneBack } from './go-back';
import { Navigator, ownState, stateOf, type PageState, type StepOptions } from './navigator';
import { TitleBar } from './title-bar';

/** What the listeners of a move hear; at the ends of the sequence there is no page to go to. */
export interface Move {
  readonly direction: 1 | -1;
  readonly from: Component | null;
  readonly fromIndex: number;
  readonly to?: Component;
  readonly toIndex?: number;
  readonly destroy?: boolean;
  readonly animate?: boolean;
}

/**
 * Types these events for fire on a page, which is called on the step being left and on the one
 * being entered.
 */
declare module '../../foundation/component/component' {
  interface PageEvents {
    before_navigate_from: [container: NavigationContainer, move: Move];
    before_navigate_to: [container: NavigationContainer, move: Move];
    navigated_from: [container: NavigationContainer, move: Move];
    navigated_to: [container: NavigationContainer, move: Move];
  }
}

/** Steps in an order, moved through forward and backward. */
export class NavigationContainer extends define(Navigator, {
  type: 'navigation_container',
  settings: {
    forwardAnimation: 'left' as const,
    backwardAnimation: 'right' as const,
    showBackOnFirst: false,
    /** The title bar names the visible step, not the container. */
    showChildTitle: true,
    allowParentNav: true,
  },
  events: {} as {
    /**
     * Also fired when a step is asked for beyond either end, so a listener must expect a move
     * without a target.
     */
    before_navigate: [move: Move];
    navigate_from_end: [];
    navigate_from_start: [];
  },
  eConfig: { titleBar: element(TitleBar) },
}) {
  override get isOpenToParent() {
    return this.getAllowParentNav();
  }

  override get pageState(): PageState {
    const step = this.activeItem;
    const { title, subTitle } = this.getShowChildTitle() && step ? stateOf(step) : ownState(this);
    return {
      title,
      subTitle,
      hideTitleBar: !(title || subTitle),
      hideBack: !!step?.getHideBack(),
      hideAction: !step?.getShowAction(),
    };
  }

  /**
   * Text from a navigator inside the step wins over the step's own. On the first step, index 0,
   * back is hidden unless showBackOnFirst is set or a navigator inside can go back. An empty
   * container, with an index below 1, counts as first too.
   */
  override get barState(): PageState {
    const step = this.activeItem;
    const own = this.pageState;
    const inner = step instanceof Navigator ? step.barState : null;
    const isFirst = this.activeIndex < 1 && !this.getShowBackOnFirst();
    const canGoBackInside = this.fetchNavigationTarget() !== this && !inner?.hideBack;
    return {
      title: inner?.title || own.title,
      subTitle: inner?.subTitle || own.subTitle,
      hideTitleBar: !!step?.getHideTitleBar(),
      hideBack: (own.hideBack || isFirst) && !canGoBackInside,
      hideAction: own.hideAction && (inner?.hideAction ?? true),
    };
  }

  /** Shows a step; false when it isn't one of them or somebody refuses. */
  async navigateTo(step: Component | number, options: StepOptions = {}): Promise<boolean> {
    const { destroy = false, animate = true } = options;
    const to = typeof step === 'number' ? this.pages[step] : step;
    // A number out of range finds no page and a foreign page has no index; both end as -1 and are
    // refused.
    const toIndex = to ? this.pages.indexOf(to) : -1;
    const from = this.activeItem;
    const fromIndex = this.activeIndex;
    if (!to || toIndex < 0) return false;
    // Being there already counts as success, without events; resetToFirst relies on this.
    if (to === from) return true;
    // Going from index 2 to 0 gives -1. With no active step, index -1, showing step 0 counts as
    // forward.
    const move: Move = {
      direction: toIndex < fromIndex ? -1 : 1,
      from,
      fromIndex,
      to,
      toIndex,
      destroy,
      animate,
    };
    // The container is asked first, then the page being left, then the page being entered, and for
    // a way back mayGoBack last. These checks must stay ahead of activate, so that a refusal
    // leaves the visible step as it was.
    if (!this.fire('before_navigate', move)) return false;
    if (from && !from.fire('before_navigate_from', this, move)) return false;
    if (!to.fire('before_navigate_to', this, move)) return false;
    const isBack = move.direction < 0;
    if (isBack && from && !mayGoBack(from, to)) return false;

    const animation = isBack ? this.getBackwardAnimation() : this.getForwardAnimation();
    await this.activate(to, animate ? animation : undefined);
    from?.fire('navigated_from', this, move);
    to.fire('navigated_to', this, move);
    if (isBack && from) tellGoneBack(from, to);
    // Somebody may have returned to it meanwhile.
    if (destroy && from !== this.activeItem) from?.end();
    return true;
  }

  override showPage(page: Component) {
    // Only a page before the current one ends the page being left; moving forward keeps it.
    return this.navigateTo(page, { destroy: this.pages.indexOf(page) < this.activeIndex });
  }

  async next(options: StepOptions = {}): Promise<boolean> {
    // The innermost target may be a plain stack, which has no step forward; the answer is then
    // false.
    const target = this.fetchNavigationTarget(options.skipNested);
    // The second half of a double tap would pass a step that nobody has seen.
    return target instanceof NavigationContainer && !target.isSliding && target.#step(1, options);
  }

  async previous(options: StepOptions = {}): Promise<boolean> {
    return this.goBack(options);
  }

  protected override stepBack(options: StepOptions) {
    return this.#step(-1, options);
  }

  async #step(direction: 1 | -1, options: StepOptions): Promise<boolean> {
    const fromIndex = this.activeIndex;
    const next = this.pages[fromIndex + direction];
    if (next) return this.navigateTo(next, options);
    // Past an end the move carries no target, and the hook runs only if nobody refuses. The result
    // is false even then, because no step was changed.
    const end: Move = { direction, from: this.activeItem, fromIndex };
    if (!this.fire('before_navigate', end)) return false;
    if (direction > 0) this.act('navigate_from_end', [], () => this.onNavigateFromEnd());
    else this.act('navigate_from_start', [], () => this.onNavigateFromStart());
    return false;
  }

  /** Somebody asked for the step behind the last one. */
  protected onNavigateFromEnd() {}
  protected onNavigateFromStart() {}

  override async resetToFirst({ destroy = false, animate = true }: StepOptions = {}) {
    // The first page resets itself without animation before it is shown. The other steps are ended
    // only once the first is reached, so a refusal keeps them all.
    const [first, ...others] = this.pages;
    if (!first) return;
    if (first instanceof Navigator) await first.resetToFirst({ destroy, animate: false });
    const isThere = await this.navigateTo(first, { animate });
    if (destroy && isThere) for (const step of others) step.end();
  }
}
