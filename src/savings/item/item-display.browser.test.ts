/*
 * Mounts the display with a record made from plain data, and reads the labels and values back from
 * the page.
 */
import { expect, test } from 'vitest';
import { fakeSession } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { Item } from '../records/item';
import { ItemDisplay } from './item-display';

test('people approve and sign the numbers that were typed', () => {
  fakeSession();
  const numbers = { HOURS_SAVED: '7.50', BOXES: '1200', PER_WEEK: '2.3333333333' };
  const TEMPLATE = Object.keys(numbers).map((name) => ({
    COLUMN_NAME: name,
    DISPLAY_NAME: name,
    DATA_TYPE: 'DECIMAL',
  }));
  // The only code given is the one for abroad, so it has to be the one that the address shows.
  const BRANCH = { SHIP_TO_CITY: 'TORONTO', SHIP_TO_STATE: 'ON', SHIP_TO_ZIP_NONUSA: 'M5V 2T6' };
  const { el } = mount(ItemDisplay, { item: Item.read({ TEMPLATE, BRANCH, ...numbers }) });
  const shown = [...el.querySelectorAll('dt')].map((term) => [
    term.textContent,
    term.nextElementSibling?.textContent,
  ]);
  // 7.50 loses its last zero, 1200 gets a separator, and the long fraction keeps four decimals.
  expect(Object.fromEntries(shown)).toMatchObject({
    HOURS_SAVED: '7.5',
    BOXES: '1,200',
    PER_WEEK: '2.3333',
    'Branch Information': expect.stringContaining('Toronto, ON M5V 2T6') as string,
  });
});
