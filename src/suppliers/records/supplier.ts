import { any, boolean, each, flag, number, record, SharedRecords, text } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import type { ServiceOptions } from '../../data/request/service';
import { user } from '../../data/session/current';
import { store } from '../../data/store';
import { allPages } from '../../data/store/paged';
import { SortList, type SortValue } from '../../components/sorting';
import { element } from '../../foundation/component';
import { dashed, toLower, toProperCase } from '../../foundation/text';
import { bookmarkedSuppliers, supplierSearch, supplierService } from '../operations';

/** One location of a supplier, with the manufacturer whose goods it sells, if they have one. */
export class Supplier extends record(
  'supplier',
  {
    SUP_LOC_NO: text(),
    SUP_LOC_NAME: text({ convert: toProperCase }),
    ...each(text(), ['SUP_ADDR_LINE_1', 'SUP_ADDR_LINE_2', 'SUP_ADDR_LINE_3', 'SUP_CITY', 'SUP_STATE']),
    ...each(text(), ['SUP_ZIP', 'SUP_ZIP_PLUS_4', 'SUP_COUNTRY', 'SUP_PHONE_1', 'SUPPLIER_DEADLINE']),
    SUP_INTERNET_ID: text({ convert: toLower }),
    AP_SUPPLIER_LOC: text(),
    PO_DOLLAR_MIN: number(),
    /** Whether it is connected with the distributor's own ordering. */
    SUP_CON_CAPABLE: flag(),
    BOOKMARKED: flag(),
    ...each(text(), ['MFR_CTL_NO', 'MFR_NAME', 'ENTERPRISE_NO', 'ENTERPRISE_NAME']),
    MFR_PO_DOLLAR_MIN: number(),
    MFR_SUPPLIER_CONNECT: flag(),
    ...each(boolean(), ['hasNotebook', 'hasMfrNotebook', 'hasContactNotebook']),
  },
  { idProperty: 'SUP_LOC_NO' },
) {
  get display() {
    return dashed(this.SUP_LOC_NO, this.SUP_LOC_NAME);
  }
}

class SupplierSort extends record('supplier_sort', {
  sort: any<SortValue | null>({
    isSort: true,
    inputConfig: element(SortList, {
      fields: [
        { text: 'Supplier Name', value: 'SUP_LOC_NAME' },
        { text: 'Supplier No.', value: 'SUP_LOC_NO' },
      ],
    }),
  }),
}) {}

/** What one page learns of a supplier or changes, all show. */
const shared = new SharedRecords();
user.on('user_changed', (_user, { idChanged }) => {
  if (idChanged) shared.clear();
});

const rows = { model: Supplier, shared, sortModel: SupplierSort, paging: true };

/** As the reply names no total, no further page would follow: all are asked for at once. */
export const Suppliers = store({
  ...rows,
  source: serverSource(supplierSearch),
  pageSize: allPages.limit,
});
export const BookmarkedSuppliers = store({
  ...rows,
  source: serverSource(bookmarkedSuppliers),
  filters: [{ property: 'BOOKMARKED', value: true }],
});

/** Asks the server; null for a number that it doesn't know, undefined without an answer. */
export async function loadSupplier(
  number: string,
  options?: ServiceOptions,
): Promise<Supplier | null | undefined> {
  const { success, data } = await supplierService.getSupplier({ P_SUP_LOC_NO: number }, options);
  if (!success) return undefined;
  return data.SUP_LOC_NO ? shared.read(Supplier, data) : null;
}

/** The one that a page has shown already, or the server's. */
export const findSupplier = async (number: string) =>
  shared.find(Supplier, number) ?? (await loadSupplier(number));

/** Bookmarks a supplier, or takes its bookmark away. */
export async function toggleBookmark(supplier: Supplier) {
  const { SUP_LOC_NO: supplierNo, BOOKMARKED } = supplier;
  const { addSupplierBookmark, removeSupplierBookmark } = supplierService;
  const { success } = await (BOOKMARKED ? removeSupplierBookmark : addSupplierBookmark)({ supplierNo });
  if (success) supplier.set({ BOOKMARKED: !BOOKMARKED }, { dirty: false });
}
