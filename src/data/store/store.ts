import type { WithBefore } from '../../foundation/events';
import { Deferred } from '../../foundation/deferred';
import { noteMade, peek, Reads } from '../../foundation/reactive';
import type { DataRecord } from '../record/data-record';
import { since } from '../../foundation/since';
import { areEqual } from '../../foundation/values';
import { filterTest, isOn, type Filter, type Sorter } from './filter';
import { Loader, type LoadOptions, type LoadOutcome } from './loader';
import { onceOnline } from '../connection';
import { findMissingParams, joinRequirements } from '../required-params';
import { namesOwner } from './owner';
import { mergeParams } from './params';
import { RecordList, type ListSettings } from './record-list';
import type { Changes, FailureTexts, Loaded, LoadRequest, Params, Source } from './source';

export interface StoreSettings<R extends DataRecord = DataRecord> extends ListSettings<R>, FailureTexts {
  readonly source?: Source | null;
  readonly params?: Params;
  readonly requiredParams?: string | readonly string[];
  /**
   * Parameters that say whose the records are, beside those whose names tell (`tqLoc`, `CUSTOMER_NO`, `orderCtlNo`):
   * when one changes, the records go at once. Those of any other choice stay until the new ones come or fail to.
   */
  readonly ownerParams?: readonly string[];
  /** Loads by itself as soon as everything it needs is there; an object gives the options of these loads. */
  readonly autoLoad?: boolean | LoadOptions;
  /** Saves changes by itself. */
  readonly autoSync?: boolean;
  /** Milliseconds in which later loads take the place of earlier ones. */
  readonly loadDefer?: number;
  readonly paging?: boolean;
  /** 25 unless given. */
  readonly pageSize?: number;
  /** Filters travel as parameters named by their property. */
  readonly filtersAsParams?: boolean;
  /** Whether the source still lists a record that was changed and stays here; the list's own filters tell it else. */
  isListed?(record: R, store: Store<R>): boolean;
}

/** Milliseconds in which hardly anybody changes a list between two of its pages. */
const brief = 20_000;

/** What a source is asked for, whatever the page. */
interface Choice {
  readonly params: Params;
  readonly filters: readonly Filter[];
  readonly sorters: readonly Sorter[];
}

const valuesOf = (filters: readonly Filter[]): Params =>
  Object.fromEntries(filters.map(({ property, value }) => [property, value]));

/** A list of records, with what it takes to load, filter, sort and save them. */
export class Store<R extends DataRecord = DataRecord> extends RecordList<R> {
  declare protected readonly settings: StoreSettings<R>;
  declare readonly $events: RecordList<R>['$events'] &
    WithBefore<{ params_changed: [params: Params, before: Params] }> & {
      required_params_changed: [names: readonly string[], before: readonly string[]];
      /** A listener may refuse. */
      beforeload: [request: LoadRequest];
      load: [records: readonly R[], success: boolean, outcome: LoadOutcome<R>];
    };
  readonly source: Source | null;
  readonly #reads = new Reads();
  readonly #loader: Loader;
  #totalCount: number | null = null;
  #reply: any = null;
  #hasLoaded = false;
  #hasFailed = false;
  /** The choice that was last asked for, and the one whose records are here; null for records from elsewhere. */
  #asked: Choice | null = null;
  #answered: Choice | null = null;
  /** Something else has been chosen since; days that go on by themselves are no choice. */
  #isChosenAnew = false;
  readonly #afterFailure = new Deferred();
  /** Ends waiting for the connection without which the last load failed. */
  #waitNoMore = () => {};
  #currentPage = 1;
  /** How many records there were when it had come. */
  #countThen = 0;
  #cameAt = Date.now();
  /** It was empty: whatever the source counts, there are no more. */
  #isAtEnd = false;
  #paging: boolean;
  #params: Params = {};
  #requiredParams: readonly string[] = [];
  #autoLoad: boolean | LoadOptions;
  #autoLoadSuspended = 1;
  #saving: Promise<boolean> | null = null;
  #isSyncDue = false;

