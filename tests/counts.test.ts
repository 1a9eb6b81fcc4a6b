/*
 * Drives the inventory count through a browser, from the list of groups to the upload, and checks
 * that no number is lost or sent twice. A test opens a page, signs in by the form or by
 * continueAs, opens a group and types on the keys shown on the screen. What was typed is read back
 * later from the reading, after a restart, a move to another location or a step to the next item
 * and back. Trouble comes from two sides: connect changes the network of the device simulated in
 * the page, and practice asks the server to end a session or to fail an operation.
 */
import type { Page } from 'playwright-core';
import { expect, inject, test } from 'vitest';
import type { SimulatedDevice } from '../src/device/simulated/simulated-device';
import { continueAs, open } from './application';

/**
 * Without exact, a name also matches as a part of longer ones: "Add" would find "Add Item" too,
 * and a click on two matches fails.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const answer = (page: Page, question: string, text: string) =>
  page.getByRole('alertdialog', { name: question }).getByRole('button', { name: text }).click();
/**
 * The callback runs inside the page and can't see variables of the test, so the network is handed
 * over as an argument.
 */
const connect = (page: Page, network: 'online' | 'offline') =>
  page.evaluate((now) => {
    const { simulatedDevice } = globalThis as unknown as { simulatedDevice: SimulatedDevice };
    simulatedDevice.hand.answer({ network: now });
  }, network);
/**
 * The control goes into the address as it is, which lets it carry a query, as "fail?operation=..."
 * does below. The request comes from the page itself, so it belongs to the same session as the
 * page's other requests.
 */
const practice = (page: Page, control: string) =>
  page.evaluate((name) => fetch(`/torvek3/practice/${name}`, { method: 'POST' }), control);

/**
 * The keys are split at spaces: "1 2 + 6 Next" makes five clicks, one after the other. A name that
 * has a space itself, such as "Add Item", has to go through button instead.
 */
async function press(page: Page, keys: string) {
  for (const key of keys.split(' ')) await button(page, key).click();
}

async function openGroup(page: Page, name: string) {
  await page.getByRole('link', { name }).click();
  await page.getByText('Item 1 of').waitFor();
  // What it covers is gone.
  await page.getByRole('heading', { name: 'Count Groups' }).waitFor({ state: 'hidden' });
}

async function signIn(page: Page, password = 'Torvek26', name = 'WAREHOUSE') {
  await page.getByRole('heading', { name: 'Sign In' }).waitFor();
  await page.getByRole('textbox', { name: 'Username' }).fill(name);
  await page.getByRole('textbox', { name: /^Password/ }).fill(password);
  await button(page, 'Sign In').click();
}

