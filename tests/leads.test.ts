/*
 * Takes leads through their life in the browser: found near by, edited, assigned, closed, opened
 * again, and turned into customers and opportunities. `hands` gives each test helpers for the part
 * of the page that is visible, and `ask` goes to the server directly, to check a result or to
 * change a lead behind the back of an open form. Several steps count requests or wait on purpose,
 * since the same screen could also come about by a wrong way.
 */
import type { Page } from 'playwright-core';
import { expect, inject, test } from 'vitest';
import { ask, continueAs, lookAtIt, open } from './application';

function hands(page: Page) {
  // A name given as text has to match in full, one given as a pattern needn't. Controls that are
  // in the document but hidden are left out, or a click could wait for one of those.
  const seen = (name: string | RegExp) =>
    page.getByRole('button', { name, exact: typeof name === 'string' }).filter({ visible: true });
  const button = (name: string | RegExp) => seen(name).first().click();
  const act = async (name: string) => {
    await button('Actions');
    await button(name);
  };
  // Options may be those of a plain list or of a tree, so both roles are looked for. The typed
  // text narrows them, and the first visible one that fits is taken.
  const choose = async (field: string, typed: string, option: string | RegExp) => {
    const input = page.getByRole('combobox', { name: field }).filter({ visible: true });
    await input.click();
    await input.fill(typed);
    await page
      .locator('[role=option], [role=treeitem]')
      .filter({ visible: true, hasText: option })
      .first()
      .click();
  };
  const fill = (name: string, text: string) =>
    page.getByRole('textbox', { name }).filter({ visible: true }).fill(text);
  /** Reads a message and closes it. */
  const told = async (text: string | RegExp) => {
    const message = page.getByRole('alertdialog');
    await message.getByText(text).waitFor();
    await message.getByRole('button', { name: 'OK' }).click();
  };
  const rows = page.locator('.leads-list .row').filter({ visible: true });
  return { seen, button, act, choose, fill, told, rows };
}

/** The order is this customer's, and the person acts for their branch. */
async function ordersFor(page: Page, customer: string, branch: string) {
  // The branch has to have changed before the tab is opened, as the cart is the one of whoever the
  // person acts for.
  await page.getByRole('button', { name: branch }).waitFor();
  await page.getByRole('tab', { name: 'Order' }).click();
  await page.getByRole('heading', { name: `Cart - ${customer}` }).waitFor();
}

test('a lead near by becomes one customer, though the answer is lost, and its quote begins at once', async () => {
  const page = await open('phone');
  await page.goto(`${inject('address')}?device=simulated`);
  await continueAs(page, 'SALES', 'leads/list');
  const { button, act, choose, fill, told, rows } = hands(page);
  await rows.first().waitFor();
  await act('Filter');
  await page.getByText('Use My Location').click();
  await page.getByRole('combobox', { name: 'Within' }).click();
  await page.getByRole('option', { name: '25 miles' }).click();
  // Listening starts after the first list has come, so that what is collected belongs to the
  // filter alone. Exactly one request, with the bounds of the place in it, is expected.
  const asked: (string | null)[] = [];
  page.on('request', (request) => {
    if (request.url().includes('LeadsList')) asked.push(request.postData());
  });
  await button('Apply');
  await expect.poll(() => rows.allInnerTexts()).toEqual([expect.stringContaining('Lakeshore Cold Storage')]);
  // Not for all leads first.
  expect(asked).toEqual([expect.stringContaining('LAT_MIN')]);

  await rows.click();
  await button('Add Quote/Order');
  await button('Yes');
  // This name has 41 characters, one more than the message allows.
  await fill('Customer Name', 'Lakeshore Cold Storage and Deep Freeze Co');
  await button('Next');
  await told('maximum of 40 characters');
  await fill('Customer Name', 'Lakeshore Freezers');
  await button('Next');
  await choose('County', 'Cook', /Cook/);
  await lookAtIt(page);
  // The practice server is told to lose the answer to the conversion. The lead may be converted
  // although the page hears nothing of it, so the search further down has to find one customer and
  // not two.
  await page.evaluate(() =>
    fetch('/torvek3/practice/lost?operation=LeadsManagement.ConvertLead', { method: 'POST' }),
  );
  await button('Done');
  await told('successfully converted');
  await expect.poll(() => new URL(page.url()).hash).toBe('#products');
  const { rows: found } = await ask(page, 'TorvekMobileCustomer.Search', {
    query: 'Lakeshore Freezers',
    CLIENT_LOC: 'TX13',
    CLIENT_ROLE: 'BRCH',
    tqLoc: 'TX13',
    SEARCH_ROLE: 'BRCH',
  });
  expect(found).toHaveLength(1);
  await ordersFor(page, 'Lakeshore Freezers', 'TX13');
});

