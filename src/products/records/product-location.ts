/*
 * Loads what the locations have of a product and keeps the rows in groups. The group is derived
 * from `LOCATION_TYPE` and serves as the first sorter, both at the start and after each change of
 * sorting.
 */
import { each, flag, number, record, text } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { store, type Sorter } from '../../data/store';
import { productLocations } from '../detail/operations';

/**
 * The order of the groups is that of these names: 'Branches', 'DCs', 'Other'. Another name can
 * move its group.
 */
const groups: Readonly<Record<string, string>> = { S: 'Branches', W: 'DCs' };

/** What a location has of a product. */
export class ProductLocation extends record('product location', {
  CALC_AVAIL_TO_SELL: number(),
  EXCESS_FLAG: flag(),
  ...each(text(), ['LOCATION_DESC', 'LOCATION_TYPE', 'TQ_LOC', 'TQ_LOC_NAME', 'STORE_ROOM_NO']),
  ...each(text(), ['REQUEST_STATUS', 'REQ_CTL_NO', 'ROW_ID']),
  ...each(flag(), ['LOT_TRACKING_FLAG', 'PURCHASE_ALLOWED', 'STOCK_ORDER_FLAG', 'TRANSFER_ALLOWED']),
  ...each(number(), ['PURCHASE_QTY', 'TRANSFER_QTY']),
}) {
  get GROUP_TYPE() {
    return groups[this.LOCATION_TYPE] ?? 'Other';
  }
}

/** However it is sorted, branches come first. */
export class ProductLocations extends store({
  model: ProductLocation,
  source: serverSource({
    ...productLocations,
    params: {
      storeroomNo: '000',
      showAllBranches: 'N',
      forceUSCorpLoc: 'N',
      sourceForCd: 'O',
      sourceForSeqNo: '0',
    },
  }),
  sorters: [{ property: 'GROUP_TYPE' }],
}) {
  /**
   * Sorting by `TQ_LOC` becomes `GROUP_TYPE`, then `TQ_LOC`; an empty list leaves the grouping
   * alone.
   */
  override setSorters(sorters: readonly Sorter[]) {
    super.setSorters([{ property: 'GROUP_TYPE' }, ...sorters]);
  }
}
