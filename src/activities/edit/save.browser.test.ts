import { expect, test } from 'vitest';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { useDevice } from '../../device/device';
import { simulatedDevice } from '../../device/simulated/simulated-device';
import { mount } from '../../foundation/testing/mount';
import { Activity } from '../records/activity';
import { Meeting } from '../records/meeting';
import { ActivityForm } from './activity-form';
import { saveActivity } from './save';

test('a meeting whose answer got lost is there once, and its activity is saved', async () => {
  useDevice(simulatedDevice());
  fakeSession();
  const notices = recordedNotices({ confirm: true });
  const MEETINGS: object[] = [];
  let isReached = false;
  const meetings = 'Activity.ActivityMeetingRequestMaintenance';
  const server = fakeServer(({ name, fields }) => {
    if (name === 'Activity.ActivityDetail')
      return isReached ? { ACTIVITY_CTL_NO: '7', MEETINGS } : new Error('network');
    if (name !== meetings) return { success: true, rows: [] };
    MEETINGS.push({ MEETING_ID: fields.MEETING_ID, SUBJECT: fields.SUBJECT });
    return new Error('network');
  });
  const original = Activity.read({ ACTIVITY_CTL_NO: '7', ACTIVITY_DESCRIPTION: 'Visit' });
  const form = mount(ActivityForm, { original });
  form.getValue().MEETINGS.add(new Meeting({ SUBJECT: 'Pumps', isPlanned: true }));
  expect(await saveActivity(form)).toBe(false);
  expect(notices.shown).toEqual([expect.stringContaining('No Answer: ')]);
  isReached = true;
  expect(await saveActivity(form)).toBe(true);
  expect([server.names().filter((name) => name === meetings).length, notices.shown.length]).toEqual([1, 1]);
});
