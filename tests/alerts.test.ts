/*
 * Follows alerts and the rules that raise them through the running application: reading and
 * marking alerts, then entering, scheduling, sharing and changing rules. Each test opens a page of
 * its own and goes on as a sample user before it does anything there. The helpers look among
 * visible elements only, and what changes after an answer is polled for rather than read once.
 * Several tests step in between page and server, to refuse, lose or delay a reply.
 */
import type { Page } from 'playwright-core';
import { expect, inject, test } from 'vitest';
import { continueAs, holdBack, lookAtIt, open, tapTwice } from './application';

/**
 * An exact name also minds case, so "Edit" in the menu isn't taken for the "EDIT" of a section.
 * The last visible one is chosen, since what opens over a page can have a button of the same name.
 */
const button = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true }).last();
const rows = (page: Page) => page.locator('.alerts-list-alerts .row').filter({ visible: true });

test('an unread alert leads to what it is about, and is read when the person comes back', async () => {
  const page = await open('tablet');
  await continueAs(page, 'SALES');
  const card = page.locator('.alerts-widget-summary');
  const count = async () => Number(await card.locator('.figure').textContent());
  await card.locator('.figure').waitFor();
  // The end is compared with this figure, so that the test doesn't depend on how many unread
  // alerts the sample data hold.
  const before = await count();
  await card.getByRole('button', { name: 'VIEW FULL DETAILS' }).click();
  const alert = rows(page).first();
  const amount = (await alert.locator('.amount').textContent())!;
  const partner = (await alert.locator('.soft').textContent())!;
  // Positions shift once an alert is read, so it is known by partner and amount. No other unread
  // alert may have both, or the count below would never reach 0.
  const same = rows(page).filter({ hasText: partner }).filter({ hasText: amount });
  await alert.click();
  // The last detail is the number that the title bar has to show after "View OCN".
  const number = (await page.locator('.alerts-display-detail dd').last().textContent())!;
  await button(page, 'View OCN').click();
  await page.locator('.titlebar').getByText(number).filter({ visible: true }).first().waitFor();
  // The way back has three steps: from the order to the alert, to the list, and to the summary.
  await page.goBack();
  await button(page, 'View OCN').waitFor();
  await page.goBack();
  await rows(page).first().waitFor();
  await expect.poll(() => same.count()).toBe(0);
  await page.goBack();
  await expect.poll(count).toBe(before - 1);
});

test('alerts that the server refuses to mark stay unread and chosen', async () => {
  const page = await open('phone');
  await continueAs(page, 'SALES', 'alerts/list');
  await rows(page).first().waitFor();
  await button(page, 'Actions').click();
  await button(page, 'Edit').click();
  const chosen = page.locator('.alerts-list-alerts .row[aria-checked=true]');
  for (const at of [0, 1, 2]) await rows(page).nth(at).click();
  // Only this operation is answered here; everything else still reaches the server.
  await page.route(/UpdateAlertStatus/, (asked) => asked.fulfill({ json: { success: false } }));
  await button(page, 'Mark as Read').click();
  await page.getByText('There was a problem updating the status of the alerts.').waitFor();
  await button(page, 'OK').click();
  // The choice has to outlast the refusal, as the second attempt below marks the same rows without
  // choosing them again.
  expect(await chosen.count()).toBe(3);
  // The texts are kept, because the rows themselves leave the list of unread alerts.
  const subjects = await chosen.allTextContents();
  await page.unroute(/UpdateAlertStatus/);
  await button(page, 'Mark as Read').click();
  await page.getByRole('tab', { name: 'Unread' }).waitFor();
  // The list is polled until its first row is none of the three. It takes more than three unread
  // alerts, or there would be no row to read.
  await expect.poll(async () => subjects.includes((await rows(page).first().textContent())!)).toBe(false);
});

/**
 * For short lists that open by a tap; the option's name must match entirely.
 */
async function choose(page: Page, label: string, name: string) {
  const field = page.getByRole('combobox', { name: label }).filter({ visible: true }).last();
  await field.click();
  await page.getByRole('option', { name, exact: true }).click();
}
/**
 * For fields that search: the text is typed, and the first option that contains it is taken.
 */
async function find(page: Page, label: string, text: string) {
  const field = page.getByRole('combobox', { name: label }).filter({ visible: true }).last();
  await field.fill(text);
  await page.getByRole('option', { name: text }).first().click();
}

