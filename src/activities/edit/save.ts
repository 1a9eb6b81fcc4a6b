import { followClosed, latest, latestOrGiveUp, settleKnown } from '../../components/catch-up';
import type { Form } from '../../components/fields';
import { findCreated, MadeHere } from '../../components/find-created';
import { sendChange, sendNew } from '../../components/send-new';
import { joinComments } from '../../data/common/activity-comment';
import { calendar } from '../../data/calendar';
import { logging } from '../../data/logging';
import { notice } from '../../data/request/notice';
import type { Values } from '../../data/request/operation';
import { request, type RequestOptions } from '../../data/request/request';
import { allPages } from '../../data/store/paged';
import { holdMask } from '../../data/request/view-mask';
import { isRefused } from '../../device/device-error';
import { areEqual, pruneNil } from '../../foundation/values';
import { activityDetail, activityList, activityService } from '../operations';
import { Activity, CLASS, STATUS } from '../records/activity';
import type { Meeting } from '../records/meeting';

const saved = new MadeHere();

/**
 * Saves what has changed, then the meeting that was planned: it goes into the device's calendar, and to the server.
 * After a failure the next call goes on where this one has ended, so that nothing is there twice.
 */
export async function saveActivity(form: Form<Activity>): Promise<boolean> {
  const activity = form.getValue();
  if (!(await saveChanges(form))) return false;
  for (const meeting of activity.MEETINGS.rows)
    if (meeting.isPlanned && !(await schedule(meeting, activity.ACTIVITY_CTL_NO))) return false;
  return true;
}

async function saveChanges(form: Form<Activity>): Promise<boolean> {
  const activity = form.getValue();
  const { isSaved, isUnheard, updateBody } = activity;
  // What was sent without an answer may have arrived: to take it back is a change, too.
  if (isSaved && !updateBody && !isUnheard) return true;
  const takeOver = form.beginSave();
  const { success, fate, data } = await (isSaved ? update(activity) : create(activity));
  if (fate === 'unknown') activity.noteUnheard();
  if (!success) return false;
  const ACTIVITY_CTL_NO = activity.ACTIVITY_CTL_NO || data.activityCtlNo;
  takeOver({ ACTIVITY_CTL_NO });
  saved.add(ACTIVITY_CTL_NO);
  return true;
}

/** The activity as the server has it by now; null where it doesn't come. */
async function read(ACTIVITY_CTL_NO: string, ask = latest) {
  const { success, data } = await ask((options) => request(activityDetail, { ACTIVITY_CTL_NO }, options));
  return success ? Activity.read(data) : null;
}

/** With what colleagues have written meanwhile, and without whatever has arrived before. */
async function update(activity: Activity) {
  const { ACTIVITY_CTL_NO, isUnheard, updateBody, COMMENTS, CHILDREN, PRODUCT_GROUPS } = activity;
  const send = (body: Values & { readonly ACTIVITY_CTL_NO: string }) =>
    sendChange(activity, [CHILDREN, PRODUCT_GROUPS], (options) => activityService.update(body, options));
  const isChanged = (name: string) => isUnheard || name in updateBody!;
  const isJoined = ['comment', 'assignees', 'prodGrps', 'DUE_DATE'].some(isChanged);
  const theirs = isJoined ? await read(ACTIVITY_CTL_NO, latestOrGiveUp) : null;
  if (!theirs) return send(updateBody!);
  // What another system has asked for is done once that says so: nobody opens it again.
  if (!activity.INTEGRATED) await followClosed(activity, theirs, STATUS.closed);
  // Whoever had done theirs before can be given it again.
  const done = CHILDREN.rows.flatMap((each) =>
    each.STATUS_CD === STATUS.closed ? each.ACTIVITY_CTL_NO : [],
  );
  settleKnown(CHILDREN, theirs.CHILDREN, ({ EMP_ID, ACTIVITY_CTL_NO: own }) =>
    done.includes(own) ? own : EMP_ID,
  );
  settleKnown(PRODUCT_GROUPS, theirs.PRODUCT_GROUPS, ({ EXT_PROD_TYPE }) => EXT_PROD_TYPE);
  const text = joinComments(COMMENTS.rows, theirs.COMMENTS.rows) ?? activity.createBody.comment;
  const isNewText = isChanged('comment') && text !== theirs.createBody.comment;
  const body = pruneNil({ ...activity.updateBody, ACTIVITY_CTL_NO, comment: isNewText ? text : null });
  // Without anything but its number there is nothing left to say.
  if (Object.keys(body).length > 1) return send(body);
  return { success: true, fate: 'done', data: { activityCtlNo: ACTIVITY_CTL_NO } } as const;
}

