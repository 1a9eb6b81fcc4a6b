/*
 * Takes staff through beginCheckout with a mounted NavContainer as the tab and the page functions
 * replaced, so that a test sees what would open. The first test varies the quantities in the cart,
 * the second holds back the code of the wizard until the person has given up waiting. Both switch
 * the shared order to staff and have that undone at the end.
 */
import { expect, test, vi } from 'vitest';
import { NavContainer } from '../components/navigation';
import { pages, setPages } from '../components/pages';
import { fakeServer, fakeSession, recordedNotices } from '../data/request/testing';
import { giveUpWaiting } from '../data/request/view-mask';
import { temporary } from '../device/temporary';
import { register } from '../foundation/component';
import { mount } from '../foundation/testing/mount';
import { beginCheckout } from './begin-checkout';
import { order } from './current';
import './staff/entry';
import { OrderEntryWizard } from './staff/entry/steps/wizards';

// A quantity of -3 passes, since any number but 0 counts as given; the 0 in the second case stops
// the checkout with a notice.
test.each<[quantities: number[], said: string[]]>([
  [[1, -3], []],
  [[1, 0], ['Required Fields: Quantity']],
])('staff go on with lines of %j: what comes back has a quantity, too', async (quantities, said) => {
  fakeSession();
  fakeServer(() => ({ rows: [] }));
  const notices = recordedNotices();
  const allRows = quantities.map((qty) => ({ qty }));
  // The lines are bare objects, as the check reads nothing of them but qty.
  vi.spyOn(order, 'cartItems', 'get').mockReturnValue({ allRows } as never);
  order.isInternal = true;
  temporary(() => void (order.isInternal = false));
  const tab = mount(NavContainer);
  setPages({ ...pages, showTab: async () => tab, addItemToTab: async (page) => tab.addItem((await page)!) });
  await beginCheckout({ isQuote: false, asGuest: false });
  expect([notices.shown, tab.activeItem instanceof OrderEntryWizard]).toEqual([said, !said.length]);
});

test('while the code of an order still comes, staff see so, and nothing opens for whoever goes back', async () => {
  fakeSession();
  const notices = recordedNotices();
  let arrive = () => {};
  // The code arrives when the test says so. Until the loader has been called, arrive is still the
  // empty function.
  register('om_wizard_int_order', () => new Promise((come) => (arrive = () => come(OrderEntryWizard))));
  order.isInternal = true;
  temporary(() => void (order.isInternal = false));
  const tab = mount(NavContainer);
  const opened: unknown[] = [];
  setPages({ ...pages, showTab: async () => tab, addItemToTab: async (page) => opened.push(page) });
  const begun = beginCheckout({ isQuote: false, asGuest: false });
  // Waiting for the mask makes sure that the load is under way; without it, the calls below could
  // come too early and have no effect.
  await expect.poll(() => notices.isMasked).toBe(true);
  giveUpWaiting();
  arrive();
  await begun;
  // The mask is gone and nothing was opened, although the code did arrive in the end.
  expect([notices.isMasked, opened]).toEqual([false, []]);
});
