import { Observable } from '../foundation/events';

class Changes extends Observable {
  declare readonly $events: { saved: [] };
}

/** Whatever shows savings or their sums hears here that one was saved, approved or rejected. */
export const changes = new Changes();
