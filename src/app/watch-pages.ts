import { askBeforeLeaving, isAnyChanged } from '../components/navigation/unsaved';
import { signIn } from '../data/session/current';
import { device } from '../device/device';
import type { TqMain } from './main/main-view';
import { followZone } from './new-zone';
import { shareChanges } from './share-changes';

/** Whoever is away for too long finds what they have typed once they have signed in again; until then it is hidden. */
function keepWhileAway(main: TqMain) {
  signIn.lastSteps.add(() => {
    if (signIn.timer.isInDoubt && isAnyChanged(main)) signIn.stayFor(Promise.resolve({ success: false }));
  });
}

/** What sees to all pages, and comes after the first one. */
export function watchPages(main: TqMain) {
  askBeforeLeaving(main);
  keepWhileAway(main);
  followZone(main);
  if (!device.isNative) shareChanges();
}
