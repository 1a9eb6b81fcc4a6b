/*
 * Mounts the breakdown of call plans and checks that its map gathers the activities of all pages,
 * even after a failure, and that its list follows the person to another location. In both tests
 * the fake server looks at a variable on each request, so changing that variable halfway changes
 * the answers. The user is shared between tests and is therefore set back to a guest.
 */
import { expect, onTestFinished, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { temporary } from '../../device/temporary';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { session, user } from '../../data/session/current';
import { Ulda } from '../../data/session/ulda';
import { Guest } from '../../data/session/user-records';
import { mount } from '../../foundation/testing/mount';
import { CallPlansBreakdown } from '../breakdown';

test.each([
  ['in place of the list', 400, 'Map View'],
  ['beside the customers', 1024, 'Customers'],
])('the map gets every activity, page by page, and says what is missing: %s', async (_where, width, tab) => {
  await page.viewport(width, 800);
  // The size of the viewport outlasts a test, so it goes back to 400 for those that follow.
  onTestFinished(() => page.viewport(400, 800));
  // At 100 rows a page these take three requests, which start at 0, 100 and 200.
  const rows = Array.from({ length: 220 }, (_, at) => ({
    ACTIVITY_CTL_NO: String(at),
    LATITUDE: 30,
    LONGITUDE: -97,
  }));
  let isDown = true;
  // Only the second page fails. The map thus stops at 100 places and offers Retry, and after that
  // the remaining 120 must join them.
  fakeServer(({ fields: { start, limit } }) =>
    isDown && start === '100'
      ? new Response('', { status: 500 })
      : { rows: rows.slice(Number(start), Number(start) + Number(limit)), total_rows: rows.length },
  );
  fakeSession();
  user.setUserData(new Ulda({ userId: 'SALES' }));
  temporary(() => user.setUserData(new Guest()));
  const plans = mount(CallPlansBreakdown, { height: 500 });
  await userEvent.click(page.getByRole('tab', { name: tab }));
  const retry = page.getByRole('button', { name: 'Retry' });
  await expect.element(retry).toBeVisible();
  expect(plans.getMap()!.getPlaces().length).toBe(100);
  isDown = false;
  await userEvent.click(retry);
  await expect.poll(() => plans.getMap()!.getPlaces().length).toBe(220);
});

test('what people have planned to do follows them to another location', async () => {
  fakeSession();
  temporary(() => user.setUserData(new Guest()));
  const tree = ['TX13', 'TX14'].map((id) => ({ id, PERCEIVED_USER_ROLE: 'BRCH', hasRollupAccess: true }));
  session.setUserFacade({ sessionId: 'S', user: { rolluptree: tree } });
  user.currentRollup = user.fetchRollupNode('TX13');
  fakeServer(() => {
    // Read when the request comes in, so the text with TX14 can appear only if the list has loaded
    // again after the move.
    const { id } = user.currentRollup!;
    return { rows: [{ ACTIVITY_CTL_NO: id, ACTIVITY_DESCRIPTION: `Visit in ${id}` }], total_rows: 1 };
  });
  mount(CallPlansBreakdown, { height: 500 });
  await expect.element(page.getByText('Visit in TX13')).toBeVisible();
  user.currentRollup = user.fetchRollupNode('TX14');
  await expect.element(page.getByText('Visit in TX14')).toBeVisible();
});
