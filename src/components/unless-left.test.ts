/*
 * Checks both ends of the wait: the person leaves first, or the awaited value comes first.
 */
import { expect, test } from 'vitest';
import { recordedNotices } from '../data/request/testing';
import { giveUpWaiting } from '../data/request/view-mask';
import { unlessLeft } from './unless-left';

test('whoever goes back before something has come goes on without it', async () => {
  const notices = recordedNotices();
  const left = unlessLeft(new Promise(() => {}));
  // The entries run from left to right: covered, given up, and uncovered at once.
  expect([notices.isMasked, giveUpWaiting(), notices.isMasked]).toEqual([true, true, false]);
  expect(await left).toBeNull();
  expect([await unlessLeft(Promise.resolve('lead')), notices.isMasked]).toEqual(['lead', false]);
});
