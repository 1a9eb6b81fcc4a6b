/*
 * Checks that a failed request for a meeting ends in one notice and no meeting.
 */
import { expect, test } from 'vitest';
import { fakeServer, fakeSession, recordedNotices } from '../data/request/testing';
import { enterMeeting } from './access';

test.each([
  ['in trouble', () => new Response('', { status: 500 }), 'Error: There was a problem communicating'],
  ['silent', () => new Error('network'), 'Request Timeout: '],
])('whoever opens a meeting of a server that is %s has sent nothing', async (_, answer, told) => {
  fakeSession();
  const notices = recordedNotices();
  fakeServer(answer);
  // Undefined means that the meeting didn't come; null would mean that the person gave up at the
  // key.
  expect(await enterMeeting('7')).toBeUndefined();
  expect(notices.shown).toEqual([expect.stringContaining(told)]);
});
