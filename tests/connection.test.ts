/*
 * Checks how the application behaves when the network, the server or one of its own scripts fails,
 * and how it recovers. The connection is cut in two ways: `connect` changes what the simulated
 * device reports, while `page.route` breaks single requests without the device noticing. Most
 * tests follow one pattern: break something, see what the user is told, mend it, and see that the
 * same page goes on without losing what was typed. Routes and listeners therefore have to be in
 * place before the step that sets off the request or dialog.
 */
import type { Page, Route } from 'playwright-core';
import { expect, inject, test } from 'vitest';
import type { SimulatedDevice } from '../src/device/simulated/simulated-device';
import { continueAs, open, signIn, sleep, untilGuarded } from './application';

/**
 * The function runs inside the browser and can't see this file's variables, so the network state
 * is handed over as an argument. It needs the global `simulatedDevice`; the tests that call it
 * first open the address with `device=simulated`.
 */
const connect = (page: Page, network: 'online' | 'offline') =>
  page.evaluate((now) => {
    const { simulatedDevice } = globalThis as unknown as { simulatedDevice: SimulatedDevice };
    simulatedDevice.hand.answer({ network: now });
  }, network);
/**
 * The click waits for the dialog to appear, so callers can answer right after the step that raises
 * the question.
 */
const answer = (page: Page, question: string, text: string) =>
  page.getByRole('alertdialog', { name: question }).getByRole('button', { name: text }).click();
const tabs = (page: Page) => page.getByRole('tab');

test('a guest without a connection waits for it', async () => {
  const page = await open('phone');
  await page.goto(`${inject('address')}?device=simulated&network=offline`);
  const panel = page.getByRole('dialog', { name: 'No Connection' });
  await panel.waitFor();
  await page.keyboard.press('Escape');
  await panel.getByRole('button', { name: 'Retry' }).click();
  // That nothing happens can't be waited for, so a wrong question gets 700 ms to show up. Then
  // there must be no question, and the panel must have outlasted both Escape and Retry.
  await page.waitForTimeout(700);
  expect([await page.getByRole('alertdialog').count(), await panel.count()]).toEqual([0, 1]);

  await connect(page, 'online');
  await answer(page, 'Connection Found', 'No');
  // After a No the panel stays, and Retry is the way to get the question again.
  await panel.getByRole('button', { name: 'Retry' }).click();
  await answer(page, 'Connection Found', 'Yes');
  await panel.waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Bearings' }).waitFor();

  // On the tab that stays, what was typed waits, too.
  await page.getByRole('tab', { name: 'More' }).click();
  await page.getByRole('button', { name: 'Contact Us' }).click();
  await page.getByRole('button', { name: 'Request a Quote' }).click();
  const part = page.getByRole('textbox', { name: 'Part Number' });
  await part.fill('00471182');
  await connect(page, 'offline');
  await answer(page, 'Connection Lost', 'Yes');
  await panel.waitFor();
  await connect(page, 'online');
  await answer(page, 'Connection Found', 'Yes');
  await panel.waitFor({ state: 'detached' });
  await page.getByRole('tab', { name: 'Home' }).waitFor();
  expect(await part.inputValue()).toBe('00471182');
});

