/*
 * Plays through signing in and out in a browser, at phone and tablet size: wrong, expired and
 * forgotten passwords, registration, links that need a sign-in, sessions that end in the middle of
 * work, and staff without a connection. The small helpers find fields and buttons by their visible
 * names, and signIn only sends the form, so each test then waits for the outcome that it expects.
 * The practice service is told through its controls to expire, slow down or fail, always before
 * the step that should meet it. Code or answers held back by holdBack arrive when the test calls
 * the function it returned.
 */
import type { Page } from 'playwright-core';
import { describe, expect, inject, test } from 'vitest';
import type { SimulatedDevice } from '../src/device/simulated/simulated-device';
import { ask, continueAs, holdBack, open, place, sizes, sleep, untilGuarded } from './application';

const buyer = 'buyer@lonestar.example';
/**
 * Shared by the practice accounts used here, until a test renews it for one of them.
 */
const password = 'Torvek26';

/**
 * A name given as a string also matches within longer labels, so "Password" is sought by a pattern
 * tied to the label's beginning, which passes over "Verify Password" and "Enter Password".
 */
const field = (page: Page, name: string | RegExp) => page.getByRole('textbox', { name }).last();
const tap = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().click();
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true }).waitFor();
/**
 * Both signs are needed: the button shows that the session is known, and the missing field that
 * the form has gone. The exact name tells the button from "Not You? Sign out".
 */
async function signedIn(page: Page) {
  await page.getByRole('button', { name: 'SIGN OUT', exact: true }).waitFor();
  await field(page, 'Username').waitFor({ state: 'detached' });
}

/**
 * Opens the form only if it isn't there yet. That look doesn't wait, so the page should have come
 * to rest before. "SIGN IN" is the button that leads to the form, "Sign In" the one that sends it.
 */
async function signIn(page: Page, name: string, word = password) {
  if (!(await page.getByRole('heading', { name: 'Sign In' }).count())) await tap(page, 'SIGN IN');
  await field(page, 'Username').fill(name);
  await field(page, /^Password/).fill(word);
  await tap(page, 'Sign In');
}

/** Reads a message and closes it. */
async function read(page: Page, title: string) {
  const box = page.getByRole('alertdialog', { name: title });
  const text = await box.locator('p').innerText();
  await box.getByRole('button', { name: 'OK' }).click();
  // A second message of the same title must not be mistaken for this one, so the box has to be
  // gone first.
  await box.waitFor({ state: 'detached' });
  return text;
}

/** Whoever would lose what they have typed is asked first. */
async function stay(page: Page) {
  const question = page.getByRole('alertdialog', { name: 'Unsaved Changes' });
  // The click waits for the question and fails without it, so each call also proves that it was
  // asked.
  await question.getByRole('button', { name: 'No' }).click();
}

/**
 * Runs the request within the page, which must therefore show the application and not a blank
 * page. The control may carry a query, and the parsed answer is returned.
 */
const practice = (page: Page, control: string) =>
  page.evaluate(
    async (name) => (await fetch(`/torvek3/practice/${name}`, { method: 'POST' })).json(),
    control,
  );

// The script added below sets the last use back by 10 × 3,600,000 ms, ten hours, whenever a page
// begins. Both reloads therefore look like a return after a long pause.
test('whoever comes back after a night and reloads once more, as nothing comes, is still signed in', async () => {
  const page = await open('phone');
  await signIn(page, buyer);
  await signedIn(page);
  // As each page begins: until then the one before may still ask for something, and note that they are there.
  await page.addInitScript(() => localStorage.setItem('sessionUse', `tab ${Date.now() - 10 * 3_600_000}`));
  // Four seconds leave room to reload a second time while the first check is still unanswered.
  await practice(page, 'slow?operation=tqMobileLog.checkStatus&ms=4000');
  // Listening starts before the reload, or the request could pass unnoticed.
  const asked = page.waitForRequest(/checkStatus/);
  // Waits only until the new page begins. Waiting for it to load could last until the slow answer
  // has come.
  await page.reload({ waitUntil: 'commit' });
  await asked;
  await page.reload();
  await signedIn(page);
});

