/*
 * Lets several people use one browser after another and checks that none meets what the one before
 * left: searches, cart, forms, counts, meetings or addresses. The tests share a browser context,
 * and with it cookies and storage, across sign-outs, closed pages and reloads, because that is
 * where traces could remain. Some go the other way and check that people do get back what is their
 * own. Checks that something is absent come after a wait for something present, or after a fixed
 * pause, since they would otherwise pass too early.
 */
import type { Page } from 'playwright-core';
import { expect, inject, test } from 'vitest';
import { continueAs, fillSignIn, holdBack, open, signIn, sleep } from './application';

const tap = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().click();
/**
 * Pages that were left can still be in the document, so only the visible field counts.
 */
const keyword = (page: Page) => page.getByRole('textbox', { name: /^Keyword/ }).filter({ visible: true });
const comments = (page: Page) => page.getByRole('textbox', { name: 'Comments' }).last();
const showTab = (page: Page, name: string) => page.getByRole('tab', { name }).click();
/**
 * Changes the hash without loading the document, so what the application holds in memory stays.
 * That is what these tests need in order to find leftovers.
 */
const goTo = (page: Page, hash: string) => page.evaluate((to) => (location.hash = to), hash);

/** The device also offers to know their finger. */
async function begin(page: Page, name: string) {
  await signIn(page, name);
  const fingerprint = page.getByRole('alertdialog', { name: 'Notice' });
  // The offer is expected only where the address asks for the simulated device. Elsewhere the
  // click would wait for a dialog in vain.
  if (page.url().includes('simulated')) await fingerprint.getByRole('button', { name: 'No' }).click();
}

async function count(page: Page, name: string) {
  await page.getByRole('link', { name }).click();
  await page.getByText('Item 1 of').waitFor();
  // Keys in 1 and 2 for the first item and moves on to the second, which leaves a count that is
  // begun but not finished.
  for (const key of ['1', '2', 'Next']) await tap(page, key);
  await page.getByText('Item 2 of').waitFor();
}

/** What everybody finds who comes to a device that somebody else has used. */
async function expectNothingOfOthers(page: Page, isGuest = false) {
  await showTab(page, 'Search');
  await expect.poll(() => keyword(page).inputValue()).toBe('');
  await showTab(page, 'Cart');
  await page.getByText('There are currently no items in your cart').waitFor();
  // The order matters: appfeedback comes last, and the refusals below are expected to lead back to
  // it.
  const forms = { 'contact/contact': 'Contact Form', appfeedback: 'Provide Feedback' };
  for (const [hash, title] of Object.entries(forms)) {
    await goTo(page, hash);
    await page.getByRole('heading', { name: title }).waitFor();
    await expect.poll(() => comments(page).inputValue()).toBe('');
  }
  await goTo(page, 'meetings/4200');
  const question = page.getByRole('alertdialog', { name: 'Enter Meeting Key' });
  // The question has to come even if the person before has already entered this meeting with its
  // key.
  await question.waitFor();
  await page.goBack();
  await question.waitFor({ state: 'detached' });
  // A guest is asked to sign in and cancels, while somebody signed in is just turned away. Both
  // must end on the feedback page, where they were before. The count is refused to guests only.
  for (const hash of ['qel/sites', 'qel/sites/4004', ...(isGuest ? ['count'] : [])]) {
    await goTo(page, hash);
    const refusal = page.getByRole('group', { name: 'Sign In' });
    if (isGuest) await refusal.getByRole('button', { name: 'Cancel' }).click();
    await refusal.waitFor({ state: 'detached' });
    await expect.poll(() => new URL(page.url()).hash).toBe('#appfeedback');
  }
  if (isGuest) return;
  await goTo(page, 'count');
  const untouched = page.getByRole('img', { name: 'Not on this device' });
  // Four marks and four links together mean that no count on the list has been kept from somebody
  // else.
  await expect.poll(() => untouched.count()).toBe(4);
  expect(await page.getByRole('link', { name: 'Count Type' }).count()).toBe(4);
}

