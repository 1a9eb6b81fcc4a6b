import { register } from '../foundation/component';
import { whenIdle } from '../foundation/idle';
import type { PullRefresh } from '../components/list/pull-refresh';
import type { ManufacturerList } from './browse/manufacturer-list';
import { TaxonomyPage } from './browse/taxonomy-page';

// Nearly everybody begins there: it comes with the application.
register('products_page_taxonomy', async () => TaxonomyPage);
register('products_list_manufacturers', () =>
  import('./browse/manufacturer-list').then((each) => each.ManufacturerList),
);
// Nobody pulls at a page before it stands.
register('pull_refresh', async () => {
  await whenIdle();
  return (await import('../components/list/pull-refresh')).PullRefresh;
});

declare module '../foundation/component/registry' {
  interface Types {
    products_page_taxonomy: TaxonomyPage;
    pull_refresh: PullRefresh;
    products_list_manufacturers: ManufacturerList;
  }
}
