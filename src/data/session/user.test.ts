/*
 * Runs a fresh session through sign-in replies and checks what its user then tells: where staff
 * begin, what they may reach and do, which events fire and what stays in web storage. Staff come
 * from one reply built around a small location tree, customers from a bare userInfo, and null
 * signs out whoever was there. Bindings are checked after settle(), so several changes before it
 * show up as one.
 */
import { beforeEach, expect, test } from 'vitest';
import { watch, settle } from '../../foundation/reactive';
import type { AnyReply } from '../request/operation';
import { fakeServer, fakeSession } from '../request/testing';
import { withWebStorage } from '../testing/web-storage';
import { contributePermissions } from './permissions';
import { Session } from './session';
import { storedUser } from './user-records';

let session: Session;

beforeEach(() => {
  withWebStorage();
  session = new Session();
});

const node = (id: string, role: string, items: AnyReply[] = [], more: AnyReply = {}) => ({
  id,
  SHORT_NAME: `${id} NAME`,
  PERCEIVED_USER_ROLE: role,
  hasRollupAccess: true,
  items,
  ...more,
});

/**
 * Ten locations: TX1 and TX2 stand below RG1, TX3 below RG2. RG2 alone has no rollup access, and
 * the expected children of DV1 depend on that.
 */
const tree = [
  node('EXEC', 'EXEC', [
    node('US00', 'CORP', [
      node('GP1', 'GRP', [
        node('DV1', 'DIV', [
          node('RG1', 'REG', [node('TX1', 'BRCH'), node('TX2', 'BRCH')]),
          node('RG2', 'REG', [node('TX3', 'BRCH')], { hasRollupAccess: false }),
          node('T1', 'TEAM', [], { team_type: 4 }),
        ]),
      ]),
    ]),
  ]),
];

/**
 * The blanks around RG1 matter, as does the one after the default role 'BRCH ': the tests expect
 * 'RG1' and 'TX1', so they fail if texts are no longer trimmed.
 */
const info = {
  CORP_TQ_LOC: 'US00',
  DIVISION_TQ_LOC: 'DV1',
  REGION_TQ_LOC: ' RG1 ',
  BRANCH_CODE: 'TX1',
  TEAM_ID: 'T1',
  TEAM_TYPE: 4,
};

const signInStaff = (PERCEIVED_ROLE = 'BRCH ', accessControl: AnyReply = {}) =>
  session.setUserFacade({
    sessionId: 'S',
    user: {
      accessControl: { USERID: 'ANN', ...accessControl },
      attribute: { ROZODAVA_VEZUZU: { ...info, PERCEIVED_ROLE } },
      rolluptree: tree,
    },
  });

// GRP has no home because the info above names no group location. Only TEAM gets a team role: team
// type 4 reads as CAM.
test.each([
  ['EXEC', 'EXEC', null],
  ['CORP', 'US00', null],
  ['GRP', undefined, null],
  ['DIV', 'DV1', null],
  ['REG', 'RG1', null],
  ['TEAM', 'T1', 'CAM'],
  ['BRCH', 'TX1', null],
])('who acts as %s begins at %s', (role, home, teamRole) => {
  signInStaff(role);
  const { user } = session;
  expect([user.defaultRollup?.id, user.currentRollup?.id, user.currentTeamRole]).toEqual([
    home,
    home,
    teamRole,
  ]);
});

test('a location knows what can be reached below it and what stands above it', () => {
  signInStaff();
  const at = (id: string) => session.user.fetchRollupNode(id)!;
  expect([session.user.rollupNodes.count, session.user.rollupNodes.rows[0]!.id]).toEqual([10, 'DV1']);
  // DV1 leaves out RG2, which has no rollup access, and TX3 below it. The way up isn't cut like
  // that: TX3 still has RG2 among its parents.
  expect(at('DV1').rollupChildren).toEqual(['DV1', 'RG1', 'T1', 'TX1', 'TX2']);
  expect(at('RG2').rollupChildren).toEqual([]);
  expect(at('TX3').rollupParents).toEqual(['TX3', 'RG2', 'DV1', 'GP1', 'US00', 'EXEC']);
  expect([at('RG1').NORMALIZED_USER_ROLE, at('DV1').isGroup, at('RG1').isDiv]).toEqual(['DIV', true, true]);
  expect([at('T1').PERCEIVED_TEAM_ROLE, at('TX1').PERCEIVED_TEAM_ROLE]).toEqual(['CAM', null]);
});