test('a lead of a region becomes a customer of the chosen branch and an opportunity with its interests', async () => {
  const page = await open('tablet');
  await continueAs(page, 'REGION', 'leads/40002/detail');
  const { button, act, choose, fill, told, seen } = hands(page);
  await act('Edit Lead');
  // Sections are counted from 0 in the order of their EDIT buttons. The remaining arguments are
  // handed to `choose` as they are, hence its parameter types.
  const edit = async (section: number, add: string, ...chosen: Parameters<typeof choose>) => {
    await seen('EDIT').nth(section).click();
    await button(add);
    await choose(...chosen);
    await button('Done');
  };
  await edit(1, 'Add Manufacturer', 'Manufacturer', 'hal', 'HALVORN');
  await edit(2, 'Add Product Group', 'Product Group', 'deep', 'Deep Groove Ball Bearings');
  await button('Save');
  await told('successfully updated');

  // Meanwhile a colleague has found out where the lead really is.
  const { MANUFACTURERS, PRODUCT_GROUPS } = await ask(page, 'LeadsManagement.LeadDetail', {
    LEAD_ID: '40002',
  });
  // The list of names makes `JSON.stringify` keep just `key` and `name` of each entry. They go
  // along with each move, so that an update sends the interests as well as the address.
  const interests = {
    MANUFACTURERS: JSON.stringify(MANUFACTURERS, ['key', 'name']),
    PRODUCT_GROUPS: JSON.stringify(PRODUCT_GROUPS, ['key', 'name']),
  };
  // Without a second argument the lead stays in Dallas and the street alone changes.
  const move = (ADDR: string, place = { CITY: 'Dallas', STATE: 'TX', ZIP: '75278' }) =>
    ask(page, 'LeadsManagement.UpdateLead', {
      LEAD_ID: '40002',
      INDUSTRY_CD: 'PP',
      ADDRESS: JSON.stringify({ ADDR, ...place }),
      ...interests,
    });
  await move('1 New Road');
  await button('Add Pipeline Project');
  await button('Yes');
  await fill('Contact Job Title', 'Buyer');
  await button('Next');
  await told('Location');
  await choose('Select Location', 'TX13', /TX13/);
  await button('Next');
  const street = page.getByRole('textbox', { name: 'Street Address', exact: true }).first();
  await expect.poll(() => street.inputValue()).toBe('1 New Road');
  await choose('County', 'Dal', /Dallas/);
  // The form is open with the old street while the lead moves. Done then has to be refused with
  // both streets named, and the county chosen anew, before the next attempt.
  await move('2 New Road');
  await lookAtIt(page);
  await button('Done');
  await told('“1 New Road” was changed to “2 New Road”');
  await choose('County', 'Dal', /Dallas/);
  // The same street in another city lies in another county.
  await move('2 New Road', { CITY: 'Houston', STATE: 'TX', ZIP: '77002' });
  await button('Done');
  await told('The county is still being looked up');
  await choose('County', 'Har', /Harris/);
  let reads = 0;
  // Adds 1 for each request to read the lead and 0 for any other; `void` keeps the sum from being
  // returned to the emitter.
  page.on('request', (each) => void (reads += Number(each.url().includes('LeadDetail'))));
  await button('Done');
  await told('successfully converted');

  await fill('Title', 'Bearings for the new line');
  // Once before, so that nobody converts it twice, and once for all who show it.
  expect(reads).toBe(2);
  await fill('Description', 'All of hall 2');
  const steps = [
    ['Opportunity Header', 'TQ Location', 'TX13 - Dallas'],
    ['Customer Information', 'Customer', /^Brazos Valley <Foods> & Sons/],
    ['Product Groups', 'Product Group', 'Deep Groove Ball Bearings'],
    ['Manufacturers', 'Manufacturer', /HALVORN$/],
    ['Opportunity Detail', 'Industry', /Pulp & Paper$/],
  ] as const;
  // The steps come in the order of the form, each already filled in from the lead. Nothing is
  // typed here: a value is compared, and the button leads on. A plain text has to be contained in
  // the value, a pattern also fixes its start or end.
  for (const [title, field, value] of steps) {
    const step = page.getByRole('group', { name: title });
    await expect.poll(() => step.getByRole('combobox', { name: field }).inputValue()).toMatch(value);
    if (title === 'Opportunity Detail') await lookAtIt(page);
    await step.getByRole('button', { name: /^(Next|Done)$/ }).click();
  }
  await button('No');
  await button('Add Quote/Order');
  const at = (hash: string) => expect.poll(() => new URL(page.url()).hash).toBe(hash);
  await at('#products');
  await page.getByRole('button', { name: 'TX13' }).waitFor();
  // One step back leads from the products to the lead, past the form of the opportunity.
  await page.goBack();
  await at('#leads/40002/detail');
  await ordersFor(page, 'Brazos Valley <Foods> & Sons', 'TX13');
});

