/*
 * Drives a `SignIn` and its `Session` against a practice server that is started once, and checks
 * who is signed in, for which place, and which messages reached the server. Before each test the
 * server is reset, the browser gets new storage, and `openPage` builds a page whose person is then
 * restored. A test that calls `openPage` itself plays a reload: the module's variables point to
 * new objects, while storage, cookie and server stay. Faults are ordered with `practice.control`
 * before the call that is to meet them; where an answer must be late or altered, `sendWith` puts a
 * function between page and server.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { browserDevice } from '../../device/browser-device';
import { useDevice } from '../../device/device';
import { temporary } from '../../device/temporary';
import * as server from '../operations';
import { plainText } from '../request/notice';
import { request } from '../request/request';
import { requestQueue } from '../request/request-queue';
import { linkSession } from '../request/session-link';
import { asNew, recordedNotices } from '../request/testing';
import { sendWith } from '../request/transport';
import { accountProfile } from '../services/account-profile';
import { authentication } from '../services/authentication';
import { notebook } from '../services/notebook';
import { startPractice } from '../testing/practice-service';
import { withWebStorage } from '../testing/web-storage';
import { listsOf } from './customer-lists';
import { defaultAddress } from './default-address';
import { LeftSession } from './left-session';
import { placeOfPage } from './place-of-page';
import { Session } from './session';
import { SignIn } from './sign-in';
import { noCaches, noShell, type SignInDialog } from './sign-in-shell';
import { unnoticed } from './silent';
import type { tabs as ofThisTab } from './tabs';
import type { TqCom } from './tq-com';
import type { Ulda } from './ulda';
import { userStorage } from './user-storage';

const password = 'Torvek26';
/**
 * Waits until the dialog opened last is still open. With no dialog yet the optional chain gives
 * undefined, and with one that has been closed it gives true; neither equals false, so the poll
 * goes on in both cases until a new dialog comes.
 */
const dialogOpens = () => expect.poll(() => dialogs.at(-1)?.signal.aborted).toBe(false);

/**
 * These are shared by the tests and the helpers, and `openPage` replaces the last four. Whatever a
 * test has taken out of `session` or `signIn` before such a call, `user` for example, still
 * belongs to the page before.
 */
let practice: Awaited<ReturnType<typeof startPractice>>;
let notices: ReturnType<typeof recordedNotices>;
let session: Session;
let signIn: SignIn;
let dialogs: SignInDialog[];
let steps: string[];

beforeAll(async () => {
  practice = await startPractice();
});
afterAll(() => practice.stop());

/** The application as after a reload of the page: the browser keeps its storage and its cookie. */
function openPage() {
  // The page before is not taken apart: its requests may still be under way and get their answers
  // later, as when a browser reloads in the middle of a change. Several tests rely on that.
  session = new Session();
  signIn = new SignIn(session);
  dialogs = [];
  steps = [];
  // What isn't replaced here comes from `noShell` and does nothing. `steps` keeps the order of the
  // calls, so a test can tell closing the sign-in from the later showing of the location.
  signIn.shell = {
    ...noShell,
    openSignInDialog: (dialog) => void dialogs.push(dialog),
    leaveSignIn: () => void steps.push('leave'),
    resetMainView: () => void steps.push('reset'),
    showLocation: () => void steps.push('location'),
    openChangePassword: async (userName) => void steps.push(`change ${userName}`),
  };
  // Requests reach the sign-in through this link. It has to be made anew for each page, or a
  // refused request would open its dialog on the page before.
  linkSession(signIn);
  // The timer is taken out first because `signIn` may point to a later page by the time the
  // function runs. Reading it there would end the last page's timer several times and leave the
  // others running.
  const { timer } = signIn;
  temporary(() => timer.end());
}

// The order matters: storage has to be empty before the page is built and the person restored, or
// somebody from the test before might come back. `practice.sent` is emptied in place, since the
// practice server goes on filling that same array.
beforeEach(async () => {
  await practice.control('reset');
  practice.sent.length = 0;
  notices = recordedNotices();
  withWebStorage();
  openPage();
  await signIn.restoreUser();
});

// A test may end while requests still wait for somebody to sign in. Left in the queue, they could
// go out with the next test's session.
afterEach(() => requestQueue.clear());

/**
 * Notes are written and read under this one key, so `textsOfNotes` finds what `note` has saved,
 * together with what the server held under it before.
 */
const key = { notebook_Source: 'OM', keyCtlNo: 'T1', keyLineNo: '1' };
const note = (notebook_Text: string) => notebook.addNotebook({ ...key, notebook_Text }, asNew);
const notes = server.notebooks;

/**
 * Answers false instead of a list when the request fails. An empty list is truthy, so a check for
 * truthiness tells only that the server has answered.
 */
async function textsOfNotes() {
  const outcome = await request(notes, key);
  return outcome.success && outcome.data.rows.map((each: { NOTEBOOK_TEXT: string }) => each.NOTEBOOK_TEXT);
}

test('staff go on after an expired session where they were, and what they entered is saved', async () => {
  await signIn.login('region', password, { isWelcomed: true });
  const { user } = session;
  expect([user.userId, user.currentRollup?.id, user.defaultRollup?.id]).toEqual(['REGION', 'RG13', 'RG13']);
  // The chosen location must differ from the usual one, RG13. Otherwise the test couldn't tell
  // whether the new sign-in takes the person back to where they were or just to where they begin.
  expect(await signIn.location.changeUserLocation('TX13')).toMatchObject({ success: true });
  expect([user.isBranch, user.currentRollup?.id]).toEqual([true, 'TX13']);
  const before = await textsOfNotes();

  await practice.control('expire');
  practice.sent.length = 0;
  const saved = [note('first'), note('second')];
  await dialogOpens();
  // Nobody signs in again before both are refused.
  await practice.answered();
  // Two requests were refused, yet there is one dialog: the second waits for the same sign-in. The
  // mask must be gone as well, or it would cover the dialog.
  expect(dialogs).toMatchObject([{ title: 'Session Expired', userName: 'REGION' }]);
  expect(notices.isMasked).toBe(false);
  expect(await signIn.loginAgain('wrong')).toBe(false);
  expect(dialogs[0]!.signal.aborted).toBe(false);
  expect(await signIn.loginAgain(password)).toBe(true);
  expect(dialogs[0]!.signal.aborted).toBe(true);
  expect(await Promise.all(saved)).toMatchObject([{ success: true }, { success: true }]);

  // The first three names are the two refused notes and the sign-in with the wrong password. Then
  // the order counts: a new sign-in begins at RG13, so the server has to hear of TX13 before the
  // two notes are repeated, or they would be saved for the wrong location.
  expect(practice.names().slice(3)).toEqual([
    'authentication.login',
    'tqMobileRollup.changeLocation',
    'Notebook.NotebookUpdate',
    'Notebook.NotebookUpdate',
  ]);
  expect([user.isBranch, user.currentRollup?.id, user.defaultRollup?.id]).toEqual([true, 'TX13', 'RG13']);
  expect(await textsOfNotes()).toEqual(['second', 'first', ...before]);
  expect(steps).toEqual(['leave', 'location']);
});

test('a page whose person doesn’t sign in again is hidden after a while, and waits for them', async () => {
  await signIn.login('region', password);
  let hidden = 0;
  /** A dialog that is still open has the keyboard, which the page is to have again. */
  let isFree = false;
  // Counts up when the page is hidden and down when it is shown, so 0 at the end means that each
  // hiding has been taken back. `isFree` is worked out at the moment of showing and thus tells
  // whether the dialogs were closed before the page came back, not merely by the end.
  signIn.shell.hidePage = () => {
    hidden++;
    return () => {
      hidden--;
      isFree = dialogs.every(({ signal }) => signal.aborted);
    };
  };
  await practice.control('expire');
  const saved = note('typed');
  await dialogOpens();
  const now = Date.now();
  // Only the clock is moved, by 9 hours, and only for the one look of the timer. The true time is
  // back before the person signs in again; otherwise the new session would begin in the future.
  vi.spyOn(Date, 'now').mockReturnValue(now + 9 * 3_600_000);
  signIn.timer.look();
  vi.restoreAllMocks();
  // Hiding the page replaces the dialog: the first is closed and a second one is open, while the
  // note still waits. That is why the list reads 1, true, false.
  expect([hidden, ...dialogs.map(({ signal }) => signal.aborted)]).toEqual([1, true, false]);
  expect(await signIn.loginAgain(password)).toBe(true);
  expect([(await saved).success, hidden, isFree]).toEqual([true, 0, true]);
});

