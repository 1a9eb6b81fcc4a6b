import { define, html, nothing } from '../../foundation/component';
import { writeDate } from '../../foundation/date-pattern';
import { dateFormats } from '../../foundation/settings';
import { photo } from '../../components/photo';
import { user } from '../../data/session/current';
import type { Product } from '../records/product';
import { ProductSection } from './product-section';
import { supportMarks } from './support-marks';

const fact = (name: string, value: unknown) =>
  html`<div>
    <dt>${name}</dt>
    <dd>${value}</dd>
  </div>`;

/** Picture and name, and the numbers to compare with those on the part. */
export class Summary extends define(ProductSection, { type: 'products_display_summary' }) {
  static css = 'section';

  #ownFacts(product: Product) {
    const { customerStockNo: csn, lastOrderedDate: date } = product;
    return html`${fact('TQNO #:', html`${product.tqno}${supportMarks(product)}`)}
    ${csn ? fact('CSN #:', csn) : nothing}
    ${date ? fact('Last Invoice Date:', writeDate(date, dateFormats.date)) : nothing}`;
  }

  protected override show(product: Product) {
    return html`<div class="lead">
        ${photo(product.fullSizeImagePath, 'big')}
        <div>
          <h2 class="name">${product.displayName}</h2>
          <p class="small">${product.shortDescription}</p>
        </div>
      </div>
      <dl class="plate">
        ${fact('TQ ITEM #:', product.itemNo)}
        ${fact('Manufacturer Description:', product.manufacturerDescription)}
        ${user.isLoggedIn ? this.#ownFacts(product) : nothing}
      </dl>`;
  }
}
