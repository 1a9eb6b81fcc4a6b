/*
 * Plays random people at one browser against a simulated company server, over a line that loses
 * requests and answers. Each trial signs in, writes, moves, reloads and loses sessions for sixty
 * steps, then lets the open work finish and compares what the server filed with what each writer
 * was told. The seed drives the dice, and the log of steps is handed back with any difference.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { findAccount } from '../../../service/company/accounts.ts';
import { random, type Random } from '../../../service/company/random.ts';
import { SAMPLE_PASSWORD, type CustomerUser } from '../../../service/company/users.ts';
import { visitor } from '../../../service/testing.ts';
import { World } from '../../../service/world.ts';
import { temporary } from '../../device/temporary';
import { trials } from '../../foundation/testing/trials';
import { ERROR_BAD_SESSION } from '../request/error-codes';
import { mayHaveArrived, type Outcome } from '../request/outcome';
import { requestQueue } from '../request/request-queue';
import { linkSession } from '../request/session-link';
import { asNew, fakeServer, recordedNotices } from '../request/testing';
import { accountProfile } from '../services/account-profile';
import { notebook } from '../services/notebook';
import { withWebStorage } from '../testing/web-storage';
import { Session } from './session';
import { SignIn } from './sign-in';
import { noShell, type SignInDialog } from './sign-in-shell';

const buyer = 'plants@lonestar.example';
const people = ['REGION', 'DIVISION', buyer];
const world = new World();

afterEach(() => {
  requestQueue.clear();
  vi.unstubAllGlobals();
});

/** A moment in which others may go first. */
async function pause(dice: Random) {
  // Lets one to five turns of the event loop pass, so that requests overtake each other.
  for (let turns = dice.int(1, 5); turns; turns--) await new Promise(setImmediate);
}

/** Between a browser with its cookie and the server, which files each text under whoever has the session by then. */
function openLine(dice: Random, log: string[]) {
  let cookie = '';
  vi.stubGlobal('document', {
    get cookie() {
      return `JSESSIONID=${cookie}`;
    },
    set cookie(text: string) {
      // 'JSESSIONID=; path=/' empties the cookie, since ?? keeps an empty match; a text for
      // another cookie leaves it alone.
      cookie = /^JSESSIONID=([^;]*)/.exec(text)?.[1] ?? cookie;
    },
  });
  const line = { isBad: true, filed: [] as { text: string; under: string }[] };
  fakeServer(async ({ name, fields, init }) => {
    // Takes the cookie before the pause: a request belongs to the session it was sent with, even
    // if the browser changes it meanwhile.
    const browser = visitor(world, cookie);
    const chance = line.isBad ? dice.next() : 1;
    await pause(dice);
    // Below 0.08 the server never hears of the request; from there to 0.16 it carries it out, but
    // the answer is lost. A draw of 0.1 therefore files the note and still reports an error.
    if (chance < 0.08) return new Error('no connection');
    const reply = await browser.ask(name, fields);
    // Read after the request, so a sign-in is already logged under the new person.
    const { user, rollup, customer } = browser.session;
    const under = `${user?.name.toUpperCase()} at ${rollup ?? customer}`;
    const text = fields.notebook_Text ?? fields.label;
    if (text && reply.success) line.filed.push({ text, under });
    const isLost = chance < 0.16;
    log.push(`  ${name} for ${under}${isLost ? ', without an answer' : ''}`);
    await pause(dice);
    if (isLost) return new Error('no answer');
    // An answer that was given up or lost doesn't bring its cookie to the browser.
    if (!init.signal!.aborted) cookie = browser.session.id;
    return reply;
  });
  return line;
}

/** The customer does it on another device: it counts from the next sign-in on. */
function chooseUsualAccount(dice: Random, log: string[]) {
  const account = findAccount(world.company, buyer)!;
  const user = account.user as CustomerUser;
  // Sorted, because the world is shared by the trials and an earlier one may have left another
  // order; the pick then depends on the dice alone.
  const numbers = user.customers.toSorted();
  const usual = dice.pick(numbers);
  account.user = { ...user, customers: [usual, ...numbers.filter((each) => each !== usual)] };
  log.push(`  ${usual} is the customer's usual account now`);
}

