/*
 * Registers the addresses of the meetings when it is imported. The pages sit behind a dynamic
 * import, so their code is fetched when one of them is first opened. Importing './keys' here
 * starts reading the kept keys without waiting for a page.
 */
import { user } from '../data/session/current';
import { route, router } from '../foundation/router';
import './keys';
import {
  goToAddAttendee,
  goToAdmin,
  goToContent,
  goToMeeting,
  goToMeetings,
  goToSms,
  goToSurvey,
} from './links';

const load = () => import('./open-page');
/**
 * Passing this check isn't enough for the three admin addresses: `administered` in './open-page'
 * also wants the meeting's own `isAdmin`.
 */
const before = () => user.isUldaUser;

router.add(
  route(goToMeetings, { page: async () => (await load()).listPage() }),
  route(goToMeeting, { page: async (to) => (await load()).meetingPage(to) }),
  route(goToContent, { page: async (to) => (await load()).contentPage(to) }),
  route(goToSurvey, { page: async (to) => (await load()).surveyPage(to) }),
  route(goToAdmin, { before, page: async (to) => (await load()).adminPage(to) }),
  route(goToAddAttendee, { before, page: async (to) => (await load()).attendeePage(to) }),
  route(goToSms, { before, page: async (to) => (await load()).smsPage(to) }),
);
