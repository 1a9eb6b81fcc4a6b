/*
 * Follows the activity card in a browser from no connection to a counted number, with a simulated
 * device, session and server.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { showNoticesWith } from '../data/request/notice';
import { screenNotice } from '../data/request/screen-notice';
import { fakeServer, fakeSession } from '../data/request/testing';
import { useDevice } from '../device/device';
import { simulatedDevice } from '../device/simulated/simulated-device';
import { drag } from '../foundation/testing/drag';
import { mount } from '../foundation/testing/mount';
import { ActivityCount } from './count-card';

test('without a connection the card shows no number, says so only to whoever asks, and counts once there is one', async () => {
  const device = simulatedDevice({ network: 'offline' });
  useDevice(device);
  showNoticesWith(screenNotice);
  const session = fakeSession({ isOnline: false });
  // Session and device each keep their own idea of the connection, so both have to change.
  const connect = () => {
    session.isOnline = true;
    device.hand.answer({ network: 'online' });
  };
  // The server reads this variable at each call, so assigning it later changes the next answer.
  let reply: object = { TOTAL_ACTIVITIES: '94' };
  const server = fakeServer(() => reply);
  const card = mount(ActivityCount, { tqLoc: 'TX13' });
  const text = () => card.el.textContent.trim();
  const boxes = page.getByRole('alertdialog');

  // That nothing happens can't be polled for, so the test waits a moment before it checks for no
  // number, no notice and no request.
  await new Promise((done) => setTimeout(done, 200));
  expect([text(), boxes.elements().length, server.sent.length]).toEqual(['Activities -', 0, 0]);
  card.fire('widget_swipe', 'right');
  await expect.element(boxes).toHaveTextContent('No network connection available.');
  connect();
  await expect.poll(text).toBe('Activities - 94');
  await expect.element(boxes).not.toBeInTheDocument();

  // A reply without a total must show 0, unlike the empty place before any reply.
  reply = {};
  await drag(card.el, { x: 90 });
  await expect.poll(text).toBe('Activities - 0');
});
