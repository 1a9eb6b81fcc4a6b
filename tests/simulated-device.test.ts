/*
 * Drives pages that play a phone or tablet: an address with `device=simulated` gives the page a
 * global `simulatedDevice`, whose `hand` presses the back button and opens links and whose
 * `database` takes SQL. The helpers reach that object from inside the page through `evaluate`, so
 * each test goes to such an address before it uses them. What follows is judged from outside, by
 * the headings, dialogs and text that Playwright finds.
 */
import type { Page } from 'playwright-core';
import { expect, inject, test } from 'vitest';
import type { SimulatedDevice } from '../src/device/simulated/simulated-device';
import { continueAs, fillSignIn, open } from './application';

/**
 * The link is handed over as an argument because the callback runs in the browser, where variables
 * of the test don't exist.
 */
const openLink = (page: Page, link: string) =>
  page.evaluate(
    (to) => (globalThis as unknown as { simulatedDevice: SimulatedDevice }).simulatedDevice.hand.openLink(to),
    link,
  );

const pressBack = (page: Page) =>
  page.evaluate(() =>
    (globalThis as unknown as { simulatedDevice: SimulatedDevice }).simulatedDevice.hand.pressBack(),
  );

/** Somebody has begun to write an activity on their phone. */
async function beginActivity() {
  // Both callers later compare `subject` with the text typed here, so the wording has to stay the
  // same in all three places.
  const page = await open('phone');
  await page.goto(`${inject('address')}?device=simulated`);
  await continueAs(page, 'SALES', 'activities/create?ACCT_TQ_LOC=TX13');
  const subject = page.getByRole('textbox', { name: 'Subject' });
  await subject.fill('Ask for the drawings');
  return { page, subject };
}

test('a browser that plays a device keeps its local database', async () => {
  const page = await open('phone');
  const query = (sql: string) =>
    page.evaluate(async (text) => {
      // The database is opened by name for every query, since no handle from an earlier page would
      // outlive the `goto` between the two queries.
      const { database } = (globalThis as unknown as { simulatedDevice: SimulatedDevice }).simulatedDevice;
      return (await (await database!.open('trial.db', 'default')).query(text)).rows;
    }, sql);
  await page.goto(`${inject('address')}?device=simulated`);
  await query("CREATE TABLE T AS SELECT 'kept' AS A");
  // This address lacks the `device` parameter. The query after it works only if the browser still
  // plays the device and the table has outlived the page load.
  await page.goto(inject('address'));
  expect(await query('SELECT A FROM T')).toEqual([{ A: 'kept' }]);
});

test('the back button closes what is on top and then goes back, and a link opens its page', async () => {
  const page = await open('tablet');
  await page.goto(`${inject('address')}?device=simulated`);
  await continueAs(page, 'SALES');
  const heading = (name: string) => page.getByRole('heading', { name, exact: true });
  await heading('Performance Dashboard').waitFor();
  await openLink(page, 'torvek://locations');
  await heading('Locations').waitFor();
  // It has a button TX13 too.
  await heading('Performance Dashboard').waitFor({ state: 'hidden' });
  await page.getByRole('button', { name: 'TX13', exact: true }).click();
  await heading('Lone Star').waitFor();
  // The first press only takes away what the button TX13 had opened, with Locations still beneath
  // it. The second then goes back a page, and the third must leave the dashboard where it is.
  await pressBack(page);
  await heading('Lone Star').waitFor({ state: 'detached' });
  await heading('Locations').waitFor();
  await pressBack(page);
  await heading('Performance Dashboard').waitFor();
  await pressBack(page);
  await heading('Performance Dashboard').waitFor();
});

test('two quick presses of the back button keep what was typed where the first has led', async () => {
  const { page, subject } = await beginActivity();
  await page.getByRole('button', { name: 'Schedule Meeting' }).click();
  const meeting = page.getByRole('group', { name: 'Activity Meeting' });
  await meeting.waitFor();
  // Both presses sit in one `evaluate`, so that about 100 ms lie between them. Two separate calls
  // would add the time of their round trips, and the second press might come too late to disturb
  // the first.
  await page.evaluate(async () => {
    const { hand } = (globalThis as unknown as { simulatedDevice: SimulatedDevice }).simulatedDevice;
    hand.pressBack();
    await new Promise((pause) => setTimeout(pause, 100));
    hand.pressBack();
  });
  // The first press leads from the meeting back to the activity. The second must not leave that
  // page as well, or the subject would be lost.
  await meeting.waitFor({ state: 'detached' });
  expect(await page.getByRole('heading', { name: 'Create Activity' }).isVisible()).toBe(true);
  expect(await subject.inputValue()).toBe('Ask for the drawings');
});