// Goes through three kinds of return: with unsaved text only the password is asked for, with
// nothing typed they sign in anew, and a change that the server hasn't confirmed is still reported
// afterwards.
test('staff who come back from lunch go on with what they had typed, and with their order', async () => {
  const page = await open('phone', 'products?searchTerm=6205');
  await signIn(page, 'SALES');
  await signedIn(page);
  await page.evaluate(() => (location.hash = 'products?searchTerm=6205'));
  await page.getByText('Halvorn 6205', { exact: true }).filter({ visible: true }).first().click();
  await tap(page, 'Add to Cart');
  await read(page, 'Success');
  await page.evaluate(() => (location.hash = 'customer/detail/TX13/10000100'));
  await tap(page, 'Notebook');
  // A tap waits until the page has slid in: nobody writes before, and falls asleep over it.
  await field(page, 'Notebook Text').click();
  await field(page, 'Notebook Text').fill('Gate 4 until noon.');
  await sleep(page, 30);
  await field(page, 'Enter Password').fill(password);
  // While the password is asked for, nothing of the customer may be seen. The field filled just
  // before shows that the question is already up.
  expect(await page.getByText('Lone Star').filter({ visible: true }).count()).toBe(0);
  await tap(page, 'Sign In');
  await expect.poll(() => field(page, 'Notebook Text').inputValue()).toBe('Gate 4 until noon.');
  // Saving must work as well, so the session has been renewed and not only the form shown again.
  await tap(page, 'Save');
  await read(page, 'Success');
  // Signs in with name and password and looks for the item put into the order at the beginning. It
  // serves both after a pause and after an expired session.
  const findOrder = async () => {
    await signIn(page, 'SALES');
    await signedIn(page);
    await page.getByRole('tab', { name: 'Order' }).click();
    await page.getByText('Halvorn 6205', { exact: true }).filter({ visible: true }).waitFor();
  };
  await sleep(page, 30);
  await findOrder();
  // Ends the session on the server. The page learns of it only when it next asks for something,
  // which the change of hash brings about.
  await practice(page, 'expire');
  await page.evaluate(() => (location.hash = 'customer/contacts/TX13/10000100'));
  await page.getByRole('alertdialog', { name: 'Session Expired' }).waitFor();
  await tap(page, 'Cancel');
  await findOrder();
  // What the server hasn't taken stands there until they have read it.
  await page.route(/UpdateItems/, (asked) => asked.abort(), { times: 1 });
  await field(page, 'Qty').fill('12');
  // Leaving the field sends the new quantity. The route set above lets just this one request fail,
  // so a later one would get through.
  await page.keyboard.press('Tab');
  const refusal = page.getByText('It may have your change.').filter({ visible: true });
  await refusal.waitFor();
  await sleep(page, 30);
  await field(page, 'Enter Password').fill(password);
  // The message, too, is hidden while the password is asked for, and comes back after it.
  expect(await refusal.count()).toBe(0);
  await tap(page, 'Sign In');
  await refusal.waitFor();
});

test('staff who have left something half typed find what colleagues have quoted over lunch', async () => {
  const page = await open('phone');
  await continueAs(page, 'SALES', 'activities/create');
  // Text left in this form makes staff return by their password alone, to pages that were kept and
  // could show old figures.
  await field(page, 'Subject').fill('Visit');
  await page.waitForLoadState('networkidle');
  await page.getByRole('tab', { name: 'Manage' }).click();
  const quotes = page
    .getByText(/^Quotes/)
    .filter({ visible: true })
    .locator('..');
  // The label's parent holds the label and its numbers. Split at white space, "Quotes 3 12" gives
  // 3, the piece after the label.
  const today = async () => Number((await quotes.innerText()).split(/\s+/)[1]);
  const before = await today();
  await place(page, 'Quote', '10000100');
  await sleep(page, 30);
  await field(page, 'Enter Password').fill(password);
  await tap(page, 'Sign In');
  // Nothing is reloaded here, so the kept page has to fetch its figures again by itself.
  await expect.poll(today).toBe(before + 1);
});