test('a place that cannot be taken back at once keeps the dialog open, and nothing is sent for another place', async () => {
  await signIn.login('region', password);
  await signIn.location.changeUserLocation('TX13');
  await practice.control('expire');
  const saved = note('kept');
  await dialogOpens();
  // The fault serves for one message. The password is right, so the sign-in itself succeeds, but
  // the server can't be told of TX13. `loginAgain` therefore answers false and the dialog stays;
  // the second try meets no fault and gets through.
  await practice.control('fail', { operation: 'tqMobileRollup.changeLocation', status: '503' });
  expect(await signIn.loginAgain(password)).toBe(false);
  expect(dialogs[0]!.signal.aborted).toBe(false);
  expect(await signIn.loginAgain(password)).toBe(true);
  expect(await saved).toMatchObject({ success: true });
  expect(session.user.currentRollup?.id).toBe('TX13');
  // One is the message refused for the expired session, the other the repeat after TX13 was
  // accepted. A third would mean that the note had gone out between the two tries, when the server
  // still took the person to be at RG13.
  expect(practice.names().filter((name) => name === 'Notebook.NotebookUpdate')).toHaveLength(2);
  expect(signIn.place.isBehind).toBe(false);
});

test('a place that is refused after a new sign-in fails what waited for it', async () => {
  await signIn.login('region', password);
  await signIn.location.changeUserLocation('TX13');
  await practice.control('expire');
  const saved = note('for TX13');
  await dialogOpens();
  // Without a status the server itself refuses, which is final, unlike the 503 in the test before.
  // The sign-in counts, the person stands at RG13, and the note meant for TX13 has to fail,
  // because sending it now would save it for another location.
  await practice.control('fail', { operation: 'tqMobileRollup.changeLocation' });
  expect(await signIn.loginAgain(password)).toBe(true);
  expect(await saved).toMatchObject({ success: false });
  expect(session.user.currentRollup?.id).toBe('RG13');
  expect(notices.shown).toHaveLength(1);
});

test('a customer goes on with the chosen account and a token of the new session', async () => {
  await signIn.login('plants@lonestar.example', password);
  expect(steps).toEqual([]);
  const { user } = session;
  // An entry of the list begins with branch and customer number. The account taken here stands at
  // index 2, but is handed over below with 3 as its position.
  const [branchNum, customerNum] = user.customerList[2];
  // An account that stood before it has been taken away since.
  await signIn.account.changeTo({ branchNum, customerNum, defaultCustomerNum: 3 });
  expect(user.customerNo).toBe(customerNum);
  await practice.control('expire');
  const added = accountProfile.insertUserAddress({ mroUserID: user.userId }, asNew);
  await dialogOpens();
  const switches: unknown[] = [];
  // The note in the storage is read after the server has answered and before the page gets the
  // answer. It has to be there at that moment, as the new sign-in has already moved the server to
  // the usual account and the other tabs share that session.
  sendWith(async (url, init) => {
    const response = await practice.carry(url, init);
    if (url.endsWith('switch'))
      switches.push([
        (init.body as URLSearchParams).get('defaultCustomerNum'),
        // Without that, the other tabs would read the prices of the usual account until then.
        localStorage.getItem('sessionChange') !== null,
      ]);
    return response;
  });
  expect(await signIn.loginAgain(password)).toBe(true);
  expect(await added).toMatchObject({ success: true });
  // The switch carries 2 although 3 was given when the account was chosen. The position thus comes
  // from the list of the new sign-in; the old one would point to a different entry.
  expect([user.customerNo, switches]).toEqual([customerNum, [['2', true]]]);
});

// In the first case the server lets the customer return to 10000100, and the address is saved for
// it. In the second it refuses, the customer goes on with 10000300, and the address has to fail
// with a notice instead of landing in that account.
test.each([
  [true, '10000100'],
  [false, '10000300'],
])(
  'a customer whose usual account has changed goes on for the one that they see, and nothing of it goes to the other: %s',
  async (isStillTheirs, customerNum) => {
    await signIn.login('plants@lonestar.example', password);
    await practice.control('expire');
    const added = accountProfile.insertUserAddress({ mroUserID: session.user.userId }, asNew);
    await dialogOpens();
    sendWith(async (url, init) => {
      const response = await practice.carry(url, init);
      if (!url.endsWith('login')) return response;
      const body = new URLSearchParams({ branchNum: 'ON01', customerNum: '10000300' });
      // Makes 10000300 the usual account: right after the sign-in a real switch is carried out at
      // the server, and its answer is laid over that of the sign-in. Server and reply then agree,
      // as if the customer had come back with another account.
      const usual = await practice.carry(url.replace('login', 'switch'), { method: 'POST', body });
      // Has to come after the switch above, which would otherwise use up the fault. This way it
      // hits the page's own attempt to return to 10000100.
      if (!isStillTheirs) await practice.control('fail', { operation: 'authentication.switch' });
      return Response.json({ ...(await response.json()), ...(await usual.json()) });
    });
    expect(await signIn.loginAgain(password)).toBe(true);
    expect([(await added).success, session.user.customerNo]).toEqual([isStillTheirs, customerNum]);
    expect(notices.shown).toHaveLength(isStillTheirs ? 0 : 1);
  },
);

test('a customer finds their addresses and cards, which leave no trace in the browser', async () => {
  await signIn.login('buyer@lonestar.example', password);
  const customer = session.user.userData as TqCom;
  expect(await listsOf(customer).addresses.load()).toMatchObject({ success: true });
  expect(await listsOf(customer).paymentCards.load()).toMatchObject({ success: true });
  const { addresses, paymentCards } = listsOf(customer);
  expect([addresses.count, paymentCards.count].every((count) => count > 0)).toBe(true);
  const { billingCity, billingZipPlusFour, contactName } = session.user.customerInfo;
  expect(defaultAddress(customer.customerFullInfo, 'billing')).toMatchObject({
    CITY: billingCity,
    POSTAL_PLUS_FOUR: billingZipPlusFour,
    CONTACT_NAME: contactName,
  });
  // Writes the person to the storage now that the cards are loaded. Without this call the check
  // below might read a text from before there was any card number to leak.
  session.user.syncUserData();
  const { NUMBER } = paymentCards.rows[0]!;
  expect(sessionStorage.getItem('userData')).not.toContain(NUMBER);
  session.user.clearSensitiveData();
  expect(listsOf(customer).paymentCards.count).toBe(0);
});

test('giving up the sign-in leaves a guest without the old session, and tells who waited', async () => {
  await signIn.login('sales', password);
  await practice.control('expire');
  const saved = note('lost');
  await dialogOpens();
  await signIn.giveUp();
  // Whoever waited is told with the code of an expired session, the same one with which the tests
  // of signing out play that case. No sign-out is sent, since the server has already ended the
  // session; the cookie has to go all the same.
  expect(await saved).toMatchObject({ success: false, code: 90001 });
  expect([session.user.isGuestUser, session.csrfToken, practice.hasCookie()]).toEqual([true, null, false]);
  expect(dialogs[0]!.signal.aborted).toBe(true);
  expect(practice.names()).not.toContain('authentication.logout');
  expect(steps.at(-1)).toBe('reset');
});

test('somebody new signs in on a device whose storage is full', async () => {
  // Each write throws, as in a browser without room. Signing in must not depend on any of them, so
  // the answer is true and the sign-in page closes as usual.
  localStorage.setItem = () => {
    throw new Error('QuotaExceededError');
  };
  expect(await signIn.login('sales', password, { isWelcomed: true })).toBe(true);
  expect(steps).toEqual(['leave']);
});

