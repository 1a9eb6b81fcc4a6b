/*
 * Shows what one SolrResponse holds: a tab for the products, one for those found by the customer's
 * stock numbers, or the message that there is nothing. The getters at the end read the response,
 * and the bindings derive titles, tabs and stores from them. A new response also replaces the
 * narrowing and drops the facet panel that worked on the old one. When the page is renewed, the
 * lists are asked again under a mask.
 */
import { bindings, create, define, element } from '../../foundation/component';
import { TabPanel } from '../../foundation/controls';
import { holdMask } from '../../data/request/view-mask';
import { screen } from '../../foundation/screen';
import { PricedPage } from '../browse/priced-page';
import { FacetsPanel } from '../facets/facets-panel';
import { canNarrow, Narrowing } from '../facets/narrowing';
import { goToProduct } from '../links';
import type { Product } from '../records/product';
import type { SolrResponse } from '../records/solr-response';
import { NoResults } from './no-results';
import { ProductList } from './product-list';

/**
 * A search term wins over a category, and a category over a substitution. A search for "seal"
 * gives "Search Results" with "seal" below; the path "Bearings>Ball" gives "Ball", with the brand
 * or else the substituted product below.
 */
function titlesOf({ searchParams, substitution }: SolrResponse) {
  const { searchTerm, taxonomyPath, mfrName } = searchParams as Record<string, string | undefined>;
  if (searchTerm?.trim()) return { title: 'Search Results', subTitle: searchTerm };
  const subTitle = mfrName || substitution;
  if (taxonomyPath?.trim()) return { title: taxonomyPath.split('>').at(-1), subTitle };
  return { title: substitution ? 'Substitutes For' : undefined, subTitle };
}

/** The products that a search found, and those that it found by the customer's own stock numbers. */
export class ProductListPage extends define(PricedPage, {
  type: 'products_page_product',
  settings: {
    title: 'Products',
    /** The product that stands beside the list. */
    shown: null as Product | null,
  },
  eConfig: {
    tabPanel: element(TabPanel, { bar: 'top' }),
    productList: element(ProductList, { title: 'Products' }),
    csnProductList: element(ProductList, { title: 'CSN' }),
    noResultsWidget: element(NoResults, { title: 'No Results' }),
  },
  eLayout: [
    'searchBox',
    'disBuyer',
    { name: 'tabPanel', children: ['productList', 'csnProductList', 'noResultsWidget'] },
  ],
}) {
  static bindings = bindings<ProductListPage>({
    title: (me) => me.titles?.title,
    subTitle: (me) => me.titles?.subTitle,
    showAction: (me) => !!me.getSolrResponse() && canNarrow(me.getSolrResponse()!),
    // Beside a product there is no room for it.
    searchBox: { when: (me) => !screen.isWide || me.isEmpty },
    productList: { when: (me) => !!me.products, store: (me) => me.products, shown: (me) => me.getShown() },
    csnProductList: {
      when: (me) => !!me.csnProducts,
      store: (me) => me.csnProducts,
      shown: (me) => me.getShown(),
    },
    noResultsWidget: {
      when: (me) => me.isEmpty,
      // As it was typed, not as the server read it.
      searchTerm: (me) => me.getSolrResponse()?.searchParams.searchTerm as string | undefined,
    },
  });

  #narrowing: Narrowing | null = null;
  #facetPanel: FacetsPanel | null = null;

  protected override ready() {
    super.ready();
    this.on('btn_action_tap', () => this.#toggleFacets());
  }

  /**
   * The old narrowing has to end before the field is overwritten, or nothing would hold it any
   * more to end it. A response without products gets none, as there is nothing to filter.
   */
  updateSolrResponse(response: SolrResponse | null) {
    this.#stopNarrowing();
    this.#narrowing = response?.itemList
      ? new Narrowing(response, (product) => this.#openHit(product))
      : null;
  }

  protected override async renew() {
    const uncover = holdMask();
    try {
      // Whoever has read on stays where they are.
      const renewed = this.products?.renew({ unseen: true, byItself: false }) ?? this.csnProducts?.reload();
      const outcome = await renewed;
      return outcome?.success ?? true;
    } finally {
      // Also after an error, or the mask would stay over the page.
      uncover();
    }
  }

  #toggleFacets() {
    // Made at the first tap and kept for the next ones. After a new response the field is null
    // again, so the next tap makes a panel for the new narrowing.
    this.#facetPanel ??= create(FacetsPanel, { narrowing: this.#narrowing, route: this.getRoute() }, this);
    this.#facetPanel.setOpen(!this.#facetPanel.getOpen());
  }

  #openHit({ itemNo, buyer }: Product) {
    this.#facetPanel?.hide();
    void goToProduct({ itemNo, ...buyer });
  }

  #stopNarrowing() {
    this.#narrowing?.end();
    this.#facetPanel?.end();
    this.#facetPanel = null;
  }

  /**
   * The narrowing and the panel are made by hand and not by eConfig, so the page ends them itself,
   * before its own end.
   */
  override end() {
    this.#stopNarrowing();
    super.end();
  }

  get titles() {
    const response = this.getSolrResponse();
    return response && titlesOf(response);
  }

  /**
   * True as well while no response is set, since both getters then answer null.
   */
  get isEmpty() {
    return !this.products && !this.csnProducts;
  }

  get products() {
    return this.getSolrResponse()?.itemList ?? null;
  }

  get csnProducts() {
    return this.getSolrResponse()?.csnList ?? null;
  }
}