test('a rule reads as it was entered, and another type empties its criteria', async () => {
  const page = await open('phone');
  await continueAs(page, 'SALES', 'alerts/create/simple');
  const section = (title: string) =>
    page.locator('.section').filter({ has: page.getByRole('heading', { name: title }), visible: true });
  const criteria = section('Alert Criteria').locator('dd');
  const next = () => button(page, 'Continue').click();
  // "500and" has no blank because textContent joins neighbouring elements without one. The two
  // numbers belong to the customers chosen below, in that order.
  const entered = 'Amount is at least 500and Customer is one of 10000100,10000500';
  const enter = async () => {
    await button(page, 'When').click();
    await choose(page, 'Select Field', 'Amount');
    await page.getByRole('textbox', { name: 'Amount' }).fill('500');
    await button(page, 'And When').click();
    await choose(page, 'Select Field', 'Customer');
    await choose(page, 'Select Operator', 'is one of');
    for (const customer of ['LONE STAR', 'BLUEWATER']) {
      await button(page, 'Add Customer').click();
      await find(page, 'Customer', customer);
    }
    // The names only tell the reader which page each "Continue" leaves; the summary with the
    // criteria follows the last one.
    for (const _ of ['Criteria', 'Options', 'Assignees']) await next();
    await expect.poll(() => criteria.textContent()).toBe(entered);
  };

  await page.getByRole('textbox', { name: 'Name' }).fill('Worth a call');
  await choose(page, 'Type', 'Open Orders');
  await find(page, 'TQ Location', 'TX13');
  await next();
  await enter();
  await section('Alert Information').getByRole('button', { name: 'EDIT' }).click();
  await choose(page, 'Type', 'Quotes');
  await find(page, 'TQ Location', 'TX13');
  await next();
  // The first "Continue" leads to the criteria, which the new type has emptied; this one is turned
  // down for that reason.
  await next();
  await page.getByText('You must define at least one criteria for this alert.').waitFor();
  await button(page, 'OK').click();
  await enter();
  // It arrives, and its answer is lost.
  await page.route(/CreateUserConfiguration/, async (asked) => {
    // The server receives and keeps the rule, while the page gets only the 502 that follows.
    await asked.fetch();
    await asked.fulfill({ status: 502, body: '<html>' });
  });
  await lookAtIt(page);
  await button(page, 'Save').click();
  // Success is expected despite the 502, because the rule was in fact stored.
  await page.getByText('The configuration was successfully saved.').waitFor();
  await button(page, 'OK').click();

  // A new hash alone wouldn't load the application again. The detour drops all that the page
  // remembers, so that the rule has to come from the server.
  await page.goto('about:blank');
  await page.goto(`${inject('address')}#alerts/management`);
  await page.getByText('Worth a call').click();
  await expect.poll(() => criteria.textContent()).toBe(entered);
  expect(await section('Alert Information').locator('dd').allTextContents()).toContain('Quotes');
});

test('a rule comes again on the day of every second month that was entered for it', async () => {
  const page = await open('phone');
  await continueAs(page, 'SALES', 'alerts/edit/100');
  const schedule = page.locator('.section').filter({ has: page.getByRole('heading', { name: 'Schedule' }) });
  await schedule.getByRole('button', { name: 'EDIT' }).click();
  await button(page, 'Advanced').click();
  await choose(page, 'Frequency', 'Monthly');
  await page.getByRole('textbox', { name: 'Day', exact: true }).fill('28');
  await page.getByRole('textbox', { name: 'Frequency of the day' }).fill('2');
  await page.getByRole('dialog').getByRole('button', { name: 'Done' }).click();
  // The page below has a "Done" of its own, which is tapped only when the dialog and its button
  // are gone.
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await button(page, 'Done').click();
  await lookAtIt(page);
  await button(page, 'Save').click();
  await button(page, 'Yes').click();
  await page.getByText('The configuration was successfully saved.').waitFor();
  // The reload forgets what was entered; going to the address afterwards may change no more than
  // the hash.
  await page.reload();
  await page.goto(`${inject('address')}#alerts/edit/100`);
  // The 28 and the 2 entered above must both come back from the server in this sentence.
  await schedule.getByText('2 Months on the 28th of the Month').waitFor();
});

