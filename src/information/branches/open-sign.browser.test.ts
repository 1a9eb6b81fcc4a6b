/*
 * Runs the sign against a faked clock and a faked time zone service, past closing time and into
 * the next morning.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { settle } from '../../foundation/reactive';
import { mount } from '../../foundation/testing/mount';
import { Branch } from './branch';
import { OpenSign } from './branch-displays';

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('the sign at the door follows the clock, also after the device has slept', async () => {
  // Timeouts stay real; only the date and the intervals are faked.
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'] });
  vi.setSystemTime('2026-03-04T16:58:30Z');
  let summerTime = 0;
  // A body can be read only once, so each request needs its own response.
  const zone = () => new Response(JSON.stringify({ rawOffset: 0, dstOffset: summerTime }));
  const asked = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => zone());
  const hours = Object.fromEntries(
    ['wed', 'thu'].flatMap((day) => [
      [`${day}Open`, '8:00 AM'],
      [`${day}Close`, '4:59 PM'],
    ]),
  );
  const branch = Branch.read({ latitude: 41, longitude: -87, hours });
  const sign = mount(OpenSign, { branch });
  const says = () => {
    settle();
    return /OPEN|CLOSED/.exec(sign.el.textContent)?.[0];
  };
  await expect.poll(says).toBe('OPEN');
  // From 16:58:30 to 17:00:30, which is past 4:59 PM.
  vi.advanceTimersByTime(2 * 60_000);
  expect(says()).toBe('CLOSED');

  // At 7:30 UTC the branch opens only if the new hour of summer time is known, which makes it 8:30
  // there.
  summerTime = 3600;
  vi.setSystemTime('2026-03-05T07:30:00Z');
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.poll(says).toBe('OPEN');
  expect(asked).toHaveBeenCalledTimes(2);
});
