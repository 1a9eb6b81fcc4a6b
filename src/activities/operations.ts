/*
 * Declares the requests about activities: the name of each, the fields it requires, and which data
 * it shows or changes. The list and the detail are operations of their own, which the activity
 * store and record use as their sources; the service bundles the counting, the saving and the
 * meeting request.
 */
import { operation } from '../data/request/operation';
import { service } from '../data/request/service';
import { sortedSimply } from '../data/request/simple-sort';

const rights = ['loggedIn'];

export const activityList = operation({
  name: 'Activity.ActivityList',
  shows: ['activities', 'attachments'],
  required: ['ACTIVITY_CLASSF_CD'],
  count: 'total_rows',
  rights,
  prepare: sortedSimply,
});
export const activityDetail = operation({
  name: 'Activity.ActivityDetail',
  shows: ['activities'],
  required: ['ACTIVITY_CTL_NO'],
  answers: 'ACTIVITY_CTL_NO',
  rights,
});
/**
 * Nothing stands under shows, so unlike the list and the detail these options are not tied to the
 * 'activities' that maintenance changes.
 */
export const statusOptions = operation({ name: 'Activity.ActivityStatusOptions', shows: [] });
export const productGroups = operation({ name: 'Activity.ActivityProductGroups', shows: [] });

/**
 * Spread into create, update and updateStatus, which go out under this one name and differ in what
 * they require. The empty reply carries no data; its cast is there for the type.
 */
const maintenance = operation({
  name: 'Activity.ActivityMaintenance',
  changes: ['activities'],
  rights,
  reply: {} as { readonly activityCtlNo: string },
});

/**
 * A meeting requires both MEETING_ID and ACTIVITY_CTL_NO, so the activity has to be saved and the
 * calendar has to have taken the event before createMeeting is called.
 */
export const activityService = service({
  count: operation({
    name: 'Activity.ActivityCount',
    shows: ['activities'],
    required: [['ACCT_TQ_LOC'], ['TEAM_ID']],
    rights,
    options: { failureMessage: 'There was a problem loading the activity count.' },
  }),
  associationInfo: operation({
    name: 'Activity.ActivityAssociationInfo',
    shows: [],
    required: ['ACTIVITY_CTL_NO'],
    rights,
    options: { failureMessage: 'There was a problem fetching the association information.' },
  }),
  create: { ...maintenance, adds: true, required: ['ACTIVITY_DESCRIPTION'], answers: 'activityCtlNo' },
  update: { ...maintenance, required: ['ACTIVITY_CTL_NO'] },
  updateStatus: { ...maintenance, required: ['ACTIVITY_CTL_NO', 'STATUS_CD'] },
  createMeeting: operation({
    name: 'Activity.ActivityMeetingRequestMaintenance',
    changes: ['activities'],
    adds: true,
    required: ['MEETING_ID', 'ACTIVITY_CTL_NO', 'SUBJECT'],
    rights,
    options: {
      failureMessage:
        'The activity is saved, but its meeting could not be sent. Save again to send the meeting.',
    },
  }),
});
