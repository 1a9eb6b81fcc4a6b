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
export const withContributed = (params: Values): Values =>
  Object.assign({}, ...catalogue.searchParams.all.map((find) => find()), params);

const answerOf = ({ success, data, params }: Outcome) =>
  success ? SolrResponse.answerTo(params, data) : null;

/** Searches the catalogue; without parameters it answers the first categories, mostly without the server. */
export async function getProducts(given: Values = {}, options?: ServiceOptions): Answer {
  const params = withContributed(given);
  if (Object.keys(params).length) {
    const place = currentPlace();
    const outcome = await torvekMobileSOLRSearch.products(params, options);
    // The account may have changed meanwhile, also in another tab, and the prices with it.
    return place === currentPlace() ? answerOf(outcome) : getProducts(given, options);
  }
  const reply = await rootTaxonomy.load(options);
  return reply && SolrResponse.answerTo({}, reply);
}

export async function getProductDetail(
  params: Values & { readonly itemNo: unknown },
  options?: ServiceOptions,
): Answer {
  const all = { ...withContributed(params), itemNo: params.itemNo };
  return answerOf(await torvekMobileSOLRSearch.productDetail(all, options));
}
