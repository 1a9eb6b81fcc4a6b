/*
 * Drives the express order screens in a browser against a fake server and session, mostly by real
 * typing, tabbing and clicking. Most tests mount a screen, enter numbers and quantities, then read
 * either what the screen still wants or what reached the replaced addToCart. Several hold an
 * answer back through a promise whose resolver the test calls later, so that the order of typing
 * and answering is fixed rather than left to chance. Since lookups and adding are asynchronous,
 * results are mostly polled for, and a check made without polling relies on the wait before it.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { addDays } from '../../components/dates/calendar';
import { today } from '../../components/dates/today';
import { isChanged } from '../../components/navigation/unsaved';
import { bringOrderBy, type OrderFacade } from '../../components/order';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { recordOf } from '../../data/session/user-records';
import { user } from '../../data/session/current';
import { temporary } from '../../device/temporary';
import { mount } from '../../foundation/testing/mount';
import { paste } from '../../foundation/testing/paste';
import type { Product } from '../../products/records/product';
import { ExpressOrderPhone, ExpressOrderTablet } from './express-order';

/**
 * Takes one product or a list alike, since wrapping and flattening gives a flat array either way:
 * 33333 with a quantity of 12 becomes "33333: 12".
 */
const asText = (products: Product | readonly Product[]) =>
  [products].flat().map(({ itemNo, qty }) => `${itemNo}: ${qty}`);

/** What goes into the cart from now on, each time. */
function noteAdded(): readonly string[][] {
  // The array is handed out while still empty and grows with each call, one inner list per call.
  // Tests can thus tell one call with three products from three calls with one.
  const added: string[][] = [];
  const addToCart: OrderFacade['addToCart'] = async (products) => {
    added.push(asText(products));
    return { success: true };
  };
  bringOrderBy(async () => ({ addToCart }) as OrderFacade);
  return added;
}

test('a number counts once it names one product, and an answer only for the number that stands there', async () => {
  const added = noteAdded();
  fakeSession();
  // Does nothing until the request for 11111 arrives and puts its own resolver here. Calling it
  // earlier would release nothing.
  let answerFirst = () => {};
  const server = fakeServer(async ({ fields: { searchTerm } }) => {
    if (searchTerm === '11111') await new Promise<void>((resolve) => (answerFirst = resolve));
    // 22222 names two products. namedBy accepts a list only if it holds exactly one, so this
    // number ends as not found.
    const found = searchTerm === '22222' ? ['A', 'B'] : [searchTerm];
    const rows = found.map((itemNo) => ({ itemNo }));
    // Two of the numbers are the customer's own; others in the catalogue have one of them, too.
    if (searchTerm === '44444') return { itemList: [], csnList: rows };
    // Neither list has a single row here, so the first attempt of namedBy fails. Its second keeps
    // the rows whose customerStockNo equals the typed text in lower case: 5555a matches 5555A and
    // leaves OWN alone.
    const csnList = searchTerm === '5555A' && [{ itemNo: 'OWN', customerStockNo: '5555a' }, { itemNo: 'C' }];
    const itemList = csnList ? [{ itemNo: 'A' }, { itemNo: 'B' }] : rows;
    return { itemCount: itemList.length, itemList, csnList };
  });
  const express = mount(ExpressOrderPhone, { height: 600 });
  const last = () => page.getByPlaceholder('Item#, MFP#, TQNO or SKU').last();
  const button = (name: string) => page.getByRole('button', { name, exact: true });

  // Four characters are below the five that a lookup needs, so the only request counted below is
  // the one for 11111.
  await userEvent.fill(last(), '1111');
  await userEvent.fill(last(), '11111');
  await expect.poll(() => server.sent.length).toBe(1);
  await userEvent.fill(last(), '22222');
  await expect.element(page.getByText('Item Not Found')).toBeVisible();
  // The answer for 11111 comes when another number stands in the field. #ask compares the text
  // before it sets anything, so this product must not turn up among those added.
  answerFirst();
  await userEvent.fill(last(), '33333');
  // Its second half would remove what the first has added.
  recordedNotices({ confirm: true });
  await button('Add').dblClick();
  // Products on the list that haven't gone into the cart count as unsaved work.
  expect(isChanged(express)).toBe(true);
  await userEvent.fill(last(), '44444');
  // Sold by length: without its point the number would be ten times as much.
  await userEvent.clear(page.getByPlaceholder('Qty').nth(1));
  await userEvent.type(page.getByPlaceholder('Qty').nth(1), '0.5');
  await button('Add').click();
  // Typed at whatever has the focus, so this works only if adding has moved it to the number field
  // of the next entry.
  await userEvent.keyboard('5555A');
  // The third quantity appears once 5555A is found. Add isn't pressed for it: a product that is
  // found goes into the cart with the others, at the quantity of 1 that the field starts with.
  await expect.element(page.getByPlaceholder('Qty').nth(2)).toBeVisible();
  await button('Add to Cart').click();
  await expect.poll(() => added).toEqual([['33333: 1', '44444: 0.5', 'OWN: 1']]);
  // All of it is in the cart: the next order begins.
  await expect.element(page.getByPlaceholder('Item#, MFP#, TQNO or SKU')).toHaveValue('');
  expect(isChanged(express)).toBe(false);
});

