/*
 * Keeps pages as a stack and derives its title bar from the visible one. navActiveItem reads that
 * page's state and barState narrows it for the bar, while pageState offers the stack's own
 * settings to a navigator around it. Stepping back, showing a page again and resetting all lead to
 * goBack.
 */
import { bindings, type Component, define, element } from '../../foundation/component';
import { goBack } from './go-back';
import { Navigator, noPage, ownState, stateOf, type PageState, type StepOptions } from './navigator';
import { TitleBar } from './title-bar';

/** Pages on top of each other; each one pushed is left again with the back button. */
export class NavContainer extends define(Navigator, {
  type: 'nav_container',
  eConfig: { titlebar: element(TitleBar) },
}) {
  static bindings = bindings<NavContainer>({
    titlebar: (me) => me.hadTitle,
    title: (me) => me.navActiveItem.title,
    subTitle: (me) => me.navActiveItem.subTitle,
    hideTitleBar: (me) => me.navActiveItem.hideTitleBar,
    hideBack: (me) => me.navActiveItem.hideBack,
    // Reads the page's own setting, because navActiveItem.hideAction is also true when a page
    // merely doesn't ask for an action.
    hideAction: (me) => !!me.activeItem?.getHideAction(),
  });

  #hadTitle = false;

  /** With the first title its bar is built, and then stays. */
  get hadTitle(): boolean {
    // Once the field is true, barState is no longer evaluated, so a later page without a title
    // can't reset it.
    return (this.#hadTitle ||= !this.barState.hideTitleBar);
  }

  /** What the visible page asks the title bar to show. */
  get navActiveItem(): PageState {
    return this.activeItem ? stateOf(this.activeItem) : noPage;
  }

  override get barState(): PageState {
    const state = this.navActiveItem;
    return {
      ...state,
      hideTitleBar: state.hideTitleBar || !(state.title || state.subTitle),
      hideBack: state.hideBack || !this.canGoBack,
    };
  }

  override get pageState(): PageState {
    return ownState(this);
  }

  override showPage(page: Component): Promise<unknown> {
    return goBack({ container: this, to: page, destroy: true });
  }

  protected override async stepBack({ destroy = true, animate = true }: StepOptions) {
    // Navigator.goBack has already chosen this stack as the target, so the search inside is
    // skipped.
    return goBack({ container: this, destroy, animation: animate && 'right', skipNested: true });
  }

  override async resetToFirst({ animate = true }: StepOptions = {}) {
    const [first] = this.pages;
    // A first page that is hidden resets without animation, and only the move back to it is
    // animated.
    const isAlone = this.activeItem === first;
    if (first instanceof Navigator) await first.resetToFirst({ destroy: true, animate: animate && isAlone });
    if (first && !isAlone)
      await goBack({ container: this, to: first, destroy: true, animation: animate && 'right' });
  }
}
