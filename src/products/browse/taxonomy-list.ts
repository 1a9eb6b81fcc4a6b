/*
 * Shows a store of categories as rows that can be tapped, below an optional intro. The outer
 * container scrolls and hands its store and its simple flag to the rows through bindings, while
 * the width of the screen decides between rows and tiles. A tap joins the category's path with the
 * brand, customer and location of the store's own parameters, so the person narrows the same
 * search.
 */
import {
  bindings,
  Component,
  Container,
  define,
  Display,
  element,
  html,
  named,
  spare,
} from '../../foundation/component';
import { whenMeant } from '../../foundation/controls';
import { screen } from '../../foundation/screen';
import { photo } from '../../components/photo';
import type { Store } from '../../data/store';
import { goToProducts, type ProductsQuery } from '../links';
import type { Taxonomy } from '../records/taxonomy';
import './taxonomy-list.css';

class TaxonomyRows extends define(Display, {
  type: 'products_taxonomy_rows',
  settings: { store: null as Store<Taxonomy> | null, simple: false },
}) {
  #open({ nodePath: taxonomyPath }: Taxonomy) {
    // A row is drawn from a store, which is why the parameters are read here without a check for
    // null.
    const { mfrCtlNo, mfrName, customerNo, tqLoc } = this.getStore()!.params as ProductsQuery;
    const within = { simple: this.getSimple(), taxonomyPath, mfrCtlNo, mfrName };
    void goToProducts({ ...within, ...(customerNo && { customerNo, tqLoc }) });
  }

  override template() {
    // Nothing is drawn before there is a store. whenMeant passes over the second click of a double
    // tap, which could land on a category that the first has just brought.
    return html`${this.getStore()?.rows.map(
      (category) =>
        html`<button type="button" class="row onward" @click=${whenMeant(() => this.#open(category))}>
          ${photo(category.imagePath, 'mid')}<span class="name">${category.nodeName}</span>
        </button>`,
    )}`;
  }
}

/** Categories, as rows on a phone and as tiles on a tablet. */
export class TaxonomyList extends define(Container, {
  type: 'products_list_taxonomies',
  settings: {
    scrollable: true,
    store: null as Store<Taxonomy> | null,
    /** The pages below have no search box either. */
    simple: false,
  },
  eConfig: {
    pullRefresh: named('pull_refresh'),
    /** Scrolls with the categories. */
    intro: spare(Component),
    rows: element(TaxonomyRows),
  },
}) {
  static css = 'paper';
  static bindings = bindings<TaxonomyList>({
    pullRefresh: { when: () => screen.isPhone, store: (me) => me.getStore() },
    rows: {
      cls: () => (screen.isWide ? 'tiles' : ''),
      store: (me) => me.getStore(),
      simple: (me) => me.getSimple(),
    },
  });
}