test('a number that was copied from a mail is found', async () => {
  fakeSession();
  const { sent } = fakeServer(() => ({ itemCount: 1, itemList: [{ itemNo: 'A' }] }));
  mount(ExpressOrderPhone, { height: 600 });
  // A zero-width space leads the text and a non-breaking hyphen stands in it. Neither would match
  // a number in the catalogue, so the request must carry a plain hyphen and no invisible
  // character.
  await userEvent.fill(page.getByPlaceholder('Item#, MFP#, TQNO or SKU'), '\u200B74\u20114222');
  await expect.poll(() => sent.map(({ fields }) => fields.searchTerm)).toEqual(['74-4222']);
});

// Tab sets isAwaited, which shows the quantity before the server has answered. Without that the
// digits would have no field of their own to go to.
test('what is typed behind a number that is still looked up is its quantity', async () => {
  const added = noteAdded();
  fakeSession();
  fakeServer(({ fields: { searchTerm } }) => ({ itemCount: 1, itemList: [{ itemNo: searchTerm }] }));
  mount(ExpressOrderPhone, { height: 600 });
  await userEvent.type(page.getByPlaceholder('Item#, MFP#, TQNO or SKU'), '33333');
  // The first one leads to the help.
  await userEvent.keyboard('{Tab}{Tab}12');
  page.getByPlaceholder('Qty').element().dispatchEvent(new Event('scanned'));
  await expect.element(page.getByText('Scan not taken')).toBeVisible();
  await page.getByRole('button', { name: 'Add', exact: true }).click();
  // The message about the scan doesn't keep the product from being added, and #add clears it with
  // showErrors([]).
  expect(page.getByText('Scan not taken').elements()).toHaveLength(0);
  await page.getByRole('button', { name: 'Add to Cart' }).click();
  await expect.poll(() => added).toEqual([['33333: 12']]);
});

test.each([ExpressOrderTablet, ExpressOrderPhone])(
  'a quantity stays while its number is corrected, and isn’t that of the next one',
  async (screen) => {
    fakeSession();
    fakeServer(({ fields: { searchTerm } }) => ({ itemCount: 1, itemList: [{ itemNo: searchTerm }] }));
    // The cast only settles the type for mount, as screen may be either class; the screen that
    // runs is still the one from the table.
    const express = mount(screen as typeof ExpressOrderTablet, { width: 900, height: 600 });
    // A locator is resolved anew at each use, so last() follows the newest entry where a screen
    // keeps one for each number.
    const [number, quantity] = ['Item#, MFP#, TQNO or SKU', 'Qty'].map((each) =>
      page.getByPlaceholder(each).last(),
    );
    await userEvent.fill(number!, '33333');
    await expect.element(quantity!).toBeVisible();
    await userEvent.fill(quantity!, '12');
    quantity!.element().dispatchEvent(new Event('scanned'));
    // In the first round 44444 replaces 33333 in the same field and keeps its 12. Then Add begins
    // a new entry, so 55555 starts again from 1.
    for (const next of ['44444', '55555']) {
      await userEvent.fill(number!, next);
      await expect.element(quantity!).toBeVisible();
      // #typed clears the messages of the quantity together with the product found, but leaves the
      // value alone.
      expect(page.getByText('Scan not taken').elements()).toHaveLength(0);
      await page.getByRole('button', { name: 'Add', exact: true }).click();
    }
    await expect.poll(() => asText(express['wanted'])).toEqual(['44444: 12', '55555: 1']);
  },
);

