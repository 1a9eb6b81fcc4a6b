import { uncovered } from '../../data/request/view-mask';
import { create } from '../../foundation/component';
import type { PlantSite } from '../plant-site';
import { QEL } from '../qel';
import { ConflictTray } from './conflict-tray';
import { settle } from './settle';

/** Lets a person decide about the open conflicts of a site; ends when they are done or give up. */
export async function resolveConflicts(site: PlantSite): Promise<void> {
  await settle(site);
  if (!site.openConflicts.length) return;
  const tray = create(ConflictTray, { site });
  tray.show();
  await uncovered(() => new Promise<void>((resolve) => tray.keep(() => resolve())));
}

QEL.decideBy(resolveConflicts);
