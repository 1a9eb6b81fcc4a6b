/*
 * Shows activities as lists, one for everything that a person has planned and one for a single
 * plan. Both offer swipes that close or reopen a row: these go through `change` to `setStatus`,
 * which asks the server and touches the record only after a success. The list of a plan derives
 * its title, route and parameters from its subject. It also opens the page that creates an
 * activity and, when that page tells that it has sent one, resets the filters so that the new
 * activity can be seen.
 */
import { labelled } from '../../components/displays/labelled';
import { dayText, pastDue } from '../../components/displays/due';
import { FormFooter } from '../../components/fields';
import { List } from '../../components/list/list';
import { bindings, create, define, element, html, nothing } from '../../foundation/component';
import { pages } from '../../components/pages';
import { screen } from '../../foundation/screen';
import { inBrackets, toProperCase } from '../../foundation/text';
import { mayWrite } from '../access';
import { ActivityDetail } from '../activity/detail-page';
import { CreateActivity } from '../activity/edit-pages';
import { goToActivity, goToCallPlan, goToSalesPlan } from '../links';
import { salesPlan } from '../operations';
import { STATUS, type PlanActivity } from '../records/activity';
import { PlanActivities } from '../records/stores';
import { paramsOf, placeIn, type PlanSubject } from '../subject';

/** Notes from earlier times, whose code lacks its zero, stay as they are. */
const isOldNote = ({ ACTV_TYPE_CD }: PlanActivity) => ACTV_TYPE_CD === '1';

/**
 * The result is handed back so that a caller can tell a refusal, which leaves the row as it was,
 * from a change.
 */
const setStatus = async (activity: PlanActivity, STATUS_CD: string) => {
  const { ACTIVITY_CTL_NO } = activity;
  const { success } = await salesPlan.updateActivity({ ACTIVITY_CTL_NO, STATUS_CD });
  const inWords = STATUS_CD === STATUS.open ? 'OPEN' : 'CLOSED';
  // Both fields must change together: the swipes go by `STATUS_CD`, while the rows of a plan and
  // the map go by the word in `STATUS`. The server has the new status already, so the record isn't
  // marked as dirty.
  if (success) activity.set({ STATUS_CD, STATUS: inWords }, { dirty: false });
  return success;
};

/** What is to be done for plans; whoever may change it closes a row with a swipe. */
abstract class PlanActivityList extends define(List<PlanActivity>, {
  type: 'plans_list_activities',
  settings: { loadOnPainted: true },
  eConfig: { pullRefresh: true },
}) {
  static bindings = bindings<PlanActivityList>({
    swipeActions: (me) =>
      mayWrite()
        ? [
            {
              text: 'Close',
              icon: 'check',
              kind: 'go',
              // An open row offers Close and a closed one Re-Open, so the two never appear
              // together. An old note, or a row with another status, offers neither.
              when: (activity) => activity.STATUS_CD === STATUS.open && !isOldNote(activity),
              handler: (activity) => me.change(activity, STATUS.closed),
            },
            {
              text: 'Re-Open',
              icon: 'undo',
              kind: 'go',
              when: (activity) => activity.STATUS_CD === STATUS.closed && !isOldNote(activity),
              handler: (activity) => me.change(activity, STATUS.open),
            },
          ]
        : null,
  });

  /**
   * The swipes call this method and not `setStatus` itself, so that a subclass can add what has to
   * follow a change.
   */
  protected change(activity: PlanActivity, statusCode: string): Promise<unknown> {
    return setStatus(activity, statusCode);
  }

  protected override classOf() {
    return 'top';
  }
}

