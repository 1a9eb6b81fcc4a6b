import {
  bound,
  Container,
  create,
  define,
  Display,
  html,
  nothing,
  type Component,
  type Side,
} from '../component';
import { moveAlongTabs } from './arrows';
import { icon } from './icon';
import './tab-panel.css';

const looks: Record<Side, string> = {
  bottom: 'tabbar',
  left: 'tabbar side',
  right: 'tabbar side',
  top: 'options',
};

const textOf = (page: Component) => page.getTab()?.text ?? page.getTitle();

class TabBar extends define(Display, { type: 'tab_bar' }) {
  get panel() {
    return this.owner as TabPanel;
  }

  protected override ready() {
    super.ready();
    this.el.role = 'tablist';
    this.el.onkeydown = moveAlongTabs;
  }

  override template() {
    return html`${this.panel.tabs.map((page) => this.#tab(page))}`;
  }

  #tab(page: Component) {
    const { icon: name, badge, hasDot } = page.getTab() ?? {};
    const isOption = this.panel.getBar() === 'top';
    const isActive = page === this.panel.activeItem;
    return html`<button
      type="button"
      role="tab"
      class=${isOption ? 'option' : 'tab'}
      aria-selected=${isActive}
      tabindex=${isActive ? 0 : -1}
      @click=${() => this.panel.tap(page)}
    >
      ${name && !isOption ? icon(name) : nothing}
      ${hasDot ? html`<span class="dot" role="img" aria-label="News"></span>` : nothing}${textOf(page)}
      ${badge ? html`<span class="badge">${badge}</span>` : nothing}
    </button>`;
  }
}

/**
 * Shows one of its pages, with a tab for each; a page that isn't shown keeps its state. A tap on the tab of
 * the page that is shown fires "same_tab_tap" with the panel and the page.
 */
export class TabPanel extends define(Container, {
  type: 'tab_panel',
  settings: {
    layout: 'card' as const,
    /** Where the tabs stand; at the top they are options of a page, without icons. */
    bar: 'bottom' as Side,
    hideTabsIfOne: true,
  },
  events: {} as {
    /** The tab that is shown already. */
    same_tab_tap: [tab: Component];
  },
}) {
  protected override ready() {
    super.ready();
    const hidden = bound(() => this.getHideTabsIfOne() && this.tabs.length < 2);
    const bar = create(TabBar, { hidden }, this);
    this.follow(
      () => this.getBar(),
      (side) => {
        bar.setDocked(side);
        bar.setCls(looks[side]);
        bar.el.ariaOrientation = side === 'left' || side === 'right' ? 'vertical' : 'horizontal';
        this.insert(bar);
      },
    );
    this.follow(
      () => this.tabs.map((page) => [page.el, textOf(page)] as const),
      (pages) => {
        for (const [el, text] of pages) {
          el.role = 'tabpanel';
          el.ariaLabel = text;
        }
      },
    );
  }

  /** The pages that have a tab. */
  get tabs(): readonly Component[] {
    return this.innerItems.filter((page) => !page.getHidden());
  }

  /** What a finger on a page's tab does. */
  tap(page: Component) {
    if (page === this.activeItem) this.fire('same_tab_tap', page);
    else void this.activate(page);
  }
}
