/*
 * Offers Ulda users at a branch a product action, whose code loads only on use.
 */
import { user } from '../../data/session/current';
import { catalogue } from '../../products/contributions';

catalogue.productActions.add({
  text: 'Default Suppliers',
  order: 50,
  when: () => user.isUldaUser && user.isBranch,
  handler: async (product) => (await import('./suppliers/suppliers-of-product')).showSuppliersOf(product),
});
