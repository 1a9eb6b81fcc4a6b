/*
 * Follows planned work: an activity with a meeting in the calendar of the device, a recurring call
 * in a plan, and a manager's way down to a customer. The first test runs on a simulated device
 * inside the page, whose calendar is told beforehand whether to accept or refuse and which records
 * what has happened. Answers of the practice server are lost on purpose, so that saving again can
 * be checked for doubles. Each such preparation has to come before the click that sends the
 * request.
 */
import type { Page } from 'playwright-core';
import { expect, inject, test } from 'vitest';
import type { SimulatedDevice } from '../src/device/simulated/simulated-device';
import { continueAs, open } from './application';

const seen = (page: Page, selector: string) => page.locator(selector).filter({ visible: true });

test('an activity keeps its meeting until the calendar takes it, and neither is there twice', async () => {
  const page = await open('phone');
  // The simulated device is asked for in the address. The helpers below reach it through a global
  // of the page, so this comes before anything that uses the calendar.
  await page.goto(`${inject('address')}?device=simulated`);
  await continueAs(page, 'SALES', 'activities/list');
  // The answer is handed over as an argument, because a function that runs in the browser cannot
  // see variables of the test.
  const answer = (calendar: 'accept' | 'refuse') =>
    page.evaluate((given) => {
      const { simulatedDevice } = globalThis as unknown as { simulatedDevice: SimulatedDevice };
      simulatedDevice.hand.answer({ calendar: given });
    }, calendar);
  // Counts only the happenings of the kind "event", which is how the test learns how often the
  // calendar was written to.
  const events = () =>
    page.evaluate(() => {
      const { simulatedDevice } = globalThis as unknown as { simulatedDevice: SimulatedDevice };
      return simulatedDevice.hand.happenings.filter(([what]) => what === 'event').length;
    });
  // While a page slides in, the one before is seen too.
  const edit = page.locator('.activities-edit');
  // The activity and its meeting both have a Subject and a Save, so each is looked for inside its
  // own form.
  const meeting = page.locator('.activities-form-meeting-info');
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  const save = edit.getByRole('button', { name: 'Save' });

  await button('Create Activity').click();
  await edit.getByRole('textbox', { name: 'Subject' }).fill('Agree on the night shift');
  await answer('refuse');
  await button('Schedule Meeting').click();
  await page.getByText('denied access to the calendar').waitFor();
  await button('OK').click();
  // The refusal has kept the meeting from being planned, so the same button is pressed again with
  // a calendar that accepts.
  await answer('accept');
  await button('Schedule Meeting').click();
  await meeting.getByRole('textbox', { name: 'Subject' }).fill('Shutdown');
  await meeting.getByRole('button', { name: 'Save' }).click();
  // The meeting is filled in by now, but not yet in the calendar. Refusing at this point separates
  // the two: the activity is saved and the meeting still waits.
  await answer('refuse');
  await save.click();
  await page.getByText('The activity is saved, but Torvek Mobile was denied access').waitFor();
  await button('OK').click();
  // The form has turned from creating to editing, so the next Save changes the activity that
  // exists and does not make another.
  await page.getByRole('heading', { name: 'Edit Activity' }).waitFor();
  await answer('accept');
  await save.click();

  const made = seen(page, '.activities-list .row').filter({ hasText: 'Agree on the night shift' });
  await made.click();
  await page.getByRole('heading', { name: 'Scheduled Meetings' }).waitFor();
  // Of the two times the activity was saved, only the accepted one may have written an event.
  expect(await events()).toBe(1);
  await page.goBack();
  await expect.poll(() => made.count()).toBe(1);

  // Without an answer, what has arrived is found, and not written again.
  await button('Create Activity').click();
  await edit.getByRole('textbox', { name: 'Subject' }).fill('Lost on the way');
  await page.evaluate(() =>
    fetch('/torvek3/practice/lost?operation=Activity.ActivityMaintenance', { method: 'POST' }),
  );
  await save.click();
  const lost = seen(page, '.activities-list .row').filter({ hasText: 'Lost on the way' });
  // The row must appear although no answer came, and a second try must not have added another.
  await expect.poll(() => lost.count()).toBe(1);
});

