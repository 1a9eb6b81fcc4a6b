import { link } from '../foundation/router';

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

/** Each opens a page of the catalogue from anywhere; `index.ts` says which. */
export const goToProducts = link('products', {} as ProductsQuery);
export const goToProduct = link('products/detail', {} as ProductQuery);
export const goToAvailability = link('products/availability', {} as AvailabilityQuery);
