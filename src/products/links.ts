import { toQueryString } from '../foundation/query-string';
import { router, type RedirectOptions } from '../foundation/router';

/** What products are looked for by; a search within a page keeps what that page was found by. */
export interface ProductsQuery {
  readonly searchTerm?: string;
  readonly taxonomyPath?: string;
  readonly mfrCtlNo?: string;
  readonly mfrName?: string;
  /** With `groupSerialNo`: what can take the place of the item. */
  readonly itemNo?: string;
  readonly groupSerialNo?: string;
  /** For whom prices and stock are shown. */
  readonly customerNo?: string;
  readonly tqLoc?: string;
  /** Name of the product whose substitutes are wanted. */
  readonly substitution?: string;
  /** Categories without a search box. */
  readonly simple?: boolean;
}

export type ProductQuery = Pick<ProductsQuery, 'customerNo' | 'tqLoc'> & { readonly itemNo: string };

export interface AvailabilityQuery {
  readonly itemNo: string;
  readonly mfrCtlNo: string;
  readonly groupSerial: string;
  readonly name: string;
}

const link =
  <Query extends object>(path: string) =>
  (query: Query, options?: RedirectOptions) =>
    router.redirectTo(`${path}?${toQueryString(query)}`, options);

/** Each opens a page of the catalogue by its link, from anywhere. */
export const goToProducts = link<ProductsQuery>('products');
export const goToProduct = link<ProductQuery>('products/detail');
export const goToAvailability = link<AvailabilityQuery>('products/availability');
