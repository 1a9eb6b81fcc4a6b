/*
 * Shows the visible records of another store through a filter and sort of its own. Records come in
 * by events: whenever the other store's data change, its rows are taken over whole, while loading,
 * adding and removing are passed on to it. Its state getters answer for that store too.
 */
import type { DataRecord } from '../record/data-record';
import type { LoadOptions, LoadOutcome } from './loader';
import { Store, type StoreSettings } from './store';

export interface ChainedSettings<R extends DataRecord> extends Omit<StoreSettings<R>, 'source' | 'data'> {
  /** The store whose visible records are shown. */
  readonly of?: Store<R> | null;
}

/**
 * Another view of a store's records, filtered and sorted here. It uses the filter and sort records of that store unless
 * it has its own; what is added, removed or loaded is added, removed or loaded there.
 */
export class ChainedStore<R extends DataRecord = DataRecord> extends Store<R> {
  #of: Store<R> | null = null;
  #stops: (() => void)[] = [];

  constructor({ of = null, ...settings }: ChainedSettings<R> = {}) {
    // The model of the other store serves unless the settings bring one. setOf has to wait until
    // super() is done, as the private fields don't exist before.
    super({ model: of?.model, ...settings });
    this.setOf(of);
  }

  get of() {
    return this.#of;
  }

  setOf(store: Store<R> | null) {
    // The old listeners go first; otherwise the former store would keep putting its rows in here.
    this.#letGo();
    this.#of = store;
    if (store)
      this.#stops = [
        store.on('data_changed', () => this.setAll(store.rows)),
        store.on('load', (_store, ...args) => this.fire('load', ...args)),
        store.on('record_changed', (_store, ...args) => this.fire('record_changed', ...args)),
        store.on('filter_model_changed', () => this.#borrow()),
        store.on('sort_model_changed', () => this.#borrow()),
      ];
    this.change(() => {
      this.#borrow();
      this.setAll(store?.rows ?? []);
    });
  }

  override get isLoading() {
    return !!this.#of?.isLoading;
  }

  override get isLoadPending() {
    return !!this.#of?.isLoadPending;
  }

  override get hasLoaded() {
    // Without a store there is nothing to wait for, so this is true while the other states are
    // false.
    return this.#of?.hasLoaded ?? true;
  }

  override get isAwaited() {
    return !!this.#of?.isAwaited;
  }

  override get hasFailed() {
    return !!this.#of?.hasFailed;
  }

  override async load(options?: LoadOptions): Promise<LoadOutcome<R>> {
    const { success = true, reply } = (await this.#of?.load(options)) ?? {};
    // The records are those this view shows, which can be fewer than the other store loaded.
    return { success, records: this.rows, reply };
  }

  #borrow() {
    if (!this.settings.filterModel) this.setFilterModel(this.#of?.filterModel ?? null);
    if (!this.settings.sortModel) this.setSortModel(this.#of?.sortModel ?? null);
  }

  #letGo() {
    for (const stop of this.#stops) stop();
    this.#stops = [];
  }

  override add(given: object | readonly object[], at?: number): R[] {
    return this.#of?.add(given, at) ?? [];
  }

  override remove(given: R | readonly R[]) {
    this.#of?.remove(given);
  }

  override end() {
    this.#letGo();
    super.end();
  }
}
