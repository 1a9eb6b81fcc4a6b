import { user } from '../../data/session/current';

/** Prices and stock are those of a customer's account, or of the location for which staff act. */
export const currentPlace = () =>
  user.isTqComUser ? `${user.branchNo} ${user.customerNo}` : (user.currentRollup?.id ?? null);