/** Everything that the person has planned to do, whatever the plan. */
export class EmployeeActivityList extends define(PlanActivityList, {
  type: 'sales_plan_list_employee_activity',
  settings: { title: 'Activities' },
}) {
  /** A row that was closed stays, so that it can be opened again. */
  protected override async change(activity: PlanActivity, statusCode: string) {
    // After a refusal there is nothing new to show, so the list is left alone.
    if (await setStatus(activity, statusCode)) this.showsChange();
  }

  protected override row(activity: PlanActivity) {
    const { ACTIVITY_DESCRIPTION, ACTV_TYPE_DESC, COMMENT, CUSTOMER_NAME, ACCT, ACCT_TQ_LOC } = activity;
    return html`<span class="main"
        ><span class="name">${ACTIVITY_DESCRIPTION}</span
        >${COMMENT ? html`<span class="brief">${COMMENT}</span>` : nothing}<span
          >${toProperCase(CUSTOMER_NAME)}</span
        ><span class="small soft">Customer No. ${ACCT}${inBrackets(ACCT_TQ_LOC)}</span
        ><span class="small soft">${labelled('Location', ACCT_TQ_LOC)}</span></span
      ><span class="end small"
        >${ACTV_TYPE_DESC}<br />${dayText(activity.DUE_DATE)}${activity.PAST_DUE ? html`<br />${pastDue}` : nothing}</span
      >`;
  }

  /**
   * The rows come from many plans and this list has no subject to hand on, so the activity is
   * opened by its number alone.
   */
  protected override onListItemTap({ ACTIVITY_CTL_NO }: PlanActivity) {
    return goToActivity({ activityCtlNo: ACTIVITY_CTL_NO }, { force: true });
  }
}

/** What is to be done for one plan. */
export class ActivityList extends define(PlanActivityList, {
  type: 'sales_plans_list_activity',
  settings: { store: PlanActivities, subject: null as PlanSubject | null },
  eConfig: { footer: element(FormFooter, { btnCancel: null }) },
}) {
  /**
   * The subject is null by default, yet the bindings read it with `!`: whoever creates the list
   * must give one.
   */
  static bindings = bindings<ActivityList>({
    title: (me) => (me.getSubject()!.kind === 'callPlans' ? 'Call Plan Activities' : 'Sales Plan Activities'),
    route: (me) => {
      const { kind, salesPlanId, customerNo, tqLoc } = me.getSubject()!;
      if (kind === 'salesPlans') return goToSalesPlan.hash({ salesPlanId });
      return goToCallPlan.hash({ salesPlanId, customerNo, ...placeIn(salesPlanId, tqLoc) });
    },
    params: (me) => paramsOf(me.getSubject()!),
    footer: {
      // Without a place there is no button, since `#create` puts the place into the subject of the
      // new activity. If the subject names none, the button has to wait for a first row that does.
      when: (me) => mayWrite() && !!me.place,
      btnSave: (me) => ({
        text: 'Create New',
        kind: screen.isWide ? null : 'go',
        handler: () => me.#create(),
      }),
    },
  });

  /** Where the customer is; of a plan without a number the activities tell it. */
  get place() {
    // The subject's own location comes first, then that of the first row. The empty string stands
    // for neither and hides the footer.
    return this.getSubject()!.tqLoc || this.getStore()?.rows[0]?.ACCT_TQ_LOC || '';
  }

  #create() {
    // A new object, so that the list's own subject stays as it was even where the location had to
    // be taken from a row.
    const subject = { ...this.getSubject()!, tqLoc: this.place };
    const page = create(CreateActivity, { subject, known: this.getStore()!.allRows });
    // The order matters: `showAll` drops a chosen type but leaves the list asking for open
    // activities, so the status is emptied after it. With the type set to events, a new visit ends
    // with no type and the status open, a new note with neither.
    page.on('sent', (_page, { STATUS_CD }) => {
      this.showAll();
      // A note is closed from the start: whoever doesn't find it would write it again.
      if (STATUS_CD === STATUS.closed) this.getStore()!.filterModel!.setAny({ STATUS_CD: '' });
    });
    return pages.addItemToTab(page);
  }

  protected override row({
    ACTIVITY_DESCRIPTION,
    ACTV_TYPE_DESC,
    STATUS: status,
    DUE_DATE,
    PAST_DUE,
  }: PlanActivity) {
    // `setStatus` writes CLOSED where a row may also come with COMPLETED; both are shown by the
    // same word.
    return html`<span class="main"
        ><span class="name">${ACTIVITY_DESCRIPTION}</span
        ><span class="small soft">${status === 'COMPLETED' ? 'CLOSED' : status}</span></span
      ><span class="end small"
        >${ACTV_TYPE_DESC}<br />${dayText(DUE_DATE)}${PAST_DUE ? html`<br />${pastDue}` : nothing}</span
      >`;
  }

  /**
   * Other than in the list of a person, the page gets the subject along and so knows the plan it
   * was opened from.
   */
  protected override onListItemTap({ ACTIVITY_CTL_NO: activityCtlNo }: PlanActivity) {
    return pages.addItemToTab(create(ActivityDetail, { subject: this.getSubject(), activityCtlNo }));
  }
}
