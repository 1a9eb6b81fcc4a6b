/*
 * Runs the selects that load from the server against a fake one, which answers by the name of the
 * request. Tests that need a list still on its way replace it with a server whose reply they
 * deliver by hand. What counts is the text shown, the value chosen and the requests sent, also
 * when the value, the letters or the opening come before the entries.
 */
import { beforeEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { mount } from '../../foundation/testing/mount';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { BranchAccountRep, ProductGroupByMfr, type Select, Text, ValidCodes } from '.';

const replies: Record<string, object> = {
  'ValidCodesList.List': {
    rows: [
      { CODE_VALUE: 'A', DESCRIPTION: 'Open' },
      { CODE_VALUE: 'B', DESCRIPTION: 'Lost' },
    ],
  },
  'ValidCodesList.BranchAccountReps': { rows: [{ NAME: 'Ida Marlowe', USERID: 'IMARLOWE' }] },
  'Manufacturer.ProductGroupsByMFR': { rows: [{ theValue: '110', theDisplayText: 'Ball Bearings' }] },
};
let server: ReturnType<typeof fakeServer>;

beforeEach(() => {
  server = fakeServer(({ name }) => replies[name]);
  fakeSession();
});

/**
 * Reads the display field, so it gives the texts as people see them, such as "A - Open".
 */
const entriesOf = (select: Select) => select.list!.rows.map((each) => each.get(select.getDisplayField()));

test('selects of one code list leave out what they like, and show a value that was there before', async () => {
  const codeType = 'valid_codes_lead_status_codes';
  const all = mount(ValidCodes, { codeType, value: 'B' });
  const some = mount(ValidCodes, { codeType, filters: [{ property: 'CODE', value: 'A' }] });
  const withdrawn = ['C', '8'].map((value) => mount(ValidCodes, { codeType, value }));
  await expect.poll(() => all.control.value).toBe('B - Lost');
  // Neither value is in the reply: C is shown as it stands, while 8 leaves the field empty.
  expect(withdrawn.map(({ control }) => control.value)).toEqual(['C', '']);
  expect([entriesOf(all), entriesOf(some)]).toEqual([['A - Open', 'B - Lost'], ['A - Open']]);
  // Four fields of one code list, one of them filtered, share a single request.
  expect(server.names()).toEqual(['ValidCodesList.List']);
});

test('a code list that did not come is asked for again when somebody opens the field', async () => {
  // Each request puts its own resolver here, so a test waits until the request is counted before
  // it delivers; earlier, the call would do nothing or answer an older request.
  let deliver = (_reply: unknown) => {};
  const late = fakeServer(() => new Promise((answer) => (deliver = answer)));
  const select = mount(ValidCodes, { codeType: 'valid_codes_lead_source_codes' });
  await expect.poll(() => late.sent.length).toBe(1);
  deliver(new Error('no answer'));
  // The picker asks again only if its store is neither loaded nor loading, so the failed request
  // must be over before the field opens.
  await expect.poll(() => select.getBusy()).toBe(false);
  select.open();
  await expect.element(page.getByRole('dialog')).toHaveTextContent('Loading...');
  await expect.poll(() => late.sent.length).toBe(2);
  deliver(replies['ValidCodesList.List']);
  await userEvent.click(page.getByRole('option', { name: 'Lost' }));
  expect(select.getValue()).toBe('B');
});

test.each([
  ['Tab', '110'],
  ['Escape', null],
])('letters that are typed into an open list before it has come choose after %s: %s', async (key, chosen) => {
  // Each letter waits for the list, and then only the one whose text is still the latest goes on.
  // Tab closes the picker but leaves "ball", which is found as a word in "110 - Ball Bearings" and
  // chosen. Escape empties the typed text, so nothing matches it any more.
  let deliver = (_reply: unknown) => {};
  const late = fakeServer(() => new Promise((answer) => (deliver = answer)));
  const select = mount(ProductGroupByMfr, { mfrCtlNo: '12' });
  await expect.poll(() => late.sent.length).toBe(1);
  select.focus();
  await userEvent.keyboard(`{Enter}ball{${key}}`);
  deliver(replies['Manufacturer.ProductGroupsByMFR']);
  await expect.poll(() => entriesOf(select)).toEqual(['110 - Ball Bearings']);
  await expect.poll(() => select.getValue() || null).toBe(chosen);
});

test('product groups are asked for once the manufacturer is known', async () => {
  const select = mount(ProductGroupByMfr);
  select.open();
  await expect.element(page.getByRole('dialog')).toHaveTextContent('No data available');
  // Without a manufacturer the store lacks a required parameter, so opening the field sends
  // nothing.
  expect(server.sent).toEqual([]);
  // Whoever typed it was faster than its search.
  select.setMfrCtlNo('12');
  await userEvent.click(page.getByRole('option', { name: 'Ball Bearings' }));
  expect(select.getValue()).toBe('110');
  expect(server.sent[0]!.fields).toMatchObject({ mfrCtlNo: '12' });
});

test('the Tab key goes on from a list that has not come yet', async () => {
  const select = mount(ProductGroupByMfr);
  const next = mount(Text);
  select.focus();
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByRole('dialog')).toHaveTextContent('No data available');
  // With no entry to take, Tab closes the picker and goes on from the select, so the digits land
  // in the next field.
  await userEvent.keyboard('{Tab}123');
  expect(next.getValue()).toBe('123');
});

test('account representatives are those of the branch', async () => {
  const select = mount(BranchAccountRep, { tqLoc: 'GA03', value: 'IMARLOWE' });
  await expect.poll(() => select.control.value).toBe('Ida Marlowe');
  expect(server.sent.map(({ fields }) => fields.TQ_LOC)).toEqual(['GA03']);
});
