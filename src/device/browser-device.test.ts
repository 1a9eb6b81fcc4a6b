/*
 * Checks with fake timers that a position request ends by its own limit, and that an answer in
 * time leaves no timer behind.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { positionOf } from './browser-device';

afterEach(() => void vi.useRealTimers());

test('a question for the position that nobody answers ends with the time limit', async () => {
  vi.useFakeTimers();
  let answer: PositionCallback = () => {};
  const geolocation = { getCurrentPosition: (found) => void (answer = found) } as Geolocation;
  const coords = { latitude: 41, longitude: -87 };
  const position = positionOf(geolocation)!;

  // The catch is attached before the clock moves; otherwise the rejection would come while nobody
  // handles it.
  const unanswered = position.get(10_000).catch((error: unknown) => error);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(await unanswered).toMatchObject({ reason: 'unavailable' });

  const answered = position.get(10_000);
  answer({ coords } as GeolocationPosition);
  expect(await answered).toEqual(coords);
  expect(vi.getTimerCount()).toBe(0);
});
