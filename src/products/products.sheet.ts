/*
 * Puts the list row, the summary, the price and the availability of a product on show, each with
 * an ordinary row, an `empty` one and a `long` one. The rows are plain objects in the server's
 * form; they pass through `Product.read` or a `Store` first, so the components get records with
 * conversions and defaults applied.
 */
import { specimen } from '../foundation/testing/specimen';
import { Store } from '../data/store';
import { Availability } from './detail/availability';
import { Price } from './detail/price';
import { Summary } from './detail/summary';
import { Product } from './records/product';
import { ProductList } from './results/product-list';

const bearing = {
  itemNo: '00471182',
  isActive: true,
  allDcInv: 4,
  manufacturerName: 'HALVORN',
  manufacturerPartNo: '6205-2RS C3',
  manufacturerDescription: '6205 2RS C3',
  customerStockNo: '10-4471',
  shortDescriptions: { en: 'Deep groove ball bearing, 25 × 52 × 15 mm, two contact seals' },
  thumbNailImagePath: '/torvek3/fsdb/images/item/bearing-00471182.svg',
  fullSizeImagePath: '/torvek3/fsdb/images/item/bearing-00471182.svg',
  unitPrice: 11.84,
  uomDescription: 'EACH',
};
/**
 * Has no price to fall back on either, as `bearing` names no `defaultSalesUnitPrice`.
 */
const bare = { ...bearing, unitPrice: undefined, thumbNailImagePath: '', fullSizeImagePath: '', allDcInv: 0 };
/**
 * The keys after the spread win. 'RB' is among the supported cost sources, so `hasCostSourceSSS`
 * is true here alone.
 */
const long = {
  ...bearing,
  manufacturerPartNo: '6205-2RS C3 WITH POLYAMIDE CAGE AND HIGH TEMPERATURE GREASE',
  unitPrice: 1250000,
  uomDescription: 'PACKAGE OF 100',
  isActive: false,
  costSource: 'RB',
};

const product = (row: object) => ({ product: Product.read(row) });
const list = (row: object) => ({ store: new Store({ model: Product, data: [row] }), height: 130 });

export default [
  specimen('Product in a list', ProductList, list(bearing), { empty: list(bare), long: list(long) }, true),
  specimen('Product summary', Summary, product(bearing), { empty: product(bare), long: product(long) }, true),
  specimen('Price', Price, product(bearing), { empty: product(bare), long: product(long) }, true),
  specimen(
    'Availability',
    Availability,
    product(bearing),
    { empty: product(bare), long: product(long) },
    true,
  ),
];
