import type { WithBefore } from '../../foundation/events';
import {
  bindings,
  type Component,
  Container,
  define,
  element,
  type ElementConfig,
  nothing,
  spare,
} from '../../foundation/component';
import { stayMarked } from '../../foundation/controls';
import { changes } from '../../data/changes';
import type { DataRecord } from '../../data/record';
import { router } from '../../foundation/router';
import { areEqual } from '../../foundation/values';
import {
  TreeStore,
  type LoadRequest,
  type Params,
  type Store,
  type StoreClass,
  type TreeNode,
} from '../../data/store';
import type { Action, Heading } from '../actions';
import { ActionPanel } from '../panels/action-panel';
import { ColumnHeaders } from './column-headers';
import './list.css';
import { ListOptionsAndDisplays } from './list-options';
import { ListRows, type Entry, type RowComponent } from './list-rows';
import { ListRunning, ListState } from './list-state';
import { renewShown } from './outdated';
import { PullRefresh } from './pull-refresh';
import { RowSearch } from './row-search';
import { branch, openTo } from './tree';

const isRow = <R>(entry: Entry<R>): entry is { record: R; index: number } => 'record' in entry;

const givenClasses = new WeakMap<HTMLElement, string>();

/** An element that showed another record loses the classes of that one. */
function setClasses(el: HTMLElement, text: string) {
  const before = givenClasses.get(el) ?? '';
  if (text === before) return;
  const classes = (list: string) => list.split(' ').filter(Boolean);
  el.classList.remove(...classes(before));
  el.classList.add(...classes(text));
  givenClasses.set(el, text);
}

/** Nearer to the end than this, in pixels, the list asks for the next page. */
const nearEnd = 600;

interface OwnSettings<R> {
  /** A class makes a store of the list's own, which loads once the list is seen and its parameters are there. */
  readonly store: Store<any> | StoreClass<any> | null;
  /** Buttons behind each row. */
  readonly swipeActions: readonly Action<R>[] | null;
  /** Which record is marked, such as that of the page beside the list; without it the one that was tapped last. */
  readonly marked: ((record: R) => boolean) | null;
  /** Draws the rows, in place of `row`. */
  readonly rowComponent: ElementConfig<RowComponent<R>> | null;
}

const ListBase = define(Container, {
  type: 'tq_list',
  settings: {
    scrollable: true,
    store: null as unknown,
    swipeActions: null as unknown,
    /** What a person can do with the list; its page offers them in a panel, with filtering and sorting. */
    actions: [] as readonly (Action<any> | Heading)[],
    marked: null as unknown,
    rowComponent: null as unknown,
    /** What its store asks the server with, beside what it asks anyway. */
    params: null as Params | null,
    emptyText: 'No data available',
    /** Rows are only read: a tap does nothing. */
    disableTap: false,
    disableSelection: true,
    selected: null as DataRecord | null,
    keepSelectedInView: false,
    /** Opens the first row, as a tap does, as soon as somebody sees it: while nothing stands beside the list. */
    openFirst: false,
    /** Loads also while nobody sees the list. */
    backgroundLoad: false,
    /** Loads again whenever it comes back into view. */
    loadOnPainted: false,
    /** The list is as high as this many rows, however many it has; 0 leaves the height to the page. */
    fixedRecordLimit: 0,
    striped: false,
  },
  eConfig: {
    rowSearch: spare(RowSearch),
    options: spare(ListOptionsAndDisplays),
    columnHeader: spare(ColumnHeaders),
    pullRefresh: spare(PullRefresh),
    actionPanel: spare(ActionPanel),
    running: element(ListRunning),
    rows: element(ListRows),
    state: element(ListState),
  },
});

