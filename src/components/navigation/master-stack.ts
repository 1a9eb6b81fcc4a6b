import { user } from '../../data/session/current';
import {
  bindings,
  Component,
  type AddOptions,
  define,
  Display,
  spare,
  element,
  keepKeyboard,
} from '../../foundation/component';
import { picture } from '../../foundation/controls';
import { router } from '../../foundation/router';
import { screen } from '../../foundation/screen';
import { mayGoBack, tellGoneBack } from './go-back';
import './master-stack.css';
import { keepTrail } from './kept-trail';
import { leavePage } from './leave-page';
import { type Navigator, stateOf, steppedIn, type PageState, type StepOptions } from './navigator';
import { NavContainer } from './page-stack';
import { visiblePageOf } from './page-tree';
import { isChanged, mayLeave } from './unsaved';

/** Keeps the place of a page until one is chosen. */
class NothingChosen extends define(Display, { type: 'nothing_chosen' }) {
  static css = 'paper';
  override template() {
    return picture('mark', 'big');
  }
}

/** Whoever opens a page from a row, or by a button that goes with it, goes on in the page, though the list stays in view beside it. */
function takeKeyboardFrom(led: Element | null, page: HTMLElement) {
  const { activeElement, body } = document;
  const isGone = activeElement === body && led !== body;
  if ((!isGone && !activeElement?.matches('.row')) || page.contains(activeElement)) return;
  page.tabIndex = -1;
  page.focus({ preventScroll: true });
}

/**
 * A list, `master`, beside the pages that it leads to. Where there isn't room for both, the list is the first
 * page, and the others cover it until the person goes back; turning the device changes one into the other.
 *
 * A page that names this class in its `beside` stands here. Opened from the list, it takes the place of what
 * stands there; opened from a page beside the list, it stands on top of that one. Any other page covers both.
 */
