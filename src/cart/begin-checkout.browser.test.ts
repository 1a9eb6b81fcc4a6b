import { expect, test, vi } from 'vitest';
import { NavContainer } from '../components/navigation';
import { pages, setPages } from '../components/pages';
import { fakeServer, fakeSession, recordedNotices } from '../data/request/testing';
import { temporary } from '../device/temporary';
import { mount } from '../foundation/testing/mount';
import { beginCheckout } from './begin-checkout';
import { order } from './current';
import './staff/entry';
import { OrderEntryWizard } from './staff/entry/steps/wizards';

test.each<[quantities: number[], said: string[]]>([
  [[1, -3], []],
  [[1, 0], ['Required Fields: Quantity']],
])('staff go on with lines of %j: what comes back has a quantity, too', async (quantities, said) => {
  fakeSession();
  fakeServer(() => ({ rows: [] }));
  const notices = recordedNotices();
  const allRows = quantities.map((qty) => ({ qty }));
  const lines = vi.spyOn(order, 'cartItems', 'get').mockReturnValue({ allRows } as never);
  order.isInternal = true;
  temporary(() => {
    lines.mockRestore();
    order.isInternal = false;
  });
  const tab = mount(NavContainer);
  setPages({ ...pages, showTab: async () => tab, addItemToTab: async (page) => tab.addItem((await page)!) });
  await beginCheckout({ isQuote: false, asGuest: false });
  expect([notices.shown, tab.activeItem instanceof OrderEntryWizard]).toEqual([said, !said.length]);
});