test('staff go on with what the device holds, and are asked only while it matters', async () => {
  const page = await open('tablet');
  await page.goto(`${inject('address')}?device=simulated`);
  await continueAs(page, 'SALES');
  // Its own heading goes as soon as its first row stands open beside it.
  await page.getByRole('heading', { name: 'Performance Dashboard' }).waitFor();
  await connect(page, 'offline');
  await page.getByRole('alertdialog', { name: 'Connection Lost' }).waitFor();
  await connect(page, 'online');
  // Nobody has answered: the return of the connection alone must take the question away.
  await expect.poll(() => page.getByRole('alertdialog').count()).toBe(0);

  await page.getByRole('tab', { name: 'Search' }).click();
  await page.goto(`${inject('address')}#activities/create?ACCT_TQ_LOC=TX13`);
  const subject = page.getByRole('textbox', { name: 'Subject' });
  await subject.fill('Ask for the drawings');
  await connect(page, 'offline');
  await answer(page, 'Connection Lost', 'Yes');
  await answer(page, 'Unsaved Changes', 'No');
  await expect.poll(() => tabs(page).count()).toBe(5);
  expect(await subject.inputValue()).toBe('Ask for the drawings');
  await connect(page, 'online');

  // The same loss a second time, now giving up the text. Where No kept the form and all five tabs,
  // Yes leads to the applications, and without the panel that a guest gets.
  await connect(page, 'offline');
  await answer(page, 'Connection Lost', 'Yes');
  await answer(page, 'Unsaved Changes', 'Yes');
  await page.getByRole('heading', { name: 'Applications' }).waitFor();
  expect(await page.getByRole('dialog', { name: 'No Connection' }).count()).toBe(0);
  await page.getByText('TQ Meetings').waitFor();
  await expect.poll(() => page.getByText('Activities').count()).toBe(0);
  await connect(page, 'online');
  await answer(page, 'Connection Found', 'Yes');
  await expect.poll(() => tabs(page).count()).toBe(5);

  // Nothing of theirs stays in the tabs that have come back.
  await page.getByRole('tab', { name: 'Home' }).click();
  await page.getByRole('heading', { name: 'Performance Dashboard' }).waitFor();
  await page.getByRole('button', { name: 'SIGN OUT', exact: true }).click();
  await answer(page, 'Sign Out?', 'Yes');
  await page.getByRole('button', { name: 'Bearings' }).waitFor();
});

test('staff whom the server doesn’t answer hear how to work with what the device holds', async () => {
  const page = await open('phone');
  await page.goto(`${inject('address')}?device=simulated`);
  await signIn(page, 'MANAGER');
  await answer(page, 'Notice', 'No');
  // This visit has to come while the server still answers: the last step expects 'Bottling Hall'
  // again when no request to the server gets a proper answer.
  await page.evaluate(() => (location.hash = 'qel/sites/4004'));
  await page.getByRole('heading', { name: 'Bottling Hall' }).first().waitFor();
  // The system has ended the application, and the network leads nowhere.
  await page.evaluate(() => sessionStorage.clear());
  await page.route(/torvek3/, (asked) => asked.abort());
  await page.goto(`${inject('address')}?device=simulated`);
  // Case matters here: 'SIGN IN' opens the form and 'Sign In' submits it. Where a name occurs more
  // than once, the last one in the document is taken.
  const tap = (name: string) => page.getByRole('button', { name, exact: true }).last().click();
  const fill = async () => {
    await page.getByRole('textbox', { name: 'Username' }).fill('MANAGER');
    await page.getByRole('textbox', { name: /^Password/ }).fill('Torvek26');
    await tap('Sign In');
  };
  await tap('SIGN IN');
  await fill();
  await page.getByRole('alertdialog').getByText('switch on its airplane mode').waitFor();
  await tap('OK');
  // Or to the page of a hotel.
  await page.route(/torvek3/, (asked) =>
    asked.fulfill({ contentType: 'text/html', body: '<h1>Welcome</h1>' }),
  );
  // Of two routes for the same pattern the newer one runs first, so this attempt gets a web page
  // with status 200 instead of a broken connection. The advice must be the same.
  await fill();
  await page.getByRole('alertdialog').getByText('switch on its airplane mode').waitFor();
  await tap('OK');
  await connect(page, 'offline');
  await answer(page, 'Connection Lost', 'Yes');
  await tap('Login');
  await page.getByRole('dialog', { name: 'No Connection' }).waitFor({ state: 'detached' });
  // The same entries that failed twice are accepted now, because the device itself reports that it
  // is offline. The route still answers with the web page.
  await fill();
  await page.getByRole('heading', { name: 'Applications' }).waitFor();
  await page.getByRole('button', { name: 'Plant Asset Management' }).click();
  await page.getByText('Bottling Hall').first().waitFor();
});

