/*
 * Checks in a real browser that a long account list keeps its Cancel button within view.
 */
import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import { user } from '../../data/session/current';
import { recordOf } from '../../data/session/user-records';
import { temporary } from '../../device/temporary';
import { mount } from '../../foundation/testing/mount';
import { AccountDetails } from './account-details';

test('whoever buys for hundreds of accounts needn’t scroll past them all to leave the list', async () => {
  await page.viewport(1024, 768);
  // Registered before anything can fail, so later tests get the smaller viewport back either way.
  onTestFinished(() => page.viewport(400, 800));
  // Makes 300 accounts, named Mill 0 to Mill 299, far more than fit into a height of 600.
  const customerList = Array.from({ length: 300 }, (_, at) => ['TX13', `${at}`, `Mill ${at}`]);
  user.setUserData(recordOf({ type: 'TQCOM', userID: 'ANN', customerList }));
  temporary(() => user.setUserData(recordOf({ type: 'GUEST' })));
  mount(AccountDetails, { width: 600, height: 600 });
  await page.getByRole('button', { name: 'Change' }).click();
  await expect.element(page.getByRole('button', { name: 'Cancel' })).toBeInViewport();
  // Without an exact match, Mill 20 and Mill 200 would be found too.
  await expect.element(page.getByText('Mill 2', { exact: true })).toBeInViewport();
});