test('staff who type as soon as they have signed in lose no key to the message about their location', async () => {
  const page = await open('phone');
  // The pattern leaves out addresses with "css" further on, so only the code of the message is
  // held back and not its styles.
  const deliver = await holdBack(page, /location-rollup\b(?!.*css)/);
  await signIn(page, 'SALES');
  await signedIn(page);
  await page.getByRole('tab', { name: 'Search' }).click();
  await field(page, /^Keyword/).pressSequentially('62');
  await deliver();
  // These keys go to whatever has the focus. Had the message taken it, the field would still read
  // "62".
  await page.keyboard.type('05');
  expect(await field(page, /^Keyword/).inputValue()).toBe('6205');
});

test('customers who come back from lunch still order for the account that they had chosen', async () => {
  const page = await open('phone');
  await signIn(page, 'plants@lonestar.example');
  await signedIn(page);
  await page.evaluate(() => (location.hash = 'myaccount'));
  await page.getByRole('button', { name: 'Account: Lone Star Paper Company' }).click();
  await tap(page, 'Change');
  await page.getByRole('listitem').filter({ hasText: '10000200' }).click();
  const account = page.getByText('10000200').filter({ visible: true }).first();
  // The choice has to have taken effect before the item is ordered, or it would go to the first
  // account.
  await account.waitFor();
  await page.evaluate(() => (location.hash = 'products/detail?itemNo=00106735'));
  await tap(page, 'Add to Cart');
  // With an item in the order, the return concerns more than a name on a page: the order belongs
  // to the chosen account.
  await read(page, 'Success');
  await sleep(page, 30);
  await field(page, 'Enter Password').fill(password);
  await tap(page, 'Sign In');
  await page.evaluate(() => (location.hash = 'myaccount'));
  await account.waitFor();
});

test('whoever signs in by keyboard types at once, also after a wrong password', async () => {
  const page = await open('tablet');
  await tap(page, 'SIGN IN');
  // Polls, because the focus may come only after the page has slid in.
  const isAt = (name: string | RegExp) =>
    expect.poll(() => field(page, name).evaluate((box) => box === document.activeElement)).toBe(true);
  await isAt('Username');
  await page.keyboard.type(buyer);
  await field(page, /^Password/).fill('Torvek25');
  await tap(page, 'Sign In');
  await read(page, 'Alert');
  await isAt(/^Password/);
  // Typed without clearing the field, so this succeeds only if the wrong password was removed and
  // the focus has returned.
  await page.keyboard.type(password);
  await page.keyboard.press('Enter');
  await signedIn(page);
});

test('whoever is at a field before the sign-in page has come to rest stays there', async () => {
  const page = await open('phone');
  await page.getByRole('button', { name: 'SIGN IN', exact: true }).waitFor();
  // Focuses the password field as soon as it is in the document, earlier than a click could. It
  // tries again at each change until the focus holds, and then stops. It has to be set up before
  // the form is opened.
  await page.evaluate(() => {
    new MutationObserver((_changes, watch) => {
      const password = document.querySelector<HTMLInputElement>('input[name=password]');
      password?.focus();
      if (password && document.activeElement === password) watch.disconnect();
    }).observe(document.body, { childList: true, subtree: true });
  });
  await tap(page, 'SIGN IN');
  // Gives the page time to move the focus by itself. A poll would pass at once and miss a later
  // move.
  await page.waitForTimeout(500);
  expect(await field(page, /^Password/).evaluate((box) => box === document.activeElement)).toBe(true);
});

test('Enter pressed twice signs in once, also while the code for it is still coming', async () => {
  const page = await open('phone');
  // Holds back the code that sends the form, so both presses come before anything can handle them.
  const deliver = await holdBack(page, /\/entry[-.]/);
  await page.getByRole('button', { name: 'SIGN IN', exact: true }).click();
  await field(page, 'Username').fill(buyer);
  await field(page, /^Password/).fill('Torvek26');
  for (let presses = 0; presses < 2; presses++) await page.keyboard.press('Enter');
  await deliver();
  await signedIn(page);
  // A second attempt would show itself only after a moment, and counting doesn't wait.
  await page.waitForTimeout(300);
  expect(await page.getByRole('alertdialog').count()).toBe(0);
});