test('whoever signs in again on a device that has become full stays signed in', async () => {
  useDevice({ ...browserDevice(), isNative: true });
  signIn.last = new LeftSession(session);
  await signIn.login('sales', password);
  // The storage fails only from here on: the first sign-in could still note its session, the
  // second can't. If the note of the first were taken for a session that somebody has left, the
  // person would be signed out with their next request.
  localStorage.setItem = () => {
    throw new Error('QuotaExceededError');
  };
  await practice.control('expire');
  const saved = note('mine');
  await dialogOpens();
  await signIn.loginAgain(password);
  // It would end before anything else is sent.
  expect(signIn.last.isOpen).toBe(false);
  expect(await saved).toMatchObject({ success: true });
});

test('whoever opens another tab stays signed in where the browser has no room to keep who they are', async () => {
  const write = localStorage.setItem.bind(localStorage);
  // Short entries still fit, but a text of more than 100 characters doesn't. The other tabs can
  // thus learn that something has changed without finding out who the person is, and must not
  // conclude from the gap that nobody is signed in.
  localStorage.setItem = (key, text) => {
    if (text.length > 100) throw new Error('QuotaExceededError');
    write(key, text);
  };
  await signIn.login('sales', password);
  // The query makes the module load a second time, with a state of its own, which stands for the
  // other tab. A plain import would give the object that this tab already uses. The path is a
  // variable, so the type comes from the cast.
  const newTab = './tabs?new';
  const { tabs } = (await import(newTab)) as { tabs: typeof ofThisTab };
  tabs.tell(tabs.user);
  signIn.otherTabs.follow();
  expect(dialogs).toEqual([]);
});

test('other tabs learn the account for which a customer acts also where the catalogue has taken the last room', async () => {
  await signIn.login('plants@lonestar.example', password);
  localStorage.setItem('taxonomy-cache', 'x'.repeat(20_000));
  const keep = localStorage.setItem.bind(localStorage);
  // Leaves room for the catalogue and the person's entry at its present length, and for nothing
  // more. With both in place, a write of even one character under another key goes over the limit,
  // so the new account can be kept only if the catalogue gives way.
  const most = 20_000 + localStorage.getItem('sessionUser')!.length;
  localStorage.setItem = (key, text) => {
    // The entry being written is left out of the sum, because its new text takes the place of the
    // old one. An entry that has been removed counts as 0.
    const others = ['taxonomy-cache', 'sessionUser'].filter((each) => each !== key);
    const taken = others.map((each) => localStorage.getItem(each)?.length ?? 0);
    if (taken.reduce((sum, length) => sum + length, text.length) > most)
      throw new Error('QuotaExceededError');
    keep(key, text);
  };
  const [branchNum, customerNum] = session.user.customerList[1];
  await signIn.account.changeTo({ branchNum, customerNum, defaultCustomerNum: 1 });
  // A new tab has no session storage of its own. The account can then come only from what was
  // written to the storage that the tabs share, under the limit above.
  sessionStorage.clear();
  openPage();
  await signIn.restoreUser();
  expect(session.user.customerNo).toBe(customerNum);
});

test('a fingerprint counts only for whom the dialog names', async () => {
  await signIn.login('sales', password);
  await practice.control('expire');
  const saved = note('mine');
  await dialogOpens();
  // The second argument tells whose fingerprint it was. The password is valid for both names, so
  // only the comparison with the person in the dialog can refuse this; letting it through would
  // send the waiting note as somebody else. Case doesn't count: the name passes as "sales" though
  // the id is "SALES".
  expect(await signIn.loginAgain(password, 'counter')).toBe(false);
  expect(await signIn.loginAgain(password, 'sales')).toBe(true);
  expect(await saved).toMatchObject({ success: true });
  expect(session.user.userId).toBe('SALES');
});

test.each([
  ['sales', 'wrong', /^Alert: The provided username and password do not match.*at \(800\) 555-0177\.$/],
  ['expired', password, /^Alert: Your raVovevo password has expired\./],
  [
    'suspended',
    password,
    /^Alert: Your account is suspended, please call Help Desk at \(800\) 555-0142 or send/,
  ],
  ['elsewhere', password, /^Alert: It appears you have logged in to a Torvek System/],
])('%s with the password %s is refused with a reason', async (userName, given, reason) => {
  expect(await signIn.login(userName, given)).toBe(false);
  expect(notices.shown).toEqual([expect.stringMatching(reason)]);
  // `errorMsg` is kept for the sign-in page with its markup, the notice as plain text. Both have
  // to say the same, so the one is turned into the other before they are compared.
  expect(`Alert: ${plainText(signIn.errorMsg!)}`).toBe(notices.shown[0]);
  expect(session.user.isGuestUser).toBe(true);
});

test('a refused sign-in leaves the session to the tabs that work in it', async () => {
  await signIn.login('sales', password);
  const { sessionId } = session.user;
  // The person isn't restored, so this page has a guest while the cookie still belongs to the
  // session of the other tab. The refused sign-in must neither end that session nor replace it.
  openPage();
  expect(await signIn.login('counter', 'wrong')).toBe(false);
  // Without the popup an expired session is reported as a failure. With it a dialog would open,
  // and the check would wait for a sign-in that never comes.
  expect(await signIn.checkStatus({ showExpirePopup: false }, sessionId)).toMatchObject({ success: true });
  expect(await note('mine')).toMatchObject({ success: true });
});

test('an expired password of the web store leads to a new one', async () => {
  expect(await signIn.login('expired@lonestar.example', password)).toBe(false);
  expect([steps, notices.shown]).toEqual([['change expired@lonestar.example'], []]);
});

test('a reload keeps the person and the chosen location; a lost session makes a guest, a server that is out of reach does not', async () => {
  await signIn.login('region', password);
  await signIn.location.changeUserLocation('TX13');
  openPage();
  await signIn.restoreUser();
  expect([session.user.userId, session.user.currentRollup?.id]).toEqual(['REGION', 'TX13']);
  expect(session.user.previousRollup?.id).toBe('RG13');

  // A 503 says nothing about the session, so the person stays. Further down the server answers
  // that the session has expired, and only that makes a guest, without a notice, as nobody has
  // asked for anything yet.
  await practice.control('fail', { operation: 'tqMobileLog.checkStatus', status: '503' });
  openPage();
  await signIn.restoreUser();
  expect(session.user.userId).toBe('REGION');

  await practice.control('expire');
  openPage();
  await signIn.restoreUser();
  expect([session.user.isGuestUser, session.user.currentRollup]).toEqual([true, null]);
  expect(notices.shown).toEqual([]);
});

test.each(['sales', 'plants@lonestar.example'])(
  'once idle time is over, %s goes on only by the word of the server',
  async (name) => {
    await signIn.login(name, password);
    // No page is open while the time goes by: it would ask, and sign them out.
    signIn.timer.end();
    // Only the date is faked: the timers stay real, so requests and waiting work as usual. The
    // page's own timer has been ended before; it would otherwise notice the 21 minutes itself and
    // sign the person out before the reload.
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 21 * 60_000 });
    temporary(() => vi.useRealTimers());
    openPage();
    await signIn.restoreUser();
    expect(session.user.isLoggedIn).toBe(true);

    signIn.timer.end();
    vi.setSystemTime(Date.now() + 21 * 60_000);
    // The same kind of trouble that leaves a person signed in after a quick reload ends the
    // session here. After 21 minutes their word isn't enough, and a server that answers with 500
    // hasn't confirmed them. The cookie goes, too, and so does what the storage told of them.
    await practice.control('fail', { operation: 'tqMobileLog.checkStatus', status: '500' });
    openPage();
    await signIn.restoreUser();
    expect([session.user.isGuestUser, practice.hasCookie()]).toEqual([true, false]);
    expect(
      JSON.stringify([localStorage.getItem('sessionUser'), sessionStorage.getItem('userData')]),
    ).not.toMatch(/lonestar|sales/i);
  },
);

