/*
 * Checks that a branch which stays open shows fresh data once people return to it.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { create } from '../../foundation/component';
import { leave } from '../../foundation/testing/leave';
import { mount } from '../../foundation/testing/mount';
import { BranchList } from './lists';
import { Locator } from './locator';

test('whoever comes back to a branch reads the number at which it is reached by now', async () => {
  fakeSession();
  let phone = '6425550109';
  // The reply is built anew for each request, so it carries whatever number the variable holds by
  // then.
  fakeServer(() => ({ success: true, locations: [{ branchID: 'TX01', branchName: 'Houston', phone }] }));
  const locator = mount(Locator, { height: 500 });
  const list = await locator.showList(create(BranchList, { searched: { code: '1', zip: '77002' } }));
  await expect.poll(() => list.getStore()!.count).toBe(1);
  await locator.showBranch(list.getStore()!.rows[0]!, 'locations/search/1/77002?branch=TX01');
  phone = '7135559999';
  // Leaving gives back the function that returns; the number changes before that, so the old one
  // can't pass.
  (await leave(locator))();
  await expect.element(page.getByText('(713) 555-9999').first()).toBeInTheDocument();
});
