import { device } from '../../device/device';
import { route, router } from '../../foundation/router';
import { screen } from '../../foundation/screen';
import { customerServicePhone } from '../../foundation/settings';
import { user } from '../../data/session/current';
import type { TqMain } from './main-view';

/** The routes of the application's own pages. */
export function addMainRoutes(main: TqMain) {
  router.add(
    route('', { open: () => main.showTab('home_tab_panel') }),
    route('search', { open: () => main.showTab('search_tab_panel') }),
    route('cart', { open: () => main.showTab('om_panel_cart_tab') }),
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
