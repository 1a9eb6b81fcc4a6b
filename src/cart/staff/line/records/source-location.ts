import { each, flag, number, record, recordOf, text } from '../../../../data/record';
import { serverSource } from '../../../../data/request/server-source';
import type { StoreSettings } from '../../../../data/store';
import { Store } from '../../../../data/store';
import { sumOf } from '../../../../foundation/number';
import { takeFirst } from '../../../../foundation/values';
import * as server from '../../../operations';
import { Branch } from './branch';

const groups = { S: 'Branches', W: 'DCs', V: 'Suppliers' } as const;
const groupOrder: readonly string[] = [...Object.values(groups), 'Other'];

/** A place that has an item of an order, with what is asked of it for one line. */
export class SourceLocation extends record('source location', {
  ...each(text(), ['location', 'locationType', 'locationStoreroomNo', 'requestForQuote', 'requestType']),
  ...each(number(), ['qtyAvail', 'unitCost']),
  /** Goods that lie there, and goods that are bought there. */
  ...each(number(), ['transferQty', 'purchaseQty']),
  ...each(flag(), ['transferAllowedFlag', 'purchaseAllowedFlag', 'excessFlag']),
  BRANCH_INFO: recordOf(() => Branch, { allowNull: true, persist: false }),
}) {
  /** Somebody is typing a quantity. */
  isTyped = false;
  /** How many quantities that were typed are still to be sent, or on their way. */
  waiting = 0;

  get groupType(): string {
    return groups[this.locationType as keyof typeof groups] ?? 'Other';
  }

  /** Shows what is saved again, unless somebody types or has typed something else. */
  takeBack() {
    if (!this.isTyped && !this.waiting) this.reject();
  }

  /** What is asked of it as the server knows it. */
  saved(name: 'transferQty' | 'purchaseQty'): number {
    return (this.modified.get(name) as number | undefined) ?? this.get(name);
  }

  // Rows are sorted by these: none moves while somebody types in it.
  get savedTransferQty() {
    return this.saved('transferQty');
  }

  get savedPurchaseQty() {
    return this.saved('purchaseQty');
  }

  /** What it has, with what it gives already. */
  get maxRequestQty() {
    return Math.max(0, sumOf([this.qtyAvail, this.savedTransferQty, this.savedPurchaseQty]));
  }

  /** What it gives no longer it has again, also before its list has been read anew. */
  override beginSave() {
    const finish = super.beginSave();
    return () => {
      const all = this.maxRequestQty;
      finish();
      this.set({ qtyAvail: sumOf([all, -this.savedTransferQty, -this.savedPurchaseQty]) }, { dirty: false });
    };
  }

  /** It has nothing, and gives nothing. */
  get disableSourcing() {
    const isUntouched = (name: 'transferQty' | 'purchaseQty') => !this.get(name) && !this.isModified(name);
    return !this.qtyAvail && isUntouched('transferQty') && isUntouched('purchaseQty');
  }
}

/** Where a line can come from: first branches, then centers, then suppliers. */
export class SourceLocations extends Store<SourceLocation> {
  constructor(settings: StoreSettings<SourceLocation> = {}) {
    super({
      model: SourceLocation,
      source: serverSource({
        ...server.sourceLocations,
        // Some suppliers are only known by their number.
        complete: ({ sourcingList, ...reply }) => ({
          ...reply,
          sourcingList: (sourcingList as { BRANCH_INFO?: object }[] | null)?.filter((row) => row.BRANCH_INFO),
        }),
      }),
      ...settings,
    });
  }

  /** A place that is read again stays the same record; what somebody is typing into it stays too. */
  override loadRawData(rows: readonly object[], append?: boolean) {
    const known = [...this.allRows];
    const read = rows.map((row) => {
      const newer = SourceLocation.read(row);
      // A branch may have several storerooms.
      const kept = takeFirst(
        known,
        ({ location, locationStoreroomNo }) =>
          location === newer.location && locationStoreroomNo === newer.locationStoreroomNo,
      );
      if (!kept) return newer;
      kept.takeBack();
      kept.mergeData(newer.getData(), { dirty: false });
      return kept;
    });
    super.loadRawData(read, append);
  }

  protected override arranged(...given: Parameters<Store<SourceLocation>['arranged']>) {
    const placeOf = ({ groupType }: SourceLocation) => groupOrder.indexOf(groupType);
    return super.arranged(...given).toSorted((a, b) => placeOf(a) - placeOf(b));
  }
}
