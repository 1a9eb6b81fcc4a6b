/*
 * Mounts both address panels against a fake server and checks how their fields act on each other:
 * lists that depend on the country, a county looked up from the other parts, and values that are
 * emptied when what they belonged to changes. Much of this hangs on order, so some tests hold
 * replies back or let them fail. Results that need a reply are polled; for the others `settle` is
 * enough.
 */
import { beforeEach, expect, onTestFinished, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Address as AddressRecord } from '../../data/common/address';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { user } from '../../data/session/current';
import { recordOf } from '../../data/session/user-records';
import { settle } from '../../foundation/reactive';
import { mount } from '../../foundation/testing/mount';
import { paste } from '../../foundation/testing/paste';
import { Address } from './address';
import { AddressForm } from './address-form';

/**
 * `CA` becomes an entry named `LAND CA`, so a test can work out each name from its code.
 */
const codes = (...list: string[]) => ({ list: list.map((code) => ({ code, name: `LAND ${code}` })) });
/**
 * `BC` is in both lists of states, so it can outlast a change of country; `GA` and `ON` are in one
 * each.
 */
const replies: Record<string, object> = {
  'Lists.Countries': codes('FR', 'US', 'CA', 'MX'),
  'Lists.UsStates': codes('GA', 'BC'),
  'Lists.CnProvinces': codes('ON', 'BC'),
  'lists.geoCodesByCityState': {
    taidArray: [{ COUNTY: 'FULTON', GEOCODE: '44', CITY: 'RIDGEPORT', STATE: 'GA' }],
  },
};

// A test that has to see, delay or fail requests calls `fakeServer` again, in place of this one.
beforeEach(() => {
  fakeServer(({ name }) => replies[name] ?? {});
  fakeSession();
});

/**
 * No country is given here; the first test sees the panel take it for the US.
 */
const home = { LINE_1: '7 Quarry Lane', CITY: 'Ridgeport', STATE: 'GA', POSTAL_CODE: '30318' };

test('a complete address finds its county; names are kept beside codes', async () => {
  // A copy, compared with `home` at the end: the panel must fill in a record of its own and leave
  // the given object alone.
  const given = { ...home };
  const { sent } = fakeServer(({ name }) => replies[name] ?? {});
  // A guest has no branch: the web store's looks for them.
  const panel = mount(Address, { value: given as never, tqLoc: '' });
  const edited = panel.getValue();
  // The server writes `FULTON` and `LAND GA`; the record keeps them as `Fulton` and `Land Ga`.
  await expect
    .poll(() => [edited.COUNTY, edited.COUNTY_NAME, edited.STATE_NAME])
    .toEqual(['44', 'Fulton', 'Land Ga']);
  expect(sent.find(({ name }) => name === 'lists.geoCodesByCityState')!.fields.tqloc).toBe('EB99');
  expect([edited.COUNTRY_NAME, given]).toEqual(['Land Us', home]);
  expect(panel.validate().required).toEqual(['Address Name', 'Contact Name', 'Phone Number']);
});

test('counties are looked for by the plain name of a city, whatever a phone has typed or was copied along', async () => {
  const { sent } = fakeServer(({ name }) => replies[name] ?? {});
  const panel = mount(Address, { value: new AddressRecord(home) });
  await page.getByRole('textbox', { name: 'City' }).fill('Lee’s Summit, ');
  const asked = () => sent.findLast(({ name }) => name === 'lists.geoCodesByCityState')?.fields.city;
  // The curly apostrophe has become a straight one, and the comma and blank at the end are gone.
  await expect.poll(asked).toBe("Lee's Summit");
  panel.getTxtCity()!.blur();
  expect(panel.getTxtCity()!.control.value).toBe("Lee's Summit");
});

test('the country decides which states there are, how a code is typed and whether a county is asked for', async () => {
  const panel = mount(Address, { value: new AddressRecord({ ...home, STATE: 'BC' }) });
  const edited = panel.getValue();
  // Waits for a county, so that there is one to lose when the country changes.
  await expect.poll(() => edited.COUNTY).toBe('44');
  edited.set({ COUNTRY: 'CA', COUNTRY_NAME: 'Canada' });
  await expect.poll(() => panel.getSelState()!.getStore()!.count).toBe(2);
  // `BC` is in the new list too and stays; the county goes together with its field.
  expect([edited.STATE, edited.COUNTY, panel.getSelCounty()]).toEqual(['BC', '', null]);
  expect(edited.POSTAL_CODE).toBe('');
  const zip = page.getByRole('textbox', { name: 'Zip' });
  // Under Canada the field takes letters and the blank between the halves.
  await userEvent.type(zip, 'M5V 3L9');
  expect(edited.POSTAL_CODE).toBe('M5V 3L9');
  edited.set({ COUNTRY: 'FR', COUNTRY_NAME: 'France' });
  settle();
  // France has no list of states, so the field goes and takes its value along.
  expect([edited.STATE, panel.getSelState()]).toEqual(['', null]);
  // Without a country the panel falls back on `stateCodeType`, which brings the field back.
  edited.set({ COUNTRY: '', COUNTRY_NAME: '' });
  settle();
  expect(panel.getSelState()).not.toBe(null);
});

