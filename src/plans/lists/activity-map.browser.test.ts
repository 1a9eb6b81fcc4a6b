import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { CallPlansBreakdown } from '../breakdown';

test('the map has every activity, though the list beside it comes page by page', async () => {
  const rows = Array.from({ length: 120 }, (_, at) => ({
    ACTIVITY_CTL_NO: String(at),
    LATITUDE: 30,
    LONGITUDE: -97,
  }));
  fakeServer(({ fields: { start, limit } }) => ({
    rows: rows.slice(Number(start), Number(start) + Number(limit)),
    total_rows: rows.length,
  }));
  fakeSession();
  const plans = mount(CallPlansBreakdown, { height: 500 });
  await userEvent.click(page.getByRole('tab', { name: 'Map View' }));
  await expect.poll(() => plans.getMap()!.getPlaces().length).toBe(120);
});