test('a restore that ends late changes nothing once somebody has signed in', async () => {
  await signIn.login('region', password);
  await practice.control('expire');
  openPage();
  await practice.control('slow', { operation: 'tqMobileLog.checkStatus', ms: '100' });
  // Not awaited, so that the sign-in overtakes it: the answer to its check takes 100 ms. Of the
  // two, the person who signed in has to win. The 150 ms further down let the late answer arrive
  // before the note is sent.
  const restored = signIn.restoreUser();
  await signIn.login('counter', password);
  await restored;
  expect(session.user.userId).toBe('COUNTER');
  // The late answer would have brought another session.
  await new Promise((done) => setTimeout(done, 150));
  expect(await note('mine')).toMatchObject({ success: true });
});

test('a late answer to a guest leaves the session of whoever has signed in meanwhile', async () => {
  await practice.control('slow', { operation: 'registration.securityQuestions', ms: '100' });
  void request({ name: 'registration.securityQuestions' });
  await signIn.login('sales', password);
  await new Promise((done) => setTimeout(done, 150));
  expect(await signIn.checkStatus({ showExpirePopup: false })).toMatchObject({ success: true });
  expect(notices.shown).toEqual([]);
});

/** The reply to staff is long: its cookie is there a while before the last of it. */
const replyTakes = 600;

test.each([
  ['before', 'sales', true],
  ['while', 'sales', true],
  ['before', 'nobody', false],
])('what a guest asks %s %s signs in leaves the session as it is', async (when, name, isKnown) => {
  // The guest's question takes 300 ms and the reply to the sign-in is held back for 600 ms. The
  // late answer therefore arrives while the server has already begun the new session but the page
  // doesn't know it yet, which is when it could overwrite the cookie.
  await practice.control('slow', { operation: 'registration.securityQuestions', ms: `${replyTakes / 2}` });
  const restore = sendWith(async (url, init) => {
    // `ask` and `asked` are declared further down. That works because this function first runs for
    // the sign-in, when both lines have been passed.
    if (when === 'while' && url.endsWith('login')) asked = ask();
    const response = await practice.carry(url, init);
    if (url.endsWith('login')) await new Promise((done) => setTimeout(done, replyTakes));
    return response;
  });
  const ask = () => request(server.securityQuestions, {}, when === 'while' ? unnoticed : {});
  let asked = when === 'before' ? ask() : null;
  expect(await signIn.login(name, password)).toBe(isKnown);
  restore();
  expect(await signIn.checkStatus({ showExpirePopup: false })).toMatchObject({ success: isKnown });
  // Whoever has come since asks for themselves.
  const isAnswered = when === 'while' || !isKnown;
  // Only one of the three rows gives false: a question asked before a sign-in that succeeds, since
  // its answer was meant for the guest. It is answered when the sign-in fails, as the guest is
  // still there, and when it was asked without notice during the sign-in.
  expect(await asked).toMatchObject({ success: isAnswered });
});

test('a sign-out that the server refuses keeps the person; one that meets an expired session is done', async () => {
  await signIn.login('sales', password);
  await practice.control('fail', { operation: 'authentication.logout' });
  expect(await signIn.logout()).toBe(false);
  expect([session.user.userId, notices.shown]).toEqual([
    'SALES',
    [expect.stringMatching(/^Error: Error logging out. Please try again\n/)],
  ]);
  // This code means that the session has expired, so there is nothing left to end and the sign-out
  // counts as done. It must not open the dialog for signing in again, as other requests with that
  // answer do.
  await practice.control('fail', { operation: 'authentication.logout', code: '90001' });
  expect(await signIn.logout()).toBe(true);
  expect([session.user.isGuestUser, dialogs]).toEqual([true, []]);
});

test('idle time ends the session also when the server does not', async () => {
  await signIn.login('sales', password);
  // The same refusal keeps a person who signs out by themselves, so that they can try again.
  // Nobody sits in front of an idle page, so here the session is ended on this side, without a
  // notice.
  await practice.control('fail', { operation: 'authentication.logout', status: '500' });
  await signIn.logout({ isIdle: true });
  expect([session.user.isGuestUser, practice.hasCookie(), notices.shown]).toEqual([true, false, []]);
});

test('whoever stays signed in needn’t read that the server hasn’t answered', async () => {
  await signIn.login('sales', password);
  await practice.control('lost', { operation: 'tqMobileLog.checkStatus' });
  await signIn.restartTimeoutTimer();
  expect([practice.names().at(-1), notices.shown]).toEqual(['tqMobileLog.checkStatus', []]);
});

test('staff change only to locations that are open to them', async () => {
  await signIn.login('sales', password);
  expect(await signIn.location.changeRollup('RG13')).toEqual({ success: false });
  expect(await signIn.location.changeUserLocation('nowhere')).toEqual({ success: false });
  expect(notices.shown).toEqual([
    'Insufficient Access: You do not have permission to access RG13.',
    'Invalid: The location is not valid.',
  ]);
  expect(session.user.currentRollup?.id).toBe('TX13');
});

test('pages of a region stay there while an order leads to a branch, and follow what people choose', async () => {
  await signIn.login('region', password);
  const { location } = signIn;
  // Remembers the place for a page that is opened now, at the region RG13. The second one is made
  // after an order has led to TX13, so it begins at a branch.
  const before = placeOfPage(session.user);
  const places = [];
  await location.changeRollup('TX13');
  const meanwhile = placeOfPage(session.user);
  for (const change of [
    () => location.changeRollup('TX14'),
    () => location.changeRollup('RG13'),
    () => location.changeUserLocation('TX15'),
  ]) {
    // Noted before each change, so a row shows the effect of the one before it. The first page
    // keeps RG13 through TX13 and TX14, while the second goes along to TX14 and back to RG13. Only
    // `changeUserLocation`, a person's own choice, moves both to TX15.
    places.push([before()?.id, meanwhile()?.id]);
    await change();
  }
  expect([...places, [before()?.id, meanwhile()?.id]]).toEqual([
    ['RG13', 'TX13'],
    ['RG13', 'TX14'],
    ['RG13', 'RG13'],
    ['TX15', 'TX15'],
  ]);
});

test('the server hears of a location that was chosen without a connection', async () => {
  await signIn.login('manager', password);
  const { user } = session;
  const mayOrder = () => user.hasAccess('OP_ORDER_ENTRY_UPD');
  // The object is kept because the device reads it each time: setting `isOnline` on it later
  // brings the connection back without another device.
  const network = { isKnown: true, isOnline: false, type: 'none', watch: () => () => {} };
  useDevice({ ...browserDevice(), network });
  await signIn.location.changeRollup('OSV12');
  expect([user.currentRollup?.id, user.isTeam, user.userRole]).toEqual(['OSV12', true, 'BRCH']);
  await signIn.location.changeUserLocation('RG12');
  expect([user.currentRollup?.id, user.currentRole, mayOrder()]).toEqual(['RG12', 'REG', true]);
  network.isOnline = true;
  practice.sent.length = 0;
  // Told twice on purpose: the first call sends the last place, RG12, and nothing of OSV12; the
  // second finds nothing left to tell.
  await signIn.place.tellMissed();
  await signIn.place.tellMissed();
  expect(practice.sent.map(({ name }) => name)).toEqual(['tqMobileRollup.changeLocation']);
  // The right to enter orders was still that of the sign-in while there was no connection. It
  // changes once the server has answered for RG12, so offline the rights may lag behind the place.
  expect([user.currentRollup?.id, mayOrder()]).toEqual(['RG12', false]);

  await practice.control('lost', { operation: 'tqMobileRollup.changeLocation' });
  practice.sent.length = 0;
  const changed = signIn.location.changeUserLocation('TX13');
  expect(notices.isMasked).toBe(true);
  expect(await changed).toEqual({ success: false });
  await signIn.place.tellMissed();
  // The answer to TX13 was lost, so the server may have moved although the person still sees RG12.
  // It is told of RG12 again to bring both together; otherwise the next request might be answered
  // for TX13.
  expect(practice.sent.map(({ fields }) => fields.get('change_to_tq_loc'))).toEqual(['TX13', 'RG12']);
});

