import type { AddressOf } from '../foundation/router';
import { create, element } from '../foundation/component';
import { screen } from '../foundation/screen';
import { user } from '../data/session/current';
import { trackEvent } from '../foundation/analytics';
import { pruneEmpty } from '../foundation/values';
import { BrandPage } from './browse/brand-page';
import { TaxonomyPage } from './browse/taxonomy-page';
import { AvailabilityList } from './detail/availability-list';
import { ProductPage } from './detail/product-page';
import { goToProduct, type goToAvailability, type goToProducts, type ProductQuery } from './links';
import type { Product } from './records/product';
import type { SolrResponse } from './records/solr-response';
import { ProductListPage } from './results/product-list-page';
import { ProductResults } from './results/product-results';
import { getProductDetail, getProducts } from './search';

const firstPage = { page: 1, start: 0, limit: 25 };

/** Staff see the prices of any customer; others those of the account for which they act, whatever a link says. */
const accountIn = ({ customerNo, tqLoc }: Partial<ProductQuery>) =>
  user.isUldaUser ? { customerNo, tqLoc } : {};

/** Searches, and answers the page that shows what was found. */
export async function productsPage({ substitution = '', simple, ...query }: AddressOf<typeof goToProducts>) {
  const { taxonomyPath, mfrCtlNo, mfrName, searchTerm, groupSerialNo, itemNo } = query;
  const account = accountIn(query);
  const criteria = { taxonomyPath, mfrCtlNo, mfrName, searchTerm, groupSerialNo, itemNo, ...account };
  const response = await getProducts(pruneEmpty({ ...criteria, ...firstPage }));
  if (!response) return undefined;
  response.set({ substitution });
  const hit = singleHit(response);
  if (!hit) return pageFor(response, simple === 'true');
  if (!screen.isWide) return goToProduct.hash(pruneEmpty({ itemNo: hit.itemNo, ...account }));
  return productPage({ itemNo: hit.itemNo, ...account }, response);
}

/** What a guest looked at who has signed in for their own price, and comes back to one of them. */
let left: readonly Product[] = [];
user.on('user_changed', (_user, { previousId, idChanged }) => {
  if (previousId && idChanged) left = [];
});

/** Shows a product; where there is room beside what was searched for, or alone in a list. */
export async function productPage({ itemNo, ...query }: AddressOf<typeof goToProduct>, found?: SolrResponse) {
  const account = pruneEmpty(accountIn(query));
  const solrResponse = await getProductDetail({ itemNo, ...account });
  if (!solrResponse) return undefined;
  const product = singleHit(solrResponse);
  if (!product) {
    // What is searched for next isn't the missing one.
    solrResponse.set({ searchParams: account });
    return pageFor(solrResponse);
  }
  trackEvent('Products/Detail', [product.itemNo]);
  // They may have said already how many they want.
  const before = left.find((each) => each.itemNo === product.itemNo);
  if (before) product.qty = before.qty;
  left = [];
  const page = create(ProductPage, {
    solrResponse,
    beside: element(ProductResults, {
      isNewSearch: !!found,
      master: { solrResponse: found ?? solrResponse },
    }),
  });
  if (!user.isLoggedIn)
    page.on('end', () => {
      if (user.isLoggedIn && page.product) left = [...left, page.product];
    });
  return page;
}

export const availabilityPage = ({ name, ...asked }: AddressOf<typeof goToAvailability>) =>
  create(AvailabilityList, { asked, subTitle: name });

/** The only product that was found opens at once. */
function singleHit({ type, itemList, csnList }: SolrResponse) {
  const rows = (itemList ?? csnList)?.rows ?? [];
  return type === 'ITEM_LIST' && rows.length === 1 ? rows[0]! : null;
}

function pageFor(solrResponse: SolrResponse, simple = false) {
  const { taxonomyPath, mfrCtlNo, mfrName } = solrResponse.searchParams;
  switch (solrResponse.type) {
    case 'PRIMARY_TAXONOMY_LIST':
    case 'TAXONOMY_PAGE': {
      if (!solrResponse.taxonomyList) return null;
      trackEvent('Products/Categories', [taxonomyPath, mfrCtlNo]);
      const title = solrResponse.taxonomyRoot?.nodeName ?? 'Products';
      return create(TaxonomyPage, { solrResponse, title, simple });
    }
    case 'BRAND_LANDING_PAGE':
      if (!solrResponse.taxonomyListsByLevelOne) return null;
      trackEvent('Products/Brand', [taxonomyPath, mfrCtlNo, mfrName]);
      return create(BrandPage, { solrResponse });
    case 'ITEM_LIST':
      trackEvent('Products/List', [taxonomyPath, mfrCtlNo, mfrName]);
      return solrResponse.itemList || solrResponse.csnList
        ? create(ProductResults, { master: { solrResponse } })
        : create(ProductListPage, { solrResponse });
    default:
      // Whoever searches while the catalogue is in trouble can ask again.
      return undefined;
  }
}
