import type { RollupNode } from './rollup-node';
import type { User } from './user';

/** Where a page belongs that is opened now: an order that leads elsewhere leaves it as it is. */
export function placeOfPage(user: User): () => RollupNode | null {
  let { currentRollup: place } = user;
  return () => {
    if (!place || user.ledFrom !== place.id) place = user.currentRollup;
    return place;
  };
}

/** Where somebody has gone by themselves, also while an order has led them to the branch of its customer. */
export const ownPlace = (user: User) => user.fetchRollupNode(user.ledFrom) ?? user.currentRollup;

/** Marks what is kept on the device for the team of staff, also while an order has led them to one of its branches. */
export function ofTeam(user: User): { readonly TEAM_ID?: string } {
  const team = [user.currentRollup, user.fetchRollupNode(user.ledFrom)].find((each) => each?.isTeam);
  return team ? { TEAM_ID: team.id } : {};
}