// Runs the tests below once for each size known to the application's helpers, so a new size is
// covered without a change here.
describe.each(Object.keys(sizes) as (keyof typeof sizes)[])('on a %s', (size) => {
  test('a customer signs in, stays signed in after a reload, and signs out', async () => {
    const page = await open(size);
    await signIn(page, buyer, 'wrong');
    expect(await read(page, 'Alert')).toContain('do not match anything in our records');
    // The message stays on the page after its box has been closed.
    expect(await page.locator('.error').innerText()).toContain('do not match anything in our records');
    expect(await field(page, /^Password/).inputValue()).toBe('');
    await signIn(page, buyer);
    await signedIn(page);
    await page.reload();
    await signedIn(page);
    await tap(page, 'SIGN OUT');
    await tap(page, 'Yes');
    await tap(page, 'SIGN IN');
    await page.getByText('Welcome Back, Linda Perez').waitFor();
    // The name is kept after signing out, in capitals, although it was typed in small letters.
    expect(await field(page, 'Username').inputValue()).toBe(buyer.toUpperCase());
    await tap(page, 'Not You? Sign out');
    // Only now is the name forgotten. Signing out alone had left it in the field.
    await expect.poll(() => field(page, 'Username').inputValue()).toBe('');
  });

  test('a session expires or is ended in the middle of a form, and nothing that was typed is lost', async () => {
    const page = await open(size);
    await signIn(page, buyer);
    await signedIn(page);
    await page.getByRole('tab', { name: 'Search' }).click();
    await field(page, /^Keyword/).fill('ball bearing');
    await page.keyboard.press('Enter');
    await page.getByRole('listitem').filter({ hasText: '$' }).nth(1).click();
    await tap(page, 'Leave Feedback');
    await field(page, 'Email Address').fill(buyer);
    await field(page, 'Leave a comment').fill('The bore is wrong');
    await page.getByRole('tab', { name: 'More' }).click();
    await tap(page, 'SIGN OUT');
    await tap(page, 'Yes');
    // "Yes" confirmed the signing out, but the half-written feedback raises a second question, and
    // "No" to that one stops it all.
    await stay(page);
    await page.getByRole('tab', { name: 'Search' }).click();
    await practice(page, 'expire');
    await practice(page, 'fail?operation=Feedback.SubmitProduct&code=90001');
    await tap(page, 'Send');
    const dialog = page.getByRole('alertdialog', { name: 'Session Expired' });
    await dialog.waitFor();
    // Escape must not close the dialog, as its "Cancel" is pressed right afterwards.
    await page.keyboard.press('Escape');
    await dialog.getByRole('button', { name: 'Cancel' }).click();
    // "Cancel" would sign them out and lose the comment. Once they decline that, the question for
    // the password has to come back.
    await stay(page);
    await dialog.waitFor();
    await tap(page, 'Sign In');
    // An empty password is noticed as a missing field, and the form behind keeps its text.
    expect(await read(page, 'Required Fields')).toBe('Password');
    expect(await field(page, 'Leave a comment').inputValue()).toBe('The bore is wrong');
    await field(page, 'Enter Password').fill('wrong');
    await page.keyboard.press('Enter');
    await read(page, 'Alert');
    // Typed straight after the message: the value read next equals the password only if the wrong
    // one was cleared and the field has the focus.
    await page.keyboard.type(password);
    expect(await field(page, 'Enter Password').inputValue()).toBe(password);
    // The password itself may have expired meanwhile.
    await practice(page, 'fail?operation=authentication.login&code=2');
    await field(page, 'Enter Password').fill(password);
    await tap(page, 'Sign In');
    await heading(page, 'Change Password');
    // Giving up the change leads back to the question for the password, not out of the session.
    await tap(page, 'Cancel');
    // Whoever goes on by the keyboard comes to “Sign In” first, not to “Cancel”, which signs them out.
    await field(page, 'Enter Password').pressSequentially(password, { delay: 60 });
    await page.keyboard.press('Tab');
    await page.keyboard.press('Enter');
    // "Send" isn't tapped again. The feedback that met the ended session goes out by itself after
    // signing in.
    expect(await read(page, 'Feedback Submitted')).toContain('Thank you');
    await signedIn(page);
  });

  test('a customer acts for another of their accounts', async () => {
    const page = await open(size);
    await signIn(page, 'plants@lonestar.example');
    await signedIn(page);
    await page.goto(`${inject('address')}#myaccount`);
    await page.getByRole('button', { name: 'Account: Lone Star Paper Company' }).click();
    await tap(page, 'Change');
    await page.getByRole('listitem').filter({ hasText: '10000200' }).click();
    await heading(page, "Account: O'Reilly's Mill & Gin");
    // The branch follows the account, so both headings have to change.
    await heading(page, 'Branch: TX14');
  });

  test('an expired password is renewed, and travels only encrypted', async () => {
    const page = await open(size);
    const sent: string[] = [];
    // Listens from before the sign-in, so no request is missed. One without a body counts as empty
    // text.
    page.on('request', (request) => sent.push(request.postData() ?? ''));
    await signIn(page, 'expired@lonestar.example');
    await heading(page, 'Change Password');
    await field(page, /^Current Password/).fill('Torvek27');
    await field(page, /^New Password/).fill('Abcdef12');
    // Differs from the new password in its last character. The current one is wrong as well, but
    // the mismatch is reported first.
    await field(page, /^Verify New Password/).fill('Abcdef13');
    // Nobody loses that with the page unasked.
    await untilGuarded(page);
    const asked = page.waitForEvent('dialog');
    // The timer lets this call return before the reload begins. Otherwise it would wait for the
    // very dialog that the next line closes.
    await page.evaluate(() => void setTimeout(() => location.reload()));
    // Dismissing means staying on the page, so the three fields keep what was typed.
    await (await asked).dismiss();
    await tap(page, 'Submit');
    expect(await read(page, 'Error')).toBe('The passwords do not match.');
    await field(page, /^Verify New Password/).fill('Abcdef12');
    await tap(page, 'Submit');
    // A slip in the old password is no fault of the server.
    expect(await read(page, 'Error')).toContain('The current password is not right.');
    await field(page, /^Current Password/).fill(password);
    await tap(page, 'Submit');
    expect(await read(page, 'Success')).toBe('Your password has been changed.');
    // Stands before the new password is used to sign in, so it speaks of the change alone. On
    // failure the list shows which body held it.
    expect(sent.filter((body) => body.includes('Abcdef12'))).toEqual([]);
    await signIn(page, 'expired@lonestar.example', 'Abcdef12');
    await signedIn(page);
  });

  test('whoever forgot their password follows a link, whose secret nobody else sees', async () => {
    const page = await open(size);
    await tap(page, 'SIGN IN');
    await tap(page, 'Forgot Your User Name or Password?');
    await page.getByRole('combobox').click();
    await page.getByRole('option', { name: 'Password' }).click();
    await field(page, 'Username').fill(buyer);
    await tap(page, 'Send');
    expect(await read(page, 'Success')).toContain('password reset instructions');
    const { mail } = await practice(page, 'mail');
    // Takes the run of letters, digits and underscores at the end of the mail:
    // "#account/forgot/en/abc123" gives "abc123".
    const [token] = /\w+$/.exec(mail[0].text)!;

    // A colleague has left the browser signed in.
    await continueAs(page, 'plants@lonestar.example');
    await signedIn(page);
    // From a blank page the link loads the whole application. From the application itself it would
    // change only the hash.
    await page.goto('about:blank');
    const seen: string[] = [];
    // Registered after the blank page and before the link, so it sees each request that opening
    // the link causes, with address and body.
    page.on('request', (request) => seen.push(request.url(), request.postData() ?? ''));
    await page.goto(`${inject('address')}${mail[0].text}`);
    await heading(page, 'Change Password');
    // The secret must also leave the address, where it would stay in the history and be seen by
    // whoever looks at the screen.
    expect(page.url()).not.toContain(token);
    // Exactly one text may hold the secret, the body that hands it to the server. Only its first
    // part is compared: "A=1&B=2" is cut to "A=1".
    expect(seen.filter((text) => text.includes(token)).map((text) => text.split('&')[0])).toEqual([
      'BUS_ACTION=returnLink',
    ]);
    // What the page collects in this list must not hold the secret either. A page without the list
    // counts as having an empty one.
    expect(await page.evaluate(() => JSON.stringify((globalThis as any).dataLayer ?? []))).not.toContain(
      token,
    );
    // The link takes the place of the old password, which they have forgotten.
    expect(await field(page, /^Current Password/).count()).toBe(0);
    await field(page, /^New Password/).fill('Abcdef12');
    await field(page, /^Verify New Password/).fill('Abcdef12');
    // In another tab the colleague signs in anew: that session knows nothing of the link.
    await ask(page, 'authentication.login', { username: 'plants@lonestar.example', password });
    await tap(page, 'Submit');
    await read(page, 'Success');
    const question = page.getByRole('alertdialog', { name: 'Sign Out?' });
    await question.getByText('PLANTS@LONESTAR.EXAMPLE is still signed in here').waitFor();
    // The password was changed for one person while another is signed in. "Yes" ends that other
    // session so that the owner can sign in.
    await tap(page, 'Yes');
    await page.getByRole('button', { name: 'SIGN IN', exact: true }).waitFor();
    await signIn(page, buyer, 'Abcdef12');
    await signedIn(page);

    await page.goto('about:blank');
    await page.goto(`${inject('address')}#account/forgot/en/${token}`);
    // The link has been used, so its secret no longer counts.
    expect(await read(page, 'Error')).toBe('The password reset verification token is invalid.');
  });

  test('a guest registers and signs in', async () => {
    const page = await open(size);
    await tap(page, 'SIGN IN');
    await tap(page, 'Register Now');
    await heading(page, 'Register');
    await page.getByRole('combobox').click();
    await page.getByRole('option', { name: 'United States' }).click();
    await field(page, 'Contact Name').fill('Ida Marlowe');
    await field(page, 'Phone').fill('214-555-0142');
    // Whoever looks up their branch goes on where they were.
    await tap(page, 'LOCATIONS');
    await heading(page, 'Locations');
    await tap(page, 'Cancel');
    await page.getByRole('heading', { name: 'Locations' }).waitFor({ state: 'detached' });
    // From there, too, the buttons above the page lead on only after a word.
    await tap(page, 'LOCATIONS');
    await heading(page, 'Locations');
    // Each of the two buttons raises the question, and "No" leaves the form open for the next one.
    for (const way of ['Torvek, to the first page', 'SIGN IN']) {
      await tap(page, way);
      await stay(page);
    }
    expect(await field(page, 'Phone').inputValue()).toBe('214-555-0142');
    await field(page, /^Email/).fill(buyer);
    await field(page, 'Verify Email').fill(buyer);
    await field(page, /^Password/).fill('Abcdefgh');
    await page.getByText('I have read and agree to the').click();
    // Eight letters without a digit are refused, although the length is right.
    expect(await read(page, 'Error')).toContain('Password must be exactly 8 characters');
    // A refusal must not undo the agreement that was given before it.
    expect(await page.getByRole('checkbox').last().isChecked()).toBe(true);
    // This second click takes the agreement back, so the form sent next by Enter is refused for
    // that reason alone. A third click below gives it again.
    await page.getByText('I have read and agree to the').click();
    await field(page, /^Password/).fill('Abcdef12');
    await field(page, 'Verify Password').fill('Abcdef12');
    await page.keyboard.press('Enter');
    expect(await read(page, 'Error')).toBe('You must agree to the Terms and Conditions to continue');
    await page.getByText('I have read and agree to the').click();
    await tap(page, 'Register');
    // The address belongs to an existing customer. The other fields stay filled, and only the two
    // for the address are changed for the next attempt.
    expect(await read(page, 'Existing Account')).toContain('already registered');
    await field(page, /^Email/).fill('ida@mill.example');
    await field(page, 'Verify Email').fill('ida@mill.example');
    await tap(page, 'Register');
    expect(await read(page, 'Success')).toContain('Registration completed successfully');
    // The registration form has a password field, too. It must be gone before signIn looks for its
    // own.
    await field(page, 'Verify Email').waitFor({ state: 'detached' });
    await signIn(page, 'ida@mill.example', 'Abcdef12');
    await signedIn(page);
  });
});

