/*
 * Plays changes of the network on a simulated device and checks which questions and panels
 * `Connection` puts on the screen. `begun` sets up device, notices and `followNetwork` before it
 * starts the connection; the tests then change the network through `device.hand` and answer as a
 * person would. The session is shared by the tests, so it is put back after each of them.
 */
import { afterEach, expect, onTestFinished, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { useDevice } from '../../device/device';
import { simulatedDevice } from '../../device/simulated/simulated-device';
import { MODE } from '../../data/constants';
import { screenNotice } from '../../data/request/screen-notice';
import { showNoticesWith } from '../../data/request/notice';
import { holdMask } from '../../data/request/view-mask';
import { session } from '../../data/session/current';
import { Connection } from './connection';
import { followNetwork } from './follow-network';

let connection: Connection;
let stop: () => void;
afterEach(() => {
  // Both end before the session is put back, or the watchers of `connection` could respond to the
  // changes below.
  stop();
  connection.end();
  session.deferModeTransition = false;
  session.currentMode = MODE.ONLINE;
  session.isOnline = true;
});

/** The device whose connection is followed from now on. */
function begun(given?: Parameters<typeof simulatedDevice>[0]) {
  const device = simulatedDevice(given);
  // There is no page here to begin anew, and without a second argument anybody may go offline.
  connection = new Connection(() => {});
  useDevice(device);
  showNoticesWith(screenNotice);
  // Comes before `start`, which compares the session's connection with its mode at once: both have
  // to be set from this device by then.
  stop = followNetwork();
  connection.start();
  return device;
}

test('while a screen must not be torn down the question waits, and is dropped when it no longer applies', async () => {
  const device = begun();
  const questions = page.getByRole('alertdialog');

  session.deferModeTransition = true;
  device.hand.answer({ network: 'offline' });
  session.deferModeTransition = false;
  await expect.element(questions).toHaveTextContent('Connection Lost');
  device.hand.answer({ network: 'online' });
  await expect.element(questions).not.toBeInTheDocument();

  // Offline and back while the question is put off: once the screen is free, connection and mode
  // agree again, so nothing is asked.
  session.deferModeTransition = true;
  device.hand.answer({ network: 'offline' });
  device.hand.answer({ network: 'online' });
  session.deferModeTransition = false;
  // That nothing appears can't be awaited, so a question gets time to come.
  await new Promise((done) => setTimeout(done, 50));
  expect([questions.elements().length, session.inOfflineMode]).toEqual([0, false]);

  device.hand.answer({ network: 'offline' });
  await expect.element(questions).toHaveTextContent('Connection Lost');
  // As a sign-in does that was open below.
  session.currentMode = MODE.OFFLINE;
  // Mode and connection agree now, which aborts the question.
  await expect.element(questions).not.toBeInTheDocument();
});

test('whoever waits for an answer when the connection goes is told, and waits no longer', async () => {
  const device = begun();
  // Stands for a request under way: its cover is held until `uncover` is called.
  const uncover = holdMask();
  device.hand.answer({ network: 'offline' });
  await userEvent.click(page.getByRole('button', { name: 'Yes' }));
  await expect.element(page.getByRole('button', { name: 'Retry' })).toBeVisible();
  // The panel has made the cover stand aside, though it is still held.
  expect(document.querySelector('.load-mask')).toBeNull();
  // What is still being saved isn't disturbed afterwards.
  connection.end();
  expect(document.querySelector('.load-mask')).not.toBeNull();
  uncover();
  expect(document.querySelector('.load-mask')).toBeNull();
});

test('a connection that comes back while somebody retries is asked about once', async () => {
  const device = begun({ network: 'offline' });
  // `start` has already called this without waiting. Calling it again gives the test something to
  // await, and a panel that is up is used again.
  await connection.showPanel();
  device.hand.answer({ network: 'online' });
  await userEvent.click(page.getByRole('button', { name: 'No' }));
  await userEvent.click(page.getByRole('button', { name: 'Retry' }));
  // Falls within the 500 milliseconds that a retry waits. The return asks a question, and the
  // retry then asks its own, which has to replace the first.
  device.hand.answer({ network: 'offline' });
  device.hand.answer({ network: 'online' });
  // Longer than the retry waits, so both questions have had their turn.
  await new Promise((done) => setTimeout(done, 600));
  await userEvent.click(page.getByRole('button', { name: 'Yes' }));
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  expect(page.getByRole('alertdialog').elements()).toEqual([]);
});

test('whoever comes after somebody who was signed out over the question finds no panel about a lost connection', async () => {
  const device = begun({ network: 'offline' });
  await connection.showPanel();
  const panel = page.getByRole('dialog');
  // The mode is still offline, so the panel stays for whoever comes next.
  session.fire('logout', { isIdle: true });
  await expect.element(panel).toBeVisible();
  device.hand.answer({ network: 'online' });
  // Changed directly and not by a Yes, which would take the panel away itself; so it is left to
  // the second logout.
  session.currentMode = MODE.ONLINE;
  session.fire('logout', { isIdle: true });
  await expect.element(panel).not.toBeInTheDocument();
});

test('staff who sign in above the panel, as a link has asked them to, find their page uncovered', async () => {
  begun({ network: 'offline' });
  await connection.showPanel();
  const panel = page.getByRole('dialog');
  await expect.element(panel).toBeVisible();
  session.setUserFacade({ user: { accessControl: { USERID: 'SALES' } } });
  // The user is shared as well, and `afterEach` doesn't put it back.
  onTestFinished(() => void session.setUserFacade(null));
  await expect.element(panel).not.toBeInTheDocument();
});
