import { uncovered } from '../../data/request/view-mask';
import { create } from '../../foundation/component';
import { kindOf, kinds } from '../kinds';
import type { PlantSite } from '../plant-site';
import { QEL } from '../qel';
import { ConflictTray } from './conflict-tray';

/** Settles what nobody could tell. */
async function settle(site: PlantSite) {
  for (const each of site.openConflicts) {
    const { FIELD_NAME, CLIENT_VALUE, SERVER_VALUE } = each;
    const record = site.recordOf(each);
    // Of two pictures only the paths stand here; the newest is shown. Who has deleted theirs decides about the other.
    const isOfPictures = record && FIELD_NAME === kinds[kindOf(record)].imageField;
    if (isOfPictures && CLIENT_VALUE && SERVER_VALUE) {
      const newest = QEL.picturesOf(record).find(({ FILE_NAME }) => FILE_NAME);
      await QEL.resolveConflict(site, each, newest?.FILE_NAME ?? SERVER_VALUE);
    } else if (!record) await QEL.resolveConflict(site, each, SERVER_VALUE);
  }
}

/** Lets a person decide about the open conflicts of a site; ends when they are done or give up. */
export async function resolveConflicts(site: PlantSite): Promise<void> {
  await settle(site);
  if (!site.openConflicts.length) return;
  const tray = create(ConflictTray, { site });
  tray.show();
  await uncovered(() => new Promise<void>((resolve) => tray.keep(() => resolve())));
}

QEL.decideBy(resolveConflicts);
