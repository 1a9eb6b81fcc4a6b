/*
 * Checks when whenBack calls: at first sight, at each return, and after an open question has been
 * answered.
 */
import { expect, test } from 'vitest';
import { Component } from '../foundation/component';
import { confirm } from '../foundation/controls';
import { mount } from '../foundation/testing/mount';
import { whenBack } from './when-back';

test('whoever comes back to a question answers it about what they have seen: a colleague’s changes come afterwards', async () => {
  const seen: string[] = [];
  const page = mount(Component, { width: 100, height: 100 });
  whenBack(page, () => seen.push('renewed'));
  // splice empties the list as it reads, so each step sees only its own calls.
  await expect.poll(() => seen.splice(0)).toEqual(['renewed']);
  const comeBack = () => document.dispatchEvent(new Event('visibilitychange'));
  comeBack();
  expect(seen.splice(0)).toEqual(['renewed']);
  const answered = confirm({ title: 'Delete' }).then(() => seen.push('answered'));
  comeBack();
  // Both returns add the same listener to the question, which counts once, so "renewed" follows
  // once.
  comeBack();
  expect(seen).toEqual([]);
  document.querySelector<HTMLElement>('.message-box .button')!.click();
  await answered;
  await expect.poll(() => seen).toEqual(['answered', 'renewed']);
});
