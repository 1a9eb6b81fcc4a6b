/*
 * Opens real message boxes in a browser page through screenNotice and reads what a person would
 * see. Each box returns a promise that is held first and awaited after the button or the signal
 * has ended it.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { loginMessage } from '../session/login-failure';
import { screenNotice } from './screen-notice';

test('a message leads to the help desk, and what a server says is text', async () => {
  const read = screenNotice.alert({ title: 'Alert', message: loginMessage(3) });
  await expect
    .element(page.getByRole('link', { name: '(800) 555-0142' }))
    .toHaveAttribute('href', 'tel:8005550142');
  await page.getByRole('button', { name: 'OK' }).click();
  await read;
  // Seeing the tags themselves proves that a plain string isn't read as markup.
  const reason = screenNotice.alert({ title: 'Error', message: 'No.\n<b>Full</b>' });
  await expect.element(page.getByText('<b>Full</b>')).toBeVisible();
  await page.getByRole('button', { name: 'OK' }).click();
  await reason;
});

test('a question that is taken back goes without an answer', async () => {
  const closing = new AbortController();
  const answer = screenNotice.confirm({ title: 'Notice', message: 'Stay?', signal: closing.signal });
  await expect.element(page.getByText('Stay?')).toBeVisible();
  // Aborting closes the box without a click; the answer is then false.
  closing.abort();
  expect(await answer).toBe(false);
  expect(document.querySelector('dialog')).toBeNull();
});