test('another postal code doesn’t keep the four digits behind the one before, nor its own where it is copied', async () => {
  const panel = mount(Address, { value: new AddressRecord({ ...home, POSTAL_PLUS_FOUR: '1204' }) });
  await userEvent.click(page.getByRole('textbox', { name: 'Zip' }));
  await paste('30312-1877');
  await userEvent.fill(page.getByRole('textbox', { name: 'City' }), 'Atlanta');
  const { POSTAL_CODE, POSTAL_PLUS_FOUR } = panel.getValue();
  // Only the five digits are taken: neither the old 1204 nor the pasted 1877 may end up behind the
  // new code.
  expect([POSTAL_CODE, POSTAL_PLUS_FOUR]).toEqual(['30312', '']);
});

test('a state or county that nobody sees stays with its city', () => {
  // France has no list of states and isn't the home country, so neither state nor county has a
  // field here.
  const value = new AddressRecord({ COUNTRY: 'FR', CITY: 'Lille', STATE: 'HDF', COUNTY: '59' });
  const edited = mount(Address, { value }).getValue();
  const after = (change: object) => {
    edited.setAny(change);
    settle();
    return [edited.STATE, edited.COUNTY];
  };
  // Another street leaves both alone. A new city that brings its own state and county keeps those,
  // while a new city by itself empties them.
  expect(after({ LINE_1: '7 Rue du Port' })).toEqual(['HDF', '59']);
  expect(after({ CITY: 'Nice', STATE: 'PAC', COUNTY: '06' })).toEqual(['PAC', '06']);
  expect(after({ CITY: 'Lyon' })).toEqual(['', '']);
});

test('no address is saved with a state of the country before while the new one’s list is on its way', async () => {
  const { 'Lists.CnProvinces': provinces, ...others } = replies;
  let isUp = false;
  // An `Error` as the reply lets the request for the provinces fail for as long as `isUp` is
  // false.
  fakeServer(
    ({ name }) => (name === 'Lists.CnProvinces' ? (isUp ? provinces! : new Error('')) : others[name]) ?? {},
  );
  const panel = mount(Address, { value: new AddressRecord(home) });
  const state = panel.getSelState()!;
  await expect.poll(() => state.getDisplayValue()).toBe('LAND GA');
  panel.getValue().set({ COUNTRY: 'CA', COUNTRY_NAME: 'Canada' });
  await expect.poll(() => state.getStore()!.hasFailed).toBe(true);
  // `GA` can't be checked without the list, so the state is an error for now and not yet emptied.
  expect(state.validate().errors).toEqual([expect.stringContaining('still being looked up')]);
  isUp = true;
  // Once the list has come, `GA` isn't in it: the state is emptied and counts as missing.
  await expect.poll(() => state.validate().required).toEqual(['State']);
  expect(panel.getValue().STATE).toBe('');
});

test('whoever goes on from a part of a state reads that it is to be chosen, and not only that its county is missing', async () => {
  const panel = mount(Address, { value: new AddressRecord({ ...home, STATE: '' }) });
  const state = panel.getSelState()!;
  await expect.poll(() => state.getStore()!.count).toBe(2);
  await userEvent.click(page.getByRole('combobox', { name: 'Select State' }));
  // `land` begins both names in the list, so leaving the field can't settle on one of them.
  await userEvent.keyboard('land{Tab}');
  await expect.poll(() => panel.validate().required).toEqual(expect.arrayContaining(['State', 'County']));
  const told = page.getByText('Please choose “land” from its list.');
  await expect.element(told).toBeVisible();
  // Back in its list, they go without.
  await userEvent.click(page.getByRole('combobox', { name: 'Select State' }));
  await userEvent.keyboard('{ArrowDown}{Escape}');
  await expect.element(told).not.toBeInTheDocument();
});

test('a browser fills in the names of an address before any list has come, and another one after it', async () => {
  const { 'Lists.UsStates': states, ...others } = replies;
  let arrive = () => {};
  const arrived = new Promise<void>((done) => (arrive = done));
  // The states wait for `arrive`, while all other lists are answered at once.
  fakeServer(({ name }) => (name === 'Lists.UsStates' ? arrived.then(() => states!) : (others[name] ?? {})));
  const panel = mount(Address, { value: new AddressRecord({ ...home, STATE: '' }) });
  const state = panel.getSelState()!;
  const county = panel.getSelCounty()!;
  // It doesn't go there, and takes the county for another state.
  const fillIn = (text: string) => {
    // Does what filling in by a browser looks like to the page: the text is there at once,
    // followed by `input` and `blur`, without any key.
    for (const { control } of [state, county]) {
      control.value = text;
      control.dispatchEvent(new Event('input', { bubbles: true }));
      control.dispatchEvent(new FocusEvent('blur'));
    }
  };
  await expect.poll(() => state.getStore()!.isLoading).toBe(true);
  // There is nothing yet to compare the text with, so the field has to remember it until the list
  // comes.
  fillIn('Land GA');
  arrive();
  // Once the state is `GA` the address is complete, and the county found for it replaces the `Land
  // GA` that was written there.
  await expect.poll(() => county.control.value).toBe('Fulton');
  expect([panel.getValue().STATE, state.validate().valid, county.validate().valid]).toEqual([
    'GA',
    true,
    true,
  ]);

  panel.getValue().set({ STATE: '', STATE_NAME: '' });
  settle();
  // `ON` isn't among the states of the US, so the text stays as an error until one that fits,
  // `Land BC`, takes its place.
  fillIn('Land ON');
  await expect.poll(() => state.validate().errors).toEqual(['Please choose “Land ON” from its list.']);
  fillIn('Land BC');
  await expect.poll(() => panel.getValue().STATE).toBe('BC');
  expect(state.validate().valid).toBe(true);
});

