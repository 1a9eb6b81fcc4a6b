import { bodyOf, boolean, date, each, flag, number, record, text, type Members } from '../../../data/record';
import { Store } from '../../../data/store';
import { takeFirst } from '../../../foundation/values';

const known: Members<Source> = [
  'requestForQuote',
  'reservedPOCtlNo',
  'shipChargesCd',
  'shipMethodCd',
  'shopFlag',
  { sourceLoc: 'requestTo', sourceLocStoreRoomNo: 'locStoreroomNo', sourceLocType: 'locType' },
];

/** Where a part of an order line comes from: a location that sends it, or one that buys it. */
export class Source extends record('source', {
  /** The location, or the supplier. */
  requestTo: text(),
  ...each(text(), ['requestType', 'locType', 'locStoreroomNo', 'supplierName']),
  ...each(number(), ['transferQty', 'purchaseQty', 'qtyRequested', 'unitCost']),
  /** The number of the request that has come of it. */
  ctlNo: text(),
  ...each(text(), ['carrierAcct', 'carrierCd', 'dcCarrierCd', 'shipChargesCd', 'shipMethodCd']),
  dueDate: date('m/d/Y'),
  /** "D": straight to the customer. */
  shipType: text(),
  /** "I": picked at once. */
  pickImmediate: text(),
  ...each(text(), ['cmpntLineNo', 'cmpntLineSuf', 'orderLineNo', 'orderLineSuf', 'lineStatus']),
  ...each(text(), ['directShipType', 'reservedPOCtlNo', 'rushCutoff', 'sameDayCutoff']),
  ...each(boolean(), ['pastRushCutoff', 'pastSameDayCutoff', 'POAuthorized', 'requestForQuote']),
  ...each(flag(), ['confirmingPOFlag', 'excessFlag', 'hotOrderFlag', 'shopFlag', 'stockOrderFlag']),
  ...each(flag(), [
    'workOrderCancelRequestedFlag',
    'workOrderDetailToBranchSentFlag',
    'workOrderHeaderTqnoChangeFlag',
  ]),
}) {
  static override readonly together = ['requestType', 'transferQty', 'purchaseQty', 'qtyRequested'];

  /** The quantity before it was changed. */
  #before(name: 'purchaseQty' | 'transferQty') {
    return this.modified.get(name) || 0;
  }

  fetchServerData() {
    const { ctlNo } = this;
    return {
      ...bodyOf(this, ['carrierCd', 'excessFlag', 'purchaseQty']),
      purchaseQtyOrig: this.#before('purchaseQty'),
      reasonCode: '',
      reqCtlNo: ctlNo && ctlNo.length < 8 ? `00${ctlNo}` : ctlNo,
      ...bodyOf(this, known),
      supplierConnect: 'N',
      ...bodyOf(this, ['transferQty']),
      transferQtyOrig: this.#before('transferQty'),
      ...bodyOf(this, ['unitCost']),
    };
  }
}

/** A source that comes again stays the same record: a page may be editing it. */
export class Sources extends Store<Source> {
  constructor() {
    super({ model: Source });
  }

  override loadRawData(rows: readonly object[], append?: boolean) {
    super.loadRawData(this.#read(rows), append);
  }

  /** Takes what others have asked for since; what was changed here and isn't sent yet stays, beside what they changed. */
  takeOthers(rows: readonly object[]) {
    const mine = this.allRows.filter((source) => source.phantom || source.isDirty);
    const taken = this.#read(rows, mine);
    super.loadRawData([...taken, ...mine.filter((source) => !taken.includes(source))]);
  }

  /**
   * One place can give to a line twice, by two requests or from two storerooms, of which a colleague may have taken one
   * back.
   */
  #read(rows: readonly object[], mine: readonly Source[] = []): readonly Source[] {
    const known = [...this.allRows];
    const all = rows.map((row) => Source.read(row));
    const same = all.map(({ requestTo, ctlNo, locStoreroomNo: storeroom }) =>
      takeFirst(
        known,
        (each) =>
          each.requestTo === requestTo &&
          each.ctlNo === ctlNo &&
          (!storeroom || each.locStoreroomNo === storeroom),
      ),
    );
    return all.map((newer, at) => {
      const isThere = ({ requestTo, locStoreroomNo: storeroom }: Source) =>
        requestTo === newer.requestTo &&
        (!storeroom || !newer.locStoreroomNo || storeroom === newer.locStoreroomNo);
      const kept = same[at] ?? takeFirst(known, isThere);
      if (!kept) return newer;
      if (mine.includes(kept)) kept.mergeRow(rows[at]!);
      else {
        kept.set(newer.getData(true), { dirty: false });
        kept.commit();
      }
      return kept;
    });
  }
}