test('a customer hears that they act for the same account without a connection', async () => {
  await signIn.login('plants@lonestar.example', password);
  useDevice({
    ...browserDevice(),
    network: { isKnown: true, isOnline: false, type: 'none', watch: () => () => {} },
  });
  await signIn.account.changeTo({ branchNum: 'ON01', customerNum: '10000300', defaultCustomerNum: 2 });
  expect(session.user.customerNo).toBe('10000100');
  expect(notices.shown.join()).toContain('No network connection available.');
});

test.each([
  ['manager', 'RG12', 'TX13', 'after a reload'],
  ['plants@lonestar.example', '10000300', '10000100', 'after a reload'],
  ['plants@lonestar.example', '10000300', '10000100', 'in another tab'],
])('from the middle of a change of %s to %s, the server hears of %s %s', async (name, next, seen, where) => {
  await signIn.login(name, password);
  const place = () => session.user.currentRollup?.id ?? session.user.customerNo;
  const { fetch } = globalThis;
  let deliver: (() => void) | null = null;
  // Holds back the first answer only, after the server has carried the change out. The page is
  // then reloaded in between: the server is at the new place, and nobody has told the page so.
  // Later requests use the real `fetch`, which was taken out before.
  vi.spyOn(globalThis, 'fetch').mockImplementationOnce(async (...given) => {
    const response = await fetch(...given);
    await new Promise<void>((resolve) => (deliver = resolve));
    return response;
  });
  const changed = session.user.isUldaUser
    ? signIn.location.changeUserLocation(next)
    : signIn.account.changeTo({ branchNum: 'TX13', customerNum: next, defaultCustomerNum: 2 });
  await expect.poll(() => deliver).not.toBeNull();
  if (where === 'in another tab') sessionStorage.clear();
  openPage();
  await signIn.restoreUser();
  expect(await request(server.securityQuestions)).toMatchObject({ success: true });
  const told = practice.sent.map(({ fields }) => fields.get('change_to_tq_loc') ?? fields.get('customerNum'));
  // First the change itself, then the place that the person sees after the reload, before their
  // question is answered. Messages that name no place are dropped by the filter.
  expect([place(), told.filter(Boolean)]).toEqual([seen, [next, seen]]);
  // Lets the answer reach the page that was left, so that its change ends within this test and not
  // in the middle of the next.
  deliver!();
  await changed;
});

test('a tab that is opened while another one changes the location tells the server of none before', async () => {
  await signIn.login('manager', password);
  userStorage.writeUntold(session.user.userId);
  // Looks like the mark of another tab that is just changing the place. While it stands, this tab
  // has to wait: telling the server of the old place now could undo the other tab's change.
  localStorage.setItem('sessionChange', `other ${Date.now()}`);
  practice.sent.length = 0;
  openPage();
  await signIn.restoreUser();
  const told = signIn.place.tellMissed();
  setTimeout(() => {
    // The order is that of a tab which finishes its change: first nothing is left to be told, then
    // the mark goes. The other way round, the waiting tab could look in between and tell the
    // server of a place that is out of date.
    userStorage.writeUntold(null);
    localStorage.removeItem('sessionChange');
  }, 100);
  expect([await told, practice.names()]).toEqual([true, ['tqMobileLog.checkStatus']]);
});

test('the other tabs wait while the server is told again: one that told it, too, might do so after the next change', async () => {
  await signIn.login('manager', password);
  userStorage.writeUntold(session.user.userId);
  localStorage.removeItem('sessionChange');
  let isNoted = false;
  // Looks for the mark at the moment when the message leaves. Looking afterwards would prove
  // nothing, as it may be gone again by then.
  sendWith((url, init) => {
    isNoted = localStorage.getItem('sessionChange') !== null;
    return practice.carry(url, init);
  });
  expect([await signIn.place.tellMissed(), isNoted]).toEqual([true, true]);
});

test('the other tabs know that they have to wait before they read that the server is to be told of a place', async () => {
  await signIn.login('region', password);
  const setItem = vi.spyOn(localStorage, 'setItem');
  await signIn.location.changeUserLocation('TX13');
  const noted = setItem.mock.calls.map(([key]) => key);
  // The first two entries carry the rule. If the place were noted first, another tab could read it
  // without seeing that a change is under way, and tell the server of the old place in the middle
  // of it. Writes under other keys are left out.
  expect(noted.filter((key) => ['sessionChange', 'untoldLocation'].includes(key))).toEqual([
    'sessionChange',
    'untoldLocation',
    'untoldLocation',
  ]);
});

