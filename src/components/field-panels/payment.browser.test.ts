/*
 * Tries the card, phone and confirmation panels in a real browser, where typing, focus and widths
 * count. Most tests mount a panel, give it a record or type into it, and then ask `validate()`,
 * the record or the page. Bindings and followers run later than the `setValue` that causes them,
 * so `settle()` comes between a change and a look at what follows from it.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Address } from '../../data/common/address';
import { PaymentCard as CardRecord } from '../../data/common/payment-card';
import { element } from '../../foundation/component';
import { settle } from '../../foundation/reactive';
import { setLetters } from '../../foundation/testing/letters';
import { mount } from '../../foundation/testing/mount';
import { Email } from '../fields';
import { Confirm } from './confirm';
import { PaymentCard } from './payment-card';
import { PaymentCardType } from './payment-fields';
import { Phone } from './phone';

test('a card type shows its own mark alone, also when the marks come late', async () => {
  const type = mount(PaymentCardType);
  for (const brand of ['VISA', 'AMEX']) {
    type.setValue(brand);
    // Settling within the loop has the VISA mark drawn before AMEX takes its place; otherwise the
    // first might never be there to remove.
    settle();
  }
  // `[1]` stands for one mark with one child in it: two marks would give two numbers, and one
  // whose drawing hasn't come yet `[0]`, hence the polling.
  const marks = () => [...type.el.querySelectorAll('.card-mark')].map((each) => each.childElementCount);
  await expect.poll(marks).toEqual([1]);
});

test('a value and its confirmation must be the same', async () => {
  const panel = mount(Confirm, {
    input: element(Email, { name: 'EMAIL', placeholder: 'Email', errorName: 'Email' }),
    confirmInput: { name: 'EMAIL_CONFIRM' },
  });
  // Both inputs are still empty, which counts as the same.
  expect(panel.validate().valid).toBe(true);
  await userEvent.fill(page.getByRole('textbox', { name: 'Email', exact: true }), 'ida@mill.example');
  expect(panel.validate().errors).toEqual(['Email - The values do not match']);
  const second = page.getByRole('textbox', { name: 'Confirm Email' });
  await userEvent.fill(second, 'ida@mill.exam');
  await expect.element(page.getByRole('alert')).toHaveTextContent('Values do not match');
  // A phone's keyboard has offered it.
  await userEvent.fill(second, 'ida@mill.example ');
  // The space at the end is no difference, so the message goes away.
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
  expect(panel.validate().valid).toBe(true);
});

test('a stored card keeps its number and is not asked for its CVV', () => {
  const panel = mount(PaymentCard);
  // An empty panel holds a new card, so the CVV is asked for here and gone after the stored card
  // is set.
  expect(panel.validate().required).toContain('CVV');
  panel.setValue(new CardRecord({ TYPE: 'AMEX', NUMBER: '*'.repeat(16) + '1234' }));
  settle();
  const isFixed = [panel.getSelCreditType()!, panel.getTxtNumber()!].map((each) => each.getReadOnly());
  expect([isFixed, panel.getTxtCvv()]).toEqual([[true, true], null]);
  expect(panel.getSelCreditType()!.el.querySelector('.card-mark')).not.toBe(null);
  // Type and number have come with the record and the CVV has no input any more, which leaves
  // these four.
  expect(panel.validate().required).toEqual([
    'Card Nickname',
    'Name on Card',
    'Expiration Month',
    'Expiration Year',
  ]);
});

test('all digits of a card, and of a telephone number, can be read on a phone with large letters', () => {
  setLetters('130%');
  const value = new CardRecord({ NUMBER: '4111111111111111', CVV: '1234' });
  const card = mount(PaymentCard, { value });
  const phone = mount(Phone, { value: new Address({ PHONE: '4285550117' }) });
  card.el.style.width = '328px';
  phone.el.style.width = '310px';
  // Text that doesn't fit makes `scrollWidth` larger than `clientWidth`; the sixteen digits must
  // fit beside the CVV, and the telephone number beside its extension.
  for (const { control } of [card.getTxtNumber()!, card.getTxtCvv()!, phone.getTxtPhone()!])
    expect(control.scrollWidth).toBeLessThanOrEqual(control.clientWidth);
});

test('a card says at its inputs what its record refuses; what has no input is no fault of the person', () => {
  const expiry = { EXPIRATION_MONTH: '01', EXPIRATION_YEAR: '2020' };
  const given = { ...expiry, DISPLAY_NAME: 'Plant', NAME_ON_CARD: 'Ida Marlowe', TYPE: 'VISA' };
  const panel = mount(PaymentCard, { value: new CardRecord({ ...given, NUMBER: '4111', CVV: '12' }) });
  const said = () => panel.validate().errors;
  // One message for each fault: four digits are too few for a number, two for a CVV, and January
  // 2020 is over.
  expect(said()).toEqual(['The card number is invalid', 'The CVV is invalid', 'This card has expired']);
  expect(panel.getSelYear()!.el.textContent).toContain('This card has expired');
  expect(panel.getSelYear()!.control.value).toBe('2020');
  // Next year is still ahead whichever month is chosen, so the test holds on any day.
  const later = String(new Date().getFullYear() + 1);
  panel.setValue(new CardRecord({ ...given, EXPIRATION_MONTH: '', EXPIRATION_YEAR: later }));
  settle();
  panel.validate();
  // Filling in the month that was missing must not bring up the message about expiry at the year,
  // as May of next year is yet to come.
  panel.getSelMonth()!.setValue('05');
  settle();
  expect(panel.getSelYear()!.el.textContent).not.toContain('This card has expired');
  // This record has no CVV, and a stored card has no input for one, so the lack of it must not
  // make the panel invalid.
  panel.setValue(new CardRecord({ ...given, NUMBER: '*'.repeat(16) + '1234', EXPIRATION_YEAR: later }));
  settle();
  expect(panel.validate().valid).toBe(true);
});

test('an unlocked panel leaves fixed what was fixed by itself', () => {
  const panel = mount(PaymentCard, { value: new CardRecord({ NUMBER: '*'.repeat(16) + '1234' }) });
  const fixed = () => [panel.getTxtNumber()!, panel.getTxtName()!].map((each) => each.getReadOnly());
  panel.setReadOnly(true);
  expect(fixed()).toEqual([true, true]);
  panel.setReadOnly(false);
  expect(fixed()).toEqual([true, false]);
  // Now the card changes while the panel is locked: the number stays fixed by the lock alone, and
  // unlocking frees both inputs because the new record is a new card.
  panel.setReadOnly(true);
  panel.setValue(new CardRecord());
  settle();
  expect(fixed()).toEqual([true, true]);
  panel.setReadOnly(false);
  expect(fixed()).toEqual([false, false]);
});

test('what is typed into the card panel is refused but for digits, and stops at its length', async () => {
  const panel = mount(PaymentCard);
  // Without the "x" and the space eighteen digits are left, of which the first sixteen are kept
  // and "99" is dropped. In the same way "12a345" ends as "1234".
  await userEvent.type(page.getByRole('textbox', { name: 'Card Number' }), '4111x1111 1111111199');
  await userEvent.type(page.getByRole('textbox', { name: 'CVV' }), '12a345');
  const card = panel.getValue();
  expect([card.NUMBER, card.CVV]).toEqual(['4111111111111111', '1234']);
});

// A full number of sixteen digits gives way to what is typed, whereas eight digits are kept and
// the next eight go behind them. Both cases must end with the same number.
test.each([
  ['another card takes the place of one that was refused', '4111111111111111', '5500000000000004'],
  ['a number that was begun goes on', '55000000', '00000004'],
])('%s', async (_, there, typed) => {
  const panel = mount(PaymentCard, { value: new CardRecord({ NUMBER: there, CVV: '123' }) });
  await userEvent.click(page.getByRole('textbox', { name: 'Card Number' }));
  await userEvent.keyboard(typed);
  await userEvent.click(page.getByRole('textbox', { name: 'CVV' }));
  // The CVV is replaced in both cases: typed behind "123", these digits would have ended as
  // "1239".
  await userEvent.keyboard('987');
  const card = panel.getValue();
  expect([card.NUMBER, card.CVV]).toEqual(['5500000000000004', '987']);
});