test('a monthly call is planned, its contact replaced, and it is there after a reload', async () => {
  const page = await open('phone');
  await continueAs(page, 'SALES', 'callPlans/31000/10000100/activities');
  const button = (name: string) => page.getByRole('button', { name, exact: true }).filter({ visible: true });
  const choose = async (name: string, option: string) => {
    await page.getByRole('combobox', { name }).click();
    await page.getByRole('option', { name: option, exact: true }).click();
  };
  const contact = async (name: string) => {
    await button('Open the list').click();
    await page.getByRole('option', { name }).click();
  };
  // Texts are looked for inside the detail, as the same title or contact may also stand in a list
  // or a form.
  const detail = page.locator('.sales-plans-page-activity-detail');
  const edit = async () => {
    await button('Actions').click();
    await button('Edit Activity').click();
    await page.getByRole('heading', { name: 'Edit Activity' }).waitFor();
  };
  const title = page.getByRole('textbox', { name: 'Title' });

  await button('Create New').click();
  await choose('Activity Type', 'Sales Call');
  await title.fill('Monthly talk');
  await contact('Karen Ramirez');
  await page.getByText('Recurring').click();
  await choose('Frequency', 'Monthly');
  // Every 2 months in place of every one.
  await page.locator('.few input').first().tap();
  await page.keyboard.type('2');
  // The keyboard passes the other choice without taking it.
  await page.locator('.few input').last().fill('17');
  for (let fields = 0; fields < 3; fields++) await page.keyboard.press('Tab');
  const address = page.getByRole('checkbox', { name: 'Address' });
  // Checking the address makes its city required, and unchecking it lifts that rule again. The
  // refused Save must leave the other fields as they were, since they are not filled in a second
  // time.
  await address.check();
  await button('Save').click();
  await page.getByText('City is required').waitFor();
  await button('OK').click();
  await address.uncheck();
  await button('Save').click();
  await page.getByText('successfully created').waitFor();
  await button('OK').click();
  await page.getByText('Monthly talk').click();
  await detail.getByText('Karen Ramirez').waitFor();

  await edit();
  await contact('Susan Anderson');
  // Loses the answer to the update. The form stays open after the message, so the same change can
  // be sent again with Save.
  await page.evaluate(() =>
    fetch('/torvek3/practice/lost?operation=SalesPlan.UpdateActivity', { method: 'POST' }),
  );
  await button('Save').click();
  await page.getByText('The server has not answered').waitFor();
  await button('OK').click();
  await button('Save').click();
  await page.getByText('successfully updated').waitFor();
  await button('OK').click();
  // Once, though it was sent twice.
  await expect.poll(() => detail.getByText('Susan Anderson').count()).toBe(1);
  await edit();
  // Cancel must drop this title. The detail is then expected to show the one saved before.
  await title.fill('Something else');
  await button('Cancel').click();
  await detail.getByText('Monthly talk').waitFor();
  // A reload drops what the page held in memory, so the contact and the frequency below have to be
  // loaded again.
  await page.reload();
  await detail.getByText('Susan Anderson').waitFor();
  // No digit may stand before the 2. Had the typed 2 been added to the old 1, the text would say
  // 12 Months and not match.
  await detail.getByText(/(^|\D)2 Months on the 17th of the Month/).waitFor();
  // Counting does not wait, so it comes after the other texts have appeared. Earlier, 0 could just
  // mean an empty page.
  expect(await detail.getByText('Karen Ramirez').count()).toBe(0);
});

test('a manager goes down to a customer of a representative, and back to the same places', async () => {
  const page = await open('tablet');
  await continueAs(page, 'REGION');
  const rows = page.locator('.row').filter({ visible: true });
  const heading = (subject: string) =>
    page.locator('.titlebar').getByText(subject, { exact: true }).filter({ visible: true }).waitFor();
  const card = page.locator('.call-plan-dashboard-widget');
  // The page that slides away may have such a tab, too.
  const reps = page.getByRole('group', { name: 'Call Plans' }).getByRole('tab', { name: 'Rep', exact: true });
  await card.getByRole('button', { name: 'VIEW FULL DETAILS' }).click();
  await heading('RG13 - Lone Star');
  await reps.click();
  // Notes the address before each step down, to compare it on the way back.
  const places = [new URL(page.url()).hash];
  await rows.filter({ hasText: 'Mary-Kate' }).click();
  await heading("Mary-Kate O'neill");
  places.push(new URL(page.url()).hash);
  await rows.filter({ hasText: 'Bluewater' }).click();
  await heading('TX13 - Bluewater Bottling');
  // Goes back in the opposite order, first to the customers of the representative and then to the
  // region.
  for (const place of places.toReversed()) {
    await page.goBack();
    await expect.poll(() => new URL(page.url()).hash).toBe(place);
  }
  // The address alone does not prove the return, so the tab chosen at the start must be selected
  // again, too.
  await expect.poll(() => reps.getAttribute('aria-selected')).toBe('true');
});