test('a count outlives a lost connection and a restart, and is sent later', async () => {
  let page = await open('phone');
  // The context outlives the page. What the first page has stored is found by the second one,
  // which is what makes closing and opening count as a restart.
  const context = page.context();
  await page.goto(`${inject('address')}?device=simulated`);
  await button(page, 'SIGN IN').click();
  // Typed in other letters and with a space at its end. After the restart the name is WAREHOUSE,
  // and the same count has to be found under it.
  await signIn(page, 'Torvek26', 'Warehouse ');
  await answer(page, 'Notice', 'No');
  await page.getByRole('tab', { name: 'More' }).click();
  await page.getByRole('button', { name: 'Inventory Count' }).click();
  await openGroup(page, 'Aisle C');
  await connect(page, 'offline');
  // 12 + 6 makes the 18 that is expected after the restart. "Next" moves on to the second item.
  await press(page, '1 2 + 6 Next');
  await page.getByText('Item 2 of').waitFor();
  await press(page, 'Actions');
  await button(page, 'Add Item').click();
  await page.getByRole('textbox', { name: 'MFR Control Number' }).fill('10013');
  await page.getByRole('textbox', { name: 'Group Serial' }).fill('a01000');
  await page.getByRole('textbox', { name: 'Quantity' }).fill('3');
  await button(page, 'Add').click();
  // Adding an item leaves the place in the list as it was, at the second item, while the total
  // takes in the new one.
  await page.getByText('Item 2 of 149').waitFor();
  // Going back alone doesn't leave the count.
  await page.goBack();
  await button(page, 'Return to Count').click();
  await page.close();

  page = await context.newPage();
  // The simulated network is given anew in the address, because connect has only told the page
  // that is now closed.
  await page.goto(`${inject('address')}?device=simulated&network=offline`);
  await button(page, 'Login').click();
  await page.getByRole('dialog', { name: 'No Connection' }).waitFor({ state: 'detached' });
  await signIn(page);
  await page.getByRole('button', { name: 'Inventory Count' }).click();
  await openGroup(page, 'Aisle C');
  await expect.poll(() => page.locator('.reading').innerText()).toBe('18');
  await press(page, 'Done');
  expect(await button(page, 'Upload Count').isDisabled()).toBe(true);
  await connect(page, 'online');
  // The session ends at the server before the upload, so the upload is what finds out. Once the
  // password is entered, it goes on by itself: "Success!" follows without a second tap on "Upload
  // Count".
  await practice(page, 'expire');
  await button(page, 'Upload Count').click();
  await answer(page, 'Upload Count?', 'Yes');
  const expired = page.getByRole('alertdialog', { name: 'Session Expired' });
  await expired.getByRole('textbox', { name: 'Enter Password' }).fill('Torvek26');
  await expired.getByRole('button', { name: 'Sign In' }).click();
  await answer(page, 'Success!', 'OK');
});

test('a reviewed count is ordered once, also when its mail has to be sent again', async () => {
  const page = await open('tablet');
  await continueAs(page, 'buyer@lonestar.example', 'count');
  const uploads: string[] = [];
  page.on('request', (asked) => {
    // The lookbehind keeps "Inventory." out of the match, so an address that ends in
    // "TorvekMobileInventory.QuarnCountGroupPassThrough" gives "QuarnCountGroupPassThrough". Where
    // nothing matches, the empty list leaves name undefined.
    const [name] = /(?<=Inventory\.)(Update|Quarn)\w+$/.exec(asked.url()) ?? [];
    // The request that arranges the failure ends in the name of the same operation and would
    // otherwise be taken for an upload.
    if (name && !asked.url().includes('practice')) uploads.push(name);
  });
  await openGroup(page, 'Press Room Cabinet');
  // By the keys of a keyboard, then in a window that has little room below its bars.
  // Quicker ones would be a scanner's.
  await page.keyboard.type('12+6', { delay: 100 });
  // Takes the 6 away again. What is left, "12+", has to be read as 12 when Enter moves on.
  await page.keyboard.press('Backspace');
  await page.keyboard.press('Enter');
  await page.getByText('Item 2 of').waitFor();
  await page.setViewportSize({ width: 800, height: 360 });
  expect(await button(page, 'Done').evaluate((el) => el.getBoundingClientRect().bottom)).toBeLessThan(360);
  await press(page, 'Prev');
  await expect.poll(() => page.locator('.reading').innerText()).toBe('12');
  await press(page, '7 Done');
  await button(page, 'Review Count').click();
  await button(page, 'Send Email').waitFor();
  // Back to the items first; only from there a count is left.
  await page.goBack();
  await press(page, 'Done');
  await button(page, 'Review Count').click();
  await button(page, 'Send Email').click();
  await page.getByRole('textbox', { name: 'Enter Email Address' }).fill('shop@lonestar.example');
  // Has to be arranged before the first "Send". It holds for one call: the first round of the loop
  // gets the error, the second one succeeds.
  await practice(page, 'fail?operation=TorvekMobileInventory.QuarnCountGroupPassThrough');
  for (const outcome of ['Error', 'Success!']) {
    await button(page, 'Send').click();
    await answer(page, 'Upload Count?', 'Yes');
    await answer(page, outcome, 'OK');
  }
  await page.getByRole('heading', { name: 'Count Groups' }).waitFor();
  await expect.poll(() => page.getByRole('link', { name: 'Press Room Cabinet' }).count()).toBe(0);
  // Two sends, but three requests: the update of the items went through the first time and isn't
  // repeated, while the operation that failed is.
  expect(uploads).toEqual([
    'UpdateMobileGroupItemsArray',
    'QuarnCountGroupPassThrough',
    'QuarnCountGroupPassThrough',
  ]);
});

