/*
 * Mounts the quote page with a request and checks what typing leaves in that record and which
 * errors the form reports. The cases cover a change of account, quantities, phone numbers and the
 * length of a state.
 */
import { expect, onTestFinished, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { session, user } from '../../data/session/current';
import { recordOf } from '../../data/session/user-records';
import { settle } from '../../foundation/reactive';
import { mount } from '../../foundation/testing/mount';
import { QuotePage } from './contact-forms';
import { RequestQuote, sender } from './contact-message';

const customer = (customerNum: string, companyName: string) =>
  recordOf({
    type: 'TQCOM',
    userID: 'IDA',
    branchNum: 'TX13',
    customerNum,
    customerFullInfo: { companyName, contactName: 'Ida', shippingCity: 'Dallas' },
  })!;

test('a request is for the account that the customer acts for by now, with what they have typed', () => {
  user.setUserData(customer('100', 'Mill'));
  const request = new RequestQuote(sender()!);
  mount(QuotePage, { form: { value: request } });
  // The city now differs from the "Dallas" that the account supplied, so it counts as typed and
  // must outlast the change. The company name is untouched and has to follow.
  request.set({ partNo: '6205', city: 'Waco' });
  user.renewUserData(customer('200', 'Quarry'));
  settle();
  expect(request).toMatchObject({ companyName: 'Quarry', name: 'Ida', city: 'Waco', partNo: '6205' });
});

test('no quote is asked for ten times as much where somebody types a part of a foot', async () => {
  const request = new RequestQuote();
  mount(QuotePage, { form: { value: request } });
  // The fraction must stay in the record and be refused there; dropping the point would ask for
  // 125.
  await userEvent.type(page.getByPlaceholder('Qty'), '12.5');
  expect([request.qty, request.getValidationErrors()]).toEqual([
    12.5,
    expect.arrayContaining(['Quantity is a whole number']),
  ]);
});

test('a quote is asked for as many as somebody types, or they hear that it is too many', async () => {
  const request = new RequestQuote();
  const form = mount(QuotePage, { form: { value: request } }).getForm()!;
  const tooMany = () => form.validate().errors.includes('Enter 99,999 or less');
  await userEvent.type(page.getByPlaceholder('Qty'), '10,000');
  expect([request.qty, tooMany()]).toEqual([10_000, false]);
  // Typing adds to what the field holds, so 10,000 becomes 100,000, one more than the limit.
  await userEvent.type(page.getByPlaceholder('Qty'), '0');
  expect([request.qty, tooMany()]).toEqual([100_000, true]);
});

test('whoever writes from where they can be called is called there, however they write the number', async () => {
  const request = new RequestQuote();
  mount(QuotePage, { form: { value: request } });
  const phone = page.getByPlaceholder('Phone');
  await userEvent.type(phone, '+1 (214) 555-0123');
  expect(request.phone).toBe('+12145550123');
  await userEvent.clear(phone);
  // With 14 characters this one fits, so it keeps its brackets and blank.
  await userEvent.type(phone, '(214) 555-0123');
  expect(request.phone).toBe('(214) 555-0123');
  await userEvent.clear(phone);
  // The bracketed 0 has to go as well, which taking out the punctuation alone wouldn't do.
  await userEvent.type(phone, '+44 (0)20 7946 0018');
  expect(request.phone).toBe('+442079460018');
});

test('an extension reaches the company whole, or people hear that it is too long', async () => {
  const request = new RequestQuote();
  const form = mount(QuotePage, { form: { value: request } }).getForm()!;
  const phone = page.getByPlaceholder('Phone');
  const tooLong = () => form.validate().errors.includes('Enter at most 15 characters');
  // Ten digits, an "x" and four more make exactly the 15 characters that are allowed.
  await userEvent.type(phone, '(205) 555-0100 ext. 4521');
  expect([request.phone, tooLong()]).toEqual(['2055550100x4521', false]);
  // The sixteenth character stays in the record and raises an error, instead of being cut off
  // unnoticed.
  await userEvent.type(phone, '7');
  expect([request.phone, tooLong()]).toEqual(['2055550100x45217', true]);
});

test.each([
  ['BRELDA', 'NSW', []],
  [null, 'Texas', ['Enter at most 2 characters']],
  // A phone's keyboard adds the blank.
  [null, 'TX ', []],
])('the edition %s takes %s for a state or says that it is too long', async (edition, state, errors) => {
  session.env = edition;
  // The session is shared by the tests, so the edition is put back even when this one fails.
  onTestFinished(() => void (session.env = null));
  const form = mount(QuotePage, { form: { value: new RequestQuote() } }).getForm()!;
  await userEvent.type(page.getByPlaceholder('State'), state);
  // The rest of the form is empty and reports missing values too; those messages don't begin with
  // "Enter".
  expect(form.validate().errors.filter((each) => each.startsWith('Enter'))).toEqual(errors);
});
