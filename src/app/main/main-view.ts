import {
  bindings,
  type Component,
  Container,
  create,
  define,
  element,
  leaveTop,
  leaveTrays,
} from '../../foundation/component';
import { isAsked, isMasked, pageShown, showAwaited, takeBackChoices } from '../../foundation/controls';
import { settle } from '../../foundation/reactive';
import { router, type RouterView } from '../../foundation/router';
import {
  goBack,
  Navigator,
  pagesIn,
  placeIn,
  routeOf,
  showInParent,
  titleAbove,
  visiblePageOf,
} from '../../components/navigation';
import { goToSignIn } from '../../components/links';
import type { Coming, Pages } from '../../components/pages';
import { changes } from '../../data/changes';
import { ERROR_GENERAL, ERROR_NO_CONNECTION } from '../../data/request/error-codes';
import { showFailure } from '../../data/request/show-failure';
import { giveUpWaiting } from '../../data/request/view-mask';
import { session, signIn, user } from '../../data/session/current';
import { notifications } from '../../data/session/operations';
import { unnoticed } from '../../data/session/silent';
import type { UserChange } from '../../data/session/user';
import { CartTab } from './cart-tab';
import { afterSignIn } from '../after-sign-in';
import { isReplaced } from '../new-build';
import { HomeTab } from './home-tab';
import { MainTabPanel } from './main-tab-panel';
import { MainToolbar } from './main-toolbar';
import './main-view.css';
import { MoreTab } from './more-tab';
import { OrderTab } from './order-tab';
import { SearchTab } from './search-tab';

/** Without a connection its code may be missing. */
const fetchUnsaved = () => import('../../components/navigation/unsaved').catch(() => null);

const notifying = ['assigned_inv', 'assigned_pick'];
const countOf = (entry: unknown) => Number((entry as { count?: unknown } | undefined)?.count) || 0;

