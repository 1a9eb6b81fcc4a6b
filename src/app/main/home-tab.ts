import { bound, define } from '../../foundation/component';
import { user } from '../../data/session/current';
import { screen } from '../../foundation/screen';
import { goToHome } from '../../components/links';
import { pageNamed } from '../page-named';
import { UserTab } from './user-tab';

/** Guests and customers begin with the catalogue, staff with their sales. */
export class HomeTab extends define(UserTab, {
  type: 'home_tab_panel',
  settings: { route: goToHome.hash(), tab: { text: 'Home', icon: 'home' as const } },
}) {
  protected override firstPage() {
    if (user.isUldaUser) {
      return pageNamed('sales_view', { route: goToHome.hash() });
    }
    // Beside the tab for searches, a tablet's needs no search box.
    return pageNamed('products_page_taxonomy', {
      route: goToHome.hash(),
      simple: bound(() => screen.isTablet),
    });
  }
}