test('a rule that was shared belongs to the colleague once they save it', async () => {
  const page = await open('phone');
  await continueAs(page, 'SALES', 'alerts/management');
  // A locator searches anew at each use, so this one also serves for the colleague's list further
  // down.
  const rules = page.locator('.alerts-list-configurations .row').filter({ visible: true });
  await rules.filter({ hasText: 'Large order has left' }).click();
  await button(page, 'Actions').click();
  await button(page, 'Share Alert').click();
  await button(page, 'Add Assignee').click();
  await page.getByLabel('Enter Name').fill('featherstone');
  await page.getByText('- MANAGER').click();
  // The next search has a field with the same label, so the first must have closed before it
  // opens.
  await page.getByLabel('Enter Name').waitFor({ state: 'detached' });
  await button(page, 'Add Assignee').click();
  await page.getByText('Groups').click();
  await page.getByLabel('Enter Name').fill('lone star');
  await page.getByText('Sales Team of The Lone Star').click();
  await button(page, 'Share').click();
  await page.getByText('The alert was successfully shared').waitFor();

  // The same browser context goes on as somebody else, and so finds the same practice data with
  // the rule just shared.
  await continueAs(page, 'MANAGER', 'alerts/management');
  const shared = rules.filter({ hasText: 'Shared' });
  await shared.click();
  await page.getByText('This alert configuration was shared with you.').waitFor();
  await button(page, 'Save').click();
  await button(page, 'Yes').click();
  await button(page, 'OK').click();
  // Once saved, the rule no longer counts as shared, and two rows of the colleague's list bear its
  // name.
  await expect.poll(() => rules.filter({ hasText: 'Large order has left' }).count()).toBe(2);
  await expect.poll(() => shared.count()).toBe(0);
});

test('a rule is shared with what is typed beside it, and whoever leaves a section finds the rest as they have changed it', async () => {
  const page = await open('tablet');
  // What is typed is safe before the server has answered everything else.
  await page.route(/salesDB\.summary$/, () => {});
  // The handler above neither passes the request on nor answers it, so the summary stays open for
  // the whole test.
  await continueAs(page, 'SALES', 'alerts/edit/100');
  const name = page.getByRole('textbox', { name: 'Name' });
  const title = page.locator('.titlebar .title').filter({ visible: true });
  const edit = async (text: string) => {
    await page.getByRole('button', { name: 'EDIT' }).first().click();
    await name.fill(text);
  };
  const actions = button(page, 'Actions');
  await actions.waitFor();
  await edit('Order is late');
  // There are no actions while a section is being edited; they return after "Done".
  await actions.waitFor({ state: 'detached' });
  await button(page, 'Done').click();
  await actions.click();
  await button(page, 'Share Alert').click();
  // "Done" has taken the new name into the rule but saved nothing, hence the question before
  // sharing.
  await page.getByText('There are unsaved changes to this configuration.').waitFor();
  await button(page, 'No').click();
  await button(page, 'Cancel').click();
  const back = button(page, 'Back');
  // A double tap leads no further than to the other changes.
  for (const leave of [() => back.click(), () => tapTwice(back), () => page.goBack()]) {
    await edit('A mistake');
    await leave();
    await name.waitFor({ state: 'detached' });
    // Leaving drops "A mistake", which was never confirmed, but must keep "Order is late", which
    // was, though neither has been saved.
    await expect.poll(() => title.textContent()).toBe('Order is late');
  }
});

test('the media and details of an alert are those that its rule has by now', async () => {
  const page = await open('phone');
  await continueAs(page, 'SALES', 'alerts/list');
  const email = page.getByRole('checkbox', { name: 'Email' }).filter({ visible: true });
  const act = async (name: string) => {
    await button(page, 'Actions').click();
    await button(page, name).click();
  };
  await rows(page).first().click();
  await button(page, 'Alert Details').waitFor();
  await act('Edit Alert Rules');
  const edit = (title: string) => {
    const section = page.locator('.section').filter({ hasText: title });
    return section.getByRole('button', { name: 'EDIT' }).click();
  };
  await edit('Alert Options');
  await email.uncheck();
  await button(page, 'Done').click();
  await edit('Display Fields');
  await page.getByText('Lines', { exact: true }).click();
  // Set up only now, so that the alert's first loading isn't held back. The $ keeps longer
  // operation names out.
  const deliver = await holdBack(page, /AlertsManagement\.Alert$/);
  for (const name of ['Done', 'Save', 'Yes', 'OK', 'Alert Details']) await button(page, name).click();
  // The details open while the answer is still held back, so they can't show the new field yet.
  await page.getByText('Detail Name').waitFor();
  await deliver();
  // The late answer has to reach the details that are already open, without anybody opening them
  // again.
  await page.getByText('Lines', { exact: true }).waitFor();
  await button(page, 'Back').click();
  await act('Edit Alert Notifications');
  await email.waitFor();
  // The box was unchecked in the rule's options, and the alert's own notifications must agree.
  expect(await email.isChecked()).toBe(false);
});
