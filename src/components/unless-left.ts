import { holdMask } from '../data/request/view-mask';

/** Covers the view until something has come that people have asked for; null for whoever goes back before. */
export function unlessLeft<T>(coming: Promise<T>): Promise<T | null> {
  let leave = () => {};
  const left = new Promise<null>((settle) => (leave = () => settle(null)));
  return Promise.race([coming, left]).finally(holdMask(undefined, leave));
}
