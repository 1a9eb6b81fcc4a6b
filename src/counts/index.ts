/*
 * Registers the count pages and the permission they ask for. Each route's check tests that
 * permission first, and a refusal there loads no page code. On a native device, tidying starts
 * once the device is ready.
 */
import { device } from '../device/device';
import { route, router } from '../foundation/router';
import { user } from '../data/session/current';
import { contributePermissions } from '../data/session/permissions';
import { goToCountGroup, goToCounts, type CountsQuery } from './links';

contributePermissions({ count: (user) => user.hasAccess(['allowQUARN', 'CT_INQ', 'CT_UPD']) });

/**
 * Repeated calls share one module, since import() evaluates it once.
 */
const load = () => import('./open-page');
const mayCount = () => user.hasAccess('count');

const list = {
  before: (query: CountsQuery) => mayCount() && load().then((each) => each.mayList(query)),
  page: async (query: CountsQuery) => (await load()).countsPage(query),
};

router.add(
  route(goToCounts, list),
  /** The same under its longer name, which links from outside use. */
  route('count/list', list),
  route(goToCountGroup, {
    before: (query) => mayCount() && load().then((each) => each.mayCount(query)),
    page: async (query) => (await load()).countGroupPage(query),
  }),
);

void device.ready.then(async () => {
  if (device.isNative) (await import('./tidy')).tidyUp();
});