test('a page whose subject does not come stays at its address, and asks for it again', async () => {
  const page = await open('phone');
  await continueAs(page, 'SALES', 'alerts/list');
  await page.locator('.alerts-list-alerts .row').first().click();
  await page.getByText('Category').waitFor();
  // The first alert's address isn't known beforehand, so it is read from the page, without the '#'
  // that the loop puts back.
  const alert = new URL(page.url()).hash.slice(1);
  const subjects = [
    [alert, 'AlertsManagement.Alert', 'The alert', 'Category'],
    ['leads/40001/detail', 'LeadDetail', 'The lead', 'Lakeshore Cold Storage'],
    ['vendors/supplier/30414', 'SupplierProfile', 'The page', 'Supplier Information'],
    ['customer/detail/tx13/10000100_tx13', 'CustomerData', 'The page', 'Open Orders'],
    ['products/detail?itemNo=00100020', 'ProductDetail', 'The page', 'Availability'],
    ['qel/sites/4001', 'SynchronizeSite', 'The page', 'Paper Mill 1'],
  ] as const;
  for (const [hash, asked, what, content] of subjects) {
    const request = new RegExp(`${asked}$`);
    await page.route(request, (each) => each.fulfill({ status: 500 }));
    // Going to an address that differs only after the '#' wouldn't load the page anew; the blank
    // page in between makes sure that it does.
    await page.goto('about:blank');
    await page.goto(`${inject('address')}#${hash}`);
    await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click();
    await page.getByText(`${what} couldn’t be loaded.`).waitFor();
    expect(new URL(page.url()).hash).toBe(`#${hash}`);
    // The block must be gone before Retry, which then sends the same request to the server.
    await page.unroute(request);
    await page.getByRole('button', { name: 'Retry' }).click();
    await page.getByText(content).filter({ visible: true }).first().waitFor();
  }
});

test('the browser asks before a reload drops what was typed, and only then', async () => {
  const page = await open('phone');
  await continueAs(page, 'SALES', 'activities/create?ACCT_TQ_LOC=TX13');
  const subject = page.getByRole('textbox', { name: 'Subject' });
  await subject.click();
  await page.waitForLoadState('networkidle');
  await page.waitForTimeout(1000);
  const asked: string[] = [];
  // Once there is a listener, Playwright no longer dismisses dialogs by itself, and one left open
  // would block the page. To dismiss a beforeunload dialog means to stay.
  page.on('dialog', (dialog) => {
    asked.push(dialog.type());
    void dialog.dismiss();
  });
  // What asks comes after the first page: nobody has typed anything by then.
  const asks = page.waitForResponse(/watch-pages/);
  await page.reload();
  await asks;
  // A browser shows this dialog only if the user has touched the page since it loaded. The click
  // rules that out as the reason for the silence checked below.
  await subject.click();
  await page.waitForTimeout(1000);
  expect(asked).toEqual([]);
  await subject.fill('Ask for the drawings');
  // The page stays behind the telephone.
  await page.evaluate(() => location.assign('tel:5550100'));
  await page.waitForTimeout(500);
  expect(asked).toEqual([]);
  // Started from within the page, since `page.reload()` would wait for a load that the dismissal
  // prevents.
  await page.evaluate(() => location.reload());
  await expect.poll(() => asked).toEqual(['beforeunload']);
  expect(await subject.inputValue()).toBe('Ask for the drawings');
});

