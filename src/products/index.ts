import { register } from '../foundation/component';

const categoryPage = () => import('./category-list').then((each) => each.CategoryPage);

register('products_page_taxonomy', categoryPage);
register('products_page_taxonomy_tablet', categoryPage);
