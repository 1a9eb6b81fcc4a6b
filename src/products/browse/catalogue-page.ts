import { bindings, Container, define, element } from '../../foundation/component';
import { peek } from '../../foundation/reactive';
import type { SolrResponse } from '../records/solr-response';
import { ProductSearchBox } from './search-box';

/** What all pages of the catalogue share: they show one reply, and search within it. */
export class CataloguePage extends define(Container, {
  type: 'products_page',
  settings: { layout: 'fit' as const, solrResponse: null as SolrResponse | null },
  eConfig: { searchBox: element(ProductSearchBox) },
}) {
  static bindings = bindings<CataloguePage>({
    searchBox: {
      params: (me) => me.getSolrResponse()?.searchParams,
      // What is typed while the first categories come stays.
      value: (me) => me.getSolrResponse()?.searchTerm || peek(() => me.getSearchBox()?.getValue() ?? ''),
    },
  });
}
