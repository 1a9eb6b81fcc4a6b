import { plainMarks } from '../../foundation/text';

/** A transaction's number alone: lists, pages and messages write what it is before it, and people copy it with that. */
export const orderNumberIn = (typed: string) =>
  plainMarks(typed)
    .replace(/^(.*\b(OCN|Order|Shipper|(Vendor|Torvek) PO))?\W+/i, '')
    .trim();
