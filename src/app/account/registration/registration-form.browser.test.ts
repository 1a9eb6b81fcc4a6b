/*
 * Tries the registration form in a real browser, with real typing, focus and taps. Each test fakes
 * the session and a server that answers with an empty list, then mounts the form, and checks
 * either the record behind it or the warning on the page. The import of types alone makes the
 * provider's own commands known to the compiler.
 */
import type {} from '@vitest/browser-playwright';
import { expect, test } from 'vitest';
import { cdp, page, userEvent } from 'vitest/browser';
import { fakeServer, fakeSession } from '../../../data/request/testing';
import { mount } from '../../../foundation/testing/mount';
import { Registration } from './registration';
import { RegistrationForm } from './registration-form';

// The text has 11 characters, and its first 8, 'Abcdef12', would pass the rule. If the field cut
// it there, no error would show and the person would have a password other than the one they
// typed.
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

// Typing after the '12' that is already there would otherwise leave a mixture of old and new
// digits.
test('another extension takes the place of the one that is tapped', async () => {
  fakeSession();
  fakeServer(() => ({ list: [] }));
  const entered = new Registration({ phoneExt: '12' });
  mount(RegistrationForm, { value: entered, height: 900 });
  await userEvent.click(page.getByPlaceholder('Ext', { exact: true }));
  await userEvent.keyboard('4521');
  expect(entered.phoneExt).toBe('4521');
});

test('a copied telephone number keeps none of the marks that nobody sees or tells apart', async () => {
  fakeSession();
  fakeServer(() => ({ list: [] }));
  const entered = new Registration();
  mount(RegistrationForm, { value: entered, height: 900 });
  // The marks of direction at both ends must go, and the two non-breaking hyphens must become
  // plain ones.
  await userEvent.fill(page.getByPlaceholder('Phone', { exact: true }), '\u202a713\u2011555\u20110142\u202c');
  expect(entered.phone).toBe('713-555-0142');
});

test('a tap that is over shows the warning, though what it met is still active', async () => {
  fakeSession();
  fakeServer(() => ({ list: [] }));
  mount(RegistrationForm, { value: new Registration(), height: 900 });
  await userEvent.type(page.getByPlaceholder('Password', { exact: true }), 'short');
  const next = page.getByPlaceholder('Verify Password').element();
  // Reports the end of the tap as soon as the field has focus, while the real button is still held
  // down.
  next.addEventListener('focus', () => next.dispatchEvent(new MouseEvent('mouseup', { bubbles: true })));
  const frame = window.frameElement!.getBoundingClientRect();
  // The browser takes points of the outer page, but the field is measured inside the frame, which
  // may be shown smaller. With a frame 400 wide for an inner width of 800 the scale is 0.5, so a
  // point 100 from the inner edge lies 50 from the frame's edge.
  const scale = frame.width / window.innerWidth;
  const { left, top } = next.getBoundingClientRect();
  const point = { x: frame.left + (left + 9) * scale, y: frame.top + (top + 9) * scale };
  const mouse = (type: 'mousePressed' | 'mouseReleased') =>
    cdp().send('Input.dispatchMouseEvent', { type, ...point, button: 'left', clickCount: 1 });
  await mouse('mousePressed');
  const warning = page.getByText('Password must be exactly 8 characters');
  // The warning must appear before the button is released below, or the test would show nothing
  // about a tap that is still active.
  await expect.element(warning, { timeout: 10_000 }).toBeVisible();
  await mouse('mouseReleased');
  await page.getByRole('button', { name: 'OK' }).click();
});
