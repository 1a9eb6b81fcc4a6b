/*
 * Plays through meetings as a guest, a buyer and a manager, in a real page against the address
 * that the test setup provides. Small helpers press, answer and fill by accessible name, and a
 * simulated device stands in for the scanner. What a test did in the page is then checked where it
 * ends up: in storage, in a downloaded file, in the messages sent or in the body of a request.
 */
import { readFileSync } from 'node:fs';
import type { Page } from 'playwright-core';
import { expect, inject, test } from 'vitest';
import type { SimulatedDevice } from '../src/device/simulated/simulated-device';
import { continueAs, holdBack, open } from './application';

/**
 * More than one page can be in the document at a time, so the last match is taken. The exact name
 * keeps Sign In, for example, from matching a longer label.
 */
const tap = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().click();
const answer = (page: Page, question: string, text: string) =>
  page.getByRole('alertdialog', { name: question }).getByRole('button', { name: text, exact: true }).click();
const fill = (page: Page, name: string, text: string) =>
  page.getByRole('textbox', { name, exact: true }).last().fill(text);

async function onDevice(page: Page, hash: string) {
  // Going to an address that differs only in its hash doesn't load the document again. By way of
  // about:blank it is always loaded, so the application starts afresh with the simulated device.
  await page.goto('about:blank');
  await page.goto(`${inject('address')}?device=simulated#${hash}`);
}

test('a guest enters a private meeting once, until they sign out of it', async () => {
  const page = await open('phone');
  await onDevice(page, 'meetings');
  await page.getByText('Maintenance Forum').click();
  const question = page.getByRole('alertdialog', { name: 'Enter Meeting Key' });
  await question.waitFor();
  // Going back has to close the question without letting the guest in. It must be gone before the
  // meeting is opened again, or the next steps could fill in the form that is just closing.
  await page.goBack();
  await question.waitFor({ state: 'detached' });
  await page.getByText('Maintenance Forum').click();
  const enter = async (key: string) => {
    await fill(page, 'Email Address', 'guest@mill.example');
    await fill(page, 'Meeting Key', key);
    await tap(page, 'Sign In');
  };
  await enter('WRONG');
  await page.getByText('were not accepted').waitFor();
  await enter('FORUM26');
  await page.getByRole('heading', { name: 'Maintenance Forum' }).waitFor();
  // Serializes everything in localStorage, so the key is found under whatever name it might be
  // kept.
  expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain('FORUM26');
  // After the reload the guest goes straight on to the programme, without being asked for the key
  // again.
  await page.reload();
  await tap(page, 'Programme');
  expect(await page.getByRole('link', { name: 'the web store' }).getAttribute('target')).toBe('_blank');
  await tap(page, 'Back');
  await tap(page, 'Actions');
  await tap(page, 'Sign Out of Meeting');
  await answer(page, 'Sign out?', 'Yes');
  // A link to a page within the meeting has to ask for the key too, not only the entry in the
  // list.
  await page.evaluate(() => (location.hash = 'meetings/4200/survey/4202'));
  await question.waitFor();
});

