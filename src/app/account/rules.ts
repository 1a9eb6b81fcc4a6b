import { showError } from '../../foundation/controls';

/** Something that the values of a form must keep to. */
export interface Rule<Values> {
  /** What is wrong where it is broken. */
  readonly field: string;
  readonly message: string;
  readonly holds: (values: Values) => boolean;
}

export const brokenRules = <Values>(values: Values, rules: readonly Rule<Values>[]) =>
  rules.filter(({ holds }) => !holds(values));

/** Whether a form may be sent; tells the person what is wrong. */
export function checkRules<Values>(values: Values, rules: readonly Rule<Values>[]): boolean {
  const broken = brokenRules(values, rules);
  if (broken.length) void showError(broken.map(({ message }) => message));
  return !broken.length;
}
