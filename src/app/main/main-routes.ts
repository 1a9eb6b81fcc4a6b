import { device } from '../../device/device';
import { route, router } from '../../foundation/router';
import { screen } from '../../foundation/screen';
import { customerServicePhone } from '../../foundation/settings';
import { user } from '../../data/session/current';
import { callService, goToHome, goToLocationChoice, goToMore, goToSearch } from '../../components/links';
import { goToCart } from '../../cart/links';
import type { TqMain } from './main-view';

/** From another tab it is found as it was left; whoever is there already wants to see what is in the cart. */
async function showCart(main: TqMain) {
  const tab = main.getCartTabPanel();
  const isThere = !main.isCovered && main.getActiveTab() === tab;
  if (isThere) await tab?.resetToFirst({ destroy: true });
  else await main.openTab(tab);
}

/** The routes of the application's own pages. */
export function addMainRoutes(main: TqMain) {
  router.add(
    route(goToHome, { open: () => main.showTab('home_tab_panel') }),
    route(goToSearch, { open: () => main.showTab('search_tab_panel') }),
    route(goToCart, { open: () => showCart(main) }),
    route(goToMore, { open: () => main.showTab('more_tab_panel') }),
    route(callService, {
      open: () =>
        screen.isPhone && void device.browser.open(`tel:${customerServicePhone}`, { isSystem: true }),
    }),
    route(goToLocationChoice, {
      before: () => user.isUldaUser,
      page: async () => (await import('../location/location-choice')).toggleLocationChoice,
    }),
  );
}
