import { user } from '../../data/session/current';
import { bound, create } from '../../foundation/component';
import type { AddressOf } from '../../foundation/router';
import '../conflicts/resolve-conflicts';
import type { goToSites } from '../links';
import { SiteList } from './site-list';

/** Without a location the list follows the person's own. */
export const sitesPage = ({ tqLoc }: AddressOf<typeof goToSites>) =>
  create(SiteList, {
    rollup: tqLoc ? user.fetchRollupNode(tqLoc) : bound(() => user.currentRollup),
  });