test('a state that a browser has filled in is taken once its country has been chosen', async () => {
  const panel = mount(Address, { value: new AddressRecord({ ...home, STATE: '' }) });
  const state = panel.getSelState()!;
  await expect.poll(() => state.getStore()!.count).toBe(2);
  state.control.value = 'Land ON';
  state.control.dispatchEvent(new Event('input', { bubbles: true }));
  const told = page.getByText('Please choose “Land ON” from its list.');
  await expect.element(told).toBeVisible();
  // The text that is still in the field is compared again with the list of the new country, where
  // `LAND ON` fits whatever its case.
  panel.getValue().set({ COUNTRY: 'CA', COUNTRY_NAME: 'Canada' });
  await expect.poll(() => panel.getValue().STATE).toBe('ON');
  await expect.element(told).not.toBeInTheDocument();
});

test.each([0, 300])(
  'a browser fills in a country and its state at once, where lists take %i ms',
  async (wait) => {
    fakeServer(async ({ name }) => {
      if (wait) await new Promise((done) => setTimeout(done, wait));
      return replies[name] ?? {};
    });
    const panel = mount(Address, { value: new AddressRecord({ COUNTRY: 'US' }) });
    const [country, state] = [panel.getSelCountry()!, panel.getSelState()!];
    // Makes sure of the two situations: with 0 ms the countries are there before anything is
    // filled in, with 300 ms they are still on their way.
    await expect.poll(() => country.getStore()!.hasLoaded).toBe(!wait);
    // Both are filled in without a pause, though `ON` can only be found after `CA` has been chosen
    // and its provinces have come.
    for (const [{ control }, text] of [
      [country, 'Land CA'],
      [state, 'Land ON'],
    ] as const) {
      control.value = text;
      control.dispatchEvent(new Event('input', { bubbles: true }));
      control.dispatchEvent(new FocusEvent('blur'));
    }
    // The two lists may come one after the other, about 600 ms in the slow case, so the poll gets
    // time to spare.
    await expect.poll(() => panel.getValue().STATE, { timeout: 3000 }).toBe('ON');
    expect([panel.getValue().COUNTRY, state.validate().valid]).toEqual(['CA', true]);
  },
);

test('an address form gives its parts by name, and its county follows what is typed', async () => {
  // Null leaves out a field that the form declares.
  const form = mount(AddressForm, { txtAddressThree: null });
  form.setValue({ COUNTRY: 'US', ADDRESS_1: '7 Quarry Lane', CITY: 'Ridgeport', STATE: 'GA' });
  // Names only the zip code; what the call before has set stays.
  form.setValue({ zipContainer: { ZIP: '30318' } });
  await expect.poll(() => form.getSelCounty()!.getStore()!.count).toBe(1);
  expect(form.getValue()).toMatchObject({ ADDRESS_2: '', zipContainer: { ZIP: '30318', PLUS_FOUR: '' } });
  // One county was found, but this form doesn't choose it by itself, unlike `Address` with its
  // `autoSelect`.
  expect(form.validate().required).toEqual(['County']);
  // Another zip code takes the place of the one that is tapped.
  await userEvent.click(form.getZipContainer()!.getTxtPostal()!.control);
  await userEvent.keyboard('75278');
  expect(form.getValue()).toMatchObject({ zipContainer: { ZIP: '75278' } });
  // Locking the form reaches the fields in it.
  form.setReadOnly(true);
  expect(form.getSelState()!.getReadOnly()).toBe(true);
});

test('browsers fill in the address of a guest or customer, and offer staff nothing of other people', () => {
  const words = () => {
    // Fields with a list are left out of this comparison.
    const all = mount(Address).el.querySelectorAll<HTMLInputElement>('input:not([role="combobox"])');
    return [...all].map(({ ariaLabel, autocomplete }) => [ariaLabel, autocomplete]);
  };
  const own = Object.fromEntries(words());
  expect([own['Contact Name'], own['City'], own['Zip'], own['Phone']]).toEqual([
    'name',
    'address-level2',
    'postal-code',
    'tel',
  ]);
  // For a user of this type the panel is mounted a second time, as staff see it. The user is
  // shared between tests and has to be taken away afterwards.
  user.userData = recordOf({ type: 'ULDA' });
  onTestFinished(() => void (user.userData = null));
  expect(words().filter(([, word]) => word !== 'off')).toEqual([]);
});
