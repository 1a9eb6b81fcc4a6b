/*
 * Checks in a real browser how the address forms of a lead keep, clear and restore what they hold.
 * Each test sets up the fake server and session before it mounts a form on a Lead, then acts
 * through the page or the component and reads the record back. Lists arrive asynchronously, so
 * expectations that depend on them poll.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { Lead } from '../records/lead';
import { ShippingAddress } from './address';
import { CustomerAddress } from './steps';

/**
 * `codes('US')` gives `{ list: [{ code: 'US', name: 'LAND US' }] }`. Name and code differ on
 * purpose: the lead stores a country by its name but a state by its code, and a mix-up would show.
 */
const codes = (...list: string[]) => ({ list: list.map((code) => ({ code, name: `LAND ${code}` })) });
/**
 * Requests that aren't named here are answered with an empty object. The GEOCODE "44" is the value
 * that a lead stores as its county.
 */
const replies: Record<string, object> = {
  'Lists.Countries': codes('US', 'FR', 'AU'),
  'Lists.UsStates': codes('GA'),
  'Lists.AuStates': codes('NSW'),
  'lists.geoCodesByCityState': { taidArray: [{ COUNTY: 'FULTON', GEOCODE: '44' }] },
};

test('another zip code takes the place of the one that is tapped', async () => {
  fakeServer(({ name }) => replies[name] ?? {});
  fakeSession();
  const lead = Lead.read({ SHIP_TO_COUNTRY: 'LAND US', SHIP_TO_ZIP: '30318', USE_BILLING: false });
  const form = mount(ShippingAddress, { value: lead });
  await page.getByRole('textbox', { name: 'Zip Code' }).click();
  // Nothing clears the field first, so the tap itself must make the typing replace the old code;
  // otherwise the result would contain both.
  await userEvent.keyboard('77002');
  expect(form.getValue().SHIP_TO_ZIP).toBe('77002');
});

test('an address takes neither state, county nor postal code along into another country', async () => {
  fakeServer(({ name }) => replies[name] ?? {});
  fakeSession();
  const home = {
    SHIP_TO_COUNTRY: 'LAND US',
    SHIP_TO_STATE: 'GA',
    SHIP_TO_COUNTY: '44',
    SHIP_TO_ZIP: '30318',
  };
  const form = mount(ShippingAddress, { value: Lead.read({ ...home, USE_BILLING: false }) });
  const lead = form.getValue();
  // Waits until the stored name "LAND US" has been resolved to its code. Only then does the next
  // line prove that filling the lists leaves a stored address alone.
  await expect.poll(() => form.country).toBe('US');
  expect(lead).toMatchObject(home);
  const countries = form.getSelCountry()!;
  // Picks the row from the loaded store, so the countries must have arrived, which the poll above
  // ensures.
  const choose = (code: string) =>
    countries.pick(countries.getStore()!.rows.find((each) => each.get('code') === code)!);
  choose('FR');
  await expect.poll(() => [lead.SHIP_TO_STATE, lead.SHIP_TO_COUNTY, lead.SHIP_TO_ZIP]).toEqual(['', '', '']);
  // No states are served for France, and both fields are gone, not merely empty.
  expect([form.getSelState(), form.getSelCounty()]).toEqual([null, null]);
  // Australia brings the state field back with a list of its own; a leftover "GA" would fail the
  // comparison.
  choose('AU');
  await expect
    .poll(() =>
      form
        .getSelState()
        ?.getStore()
        ?.rows.map((each) => each.get('code')),
    )
    .toEqual(['NSW']);
});

test('a shipping address that was typed is there again once goods don’t go to the billing address after all', async () => {
  fakeServer(({ name }) => replies[name] ?? {});
  fakeSession();
  const value = Lead.read({ COMPANY_COUNTRY: 'LAND US', COMPANY_CITY: 'Dallas', COMPANY_ZIP: '75278' });
  mount(CustomerAddress, { value, height: 900 });
  const box = page.getByRole('checkbox');
  // A function, so every poll reads the record anew.
  const shipped = () => [value.SHIP_TO_COUNTRY, value.SHIP_TO_STATE, value.SHIP_TO_CITY, value.SHIP_TO_ZIP];
  await box.click();
  // The first click gives the goods an address of their own, which starts as a copy of the billing
  // address. The state is empty since the lead was read without one.
  await expect.poll(shipped).toEqual(['LAND US', '', 'Dallas', '75278']);
  await box.click();
  // Billing changes while the goods go there again. The next click must therefore start from
  // "Waco", not from the copy made earlier with "Dallas".
  value.set({ COMPANY_CITY: 'Waco' });
  await box.click();
  await expect.element(page.getByPlaceholder('City').last()).toHaveValue('Waco');
  const dock = {
    SHIP_TO_COUNTRY: 'LAND AU',
    SHIP_TO_STATE: 'NSW',
    SHIP_TO_CITY: 'Sydney',
    SHIP_TO_ZIP: '2000',
  };
  value.set(dock);
  // The field shows the name for "NSW" only once the Australian states are there, so the next
  // click doesn't come before the form has taken in the new address.
  await expect.element(page.getByPlaceholder('State').last()).toHaveValue('LAND NSW');
  await box.click();
  // Back on billing, the record holds the billing values, so the typed address must be remembered
  // elsewhere for the last click to restore it.
  await expect.poll(shipped).toEqual(['LAND US', '', 'Waco', '75278']);
  await box.click();
  await expect.element(page.getByPlaceholder('State').last()).toHaveValue('LAND NSW');
  // `Object.values` follows the order in which `dock` was written, which has to be the order of
  // the fields in `shipped`.
  expect(shipped()).toEqual(Object.values(dock));
});
