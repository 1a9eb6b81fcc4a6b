/*
 * Shows a product's country of origin and its shipping hazard as labelled facts.
 */
import { define } from '../../foundation/component';
import { facts } from '../../components/displays/labelled';
import type { Product } from '../records/product';
import { ProductSection } from './product-section';

export class AdditionalInfo extends define(ProductSection, { type: 'products_display_additional_info' }) {
  static css = 'section';

  protected override show({ countryOfOrigin, isHazardous }: Product) {
    // Goods without a hazard give null as the value, not the word 'no'.
    return facts([
      ['COUNTRY OF ORIGIN:', countryOfOrigin],
      ['DOT Shipping Hazard:', isHazardous ? 'yes' : null],
    ]);
  }
}
