/*
 * Draws the buttons that lead on from a product: two of the catalogue's own and those that other
 * packages have added. They are merged by their order, and each one's page is wrapped in a handler
 * for the router. The conditions go along untouched to actionButtons, together with the product.
 */
import { create, define, html } from '../../foundation/component';
import { actionButtons } from '../../components/actions';
import { trackEvent } from '../../foundation/analytics';
import { router } from '../../foundation/router';
import { catalogue, type ProductAction } from '../contributions';
import { goToProducts } from '../links';
import type { Product } from '../records/product';
import { Features } from './features';
import { ProductSection } from './product-section';

const own: readonly ProductAction[] = [
  {
    text: 'Product Substitution',
    order: 10,
    when: (product) => product.productSubstitution,
    // Answers a function, as this leads to a search and not to a page made here.
    page: ({ itemNo, groupSerial: groupSerialNo, displayName: substitution, buyer }) => {
      trackEvent('Products/Detail/Substitute', [itemNo]);
      return () => goToProducts({ itemNo, groupSerialNo, substitution, ...buyer });
    },
  },
  {
    text: 'Product Features',
    order: 40,
    when: ({ featuresAndBenefits }) => featuresAndBenefits.length > 0,
    page: (product) => create(Features, { product }),
  },
];

/** Where a product leads: its substitutes, its features and what other packages know of it. */
export class Actions extends define(ProductSection, { type: 'products_widget_actions' }) {
  static css = 'form';

  protected override show(product: Product) {
    // Sorting works on a new array, so neither source is reordered. At equal order the catalogue's
    // own come first.
    const all = [...own, ...catalogue.productActions.all].sort((a, b) => a.order - b.order);
    const actions = all.map(({ page, ...action }) => ({
      ...action,
      // The page is made on a tap, not while drawing.
      handler: () => router.open(this, () => page(product)),
    }));
    return html`${actionButtons(actions, product, () => 'onward')}`;
  }
}
