/*
 * Names the server's operations for suppliers, their contacts, manufacturers and notebooks, with
 * the parameters they require. `shows` and `changes` tie them together: an operation that changes
 * `notes` or `supplier bookmarks` concerns those that show the same word, so the words must match
 * exactly. Variants of one server call are made with `fixed`, which lays set values over those of
 * the caller. Replies are reshaped by `complete` where a caller needs one object instead of rows.
 */
import { parseDate } from '../foundation/date-pattern';
import { operation, type AnyReply, type Operation, type Values } from '../data/request/operation';
import { service } from '../data/request/service';
import { joinLines, withoutReturns } from '../data/services/notebook';

/** Values that no caller can change. */
const fixed = <const Row extends Operation>(row: Row, values: Values) => ({
  ...row,
  // The row's own `prepare` runs first and the fixed values are spread last, so they win. A caller
  // who passes `action: 'remove'` to `addSupplierBookmark` still sends `new`.
  prepare: (params: Values) => ({ ...(row.prepare?.(params) ?? params), ...values }),
});

export const supplierSearch = operation({
  name: 'TorvekMobileSearch.SupplierSearch',
  shows: [],
  rows: 'results',
  // It names no total: what has come is all there is.
  count: 'results.length',
});
export const bookmarkedSuppliers = operation({
  name: 'TorvekMobileSupplier.BookmarkedSuppliers',
  shows: ['supplier bookmarks'],
  required: ['tqLoc'],
});
export const supplierContacts = operation({
  name: 'Supplier.Contacts',
  shows: ['supplier contacts'],
  required: ['P_SUP_LOC_NO'],
  count: 'rows_total',
});
export const increaseLetters = operation({
  name: 'Manufacturer.VendorIncreases',
  shows: [],
  required: ['mfrCtlNo'],
});
export const approvedVendors = operation({ name: 'VendorMaintenance.ApprovedVendors', shows: [] });

/** A PDF, fetched by its address. */
export const increaseLetter = operation({ name: 'Manufacturer.PriceIncreaseLetter', shows: [] });

/**
 * Adding and removing share this row and differ in `action` alone.
 */
const bookmark = operation({
  name: 'Supplier.UpdateBookmarkedSupplier',
  changes: ['supplier bookmarks'],
  required: ['supplierNo'],
});
/**
 * Common to the three changes of a contact. Each of them replaces `required` as a whole, which is
 * why `tqLoc` and `supLocNo` are repeated there; changing or removing also needs `seqNo`, which
 * tells the contact from others.
 */
const contact = operation({
  name: 'Supplier.Update',
  changes: ['supplier contacts'],
  required: ['tqLoc', 'supLocNo'],
});

export const supplierService = service({
  /** What is known beside the row stands in `singles`. */
  getSupplier: operation({
    name: 'TorvekMobileSearch.SupplierProfile',
    shows: ['notes', 'supplier bookmarks'],
    required: ['P_SUP_LOC_NO'],
    // Merges the first result with the singles: `{ SUP_LOC_NO: '00071' }` and `{ hasNotebook: true
    // }` become one object. A single wins over a field of the same name, and a reply without
    // results leaves the singles alone.
    complete: ({ results, singles }: AnyReply) => ({ ...results?.[0], ...singles }),
  }),
  getCurrentBusPeriod: operation({
    name: 'InventoryAnalysis.CurrentBusPeriod',
    shows: [],
    options: { mask: false },
  }),
  getManufacturerInventoryReport: operation({
    name: 'InventoryAnalysis.InventoryAnalysisReportList',
    shows: [],
    required: ['invManufacturerFilter'],
    options: { mask: false },
  }),
  addSupplierBookmark: fixed(bookmark, { action: 'new' }),
  removeSupplierBookmark: fixed(bookmark, { action: 'remove' }),
  addSupplierContact: fixed(
    { ...contact, adds: true, required: ['tqLoc', 'supLocNo', 'contactName', 'priSecCde', 'contactType'] },
    { action: 'insert' },
  ),
  updateSupplierContact: fixed(
    { ...contact, required: ['tqLoc', 'supLocNo', 'seqNo'] },
    { action: 'update' },
  ),
  removeSupplierContact: fixed(
    { ...contact, required: ['tqLoc', 'supLocNo', 'seqNo'] },
    { action: 'delete' },
  ),
});

