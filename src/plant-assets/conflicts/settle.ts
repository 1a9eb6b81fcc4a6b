import { kindOf, kinds } from '../kinds';
import type { PlantSite } from '../plant-site';
import { QEL } from '../qel';

/** Settles the conflicts about which nobody could tell. */
export async function settle(site: PlantSite) {
  for (const each of site.openConflicts) {
    const { FIELD_NAME, CLIENT_VALUE, SERVER_VALUE } = each;
    const record = site.recordOf(each);
    // Of pictures only the paths stand here; the newest is shown. Who has deleted theirs decides about a colleague's.
    const isOfPictures = record && FIELD_NAME === kinds[kindOf(record)].imageField;
    if (isOfPictures && CLIENT_VALUE) {
      const newest = QEL.picturesOf(record).find(({ FILE_NAME }) => FILE_NAME);
      await QEL.resolveConflict(site, each, newest?.FILE_NAME ?? SERVER_VALUE);
    } else if (!record) await QEL.resolveConflict(site, each, SERVER_VALUE);
  }
}
