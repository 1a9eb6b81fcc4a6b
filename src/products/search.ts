import type { Values } from '../data/request/operation';
import type { Outcome } from '../data/request/outcome';
import type { ServiceOptions } from '../data/request/service';
import { withContributed } from './contributions';
import { torvekMobileSOLRSearch } from './operations';
import { currentPlace } from './records/current-place';
import { SolrResponse } from './records/solr-response';
import { rootTaxonomy } from './root-taxonomy';

/** Null after a failure, of which the person has been told. */
type Answer = Promise<SolrResponse | null>;

/**
 * Asks again when the account has changed meanwhile, also in another tab, and the prices with it. The answer knows only
 * what it was asked for itself: what others add may have changed when it asks for more.
 */
async function answerOf<Params extends Values>(
  params: Params,
  send: (params: Params) => Promise<Outcome>,
): Answer {
  const place = currentPlace();
  const { success, data } = await send(withContributed(params));
  if (!success) return null;
  return place === currentPlace() ? SolrResponse.answerTo(params, data) : answerOf(params, send);
}

/** Searches the catalogue; without parameters it answers the first categories, mostly without the server. */
export async function getProducts(params: Values = {}, options?: ServiceOptions): Answer {
  if (Object.keys(withContributed(params)).length) {
    const answer = await answerOf(params, (sent) => torvekMobileSOLRSearch.products(sent, options));
    // A search may find none, but the catalogue begins with some.
    return Object.keys(params).length || answer?.taxonomyList ? answer : null;
  }
  const reply = await rootTaxonomy.load(options);
  return reply && SolrResponse.answerTo({}, reply);
}

export const getProductDetail = (
  params: Values & { readonly itemNo: unknown },
  options?: ServiceOptions,
): Answer => answerOf(params, (sent) => torvekMobileSOLRSearch.productDetail(sent, options));
