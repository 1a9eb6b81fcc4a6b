/*
 * Drives two tabs of one browser against the running application and checks what an act in one
 * does to the other: sign-in and sign-out, choice of account, cart, contacts and branch. A test
 * opens its first tab with `open` and the second with `openTab`, acts in one and waits in the
 * other for a dialog or text. Both tabs share cookies and local storage, but each has a session
 * storage of its own, where `person` looks. Much depends on order: whatever proves that news has
 * arrived is awaited before anything is read at once.
 */
import type { Page } from 'playwright-core';
import { expect, inject, test } from 'vitest';
import { open, signIn, sleep } from './application';

/**
 * The exact match heeds case, so “Sign In” doesn't find “SIGN IN”. Where several buttons match,
 * the last in the document is taken, as Playwright refuses to click an ambiguous one.
 */
const tap = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().click();
/**
 * Matches part of a name, too: “Signed In” would also find “Signed In Elsewhere”.
 */
const dialog = (page: Page, name: string) => page.getByRole('alertdialog', { name });

/**
 * The new tab must come from the same context: another context would share neither cookies nor
 * storage, and the tabs would know nothing of each other.
 */
async function openTab(page: Page) {
  const tab = await page.context().newPage();
  await tab.goto(inject('address'));
  return tab;
}

/** As the page will know them after a reload. */
const person = (page: Page) =>
  page.evaluate(() => JSON.parse(sessionStorage.getItem('userData')!).userID ?? null);

test('every tab of a browser goes on with whoever signs in, and with the account they choose', async () => {
  const first = await open('phone');
  const second = await openTab(first);
  await signIn(second, 'plants@lonestar.example');
  await dialog(first, 'Signed In').getByText('PLANTS@LONESTAR.EXAMPLE has signed in').waitFor();
  await tap(first, 'OK');
  await first.getByRole('button', { name: 'SIGN OUT', exact: true }).waitFor();

  await second.goto(`${inject('address')}#myaccount`);
  await second.getByRole('button', { name: 'Account: Lone Star Paper Company' }).click();
  await tap(second, 'Change');
  await second.getByRole('listitem').filter({ hasText: '10000200' }).click();
  // A locator looks anew at each use, so this one also finds the message about the second change.
  const changed = dialog(first, 'Account Changed');
  await changed.getByText("O'Reilly's Mill & Gin (10000200)").waitFor();
  // Whoever comes back later reads of the last one only.
  await tap(second, 'Change');
  await second.getByRole('listitem').filter({ hasText: '10000100' }).click();
  await changed.getByText('(10000100)').waitFor();
  // Nobody has confirmed the message about 10000200 when the one about 10000100 arrives. A count
  // of 2 would mean that messages pile up.
  await expect.poll(() => first.locator('.message-box').count()).toBe(1);
});

test('a guest sends what they are writing to the company, although somebody signs in in another tab', async () => {
  const first = await open('phone');
  await first.goto(`${inject('address')}#contact/contact`);
  const write = (name: string, text: string) => first.getByRole('textbox', { name }).last().fill(text);
  // Written before the sign-in, while name and email follow after it: a form drawn anew in between
  // would lose this text, and the request below would show it.
  await write('Comments', 'Where is the key?');
  const second = await openTab(first);
  await signIn(second, 'plants@lonestar.example');
  await write('Name', 'Ida Marlowe');
  await write('Email', 'ida@example.com');
  for (const field of ['Company', 'Phone', 'Address', 'City', 'State', 'Zip Code']) await write(field, '12');
  // Listening begins before the tap, since a request that leaves earlier would be missed. It is
  // awaited only afterwards.
  const sent = first.waitForRequest(/contact\.torvekIndustries/);
  await tap(first, 'Send');
  expect(new URLSearchParams((await sent).postData()!).get('comments')).toBe('Where is the key?');
  // They read both, although the second comes before they have read the first.
  for (const name of ['Signed In', 'Success'])
    await dialog(first, name).getByRole('button', { name: 'OK' }).click();
  await first.getByRole('button', { name: 'SIGN OUT', exact: true }).waitFor();
});

test('a guest sends what they think of a product, although somebody signs in in another tab', async () => {
  const first = await open('phone', 'products/detail?itemNo=00106735');
  await tap(first, 'Leave Feedback');
  await first.getByRole('textbox', { name: 'Leave a comment' }).fill('Which seal?');
  const second = await openTab(first);
  await signIn(second, 'plants@lonestar.example');
  await first.getByRole('textbox', { name: 'Email Address' }).fill('ida@example.com');
  // The body is form-encoded, so “Which seal?” travels with a plus for its space. Requests without
  // a body give null and don't match.
  const sent = first.waitForRequest((request) => !!request.postData()?.includes('Which+seal'));
  await tap(first, 'Send');
  await sent;
  for (const name of ['Signed In', 'Feedback Submitted'])
    await dialog(first, name).getByRole('button', { name: 'OK' }).click();
});

