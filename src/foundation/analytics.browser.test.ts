import { expect, test } from 'vitest';
import { startAnalytics, trackEvent, type EventRecord } from './analytics';
import { getEnvironmentDetails } from './environment-details';

test('an event reaches the server and the tag manager, and says who saw it', () => {
  const records: EventRecord[] = [];
  const page = globalThis as { dataLayer?: object[] };
  startAnalytics({ viewer: () => 'g', report: (record) => records.push(record) }, 'localhost');
  expect(document.querySelector('script[src*="gtm"]')).toBeNull();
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

test('a browser tells the device that it runs on', () => {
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
