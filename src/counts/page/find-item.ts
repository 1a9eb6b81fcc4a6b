import { searchTextOf } from '../../components/barcode';
import type { Group } from '../records/group';
import type { Item } from '../records/item';

const names = ['ITEM_NO', 'SHOWN_TQNO', 'CUSTOMER_STOCK_NO', 'UPC_NO', 'BARCODE_VALUE'] as const;

/** People leave out the zeros at the beginning of a number; scanners do too, or send one more. */
const withoutZeros = (code: string) => code.replace(/^0+/, '');

/** An item may lie in several bins: whoever names it again is at the next one. */
const openFirst = (items: readonly Item[]) => [...items.filter((item) => !item.IS_UPDATED), ...items];

/**
 * The item that a typed or scanned text names, also one that a filter hides. A further barcode may go on after the
 * text, but only where nothing is called exactly so.
 */
export function findItem({ ITEMS, ITEM_BARCODES }: Pick<Group, 'ITEMS' | 'ITEM_BARCODES'>, text: string) {
  // Scanners that are keyboards type also the address of an item's page.
  const wanted = (searchTextOf(text) ?? text).trim().toLowerCase();
  if (!wanted) return null;
  const figures = withoutZeros(wanted);
  const items = [...openFirst(ITEMS.rows), ...openFirst(ITEMS.allRows)];
  const itemOf = (isMeant: (barcode: string) => boolean): Item | undefined => {
    const meant = ITEM_BARCODES.allRows.filter(({ BARCODE_VALUE }) => isMeant(BARCODE_VALUE.toLowerCase()));
    return meant.map(({ ITEM_NO }) => items.find((item) => item.ITEM_NO === ITEM_NO)).find(Boolean);
  };
  return (
    items.find((item) => names.some((name) => item[name].toLowerCase() === wanted)) ??
    itemOf((barcode) => barcode === wanted) ??
    itemOf((barcode) => barcode.startsWith(wanted)) ??
    items.find((item) => figures && [item.ITEM_NO, item.UPC_NO].map(withoutZeros).includes(figures)) ??
    null
  );
}
