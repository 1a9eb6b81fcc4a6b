import { onTestFinished } from 'vitest';

/** Has the person read letters of this size, as a percentage of the usual one, for the rest of the test. */
export function setLetters(size: string) {
  const { style } = document.documentElement;
  style.fontSize = size;
  onTestFinished(() => void (style.fontSize = ''));
}