test.each([
  ['Add', ExpressOrderTablet],
  ['Add', ExpressOrderPhone],
  ['Add to Cart', ExpressOrderPhone],
] as const)('whoever taps “%s” after a quantity that wasn’t taken hears of it', async (name, screen) => {
  const added = noteAdded();
  const notices = recordedNotices();
  fakeSession();
  fakeServer(({ fields: { searchTerm } }) => ({ itemCount: 1, itemList: [{ itemNo: searchTerm }] }));
  const express = mount(screen as typeof ExpressOrderTablet, { width: 900, height: 600 });
  // Without exact, "Add" would match "Add to Cart" as well.
  const press = (button: string) => page.getByRole('button', { name: button, exact: true }).last().click();
  const fillIn = async (number: string) => {
    await userEvent.fill(page.getByPlaceholder('Item#').last(), number);
    await expect.element(page.getByPlaceholder('Qty').last()).toBeVisible();
  };
  await fillIn('33333');
  await press('Add');
  await fillIn('44444');
  // Read before the paste, as the screens may differ in whether they count 44444 while it is found
  // but not added. The comparison at the end then holds for either.
  const before = asText(express['wanted']);
  await userEvent.click(page.getByPlaceholder('Qty').last());
  await paste('1,000 EA');
  await press(name);
  // Exactly one notice, and nothing else has moved: #add asks areQuantitiesTaken before it changes
  // the entry or fires an event.
  expect(notices.shown).toEqual([expect.stringContaining('pasted')]);
  expect([asText(express['wanted']), added]).toEqual([before, []]);
});

test.each([
  { screen: ExpressOrderTablet, missing: 'Not added' },
  // Also in a browser's window that isn't high, with its keyboard.
  { screen: ExpressOrderPhone, missing: 'Item Not Found' },
])('whoever types a list without a look reads afterwards: $missing', async ({ screen, missing }) => {
  fakeSession();
  let answerFirst = () => {};
  fakeServer(async ({ fields: { searchTerm } }) => {
    // 33333 stays open until the test releases it, and the others take 300 ms, so the keys of the
    // next number come before the answer to the last.
    await new Promise<void>((resolve) => {
      if (searchTerm === '33333') answerFirst = resolve;
      else setTimeout(resolve, 300);
    });
    return { itemCount: 1, itemList: searchTerm === '44444' ? [] : [{ itemNo: searchTerm }] };
  });
  const express = mount(screen as typeof ExpressOrderTablet, { width: 900, height: 600 });
  express.el.querySelector('input')!.focus();
  // The Tabs lead past the help to the quantity and then to the button, which Enter presses. 44444
  // gets an empty list from the server, while 6205 has only four characters and is never asked
  // for; #add treats both as not found.
  for (const number of ['33333', '44444', '6205', '55555'])
    await userEvent.keyboard(`${number}{Tab}{Tab}12{Tab}{Enter}`);
  // Here Enter is pressed in the quantity itself. The 7 has to begin the next number; if the focus
  // stayed, the quantity would become 137.
  await userEvent.keyboard('66666{Tab}{Tab}13{Enter}7');
  // Nothing waits for the first answer, and the list is in the order of what they type from all the same.
  await expect.poll(() => asText(express['wanted'])).toEqual(['55555: 12', '66666: 13']);
  // 33333 is found last and still has to come first.
  answerFirst();
  await expect.poll(() => asText(express['wanted'])).toEqual(['33333: 12', '55555: 12', '66666: 13']);
  await expect.element(page.getByText(missing)).toBeVisible();
  // Entries on the list have their number field disabled, so the enabled ones hold what was not
  // found or is still being typed.
  const fields = [...express.el.querySelectorAll<HTMLInputElement>('[name=item]:enabled')];
  // The text of an element doesn't include what stands in its inputs, so their values are
  // appended.
  const left = `${express.el.innerText} ${fields.map(({ value }) => value).join()}`;
  // Each number has to be left exactly once, be it in a message or in a field. Sorting makes the
  // check independent of where a screen shows it.
  expect(left.match(/\b(44444|6205|7)\b/g)?.toSorted()).toEqual(['44444', '6205', '7']);
});

