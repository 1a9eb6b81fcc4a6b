import { serverSource } from '../../data/request/server-source';
import { each, number, record, text } from '../../data/record';
import { store } from '../../data/store';
import { salesByGroup } from '../operations';

/** In percent of the year before; a negative one turns the sign. */
export function changeOf(now: number, before: number) {
  if (before) return (100 * (now - before)) / before;
  return 100 * Math.sign(now);
}

/** What an account has bought of a product group. */
export class ProductGroup extends record('product group sales', {
  ...each(text(), ['DESCRIPTION', 'SHORT_DESC', 'EXT_PROD_TYPE', 'TAXONOMY_ID']),
  /** "C" for the company's core, "I" for industrial supplies. */
  VIEW_TYPE: text(),
  ...each(number(), ['SALES', 'SALES_PREV']),
}) {
  get CHANGE_PCT() {
    return changeOf(this.SALES, this.SALES_PREV);
  }
}

export const ProductGroups = store({ model: ProductGroup, source: serverSource(salesByGroup) });
