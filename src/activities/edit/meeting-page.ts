/*
 * Lets users plan a meeting for an activity, or read how one was planned. The page hands its
 * meeting to the form and, on saving, puts it into the store it was given; nothing here sends it
 * to the server. Whoever opens the page for editing must pass both the meeting and the store,
 * while reading needs no store, since the footer with the save button is absent then.
 */
import { AttendeeList } from '../../components/attendees';
import { DatePicker, TimeRange } from '../../components/dates';
import { FormFooter, inputsOf, Text, TextArea } from '../../components/fields';
import { leavePage } from '../../components/navigation';
import type { Store } from '../../data/store';
import { checkValidation } from '../../components/validation';
import { bindings, Container, define, element } from '../../foundation/component';
import { Meeting } from '../records/meeting';

const meeting = inputsOf(Meeting);
/** In minutes. */
const halfHour = 30;

class MeetingForm extends define(meeting.Form, {
  type: 'activities_form_meeting',
  eConfig: {
    txtSubject: meeting(Text, 'SUBJECT', { label: 'Subject', placeholder: 'Enter Subject', required: true }),
    dtMeeting: meeting(DatePicker, 'MEETING_DATE', {
      label: 'Date',
      placeholder: 'Select Date',
      errorName: 'Meeting Date',
      required: true,
    }),
    tmMeeting: meeting(TimeRange, 'TIME', { errorName: 'Meeting Time', required: true }),
    txtLocation: meeting(Text, 'LOCATION', { label: 'Location', placeholder: 'Enter Location (Optional)' }),
    attendees: element(AttendeeList),
    txtaComments: meeting(TextArea, 'COMMENTS', {
      label: 'Comments',
      placeholder: 'Enter Comments (Optional)',
    }),
  },
}) {
  static bindings = bindings<MeetingForm>({
    // Half hours are for new ones: others may have been arranged elsewhere, at any minute.
    tmMeeting: {
      // A meeting from 10:15 to 10:30 can be shown at steps of 1 with no least length; when
      // editing, both are 30.
      stepSize: (me) => (me.getReadOnly() ? 1 : halfHour),
      minimumRange: (me) => (me.getReadOnly() ? 0 : halfHour),
    },
    attendees: { store: (me) => me.getValue().recipients, readOnly: (me) => me.getReadOnly() },
  });
}

/** A meeting that is planned with an activity, or how it was planned. */
export class MeetingPage extends define(Container, {
  type: 'activities_form_meeting_info',
  settings: {
    title: 'Activity Meeting',
    scrollable: true,
    meeting: null as Meeting | null,
    /** Where a new one goes. */
    meetings: null as Store<Meeting> | null,
    readOnly: false,
  },
  eConfig: { form: element(MeetingForm), footer: element(FormFooter, { btnCancel: null }) },
}) {
  static bindings = bindings<MeetingPage>({
    form: { value: (me) => me.getMeeting()!, readOnly: (me) => me.getReadOnly() },
    footer: { when: (me) => !me.getReadOnly(), btnSave: (me) => ({ handler: () => me.#save() }) },
  });

  async #save() {
    // Nothing is marked or added before the form is valid, so a failed check leaves the list of
    // meetings as it was.
    if (!checkValidation(this.getForm()!.validate())) return;
    const [made, meetings] = [this.getMeeting()!, this.getMeetings()!];
    // The activity's form counts as changed while one of its meetings is planned, which keeps this
    // one from being forgotten.
    made.isPlanned = true;
    // A meeting opened again from the list is a row already and would be there twice.
    if (!meetings.rows.includes(made)) meetings.add(made);
    await leavePage(this);
  }
}
