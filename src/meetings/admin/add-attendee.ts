/*
 * Adds one attendee to a meeting through a form whose look-up changes with the chosen type. The
 * page puts a new attendee with the id of its meeting into the form, the inputs fill it in, and
 * saving sends it. The same attendee then serves to find out whether it was added when no answer
 * comes.
 */
import { Email, FormFooter, inputsOf, Phone, Text, ValidCodes } from '../../components/fields';
import { findListed } from '../../components/find-created';
import { fastFind } from '../../components/lookups';
import { sendNew } from '../../components/send-new';
import { submit } from '../../components/submit';
import type { RequestOptions } from '../../data/request/request';
import { bindings, define, element } from '../../foundation/component';
import { goToAddAttendee } from '../links';
import { attendeeFastFind, meetingService } from '../operations';
import { PageOfMeeting } from '../page/page-of-meeting';
import { ATTENDEE, MeetingAttendee } from '../records/attendee';

const attendee = inputsOf(MeetingAttendee);

class AttendeeForm extends define(attendee.Form, {
  type: 'meetings_form_meeting_attendee',
  eConfig: {
    txtFirstName: attendee(Text, 'firstName', { placeholder: 'First Name' }),
    txtLastName: attendee(Text, 'lastName', { placeholder: 'Last Name' }),
    txtEmail: attendee(Email, 'email', { placeholder: 'Email' }),
    txtPhone: attendee(Phone, 'phoneNumber', { placeholder: 'Phone' }),
    selType: attendee(ValidCodes, 'attendeeTypeCd', {
      placeholder: 'Select Attendee Type',
      errorName: 'Attendee Type',
      codeType: 'meetingAttendeeTypes',
      displayField: 'DESCRIPTION',
    }),
    selCustomer: attendee(fastFind.Customer, 'torvekId', {
      localPlaceholder: 'Select Customer',
      errorName: 'Customer',
      selType: null,
    }),
    selEmployee: attendee(fastFind.Employee, 'torvekId', {
      placeholder: 'Select Employee',
      errorName: 'Employee',
    }),
    selSupplier: attendee(fastFind.SupplierSearch, 'torvekId', {
      placeholder: 'Select Supplier',
      errorName: 'Supplier',
    }),
  },
}) {
  /**
   * All three look-ups write to `torvekId`, so at most the one that fits the type may show. With
   * the customer type only "Select Customer" is there; while no type is chosen, none of them is.
   */
  static bindings = bindings<AttendeeForm>({
    selCustomer: { when: (me) => me.getValue().attendeeTypeCd === ATTENDEE.customer },
    selEmployee: { when: (me) => me.getValue().attendeeTypeCd === ATTENDEE.employee },
    selSupplier: { when: (me) => me.getValue().attendeeTypeCd === ATTENDEE.supplier },
  });

  protected override ready() {
    super.ready();
    // Who was chosen for one type is nobody of another.
    this.getSelType()!.on('value_changed', () => void (this.getValue().torvekId = ''));
  }
}

/**
 * What tells one attendee from another when no id is known yet; the order has to be the same on
 * both sides of the comparison.
 */
const said = ({ email, firstName, lastName }: MeetingAttendee) => [email, firstName, lastName];

/**
 * Without an answer the look-up of attendees says whether somebody is among them by now. Whom it doesn't find may be there
 * all the same.
 */
function findAdded(added: MeetingAttendee) {
  const { dynamicPageId, lastName: query } = added;
  // The look-up is asked by last name within this meeting. Each row is read as a `MeetingAttendee`
  // first, so that its values are compared in the same form as those of the added one.
  const find = findListed<object>(attendeeFastFind, { dynamicPageId, query }, said(added), (row) =>
    said(MeetingAttendee.read(row)),
  );
  return async (options: RequestOptions) => (await find(options)) ?? null;
}

/** Adds somebody to a meeting. */
export class AddAttendeePage extends define(PageOfMeeting, {
  type: 'meetings_page_add_meeting_attendee',
  settings: { title: 'Add Meeting Attendee' },
  eConfig: { form: element(AttendeeForm), footer: element(FormFooter) },
}) {
  static bindings = bindings<AddAttendeePage>({
    subTitle: (me) => me.getMeeting()!.title,
    route: (me) => goToAddAttendee.hash({ meetingId: me.getMeeting()!.id }),
    footer: { btnSave: (me) => ({ handler: () => me.#save() }) },
  });

  protected override ready() {
    super.ready();
    // The meeting's id has no input in the form, so it has to be set here; `findAdded` searches by
    // it too.
    this.getForm()!.setValue(new MeetingAttendee({ dynamicPageId: this.getMeeting()!.id }));
  }

  #save() {
    return submit({
      form: this.getForm()!,
      // `made` is both what is sent and what is looked for, so the two can't differ.
      send: (made) =>
        sendNew(
          'attendee',
          made,
          (options) => meetingService.addMeetingAttendee(made.formatFor('C') as never, options),
          findAdded(made),
        ),
      done: 'The attendee was successfully added to the meeting',
      leave: this,
    });
  }
}