test('wishes from a scanned badge stand in the download, and one attendee alone gets a message', async () => {
  const page = await open('phone');
  await continueAs(page, 'buyer@lonestar.example');
  await onDevice(page, 'meetings/4100');
  await page.getByText('More Information').waitFor();
  // This function runs in the browser and can't use variables of the test, so the badge is built
  // inside it. The answer is prepared before the scan is started by the button below.
  await page.evaluate(() => {
    const { hand } = (globalThis as unknown as { simulatedDevice: SimulatedDevice }).simulatedDevice;
    const badge = { firstName: 'Jonas', lastName: 'Ferrel', company: 'Dunmore Quarry', Email: 'j@d.example' };
    hand.answer({ code: JSON.stringify(badge) });
  });
  await tap(page, 'Scan Booth Visit QR Code');
  await page.getByText('Welcome, Jonas Ferrel of Dunmore Quarry!').waitFor();
  await page.getByLabel('Request Meeting').check();
  await page.getByLabel('Request Quote').check();
  await page.getByRole('tab', { selected: true }).click();
  // No means to stay. The two ticks have to survive it, as the download shows later.
  await answer(page, 'Unsaved Changes', 'No');
  await tap(page, 'Submit');
  await answer(page, 'Success', 'OK');

  await continueAs(page, 'MANAGER');
  await page.goto(`${inject('address')}?device=browser#meetings/4100`);
  await tap(page, 'Actions');
  // The wait begins before the tap, because a download that started earlier would be missed. It
  // isn't awaited here, since nothing would then press the button.
  const download = page.waitForEvent('download');
  await tap(page, 'Download Scanned Attendees');
  // The first line holds the column names and the second the first attendee, both separated by
  // tabs.
  const [names, wishes] = readFileSync(await (await download).path(), 'utf8')
    .split('\n')
    .map((line) => line.split('\t'));
  // Finds a value by the name of its column, so the order of columns doesn't matter. A column that
  // isn't there gives index -1 and so undefined, which fails the comparison.
  const wish = (name: string) => wishes![names!.indexOf(name)];
  expect(['firstName', 'Request Meeting', 'Request Literature', 'Request Quote'].map(wish)).toEqual([
    'Jonas',
    'Y',
    'N',
    'Y',
  ]);

  await tap(page, 'Actions');
  await tap(page, 'Administration');
  await tap(page, 'Add Attendee');
  await fill(page, 'First Name', 'Ida');
  await fill(page, 'Last Name', 'Okafor');
  await tap(page, 'Save');
  const missing = page.getByRole('alertdialog', { name: 'Error' });
  // The s flag lets the dots run across line breaks. The fields have to be named in this order.
  expect(await missing.textContent()).toMatch(/Email.*Phone Number.*Attendee Type is required/s);
  await tap(page, 'OK');
  await fill(page, 'Email', 'ida@mill.example');
  await fill(page, 'Phone', '5125550188');
  await page.getByRole('combobox', { name: 'Select Attendee Type' }).click();
  await page.getByText('Guest', { exact: true }).click();
  // Nobody could tell whether they are there, and a second Ida would get each message, too.
  await page.evaluate(() =>
    fetch('/torvek3/practice/lost?operation=Meeting.AddMeetingAttendee', { method: 'POST' }),
  );
  await tap(page, 'Save');
  await answer(page, 'Success', 'OK');

  await tap(page, 'Send SMS to Meeting Attendees');
  await fill(page, 'Message', 'Room 4');
  await page.getByText('Specific Attendees').click();
  await tap(page, 'Add Attendee');
  // Whoever knows the name may be faster than the server.
  const deliver = await holdBack(page, /MeetingAttendeeFastFind/);
  // Works only while the answer to the search is held back: Tab leaves the field, and Send has to
  // be refused because the attendee isn't known yet.
  const lookUp = async () => {
    await page.getByRole('combobox', { name: 'Select Attendee' }).fill('Ida Okafor');
    await page.keyboard.press('Tab');
    await tap(page, 'Send');
    await page.getByText('still being looked up').waitFor();
    await tap(page, 'OK');
  };
  await lookUp();
  // A message for everybody doesn't wait for one of them.
  await page.getByText('All Attendees').click();
  await tap(page, 'Send');
  // The question shows that sending to everybody was possible. No leaves the message unsent, so
  // the mail at the end has a single entry.
  await answer(page, 'Send Message', 'No');
  await page.getByText('Specific Attendees').click();
  await lookUp();
  // Only now may the search be answered. The address that appears shows that the name has been
  // matched to Ida.
  await deliver();
  await page.getByText('ida@mill.example').waitFor();
  await tap(page, 'Send');
  await page.getByText('to 1 meeting attendee?').waitFor();
  await answer(page, 'Send Message', 'Yes');
  await answer(page, 'Success', 'OK');
  const { mail } = await page.evaluate(() =>
    fetch('/torvek3/practice/mail', { method: 'POST' }).then((each) => each.json()),
  );
  // The comparison covers the whole list, so a second message to anybody would fail it. The number
  // is the one typed in for Ida above.
  expect(mail).toEqual([{ to: '5125550188', subject: 'Supplier Days', text: 'Room 4' }]);
});

test('a survey is refused for a missing answer, then sent as it was filled in', async () => {
  const page = await open('tablet', 'meetings/4100/survey/4103');
  const survey = page.locator('.meetings-page-survey');
  await survey.getByRole('radiogroup', { name: 'Venue' }).getByRole('radio', { name: '4 of 5' }).check();
  // Both ways out of the page have to ask first. After No the rating given above must still be
  // there, since it isn't entered again before the survey is sent.
  for (const way of [
    page.getByRole('tab', { name: 'Home' }),
    page.getByRole('button', { name: 'SIGN IN' }),
  ]) {
    await way.click();
    await answer(page, 'Unsaved Changes', 'No');
  }
  await survey.getByLabel('Lubrication').check();
  await survey.getByRole('textbox', { name: 'Name' }).fill('Ida');
  await tap(page, 'Submit');
  // One required question is still open. Choosing Something else below answers it, and the next
  // Submit goes through.
  await answer(page, 'Required Fields', 'OK');
  await survey.getByRole('radio', { name: 'Something else' }).check();
  await survey.getByRole('textbox', { name: 'Something else' }).fill('The coffee');
  const request = page.waitForRequest(/Meeting\.SubmitSurvey/);
  await tap(page, 'Submit');
  // The body is an encoded form, and the answers are JSON inside one of its fields, so it is
  // decoded twice.
  const sent = new URLSearchParams((await request).postData()!);
  await answer(page, 'Survey Submitted', 'OK');
  // Compares the complete answer, including the order of pages and questions. The typed texts can
  // be followed: The coffee belongs to an other_id, Ida to a row_id.
  expect(JSON.parse(sent.get('surveyResponse')!)).toEqual({
    pages: [
      {
        id: '1',
        questions: [
          { id: '11', answers: [{ other_id: '119', text: 'The coffee' }] },
          { id: '12', answers: [{ row_id: '121', choice_id: '129' }] },
          { id: '13', answers: [{ choice_id: '132' }] },
        ],
      },
      {
        id: '2',
        questions: [
          { id: '22', answers: [{ text: '5' }] },
          { id: '24', answers: [{ row_id: '241', text: 'Ida' }] },
        ],
      },
    ],
  });
});
