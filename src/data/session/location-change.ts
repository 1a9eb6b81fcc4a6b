import type { PlaceChange } from './place-change';
import type { RollupNode } from './rollup-node';
import type { User } from './user';

/** The first screen does without it. */
const steps = () => import('./change-location');

/** Switches the location for which a member of staff acts; one switch after the other. */
export class LocationChange {
  constructor(
    private readonly user: User,
    private readonly place: PlaceChange,
  ) {}

  /** For code that goes on at another location; without the access code that it needs there, the person stays. */
  changeRollup(nodeOrId: RollupNode | string | null, needed?: string) {
    return this.#change('promised', nodeOrId, true, needed);
  }

  /** For a person who chooses another location. */
  changeUserLocation(nodeOrId: RollupNode | string | null, mask = true) {
    return this.#change('chosen', nodeOrId, mask);
  }

  async tellAgain() {
    return (await steps()).tellAgain(this.user);
  }

  #change(way: 'promised' | 'chosen', nodeOrId: RollupNode | string | null, mask: boolean, needed?: string) {
    return this.place.inTurn(async () => {
      const { changeLocation, ...ways } = await steps();
      return changeLocation(this.user, this.place, ways[way], nodeOrId, needed);
    }, mask);
  }
}
