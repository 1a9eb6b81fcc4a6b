/*
 * Runs `isDeviceCompatible` with a simulated device, a transport that answers with `reply`, and
 * notices that only note their titles.
 */
import { expect, test } from 'vitest';
import { useDevice } from '../../device/device';
import { simulatedDevice } from '../../device/simulated/simulated-device';
import { showNoticesWith } from '../../data/request/notice';
import { sendWith } from '../../data/request/transport';
import { isDeviceCompatible } from './device-compatibility';

test('inventory is counted unless the server says that the device is unfit, which people hear', async () => {
  const told: string[] = [];
  // The transport reads this at each request, so the loop below changes the answer just by
  // assigning it.
  let reply = '';
  useDevice(simulatedDevice());
  sendWith(async () => new Response(reply));
  showNoticesWith({
    mask() {},
    unmask() {},
    alert: async ({ title }) => void told.push(title),
    confirm: async () => false,
    prompt: async () => null,
  });
  const answers: boolean[] = [];
  // "<html>" yields no `success`, which counts as fit; only an explicit false is told.
  for (reply of ['{"success":true}', '{"success":false}', '<html>']) answers.push(await isDeviceCompatible());
  expect([answers, told]).toEqual([[true, false, true], ['Incompatible Device']]);
});
