import type { Problem } from '../../data/record';

/** What the values of a record must keep to; the problem is there where it doesn't hold. */
export interface Rule<Values> extends Problem {
  readonly holds: (values: Values) => boolean;
}

/** Each of them, also several about one field. */
export const brokenRules = <Values>(values: Values, rules: readonly Rule<Values>[]): Problem[] =>
  rules.filter(({ holds }) => !holds(values));
