import { Tools, type Tool } from '../../components/tools/tools';
import { bindings, type Component, Container, define, element, named } from '../../foundation/component';
import { goToAddAttendee, goToAdmin, goToSms } from '../links';
import type { Meeting } from '../records/meeting';

const tools: readonly Tool<Meeting>[] = [
  {
    text: 'Add Attendee',
    icon: 'user-plus',
    route: ({ id: meetingId }) => goToAddAttendee.hash({ meetingId }),
  },
  {
    text: 'Send SMS to Meeting Attendees',
    icon: 'envelope',
    route: ({ id: meetingId }) => goToSms.hash({ meetingId }),
  },
];

/** What whoever administers a meeting can do for it. */
export class MeetingAdmin extends define(Container, {
  type: 'meetings_page_meeting_admin',
  settings: {
    title: 'Meeting Admin',
    scrollable: true,
    meeting: null as Meeting | null,
    beside: named<Component>('meetings_view'),
  },
  eConfig: { actions: element(Tools, { cls: 'form', tools }) },
}) {
  static bindings = bindings<MeetingAdmin>({
    subTitle: (me) => me.getMeeting()!.title,
    route: (me) => goToAdmin.hash({ meetingId: me.getMeeting()!.id }),
    actions: { subject: (me) => me.getMeeting() },
  });
}
