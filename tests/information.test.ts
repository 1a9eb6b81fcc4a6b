/*
 * Checks the pages that inform a visitor or carry a message to the company: branches, feedback,
 * quotes and the menu that leads to them. Each test opens its own page and reaches it through the
 * shared helpers, which look for exact names. What is sent is followed past the thank-you text:
 * `mail` reads it back from the practice server, so the fields that the application adds are
 * checked too. Some steps set up the clock, the position or a failure on the server, and these
 * have to come before the tap that depends on them.
 */
import type { Page } from 'playwright-core';
import { expect, inject, test } from 'vitest';
import { continueAs, open, sizes } from './application';

/**
 * Playwright refuses to tap when several elements match, so hidden buttons of the same name must
 * not count.
 */
const button = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true });
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true }).waitFor();
const hash = (page: Page) => new URL(page.url()).hash;

/** What the company has received. */
const mail = (page: Page) =>
  page.evaluate(async () => {
    // The request is sent from within the page, which lets the relative address resolve against
    // the application's own.
    const reply = await fetch('/torvek3/practice/mail', { method: 'POST' });
    const { mail: all } = (await reply.json()) as { mail: { to: string; text: string }[] };
    // The text of a mail is JSON, and its fields are laid beside the recipient: `to` "a" with the
    // text {"city":"Dallas"} becomes one object with `to` and `city`.
    return all.map(({ to, text }) => ({ to, ...JSON.parse(text) }));
  });

