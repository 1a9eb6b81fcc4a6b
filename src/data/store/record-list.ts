import { Observable, type WithBefore } from '../../foundation/events';
import { peek, Reads } from '../../foundation/reactive';
import { DataRecord, type Problem, type RecordClass } from '../record/data-record';
import { plainData, type DataOptions } from '../record/nested-data';
import type { Party } from '../record/party';
import type { SharedRecords } from '../record/shared-records';
import { areEqual, isPlainObject } from '../../foundation/values';
import { filtersFrom, sortersFrom } from './choices';
import { filterTest, isOn, sorted, type Filter, type Sorter } from './filter';
import type { Changes, Params } from './source';

/** A filter or sort record, its class, or values for the one that is there. */
export type Choice = DataRecord | RecordClass<any> | Params | null;

export interface ListSettings<R extends DataRecord = DataRecord> {
  readonly model?: RecordClass<R>;
  readonly data?: readonly object[];
  /** Where its records are found that other pages show too; without it they are the store's own. */
  readonly shared?: SharedRecords;
  /** Whether the source filters and sorts, not the store. */
  readonly remoteFilter?: boolean;
  readonly remoteSort?: boolean;
  readonly filters?: readonly Filter[];
  readonly sorters?: readonly Sorter[];
  readonly filterModel?: Choice;
  readonly sortModel?: Choice;
}

type ChoiceKind = 'filter' | 'sort';

/** The records of a store: kept, filtered, sorted and edited. */
export abstract class RecordList<R extends DataRecord> extends Observable implements Party {
  declare readonly $events: WithBefore<{
    data_changed: [rows: readonly R[]];
    filter_model_changed: [model: DataRecord | null, before: DataRecord | null];
    sort_model_changed: [model: DataRecord | null, before: DataRecord | null];
  }> & { record_changed: [record: DataRecord, names: readonly string[]] };
  readonly model: RecordClass<R>;
  readonly #reads = new Reads();
  #all: readonly R[] = [];
  #rows: readonly R[] = [];
  /** All records in order, as long as nothing but the filters changes: typing in a search sorts nothing. */
  #sorted: readonly R[] | null = null;
  #byId: Map<unknown, R> | null = null;
  #removed: readonly R[] = [];
  #filters: readonly Filter[];
  #sorters: readonly Sorter[];
  #choices: Record<ChoiceKind, DataRecord | null> = { filter: null, sort: null };
  #unfollow: Record<ChoiceKind, () => void> = { filter: () => {}, sort: () => {} };
  #open = 0;
  #isTouched = false;

  constructor(protected readonly settings: ListSettings<R>) {
    super();
    this.model = settings.model ?? (DataRecord as unknown as RecordClass<R>);
    this.#filters = settings.filters ?? [];
    this.#sorters = settings.sorters ?? [];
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
    this.#sorted = null;
    this.#refresh();
  }

  #refresh() {
    this.#isTouched = true;
    if (!this.#open) this.#announce();
  }

