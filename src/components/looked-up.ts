import type { DataRecord } from '../data/record';
import type { Params } from '../data/store';

/** What stood where a form has found something by itself, while nobody has changed the values by which it was found. */
export function beforeLookedUp({ kind, modified }: DataRecord): Params {
  const { together, lookedUp = [] } = kind;
  if (together.some((name) => !lookedUp.includes(name) && modified.has(name))) return {};
  return Object.fromEntries([...modified].filter(([name]) => lookedUp.includes(name)));
}
