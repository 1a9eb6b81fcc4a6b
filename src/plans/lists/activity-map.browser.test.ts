import { expect, onTestFinished, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { temporary } from '../../device/temporary';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { user } from '../../data/session/current';
import { Ulda } from '../../data/session/ulda';
import { Guest } from '../../data/session/user-records';
import { mount } from '../../foundation/testing/mount';
import { CallPlansBreakdown } from '../breakdown';

test.each([
  ['in place of the list', 400, 'Map View'],
  ['beside the customers', 1024, 'Customers'],
])('the map has every activity, though their list comes page by page: %s', async (_where, width, tab) => {
  await page.viewport(width, 800);
  onTestFinished(() => page.viewport(400, 800));
  const rows = Array.from({ length: 220 }, (_, at) => ({
    ACTIVITY_CTL_NO: String(at),
    LATITUDE: 30,
    LONGITUDE: -97,
  }));
  fakeServer(({ fields: { start, limit } }) => ({
    rows: rows.slice(Number(start), Number(start) + Number(limit)),
    total_rows: rows.length,
  }));
  fakeSession();
  user.setUserData(new Ulda({ userId: 'SALES' }));
  temporary(() => user.setUserData(new Guest()));
  const plans = mount(CallPlansBreakdown, { height: 500 });
  await userEvent.click(page.getByRole('tab', { name: tab }));
  await expect.poll(() => plans.getMap()!.getPlaces().length).toBe(220);
});
