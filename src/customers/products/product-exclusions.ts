/*
 * Shows the exceptions of an agreement in four columns. The store has no server source, so its
 * rows must be given when it is made. Sorting and searching are set up by the names of the
 * record's fields, while row and percent decide how the values look in a cell.
 */
import { each, number, record, text } from '../../data/record';
import { store } from '../../data/store';
import { List } from '../../components/list/list';
import { define, html } from '../../foundation/component';
import { formatNumber } from '../../foundation/number';
import { toProperCase } from '../../foundation/text';

/** A product group to which the prices of an agreement don't apply. */
export class ProductExclusion extends record('product_exclusion', {
  ...each(text(), ['MBP_PRODUCT_GROUP_DESC', 'MBP_PROD_GROUP_NO', 'MBP_SUPPLIER_NO']),
  MBP_GROSS_PROFIT_PCT: number({ allowNull: true }),
  MBP_SKIP_LOCK_PRICING: text(),
  ...each(text(), ['MBP_MAP_VOLUME', 'MBP_PGROUP_EX_EXIST', 'MBP_SUPPLIER_EX_EXIST', 'MBP_ZERO_KEYED']),
}) {}

/** Whoever makes one gives it the rows. */
export const ProductExclusions = store({ model: ProductExclusion });

/**
 * The sign follows only a number other than 0: 12.5 becomes 12.5%, while 0 and null stay as
 * formatNumber writes them.
 */
const percent = (value: number | null) =>
  `${formatNumber(value, { separators: true, decimals: 1 })}${value ? '%' : ''}`;

/** The exceptions of an agreement, searched and sorted here. */
export class ProductExclusionList extends define(List<ProductExclusion>, {
  type: 'customer_list_product_exclusions',
  settings: { title: 'Exceptions', disableTap: true },
  eConfig: {
    rowSearch: {
      placeholder: 'Search Product/Manufacturer',
      searched: ['MBP_PRODUCT_GROUP_DESC', 'MBP_SUPPLIER_NO'],
    },
    columnHeader: {
      headers: [
        { text: 'Product Group', sort: 'MBP_PRODUCT_GROUP_DESC' },
        { text: 'S', sort: 'MBP_SKIP_LOCK_PRICING', flex: '0 0 30px' },
        { text: 'Mfg ID', sort: 'MBP_SUPPLIER_NO', flex: '0 0 64px' },
        { text: 'GP%', sort: 'MBP_GROSS_PROFIT_PCT', isEnd: true, flex: '0 0 56px' },
      ],
      sorter: { property: 'MBP_PRODUCT_GROUP_DESC', direction: 'ASC' },
    },
  },
}) {
  protected override classOf() {
    return 'level';
  }

  /**
   * The cells repeat the order and the widths of the headers above, 30, 64 and 56 pixels after a
   * first one that takes the rest; change both together or the columns no longer line up. Proper
   * case is for display alone, and the record keeps its text. Each closing bracket stands right
   * before the next span, so no white space gets between the cells.
   */
  protected override row(exclusion: ProductExclusion) {
    return html`<span style="flex: 1">${toProperCase(exclusion.MBP_PRODUCT_GROUP_DESC)}</span
      ><span style="flex: 0 0 30px">${exclusion.MBP_SKIP_LOCK_PRICING}</span
      ><span class="code" style="flex: 0 0 64px">${exclusion.MBP_SUPPLIER_NO}</span
      ><span class="amount" style="flex: 0 0 56px">${percent(exclusion.MBP_GROSS_PROFIT_PCT)}</span>`;
  }
}
