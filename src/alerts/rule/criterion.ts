import { begun, type Criterion, type Definition } from './rule';

/** The operator that takes several values, with commas between them. */
export const ONE_OF = 9;

/** Somebody tests another field: nothing is left of the one before. */
export const testing = (field: Definition): Criterion => begun({ ...field, VALUE: null, OPERATOR: null });

/** Somebody compares in another way: a field that takes lists begins anew, since these are another kind of value. */
export const comparing = (criterion: Criterion, OPERATOR: number): Criterion => ({
  ...criterion,
  OPERATOR,
  ...(criterion.VALID_OPS?.includes(ONE_OF) && { VALUE: null }),
});