test('staff sign in by their finger, and without a connection by their password', async () => {
  const page = await open('phone');
  await page.goto(`${inject('address')}?device=simulated`);
  // This message comes up after staff have signed in and goes by itself, so its coming and going
  // shows here that the sign-in is complete.
  const location = page.getByRole('alertdialog', { name: 'Location' });
  await signIn(page, 'SALES');
  // Accepts what is offered after the first sign-in by password. The next one then needs no
  // typing.
  await tap(page, 'Yes');
  await location.waitFor();
  await location.waitFor({ state: 'detached' });
  await tap(page, 'SIGN OUT');
  await tap(page, 'Yes');
  await tap(page, 'SIGN IN');
  // Neither name nor password was entered this time: the simulated finger was enough.
  await location.waitFor();
  await location.waitFor({ state: 'detached' });
  await tap(page, 'SIGN OUT');
  await tap(page, 'Yes');
  await page.getByRole('button', { name: 'SIGN IN' }).waitFor();

  await page.evaluate(async () => {
    const { simulatedDevice } = globalThis as unknown as { simulatedDevice: SimulatedDevice };
    // Something to work on.
    const database = await simulatedDevice.database!.open('torvek_local.db', 'default');
    await database.query('CREATE TABLE IF NOT EXISTS COUNT_GROUPS (id INTEGER PRIMARY KEY)');
    await database.query('INSERT INTO COUNT_GROUPS (id) VALUES (1)');
    // From here on the device has no connection, and its fingerprint prompt is cancelled, so only
    // the password is left.
    simulatedDevice.hand.answer({ network: 'offline', fingerprint: 'cancel' });
  });
  await tap(page, 'Yes');
  await tap(page, 'Login');
  await heading(page, 'Sign In');
  await signIn(page, 'SALES', 'wrong');
  // The wrong password is refused without a connection, so the check works from what the device
  // has kept.
  expect(await read(page, 'Error')).toBe('Not Authorized');
  await signIn(page, 'SALES');
  await heading(page, 'Applications');
  await expect.poll(() => page.getByRole('dialog').count()).toBe(0);
  expect(page.url()).toContain('#more');
});

