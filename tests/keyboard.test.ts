/*
 * Walks through whole orders with key presses alone, then acts out held keys, barcode scanners and
 * the on-screen keyboard of a phone. The helpers from `keys` rest on one loop that presses a key
 * until the wanted element has the focus, so the steps of a test depend on where the step before
 * left the focus. Scans go through a devtools session instead, because the timing of their events
 * matters. The tests about room change the size of the viewport and then ask the page what lies at
 * the edges of a field.
 */
import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { continueAs, fillSignIn, open, place } from './application';

/**
 * The role names are read from the signature of `getByRole`, so they follow the installed
 * playwright-core and need no list here.
 */
type Role = Parameters<Page['getByRole']>[0];

/** Somebody who has nothing but the keyboard, and won't press a key more than some ten times to get somewhere. */
function keys(page: Page) {
  // Waits for each key before the next, as the page may move the focus in between. Combinations
  // such as `Shift+Tab` count as one name.
  const press = async (...names: readonly string[]) => {
    for (const each of names) await page.keyboard.press(each);
  };
  // Gives the number of wanted elements that have the focus. With none it is 0, which keeps the
  // loop in `reach` going; of several that match, the focused one alone counts, so `at` can ask
  // for exactly 1.
  const hasKeyboard = (wanted: Locator) => wanted.and(page.locator(':focus')).count();
  // Presses nothing if a wanted element already has the focus. With a locator that matches many,
  // such as all rows, it stops at whichever comes first on the way.
  const reach = async (wanted: Locator, key = 'Tab') => {
    const passed: string[] = [];
    await wanted.first().waitFor();
    while (!(await hasKeyboard(wanted))) {
      // The check comes before the press: with 13 elements passed a fourteenth press is still
      // made, and with 14 passed the test fails. The message lists what had the focus on the way,
      // which shows where the keyboard went astray.
      expect(passed.length, `${String(wanted)} after ${passed.join(', ')}`).toBeLessThan(14);
      await press(key);
      passed.push(await page.evaluate(() => document.activeElement!.outerHTML.slice(0, 99)));
    }
  };
  // The name has to match in full, so `Continue` doesn't stop at `Continue as Guest`, nor `Order`
  // at `Place Order`.
  const control = (role: Role, name: string) => page.getByRole(role, { name, exact: true });
  /** What comes has the keyboard by itself. */
  const at = (role: Role, name: string) => expect.poll(() => hasKeyboard(control(role, name))).toBe(1);
  // Enter suits buttons and closed lists. A checkbox needs `Space`, because browsers don't toggle
  // one by Enter.
  const use = async (role: Role, name: string, key = 'Enter') => {
    await reach(control(role, name));
    await press(key);
  };
  // Nothing is cleared first: text that is already in the field gives way only if it is selected
  // when the typing starts.
  const type = async (name: string, text: string) => {
    await reach(control('textbox', name));
    // As slowly as people: on a busy machine, the end of a card's number was taken for a scanned code.
    await page.keyboard.type(text, { delay: 60 });
  };
  /** Takes what the typed text finds first. */
  const choose = async (name: string, text: string, found: RegExp) => {
    const box = control('combobox', name);
    await reach(box);
    // What comes right behind a scanned code is the scanner's, too.
    await page.keyboard.type(text, { delay: 60 });
    // The focus stays in the box while the entry is taken, unlike in `pick`. Value and focus are
    // then both polled, so that the next step starts from this field and not from the top of the
    // page.
    await press('Enter');
    await expect.poll(() => box.inputValue()).toMatch(found);
    await at('combobox', name);
  };
  /** Opens a short list and goes down in it to an entry. */
  const pick = async (name: string, entry: string) => {
    // The focus itself has to move from the box to the options here, since `reach` looks at
    // `:focus`. An entry further down than the limit in `reach` can't be picked; `choose` narrows
    // the list by text instead.
    await use('combobox', name);
    await reach(control('option', entry), 'ArrowDown');
    await press('Enter');
    await at('combobox', name);
  };
  // Goes in two stages, as a list is one stop for Tab: Tab until some row has the focus, then
  // arrow down to the one with the text. Waiting for that text first keeps the keys from running
  // through a list that hasn't loaded it yet.
  const openRow = async (text: string) => {
    const rows = page.locator('.row').filter({ visible: true });
    await rows.filter({ hasText: text }).first().waitFor();
    await reach(rows);
    await reach(rows.filter({ hasText: text }), 'ArrowDown');
    await press('Enter');
  };
  /** Reads a message and closes it. */
  const told = async (text: string) => {
    // Waits until the message has left the document, or the next key could still go to its button.
    await page.getByRole('alertdialog').getByText(text).waitFor();
    await at('button', 'OK');
    await press('Enter');
    await page.getByRole('alertdialog').waitFor({ state: 'detached' });
  };
  // Like the rows of a list, the tabs are entered by Tab and then passed by an arrow key. The text
  // may be a part of the title, so a count beside it does no harm.
  const tab = async (name: string) => {
    const tabs = page.locator('.tabbar').getByRole('tab');
    await reach(tabs);
    await reach(tabs.filter({ hasText: name }), 'ArrowRight');
    await press('Enter');
  };
  return { press, at, use, type, choose, pick, openRow, told, tab };
}

