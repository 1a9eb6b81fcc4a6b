/*
 * Loads the first categories as soon as the page is ready and shows each as a button that leads to
 * the products under its path. Until the reply is there, the template gets null and draws no
 * buttons. The reply becomes the page's data as it came, without a store or record class between.
 */
import { define, Display, html } from '../foundation/component';
import { router } from '../foundation/router';
import { operation } from '../data/request/operation';
import { service } from '../data/request/service';
import { toQueryString } from '../foundation/query-string';

/**
 * Just the parts of a category that the template and its link read.
 */
interface Category {
  readonly nodeNames: { readonly en: string };
  readonly nodePaths: { readonly en: string };
  readonly imagePath: string;
}

const search = service({
  products: operation({ name: 'TorvekMobileSOLRSearch.Products', reply: {} as { taxonomyList: Category[] } }),
});

/** The categories with which the catalogue begins. */
export class CategoryPage extends define(Display, {
  type: 'products_page_taxonomy',
  settings: { title: 'Products' },
}) {
  static css = 'scroll paper';

  protected override ready() {
    super.ready();
    void this.#load();
  }

  async #load() {
    const { data } = await search.products({});
    // The page may have ended while the reply was on its way, and a request may bring no data;
    // either way nothing is set.
    if (data && !this.isEnded) this.setData(data.taxonomyList);
  }

  override template(categories: readonly Category[] | null) {
    const open = ({ nodePaths }: Category) =>
      router.redirectTo(`products?${toQueryString({ taxonomyPath: nodePaths.en })}`, { force: true });
    return html`${categories?.map(
      (each) =>
        html`<button class="row leads" @click=${() => open(each)}>
          <img class="picture mid" src=${each.imagePath} alt="" /><span class="name"
            >${each.nodeNames.en}</span
          >
        </button>`,
    )}`;
  }
}

declare module '../foundation/component/registry' {
  // For the type checker alone: both names stand for this class wherever a component is looked up
  // by name.
  interface Types {
    products_page_taxonomy: CategoryPage;
    products_page_taxonomy_tablet: CategoryPage;
  }
}
