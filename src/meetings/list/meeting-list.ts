/*
 * Lists meetings and opens the one that is tapped. The `params` binding takes the person and their
 * location from the session and asks for active meetings. Each row shows the title, the location
 * and the days, with a lock for a private meeting.
 */
import { List } from '../../components/list/list';
import { user } from '../../data/session/current';
import { bindings, define, html, nothing } from '../../foundation/component';
import { icon } from '../../foundation/controls';
import { pruneEmpty } from '../../foundation/values';
import { goToMeeting, goToMeetings } from '../links';
import type { Meeting } from '../records/meeting';
import { Meetings } from '../records/meetings';
import { daysOf } from '../page/days';

/** The active meetings of the person's location, for guests all of them. */
export class MeetingList extends define(List<Meeting>, {
  type: 'meetings_list_meetings',
  settings: { title: 'TQ Meetings', store: Meetings, route: goToMeetings.hash() },
  eConfig: { pullRefresh: true },
}) {
  static bindings = bindings<MeetingList>({
    // Without a user id and a location, `{ ACTIVE: true }` is what remains, and `ACTIVE` is also
    // the parameter that the `meetingList` operation requires.
    params: () => pruneEmpty({ USER_ID: user.userId, TQ_LOC: user.currentRollup?.id, ACTIVE: true }),
  });

  protected override classOf() {
    return 'onward';
  }

  protected override row(meeting: Meeting) {
    const { title, location, privateFlag } = meeting;
    // The icon alone says nothing to a screen reader, so the span around it carries the label.
    const lock = html`<span role="img" aria-label="Private">${icon('lock')}</span>`;
    return html`<span class="main"
      ><span class="name">${title} ${privateFlag ? lock : nothing}</span><span>${location}</span
      ><span class="small soft">${daysOf(meeting)}</span></span
    >`;
  }

  protected override onListItemTap({ id }: Meeting) {
    return goToMeeting({ meetingId: id }, { force: true });
  }
}