test('a team finds the count that one of them began at a branch', async () => {
  const page = await open('phone');
  await page.goto(`${inject('address')}?device=simulated`);
  await continueAs(page, 'OUTSIDE', 'more');
  // The button in the toolbar bears the current location, so it is looked for under either name.
  // The selector has to be gone before the next step, or it could still cover what is tapped then.
  const moveTo = async (place: string) => {
    await page
      .locator('.toolbar')
      .getByRole('button', { name: /^(OSV13|TX13)$/ })
      .click();
    await page.getByRole('textbox', { name: 'What location are you looking for?' }).fill(place);
    await button(page, 'Set Location').click();
    await button(page, place).waitFor();
    await page.locator('.location-selector').waitFor({ state: 'detached' });
  };
  await moveTo('TX13');
  await page.getByRole('button', { name: 'Inventory Count' }).click();
  await openGroup(page, 'Aisle C');
  await press(page, '4 Done');
  await button(page, 'Save for Later').click();
  await page.getByText('1%').waitFor();
  await moveTo('OSV13');
  // The count was begun at TX13 and is looked for from OSV13, by the share that is done.
  await page.getByText('1%').click();
  await page.getByText('147 Remaining').waitFor();
  await expect.poll(() => page.locator('.reading').innerText()).toBe('4');
});

test('two thumbs type a count faster than each is lifted', async () => {
  const page = await open('phone');
  await continueAs(page, 'buyer@lonestar.example', 'count');
  await openGroup(page, 'Press Room Cabinet');
  // Playwright's own touchscreen taps at one point. Two fingers at once need the browser's
  // protocol.
  const fingers = await page.context().newCDPSession(page);
  // Takes the keys that are under a finger at this moment, not those that are new. Without names
  // all fingers are lifted, and the protocol wants an empty list of points for that.
  const put = async (...names: readonly string[]) => {
    const touchPoints = await Promise.all(
      names.map(async (name, id) => {
        const { x, y, width, height } = (await button(page, name).boundingBox())!;
        return { x: x + width / 2, y: y + height / 2, id };
      }),
    );
    const type = names.length ? 'touchStart' : 'touchEnd';
    await fingers.send('Input.dispatchTouchEvent', { type, touchPoints });
  };
  // The 3 goes down while the 1 is still held, and "Next" while the 2 is. Both pairs are lifted
  // together, and still 1, 3, 7 and 2 have to arrive in this order, before the step to the next
  // item.
  for (const names of [['1'], ['1', '3'], [], ['7'], [], ['2'], ['2', 'Next'], []]) await put(...names);
  await page.getByText('Item 2 of').waitFor();
  await press(page, 'Prev');
  await expect.poll(() => page.locator('.reading').innerText()).toBe('1372');
});

test('going back does not leave a count that a reload has opened again either', async () => {
  const page = await open('phone');
  await continueAs(page, 'buyer@lonestar.example', 'count');
  await openGroup(page, 'Press Room Cabinet');
  await page.reload();
  await page.getByText('Item 1 of').waitFor();
  // Twice, since the first return must leave the page in a state where going back is held up
  // again.
  for (const _ of 'ab') {
    await page.evaluate(() => history.back());
    await button(page, 'Return to Count').click();
    await expect.poll(() => page.url()).toContain('#count/group?');
  }
});
