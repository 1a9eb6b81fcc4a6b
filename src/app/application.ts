import '../foundation/component/container.css';
import '../foundation/list/list.css';
import { device } from '../device/device';
import { countVisits, create, preload, type Visit } from '../foundation/component';
import { loadIcons, showTouches } from '../foundation/controls';
import { bringFeaturesBy, features } from '../foundation/features';
import { whenIdle } from '../foundation/idle';
import { report, watch } from '../foundation/reactive';
import { router } from '../foundation/router';
import { screen } from '../foundation/screen';
import { untilFetched } from '../foundation/until-fetched';
import { setMainContainer } from '../components/navigation';
import { setPages } from '../components/pages';
import { PHONE, TABLET } from '../data/constants';
import { showNoticesWith } from '../data/request/notice';
import { screenNotice } from '../data/request/screen-notice';
import { session, startSession, user } from '../data/session/current';
import './account';
import { followNetwork } from './connection/follow-network';
import { firstScreen, prepareOthersSoon } from './main/first-screen';
import { firstPicture, goOnFrom, showWhatHasCome } from './first-picture';
import { addMainRoutes } from './main/main-routes';
import { TqMain } from './main/main-view';
import { returnToPicture } from './missed-picture';
import { isMissingCode, offerNewBuilds } from './new-build';
import { fetchSignInDialog, signInShell } from './sign-in-shell';

/** Says on the page what the application runs on. */
function chooseProfile() {
  session.currentProfile = screen.isPhone ? PHONE : TABLET;
  document.body.classList.toggle('native', session.isNative);
  document.body.classList.add(screen.isPhone ? 'profile-phone' : 'profile-tablet');
}

/** That code is missing for what somebody has tapped, they hear. */
function tellMissingCode() {
  addEventListener('unhandledrejection', (event) => {
    if (!isMissingCode(event.reason)) return;
    event.preventDefault();
    report(event.reason);
    router.view?.openingFailed();
  });
}

/** They keep what is typed from being lost: a connection that was gone just then costs nobody that. */
async function watchPages(main: TqMain) {
  const fetch = () => features().then(() => import('./watch-pages'));
  (await untilFetched(fetch, () => true))!.watchPages(main);
}

/** Asks whoever loses the connection, or has it again, how to go on. */
async function watchConnection(main: TqMain) {
  const { Connection } = (await untilFetched(
    () => import('./connection/connection'),
    () => true,
  ))!;
  new Connection(
    () => void main.beginAnew(),
    () => main.mayGoOffline(),
  ).start();
}

/** Nobody waits for it: what was seen before it has come is counted then. */
async function startAnalytics() {
  const seen: Visit[] = [];
  countVisits((visit) => seen.push(visit));
  await whenIdle();
  (await import('./analytics-link')).startCounting(seen);
}

/** A guest who begins at the beginning needs none of the features yet. */
const isAtBeginning = () => location.hash.length < 2 && !!firstPicture();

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
  tellMissingCode();
  followNetwork();

  const picture = isAtBeginning() && firstPicture();
  if (picture) await showWhatHasCome();
  const main = create(TqMain);
  chooseProfile();
  // Whoever taps on it from now on sees the application at work.
  if (picture) addEventListener('hashchange', () => picture.remove(), { once: true });
  else document.getElementById('loading')?.remove();
  document.body.append(main.el);
  setPages(main);
  setMainContainer(() => (main.isCovered ? main : (main.getActiveTab() as TqMain)));
  addMainRoutes(main);
  router.view = main;

  const restored = startSession(signInShell(main));
  void restored.then(whenIdle).then(() => watchConnection(main));
  const opened = router.start(restored);
  if (device.isNative) void import('./follow-device').then(({ followDevice }) => followDevice(main, opened));
  else offerNewBuilds();
  // Its scripts read the address, which a secret has left by now.
  void startAnalytics().catch(report);
  await opened;
  if (picture) await goOnFrom(picture, main.el);
  device.camera?.watchMissed(returnToPicture);
  returnToPicture();
  const prepared = prepareOthersSoon();
  // Whoever has reloaded a form types at once, also where the server is long in answering.
  void (picture ? prepared : whenIdle()).then(() => watchPages(main)).catch(report);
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
