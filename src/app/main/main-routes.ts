import { device } from '../../device/device';
import type { Component } from '../../foundation/component';
import { route, router } from '../../foundation/router';
import { screen } from '../../foundation/screen';
import { customerServicePhone } from '../../foundation/settings';
import { user } from '../../data/session/current';
import { LocationChoice } from '../location/location-choice';
import type { TqMain } from './main-view';

/** The routes of the application's own pages. */
export function addMainRoutes(main: TqMain) {
  const show = (tab: () => Component | null) => async () => {
    const wanted = tab();
    if ((await main.goBackToTabs()) && wanted) await main.getTabPanel()!.activate(wanted);
  };
  const locations = new LocationChoice(main);
  router.add(
    route('', { open: show(() => main.getHomeTabPanel()) }),
    route('search', { open: show(() => main.getSearchTabPanel()) }),
    route('more', { open: show(() => main.getMoreTabPanel()) }),
    route('call', {
      before: () => screen.isPhone,
      open: () => void device.browser.open(`tel:${customerServicePhone}`, { isSystem: true }),
    }),
    route('selectloc', { before: () => user.isUldaUser, open: () => locations.toggle() }),
  );
}
