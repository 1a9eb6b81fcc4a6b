import { expect, test } from 'vitest';
import { changes } from '../../data/changes';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { ActivityDetail } from './detail-page';

test.each([
  ['the number under which its contact is reached by now', 'contacts'],
  ['what was planned in another tab since', 'plans'],
] as const)('a planned call has %s', async (_what, subject) => {
  let PHONE_NO = '2145550100';
  const { names } = fakeServer(() => ({
    ACTIVITY_CTL_NO: '810000',
    ACTV_TYPE_CD: '04',
    CONTACTS: [{ TQ_LOC: 'TX13', CUSTOMER_NO: '10000100', SEQUENCE_NO: '1', NAME: 'Ida', PHONE_NO }],
  }));
  fakeSession();
  const { el } = mount(ActivityDetail, { activityCtlNo: '810000', height: 600 });
  await expect.poll(() => el.textContent).toContain('(214) 555-0100');
  PHONE_NO = '2145550199';
  changes.tell(subject);
  await expect.poll(() => el.textContent).toContain('(214) 555-0199');
  expect(names().filter((name) => name === 'SalesPlan.Activity')).toHaveLength(2);
});

test('whoever has changed something reads that the page may lack it when it could not be loaded again, not that the change failed', async () => {
  fakeSession();
  const notices = recordedNotices();
  const replies: unknown[] = [{ ACTIVITY_CTL_NO: '810000' }, new Response('', { status: 500 })];
  const { sent } = fakeServer(() => replies.shift());
  const shown = mount(ActivityDetail, { activityCtlNo: '810000', height: 600 });
  await expect.poll(() => shown.getActivity()).not.toBe(null);
  changes.tell('plans');
  await expect
    .poll(() => notices.shown)
    .toEqual(['Error: The page could not be loaded again. It may lack what was saved last.']);
  expect(sent).toHaveLength(2);
});