test('a guest finds a bearing and orders it by keyboard', async () => {
  const page = await open('tablet');
  const { press, at, use, type, choose, pick, openRow, told, tab } = keys(page);
  await page.getByRole('button', { name: 'Bearings' }).waitFor();
  await tab('Search');
  await type('Keyword, MFG or Torvek Part #', 'halvorn 6205');
  await press('Enter');
  // `at` presses no key, so this passes only if the results took the focus by themselves.
  // `openRow` then starts from there and not from the search field.
  await at('group', 'Search Results');
  await openRow('Halvorn 6205');
  await at('group', 'Product Detail');
  await type('Qty.', '4');
  await use('button', 'Add to Cart');
  await told('Item added to the cart');
  // Once the message is closed, the focus has to be back on the button that brought it up.
  await at('button', 'Add to Cart');

  await tab('Cart');
  await use('button', 'Order');
  await at('group', 'Checkout Method');
  await use('button', 'Continue as Guest');
  await page.getByRole('textbox', { name: 'Contact Name' }).waitFor();
  await type('Contact Name', 'Ada Byron');
  await type('Company Name', 'The Mill');
  await type('Email Address', 'ada@mill.example');
  await type('Confirm Email Address', 'ada@mill.example');
  await type('Phone', '2145550199');
  await choose('Select Country', 'united states', /^United States$/);
  await type('Street Address', '1 Main Street');
  await type('City', 'Dallas');
  await choose('Select State', 'texas', /Texas/);
  await type('Zip', '75201');
  await choose('County', 'dal', /Dallas/);
  await use('button', 'Continue');
  await at('group', 'Shipping Options');
  // One Tab leads from the group to the first control in it, and Space chooses that one.
  await press('Tab', 'Space');
  await use('button', 'Continue');
  await at('group', 'Payment Info');
  await pick('Credit Card Type', 'Visa');
  await type('Card Number', '4111111111111111');
  await type('CVV', '123');
  // Stricter than `type` alone, which would put up with several stops in between: the name has to
  // be the very next one after the CVV.
  await press('Tab');
  await at('textbox', 'Name on Card');
  await type('Name on Card', 'Ada Byron');
  await pick('Month', '04 - April');
  // Two years ahead of today, so that the card is valid on whatever day the test runs.
  await pick('Year', String(new Date().getFullYear() + 2));
  await use('button', 'Continue');
  await at('group', 'Review');
  // Whoever looks at a part once more still has their card when they are back.
  await use('button', 'EDIT');
  const contact = page.getByRole('textbox', { name: 'Contact Name' });
  await contact.waitFor();
  await page.goBack();
  // It is saved first.
  await contact.waitFor({ state: 'hidden' });
  // Whoever comes back finds the focus on the button they left by, and can go on from there to the
  // order.
  await at('button', 'EDIT');
  await use('button', 'Place Order');
  await told('The order has been submitted');
  await page.getByRole('heading', { name: 'Cart (Empty)' }).waitFor();
});