test('while staff type their password their first page comes, which customers don’t wait for', async () => {
  const page = await open('phone', 'login');
  // On a Monday, before which there were no sales for two days.
  await page.clock.setFixedTime('2026-12-28T12:00:00-06:00');
  // The page must begin with the fixed time, so it is loaded again after the clock is set.
  await page.reload();
  const fetched: string[] = [];
  page.on('request', (each) => fetched.push(each.url()));
  await field(page, 'Username').fill(buyer);
  // Going to the password field is the moment at which the page decides by the name whether to
  // fetch ahead.
  await field(page, /^Password/).focus();
  // Leaves time for a fetch that shouldn't happen. An immediate check would prove nothing.
  await page.waitForTimeout(300);
  expect(fetched.filter((each) => each.includes('sales-view'))).toEqual([]);
  // Waits from before the name is changed, as the fetch may start as soon as the field has the
  // focus.
  const coming = page.waitForRequest(/sales-view/);
  await field(page, 'Username').fill('outside');
  await field(page, /^Password/).focus();
  await coming;
  // The figures are asked for while the page for them is built, and not once more by it.
  const asked: string[] = [];
  page.on('request', (each) => each.method() === 'POST' && asked.push(each.url().split('/').pop()!));
  await field(page, /^Password/).fill(password);
  await tap(page, 'Sign In');
  await page.getByText(/Activities - \d/).waitFor();
  // The set drops repeated names: "a, b, a" has three entries but only two different ones, and
  // would fail.
  expect(asked).toHaveLength(new Set(asked).size);
});

