/*
 * Resetting the main view must withdraw an open question: its promise settles as 'later' and its
 * dialog leaves the page.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { screenFingerprintPrompts } from './fingerprint-prompts';
import type { TqMain } from './main/main-view';
import { signInShell } from './sign-in-shell';

test('nobody can answer what somebody was asked who has signed out', async () => {
  const answer = screenFingerprintPrompts.offer('SALES');
  await expect.element(page.getByRole('button', { name: 'Yes' })).toBeVisible();
  // A bare `reset` is enough here, as `resetMainView` uses nothing else of the main view.
  signInShell({ reset: async () => {} } as TqMain).resetMainView();
  expect(await answer).toBe('later');
  expect(page.getByRole('alertdialog').elements()).toEqual([]);
});
