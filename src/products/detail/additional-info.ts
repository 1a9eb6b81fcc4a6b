import { define, html, nothing } from '../../foundation/component';
import type { Product } from '../records/product';
import { ProductSection } from './product-section';

export class AdditionalInfo extends define(ProductSection, { type: 'products_display_additional_info' }) {
  static css = 'section';

  protected override show({ countryOfOrigin, isHazardous }: Product) {
    return html`<dl class="facts">
      <dt>COUNTRY OF ORIGIN:</dt>
      <dd>${countryOfOrigin}</dd>
      ${
        isHazardous
          ? html`<dt>DOT Shipping Hazard:</dt>
              <dd>yes</dd>`
          : nothing
      }
    </dl>`;
  }
}
