import { calculate } from '../../foundation/arithmetic';
import { formatNumber } from '../../foundation/number';

export interface Formula {
  readonly name: string;
  /** Other fields stand in it by their names, as in "{OLD_PRICE} - {NEW_PRICE}". */
  readonly formula: string;
  /** Exactly so many; null for as many as there are. */
  readonly decimals: number | null;
}

const spelled = /^[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?$/i;

/** What somebody has typed as a number; 0 for anything else. */
const numberIn = (value: unknown) =>
  typeof value === 'number' || (typeof value === 'string' && spelled.test(value.trim())) ? Number(value) : 0;

function textOf(value: number | null, decimals: number | null): string {
  if (value === null) return '';
  const text = decimals === null ? String(value) : formatNumber(value, { decimals });
  return Number(text) ? text : text.replace('-', '');
}

/**
 * Works all formulas out from the typed values and from each other. Those that need each other in a circle stop after
 * as many rounds as there are formulas.
 */
export function workOut(
  formulas: readonly Formula[],
  valueOf: (name: string) => unknown,
): Readonly<Record<string, string>> {
  let results: Record<string, string> = Object.fromEntries(formulas.map(({ name }) => [name, '']));
  for (let round = 0; round < formulas.length; round++) {
    const before = results;
    const read = (name: string) => numberIn(name in before ? before[name] : valueOf(name));
    results = Object.fromEntries(
      formulas.map(({ name, formula, decimals }) => [name, textOf(calculate(formula, read), decimals)]),
    );
    if (formulas.every(({ name }) => results[name] === before[name])) break;
  }
  return results;
}
