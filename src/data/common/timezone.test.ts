/*
 * Pins how zones are labelled and listed: a known zone with its present short name, an unknown one
 * as empty text, and a stored zone outside the platform's list in first place.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { Timezone, timezones } from './timezone';

test('a time zone reads as people say it, and a stored one stays', () => {
  // Short names follow the season: mid-January gives EST for New York but summer's AEDT for
  // Sydney.
  vi.useFakeTimers({ now: new Date(2026, 0, 15) });
  onTestFinished(() => {
    vi.useRealTimers();
  });
  const zones = [
    'America/New_York',
    'America/Port_of_Spain',
    'US/Central',
    'America/St_Johns',
    'Australia/Sydney',
    'Moon/Base',
  ];
  const labels = zones.map((name) => new Timezone({ name }).display);
  expect(labels).toEqual([
    'America/New York (EST)',
    expect.stringMatching(/^America\/Port of_Spain/),
    'US/Central (CST)',
    'America/St Johns (NST)',
    'Australia/Sydney (AEDT)',
    '',
  ]);
  const all = timezones('US/Central');
  expect(all.count).toBeGreaterThan(300);
  expect(all.rows[0]?.name).toBe('US/Central');
});
