/*
 * Keeps a tree of codes in memory and asks the server for it when it is empty, forced or out of
 * date. `refreshCodes` decides this inside the shared refresh, so calls that overlap get one
 * answer, and `onLoad` sets the time that the next decision reads.
 */
import type { Operation } from '../request/operation';
import { serverSource } from '../request/server-source';
import { silentLoads, type LoadOutcome, type StoreSettings } from '../store';
import { TreeStore, type TreeNode } from '../store/tree-store';
import { Freshness } from './freshness';
import type { CodeStore, RefreshOptions } from './valid-codes-store';

export interface ValidCodesTreeSettings<R extends TreeNode = TreeNode> extends StoreSettings<R> {
  readonly storeId: string;
  readonly operation: Operation;
  readonly maxAge?: number;
}

/** A tree of codes; it lives as long as the page. Its top record is expanded after every load. */
export class ValidCodesTreeStore<R extends TreeNode = TreeNode> extends TreeStore<R> implements CodeStore {
  readonly storeId: string;
  readonly freshness: Freshness<LoadOutcome<R>>;

  constructor({ storeId, operation, maxAge, ...settings }: ValidCodesTreeSettings<R>) {
    super({ source: serverSource(operation), loadDefer: 0, ...silentLoads, ...settings });
    this.storeId = storeId;
    this.freshness = new Freshness(maxAge);
  }

  /**
   * Of the options only `force` counts here; `addRecords` changes nothing for a tree.
   */
  refreshCodes({ force = false }: RefreshOptions = {}) {
    return this.freshness.refresh(async () => {
      // An empty tree is loaded again even if its time is new, so an answer without records never
      // passes for a current list.
      const isCurrent = this.allRows.length > 0 && !force && !this.freshness.isOutOfDate;
      return isCurrent ? { success: true, records: this.rows } : this.load();
    });
  }

  /**
   * A failed load leaves the old time, so a list that was due stays due and the next call asks
   * again.
   */
  protected override onLoad({ success }: LoadOutcome<R>) {
    if (!success) return;
    this.freshness.lastUpdate = new Date();
    for (const record of this.allRows) this.setExpanded(record, true);
  }
}
