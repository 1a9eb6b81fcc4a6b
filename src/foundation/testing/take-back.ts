import { beforeEach, onTestFinished, vi } from 'vitest';
import { noteTemporary } from '../../device/temporary';

const noted: (() => void)[] = [];
noteTemporary((takeBack) => noted.push(takeBack));

/** What was there before the first test stays, also what `beforeAll` has put in place. */
beforeEach(() => {
  noted.splice(0);
  // After everything else that ends with a test, and also where that fails: the next one would run on another device.
  onTestFinished(() => {
    vi.restoreAllMocks();
    for (const takeBack of noted.splice(0).reverse()) takeBack();
  });
});
