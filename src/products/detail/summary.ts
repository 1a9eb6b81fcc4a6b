/*
 * Heads a product's page with picture, name and description above a plate of labelled values. Two
 * rows are there for everybody, and ownNumbers adds three for people who are logged in. The rows
 * reach plate as pairs of label and value, in the order written here.
 */
import { define, html } from '../../foundation/component';
import { writeDate } from '../../foundation/date-pattern';
import { dateFormats } from '../../foundation/settings';
import { plate, type Labelled } from '../../components/displays/labelled';
import { photo } from '../../components/photo';
import { user } from '../../data/session/current';
import type { Product } from '../records/product';
import { ProductSection } from './product-section';
import { supportMarks } from './support-marks';

/** What signed-in people see beside the catalogue's own numbers. */
function ownNumbers(product: Product): readonly Labelled[] {
  const { tqno, customerStockNo, lastOrderedDate: date } = product;
  // An empty customerStockNo becomes null, and without a lastOrderedDate writeDate isn't called.
  // Both rows stay in the array all the same, so it is for plate to deal with their empty values.
  return [
    ['TQNO #:', html`${tqno}${supportMarks(product)}`],
    ['CSN #:', customerStockNo || null],
    ['Last Invoice Date:', date && writeDate(date, dateFormats.date)],
  ];
}

/** Picture and name, and the numbers to compare with those on the part. */
export class Summary extends define(ProductSection, { type: 'products_display_summary' }) {
  static css = 'section';

  protected override show(product: Product) {
    return html`<div class="lead">
        ${photo(product.fullSizeImagePath, 'big')}
        <div>
          <h2 class="name">${product.displayName}</h2>
          <p class="small">${product.shortDescription}</p>
        </div>
      </div>
      ${plate([
        ['TQ ITEM #:', product.itemNo],
        ['Manufacturer Description:', product.manufacturerDescription],
        ...(user.isLoggedIn ? ownNumbers(product) : []),
      ])}`;
  }
}
