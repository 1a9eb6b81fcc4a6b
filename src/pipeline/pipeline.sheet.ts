/*
 * Shows the product group tree as specimens: a small one, one with long names and chosen groups,
 * and one without data.
 */
import { ProductGroupCode } from '../data/code-lists/code-records';
import { TreeStore } from '../data/store';
import { specimen, type Specimen } from '../foundation/testing/specimen';
import { ProductGroupTree } from './sections/product-group-tree';

/**
 * A group without children is a leaf, so that the tree has nothing to open there.
 */
const group = (id: string, text: string, children: readonly object[] = []) => ({
  id,
  text,
  children,
  leaf: !children.length,
});
const groups = () => {
  const store = new TreeStore<any>({
    model: ProductGroupCode,
    data: [
      group('0', 'All Product Groups', [
        group('1', 'Bearings', [
          group('11', 'Ball bearings'),
          group('12', 'Mounted bearings and their housings'),
        ]),
        group('2', 'Power transmission'),
      ]),
    ],
  });
  store.setExpanded(store.allRows[0], true);
  store.setExpanded(store.allRows[0].children[0], true);
  return store;
};
/**
 * Built once and shared, because the chosen records must be those of the store shown. The first
 * specimen gets a tree of its own.
 */
const store = groups();

export default [
  specimen(
    'Product groups',
    ProductGroupTree,
    { store: groups(), height: 320 },
    {
      long: { store, chosen: [store.rows[2], store.rows[3]] },
      empty: { store: new TreeStore({ model: ProductGroupCode as any }) },
    },
    true,
  ),
] satisfies Specimen[];
