import { Observable } from '../../foundation/events';
import type { List } from '../../components/list/list';

class Changes extends Observable {
  declare readonly $events: { changed: [] };
}

/** Tells when something has become of a transaction at the server. */
export const changes = new Changes();

/** A list that loads again then: at once, or as soon as somebody sees it. */
export const staysTrue = (list: List) =>
  list.keep(changes.on('changed', () => void list.getStore()?.reload()));
