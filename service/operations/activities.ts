/*
 * Lists, shows, creates and changes the activities of staff, all held in one list per company.
 * Giving an activity to somebody adds a separate activity whose from field holds the number of the
 * first; detail and list rows find the assignees through it. Reading goes through found or find
 * and is shaped by listRow. Writing goes through make or change, which both let take copy the
 * form's fields, while note adds to the history. Several steps count on the activity being in the
 * list already.
 */
import { codes, isWithinDays } from '../asked.ts';
import {
  activities as allActivities,
  type Activity,
  activityProducts,
  activityStatuses,
  activityTypes,
  forAssignee,
} from '../company/activities.ts';
import { dayText, stamp } from '../company/dates.ts';
import { countGroups } from '../company/counts.ts';
import { findCustomer } from '../company/customers.ts';
import {
  type Call,
  existing,
  GENERAL_ERROR,
  INSUFFICIENT_ACCESS,
  type Operations,
  page,
  Refusal,
} from '../operation.ts';
import { attachSent, filesOf, type SentFile } from './attachments.ts';
import { caller, coverage, employee } from './staff.ts';

/**
 * Attachments are stored and counted under this name together with the activity's number, so
 * attachSent and filesOf must be given the same one.
 */
const ENTITY = 'actvty';

/** What staff have to do for customers, leads and locations. */
export const activities: Operations = {
  'Activity.ActivityList': {
    signedIn: 'ULDA',
    required: ['ACTIVITY_CLASSF_CD'],
    // Rows are fully shaped before page gets them, so it works with the field names of the reply.
    answer(call) {
      const { rows, rows_count } = page(
        call,
        found(call).map((each) => listRow(call, each)),
      );
      return { rows, total_rows: rows_count };
    },
  },
  'Activity.ActivityCount': {
    signedIn: 'ULDA',
    // The same as the list shows at first.
    answer: (call) => ({ success: true, TOTAL_ACTIVITIES: String(found(call, '3').length) }),
  },
  'Activity.ActivityDetail': {
    signedIn: 'ULDA',
    required: ['ACTIVITY_CTL_NO'],
    answer(call) {
      const activity = find(call);
      const { number, comment, groups, meetings, history } = activity;
      // The activities made for assignees; each has its own status and due date, shown under
      // CHILDREN.
      const assigned = call.company.get(allActivities).filter(({ from }) => from === number);
      return {
        ...listRow(call, activity),
        CHILDREN: assigned.map((each) => ({
          ACTIVITY_CTL_NO: each.number,
          EMP_ID: each.assignee,
          EMP_NAME: employee(call, each.assignee)?.EMP_DISPLAY_NAME ?? '',
          DUE_DATE: each.due,
          STATUS_CD: each.status,
          STATUS_DESC: statusName(each.status),
          LAST_UPD_TMSTMP: stamp(each.updated, ' '),
        })),
        COMMENTS: comment ? [{ ACTIVITY_CTL_NO: number, NOTE_ID: '1', DESCRIPTION: comment }] : [],
        PRODUCT_GROUPS: groups,
        MEETINGS: meetings,
        ACTIVITY_HISTORY: history.map(({ action, description, by, at, isAssignee }) => ({
          ACTIVITY_CTL_NO: number,
          SOURCE: isAssignee ? 'Assignee' : 'Activity',
          ACTION: action,
          DESCRIPTION: description,
          LAST_UPD_BY_ID: by,
          LAST_UPD_TMSTMP: stamp(at),
        })),
      };
    },
  },
  'Activity.ActivityAssociationInfo': {
    signedIn: 'ULDA',
    required: ['ACTIVITY_CTL_NO'],
    answer(call) {
      const { type, place } = find(call);
      // Takes the first count group of this plan type at the activity's place. If there is none,
      // only the activity's type is answered and the four group fields are undefined.
      const group = countGroups(call.company, place).find(({ row }) => row.PLAN_TYPE === 'BRANCH RETURN');
      const { TQ_LOC, GROUP_ID, COUNT_PLAN_ID, STOREROOM_NO } = group?.row ?? {};
      return { success: true, ACTV_TYPE_CD: type, TQ_LOC, GROUP_ID, COUNT_PLAN_ID, STOREROOM_NO };
    },
  },
  'Activity.ActivityMaintenance': {
    signedIn: 'ULDA',
    // A number means a change, no number a new activity. Only a new one must bring a description.
    answer(call) {
      const { ACTIVITY_CTL_NO, ACTIVITY_DESCRIPTION } = call.params;
      if (!ACTIVITY_CTL_NO && !ACTIVITY_DESCRIPTION)
        throw new Refusal(GENERAL_ERROR, 'The activity has no subject.');
      const activity = ACTIVITY_CTL_NO ? change(call) : make(call);
      return { success: true, activityCtlNo: activity.number };
    },
  },
  'Activity.ActivityMeetingRequestMaintenance': {
    signedIn: 'ULDA',
    required: ['MEETING_ID', 'ACTIVITY_CTL_NO', 'SUBJECT'],
    answer(call) {
      const activity = find(call);
      // The attendees come as JSON text and are stored parsed, as recipients; all other fields are
      // kept as they were sent.
      const { attendees: _attendees, ...meeting } = call.params;
      const isKnown = activity.meetings.some(({ MEETING_ID }) => MEETING_ID === meeting.MEETING_ID);
      // Refused before anything is added, so a repeated request leaves both the meetings and the
      // history as they were.
      if (isKnown) throw new Refusal(GENERAL_ERROR, 'The meeting is known already.');
      activity.meetings.push({ ...meeting, recipients: call.json<object[]>('attendees') ?? [] });
      note(call, activity, 'meeting scheduled', meeting.SUBJECT ?? '');
    },
  },
  'Activity.ActivityStatusOptions': {
    signedIn: true,
    required: ['ACTIVITY_CLASSF_CD'],
    answer: (call) => page(call, activityStatuses),
  },
  'Activity.ActivityTypes': {
    signedIn: true,
    required: ['ACTIVITY_CLASSF_CD'],
    // Types are ordered by code within each kind, and the kinds follow the order of the request.
    // An unknown kind adds no rows.
    answer: (call) =>
      page(
        call,
        codes(call, 'ACTIVITY_CLASSF_CD').flatMap((kind) =>
          Object.entries(activityTypes[kind] ?? {})
            .toSorted(([a], [b]) => a.localeCompare(b))
            .map(([type, name]) => ({ ACTV_CLASSF_CD: kind, ACTV_TYPE_CD: type, ACTV_TYPE_DESC: name })),
        ),
      ),
  },
  'Activity.ActivityProductGroups': { signedIn: true, answer: (call) => page(call, activityProducts) },
};

