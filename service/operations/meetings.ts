/*
 * Answers requests about meetings: lists, details, surveys, scanned attendees, registration, text
 * messages and code lists. The handlers share the meeting list that call.company holds and push
 * surveys, scans and attendees straight into the meeting found there, so later requests see them.
 * Detail, survey and scan-list requests reach a meeting through opened, which wants the key of a
 * private one. Requests that manage attendees go through administered, which checks a right of the
 * session instead.
 */
import {
  type Attendee,
  type Meeting,
  meetingCodes,
  meetings as allMeetings,
  surveyOf,
} from '../company/meetings.ts';
import { mail } from '../company/mail.ts';
import {
  type Call,
  contains,
  Download,
  GENERAL_ERROR,
  INSUFFICIENT_ACCESS,
  type Operations,
  page,
  Refusal,
} from '../operation.ts';

const PRIVATE = 40001;

/** Meetings that the company holds, for whoever comes. */
export const meetings: Operations = {
  'Meeting.Meetings': {
    required: ['ACTIVE'],
    answer(call) {
      // An empty bound is falsy and switches its test off. Together the tests keep meetings that
      // overlap the range, ends included: one from 2025-03-03 to 2025-03-05 is still found with
      // START_DATE 2025-03-05.
      const { START_DATE = '', END_DATE = '' } = call.params;
      const found = call.company
        .get(allMeetings)
        .filter(
          ({ isActive, eventStartDate, eventEndDate }) =>
            isActive &&
            (!START_DATE || eventEndDate >= START_DATE) &&
            (!END_DATE || eventStartDate <= END_DATE),
        );
      return page(
        call,
        found.map((each) => row(call, each)),
      );
    },
  },
  'Meeting.MeetingDetail': {
    required: ['id'],
    answer(call) {
      const { id, meetingId } = call.params;
      const meeting = opened(call, meetingId || id);
      // With meetingId, id names a content page inside that meeting; without it, id is the
      // meeting's own.
      if (meetingId) return found(meeting.contentPages, id);
      const { options, contentPages } = meeting;
      return {
        ...row(call, meeting),
        options,
        contentPages,
        tqLocs: [{ tqLoc: 'TX13', shortName: 'Lone Star' }],
      };
    },
  },
  'Meeting.Survey': {
    required: ['contentPageId'],
    answer(call) {
      const meeting = withPage(call);
      return surveyOf(found(meeting.contentPages, call.params.contentPageId), meeting);
    },
  },
  'Meeting.SubmitSurvey': {
    required: ['contentPageId', 'surveyResponse'],
    answer(call) {
      const { contentPageId = '', email = '' } = call.params;
      const response = call.json('surveyResponse');
      withPage(call).surveys.push({ by: email, contentPageId, response });
    },
  },
  'Meeting.SubmitResponse': {
    required: ['data'],
    answer(call) {
      const data = call.json<{ meetingId: string; responses: Meeting['scans'][number] }>('data');
      // Missing data reaches find as an undefined id and is refused there, before the argument of
      // push is evaluated.
      find(call, data?.meetingId).scans.push(data!.responses);
    },
  },
  'Meeting.ScannedAttendeeList': {
    required: ['id'],
    answer(call) {
      const { OUTPUTFILENAME: name = 'list' } = call.params;
      const { options, scans } = opened(call, call.params.id);
      // Keyed by id, a field that several options share becomes one column. It keeps the place of
      // its first appearance and takes the definition of its last.
      const fields = [
        ...new Map(options.flatMap((each) => each.fields).map((each) => [each.id, each])).values(),
      ];
      // Cells follow the order of the columns, and a field the scan lacks leaves an empty cell, so
      // values stay under their headings.
      const lines = scans.map((scan) =>
        fields.map(({ id }) => scan.find(({ fieldId }) => fieldId === id)?.value ?? ''),
      );
      const text = [fields.map((each) => each.name), ...lines].map((cells) => cells.join('\t')).join('\n');
      return new Download(`${name}.xls`, 'application/vnd.ms-excel', Buffer.from(text));
    },
  },
  'Meeting.AddMeetingAttendee': {
    required: ['dynamicPageId', 'firstName', 'lastName', 'email', 'attendeeTypeCd', 'phoneNumber'],
    answer(call) {
      const { attendees, id } = administered(call);
      const { firstName, lastName, email, attendeeTypeCd, phoneNumber, torvekId = '' } = call.params;
      const given = { firstName, lastName, email, attendeeTypeCd, phoneNumber, torvekId } as Attendee;
      // The length is read before the push, so a meeting "M7" with two attendees numbers the next
      // one "M73".
      attendees.push({ ...given, dynamicPageId: id, meetingAttendeeId: `${id}${attendees.length + 1}` });
    },
  },
  'Meeting.SendSMSMessage': {
    required: [
      ['dynamicPageId', 'message', 'broadcastAll'],
      ['dynamicPageId', 'message', 'broadcastTo'],
    ],
    answer(call) {
      const { message = '', broadcastAll } = call.params;
      const { attendees, title } = administered(call);
      const chosen = call.json<string[]>('broadcastTo') ?? [];
      // Only the text "true" in broadcastAll reaches everybody; otherwise the ids in broadcastTo
      // decide, and with neither nobody gets a message.
      for (const { meetingAttendeeId, phoneNumber } of attendees)
        if (broadcastAll === 'true' || chosen.includes(meetingAttendeeId))
          call.company.get(mail).push({ to: phoneNumber, subject: title, text: message });
    },
  },
  'Meeting.MeetingAttendeeFastFind': {
    required: ['dynamicPageId', 'query'],
    answer(call) {
      const { query } = call.params;
      // The fields are joined into one text so that a query can run across first and last name.
      const isFound = ({ firstName, lastName, email }: Attendee) =>
        contains(`${firstName} ${lastName} ${email}`, query);
      return page(call, administered(call).attendees.filter(isFound));
    },
  },
  'Meeting.ValidCodesList': {
    required: ['codeType'],
    answer(call) {
      // An unknown code type gives an empty page, not a failure.
      const codes = Object.entries(meetingCodes[call.params.codeType ?? ''] ?? {});
      return page(
        call,
        codes.map(([CODE_VALUE, DESCRIPTION]) => ({ CODE_VALUE, DESCRIPTION })),
      );
    },
  },
};

