import { Observable } from '../../foundation/events';
import { peek, Reads } from '../../foundation/reactive';
import {
  DataRecord,
  plainData,
  type DataOptions,
  type Party,
  type Problem,
  type RecordClass,
} from '../record/data-record';
import { isEmpty, isEqual, isPlainObject, pruneEmpty } from '../record/plain-data';
import { filtersFrom, sortersFrom } from './choices';
import { filterTest, isOn, sorted, type Filter, type Sorter } from './filter';
import { Loader, type LoadOptions, type LoadOutcome } from './loader';
import type { Changes, FailureTexts, Loaded, LoadRequest, Params, Source } from './source';

/** A filter or sort record, its class, or values for the one that is there. */
export type Choice = DataRecord | RecordClass<any> | Params | null;

export interface StoreSettings<R extends DataRecord = DataRecord> extends FailureTexts {
  readonly model?: RecordClass<R>;
  readonly source?: Source | null;
  readonly data?: readonly object[];
  readonly params?: Params;
  readonly requiredParams?: string | readonly string[];
  /** Loads by itself as soon as everything it needs is there; an object gives the options of these loads. */
  readonly autoLoad?: boolean | LoadOptions;
  /** Saves changes by itself. */
  readonly autoSync?: boolean;
  /** Milliseconds in which later loads take the place of earlier ones. */
  readonly loadDefer?: number;
  readonly paging?: boolean;
  readonly pageSize?: number;
  /** Whether the source filters and sorts, not the store. */
  readonly remoteFilter?: boolean;
  readonly remoteSort?: boolean;
  /** Filters travel as parameters named by their property. */
  readonly filtersAsParams?: boolean;
  readonly filters?: readonly Filter[];
  readonly sorters?: readonly Sorter[];
  readonly filterModel?: Choice;
  readonly sortModel?: Choice;
}

type ChoiceKind = 'filter' | 'sort';

/** A list of records, with what it takes to load, filter, sort and save them. */
export class Store<R extends DataRecord = DataRecord> extends Observable implements Party {
  readonly source: Source | null;
  readonly model: RecordClass<R>;
  protected readonly settings: StoreSettings<R>;
  readonly #reads = new Reads();
  readonly #loader: Loader;
  #all: readonly R[] = [];
  #rows: readonly R[] = [];
  #byId: Map<unknown, R> | null = null;
  #removed: R[] = [];
  #totalCount: number | null = null;
  #reply: any = null;
  #hasLoaded = false;
  #currentPage = 1;
  #paging: boolean;
  #params: Params = {};
  #requiredParams: readonly string[] = [];
  #autoLoad: boolean | LoadOptions;
  #autoLoadSuspended = 1;
  #filters: readonly Filter[];
  #sorters: readonly Sorter[];
  #choices: Record<ChoiceKind, DataRecord | null> = { filter: null, sort: null };
  #unfollow: Record<ChoiceKind, () => void> = { filter: () => {}, sort: () => {} };
  #open = 0;
  #isTouched = false;
  #saving: Promise<boolean> | null = null;
  #isSyncDue = false;

