import { bindings, type Component, Container, define, element, named } from '../../foundation/component';
import { Button } from '../../foundation/controls';
import { goToAddAttendee, goToAdmin, goToSms } from '../links';
import type { Meeting } from '../records/meeting';

/** What whoever administers a meeting can do for it. */
export class MeetingAdmin extends define(Container, {
  type: 'meetings_page_meeting_admin',
  settings: {
    title: 'Meeting Admin',
    meeting: null as Meeting | null,
    beside: named<Component>('meetings_view'),
  },
  eConfig: {
    actAddAttendee: element(Button, { text: 'Add Attendee', icon: 'user-plus', kind: 'leads' }),
    actBroadcastSMS: element(Button, {
      text: 'Send SMS to Meeting Attendees',
      icon: 'envelope',
      kind: 'leads',
    }),
  },
}) {
  static css = 'form';
  static bindings = bindings<MeetingAdmin>({
    subTitle: (me) => me.getMeeting()!.title,
    route: (me) => goToAdmin.hash(me.#address),
    actAddAttendee: { handler: (me) => () => goToAddAttendee(me.#address, { force: true }) },
    actBroadcastSMS: { handler: (me) => () => goToSms(me.#address, { force: true }) },
  });

  get #address() {
    return { meetingId: this.getMeeting()!.id };
  }
}
