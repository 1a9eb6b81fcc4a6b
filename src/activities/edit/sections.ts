/*
 * Builds the repeating parts of the activity form: assignees, the meeting, products and comments.
 * Assignees and comments are component lists in which each item wraps a small form for one record.
 * The meeting and product parts instead draw rows from the store they are given, and hand that
 * same store on to the page or selector that adds to it. The calendar is only asked here whether
 * the account is there; a new meeting is written to it later, when the activity is saved.
 */
import { inputsOf, TextArea } from '../../components/fields';
import { ComponentList, ListItem } from '../../components/list/component-list';
import { List } from '../../components/list/list';
import { fastFind } from '../../components/lookups';
import { pages } from '../../components/pages';
import { unlessLeft } from '../../components/unless-left';
import { calendar } from '../../data/calendar';
import { ActivityComment } from '../../data/common/activity-comment';
import type { Employee } from '../../data/common/fast-find';
import { notice } from '../../data/request/notice';
import { session } from '../../data/session/current';
import type { Store } from '../../data/store';
import { isRefused } from '../../device/device-error';
import { bindings, Container, create, define, Display, element, html } from '../../foundation/component';
import { Button, icon } from '../../foundation/controls';
import { meetingRow } from '../detail/rows';
import { Assignee, type ProductGroup } from '../records/activity';
import { Meeting } from '../records/meeting';
import { MeetingPage } from './meeting-page';
import './sections.css';
import { ProductSelector } from './product-selector';

const assignee = inputsOf(Assignee);

/**
 * The two children have opposite conditions on isSaved, so one of them shows at a time: the picker
 * for a new assignee, the plain name for one who is already saved.
 */
class AssigneeForm extends define(assignee.Form, {
  type: 'activities_form_assignee',
  eConfig: {
    selEmployee: assignee(fastFind.Employee, 'EMP_ID', {
      placeholder: 'Select Assignee',
      errorName: 'Assignee',
      required: true,
    }),
    displayName: element(Display, { cls: 'name' }),
  },
}) {
  static bindings = bindings<AssigneeForm>({
    selEmployee: { when: (me) => !me.getValue().isSaved },
    displayName: { when: (me) => me.getValue().isSaved, data: (me) => me.getValue().EMP_NAME },
  });

  /**
   * The picker is tied to EMP_ID alone, so the name has to be copied over here. If a selection
   * comes without an employee, the name becomes an empty string, and the old name doesn't stay
   * beside a number it doesn't belong to. With null for the field there is nothing to listen to.
   */
  updateSelEmployee(field: fastFind.Employee | null) {
    field?.on('select', (_field, [employee]) => {
      this.getValue().set({ EMP_NAME: (employee as Employee | undefined)?.EMP_DISPLAY_NAME ?? '' });
    });
  }
}

class AssigneeItem extends define(ListItem, {
  type: 'activities_item_assignee',
  eConfig: { form: element(AssigneeForm) },
}) {
  static bindings = bindings<AssigneeItem>({
    // Somebody who has it already keeps it.
    btnRemove: { when: (me) => !me.getReadOnly() && !(me.getRecord() as Assignee).isSaved },
  });
}

/** Who has to do it; each gets an activity of their own. */
export class AssigneeList extends define(ComponentList, {
  type: 'activities_form_assignee_list',
  settings: { title: 'Assign To', item: element(AssigneeItem) },
  eConfig: { btnAdd: { text: 'Add Assignee', docked: 'top' } },
}) {}

class MeetingRows extends define(Display, {
  type: 'activities_meeting_rows',
  settings: { store: null as Store<Meeting> | null },
}) {
  /**
   * Without a store the chain ends in undefined, and the template gets that in place of rows.
   */
  override template() {
    return html`${this.getStore()?.rows.map((each) => html`<div class="row read">${meetingRow(each)}</div>`)}`;
  }
}

const accessDenied = {
  title: 'Access Denied',
  message:
    'Torvek Mobile was denied access to the calendar. If you did not get a request for access, you will need to enable access in the Settings app.',
};

