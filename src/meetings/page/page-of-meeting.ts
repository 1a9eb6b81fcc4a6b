import { Container, define, element } from '../../foundation/component';
import { MeetingsView } from '../list/meetings-view';
import type { Meeting } from '../records/meeting';

/** What is opened of a meeting, beside the list of all. */
export class PageOfMeeting extends define(Container, {
  type: 'meetings_page',
  settings: { scrollable: true, meeting: null as Meeting | null, beside: element(MeetingsView) },
}) {}

/** One that is filled in, without a form that edits a record. */
export class FilledInPage extends define(PageOfMeeting, { type: 'meetings_page_filled_in' }) {
  /** Something has been entered. */
  isChanged = false;

  protected override ready() {
    super.ready();
    this.listen(this.el, 'input', () => (this.isChanged = true));
  }
}
