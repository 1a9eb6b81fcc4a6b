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
