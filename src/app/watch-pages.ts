import { isAnyRefused } from '../components/in-place';
import { askBeforeLeaving, isAnyChanged } from '../components/navigation/unsaved';
import { order } from '../components/order';
import { signIn, user } from '../data/session/current';
import { TqCom } from '../data/session/tq-com';
import { device } from '../device/device';
import { seeAgain } from '../foundation/component';
import { pageShown } from '../foundation/controls';
import { refillFields } from './emptied-fields';
import type { TqMain } from './main/main-view';
import { lookAgain } from './new-build';
import { followZone } from './new-zone';
import { shareChanges } from './share-changes';

/** Signed in anew, a customer acts for their usual account: what is in the cart for another one would go there. */
const isForChosenAccount = () =>
  user.userData instanceof TqCom && !!user.userData.account && !!order.itemCount;

/** Once whoever was away has signed in again, they see what has come since, as when they come back to a page. */
async function renewWhenBack(main: TqMain) {
  const { person } = signIn;
  await pageShown();
  if (signIn.person === person) seeAgain(main.el);
}

/** Whoever is away for too long finds what they have typed once they have signed in again; until then it is hidden. */
function keepWhileAway(main: TqMain) {
  signIn.lastSteps.add(() => {
    if (!signIn.timer.isInDoubt) return;
    const isKept = isAnyChanged(main) || isAnyRefused() || isForChosenAccount();
    if (isKept) signIn.stayFor(Promise.resolve({ success: false }));
    void renewWhenBack(main);
  });
}

/** "Back" asks nobody, so the second half of a double tap on it doesn't give up what was typed where the first has led. */
function stayAfterBack(main: TqMain) {
  const stay = (click: MouseEvent) => {
    const isSecond = click.detail > 1 && (click.target as Element).closest('.titlebar [aria-label=Back]');
    if (isSecond && isAnyChanged(main)) click.stopPropagation();
  };
  document.addEventListener('click', stay, { capture: true });
}

/** What sees to all pages, and comes after the first one. */
export function watchPages(main: TqMain) {
  askBeforeLeaving(main);
  stayAfterBack(main);
  keepWhileAway(main);
  followZone(main);
  if (device.isNative) return;
  refillFields();
  shareChanges();
  // A reload would cost whoever has left something half typed there just that, and not every browser asks them.
  document.addEventListener('visibilitychange', () => {
    if (!document.hidden && !isAnyChanged(main)) lookAgain();
  });
}
