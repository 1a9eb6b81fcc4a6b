/*
 * Takes two orders through the checkout in a browser: a customer's up to its place in the order
 * search, and a guest's up to the shipping options. The customer walks through the steps twice,
 * because the answer to the first submission is cut off after the server has had it. The PO number
 * typed at the start is what the closing search counts by. The guest's form is filled by
 * dispatched events, as a browser's autofill would do it, and then corrected. Each step works on
 * the page as the one before left it, so their order is fixed.
 */
import { expect, test } from 'vitest';
import { ask, continueAs, lookAtIt, open } from './application';

test('a customer ships elsewhere and pays on account, and of an order without an answer there is one', async () => {
  const page = await open('tablet');
  await continueAs(page, 'buyer@lonestar.example', 'products/detail?itemNo=00100020');
  // Without `exact`, a name matches as part of a longer one and in either case: 'Order' would also
  // find 'Place Order', and 'EDIT' also 'Edit'.
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  /** While one step slides out and the next one in, both are there. */
  const leave = (step: string) =>
    page.getByRole('group', { name: step }).getByRole('button', { name: 'Continue' }).click();
  const tray = page.getByRole('dialog', { name: 'Address Manager' });
  await button('Add to Cart').click();
  await button('OK').click();
  await page.getByRole('tab', { name: 'Cart' }).click();
  await button('Order').click();

  await page.getByRole('textbox', { name: 'PO Number' }).fill('GATE4');
  await button('EDIT').click();
  await tray.getByText('13059 Technology Ln').click();
  await tray.getByRole('button', { name: 'Save' }).click();
  await tray.waitFor({ state: 'hidden' });
  // What is mended in the book holds for the order, also when the tray is only closed.
  await button('EDIT').click();
  const asked: string[] = [];
  // Keeps what follows the last dot of each URL, so one that ends in '.Addresses' counts as
  // 'Addresses'. Requests sent before this line aren't counted.
  page.on('request', (each) => asked.push(each.url().split('.').at(-1)!));
  const edit = tray.locator('.swiped', { hasText: '13059' }).getByRole('button', { name: 'Edit' });
  await edit.focus();
  await edit.press('Enter');
  await tray.getByPlaceholder('Street Address').nth(1).fill('Gate 4');
  await tray.getByRole('button', { name: 'Save' }).click();
  await tray.locator('.row', { hasText: 'Gate 4' }).waitFor();
  // Before it is saved, and for the list.
  await expect.poll(() => asked.filter((each) => each === 'Addresses').length).toBe(2);
  await tray.getByRole('button', { name: 'Close' }).click();
  await tray.waitFor({ state: 'hidden' });
  await page.getByRole('group', { name: 'Shipping Address' }).getByText('Gate 4').waitFor();
  await leave('Shipping Address');
  await page.getByText('UPS 2-Day PM Service').click();
  await leave('Shipping Options');
  // The locator matches only a radio that is already checked, so this waits for the account to be
  // preselected; nothing here selects it.
  await page.getByRole('radio', { name: 'Torvek Account #10000100', checked: true }).waitFor();
  await leave('Payment Info');
  const review = page.getByRole('group', { name: 'Review' });
  await review.getByText('13059 Technology Ln').first().waitFor();
  await review.getByText('$48.00*').waitFor();

  await page.route(
    /CompleteOrder/,
    async (route) => {
      // The fetch is awaited so that the server has dealt with the order before the page sees a
      // failed request. Aborting alone would leave no first order to find again. With `times: 1`,
      // the second submission goes through untouched.
      await route.fetch();
      await route.abort();
    },
    { times: 1 },
  );
  await lookAtIt(page);
  await button('Place Order').click();
  await page.getByText('Your order may have been placed').waitFor();
  await button('OK').click();
  // Whoever doubts it looks again, and begins anew.
  await page.reload();
  await page.getByText('Your order may have been placed').waitFor();
  await button('OK').click();
  await page.getByRole('textbox', { name: 'Release Number' }).fill('NIGHT');
  for (const step of ['Shipping Address', 'Shipping Options', 'Payment Info']) await leave(step);
  // On this second pass nobody picked an address or a shipping service, so both texts must come
  // from what outlasted the reload.
  await review.getByText('Gate 4').waitFor();
  await review.getByText('$48.00*').waitFor();
  await lookAtIt(page);
  await button('Place Order').click();
  await page.getByText('may not change where it goes').waitFor();
  await button('Yes').click();
  await page.getByText('The order has been submitted').waitFor();
  await button('OK').click();
  await page.getByRole('heading', { name: 'Cart (Empty)' }).waitFor();
  const { orders } = await ask(page, 'torvekMobileOrder.search', {
    ORDER_SEARCH_TYPE: 'A',
    ORDER_SEARCH_STATUS: 'B',
    ORDER_SEARCH_PO: 'GATE4',
  });
  // Two submissions reached the server; a second hit would be a duplicate. This relies on no other
  // order with this PO in the data that the test starts with.
  expect(orders.length).toBe(1);
  // What came with the sign-in doesn't know of it.
  const before = await page.evaluate(() => JSON.parse(sessionStorage.getItem('userData')!).openOrderCount);
  await page.evaluate(() => (location.hash = 'myaccount'));
  // If the sign-in data says 3, the button has to read 'Open Orders 4', so the count must have
  // been fetched anew.
  await page.getByRole('button', { name: `Open Orders ${Number(before) + 1}` }).waitFor();
});

