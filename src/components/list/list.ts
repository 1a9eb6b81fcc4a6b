import {
  bindings,
  Container,
  define,
  Display,
  element,
  html,
  nothing,
  spare,
} from '../../foundation/component';
import { stayMarked } from '../../foundation/controls';
import type { DataRecord } from '../../data/record';
import { areEqual } from '../../foundation/values';
import type { Store } from '../../data/store';
import { ColumnHeaders } from './column-headers';
import './list.css';
import { ListOptionsAndDisplays } from './list-options';
import { ListRows, type Entry } from './list-rows';
import { PullRefresh } from './pull-refresh';
import type { SwipeAction } from './swipes';

/** What is said below the rows, or in their place. */
class ListState extends define(Display, {
  type: 'list_state',
  settings: { store: null as Store<any> | null, emptyText: '' },
}) {
  override template() {
    const store = this.getStore();
    if (!store || store.count) return nothing;
    if (store.isLoading) return html`<div class="first-load"><span class="turning"></span>Loading...</div>`;
    if (store.source && !store.hasLoaded) return nothing;
    return html`<p class="empty" role="status">${this.getEmptyText()}</p>`;
  }
}

/** Rows are there and are being loaded again. */
class ListRunning extends define(Display, {
  type: 'list_running',
  settings: { docked: 'top' as const, store: null as Store<any> | null },
}) {
  override template() {
    const store = this.getStore();
    return store?.count && store.isLoading ? html`<div class="running"></div>` : nothing;
  }
}

const isRow = <R>(entry: Entry<R>): entry is { record: R; index: number } => 'record' in entry;

const valuesOf = (record: DataRecord) => ({ ...record.getData(), id: null });

/** Nearer to the end than this, the next page is asked for. */
const nearEnd = 600;

/**
 * Shows the records of a store, fifty thousand as well as five. A subclass says what a row shows and where a
 * tap leads; "list_item_tap" can be refused with its "before…" form.
 */