/**
 * Shows the records of a store, fifty thousand as well as five. A subclass names its `store` and `params`,
 * and says by `row` what a record shows and by `onListItemTap` where a tap leads. What else a list can have,
 * it switches on: `pullRefresh`, `rowSearch`, `columnHeader`, `options`, `swipeActions`, `actions`. Other elements stand
 * below these, or where an `eLayout` says (`['chart', '...']`); those that aren't docked scroll with the
 * rows. "list_item_tap" can be refused with its "before…" form.
 */
export class List<R extends DataRecord = any> extends ListBase {
  declare readonly $settings: InstanceType<typeof ListBase>['$settings'] & OwnSettings<R>;
  declare readonly $events: InstanceType<typeof ListBase>['$events'] &
    WithBefore<{
      list_item_tap: [record: R, index: number];
      list_store_load: [store: Store<R>, ...loaded: Store<R>['$events']['load']];
    }>;
  declare getStore: () => Store<R> | null;
  declare getSelected: () => R | null;
  declare getSwipeActions: () => readonly Action<R>[] | null;
  declare getMarked: () => ((record: R) => boolean) | null;
  declare getRowComponent: () => ElementConfig<RowComponent<R>> | null;

  static css = 'paper';
  static bindings = bindings<List>({
    rowSearch: { store: (me) => me.getStore() },
    options: { store: (me) => me.getStore() },
    columnHeader: { store: (me) => me.getStore() },
    pullRefresh: { store: (me) => me.getStore() },
    actionPanel: {
      when: (me) => me.getActions().length > 0 || !!me.getStore()?.filterModel || !!me.getStore()?.sortModel,
      actions: (me) => me.getActions(),
      store: (me) => me.getStore(),
    },
    running: { store: (me) => me.getStore() },
    state: { store: (me) => me.getStore(), emptyText: (me) => me.getEmptyText() },
  });

  #entries: Entry<R>[] = [];
  /** What the store was asked for when it had the entries that are shown. */
  #asked: unknown = null;
  #isLoadDue = false;
  #isAhead = false;
  /** What it has opened by itself. */
  #first: R | null = null;
  #ownStores = new WeakSet<Store<any>>();
  #unfollow: (() => void)[] = [];

  /** What a row shows. */
  protected row(_record: R, _index: number): unknown {
    return nothing;
  }

  /** The heading under which a record stands. */
  protected groupOf(_record: R): string | null {
    return null;
  }

  /** Style classes of a row, such as "onward" for one whose tap opens a page. */
  protected classOf(_record: R): string {
    return '';
  }

  /** Where a tap leads; the row stays marked until a promise settles. */
  protected onListItemTap(_record: R, _index: number): unknown {
    return undefined;
  }

