import { LocalStore, type LocalStoreSettings } from '../local/dual-store';
import { LocalTableSource } from '../local/local-table-source';
import type { DataRecord } from '../record';
import type { Operation } from '../request/operation';
import { serverSource } from '../request/server-source';
import { sessionLink } from '../request/session-link';
import { silentLoads, type Loaded, type LoadOutcome, type Store } from '../store';
import { Freshness } from './freshness';
import { readLastUpdate, writeLastUpdate } from './last-updates';

export interface RefreshOptions {
  /** Asks the server however new the list is. */
  readonly force?: boolean;
  readonly addRecords?: boolean;
}

/** A store of codes, whose records have a CODE and what to DISPLAY for it. */
export interface CodeStore extends Store<any> {
  readonly storeId: string;
  readonly freshness: Freshness<LoadOutcome<any>>;
  /** Answers once the codes can be used: at once while they are new enough. */
  refreshCodes(options?: RefreshOptions): Promise<LoadOutcome<any>>;
}

export interface ValidCodesSettings<R extends DataRecord = DataRecord> extends LocalStoreSettings<R> {
  readonly storeId: string;
  readonly operation: Operation;
  /** Minutes after which the server is asked again. */
  readonly maxAge?: number;
}

/** Where the device can't read them, they come from the server, as if it had none. */
class CodesOnDevice extends LocalTableSource {
  override load(asked: Parameters<LocalTableSource['load']>[0]): Promise<Loaded> {
    return super.load(asked).catch(() => ({ success: true, rows: [] }));
  }
}

/** A list of codes, kept on the device and refreshed from the server once it is old. */
export class ValidCodesStore<R extends DataRecord = DataRecord> extends LocalStore<R> implements CodeStore {
  readonly storeId: string;
  readonly freshness: Freshness<LoadOutcome<R>>;

  constructor({ storeId, operation, maxAge, ...settings }: ValidCodesSettings<R>) {
    super({
      source: new CodesOnDevice(settings.model, settings.tableName),
      secondary: serverSource(operation),
      loadSecondaryIfData: false,
      loadDefer: 0,
      ...silentLoads,
      ...settings,
    });
    this.storeId = storeId;
    this.freshness = new Freshness(maxAge);
  }

  /** Without a connection the device may have had none. */
  override get hasLoaded() {
    return this.allRows.length > 0;
  }

  refreshCodes({ force = false, addRecords = false }: RefreshOptions = {}) {
    return this.freshness.refresh(async () => {
      this.freshness.lastUpdate ??= await readLastUpdate(this.storeId);
      const { isOnline } = sessionLink();
      const isDue = isOnline && (force || this.freshness.isOutOfDate);
      if (this.allRows.length && !isDue) return { success: true, records: this.rows };
      return this.load({ addRecords, skipSecondaryLoad: !isOnline, forceSecondaryLoad: isDue });
    });
  }

  protected override onLoad({ success }: LoadOutcome<R>) {
    if (!success || !this.source.hasAskedSecond) return;
    const time = new Date();
    this.freshness.lastUpdate = time;
    void this.#keep(time);
  }

  /** The time counts only together with the codes. */
  async #keep(time: Date) {
    if (await this.sync()) await writeLastUpdate(this.storeId, time).catch(() => {});
  }
}
