/*
 * Taps a column header in a mounted list and checks that increases are ordered as numbers, not as
 * text.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { Supplier } from '../records/supplier';
import { VendorIncreaseLetterList } from './increase-letters';

test('the highest increase stands first once its column is tapped twice', async () => {
  // These count as 9.8, 0, 12 and 3.4: a range goes by its first number, and an empty text by
  // zero. As text, `9.8%` would stand above `12%`.
  const rows = ['9.8%', '', '12%', '3.4% to 5%'].map((INCREASE_PCT_DESC) => ({ INCREASE_PCT_DESC }));
  fakeServer(() => ({ rows }));
  fakeSession();
  const supplier = new Supplier({ MFR_CTL_NO: '12994' });
  const list = mount(VendorIncreaseLetterList, { height: 400, supplier });
  await expect.element(page.getByText('12%')).toBeVisible();
  const header = page.getByRole('columnheader', { name: 'Increase %' });
  // The first tap sorts upwards, the second turns the order round.
  await userEvent.click(header);
  await userEvent.click(header);
  const shown = list.getStore()!.rows.map((each) => each.INCREASE_PCT_DESC);
  expect(shown).toEqual(['12%', '9.8%', '3.4% to 5%', '']);
});
