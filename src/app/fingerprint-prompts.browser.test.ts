/*
 * Signs somebody out while the offer is open and checks what it gives.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { session } from '../data/session/current';
import { screenFingerprintPrompts } from './fingerprint-prompts';

test('nobody can accept the fingerprint for somebody who has signed out', async () => {
  const answer = screenFingerprintPrompts.offer('SALES');
  await expect.element(page.getByRole('button', { name: 'Yes' })).toBeVisible();
  // Closes the question without an answer, which `offer` turns into "later".
  session.fire('logout');
  expect(await answer).toBe('later');
  expect(page.getByRole('alertdialog').elements()).toEqual([]);
});