test('three people share a device, and none sees what was another one’s', async () => {
  let page = await open('phone');
  // The context outlives the page, so the next page starts with the same cookies and storage.
  const context = page.context();
  await page.goto(`${inject('address')}?device=simulated`);
  await begin(page, 'MANAGER');
  await goTo(page, 'qel/sites/4004');
  await page.getByRole('heading', { name: 'Bottling Hall' }).first().waitFor();
  await goTo(page, 'count');
  await count(page, 'Aisle C');
  // The manager doesn't sign out and leaves a count half done. Whoever comes next must find
  // neither that count nor the site.
  await page.close();

  page = await context.newPage();
  await page.goto(`${inject('address')}?device=simulated`);
  await begin(page, 'buyer@lonestar.example');
  await expectNothingOfOthers(page);
  await count(page, 'Press Room Cabinet');
  await tap(page, 'Done');
  await tap(page, 'Save for Later');
  await goTo(page, 'meetings/4200');
  await page.getByRole('textbox', { name: 'Email Address' }).fill('linda@lonestar.example');
  await page.getByRole('textbox', { name: 'Meeting Key' }).fill('FORUM26');
  await tap(page, 'Sign In');
  await page.getByRole('heading', { name: 'Maintenance Forum' }).waitFor();
  await goTo(page, 'products/detail?itemNo=00106531');
  await tap(page, 'Add to Cart');
  await tap(page, 'OK');
  // From here on the name stands in the address, in the search field and in an unsent comment,
  // three places from which it could show.
  await goTo(page, 'products?searchTerm=for+Linda');
  await page.getByRole('heading', { name: 'Search Results' }).waitFor();
  await showTab(page, 'Search');
  await keyword(page).fill('for Linda');
  await goTo(page, 'contact/contact');
  await comments(page).fill('Linda writes');
  await sleep(page, 8 * 60);
  // What she wrote waits for her, unseen, until somebody else needs the device.
  await tap(page, 'Cancel');
  await page.getByRole('alertdialog', { name: 'Unsaved Changes' }).waitFor();
  // Counting doesn't wait, so it comes after the dialog is there. Otherwise it could find nothing
  // simply because nothing had been drawn yet.
  expect(await page.getByText('Linda').filter({ visible: true }).count()).toBe(0);
  await tap(page, 'Yes');
  await page.getByRole('button', { name: 'SIGN IN', exact: true }).waitFor();
  expect(await page.getByText('Linda').filter({ visible: true }).count()).toBe(0);
  await expectNothingOfOthers(page, true);

  await begin(page, 'shop@hallrepair.example');
  await expectNothingOfOthers(page);
});

test('the browser’s buttons lead nobody to what somebody else has looked for', async () => {
  const page = await open('phone');
  await begin(page, 'buyer@lonestar.example');
  for (const word of ['for+Linda', 'Lindas+pump']) {
    await goTo(page, `products?searchTerm=${word}`);
    // The plus sign stands for a space in a query, so for+Linda has to appear in the field as for
    // Linda.
    await expect.poll(() => keyword(page).last().inputValue()).toBe(word.replace('+', ' '));
  }
  // After the reload the searches remain in the browser's history but no longer in the
  // application's memory.
  await page.reload();
  await tap(page, 'SIGN OUT');
  await tap(page, 'Yes');
  await begin(page, 'shop@hallrepair.example');
  const walk = async (step: 'back' | 'forward') => {
    await page.evaluate((to) => history[to](), step);
    // A step in the history may take effect late or lead nowhere, so there is no event to wait
    // for.
    await page.waitForTimeout(500);
    expect(page.url()).not.toContain('Linda');
  };
  // Forward comes first, since after a step back it would merely undo that step. The two steps
  // back match the two searches.
  await walk('forward');
  await walk('back');
  await walk('back');
});

