/*
 * Lists the activities for a query and lets a person open, complete, re-open or create one. The
 * bindings turn the query into the address, the subtitle and the request's parameters. The status
 * takes another way: it goes into the store's filter model when the list is ready, where it can be
 * changed later without touching the query. Creating one resets that filter and passes the query
 * on, so that the new activity is for the same place, team, customer or lead.
 */
import { dayText, pastDue } from '../../components/displays/due';
import { FormFooter } from '../../components/fields';
import { List } from '../../components/list/list';
import { bindings, define, element, html, nothing } from '../../foundation/component';
import { user } from '../../data/session/current';
import { icon } from '../../foundation/controls';
import { screen } from '../../foundation/screen';
import { capitalize } from '../../foundation/text';
import { pruneEmpty } from '../../foundation/values';
import {
  goToActivities,
  goToActivity,
  goToCreateActivity,
  goToIntegration,
  type ActivitiesQuery,
} from '../links';
import { activityService } from '../operations';
import { Activities } from '../records/activities';
import { CLASS, STATUS, type Activity } from '../records/activity';

const setStatus = ({ ACTIVITY_CTL_NO }: Activity, STATUS_CD: string) =>
  activityService.updateStatus({ ACTIVITY_CTL_NO, STATUS_CD });

/** What has to be done for a location, team, customer or lead. */
export class ActivityList extends define(List<Activity>, {
  type: 'activities_list',
  settings: {
    title: 'Activities',
    emptyText: 'No Activities',
    loadOnPainted: true,
    asked: {} as ActivitiesQuery,
    store: Activities,
    swipeActions: [
      {
        text: 'Mark as\nComplete',
        icon: 'check',
        kind: 'go',
        // The three conditions exclude each other. One that isn't integrated can be completed or
        // re-opened, depending on its status; an integrated one can only be followed to its own
        // page, and without CAN_LINK it has no action at all.
        when: ({ STATUS_CD, INTEGRATED }: Activity) => STATUS_CD !== STATUS.closed && !INTEGRATED,
        handler: (activity: Activity) => setStatus(activity, STATUS.closed),
      },
      {
        text: 'Re-Open',
        icon: 'undo',
        kind: 'steel',
        when: ({ STATUS_CD, INTEGRATED }: Activity) => STATUS_CD === STATUS.closed && !INTEGRATED,
        // The earlier status isn't kept: one that was active before it was closed comes back as
        // open.
        handler: (activity: Activity) => setStatus(activity, STATUS.open),
      },
      {
        text: 'Go To',
        icon: 'angle-right',
        kind: 'steel',
        when: ({ INTEGRATED, CAN_LINK }: Activity) => INTEGRATED && CAN_LINK,
        handler: ({ ACTIVITY_CTL_NO }: Activity) =>
          goToIntegration({ activity: ACTIVITY_CTL_NO }, { force: true }),
      },
    ] as const,
  },
  eConfig: {
    pullRefresh: true,
    footer: element(FormFooter, { btnCancel: null }),
  },
}) {
  static bindings = bindings<ActivityList>({
    route: (me) => goToActivities.hash(pruneEmpty(me.getAsked())),
    // It stays with the place for which it was opened.
    subTitle: (me) => me.getAsked().accountName || (me.place === user.currentRollup?.id ? '' : me.place),
    // Without a class in the query, every value of CLASS is sent. The status is left out here
    // because the filter model brings it.
    params: (me) => {
      const { customerNo, teamId, leadId, activityClass = Object.values(CLASS) } = me.getAsked();
      return pruneEmpty({
        ACCT_TQ_LOC: me.place,
        CUSTOMER_NO: customerNo,
        TEAM_ID: teamId,
        LEAD_ID: leadId,
        ACTIVITY_CLASSF_CD: activityClass,
      });
    },
    footer: {
      btnSave: (me) => ({
        text: 'Create Activity',
        kind: screen.isWide ? null : 'go',
        handler: () => me.#create(),
      }),
    },
    trackViewConfig: (me) => ({ category: 'Activities/List', linker: [me.place] }),
  });

  get place() {
    return this.getAsked().tqLoc;
  }

  /**
   * The codes become one string, so "01" and "02" are set as "01,02". Without codes the filter is
   * left alone, and the store's own default holds, which asks for open and active ones.
   */
  protected override ready() {
    super.ready();
    const { statusCodes } = this.getAsked();
    if (statusCodes) this.getStore()!.setFilterModel({ STATUS_CD: statusCodes.join(',') });
  }

  /**
   * The filter is reset first, or a list of closed activities would hide the new one on return.
   * The query has one name for customer and lead alike, so it is passed on only beside the number
   * it belongs to: with a leadId and no customerNo, LEAD_NAME gets it and CUSTOMER_NAME stays
   * empty.
   */
  #create() {
    this.showAll();
    const { tqLoc, teamId, customerNo, leadId, accountName } = this.getAsked();
    return goToCreateActivity(
      pruneEmpty({
        ACCT_TQ_LOC: tqLoc,
        TEAM_ID: teamId,
        ACCT: customerNo,
        CUSTOMER_NAME: customerNo && accountName,
        LEAD_ID: leadId,
        LEAD_NAME: leadId && accountName,
      }),
    );
  }

  protected override classOf() {
    return 'top';
  }

  protected override row(activity: Activity) {
    const { ACTIVITY_DESCRIPTION, CUSTOMER_NAME, CREATION_TMSTMP, DUE_DATE, PAST_DUE, INTEGRATED } = activity;
    // A missing count becomes NaN, which isn't greater than 0, so no paper clip shows.
    const hasFiles = Number(activity.get('ATTACHMENT_COUNT')) > 0;
    const assigned = INTEGRATED ? activity.ASSIGNED_NAME : activity.ASSIGNEE_NAME;
    // Three dots stand for further assignees: with a count of 3, one name and the dots are shown.
    const more = !INTEGRATED && activity.ASIGNEE_COUNT > 1 ? '...' : '';
    return html`<span class="main"
        ><span class="name"
          >${capitalize(ACTIVITY_DESCRIPTION)} ${hasFiles ? icon('paperclip') : nothing}</span
        >${CUSTOMER_NAME ? html`<span>${CUSTOMER_NAME}</span>` : nothing}${
          CREATION_TMSTMP
            ? html`<span class="small soft">Created: ${dayText(CREATION_TMSTMP)}</span>`
            : nothing
        }${assigned ? html`<span class="small soft">Assigned to: ${assigned}${more}</span>` : nothing}</span
      ><span class="end small"
        >${DUE_DATE ? html`Due: ${dayText(DUE_DATE)}<br />` : nothing}${PAST_DUE ? pastDue : nothing}${
          INTEGRATED ? icon('link') : nothing
        }</span
      >`;
  }

  /**
   * A tap leads to the detail page for integrated activities, too; only the swipe action goes to
   * the integration page.
   */
  protected override onListItemTap({ ACTIVITY_CTL_NO }: Activity) {
    return goToActivity({ activity: ACTIVITY_CTL_NO }, { force: true });
  }
}
