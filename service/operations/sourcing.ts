import { organisation, upTo } from '../company/organisation.ts';
import { findProduct, type Product } from '../company/products/catalogue.ts';
import { centers, isExcess, stockAt } from '../company/products/stock.ts';
import { type Operations, page } from '../operation.ts';

export const sourcing: Operations = {
  'Sourcing.AllLocations': {
    signedIn: 'ULDA',
    required: ['tqLoc', 'itemNo', 'mfrCtlNo', 'groupSerial'],
    answer(call) {
      const { tqLoc = '', itemNo, showAllBranches } = call.params;
      const product = findProduct(itemNo);
      const { locations, branches } = call.company.get(organisation);
      const home = locations.get(tqLoc);
      if (!product || !home) return page(call, []);
      const division = upTo('DIV', home);
      const near = branches.filter(
        ({ id }) => showAllBranches === 'Y' || upTo('DIV', locations.get(id)!) === division,
      );
      const rows = [
        ...near.map(({ id, name }) => locationRow(product, id, name, 'S')),
        ...centers.map(({ id, name }) => locationRow(product, id, name, 'W')),
      ];
      return page(
        call,
        rows.filter((row) => row.CALC_AVAIL_TO_SELL > 0 || row.TQ_LOC === tqLoc),
      );
    },
  },
};

function locationRow(product: Product, id: string, name: string, type: 'S' | 'W') {
  return {
    ROW_ID: id,
    TQ_LOC: id,
    TQ_LOC_NAME: name.toUpperCase(),
    LOCATION_DESC: name,
    LOCATION_TYPE: type,
    CALC_AVAIL_TO_SELL: stockAt(product, id),
    EXCESS_FLAG: isExcess(product, id) ? 'Y' : 'N',
    LOT_TRACKING_FLAG: 'N',
    STORE_ROOM_NO: '000',
    PURCHASE_ALLOWED: type === 'W' ? 'Y' : 'N',
    PURCHASE_QTY: 0,
    TRANSFER_ALLOWED: 'Y',
    TRANSFER_QTY: 0,
    REQUEST_STATUS: '',
    REQ_CTL_NO: '',
    STOCK_ORDER_FLAG: 'N',
  };
}
