import { type Component, Container, define } from '../../foundation/component';

/** What a title bar shows for a page. */
export interface PageState {
  readonly title: string;
  readonly subTitle: string;
  readonly hideTitleBar: boolean;
  readonly hideBack: boolean;
  readonly hideAction: boolean;
}

export const noPage: PageState = {
  title: '',
  subTitle: '',
  hideTitleBar: false,
  hideBack: true,
  hideAction: true,
};

/** What a component's own settings ask for. */
export const ownState = (page: Component): PageState => ({
  title: page.getTitle(),
  subTitle: page.getSubTitle(),
  hideTitleBar: page.getHideTitleBar(),
  hideBack: page.getHideBack(),
  hideAction: page.getHideAction() || !page.getShowAction(),
});

export const stateOf = (page: Component): PageState =>
  page instanceof Navigator ? page.pageState : ownState(page);

export interface StepOptions {
  /** Ends the pages that are left. */
  destroy?: boolean;
  animate?: boolean;
  /** Acts on this container itself, whatever stands inside its visible page. */
  skipNested?: boolean;
}

/**
 * A container of pages, one shown at a time, that can go back. Stacks, step containers and wizards are
 * navigators; they stand in each other, and going back, the title bar and its action button belong to the
 * innermost one that can act.
 */
export abstract class Navigator extends define(Container, {
  type: 'navigator',
  settings: { layout: 'card' as const },
}) {
  protected override ready() {
    super.ready();
    this.follow(
      () => this.activeItem && ([this.activeItem.el, stateOf(this.activeItem).title] as const),
      (page) => {
        if (page) nameForScreenReaders(...page);
      },
    );
  }

  get pages(): readonly Component[] {
    return this.innerItems;
  }

  /** It may come late, with the first page that has a title. */
  get hasTitleBar(): boolean {
    this.reads.read('items');
    return this.placedItems.some((each) => each.isOfType('tq_titlebar'));
  }

  /** Whether an outer navigator may act inside this one. */
  get isOpenToParent(): boolean {
    return true;
  }

  /** A page that is opened while this is seen stands in here, not on top of it. */
  takes(_page: Component): boolean {
    return false;
  }

  /** The page that is seen, and that the address names. */
  get seenPage(): Component | null {
    return this.activeItem;
  }

  /** All of its pages to which the person can return. */
  get places(): readonly Component[] {
    return this.pages;
  }

  /** What its own title bar shows. */
  abstract get barState(): PageState;

  /** What the title bar of a navigator around it shows for it. */
  abstract get pageState(): PageState;

  /** One page back in this very container; false when there is none or it refuses. */
  protected abstract stepBack(options: StepOptions): Promise<boolean>;

  /** Back to the first page, also inside it. */
  abstract resetToFirst(options?: StepOptions): Promise<void>;

  /** The navigator that a step back or forward acts on. */
  fetchNavigationTarget(skipNested = false): Navigator {
    return skipNested ? this : innermost(this);
  }

  /** Shows one of its pages again. */
  abstract showPage(page: Component): Promise<unknown>;

  /** A step back leads to another of its own pages. */
  get hasWayBack(): boolean {
    return this.activeIndex > 0;
  }

  get canGoBack(): boolean {
    return this.fetchNavigationTarget().hasWayBack;
  }

  /** One page back, in the innermost navigator that can; false when none could or a page refused. */
  async goBack({ skipNested, ...options }: StepOptions = {}): Promise<boolean> {
    return this.fetchNavigationTarget(skipNested).stepBack(options);
  }

  /** The action button was tapped: the innermost visible page hears of it. */
  handleActionTap() {
    const page = this.activeItem;
    if (page instanceof Navigator) page.handleActionTap();
    else page?.fire('btn_action_tap');
  }
}

/** The navigator in which a step back can be taken, inside a page or its visible tab; null where none can. */
export function steppedIn(shown: Component | null): Navigator | null {
  let page = shown;
  while (page instanceof Container && page.isOfType('tab_panel')) page = page.activeItem;
  if (!(page instanceof Navigator) || !page.isOpenToParent) return null;
  const inner = page.fetchNavigationTarget();
  return inner.hasWayBack ? inner : null;
}

/** The same inside the visible page of a container; the container itself where none can. */
export const innermost = <T extends Container>(container: T): T | Navigator =>
  steppedIn(container.activeItem) ?? container;

function nameForScreenReaders(el: HTMLElement, title: string) {
  el.role ??= 'group';
  el.ariaLabel = title || null;
}
