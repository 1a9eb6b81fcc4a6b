import { notice } from '../data/request/notice';
import { session } from '../data/session/current';
import { readVersion } from '../data/session/version';

const hour = 3_600_000;

/** Asks whoever comes back to a page that has stood open to reload it, once for each newer build. */
export function offerNewVersion() {
  let lastLook = Date.now();
  let known: string | null = null;
  document.addEventListener('visibilitychange', async () => {
    if (document.hidden || !session.isOnline || Date.now() - lastLook < hour) return;
    lastLook = Date.now();
    known ??= session.version;
    const version = await readVersion();
    if (version === known || [known, version].includes('N/A')) return;
    known = version;
    const isWanted = await notice.confirm({
      title: 'Application Update',
      message: 'This application has an update, reload?',
    });
    if (isWanted) location.reload();
  });
}