/** Another tab has changed the location or account. */
function chooseElsewhere(from: string, to: string) {
  for (const key of ['session', 'sessionUser']) {
    // The text under `session` ends with the place, hence the `$`. Where an entry doesn't end that
    // way, it stays as it is.
    const kept = localStorage.getItem(key)!.replace(new RegExp(`${from}$`), to);
    // Keeps the name of the field and replaces its value. With an account the replacement begins
    // with `$11`; as the pattern has two groups and not eleven, this is read as the first group
    // followed by the digit 1, so 10000300 arrives whole.
    localStorage.setItem(key, kept.replace(/("(currentRollup|customerNum)":")\w+/g, `$1${to}`));
  }
}

test.each([
  ['region', 'loaded anew', 'RG13', 'TX13'],
  ['plants@lonestar.example', 'opened', '10000100', '10000300'],
])('a tab of %s goes on with what another one chose while it was %s', async (name, how, before, next) => {
  await signIn.login(name, password);
  if (how === 'opened') sessionStorage.clear();
  let isChosen = false;
  // The other tab's choice falls between the server's answer and its arrival here, during the
  // check on loading. The page has already read the old place by then, and has to look again
  // instead of writing the old one back over the new.
  sendWith(async (url, init) => {
    const reply = await practice.carry(url, init);
    if (!isChosen) chooseElsewhere(before, next);
    isChosen = true;
    return reply;
  });
  openPage();
  await signIn.restoreUser();
  const { currentRollup, customerNo } = session.user;
  expect([currentRollup?.id ?? customerNo, localStorage.getItem('session')]).toEqual([
    next,
    expect.stringMatching(new RegExp(`${next}$`)),
  ]);
});

test('a place that somebody chooses while another tab changes it reaches the server after the one there', async () => {
  await signIn.login('region', password);
  localStorage.setItem('sessionChange', `other ${Date.now()}`);
  practice.sent.length = 0;
  const changed = signIn.location.changeUserLocation('TX13');
  // Gives the message time to leave if nothing held it back. It goes only once the mark of the
  // other tab is removed, so the server hears of this later choice last.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(practice.names()).toEqual([]);
  localStorage.removeItem('sessionChange');
  expect([await changed, practice.names()]).toMatchObject([
    { success: true },
    ['tqMobileRollup.changeLocation'],
  ]);
});

test('what was sent is answered also when another tab changes the location meanwhile', async () => {
  await signIn.login('region', password);
  let deliver: (() => void) | null = null;
  sendWith(async (url, init) => {
    const reply = await practice.carry(url, init);
    if (url.endsWith('NotebookUpdate'))
      await new Promise<void>((resolve, reject) => {
        deliver = resolve;
        // Ends the wait with a failure if the page gives the request up. The test would thus
        // notice if following the other tab cancelled what is already under way.
        init.signal!.addEventListener('abort', reject);
      });
    return reply;
  });
  const saved = note('a long one');
  await expect.poll(() => deliver).not.toBeNull();
  chooseElsewhere('RG13', 'TX13');
  // Called by hand, because a browser reports a change of the storage to the other tabs and not to
  // the one that made it.
  signIn.otherTabs.follow();
  await expect.poll(() => session.user.currentRollup?.id).toBe('TX13');
  deliver!();
  expect(await saved).toMatchObject({ success: true });
});

test('a customer acts for the account that they see, also when the answer to a switch is lost', async () => {
  await signIn.login('plants@lonestar.example', password);
  const { customerList, customerNo } = session.user;
  const [branchNum, customerNum] = customerList[2];
  await practice.control('lost', { operation: 'authentication.switch' });
  practice.sent.length = 0;
  await signIn.account.changeTo({ branchNum, customerNum, defaultCustomerNum: 2 });
  await signIn.place.tellMissed();
  expect(session.user.customerNo).toBe(customerNo);
  // The lost answer leaves open whether the server has switched. The customer still sees the
  // account from before, so that one is told again after the attempt.
  expect(practice.sent.map(({ fields }) => fields.get('customerNum'))).toEqual([customerNum, customerNo]);
});

test('a customer goes on after a switch without an answer also where each answer takes 20 seconds', async () => {
  await signIn.login('plants@lonestar.example', password);
  const [branchNum, customerNum] = session.user.customerList[2];
  await practice.control('lost', { operation: 'authentication.switch' });
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  temporary(() => void vi.useRealTimers());
  sendWith(async (url, init) => {
    const reply = await practice.carry(url, init);
    // Lets 20 seconds pass between the server's work and the arrival of its answer. A limit
    // shorter than that would run out first, for the switch as well as for the message that brings
    // the server back to the old account.
    vi.advanceTimersByTime(20_000);
    return reply;
  });
  await signIn.account.changeTo({ branchNum, customerNum, defaultCustomerNum: 2 });
  expect(await request(server.securityQuestions)).toMatchObject({ success: true });
});

test.each([
  ['time has passed', 180_000],
  ['the clock has been put back', -3_600_000],
])(
  'a customer acts for the account that they see, also when a slow server carries out a switch that they have given up, until %s',
  async (_, later) => {
    await signIn.login('plants@lonestar.example', password);
    const { customerList, customerNo } = session.user;
    const [branchNum, customerNum] = customerList[2];
    vi.useFakeTimers({ toFake: ['Date'] });
    temporary(() => void vi.useRealTimers());
    let arrive: (() => Promise<unknown>) | null = null;
    const told: (string | null)[] = [];
    sendWith(async (url, init) => {
      // Noted before anything is carried out, so the list also has the switch that is held back
      // here.
      if (url.endsWith('switch')) told.push((init.body as URLSearchParams).get('customerNum'));
      if (arrive || !url.endsWith('switch')) return practice.carry(url, init);
      // The first switch isn't carried out but kept for later, while the page is told after 30
      // seconds that it failed. The server can thus still switch after it has been told of the old
      // account.
      arrive = () => practice.carry(url, init);
      vi.setSystemTime(Date.now() + 30_000);
      throw new TypeError('late');
    });
    await signIn.account.changeTo({ branchNum, customerNum, defaultCustomerNum: 2 });
    await signIn.place.tellMissed();
    // Another tab, or the page after a reload, tells it too.
    openPage();
    await signIn.restoreUser();
    await signIn.place.tellMissed();
    told.length = 0;
    // Now the delayed switch takes effect and puts the server on the wrong account. The next
    // request therefore has to be preceded by the right one, although it had been told before.
    await arrive!();
    await request(server.securityQuestions);
    expect(told).toEqual([customerNo]);
    vi.setSystemTime(Date.now() + later);
    // Of these two requests the first tells the account one last time and the second doesn't,
    // which makes 2 in all. The jump back by an hour must end the repeating as well; a plain
    // comparison of times would go on until the clock has caught up.
    for (let times = 0; times < 2; times++) await request(server.securityQuestions);
    expect(told).toHaveLength(2);
  },
);

/** Carried out, but a gateway answers in the server's place. */
function answerOnce(operation: string, response: () => Response) {
  let isAnswered = false;
  sendWith(async (url, init) => {
    // Entered by this function itself, with the last part of the address as the name, because the
    // tests read from `practice.sent` what went through it.
    practice.sent.push({ name: url.split('/').at(-1)!, fields: init.body as URLSearchParams });
    const reply = await practice.carry(url, init);
    // By now the server has done its work; just the answer is exchanged, and only the first time.
    // The page can't tell from it whether the change took place.
    if (isAnswered || !url.endsWith(operation)) return reply;
    isAnswered = true;
    // A function and not a finished response, as a body can be read only once and a test may use
    // the same row for two operations.
    return response();
  });
}

test.each([
  ['a gateway in trouble', () => new Response('<html>', { status: 502 })],
  ['an empty answer', () => new Response('')],
])('after %s nothing is asked for an account or location that the person does not see', async (_, reply) => {
  // On a busy machine an answer is so late that the server hears of the place once more.
  const tellings = (name: string, count: number) => {
    // Fields that a message lacks are null and fall out, so accounts and locations can be counted
    // separately in one list.
    const told = practice.sent.map(({ fields }) => fields.get(name)).filter(Boolean);
    return told.slice(0, count);
  };
  await signIn.login('plants@lonestar.example', password);
  const { customerList, customerNo } = session.user;
  const [branchNum, customerNum] = customerList[2];
  answerOnce('authentication.switch', reply);
  await signIn.account.changeTo({ branchNum, customerNum, defaultCustomerNum: 2 });
  await signIn.checkStatus();
  expect([session.user.customerNo, tellings('customerNum', 2)]).toEqual([
    customerNo,
    [customerNum, customerNo],
  ]);

  await signIn.login('manager', password);
  answerOnce('changeLocation', reply);
  expect(await signIn.location.changeUserLocation('RG12')).toEqual({ success: false });
  // The server is still in trouble when it is told first.
  for (const status of ['503', '429']) {
    // Either status stops the message about the place, and the note behind it must then not be
    // sent at all: its fate is "unsent", which tells the caller that it can't have been saved.
    await practice.control('fail', { operation: 'tqMobileRollup.changeLocation', status });
    expect(await note('for the wrong place')).toMatchObject({ success: false, fate: 'unsent' });
  }
  expect(await note('for the right place')).toMatchObject({ success: true });
  expect(await textsOfNotes()).not.toContain('for the wrong place');
  // RG12 is the change without a usable answer. TX13 follows three times: turned away with 503 and
  // 429, then accepted, after which the note goes out.
  expect(tellings('change_to_tq_loc', 4)).toEqual(['RG12', 'TX13', 'TX13', 'TX13']);
  expect(session.user.currentRollup?.id).toBe('TX13');
});

test('a customer stays who they are where the answer to a switch of accounts says nothing of them', async () => {
  await signIn.login('plants@lonestar.example', password);
  const { customerList, customerNo, userId } = session.user;
  const [branchNum, customerNum] = customerList[2];
  // A success without a word about the person. Taken at its word, it would leave an account
  // without id and number, so the page keeps the person and the account as they were.
  answerOnce('authentication.switch', () => new Response('{"success":true}'));
  await signIn.account.changeTo({ branchNum, customerNum, defaultCustomerNum: 2 });
  expect([session.user.userId, session.user.customerNo]).toEqual([userId, customerNo]);
});

test.each([
  ['a gateway turns that away', () => new Response('busy', { status: 429 })],
  ['the server refuses that', () => new Response('{"success":false}')],
])(
  'whoever may not order elsewhere acts where they see themselves, also where %s at first',
  async (_, reply) => {
    await signIn.login('manager', password);
    practice.sent.length = 0;
    const places: string[] = [];
    sendWith(async (url, init) => {
      const place = (init.body as URLSearchParams).get('change_to_tq_loc');
      // `push` answers the new length, so 2 is the second message about a place, the way back to
      // TX13. It gets the prepared reply and doesn't reach the server, which therefore remains at
      // RG12 until it is told once more with the next check.
      if (place && places.push(place) === 2) return reply();
      return practice.carry(url, init);
    });
    const change = await signIn.location.changeRollup('RG12', 'OP_ORDER_ENTRY_UPD');
    expect([change, session.user.currentRollup?.id]).toEqual([{ success: false, isLacking: true }, 'TX13']);
    await signIn.checkStatus();
    expect(places).toEqual(['RG12', 'TX13', 'TX13']);
  },
);

test('whoever may not order elsewhere stays where another tab has led them while the server was asked', async () => {
  await signIn.login('manager', password);
  const { user } = session;
  const places: string[] = [];
  sendWith(async (url, init) => {
    const place = (init.body as URLSearchParams).get('change_to_tq_loc');
    // Another tab's choice arrives while the server is being asked about RG12. The way back has to
    // lead to the place that holds now, LA01, and not to the one from which the change began.
    if (place && places.push(place) === 1) user.currentRollup = user.fetchRollupNode('LA01');
    return practice.carry(url, init);
  });
  await signIn.location.changeRollup('RG12', 'OP_ORDER_ENTRY_UPD');
  expect([places, user.currentRollup?.id]).toEqual([['RG12', 'LA01'], 'LA01']);
});

test.each(['sales', 'plants@lonestar.example'])(
  'what is no answer of the server signs %s out neither here nor in another tab',
  async (userName) => {
    await signIn.login(userName, password);
    const { userId } = session.user;
    // Such a page comes with a good status, so the status alone doesn't show that the server
    // hasn't answered. Neither this nor the empty text below may count as the end of the session.
    answerOnce('checkStatus', () => new Response('<html>Sign in to the hotel’s network</html>'));
    openPage();
    await signIn.restoreUser();
    expect(session.user.userId).toBe(userId);
    sessionStorage.clear();
    const known = localStorage.getItem('session');
    answerOnce('checkStatus', () => new Response(''));
    openPage();
    await signIn.restoreUser();
    // Other tabs would take another session for the end of theirs.
    expect([session.user.userId, localStorage.getItem('session')]).toEqual([userId, known]);
    expect(await signIn.checkStatus()).toMatchObject({ success: true });
  },
);

test('a customer acts for the account that they see, also when they reload as it could not be taken back', async () => {
  await signIn.login('plants@lonestar.example', password);
  const [branchNum, customerNum] = session.user.customerList[2];
  await signIn.account.changeTo({ branchNum, customerNum, defaultCustomerNum: 2 });
  await practice.control('expire');
  void signIn.checkStatus();
  await dialogOpens();
  // The server has a new session, for the usual account, but can't be told of the chosen one. A
  // reload at this point must not lose that the telling is still due.
  await practice.control('fail', { operation: 'authentication.switch', status: '502' });
  expect(await signIn.loginAgain(password)).toBe(false);
  practice.sent.length = 0;
  openPage();
  await signIn.restoreUser();
  await request(notes, key);
  expect(session.user.customerNo).toBe(customerNum);
  // First the account that the person sees, then the notes, which name none. In the other order
  // they would be read for the usual account.
  expect(practice.sent.map(({ fields }) => fields.get('customerNum'))).toEqual([customerNum, null]);
});

test('whoever signs in again for a switch of accounts that has no answer then acts for the account that they see', async () => {
  await signIn.login('plants@lonestar.example', password);
  const { customerList, customerNo } = session.user;
  const [branchNum, customerNum] = customerList[2];
  await practice.control('expire');
  const changed = signIn.account.changeTo({ branchNum, customerNum, defaultCustomerNum: 2 });
  await dialogOpens();
  await practice.control('lost', { operation: 'authentication.switch' });
  practice.sent.length = 0;
  expect(await signIn.loginAgain(password)).toBe(true);
  await changed;
  await signIn.place.tellMissed();
  expect(session.user.customerNo).toBe(customerNo);
  // The switch was refused for the expired session and is repeated after the sign-in, this time
  // without an answer. The customer still sees the account from before, so the server hears of
  // that one next.
  expect(practice.sent.map(({ fields }) => fields.get('customerNum')).filter(Boolean)).toEqual([
    customerNum,
    customerNo,
  ]);
});

test('a refused switch of accounts leaves the server to be told about the one before', async () => {
  await signIn.login('plants@lonestar.example', password);
  const { customerList, customerNo } = session.user;
  const [branchNum, customerNum] = customerList[2];
  const switching = vi.spyOn(authentication, 'switchAccount');
  const change = async (fault: string, times = '1') => {
    await practice.control(fault, { operation: 'authentication.switch', times });
    await signIn.account.changeTo({ branchNum, customerNum, defaultCustomerNum: 2 });
    // Waits for every call of `switchAccount` so far, including those that `changeTo` may leave
    // running. A message that was still under way would otherwise turn up in the list after it has
    // been emptied.
    await Promise.all(switching.mock.results.map(({ value }) => value));
  };
  // With two lost answers the message that follows the switch goes unanswered, too, so the server
  // remains to be told. The refusal after it says nothing of where the server stands and must not
  // cancel that.
  await change('lost', '2');
  await change('fail');
  practice.sent.length = 0;
  await signIn.place.tellMissed();
  expect(practice.sent.map(({ fields }) => fields.get('customerNum'))).toEqual([customerNo]);
});

test('what waits for the person is counted anew when asked', async () => {
  await signIn.login('warehouse', password);
  const { user } = session;
  expect(user.notifications).toMatchObject({ assigned_pick: { count: 1 } });
  // Emptied here, so that the counts below can come only from the server and not from the sign-in.
  user.notifications = {};
  await user.loadNotifications({ mask: false });
  expect(user.notifications).toEqual({
    assigned_inv: { count: 2 },
    assigned_pick: { count: 1 },
    costSavings: { count: 0 },
  });
  await signIn.logout();
  expect(user.notifications).toEqual({});
  expect(await user.loadNotifications()).toMatchObject({ success: false });
});

test('a session that the server has forgotten is noticed when the person wants to stay', async () => {
  await signIn.login('sales', password);
  await practice.control('expire');
  const checked = signIn.checkStatus();
  await dialogOpens();
  expect(dialogs).toHaveLength(1);
  await signIn.loginAgain(password);
  expect(await checked).toMatchObject({ success: true });
});

test('staff sign in without a connection, and go on with the server once they are back', async () => {
  const network = { isKnown: true, isOnline: true, type: 'none', watch: () => () => {} };
  useDevice({ ...browserDevice(), isNative: true, network });
  await signIn.login('region', password);
  const { rolluptree, accessControl } = session.user.userData as Ulda;
  // They also work for a team, and begin at their region all the same.
  const team = { id: 'OSV12', PERCEIVED_USER_ROLE: 'TEAM', hasRollupAccess: true };
  const account = {
    USER_TYPE: 'RaVovevoUser',
    ROLLUP: JSON.stringify([team, ...rolluptree]),
    CONTACT_INFO: '{}',
    ACCESS_CONTROL: JSON.stringify(accessControl),
  };
  await signIn.logout();
  network.isOnline = false;
  const isRight = (given: string) => given === password;
  signIn.caches = {
    ...noCaches,
    validateOfflineLogin: async (_, given) => (isRight(given) ? account : null),
  };
  practice.sent.length = 0;

  expect(await signIn.login('region', 'wrong')).toBe(false);
  expect(notices.shown).toEqual(['Error: Not Authorized']);
  expect(await signIn.login('region', password)).toBe(true);
  const { user } = session;
  expect([user.userId, user.currentRollup?.id, session.inOfflineMode]).toEqual(['REGION', 'RG13', true]);
  expect(practice.sent).toEqual([]);

  network.isOnline = true;
  // Set by hand along with the network, whose `watch` never calls anybody back in this test.
  session.isOnline = true;
  const saved = note('back again');
  // The server has no session for somebody who signed in on the device alone. The first request
  // after the connection is back therefore asks for the password, and then the person goes on in
  // the online mode.
  await dialogOpens();
  expect(dialogs).toHaveLength(1);
  expect(await signIn.loginAgain(password)).toBe(true);
  expect(await saved).toMatchObject({ success: true });
  expect(session.inOfflineMode).toBe(false);

  await practice.control('expire');
  const waiting = note('cut off');
  await dialogOpens();
  network.isOnline = false;
  expect(await signIn.loginAgain('wrong')).toBe(false);
  expect(await signIn.loginAgain(password)).toBe(true);
  // Signed in again by the device, the person keeps their place, but the note can't wait for a
  // server that is out of reach. It fails and has to be sent anew later.
  expect(await waiting).toMatchObject({ success: false, code: -2 });
  expect([user.userId, dialogs.at(-1)!.signal.aborted]).toEqual(['REGION', true]);
  network.isOnline = true;
  const savedLater = note('cut off');
  await dialogOpens();
  await signIn.loginAgain(password);
  expect(await savedLater).toMatchObject({ success: true });
});

test('a device ends the session of whoever left without a connection before anybody else asks for something', async () => {
  const network = { isKnown: true, isOnline: true, type: 'wifi', watch: () => () => {} };
  useDevice({ ...browserDevice(), isNative: true, network });
  signIn.last = new LeftSession(session);
  const leave = async () => {
    // Both say that there is no connection, so the sign-out can't reach the server and its session
    // stays open. The list is emptied last, so what comes first in it afterwards is the belated
    // sign-out.
    network.isOnline = session.isOnline = false;
    await signIn.logout();
    network.isOnline = session.isOnline = true;
    practice.sent.length = 0;
  };
  await signIn.login('plants@lonestar.example', password);
  await leave();
  await practice.control('fail', { operation: 'authentication.logout', status: '503' });
  // While the old session can't be ended, the guest's question isn't sent: it would still be
  // answered for the customer who has left.
  expect(await request(server.securityQuestions)).toMatchObject({ success: false });
  // Two at once share one sign-out. The list thus holds the one that met the 503, the one that
  // worked, and the two questions.
  await Promise.all([request(server.securityQuestions), request(server.securityQuestions)]);
  const [sentLate, ended, ...asked] = practice.names();
  expect([sentLate, ended, asked.length]).toEqual(['authentication.logout', 'authentication.logout', 2]);
  expect(await signIn.checkStatus({}, null)).toMatchObject({ success: false });

  // Devices lie about for longer than the server keeps a session.
  await signIn.login('region', password);
  await leave();
  // A server that no longer knows the session counts as having ended it. Otherwise the device
  // could ask for nothing until somebody signs in.
  await practice.control('fail', { operation: 'authentication.logout', code: '90001' });
  expect(await request(server.securityQuestions)).toMatchObject({ success: true });

  await signIn.login('region', password);
  await leave();
  await signIn.login('sales', password);
  expect(await textsOfNotes()).toBeTruthy();
  expect(practice.names()).toEqual(['authentication.logout', 'authentication.login', 'Notebook.Notebooks']);

  // The system has ended the application, and with it what the page knew of the person.
  sessionStorage.clear();
  openPage();
  // Built anew like the page, so what it knows of the open session can come only from the storage
  // that has stayed.
  signIn.last = new LeftSession(session);
  await signIn.restoreUser();
  practice.sent.length = 0;
  await request(server.securityQuestions);
  expect(practice.names()[0]).toBe('authentication.logout');

  // Whoever gives up a sign-in without an answer goes on as a guest, also at the server.
  await practice.control('lost', { operation: 'authentication.login' });
  expect(await signIn.login('sales', password)).toBe(false);
  practice.sent.length = 0;
  await request(server.securityQuestions);
  expect(practice.names()[0]).toBe('authentication.logout');
  expect(await signIn.login('sales', 'wrong')).toBe(false);
  practice.sent.length = 0;
  await request(server.securityQuestions);
  expect(practice.names()).toHaveLength(1);
  // Where only signing in and out is out of order, the rest can be used.
  for (const name of ['login', 'logout'])
    await practice.control('fail', { operation: `authentication.${name}`, status: '503' });
  expect(await signIn.login('sales', password)).toBe(false);
  expect(await request(server.securityQuestions)).toMatchObject({ success: true });
});

test('a fingerprint with an old password asks for the new one', async () => {
  notices = recordedNotices({ prompt: password });
  const checked: string[] = [];
  signIn.caches = { ...noCaches, checkIfCached: async (_, given) => void checked.push(given) };
  expect(await signIn.login('sales', 'old', { fromTouchId: true, isWelcomed: true })).toBe(true);
  expect(notices.shown).toEqual(['Alert: Enter your current LAN password to synchronize TouchID']);
  // The old password must not be handed to the cache; the one typed in after the refusal is.
  // Signing in again below goes the same way, which makes two entries.
  expect(checked).toEqual([password]);

  await practice.control('expire');
  const saved = note('mine');
  await dialogOpens();
  expect(await signIn.loginAgain('old', 'sales')).toBe(true);
  expect(await saved).toMatchObject({ success: true });
  expect(checked).toEqual([password, password]);
});

test('nobody signs out before the last of several changes is sent, and who has gone goes on with it', async () => {
  await signIn.login('sales', password);
  const saved = note('one change').then(() => note('another'));
  // Told before the sign-out begins, as that waits for what is known to it. The promise covers
  // both notes, so the second still goes out under the person's own session.
  signIn.stayFor(saved);
  const isOut = signIn.logout();
  expect([await saved, await isOut]).toEqual([expect.objectContaining({ success: true }), true]);

  await signIn.login('sales', password);
  signIn.stayFor(Promise.resolve({ success: false }));
  expect([await signIn.logout(), session.user.userId]).toEqual([false, 'SALES']);
  // A promise that never settles stands for a change without an answer. The timers are faked just
  // around the sign-out, so its limit can be reached at once; the real ones have to be back before
  // `dialogOpens` polls.
  signIn.stayFor(new Promise(() => {}));
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  const isOver = signIn.logout({ isIdle: true });
  vi.advanceTimersByTime(5000);
  vi.useRealTimers();
  expect([await isOver, session.user.userId]).toEqual([false, 'SALES']);
  await dialogOpens();
  // Whoever follows them waits for nothing of theirs.
  expect([await signIn.login('manager', password), await signIn.logout()]).toEqual([true, true]);
});

test.each([
  ['an expired session', 'expire', {}],
  ['a broken line', 'fail', { operation: server.updateNotebook.name, status: '502' }],
])('what idle staff have typed waits behind %s until they sign in again', async (_what, control, fault) => {
  await signIn.login('sales', password);
  const { person } = session.user;
  let saved: Promise<{ readonly success: boolean }> | null = null;
  // Belongs to the last steps, so the note is sent only when the sign-out begins, and `stayFor`
  // makes the sign-out wait for its result. `saved` keeps the same promise for the check at the
  // end.
  const save = () => signIn.stayFor((saved = note('typed')));
  signIn.lastSteps.add(save);
  await practice.control(control, fault);
  const isOut = signIn.logout({ isIdle: true });
  await dialogOpens();
  // A reload would bring back a session that is still open.
  expect(practice.hasCookie()).toBe(control === 'expire');
  expect(await signIn.loginAgain(password)).toBe(true);
  expect([await isOut, session.user.person]).toEqual([false, person]);
  // The note refused for the expired session waits and is repeated after the sign-in. The one that
  // met the 502 has had its answer and fails; signing in again doesn't send it a second time.
  expect((await saved!).success).toBe(control === 'expire');
});

test('a page of idle people asks nothing as a guest, who reads other prices, until they sign in again', async () => {
  await signIn.login('sales', password);
  // A rejected promise counts like a failed change: something isn't saved yet, so the idle person
  // is asked for their password and the page stays.
  signIn.stayFor(Promise.reject(new Error('Half typed')));
  await signIn.logout({ isIdle: true });
  await dialogOpens();
  practice.sent.length = 0;
  const asked = note('midnight');
  // Long enough for a message to leave if nothing held it back. The list has to be empty, as the
  // request would otherwise be answered for a guest.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(practice.names()).toEqual([]);
  expect(await signIn.loginAgain(password)).toBe(true);
  expect((await asked).success).toBe(true);
});

test('what a person still waits for when they have gone covers the page for nobody else', async () => {
  await signIn.login('sales', password);
  await practice.control('silent', { operation: server.updateNotebook.name });
  const saved = note('unheard');
  // The sign-out must come after the note has been sent. Before that it would test a change that
  // waits here, not one for which the server owes an answer.
  await expect.poll(() => practice.names()).toContain(server.updateNotebook.name);
  await signIn.logout({ isIdle: true });
  await expect.poll(() => notices.isMasked).toBe(false);
  // The note ends as a failure, so its caller doesn't wait forever, but without a notice: whoever
  // sits there now hasn't asked for it.
  expect([(await saved).success, notices.shown]).toEqual([false, []]);
});
