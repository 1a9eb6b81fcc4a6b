import { afterEach, beforeEach } from 'vitest';
import { noteTemporary } from '../../device/temporary';

const noted: (() => void)[] = [];
noteTemporary((takeBack) => noted.push(takeBack));

/** What was there before the first test stays, also what `beforeAll` has put in place. */
beforeEach(() => void noted.splice(0));

/** After everything else that ends with a test. */
afterEach(() => {
  for (const takeBack of noted.splice(0).reverse()) takeBack();
});
