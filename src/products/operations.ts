import { operation, type Operation } from '../data/request/operation';
import { serverSource } from '../data/request/server-source';
import { service } from '../data/request/service';
import { withContributed } from './contributions';

export const torvekMobileSOLRSearch = service({
  /** Products, brands or categories, whatever the parameters lead to. */
  products: operation({
    name: 'TorvekMobileSOLRSearch.Products',
    shows: [],
    options: { isForAnybody: true },
  }),
  productDetail: operation({
    name: 'TorvekMobileSOLRSearch.ProductDetail',
    shows: [],
    required: ['itemNo'],
  }),
});

/** Loads one of the lists of a search again. */
export const searchSource = (rows: string, more: Pick<Operation, 'count' | 'complete'> = {}) =>
  serverSource({
    ...torvekMobileSOLRSearch.products.operation,
    prepare: withContributed,
    rows,
    count: `${rows}.length`,
    ...more,
  });
