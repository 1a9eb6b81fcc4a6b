import { user } from '../data/session/current';
import { create } from '../foundation/component';
import type { AddressOf } from '../foundation/router';
import './code-lists';
import { AlertPage } from './detail/alert-page';
import type { goToAlert, goToAlerts } from './links';
import { AlertList } from './list/alert-list';
import { Alert } from './records/alert';
import { readings } from './records/alerts';

export const alertsPage = ({ tqLoc, partnerId }: AddressOf<typeof goToAlerts>) =>
  create(AlertList, {
    tqLoc: (tqLoc || user.currentRollup?.id || '').toUpperCase(),
    partnerId: partnerId || null,
  });

/** Null, after a word about it, where the alert doesn't come; the server takes one that comes as read. */
export async function alertPage({ id }: AddressOf<typeof goToAlert>) {
  const alert = new Alert();
  if (!(await alert.load({ ID: id }))) return null;
  readings.fire('saved', id);
  return create(AlertPage, { alert });
}
