import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { fakeServer, fakeSession } from '../../../data/request/testing';
import { mount } from '../../../foundation/testing/mount';
import { Registration } from './registration';
import { RegistrationForm } from './registration-form';

test('a password that is too long is refused, and not registered without its end', async () => {
  fakeSession();
  fakeServer(() => ({ list: [] }));
  const entered = new Registration();
  mount(RegistrationForm, { value: entered, height: 900 });
  const field = (name: string) => page.getByPlaceholder(name, { exact: true });
  await userEvent.type(field('Password'), 'Abcdef12345');
  await userEvent.click(field('Verify Password'));
  await expect.element(page.getByText('Password must be exactly 8 characters')).toBeVisible();
  await page.getByRole('button', { name: 'OK' }).click();
  await userEvent.type(field('Verify Password'), 'Abcdef12345');
  expect(entered.getValidationErrors()).toContain('Your password does not meet complexity requirements');
});
