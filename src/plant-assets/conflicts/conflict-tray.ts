/*
 * Leads a person through the open conflicts of a site in a tray with a stack of pages. The first
 * page settles them all or starts asking one by one. After each answer the open conflicts are read
 * again from the site, and what is left decides whether the next question or the closing notice
 * follows. No queue is kept here, so conflicts that are settled drop out by themselves.
 */
import { NavContainer } from '../../components/navigation';
import { Tray } from '../../components/panels/tray';
import { notice } from '../../data/request/notice';
import { bindings, create, define, element } from '../../foundation/component';
import type { PlantSite } from '../plant-site';
import { QEL } from '../qel';
import type { Conflict } from '../records/conflict';
import { AllConflicts, type Side, SingleConflict } from './conflict-pages';
import './conflict-tray.css';

const leaving = {
  title: 'Exit Without Resolving',
  message:
    'Are you sure you wish to exit the conflict resolution process? You will be unable to sync with the server until all conflicts are resolved',
};
const finished = {
  title: 'All Conflicts Resolved',
  message: 'All outstanding conflicts have been successfully resolved',
};

/** Where a site and the server have changed the same, a person says whose value counts. */
export class ConflictTray extends define(Tray, {
  type: 'qel_panel_conflict_resolution',
  settings: {
    title: 'Conflict Resolution',
    layout: 'fit' as const,
    scrollable: false,
    destroyOnHide: true,
    site: null as PlantSite | null,
  },
  eConfig: {
    header: null,
    footer: null,
    btnCancel: null,
    btnSave: null,
    stack: element(NavContainer, { titlebar: { btnAction: { icon: 'times', label: 'Close' } } }),
    all: element(AllConflicts),
  },
  eLayout: [{ name: 'stack', children: ['all'] }],
}) {
  static bindings = bindings<ConflictTray>({
    all: {
      site: (me) => me.getSite(),
      settle: (me) => (side) => me.#settle(side, me.open),
      begin: (me) => () => me.#ask(),
    },
  });

  #isSettling = false;

  protected override ready() {
    super.ready();
    this.getAll()!.on('btn_action_tap', () => this.handleClose());
  }

  get open() {
    return this.getSite()!.openConflicts;
  }

  /** A second tap, also on the page that is being left, changes nothing. */
  async #settle(side: Side, conflicts: readonly Conflict[]) {
    if (this.#isSettling) return;
    this.#isSettling = true;
    const site = this.getSite()!;
    try {
      // Several conflicts are resolved side by side. If one fails, the tray stays open and the
      // block is lifted, so the person can try again.
      await Promise.all(conflicts.map((each) => QEL.resolveConflict(site, each, each[side])));
      // Awaited so that the block holds until the next page is in place; a plain return would lift
      // it while the old page can still be tapped.
      if (this.open.length) return await this.#ask();
    } finally {
      this.#isSettling = false;
    }
    this.hide();
    void notice.alert(finished);
  }

  /** Shows the first open conflict in place of the one before. */
  async #ask() {
    const stack = this.getStack()!;
    const [conflict] = this.open;
    // Must be read before the new page is added and becomes the active one.
    const before = stack.activeItem;
    const page = create(SingleConflict, {
      site: this.getSite(),
      conflict,
      settle: (side) => this.#settle(side, [conflict!]),
    });
    page.on('btn_action_tap', () => this.handleClose());
    await stack.addItem(page, { animation: 'left' });
    // The first page is kept, since going back leads there; a question that was answered is ended.
    if (before !== this.getAll()) before?.end();
  }

  override async handleClose() {
    if (!this.open.length || (await notice.confirm(leaving))) this.hide();
  }

  /** From a conflict back to the choice for all. */
  protected override stepBack() {
    const stack = this.getStack()!;
    if (stack.canGoBack) void stack.goBack({ destroy: true });
    else void this.handleClose();
  }
}
