/*
 * Checks that an account comes out the same whether it is read from an address, a server row or a
 * key, and that it can be written back to an address. The comparisons rest on `is`, which leaves
 * out the location that the server is asked for.
 */
import { expect, test } from 'vitest';
import { Account } from './account';

// A null control number stands for a customer, an empty one for a national account whose agreement
// isn't known. The third part decides: "000700_tx13_" has an empty one and is national, and "78_9"
// gives "78" because a fourth part is ignored.
test.each([
  ['tx13', '10000100_tx13', 'TX13', '10000100', null],
  ['tx13', '10000100', 'TX13', '10000100', null],
  ['us01', '000700_tx13_40000', 'TX13', '000700', '40000'],
  ['tx13', '000700_tx13_', 'TX13', '000700', ''],
  ['tx13', '000700_tx13_78_9', 'TX13', '000700', '78'],
  // A national account can't do without its location.
  ['tx13', '000700__78', 'TX13', '000700', null],
])('the address %s/%s names an account', (tqLoc, custInfo, location, number, controlNo) => {
  const account = Account.at({ tqLoc, custInfo })!;
  expect(account).toMatchObject({ location, number, isNational: controlNo !== null });
  expect(account.controlNo).toBe(controlNo ?? '');
  expect(Account.at(account.address)!.is(account)).toBe(true);
});

test.each([
  ['', '1_TX13'],
  ['TX13', ''],
  ['TX13', '_TX13'],
])('the address "%s/%s" names none', (tqLoc, custInfo) => {
  expect(Account.at({ tqLoc, custInfo })).toBeNull();
});

test('a row of a search and the account that it opens are the same', () => {
  // The blank customer number lets the national one count. PA_TQ_LOC becomes the location, while
  // TQ_LOC stays the place to ask.
  const row = {
    CUSTOMER_NO: '',
    TQ_LOC: 'us01',
    NATL_ACCT_NO: '000700',
    PA_TQ_LOC: 'TX13',
    PA_CA_CTL_NO: '7',
  };
  const account = Account.of(row)!;
  expect(account.address).toEqual({ tqLoc: 'us01', custInfo: '000700_tx13_7' });
  expect(account.params).toEqual({ TQ_LOC: 'US01', EMULATION_LOC: 'US01', NATL_ACCT_NO: '000700' });
  expect(account.is(Account.of({ TQ_LOC: 'TX13', NATL_ACCT_NO: '000700', PA_CA_CTL_NO: '7' }))).toBe(true);
  // A key carries no control number, and an empty one matches any other.
  expect(account.is(Account.keyed('TX13000700', true))).toBe(true);
  expect(account.key).toBe('TX13000700');
});

test('accounts differ by kind, location, number and agreement', () => {
  const account = Account.national('TX13', '000700', '7');
  const others = [
    Account.local('TX13', '000700'),
    Account.national('TX14', '000700', '7'),
    Account.national('TX13', '000701', '7'),
    Account.national('TX13', '000700', '8'),
    null,
  ];
  expect(others.filter((each) => account.is(each))).toEqual([]);
  expect(Account.of({ TQ_LOC: 'TX13' })).toBeNull();
  // A customer may belong to a national account.
  expect(Account.of({ TQ_LOC: 'TX13', CUSTOMER_NO: '1', NATL_ACCT_NO: '2' })!.query).toEqual({
    tqLoc: 'TX13',
    customerNo: '1',
  });
});
