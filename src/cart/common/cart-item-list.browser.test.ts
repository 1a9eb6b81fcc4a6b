/*
 * Mounts CartItemList in a real browser, over the order that the whole program shares, and checks
 * where focus, typed text and messages end up when lines change. Since that order outlives a test,
 * some tests empty the cart first, and what they store or switch is undone through temporary.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { showNoticesWith } from '../../data/request/notice';
import { screenNotice } from '../../data/request/screen-notice';
import { fakeSession, recordedNotices } from '../../data/request/testing';
import { temporary } from '../../device/temporary';
import { mount } from '../../foundation/testing/mount';
import { Product } from '../../products/records/product';
import { order } from '../current';
import { OrderLine } from '../staff/order/order-line';
import { CartItemList } from './cart-item-list';

/**
 * Dialogs open a little after the tap, so it waits for a button with exactly this text. The button
 * is looked up again for the click.
 */
async function answer(text: string) {
  const button = () =>
    [...document.querySelectorAll<HTMLElement>('dialog[open] .button')].find(
      (each) => each.innerText === text,
    );
  await expect.poll(button).toBeTruthy();
  button()!.click();
}

test('whoever removes a line goes on at the one that takes its place, also far down in the cart', async () => {
  temporary(() => localStorage.clear());
  showNoticesWith(screenNotice);
  fakeSession();
  // The numbers run from 100 to 123, so that itemOf can find one in the text of a row by its
  // pattern of a 1 and two digits.
  const items = Array.from({ length: 24 }, (_, at) => `${100 + at}`);
  const products = items.map((itemNo) => Product.read({ itemNo, tqno: '7A1', unitPrice: 1 }));
  await order.addToCart(products, { silent: true });
  const list = mount(CartItemList, { height: 500 });
  const itemOf = (el: Element | null) => el?.closest('.row')?.textContent?.match(/1\d\d/)?.[0];
  await expect.poll(() => itemOf(list.el.querySelector('.remove'))).toBe('100');
  // The last value lies far beyond the end; the browser stops at the bottom, which tests the last
  // lines.
  for (const scrollTop of [400, 700, 1000, 1300, 1600, 99_999]) {
    list.inner.scrollTop = scrollTop;
    // Gives the list time to put its rows in place for the new position.
    await new Promise((later) => setTimeout(later, 100));
    const { top } = list.inner.getBoundingClientRect();
    // The list may hold rows that are hidden or above the visible part, so the button has to be
    // shown and start at or below the upper edge.
    const isInView = (each: HTMLElement) => each.checkVisibility() && each.getBoundingClientRect().top >= top;
    const button = [...list.el.querySelectorAll<HTMLElement>('.remove')].find(isInView)!;
    const at = items.indexOf(itemOf(button)!);
    // With the line gone from the array, the same index names its successor: after removing 105 at
    // index 5, items[5] is 106.
    items.splice(at, 1);
    button.focus();
    button.click();
    await answer('Yes');
    // The message after the removal has the keyboard; focus moves to the next line when it closes.
    await answer('OK');
    await expect.poll(() => itemOf(document.activeElement), { timeout: 3000 }).toBe(items[at]);
  }
});

test('whoever can’t see the cart hears of which product a quantity is', async () => {
  temporary(() => localStorage.clear());
  fakeSession();
  // Lines left by an earlier test would add to the quantities compared below.
  order.forCustomers.cartItems.removeAll();
  const makers = ['Halvorn', 'Nydrel'];
  const items = makers.map(
    (manufacturerName) => new Product({ manufacturerName, manufacturerPartNo: '6204' }),
  );
  await order.addToCart(items, { silent: true });
  mount(CartItemList, { height: 900 });
  // Both products have the part number 6204, so the maker in the name of the group is what tells
  // the fields apart.
  await page.getByRole('group', { name: 'Nydrel 6204' }).getByRole('textbox', { name: 'Qty' }).fill('7');
  await expect.poll(() => order.cartItems.allRows.map((line) => line.qty)).toEqual([1, 7]);
});