/**
 * Answers at once, without waiting: callers first wait for a dialog or button that marks the new
 * state. Text that is in the document but hidden doesn't count.
 */
const reads = (page: Page, text: string) =>
  page
    .getByText(text)
    .filter({ visible: true })
    .count()
    .then((count) => count > 0);

test('a page is hidden, and opens no other, while another tab has signed out or the idle person may be gone', async () => {
  const first = await open('tablet');
  // Changing only the hash keeps the document, so the application moves on without a reload.
  const toCustomer = (page: Page) => page.evaluate(() => (location.hash = 'customer/contacts/TX13/10000100'));
  await signIn(first, 'SALES');
  await toCustomer(first);
  await first.getByText('Kimberly').first().waitFor();
  const second = await openTab(first);
  await tap(second, 'SIGN OUT');
  await tap(second, 'Yes');
  await dialog(first, 'Signed Out').waitFor();
  expect(await reads(first, 'Kimberly')).toBe(false);
  expect(await first.getByRole('main').count()).toBe(0);
  // The title, too, could tell whose page was open.
  expect(await first.title()).toBe('Torvek');
  await first.evaluate(() => (location.hash = 'privacy'));
  // Absence can't be waited for. Without this pause the check would pass before a page had any
  // chance to open.
  await first.waitForTimeout(500);
  expect(await first.getByText('Personal information we collect').count()).toBe(0);
  await first.getByRole('textbox', { name: 'Enter Password' }).fill('Torvek26');
  await tap(first, 'Sign In');
  // The address that was set while the page was hidden takes effect after the sign-in.
  await first.getByText('Personal information we collect').waitFor();
  // As long as it slides in, “Back” leads nowhere.
  await first.getByText('Kimberly').first().waitFor({ state: 'hidden' });
  await first.waitForTimeout(500);
  await first.goBack();
  await first.getByText('Kimberly').first().waitFor();
  await expect.poll(() => first.title()).toContain('Contacts');
  await second.close();

  await sleep(first, 20.1);
  expect(await reads(first, 'Kimberly')).toBe(false);
  await dialog(first, 'Notice').waitFor();
  await tap(first, 'Yes');
  await first.getByText('Kimberly').first().waitFor();
  await sleep(first, 8 * 60);
  expect(await reads(first, 'Kimberly')).toBe(false);
  await first.getByRole('button', { name: 'SIGN IN', exact: true }).waitFor();
  // Read before and after the button appears, so that the customer's page doesn't show again along
  // with it.
  expect(await reads(first, 'Kimberly')).toBe(false);
});

test('somebody else in another tab takes over only after a word, and nothing that was typed is lost', async () => {
  const first = await open('tablet');
  await signIn(first, 'plants@lonestar.example');
  const second = await openTab(first);
  await first.getByRole('tab', { name: 'Search' }).click();
  const keyword = first.getByRole('textbox', { name: /^Keyword/ }).last();
  await keyword.fill('ball bearing');

  await tap(second, 'SIGN OUT');
  await tap(second, 'Yes');
  await dialog(first, 'Signed Out').waitFor();
  await signIn(second, 'quotes@bluewater.example');
  await dialog(first, 'Signed In Elsewhere').getByText('go on as QUOTES@BLUEWATER.EXAMPLE').waitFor();
  // The owner of the first tab signs in again instead of going on as the other person. That turns
  // the question round: now the second tab is asked.
  await first.getByRole('textbox', { name: 'Enter Password' }).fill('Torvek26');
  await tap(first, 'Sign In');
  await dialog(first, 'Signed In Elsewhere').waitFor({ state: 'detached' });
  expect([await keyword.inputValue(), await person(first)]).toEqual([
    'ball bearing',
    'PLANTS@LONESTAR.EXAMPLE',
  ]);

  await dialog(second, 'Signed In Elsewhere').waitFor();
  await tap(second, 'Cancel');
  await expect.poll(() => person(second)).toBe('PLANTS@LONESTAR.EXAMPLE');
  await tap(second, 'SIGN OUT');
  await tap(second, 'Yes');
  await dialog(first, 'Signed Out').waitFor();
  // The sign-out must hold after a reload as well, not only in the dialog.
  await first.reload();
  await first.getByRole('button', { name: 'SIGN IN', exact: true }).waitFor();
});

