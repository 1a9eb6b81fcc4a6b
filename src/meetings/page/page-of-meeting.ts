import { finishAsGuest } from '../../components/for-guests';
import { enteredIn } from '../../components/fields/entered';
import { Container, define, element } from '../../foundation/component';
import { MeetingsView } from '../list/meetings-view';
import type { Meeting } from '../records/meeting';

/** What is opened of a meeting, beside the list of all. */
export class PageOfMeeting extends define(Container, {
  type: 'meetings_page',
  settings: { scrollable: true, meeting: null as Meeting | null, beside: element(MeetingsView) },
}) {}

/** One that is filled in, without a form that edits a record. */
export abstract class FilledInPage extends define(PageOfMeeting, { type: 'meetings_page_filled_in' }) {
  readonly #isEntered = enteredIn(this, () => this.entries);

  /** What people enter or choose there. */
  protected abstract get entries(): unknown;

  protected override ready() {
    super.ready();
    finishAsGuest(this);
  }

  get isChanged() {
    return this.#isEntered();
  }
}