test('staff who have signed out again are not told their location, and what they asked for is given up', async () => {
  const page = await open('phone');
  const deliver = await holdBack(page, /location-rollup/);
  // What this returns isn't kept, so the figures are never delivered and can end only by being
  // given up.
  await holdBack(page, /salesDB.summary/);
  const asked = page.waitForRequest(/salesDB.summary/);
  await signIn(page, 'SALES');
  await signedIn(page);
  const summary = await asked;
  // Compares the request object itself, so another failed request isn't taken for this one. It
  // listens before the signing out that causes the failure.
  const givenUp = page.waitForEvent('requestfailed', (each) => each === summary);
  await tap(page, 'SIGN OUT');
  await tap(page, 'Yes');
  await page.getByRole('button', { name: 'Bearings' }).waitFor();
  await givenUp;
  await deliver();
  // The code for the message has arrived only now, with nobody signed in, and must not show
  // anything.
  expect(await page.getByRole('alertdialog').count()).toBe(0);
});

test('whoever signs in before the page of their link has come finds it afterwards', async () => {
  const page = await open('phone');
  const deliver = await holdBack(page, /open-page/);
  // Leaves the application for a plain file, so the link in the next line loads it from the start
  // instead of changing the hash.
  await page.goto(`${inject('address')}version.json`);
  await page.goto(`${inject('address')}#products/detail?itemNo=00108095`);
  // Shows that the link's page is already being waited for when they turn to signing in.
  await page.getByText('Loading...').last().waitFor();
  await tap(page, 'SIGN IN');
  await deliver();
  await heading(page, 'Sign In');
  await signIn(page, buyer);
  await signedIn(page);
  await page.getByRole('button', { name: 'Product Features' }).waitFor();
});

