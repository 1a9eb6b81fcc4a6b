import { Deferred } from '../foundation/deferred';
import { Observable } from '../foundation/events';

/** What people change in one place and read in others. */
export type Subject =
  | 'activities'
  | 'addresses'
  | 'alerts'
  | 'alert rules'
  | 'attachments'
  | 'attendees'
  | 'bookmarks'
  | 'contacts'
  | 'counts'
  | 'customers'
  | 'leads'
  | 'notes'
  | 'opportunities'
  | 'orders'
  | 'payment cards'
  | 'plans'
  | 'plants'
  | 'savings'
  | 'supplier bookmarks'
  | 'supplier contacts'
  | 'tasks'
  | 'templates';

/** Something that is loaded, such as an operation, a store's source or a record's. */
export interface Shown {
  /** What it shows: whoever has loaded it loads it again after a change of that. */
  readonly shows?: readonly Subject[];
}

class Changes extends Observable {
  /** Also of what another tab of the browser has changed. */
  declare readonly $events: { told: [subjects: ReadonlySet<Subject>, isElsewhere?: boolean] };
  #subjects = new Set<Subject>();
  readonly #soon = new Deferred();

  /**
   * Something was changed, or may have been. Requests tell this of what their operation `changes`; what is known here
   * only is told by whoever changes it. Whoever waits for the request goes on first.
   */
  tell(...subjects: readonly Subject[]) {
    if (!subjects.length) return;
    for (const each of subjects) this.#subjects.add(each);
    this.#soon.run(() => {
      const told = this.#subjects;
      this.#subjects = new Set();
      this.fire('told', told);
    }, 0);
  }

  /** Calls back after changes of what this shows by then. */
  follow(shown: () => Shown | null | undefined, changed: () => unknown) {
    return this.on('told', (_changes, subjects) => {
      if (shown()?.shows?.some((each) => subjects.has(each))) changed();
    });
  }
}

/** Everybody who shows something hears here that it is no longer as it was. */
export const changes = new Changes();
