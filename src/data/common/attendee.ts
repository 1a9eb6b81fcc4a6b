/*
 * Describes a person invited to a meeting, whose names are put in proper case and whose e-mail
 * address is put in small letters.
 */
import { toProperCase } from '../../foundation/text';
import { date, each, record, text } from '../record';

/**
 * Spread into the options of the names, ACTION and EMAIL, so that these fields share one setting;
 * LAST_UPD_TMSTMP and MEETING_ID go without it.
 */
const sent = { forActions: 'CU' };

/** Somebody who is invited to a meeting. */
export class Attendee extends record('attendee', {
  ...each(text({ ...sent, convert: toProperCase }), ['NAME', 'FIRST_NAME', 'LAST_NAME']),
  ACTION: text({ ...sent, default: 'NEEDS ACTION' }),
  EMAIL: text({ ...sent, convert: (email) => email.toLowerCase() }),
  LAST_UPD_TMSTMP: date('Y-m-d H:i:s.u'),
  MEETING_ID: text(),
}) {}
