/*
 * Supplies the quantity field and the button that the catalogue shows around a price. The two
 * don't know each other: they meet in the product, whose quantity the field is bound to and the
 * button's handler passes on.
 */
import { bindings, Container, define, element, field } from '../../foundation/component';
import { Button } from '../../foundation/controls';
import { NumberField } from '../../components/fields';
import { Price } from '../../products/detail/price';
import type { Product } from '../../products/records/product';
import { areQuantitiesTaken } from '../common/taken-quantities';
import { addToCart } from './add-to-cart';
import './price-parts.css';

/** How many of the product are wanted. */
export class ProductQuantity extends define(Container, {
  type: 'om_product_quantity',
  settings: { product: null as Product | null },
  eConfig: { numQty: element(NumberField, { name: 'qty', placeholder: 'Qty.', minValue: 0.01 }) },
}) {
  static bindings = bindings<ProductQuantity>({
    numQty: { value: field((me: ProductQuantity) => me.getProduct(), 'qty') },
  });
}

export class ProductToCart extends define(Container, {
  type: 'om_product_to_cart',
  settings: { product: null as Product | null },
  eConfig: { btnAddToCart: element(Button, { text: 'Add to Cart', icon: 'shopping-cart', kind: 'go' }) },
}) {
  protected override ready() {
    super.ready();
    // The check starts from the surrounding price because the quantity field isn't inside this
    // component. If it fails, nothing is added; an empty or zero quantity that passes becomes 1 in
    // the called function.
    this.getBtnAddToCart()!.setHandler(() => {
      if (areQuantitiesTaken(this.up(Price))) return addToCart(this.getProduct());
    });
  }
}
