import { user } from '../../data/session/current';
import { bound, create } from '../../foundation/component';
import type { AddressOf } from '../../foundation/router';
import { maySee } from '../access';
import '../conflicts/resolve-conflicts';
import type { goToSites } from '../links';
import { SiteList } from './site-list';

/** Without a location the list follows the person's own. */
export function sitesPage({ tqLoc }: AddressOf<typeof goToSites>) {
  if (!maySee('sites')) return null;
  return create(SiteList, {
    rollup: tqLoc ? user.fetchRollupNode(tqLoc) : bound(() => user.currentRollup),
  });
}
