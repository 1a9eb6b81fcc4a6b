import { followClosed, latestOrGiveUp, settleKnown } from '../../components/catch-up';
import { dayOf } from '../../components/dates/calendar';
import { isOver } from '../../components/dates/today';
import { Waiting } from '../../components/displays/waiting';
import { FormFooter, ValidCodes } from '../../components/fields';
import { findListed, MadeHere } from '../../components/find-created';
import { sendChange, sendNew } from '../../components/send-new';
import { submit } from '../../components/submit';
import { joinComments } from '../../data/common/activity-comment';
import type { AnyReply } from '../../data/request/operation';
import { unnoticed } from '../../data/session/silent';
import { allPages } from '../../data/store/paged';
import { bindings, Bound, Container, define, element, validation } from '../../foundation/component';
import { planLinks } from '../links';
import { activitiesList, salesPlan } from '../operations';
import { besidePlan } from '../beside';
import { PlanActivity, shared, STATUS, TYPE } from '../records/activity';
import { hasNumber, paramsOf, type PlanSubject } from '../subject';
import { ActivityForm } from './activity-form';

/**
 * The record says what is missing; an address that isn't the server's own must be whole as well, and whoever has asked
 * for an invitee has to choose one: a typed name alone invites nobody.
 */
function judge(form: ActivityForm) {
  const activity = form.getValue();
  const isKnown = form.getOriginal()!.HAS_ADDRESS && !activity.ADDRESS.isDirty;
  const parts = [isKnown ? null : form.getAddressLocation(), form.getMeeting()?.getInviteeList()];
  const messages = new Set([
    ...activity.getValidationErrors(),
    ...parts.flatMap((part) => part?.validate().required ?? []).map((name) => `${name} is required`),
    ...form.validate().errors,
  ]);
  return validation([], [...messages]);
}

/** What both pages have on which an activity is written. */
abstract class WritePage extends define(Container, {
  type: 'sales_plans_page_write_activity',
  settings: {
    scrollable: true,
    subject: null as PlanSubject | null,
    original: null as PlanActivity | null,
  },
  eConfig: { form: element(ActivityForm), footer: element(FormFooter) },
}) {
  static bindings = bindings<WritePage>({
    beside: (me) => besidePlan(me.getSubject()),
    form: { when: (me) => !!me.getOriginal(), original: (me) => me.getOriginal() },
    footer: {
      btnSave: (me) => (me.getOriginal() ? { handler: () => me.save() } : null),
    },
  });

  protected abstract send(
    activity: PlanActivity,
  ): Promise<{ readonly success: boolean; readonly data?: any }>;
  protected abstract readonly done: string;

  protected save() {
    const form = this.getForm()!;
    return submit({
      form,
      check: { validate: () => judge(form) },
      send: (activity) => this.send(activity),
      // Pages show what the server has made of it.
      saved: (reply?: object) => reply && shared.read(PlanActivity, reply),
      done: this.done,
      leave: this,
    });
  }
}

const planned = new MadeHere();

const said = ({ ACTIVITY_DESCRIPTION, ACTV_TYPE_CD, DUE_DATE }: PlanActivity, comment: string) => [
  ACTIVITY_DESCRIPTION,
  ACTV_TYPE_CD,
  DUE_DATE && dayOf(DUE_DATE),
  comment,
];

/** Without an answer the activities of the plan say whether a new one is among them by now. */
const findPlanned = (activity: PlanActivity, subject: PlanSubject, known: readonly PlanActivity[]) =>
  findListed<object>(
    activitiesList,
    { ...allPages, ...paramsOf(subject) },
    said(activity, activity.comment),
    (row) => {
      const found = PlanActivity.read(row);
      const isOther = planned.has(found.ACTIVITY_CTL_NO) || known.some((each) => each.isSameAs(found));
      return isOther ? [] : said(found, found.COMMENT);
    },
  );

