import type { Page } from 'playwright-core';
import { expect, inject, test } from 'vitest';
import { continueAs, open } from './application';

function hands(page: Page) {
  const seen = (name: string | RegExp) =>
    page.getByRole('button', { name, exact: typeof name === 'string' }).filter({ visible: true });
  const button = (name: string | RegExp) => seen(name).first().click();
  const act = async (name: string) => {
    await button('Actions');
    await button(name);
  };
  const choose = async (field: string, typed: string, option: string | RegExp) => {
    const input = page.getByRole('combobox', { name: field }).filter({ visible: true });
    await input.click();
    await input.fill(typed);
    await page.getByRole('option', { name: option }).first().click();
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

const ask = (page: Page, name: string, fields: Record<string, string>) =>
  page.evaluate(
    async ([operation, given]) => {
      const body = new URLSearchParams(given as Record<string, string>);
      return (await fetch(`/torvek3/tqm/json/${operation as string}`, { method: 'POST', body })).json();
    },
    [name, fields] as const,
  );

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
  await button('Apply');
  await expect.poll(() => rows.allInnerTexts()).toEqual([expect.stringContaining('Lakeshore Cold Storage')]);

  await rows.click();
  await button('Add Quote/Order');
  await button('Yes');
  await fill('Customer Name', 'Lakeshore Cold Storage and Deep Freeze Co');
  await button('Next');
  await told('maximum of 40 characters');
  await fill('Customer Name', 'Lakeshore Freezers');
  await button('Next');
  await choose('County', 'Cook', /Cook/);
  await page.evaluate(() =>
    fetch('/torvek3/practice/lost?operation=LeadsManagement.ConvertLead', { method: 'POST' }),
  );
  await button('Done');
  await told('The request timed out');
  await button('Done');
  await told('already been converted');
  await expect.poll(() => new URL(page.url()).hash).toBe('#products');
  const { rows: found } = await ask(page, 'TorvekMobileCustomer.Search', {
    query: 'Lakeshore Freezers',
    CLIENT_LOC: 'TX13',
    CLIENT_ROLE: 'BRCH',
    tqLoc: 'TX13',
    SEARCH_ROLE: 'BRCH',
  });
  expect(found).toHaveLength(1);
});

test('who only looks is offered nothing that would be refused', async () => {
  const page = await open('phone');
  await continueAs(page, 'LOOK', 'leads/40002/detail');
  const { button, seen } = hands(page);
  await button('Actions');
  await seen('Notebook').waitFor();
  const offered = await page.getByRole('button').filter({ visible: true }).allInnerTexts();
  expect(offered.filter((text) => / Lead$|^Add /.test(text.trim()))).toEqual([]);
});
