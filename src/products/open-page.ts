import { create, type Given, type Kind } from '../foundation/component';
import { router, type Query } from '../foundation/router';
import { screen } from '../foundation/screen';
import { pages } from '../components/pages';
import { trackEvent } from '../foundation/analytics';
import { pruneEmpty } from '../foundation/values';
import { BrandPage } from './browse/brand-page';
import type { CataloguePage } from './browse/catalogue-page';
import { TaxonomyPage } from './browse/taxonomy-page';
import { AvailabilityList } from './detail/availability-list';
import { ProductPage } from './detail/product-page';
import { goToProduct } from './links';
import type { SolrResponse } from './records/solr-response';
import { ProductListPage } from './results/product-list-page';
import { ProductTabletPage } from './results/product-tablet-page';
import { getProductDetail, getProducts } from './search';

const firstPage = { page: 1, start: 0, limit: 25 };

/** Another link has been opened before the answer to this one came. */
const isLeft = (route: string) => router.hash !== route;

/** Searches, and opens the page that shows what was found. */
export async function openProducts({ substitution = '', simple, ...query }: Query, route: string) {
  const { taxonomyPath, mfrCtlNo, mfrName, searchTerm, groupSerialNo, itemNo, customerNo, tqLoc } = query;
  const criteria = { taxonomyPath, mfrCtlNo, mfrName, searchTerm, groupSerialNo, itemNo, customerNo, tqLoc };
  const response = await getProducts(pruneEmpty({ ...criteria, ...firstPage }));
  if (!response || isLeft(route)) return;
  response.set({ substitution });
  const hit = singleHit(response);
  if (hit && screen.isPhone) return goToProduct({ itemNo: hit.itemNo }, { force: true });
  const detail = hit && (await getProductDetail(pruneEmpty({ itemNo: hit.itemNo, customerNo, tqLoc })));
  await openReply(response, { route, simple: simple === 'true', detail });
}

export async function openProduct({ itemNo, customerNo, tqLoc }: Query, route: string) {
  const response = await getProductDetail(pruneEmpty({ itemNo, customerNo, tqLoc }));
  if (!response) return;
  const product = singleHit(response);
  if (!product || screen.isTablet) return openReply(response, { route, detail: product && response });
  trackEvent('Products/Detail', [product.itemNo]);
  await show(ProductPage, response, { route });
}

export async function openAvailability({ itemNo, mfrCtlNo, groupSerial, name }: Query, route: string) {
  const given = { itemNo, mfrCtlNo, groupSerial, subTitle: name } as Record<string, string>;
  if (!isLeft(route)) await pages.addItemToTab(create(AvailabilityList, { ...given, route }));
}

/** The only product that was found opens at once: on a phone alone, on a tablet beside the list. */
function singleHit({ type, itemList, csnList }: SolrResponse) {
  const rows = (itemList ?? csnList)?.rows ?? [];
  return type === 'ITEM_LIST' && rows.length === 1 ? rows[0]! : null;
}

interface Opening {
  readonly route: string;
  readonly simple?: boolean;
  /** The product that a tablet shows beside the list. */
  readonly detail?: SolrResponse | null;
}

async function openReply(response: SolrResponse, { route, simple = false, detail = null }: Opening) {
  const { taxonomyPath, mfrCtlNo, mfrName } = response.searchParams;
  switch (response.type) {
    case 'PRIMARY_TAXONOMY_LIST':
    case 'TAXONOMY_PAGE':
      if (!response.taxonomyList) return;
      trackEvent('Products/Categories', [taxonomyPath, mfrCtlNo]);
      return show(TaxonomyPage, response, {
        title: response.taxonomyRoot?.nodeName ?? 'Products',
        simple,
        route,
      });
    case 'BRAND_LANDING_PAGE':
      if (!response.taxonomyListsByLevelOne) return;
      trackEvent('Products/Brand', [taxonomyPath, mfrCtlNo, mfrName]);
      return show(BrandPage, response, { route });
    case 'ITEM_LIST':
      trackEvent('Products/List', [taxonomyPath, mfrCtlNo, mfrName]);
      return screen.isPhone
        ? show(ProductListPage, response, { route })
        : show(ProductTabletPage, response, { route, productDetail: { solrResponse: detail } });
  }
}

async function show<Page extends CataloguePage>(
  kind: Kind<Page>,
  solrResponse: SolrResponse,
  given: Given<Page['$settings']> & { readonly route: string },
) {
  if (isLeft(given.route)) return;
  await pages.addItemToTab(create(kind, { ...given, solrResponse } as Given<Page['$settings']>));
}
