/*
 * Checks in a real page that room is made only for a focused field and taken back when the
 * keyboard goes.
 */
import { expect, test } from 'vitest';
import { makeRoomForKeyboard } from './keyboard-room';

test('a covered field moves above the keyboard, and the page closes up again after it', () => {
  document.body.innerHTML = `<div class="scrollable" style="height: 800px"><p style="height: 700px"></p><input></div>`;
  const [page, field] = [document.querySelector('div')!, document.querySelector('input')!];
  makeRoomForKeyboard(400);
  expect(page.scrollTop).toBe(0);
  field.focus();
  makeRoomForKeyboard(400);
  // The factor must match the part of the screen that keyboard-room keeps clear.
  expect(field.getBoundingClientRect().bottom).toBeCloseTo(innerHeight * 0.45, 0);
  makeRoomForKeyboard(0);
  expect(page.style.paddingBlockEnd).toBe('');
});
