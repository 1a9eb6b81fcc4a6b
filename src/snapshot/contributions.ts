import type { Account } from '../data/common/account';
import { Contributions, type Part } from '../components/contributions';

/** For whom a card shows its figures; it loads again when the account changes, and only then. */
export type SnapshotPlace = {
  readonly account: Account | null;
  /** The snapshot was opened from a call plan. */
  readonly isOfCallPlan: boolean;
};

/** Cards of other packages on an account's snapshot, below its sales: call plans 10, sales plans 20. */
export const customerCards = new Contributions<Part<Partial<SnapshotPlace>>>();
