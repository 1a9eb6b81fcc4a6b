/*
 * Mounts the list in a browser against a fake server and reads the status filter from the last
 * request that was sent.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { noteOpened } from '../../foundation/testing/opened';
import { goToCreateActivity } from '../links';
import { STATUS } from '../records/activity';
import { ActivityList } from './activity-list';

test('whoever makes an activity while they look at closed ones sees the open ones again', async () => {
  fakeSession();
  noteOpened(goToCreateActivity);
  const { sent } = fakeServer(() => ({ rows: [], total_rows: 0 }));
  // Before the first request this gives an empty list, so polling goes on instead of throwing.
  const asked = () => JSON.parse(sent.at(-1)?.fields.STATUS_CD ?? '[]') as string[];
  const list = mount(ActivityList, { asked: { tqLoc: 'TX13' }, height: 400 });
  await expect.poll(asked).toEqual([STATUS.open, STATUS.active]);
  list.getStore()!.filterModel!.setAny({ STATUS_CD: STATUS.closed });
  await expect.poll(asked).toEqual([STATUS.closed]);
  await page.getByRole('button', { name: 'Create Activity' }).click();
  await expect.poll(asked).toEqual([STATUS.open, STATUS.active]);
  // A list that hides nothing isn't loaded for that.
  const { length } = sent;
  await page.getByRole('button', { name: 'Create Activity' }).click();
  // A request that goes out late would be missed by comparing at once, so the count is checked
  // after 100 milliseconds.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(sent).toHaveLength(length);
});