test('a guest finds branches by postal code and by state, and reads whether one is open', async () => {
  const page = await open('phone');
  // A Wednesday noon in Georgia.
  await page.clock.setFixedTime('2026-03-04T17:00:00Z');
  await button(page, 'LOCATIONS').click();
  const code = page.getByRole('textbox', { name: 'Zip / Postal Code' });
  await code.fill('99999');
  await code.press('Enter');
  await page.getByText('No locations were found near postal code "99999".').waitFor();
  await button(page, 'Back').click();
  // The United States have no such code, Mexico has.
  await code.fill('50100');
  await button(page, 'Go').click();
  await page.getByRole('link', { name: 'Toluca Branch' }).waitFor();
  await button(page, 'Back').click();
  // Copied from a page, with a mark that nobody sees.
  await code.fill('\u200b30301');
  await button(page, 'Go').click();
  await page.getByRole('link', { name: 'Atlanta Branch' }).click();
  await heading(page, 'Atlanta Branch');
  await page.getByText(/Yes, we're\s*OPEN/).waitFor();
  // The branch has to be found again from the address alone, with the search no longer in memory.
  await page.reload();
  await page.getByText(/Yes, we're\s*OPEN/).waitFor();
  await page.getByRole('tab', { name: 'Contacts' }).click();
  await page.getByText('Branch Manager:').waitFor();
  // Held sideways, a phone has no room for the whole week.
  await page.setViewportSize({ width: 780, height: 320 });
  await page.getByRole('tab', { name: 'Hours' }).click();
  // The wheel acts on whatever lies under the mouse, so the pointer is put on the hours first.
  await page.getByText('Monday').hover();
  await page.mouse.wheel(0, 500);
  // Distance from the lower edge of Sunday to that of the window. With a window 320 high, a bottom
  // of 300 gives -20, which means in view, and 350 gives 30, which means cut off.
  const below = () =>
    page.getByText('Sunday').evaluate((el) => el.getBoundingClientRect().bottom - innerHeight);
  await expect.poll(below).toBeLessThan(0);
  // The remaining steps expect the phone's usual size again.
  await page.setViewportSize(sizes.phone);

  await button(page, 'Back').click();
  await heading(page, '30301');
  await button(page, 'Back').click();
  await button(page, 'Canada').click();
  await page.getByRole('link', { name: 'Ontario' }).click();
  await page.getByRole('link', { name: 'Hamilton Branch' }).click();
  await heading(page, 'Hamilton Branch');
  // The button that opened the search closes it again, wherever that has led.
  await button(page, 'LOCATIONS').click();
  await button(page, 'Bearings').waitFor();
});

test('a tablet shows the headquarters, then the nearest branch, and looks from where it is', async () => {
  const page = await open('tablet', 'locations');
  // Permission and position must both be in place before the button is tapped, as the page asks
  // the browser for them then.
  await page.context().grantPermissions(['geolocation']);
  await page.context().setGeolocation({ latitude: 32.8, longitude: -96.8 });
  await page.getByText('AL01 - Torvek Birmingham').waitFor();
  await button(page, 'Where I am').click();
  await page.locator('.branchlist [aria-current=true]').filter({ hasText: 'Dallas' }).waitFor();
  // The position has been turned into a postal code, and the address names the nearest branch as
  // well, so a link to it would show the same.
  await expect.poll(() => hash(page)).toMatch(/^#locations\/search\/1\/75201\?branch=TX/);
  await button(page, 'Back').click();
  // Where Mexico has the postal codes of Cleveland, Ohio.
  await page.context().setGeolocation({ latitude: 20.7, longitude: -103.4 });
  await button(page, 'Where I am').click();
  // The postal code alone would fit two countries, so finding Guadalajara shows that the country
  // was taken from the position too.
  await page.locator('.branchlist [aria-current=true]').filter({ hasText: 'Guadalajara' }).waitFor();
  // The branch stays beside what is searched for next.
  await button(page, 'Back').click();
  await button(page, 'Canada').click();
  // An exact comparison: the branch still shown beside the list is not carried along in this
  // address.
  await expect.poll(() => hash(page)).toBe('#locations/states/2');
});

test('feedback keeps what was typed until the company has it', async () => {
  const page = await open('phone');
  await page.getByRole('tab', { name: 'More' }).click();
  await button(page, 'Provide Feedback').click();
  // Sent empty on purpose, to see that the form asks for its required fields instead of sending.
  await button(page, 'Send').click();
  await page.getByText('Required Fields').waitFor();
  await button(page, 'OK').click();
  await page.getByRole('textbox', { name: 'Name' }).fill('Ida Marlowe');
  await page.getByRole('textbox', { name: 'Email Address' }).fill('ida@tessaly.example');
  await page.getByRole('textbox', { name: 'Comments' }).fill('Larger keys, please');
  // Leaves the form by the tab without sending. Nothing is typed again afterwards, so the mail at
  // the end can only hold the comment if it was kept.
  await page.getByRole('tab', { name: 'More' }).click();
  await heading(page, 'Information');
  await button(page, 'Provide Feedback').click();
  // Tells the practice server to fail this operation. It has to happen before Send, and the second
  // Send below succeeds without any further call, so the failure applies once.
  await page.evaluate(() =>
    fetch('/torvek3/practice/fail?operation=feedback.submitWebsite', { method: 'POST' }),
  );
  await button(page, 'Send').click();
  await page.getByText('Error submitting feedback, please try again').waitFor();
  await button(page, 'OK').click();
  await button(page, 'Send').click();
  await page.getByText('Thank you for chosing Torvek Industries').waitFor();
  await button(page, 'OK').click();
  await heading(page, 'Information');
  const browser = { deviceType: 'Browser', browserType: 'Chrome', debug: 'true' };
  // Arrays must agree in length here, while the objects may have more fields than are listed. The
  // refused attempt must therefore have left no mail.
  expect(await mail(page)).toMatchObject([
    { to: 'feedback@torvek.example', comments: 'Larger keys, please', ...browser },
  ]);
});

test('a customer goes through the menu beside its pages and asks for a quote', async () => {
  const page = await open('tablet');
  await continueAs(page, 'buyer@lonestar.example', 'more');
  await heading(page, 'About Torvek Industries');
  for (const [entry, title] of [
    ['View My Account', 'My Account Details'],
    ['View My User Info', 'My User Info'],
    ['Provide Feedback', 'Provide Feedback'],
    ['Privacy Policy', 'Privacy Policy'],
  ] as const) {
    await button(page, entry).click();
    await heading(page, title);
    // Both conditions have to hold for one and the same button, so the menu must mark the entry
    // whose page is open.
    await page
      .getByRole('button', { name: entry, exact: true })
      .and(page.locator('[aria-current]'))
      .waitFor();
  }
  // What they write stays while they look something up for it.
  const comments = page.getByRole('textbox', { name: 'Comments' });
  await button(page, 'Provide Feedback').click();
  await comments.fill('Larger keys, please');
  await button(page, 'View My Account').click();
  await heading(page, 'My Account Details');
  await button(page, 'Provide Feedback').click();
  // Polled because the field may be there a moment before its kept text is.
  await expect.poll(() => comments.inputValue()).toBe('Larger keys, please');
  await button(page, 'Contact Us').click();
  await button(page, 'Request a Quote').click();
  await heading(page, 'Request a Quote');
  await page.reload();
  await heading(page, 'Request a Quote');
  // The customer typed no name: it has to be filled in from the account, also after a reload.
  await expect.poll(() => page.getByRole('textbox', { name: 'Name' }).inputValue()).toBe('Linda Perez');
  await button(page, 'Send').click();
  await page.getByText('Part Number is required').first().waitFor();
  await button(page, 'OK').click();
  await page.getByRole('textbox', { name: 'Qty' }).fill('12');
  await page.getByRole('textbox', { name: 'Part Number' }).fill('00471182');
  // This choice decides what is sent along: below, the mail has "i" as its type and repeats the
  // part number as the item number, leading zeros included.
  await page.getByText('Item Number').click();
  await button(page, 'Send').click();
  await page.getByText('Message sent successfully').waitFor();
  await button(page, 'OK').click();
  // After the reload it had no page below it but the first of all.
  await button(page, 'Bearings').waitFor();
  const part = { qty: '12', partNo: '00471182', itemNo: '00471182', partNumberType: 'i' };
  expect(await mail(page)).toMatchObject([
    { to: 'quotes@torvek.example', contactType: 'requestQuote', city: 'Dallas', ...part },
  ]);
});

test('a shaken device offers to send feedback, and asks whoever would lose a registration with that', async () => {
  const page = await open('phone');
  await page.goto(`${inject('address')}?device=simulated`);
  await button(page, 'SIGN IN').click();
  await button(page, 'Register Now').click();
  // With a field filled in, there is something to lose, which is what brings up the question
  // answered with Yes below.
  await page.getByRole('textbox', { name: 'Company' }).fill('Hall Repair');
  // The device is followed once the page has been drawn.
  const shake = async () => {
    await page.evaluate(() => (globalThis as any).simulatedDevice.hand.shake());
    return button(page, 'Send Feedback').count();
  };
  await expect.poll(shake).toBe(1);
  await button(page, 'Send Feedback').click();
  await button(page, 'Yes').click();
  await heading(page, 'Provide Feedback');
});
