import { DualStore, type DualStoreSettings } from '../local/dual-store';
import { LocalTableSource } from '../local/local-table-source';
import type { DataRecord, RecordClass } from '../record';
import type { Operation } from '../request/operation';
import { serverSource } from '../request/server-source';
import { sessionLink } from '../request/session-link';
import type { LoadOutcome } from '../store';
import { readLastUpdate, writeLastUpdate } from './last-updates';

export interface ValidCodesSettings<R extends DataRecord = DataRecord> extends DualStoreSettings<R> {
  readonly storeId: string;
  readonly model: RecordClass<R>;
  /** Null keeps the list in memory only. */
  readonly tableName: string | null;
  readonly operation: Operation;
  /** Minutes after which the server is asked again. */
  readonly maxAge?: number;
}

export interface RefreshOptions {
  /** Asks the server however new the list is. */
  readonly force?: boolean;
  readonly addRecords?: boolean;
}

const minute = 60_000;

/** A list of codes, kept on the device and refreshed from the server once it is old. */
export class ValidCodesStore<R extends DataRecord = DataRecord> extends DualStore<R> {
  readonly storeId: string;
  maxAge: number;
  readonly #isKept: boolean;
  #lastUpdate: Date | null = null;
  #refreshing: Promise<LoadOutcome<R>> | null = null;

  constructor({ storeId, tableName, operation, maxAge = 1440, ...settings }: ValidCodesSettings<R>) {
    super({
      source: tableName ? new LocalTableSource(settings.model, tableName) : null,
      secondary: serverSource(operation),
      loadSecondaryIfData: false,
      loadDefer: 0,
      ...settings,
    });
    this.storeId = storeId;
    this.maxAge = maxAge;
    this.#isKept = tableName !== null;
  }

  get lastUpdate() {
    return this.#lastUpdate;
  }

  set lastUpdate(time: Date | null) {
    const before = this.#lastUpdate;
    if (time?.getTime() === before?.getTime()) return;
    this.#lastUpdate = time;
    this.fire('last_update_changed', this, time, before);
  }

  get isOutOfDate() {
    if (!this.lastUpdate) return true;
    return Math.floor((Date.now() - this.lastUpdate.getTime()) / minute) >= this.maxAge;
  }

  /** Answers once the list can be used: at once while it is new enough. Calls in the meantime share one load. */
  refreshCodes(options: RefreshOptions = {}): Promise<LoadOutcome<R>> {
    this.#refreshing ??= this.#refresh(options).finally(() => (this.#refreshing = null));
    return this.#refreshing;
  }

  async #refresh({ force = false, addRecords = false }: RefreshOptions): Promise<LoadOutcome<R>> {
    if (this.#isKept && !this.lastUpdate) this.lastUpdate = await readLastUpdate(this.storeId);
    const { isOnline } = sessionLink();
    const isDue = isOnline && (force || this.isOutOfDate);
    if (this.allRows.length && !isDue) return { success: true, records: this.rows };
    return this.load({ addRecords, skipSecondaryLoad: !isOnline, forceSecondaryLoad: isDue });
  }

  protected override onLoad({ success }: LoadOutcome<R>) {
    if (!success || !this.source.hasAskedSecond) return;
    const time = new Date();
    this.lastUpdate = time;
    if (this.#isKept) void this.#keep(time);
  }

  /** The time counts only together with the codes. */
  async #keep(time: Date) {
    if (await this.sync()) await writeLastUpdate(this.storeId, time).catch(() => {});
  }
}
