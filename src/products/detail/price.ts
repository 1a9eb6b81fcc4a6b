import { bindings, Container, define, element, html } from '../../foundation/component';
import { formatMoney } from '../../foundation/number';
import { Parts } from '../../components/contributions';
import { user } from '../../data/session/current';
import { catalogue } from '../contributions';
import type { Product } from '../records/product';
import { ProductSection } from './product-section';
import { inBrackets } from '../../foundation/text';

/** Null where the person has to call for it; staff see that there is none. */
export const knownPrice = ({ price }: Product) =>
  price !== null || user.isUldaUser ? formatMoney(price) : null;

/** The same, but empty while only another account's is known. */
export const priceText = (product: Product) => (product.isPricedElsewhere ? '' : knownPrice(product));

export class PriceDisplay extends define(ProductSection, { type: 'products_display_price' }) {
  protected override show(product: Product) {
    const price = priceText(product);
    if (price === null) return html`Call for Price`;
    return html`<span class="figure">${price}</span>
      <span class="soft">${price && inBrackets(product.uom)}</span>`;
  }
}

/** The price, and what other packages let people do with it. */
export class Price extends define(Container, {
  type: 'products_widget_price',
  settings: { product: null as Product | null },
  eConfig: {
    priceContainer: element(Container, { cls: 'pair' }),
    disPrice: element(PriceDisplay),
    beside: element(Parts, { of: catalogue.besidePrice }),
    below: element(Parts, { of: catalogue.belowPrice }),
  },
  eLayout: [{ name: 'priceContainer', children: ['disPrice', 'beside'] }, 'below'],
}) {
  static css = 'form';
  static bindings = bindings<Price>({
    hidden: (me) => !me.getProduct(),
    disPrice: { product: (me) => me.getProduct() },
    beside: { given: (me) => ({ product: me.getProduct() }) },
    below: { given: (me) => ({ product: me.getProduct() }) },
  });
}
