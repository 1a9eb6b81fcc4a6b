import { Contributions, type Part } from '../components/contributions';
import type { Action } from '../components/actions';
import type { Values } from '../data/request/operation';
import type { Opened } from '../foundation/router';
import type { Product } from './records/product';

/** A button below a product's price that leads on. */
export interface ProductAction extends Omit<Action<Product>, 'handler'> {
  /** Its place among the others; the catalogue's own are 10 (substitutes) and 40 (features). */
  readonly order: number;
  /** Where it leads, unless the person goes elsewhere while that is on its way. */
  readonly page: (product: Product) => Opened | Promise<Opened>;
}

type ProductPart = Part<{ product: Product | null }>;
type SearchPart = Part<{ searchTerm: string }>;

/** Where other packages add to the catalogue; it knows none of them. */
export const catalogue = {
  /** Parameters of every search and product page, unless the search has its own. */
  searchParams: new Contributions<() => Values | null>(),
  /** Buttons behind a product of a list that is swiped aside. */
  productSwipeActions: new Contributions<Action<Product>>(),
  /** Buttons on the page of a product. */
  productActions: new Contributions<ProductAction>(),
  /** In the line of a product's price, and below it. */
  besidePrice: new Contributions<ProductPart>(),
  belowPrice: new Contributions<ProductPart>(),
  /** What a person can do when nothing was found, and buttons at the foot of that page. */
  noResults: new Contributions<SearchPart>(),
  noResultsFooter: new Contributions<SearchPart>(),
};

/** What is asked for, with what other packages add at this moment. */
export const withContributed = <Params extends Values>(params: Params): Params =>
  Object.assign({}, ...catalogue.searchParams.all.map((find) => find()), params);
