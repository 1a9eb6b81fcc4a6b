/*
 * Runs submit without a form or a page, so that just the order of its steps counts: check,
 * question, request, message. A table ends the run at each of these in turn; two more tests cover
 * a missing right and a logout during a request.
 */
import { expect, test } from 'vitest';
import { operation } from '../data/request/operation';
import { request } from '../data/request/request';
import { recordedNotices } from '../data/request/testing';
import { signIn } from '../data/session/current';
import { validation } from '../foundation/component';
import { submit } from './submit';

test.each([
  ['fills in nothing', { missing: ['Name'] }, ['Required Fields: Name']],
  ['is not sure', { isSure: false }, ['Delete: Sure?']],
  ['meets a failure', { success: false }, ['Delete: Sure?', 'sent']],
  ['does all of it', {}, ['Delete: Sure?', 'sent', 'Success: It is gone.']],
])('who %s gets as far as that', async (_who, given, shown) => {
  // What a row leaves out goes well: nothing missing, a yes to the question, a successful request.
  const { missing = [], isSure = true, success = true }: Partial<Record<string, any>> = given;
  const notices = recordedNotices({ confirm: isSure });
  const isDone = await submit({
    check: { validate: () => validation(missing) },
    confirm: { title: 'Delete', message: 'Sure?' },
    // Puts the sending itself among the notices, so that one list shows the whole order.
    send: async () => (notices.shown.push('sent'), { success }),
    done: 'It is gone.',
  });
  expect([isDone, notices.shown]).toEqual([shown.length === 3, shown]);
});

test('who may no longer do it at their location hears so: the request is silent about that', async () => {
  const notices = recordedNotices();
  const save = operation({ name: 'Test.Save', changes: [], rights: ['SAVE'] });
  // submit returns false for the refused request and tells of it through notHere.
  expect(await submit({ send: () => request(save, {}) })).toBe(false);
  expect(notices.shown).toEqual([expect.stringContaining('Insufficient Access')]);
});

test('whoever falls idle while something is sent stays until they have read that it failed', async () => {
  recordedNotices();
  let fail = (_sent: { success: boolean }) => {};
  const isDone = submit({ send: () => new Promise<{ success: boolean }>((resolve) => (fail = resolve)) });
  // The request is still open here; submit has announced it to signIn before its first wait, so
  // the logout has to heed how it ends.
  const isOut = signIn.logout({ isIdle: true });
  fail({ success: false });
  expect([await isDone, await isOut]).toEqual([false, false]);
});
