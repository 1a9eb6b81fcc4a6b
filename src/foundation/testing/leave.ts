import { expect } from 'vitest';
import type { Component } from '../component';
import { frames } from './frames';

/** Has somebody go elsewhere, until it has been noticed, and answers how they come back. */
export async function leave(...left: readonly Component[]): Promise<() => void> {
  for (const each of left) each.setHidden(true);
  await expect.poll(() => left.some(({ isShown }) => isShown)).toBe(false);
  // In the first frame nobody has noticed it yet.
  await frames(2);
  return () => left.forEach((each) => each.setHidden(false));
}