test('a number that had no answer isn’t called missing any more once it is on the list', async () => {
  recordedNotices();
  fakeSession();
  // While this is set the requests fail. #ask then drops its kept answer and returns null, and
  // #add lists the number as missing although the server never denied it.
  let isLost = true;
  fakeServer(({ fields: { searchTerm } }) =>
    isLost ? new Error('lost') : { itemCount: 1, itemList: [{ itemNo: searchTerm }] },
  );
  const express = mount(ExpressOrderTablet, { width: 900, height: 600 });
  const number = page.getByPlaceholder('Item#');
  const add = async (typed: string) => {
    await userEvent.fill(number, typed);
    await userEvent.keyboard('{Tab}{Tab}12{Enter}');
  };
  for (const typed of ['33333', '44444']) await add(typed);
  await expect.element(page.getByText('33333, 44444')).toBeVisible();
  isLost = false;
  await add('33333');
  await expect.poll(() => asText(express['wanted'])).toEqual(['33333: 12']);
  // Adding 33333 takes just that number out of the missing ones; 44444 hasn't been tried again.
  await expect.element(page.getByText('Not added: 44444')).toBeVisible();
});

test('a number that is still looked up stays when the others go into the cart', async () => {
  const added = noteAdded();
  fakeSession();
  let answer = () => {};
  const server = fakeServer(async ({ fields: { searchTerm } }) => {
    if (searchTerm === '44444') await new Promise<void>((resolve) => (answer = resolve));
    return { itemCount: 1, itemList: [{ itemNo: searchTerm }] };
  });
  mount(ExpressOrderPhone, { height: 600 });
  const number = page.getByPlaceholder('Item#, MFP#, TQNO or SKU');
  const addAll = page.getByRole('button', { name: 'Add to Cart' });
  await userEvent.fill(number, '33333');
  await page.getByRole('button', { name: 'Add', exact: true }).click();
  await userEvent.fill(number.last(), '44444');
  // The second request has to be under way before the cart is filled, or 44444 would merely be
  // typed and not yet looked up.
  await expect.poll(() => server.sent.length).toBe(2);
  await addAll.click();
  // Used without last(), the locator must match a single field: the entry of 33333 has gone and
  // the one of 44444 is left.
  await expect.element(number).toHaveValue('44444');
  answer();
  await page.getByRole('button', { name: 'Add', exact: true }).click();
  await addAll.click();
  await expect.poll(() => added).toEqual([['33333: 1'], ['44444: 1']]);
});

test('of several numbers only those stay that have not come into the cart', async () => {
  fakeSession();
  fakeServer(({ fields: { searchTerm } }) => ({ itemCount: 1, itemList: [{ itemNo: searchTerm }] }));
  // Reports failure but names all products except the first as added: of 33333 and 44444 only the
  // second has come into the cart.
  const addToCart: OrderFacade['addToCart'] = async (products) => ({
    success: false,
    added: [products].flat().slice(1) as Product[],
  });
  bringOrderBy(async () => ({ addToCart }) as OrderFacade);
  const express = mount(ExpressOrderPhone, { height: 600 });
  const number = page.getByPlaceholder('Item#, MFP#, TQNO or SKU').last();
  const add = page.getByRole('button', { name: 'Add', exact: true });
  await userEvent.fill(number, '33333');
  await add.click();
  await userEvent.fill(number, '44444');
  // The button shows once 44444 is found. From then on it is part of what goes into the cart,
  // though it was not added to the list.
  await expect.element(add).toBeVisible();
  await page.getByRole('button', { name: 'Add to Cart' }).click();
  await expect.poll(() => asText(express['wanted'])).toEqual(['33333: 1']);
  // There is room for the next one.
  await expect.element(number).toHaveValue('');
});

test.each([ExpressOrderTablet, ExpressOrderPhone])(
  'whoever has put a list into the cart goes on with the next number: %o',
  async (screen) => {
    const added = noteAdded();
    fakeSession();
    fakeServer(({ fields: { searchTerm } }) => ({ itemCount: 1, itemList: [{ itemNo: searchTerm }] }));
    const express = mount(screen as typeof ExpressOrderTablet, { width: 900, height: 600 });
    express.el.querySelector('input')!.focus();
    await userEvent.keyboard('33333{Tab}{Tab}12{Enter}');
    await page.getByRole('button', { name: 'Add to Cart' }).click();
    // Nothing is clicked before typing, so the digits arrive only if the screen has put the focus
    // back into the number field.
    await userEvent.keyboard('44444');
    await expect.element(page.getByPlaceholder('Item#, MFP#, TQNO or SKU').last()).toHaveValue('44444');
    expect(added).toEqual([['33333: 12']]);
  },
);

