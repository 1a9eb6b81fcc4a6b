/*
 * Works out which buttons a record's page offers from the person's right to change that kind, the
 * open aspect and the record's class. Editing leads to another address, deleting goes through the
 * page, and a site's extra actions work on its data.
 */
import type { Action } from '../../components/actions';
import { session } from '../../data/session/current';
import type { IconName } from '../../foundation/controls';
import { router } from '../../foundation/router';
import { mayChange } from '../access';
import { addressOf } from '../addresses';
import { resolveConflicts } from '../conflicts/resolve-conflicts';
import { kindOf } from '../kinds';
import type { Aspect, RecordPage } from '../pages/record-page';
import { QEL } from '../qel';
import { Asset } from '../records/asset';
import type { PlantRecord } from '../records/fields';
import { Machine } from '../records/machine';
import { Site } from '../records/site';

/** What a person can do on the page of a record. */
export function recordActions(
  page: RecordPage,
  record: PlantRecord,
  aspect: Aspect,
): readonly Action<void>[] {
  if (!mayChange(kindOf(record))) return [];
  const open = (text: string, icon: IconName, path: string): Action<void> => ({
    text,
    icon,
    handler: () => router.redirectTo(addressOf(record, path), { force: true }),
  });
  // An aspect is edited at its own address, the aspect followed by /edit. Neither the picture nor
  // the deletion is offered there.
  if (aspect) return [open('Edit', 'pencil-alt', `${aspect}/edit`)];
  const edit = open('Edit', 'pencil-alt', 'edit');
  const isKnown = !record.IS_LOCAL;
  if (record instanceof Site)
    return [edit, ...(isKnown ? [open('Edit Logo', 'image', 'logo')] : []), ...ofSite(record)];
  // An asset offers its picture only once it isn't local any more, while a machine offers it
  // either way.
  const hasPicture = record instanceof Machine || (record instanceof Asset && isKnown);
  return [
    edit,
    ...(hasPicture ? [open('Edit Image', 'image', 'image')] : []),
    { text: 'Delete', icon: 'trash-alt', kind: 'stop', handler: () => page.delete() },
  ];
}

/**
 * Defined after recordActions, which works because it is read only when that function runs.
 */
const ofSite = (site: Site): readonly Action<void>[] => [
  {
    text: 'Sync with Server',
    icon: 'sync-alt',
    when: () => site.NEEDS_SYNC && session.isOnline,
    handler: () => QEL.saveAllSiteEntities(site.SITE_ID),
  },
  {
    text: 'Resolve Conflicts',
    icon: 'exclamation-triangle',
    when: () => site.within!.openConflicts.length > 0,
    handler: () => resolveConflicts(site.within!),
  },
];
