/*
 * Checks the rules that the shared records add to plain data: derived values, validation, the
 * names used towards the server, and lookups. The records are built directly or through read,
 * which takes a row as the server names it, and are then compared with what they answer. Only the
 * payment card test depends on the time, so it fakes the clock.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { BookAddress } from './address-book';
import { Address } from './address';
import { Attachment } from './attachment';
import { CountyGeocode } from './county-geocode';
import { Notebook } from './notebook';
import { PaymentCard, StoredCard } from './payment-card';
import { SalesDataTypes, TimeSpans } from './sales-data';

// Gives the real clock back even when a test fails, so that a faked date can't reach the tests
// after it.
afterEach(() => {
  vi.useRealTimers();
});

test('an address knows its country, and whether another is the same', () => {
  // With no input the name falls back to United States, and the code is derived from this default.
  expect(new Address().COUNTRY).toBe('US');
  const address = new Address({
    COUNTRY: '',
    COUNTRY_NAME: 'CANADA',
    CITY: 'BREST',
    PHONE: '(555) 010-2',
    NAME: 'a',
  });
  // The empty code that was passed in doesn't count as given, so the name decides.
  expect(address.COUNTRY).toBe('CA');
  expect(BookAddress.read({ country: 'Canada' }).COUNTRY).toBe('CA');
  // Only differences that the comparison passes over: the capitals of CITY, the NAME, and the
  // punctuation of PHONE, as both numbers reduce to 5550102.
  const other = new Address({ ...address.getData(), CITY: 'Brest', PHONE: '555-0102', NAME: 'b' });
  expect(address.isSameAddress(other)).toBe(true);
  other.LINE_1 = '1 Main St';
  expect(address.isSameAddress(other)).toBe(false);
  // A plain object is refused for its class, before any field is read.
  expect(address.isSameAddress({})).toBe(false);
});

test('an address book entry is sent under the names of the server', () => {
  const row = {
    addressID: '7',
    country: 'CANADA',
    county: 'KENT',
    geoCode: '12',
    isDefault: true,
    custNo: '1',
  };
  // The key "extra" isn't sent on, the capitals of country and county become proper case, and
  // isDefault leaves as the defaultFlag Y.
  expect(BookAddress.read({ ...row, extra: 1 }).fetchServerData()).toEqual({
    addressID: '7',
    addressType: 'S',
    city: '',
    country: 'Canada',
    geoCode: '12',
    county: 'Kent',
    custNo: '1',
    addressLine1: '',
    addressLine2: '',
    addressLine3: '',
    addressLine4: '',
    tqLoc: '',
    label: '',
    postalCode: '',
    state: '',
    defaultFlag: 'Y',
  });
});

// Each row overrides a good card and lists the problems in the order expected. Sixteen stars and
// four digits pass as a stored card's number, while twelve stars and four digits fit no accepted
// form although they make sixteen characters.
test.each([
  [{}, []],
  [{ NUMBER: `${'*'.repeat(16)}1111` }, []],
  [{ NUMBER: `${'*'.repeat(12)}1111` }, ['The card number is invalid']],
  [{ TYPE: 'AMEX', NUMBER: '3'.repeat(15) }, []],
  [{ TYPE: 'AMEX', NUMBER: '3'.repeat(16) }, ['The card number is invalid']],
  [{ EXPIRATION_MONTH: '05' }, ['This card has expired']],
  [{ EXPIRATION_YEAR: '' }, ['This card has expired']],
  [{ CVV: '12', TYPE: 'DISC' }, ['The CVV is invalid', 'This type of card is not supported']],
])('a payment card with %o', (values, problems) => {
  // Months count from zero here, so this is the last minute of June 2024: a card for 06/2024 is
  // still good, and one for 05/2024 has expired.
  vi.useFakeTimers({ now: new Date(2024, 5, 30, 23, 59) });
  const good = {
    TYPE: 'VISA',
    NUMBER: '4'.repeat(16),
    CVV: '123',
    NAME_ON_CARD: 'Ann',
    EXPIRATION_YEAR: '2024',
  };
  // The row's values are spread last, or the good ones would replace them.
  const card = new PaymentCard({ ...good, EXPIRATION_MONTH: '06', ...values });
  expect(card.getValidationErrors()).toEqual(problems);
});

test('a card that is no longer selected forgets its CVV', () => {
  const card = new PaymentCard({ CVV: '123' });
  card.SELECTED = true;
  expect(card.CVV).toBe('123');
  // The CVV goes at the step from selected to not selected; before the first selection it was
  // kept.
  card.SELECTED = false;
  expect(card.CVV).toBe('');
});

test('a stored card is read from what the checkout sends, and never sends its CVV', () => {
  const card = StoredCard.read({
    CARD_EXPIRE_DT: '06/2031',
    CARD_TYPE: 'MAST',
    CARDMBR_ID_INFO: 'Shop',
    CVV: '1',
  });
  expect(card).toMatchObject({ EXPIRATION_MONTH: '06', EXPIRATION_YEAR: '2031', CARD_EXPIRE_DT: '06/2031' });
  expect(card.TYPE_DISPLAY).toBe('MasterCard');
  expect(card.fetchServerData()).toMatchObject({ CARD_TYPE: 'MAST', CARDMBR_ID_INFO: 'Shop' });
  expect(card.fetchServerData()).not.toHaveProperty('CVV');
});

test('texts that are put together', () => {
  const lines = [{ NOTEBOOK_COMMENT: 'Call ' }, { NOTEBOOK_COMMENT: 'back' }];
  expect(Notebook.read({ NOTEBOOK_TEXT: lines, NOTEBOOK_TYPE: 'E' })).toMatchObject({
    NOTEBOOK_TEXT: 'Call back',
    NOTEBOOK_TYPE_DESC: 'Expedite',
  });
  // Without a district the city stands alone, with no hyphen after it.
  expect(new CountyGeocode({ CITY: 'PARIS', STATE: 'TX' }).INFO_DISPLAY).toBe('Paris, Tx');
  const file = Attachment.read({ USER_FILE: 'a&b.pdf', FILE_PREFIX: 'p/1' });
  expect(file.FILE_NAME).toBe('torvek3/DownloadAttachment/a%26b.pdf?FILE_PREFIX=p%2F1&FILE_NAME=a%26b.pdf');
  // FILE_NAME is derived only while it is empty, so a later change of USER_FILE leaves the path as
  // it was.
  file.USER_FILE = 'renamed.pdf';
  expect(file.FILE_NAME).toContain('a%26b.pdf');
});

test('sales data types and time spans are found by any of their values', () => {
  // Where several rows share a value the first one answers: "GP" is the id of one row and the name
  // of the next, "Orders" belongs to OO and OB, and "performance" to five rows beginning with S.
  const ids = ['GP', 'gp%', 'Orders', 'performance', 'none'].map((key) => SalesDataTypes.get(key)?.id);
  expect(ids).toEqual(['GP', 'GP%', 'OO', 'S', undefined]);
  expect(TimeSpans.is('MTD', 'mtd')).toBe(true);
  expect(TimeSpans.isOne('daily', ['x', 'Daily'])).toBe(true);
  expect(TimeSpans.has('WEEKLY')).toBe(false);
});
