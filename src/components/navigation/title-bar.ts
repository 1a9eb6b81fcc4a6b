import {
  bindings,
  type Component,
  Container,
  define,
  Display,
  element,
  html,
  nothing,
} from '../../foundation/component';
import { Button } from '../../foundation/controls/button';
import { Navigator, noPage } from './navigator';

/** A long word such as "Username/Password" goes on below with its second half. */
const breakable = (title: string) => title.split(/(?<=\/)/).map((part) => html`${part}<wbr />`);

class Titles extends define(Display, { type: 'titles', settings: { title: '', subTitle: '' } }) {
  static css = 'titles';
  override template() {
    const subTitle = this.getSubTitle();
    return html`<h1 class="title">${breakable(this.getTitle())}</h1>
      ${subTitle ? html`<div class="subtitle">${subTitle}</div>` : nothing}`;
  }
}

/** Names the visible page of the navigator that it stands in, leads back and offers the page's action. */
export class TitleBar extends define(Container, {
  type: 'tq_titlebar',
  settings: { docked: 'top' as const },
  eConfig: {
    btnBack: element(Button, { icon: 'angle-left', label: 'Back', kind: 'bare' }),
    titles: element(Titles),
    btnAction: element(Button, { icon: 'ellipsis-v', label: 'Actions', kind: 'bare' }),
  },
}) {
  static css = 'titlebar';
  static bindings = bindings<TitleBar>({
    hidden: (me) => {
      const { title, subTitle, hideTitleBar, hideBack, hideAction } = me.state;
      return me.isServed || hideTitleBar || !(title || subTitle || !hideBack || !hideAction);
    },
    btnBack: {
      when: (me) => !me.state.hideBack,
      handler: (me) => () => void me.#goBack(),
    },
    titles: { title: (me) => me.state.title, subTitle: (me) => me.state.subTitle },
    btnAction: {
      when: (me) => !me.state.hideAction,
      handler: (me) => () => me.navigator?.handleActionTap(),
    },
  });

  /** The button gives up the keyboard, so that the page below finds its place again. */
  async #goBack() {
    const button = this.getBtnBack()!.el;
    button.blur();
    await this.navigator?.goBack({ destroy: true });
    // The page has stayed.
    if (document.activeElement === document.body && button.checkVisibility()) button.focus();
  }

  get navigator(): Navigator | null {
    return this.up(Navigator);
  }

  /** The title bar of a navigator around this one acts for it too. */
  get isServed(): boolean {
    let inner = this.navigator;
    while (inner?.isOpenToParent && inner.parent instanceof Navigator) {
      inner = inner.parent;
      if (inner.hasTitleBar) return true;
    }
    return false;
  }

  get state() {
    return this.navigator?.barState ?? noPage;
  }
}

/** What the title bar above a page says; a page without one has the name of its tab. */
export function titleAbove(page: Component): string {
  for (let view = page.up(Navigator); view; view = view.up(Navigator)) {
    const bar = view.placedItems.find((each) => each instanceof TitleBar);
    if (bar && !bar.getHidden()) return bar.state.title;
  }
  let name = '';
  for (let each = page as Component | null; each; each = each.parent as Component | null)
    name = each.getTab()?.text ?? name;
  return name;
}
