/*
 * Shows one activity with its summary, attachments and history, and leads on to editing it or to
 * its integration. The container holds the activity, and its bindings pass it, or just its number,
 * down to the parts. Integrated activities get a shorter summary and, where they can be linked, a
 * footer with a button.
 */
import { typed } from '../../components/displays/contact';
import { AttachmentsForm } from '../../components/attachments/attachments-form';
import { dayText, pastDue } from '../../components/displays/due';
import { facts, section, labelled } from '../../components/displays/labelled';
import { storeBeside } from '../../components/list/store-beside';
import { ActionPanel } from '../../components/panels/action-panel';
import { renewWhenOld } from '../../components/renew-when-changed';
import {
  bindings,
  type Component,
  Container,
  define,
  Display,
  element,
  html,
  named,
  nothing,
} from '../../foundation/component';
import { Button, Footer, whenMeant } from '../../foundation/controls';
import { unnoticed } from '../../data/session/silent';
import { writeDate } from '../../foundation/date-pattern';
import { dateFormats } from '../../foundation/settings';
import { capitalize, toProperCase } from '../../foundation/text';
import { goToActivity, goToEditActivity, goToIntegration } from '../links';
import { Activity, type Assignee, type HistoryEntry } from '../records/activity';
import { meetingRow } from './rows';

/** Rows under a heading; neither without any. */
const rows = <Row>(heading: string, list: readonly Row[], row: (each: Row) => unknown) =>
  section(heading, list.length ? html`<div class="rows">${list.map(row)}</div>` : null);

/**
 * Each assignee has an activity with its own number, and the row opens that one, not the activity
 * being shown. The status is put in lower case first, so that a text in capitals does not stay
 * that way.
 */
const assigneeRow = ({ ACTIVITY_CTL_NO, EMP_NAME, PAST_DUE, STATUS_DESC }: Assignee) => {
  const open = whenMeant(() => goToActivity({ activity: ACTIVITY_CTL_NO }));
  return html`<button type="button" class="row onward" @click=${open}>
    <span class="main name">${EMP_NAME}</span
    ><span class="end small">${PAST_DUE ? pastDue : nothing} ${capitalize(STATUS_DESC.toLowerCase())}</span>
  </button>`;
};

/**
 * Only entries about an assignee have their description put in proper case, like the name of
 * whoever made the change; other descriptions stay as they were written. Without a time stamp the
 * date is left out.
 */
const historyRow = ({ SOURCE, ACTION, DESCRIPTION, LAST_UPD_BY_ID, LAST_UPD_TMSTMP }: HistoryEntry) =>
  html`<div class="row top read">
    <span class="main"
      ><span class="name">${SOURCE} ${ACTION}</span
      ><span>${SOURCE === 'Assignee' ? toProperCase(DESCRIPTION) : DESCRIPTION}</span
      ><span class="small soft">${labelled('By', toProperCase(LAST_UPD_BY_ID))}</span></span
    ><span class="end small soft"
      >${LAST_UPD_TMSTMP ? writeDate(LAST_UPD_TMSTMP, dateFormats.dateLong) : nothing}</span
    >
  </div>`;

const plainRow = (text: string) => html`<div class="row read"><span class="main">${typed(text)}</span></div>`;