/** The application's one top view: the tabs, and the pages that cover them for a while. */
export class TqMain
  extends define(Container, {
    type: 'tq_main',
    settings: { layout: 'card' as const },
    eConfig: {
      mainToolbar: element(MainToolbar),
      tabPanel: element(MainTabPanel),
      homeTabPanel: element(HomeTab),
      searchTabPanel: element(SearchTab),
      cartTabPanel: element(CartTab),
      orderTabPanel: element(OrderTab),
      moreTabPanel: element(MoreTab),
    },
    eLayout: [
      'mainToolbar',
      {
        name: 'tabPanel',
        children: ['homeTabPanel', 'searchTabPanel', 'cartTabPanel', 'orderTabPanel', 'moreTabPanel'],
      },
    ],
  })
  implements Pages, RouterView
{
  static tag = 'main';
  static bindings = bindings<TqMain>({
    homeTabPanel: () => !session.inOfflineMode,
    searchTabPanel: () => !session.inOfflineMode,
    cartTabPanel: () => (session.env === 'BRELDA' ? user.isLoggedIn : !session.inOfflineMode),
    orderTabPanel: () => !session.inOfflineMode,
    moreTabPanel: {
      tab: (me) => ({ text: 'More', icon: 'bars' as const, hasDot: me.moreNotificationTotal > 0 }),
    },
  });

  /** The way in which the covering page leaves again. */
  #wayBack: 'right' | 'down' = 'right';

  get moreNotificationTotal(): number {
    return notifying.reduce((sum, name) => sum + countOf(user.notifications[name]), 0);
  }

  protected override ready() {
    super.ready();
    const tabPanel = this.getTabPanel()!;
    this.on('active_item_changed', (_me, card) => this.#cardChanged(card));
    tabPanel.on('active_item_changed', (_panel, tab) => this.#tabChanged(tab));
    tabPanel.on('same_tab_tap', (_panel, tab) => void this.#leave([tab], () => resetTab(tab, true)));
    this.getMainToolbar()!
      .getTqLogo()!
      .on('tq_logo_tap', () => void this.#leave([...this.innerItems, ...tabPanel.tabs], () => this.goHome()));
    this.follow(
      // A page can come to show something else, under another address.
      () => [this.visiblePage, this.visibleRoute],
      () => router.followView(),
    );
    // After that: the entry in the history that was left keeps its name.
    this.follow(
      // A hidden page says nothing there either.
      () => (pageShown() ? '' : titleAbove(this.visiblePage)),
      (title) => (document.title = title ? `${title} - Torvek` : 'Torvek'),
    );
    this.listen(document, 'click', (event) => this.#leaveMask(event));
    this.keep(user.on('user_changed', (_user, change) => void this.#userChanged(change)));
    // Another tab may choose another account.
    this.followChange(
      () => signIn.actsFor,
      (now, before) => void (now && before && takeBackChoices()),
    );
    // Dots say where something waits.
    this.keep(
      changes.follow(
        () => notifications,
        () => user.isLoggedIn && user.loadNotifications(unnoticed),
      ),
    );
  }

  /** Whoever comes back after a reload of the page finds it as they left it. */
  async #userChanged({ idChanged, previousType, newType, newId }: UserChange) {
    afterSignIn.forget(router.belongTo(newId ? `${newType} ${newId}` : ''));
    if (!idChanged || !previousType) return;
    const leaving = this.goBackToTabs();
    // A page may refuse whoever works on it, but it doesn't stay for the next person.
    for (const page of this.isCovered ? this.innerItems.slice(1) : []) page.end();
    await Promise.all([leaving, this.reset()]);
  }

  #cardChanged(card: Component | null) {
    this.getMainToolbar()!.setHidden(!!card?.getHideMainToolbar());
  }

  #tabChanged(tab: Component | null) {
    if (tab instanceof Navigator && tab === this.getOrderTabPanel() && user.isUldaUser)
      (tab.activeItem ?? tab).onTrackView();
  }

  // --- what is seen

  getActiveTab(): Component | null {
    return this.getTabPanel()!.activeItem;
  }

  get isCovered(): boolean {
    return this.activeItem !== this.getTabPanel();
  }

  get visiblePage(): Component {
    return visiblePageOf(this);
  }

  get visibleRoute(): string | null {
    return routeOf(this.visiblePage);
  }

  // --- pages

  /**
   * Opens a page on top of those in the active tab, or beside its list. Its route is the one that is being opened.
   */
  async addItemToTab(coming: Coming, animate = true, exchanges = false): Promise<unknown> {
    const tab = this.getActiveTab();
    const page = coming instanceof Promise ? await coming : coming;
    if (!page) return;
    if (!(tab instanceof Container) || tab !== this.getActiveTab()) return page.end();
    // An address can be typed, or a link opened, while a tray is out.
    leaveTrays();
    // Nobody goes back to a page that hasn't come.
    const destroyPrevious = exchanges || this.visiblePage.isOfType('missed_page');
    if (!destroyPrevious) router.leavePlace();
    if (page.getRoute() === null) page.setRoute(router.hash);
    // What covers the tabs may have hidden the same page.
    const isTwin = this.isCovered && routeOf(visiblePageOf(tab)) === page.getRoute();
    const destroyActive = destroyPrevious || isTwin;
    const animation = animate && !this.isCovered ? 'left' : undefined;
    // At once: what the person opens while the page slides in stays.
    const [place, shown] = placeIn(tab, page);
    const adding = place.addItem(shown, { animation, destroyActive });
    const isLeft = await this.goBackToTabs();
    if (!isLeft) shown.end();
    await adding;
    return isLeft;
  }

  /** Covers the tabs with a page until it is left. */
  async cover(page: Component, animation: 'left' | 'down' = 'left'): Promise<void> {
    router.leavePlace();
    if (page.getRoute() === null) page.setRoute(router.hash);
    this.#wayBack = animation === 'left' ? 'right' : 'down';
    await this.addItem(page, { animation: animation === 'left' ? 'left' : 'up' });
  }

  async uncover(): Promise<boolean> {
    return !this.isCovered || this.#backTo(this.innerItems.at(-2)!);
  }

  /** Leaves whatever covers the tabs; false when a page refuses. */
  async goBackToTabs(): Promise<boolean> {
    return !this.isCovered || this.#backTo(this.getTabPanel()!);
  }

  #backTo(to: Component): Promise<boolean> {
    return goBack({ container: this, to, animation: this.#wayBack, destroy: true });
  }

  async openingFailed() {
    // To try again wouldn't help.
    if (await isReplaced()) return;
    showFailure({ code: session.isOnline ? ERROR_GENERAL : ERROR_NO_CONNECTION, errors: null });
  }

  async missedPage(route: string): Promise<Component> {
    return create((await import('./missed-page')).MissedPage, { route });
  }

  /** Once a guest has signed in, it may be theirs. */
  openingRefused(hash: string) {
    if (user.isLoggedIn) return;
    afterSignIn.goTo(hash);
    void goToSignIn();
  }

  async showTab(type: string): Promise<Component | null> {
    const tab = this.getTabPanel()!.tabs.find((each) => each.isOfType(type)) ?? null;
    return (await this.openTab(tab)) ? tab : null;
  }

  /** Leaves what covers the tabs and shows one, both at once: what the person opens meanwhile stays. */
  async openTab(tab: Component | null): Promise<boolean> {
    const leaving = this.goBackToTabs();
    if (this.isCovered) return false;
    await Promise.all([leaving, tab && this.getTabPanel()!.activate(tab)]);
    return true;
  }

  readonly showAwaited = showAwaited;

  /** What covers the view leaves the ways out, also to another row of a list: they give up what is awaited. */
  #leaveMask({ target, clientX, clientY }: MouseEvent) {
    if (!isMasked() || !(target as Element).closest('.mask.waiting')) return;
    const way = document
      .elementsFromPoint(clientX, clientY)
      .find((each) =>
        each.matches('.titlebar [aria-label="Back"], [role="tab"], .master :is(.row, .onward)'),
      );
    if (!way || !giveUpWaiting()) return;
    router.giveUp();
    if (way.ariaLabel !== 'Back') (way as HTMLElement).click();
  }

  holdsBack(isForward = false): boolean {
    // A page may wait for the answer, and doesn't come without it.
    if (isAsked()) return leaveTop();
    const isAwaited = isMasked();
    if (isAwaited && !giveUpWaiting()) return true;
    if (isForward) return leaveTop();
    return router.giveUp() || isAwaited || leaveTop();
  }

  findPage(hash: string, page?: Component): Component | null {
    const pages = [...pagesIn(this)];
    return pages.find((each) => each === page) ?? pages.find((each) => routeOf(each) === hash) ?? null;
  }

  async showPage(page: Component): Promise<void> {
    const path = [page];
    while (path[0]!.parent !== this) path.unshift(path[0]!.parent as Component);
    const card = path.shift()!;
    const opening = card === this.getTabPanel() ? this.openTab(path.shift()!) : this.#backTo(card);
    await Promise.all([opening, ...path.map(showInParent)]);
  }

  // --- the first page

  /** Leads views back to their first pages, unless somebody would lose changes and stays. */
  async #leave(views: readonly Component[], reset: () => Promise<void>) {
    if (await this.#mayReset(views)) await reset();
  }

  async #mayReset(views: readonly Component[]): Promise<boolean> {
    return (await fetchUnsaved())?.mayReset(views) ?? true;
  }

  async mayEndAll(tab?: string): Promise<boolean> {
    const ending = this.getTabPanel()!.tabs.filter((each) => !tab || each.isOfType(tab));
    return (await fetchUnsaved())?.mayEnd(ending) ?? true;
  }

  /** Most tabs end without a connection, and their pages with them. */
  async mayGoOffline(): Promise<boolean> {
    return (await fetchUnsaved())?.mayGoOffline(this.getTabPanel()!) ?? true;
  }

  /** Shows the first tab, and every tab on its first page. */
  async reset(): Promise<void> {
    // With the connection or the person, the tabs may have changed.
    settle();
    leaveTrays();
    const { tabs } = this.getTabPanel()!;
    const opening = this.openTab(tabs[0] ?? null);
    if (this.isCovered) return;
    await Promise.all([opening, ...tabs.map((tab) => resetTab(tab, false))]);
  }

  /** After a time without a connection. Whoever would lose changes goes on where they were. */
  async beginAnew(): Promise<void> {
    if (!(await fetchUnsaved())?.isAnyChanged(this)) await this.reset();
  }

  /** Staff also return to their own location. */
  async goHome(): Promise<void> {
    const { defaultRollup, currentRollup } = user;
    const isAway = user.isUldaUser && defaultRollup && defaultRollup.id !== currentRollup?.id;
    if (isAway && !(await signIn.location.changeUserLocation(defaultRollup)).success) return;
    await this.reset();
  }
}

async function resetTab(tab: Component, animate: boolean) {
  if (tab instanceof Navigator) await tab.resetToFirst({ destroy: true, animate });
}
