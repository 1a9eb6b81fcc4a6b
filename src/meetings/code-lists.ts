/*
 * Importing this module adds two code lists to the shared valid codes, each with its store id and
 * table name derived from one lower-case name.
 */
import { validCodes } from '../data/code-lists/valid-codes';

const listOf = (name: string, codeType: string) => ({
  storeId: `meetings.valid_codes.${name}`,
  tableName: `VALID_CODES_${name.toUpperCase()}`,
  codeType,
});

validCodes.addStore({
  meetingAttendeeTypes: listOf('meeting_attendee_types', 'ATNTYPCD'),
  meetingLeadTypes: listOf('meeting_lead_types', 'MKTMGLD'),
});
