import { expect, test } from 'vitest';
import type { Action } from '../../components/actions';
import { fakeServer, fakeSession } from '../../data/request/testing';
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
    const before = sent.length;
    await expect.poll(() => sent.length).toBeGreaterThan(before);
    const { VIEW_TYPE, CUST_APPROVED } = sent.at(-1)!.fields;
    return [VIEW_TYPE, CUST_APPROVED];
  };
  expect(await asked('View Pending')).toEqual([undefined, 'P']);
  expect(await asked('View by Business Unit')).toEqual(['businessUnit', undefined]);
  expect(await asked('View Approved')).toEqual([undefined, 'A']);
  expect(await asked('Create Cost Savings')).toEqual([undefined, undefined]);
});
