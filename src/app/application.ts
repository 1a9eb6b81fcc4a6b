import '../resources/tokens.css';
import '../resources/components.css';
import '../foundation/component/container.css';
import '../foundation/list/list.css';
import { device } from '../device/device';
import { create } from '../foundation/component';
import { showTouches } from '../foundation/controls';
import { makeRoomForKeyboard } from '../foundation/keyboard';
import { router } from '../foundation/router';
import { screen } from '../foundation/screen';
import { setPages } from '../components/pages';
import { setMainContainer } from '../components/navigation';
import { screenNotice } from '../data/request/screen-notice';
import { showNoticesWith } from '../data/request/notice';
import { session, startSession } from '../data/session/current';
import { noShell } from '../data/session/sign-in-shell';
import { TqMain } from './main/main-view';

/** Starts the application on an empty page and answers its main view. */
export async function start(): Promise<TqMain> {
  showNoticesWith(screenNotice);
  showTouches();
  session.currentProfile = screen.isPhone ? 'Phone' : 'Tablet';
  document.body.classList.add(`profile-${session.currentProfile.toLowerCase()}`);
  document.body.classList.toggle('native', session.isNative);
  if (session.isAndroid) device.keyboard?.watch(makeRoomForKeyboard);

  const main = create(TqMain);
  document.body.append(main.el);
  setPages(main);
  setMainContainer(() => (main.activeItem === main.getTabPanel() ? (main.getActiveTab() as TqMain) : main));
  await startSession({ ...noShell, resetMainView: () => void main.reset() });
  await router.start();
  return main;
}