/** Sixty steps of people who follow each other at one browser; answers what isn't filed as they were told. */
async function findDifference(seed: number) {
  const dice = random(seed);
  const log = [`trial ${seed}`];
  chooseUsualAccount(dice, log);
  withWebStorage();
  const notices = recordedNotices();
  const line = openLine(dice, log);
  let dialog: SignInDialog | undefined;
  /** Also after a reload: the browser keeps its storage and its cookie. */
  async function openPage() {
    const opened = new SignIn(new Session());
    opened.shell = { ...noShell, openSignInDialog: (asked) => void (dialog = asked) };
    linkSession(opened);
    temporary(() => opened.timer.end());
    await opened.restoreUser();
    return opened;
  }
  let signIn = await openPage();
  // Has to be worded like `under` on the server's side, as the two are compared as text.
  const seen = () => {
    const { userId, currentRollup, customerNo } = signIn.session.user;
    return `${userId} at ${currentRollup?.id ?? customerNo}`;
  };
  const isAsked = () => !!dialog && !dialog.signal.aborted;
  // An open dialog ends the wait, too: the work waited for may need the person to sign in first.
  const until = (isFree: () => boolean) =>
    expect.poll(() => isAsked() || isFree(), { interval: 1, message: log.join('\n') }).toBe(true);

  const written: { text: string; under: string; isGivenUp?: boolean; outcome?: Outcome }[] = [];
  const underway = new Set<Promise<unknown>>();
  const begin = (work: Promise<unknown>) => {
    underway.add(work);
    void work.finally(() => underway.delete(work));
  };

  function write() {
    const { user } = signIn.session;
    const text = `note ${written.length}`;
    const note: (typeof written)[number] = { text, under: seen() };
    // Noted before it is sent, with the place seen at that moment, so that a text that never gets
    // an outcome is missed at the end.
    written.push(note);
    log.push(`${note.under} writes ${text}`);
    const options = { ...asNew, mask: dice.chance(0.5) };
    const key = { notebook_Source: 'OM', keyCtlNo: 'T1', keyLineNo: '1' };
    const saved = user.isUldaUser
      ? notebook.addNotebook({ ...key, notebook_Text: text }, options)
      : accountProfile.insertUserAddress({ mroUserID: user.userId, label: text }, options);
    signIn.stayFor(saved);
    begin(saved.then((outcome) => (note.outcome = outcome)));
  }

  function changePlace() {
    const { isUldaUser, customerList } = signIn.session.user;
    const defaultCustomerNum = dice.int(0, 2);
    // One number picks the place of staff or the customer's account: 1 means RG13 or the second
    // account in the list.
    const place = ['DV05', 'RG13', 'TX13'][defaultCustomerNum]!;
    const [branchNum, customerNum] = customerList?.[defaultCustomerNum] ?? [];
    log.push(`goes to ${isUldaUser ? place : customerNum}`);
    begin(
      isUldaUser
        ? signIn.location.changeUserLocation(place)
        : signIn.account.changeTo({ branchNum, customerNum, defaultCustomerNum }),
    );
  }

  for (let step = 0; step < 60; step++) {
    const next = dice.next();
    // Covers reloads (below 0.1) and changes of place (up to 0.3). These wait for everything
    // underway; the other steps wait only until the page is uncovered, so they may overlap with
    // open work.
    const isLeaving = next < 0.3;
    await pause(dice);
    await until(() => !(isLeaving ? underway.size : notices.isMasked));
    const before = seen();
    if (isAsked()) {
      const givesUp = dice.chance(0.2);
      log.push(givesUp ? 'gives up' : 'signs in again');
      // Only texts still without an outcome are given up. ??= keeps the first verdict, so a text
      // settled by then stays false in later rounds.
      if (givesUp) for (const note of written) note.isGivenUp ??= !note.outcome;
      await (givesUp ? signIn.giveUp() : signIn.loginAgain(SAMPLE_PASSWORD));
    } else if (!signIn.session.user.isLoggedIn) await signIn.login(dice.pick(people), SAMPLE_PASSWORD);
    else if (next < 0.1) {
      signIn = await openPage();
      log.push(`${before} reloads`);
      // A reload may sign somebody out, but must not turn them into another person or move them.
      if (signIn.session.user.isLoggedIn && seen() !== before) return { log, before, after: seen() };
    } else if (isLeaving) changePlace();
    else if (next < 0.4) begin(signIn.logout());
    else if (next < 0.5) {
      // Ends every session at the server without telling the page, which finds out with a later
      // request.
      for (const each of world.sessions.values()) world.end(each);
      if (dice.chance(0.5)) chooseUsualAccount(dice, log);
    } else write();
  }
  // From here on each chance is 1, so nothing more gets lost and the open work can finish.
  line.isBad = false;
  // Each round may bring another sign-in dialog; after nine, whatever still hangs has no outcome
  // and counts as wrong below.
  for (let tries = 0; underway.size && tries < 9; tries++) {
    await until(() => !underway.size);
    if (isAsked()) await signIn.loginAgain(SAMPLE_PASSWORD);
  }

  const wrong = written.filter(({ text, under, isGivenUp, outcome }) => {
    const [filed, ...more] = line.filed.filter((each) => each.text === text);
    if (!outcome) return true;
    const { success, code } = outcome;
    // A text that wasn't filed is wrong if its writer was told of success, or if it failed for the
    // lost session although they never gave up.
    if (!filed) return success || (code === ERROR_BAD_SESSION && !isGivenUp);
    // A filed text is wrong if it is there twice, under another person or place, or reported as a
    // failure that rules out its arrival.
    return more.length || filed.under !== under || (!success && !mayHaveArrived(outcome));
  });
  return wrong.length ? { log, wrong, filed: line.filed } : null;
}

test.each(trials())(
  'what people write is filed once, under them and their place, whatever becomes of their session: %d',
  async (seed) => {
    expect(await findDifference(seed)).toBeNull();
  },
);
