import { notice } from '../data/request/notice';
import { holdMask } from '../data/request/view-mask';
import { changes } from '../data/changes';
import { isHeard } from '../data/session/is-heard';
import { device } from '../device/device';
import { openSites } from './open-sites';
import type { PlantSite } from './plant-site';
import type { PlantRecord } from './records/fields';
import type { SaveAction } from './sync/change-log';
import { apply, type Transaction } from './sync/edit';
import { failureTexts, savedHere } from './sync/failure-texts';
import { pull } from './sync/pull';
import { push } from './sync/push';

export function refuse(message: string) {
  void notice.alert({ title: 'Error', message });
  return { success: false } as const;
}

/** What the database says of itself helps nobody; it stands in the log. */
export const deviceTrouble = 'There was a problem with the storage of this device. Please try again later.';

/** For whatever stores on the device: a failure there is told like any other. */
export const orRefused = <T>(step: Promise<T>, message = deviceTrouble) => step.catch(() => refuse(message));

/** Whose people have read that the device stores nothing more. */
const told = new WeakSet<PlantSite>();

/** For what the server brings: it is shown also where the device has no room for it, which people read once. */
export async function shownAnyway(site: PlantSite, stored: Promise<unknown>): Promise<void> {
  await stored.catch(() => {
    if (!told.has(site)) refuse(deviceTrouble);
    told.add(site);
  });
}

export function refuseUnseen() {
  const message = 'Somebody else has changed it meanwhile. Please look at it before you delete it.';
  void notice.alert({ title: 'Changed Meanwhile', message });
  return { success: false } as const;
}

export const leftOver = 'Somebody has deleted what this belongs to';

/** The site of a record, or of a form's copy of one. */
export const siteOf = (record: PlantRecord): PlantSite =>
  record.within ?? openSites.find((record.get('PARENT_SITE_ID') ?? record.get('SITE_ID')) as string)!;

/** A person decides about open conflicts, which the screens show; it ends when they are done or give up. */
let decide: (site: PlantSite) => Promise<void> = async () => {};

export function decideBy(next: typeof decide) {
  decide = next;
}

/** Milliseconds for which somebody at a machine waits for a poor connection: the device has stored what they have saved. */
export const PATIENCE = 10_000;

/** Pulls, so that nothing of somebody else's is written over, asks about conflicts, and sends. */
export async function synchronise(site: PlantSite, records: () => readonly PlantRecord[], isWhole = false) {
  try {
    // A whole site may take a minute to come: where nobody answers, people don't wait for that.
    if (isWhole && !(await isHeard())) return refuse(savedHere).success;
    // Only who sends nothing needn't look again at once.
    const isForced = records().length > 0;
    const isBrief = !isWhole && device.isNative;
    const options = { isForced, ...failureTexts(), ...(isBrief && { timeout: PATIENCE }) };
    // Going back must not give up what is being saved: nobody else would see it, and a browser hasn't stored it either.
    const release = isForced ? holdMask() : () => {};
    if (!(await site.inTurn(() => pull(site, options)).finally(release))) return false;
    if (site.openConflicts.length) await decide(site);
    if (isWhole && site.openConflicts.length) return refuse('Not all conflicts have been resolved').success;
    return await site.inTurn(() => push(site, records()));
  } catch {
    return refuse(deviceTrouble).success;
  }
}

/**
 * Saves a new record, what has been changed in the copy of one, or its deletion. On a device that succeeds also when
 * the server can't be told yet; in a browser nothing has changed then. Answers the record that the site holds.
 */
export async function saveSiteEntity(given: PlantRecord, action: SaveAction = 'update', why?: Transaction) {
  const site = siteOf(given);
  const applied = await site.inTurn(async () => {
    site.renumber(given);
    if (action === 'create' && site.isLeftOver(given)) return refuse(leftOver);
    const done = apply(site, given, action, why);
    try {
      await site.store();
      return done;
    } catch {
      done?.takeBack();
      return refuse(deviceTrouble);
    }
  });
  if (!applied) return refuse('No changes to save');
  if ('success' in applied) return applied;
  const { records, takeBack } = applied;
  const isSentNow = device.network.isOnline || !device.isNative;
  if (records.length && isSentNow) await synchronise(site, () => records);
  changes.tell('plants');
  if (action === 'delete' && records[0]?.DELETED === false) return refuseUnseen();
  const isWaiting = records.some((record) => site.changeOf(record));
  if (!isWaiting || device.isNative) return { success: true, data: records[0] ?? given } as const;
  await site.inTurn(async () => {
    takeBack();
    // What wasn't answered may be new there.
    site.pulledAt = 0;
    await site.store();
  });
  return { success: false } as const;
}
