/*
 * Checks what staff keep when they change their location, reload, go back or sign in. Several
 * tests abort, answer or hold back chosen requests, to catch the application in moments that a
 * quick server would hide. Such a route has to be in place before the step that causes the
 * request, and it is lifted where the application is expected to recover by itself. Every test
 * opens a page of its own.
 */
import { expect, test } from 'vitest';
import { continueAs, holdBack, open } from './application';

test.each(['phone', 'tablet'] as const)('staff change their location, on a %s', async (size) => {
  const page = await open(size);
  await continueAs(page, 'REGION', 'more');
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  await page.getByRole('heading', { name: 'Applications' }).waitFor();
  await button('RG13').click();
  const list = page.locator('.location-selector');
  await list.getByRole('heading', { name: 'Southwest Division' }).waitFor();
  await list.getByText('RG13 - Lone Star').click();
  await button('Set TX13').click();
  await button('TX13').waitFor();
  await list.waitFor({ state: 'detached' });
  await page.getByRole('heading', { name: 'Applications' }).waitFor();
  // The list of locations leaves no trace in the address once a choice is made.
  expect(new URL(page.url()).hash).toBe('#more');

  await button('TX13').click();
  await list.waitFor();
  // The browser's back closes the open list without leaving the page beneath it, so the hash stays
  // `#more`.
  await page.goBack();
  await list.waitFor({ state: 'detached' });
  expect(new URL(page.url()).hash).toBe('#more');

  await button('TX13').click();
  const search = page.getByRole('textbox', { name: 'What location are you looking for?' });
  await search.fill('nowhere');
  // The field turns what is typed into capitals, which is why "rg13" further down is accepted as
  // RG13.
  expect(await search.inputValue()).toBe('NOWHERE');
  await button('Set Location').click();
  // The button needs no name because the dialog has just one; Playwright refuses to click when
  // several match.
  await page.getByRole('alertdialog', { name: 'Invalid Location' }).getByRole('button').click();
  await search.fill('rg13');
  await search.press('Enter');
  await button('RG13').waitFor();

  await page.reload();
  await page.getByRole('heading', { name: 'Applications' }).waitFor();
  await button('RG13').waitFor();
  // The logo leads home, also to the person's own location.
  await button('Torvek, to the first page').click();
  await page.getByRole('heading', { name: 'Performance Dashboard' }).waitFor();
});

test('what staff are typing above their search outlives a change of location', async () => {
  const page = await open('phone');
  await continueAs(page, 'REGION', 'search');
  await page.getByRole('tab', { name: 'Customer' }).waitFor();
  // Only the hash differs from the current address, so the browser stays in the loaded document
  // instead of starting the application anew.
  await page.goto(new URL('#customer/contacts/TX13/10000100', page.url()).href);
  await page.getByRole('button', { name: 'Add Contact' }).click();
  const name = page.getByLabel('Contact Name', { exact: true });
  const moveTo = async (location: string) => {
    // This button is found by its place, as its name is the current location and changes with each
    // move.
    await page.locator('.toolbar .button').first().click();
    await page.getByRole('textbox', { name: 'What location are you looking for?' }).fill(location);
    await page.getByRole('button', { name: 'Set Location' }).click();
    await page.getByRole('button', { name: location, exact: true }).waitFor();
    await page.locator('.location-selector').waitFor({ state: 'detached' });
  };
  await name.fill('Ada Byron');
  // Nor does anybody read of an error where its code comes late.
  await page.route(/search-elsewhere/, (asked) => asked.abort(), { times: 2 });
  await moveTo('TX13');
  // A form that is wrongly replaced might vanish only a moment after the move, so the text is
  // looked at after a pause.
  await page.waitForTimeout(300);
  expect(await name.inputValue()).toBe('Ada Byron');
  await name.fill('');
  await moveTo('RG13');
  await page.getByRole('tab', { name: 'Customer' }).waitFor();
});

test('staff who go on with an older build are asked once when they change their location', async () => {
  const page = await open('phone');
  await continueAs(page, 'REGION', 'search');
  await page.getByRole('tab', { name: 'Customer' }).waitFor();
  // Together the two routes imitate a server that has moved on to another build: it names a build
  // other than the running one, and a piece of code that the running one still asks for is gone.
  await page.route(/version\.json/, (asked) => asked.fulfill({ json: { build: 'newer' } }));
  await page.route(/search-elsewhere/, (asked) => asked.fulfill({ status: 404 }));
  await page.getByRole('button', { name: 'RG13', exact: true }).click();
  await page.getByRole('textbox', { name: 'What location are you looking for?' }).fill('TX13');
  await page.getByRole('button', { name: 'Set Location' }).click();
  const update = page.getByRole('alertdialog', { name: 'Application Update' });
  await update.getByRole('button', { name: 'No' }).click();
  await page.getByRole('tab', { name: 'Home' }).click();
  // Missing code is asked for again every two seconds.
  await page.waitForTimeout(3000);
  expect(await update.count()).toBe(0);
});

