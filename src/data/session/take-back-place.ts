import { authentication } from '../services/authentication';
import { changesFrom, refuseAccess, tellServer } from './change-location';
import { placeOf } from './tabs';
import type { TqCom } from './tq-com';
import { Ulda } from './ulda';
import type { User } from './user';
import { customerFrom, type UserRecord } from './user-records';

export type Taken =
  | { readonly user: UserRecord; readonly isPlaceLost?: boolean }
  /** Nobody knows for where the server holds the person. */
  | null;

/** A refusal holds; without an answer it is worth trying again. */
const waits = { showExpirePopup: false };

async function takeBackLocation(user: User, next: Ulda): Promise<Taken> {
  const chosen = user.currentRollup;
  next.settleLocations();
  next.set({ previousRollup: user.previousRollup?.id ?? '', ledFrom: user.ledFrom });
  if (!chosen || chosen.id === next.currentRollup) return { user: next };
  const node = next.organisation.find(chosen.id);
  if (!node?.hasAccess) {
    refuseAccess(chosen.id);
    return { user: next, isPlaceLost: true };
  }
  const outcome = await tellServer(node, waits);
  if (!outcome.success) return outcome.fate === 'refused' ? { user: next, isPlaceLost: true } : null;
  next.set({ ...changesFrom(outcome.data, node, next.attribute, true), currentRollup: node.id });
  return { user: next };
}

async function takeBackAccount(next: TqCom, before: TqCom): Promise<Taken> {
  const { account: chosen, currentAccount } = before;
  const { branchNum, customerNum } = currentAccount;
  // The usual one may be another since, as chosen on another device: what waits isn't meant for that.
  if (!chosen && (!customerNum || placeOf(next) === placeOf(before))) return { user: next };
  // Others may have been added to the list since, or taken away.
  const list: readonly (readonly string[])[] = next.customerList ?? [];
  const place = list.findIndex(([branch, number]) => branch === branchNum && number === customerNum);
  const account = place < 0 ? currentAccount : { branchNum, customerNum, defaultCustomerNum: place };
  const outcome = await authentication.switchAccount({ ...account }, waits);
  if (outcome.success) return { user: customerFrom(outcome.data, next.sessionId, account) };
  return outcome.fate === 'refused' ? { user: next, isPlaceLost: true } : null;
}

/** The server begins each session at the person's usual place: tells it the location or account they had chosen. */
export function takeBackPlace(user: User, next: UserRecord): Promise<Taken> {
  if (next instanceof Ulda) return takeBackLocation(user, next);
  return takeBackAccount(next as TqCom, user.userData as TqCom);
}
