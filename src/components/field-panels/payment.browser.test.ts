import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { PaymentCard as CardRecord } from '../../data/common/payment-card';
import { element } from '../../foundation/component';
import { settle } from '../../foundation/reactive';
import { mount } from '../../foundation/testing/mount';
import { Email } from '../fields';
import { Confirm } from './confirm';
import { PaymentCard } from './payment-card';

test('a value and its confirmation must be the same', async () => {
  const panel = mount(Confirm, {
    input: element(Email, { name: 'EMAIL', placeholder: 'Email', errorName: 'Email' }),
    confirmInput: { name: 'EMAIL_CONFIRM' },
  });
  expect(panel.validate().valid).toBe(true);
  await userEvent.fill(page.getByRole('textbox', { name: 'Email', exact: true }), 'ida@mill.example');
  expect(panel.validate().errors).toEqual(['Email - The values do not match']);
  const second = page.getByRole('textbox', { name: 'Confirm Email' });
  await userEvent.fill(second, 'ida@mill.exam');
  await expect.element(page.getByRole('alert')).toHaveTextContent('Values do not match');
  await userEvent.fill(second, 'ida@mill.example');
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
  expect(panel.validate().valid).toBe(true);
});

test('a stored card keeps its number and is not asked for its CVV', () => {
  const panel = mount(PaymentCard);
  expect(panel.validate().required).toContain('CVV');
  panel.setValue(new CardRecord({ TYPE: 'AMEX', NUMBER: '*'.repeat(16) + '1234' }));
  settle();
  const isFixed = [panel.getSelCreditType()!, panel.getTxtNumber()!].map((each) => each.getReadOnly());
  expect([isFixed, panel.getTxtCvv()]).toEqual([[true, true], null]);
  expect(panel.getSelCreditType()!.el.querySelector('.card-mark')).not.toBe(null);
  expect(panel.validate().required).toEqual([
    'Card Nickname',
    'Name on Card',
    'Expiration Month',
    'Expiration Year',
  ]);
});

test('what is typed into the card panel is refused but for digits, and stops at its length', async () => {
  const panel = mount(PaymentCard);
  await userEvent.type(page.getByRole('textbox', { name: 'Card Number' }), '4111x1111 1111111199');
  await userEvent.type(page.getByRole('textbox', { name: 'CVV' }), '12a345');
  const card = panel.getValue() as CardRecord;
  expect([card.NUMBER, card.CVV]).toEqual(['4111111111111111', '1234']);
});