/** The one meeting of an activity: it is planned here, and goes into the device's calendar once all is saved. */
export class MeetingList extends define(Container, {
  type: 'activities_form_meeting_list',
  settings: { store: null as Store<Meeting> | null },
  eConfig: {
    rows: element(MeetingRows),
    btnSchedule: element(Button, { text: 'Schedule Meeting', icon: 'calendar-alt' }),
    btnMeeting: element(Button, { text: 'Meeting', kind: 'onward' }),
  },
}) {
  static css = 'activity-part';
  /**
   * Scheduling is offered only while there is no meeting, which keeps an activity to one. With a
   * count of 0 outside the native app, neither the rows nor a button shows; with a count of 1, the
   * rows and the button that opens the meeting do.
   */
  static bindings = bindings<MeetingList>({
    rows: { when: (me) => me.#hasMeeting, store: (me) => me.getStore() },
    btnSchedule: { when: (me) => !me.#hasMeeting && session.isNative, handler: (me) => () => me.#schedule() },
    btnMeeting: { when: (me) => me.#hasMeeting, handler: (me) => () => me.#show() },
  });

  get #hasMeeting() {
    return !!this.getStore()?.count;
  }

  async #schedule() {
    // A rejection is turned into false so that the wait below doesn't throw, and the error is kept
    // here. Otherwise refused access would look the same as an account that isn't set up, and each
    // has its own notice.
    let refusal: unknown;
    const hasCalendar = await unlessLeft(
      calendar.hasTorvekCalendar().catch((error) => ((refusal = error), false)),
    );
    // Null ends this without a word, whereas false goes on to a notice. The component may also
    // have ended during the wait, and then no page or notice may open on its behalf.
    if (hasCalendar === null || this.isEnded) return;
    if (isRefused(refusal)) await notice.alert(accessDenied);
    else if (hasCalendar)
      await pages.addItemToTab(create(MeetingPage, { meeting: new Meeting(), meetings: this.getStore() }));
    else
      await notice.alert({
        title: 'Torvek Account Required',
        message:
          'Scheduling a meeting requires a Torvek Industries exchange account to be set up on this device.',
      });
  }

  /**
   * Relies on its button being there only while the store has a meeting; with an empty store the
   * first row would be undefined and the clone would throw.
   */
  #show() {
    // The page gets a deep copy, so that nothing it sets on its record reaches the one in the
    // store, which is what gets saved.
    const meeting = this.getStore()!.rows[0]!.deepClone();
    return pages.addItemToTab(create(MeetingPage, { meeting, readOnly: true }));
  }
}

class ProductRows extends define(List<ProductGroup>, {
  type: 'activities_product_rows',
  settings: { scrollable: false, disableTap: true, backgroundLoad: true, emptyText: '' },
}) {
  /**
   * Removing changes only the store, which is the form's own; the server hears of it when the
   * activity is saved. Once the last group is gone the count is 0, and ProductList no longer shows
   * these rows.
   */
  protected override row(group: ProductGroup) {
    return html`<span>${group.DESCRIPTION}</span>
      <button type="button" class="button bare end" @click=${() => this.getStore()!.remove(group)}>
        ${icon('trash-alt')}REMOVE
      </button>`;
  }
}

/** About which products it is. */
export class ProductList extends define(Container, {
  type: 'activities_form_product_list',
  settings: { store: null as Store<ProductGroup> | null },
  eConfig: {
    btnProducts: element(Button, { text: 'Products', kind: 'onward' }),
    rows: element(ProductRows),
  },
}) {
  static css = 'activity-part';
  static bindings = bindings<ProductList>({
    btnProducts: {
      handler: (me) => () => create(ProductSelector, { selectedProducts: me.getStore() }).show(),
    },
    rows: { when: (me) => !!me.getStore()?.count, store: (me) => me.getStore() },
  });

  /**
   * Lets Tab skip the remove buttons. The keydown comes before the browser moves the focus, so
   * setting them to -1 there takes them out of this one move; the blur that follows puts them back
   * to 0. With three products, Tab on the Products button passes over all three remove buttons,
   * and Shift and Tab from the field behind still finds them.
   */
  protected override ready() {
    super.ready();
    const { el } = this.getBtnProducts()!;
    // The buttons are looked up at each call because rows come and go with the products. Without
    // rows the loop runs over an empty array.
    const reach = (tabIndex: number) => {
      for (const each of this.getRows()?.el.querySelectorAll('button') ?? []) each.tabIndex = tabIndex;
    };
    // What is typed after the products is a comment: its first blank would take one away. Shift and Tab lead back to them.
    this.listen(el, 'keydown', ({ key, shiftKey }) => key === 'Tab' && !shiftKey && reach(-1));
    this.listen(el, 'blur', () => reach(0));
  }
}

const comment = inputsOf(ActivityComment);

class CommentForm extends define(comment.Form, {
  type: 'activities_form_comment',
  eConfig: { txtaComment: comment(TextArea, 'DESCRIPTION', { label: 'Comments' }) },
}) {}

class CommentItem extends define(ListItem, {
  type: 'activities_item_comment',
  eConfig: { form: element(CommentForm), btnRemove: null },
}) {}

/**
 * The list has no button to add and its items have none to remove, so a person can only write in
 * the comments that the store already holds.
 */
export class CommentList extends define(ComponentList, {
  type: 'activities_form_comment_list',
  settings: { item: element(CommentItem) },
  eConfig: { btnAdd: null },
}) {}
