import { define, Display, html } from '../../foundation/component';
import { toQueryString } from '../../foundation/query-string';
import { router } from '../../foundation/router';
import type { Params } from '../../data/store';

/** Looks for a text within what the page shows. */
export class ProductSearchBox extends define(Display, {
  type: 'products_widget_search_box',
  settings: { docked: 'top' as const, params: {} as Params, searchTerm: '' },
}) {
  static css = 'searchbox';

  #search(event: Event) {
    event.preventDefault();
    const searchTerm = (event.target as HTMLFormElement).querySelector('input')!.value.trim();
    if (!searchTerm) return;
    void router.redirectTo(`products?${toQueryString({ ...this.getParams(), searchTerm })}`, { force: true });
  }

  override template() {
    const placeholder = 'Keyword, MFG or Torvek Part #';
    return html`<form class="box" @submit=${(event: Event) => this.#search(event)}>
      <input placeholder=${placeholder} aria-label=${placeholder} .value=${this.getSearchTerm()} />
    </form>`;
  }
}
