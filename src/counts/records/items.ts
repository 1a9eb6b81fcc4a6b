import { DualStore } from '../../data/local/dual-store';
import type { DataRecord } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { Reads } from '../../foundation/reactive';
import { inventoryLists } from '../operations';
import type { Group } from './group';
import { Item, itemsOnDevice } from './item';
import { ItemFilter, itemSort, type SortFields } from './item-choices';

/** What every item of a group says like the group. */
const shared = ['QUARN_MODEL', 'PLAN_TYPE', 'TQ_LOC', 'GROUP_ID', 'COUNT_PLAN_ID', 'STOREROOM_NO'] as const;

/** What a count changes: neither the order of the items nor whether a filter shows them. */
const counted = new Set([
  'ACTUAL_COUNT',
  'ACTUAL_ITEM_WIDTH',
  'ACTUAL_ITEM_LENGTH',
  'UNPROCESSED_RECEIPT_QTY',
  'UNPROCESSED_USAGE_QTY',
  'IS_REST',
]);

/** What was entered in each line when it was sent. */
export type SentFigures = Readonly<Record<string, Item['figures']>>;

export interface CountedTwice {
  readonly item: Item;
  readonly theirs: number | null;
}

/** The highest line number among items that were added by hand. */
const lastManualLine = (items: readonly Item[]) =>
  Math.max(0, ...items.map(({ PAGE_NO, LINE_NO }) => (PAGE_NO === '0' && Number(LINE_NO)) || 0));

/** The server writes 0 for what nobody has entered; whoever has entered 0 has found nothing. */
const areSame = (ours: Item['figures'], theirs: Item['figures']) =>
  ours.every((figure, index) => (figure === null ? !theirs[index] : figure === theirs[index]));

const askedFor = ({ TQ_LOC, GROUP_ID, COUNT_PLAN_ID, STOREROOM_NO }: Group) => ({
  tqLoc: TQ_LOC,
  groupId: GROUP_ID,
  planId: COUNT_PLAN_ID,
  storeroomNo: STOREROOM_NO,
});

/** The items of one group: from this device once it has them, before from the server. */
export class Items extends DualStore<Item> {
  readonly #counts = new Reads();
  #updated = new Set<DataRecord>();
  #remaining = 0;

  constructor(private readonly group: Group) {
    super({
      model: Item,
      source: itemsOnDevice,
      params: { groupId: group.id },
      secondary: serverSource(inventoryLists.items),
      secondaryParams: askedFor(group),
      loadSecondaryIfData: false,
      // Whoever opens a group waits for them.
      showConnectionError: true,
      loadDefer: 0,
    });
  }

  /** Begins in the order of the count sheets, without a filter. */
  offerChoices(sortFields: SortFields) {
    this.setFilterModel(ItemFilter);
    this.setSortModel(itemSort(sortFields));
  }

  /** How many of the items that are shown are still to be counted. */
  get remaining() {
    this.#counts.read('remaining');
    return this.#remaining;
  }

  /** How many items of the group are counted, which doesn't know yet of those that were added here. */
  get updatedCount() {
    return this.allRows.filter((item) => !item.NEW_MANUAL_ITEM && this.#updated.has(item)).length;
  }

  /** The line number of the next item that is added by hand. */
  getNextManualLine() {
    return String(1 + lastManualLine(this.allRows));
  }

  /** Counts 0 of everything that is shown and not counted. */
  countRestAsZero() {
    for (const item of this.rows)
      if (item.ACTUAL_COUNT === null && !item.IS_TWICE)
        item.set({ ACTUAL_COUNT: 0, IS_REST: true }, { silent: true });
    this.setAll(this.allRows);
  }

  /** Whether the server has changed none of the lines since they were sent. */
  hasAll(sent: SentFigures) {
    const versions = new Set(this.allRows.map(({ version }) => version));
    return Object.keys(sent).every((version) => versions.has(version));
  }

  /** Names the group to the server. */
  get asked() {
    return askedFor(this.group);
  }

  /**
   * Lines that have changed at the server since go on from there, and what was entered here stays. Answers the items that
   * somebody else has counted too, with their count; what was sent from here is nobody else's.
   */
  takeOver(rows: readonly object[], sent: SentFigures = {}): readonly CountedTwice[] {
    const there = new Items(this.group);
    there.loadRawData(rows);
    const lines = new Map(there.allRows.map((item) => [item.line, item]));
    const twice: CountedTwice[] = [];
    for (const item of this.allRows) {
      const { version, LOCAL_USER_UPDATED, IS_REST, IS_TWICE } = item;
      const theirs = lines.get(item.line);
      if (!theirs || theirs.LAST_UPD_TEXT === item.LAST_UPD_TEXT) continue;
      const own = sent[version];
      const figures = item.figuresOver(theirs, own);
      const isBack = !!own && areSame(own, theirs.figures);
      const isCounted = item.isCountedIn(theirs, figures, own);
      if (item.NEW_MANUAL_ITEM && !isBack && !theirs.isLike(item)) continue;
      item.set(theirs.getData(true), { silent: true });
      // A 0 that was sent, and is empty by now, is to be counted still.
      const isEmptied = !!own?.some((figure, index) => figure !== null && figures[index] === null);
      if (!(LOCAL_USER_UPDATED || own) || (areSame(figures, theirs.figures) && !isEmptied)) continue;
      item.figures = figures;
      item.IS_REST = IS_REST && item.ACTUAL_COUNT === 0;
      item.IS_TWICE = !isBack && (isCounted || IS_TWICE);
      if (isCounted && !isBack) twice.push({ item, theirs: theirs.ACTUAL_COUNT });
    }
    this.#makeRoom(there.allRows);
    there.end();
    this.setAll(this.allRows);
    return twice;
  }

  /** Items that were added here get other numbers where somebody else has added one under theirs. */
  #makeRoom(theirs: readonly Item[]) {
    const added = new Map(
      theirs.filter(({ PAGE_NO }) => PAGE_NO === '0').map((item) => [item.LINE_NO, item]),
    );
    let last = lastManualLine([...this.allRows, ...theirs]);
    for (const item of this.allRows) {
      const other = item.NEW_MANUAL_ITEM && added.get(item.LINE_NO);
      if (other && !other.isLike(item)) item.set({ LINE_NO: String(++last) }, { silent: true });
    }
  }

  protected override setAll(items: readonly Item[]) {
    const stamp = {
      groupId: this.group.id,
      ...Object.fromEntries(shared.map((name) => [name, this.group[name]])),
    };
    for (const item of items) item.set(stamp, { dirty: false, silent: true });
    super.setAll(items);
  }

  protected override onDataChanged(shown: readonly Item[]) {
    super.onDataChanged(shown);
    this.#updated = new Set(this.allRows.filter((item) => item.IS_UPDATED));
    this.#setRemaining(shown.filter((item) => !this.#updated.has(item)).length);
  }

  #setRemaining(remaining: number) {
    this.#remaining = remaining;
    this.#counts.changed('remaining');
  }

  /** While somebody types, the other items needn't be looked at, of which there may be thousands. */
  override afterEdit(item: DataRecord, names: readonly string[]) {
    if (!names.length || !names.every((name) => counted.has(name))) {
      super.afterEdit(item, names);
      return;
    }
    this.fire('record_changed', item, names);
    const isUpdated = (item as Item).IS_UPDATED;
    if (isUpdated === this.#updated.has(item)) return;
    if (isUpdated) this.#updated.add(item);
    else this.#updated.delete(item);
    if (this.rows.includes(item as Item)) this.#setRemaining(this.#remaining + (isUpdated ? -1 : 1));
  }
}
