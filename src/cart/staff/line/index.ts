/*
 * Offers the default suppliers on a product's page, and loads their code only when they are
 * opened.
 */
import { user } from '../../../data/session/current';
import { catalogue } from '../../../products/contributions';

catalogue.productActions.add({
  text: 'Default Suppliers',
  order: 50,
  when: () => user.isUldaUser && user.isBranch,
  page: async (product) => (await import('./suppliers/suppliers-of-product')).suppliersPage(product),
});
