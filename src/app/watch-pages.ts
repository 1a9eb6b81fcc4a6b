import { askBeforeLeaving } from '../components/navigation/unsaved';
import { device } from '../device/device';
import type { TqMain } from './main/main-view';
import { followZone } from './new-zone';
import { shareChanges } from './share-changes';

/** What sees to all pages, and comes after the first one. */
export function watchPages(main: TqMain) {
  askBeforeLeaving(main);
  followZone(main);
  if (!device.isNative) shareChanges();
}
