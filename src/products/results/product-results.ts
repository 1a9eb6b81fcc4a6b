import { bindings, type Component, define, element } from '../../foundation/component';
import { screen } from '../../foundation/screen';
import { MasterNavContainer, stateOf } from '../../components/navigation';
import { ProductPage } from '../detail/product-page';
import { ProductListPage } from './product-list-page';

/** What a search found, beside the product that was chosen in it. */
export class ProductResults extends define(MasterNavContainer, {
  type: 'products_page_product_tablet',
  settings: {
    masterControlsActions: true,
    /** It shows what a search of its own has found, and stands in no older one. */
    isNewSearch: false,
  },
  eConfig: { titlebar: null, master: element(ProductListPage) },
}) {
  static bindings = bindings<ProductResults>({
    master: { shown: (me) => me.product },
  });

  get product() {
    const [page] = this.pages;
    return page instanceof ProductPage ? page.product : null;
  }

  override takes(page: Component) {
    return super.takes(page) && !page.getBeside()!.given.isNewSearch;
  }

  /** The title says what was searched for. */
  override get navActiveItem() {
    const list = this.getMaster();
    return screen.isWide && list ? stateOf(list) : super.navActiveItem;
  }
}
