/*
 * Plays a server with two prepared answers and checks what getNetworkStatus makes of them. Each
 * row of the table pairs the answers with the two flags expected, an Error standing for a request
 * that brings no answer. The last test takes the connection away and checks that no request goes
 * out.
 */
import { expect, test } from 'vitest';
import { browserDevice } from '../../device/browser-device';
import { useDevice } from '../../device/device';
import { fakeServer, fakeSession } from '../request/testing';
import * as network from './network';

/** The server's answers to whether it is there and whether the session lives. */
function server(isAvailable: unknown, checkStatus: unknown) {
  // Any operation other than the status check gets the first answer.
  const played = fakeServer(({ name }) => (name === 'tqMobileLog.checkStatus' ? checkStatus : isAvailable));
  // Somebody has to be signed in here: without a person the status is never asked, and no row
  // could expect an expired session.
  fakeSession();
  return played;
}

test.each<[string, unknown, unknown, boolean, boolean]>([
  ['a living session', {}, { success: true, user: { logged_in: true } }, true, false],
  ['a session of nobody', {}, { success: true, user: { logged_in: false } }, true, true],
  ['a refused check', {}, { success: false }, true, true],
  ['an answer without a user', {}, { success: true }, true, false],
  ['a check without an answer', {}, new Error('silent'), true, false],
  ['a server that is not there', new Error('silent'), { success: false }, false, false],
])('%s', async (_, isAvailable, checkStatus, isTorvekApiAvailable, isSessionExpired) => {
  server(isAvailable, checkStatus);
  expect(await network.getNetworkStatus()).toEqual({
    connection: { type: 'Unknown connection', isOnline: true },
    isTorvekApiAvailable,
    isSessionExpired,
  });
});

test('nothing is asked without a connection', async () => {
  const { sent } = server({}, {});
  const offline = { isKnown: true, isOnline: false, type: 'none', watch: () => () => {} };
  useDevice({ ...browserDevice(), isNative: true, network: offline });
  expect(await network.getNetworkStatus()).toMatchObject({ isTorvekApiAvailable: false });
  expect(sent).toEqual([]);
});
