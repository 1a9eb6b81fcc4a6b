import { onTestFinished } from 'vitest';

/** What slides or folds does so for the rest of a test; elsewhere it is there at once, and taps meet it. */
export function withMotion() {
  const { style } = document.documentElement;
  const names = ['--time-in', '--time-out', '--time-fold'];
  for (const name of names) style.setProperty(name, '300ms');
  onTestFinished(() => names.forEach((name) => style.removeProperty(name)));
}
