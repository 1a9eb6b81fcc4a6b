import type { Sorter } from '../store/filter';
import type { Values } from './operation';

/** `prepare` of operations that sort by one field only, which they take as `sort` with its direction as `dir`. */
export function sortedSimply({ sort, ...params }: Values): Values {
  const [first] = (sort ?? []) as readonly Sorter[];
  return first ? { ...params, sort: first.property, dir: first.direction } : params;
}