test('a counter takes an order by keyboard', async () => {
  const page = await open('phone');
  await continueAs(page, 'COUNTER', 'products?searchTerm=6205');
  const { press, at, use, type, choose, openRow, told, tab } = keys(page);
  await at('group', 'Search Results');
  await openRow('Halvorn 6205');
  await at('group', 'Product Detail');
  await use('button', 'Add to Cart');
  await told('Item added to the cart');
  await tab('Order');
  await page.getByRole('textbox', { name: 'Qty' }).waitFor();
  // Goes one stop back from where opening the tab left the focus. If that is the quantity, `type`
  // presses no further Tab.
  await press('Shift+Tab');
  await type('Qty', '12');
  // No button is pressed for the new quantity: it is sent when the field is left, and the message
  // is awaited before the order goes on.
  await press('Tab');
  await page.getByText('successfully updated').waitFor();
  await use('button', 'Order');
  await page.getByRole('combobox', { name: 'Customer' }).waitFor();
  await choose('Customer', 'liberty', /^Liberty/);
  await page.getByRole('button', { name: 'Edit Contact' }).waitFor();
  await use('button', 'Continue');
  await at('group', 'OCN Info');
  await type('PO Number', 'P 4711');
  await use('button', 'Continue');
  await at('group', 'Options');
  await use('button', 'Continue');
  await at('group', 'Transmit Info');
  await use('checkbox', 'Send Email Confirmation', 'Space');
  await use('button', 'Continue');
  await at('group', 'Review');
  await use('button', 'Complete');
  await told('The order has been submitted.');
  await page.getByText('There are currently no items in your cart').waitFor();
});

test('whoever chooses what to do with an order goes on in the page for it', async () => {
  const page = await open('phone');
  await continueAs(page, 'COUNTER', 'cart');
  const { at, use } = keys(page);
  await use('button', 'Actions');
  await use('button', 'Set Customer');
  // The menu closes and the page changes at nearly the same time. The focus has to end up in the
  // new page, not on the button that opened the menu.
  await at('group', 'Select Customer');
});

test('whoever holds Enter down adds a product once, and answers no question by that', async () => {
  const page = await open('phone', 'products/detail?itemNo=00100020');
  // Playwright marks a `down` for a key that is already down as a repeat, as a real keyboard does.
  // The single `up` at the end lets go of it.
  const hold = async (times: number) => {
    for (let at = 0; at < times; at++) await page.keyboard.down('Enter');
    await page.keyboard.up('Enter');
  };
  const add = page.getByRole('button', { name: 'Add to Cart' });
  await add.focus();
  // Enter isn't released here, so all five presses of `hold` arrive as repeats while the message
  // is open. Had one of them answered it, there would be no OK left to click; had one added the
  // product again, the quantity would not be 1.
  await page.keyboard.down('Enter');
  await page.getByRole('alertdialog').getByText('Item added to the cart').waitFor();
  await hold(5);
  await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click();
  await page.getByRole('tab', { name: 'Cart' }).click();
  await expect.poll(() => page.getByRole('textbox', { name: 'Qty' }).inputValue()).toBe('1');
});

/** Presses keys at once, also as a busy machine sees it. */
async function pressQuickly(page: Page, keys: readonly string[], begun = Date.now()) {
  const devtools = await page.context().newCDPSession(page);
  const press = (key: string, at: number) => {
    const text = key === 'Enter' ? '\r' : key;
    // The protocol counts time in seconds, hence the division. Enter needs its key code and a
    // carriage return as text to act like the real key; for the others the text is enough.
    const each = { key, timestamp: (begun + at) / 1000, windowsVirtualKeyCode: key === 'Enter' ? 13 : 0 };
    return [{ ...each, type: 'keyDown', text } as const, { ...each, type: 'keyUp' } as const];
  };
  // All events are sent without waiting for an answer in between. They go through one session and
  // so keep their order: down and up of the first key, then of the second, and so on.
  await Promise.all(keys.flatMap(press).map((each) => devtools.send('Input.dispatchKeyEvent', each)));
  await devtools.detach();
}

/** A scanner that is a keyboard waits for nothing between its keys. */
const scanner = (page: Page) => (code: string) => pressQuickly(page, [...code.split(''), 'Enter']);

