import { expect, test } from 'vitest';
import { service } from '../data/request/service';
import { fakeServer, fakeSession, recordedNotices } from '../data/request/testing';
import { sendNew } from './send-new';

const notes = service({ create: { name: 'Notes.Create' } });

test('who sends something new reads one message, also where the server is in trouble', async () => {
  fakeSession();
  const notices = recordedNotices();
  let status = 500;
  fakeServer(() => new Response('{"success":false}', { status }));
  await sendNew('note', (options) => notes.create({}, options));
  expect(notices.shown).toEqual([expect.stringContaining('No Answer: ')]);
  status = 200;
  await sendNew('note', (options) => notes.create({}, options));
  expect(notices.shown.slice(1)).toEqual([expect.stringContaining('Error: ')]);
});