test('a double tap on "Add" adds one product and opens nothing', async () => {
  fakeSession();
  fakeServer(({ fields: { searchTerm } }) => ({ itemCount: 1, itemList: [{ itemNo: searchTerm }] }));
  mount(ExpressOrderTablet, { width: 900, height: 600 });
  const number = page.getByPlaceholder('Item#, MFP#, TQNO or SKU');
  await userEvent.fill(number, '33333');
  await page.getByRole('button', { name: 'Add', exact: true }).dblClick();
  await expect.element(page.getByText('33333')).toBeVisible();
  await expect.element(number).toHaveValue('');
  // The first click resets the field and so takes the button away, and the second falls on
  // whatever is there by then. "Explanation" is the title of the panel that the field's help
  // opens.
  expect(page.getByText('Explanation').elements()).toHaveLength(0);
});

test('a number that has been found is read as a whole on a tablet that is held upright', async () => {
  fakeSession();
  fakeServer(({ fields: { searchTerm } }) => ({ itemCount: 1, itemList: [{ itemNo: searchTerm }] }));
  mount(ExpressOrderTablet, { width: 680, height: 900 });
  const number = page.getByPlaceholder('Item#, MFP#, TQNO or SKU');
  await userEvent.fill(number, '10013A01093');
  await expect.element(page.getByPlaceholder('Qty')).toBeVisible();
  // The quantity and the button share the row with the number once it is found, and so leave it
  // less room. Text that is cut off makes scrollWidth larger than clientWidth.
  const { scrollWidth, clientWidth } = number.element();
  expect(scrollWidth).toBe(clientWidth);
});

test('what is on the list costs what the account pays for which somebody acts by now, also the next morning', async () => {
  const account = { type: 'TQCOM', userID: 'ANN', branchNum: 'TX13', allowOrder: 'Y' };
  user.setUserData(recordOf({ ...account, customerNum: '100' }));
  temporary(() => user.setUserData(recordOf({ type: 'GUEST' })));
  fakeSession();
  // Added to each price: customer 100 pays 2 and others 3, so the later rise of 1 makes it 4 for
  // customer 200.
  let rise = 0;
  // A request may name the product by itemNo or by searchTerm; the default lets one answer serve
  // both.
  fakeServer(({ fields: { searchTerm, itemNo = searchTerm } }) => ({
    itemCount: 1,
    itemList: [
      {
        itemNo,
        unitPrice: rise + (user.customerNo === '100' ? 2 : 3),
        uomDescription: itemNo === '44444' ? 'BOX' : 'EACH',
      },
    ],
  }));
  mount(ExpressOrderTablet, { width: 900, height: 600 });
  const number = page.getByPlaceholder('Item#, MFP#, TQNO or SKU');
  await userEvent.fill(number, '33333');
  await expect.element(page.getByText('$2.00 ea')).toBeVisible();
  await page.getByRole('button', { name: 'Add', exact: true }).click();
  await userEvent.fill(number, '44444');
  await expect.element(page.getByText('$2.00 box')).toBeVisible();
  // At this point 33333 is on the list and 44444 is only found. Both prices have to follow the new
  // account, the one in the entry by a fresh lookup.
  user.renewUserData(recordOf({ ...account, customerNum: '200' })!);
  await expect.element(page.getByText('$3.00 box')).toBeVisible();
  await expect.element(page.getByText('Unit Price$3.00')).toBeVisible();

  // Only the date is faked. Timers stay real, so the delay before a lookup and the polling of the
  // test still run.
  vi.useFakeTimers({ toFake: ['Date'] });
  temporary(() => vi.useRealTimers());
  vi.setSystemTime(addDays(today(), 1));
  rise = 1;
  // Moving the clock sets off nothing by itself; this event is what a browser sends when somebody
  // comes back to the page.
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.element(page.getByText('Unit Price$4.00')).toBeVisible();
});
