/*
 * Follows events from `trackEvent` to where they end up: the server's record, the tag manager's
 * list or a device's tracker. Analytics keeps its link and tracker in module state, so the tests
 * start it again at the end to leave nothing behind.
 */
import { expect, onTestFinished, test } from 'vitest';
import { device, useDevice } from '../device/device';
import { startAnalytics, trackEvent, type EventRecord } from './analytics';
import { getEnvironmentDetails } from './environment-details';
import { analyticsAccounts } from './settings';

test('an event reaches the server and the tag manager, and says who saw it', () => {
  const records: EventRecord[] = [];
  const page = globalThis as { dataLayer?: object[] };
  // Other tests may have counted views on this page.
  delete page.dataLayer;
  startAnalytics({ viewer: () => 'g', report: (record) => records.push(record) }, 'localhost');
  expect(document.querySelector('script[src*="gtm"]')).toBeNull();
  // The override changes the page told to the tag manager only; the server's record keeps the
  // name, formatted as "/Cart/Add-Items".
  trackEvent('Cart/Add Items', ['12'], { pageOverride: '/other' });
  trackEvent('Never', [], { trackView: false });
  expect(records).toMatchObject([
    { pageName: '/Cart/Add-Items', linker: ['12'], environment: 'Browser', platform: 'Desktop' },
  ]);
  expect(page.dataLayer).toMatchObject([
    { event: 'guestUser' },
    { event: 'virtualPageView', dimension1: 'guest', page: '/other', title: 'Cart/Add Items' },
  ]);
  startAnalytics({ viewer: () => 'g', report() {} }, 'localhost');
  delete page.dataLayer;
});

test('a device counts its views itself, where there is an account', async () => {
  const told: string[] = [];
  const tracker = {
    start: (property: string) => told.push(property),
    addView: (page: string) => told.push(page),
    addSale() {},
  };
  // A copy, because `start` changes the account object itself.
  const before = { ...analyticsAccounts.dev };
  onTestFinished(() => void Object.assign(analyticsAccounts.dev, before));
  useDevice({ ...device, isNative: true, ready: Promise.resolve(), tracker });
  const start = async (property: string, host: string) => {
    Object.assign(analyticsAccounts.dev, { property });
    startAnalytics({ viewer: () => 'g', report() {} }, host);
    // `startAnalytics` has queued its own step on this promise first, so the tracker has started
    // before the event is tracked.
    await device.ready;
    trackEvent('Cart');
  };
  await start('', 'https://dev.example');
  // Has an account, but the host marks a test run, which isn't counted.
  await start('D-1', 'https://cucumber.dev.example');
  expect(told).toEqual([]);
  await start('D-1', 'https://dev.example');
  expect(told).toEqual(['D-1', '/Cart (Tablet) ']);
  // An empty property leaves analytics without a tracker again.
  await start('', 'https://dev.example');
});

test('a browser tells the device that it runs on', () => {
  // With both names in the text, iPhone decides the model.
  expect(getEnvironmentDetails('Mozilla (iPad; like iPhone)')).toMatchObject({
    platform: 'iOS',
    make: 'Apple',
    model: 'iPhone',
  });
  expect(getEnvironmentDetails('Linux; Android 14')).toMatchObject({
    platform: 'Android',
    make: '',
    model: '',
  });
});