const said = (body: Values) =>
  ['ACTIVITY_DESCRIPTION', 'ACCT', 'LEAD_ID', 'ACTV_TYPE_CD', 'DUE_DATE', 'comment'].map(
    (name) => body[name] || '',
  );

function create(activity: Activity) {
  const { createBody, ACCT_TQ_LOC, ACTIVITY_DESCRIPTION: name } = activity;
  const assignee = activity.CHILDREN.rows.at(-1)?.EMP_ID;
  const sentAt = new Date();
  /** Each assignee gets one of their own, which lists show, too. */
  const isTheirs = ({ ASSIGNED_EMP_ID, CHILDREN }: Activity) =>
    !assignee || ASSIGNED_EMP_ID === assignee || CHILDREN.rows.some(({ EMP_ID }) => EMP_ID === assignee);
  /** Not one that says the same and was there before, is done already, or is somebody else's. */
  const isIt = (found: Activity) =>
    !saved.has(found.ACTIVITY_CTL_NO) &&
    found.STATUS_CD !== STATUS.closed &&
    isTheirs(found) &&
    areEqual(said(found.createBody), said(createBody));
  const find = async (given: RequestOptions) => {
    const made = await findCreated(given, {
      sentAt,
      list: (start, end, options) => {
        const mine = { ACTIVITY_CLASSF_CD: CLASS.general, CREATED_BY: '1' };
        return request(
          activityList,
          { ...allPages, ...mine, ACCT_TQ_LOC, CREATION_TMSTMP: { start, end } },
          options,
        );
      },
      name,
      nameOf: (row: Activity) => row.ACTIVITY_DESCRIPTION,
      numberOf: (row) => row.ACTIVITY_CTL_NO,
      read: ({ ACTIVITY_CTL_NO }, options) => request(activityDetail, { ACTIVITY_CTL_NO }, options),
      isIt: (reply) => isIt(Activity.read(reply)),
    });
    return made && { activityCtlNo: String(made.ACTIVITY_CTL_NO) };
  };
  return sendNew('activity', activity, (options) => activityService.create(createBody, options), find);
}

async function findMeeting({ MEETING_ID }: Meeting, activityCtlNo: string) {
  const activity = await read(activityCtlNo);
  return activity && activity.MEETINGS.rows.find((each) => each.MEETING_ID === MEETING_ID);
}

async function schedule(meeting: Meeting, activityCtlNo: string): Promise<boolean> {
  if (!meeting.MEETING_ID && !(await putInCalendar(meeting))) return false;
  const { attendees, ...body } = meeting.body;
  const params = { ...body, ACTIVITY_CTL_NO: activityCtlNo, attendees: JSON.stringify(attendees) };
  const { success } = await sendNew(
    'meeting',
    meeting,
    (options) => activityService.createMeeting(params, options),
    () => findMeeting(meeting, activityCtlNo),
  );
  if (success) meeting.isPlanned = false;
  return success;
}

async function putInCalendar(meeting: Meeting): Promise<boolean> {
  const release = holdMask();
  try {
    const { id, calendarEmail } = await calendar.createLocalEvent(meeting.body);
    meeting.set({ MEETING_ID: id, ORGANIZER_EMAIL: calendarEmail });
    return true;
  } catch (error) {
    logging.error(error);
    const why = isRefused(error)
      ? 'Torvek Mobile was denied access to the calendar. Enable access in the Settings app, then save'
      : 'the calendar of this device did not take the meeting. Save';
    const message = `The activity is saved, but ${why} again to schedule the meeting.`;
    void notice.alert({ title: 'Error', message });
    return false;
  } finally {
    release();
  }
}
