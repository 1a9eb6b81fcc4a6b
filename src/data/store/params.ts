import { isPlainObject, pruneEmpty } from '../../foundation/values';
import type { Params } from './source';

/** Lays parameters over those that are there; what is null or holds nothing goes, empty texts stay. Null clears all. */
export function mergeParams(before: Params | null, given: Params | null): Params {
  if (!given) return {};
  return pruneEmpty({ ...before, ...(isPlainObject(given) ? given : {}) }, { strings: true });
}
