/*
 * Describes one person who comes to a meeting and sets up the store such people are loaded into
 * through attendeeFastFind. Validators on the fields return true, or else the message to show. The
 * store builds its records from this model, whose identity is meetingAttendeeId.
 */
import { record, text } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { store } from '../../data/store';
import { plainPhone } from '../../foundation/phone-number';
import { attendeeFastFind } from '../operations';

export const ATTENDEE = { customer: 'CUST', supplier: 'SUP', employee: 'EMP', guest: 'GST' } as const;

const sent = { forActions: 'CU' };
/**
 * Builds a required text field whose name goes into its message: present('Email') reports "Email
 * is required" for an empty text, null or undefined.
 */
const present = (name: string) =>
  text({ ...sent, validators: [(value: unknown) => !!value || `${name} is required`] });

/** Somebody who comes to a meeting. */
export class MeetingAttendee extends record(
  'meeting attendee',
  {
    dynamicPageId: present('Dynamic Page ID'),
    firstName: present('First Name'),
    lastName: present('Last Name'),
    email: present('Email'),
    phoneNumber: text({
      ...sent,
      serialize: plainPhone,
      validators: [(value) => !!value || 'Phone Number is required'],
    }),
    attendeeTypeCd: text({
      ...sent,
      allowNull: true,
      validators: [(value) => !!value || 'Attendee Type is required'],
    }),
    attendeeTypeDesc: text(),
    meetingAttendeeId: text({ forActions: 'UD' }),
    /** The customer, employee or supplier that they are. */
    torvekId: text(sent),
  },
  { idProperty: 'meetingAttendeeId', ignoreIdForFormat: true },
) {
  get fullName() {
    return `${this.firstName} ${this.lastName}`;
  }
}

/**
 * Records come from the server source, so this store has no data of its own.
 */
export const MeetingAttendees = store({
  model: MeetingAttendee,
  source: serverSource(attendeeFastFind),
});
