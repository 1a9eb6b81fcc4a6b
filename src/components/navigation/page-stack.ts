import { bindings, define, element } from '../../foundation/component';
import { goBack } from './go-back';
import { Navigator, noPage, stateOf, type PageState, type StepOptions } from './navigator';
import { TitleBar } from './title-bar';

/** Pages on top of each other; each one pushed is left again with the back button. */
export class NavContainer extends define(Navigator, {
  type: 'nav_container',
  eConfig: { titlebar: element(TitleBar) },
  eLayout: ['titlebar'],
}) {
  static bindings = bindings<NavContainer>({
    title: (me) => me.navActiveItem.title,
    subTitle: (me) => me.navActiveItem.subTitle,
    hideTitleBar: (me) => me.navActiveItem.hideTitleBar,
    hideBack: (me) => me.navActiveItem.hideBack,
  });

  /** What the visible page asks the title bar to show. */
  get navActiveItem(): PageState {
    const page = this.activeItem;
    if (!page) return noPage;
    return page instanceof Navigator ? page.pageState : stateOf(page);
  }

  override get barState(): PageState {
    const { title, subTitle, ...state } = this.navActiveItem;
    return {
      title,
      subTitle,
      hideTitleBar: state.hideTitleBar || !(title || subTitle),
      hideBack: state.hideBack || !this.canGoBack,
      hideAction: state.hideAction,
    };
  }

  override get pageState(): PageState {
    return stateOf(this);
  }

  override async goBack({ destroy = true, animate = true, skipNested = false }: StepOptions = {}) {
    const inner = this.fetchNavigationTarget(skipNested);
    if (inner !== this) return inner.goBack({ destroy, animate, skipNested: true });
    return goBack({ container: this, destroy, animation: animate && 'right', skipNested: true });
  }

  override async resetToFirst({ animate = true }: StepOptions = {}) {
    const [first] = this.pages;
    const isAlone = this.activeItem === first;
    if (first instanceof Navigator) await first.resetToFirst({ destroy: true, animate: animate && isAlone });
    if (first && !isAlone) {
      await goBack({
        container: this,
        to: first,
        destroy: true,
        animation: animate && 'right',
        skipNested: true,
      });
    }
  }
}
