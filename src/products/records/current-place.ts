import { user } from '../../data/session/current';
import { catalogue } from '../contributions';

/**
 * Prices and stock are those of a customer's account, or of the location for which staff act; and of whomever other
 * packages search for, such as the customer of an order.
 */
export function currentPlace(): string | null {
  const own = user.isTqComUser ? `${user.branchNo} ${user.customerNo}` : (user.currentRollup?.id ?? null);
  const sought = catalogue.searchParams.all.map((find) => find()).filter(Boolean);
  return sought.length ? `${own} ${JSON.stringify(sought)}` : own;
}
