import { expect, test } from 'vitest';
import { recordedNotices } from '../data/request/testing';
import { validation } from '../foundation/component';
import { submit } from './submit';

test.each([
  ['fills in nothing', { missing: ['Name'] }, ['Required Fields: Name']],
  ['is not sure', { isSure: false }, ['Delete: Sure?']],
  ['meets a failure', { success: false }, ['Delete: Sure?', 'sent']],
  ['does all of it', {}, ['Delete: Sure?', 'sent', 'Success: It is gone.']],
])('who %s gets as far as that', async (_who, given, shown) => {
  const { missing = [], isSure = true, success = true }: Partial<Record<string, any>> = given;
  const notices = recordedNotices({ confirm: isSure });
  const isDone = await submit({
    check: { validate: () => validation(missing) },
    confirm: { title: 'Delete', message: 'Sure?' },
    send: async () => (notices.shown.push('sent'), { success }),
    done: 'It is gone.',
  });
  expect([isDone, notices.shown]).toEqual([shown.length === 3, shown]);
});