test('whoever empties a quantity and goes on to the order at once hears that it is what it was', async () => {
  temporary(() => localStorage.clear());
  const notices = recordedNotices();
  fakeSession();
  const product = new Product({ itemNo: '7', manufacturerName: 'Halvorn', manufacturerPartNo: '6205' });
  order.cartItems.removeAll();
  await order.addToCart([product], { silent: true });
  const list = mount(CartItemList, { height: 500 });
  const quantity = () => list.el.querySelector<HTMLInputElement>('.qty input');
  await expect.poll(quantity).toBeTruthy();
  quantity()!.focus();
  quantity()!.value = '';
  // A value set by script raises no event, so the field would not hear of it without this one.
  quantity()!.dispatchEvent(new InputEvent('input', { bubbles: true }));
  quantity()!.blur();
  await new Promise((later) => setTimeout(later, 100));
  // While the list is in sight the note in the line is enough. Once the list is hidden, the same
  // message has to come as a notice.
  expect(notices.shown).toEqual([]);
  list.setHidden(true);
  await expect
    .poll(() => notices.shown)
    .toEqual(['Error: Halvorn 6205: A quantity is 0 or more. It is 1 again.']);
  // Where they read once more what they order, it leaves the quantity in sight.
  const { el } = mount(CartItemList, { readOnly: true, height: 500 });
  const placeOf = (part: string) => el.querySelector(part)!.getBoundingClientRect();
  await expect.poll(() => el.querySelector('.in-place .error')).toBeTruthy();
  // The note starts at or below the lower edge of the quantity, so it does not cover it.
  expect(placeOf('.in-place .error').top).toBeGreaterThanOrEqual(placeOf('.qty').bottom);
});

test('whoever types a quantity goes on in its line while another tab changes the cart', async () => {
  temporary(() => localStorage.clear());
  fakeSession();
  order.forCustomers.cartItems.removeAll();
  const words = ['Red belt', 'Blue belt', 'Green belt'];
  // All three have the same item number, so a line can't be recognised by that alone.
  const items = words.map((manufacturerPartNo) => new Product({ itemNo: '99999999', manufacturerPartNo }));
  await order.addToCart(items, { silent: true });
  const list = mount(CartItemList, { height: 900 });
  const quantities = () => list.el.querySelectorAll<HTMLInputElement>('.qty input');
  await expect.poll(() => quantities().length).toBe(3);
  await userEvent.clear(quantities()[1]!);
  // Drops "Red belt" from what is stored, which moves "Blue belt" from the second place to the
  // first.
  const [, ...others] = JSON.parse(localStorage.getItem('cartItems')!);
  localStorage.setItem('cartItems', JSON.stringify(others));
  // A browser sends this event to other tabs but not to the one that wrote. The two lines that
  // follow come from the storage, as the event itself speaks of an empty list.
  window.dispatchEvent(new StorageEvent('storage', { key: 'cartItems', newValue: '[]' }));
  await expect.poll(() => order.itemCount).toBe(2);
  // Goes to whatever has the focus: there is no click before it, so the field must have kept it.
  await userEvent.keyboard('7');
  const lines = order.cartItems.allRows.map((line) => [line.manufacturerPartNo, line.qty]);
  expect(lines).toEqual([
    ['Blue belt', 7],
    ['Green belt', 1],
  ]);
});

test('staff go on in their line of a product when a colleague removes another one of it', async () => {
  fakeSession();
  order.isInternal = true;
  temporary(() => (order.isInternal = false));
  const { cartItems } = order.forStaff;
  // The lines differ in nothing but orderLineNo.
  const lineOf = (orderLineNo: string) => OrderLine.read({ itemNo: '7', orderLineNo, opQtyOrdered: 1 });
  cartItems.loadRawData(['001', '002', '003'].map(lineOf));
  const list = mount(CartItemList, { height: 900 });
  const quantities = () => list.el.querySelectorAll<HTMLInputElement>('.qty input');
  await expect.poll(() => quantities().length).toBe(3);
  await userEvent.clear(quantities()[1]!);
  cartItems.remove(cartItems.allRows[0]!);
  await userEvent.keyboard('7');
  // Were the field tied to its place, the 7 would land in 003, which is second after the removal.
  expect(cartItems.allRows.map((line) => [line.orderLineNo, line.qty])).toEqual([
    ['002', 7],
    ['003', 1],
  ]);
});
