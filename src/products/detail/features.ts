/*
 * Lists a product's features and benefits, one bullet for each entry and in their given order,
 * under a fixed title with the product's name as the subtitle.
 */
import { bindings, define, html } from '../../foundation/component';
import type { Product } from '../records/product';
import { ProductSection } from './product-section';

export class Features extends define(ProductSection, {
  type: 'products_display_features',
  settings: { title: 'Product Features' },
}) {
  static css = 'scroll paper';
  static bindings = bindings<Features>({ subTitle: (me) => me.getProduct()?.displayName });

  protected override show({ featuresAndBenefits }: Product) {
    return html`<ul class="features">
      ${featuresAndBenefits.map((feature) => html`<li>${feature}</li>`)}
    </ul>`;
  }
}
