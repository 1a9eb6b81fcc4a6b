/*
 * Sets out the cart line, the item in own words and the express order as specimens, the first two
 * with variants for unusual content. The lines are made from one sample product.
 */
import { specimen } from '../foundation/testing/specimen';
import { CartItem } from './customer/cart-item';
import { ExpressOrderEntry } from './express/entry';
import { CartItemView } from './common/cart-item-view';
import { OwnWords } from './in-catalogue/own-words';

const bearing = {
  itemNo: '00471182',
  manufacturerName: 'HALVORN',
  manufacturerPartNo: '6205-2RS C3',
  manufacturerDescription: '6205 2RS C3',
  shortDescriptions: { en: 'Deep groove ball bearing, 25 × 52 × 15 mm, two contact seals' },
  thumbNailImagePath: '/torvek3/fsdb/images/item/bearing-00471182.svg',
  unitPrice: 11.84,
  qty: 120,
};
/**
 * What is passed in wins over the sample: line({ qty: null }) keeps the bearing but loses its 120.
 * Each call reads a new record, so variants share none.
 */
const line = (more: object = {}) => ({ record: CartItem.read({ ...bearing, ...more }) });
const words = 'Replacement for the belt of the dryer on the fan side, with the old number 10-4471';

/**
 * Read-only shows the quantity as text and drops the remove button; a null quantity gets its field
 * marked as missing.
 */
export default [
  specimen(
    'Line of a cart',
    CartItemView,
    line({ custComment: 'Dryer 2, fan side' }),
    {
      disabled: { ...line(), readOnly: true },
      wrong: line({ qty: null }),
      empty: line({ unitPrice: null, thumbNailImagePath: '', shortDescriptions: {} }),
      long: line({
        unitPrice: 1250000,
        manufacturerPartNo: words,
        custComment: words,
        customerStockNo: words,
      }),
    },
    true,
  ),
  specimen('Item in own words', OwnWords, { searchTerm: '' }, { long: { searchTerm: words } }, true),
  specimen('Express order', ExpressOrderEntry, {}, {}, true),
];