export class List<R extends DataRecord = any> extends define(Container, {
  type: 'tq_list',
  settings: {
    scrollable: true,
    store: null as Store<any> | null,
    emptyText: 'No data available',
    /** Rows are only read: a tap does nothing. */
    disableTap: false,
    disableSelection: true,
    selected: null as DataRecord | null,
    keepSelectedInView: false,
    /** Loads also while nobody sees the list. */
    backgroundLoad: false,
    striped: false,
    /** Buttons behind each row. */
    swipeActions: null as readonly SwipeAction[] | null,
  },
  eConfig: {
    options: spare(ListOptionsAndDisplays),
    columnHeader: spare(ColumnHeaders),
    pullRefresh: spare(PullRefresh),
    running: element(ListRunning),
    rows: element(ListRows),
    state: element(ListState),
  },
  eLayout: ['options', 'columnHeader', 'pullRefresh', 'running', 'rows', 'state'],
}) {
  static css = 'paper';
  static bindings = bindings<List>({
    options: { store: (me) => me.getStore() },
    columnHeader: { store: (me) => me.getStore() },
    pullRefresh: { store: (me) => me.getStore() },
    running: { store: (me) => me.getStore() },
    state: { store: (me) => me.getStore(), emptyText: (me) => me.getEmptyText() },
  });

  #entries: Entry<R>[] = [];
  #isLoadDue = false;
  #unfollow: (() => void)[] = [];

  /** What a row shows. */
  protected row(_record: R, _index: number): unknown {
    return nothing;
  }

  /** The heading under which a record stands; records of a group follow each other. */
  protected groupOf(_record: R): string | null {
    return null;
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
      draw: (entry) => isRow(entry) && this.row(entry.record, entry.index),
      prepare: (el, entry) => isRow(entry) && this.prepareRow(el, entry.record, entry.index),
      actions: () => this.getSwipeActions(),
    });
    this.getPullRefresh()?.attach(this.inner);
    rows.el.classList.toggle('striped', this.getStriped());
    this.listen(rows.el, 'click', (event) => this.#tap(event));
    this.listen(rows.el, 'keydown', (event) => this.#key(event));
    this.listen(this.inner, 'scroll', () => this.#loadMore(), { passive: true });
    this.onSeen(() => this.#seen());
    this.#refresh();
  }

  updateSwipeActions() {
    this.getRows()?.refresh(false);
  }

  protected prepareRow(el: HTMLElement, record: R, _index: number) {
    el.tabIndex = this.getDisableTap() ? -1 : 0;
    if (!this.getDisableSelection()) el.ariaSelected = String(record === this.getSelected());
  }

  // --- the store

  updateStore(store: Store<R> | null, old?: Store<R> | null) {
    for (const stop of this.#unfollow) stop();
    this.#unfollow = store
      ? [
          store.on('beforeload', () => this.#mayLoad()),
          store.on('data_changed', () => this.#refresh()),
          store.on('record_changed', () => this.getRows()?.refresh(true)),
          store.on('load', (...args) => void this.fire('list_store_load', this, ...args)),
        ]
      : [];
    this.fire('store_changed', this, store, old);
    this.#refresh();
  }

  /** A list that nobody sees waits; it then loads once, however often it was asked. */
  #mayLoad() {
    this.#isLoadDue = !this.getBackgroundLoad() && !this.isShown;
    return !this.#isLoadDue;
  }

  #seen() {
    if (this.#isLoadDue) void this.getStore()?.load();
    this.#isLoadDue = false;
    this.#loadMore();
  }

  #loadMore() {
    const store = this.getStore();
    const { scrollTop, scrollHeight, clientHeight } = this.inner;
    const isNearEnd = clientHeight > 0 && scrollTop + clientHeight > scrollHeight - nearEnd;
    if (store?.hasMore && !store.isLoading && !store.isLoadPending && isNearEnd) void store.loadNextPage();
  }

  #refresh() {
    if (!this.isConfigured && !this.getRows()) return;
    const before = this.#entries;
    this.#entries = this.#entriesOf((this.getStore()?.rows ?? []) as readonly R[]);
    const isSameStart = before.length > 0 && before.length <= this.#entries.length && this.#isSame(before);
    this.getRows()?.refresh(isSameStart);
    this.#keepSelection();
    this.#loadMore();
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
    records.forEach((record, index) => {
      const group = this.groupOf(record);
      let entries = groups.get(group);
      if (!entries) groups.set(group, (entries = group === null ? [] : [{ group }]));
      entries.push({ record, index });
    });
    return [...groups.values()].flat();
  }

  // --- selection

  /** After a load the same record is chosen again, though it is another object. */
  #keepSelection() {
    const selected = this.getSelected();
    const rows = this.getStore()?.rows;
    if (!selected || !rows || rows.includes(selected)) return;
    this.setSelected(rows.find((record) => areEqual(valuesOf(record), valuesOf(selected))) ?? null);
  }

  updateSelected(selected: R | null, old: R | null) {
    this.getRows()?.refresh(true);
    this.fire('selected_changed', this, selected, old);
    if (this.getKeepSelectedInView()) this.scrollToSelected();
  }

  scrollToSelected() {
    const selected = this.getSelected();
    const at = this.#entries.findIndex((entry) => isRow(entry) && entry.record === selected);
    if (at >= 0) this.getRows()!.reveal(at, this.inner);
  }

  /** Chooses a record as a tap does. */
  select(record: R | null) {
    this.setSelected(record);
    if (record) this.#open(record, this.getStore()!.indexOf(record));
  }

  // --- taps and keys

  #tap(event: MouseEvent) {
    const found = this.getRows()!.foundAt(event.target);
    if (!found || !isRow(found.entry)) return;
    // A button or link of the row acts itself.
    if (event.target !== found.el && (event.target as Element).closest('a, button, input, label')) return;
    if (this.getRows()!.cover(found.el) || this.getDisableTap()) return;
    const { record, index } = found.entry;
    if (!this.getDisableSelection()) this.setSelected(record);
    this.#open(record, index);
  }

  #open(record: R, index: number) {
    let opened: unknown;
    this.act('list_item_tap', [this, record, index], () => {
      opened = this.onListItemTap(record, index);
    });
    if (opened instanceof Promise) void stayMarked(opened);
  }

  #key(event: KeyboardEvent) {
    const found = this.getRows()!.foundAt(event.target);
    if (found?.el !== event.target) return;
    if (event.key === 'Enter' || event.key === ' ') found.el.click();
    else if (event.key === 'ArrowDown') this.#focus(found.at, 1);
    else if (event.key === 'ArrowUp') this.#focus(found.at, -1);
    else return;
    event.preventDefault();
  }

  /** Gives the keyboard to the next record, or the one before. */
  #focus(at: number, by: number): void {
    const rows = this.getRows()!;
    const next = this.#entries[at + by];
    if (next && !isRow(next)) return this.#focus(at + by, by);
    if (!next) return;
    rows.reveal(at + by, this.inner);
    rows.elementAt(at + by)?.focus({ preventScroll: true });
  }

  override end() {
    for (const stop of this.#unfollow) stop();
    this.#unfollow = [];
    super.end();
  }
}