  protected override ready() {
    super.ready();
    const rows = this.getRows()!;
    rows.attach(this.inner, {
      entries: () => this.#entries,
      draw: (record, index) => this.#draw(record, index),
      prepare: (el, record, index) => this.prepareRow(el, record, index),
      actions: () => this.getSwipeActions(),
      component: () => this.getRowComponent(),
    });
    this.listen(rows.el, 'click', (event) => this.#tap(event));
    this.listen(rows.el, 'keydown', (event) => this.#key(event));
    this.listen(this.inner, 'scroll', () => this.#loadMore(), { passive: true });
    this.onSeen((isNew) => this.#seen(isNew));
    this.#followParent();
    this.keep(
      changes.follow(
        () => this.getStore()?.source,
        () => this.#renew(),
      ),
    );
    this.#followAbove(rows);
    this.#refresh();
  }

  /** A list that loads unseen waits no longer than whoever sees what holds it, such as a map in its place. */
  #followParent() {
    let stop = () => {};
    this.keep(() => stop());
    this.follow(
      () => (this.getBackgroundLoad() ? (this.parent as Component | null) : null),
      (parent) => {
        stop();
        stop = parent?.onSeen(() => this.#loadDue()) ?? (() => {});
      },
    );
  }

  #loadDue(isWanted = false) {
    if (this.#isLoadDue || isWanted) void this.#loadAgain();
    this.#isLoadDue = false;
  }

  /** What stands above the rows moves them when it comes, goes or changes its height. */
  #followAbove(rows: ListRows) {
    // In the next frame, since the rows decide what is resized further up.
    const resized = new ResizeObserver(() => requestAnimationFrame(() => rows.update()));
    this.keep(() => resized.disconnect());
    this.follow(
      () => this.innerItems,
      (items) => {
        resized.disconnect();
        for (const item of items) if (item !== rows) resized.observe(item.el);
      },
    );
  }

  #draw(record: R, index: number) {
    const content = this.row(record, index);
    const store = this.getStore();
    return store instanceof TreeStore ? branch(store, record as unknown as TreeNode, content) : content;
  }

  /** Says what a template can't, such as a role: the row's element is new or shows another record. */
  protected prepareRow(el: HTMLElement, record: R, index: number) {
    setClasses(el, this.classOf(record));
    const isRead = this.getDisableTap();
    el.tabIndex = isRead ? -1 : 0;
    // An option or a checkbox says itself that it can be tapped.
    if (this.getRows()!.getRowRole() === 'listitem') el.role = isRead ? null : 'link';
    el.classList.toggle('even', this.getStriped() && index % 2 === 1);
    const isOption = ['option', 'treeitem'].includes(this.getRows()!.getRowRole());
    el[isOption ? 'ariaSelected' : 'ariaCurrent'] = this.#mark(record);
  }

  #mark(record: R): string | null {
    const marked = this.getMarked();
    if (marked) return String(marked(record));
    return this.getDisableSelection() ? null : String(record === this.getSelected());
  }

  /** What the rows show beside their records has changed. */
  redraw() {
    this.getRows()?.refresh(true);
  }

  updateMarked() {
    this.redraw();
  }

  updateSwipeActions() {
    this.getRows()?.refresh(false);
  }

  updateDisableTap(disableTap: boolean) {
    this.el.classList.toggle('read', disableTap);
    this.redraw();
  }

  updateFixedRecordLimit() {
    this.#fit();
  }

  // --- the store

  applyStore(store: OwnSettings<R>['store']): Store<R> | null {
    if (typeof store !== 'function') return store;
    const made = this.keep(new store({ autoLoad: true }));
    this.#ownStores.add(made);
    return made;
  }

  updateStore(store: Store<R> | null, old?: Store<R> | null) {
    for (const stop of this.#unfollow) stop();
    if (old && this.#ownStores.has(old)) old.end();
    this.#unfollow = store
      ? [
          store.on('beforeload', (_store, request) => this.#mayLoad(request)),
          store.on('data_changed', () => this.#refresh()),
          store.on('record_changed', () => this.redraw()),
          store.on('load', (...args) => void this.fire('list_store_load', ...args)),
        ]
      : [];
    if (this.getParams()) store?.setParams(this.getParams());
    this.#refresh();
  }

  /** Parameters that the list no longer names leave the store, whose others stay. */
  updateParams(params: Params | null, old?: Params | null) {
    if (!this.isConfigured) return;
    const gone = Object.keys(old ?? {}).map((name) => [name, null]);
    this.getStore()?.setParams({ ...Object.fromEntries(gone), ...params });
  }

  /** A list that nobody sees waits; it then loads once, however often it was asked. */
  #mayLoad({ unseen, page = 1 }: LoadRequest) {
    const mayLoad = !!unseen || this.getBackgroundLoad() || this.isStaying;
    // Further pages come when they are scrolled to, and are no reason to begin again.
    if (mayLoad || page === 1) this.#isLoadDue = !mayLoad;
    return mayLoad;
  }

  /** For whoever adds a record: what they have looked for in vain, or filtered, would hide it. */
  protected showAll() {
    this.getRowSearch()?.setValue('');
    const filter = this.getStore()?.filterModel;
    if (filter?.isDirty) filter.reject();
  }

  /** For whoever has changed a record and its row: what is told of that next loads nothing here. */
  protected showsChange() {
    // What is on its way doesn't know of the change yet, and may come before that is told.
    this.#isAhead = !this.getStore()?.isLoading;
  }

  /** Its records are no longer as they were. */
  #renew() {
    const store = this.getStore()!;
    const isAhead = this.#isAhead;
    this.#isAhead = false;
    if (isAhead || (!store.hasLoaded && !store.isLoading)) return;
    // Some are hidden while they are empty, or while a map in their place shows the same records.
    const isSeen = this.isStaying || (this.getBackgroundLoad() && (this.parent as Component | null)?.isShown);
    this.#isLoadDue = !isSeen;
    if (!this.#isLoadDue) void this.#loadAgain();
  }

  #loadAgain() {
    const store = this.getStore();
    return store && renewShown(store);
  }

  #seen(isNew: boolean) {
    const store = this.getStore();
    const isBusy = store?.isLoading || store?.isLoadPending;
    this.#loadDue(isNew && this.getLoadOnPainted() && !isBusy);
    this.#fit();
    if (isNew && this.getKeepSelectedInView()) this.scrollToSelected();
    if (isNew) this.#openFirst();
    this.#loadMore();
  }

  /** The rows haven't come: their sums would be zeros that nobody has counted. */
  get isMissing() {
    const store = this.getStore();
    return !!store && !store.count && (store.hasFailed || !store.hasLoaded);
  }

  #loadMore() {
    const store = this.getStore();
    // What has failed is left to the person, who would be told again with each touch of the list.
    if (!store?.hasMore || store.isLoading || store.isLoadPending || store.hasFailed) return;
    // Last, since the browser lays the page out for it.
    const { scrollTop, scrollHeight, clientHeight } = this.inner;
    const isNearEnd = clientHeight > 0 && scrollTop + clientHeight > scrollHeight - nearEnd;
    if (isNearEnd) void store.loadNextPage({ byItself: true });
  }

  #refresh() {
    if (!this.isConfigured) return;
    const before = this.#entries;
    this.#entries = this.#entriesOf(this.getStore()?.rows ?? []);
    const isSameStart = before.length > 0 && before.length <= this.#entries.length && this.#isSame(before);
    if (this.#isAskedAnew()) this.inner.scrollTop = 0;
    this.getRows()?.refresh(isSameStart);
    this.#fit();
    this.#keepSelection();
    this.#openFirst();
    this.#loadMore();
  }

  /** Other records, or another order, begin at the top; the same ones loaded again stay where they were. */
  #isAskedAnew(): boolean {
    const { params, filters, sorters } = this.getStore() ?? {};
    const before = this.#asked;
    this.#asked = [params, filters, sorters];
    return !areEqual(this.#asked, before);
  }

  #fit() {
    const limit = this.getFixedRecordLimit();
    const rows = this.getRows();
    if (!this.isConfigured || !rows) return;
    const { style } = this.inner;
    style.flex = limit ? 'none' : '';
    style.blockSize = limit ? `${rows.heightOf(limit)}px` : '';
  }