test('the browser asks before a reload drops a quantity that hasn’t reached the order yet', async () => {
  const page = await open('tablet');
  await continueAs(page, 'SALES', 'products/detail?itemNo=00106735');
  const tap = (name: string) => page.getByRole('button', { name, exact: true }).click();
  await tap('Add to Cart');
  await tap('OK');
  await page.getByRole('tab', { name: 'Order' }).click();
  // What asks comes after the first page.
  await page.waitForFunction(() =>
    performance.getEntriesByType('resource').some(({ name }) => name.includes('watch-pages')),
  );
  let asked = 0;
  page.on('dialog', (dialog) => {
    asked++;
    void dialog.dismiss();
  });
  // The reload has to follow at once: when the quantity has reached the order, there is nothing
  // left to ask about. The subtotal awaited at the end, such as $1,040.00, shows that it was still
  // sent after the dismissal.
  await page.locator('.order-line input[name=qty]').fill('52');
  await page.evaluate(() => location.reload());
  await expect.poll(() => asked).toBe(1);
  // It goes on meanwhile.
  await page
    .getByText(/Subtotal:\s*\$1,/)
    .filter({ visible: true })
    .waitFor();
});

test('whoever comes back after hours is offered a newer build, but not while that would drop what they have typed', async () => {
  const page = await open('phone', 'contact/contact');
  const update = page.getByRole('alertdialog', { name: 'Application Update' });
  const name = page.getByRole('textbox', { name: 'Name', exact: true });
  let build = 'newer';
  await page.route(/version\.json/, (asked) => asked.fulfill({ json: { build } }));
  // Each call sleeps again before it looks, so polling it means coming back several times, not
  // looking several times after one absence.
  const isOffered = async () => {
    await sleep(page, 61);
    return (await update.count()) > 0;
  };
  await expect.poll(isOffered).toBe(true);
  await update.getByRole('button', { name: 'No' }).click();
  // Another build than the one just refused, so that the refusal can't be why no offer comes while
  // the name is filled in. The route reads `build` at each request.
  build = 'newest';
  await name.fill('Ann Lee');
  for (let hours = 0; hours < 3; hours++) {
    expect(await isOffered()).toBe(false);
    await page.waitForTimeout(200);
  }
  await name.fill('');
  await expect.poll(isOffered).toBe(true);
});

test('what a moment without a connection has kept away comes by itself', async () => {
  const page = await open('tablet');
  const scripts = /assets\/.*js/;
  const missed = page.waitForEvent('requestfailed');
  await page.route(scripts, (asked) => asked.abort());
  // The block is lifted only after at least one script has failed; the wait began before the route
  // was set, so that the first failure isn't missed.
  await missed;
  await page.unroute(scripts);
  await page.waitForTimeout(4000);
  await page.evaluate(() => location.assign('#contact/quote'));
  await page.getByRole('textbox', { name: 'Part Number' }).fill('00471182');
  await untilGuarded(page);
  const question = page.waitForEvent('dialog');
  // Not awaited, because the call can't finish while the dialog is open, and its failure is
  // swallowed in case the page goes away. That the dialog comes at all shows that the script
  // behind it was loaded after all.
  void page.evaluate(() => location.reload()).catch(() => {});
  await (await question).dismiss();
});

test('what can not be loaded for a tap says so, and comes with the next one', async () => {
  const page = await open('phone');
  const press = (name: string) => page.getByRole('button', { name, exact: true }).first().press('Enter');
  const [buyer, saving] = ['buyer@lonestar.example', 'costsavings/item/20800/tx13'];
  const taps = [
    [buyer, 'products?searchTerm=halvorn%206205%20c3', 'current', ['Add To Cart'], 'added to the cart'],
    [buyer, 'products/detail?itemNo=00100020', 'current', ['Add to Cart'], 'added to the cart'],
    ['SALES', saving, 'sign-item', ['Actions', 'Sign Cost Savings'], 'Print Name'],
    ['SALES', saving, 'email-receipt', ['Actions', 'Request Receipt'], 'Email Receipt'],
  ] as const;
  for (const [person, hash, script, names, result] of taps) {
    const missing = new RegExp(`/${script}-.*js`);
    await page.route(missing, (asked) => asked.abort());
    // The block is set before the page opens, so that a script fetched ahead of the tap fails as
    // well.
    await continueAs(page, person, hash);
    for (const name of names) await press(name);
    const message = page.getByRole('alertdialog').filter({ hasText: 'There was a problem loading the data' });
    await message.getByRole('button', { name: 'OK' }).click();
    await page.unroute(missing);
    // The whole chain is pressed again, from 'Actions' on where there is a menu, and without a
    // reload in between.
    for (const name of names) await press(name);
    await page.getByText(result).first().waitFor();
  }
});

