import { bindings, Container, define, Display, element, html, nothing } from '../../foundation/component';
import { TabPanel } from '../../foundation/controls';
import { screen } from '../../foundation/screen';
import type { Component } from '../../foundation/component';
import { SearchBox } from '../../components/fields';
import { ActionPanel } from '../../components/panels/action-panel';
import type { Action } from '../../components/actions';
import type { Group } from '../records/group';
import type { Item } from '../records/item';
import { ItemList } from './item-list';
import { ItemPage } from './item-page';
import { ScannerKeys } from './scanner-keys';

/** What a person may still do once the server has the count. */
class Uploaded extends define(Display, {
  type: 'count_uploaded',
  settings: { docked: 'top' as const, group: null as Group | null },
}) {
  override template() {
    const uploaded = this.getGroup()?.LOCAL_UPLOADED;
    if (!uploaded) return nothing;
    return html`<p class="notice">
      This count has been uploaded and takes no more
      entries.${uploaded.mail ? ' Its email is still to be sent.' : ' Upload it again to finish it.'}
    </p>`;
  }
}

/** An item and the list of all; where there isn't room for both, each has a tab. */
class ItemTabs extends define(TabPanel, {
  type: 'count_tabs',
  settings: { bar: 'top' as const, mayLeave: null as (() => boolean) | null },
}) {
  override tap(page: Component) {
    if (page === this.activeItem || this.getMayLeave()?.()) super.tap(page);
  }
}

/** Looks for items; the count is kept before the scanner takes over. */
class ItemSearch extends define(SearchBox, {
  type: 'count_search_box',
  settings: { beforeScan: null as (() => unknown) | null },
}) {
  protected override ready() {
    super.ready();
    // Some scanners end with Tab. What is typed next is the count of the item that was looked for.
    this.listen(this.getTxtSearch()!.el, 'keydown', (event) => {
      if (event.key !== 'Tab' || event.shiftKey || !this.getValue().trim()) return;
      event.preventDefault();
      this.search();
    });
  }

  override scan() {
    this.getBeforeScan()?.();
    return super.scan();
  }
}

/** A filter may hide the item that is counted: it is kept before, and no belt stays half measured. */
class GroupActions extends define(ActionPanel, {
  type: 'count_panel_group_actions',
  settings: { mayOpen: null as (() => boolean) | null },
}) {
  override show() {
    if (this.getMayOpen()?.()) super.show();
  }
}

/** Where the items of a group are counted. */
export class CountingView extends define(Container, {
  type: 'count_counting_view',
  settings: {
    layout: 'fit' as const,
    group: null as Group | null,
    item: null as Item | null,
    actions: [] as readonly Action<void>[],
    /** Keeps what was typed; false where the item may not be left so. */
    leaveItem: (() => true) as () => boolean,
  },
  eConfig: {
    searchBox: element(ItemSearch, { docked: 'top', placeholder: 'TQNO, UPC, Item #, Barcode' }),
    uploaded: element(Uploaded),
    tabs: element(ItemTabs),
    detail: element(ItemPage, { title: 'Detail' }),
    list: element(ItemList),
    actionPanel: element(GroupActions, { storeActions: { preventEmptyFilters: true } }),
  },
  eLayout: ['searchBox', 'uploaded', { name: 'tabs', children: ['detail', 'list'] }],
}) {
  static bindings = bindings<CountingView>({
    title: (me) => me.getGroup()?.PLAN_TITLE,
    subTitle: (me) => me.getGroup()?.NAME,
    searchBox: { beforeScan: (me) => me.getLeaveItem() },
    uploaded: { group: (me) => me.getGroup() },
    tabs: { mayLeave: (me) => me.getLeaveItem() },
    detail: { group: (me) => me.getGroup(), item: (me) => me.getItem() },
    list: {
      docked: () => (screen.isWide ? 'left' : null),
      store: (me) => me.getGroup()?.ITEMS,
      selected: (me) => me.getItem(),
    },
    actionPanel: {
      store: (me) => me.getGroup()?.ITEMS,
      actions: (me) => me.getActions(),
      mayOpen: (me) => me.getLeaveItem(),
    },
  });

  /** "Next" has led from the chosen item back to the list: the figure that follows isn't its own. */
  isDone = false;

  protected override ready() {
    super.ready();
    // Before anybody else hears the key.
    this.listen(document, 'keydown', (event) => this.#choose(event), { capture: true });
    new ScannerKeys(
      this,
      () => this.getItem(),
      (text) => {
        this.getDetail()!.getKeypad()?.setText(null);
        return this.getSearchBox()!.getHandler()!(text);
      },
    );
  }

  /** What is typed in the list is the count of the item to which the arrows have led, or else of the chosen one. */
  #choose({ key, target, ctrlKey, altKey, metaKey }: KeyboardEvent) {
    const isTyped = /^([^ ]|Backspace)$/.test(key) && !ctrlKey && !altKey && !metaKey;
    const { el } = this.getList()!;
    if (!el.contains(target as Element)) return;
    if (!isTyped) return void (this.isDone = false);
    const chosen = el.querySelector<HTMLElement>('.row[aria-current=true]');
    const row = (target as Element).closest<HTMLElement>('.row') ?? chosen;
    if (!this.isDone || row !== chosen) row?.click();
  }

  /** The list has a tab of its own. */
  get isFolded(): boolean {
    return !screen.isWide;
  }
}