  constructor(settings: StoreSettings<R> = {}) {
    super();
    this.settings = settings;
    this.model = settings.model ?? (DataRecord as unknown as RecordClass<R>);
    this.source = settings.source ?? null;
    this.#loader = new Loader({
      source: this.source,
      request: (options, signal) => this.#request(options, signal),
      take: (loaded, options) => this.#take(loaded, options),
      stateChanged: () => this.#reads.changed('loading'),
    });
    this.#filters = settings.filters ?? [];
    this.#sorters = settings.sorters ?? [];
    this.#paging = settings.paging ?? false;
    this.#autoLoad = settings.autoLoad ?? false;
    this.setRequiredParams(settings.requiredParams ?? []);
    if (settings.params) this.setParams(settings.params);
    if (settings.filterModel) this.setFilterModel(settings.filterModel);
    if (settings.sortModel) this.setSortModel(settings.sortModel);
    if (settings.data) this.loadData(settings.data);
    this.resumeAutoLoad();
  }

  /** The records that pass the filters, in order. */
  get rows(): readonly R[] {
    this.#reads.read('rows');
    return this.#rows;
  }

  /** All records, filters ignored. */
  get allRows(): readonly R[] {
    this.#reads.read('all');
    return this.#all;
  }

  get count() {
    return this.rows.length;
  }

  /** How many there are at the source, further pages included. */
  get totalCount() {
    this.#reads.read('reply');
    return this.#totalCount ?? this.allRows.length;
  }
  /** For a first page that came by another way than a load. */
  set totalCount(count: number) {
    this.#totalCount = count;
    this.#reads.changed('reply');
  }

  /** The whole answer of the last load, for what stands beside the rows. */
  get reply() {
    this.#reads.read('reply');
    return this.#reply;
  }

  get isLoading() {
    this.#reads.read('loading');
    return this.#loader.isLoading;
  }

  /** From a call of `load` until it is sent or refused. */
  get isLoadPending() {
    return this.#loader.isPending;
  }

  get hasLoaded() {
    this.#reads.read('loading');
    return this.#hasLoaded;
  }

  getById(id: unknown): R | null {
    this.#reads.read('all');
    this.#byId ??= new Map(this.#all.map((record) => [record.id, record]));
    return this.#byId.get(id) ?? null;
  }

  indexOf(record: R) {
    return this.rows.indexOf(record);
  }

  /** The visible records that meet all conditions; a list means one of its members. */
  getWhere(conditions: Params): R[];
  getWhere(name: string, value: unknown): R[];
  getWhere(given: string | Params, value?: unknown) {
    return this.rows.filter((record) => meets(record, given, value).every(Boolean));
  }

  getWhereSource(conditions: Params): R[];
  getWhereSource(name: string, value: unknown): R[];
  getWhereSource(given: string | Params, value?: unknown) {
    return this.allRows.filter((record) => meets(record, given, value).every(Boolean));
  }

  /** The visible records that meet none of the conditions. */
  getWhereNot(conditions: Params): R[];
  getWhereNot(name: string, value: unknown): R[];
  getWhereNot(given: string | Params, value?: unknown) {
    return this.rows.filter((record) => !meets(record, given, value).some(Boolean));
  }

  getWhereNotSource(conditions: Params): R[];
  getWhereNotSource(name: string, value: unknown): R[];
  getWhereNotSource(given: string | Params, value?: unknown) {
    return this.allRows.filter((record) => !meets(record, given, value).some(Boolean));
  }

  /** Several changes that are announced as one. */
  change<T>(step: () => T): T {
    this.#open++;
    try {
      return peek(step);
    } finally {
      if (--this.#open === 0 && this.#isTouched) this.#announce();
    }
  }

  #touch() {
    this.#isTouched = true;
    if (!this.#open) this.#announce();
  }

  #announce() {
    this.#isTouched = false;
    this.#arrange();
    this.onDataChanged(this.#rows);
    this.fire('data_changed', this, this.#rows);
    if (this.settings.autoSync) this.#syncSoon();
  }

  #arrange() {
    const test = this.settings.remoteFilter ? null : filterTest(this.filters);
    const before = this.#rows;
    this.#rows = this.arranged(this.#all, test, this.settings.remoteSort ? [] : this.sorters);
    if (!isSameList(this.#rows, before)) this.#reads.changed('rows');
  }

  /** What is shown of all records, in order. */
  protected arranged(
    all: readonly R[],
    passes: ((record: DataRecord) => boolean) | null,
    sorters: readonly Sorter[],
  ): readonly R[] {
    const passed = passes ? all.filter(passes) : all;
    return sorters.length ? sorted(passed, sorters) : passed;
  }

  protected onDataChanged(_rows: readonly R[]): void {}
  protected onParamsChanged(_params: Params, _before: Params): void {}
  protected onLoad(_outcome: LoadOutcome<R>): void {}

  /** Adds records, or makes them from values. */
  add(given: object | readonly object[], at = this.#all.length): R[] {
    const added = [given].flat().map((each) => this.#recordOf(each));
    for (const record of added) record.join(this);
    this.setAll([...this.#all.slice(0, at), ...added, ...this.#all.slice(at)]);
    return added;
  }

  #recordOf(given: object): R {
    return given instanceof DataRecord ? (given as R) : new this.model(given);
  }

  remove(given: R | readonly R[]) {
    const gone = new Set<R>([given].flat() as R[]);
    const removed = this.#all.filter((record) => gone.has(record));
    if (!removed.length) return;
    for (const record of removed) record.leave(this);
    this.#removed.push(...removed.filter((record) => !record.phantom));
    this.setAll(this.#all.filter((record) => !gone.has(record)));
  }

  removeAll() {
    this.remove(this.#all);
  }

  protected setAll(records: readonly R[]) {
    this.#all = records;
    this.#byId = null;
    this.#reads.changed('all');
    this.#touch();
  }

  /** Puts records, or values under the fields' own names, in place of what is there. */
  loadData(data: readonly object[], append = false) {
    this.#replace(
      data.map((each) => this.#recordOf(each)),
      append,
    );
  }

  /** The same with rows as the server writes them. */
  loadRawData(rows: readonly object[], append = false) {
    const { model } = this;
    const read = rows.map((row) => (row instanceof DataRecord ? (row as R) : model.read(row)));
    this.#replace(read, append);
  }

  #replace(records: readonly R[], append: boolean) {
    if (!append) {
      for (const record of this.#all) record.leave(this);
      this.#removed = [];
      this.#totalCount = null;
    }
    for (const record of records) record.join(this);
    this.setAll(append ? [...this.#all, ...records] : records);
  }

  afterEdit(record: DataRecord, names: readonly string[]) {
    this.fire('record_changed', this, record, names);
    this.#touch();
  }

  afterCommit(record: DataRecord) {
    this.fire('record_changed', this, record, []);
  }

  afterReject(record: DataRecord) {
    this.afterEdit(record, []);
  }

  afterIdChange() {
    this.#byId = null;
  }

  [plainData](options: DataOptions) {
    return this.allRows.map((record) => record.getData(options));
  }

  validate(): Problem[] {
    return this.allRows.flatMap((record) => record.validate());
  }

  get params(): Params {
    this.#reads.read('params');
    return this.#params;
  }

  /** Lays parameters over those that are there; null takes one away, or all. */
  setParams(name: string, value: unknown): void;
  setParams(params: Params | null): void;
  setParams(given: string | Params | null, value?: unknown) {
    const added = typeof given === 'string' ? { [given]: value } : given;
    const before = this.#params;
    if (added === before) return;
    const params = added ? pruneEmpty({ ...before, ...(isPlainObject(added) ? added : {}) }, true) : {};
    if (isEqual(params, before)) return;
    this.#params = params;
    this.#reads.changed('params');
    this.triggerAutoLoad();
    if (this.fire('params_changed', this, params, before)) this.onParamsChanged(params, before);
  }

  fetchParam(name: string): any {
    return this.params[name];
  }

  get requiredParams() {
    return this.#requiredParams;
  }

  setRequiredParams(names: string | readonly string[]) {
    const before = this.#requiredParams;
    const wanted = [names].flat().filter((name) => typeof name === 'string' && name);
    if (isEqual((this.#requiredParams = [...new Set(wanted)]), before)) return;
    this.fire('required_params_changed', this, this.#requiredParams, before);
  }

  get paging() {
    return this.#paging;
  }

  setPaging(paging: boolean) {
    if (paging === this.#paging) return;
    this.#paging = paging;
    this.triggerAutoLoad();
  }

  get currentPage() {
    return this.#currentPage;
  }

  get hasMore() {
    return this.#paging && this.allRows.length < this.totalCount;
  }

  loadNextPage() {
    return this.load({ page: this.#currentPage + 1, addRecords: true });
  }

  setAutoLoad(autoLoad: boolean | LoadOptions, isQuiet = false) {
    this.#autoLoad = autoLoad;
    if (!isQuiet) this.triggerAutoLoad();
  }

  /** Holds loads back that the store would begin by itself; answers how many do so. */
  suspendAutoLoad() {
    return ++this.#autoLoadSuspended;
  }

  resumeAutoLoad(isQuiet = false) {
    this.#autoLoadSuspended = Math.max(0, this.#autoLoadSuspended - 1);
    if (!this.#autoLoadSuspended && !isQuiet) this.triggerAutoLoad();
    return this.#autoLoadSuspended;
  }

  get isAutoLoadSuspended() {
    return this.#autoLoadSuspended > 0;
  }

  protected triggerAutoLoad() {
    if (!this.#autoLoad || this.#autoLoadSuspended) return;
    const options = this.#autoLoad === true ? {} : this.#autoLoad;
    if (this.#hasRequired(this.#allParams(options))) void this.load({ page: 1, ...options });
  }

  /** Loads after a moment in which further calls take the place of this one; the promise is always kept. */
  load(options: LoadOptions = {}): Promise<LoadOutcome<R>> {
    if (!this.source) return Promise.resolve({ success: true, records: this.#rows });
    if (this.source.mayLoad?.() === false) return Promise.resolve({ success: false, records: [] });
    return this.#loader.load(options, this.settings.loadDefer ?? 50);
  }

  /** Once more what was last loaded, from the first page. */
  reload() {
    return this.load({ page: 1 });
  }

  /** Answers how to bring back the rows and pages that are here now. */
  remember(): () => void {
    const [rows, count, page, reply] = [this.allRows, this.#totalCount, this.#currentPage, this.#reply];
    return () =>
      this.change(() => {
        this.loadData(rows);
        this.#totalCount = count;
        this.#currentPage = page;
        this.#reply = reply;
        this.#reads.changed('reply');
      });
  }

  #allParams({ params }: LoadOptions): Params {
    const { remoteFilter, filtersAsParams } = this.settings;
    const filters = remoteFilter && filtersAsParams ? this.filters.filter(isOn) : [];
    const asParams = filters.map(({ property, value }) => [property, value]);
    return { ...this.#params, ...Object.fromEntries(asParams), ...params };
  }

  #hasRequired(params: Params) {
    const isThere = (name: string) => !isEmpty(params[name]);
    const required = this.source?.required ?? [];
    const isComplete = isAlternatives(required)
      ? required.some((names) => names.every(isThere))
      : required.every(isThere);
    return isComplete && this.#requiredParams.every(isThere);
  }

  #request(options: LoadOptions, signal: AbortSignal): LoadRequest | null {
    const { settings } = this;
    const { remoteFilter, filtersAsParams, remoteSort, pageSize = 50 } = settings;
    const params = this.#allParams(options);
    const page = options.page ?? 1;
    const request: LoadRequest = {
      params,
      filters: remoteFilter && !filtersAsParams ? this.filters.filter(isOn) : [],
      sorters: remoteSort ? this.sorters : [],
      ...(this.#paging && { page, start: (page - 1) * pageSize, limit: pageSize }),
      signal,
      texts: settings,
    };
    return this.#hasRequired(params) && this.fire('beforeload', this, request) ? request : null;
  }

  #take(loaded: Loaded, options: LoadOptions): LoadOutcome<R> {
    const { success, rows, reply } = loaded;
    const before = this.#all.length;
    if (success) {
      this.#hasLoaded = true;
      this.#currentPage = options.page ?? 1;
      this.change(() => {
        this.loadRawData(rows, options.addRecords);
        this.#reply = reply;
        this.#totalCount = loaded.count ?? null;
        this.#reads.changed('reply');
      });
    }
    const records = success ? this.#all.slice(options.addRecords ? before : 0) : [];
    const outcome = { success, records, reply };
    this.onLoad(outcome);
    this.fire('load', this, records, success, outcome);
    return outcome;
  }

  /** The filters of the filter record, then the store's own on other properties. */
  get filters(): readonly Filter[] {
    const chosen = filtersFrom(this.#choices.filter, !!this.settings.remoteFilter);
    const taken = new Set(chosen.map(({ property }) => property));
    return [...chosen, ...this.#filters.filter(({ property }) => !taken.has(property))];
  }

  /** Adds filters; one of the same id takes the place of the one before. */
  filter(given: Filter | readonly Filter[]) {
    const added = [given].flat() as Filter[];
    const ids = new Set(added.map(idOf));
    this.setFilters([...this.#filters.filter((each) => !ids.has(idOf(each))), ...added]);
  }

  removeFilter(ids: string | readonly string[]) {
    this.setFilters(this.#filters.filter((each) => ![ids].flat().includes(idOf(each))));
  }

  setFilters(filters: readonly Filter[]) {
    this.#filters = filters;
    this.#filtersChanged();
  }

  #filtersChanged() {
    if (this.settings.remoteFilter) this.triggerAutoLoad();
    else this.#touch();
  }

  /** The sorters of the sort record, then the store's own. */
  get sorters(): readonly Sorter[] {
    return [...sortersFrom(this.#choices.sort), ...this.#sorters];
  }

  sort(property: string, direction: Sorter['direction'] = 'ASC') {
    this.setSorters([{ property, direction }]);
  }

  removeSort(given: string | Sorter | readonly (string | Sorter)[]) {
    const gone = [given].flat().map((each) => (typeof each === 'string' ? each : idOf(each as Sorter)));
    this.setSorters(
      this.#sorters.filter(({ id, property }) => !gone.includes(id!) && !gone.includes(property)),
    );
  }

  setSorters(sorters: readonly Sorter[]) {
    this.#sorters = sorters;
    this.#sortersChanged();
  }

  #sortersChanged() {
    if (this.settings.remoteSort) this.triggerAutoLoad();
    else this.#touch();
  }

  /** The record whose fields filter the list: each change of it filters anew. */
  get filterModel() {
    this.#reads.read('filterModel');
    return this.#choices.filter;
  }

  setFilterModel(choice: Choice) {
    this.#choose('filter', choice);
  }

  get sortModel() {
    this.#reads.read('sortModel');
    return this.#choices.sort;
  }

  setSortModel(choice: Choice) {
    this.#choose('sort', choice);
  }

  #choose(kind: ChoiceKind, choice: Choice) {
    const before = this.#choices[kind];
    if (isPlainObject(choice) && before) {
      before.set(choice, { commit: true });
      return;
    }
    const model = this.#choiceOf(kind, choice);
    if (model === before) return;
    this.#unfollow[kind]();
    this.#choices[kind] = model;
    model?.commit();
    const apply = () => (kind === 'filter' ? this.#filtersChanged() : this.#sortersChanged());
    const stops = ['data_modified', 'data_reject'].map((event) => model?.on(event, apply));
    this.#unfollow[kind] = () => stops.forEach((stop) => stop?.());
    this.#reads.changed(`${kind}Model`);
    if (this.fire(`${kind}_model_changed`, this, model, before)) apply();
  }

  #choiceOf(kind: ChoiceKind, choice: Choice): DataRecord | null {
    if (!choice || choice instanceof DataRecord) return choice as DataRecord | null;
    if (typeof choice === 'function') return new (choice as RecordClass)();
    const declared = this.settings[`${kind}Model`];
    return typeof declared === 'function' ? new (declared as RecordClass)(choice) : this.#choices[kind];
  }

  /** What the next save has to do. */
  get changes(): Changes<R> {
    const touched = this.#all.filter((record) => record.phantom || record.isDirty || record.dropped);
    return {
      created: touched.filter((record) => record.phantom && !record.dropped),
      updated: touched.filter((record) => !record.phantom && !record.dropped),
      removed: [...this.#removed, ...touched.filter((record) => record.dropped && !record.phantom)],
    };
  }

  /** Saves new, changed and removed records; true when there was nothing to save or all of it is saved. */
  async sync(): Promise<boolean> {
    while (this.#saving) await this.#saving;
    const { changes } = this;
    if (!changes.created.length && !changes.updated.length && !changes.removed.length) return true;
    this.#saving = this.#save(changes);
    try {
      return await this.#saving;
    } finally {
      this.#saving = null;
    }
  }

  async #save(changes: Changes<R>) {
    const finish = [...changes.created, ...changes.updated].map((record) => record.beginSave());
    const { success } = (await this.source?.save?.(changes).catch(() => null)) ?? { success: false };
    if (!success) return false;
    const gone = new Set<R>(changes.removed);
    this.#removed = this.#removed.filter((record) => !gone.has(record));
    this.change(() => finish.forEach((step) => step()));
    return true;
  }

  #syncSoon() {
    if (this.#isSyncDue) return;
    this.#isSyncDue = true;
    queueMicrotask(() => {
      this.#isSyncDue = false;
      void this.sync();
    });
  }

  end() {
    this.#loader.end();
    for (const stop of Object.values(this.#unfollow)) stop();
    for (const record of this.#all) record.leave(this);
    this.forgetListeners();
  }
}

const isSameList = (a: readonly unknown[], b: readonly unknown[]) =>
  a === b || (a.length === b.length && a.every((each, index) => each === b[index]));

const idOf = ({ id, property }: Filter | Sorter) => id ?? property;

const isAlternatives = (
  required: readonly string[] | readonly (readonly string[])[],
): required is readonly (readonly string[])[] => Array.isArray(required[0]);

function meets(record: DataRecord, given: string | Params, value: unknown) {
  const conditions = typeof given === 'string' ? { [given]: value } : given;
  return Object.entries(conditions).map(([name, wanted]) => {
    const actual = record.get(name);
    return isEqual(actual, wanted) || (Array.isArray(wanted) && wanted.includes(actual));
  });
}

export interface StoreClass<R extends DataRecord = DataRecord> {
  new (settings?: StoreSettings<R>): Store<R>;
}

/** Declares a list once; each place that shows it makes a store of its own. */
export function store<R extends DataRecord>(declared: StoreSettings<R>): StoreClass<R> {
  return class extends Store<R> {
    constructor(given: StoreSettings<R> = {}) {
      super({ ...declared, ...given, params: { ...declared.params, ...given.params } });
    }
  };
}
