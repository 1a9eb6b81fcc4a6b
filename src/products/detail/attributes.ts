import { define, html } from '../../foundation/component';
import type { Product } from '../records/product';
import { ProductSection } from './product-section';

/** The data sheet. */
export class AttributeSheet extends define(ProductSection, { type: 'products_widget_attributes' }) {
  static css = 'section';

  protected override show({ attributes }: Product) {
    return html`<h3 class="heading">Product Description</h3>
      <dl class="specs striped">
        ${attributes.rows.map(
          ({ displayName, value }) =>
            html`<div>
              <dt>${displayName}</dt>
              <dd>${value}</dd>
            </div>`,
        )}
      </dl>`;
  }
}
