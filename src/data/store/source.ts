import type { Shown } from '../changes';
import type { DataRecord } from '../record/data-record';
import type { Requirements } from '../required-params';
import type { Filter, Sorter } from './filter';

export type Params = Readonly<Record<string, unknown>>;

/** What a store asks its source for. */
export interface LoadRequest {
  readonly params: Params;
  /** For a source that filters and sorts itself; a source of the server may send them as parameters. */
  readonly filters: readonly Filter[];
  readonly sorters: readonly Sorter[];
  /** Only while the store pages; the first page is 1. */
  readonly page?: number;
  readonly start?: number;
  readonly limit?: number;
  /** See `LoadOptions`. */
  readonly unseen?: boolean;
  /** See `LoadOptions`. */
  readonly byItself?: boolean;
  /** See `LoadOptions`. */
  readonly told?: Readonly<Record<string, string | boolean | AbortSignal>>;
  /** A single record is wanted. */
  readonly isOne?: boolean;
  /** Ends a load that a later one replaces. */
  readonly signal: AbortSignal;
  readonly texts: FailureTexts;
}

/** What a person hears when a load fails. */
export interface FailureTexts {
  readonly errorMsg?: string;
  readonly showServerError?: boolean;
  readonly showConnectionError?: boolean;
  /** What a failure says in place of these. */
  readonly told?: LoadRequest['told'];
}

/** For what goes on without the answer, or says itself that it is missing. */
export const silentLoads: FailureTexts = { errorMsg: '', showConnectionError: false };

export interface Loaded {
  readonly success: boolean;
  /** Rows with the server's names, or records. */
  readonly rows: readonly object[];
  /** They join the records that are there, whatever the load was to do. */
  readonly addRecords?: boolean;
  /** With which page they end, where their number doesn't tell. */
  readonly page?: number;
  /** Of all pages; the number of rows when absent. */
  readonly count?: number;
  /** The whole answer, for what stands beside the rows. */
  readonly reply?: any;
}

export interface Changes<R extends DataRecord = DataRecord> {
  readonly created: readonly R[];
  readonly updated: readonly R[];
  readonly removed: readonly R[];
}

/** Where a store's records come from and go to: the server, a table of the local database, or a test. */
export interface Source extends Shown {
  /** Names that the parameters must hold before anything is asked for, or alternatives of which one must be complete. */
  readonly required?: Requirements;
  /** False while the person lacks the right. */
  mayLoad?(): boolean;
  load(request: LoadRequest): Promise<Loaded>;
  save?(changes: Changes): Promise<{ readonly success: boolean }>;
}
