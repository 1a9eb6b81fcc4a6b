import { define } from '../../foundation/component';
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
  protected override ready() {
    super.ready();
    this.on('btn_search_tap', (_me, searchTerm: string) => {
      if (searchTerm) void goToProducts({ ...this.getParams(), searchTerm }, { force: true });
    });
  }
}
