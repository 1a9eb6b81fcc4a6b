import type { CodeList } from '../data/code-lists/code-lists';
import { BaseValidCode } from '../data/code-lists/code-records';
import { validCodes } from '../data/code-lists/valid-codes';
import { meetingCodes } from './operations';

const listOf = (name: string, codeType: string) => ({
  storeId: `meetings.valid_codes.${name}`,
  tableName: `VALID_CODES_${name.toUpperCase()}`,
  operation: { ...meetingCodes, required: [], params: { codeType } },
  model: BaseValidCode,
});

const lists = {
  meetingAttendeeTypes: listOf('meeting_attendee_types', 'ATNTYPCD'),
  meetingLeadTypes: listOf('meeting_lead_types', 'MKTMGLD'),
} satisfies Record<string, CodeList>;

validCodes.addStore(lists);