  constructor(settings: StoreSettings<R> = {}) {
    super(settings);
    this.source = settings.source ?? null;
    this.#loader = new Loader({
      source: this.source,
      request: (options, signal) => this.#request(options, signal),
      take: (loaded, options) => this.#take(loaded, options),
      stateChanged: () => this.#reads.changed('loading'),
    });
    this.#paging = settings.paging ?? false;
    this.#autoLoad = settings.autoLoad ?? false;
    noteMade(this);
    peek(() => this.#begin(settings));
  }

  #begin(settings: StoreSettings<R>) {
    this.setRequiredParams(settings.requiredParams ?? []);
    if (settings.params) this.setParams(settings.params);
    if (settings.filterModel) this.setFilterModel(settings.filterModel);
    if (settings.sortModel) this.setSortModel(settings.sortModel);
    if (settings.data) this.loadData(settings.data);
    if (settings.autoSync) this.on('data_changed', () => this.#syncSoon());
    this.resumeAutoLoad();
  }

  /** How many there are at the source, further pages included. */
  get totalCount() {
    this.#reads.read('reply');
    return this.#totalCount ?? this.allRows.length;
  }
  /** For a first page that came by another way than a load. */
  set totalCount(count: number) {
    this.#totalCount = count;
    this.#countThen = this.#countAtSource;
    this.#answered = this.#choiceFor();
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
    this.#reads.read('loading');
    return this.#loader.isPending;
  }

  /** What can be had is there; without a source that is always so. */
  get hasLoaded() {
    this.#reads.read('loading');
    return !this.source || this.#hasLoaded;
  }

  /** What was last asked for didn't come. */
  get hasFailed() {
    this.#reads.read('loading');
    return this.#hasFailed;
  }

  /** Its records are still to come: that there are none says nothing yet. */
  get isAwaited() {
    if (this.isLoading || this.isLoadPending) return true;
    return !this.hasLoaded && !this.hasFailed && this.#loadsByItself;
  }

  protected onParamsChanged(_params: Params, _before: Params): void {}
  protected onLoad(_outcome: LoadOutcome<R>): void {}

  protected override onReplaced() {
    this.#totalCount = null;
    this.#currentPage = 1;
    this.#answered = null;
  }

  /** The records are those that were last asked for. */
  protected noteAnswer() {
    this.#answered = this.#asked;
    this.#isChosenAnew = !areEqual(this.#choiceFor(), this.#answered);
  }

  #isOwner(name: string) {
    return namesOwner(name) || !!this.settings.ownerParams?.includes(name);
  }

  #ownersOf({ params, filters }: Choice) {
    const all = { ...params, ...valuesOf(filters) };
    return Object.fromEntries(Object.entries(all).filter(([name]) => this.#isOwner(name)));
  }

  #haveSameOwners(a: Choice, b: Choice) {
    return areEqual(this.#ownersOf(a), this.#ownersOf(b));
  }

  /** The answer that comes is for the location and account that the list still shows, and it still asks for something. */
  protected isAnswerWanted(options: LoadOptions) {
    const now = this.#choiceFor(options);
    return this.#hasRequired(now.params) && this.#haveSameOwners(this.#asked!, now);
  }

  /** Nobody may take the records of one account or location for those of another. */
  #leaveOthers(options?: LoadOptions) {
    if (this.#answered && !this.#haveSameOwners(this.#answered, this.#choiceFor(options))) this.#drop(false);
  }

  #drop(hasFailed: boolean) {
    this.#hasLoaded = false;
    this.#hasFailed = hasFailed;
    this.#reply = null;
    this.loadData([]);
    this.#reads.changed('reply');
    this.#reads.changed('loading');
  }

  protected override sourceHasToChoose() {
    this.#isChosenAnew = true;
    this.#leaveOthers();
    this.triggerAutoLoad();
  }

  protected override chosenAgain() {
    if (this.#hasFailed) this.triggerAutoLoad();
  }

  get params(): Params {
    this.#reads.read('params');
    return this.#params;
  }

  /** Lays parameters over those that are there; null takes one away, or all. */
  setParams(name: string, value: unknown): void;
  setParams(params: Params | null): void;
  setParams(given: string | Params | null, value?: unknown) {
    const before = this.#params;
    const params = mergeParams(before, typeof given === 'string' ? { [given]: value } : given);
    if (areEqual(params, before)) return;
    this.#params = params;
    this.#isChosenAnew = true;
    this.#reads.changed('params');
    peek(() => {
      this.#leaveOthers();
      this.triggerAutoLoad();
      this.act('params_changed', [params, before], () => this.onParamsChanged(params, before));
    });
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
    if (areEqual((this.#requiredParams = [...new Set(wanted)]), before)) return;
    this.fire('required_params_changed', this.#requiredParams, before);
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

  /** Whether the source has further pages; it may give fewer records than it counts. */
  get hasMore() {
    this.#reads.read('reply');
    return this.#paging && !this.#isAtEnd && this.#currentPage * this.pageSize < (this.#totalCount ?? 0);
  }

  get pageSize(): number {
    return this.settings.pageSize ?? 25;
  }

  /** What no longer passes the list's own filters has left it at the source, too. */
  get #countAtSource() {
    const { settings } = this;
    const passes = settings.remoteFilter
      ? (each: R) => settings.isListed?.(each, this) ?? true
      : filterTest(settings.filters ?? []);
    return (passes ? this.allRows.filter(passes) : this.allRows).length;
  }

  /**
   * Pages go by number: once records have left the list, others have moved up into the page where it ends. After a while
   * that one is read again before the next, as the count may tell nothing: others may have joined further down.
   */
  protected get nextPage() {
    const count = peek(() => this.#countAtSource);
    if (count < this.#countThen) return Math.floor(count / this.pageSize) + 1;
    return this.#currentPage + Number(since(this.#cameAt) < brief);
  }

  #choiceFor(options: LoadOptions = {}): Choice {
    const { remoteFilter, filtersAsParams, remoteSort } = this.settings;
    return peek(() => ({
      params: this.#allParams(options),
      filters: remoteFilter && !filtersAsParams ? this.filters.filter(isOn) : [],
      sorters: remoteSort ? this.sorters : [],
    }));
  }

  /** Begins anew where something else has been chosen since, and didn't come. */
  loadNextPage(options: LoadOptions = {}) {
    const isSame = areEqual(this.#choiceFor(), this.#answered);
    return this.load({ page: isSame ? this.nextPage : 1, addRecords: isSame, ...options });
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
    if (peek(() => this.#loadsByItself))
      void this.load({ page: 1, byItself: true, ...this.#autoLoadOptions });
  }

  get #autoLoadOptions(): LoadOptions {
    return typeof this.#autoLoad === 'object' ? this.#autoLoad : {};
  }

  get #loadsByItself(): boolean {
    if (!this.source || !this.#autoLoad || this.#autoLoadSuspended) return false;
    return this.source.mayLoad?.() !== false && this.#hasRequired(this.#allParams(this.#autoLoadOptions));
  }

  /** Loads after a moment in which further calls take the place of this one; the promise is always kept. */
  load(options: LoadOptions = {}): Promise<LoadOutcome<R>> {
    if (!this.source) return Promise.resolve({ success: true, records: this.rows });
    if (this.source.mayLoad?.() === false) return Promise.resolve({ success: false, records: [] });
    this.#leaveOthers(options);
    return this.#loader.load(options, this.settings.loadDefer ?? 50);
  }

  /** Once more what was last loaded, from the first page. */
  reload() {
    return this.load({ page: 1 });
  }

  /** Once more all that is here, so that whoever reads it stays where they are; nobody has to have asked for it. */
  renew(options: LoadOptions = {}) {
    const isSame = areEqual(this.#choiceFor(), this.#answered);
    return this.load({ page: 1, pages: isSame ? this.#currentPage : 1, byItself: true, ...options });
  }

  /** Nobody wants any more what is on its way. */
  endLoading() {
    this.#loader.end();
    this.#reads.changed('loading');
  }

  /** Answers how to bring back the rows and pages that are here now. */
  remember(): () => void {
    const [rows, count, page, reply] = [this.allRows, this.#totalCount, this.#currentPage, this.#reply];
    const [answered, hasLoaded, isAtEnd] = [this.#answered, this.#hasLoaded, this.#isAtEnd];
    return () =>
      this.change(() => {
        this.loadData(rows);
        this.#totalCount = count;
        this.#currentPage = page;
        this.#countThen = this.#countAtSource;
        this.#isAtEnd = isAtEnd;
        this.#reply = reply;
        this.#answered = answered;
        this.#hasLoaded = hasLoaded;
        this.#hasFailed = false;
        this.#reads.changed('loading');
        this.#reads.changed('reply');
      });
  }

  #allParams({ params }: LoadOptions): Params {
    const { remoteFilter, filtersAsParams } = this.settings;
    const filters = remoteFilter && filtersAsParams ? this.filters.filter(isOn) : [];
    return { ...this.#params, ...valuesOf(filters), ...params };
  }

  #hasRequired(params: Params) {
    return !findMissingParams(params, joinRequirements(this.source?.required, this.#requiredParams));
  }

  #request(options: LoadOptions, signal: AbortSignal): LoadRequest | null {
    const { page = 1, pages = 1, unseen, byItself, told } = options;
    const { pageSize } = this;
    const choice = this.#choiceFor(options);
    const request: LoadRequest = {
      ...choice,
      ...(this.#paging && { page, start: (page - 1) * pageSize, limit: pages * pageSize }),
      unseen,
      byItself,
      told,
      signal,
      texts: this.settings,
    };
    if (!this.#hasRequired(choice.params) || !this.fire('beforeload', request)) return null;
    this.#asked = choice;
    this.#waitNoMore();
    return request;
  }

  #take(loaded: Loaded, options: LoadOptions): LoadOutcome<R> | null {
    if (!this.isAnswerWanted(options)) return null;
    const { success, rows, reply, count } = loaded;
    const { addRecords, pages, page = 1 } = options;
    const before = this.allRows.length;
    // Others have left the list at the source: what moved up from this page into those before is missing. Without a row,
    // some sources count none, whatever lies before.
    const isShort =
      addRecords && count! > 0 && this.#totalCount! - this.#countThen + this.#countAtSource > count!;
    this.#hasFailed = !success;
    if (success) {
      this.#hasLoaded = true;
      this.change(() => {
        this.loadRawData(rows, addRecords || loaded.addRecords);
        this.noteAnswer();
        // Some sources give one page only, however many are asked for.
        const last = loaded.page ?? (Math.ceil(rows.length / this.pageSize) || 1);
        this.#currentPage = pages ? last : page;
        this.#countThen = this.#countAtSource;
        this.#cameAt = Date.now();
        this.#isAtEnd = !rows.length;
        this.#reply = reply;
        this.#totalCount = count || null;
        this.#reads.changed('reply');
      });
      if (isShort) void this.renew();
    } else this.#afterFailure.run(() => this.#leaveUnasked(), 0);
    if (!success && (options.byItself || this.#loadsByItself))
      this.#waitNoMore = onceOnline(() => this.load({ ...options, byItself: true }));
    const records = success ? this.allRows.slice(addRecords ? before : 0) : [];
    const outcome = { success, records, reply };
    this.onLoad(outcome);
    this.fire('load', records, success, outcome);
    return outcome;
  }

  /** Unless whoever chose something else has taken that back, the records are no longer what is chosen. */
  #leaveUnasked() {
    const [now, before] = [this.#choiceFor(), this.#answered];
    if (!this.#hasFailed || !before || !this.#isChosenAnew) return;
    if (!areEqual([now.params, now.filters], [before.params, before.filters])) this.#drop(true);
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
    const finish = this.beginSave();
    // Without a source the records live here only.
    const outcome = this.source ? await this.source.save?.(changes).catch(() => null) : { success: true };
    if (!outcome?.success) return false;
    finish();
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

  override end() {
    this.#autoLoad = false;
    this.#waitNoMore();
    this.#afterFailure.end();
    this.#loader.end();
    super.end();
  }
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
