import type { Failure } from '../data/request/outcome';
import { failureMessage, type ServiceOptions } from '../data/request/service';
import { showFailure } from '../data/request/show-failure';
import { quiet } from '../data/session/silent';
import { askForKey } from './key-entry';
import { meetingKeys } from './keys';
import { meetingService } from './operations';
import { ContentPage, Meeting, shared } from './records/meeting';
import { Survey } from './survey/survey';

const KEY_REFUSED = '40001';

const isKeyRefused = ({ data, code }: Failure) => String(data?.reason_code ?? code) === KEY_REFUSED;

/**
 * Asks the server anew. A private meeting asks for address and key until they are right; null when
 * the person gives up, undefined when it doesn't come.
 */
export async function enterMeeting(id: string): Promise<Meeting | null | undefined> {
  await meetingKeys.ready;
  for (;;) {
    const params = { id, ...meetingKeys.paramsFor(id) };
    const outcome = await meetingService.getMeeting(params, quiet);
    if (outcome.success) {
      const meeting = shared.read(Meeting, outcome.data);
      meeting.isAuthenticated = true;
      return meeting;
    }
    if (!isKeyRefused(outcome)) {
      showFailure(outcome, { isRead: true, failureMessage });
      return undefined;
    }
    const refused = meetingKeys.getDataFor(id);
    meetingKeys.clearCacheFor(id);
    const entered = await askForKey(refused);
    if (!entered) return null;
    meetingKeys.cacheDataFor(id, entered.email, entered.meetingKey);
  }
}

/** The meeting as it was opened before, or as `enterMeeting` opens it. */
export async function openedMeeting(id: string): Promise<Meeting | null | undefined> {
  const held = shared.find(Meeting, id);
  return held?.isAuthenticated ? held : enterMeeting(id);
}

/** Its halls and talks may have changed since it was opened. */
export async function renewMeeting(meeting: Meeting, options: ServiceOptions) {
  const { id } = meeting;
  const { success, data } = await meetingService.getMeeting({ id, ...meetingKeys.paramsFor(id) }, options);
  if (success) meeting.mergeRow(data);
}

export async function loadContentPage(
  meetingId: string,
  id: string,
  options: ServiceOptions = {},
): Promise<ContentPage | undefined> {
  const params = { meetingId, id, ...meetingKeys.paramsFor(meetingId) };
  const { success, data } = await meetingService.getContentPage(params, options);
  return success ? ContentPage.read(data) : undefined;
}

/** Once for each meeting that the person is in. */
export async function loadSurvey(meeting: Meeting, contentPageId: string): Promise<Survey | undefined> {
  const held = meeting.surveys[contentPageId];
  if (held) return held as Survey;
  const { success, data } = await meetingService.getSurvey({
    contentPageId,
    ...meetingKeys.paramsFor(meeting.id),
  });
  if (!success) return undefined;
  const survey = Survey.read(data);
  meeting.surveys = { ...meeting.surveys, [contentPageId]: survey };
  return survey;
}

/** Whoever comes next needs the key again, also for what was loaded already. */
export function leaveMeeting(meeting: Meeting) {
  meetingKeys.clearCacheFor(meeting.id);
  meeting.set({ isAuthenticated: false, surveys: {} });
}