test('a guest lets the browser fill in where their order goes', async () => {
  const page = await open('phone', 'products/detail/00106531');
  await page
    .getByRole('group', { name: 'Product Detail' })
    .getByRole('button', { name: 'Add to Cart' })
    .click();
  await page.getByRole('button', { name: 'OK' }).click();
  await page.getByRole('tab', { name: 'Cart' }).click();
  await page.getByRole('button', { name: 'Order', exact: true }).click();
  await page.getByRole('button', { name: 'Continue as Guest' }).click();
  // The click waits until the form is there. `fillIn` doesn't wait: a field it can't find is null,
  // and the script in the page throws.
  await page.getByRole('textbox', { name: 'Contact Name' }).click();
  // As Chrome does: it only says that it goes to a field, presses keys without a name, and takes a county for a state, and
  // +4 for a zip.
  const fillIn = (texts: Record<string, string>) =>
    page.evaluate((given) => {
      for (const [name, text] of Object.entries(given)) {
        const field = document.querySelector<HTMLInputElement>(`[aria-label="${name}"]`)!;
        // It leaves out what is marked with a word that it doesn't know.
        if (field.getAttribute('autocomplete') && !field.autocomplete) continue;
        field.dispatchEvent(new FocusEvent('focus'));
        field.dispatchEvent(new Event('keydown', { bubbles: true }));
        // Setting the value from a script fires no event, so the input event after it is what
        // tells the page.
        field.value = text;
        field.dispatchEvent(new Event('input', { bubbles: true }));
        field.dispatchEvent(new FocusEvent('blur'));
      }
    }, texts);
  await fillIn({
    'Contact Name': 'Ada Byron',
    'Company Name': 'The Mill',
    'Email Address': 'ada@mill.example',
    'Confirm Email Address': 'ada@mill.example',
    Phone: '2145550199',
    'Street Address': '1 Main Street',
    City: 'Dallas',
    'Select State': 'TX',
    Zip: '75201',
    '+4 (Opt)': '7520',
    County: 'TX',
  });
  const valueOf = (name: string) => page.getByLabel(name, { exact: true }).inputValue();
  await expect.poll(() => valueOf('County')).toBe('Dallas');
  // 'TX' has to turn into the state's full name, and '7520' has to be gone. Both are read once, as
  // the poll above has already waited for the county.
  expect([await valueOf('Select State'), await valueOf('+4 (Opt)')]).toEqual(['Texas', '']);
  // It was the wrong one: they take it back, and choose another.
  await fillIn({ 'Street Address': '', City: '', 'Select State': '', Zip: '' });
  await fillIn({ 'Street Address': '233 S Wacker Dr', City: 'Chicago', 'Select State': 'IL', Zip: '60606' });
  // The second address was filled in without a county, so 'Cook' can only come from the page.
  await expect.poll(() => valueOf('County')).toBe('Cook');
  expect(await valueOf('Select State')).toBe('Illinois');
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.getByRole('group', { name: 'Shipping Options' }).first().waitFor();
});