const statusName = (code: string) =>
  activityStatuses.find(({ STATUS_CD }) => STATUS_CD === code)?.STATUS_DESC ?? '';

/**
 * Selects the activities that pass every given condition; an empty field sets none, except for the
 * kinds. With createdBy '1' the caller must be the owner, with '2' the assignee, and with another
 * value such as the '3' of the count, either will do. The default applies only if the argument is
 * left out.
 */
function found(call: Call, createdBy = call.params.CREATED_BY): Activity[] {
  const { company, params } = call;
  const { CUSTOMER_NO, TEAM_ID, LEAD_ID, ACTV_TYPE_CD, EXT_PROD_TYPE, DUE_DATE, CREATION_TMSTMP } = params;
  // The first of branch, team and the session's own rollup that is not empty decides which places
  // are covered.
  const covers = coverage(call, params.ACCT_TQ_LOC || TEAM_ID || call.session.rollup);
  const me = caller(call).EMPLOYEE_ID;
  // What a team or region has planned for a customer or lead is also theirs, and what it gives to somebody goes with them.
  const isGiven = ({ from, assignee, customerNo, team }: Activity) =>
    !!from && assignee === me && (!customerNo || !!team);
  // A question about one customer or lead is not limited to covered places; the conditions on
  // CUSTOMER_NO and LEAD_ID narrow it instead.
  const isHere = (each: Activity) =>
    !!CUSTOMER_NO || !!LEAD_ID || covers(each.place) || each.place === params.ACCT_TQ_LOC || isGiven(each);
  // The two lists differ when empty: no states lets every status through, but no kinds finds
  // nothing.
  const [kinds, states] = [codes(call, 'ACTIVITY_CLASSF_CD'), codes(call, 'STATUS_CD')];
  // Whoever gives an activity to others finds theirs in it, and not once more beside it.
  const isMine = ({ owner, assignee, from }: Activity) =>
    (createdBy !== '2' && owner === me && !from) || (createdBy !== '1' && assignee === me);
  return company
    .get(allActivities)
    .filter(
      (each) =>
        kinds.includes(each.kind) &&
        (!states.length || states.includes(each.status)) &&
        isHere(each) &&
        (!createdBy || isMine(each)) &&
        (!CUSTOMER_NO || each.customerNo === CUSTOMER_NO) &&
        (!LEAD_ID || each.lead?.id === LEAD_ID) &&
        (!ACTV_TYPE_CD || each.type === ACTV_TYPE_CD) &&
        (!EXT_PROD_TYPE || each.groups.some((group) => group.EXT_PROD_TYPE === EXT_PROD_TYPE)) &&
        isWithinDays(each.due, DUE_DATE) &&
        isWithinDays(dayText(each.created), CREATION_TMSTMP),
    );
}

