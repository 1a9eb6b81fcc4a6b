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

export const stateOf = (page: Component): PageState => ({
  title: page.getTitle(),
  subTitle: page.getSubTitle(),
  hideTitleBar: page.getHideTitleBar(),
  hideBack: page.getHideBack(),
  hideAction: page.getHideAction() || !page.getShowAction(),
});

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
  get pages(): readonly Component[] {
    return this.innerItems;
  }

  /** The visible page; of a tab panel, the page in its visible tab. */
  get visiblePage(): Component | null {
    let page = this.activeItem;
    while (page instanceof Container && page.isOfType('tab_panel')) page = page.activeItem;
    return page;
  }

  /** Whether an outer navigator may act inside this one. */
  get isOpenToParent(): boolean {
    return true;
  }

  /** What its own title bar shows. */
  abstract get barState(): PageState;

  /** What the title bar of a navigator around it shows for it. */
  abstract get pageState(): PageState;

  /** One page back, in the innermost navigator that can; false when none could or a page refused. */
  abstract goBack(options?: StepOptions): Promise<boolean>;

  /** Back to the first page, also inside it. */
  abstract resetToFirst(options?: StepOptions): Promise<void>;

  /** The navigator that a step back or forward acts on. */
  fetchNavigationTarget(skipNested = false): Navigator {
    const page = this.visiblePage;
    if (skipNested || !(page instanceof Navigator) || !page.isOpenToParent) return this;
    const inner = page.fetchNavigationTarget();
    return inner.activeIndex > 0 ? inner : this;
  }

  get canGoBack(): boolean {
    return this.fetchNavigationTarget().activeIndex > 0;
  }

  /** The action button was tapped: the innermost visible page hears of it. */
  handleActionTap() {
    const page = this.visiblePage;
    if (page instanceof Navigator) page.handleActionTap();
    else page?.fire('btn_action_tap', page);
  }
}
