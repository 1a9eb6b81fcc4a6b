import { Observable } from '../../foundation/events';

/** Tells lists and pages of a kind of record that one was saved: `saves.fire('saved', id)`. */
export class Saves extends Observable {
  declare readonly $events: { saved: [id: string] };
}
