/*
 * Describes the server operations of the meetings: the name each is sent under, the parameters it
 * requires and the kind of data it shows or changes. The operations exported on their own stand
 * beside `meetingService`, which gathers the rest as methods. `attendees` appears both in what the
 * fast find shows and in what adding an attendee changes, so the two must be spelled alike.
 */
import { operation } from '../data/request/operation';
import { service } from '../data/request/service';

export const meetingList = operation({ name: 'Meeting.Meetings', shows: [], required: ['ACTIVE'] });
export const attendeeFastFind = operation({
  name: 'Meeting.MeetingAttendeeFastFind',
  shows: ['attendees'],
  required: ['dynamicPageId', 'query'],
});
export const meetingCodes = operation({ name: 'Meeting.ValidCodesList', shows: [], required: ['codeType'] });
/**
 * Used for a meeting and for a content page alike, both by `id`, so a change here touches both.
 */
const detail = operation({ name: 'Meeting.MeetingDetail', shows: [], required: ['id'] });

/**
 * The scanned attendees are binary because their fixed parameters ask for an 'XLS' file. A text
 * message lists two sets of required parameters, which differ only in `broadcastAll` or
 * `broadcastTo`.
 */
export const meetingService = service({
  getMeeting: detail,
  getContentPage: detail,
  getSurvey: operation({ name: 'Meeting.Survey', shows: [], required: ['contentPageId'] }),
  getScannedAttendees: operation({
    name: 'Meeting.ScannedAttendeeList',
    shows: [],
    required: ['id'],
    params: {
      X_0: 'REQUEST_MEETING~Request Meeting',
      X_1: 'COMMENTS~Comments',
      X_2: 'REQUEST_LITERATURE~Request Literature',
      X_3: 'EMAIL~Email',
      X_4: 'REQUEST_QUOTE~Request Quote',
      RETURN_EXCEL: 'XLS',
      OUTPUTFILENAME: 'ScannedAttendeesList',
    },
    options: { binary: true },
  }),
  submitResponse: operation({ name: 'Meeting.SubmitResponse', changes: [], adds: true, required: ['data'] }),
  submitSurvey: operation({
    name: 'Meeting.SubmitSurvey',
    changes: [],
    adds: true,
    required: ['contentPageId', 'surveyResponse'],
  }),
  addMeetingAttendee: operation({
    name: 'Meeting.AddMeetingAttendee',
    changes: ['attendees'],
    adds: true,
    required: ['dynamicPageId', 'firstName', 'lastName', 'email', 'attendeeTypeCd', 'phoneNumber'],
  }),
  sendSMSMessage: operation({
    name: 'Meeting.SendSMSMessage',
    changes: [],
    adds: true,
    required: [
      ['dynamicPageId', 'message', 'broadcastAll'],
      ['dynamicPageId', 'message', 'broadcastTo'],
    ],
  }),
});
