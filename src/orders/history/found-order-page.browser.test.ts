import { expect, test } from 'vitest';
import { NavContainer } from '../../components/navigation';
import { user } from '../../data/session/current';
import { recordOf } from '../../data/session/user-records';
import { Container, create } from '../../foundation/component';
import { settle } from '../../foundation/reactive';
import { mount } from '../../foundation/testing/mount';
import { FoundOrderPage } from './found-order-page';

const customer = (customerNum: string) =>
  recordOf({ type: 'TQCOM', userID: 'IDA', branchNum: 'TX13', customerNum })!;

test('an order of one account is gone when the customer acts for another, but not when the same comes anew', async () => {
  user.setUserData(customer('100'));
  const stack = mount(NavContainer);
  const list = create(Container);
  const page = create(FoundOrderPage);
  await stack.addItem(list);
  await stack.addItem(page);
  user.renewUserData(customer('100'));
  settle();
  expect([stack.activeItem, page.isEnded]).toEqual([page, false]);
  user.renewUserData(customer('200'));
  await expect.poll(() => page.isEnded).toBe(true);
  expect(stack.activeItem).toBe(list);
});
