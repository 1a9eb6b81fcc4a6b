/*
 * The names after each colon are what callers pass and what the functions in './open-page'
 * receive, so they have to change together.
 */
import { link } from '../foundation/router';

export const goToMeetings = link('meetings');
export const goToMeeting = link('meetings/:meetingId');
export const goToContent = link('meetings/:meetingId/content/:contentId');
export const goToSurvey = link('meetings/:meetingId/survey/:contentId');
export const goToAdmin = link('meetings/:meetingId/admin');
export const goToAddAttendee = link('meetings/:meetingId/admin/addAttendee');
export const goToSms = link('meetings/:meetingId/admin/sms');
