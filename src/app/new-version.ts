import { notice } from '../data/request/notice';
import { session } from '../data/session/current';
import { readVersion } from '../data/session/version';

const hour = 3_600_000;

/**
 * Asks whoever comes back to a page that has stood open to reload it, once for each newer build, and whoever opens a
 * page whose code can't be had: a newer build may have taken its place.
 */
export function offerNewVersion() {
  let lastLook = Date.now();
  let known: string | null = null;
  async function look() {
    lastLook = Date.now();
    known ??= session.version;
    const version = await readVersion();
    if (!known || version === known || [known, version].includes('N/A')) return;
    known = version;
    const isWanted = await notice.confirm({
      title: 'Application Update',
      message: 'This application has an update, reload?',
    });
    if (isWanted) location.reload();
  }
  document.addEventListener('visibilitychange', () => {
    if (!document.hidden && session.isOnline && Date.now() - lastLook >= hour) void look();
  });
  addEventListener('vite:preloadError', () => void look());
}