test('the browser leads back from a covering page to the one that it covers', async () => {
  const page = await open('phone');
  await continueAs(page, 'SALES', 'login');
  await page.getByRole('heading', { name: 'Sign In' }).waitFor();
  await page.getByRole('button', { name: 'TX13' }).click();
  // The sign-in page has to be out of sight before the browser goes back, or the last wait would
  // be met by the page that hasn't left yet.
  await page.getByRole('heading', { name: 'Sign In' }).waitFor({ state: 'hidden' });
  await page.goBack();
  await page.getByRole('heading', { name: 'Sign In' }).waitFor();
});

test('on a tablet the first page of staff takes the place of the guest’s in the history', async () => {
  const page = await open('tablet');
  // Signs in by hand, starting from the guest's first page, because the test is about the history
  // entry of that very page.
  await page.getByRole('button', { name: 'SIGN IN', exact: true }).click();
  await page.getByRole('textbox', { name: 'Username' }).fill('SALES');
  await page.getByRole('textbox', { name: /^Password/ }).fill('Torvek26');
  await page.getByRole('button', { name: 'Sign In', exact: true }).click();
  await page.locator('.master [aria-current=true]').waitFor();
  // `entry` is a number that the application keeps in the history state. It is still 0 when the
  // first page of staff has replaced the guest's; a page added behind it would not be the first
  // entry.
  await expect.poll(() => page.evaluate(() => history.state.entry)).toBe(0);
});

test('a tab whose page could not be fetched gets it once there is a connection again', async () => {
  const page = await open('phone');
  await continueAs(page, 'SALES');
  await page.route(/applications-page/, (asked) => asked.abort());
  // The reload throws away code that the page may already have loaded, so that it has to be
  // fetched while the route aborts it.
  await page.reload();
  await page.getByRole('tab', { name: 'More' }).click();
  await page.getByRole('tabpanel', { name: 'More' }).getByText('Loading...').waitFor();
  // Nobody taps again after this. The waiting tab has to ask for its page once more on its own.
  await page.unroute(/applications-page/);
  await page.getByRole('heading', { name: 'Applications' }).waitFor();
});

test('staff who reload the page twice in a row stay signed in', async () => {
  const page = await open('phone');
  await continueAs(page, 'SALES');
  await page.getByText('Daily').first().waitFor();
  // A handler that does nothing leaves the request without an answer, so the second reload arrives
  // while the first is still asking for the status.
  await page.route(/checkStatus/, () => {});
  // The wait begins before the reload, as the request could otherwise pass unnoticed.
  const asked = page.waitForRequest(/checkStatus/);
  await page.reload();
  await asked;
  await page.unroute(/checkStatus/);
  await page.reload();
  await page.getByRole('heading', { name: 'Sales Dashboard' }).waitFor();
});

test('nobody is offered to sign in before it is known who continues', async () => {
  const page = await open('phone');
  await continueAs(page, 'SALES');
  await page.getByText('Daily').first().waitFor();
  const deliver = await holdBack(page, /checkStatus/);
  await page.reload();
  await page.getByText('Loading...').filter({ visible: true }).first().waitFor();
  // The answer about the session is still held back here, so this looks at just the time in which
  // nobody is known yet. Only `deliver` lets the answer through.
  expect(await page.getByRole('button', { name: 'SIGN IN' }).count()).toBe(0);
  await deliver();
  await page.getByRole('button', { name: 'SIGN OUT' }).waitFor();
});

test('an expired session asks for the password also when the code for it comes only later', async () => {
  const page = await open('phone');
  await page.route(/sign-in-dialog/, (asked) => asked.abort());
  // The dialog's code is already requested before any session has expired. Waiting for that
  // attempt, which fails, makes sure that the code is missing when it is needed.
  const prepared = page.waitForRequest(/sign-in-dialog/);
  await continueAs(page, 'SALES', 'search');
  await prepared;
  // Sent from within the page, so that the request carries the cookies of its session.
  await page.evaluate(() => fetch('/torvek3/practice/expire', { method: 'POST' }));
  // Set up only after the early attempt, so that it catches a new request, the one that follows
  // the expiry. With that one made, the route is lifted and the dialog has to appear without
  // another search.
  const again = page.waitForRequest(/sign-in-dialog/);
  const keyword = page.getByRole('textbox', { name: /^Keyword/ });
  await keyword.fill('ball bearing');
  await keyword.press('Enter');
  await again;
  await page.unroute(/sign-in-dialog/);
  await page.getByRole('alertdialog', { name: 'Session Expired' }).waitFor();
});
