/*
 * Offers the tools for administering a meeting, each of which leads to a page of its own. The page
 * hands its meeting to the tools as their subject.
 */
import { Tools, type Tool } from '../../components/tools/tools';
import { bindings, define, element } from '../../foundation/component';
import { goToAddAttendee, goToAdmin, goToSms } from '../links';
import { PageOfMeeting } from '../page/page-of-meeting';
import type { Meeting } from '../records/meeting';

/**
 * The routes are functions because the list is made once for all meetings; the meeting's `id`
 * becomes the `meetingId` of the address.
 */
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
export class MeetingAdmin extends define(PageOfMeeting, {
  type: 'meetings_page_meeting_admin',
  settings: { title: 'Meeting Admin' },
  eConfig: { actions: element(Tools, { cls: 'form', tools }) },
}) {
  static bindings = bindings<MeetingAdmin>({
    subTitle: (me) => me.getMeeting()!.title,
    route: (me) => goToAdmin.hash({ meetingId: me.getMeeting()!.id }),
    actions: { subject: (me) => me.getMeeting() },
  });
}