test('whoever signs in next begins neither on the page nor with the quantity of the one before', async () => {
  const product = 'products/detail?itemNo=00106531';
  const page = await open('phone', product);
  const quantity = page.getByRole('textbox', { name: 'Qty.' }).last();
  // Typed as a guest and never put into the cart. The last line expects 1 instead of this 37.
  await quantity.fill('37');
  await showTab(page, 'Cart');
  await begin(page, 'buyer@lonestar.example');
  const signInPage = page.getByRole('heading', { name: 'Sign In' });
  await signInPage.waitFor({ state: 'detached' });
  await goTo(page, 'products?searchTerm=for+Linda');
  await page.getByRole('heading', { name: 'Search Results' }).waitFor();
  // As the browser's buttons lead there.
  await goTo(page, 'login');
  await signInPage.waitFor();
  await tap(page, 'Cancel');
  await tap(page, 'SIGN OUT');
  await tap(page, 'Yes');
  await begin(page, 'shop@hallrepair.example');
  // Gives a late redirect time to happen, because the check for an absent name would pass at once.
  await page.waitForTimeout(1000);
  expect(page.url()).not.toContain('Linda');
  await goTo(page, product);
  await expect.poll(() => quantity.inputValue()).toBe('1');
});

test('a tab that was left open leads nobody else to what its person has looked for', async () => {
  const page = await open('phone');
  await begin(page, 'buyer@lonestar.example');
  const search = async () => {
    await goTo(page, 'products?searchTerm=for+Linda');
    await expect.poll(() => keyword(page).last().inputValue()).toBe('for Linda');
  };
  await search();
  // The new tab shares cookies and localStorage with the first but has its own sessionStorage, so
  // the first tab still holds its own traces when the person changes.
  const other = await page.context().newPage();
  await other.goto(inject('address'));
  await tap(other, 'SIGN OUT');
  await tap(other, 'Yes');
  await begin(other, 'shop@hallrepair.example');
  await page.reload();
  // Shows that the old tab has taken up the new person's session. The check of its address counts
  // only after that.
  await page.getByRole('button', { name: 'SIGN OUT', exact: true }).waitFor();
  await expect.poll(() => page.url()).not.toContain('Linda');

  // Closed with the browser, which has forgotten the session.
  const openAgain = async () => {
    // Clears every cookie but puts back the one named practice. The sessionStorage goes as well,
    // while localStorage stays, as it does when a browser is closed.
    const company = (await page.context().cookies()).filter(({ name }) => name === 'practice');
    await page.context().clearCookies();
    await page.context().addCookies(company);
    await page.evaluate(() => sessionStorage.clear());
    await page.reload();
  };
  // This time it is the repair shop that searches, as the reload has taken over its session, and
  // the buyer who signs in next.
  await search();
  await other.close();
  await openAgain();
  await begin(page, 'buyer@lonestar.example');
  await expect.poll(() => page.url()).not.toContain('Linda');

  // What the next person has opened there before they sign in is their own, also while the application starts.
  const goOn = await holdBack(page, /checkStatus/);
  await openAgain();
  // The status check is still held back, so this search is opened before the application knows who
  // is there. It must survive both the end of the start and the sign-in.
  await goTo(page, 'products?searchTerm=for+Ida');
  await goOn();
  await expect.poll(() => keyword(page).last().inputValue()).toBe('for Ida');
  await begin(page, 'shop@hallrepair.example');
  await expect.poll(() => page.url()).toContain('Ida');
});

test('whoever goes back while the application starts again finds the page before', async () => {
  const page = await open('phone');
  await begin(page, 'SALES');
  for (const [hash, title] of Object.entries({
    'projects/list': 'Sales Pipeline',
    'alerts/list': 'My Alerts',
  })) {
    await goTo(page, hash);
    await page.getByRole('heading', { name: title }).waitFor();
  }
  const goOn = await holdBack(page, /checkStatus/);
  await page.reload();
  // Going back makes sense only once the application has begun to draw, while its status check is
  // still open.
  await page.locator('.tq-main').waitFor();
  await page.goBack();
  await goOn();
  await page.getByRole('heading', { name: 'Sales Pipeline' }).waitFor();
  expect(page.url()).toContain('projects/list');
});