test('a lead is unread until its assignee opens it, and no longer in the list beside it', async () => {
  const page = await open('tablet');
  await continueAs(page, 'SALES', 'leads/list');
  const { rows } = hands(page);
  await rows.first().waitFor();
  // A first one that was read would open by itself meanwhile.
  await page.waitForTimeout(1000);
  expect(await rows.first().innerText()).toContain('Open - unread');
  await rows.first().click();
  await page.getByText('Vibration analysis?').waitFor();
  // The list is still beside the open lead on a tablet, and has to change without being loaded by
  // hand.
  await expect.poll(() => rows.first().innerText()).toContain('Open - read');
  // The way back leads to the list, and not at once to the lead again.
  await page.goBack();
  // A jump back to the lead would come a little later, so a poll would pass too early. The test
  // gives it a second and looks then.
  await page.waitForTimeout(1000);
  expect(new URL(page.url()).hash).toBe('#leads/list');
});

test('a lead that is assigned, closed and opened again shows in list and map alike', async () => {
  const page = await open('tablet');
  await continueAs(page, 'MANAGER', 'leads/40001/detail');
  const { button, act, choose, fill, told, rows } = hands(page);
  const name = 'Lakeshore Cold Storage';
  const marker = page.locator('.leads-map').getByRole('button', { name });
  const tab = (title: string) => page.getByRole('tab', { name: title }).click();
  // Expects the map to be in front and leaves it there, so that it can be called again. A row of
  // any lead is awaited before counting, or a list that is still empty would pass for one without
  // this lead.
  const isShown = async (count: number) => {
    await expect.poll(() => marker.count()).toBe(count);
    await tab('List View');
    await rows.first().waitFor();
    await expect.poll(() => rows.filter({ hasText: name }).count()).toBe(count);
    await tab('Map View');
  };
  await tab('Map View');
  await act('Assign Lead');
  await choose('Assign To', 'Ng Li', 'Ng Li');
  await button('Submit');
  await told('successfully assigned');
  await isShown(1);
  await act('Close Lead');
  await choose('Close Reason', 'dup', 'DUP - Duplicate');
  await button('Submit');
  await told('successfully closed');
  await isShown(0);
  await act('Re-Open Lead');
  await button('Yes');
  await told('successfully re-opened');
  await isShown(1);

  await button('Contacts');
  await button('Add Contact');
  await fill('Contact Name', 'Ida Marlowe');
  await fill('Phone Number', '2145550123');
  await fill('Email Address', 'ida@stranger.example');
  await button('Save');
  await told('successfully saved');
  await button('Back');
  await button('History');
  const history = page.locator('.leads-list-history .name');
  // The newest entry comes first, so this is the test backwards, down to the creation of the lead.
  const texts = ['Contact Added', 'Lead Re-Opened', 'Lead Closed', 'Assigned to NG LI', 'Lead Created'];
  await expect.poll(() => history.allInnerTexts()).toEqual(texts);
});

test('who only looks is offered nothing that would be refused', async () => {
  const page = await open('phone');
  await continueAs(page, 'LOOK', 'leads/40002/detail');
  const { button, seen } = hands(page);
  await button('Actions');
  // The texts are read once, without waiting, so the menu has to be open before that. Otherwise
  // there would be nothing to find, and the test would pass for the wrong reason.
  await seen('Notebook').waitFor();
  const offered = await page.getByRole('button').filter({ visible: true }).allInnerTexts();
  expect(offered.filter((text) => / Lead$|^Add /.test(text.trim()))).toEqual([]);

  // A team has no opportunities, for which it would convert the lead.
  await continueAs(page, 'OUTSIDE', 'leads/40002/detail');
  // Awaited for the same reason: a count of 0 means something only when the other actions are
  // there.
  await seen('Add Quote/Order').waitFor();
  expect(await seen('Add Pipeline Project').count()).toBe(0);
});
