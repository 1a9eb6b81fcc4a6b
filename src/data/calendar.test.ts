/*
 * Checks how meetings reach the calendar of a device: at which time, in whose calendar, and with
 * which error when that can't be done. Each test puts its own device in place first, as the
 * calendar code asks for the current one at each call.
 */
import { expect, test } from 'vitest';
import { browserDevice } from '../device/browser-device';
import { useDevice } from '../device/device';
import { temporary } from '../device/temporary';
import { simulatedDevice } from '../device/simulated/simulated-device';
import { calendar } from './calendar';
import { session } from './session/current';

const meeting = {
  SUBJECT: 'Review',
  LOCATION: 'Plant 2',
  COMMENTS: '',
  MEETING_DATE: '2024-03-05',
  FRM_TIME: '1900-01-01 09:30:00.000',
  TO_TIME: '1900-01-01 10:15:00.000',
  attendees: [{ FIRST_NAME: 'Ann', LAST_NAME: 'Lee', EMAIL: 'ann@a.example' }],
};

test('a meeting stands in the company calendar at its local time', async () => {
  const device = simulatedDevice();
  useDevice(device);
  const { calendarEmail } = await calendar.createLocalEvent(meeting);
  expect(calendarEmail).toBe('sam.field@torvek.example');
  // Months count from 0 in a Date, so 2 is March. The day comes from MEETING_DATE and the 1900 in
  // the times is ignored.
  expect(device.hand.happenings).toEqual([
    [
      'event',
      expect.objectContaining({
        start: new Date(2024, 2, 5, 9, 30).getTime(),
        end: new Date(2024, 2, 5, 10, 15).getTime(),
        calendarId: '1',
        attendees: [{ name: 'Ann Lee', email: 'ann@a.example' }],
      }),
    ],
  ]);
  // The simulated device has one company calendar, at index 0, so index 1 finds none.
  await expect(calendar.createLocalEvent(meeting, 1)).rejects.toThrow('no company calendar');
  await expect(calendar.createLocalEvent({ ...meeting, MEETING_DATE: '3/5/2024' })).rejects.toThrow('time');
});

test('on a device with several accounts the person invites in their own name', async () => {
  const branch = { id: '1', name: 'Branch', type: 'com.android.exchange', account: 'tx13@torvek.example' };
  const own = { ...branch, id: '2', account: 'Ann.Hall@torvek.example' };
  const createEvent = async () => '7';
  useDevice({ ...browserDevice(), calendar: { list: async () => [branch, own], createEvent } });
  const calendarEmail = async () => (await calendar.createLocalEvent(meeting)).calendarEmail;
  // No user is set yet, so neither calendar is the person's own and the device's order decides:
  // the branch comes first.
  expect(await calendarEmail()).toBe(branch.account);
  // Differs from the account in its capitals only, which must not matter.
  session.setUserFacade({ sessionId: 'S', user: { contactInfo: { email: 'ann.hall@torvek.example' } } });
  temporary(() => session.setUserFacade(null));
  expect(await calendarEmail()).toBe(own.account);
});

test('a browser has no calendars', async () => {
  useDevice(browserDevice());
  await expect(calendar.hasTorvekCalendar()).rejects.toThrow(
    'Native functionality is not available on non-native devices.',
  );
});
