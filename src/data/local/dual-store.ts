import { DataRecord, type RecordClass } from '../record';
import { areEqual, pruneEmpty } from '../../foundation/values';
import { sessionLink } from '../request/session-link';
import { Store, type LoadOptions, type Params, type StoreSettings } from '../store';
import { DualSource, type DualLoadOptions, type DualSettings } from './dual-source';
import { LocalTableSource } from './local-table-source';
import { eachOnce, isEdited, mergeOutside } from './merge-outside';

export interface DualStoreSettings<R extends DataRecord = DataRecord> extends StoreSettings<R>, DualSettings {
  /** Parameters for the second source only. */
  readonly secondaryParams?: Params;
}

/**
 * A list with two sources: its own, mostly a table of the local database, and a second one, mostly the server, whose
 * records are merged in. Whatever the second one brought is saved to the first with the store's next `sync`.
 */
export class DualStore<R extends DataRecord = DataRecord> extends Store<R> {
  declare readonly $events: Store<R>['$events'] & {
    secondary_params_changed: [params: Params, before: Params];
  };
  declare readonly source: DualSource;
  #secondaryParams: Params = {};

  constructor(settings: DualStoreSettings<R>) {
    const source = new DualSource(settings.source ?? null, settings.model!, settings);
    super({ showConnectionError: false, ...settings, source });
    this.#secondaryParams = settings.secondaryParams ?? {};
    source.host = this;
  }

  get secondaryParams() {
    return this.#secondaryParams;
  }

  /** Lays parameters over those that are there; null takes one away, or all. */
  setSecondaryParams(given: string | Params | null, value?: unknown) {
    const added = typeof given === 'string' ? { [given]: value } : given;
    const before = this.#secondaryParams;
    const params = added ? pruneEmpty({ ...before, ...added }, { strings: true }) : {};
    if (areEqual(params, before)) return;
    this.#secondaryParams = params;
    if (this.fire('secondary_params_changed', params, before)) this.onSecondaryParamsChanged(params, before);
  }

  fetchSecondaryParam(name: string): any {
    return this.#secondaryParams[name] ?? null;
  }

  protected onSecondaryParamsChanged(_params: Params, _before: Params): void {}

  override load(options: DualLoadOptions = {}) {
    this.source.options = options;
    return super.load(options);
  }

  /** What only the second source had stays until that answers. */
  override reload() {
    return this.load({ page: 1, pages: 1 });
  }

  /** The second source, which may have others than the first, didn't answer, and nothing of it is here. */
  get #lacksSecond() {
    const { loadSecondaryIfData = true } = this.settings as DualSettings;
    const isMissing = this.hasFailed && !this.allRows.some(({ phantom }) => phantom);
    // Whoever works without a connection expects no more.
    return isMissing && loadSecondaryIfData && sessionLink().isOnline;
  }

  override get hasMore() {
    return super.hasMore || this.#lacksSecond;
  }

  override loadNextPage(options: LoadOptions = {}) {
    return this.#lacksSecond ? this.reload() : super.loadNextPage(options);
  }

  showFirst(rows: readonly object[], options: LoadOptions, second?: readonly object[]) {
    if (!this.isAnswerWanted(options)) return;
    const first = new Set(rows.map((row) => (row as R).id));
    const others = second ?? this.allRows.filter(({ id, phantom }) => phantom && !first.has(id));
    this.loadRawData(options.pages ? [...rows, ...others] : rows, options.addRecords);
    this.noteAnswer();
  }

  /** Appended records of a known key bring the record that is there up to date. */
  override loadData(data: readonly object[], append = false) {
    const make = (each: object) => (each instanceof DataRecord ? (each as R) : new this.model(each));
    if (append) this.#append(data.map(make));
    else super.loadData(data);
  }

  /** What a person has changed and not saved yet outlives a load. */
  override loadRawData(rows: readonly object[], append = false) {
    const records = eachOnce(rows.map((row) => this.#read(row)));
    if (append) this.#append(records);
    else this.change(() => super.loadRawData(records.map((record) => this.#unsaved(record) ?? record)));
  }

  #read(row: object): R {
    if (row instanceof DataRecord) return row as R;
    const { forceSecondaryPhantom = true } = this.settings as DualSettings;
    return Object.assign(this.model.read(row), { phantom: forceSecondaryPhantom });
  }

  #unsaved(newer: R) {
    const known = this.getById(newer.id);
    if (!known || known === newer || !isEdited(known)) return null;
    mergeOutside(known, newer);
    return known;
  }

  #append(records: readonly R[]) {
    this.change(() => {
      const added = records.filter((record) => {
        const known = this.getById(record.id);
        if (known && known !== record) mergeOutside(known, record);
        return !known;
      });
      super.loadRawData(added, true);
    });
  }
}

export interface LocalStoreSettings<R extends DataRecord = DataRecord> extends DualStoreSettings<R> {
  readonly model: RecordClass<R>;
  readonly tableName: string;
}

/** A list kept in a table of the local database. */
export class LocalStore<R extends DataRecord = DataRecord> extends DualStore<R> {
  constructor({ tableName, ...settings }: LocalStoreSettings<R>) {
    super({ source: new LocalTableSource(settings.model, tableName), ...settings });
  }
}
