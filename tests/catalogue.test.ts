/*
 * Looks for products as guests, customers and staff do: by category, brand, part number, word and
 * facet, on a phone, on a tablet and in a narrowed window. Small helpers search, go back and read
 * the product rows, and the tests compare names, prices, scroll positions and addresses before and
 * after a step. Several tests hold back or abort a request, so that a person's next step surely
 * comes before the answer. Others check that the browser's way back and the application's own Back
 * button lead to the same places.
 */
import type { Page } from 'playwright-core';
import { describe, expect, test } from 'vitest';
import { continueAs, holdBack, open, tapTwice } from './application';

const search = async (page: Page, text: string) => {
  await page.getByRole('textbox', { name: 'Keyword, MFG or Torvek Part #' }).fill(text);
  await page.keyboard.press('Enter');
};
/**
 * Taps the application's own button; page.goBack() is the browser's way back, and the tests use
 * both.
 */
const goBack = (page: Page) => page.getByRole('button', { name: 'Back', exact: true }).click();
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true }).waitFor();
/**
 * A price, or the offer to call for one, tells products from other list items such as facets and
 * locations.
 */
const rows = (page: Page) => page.getByRole('listitem').filter({ hasText: /\$|Call for Price/ });

describe('a guest finds a bearing', () => {
  test('by its category', async () => {
    const page = await open('phone');
    // One name is tapped per level, and a click waits until the level before has brought up its
    // button.
    for (const name of ['Bearings', 'Ball Bearings', 'Deep Groove Ball Bearings'])
      await page.getByRole('button', { name, exact: true }).click();
    await heading(page, 'Deep Groove Ball Bearings');
    await rows(page).first().click();
    await heading(page, 'Product Description');
    expect(await page.locator('.specs').innerText()).toContain('Bore Diameter');
  });

  test('by its brand', async () => {
    const page = await open('phone');
    await page.getByRole('tab', { name: 'Brands' }).click();
    await page.getByText('Halvorn', { exact: true }).click();
    await page.getByRole('button', { name: 'Ball Bearings', exact: true }).click();
    await heading(page, 'Ball Bearings');
  });

  test('by its part number, which opens at once, and goes back to where the search began', async () => {
    const page = await open('phone');
    // The number is typed without the hyphen and spaces of '6205-2RS C3' and must still find that
    // one bearing.
    await search(page, 'halvorn 62052rsc3');
    await heading(page, 'Product Detail');
    await heading(page, 'Halvorn 6205-2RS C3');
    expect(page.url()).toMatch(/#products\/detail\?itemNo=\d+$/);
    // A single step back reaches the categories, so no list of results lies between them and the
    // product.
    await page.goBack();
    await page.getByRole('button', { name: 'Bearings', exact: true }).waitFor();
  });
});

test('whoever gets no categories can ask for them again', async () => {
  const page = await open('phone');
  const bearings = page.getByRole('button', { name: 'Bearings', exact: true });
  await bearings.waitFor();
  // Only then: the page keeps the categories some time after it has shown them.
  await page.addInitScript(() => localStorage.clear());
  await page.evaluate(async () => {
    // Asks the practice server to let the operation for the categories fail twice. This must come
    // before the reload, whose requests are the ones meant to fail.
    const fault = 'fail?operation=TorvekMobileSOLRSearch.Products&times=2';
    await fetch(`/torvek3/practice/${fault}`, { method: 'POST' });
  });
  await page.reload();
  await page.getByRole('alertdialog').getByRole('button').click();
  await page.getByRole('button', { name: 'Retry' }).click();
  await bearings.waitFor();
});

test('a word with an apostrophe finds what it names, also by the link', async () => {
  const page = await open('phone');
  await search(page, "miller's grease");
  await heading(page, 'Search Results');
  await expect.poll(() => rows(page).first().innerText()).toContain("Miller's");
  // After a reload the address is what is left of the search, so the apostrophe must have survived
  // in it.
  await page.reload();
  await expect.poll(() => rows(page).first().innerText()).toContain("Miller's");
});

test('going back from a product returns to the same place in the list', async () => {
  const page = await open('phone', 'products?searchTerm=ball%20bearing');
  await rows(page).first().waitFor();
  const list = page.locator('.products-list-products');
  const scrolled = () => list.evaluate((el) => el.querySelector('.scrollable')!.scrollTop);
  // The wheel scrolls what lies under the pointer, so the pointer is put over the list first.
  await page.mouse.move(200, 500);
  // Beyond the first twenty-five.
  const scrollOn = async () => {
    await page.mouse.wheel(0, 800);
    await page.waitForTimeout(100);
    return scrolled();
  };
  // The polling does the scrolling: each try turns the wheel by 800 and reads the position. At
  // least four turns are needed, as 3 x 800 = 2400 is below 3000.
  await expect.poll(scrollOn).toBeGreaterThan(3000);
  // Lets the scrolling come to rest, because the position read next must be met exactly after
  // going back.
  await page.waitForTimeout(300);
  const before = await scrolled();
  await page.mouse.click(200, 400);
  await heading(page, 'Product Detail');
  await goBack(page);
  await heading(page, 'Search Results');
  await expect.poll(scrolled).toBe(before);
});

test('two facets narrow the products', async () => {
  const page = await open('phone', 'products?searchTerm=ball%20bearing');
  const resultCount = () => page.getByRole('heading', { name: /^Product Facets/ }).innerText();
  const choose = async (category: string, value: RegExp) => {
    // The heading is read before the facet is set; a changed text then shows that the narrowed
    // result has arrived.
    const before = await resultCount();
    await page.getByRole('listitem').filter({ hasText: category }).click();
    await page.getByRole('checkbox', { name: value }).click();
    await page.getByRole('button', { name: 'Apply' }).click();
    await expect.poll(resultCount).not.toBe(before);
    await page
      .getByRole('listitem')
      .filter({ hasText: `${category} (1 Selected)` })
      .waitFor();
  };
  await page.getByRole('button', { name: 'Actions' }).click();
  await choose('Brand', /Halvorn/);
  // Tied to the start of the name, so that a value such as 125 mm wouldn't match as well.
  await choose('Bore Diameter', /^25 mm/);
  await page.getByRole('button', { name: 'Back to Results' }).click();
  // The text of a row runs over several lines, and [^] matches line breaks too, which a dot
  // wouldn't. Brand and bore may therefore stand on different lines.
  await expect
    .poll(async () => (await rows(page).allInnerTexts()).every((text) => /Halvorn[^]*25 mm/.test(text)))
    .toBe(true);

  // Searching once more for the same word shows everything again.
  await search(page, 'ball bearing');
  await expect
    .poll(async () => (await rows(page).allInnerTexts()).every((text) => text.includes('Halvorn')))
    .toBe(false);
});

test('staff see what each location has', async () => {
  const page = await open('phone');
  await continueAs(page, 'SALES', 'products/detail?itemNo=00106735');
  // Goes from the label to its parent, whose text holds the number in its first line. In the row
  // of the location the number comes last, hence the two different ends in the comparison.
  const own = await page.getByText('My Branch').locator('..').innerText();
  await page.getByRole('button', { name: 'View Details' }).click();
  await heading(page, 'Product Availability');
  const row = await page.getByRole('listitem').filter({ hasText: 'TX13' }).innerText();
  expect(own.split('\n')[0]).toBe(row.split('\n').at(-1));
});

test('a facet that leaves a single product opens it, and going back shows those before', async () => {
  const page = await open('phone', 'products?searchTerm=halvorn%206205%20c3');
  // Three products are the starting point; the facet leaves one, and going back must bring up
  // three again.
  await expect.poll(() => rows(page).count()).toBe(3);
  await page.getByRole('button', { name: 'Actions' }).click();
  await page.getByRole('listitem').filter({ hasText: 'Seal Type' }).click();
  await page.getByRole('checkbox', { name: /^Open/ }).click();
  await page.getByRole('button', { name: 'Apply' }).click();
  await heading(page, 'Product Detail');
  expect(page.url()).toMatch(/#products\/detail\?itemNo=\d+$/);
  await goBack(page);
  await heading(page, 'Search Results');
  await expect.poll(() => rows(page).count()).toBe(3);
});

test('a tablet shows the product beside its list, and the only one at once', async () => {
  const page = await open('tablet');
  await page.getByRole('tab', { name: 'Search' }).click();
  await search(page, 'halvorn 62052rsc3');
  await heading(page, 'Halvorn 6205-2RS C3');
  await goBack(page);
  await search(page, 'halvorn 6205 c3');
  await rows(page).nth(1).click();
  await heading(page, 'Availability');
  const name = await page.getByRole('heading', { name: /^Halvorn 6205/ }).innerText();
  // Rows count from 0, so this is the second one, the same that was tapped.
  expect(await rows(page).nth(1).innerText()).toContain(name);

  // What can't be loaded isn't marked as the product that is shown.
  await page.route(/ProductDetail/, (asked) => asked.abort());
  await rows(page).nth(2).click();
  await page.getByRole('alertdialog').getByRole('button').click();
  // The third row was tapped but its details were refused, so the mark has to stay on the second,
  // whose details are still shown.
  await expect.poll(() => page.locator('[aria-current=true]').innerText()).toContain(name);
});

test('in half a window the list and its product are pages of their own, and the way back stays right', async () => {
  const page = await open('tablet');
  const hash = () => new URL(page.url()).hash;
  const detail = page.getByRole('heading', { name: 'Availability', exact: true });
  const marked = page.locator('[aria-current=true]:visible');
  const list = '#products?searchTerm=halvorn%206205%20c3';
  const bearings = page.getByRole('button', { name: 'Bearings', exact: true });
  await bearings.waitFor();
  await page.evaluate((to) => (location.hash = to), list);
  for (const at of [1, 2]) {
    await rows(page).nth(at).click();
    // The first two lines are name and description. Both are compared, since the three bearings
    // have similar names.
    const [name = '', description = ''] = (await rows(page).nth(at).innerText()).split('\n');
    await expect.poll(() => marked.innerText()).toContain(`${name}\n${description}`);
  }
  const product = hash();
  expect(product).toMatch(/^#products\/detail\?itemNo=\d+$/);

  await page.setViewportSize({ width: 500, height: 768 });
  await heading(page, 'Product Detail');
  await expect.poll(() => rows(page).count()).toBe(0);
  // Two products were opened one after the other, yet one step leads to the list and not to the
  // first of them.
  await goBack(page);
  await rows(page).first().waitFor();
  await expect.poll(hash).toBe(list);
  await expect.poll(() => marked.count()).toBe(0);
  // The same row as the last one opened in the wide window, so that its address fits the one kept
  // in product when the test goes forward later.
  await rows(page).nth(2).click();
  await detail.waitFor();

  // Beside its list, too, a product is left before the list is.
  await page.setViewportSize({ width: 1024, height: 768 });
  await marked.waitFor();
  await page.goBack();
  await detail.waitFor({ state: 'detached' });
  expect(hash()).toBe(list);
  // One more step reaches the categories, so neither the products nor the changes of width have
  // left entries in between.
  await page.goBack();
  await bearings.waitFor();
  // Until it has slid away, it is still there.
  await expect.poll(() => rows(page).count()).toBe(0);
  // The way forward passes the same two places in order, first the list and then the product
  // beside it.
  for (const to of [list, product]) {
    await page.goForward();
    await expect.poll(hash).toBe(to);
    await expect.poll(() => rows(page).count()).toBe(3);
  }
  await detail.waitFor();
  await page.reload();
  await detail.waitFor();
  await expect.poll(() => rows(page).count()).toBe(3);
});

test('whoever follows a link to a product that is gone can look for another, also on a tablet', async () => {
  const page = await open('tablet', 'products/detail?itemNo=99999999');
  await page.getByText("We couldn't find this").waitFor();
  await search(page, 'halvorn 62052rsc3');
  await heading(page, 'Halvorn 6205-2RS C3');
});

test('the browser leads back from what belongs to a product to the product itself', async () => {
  const page = await open('phone');
  await page.getByRole('button', { name: 'Bearings' }).waitFor();
  await page.evaluate(() => {
    location.hash = 'products/detail?itemNo=00108095';
  });
  // Two taps must open the feedback once: a single step back below has to show the product again.
  await tapTwice(page.getByRole('button', { name: 'Leave Feedback' }));
  await page.getByRole('heading', { name: 'Product Feedback' }).waitFor();
  await page.goBack();
  await page.getByRole('heading', { name: 'Product Detail' }).waitFor();
  await page.goBack();
  await page.getByRole('button', { name: 'Bearings' }).waitFor();
});

test('a page that belongs to a product stays away when its code comes after the person has gone elsewhere', async () => {
  const page = await open('phone', 'products/detail?itemNo=00100054');
  const related = page.getByRole('button', { name: 'Related Products' });
  // Holds back the code of the page for related products until deliver is called, which leaves
  // time to go elsewhere.
  const deliver = await holdBack(page, /open-lists/);
  await related.click();
  // A forced click skips the check whether something covers the tab, as the sign for waiting does
  // here.
  await page.getByRole('tab', { name: 'More' }).click({ force: true });
  await heading(page, 'Information');
  await deliver();
  await heading(page, 'Information');
  await page.getByRole('tab', { name: 'Home' }).click();
  // The earlier visit was given up, not blocked: the same button has to open its page now that the
  // code is there.
  await related.click();
  await heading(page, 'Related Products');
});

test('the prices of open pages follow the account for which a customer acts', async () => {
  const page = await open('phone');
  await continueAs(page, 'plants@lonestar.example', 'products?searchTerm=halvorn%206205%20c3');
  const listPrice = () => rows(page).first().locator('.amount').innerText();
  // It is empty while another one is on its way.
  const price = () => page.locator('.products-display-price').filter({ hasText: '$' }).innerText();
  const before = await listPrice();
  await rows(page).first().click();
  await heading(page, 'Product Detail');
  // Kept for the item number, which the link at the end of the test needs.
  const found = page.url();
  // Only the amount is compared, the part before the first space, since list and product page may
  // word the rest differently.
  expect(before).toContain((await price()).split(' ')[0]);
  await page.getByRole('tab', { name: 'More' }).click();
  await page.evaluate(() => {
    location.hash = 'userinfo';
  });
  await page.getByRole('button', { name: 'Change', exact: true }).click();
  await page.getByRole('listitem').filter({ hasText: '10000300' }).click();
  await page.getByRole('tab', { name: 'Home' }).click();
  // The product page was left open under its tab, so this price has to change without the product
  // being opened anew.
  await expect.poll(price).not.toContain(before.split(' ')[0]);
  const now = await price();
  await goBack(page);
  await heading(page, 'Search Results');
  await expect.poll(listPrice).not.toBe(before);
  // As staff see it for another customer, whose link they have sent.
  const itemNo = /itemNo=\d+/.exec(found)![0];
  await page.evaluate(
    (hash) => (location.hash = hash),
    `products/detail?${itemNo}&customerNo=10000100&tqLoc=TX13`,
  );
  await heading(page, 'Product Detail');
  await expect.poll(price).toBe(now);
});

test('stock follows the location of staff, unless they leave the page with it', async () => {
  const page = await open('tablet');
  await continueAs(page, 'REGION', 'products/detail?itemNo=00100054');
  await page.getByText('In Stock', { exact: true }).waitFor();
  await page.getByRole('button', { name: 'RG13' }).click();
  await page.getByPlaceholder('What location are you looking for?').fill('TX13');
  await page.getByRole('button', { name: 'Set Location' }).click();
  const ownStock = () => page.getByText('My Branch').locator('..').innerText();
  // Space after the number makes sure it is 98 and not the beginning of a longer one such as 980.
  await expect.poll(ownStock).toMatch(/^98\s/);

  const asked: string[] = [];
  // Listens from here on, so the requests for the stock at the two locations above aren't counted.
  page.on('request', (request) => asked.push(request.url()));
  await page.getByRole('button', { name: 'Torvek, to the first page' }).click();
  await page.getByRole('button', { name: 'RG13' }).waitFor();
  // Nothing is expected to happen, so there is nothing to wait for; half a second gives an
  // unwanted request time to appear.
  await page.waitForTimeout(500);
  expect(asked.filter((url) => url.endsWith('ProductDetail'))).toEqual([]);
});

test('whoever waits for a page is told, and going back gives up what is only read', async () => {
  const page = await open('phone');
  const waiting = page.getByRole('status').getByText('Loading...');
  const hash = () => new URL(page.url()).hash;
  const bearings = page.getByRole('button', { name: 'Bearings', exact: true });
  // The first round holds back the code of a page, the second the request for its data. Only the
  // second can be cancelled, and so only there a failed request is expected.
  for (const [asked, isRequest] of [
    [/open-page/, false],
    [/Products$/, true],
  ] as const) {
    await bearings.waitFor();
    await page.waitForLoadState('networkidle');
    const deliver = await holdBack(page, asked);
    // Listening starts before the click, so the cancellation can't be missed. In the round for the
    // code this is false, and awaiting it below passes at once.
    const isCancelled = isRequest && page.waitForEvent('requestfailed');
    // The features themselves may still be on their way, and whoever goes back before them asks for nothing.
    const isAsked = page.waitForRequest(asked);
    await bearings.click();
    await isAsked;
    await waiting.waitFor();
    await page.goBack();
    await waiting.waitFor({ state: 'detached' });
    await isCancelled;
    // The code arrives after the person has gone back. It must then open nothing, so the address
    // stays empty and no dialog comes up.
    if (!isRequest) await deliver();
    expect([hash(), await page.getByRole('alertdialog').count()]).toEqual(['', 0]);
    // Lets the requests through again; otherwise the next round, and the plain visit after the
    // loop, would still be held up.
    await page.unroute(asked);
  }
  await bearings.click();
  await heading(page, 'Bearings');
  // The application's own button and tabs can be tapped meanwhile, too.
  await holdBack(page, /Products$/);
  const next = page.getByRole('button', { name: 'Ball Bearings', exact: true });
  await next.click();
  await waiting.waitFor();
  await page.getByRole('button', { name: 'Back', exact: true }).click({ force: true });
  await waiting.waitFor({ state: 'detached' });
  // The same category is asked for a second time, which shows that the Back tapped during the
  // first wait has left the button usable.
  await next.click();
  await page.getByRole('tab', { name: 'More' }).click({ force: true });
  await heading(page, 'Information');
});

test('neither going back nor an error elsewhere uncovers what is being saved', async () => {
  const page = await open('phone');
  await page.getByRole('button', { name: 'SIGN IN' }).click();
  await page.getByRole('textbox', { name: 'Username' }).fill('plants@lonestar.example');
  await page.getByLabel('Password', { exact: true }).fill('Torvek26');
  // While the answer to the sign-in is held back, the person can't know whether it took effect;
  // the sign for waiting must stay in place.
  const deliver = await holdBack(page, /authentication\.login/);
  await page.getByRole('button', { name: 'Sign In', exact: true }).click();
  const waiting = page.getByRole('status').getByText('Loading...');
  await waiting.waitFor();
  await page.goBack();
  // Stands in for an error from some other part of the page. With void nothing is returned to the
  // test.
  await page.evaluate(() => void dispatchEvent(new ErrorEvent('error', { message: 'Uncaught TypeError' })));
  // The sign is there already, so only a pause can show that it isn't taken away.
  await page.waitForTimeout(300);
  expect(await waiting.count()).toBe(1);
  await deliver();
  await page.getByRole('button', { name: 'SIGN OUT' }).waitFor();
});

test('a finger pulls the categories down to load them again, also where no style keeps the browser from it', async () => {
  const page = await open('phone');
  await page.addInitScript(() => {
    const known = CSS.supports.bind(CSS) as (...rule: string[]) => boolean;
    // Denies support for 'pan-down' alone, in the form with property and value as two arguments,
    // and passes other questions on to the browser. It takes effect with the reload.
    CSS.supports = (...rule: string[]) => rule[1] !== 'pan-down' && known(...rule);
  });
  await page.reload();
  await page.getByRole('button', { name: 'Bearings' }).waitFor();
  // Overrules the style in the page as well, so the browser is free to treat the pull as its own
  // gesture.
  await page.addStyleTag({ content: '.at-top { touch-action: auto !important }' });
  const touches = await page.context().newCDPSession(page);
  // Sends touches through the browser's debugging protocol, at a fixed x and one point per y
  // given. 'touchEnd' gets no y and so an empty list: no finger is left.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...ys: readonly number[]) =>
    touches.send('Input.dispatchTouchEvent', { type, touchPoints: ys.map((y) => ({ x: 200, y })) });
  await page.locator('.at-top').first().waitFor();
  await touch('touchStart', 300);
  // Moves from 305 to 515 in steps of 10, 22 moves that end 215 below the start, far enough for
  // the text that asks to let go.
  for (let y = 305; y < 520; y += 10) await touch('touchMove', y);
  await page.getByText('Release to refresh...').waitFor();
  // The wait is set up before the finger is lifted, because the request may follow at once.
  const asked = page.waitForRequest(/Products$/);
  await touch('touchEnd');
  await asked;
});