/** Plans something new for a customer. */
export class CreateActivity extends define(WritePage, {
  type: 'sales_plans_page_create_activity',
  settings: {
    title: 'Create Activity',
    /** Those that the person has seen: whoever notes the same again means none of them. */
    known: [] as readonly PlanActivity[],
  },
  events: {} as {
    /** It may be there, also without an answer. */
    sent: [activity: PlanActivity];
  },
  eConfig: {
    typeForm: element(Container, { cls: 'form' }),
    selType: element(ValidCodes, {
      label: 'Activity Type',
      placeholder: 'Select Activity Type',
      codeType: 'sales_plans.activity_types',
      valueField: 'ACTV_TYPE_CD',
      required: true,
      autoSelect: true,
    }),
  },
  eLayout: [{ name: 'typeForm', children: ['selType'] }, '...'],
}) {
  static bindings = bindings<CreateActivity>({
    route: (me) => {
      const { kind, salesPlanId, customerNo, tqLoc } = me.getSubject()!;
      const customer = hasNumber(salesPlanId) ? {} : { customerNo, tqLoc };
      return planLinks[kind].createActivity.hash({ salesPlanId, ...customer });
    },
    original: (me) => me.#blank,
    selType: {
      value: new Bound<unknown, CreateActivity>(
        (me) => me.getForm()?.getValue().ACTV_TYPE_CD,
        (type, me) => me.#choose(type as string),
      ),
    },
  });

  protected readonly done = 'The activity was successfully created';

  /** For the customer of the plan. */
  get #blank() {
    const { customerNo, tqLoc, salesPlanId } = this.getSubject()!;
    return new PlanActivity({
      ACCT: customerNo,
      ACCT_TQ_LOC: tqLoc,
      SALES_PLAN_ID: salesPlanId,
      DUE_DATE: new Date(),
      STATUS_CD: STATUS.closed,
      COMMENTS: [{}],
    });
  }

  /** A note tells what has been, so that nothing is left to do. */
  #choose(type: string) {
    const activity = this.getForm()?.getValue();
    if (!activity || !type || type === activity.ACTV_TYPE_CD) return;
    const isNote = type === TYPE.note;
    activity.set({
      ACTV_TYPE_CD: type,
      STATUS_CD: isNote ? STATUS.closed : STATUS.open,
      ...(isNote && { DUE_DATE: new Date() }),
    });
    if (type === TYPE.salesCall && !activity.CONTACTS.count) activity.CONTACTS.add({});
  }

  protected async send(activity: PlanActivity) {
    // Calls and notes don't show their day: what was begun the evening before would be past due at once.
    if (!this.getForm()!.asked.day && !activity.isUnheard && isOver(activity.DUE_DATE))
      activity.DUE_DATE = new Date();
    const outcome = await sendNew<AnyReply>(
      'activity',
      activity,
      (options) => salesPlan.createActivity(activity.createBody, options),
      findPlanned(activity, this.getSubject()!, this.getKnown()),
    );
    if (outcome.success) planned.add(outcome.data.ACTIVITY_CTL_NO);
    if (outcome.success || outcome.fate === 'unknown') this.fire('sent', activity);
    return outcome;
  }
}

/** Changes what was planned. */
export class EditActivity extends define(WritePage, {
  type: 'sales_plans_page_edit_activity',
  settings: { title: 'Edit Activity', activityCtlNo: '' },
  eConfig: { waiting: element(Waiting, { what: 'The activity' }) },
}) {
  static bindings = bindings<EditActivity>({
    route: (me) => {
      const { kind, salesPlanId } = me.getSubject()!;
      return planLinks[kind].editActivity.hash({ salesPlanId, activityCtlNo: me.getActivityCtlNo() });
    },
    waiting: { when: (me) => !me.getOriginal(), load: (me) => () => me.#load() },
  });

  protected readonly done = 'The activity was successfully updated';

  async #load() {
    const ACTIVITY_CTL_NO = this.getActivityCtlNo();
    const { success, data } = await salesPlan.getActivityDetail({ ACTIVITY_CTL_NO }, { mask: false });
    if (!success) return false;
    const activity = shared.read(PlanActivity, data);
    // There is always something to write into.
    if (!activity.COMMENTS.count) activity.COMMENTS.loadData([{}]);
    this.setOriginal(activity);
    return true;
  }

  /** With what colleagues have made meanwhile of what always goes along, or as a whole; nothing is made twice. */
  protected async send(activity: PlanActivity) {
    const { ACTIVITY_CTL_NO, ADDRESS, COMMENTS, CONTACTS, MEETING } = activity;
    const { data } = await latestOrGiveUp((options) =>
      salesPlan.getActivityDetail({ ACTIVITY_CTL_NO }, options),
    );
    const theirs = data && PlanActivity.read(data);
    if (theirs) {
      await followClosed(activity, theirs, STATUS.closed);
      const { IS_RECURRING, SCHEDULE } = data!;
      activity.mergeRow({ IS_RECURRING, SCHEDULE });
      ADDRESS.mergeRow(data!.ADDRESS ?? {});
      settleKnown(CONTACTS, theirs.CONTACTS, ({ CONTACT_ID }) => CONTACT_ID);
      if (MEETING.body) MEETING.followInvitees(theirs.MEETING.ATTENDEES);
      if (!MEETING.MEETING_ID) MEETING.set({ MEETING_ID: theirs.MEETING.MEETING_ID }, { dirty: false });
    }
    const joined = theirs && joinComments(COMMENTS.rows, theirs.COMMENTS.rows);
    // Whoever is invited reads the same words.
    if (MEETING.isModified('COMMENTS')) MEETING.COMMENTS = joined ?? MEETING.COMMENTS;
    const { updateBody } = activity;
    const outcome = await sendChange(activity, [CONTACTS], (options) =>
      salesPlan.updateActivity({ ...updateBody, comment: joined ?? updateBody.comment }, options),
    );
    if (outcome.fate === 'unknown') void this.#show(ACTIVITY_CTL_NO);
    return outcome;
  }

  /** Whoever looks whether it has arrived without an answer sees how it is by now. */
  async #show(ACTIVITY_CTL_NO: string) {
    const { success, data } = await salesPlan.getActivityDetail({ ACTIVITY_CTL_NO }, unnoticed);
    if (success) shared.read(PlanActivity, data);
  }
}
