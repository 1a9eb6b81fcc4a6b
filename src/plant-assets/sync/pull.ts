import { notice } from '../../data/request/notice';
import type { RequestOptions } from '../../data/request/request';
import { answeredAt } from '../../data/request/server-time';
import { failureMessage } from '../../data/request/service';
import { writeDate } from '../../foundation/date-pattern';
import { kindNames } from '../kinds';
import { siteProfile } from '../operations';
import { titleIn } from '../place';
import type { PlantSite } from '../plant-site';
import { AssetHistory } from '../records/asset-history';
import type { PlantRecord } from '../records/fields';
import type { Change } from './change-log';
import { dropInactive, isBegunAlike, merge } from './merge';
import { bringChanges } from './moved';
import { settle } from './push';
import { since } from '../../foundation/since';

/** Milliseconds after a pull in which nothing new is expected. */
const FRESH = 5000;

const HOUR = 3_600_000;

/**
 * Milliseconds before the last pull from which the next one asks. The server reads the stamp in its own zone, which may
 * be 26 hours from the device's; the rest is for clocks that differ.
 */
const OVERLAP = 48 * HOUR;

/** "2026-05-31-13.45.12.123000", in the device's own time. */
const stampOf = (at: Date) => `${writeDate(at, 'Y-m-d-H.i.s.u')}000`;

/**
 * From when on something may be new here. A clock that has been set back by days since can't tell, nor can a device that
 * has lost some of a site: then it is all that there ever was.
 */
const beginning = (last: Date | null, now: Date) =>
  !last || last.getTime() > now.getTime() + 24 * HOUR
    ? new Date(1900, 0)
    : new Date(last.getTime() - OVERLAP);

function tell(lost: readonly PlantRecord[], titles: ReadonlyMap<PlantRecord, string>) {
  if (!lost.length) return;
  // That an asset has changed is said with the asset.
  const named = lost.filter((each) => !(each instanceof AssetHistory));
  const names = named.map((each) => titles.get(each));
  const message = `Somebody has deleted what you have changed here, or set it inactive. These changes are gone:\n${names.join('\n')}`;
  void notice.alert({ title: 'Changes Removed', message });
}

/** All that is new: what was begun here, and may have arrived, stands among it, or the server doesn't have it. */
function mergeAll(site: PlantSite, reply: Readonly<Record<string, unknown>>): PlantRecord[] {
  const forget = (what: Partial<Change>) =>
    site.change(() => {
      const begun = site.waiting.filter((record) => isBegunAlike(site, record));
      for (const each of begun) site.setChange(each, { ...site.changeOf(each)!, ...what });
    });
  forget({ creation: null });
  const lost = merge(site, reply);
  forget({ sent: [] });
  return lost;
}

/** Brings in what has changed at the server since the last time; false when that isn't known. */
export async function pull(
  site: PlantSite,
  { isForced = false, ...options }: RequestOptions & { readonly isForced?: boolean } = {},
): Promise<boolean> {
  if (!(await settle(site, options))) return false;
  if (!isForced && since(site.pulledAt) < FRESH) return true;
  const { DOWNLOADED, LAST_SYNC } = site.site;
  // What changes while the answer is under way comes with the next one.
  const asked = new Date();
  const LAST_UPD_TMSTMP = DOWNLOADED ? stampOf(beginning(LAST_SYNC, asked)) : null;
  const params = { SITE_ID: site.id, LAST_UPD_TMSTMP };
  const { success, data, response } = await siteProfile.syncSiteWithServer(params, options);
  if (!success) return false;
  const lists = kindNames.map((name) => data[name] as unknown).filter(Array.isArray);
  // The site would count as complete from then on, and all that it has never come.
  if (!LAST_SYNC && !lists.some(({ length }) => length)) {
    void notice.alert({ title: 'Error', message: failureMessage });
    return false;
  }
  await bringChanges(site, data);
  // A note goes with its machine, which it is named after.
  const titles = new Map(site.waiting.map((each) => [each, titleIn(site, each)]));
  const lost = mergeAll(site, data);
  dropInactive(site);
  // What may stand here twice was left out, and comes again; so does what a broken answer lacks.
  const isWhole = lists.length > 0 && !kindNames.some((name) => site.mayHaveTwin(name));
  site.site.set({ ...(isWhole && { LAST_SYNC: answeredAt(response, asked) }), DOWNLOADED: true });
  // Also where the device can't store it: the next time nobody would know.
  tell(lost, titles);
  await site.store();
  site.pulledAt = Date.now();
  return true;
}