/** "2024-11-30 08:01:59.000001" in an order that also tells microseconds apart. */
const isLater = (stamp: string, than: string) => {
  // A date keeps milliseconds at most, so this settles all but the finest differences. A stamp
  // that gives no date counts as time 0.
  const [time, before] = [stamp, than].map((each) => parseDate(each, 'Y-m-d H:i:s.u')?.getTime() ?? 0);
  // Takes the digits after the last point as a fraction of a second: `08:01:59.000001` gives
  // 0.000001, and a stamp without a point gives 0.
  const fraction = (text: string) => Number(/\.\d*$/.exec(text)?.[0] ?? 0);
  // The fraction decides only between equal times: `.000002` is later than `.000001` although both
  // fall into the same millisecond. Equal stamps aren't later than each other.
  return time! > before! || (time === before && fraction(stamp) > fraction(than));
};

/** The text of all lines, with the stamp of the newest. */
function parseNotebook(reply: AnyReply) {
  // The defaults cover a reply from which no lines could be joined: the text is then empty and
  // there are no stamps.
  const { rows = [], NOTEBOOK_TEXT = '' } = joinLines(reply) ?? {};
  const stamps = rows.map(({ LAST_UPD_TMSTMP }) => String(LAST_UPD_TMSTMP ?? ''));
  // Goes through all rows instead of relying on their order. Without rows the stamp remains empty.
  const newest = stamps.reduce((latest, stamp) => (isLater(stamp, latest) ? stamp : latest), '');
  return { NOTEBOOK_TEXT, LAST_UPD_TMSTMP: newest };
}

/**
 * Serves the notebook of the supplier and that of its contacts; `nbType` tells the server which is
 * meant.
 */
const ofSupplier = operation({
  name: 'Notebook.SupplierNotebook',
  shows: ['notes'],
  required: ['supLocNo'],
  complete: parseNotebook,
});
const ofManufacturer = operation({
  name: 'Notebook.MfrNotebook',
  shows: ['notes'],
  required: ['mfrCtlNo'],
  complete: parseNotebook,
});
/**
 * Shared by both updates. `fixed` runs it before laying the notebook type and the action over its
 * result.
 */
const prepare = withoutReturns('notebook_Text');
/**
 * Saving and deleting both go through this row, so `notebook_Text` is listed as required for
 * either.
 */
const changeOfSupplier = operation({
  name: 'Notebook.SupplierNotebookUpdate',
  changes: ['notes'],
  required: ['supLocNo', 'notebook_Text'],
  prepare,
});
const changeOfManufacturer = operation({
  name: 'Notebook.MfrNotebookUpdate',
  changes: ['notes'],
  required: ['mfrCtlNo', 'notebook_Text'],
  prepare,
});

/**
 * These pieces are spread into the fixed values below, one for whose notebook it is and one for
 * what is done with it.
 */
const supplier = { nbType: 'SL' };
const people = { nbType: 'SC' };
const manufacturer = { nbType: 'MF' };
const saved = { notebook_Action: 'Save' };
const deleted = { notebook_Action: 'Delete' };

/** The texts that are kept about a supplier, about the people there, and about its manufacturer. */
export const supplierNotebook = service({
  getSupplierNotebook: fixed(ofSupplier, supplier),
  getSupplierContactNotebook: fixed(ofSupplier, people),
  getManufacturerNotebook: fixed(ofManufacturer, manufacturer),
  updateSupplierNotebook: fixed(changeOfSupplier, { ...supplier, ...saved }),
  updateSupplierContactNotebook: fixed(changeOfSupplier, { ...people, ...saved }),
  updateManufacturerNotebook: fixed(changeOfManufacturer, { ...manufacturer, ...saved }),
  deleteSupplierNotebook: fixed(changeOfSupplier, { ...supplier, ...deleted }),
  deleteSupplierContactNotebook: fixed(changeOfSupplier, { ...people, ...deleted }),
  deleteManufacturerNotebook: fixed(changeOfManufacturer, { ...manufacturer, ...deleted }),
});
