import '../foundation/component/container.css';
import '../foundation/list/list.css';
import { device } from '../device/device';
import { startAnalytics } from '../foundation/analytics';
import { create, preload } from '../foundation/component';
import { loadIcons, showTouches } from '../foundation/controls';
import { bringFeaturesBy, features } from '../foundation/features';
import { whenIdle } from '../foundation/idle';
import { report, watch } from '../foundation/reactive';
import { router } from '../foundation/router';
import { screen } from '../foundation/screen';
import { setMainContainer } from '../components/navigation';
import { setPages } from '../components/pages';
import { PHONE, TABLET } from '../data/constants';
import { showNoticesWith } from '../data/request/notice';
import { screenNotice } from '../data/request/screen-notice';
import { serverRoots } from '../data/request/server-roots';
import { dropMask } from '../data/request/view-mask';
import { session, startSession, user } from '../data/session/current';
import './account';
import { analyticsLink } from './analytics-link';
import { Connection, fetchOfflinePanel } from './connection/connection';
import { firstScreen, prepareOthersSoon } from './main/first-screen';
import { addMainRoutes } from './main/main-routes';
import { TqMain } from './main/main-view';
import { returnToPicture } from './missed-picture';
import { offerNewBuilds } from './new-build';
import { fetchSignInDialog, signInShell } from './sign-in-shell';

/** Says on the page what the application runs on. */
function chooseProfile() {
  session.currentProfile = screen.isPhone ? PHONE : TABLET;
  document.body.classList.toggle('native', session.isNative);
  document.body.classList.add(screen.isPhone ? 'profile-phone' : 'profile-tablet');
}

/** A link such as "torvek://cart" names a route. */
function openLink(link: string) {
  const hash = link.replace(/[\w-]*:\/\/?/, '');
  if (hash.length <= 3) return;
  router.view?.holdsBack(true);
  void router.redirectTo(hash);
}

/**
 * An error that nobody has caught must not leave the page covered. Browsers also report as one, without an error, that
 * they go on with what was resized in the next frame.
 */
function uncoverAfterErrors() {
  addEventListener('unhandledrejection', dropMask);
  addEventListener('error', ({ message }) => message.startsWith('ResizeObserver loop') || dropMask());
}

/** The browser asks whoever would lose what they have typed with the page. */
async function askBeforeLeaving(main: TqMain) {
  const { isChanged } = await import('../components/navigation/unsaved');
  addEventListener('beforeunload', (event) => {
    if (isChanged(main)) event.preventDefault();
  });
}

async function shareChanges() {
  (await import('./share-changes')).shareChanges();
}

/** An answer that came while the page was busy is read in up to three steps. */
async function readWhatHasCome() {
  for (let step = 0; step < 3; step++) await new Promise((read) => setTimeout(read));
}

/** A guest who begins at the beginning needs none of the features yet: `index.html` has shown them the frame. */
const isAtBeginning = () => location.hash.length < 2 && !!document.querySelector('#loading .tq-main');

/** Starts the application on an empty page and answers its main view. */
export async function start(loadFeatures: () => Promise<unknown>): Promise<TqMain> {
  // The page would say there that nothing has come.
  window.onload = null;
  bringFeaturesBy(loadFeatures);
  // With its class at hand, the first page is drawn together with the frame around it.
  await Promise.all([
    device.ready,
    preload('products_page_taxonomy'),
    isAtBeginning() || features().catch(report),
  ]);
  showNoticesWith(screenNotice);
  showTouches();
  uncoverAfterErrors();
  const connection = new Connection(
    () => void main.reset(),
    () => main.mayGoOffline(),
  );
  connection.start();

  const main = create(TqMain);
  // Then the first page needs to be drawn only once.
  await readWhatHasCome();
  chooseProfile();
  document.getElementById('loading')?.remove();
  document.body.append(main.el);
  setPages(main);
  setMainContainer(() => (main.isCovered ? main : (main.getActiveTab() as TqMain)));
  addMainRoutes(main);
  router.view = main;

  const restored = startSession(signInShell(main));
  void restored.then(() => connection.showPanel());
  if (device.isNative) void import('./follow-device').then(({ followDevice }) => followDevice(main));
  else offerNewBuilds();
  const opened = router.start(restored);
  // Its scripts read the address, which a secret has left by now.
  startAnalytics(analyticsLink, serverRoots.appRoot);
  await opened;
  device.links?.watch(openLink);
  device.camera?.watchMissed(returnToPicture);
  returnToPicture();
  void prepareOthersSoon()
    .then(features)
    .then(() =>
      Promise.all([fetchOfflinePanel(), askBeforeLeaving(main), !device.isNative && shareChanges()]),
    )
    .catch(report);
  watch(
    () => firstScreen.stands && user.isLoggedIn,
    (isNeeded) => isNeeded && void fetchSignInDialog().catch(report),
  );
  // Nobody waits for it, and the first page is drawn before.
  void whenIdle()
    .then(loadIcons)
    .then(() => import('../data/reference-data'))
    .then(({ referenceData }) => referenceData.loadReferenceData())
    .catch(() => {});
  return main;
}
