import { device } from '../../device/device';
import { route, router } from '../../foundation/router';
import { screen } from '../../foundation/screen';
import { customerServicePhone } from '../../foundation/settings';
import { user } from '../../data/session/current';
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
    route('', { open: () => main.showTab('home_tab_panel') }),
    route('search', { open: () => main.showTab('search_tab_panel') }),
    route('cart', { open: () => showCart(main) }),
    route('more', { open: () => main.showTab('more_tab_panel') }),
    route('call', {
      before: () => screen.isPhone,
      open: () => void device.browser.open(`tel:${customerServicePhone}`, { isSystem: true }),
    }),
    route('selectloc', {
      before: () => user.isUldaUser,
      page: async () => (await import('../location/location-choice')).toggleLocationChoice,
    }),
  );
}