test('the back button goes on also where the browser knows nothing that was seen before', async () => {
  const page = await open('tablet');
  await page.goto(`${inject('address')}?device=simulated`);
  await continueAs(page, 'MANAGER', 'activities/list');
  const activity = page.getByText('sealed housings').filter({ visible: true }).first();
  await activity.waitFor();
  await page.evaluate(() => (location.hash = 'leads/list'));
  const leads = page.locator('.master .row').filter({ visible: true });
  // Neighbouring rounds click different rows, so that each click changes the choice: round 0 takes
  // "Mill Rd", round 1 "Mill Ln", round 2 "Mill Rd" again. Sixty is more than the fifty entries
  // that Chromium keeps in the history of a tab.
  for (let row = 0; row < 60; row++)
    await leads
      .filter({ hasText: row % 2 ? 'Mill Ln' : 'Mill Rd' })
      .first()
      .click();
  // A single press has to lead past all sixty choices, straight to the activities.
  await page.getByRole('button', { name: 'Back', exact: true }).click();
  await activity.waitFor();
  await pressBack(page);
  await page.getByRole('heading', { name: 'Performance Dashboard' }).waitFor();
});

test('a link asks whoever would lose what they have typed above the tabs', async () => {
  const page = await open('phone');
  await page.goto(`${inject('address')}?device=simulated`);
  const tap = (name: string) => page.getByRole('button', { name, exact: true }).click();
  await tap('SIGN IN');
  await tap('Register Now');
  const name = page.getByRole('textbox', { name: 'Contact Name' });
  await name.fill('Ada Byron');
  await openLink(page, 'torvek://products');
  // "No" drops the link and keeps the form with its text. The link is therefore opened a second
  // time before "Yes" can let it through.
  await tap('No');
  expect(await name.inputValue()).toBe('Ada Byron');
  await openLink(page, 'torvek://products');
  await tap('Yes');
  await page.getByRole('heading', { name: 'Products' }).waitFor();
});

test('a link that wakes the device opens once it is clear who sits there', async () => {
  const { page, subject } = await beginActivity();
  // Moves only what `Date.now` tells; timers run on as before. Each call wraps the function that
  // it finds, so the sleeps add up: after 20.2 and then 600 minutes the page's clock is 620.2
  // minutes ahead. The old function is caught in `now` first, as the new one would otherwise call
  // itself without end.
  const sleep = (minutes: number) =>
    page.evaluate((slept) => {
      const now = Date.now.bind(Date);
      Date.now = () => now() + slept * 60_000;
    }, minutes);
  const heading = (name: string) => page.getByRole('heading', { name, exact: true });

  await sleep(20.2);
  const stay = page.getByRole('alertdialog', { name: 'Notice' }).getByRole('button', { name: 'Yes' });
  await stay.waitFor();
  // The link comes while the notice still waits for an answer, and its page may open only after
  // "Yes".
  await openLink(page, 'torvek://leads/list');
  await stay.click();
  await heading('My Leads').waitFor();
  // The activity is merely hidden by the page of the link, which is why going back finds its text
  // again.
  await subject.waitFor({ state: 'hidden' });
  await page.getByRole('button', { name: 'Back' }).click();
  expect(await subject.inputValue()).toBe('Ask for the drawings');

  // Unless something was typed, the page doesn't wait for them.
  await subject.fill('');
  await sleep(600);
  // By now the person has to sign in again. The link must be remembered through the sign-in and
  // open its page afterwards.
  await openLink(page, 'torvek://projects/list');
  await heading('Sign In').waitFor();
  await fillSignIn(page, 'SALES');
  await heading('Sales Pipeline').waitFor();
});
