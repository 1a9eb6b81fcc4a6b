/*
 * Follows attachments from their address to the device that opens them, with a simulated device
 * and a fake server. Files kept on the device are opened without a request, those of the server
 * are fetched first.
 */
import { expect, test } from 'vitest';
import { useDevice } from '../device/device';
import { simulatedDevice } from '../device/simulated/simulated-device';
import { attachments } from './attachments';
import { fakeServer, fakeSession, recordedNotices } from './request/testing';

test('a device opens its own files and those of the server, and says when it can not', async () => {
  const device = simulatedDevice();
  const server = fakeServer(() => new Response('bytes', { headers: { 'content-type': 'application/pdf' } }));
  const notices = recordedNotices();
  useDevice(device);
  fakeSession();
  const { internalPath } = await device.files!.keep(new Blob(['a'], { type: 'text/plain' }), 'own.txt');
  await attachments.viewAttachment({ INTERNAL_PATH: internalPath });
  await attachments.viewAttachment({ FILE_NAME: '/docs/a b.pdf' });
  // Has no address, so it leaves no trace: four calls give three opened files and, as one of these
  // was stored already, two requests.
  await attachments.viewAttachment({ FILE_NAME: '' });
  await attachments.openFromUrl('/letter?pdf=true');
  expect(device.hand.happenings.map(([what, , type]) => [what, type])).toEqual([
    ['file', 'text/plain'],
    ['file', 'application/pdf'],
    ['file', 'application/pdf'],
  ]);
  expect(server.sent.map(({ url }) => url)).toEqual([
    `${location.origin}/docs/a%20b.pdf`,
    '/letter?pdf=true',
  ]);
  device.hand.answer({ files: 'refuse' });
  await attachments.viewAttachment({ INTERNAL_PATH: internalPath });
  // The mask has to be gone after a failure too, or the page would stay blocked.
  expect([notices.shown.length, notices.isMasked]).toEqual([1, false]);
  expect(notices.shown[0]).toContain('Error: There was a problem opening the file.');
});
