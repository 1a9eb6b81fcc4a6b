import { bindings, define, Display, html, nothing } from '../../foundation/component';
import { toQueryString } from '../../foundation/query-string';
import { router } from '../../foundation/router';
import { screen } from '../../foundation/screen';
import { photo } from '../../components/photo';
import type { Store } from '../../data/store';
import type { Taxonomy } from '../records/taxonomy';
import './taxonomy-list.css';

/** Categories, as rows on a phone and as tiles on a tablet. */
export class TaxonomyList extends define(Display, {
  type: 'products_list_taxonomies',
  settings: {
    store: null as Store<Taxonomy> | null,
    /** Stands above them. */
    description: '',
    /** The pages below have no search box either. */
    simple: false,
  },
}) {
  static css = 'scroll paper';
  static bindings = bindings<TaxonomyList>({ cls: () => (screen.isTablet ? 'tiles' : '') });

  #open({ nodePath: taxonomyPath }: Taxonomy) {
    const { mfrCtlNo, mfrName } = this.getStore()!.params;
    const query = { simple: this.getSimple(), taxonomyPath, mfrCtlNo, mfrName };
    void router.redirectTo(`products?${toQueryString(query)}`);
  }

  override template() {
    const description = this.getDescription();
    return html`${description ? html`<p class="description">${description}</p>` : nothing}
    ${this.getStore()?.rows.map(
      (category) =>
        html`<button type="button" class="row leads" @click=${() => this.#open(category)}>
          ${photo(category.imagePath, 'mid')}<span class="name">${category.nodeName}</span>
        </button>`,
    )}`;
  }
}
