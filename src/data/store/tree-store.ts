/*
 * Turns a tree of records into the flat list of rows that are to be seen. arranged() walks the
 * tree from the top records, filters and sorts each group of siblings by itself, and puts open
 * children right behind their parent. On the way it notes every visited record's depth, which
 * depthOf() reads afterwards.
 */
import type { DataRecord } from '../record/data-record';
import { sorted, type Sorter } from './filter';
import { Store, type StoreSettings } from './store';

export interface TreeNode extends DataRecord {
  readonly children: readonly DataRecord[];
}

type Test = (record: DataRecord) => boolean;

/** A tree as a list: its top records, each expanded one followed by its children. Filters keep what leads to a match. */
export class TreeStore<R extends TreeNode = TreeNode> extends Store<R> {
  #expanded = new Set<DataRecord>();
  #depths = new Map<DataRecord, number>();

  constructor({ data = [], ...settings }: StoreSettings<R> = {}) {
    super(settings);
    this.loadData(data);
  }

  isExpanded(record: R) {
    return this.#expanded.has(record);
  }

  setExpanded(record: R, isExpanded: boolean) {
    if (isExpanded) this.#expanded.add(record);
    else this.#expanded.delete(record);
    this.setAll(this.allRows);
  }

  /** How many records stand above a visible one. */
  depthOf(record: R) {
    return this.#depths.get(record) ?? 0;
  }

  protected override arranged(all: readonly R[], passes: Test | null, sorters: readonly Sorter[]) {
    // Private fields exist only after super() has returned, so an empty list leaves before it
    // touches them; the constructor loads its data later for the same reason.
    if (!all.length) return all;
    this.#depths = new Map();
    const leads = (record: DataRecord): boolean => passes!(record) || childrenOf(record).some(leads);
    const visible = (records: readonly DataRecord[], depth: number): DataRecord[] => {
      const kept = passes ? records.filter(leads) : records;
      return (sorters.length ? sorted(kept, sorters) : kept).flatMap((record) => {
        this.#depths.set(record, depth);
        // While a filter is on, expansion doesn't count: a closed parent opens for a matching
        // grandchild, and an expanded one without matches below stays shut.
        const isOpen = passes ? childrenOf(record).some(leads) : this.#expanded.has(record);
        return [record, ...(isOpen ? visible(childrenOf(record), depth + 1) : [])];
      });
    };
    return visible(all, 0) as R[];
  }
}

const childrenOf = (record: DataRecord) => (record as TreeNode).children;