test('a cart that was left joins what its owner brings along, once in every tab', async () => {
  const first = await open('phone');
  // Gives pairs of name and quantity, the latter as text, for visible lines only. It doesn't wait,
  // so callers poll.
  const lines = (page: Page) =>
    page
      .locator('.order-line')
      .filter({ visible: true })
      .evaluateAll((all) =>
        all.map((line) => [
          line.querySelector('.name')!.textContent,
          line.querySelector<HTMLInputElement>('input[name=qty]')!.value,
        ]),
      );
  const add = async (itemNo: string) => {
    await first.goto(`${inject('address')}#products/detail?itemNo=${itemNo}`);
    // With one page only.
    await first.reload();
    await tap(first, 'Add to Cart');
    await first.getByText('Item added to the cart successfully').waitFor();
    await tap(first, 'OK');
  };
  await signIn(first, 'plants@lonestar.example');
  await add('00106531');
  await add('00106735');

  // The browser was closed, and has forgotten the session.
  const context = first.context();
  // Read before all cookies are cleared, then put back: this one outlasts the closed browser, the
  // others don't.
  const company = (await context.cookies()).filter(({ name }) => name === 'practice');
  await context.clearCookies();
  await context.addCookies(company);
  await first.evaluate(() => sessionStorage.clear());
  await first.reload();
  await first.getByRole('button', { name: 'SIGN IN', exact: true }).waitFor();
  await add('00106531');
  await first.goto(`${inject('address')}#cart`);
  await expect.poll(() => lines(first)).toEqual([['Halvorn 6205', '1']]);

  const second = await openTab(first);
  await second.goto(`${inject('address')}#cart`);
  await expect.poll(() => lines(second)).toEqual([['Halvorn 6205', '1']]);
  await signIn(second, 'plants@lonestar.example');
  await tap(first, 'OK');
  for (const tab of [first, second]) {
    await tab.getByRole('tab', { name: 'Cart' }).click();
    // One 6205 was left and one brought along, which makes 2. If both tabs did the joining, it
    // would come to 3.
    await expect
      .poll(() => lines(tab))
      .toEqual([
        ['Halvorn 6205', '2'],
        ['Halvorn 6205-2RS C3', '1'],
      ]);
  }
});

test('what is changed in one tab shows in the others', async () => {
  const first = await open('phone');
  await signIn(first, 'SALES');
  const second = await openTab(first);
  // What tells the others comes after all that a tab needs itself.
  for (const tab of [first, second])
    await tab.waitForFunction(() =>
      performance.getEntriesByType('resource').some(({ name }) => name.includes('watch-pages')),
    );
  await first.goto(`${inject('address')}#customer/contacts/TX13/10000100`);
  const contact = first.locator('.customer-list-contacts .row').filter({ hasText: 'Kimberly' });
  await contact.waitFor();
  await second.evaluate(() => (location.hash = 'customer/contacts/TX13/10000100'));
  const remove = second
    .locator('.swiped')
    .filter({ hasText: 'Kimberly' })
    .getByRole('button', { name: 'Remove' });
  // Focus and Enter reach the button without a swipe.
  await remove.focus();
  await remove.press('Enter');
  await tap(second, 'Yes');
  await expect.poll(() => contact.count()).toBe(0);
});

test('what managers read in one tab stays when an order leads to a branch in another one', async () => {
  const first = await open('tablet');
  await signIn(first, 'REGION');
  const second = await openTab(first);
  await second.evaluate(() => (location.hash = 'leads/list'));
  await second.locator('.master .row', { hasText: 'Open - ' }).first().click();
  // Remembering the address before the lead is open would keep that of the list.
  await expect.poll(() => second.url()).toMatch(/leads\/\d+\/detail$/);
  const lead = second.url();
  const asked: (string | null)[] = [];
  // Attached only once the lead is open, so that requests which led there don't count. An empty
  // list at the end means that the leads weren't asked for again.
  second.on('request', (request) => {
    if (request.url().endsWith('LeadsList'))
      asked.push(new URLSearchParams(request.postData()!).get('TQ_LOC'));
  });
  await first.evaluate(() => (location.hash = 'customer/detail/TX13/10000100_TX13'));
  await tap(first, 'Add Quote/Order');
  await dialog(second, 'Location Changed').getByRole('button', { name: 'OK' }).click();
  expect([second.url(), asked]).toEqual([lead, []]);
});