test('after their session has ended, staff find a list and the page beside it again, and nobody else does', async () => {
  const lookAtActivity = async () => {
    const page = await open('tablet');
    await begin(page, 'SALES');
    await goTo(page, 'activities/list');
    // The list that was seen first is still there while this one slides in.
    const rows = page.locator('.master .row', { hasText: 'Created:' }).filter({ visible: true });
    await rows.nth(1).click();
    // The mark on the row and the address are compared together, so the list and the page beside
    // it have to agree.
    const marked = async () => [await rows.nth(1).getAttribute('aria-current'), new URL(page.url()).hash];
    await expect.poll(marked).toEqual(['true', expect.stringContaining('activities/detail')]);
    const place = await marked();
    // A request from the context carries the page's cookies, so it is this person's session that
    // ends. The page learns of it only by the reload.
    await page.context().request.post(`${inject('address')}torvek3/practice/expire`);
    await page.reload();
    await page.getByRole('group', { name: 'Sign In' }).waitFor();
    return { page, marked, place };
  };
  const { page, marked, place } = await lookAtActivity();
  await fillSignIn(page, 'SALES');
  await expect.poll(marked).toEqual(place);

  const { page: next } = await lookAtActivity();
  await fillSignIn(next, 'buyer@lonestar.example');
  // The start page has to be there before the address is judged, or a later move to the activity
  // would go unnoticed.
  await next.getByText('Bearings').first().waitFor();
  expect(next.url()).not.toContain('activities');
});

test('what a message leads to opens for nobody else, once its reader was signed out', async () => {
  const page = await open('tablet');
  // Leaves a message unanswered until its reader is signed out, then makes sure that the page it
  // would have led to doesn't open. The pause is there because a late opening would escape the
  // count.
  const leave = async (title: string, next: string) => {
    await page.getByRole('alertdialog', { name: title }).waitFor();
    await sleep(page, 30);
    await page.getByRole('button', { name: 'SIGN IN', exact: true }).waitFor();
    await page.waitForTimeout(1000);
    expect(await page.getByRole('heading', { name: next }).count()).toBe(0);
  };
  await continueAs(page, 'buyer@lonestar.example', 'costsavings/item/20800/tx13');
  await comments(page).fill('Seen');
  await tap(page, 'Approve');
  await leave('Success', 'Sign Cost Savings');
  await continueAs(page, 'SALES', 'products/detail?itemNo=00106531');
  await tap(page, 'Add to Cart');
  await tap(page, 'OK');
  await showTab(page, 'Order');
  // No customer has been chosen, so pinning raises the message that would lead to the choice of
  // one.
  await page.getByRole('button', { name: 'Pin Line' }).press('Enter');
  await leave('No Customer Set', 'Select Customer');
});

test('whoever opens the browser days later is a guest while the server cannot say more', async () => {
  const first = await open('tablet');
  await begin(first, 'buyer@lonestar.example');
  const context = first.context();
  await first.close();
  await context.addInitScript(() => {
    // The real clock is kept first, or the new function would call itself without end. Only
    // Date.now moves by three days; new Date() without arguments still gives the real time.
    const now = Date.now.bind(Date);
    Date.now = () => now() + 3 * 24 * 60 * 60_000;
  });
  // With status 500 the application gets no word on the session, and must not fall back on what it
  // remembers of Linda.
  await context.route(/checkStatus/, (each) => each.fulfill({ status: 500 }));
  const page = await context.newPage();
  await page.goto(`${inject('address')}#myaccount`);
  await page.getByRole('heading', { name: 'Sign In' }).waitFor();
  expect(await page.getByText(/Linda|Lone Star/).count()).toBe(0);
  await context.unroute(/checkStatus/);
  // The server can answer again, and the person still has to be a guest. The shifted clock applies
  // to this load too.
  await page.reload();
  await page.getByRole('button', { name: 'SIGN IN', exact: true }).waitFor();
});