export class MasterNavContainer extends define(NavContainer, {
  type: 'master_nav_container',
  settings: {
    /** The action button serves the master also while the visible page has something to offer. */
    masterControlsActions: false,
  },
  eConfig: {
    master: spare(Component),
    /** Stands beside the list while nothing is chosen in it. */
    unchosen: element<Component>(NothingChosen),
  },
}) {
  static css = 'master-nav';
  static bindings = bindings<MasterNavContainer>({
    showAction: (me) => !me.navActiveItem.hideAction,
    unchosen: { when: () => screen.isWide, docked: () => 'top', hidden: (me) => !me.isFree },
  });

  #isTappedInMaster = false;
  /** Pages that were opened while the list stood there; any other has brought the list along. */
  readonly #opened = new WeakSet<Component>();

  protected override ready() {
    super.ready();
    this.follow(
      () => [this.getMaster(), screen.isWide] as const,
      ([master, isWide]) => {
        // Whoever is on the way back to the list has left the others, which would stand beside it now.
        if (isWide && master && this.activeItem === master)
          for (const each of this.innerItems.slice(1)) each.end();
        this.el.classList.toggle('wide', isWide);
        master?.el.classList.toggle('master', isWide);
        // Below the title bar, which spans both.
        master?.setDocked(isWide ? 'top' : null);
      },
    );
    this.followChange(
      () => this.place,
      () => {
        // People come back to what led them to an order at another location.
        if (user.ledFrom || this.pages.some(isChanged)) return;
        for (const each of this.pages.toReversed())
          if (each !== this.getMaster() && !this.stays(each)) each.end();
      },
    );
    const note = ({ target }: MouseEvent) => {
      // Whoever answers a question goes on with what had led to it.
      if ((target as Element).closest('[role=alertdialog]')) return;
      // The title bar and what slides in belong to whoever has the action button.
      const side = this.el.contains(target as Node) ? this.getMaster()?.el.contains(target as Node) : null;
      this.#isTappedInMaster = side ?? this.getMasterControlsActions();
    };
    this.listen(document, 'click', note, { capture: true });
    const leaving = () => {
      const below = this.pages.slice(0, -1).map((each) => each.getRoute());
      if (screen.isWide && this.activeItem && this.isStaying) keepTrail(this.getRoute(), below);
    };
    addEventListener('pagehide', leaving);
    this.keep(() => removeEventListener('pagehide', leaving));
  }

  /**
   * The location whose rows the list shows. When the person chooses another, what they led to goes, unless it holds
   * changes.
   */
  get place(): string | null {
    return null;
  }

  /** The page is right also at another location. */
  protected stays(_page: Component): boolean {
    return false;
  }

  /** There is room beside the list, where no page stands: the moment to open its first row. */
  get isFree(): boolean {
    return screen.isWide && !this.activeItem;
  }

  /** What stands beside the list, which marks its row; null where pages cover the list. */
  get shown(): Component | null {
    return screen.isWide ? (this.pages[0] ?? null) : null;
  }

  override get seenPage() {
    return this.activeItem ?? this.getMaster();
  }

  override takes(page: Component): boolean {
    const kind = page.getBeside()?.kind;
    return typeof kind === 'string' ? this.isOfType(kind) : !!kind && this instanceof kind;
  }

  override async addItem(page: Component, options: AddOptions = {}): Promise<boolean> {
    const { activeItem: shown, pages } = this;
    const { exchanges = this.#isTappedInMaster } = router;
    this.#opened.add(page);
    const add = async () => {
      const led = document.activeElement;
      const isAdded = await super.addItem(page, isExchange ? {} : options);
      if (isAdded && screen.isWide) takeKeyboardFrom(led, page.el);
      return isAdded;
    };
    const isExchange = screen.isWide && !!shown && exchanges;
    if (!isExchange) return add();
    // Nobody is asked on the way back.
    const may = router.exchanges !== undefined || mayLeave(pages);
    if ((may !== true && !(await may)) || !mayGoBack(shown, page)) {
      page.end();
      return false;
    }
    const isAdded = await add();
    router.forget(visiblePageOf(pages[0]!));
    for (const each of pages) each.end();
    return isAdded;
  }

  /** The form of a section is left by itself, so that the rest stays as it has been changed. */
  get #isEditing() {
    return screen.isWide && !!this.activeItem?.isOfType('section_page');
  }

  override get hasWayBack() {
    return super.hasWayBack || this.#isEditing;
  }

  override get places() {
    const master = this.getMaster();
    return master && screen.isWide ? [master, ...super.places] : super.places;
  }

  override async showPage(page: Component) {
    return screen.isWide && page === this.getMaster() ? this.#leaveFree(page) : super.showPage(page);
  }

  #leaveFree(master: Component): boolean {
    const { activeItem: shown, pages } = this;
    if (!shown || !mayGoBack(shown, master)) return false;
    tellGoneBack(shown, master);
    const led = document.activeElement;
    for (const each of pages.toReversed()) each.end();
    keepKeyboard(master.el, led);
    return true;
  }

  /** The only page beside the list leaves its place free when it is done, or takes away the list that it has brought. */
  protected override async stepBack(options: StepOptions): Promise<boolean> {
    const [shown, master] = [this.activeItem, this.getMaster()];
    if (!screen.isWide || !shown || !master || this.activeIndex > 0) return super.stepBack(options);
    return this.#opened.has(shown) ? this.#leaveFree(master) : leavePage(this, options.animate);
  }

  /** The pages beside the list go back first, then those that lie in its place. */
  override fetchNavigationTarget(skipNested = false): Navigator {
    const target = super.fetchNavigationTarget(skipNested);
    if (skipNested || target.hasWayBack) return target;
    return steppedIn(this.getMaster()) ?? target;
  }

  override get navActiveItem(): PageState {
    const master = this.getMaster();
    const state = master && this.seenPage === master ? stateOf(master) : super.navActiveItem;
    return master && this.isMasterActing ? { ...state, hideAction: stateOf(master).hideAction } : state;
  }

  /** A page that has nothing to offer leaves the button to the list beside it. */
  protected get isMasterActing() {
    const page = this.activeItem;
    return !page || (screen.isWide && (this.getMasterControlsActions() || stateOf(page).hideAction));
  }

  override handleActionTap() {
    const master = this.getMaster();
    if (master && this.isMasterActing) master.fire('btn_action_tap');
    else super.handleActionTap();
  }
}
