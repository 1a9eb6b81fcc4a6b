import { afterEach, beforeEach } from 'vitest';
import { noteTemporary } from '../../device/temporary';

const noted: (() => void)[] = [];
noteTemporary((takeBack) => noted.push(takeBack));

/** What was there before the first test stays, also what `beforeAll` has put in place. */
beforeEach(() => void noted.splice(0));

/** As it is before a test plays with the time. */
const { setTimeout } = globalThis;

/** After everything else that ends with a test. Whoever still waits for something hears of it before the next one. */
afterEach(async () => {
  for (const takeBack of noted.splice(0).reverse()) takeBack();
  await new Promise((heard) => setTimeout(heard));
});
