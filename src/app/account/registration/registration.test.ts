/*
 * Checks the rules of a registration, the parameters made from it and the status of the form's
 * parts. Each case starts from one complete set of values and changes only what it is about, so a
 * message that appears comes from that change.
 */
import { expect, test } from 'vitest';
import { getValidationStatus, paramsOf, Registration } from './registration';

const complete = {
  contactName: 'Ida Marlowe',
  PASSWORD: 'Abcdef12',
  confirmPassword: 'Abcdef12',
  USERNAME: 'ida@mill.example',
  confirmEmail: 'ida@mill.example',
  phone: '214-555-0142',
  country: 'US',
  agreeToTermsAndConditions: true,
};
const registration = (changes: object = {}) => new Registration({ ...complete, ...changes });
/**
 * With one argument both passwords are equal, so only the complexity rule can fail.
 */
const passwords = (PASSWORD: string, confirmPassword = PASSWORD) => ({ PASSWORD, confirmPassword });

// Seven and eight characters pass and nine fail. The blank after the user name passes although the
// addresses are compared strictly, because the record trims it; a capital letter isn't evened out.
test.each([
  [{}, []],
  [passwords('Abcde12'), []],
  [{ USERNAME: 'ida@mill.example ' }, []],
  [passwords('Abcd#f12'), []],
  [passwords('Abcdef12', 'Abcdef13'), ['The passwords do not match']],
  [passwords('Abcdefgh'), ['Your password does not meet complexity requirements']],
  [passwords('Abcdef123'), ['Your password does not meet complexity requirements']],
  [{ USERNAME: 'Ida@mill.example' }, ['The email addresses do not match']],
  [{ phone: '5550142' }, []],
  [{ phone: '2145550142' }, []],
  [{ phone: '(214) 555-0142' }, ['Contact Phone format: xxx-xxx-xxxx']],
  [{ phone: '214-555-01422' }, ['Contact Phone format: xxx-xxx-xxxx']],
  [{ phone: '' }, ['Contact Phone format: xxx-xxx-xxxx']],
  [
    { country: '', agreeToTermsAndConditions: false },
    ['Billing country is required', 'You must agree to the Terms and Conditions to continue'],
  ],
])('a registration with %o', (changes, messages) => {
  // toEqual also fixes the order of the messages, which is that of the rules.
  expect(registration(changes).getValidationErrors()).toEqual(messages);
});

const valuesOf = (changes: object) => registration(changes).getData() as Registration['$values'];

test('passwords are sent encrypted alone, and an account number only to link it', () => {
  const number = { tqLoc: 'TX13', customerNo: '1000014567' };
  const sent = paramsOf(valuesOf(number), ['first', 'second']);
  // As many as the record has fields: paramsOf replaces values but adds no names.
  expect(Object.keys(sent)).toHaveLength(16);
  expect(sent).toMatchObject({
    PASSWORD: '********',
    confirmPassword: '********',
    ENCRYPTED_PASSWORD: 'first',
    encryptedPasswordConfirm: 'second',
    hasTorvekAccount: false,
    tqLoc: '',
    customerNo: '',
    customerNoSuffix: '',
  });
  // Only the account number is looked at here, so no encrypted passwords are needed.
  const linked = paramsOf(valuesOf({ ...number, hasTorvekAccount: true }), []);
  expect(linked).toMatchObject({ ...number, customerNoSuffix: '4567' });
});

test('the form marks the parts that are complete', () => {
  const status = (changes: object) => Object.values(getValidationStatus(registration(changes)));
  expect(status({ tqLoc: 'TX13', customerNo: '100001' })).toEqual([true, true, true]);
  // The first part is false for want of a branch and number, the second for the phone.
  expect(status({ phone: '' })).toEqual([false, false, true]);
  // An empty user name spoils all three, as each part checks it.
  expect(status({ USERNAME: '', tqLoc: 'TX13', customerNo: '100001' })).toEqual([false, false, false]);
});