function find(call: Call): Activity {
  const all = call.company.get(allActivities);
  return existing(
    all.find(({ number }) => number === call.params.ACTIVITY_CTL_NO),
    'activity',
  );
}

/**
 * Shapes an activity for lists and for the head of the detail. The stored form fields are spread
 * first, so that the current values below win over what was once sent under the same name.
 */
function listRow(call: Call, activity: Activity) {
  const { number, kind, type, owner, assignee, created, updated, due, lead } = activity;
  const customer = findCustomer(call.company, undefined, activity.customerNo);
  const assigned = call.company.get(allActivities).filter(({ from }) => from === number);
  // If the activity was given to others, the first of them is shown as ASSIGNEE_NAME, otherwise
  // its own assignee. The count follows suit: three assignees give 3, none gives 1.
  const shown = employee(call, assigned[0]?.assignee ?? assignee);
  return {
    ...activity.values,
    ACTIVITY_CTL_NO: number,
    ACCT: activity.customerNo,
    ACCT_TQ_LOC: activity.place,
    CUSTOMER_NAME: customer?.name.toUpperCase() ?? '',
    TEAM_ID: activity.team ?? '',
    LEAD_ID: lead?.id ?? '',
    LEAD_NAME: lead?.name ?? '',
    ACTIVITY_DESCRIPTION: activity.subject,
    ACTV_CLASSF_CD: kind,
    ACTV_CLASSF_DESC: kind === '13' ? 'INTEGRATED' : 'GENERAL',
    ACTV_TYPE_CD: type,
    ACTV_TYPE_DESC: activityTypes[kind]?.[type] ?? '',
    STATUS_CD: activity.status,
    STATUS_DESC: statusName(activity.status),
    ASSIGNED_EMP_ID: assignee,
    ASSIGNED_NAME: employee(call, assignee)?.EMP_DISPLAY_NAME ?? '',
    ASSIGNEE_NAME: shown?.EMP_DISPLAY_NAME ?? '',
    ASIGNEE_COUNT: Math.max(1, assigned.length),
    ATTACHMENT_COUNT: filesOf(call.company, ENTITY, number).length,
    CAN_LINK: kind === '13' && activity.status !== '03' ? 'Y' : 'N',
    CAN_EDIT: 'Y',
    IS_CREATOR: owner === caller(call).EMPLOYEE_ID ? 'Y' : 'N',
    CREATION_EMP_ID: owner,
    CREATION_NAME: employee(call, owner)?.EMP_DISPLAY_NAME ?? '',
    CREATION_TMSTMP: stamp(created),
    LAST_UPD_TMSTMP: stamp(updated),
    DUE_DATE: due,
    SOURCE_CD: activity.values?.SOURCE_CD ?? '01',
  };
}

function note(call: Call, activity: Activity, action: string, description: string) {
  // One moment serves both, so the time of the last update equals that of the newest history
  // entry.
  activity.updated = new Date();
  activity.history.push({ action, description, by: caller(call).EMP_DISPLAY_NAME, at: activity.updated });
}

/**
 * How the form sends edits to a list, as JSON. Either part may be missing and then counts as
 * empty.
 */
interface Rows<Row> {
  create?: Row[];
  remove?: Row[];
}

