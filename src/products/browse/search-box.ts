import { bindings, define } from '../../foundation/component';
import { SearchBox } from '../../components/fields/search-box';
import { goToProducts } from '../links';
import type { Params } from '../../data/store';

/** Looks for a text within what the page shows. */
export class ProductSearchBox extends define(SearchBox, {
  type: 'products_widget_search_box',
  settings: {
    docked: 'top' as const,
    placeholder: 'Keyword, MFG or Torvek Part #',
    clearOnSearch: false,
    /** Within what the text is looked for: a category, a brand and so on. */
    params: {} as Params,
  },
}) {
  static bindings = bindings<ProductSearchBox>({
    // Also for the word that is there already: the list may have been narrowed since.
    handler: (me) => (searchTerm) => goToProducts({ ...me.getParams(), searchTerm }, { force: true }),
  });
}
