import { DataRecord, type RecordClass } from '../record';
import { findMissingParams, joinRequirements } from '../required-params';
import { isEmpty } from '../../foundation/values';
import type { Loaded, LoadOptions, LoadRequest, Params, Source } from '../store';
import { eachOnce } from './merge-outside';

export interface DualLoadOptions extends LoadOptions {
  /** Reads the first source only. */
  readonly skipSecondaryLoad?: boolean;
  /** Goes on to the second source whatever the first one had. */
  readonly forceSecondaryLoad?: boolean;
}

export interface DualSettings {
  /** Where newer records come from, after the store's own source. */
  readonly secondary?: Source | null;
  /** False: loads read the first source only. */
  readonly autoLoadSecondary?: boolean;
  /** False: the second source is asked only when the first one has nothing. */
  readonly loadSecondaryIfData?: boolean;
  /** Names without which the second source isn't asked; an empty text will do. */
  readonly secondaryRequiredParams?: readonly string[];
  /** Filters reach the second source as parameters named by their property. */
  readonly secondaryFiltersAsParams?: boolean;
  /** False: what only the second source has isn't new, and won't be saved. */
  readonly forceSecondaryPhantom?: boolean;
}

/** What the sources need to know of their store. */
interface Host {
  readonly params: Params;
  readonly secondaryParams: Params;
  readonly requiredParams: readonly string[];
  /**
   * Shows what the first source had while the second one is asked, which may take long. Where all is loaded once more,
   * what only the second one had stays meanwhile, until that has answered, too.
   */
  showFirst(rows: readonly object[], options: LoadOptions, second?: readonly object[]): void;
}

/** Two sources as one: the second one's records are merged into the first one's. */
export class DualSource implements Source {
  host!: Host;
  /** The options of the load that is about to start. */
  options: DualLoadOptions = {};
  /** Whether the last load went on to the second source. */
  hasAskedSecond = false;

  constructor(
    private readonly first: Source | null,
    private readonly model: RecordClass<any>,
    private readonly settings: DualSettings,
  ) {}

  get shows() {
    return this.settings.secondary?.shows;
  }

  get required() {
    return this.first?.required;
  }

  mayLoad() {
    return this.first?.mayLoad?.() ?? true;
  }

  async save(changes: Parameters<NonNullable<Source['save']>>[0]) {
    return (await this.first?.save?.(changes)) ?? { success: true };
  }

  async load(request: LoadRequest): Promise<Loaded> {
    const { options } = this;
    this.hasAskedSecond = false;
    const first: Loaded = this.first ? await this.first.load(request) : { success: true, rows: [] };
    const next = this.#secondRequest(request, options);
    if (!first.success || request.signal.aborted || !this.#goesOn(first, next, options)) return first;
    this.hasAskedSecond = true;
    const isShown = first.rows.length > 0;
    if (isShown) this.host.showFirst(first.rows, options);
    const second = await this.settings.secondary!.load(next);
    const rows = this.#read(second.rows);
    if (isShown && options.pages && second.success && !request.signal.aborted)
      this.host.showFirst(first.rows, options, rows);
    return { ...second, rows, addRecords: isShown };
  }

  #goesOn({ rows }: Loaded, { params }: LoadRequest, options: DualLoadOptions) {
    const { secondary, autoLoadSecondary = true, loadSecondaryIfData = true } = this.settings;
    if (!secondary || !autoLoadSecondary || options.skipSecondaryLoad) return false;
    if (rows.length && !loadSecondaryIfData && !options.forceSecondaryLoad) return false;
    return secondary.mayLoad?.() !== false && this.#hasRequired(secondary, params);
  }

  #hasRequired({ required }: Source, params: Params) {
    const { secondaryRequiredParams } = this.settings;
    if (secondaryRequiredParams)
      return secondaryRequiredParams.every((name) => params[name] === '' || !isEmpty(params[name]));
    return !findMissingParams(params, joinRequirements(required, this.host.requiredParams));
  }

  /** The store's own parameters are for the first source, unless they are named for the second one as well. */
  #secondRequest(request: LoadRequest, options: DualLoadOptions): LoadRequest {
    const { secondaryParams, params: own } = this.host;
    const { filters } = request;
    const asParams = this.settings.secondaryFiltersAsParams
      ? filters.map(({ property, value }) => [property, value] as const)
      : [];
    const given = Object.entries({ ...request.params, ...options.params }).filter(([name]) => !(name in own));
    return {
      ...request,
      filters: asParams.length ? [] : filters,
      params: { ...Object.fromEntries([...given, ...asParams]), ...secondaryParams },
    };
  }

  #read(rows: readonly object[]) {
    const { forceSecondaryPhantom = true } = this.settings;
    const newer = eachOnce(
      rows.map((row): DataRecord => (row instanceof DataRecord ? row : this.model.read(row))),
    );
    for (const each of newer) each.phantom = forceSecondaryPhantom;
    return newer;
  }
}