/** Gives the activity what was sent; the rest stays. */
function take(call: Call, activity: Activity) {
  const { params, company } = call;
  const all = company.get(allActivities);
  // Here and below, ?? keeps the old value only if the field was not sent; an empty text
  // overwrites it.
  activity.subject = params.ACTIVITY_DESCRIPTION ?? activity.subject;
  activity.type = params.ACTV_TYPE_CD ?? activity.type;
  activity.due = params.DUE_DATE ?? activity.due;
  activity.comment = params.comment ?? activity.comment;
  activity.assignee = params.ASSIGNED_EMP_ID ?? activity.assignee;
  activity.customerNo = params.ACCT ?? activity.customerNo;
  // Unlike the fields around it, an empty place is ignored, so the activity keeps the one it has.
  activity.place = params.ACCT_TQ_LOC || activity.place;
  activity.team = params.TEAM_ID ?? activity.team;
  // Three cases: a missing field leaves the lead alone, an empty one removes it, any other
  // replaces it.
  if (params.LEAD_ID !== undefined)
    activity.lead = params.LEAD_ID ? { id: params.LEAD_ID, name: params.LEAD_NAME ?? '' } : undefined;
  // The four fields set aside are not simple values to hand back: they are handled on their own.
  // The rest is merged into values, from which listRow returns it.
  const { assignees: _people, prodGrps: _groups, comment: _text, attachments: _files, ...values } = params;
  activity.values = { ...activity.values, ...values };
  const people = call.json<Rows<{ EMP_ID: string; ACTIVITY_CTL_NO?: string }>>('assignees') ?? {};
  for (const { ACTIVITY_CTL_NO } of people.remove ?? []) {
    // The from field is compared too, so that only assignees of this very activity can be removed.
    const at = all.findIndex(({ number, from }) => number === ACTIVITY_CTL_NO && from === activity.number);
    // Needed because findIndex gives -1 for no match, and splice(-1, 1) would remove the last
    // activity of the company.
    if (at >= 0) all.splice(at, 1);
  }
  for (const { EMP_ID } of people.create ?? []) {
    if (!employee(call, EMP_ID)) throw new Refusal(GENERAL_ERROR, 'The assignee does not exist.');
    // The new number is worked out after the previous push, so several assignees in one request
    // get consecutive numbers.
    all.push({ ...forAssignee(activity, EMP_ID), number: nextNumber(all) });
    const description = employee(call, EMP_ID)!.EMP_DISPLAY_NAME;
    note(call, activity, 'assigned', description);
    // Marks the entry that note has just added, so this must follow it directly. The detail then
    // gives its source as Assignee.
    activity.history.at(-1)!.isAssignee = true;
  }
  const { create = [], remove = [] } = call.json<Rows<Activity['groups'][number]>>('prodGrps') ?? {};
  // Removal comes before creation, so a group sent in both lists is replaced: from A and B,
  // removing A and creating a new A leaves B and the new A.
  const gone = remove.map(({ EXT_PROD_TYPE }) => EXT_PROD_TYPE);
  activity.groups = [
    ...activity.groups.filter(({ EXT_PROD_TYPE }) => !gone.includes(EXT_PROD_TYPE)),
    ...create,
  ];
}

/**
 * Counts on from the last activity: after 700105 comes 700106, and an empty list starts at 700100.
 * This relies on new activities being added at the end.
 */
const nextNumber = (all: readonly Activity[]) => String(Number(all.at(-1)?.number ?? 700_099) + 1);

function make(call: Call): Activity {
  const { params, company } = call;
  const all = company.get(allActivities);
  const now = new Date();
  // Starting values, most of which take replaces with what was sent. The status has to be set
  // here, since take does not touch it.
  const made: Activity = {
    number: nextNumber(all),
    kind: '12',
    type: '01',
    status: params.STATUS_CD || '01',
    subject: '',
    place: call.session.rollup ?? '',
    customerNo: '',
    owner: caller(call).EMPLOYEE_ID,
    assignee: caller(call).EMPLOYEE_ID,
    due: '',
    created: now,
    updated: now,
    comment: '',
    groups: [],
    meetings: [],
    history: [],
  };
  // Must come before take, which numbers assignees from the end of the list. If this activity is
  // 700106, its first assignee gets 700107; added later, both would get 700106.
  all.push(made);
  // Before take, so that the history begins with the creation and not with an assignment.
  note(call, made, 'created', 'Created');
  take(call, made);
  attachSent(call, { CTL_NO: made.number, ENTITY }, call.json<SentFile[]>('attachments') ?? []);
  return made;
}

function change(call: Call): Activity {
  const { params } = call;
  const activity = find(call);
  const me = caller(call).EMPLOYEE_ID;
  const isTheirs = activity.owner !== me && activity.assignee !== me;
  // Owner and assignee may change their activity; anybody else needs this right. Checked before
  // the first change is made.
  if (isTheirs && !call.session.hasRight(['CM_BRANCH_UPD']))
    throw new Refusal(INSUFFICIENT_ACCESS, 'Insufficient access');
  const status = params.STATUS_CD ?? activity.status;
  // Compared while the activity still has its old status, so it must stand before the assignment.
  // Sending the same status again leaves no entry.
  if (status !== activity.status) note(call, activity, 'status', statusName(status));
  activity.status = status;
  take(call, activity);
  return activity;
}