  #announce() {
    this.#isTouched = false;
    peek(() => {
      this.#arrange();
      this.act('data_changed', [this.#rows], () => this.onDataChanged(this.#rows));
    });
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
    const inOrder = sorters.length ? (this.#sorted ??= sorted(all, sorters)) : all;
    return passes ? inOrder.filter(passes) : inOrder;
  }

  protected onDataChanged(_rows: readonly R[]): void {}
  /** Adds records, or makes them from values. */
  add(given: object | readonly object[], at = this.#all.length): R[] {
    const added = [given].flat().map((each) => this.#recordOf(each));
    for (const record of added) record.join(this);
    // Whoever comes back was never gone.
    this.#removed = this.#removed.filter((record) => !added.includes(record));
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
    this.#removed = [...this.#removed, ...removed.filter((record) => !record.phantom)];
    this.setAll(this.#all.filter((record) => !gone.has(record)));
  }

  /** Takes out what was deleted, also where it has been loaded again meanwhile. */
  removeSame(record: R) {
    this.remove(this.#all.filter((each) => each.isSameAs(record)));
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

  /** The same with rows as the server writes them; of those to be added, what is there already is left out. */
  loadRawData(rows: readonly object[], append = false) {
    const { model } = this;
    const { shared } = this.settings;
    const read = (row: object) => (shared ? shared.readListed(model, row) : model.read(row));
    const records = rows.map((row) => (row instanceof DataRecord ? (row as R) : read(row)));
    this.#replace(append ? this.#newOf(records) : records, append);
  }

  #newOf(records: readonly R[]): readonly R[] {
    const known = new Set(this.#all.map((record) => record.rowKey ?? record));
    return records.filter((record) => !known.has(record.rowKey ?? record));
  }

  #replace(records: readonly R[], append: boolean) {
    if (!append) {
      for (const record of this.#all) record.leave(this);
      this.#removed = [];
      this.onReplaced();
    }
    for (const record of records) record.join(this);
    this.setAll(append ? [...this.#all, ...records] : records);
  }

  /** Other records have taken the place of all. */
  protected onReplaced(): void {}

  afterEdit(record: DataRecord, names: readonly string[]) {
    this.fire('record_changed', record, names);
    this.#touch();
  }

  afterCommit(record: DataRecord) {
    this.fire('record_changed', record, []);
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

  /** The filters of the filter record, then the store's own on properties for which nothing is chosen there. */
  get filters(): readonly Filter[] {
    return this.#filtersWith(this.#choices.filter);
  }

  #filtersWith(model: DataRecord | null): readonly Filter[] {
    const chosen = filtersFrom(model, !!this.settings.remoteFilter);
    const taken = new Set(chosen.filter(isOn).map(({ property }) => property));
    return [...chosen, ...this.#filters.filter(({ property }) => !taken.has(property))];
  }

  /** Whether a record would pass with these values in the filter record; true when the source filters, not the store. */
  wouldShowAny(values: Params): boolean {
    if (this.settings.remoteFilter || !this.#choices.filter) return true;
    const model = this.#choices.filter.deepCopy();
    model.set(values);
    const passes = filterTest(this.#filtersWith(model));
    return !passes || this.#all.some(passes);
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

  /** Filters or sorters have changed that the source applies. */
  protected abstract sourceHasToChoose(): void;
  /** People have applied the same filters or sorters once more. */
  protected chosenAgain() {}

  #filtersChanged() {
    if (this.settings.remoteFilter) this.sourceHasToChoose();
    else this.#refresh();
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
    if (this.settings.remoteSort) this.sourceHasToChoose();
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

  /**
   * Filters by what the list is about, such as its location. Nobody has chosen that: "Clear Filter" leaves it as it is,
   * and still takes back what was chosen beside it.
   */
  narrowTo(values: Params) {
    const model = this.#choices.filter;
    model?.setAny(values, { dirty: false });
    model?.resetFieldState(Object.keys(values));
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
      before.setAny(choice, { commit: true });
      return;
    }
    const model = this.#choiceOf(kind, choice);
    if (model === before) return;
    this.#unfollow[kind]();
    this.#choices[kind] = model;
    model?.commit();
    const apply = () => (kind === 'filter' ? this.#filtersChanged() : this.#sortersChanged());
    const stops = (['data_modified', 'data_reject'] as const).map((event) => model?.on(event, apply));
    stops.push(model?.on('data_confirmed', () => this.chosenAgain()));
    this.#unfollow[kind] = () => stops.forEach((stop) => stop?.());
    this.#reads.changed(`${kind}Model`);
    this.act(`${kind}_model_changed`, [model, before], apply);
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

  get hasChanges(): boolean {
    const isChanged = (record: R) => record.phantom || record.dropped || record.hasChanges;
    return this.#removed.length > 0 || this.#all.some(isChanged);
  }

  /** To be called when a save begins; what it answers takes the sent changes as saved, and spares later ones. */
  beginSave(): () => void {
    const { created, updated, removed } = this.changes;
    const finish = [...created, ...updated].map((record) => record.beginSave());
    return () => {
      this.#removed = this.#removed.filter((record) => !removed.includes(record));
      this.change(() => finish.forEach((step) => step()));
    };
  }

  end() {
    for (const stop of Object.values(this.#unfollow)) stop();
    for (const record of this.#all) record.leave(this);
    this.forgetListeners();
  }
}

const isSameList = (a: readonly unknown[], b: readonly unknown[]) =>
  a === b || (a.length === b.length && a.every((each, index) => each === b[index]));

const idOf = ({ id, property }: Filter | Sorter) => id ?? property;

function meets(record: DataRecord, given: string | Params, value: unknown) {
  const conditions = typeof given === 'string' ? { [given]: value } : given;
  return Object.entries(conditions).map(([name, wanted]) => {
    const actual = record.get(name);
    return areEqual(actual, wanted) || (Array.isArray(wanted) && wanted.includes(actual));
  });
}
