import { expect, test } from 'vitest';
import { changes } from '../../data/changes';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { ActivityDetail } from './detail-page';

test('a planned call has the number under which its contact is reached by now', async () => {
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
  changes.tell('plans');
  changes.tell('contacts');
  await expect.poll(() => el.textContent).toContain('(214) 555-0199');
  expect(names()).toHaveLength(2);
});
