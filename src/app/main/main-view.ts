import { bindings, type Component, Container, define, element, named } from '../../foundation/component';
import { TabPanel } from '../../foundation/controls';
import { router } from '../../foundation/router';
import { screen } from '../../foundation/screen';
import { goBack, Navigator } from '../../components/navigation';
import { session, user } from '../../data/session/current';
import { HomeTab } from './home-tab';
import { MainToolbar } from './main-toolbar';
import { MoreTab } from './more-tab';
import { SearchTab } from './search-tab';
import './main-view.css';

const notifying = ['assigned_inv', 'assigned_pick'];
const countOf = (entry: unknown) => Number((entry as { count?: unknown } | undefined)?.count) || 0;

/** The application's one top view: the tabs, and the pages that cover them for a while. */
export class TqMain extends define(Container, {
  type: 'tq_main',
  settings: { layout: 'card' as const, route: '' },
  eConfig: {
    mainToolbar: element(MainToolbar),
    tabPanel: element(TabPanel),
    homeTabPanel: element(HomeTab),
    searchTabPanel: element(SearchTab),
    cartTabPanel: named('om_panel_cart_tab'),
    orderTabPanel: named('om_panel_order_tab'),
    moreTabPanel: element(MoreTab),
  },
  eLayout: [
    'mainToolbar',
    {
      name: 'tabPanel',
      children: ['homeTabPanel', 'searchTabPanel', 'cartTabPanel', 'orderTabPanel', 'moreTabPanel'],
    },
  ],
}) {
  static bindings = bindings<TqMain>({
    tabPanel: { bar: () => (screen.isPhone ? 'bottom' : 'left') },
    homeTabPanel: () => !session.inOfflineMode,
    searchTabPanel: () => !session.inOfflineMode,
    cartTabPanel: () => (session.env === 'BRELDA' ? user.isLoggedIn : !session.inOfflineMode),
    orderTabPanel: () => !session.inOfflineMode,
    moreTabPanel: {
      tab: (me) => ({ text: 'More', icon: 'bars' as const, hasDot: me.moreNotificationTotal > 0 }),
    },
  });

  get moreNotificationTotal(): number {
    return notifying.reduce((sum, name) => sum + countOf(user.notifications[name]), 0);
  }

  protected override ready() {
    super.ready();
    this.on('active_item_changed', (_me, card: Component | null) => this.#cardChanged(card));
    this.getTabPanel()!.on(
      'active_item_changed',
      (_panel, tab: Component | null, before: Component | null) => {
        if (before && this.activeItem === this.getTabPanel()) this.#writeRoute(tab);
      },
    );
    this.getTabPanel()!.on('same_tab_tap', (_panel, tab: Component) => void resetTab(tab, true));
    this.getMainToolbar()!
      .getTqLogo()!
      .on('tq_logo_tap', () => void this.reset());
    this.keep(user.on('user_changed', (_user, change) => change.idChanged && void this.reset()));
  }

  #cardChanged(card: Component | null) {
    if (card === this.getTabPanel()) this.#writeRoute(this.getActiveTab());
    else if (card?.getRoute()) router.silentRedirectTo(card.getRoute()!);
    this.getMainToolbar()!.setHidden(!!card?.getHideMainToolbar());
  }

  /** The address names the page that a tab shows. */
  #writeRoute(tab: Component | null) {
    const page = tab instanceof Container ? tab.activeItem : null;
    const route = page?.getRoute() ?? tab?.getRoute();
    if (route != null) router.silentRedirectTo(route);
  }

  getActiveTab(): Component | null {
    return this.getTabPanel()!.activeItem;
  }

  /** Opens a page on top of those in the active tab. */
  async addItemToTab(page: Component, animate = true): Promise<void> {
    const tab = this.getActiveTab();
    if (!(tab instanceof Container)) return page.end();
    if (this.activeItem !== this.getTabPanel()) void this.goBackToTabs();
    tab.insert(page);
    await tab.activate(page, animate ? 'left' : undefined);
  }

  /** Covers the tabs with a page until it is left. */
  async cover(page: Component, animation: 'left' | 'down' = 'left'): Promise<void> {
    this.insert(page);
    await this.activate(page, animation === 'down' ? 'up' : animation);
  }

  /** Leaves the page that covers the tabs. */
  async goBackToTabs(animation: 'right' | 'up' | false = 'right', destroy = true): Promise<void> {
    const tabs = this.getTabPanel()!;
    if (this.activeItem !== tabs) {
      await goBack({ container: this, to: tabs, animation, destroy, skipNested: true });
    }
  }

  /** Shows the first tab, and every tab on its first page. */
  async reset(): Promise<void> {
    await this.goBackToTabs();
    const { tabs } = this.getTabPanel()!;
    if (tabs[0]) await this.getTabPanel()!.activate(tabs[0]);
    await Promise.all(tabs.map((tab) => resetTab(tab, false)));
    router.silentRedirectTo('');
  }
}

async function resetTab(tab: Component, animate: boolean) {
  if (tab instanceof Navigator) await tab.resetToFirst({ destroy: true, animate });
}
