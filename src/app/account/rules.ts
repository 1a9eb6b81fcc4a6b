/** Something that the values of a form must keep to. */
export interface Rule<Values> {
  /** What is wrong where it is broken. */
  readonly field: keyof Values | string;
  readonly message: string;
  readonly holds: (values: Values) => boolean;
}

export const brokenRules = <Values>(values: Values, rules: readonly Rule<Values>[]) =>
  rules.filter(({ holds }) => !holds(values));
