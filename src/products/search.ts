import type { Values } from '../data/request/operation';
import type { Outcome } from '../data/request/outcome';
import type { ServiceOptions } from '../data/request/service';
import { catalogue } from './contributions';
import { torvekMobileSOLRSearch } from './operations';
import { currentPlace } from './records/current-place';
import { SolrResponse } from './records/solr-response';
import { rootTaxonomy } from './root-taxonomy';

/** Null after a failure, of which the person has been told. */
type Answer = Promise<SolrResponse | null>;

/** What is asked for, with what other packages add. */
export const withContributed = <Params extends Values>(params: Params): Params =>
  Object.assign({}, ...catalogue.searchParams.all.map((find) => find()), params);

/** Asks again when the account has changed meanwhile, also in another tab, and the prices with it. */
async function answerOf(send: () => Promise<Outcome>): Answer {
  const place = currentPlace();
  const { success, data, params } = await send();
  if (!success) return null;
  return place === currentPlace() ? SolrResponse.answerTo(params, data) : answerOf(send);
}

/** Searches the catalogue; without parameters it answers the first categories, mostly without the server. */
export async function getProducts(params: Values = {}, options?: ServiceOptions): Answer {
  if (Object.keys(withContributed(params)).length)
    return answerOf(() => torvekMobileSOLRSearch.products(withContributed(params), options));
  const reply = await rootTaxonomy.load(options);
  return reply && SolrResponse.answerTo({}, reply);
}

export const getProductDetail = (
  params: Values & { readonly itemNo: unknown },
  options?: ServiceOptions,
): Answer => answerOf(() => torvekMobileSOLRSearch.productDetail(withContributed(params), options));