  #isSame(before: readonly Entry<R>[]) {
    return before.every((entry, index) => {
      const now = this.#entries[index]!;
      if (isRow(entry)) return isRow(now) && now.record === entry.record;
      return 'group' in now && now.group === (entry as { group: string }).group;
    });
  }

  /** A group stands where its first record stands, however the store is sorted. */
  #entriesOf(records: readonly R[]): Entry<R>[] {
    const groups = new Map<string | null, Entry<R>[]>();
    let last: string | null | undefined;
    let entries: Entry<R>[] = [];
    records.forEach((record, index) => {
      const group = this.groupOf(record);
      if (group !== last) {
        entries = groups.get(group) ?? (group === null ? [] : [{ group }]);
        groups.set((last = group), entries);
      }
      entries.push({ record, index });
    });
    return groups.size > 1 ? [...groups.values()].flat() : entries;
  }

  // --- selection

  /** After a load the same record is chosen again, though it is another object. */
  #keepSelection() {
    const selected = this.getSelected();
    const rows = this.getStore()?.rows;
    if (!selected || !rows || rows.includes(selected)) return;
    this.setSelected(rows.find((record) => selected.isSameAs(record)) ?? null);
  }

  updateSelected() {
    this.redraw();
    if (this.getKeepSelectedInView()) this.scrollToSelected();
  }

  scrollToSelected() {
    const [store, selected] = [this.getStore(), this.getSelected()];
    if (selected && store instanceof TreeStore) openTo(store, selected);
    const at = this.#entries.findIndex((entry) => isRow(entry) && entry.record === selected);
    if (at >= 0) this.getRows()!.reveal(at);
  }

  /** Chooses a record as a tap does. */
  select(record: R | null) {
    this.setSelected(record);
    if (record) this.#open(record, this.getStore()!.indexOf(record));
  }

  updateOpenFirst() {
    this.#first = null;
    this.#openFirst();
  }

  protected opensByItself(_first: R): boolean {
    return true;
  }

  /** Once, also when its page doesn't come; after the next load it is another record. */
  #openFirst() {
    if (!this.getOpenFirst() || !this.isConfigured || !this.isStaying) return;
    const first = this.#entries.find(isRow)?.record;
    if (!first || first === this.#first || !this.opensByItself(first)) return;
    // What the person has asked for goes first, and may lead away from here.
    const opened = router.opened;
    if (opened) return void opened.then(() => this.#openFirst());
    // What slides in over a page goes with it.
    const panel = document.querySelector('dialog:modal');
    if (panel) return panel.addEventListener('close', () => this.#openFirst(), { once: true });
    this.#first = first;
    router.openInPlace(() => this.select(first));
  }

  // --- taps and keys

  #tap(event: MouseEvent) {
    const found = this.getRows()!.foundAt(event.target);
    if (!found || !isRow(found.entry)) return;
    const target = event.target as Element;
    // What stands behind the row isn't the row; a button or link in it acts itself.
    if (!found.el.contains(target)) return;
    if (target !== found.el && target.closest('a, button, input, label, .box')) return;
    if (this.getRows()!.cover(found.el) || this.getDisableTap()) return;
    const { record, index } = found.entry;
    if (!this.getDisableSelection()) this.setSelected(record);
    this.#open(record, index);
  }

  #open(record: R, index: number) {
    let opened: unknown;
    this.act('list_item_tap', [record, index], () => {
      opened = this.onListItemTap(record, index);
    });
    if (opened instanceof Promise) void stayMarked(opened);
  }

  #key(event: KeyboardEvent) {
    const found = this.getRows()!.foundAt(event.target);
    if (found?.el !== event.target) return;
    const { at } = found;
    const rows = this.getRows()!;
    if (event.key === 'Enter' || event.key === ' ') found.el.click();
    else if (event.key === 'ArrowDown') this.#focus(at + 1, 1);
    else if (event.key === 'ArrowUp') this.#focus(at - 1, -1);
    else if (event.key === 'PageDown') this.#focus(rows.beyond(at, 1), 1);
    else if (event.key === 'PageUp') this.#focus(rows.beyond(at, -1), 1);
    else if (event.key === 'Home') this.#focus(0, 1);
    else if (event.key === 'End') this.#focus(this.#entries.length - 1, -1);
    else return;
    event.preventDefault();
  }

  /** Gives the keyboard to a record; where the name of a group stands, to the next one in this direction. */
  #focus(at: number, by: 1 | -1): void {
    const rows = this.getRows()!;
    const entry = this.#entries[at];
    if (entry && !isRow(entry)) return this.#focus(at + by, by);
    if (!entry) return;
    rows.reveal(at);
    rows.elementAt(at)?.focus({ preventScroll: true });
  }

  override end() {
    for (const stop of this.#unfollow) stop();
    this.#unfollow = [];
    super.end();
  }
}
