/*
 * Checks the search of the account team against a fake server. The phone number is served as bare
 * digits and searched for with brackets and a hyphen, as the list shows it.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Account } from '../../data/common/account';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { AccountTeam } from './account-team';

test('somebody is found by their number as it stands in the list', async () => {
  const corpCustContacts = [
    { CONTACT_NAME: 'ANN', CONTACT_PHONE_NO: '5815550143' },
    { CONTACT_NAME: 'BEN', CONTACT_PHONE_NO: '6105550112' },
  ];
  fakeServer(() => ({ corpCustContacts }));
  fakeSession();
  const snapshot = { account: Account.national('US00', '804'), data: {} };
  const list = mount(AccountTeam, { height: 500, snapshot });
  // Waits until the rows are there, so that the search has something to narrow.
  await expect.element(page.getByText('Ben')).toBeVisible();
  await userEvent.fill(page.getByPlaceholder('Search for Contact'), '(581) 555-0143');
  // The server's ANN is expected as Ann, since the record converts names as it reads them.
  await expect.poll(() => list.getStore()!.rows.map((each) => each.CONTACT_NAME)).toEqual(['Ann']);
});
