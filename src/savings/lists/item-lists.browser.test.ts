/*
 * Mounts the list against a fake server and looks at the fields of the latest request. The first
 * test covers which view and status each action asks for, the second which filters outlive a
 * change of account.
 */
import { expect, test } from 'vitest';
import type { Action } from '../../components/actions';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { settle } from '../../foundation/reactive';
import { mount } from '../../foundation/testing/mount';
import { noteOpened } from '../../foundation/testing/opened';
import { goToCreate } from '../links';
import { ItemList } from './item-lists';

test('sums by business unit and a new saving are of every status, whatever was looked at before', async () => {
  noteOpened(goToCreate);
  const { sent } = fakeServer(() => ({ rows: [] }));
  fakeSession();
  const list = mount(ItemList, { height: 400, subject: { tqLoc: 'TX13', customerNo: '100' } });
  const asked = async (text: string) => {
    (list.getActions() as readonly Action<void>[]).find((each) => each.text === text)!.handler();
    // Counted after the tap, so the test relies on the request going out later than the handler
    // itself.
    const before = sent.length;
    await expect.poll(() => sent.length).toBeGreaterThan(before);
    const { VIEW_TYPE, CUST_APPROVED } = sent.at(-1)!.fields;
    return [VIEW_TYPE, CUST_APPROVED];
  };
  expect(await asked('View Pending')).toEqual([undefined, 'P']);
  // "P" from the step before must be gone here, or the sums would be of pending savings alone.
  expect(await asked('View by Business Unit')).toEqual(['businessUnit', undefined]);
  expect(await asked('View Approved')).toEqual([undefined, 'A']);
  // "A" was set just before, and a new saving would be missing under it.
  expect(await asked('Create Cost Savings')).toEqual([undefined, undefined]);
});

test('the number of a saving for which somebody has filtered hides none of another account', async () => {
  const { sent } = fakeServer(() => ({ rows: [] }));
  fakeSession();
  const list = mount(ItemList, { height: 400, subject: { tqLoc: 'TX13', customerNo: '100' } });
  list.getStore()!.setFilterModel({ VAS_CTL_NO: '20800', VAS_CODE: '06' });
  const asked = () => {
    const { CUSTOMER_NO, VAS_CTL_NO, VAS_CODE } = sent.at(-1)?.fields ?? {};
    return [CUSTOMER_NO, VAS_CTL_NO, VAS_CODE];
  };
  await expect.poll(asked).toEqual(['100', '20800', '06']);
  // The same account once more, as after another sign-in.
  list.setSubject({ tqLoc: 'TX13', customerNo: '100' });
  settle();
  // A new object with the same contents is no change of account, so the filter stays.
  expect(list.getStore()!.filterModel!.get('VAS_CTL_NO')).toBe('20800');
  list.setSubject({ tqLoc: 'TX14', customerNo: '200' });
  // Only the number is dropped; the code means the same for any account and is kept.
  await expect.poll(asked).toEqual(['200', undefined, '06']);
});
