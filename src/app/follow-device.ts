import { Navigator } from '../components/navigation';
import { isAnyChanged, mayUncover } from '../components/navigation/unsaved';
import { askFingerprintsWith } from '../data/local/fingerprint-prompts';
import { session, signIn } from '../data/session/current';
import { device } from '../device/device';
import { pageShown } from '../foundation/controls';
import { makeRoomForKeyboard } from '../foundation/keyboard-room';
import { router } from '../foundation/router';
import { screen } from '../foundation/screen';
import { screenFingerprintPrompts } from './fingerprint-prompts';
import type { TqMain } from './main/main-view';
import { showShakeMenu } from './shake-menu';

const shownOf = (main: TqMain) => (main.isCovered ? main.activeItem : main.getActiveTab());

/** One page back, and from the first page of another tab to the first tab. */
async function stepBack(main: TqMain): Promise<void> {
  // Beside a list, the history knows what was seen before.
  if (router.canGoBack && main.visiblePage.el.closest('.master-nav.wide')) return history.back();
  if (main.holdsBack()) return;
  const view = shownOf(main);
  if (view instanceof Navigator && view.canGoBack) await view.goBack({ destroy: true });
  else if (main.isCovered) await main.goBackToTabs();
  else await main.getTabPanel()!.activate(main.getTabPanel()!.tabs[0] ?? null);
}

/** It asks nobody, so the second of two quick presses doesn't give up what was typed where the first has led. */
function stepBackOnce(main: TqMain) {
  let last = -Infinity;
  return () => {
    const isSecond = performance.now() - last < 500;
    last = performance.now();
    const shown = shownOf(main);
    if (!isSecond || !shown || !isAnyChanged(shown)) void stepBack(main);
  };
}

/** A link such as "torvek://cart" names a route. What covers the tabs, such as a registration, ends with it. */
async function openLink(main: TqMain, link: string) {
  const hash = link.replace(/[\w-]*:\/\/?/, '');
  if (hash.length <= 3) return;
  // It often wakes a device on which nobody is signed in any more.
  signIn.timer.look();
  await pageShown();
  if (!(await mayUncover(main))) return;
  main.holdsBack(true);
  void router.redirectTo(hash);
}

/** Takes from the native shell what concerns the whole application; links once it has `opened` its first page. */
export function followDevice(main: TqMain, opened: Promise<unknown>) {
  askFingerprintsWith(screenFingerprintPrompts);
  device.captureBackButton(stepBackOnce(main));
  if (screen.isPhone) void device.orientation?.lock('portrait').catch(() => {});
  if (session.isAndroid) device.keyboard?.watch(makeRoomForKeyboard);
  device.shake?.watch(40, () => void showShakeMenu());
  void opened.then(() => device.links?.watch((link) => void openLink(main, link)));
}
