/*
 * Base for the sections of a product's page. Without a product a section is hidden and its
 * template is empty, so show in a subclass can count on having one.
 */
import { bindings, define, Display, nothing, type Content } from '../../foundation/component';
import type { Product } from '../records/product';

/** A part of a product's page. */
export abstract class ProductSection extends define(Display, {
  type: 'product_section',
  settings: { product: null as Product | null },
}) {
  static tag = 'section';
  static bindings = bindings<ProductSection>({ hidden: (me) => !me.getProduct() });

  protected abstract show(product: Product): Content;

  override template(): Content {
    const product = this.getProduct();
    return product ? this.show(product) : nothing;
  }
}
