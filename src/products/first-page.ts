import { register } from '../foundation/component';
import type { ManufacturerList } from './browse/manufacturer-list';
import { TaxonomyPage } from './browse/taxonomy-page';

// Nearly everybody begins there: it comes with the application.
register('products_page_taxonomy', async () => TaxonomyPage);
register('products_list_manufacturers', () =>
  import('./browse/manufacturer-list').then((each) => each.ManufacturerList),
);

declare module '../foundation/component/registry' {
  interface Types {
    products_page_taxonomy: TaxonomyPage;
    products_list_manufacturers: ManufacturerList;
  }
}