test.each(['phone', 'tablet'] as const)(
  'a link for others than guests asks them to sign in and then opens, unless they leave it, on a %s',
  async (size) => {
    const page = await open(size, 'costsavings/pending');
    await heading(page, 'Sign In');
    // Leaving the sign-in page also drops the link: the sign-in that follows ends on the first
    // page.
    await tap(page, 'Cancel');
    await field(page, 'Username').waitFor({ state: 'detached' });
    await signIn(page, buyer);
    await signedIn(page);
    await page.getByRole('button', { name: 'Bearings' }).waitFor();
    await tap(page, 'SIGN OUT');
    await tap(page, 'Yes');
    await page.getByRole('button', { name: 'SIGN IN' }).waitFor();

    await tap(page, 'SIGN IN');
    await heading(page, 'Sign In');
    // The last one counts.
    for (const link of ['costsavings/pending', 'orders/own/00000000']) {
      await page.goto(`${inject('address')}#${link}`);
      // On tablets, one panel makes room for the next.
      await page.waitForTimeout(1000);
      // The second link must replace the sign-in page of the first, not put another one on top of
      // it.
      await expect.poll(() => page.getByRole('heading', { name: 'Sign In' }).count()).toBe(1);
    }
    await signIn(page, buyer);
    // The number in the message is that of the second link, so the first was forgotten.
    expect(await read(page, 'Not Found')).toContain('00000000');
    await tap(page, 'SIGN OUT');
    await tap(page, 'Yes');
    // Signing out leads back to the first page, also from one that opens meanwhile.
    await page.getByRole('button', { name: 'SIGN IN' }).waitFor();

    const features = page.getByRole('button', { name: 'Product Features' });
    // Guests see a product, too, but not what it costs them.
    await page.goto(`${inject('address')}#products/detail?itemNo=00108095`);
    await features.waitFor();
    await signIn(page, buyer);
    await signedIn(page);
    await features.waitFor();
    // One step back leads to the first page, so signing in has left no page of its own in between.
    await page.goBack();
    await page.getByRole('button', { name: 'Bearings' }).waitFor();
  },
);

test('whoever says on the sign-in page that they are somebody else doesn’t go on as the one before', async () => {
  const page = await open('phone');
  await signIn(page, buyer);
  await signedIn(page);
  // Opens the sign-in page while the session still lasts. Saying there that one is somebody else
  // has to end it, not just clear the name.
  await page.goto(`${inject('address')}#login`);
  await tap(page, 'Not You? Sign out');
  await page.getByRole('button', { name: 'SIGN IN', exact: true }).waitFor();
});