class Summary extends define(Display, {
  type: 'activity_summary',
  settings: { activity: null as Activity | null },
}) {
  override template() {
    // Drawing needs an activity; the container's binding provides it.
    const activity = this.getActivity()!;
    const { CUSTOMER_NAME, ACTIVITY_DESCRIPTION, DUE_DATE, INTEGRATED, ASSIGNED_NAME, CREATION_NAME } =
      activity;
    // Empty texts become null here and below, so that facts() meets a single form of a missing
    // value.
    const subject = ['Subject', capitalize(ACTIVITY_DESCRIPTION) || null] as const;
    const customer = ['Customer', CUSTOMER_NAME || null] as const;
    const due = ['Due Date', dayText(DUE_DATE) || null] as const;
    const kind = [
      ['Activity', activity.ACTV_TYPE_DESC || null],
      ['Activity Status', activity.STATUS_DESC || null],
    ] as const;
    // The order of the facts depends on the kind. An integrated activity begins with its subject
    // and names who it is assigned to; any other begins with the customer, names its owner and
    // ends with the due date.
    const summary = INTEGRATED
      ? [subject, due, ['Assigned To', ASSIGNED_NAME || null] as const, customer, ...kind]
      : [customer, subject, ['Activity Owner', CREATION_NAME || null] as const, ...kind, due];
    // One comment with text is enough to show them all: '' and 'Call back' give two rows, while
    // two empty texts give no section.
    const texts = activity.COMMENTS.rows.map(({ DESCRIPTION }) => DESCRIPTION);
    return html`<div class="section">${facts(summary)}</div>
      ${
        INTEGRATED
          ? nothing
          : html`${rows('Assigned To', activity.CHILDREN.rows, assigneeRow)}${rows(
              'Scheduled Meetings',
              activity.MEETINGS.rows,
              (each) => html`<div class="row read">${meetingRow(each)}</div>`,
            )}${rows('Product Groups', activity.PRODUCT_GROUPS.rows, ({ DESCRIPTION }) => plainRow(DESCRIPTION))}`
      }
      ${rows('Comments', texts.some(Boolean) ? texts : [], plainRow)}`;
  }
}

class History extends define(Display, {
  type: 'activity_history',
  settings: { activity: null as Activity | null },
}) {
  /**
   * The history is a plain array, unlike the comments or meetings, whose entries lie under rows.
   */
  override template() {
    return rows('Activity History', this.getActivity()!.ACTIVITY_HISTORY, historyRow);
  }
}

/** What somebody has to do, and what has become of it. */
export class ActivityDetail extends define(Container, {
  type: 'activities_detail',
  settings: {
    title: 'Activity Detail',
    scrollable: true,
    activity: null as Activity | null,
    beside: named<Component>('activities_view'),
  },
  eConfig: {
    summary: element(Summary),
    attachments: element(AttachmentsForm, { entity: 'actvty', readOnly: true, hideListWhenEmpty: true }),
    history: element(History),
    footer: element(Footer),
    btnGoTo: element(Button, { text: 'Go To', kind: 'go' }),
    actionPanel: element(ActionPanel, { title: 'Actions' }),
  },
  eLayout: ['summary', 'attachments', 'history', { name: 'footer', children: ['btnGoTo'] }],
}) {
  static css = 'paper';
  /**
   * Each function reads the container and supplies a setting of one part; route gives the address
   * under which this activity can be opened again.
   */
  static bindings = bindings<ActivityDetail>({
    route: (me) => goToActivity.hash({ activity: me.number }),
    summary: { activity: (me) => me.getActivity() },
    attachments: { ctlNo: (me) => me.number },
    history: { activity: (me) => me.getActivity() },
    // The footer, and with it the button, needs an integrated activity that can be linked. While
    // there is no activity, the first half is already false and the second is not read.
    footer: (me) => !!me.getActivity()?.INTEGRATED && me.getActivity()!.CAN_LINK,
    btnGoTo: { handler: (me) => () => goToIntegration({ activity: me.number }, { force: true }) },
    actionPanel: {
      store: storeBeside,
      // The number is read when the action is chosen, not when the list of actions is made.
      actions: (me) => [
        {
          text: 'Edit',
          icon: 'pencil-alt',
          handler: () => goToEditActivity({ activity: me.number }, { force: true }),
        },
      ],
    },
  });

  /**
   * Empty as long as no activity is set, so the bindings can use it at any time.
   */
  get number() {
    return this.getActivity()?.ACTIVITY_CTL_NO ?? '';
  }

  protected override ready() {
    super.ready();
    // Reloads the activity that is held at that moment, in place, when its source calls for it. An
    // activity must be set by then.
    renewWhenOld(
      this,
      () => Activity.source,
      (told) => this.getActivity()!.load({}, { told }),
    );
    // The first new showing only clears this flag; from the second one on, the attachments are
    // renewed as well. Calls that are not new return before the flag is touched, so they don't use
    // up the first showing.
    let isFirst = true;
    this.onSeen((isNew) => {
      if (!isNew) return;
      // Passes over a missing form or store, and hands on unnoticed as the way to tell of the
      // request.
      if (!isFirst) void this.getAttachments()?.getStore()?.renew({ told: unnoticed });
      isFirst = false;
    });
  }
}
