/*
 * Checks on a tablet that a list, the page beside it and the browser's history stay in step. The
 * tests open rows, then go back, forward and through reloads, and compare snapshots of the address
 * and the visible rows taken at the earlier steps. Because pages slide and load in their own time,
 * most comparisons are polled until they hold. The last two tests alter what the page receives,
 * first the server's answers and then the browser's history object.
 */
import { expect, test } from 'vitest';
import { continueAs, lookAtIt, open } from './application';

// The third value is text from one row of the list, by which the right list is recognised while
// another may still be on the page.
test.each([
  ['SALES', 'callPlans/31000/10000100/activities', 'Meet the new buyer'],
  ['REGION', 'projects/reports?rollup=DIV&tqLoc=RG13', 'Fort Worth - TX14'],
])('%s goes from row to row of %s and back, also after a reload', async (who, address, row) => {
  const page = await open('tablet');
  await continueAs(page, who, address);
  // The list that was seen first is still there while this one slides in.
  const list = page.locator('.master', { hasText: row });
  const rows = list.locator('.row').filter({ visible: true });
  const marked = list.locator('[aria-current=true]').filter({ visible: true });
  await rows.filter({ hasText: row }).waitFor();
  /** The row that is marked, the address and the whole list. */
  const place = async () => [await marked.innerText(), new URL(page.url()).hash, await rows.allInnerTexts()];
  const places: unknown[] = [];
  for (const at of [0, 1]) {
    const name = await rows.nth(at).innerText();
    await rows.nth(at).click();
    // An array with a single name demands that exactly one row is marked. Without this wait the
    // snapshot could still show the row before.
    await expect.poll(() => marked.allInnerTexts()).toEqual([name]);
    places.push(await place());
  }
  const [first, second] = places;
  await page.reload();
  await expect.poll(place).toEqual(second);
  await page.goBack();
  await expect.poll(place).toEqual(first);
  await page.goForward();
  await expect.poll(place).toEqual(second);
  // The first step back leads from the second row to the first, the next one to the list with
  // nothing marked.
  for (let step = 0; step < 2; step++) await page.goBack();
  await expect.poll(() => marked.count()).toBe(0);
  await expect
    .poll(async () => [new URL(page.url()).hash, await rows.count()])
    .toEqual([`#${address}`, (second as any)[2].length]);
});

test.each([
  ['SALES', 'activities/list?tqLoc=TX13&customerNo=10155200', 'Atlas Cement'],
  ['buyer@lonestar.example', 'orders/openorders', '/'],
])('Forward leads %s to %s, whose first row had opened by itself', async (who, address, row) => {
  const page = await open('tablet');
  await continueAs(page, who, 'more');
  const ready = () => page.getByText('Provide Feedback').waitFor();
  await ready();
  await page.evaluate((hash) => (location.hash = hash), address);
  const rows = page.locator('.master .row').filter({ visible: true });
  // Where no list is visible this is the address alone, which is why the page 'more' gives
  // ['#more'].
  const place = async () => [new URL(page.url()).hash, ...(await rows.allInnerTexts())];
  // How many there are depends on the day.
  await expect
    .poll(async () => (await place()).slice(0, 2))
    .toEqual([expect.stringMatching(/detail|own/), expect.stringContaining(row)]);
  const first = await place();
  // The way forward is tried twice, the second time after a reload has discarded what the page
  // held in memory.
  for (const isReloaded of [false, true]) {
    await page.goBack();
    await expect.poll(place).toEqual(['#more']);
    if (isReloaded) await page.reload();
    await ready();
    await page.goForward();
    await expect.poll(place).toEqual(first);
  }
});

test.each([
  ['leads/list', '3963 Mill Ln', '77 Oak Rd'],
  ['activities/list', 'sealed housings', 'new pumps'],
])('whoever comes back to %s reads the same on both sides', async (address, before, after) => {
  const page = await open('tablet');
  await continueAs(page, 'MANAGER', address);
  const seen = (text: string) => page.getByText(text).filter({ visible: true });
  await seen(before).first().click();
  // One occurrence is in the list and one in the page beside it; after the change both have to
  // show the new text.
  await expect.poll(() => seen(before).count()).toBe(2);
  const tab = (name: string) => page.getByRole('tab', { name }).click();
  await tab('Manage');
  await seen('Open Orders').first().waitFor();
  // A colleague changes it meanwhile.
  await page.route(/json/, async (route) => {
    const response = await route.fetch();
    // The real answer is fetched and only its body altered, in upper or lower case alike; status
    // and headers stay those of the server.
    const body = (await response.text()).replaceAll(new RegExp(before, 'gi'), after);
    await route.fulfill({ response, body });
  });
  await lookAtIt(page);
  await tab('Home');
  await expect.poll(() => seen(after).count()).toBe(2);
  expect(await seen(before).count()).toBe(0);
});

test('the address and the way back are right also after more pages than browsers remember', async () => {
  const page = await open('tablet');
  // As in Firefox, which counts the page that it forgets for a new one until a moment later.
  await page.addInitScript(() => {
    const push = history.pushState.bind(history);
    let forgotten = 0;
    // Reads the browser's own getter, because history.length itself is replaced on the next line
    // and would call this function again.
    const count = () => Number(Reflect.get(History.prototype, 'length', history)) + forgotten;
    Object.defineProperty(history, 'length', { get: count });
    history.pushState = (...entry) => {
      // At 50 entries the push drops the oldest, so the real length stays 50. Until the timer
      // runs, 51 is reported, then 50 again.
      if (history.length === 50) forgotten = 1;
      push(...entry);
      setTimeout(() => (forgotten = 0));
    };
  });
  await continueAs(page, 'MANAGER');
  const hash = () => new URL(page.url()).hash;
  const tab = (name: string) => page.getByRole('tab', { name }).click();
  await expect.poll(hash).toMatch(/^#sales/);
  const home = hash();
  await page.getByText('Unread Leads').waitFor();
  await page.evaluate(() => (location.hash = 'leads/list'));
  const rows = page.locator('.master .row').filter({ visible: true });
  // Sixty clicks exceed the fifty entries. Alternating between two streets makes each click open
  // another lead than the one already shown.
  for (let row = 0; row < 60; row++)
    await rows
      .filter({ hasText: row % 2 ? 'Mill Ln' : 'Mill Rd' })
      .first()
      .click();
  await tab('Home');
  await expect.poll(hash).toBe(home);
  await tab('Manage');
  await expect.poll(hash).toMatch(/^#orders/);
  await page.goBack();
  await expect.poll(hash).toBe(home);
});