test('rights come from the access codes, with permissions of this application over them', () => {
  signInStaff('BRCH', { A: 'Y', B: true, C: 'N', OP_INVOICE_INQ: 'Y', counts: 'Y' });
  const { user } = session;
  const has = (...given: Parameters<typeof user.hasAccess>) => user.hasAccess(...given);
  // An empty list grants nothing. C is 'N', so C or B passes through B, while A and C together
  // fail. Plain objects inherit 'constructor', but that isn't an access code of their own.
  expect([has([]), has('A'), has(['C', 'B']), has(['A', 'C'], true), has('constructor')]).toEqual([
    false,
    true,
    true,
    false,
    false,
  ]);
  expect([has('notebookRead'), has('notebookWrite'), has('branch'), has('notTeam')]).toEqual([
    true,
    false,
    true,
    true,
  ]);
  // The third argument skips the permission rules, so 'loggedIn' is looked up as an access code,
  // and the reply has none of that name.
  expect([has('loggedIn'), has('loggedIn', false, true)]).toEqual([true, false]);
  // What shows them is there before some features come.
  const shown: boolean[] = [];
  const follow = watch(
    () => has('counts'),
    (value) => void shown.push(value),
  );
  // The contributed rule wins over the access code 'Y' until it is taken back; a check that
  // ignores custom permissions still finds the code. Without settling in between, the watcher
  // could miss the false.
  const takeBack = contributePermissions({ counts: () => false });
  settle();
  expect([has('counts'), has('counts', false, true)]).toEqual([false, true]);
  takeBack();
  settle();
  follow.end();
  expect(shown).toEqual([true, false, true]);
});

// EB99 is the virtual branch. An empty branch is no branch, so such a customer is neither kind of
// user.
test.each([
  ['EB99', false, true],
  ['TX1', true, false],
  ['', false, false],
])('a customer of branch "%s"', (branchNum, isBranchUser, isVirtualUser) => {
  session.setUserFacade({ sessionId: 'S', userInfo: { userID: 'BO', branchNum, allowOrder: 'Y' } });
  const { user } = session;
  expect([user.isBranchUser, user.isVirtualUser]).toEqual([isBranchUser, isVirtualUser]);
  expect([user.userType, user.hasAccess('placeOrder'), user.hasAccess('quoteOnly')]).toEqual([
    'TQCOM',
    true,
    false,
  ]);
});

test('a change of person or place is announced once and followed by bindings', () => {
  const heard: unknown[] = [];
  session.on('rollup_changed', (_, next, previous) => heard.push([previous?.id, next?.id]));
  session.on('user_changed', (_, change) => heard.push([change.previousType, change.newType]));
  const shown: unknown[] = [];
  const follow = watch(
    () => [session.user.userId, session.user.currentRollup?.id, session.userHasAccess('loggedIn')],
    (value) => void shown.push(value),
  );
  signInStaff();
  const { user } = session;
  // Signing in has already placed the user at TX1, so the setter returns early and no event is
  // fired for this line.
  user.currentRollup = user.fetchRollupNode('TX1');
  user.currentRollup = user.fetchRollupNode('TX2');
  settle();
  session.setUserFacade(null);
  settle();
  follow.end();
  // Within one sign-in or sign-out the location is announced before the person, because
  // renewUserData fires in that order.
  expect(heard).toEqual([
    [undefined, 'TX1'],
    [null, 'ULDA'],
    ['TX1', 'TX2'],
    ['TX2', undefined],
    ['ULDA', 'GUEST'],
  ]);
  // TX1 is missing since bindings settle only after the move to TX2. The user id is null while
  // nobody is known yet, but an empty text for a guest.
  expect(shown).toEqual([
    [null, undefined, false],
    ['ANN', 'TX2', true],
    ['', undefined, false],
  ]);
});

test('what staff leave in the browser goes with them, a customer’s greeting stays', () => {
  signInStaff();
  sessionStorage.setItem('Cookie', 'x');
  expect(storedUser()).toMatchObject({ type: 'ULDA', currentRollup: 'TX1' });
  // Leaving the staff type clears the session storage before the guest is written, so the cookie
  // is gone while the guest's own record is there. A customer who leaves causes no such clearing.
  session.setUserFacade(null);
  expect([sessionStorage.getItem('Cookie'), storedUser()?.type]).toEqual([null, 'GUEST']);
  session.setUserFacade({ sessionId: 'S', userInfo: { userID: 'BO' } });
  sessionStorage.setItem('Cookie', 'x');
  session.setUserFacade(null);
  expect(sessionStorage.getItem('Cookie')).toBe('x');
});

test('what waits for somebody is known after a reload as it was told last', () => {
  signInStaff();
  session.user.set({ notifications: { assigned_pick: { count: 1 } } });
  // Each set() writes the whole record again, so a reload finds the count 0 and not the earlier 1.
  session.user.set({ notifications: { assigned_pick: { count: 0 } } });
  expect(storedUser()).toMatchObject({ notifications: { assigned_pick: { count: 0 } } });
});

test('what waits at one location isn’t counted at the next, however late the answer comes', async () => {
  fakeSession();
  fakeServer(() => {
    // The user moves while the request is under way. loadNotifications compares the place from
    // before the request with the one after it, so the 3 is dropped and the empty counters from
    // the sign-in stay.
    session.user.currentRollup = session.user.fetchRollupNode('TX2');
    return { success: true, assigned_inv: { count: 3 } };
  });
  signInStaff();
  await session.user.loadNotifications();
  expect(session.user.notifications).toEqual({});
});
