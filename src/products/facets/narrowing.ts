import { holdMask } from '../../data/request/view-mask';
import { isOn } from '../../data/store/filter';
import { generateFacetFilter, type FacetFilter } from './facet-filter';
import type { Product } from '../records/product';
import type { SolrResponse } from '../records/solr-response';

/** Whether there is something to narrow a search by, or to take back. */
export const canNarrow = ({ itemList, facets }: SolrResponse) =>
  !!itemList && (!!facets || !!itemList.params.isFilterByInStock || itemList.filters.some(isOn));

/**
 * Narrows what a search found, and keeps what stands beside the products up to date with them. When a single
 * product is left, that one opens, and what was there before it was narrowed comes back.
 */
export class Narrowing {
  #undo: (() => void) | null = null;
  readonly #unfollow: () => void;

  constructor(
    readonly response: SolrResponse,
    private readonly open: (product: Product) => void,
  ) {
    this.#unfollow = this.products.on('load', (_store, [first], success) => {
      if (success) this.#loaded(first === this.products.rows[0]);
    });
  }

  get products() {
    return this.response.itemList!;
  }

  get isInStockOnly() {
    return !!this.products.params.isFilterByInStock;
  }

  /** Of what is left, the server may name no facets. */
  get hasChosen() {
    const { facets } = this.response;
    return facets ? facets.rows.some((category) => category.selectedCount) : this.products.filters.some(isOn);
  }

  /** Loads the products that have one of these values, and whatever was chosen in other categories. */
  choose(name: string, values: readonly string[]) {
    if (this.#mark(name, values)) return this.#filter(generateFacetFilter(this.response.facets!));
  }

  /** Any value of the category will do again. */
  clear(name: string) {
    if (this.#mark(name, []))
      return this.#filter({ ...generateFacetFilter(this.response.facets!), [name]: [] });
  }

  clearAll() {
    return this.#filter(null);
  }

  setInStockOnly(isOn: boolean) {
    const set = (isWanted: boolean) => this.products.setParams('isFilterByInStock', isWanted || null);
    const wasOn = this.isInStockOnly;
    set(isOn);
    return this.#load(() => set(wasOn));
  }

  /** False when the facets have changed meanwhile and have no such category any more. */
  #mark(name: string, chosen: readonly string[]): boolean {
    const [category] = this.response.facets?.getWhere('name', name) ?? [];
    if (!category) return false;
    const facets: { value: string }[] = category.get('values', true);
    const { filters } = this.products;
    const showRowsAgain = this.products.remember();
    this.#undo = () => {
      category.set('values', facets);
      this.products.setFilters(filters);
      showRowsAgain();
    };
    category.set(
      'values',
      facets.map((facet) => ({ ...facet, appliedToSearch: chosen.includes(facet.value) })),
    );
    return true;
  }

  #filter(value: FacetFilter | null) {
    const { filters } = this.products;
    const takeBack = this.#undo ?? (() => this.products.setFilters(filters));
    this.products.filter({ property: 'facetList', value });
    return this.#load(takeBack);
  }

  /** What couldn't be loaded, or was given up on the way back, isn't shown as chosen. */
  async #load(takeBack: () => void) {
    const uncover = holdMask(undefined, () => this.products.endLoading());
    const { success } = await this.products.reload().finally(uncover);
    if (!success) takeBack();
    this.#undo = null;
  }

  #loaded(isFromFirst: boolean) {
    const { products } = this;
    const [product] = products.rows;
    // One that was the only one before is open already.
    if (products.totalCount === 1 && product && this.response.itemCount !== 1) {
      this.#undo?.();
      this.open(product);
    } else this.response.renew(products.reply, isFromFirst);
  }

  end() {
    this.#unfollow();
  }
}