test('a counter with a scanner adds each product once, and types how many are wanted', async () => {
  const page = await open('tablet');
  await continueAs(page, 'COUNTER', 'products?searchTerm=00100020');
  const { press, at, use } = keys(page);
  const scan = scanner(page);
  const add = page.getByRole('button', { name: 'Add to Cart', exact: true });
  await add.focus();
  await press('Enter');
  await at('button', 'OK');
  await press('Enter');
  await at('button', 'Add to Cart');
  // The button has the focus during both scans, and each ends with Enter; the second code even
  // holds a space, which presses a button as well. None of that may add the product again, so no
  // message may be open afterwards.
  for (const code of ['00106735', 'SAFETY 280']) await scan(code);
  await at('button', 'Add to Cart');
  expect(await page.getByRole('alertdialog').count()).toBe(0);

  // Changing the hash changes the page without loading the application anew.
  await page.evaluate(() => (location.hash = 'expressorder'));
  await page.getByRole('textbox', { name: /^Item#/ }).click();
  await scan('00106735');
  const quantity = page.getByRole('textbox', { name: 'Qty', exact: true });
  await quantity.waitFor();
  await press('Tab');
  await page.keyboard.type('12');
  // The field starts with 1, so this also shows that Tab selects its content: otherwise the typed
  // digits would make 112.
  expect(await quantity.inputValue()).toBe('12');
  await use('button', 'Add');
  await use('button', 'Add to Cart');
  await page.getByRole('alertdialog').getByText('added to the cart').waitFor();
  await at('button', 'OK');
  await press('Enter');
  await page.getByRole('tab', { name: 'Order' }).click();
  const quantities = () =>
    page
      .locator('input[aria-label=Qty]')
      .filter({ visible: true })
      .evaluateAll((all) => all.map((each) => (each as HTMLInputElement).value));
  // The 1 is the product added by Enter at the start, the 12 the one from the express order. A
  // third entry would mean that one of the scans had added something.
  await expect.poll(quantities).toEqual(['1', '12']);
});

test('each code that a scanner reads is looked for alone, and is no quantity', async () => {
  const page = await open('phone');
  await continueAs(page, 'COUNTER', 'search');
  const scan = scanner(page);
  const isThere = (itemNo: string) => page.waitForURL(new RegExp(`detail\\?itemNo=${itemNo}`));
  const search = page.getByRole('textbox', { name: 'Keyword, MFG or Torvek Part #' });
  await search.tap();
  // Held a little too long, it reads twice.
  await scan('00106735');
  await scan('00106735');
  await isThere('00106735');
  const quantity = page.getByRole('textbox', { name: 'Qty.' });
  // `fill` leaves the focus in the field, so the characters of the next code arrive there like
  // typed ones. The value is read once right after each scan, without polling, and has to be 4 by
  // then.
  await quantity.fill('4');
  // Belts and bearings have short numbers.
  for (const code of ['00100020', 'A48', '6205']) {
    await scan(code);
    expect(await quantity.inputValue()).toBe('4');
  }
  // No scanner holds a key down.
  await quantity.fill('1');
  // From the second on, these are repeats of a key that is held. Behind the 1 they make 10000,
  // which the field shows with a separator; taken for a scan, they would be gone again.
  for (let each = 0; each < 4; each++) await page.keyboard.down('0');
  await page.keyboard.press('Enter');
  expect(await quantity.inputValue()).toBe('10,000');
  await page.getByRole('tab', { name: 'Search' }).click();
  await search.tap();
  // Selects the earlier search, so that the scan replaces it. The code is a whole web address this
  // time, of which the item number in `sku` alone is to be looked for.
  await page.keyboard.press('Control+a');
  await scan('https://www.torvek.example/item?sku=00100020');
  await isThere('00100020');
  await quantity.waitFor();

  await page.evaluate(() => (location.hash = 'expressorder'));
  await page.getByRole('textbox', { name: /^Item#/ }).tap();
  await scan('00106735');
  await page.getByText('Halvorn 6205-2RS C3').filter({ visible: true }).waitFor();
  // A product that hasn't been added yet doesn't give way to the next one without a word.
  await scan('00100020');
  await page.getByText('Item Not Found').waitFor();
});

test('a code that a handheld device’s scanner hands over whole is looked for alone, too, and is no quantity', async () => {
  const page = await open('phone');
  await continueAs(page, 'COUNTER', 'expressorder');
  const scan = async (code: string) => {
    // Taken before the text goes in, so that Enter carries the time at which the scan began,
    // however long the insertion takes. `insertText` causes an input event but no key events, so
    // there are no single keys to time.
    const begun = Date.now();
    await page.keyboard.insertText(code);
    await pressQuickly(page, ['Enter'], begun);
  };
  await page.getByRole('textbox', { name: /^Item#/ }).tap();
  // An unknown number comes first and stays unanswered but for the message. If the next code were
  // put behind it, both together would be unknown too, and no quantity would appear.
  await scan('99999999');
  await page.getByText('Item Not Found').waitFor();
  await scan('00106735');
  const quantity = page.getByRole('textbox', { name: 'Qty', exact: true });
  await quantity.tap();
  await scan('00100020');
  expect(await quantity.inputValue()).toBe('1');
});

test('whoever holds the space bar goes on scrolling', async () => {
  const page = await open('phone', 'products/detail?itemNo=00106735');
  await page.setViewportSize({ width: 400, height: 400 });
  const product = page.locator('.products-page-product-detail');
  // A click on plain text puts the keyboard into the product without pressing any control, on
  // which Space would act.
  await product.getByText('Halvorn').first().click();
  for (let each = 0; each < 9; each++) await page.keyboard.down('Space');
  // Counts in heights of the visible part. A single press of Space scrolls by less than one, so
  // more than 3 can't be reached unless the repeats scroll, too.
  const screens = () => product.evaluate((el) => el.scrollTop / el.clientHeight);
  await expect.poll(screens).toBeGreaterThan(3);
});

/** Whether nothing lies over a field, and no edge cuts it off. */
const isSeen = (field: Locator) =>
  field.evaluate((el) => {
    // Looks at two points, 5 pixels in from the left and from the upper and lower edge. Outside
    // the viewport `elementFromPoint` gives null: a field from 110 to 150 in a window 130 high
    // fails at 145. The element itself has to be hit, so one whose text lies in a child doesn't
    // pass.
    const { left, top, bottom } = el.getBoundingClientRect();
    const at = [top + 5, bottom - 5].map((y) => document.elementFromPoint(left + 5, y));
    return at.every((each) => each === el);
  });

test('beside the keyboard of a phone that is held sideways there is room for what is typed', async () => {
  const page = await open('phone');
  // Without a keyboard, as beside another application, the tabs are there.
  await page.setViewportSize({ width: 400, height: 360 });
  await page.getByRole('tab', { name: 'More' }).click();
  await page.setViewportSize({ width: 800, height: 300 });
  await page.getByRole('button', { name: 'SIGN IN', exact: true }).click();
  const password = page.getByRole('textbox', { name: 'Password' });
  await password.tap();
  // The on-screen keyboard is acted out by taking its height from the viewport, after the tap that
  // would bring it up.
  await page.setViewportSize({ width: 800, height: 130 });
  await expect.poll(() => isSeen(password)).toBe(true);

  // Also for whoever has to sign in again before they go on.
  await page.setViewportSize({ width: 800, height: 300 });
  await fillSignIn(page, 'SALES');
  // The session has to have ended before the hash changes, so that the new page is the one that
  // asks for the password again.
  await page.evaluate(async () => {
    await fetch('/torvek3/practice/expire', { method: 'POST' });
    location.hash = 'customer/contacts/TX13/10000100';
  });
  const again = page.getByRole('textbox', { name: 'Enter Password' });
  await again.tap();
  await page.setViewportSize({ width: 800, height: 130 });
  await expect.poll(() => isSeen(again)).toBe(true);
});

test('above the keyboard of a small phone, staff see what they type into an order for a customer of many words', async () => {
  const page = await open('phone');
  await continueAs(page, 'SALES', 'customer/detail/tx13/10000400_tx13');
  await page.getByRole('button', { name: 'Add Quote/Order' }).click();
  await page.getByRole('textbox', { name: /^Keyword/ }).fill('00106735');
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Add to Cart' }).click();
  await page.getByRole('button', { name: 'OK' }).click();
  await page.evaluate(() => (location.hash = 'cart/order'));
  await page.setViewportSize({ width: 360, height: 600 });
  const contact = page.getByRole('combobox', { name: 'Contact' });
  await contact.tap();
  await page.setViewportSize({ width: 360, height: 300 });
  // Scrolling can bring the field into the window, but not out from under a bar that stays in
  // place. That is what the check behind it is for.
  await contact.scrollIntoViewIfNeeded();
  await expect.poll(() => isSeen(contact)).toBe(true);
});

test('a checkout has room beside its bars on a phone that is held sideways, and in an enlarged window', async () => {
  const page = await open('phone', 'products/detail?itemNo=00106735');
  await page.getByRole('button', { name: 'Add to Cart' }).click();
  await page.getByRole('button', { name: 'OK' }).click();
  // What the address bar of the browser leaves.
  await page.setViewportSize({ width: 780, height: 280 });
  await page.evaluate(() => (location.hash = 'cart/order?guest=true'));
  const name = page.getByRole('textbox', { name: 'Contact Name' });
  await name.waitFor();
  await expect.poll(() => isSeen(name)).toBe(true);
  await name.tap();
  await page.setViewportSize({ width: 780, height: 130 });
  await expect.poll(() => isSeen(name)).toBe(true);

  // With letters of twice the size, the bars take as much of an upright one.
  const browser = await page.context().newCDPSession(page);
  // The usual standard size is 16, so 32 doubles whatever the page measures by it. The setting
  // holds until it is put back further down.
  await browser.send('Page.setFontSizes', { fontSizes: { standard: 32, fixed: 26 } });
  await page.setViewportSize({ width: 400, height: 740 });
  await name.tap();
  await page.setViewportSize({ width: 400, height: 420 });
  await expect.poll(() => isSeen(name)).toBe(true);

  // Whoever works with a mouse enlarges everything in the browser of a small laptop.
  await browser.send('Page.setFontSizes', { fontSizes: { standard: 16, fixed: 13 } });
  // From here on the page has a mouse instead of a finger. Enlarging leaves fewer CSS pixels, so
  // two smaller viewports stand for it.
  await browser.send('Emulation.setTouchEmulationEnabled', { enabled: false });
  for (const [width, height] of [
    [683, 300],
    [455, 230],
  ] as const) {
    await page.setViewportSize({ width, height });
    await name.focus();
    await name.scrollIntoViewIfNeeded();
    await expect.poll(() => isSeen(name)).toBe(true);
  }
});

test('staff read an order and fill in a form in half a window that is enlarged', async () => {
  const page = await open('phone');
  await continueAs(page, 'SALES');
  const ocn = await place(page, 'Order', '10000101');
  const browser = await page.context().newCDPSession(page);
  await browser.send('Emulation.setTouchEmulationEnabled', { enabled: false });
  // At 341 wide, a part that has to be wider than 300 leaves at most 40 pixels for everything
  // beside it.
  await page.setViewportSize({ width: 341, height: 312 });
  const line = `orders/detail?lineNo=0001&tqLoc=TX13&orderTypeCd=O&orderCtlNo=${ocn}`;
  for (const [address, part] of [
    [line, page.getByRole('heading', { name: 'Pricing' })],
    ['projects/create', page.getByRole('textbox', { name: 'Title' })],
  ] as const) {
    // The function runs in the page and can't see the variables of the test, so the address is
    // handed over as an argument.
    await page.evaluate((hash) => (location.hash = hash), address);
    await part.scrollIntoViewIfNeeded();
    await expect.poll(() => isSeen(part)).toBe(true);
    // With bars beside it, prices would be cut off.
    expect((await part.boundingBox())!.width).toBeGreaterThan(300);
  }
});

test('whoever counts sees the item beside its pad on a phone that is held sideways', async () => {
  const page = await open('phone');
  await continueAs(page, 'MANAGER', 'count/list');
  await page.setViewportSize({ width: 780, height: 320 });
  await page.getByText('Lubrication Shelf').click();
  // The place of the item and a button of the pad have to be in sight together: nothing scrolls
  // between the two checks.
  const parts = [page.getByText('A-1-1', { exact: true }), page.getByRole('button', { name: 'Next' })];
  for (const part of parts) await expect.poll(() => isSeen(part)).toBe(true);
});
