/*
 * Shows one activity with its schedule and offers to edit it. While there is no activity, the
 * waiting display stands in and does the first load; its result is set on the page, and the
 * bindings pass it to the displays. Later changes told elsewhere load it again in place. Editing
 * needs a plan, which is either the one the page was opened with or the one named by the loaded
 * record.
 */
import { Waiting } from '../../components/displays/waiting';
import { storeBeside } from '../../components/list/store-beside';
import { ActionPanel } from '../../components/panels/action-panel';
import { pages } from '../../components/pages';
import { renewWhenOld } from '../../components/renew-when-changed';
import type { RequestOptions } from '../../data/request/request';
import { bindings, Container, create, define, element } from '../../foundation/component';
import { mayWrite } from '../access';
import { goToActivity, planLinks } from '../links';
import { salesPlan } from '../operations';
import { PlanActivity, shared } from '../records/activity';
import { besidePlan } from '../beside';
import type { PlanSubject } from '../subject';
import { ActivityDisplay, ScheduleDisplay } from './displays';
import { EditActivity } from './edit-pages';

/** One activity of a plan. Opened without a plan, it is changed for the one that it belongs to. */
export class ActivityDetail extends define(Container, {
  type: 'sales_plans_page_activity_detail',
  settings: {
    title: 'Activity Detail',
    scrollable: true,
    activityCtlNo: '',
    subject: null as PlanSubject | null,
    activity: null as PlanActivity | null,
  },
  eConfig: {
    waiting: element(Waiting, { what: 'The activity' }),
    display: element(ActivityDisplay),
    schedule: element(ScheduleDisplay),
    actionPanel: element(ActionPanel),
  },
}) {
  static css = 'paper';
  static bindings = bindings<ActivityDetail>({
    subTitle: (me) => me.getActivity()?.ACTV_TYPE_DESC,
    beside: (me) => besidePlan(me.getSubject()),
    // A page opened without a plan keeps a route without one, even after the activity has told its
    // plan. With a plan, the kind picks the group of links.
    route: (me) => {
      const [subject, activityCtlNo] = [me.getSubject(), me.getActivityCtlNo()];
      if (!subject) return goToActivity.hash({ activityCtlNo });
      return planLinks[subject.kind].activity.hash({ salesPlanId: subject.salesPlanId, activityCtlNo });
    },
    waiting: { when: (me) => !me.getActivity(), load: (me) => () => me.#load() },
    display: { activity: (me) => me.getActivity() },
    schedule: { when: (me) => !!me.getActivity()?.IS_RECURRING, activity: (me) => me.getActivity() },
    actionPanel: {
      store: storeBeside,
      actions: (me) => [
        {
          text: 'Edit Activity',
          icon: 'pencil-alt',
          // The plan is null until the activity is loaded, so that the button doesn't appear
          // before then.
          when: () => mayWrite() && !!me.#plan,
          handler: () =>
            pages.addItemToTab(
              create(EditActivity, { subject: me.#plan, activityCtlNo: me.getActivityCtlNo() }),
            ),
        },
      ],
    },
  });

  protected override ready() {
    super.ready();
    // Before the first answer there is nothing to renew, and loading is left to the waiting
    // display. What is told comes after mask in the options and so overrides it.
    renewWhenOld(
      this,
      () => salesPlan.getActivityDetail.operation,
      (told) => this.getActivity() && this.#load({ mask: false, ...told }),
    );
  }

  async #load(options: RequestOptions = { mask: false }) {
    const ACTIVITY_CTL_NO = this.getActivityCtlNo();
    const { success, data } = await salesPlan.getActivityDetail({ ACTIVITY_CTL_NO }, options);
    // A failed load leaves the activity that is shown as it is. The result goes back to the
    // caller, which is either the waiting display or the renewal.
    if (success) this.setActivity(shared.read(PlanActivity, data));
    return success;
  }

  /** The plan for which it is changed; null while nobody knows one. */
  get #plan(): PlanSubject | null {
    const [activity, subject] = [this.getActivity(), this.getSubject()];
    // This comes before the look at the subject, so even a page opened from a plan has none to
    // edit for until its activity is there.
    if (!activity) return null;
    if (subject) return subject;
    // The record names its own plan and account, from which a subject of the kind salesPlans is
    // made. Without a plan number there is none, and the activity can't be edited from here.
    const { SALES_PLAN_ID: salesPlanId, ACCT: customerNo, ACCT_TQ_LOC: tqLoc } = activity;
    return salesPlanId ? { kind: 'salesPlans', salesPlanId, customerNo, tqLoc } : null;
  }
}