// An empty person means a guest, who gets there by the hash alone. The last entry of a row matches
// only what the library itself puts on the page once it runs: Leaflet's marker, or the style that
// signature_pad sets on its canvas.
test.each([
  ['a map', '', 'locations/branches/1/TX?branch=TX13', 'leaflet', [], '.leaflet-marker-icon'],
  [
    'the glass for a signature',
    'SALES',
    'costsavings/item/20800/tx13',
    'signature_pad',
    ['Actions', 'Sign Cost Savings', 'Draw the signature'],
    '.signature-sheet canvas[style*=touch-action]',
  ],
] as const)('%s works once the connection is back', async (_what, person, hash, script, names, working) => {
  const page = await open('phone');
  const missing = new RegExp(`/${script}-.*js`);
  let refusals = 0;
  await page.route(missing, (asked) => {
    refusals++;
    return asked.abort();
  });
  if (person) await continueAs(page, person, hash);
  else await page.evaluate((to) => (location.hash = to), hash);
  for (const name of names) await page.getByRole('button', { name, exact: true }).first().press('Enter');
  // The browser asks for it beforehand, and then where it is needed.
  await expect.poll(() => refusals, { timeout: 30_000 }).toBeGreaterThan(2);
  // By now at least three requests have been refused. Nothing is pressed or reloaded afterwards,
  // so the page has to try again by itself.
  await page.unroute(missing);
  await page.locator(working).first().waitFor();
});

// The second answer has status 200 but isn't a script, so a look at the status alone wouldn't tell
// that the script is missing.
test.each<[agent: string, trouble: string, answer: (asked: Route) => Promise<void>]>([
  ['Firefox/130.0', 'a broken line', (asked) => asked.abort()],
  ['Chrome/150.0.0.0', 'a page for maintenance', (asked) => asked.fulfill({ contentType: 'text/html' })],
])(
  '%s, which never asks again for a script in whose place came %s, imports one only once it is there',
  async (value, _trouble, answer) => {
    const page = await open('phone');
    const address = page.url();
    // What the first page still asks for doesn't count.
    await page.goto('about:blank');
    // `{ value }` serves as the property descriptor itself. The script runs before those of the
    // page, from the next navigation on, so the application sees this user agent from its start.
    await page.addInitScript((told) => Object.defineProperty(navigator, 'userAgent', told), { value });
    const missing = /\/(icons|open-page)-.*js/;
    const asked = new Set<string>();
    await page.route(missing, (each) => {
      asked.add(`${each.request().resourceType()} ${missing.exec(each.request().url())![1]}`);
      return answer(each);
    });
    await page.goto(address);
    const signIn = page.getByRole('button', { name: 'SIGN IN' });
    await signIn.click();
    const message = page.getByRole('alertdialog').filter({ hasText: 'There was a problem loading the data' });
    await message.getByRole('button', { name: 'OK' }).click();
    // An import would be listed as 'script icons' or 'script open-page'. Only 'fetch' entries may
    // appear, so neither was imported while it was missing, and the next tap can still import them
    // in the same document. The set drops repeats, and sorting makes the order of arrival
    // irrelevant.
    expect([...asked].toSorted()).toEqual(['fetch icons', 'fetch open-page']);
    await page.unroute(missing);
    await signIn.click();
    await page.getByRole('heading', { name: 'Sign In' }).waitFor();
  },
);
