/*
 * Checks in a real browser which quantity reaches the order from the form for uncatalogued items
 * and from the parts beside a price. The order is replaced by a stub that records quantities, so
 * each test types or pastes, presses the button and compares the record.
 */
import { afterAll, beforeEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { bringOrderBy, type OrderFacade } from '../../components/order';
import { recordedNotices } from '../../data/request/testing';
import { user } from '../../data/session/current';
import { recordOf } from '../../data/session/user-records';
import { element } from '../../foundation/component';
import { mount } from '../../foundation/testing/mount';
import { paste } from '../../foundation/testing/paste';
import { catalogue } from '../../products/contributions';
import { Price } from '../../products/detail/price';
import { Product } from '../../products/records/product';
import { OwnWords } from './own-words';
import { ProductQuantity, ProductToCart } from './price-parts';

/**
 * The catalogue's contributions are shared, so these two are switched off through their condition
 * when the tests here are done.
 */
let isHere = true;
afterAll(() => void (isHere = false));
catalogue.besidePrice.add({ element: element(ProductQuantity), when: () => isHere });
catalogue.belowPrice.add({ element: element(ProductToCart), when: () => isHere });

let added: (number | null)[];

beforeEach(() => {
  added = [];
  const addToCart: OrderFacade['addToCart'] = async (product) => {
    added.push((product as Product).qty);
    // Reporting failure makes the form stop after the order's answer, so it neither empties its
    // fields nor goes to the cart.
    return { success: false };
  };
  bringOrderBy(async () => ({ addToCart }) as OrderFacade);
});

test('half a yard of what nobody finds is no five yards', async () => {
  mount(OwnWords, { searchTerm: 'Red felt' });
  await userEvent.type(page.getByPlaceholder('QTY'), '0.5');
  await page.getByRole('button', { name: 'Add to Cart' }).click();
  await expect.poll(() => added).toEqual([0.5]);
});

test('a thousand that were pasted with a unit aren’t one piece', async () => {
  const notices = recordedNotices();
  // Adding from a price asks whether the user has access to place orders; the form in the test
  // above doesn't ask.
  user.setUserData(recordOf({ type: 'GUEST' }));
  mount(Price, { product: new Product({ qty: 1 }) });
  const add = page.getByRole('button', { name: 'Add to Cart' });
  const quantity = page.getByPlaceholder('Qty.');
  await userEvent.click(quantity);
  await paste('1,000 EA');
  await add.click();
  await expect.poll(() => notices.shown).toEqual([expect.stringContaining('pasted')]);
  await userEvent.click(quantity);
  await paste('1,000');
  await add.click();
  // A single entry also proves that the first click, after the paste with a unit, added nothing.
  await expect.poll(() => added).toEqual([1000]);
});

test('whoever reads that “5k” wasn’t taken types the whole number again', async () => {
  recordedNotices();
  user.setUserData(recordOf({ type: 'GUEST' }));
  mount(Price, { product: new Product({ qty: 1 }) });
  await userEvent.click(page.getByPlaceholder('Qty.'));
  // Tab leaves the field for the button and Enter presses it. The refusal has to bring the focus
  // back, or the digits typed next would miss the field.
  await userEvent.keyboard('5k{Tab}{Enter}');
  await expect.element(page.getByPlaceholder('Qty.')).toHaveFocus();
  await userEvent.keyboard('5000{Tab}{Enter}');
  await expect.poll(() => added).toEqual([5000]);
});
