/*
 * Builds the page for each address of the meetings, from the parameters that the router hands
 * over. The meeting comes first, then its content or survey, and the view is created last with
 * everything it needs. A step that yields nothing ends the chain and its empty value is returned,
 * so no view is created without its meeting. The administration pages share one check on top of
 * that.
 */
import { create, type Component } from '../foundation/component';
import type { AddressOf } from '../foundation/router';
import { enterMeeting, loadContentPage, loadSurvey, openedMeeting } from './access';
import { AddAttendeePage } from './admin/add-attendee';
import { MeetingAdmin } from './admin/admin-page';
import { SmsPage } from './admin/sms-page';
import './code-lists';
import { ContentPageView } from './content/content-page';
import type { goToContent, goToMeeting } from './links';
import { MeetingsView } from './list/meetings-view';
import { MeetingPage } from './page/meeting-page';
import type { Meeting } from './records/meeting';
import { SurveyPage } from './survey/survey-page';

type InMeeting = AddressOf<typeof goToMeeting>;
type InContent = AddressOf<typeof goToContent>;

export const listPage = () => create(MeetingsView);

export async function meetingPage({ meetingId }: InMeeting) {
  const meeting = await enterMeeting(meetingId);
  // Only this page goes through `enterMeeting`; the pages inside a meeting use `openedMeeting`.
  return meeting && create(MeetingPage, { meeting });
}

export async function contentPage({ meetingId, contentId }: InContent) {
  const meeting = await openedMeeting(meetingId);
  const written = meeting && (await loadContentPage(meetingId, contentId));
  // Without a meeting the content isn't even requested, and `written` holds the empty value that
  // came instead of the meeting.
  return written && create(ContentPageView, { meeting, contentPage: written });
}

export async function surveyPage({ meetingId, contentId }: InContent) {
  const meeting = await openedMeeting(meetingId);
  const survey = meeting && (await loadSurvey(meeting, contentId));
  return survey && create(SurveyPage, { meeting, survey });
}

/** For whoever administers the meeting. */
async function administered({ meetingId }: InMeeting, page: (meeting: Meeting) => Component) {
  const meeting = await openedMeeting(meetingId);
  // Hands on whichever empty value `openedMeeting` gave; somebody who doesn't administer the
  // meeting gets null.
  if (!meeting) return meeting;
  return meeting.isAdmin ? page(meeting) : null;
}

export const adminPage = (to: InMeeting) => administered(to, (meeting) => create(MeetingAdmin, { meeting }));
export const attendeePage = (to: InMeeting) =>
  administered(to, (meeting) => create(AddAttendeePage, { meeting }));
export const smsPage = (to: InMeeting) => administered(to, (meeting) => create(SmsPage, { meeting }));
