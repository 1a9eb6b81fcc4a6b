import { expect } from 'vitest';
import type { Component } from '../component';

/** Has somebody go elsewhere, until it has been noticed, and answers how they come back. */
export async function leave(...left: readonly Component[]): Promise<() => void> {
  for (const each of left) each.setHidden(true);
  await expect.poll(() => left.some(({ isShown }) => isShown)).toBe(false);
  // In the first frame nobody has noticed it yet.
  for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame);
  return () => left.forEach((each) => each.setHidden(false));
}
