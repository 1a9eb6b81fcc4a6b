/*
 * Resizes the real window and reads whether the shared screen object finds room for two things
 * side by side.
 */
import { afterEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { screen } from './screen';
import { setLetters } from './testing/letters';

afterEach(() => page.viewport(400, 800));

test('room for things side by side depends on the window and on the size of letters', async () => {
  const resize = async (width: number, height: number) => {
    await page.viewport(width, height);
    await expect.poll(() => [innerWidth, innerHeight]).toEqual([width, height]);
    // The new size can be read before the resize event has reached screen; by the next frame it
    // has.
    await new Promise(requestAnimationFrame);
    return screen.isWide;
  };
  expect(await resize(768, 1024)).toBe(true);
  expect(await resize(500, 1024)).toBe(false);
  // The keyboard of a tablet that is held sideways.
  expect(await resize(1024, 300)).toBe(true);
  // Comes before resizing, because screen measures only then: from a usual 16px, letters grow to
  // 32px, and 45 of them need 1440px.
  setLetters('200%');
  expect(await resize(1024, 768)).toBe(false);
});
