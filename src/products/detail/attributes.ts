/*
 * Shows a product's attributes as a sheet of names and values, in the order of their rows.
 */
import { define, html } from '../../foundation/component';
import { specs } from '../../components/displays/labelled';
import type { Product } from '../records/product';
import { ProductSection } from './product-section';

/** The data sheet. */
export class AttributeSheet extends define(ProductSection, { type: 'products_widget_attributes' }) {
  static css = 'section';

  protected override show({ attributes }: Product) {
    // Each row is cut down to the pair that specs takes.
    return html`<h3 class="heading">Product Description</h3>
      ${specs(attributes.rows.map(({ displayName, value }) => [displayName, value]))}`;
  }
}
