import { afterEach, beforeEach, expect, test } from 'vitest';
import { operation } from './operation';
import { request } from './request';
import { requestQueue } from './request-queue';
import { fakeServer, fakeSession, recordedNotices, type Sent } from './testing';

const save = operation({ name: 'Order.Save', token: true });
const lost = { success: false, errors: { reason_code: 90001, reason: 'Session expired' } };
const pause = () => new Promise((resolve) => setTimeout(resolve));

let notices: ReturnType<typeof recordedNotices>;
let session: ReturnType<typeof fakeSession>;
let server: ReturnType<typeof fakeServer>;
let answer: (sent: Sent) => unknown;

beforeEach(() => {
  notices = recordedNotices();
  session = fakeSession();
  answer = () => ({ success: true });
  server = fakeServer((sent) => answer(sent));
});

afterEach(() => {
  server.restore();
  session.restore();
  notices.restore();
});

/** What the session does after the same person has signed in again. */
const signInAgain = (token = 'new') => {
  session.number++;
  session.csrfToken = token;
  answer = ({ fields }) => ({ success: true, saved: fields.line });
  return requestQueue.process();
};

test('what met an expired session is sent again in the order in which it was made, with the new token', async () => {
  session.csrfToken = 'old';
  const replies: ((reply: unknown) => void)[] = [];
  answer = () => new Promise((resolve) => replies.push(resolve));
  const outcomes = ['first', 'second', 'third'].map((line) => request(save, { line }));
  await pause();
  for (const index of [2, 0, 1]) {
    replies[index]!(lost);
    await pause();
  }
  expect(session.expiries).toHaveLength(3);
  expect(notices.isMasked).toBe(false);
  const later = request(save, { line: 'asked meanwhile' });
  await pause();
  expect(server.sent).toHaveLength(3);

  await signInAgain();
  const settled = await Promise.all([...outcomes, later]);
  expect(settled.map(({ success, data }) => success && data.saved)).toEqual([
    'first',
    'second',
    'third',
    'asked meanwhile',
  ]);
  expect(server.sent.slice(3).map(({ fields }) => [fields.line, fields.CSRF_AUTH_TOKEN])).toEqual([
    ['first', 'new'],
    ['second', 'new'],
    ['third', 'new'],
    ['asked meanwhile', 'new'],
  ]);
  expect(notices.shown).toEqual([]);
});