const isAdmin = ({ session }: Call) => session.hasRight(['CM_BRMGR_UPD']);

function row(call: Call, meeting: Meeting) {
  // The key itself stays out of the row, which tells only whether there is one.
  const { id, title, description, location, eventStartDate, eventEndDate, meetingKey } = meeting;
  return {
    id,
    title,
    description,
    location,
    eventStartDate,
    eventEndDate,
    eventIcon: '/torvek3/fsdb/images/item/bearing-1.svg',
    privateFlag: meetingKey ? 'Y' : 'N',
    isAdmin: isAdmin(call) ? 'Y' : 'N',
  };
}

function found<T extends { id: string }>(list: readonly T[], id: string | undefined): T {
  // An undefined id equals no entry's id, so a missing id and an unknown one end in the same
  // refusal.
  const one = list.find((each) => each.id === id);
  if (!one) throw new Refusal(GENERAL_ERROR, 'It does not exist.');
  return one;
}

const find = (call: Call, id: string | undefined) => found(call.company.get(allMeetings), id);

/** A private one needs an address and its key. */
function opened(call: Call, id: string | undefined): Meeting {
  const meeting = find(call, id);
  const { email, meetingKey } = call.params;
  // A meeting without a key passes at once. With one, the right key alone is not enough: an empty
  // email is refused too.
  if (meeting.meetingKey && (!email || meetingKey !== meeting.meetingKey))
    throw new Refusal(PRIVATE, 'This meeting is private.');
  return meeting;
}

function withPage(call: Call): Meeting {
  const { contentPageId } = call.params;
  const meeting = call.company
    .get(allMeetings)
    .find(({ contentPages }) => contentPages.some(({ id }) => id === contentPageId));
  // Going through opened applies the key check to meetings reached by a page. When no meeting has
  // the page, the undefined id is refused there.
  return opened(call, meeting?.id);
}

function administered(call: Call): Meeting {
  // The right is checked before the lookup, so callers without it get the same answer whether or
  // not the meeting exists.
  if (!isAdmin(call)) throw new Refusal(INSUFFICIENT_ACCESS, 'Insufficient access');
  return find(call, call.params.dynamicPageId);
}
