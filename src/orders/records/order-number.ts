import { plainMarks } from '../../foundation/text';

/** An order's number alone: lists, pages and messages write it behind "OCN" or "Order", and people copy it with that. */
export const orderNumberIn = (typed: string) =>
  plainMarks(typed)
    .replace(/^(.*\b(OCN|Order))?\W+/i, '')
    .trim();
