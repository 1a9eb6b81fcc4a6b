/*
 * Builds the form of one planned activity, whose parts come and go with its type. A table says
 * what each type asks for, and the bindings show the day, the meeting and the contacts by it;
 * whether there may be an address or a recurrence is asked of the record. The nested forms are
 * given the activity's own sub-records as values. A meeting's title, day and words are typed once,
 * in the activity, and copied into the meeting.
 */
import { AttendeeList } from '../../components/attendees';
import { DatePicker, TimeRange } from '../../components/dates';
import { Checkbox, inputsOf, Text, TextArea } from '../../components/fields';
import { ActivityComment } from '../../data/common/activity-comment';
import { bindings, define, element } from '../../foundation/component';
import { ActivityMeeting, PlanActivity, TYPE } from '../records/activity';
import { AddressForm } from './address-form';
import { ContactList } from './contacts-form';
import { ScheduleForm } from './schedule-form';

const activity = inputsOf(PlanActivity);
const meeting = inputsOf(ActivityMeeting);
const comment = inputsOf(ActivityComment);

/** What a type of activity asks for, beside its title, its words, its address and when it comes again. */
interface Asked {
  /**
   * Names the text input and also settles how the day is labelled: 'Notes' goes with 'Date',
   * 'Comments' with 'Due Date'.
   */
  readonly words: 'Notes' | 'Comments';
  readonly needsWords?: true;
  readonly day?: true;
  readonly meeting?: true;
  readonly contacts?: true;
}

/**
 * What a type leaves out isn't asked: notes, sales calls and phone calls have no `day` and so show
 * no date.
 */
const asked: Readonly<Record<string, Asked>> = {
  [TYPE.note]: { words: 'Notes', needsWords: true },
  [TYPE.nextSteps]: { words: 'Comments', needsWords: true, day: true },
  [TYPE.meeting]: { words: 'Notes', day: true, meeting: true },
  [TYPE.onSiteVisit]: { words: 'Notes', day: true },
  [TYPE.event]: { words: 'Notes', day: true },
  [TYPE.salesCall]: { words: 'Comments', contacts: true },
  [TYPE.phoneCall]: { words: 'Comments' },
};
/**
 * Taken for any type missing from the table, which then asks for a due date and offers comments
 * that may stay empty.
 */
const anyOther: Asked = { words: 'Comments', day: true };

/** Time, place and guests of a meeting, whose title, day and words are those of the activity. */
class MeetingForm extends define(meeting.Form, {
  type: 'sales_plans_form_meeting',
  eConfig: {
    txtLocation: meeting(Text, 'LOCATION', { label: 'Location', placeholder: 'Location' }),
    meetingTime: meeting(TimeRange, 'TIME', { title: 'Time', errorName: 'Meeting Time', required: true }),
    inviteeList: element(AttendeeList, {
      title: 'Invitees',
      placeholder: 'Select Invitee',
      btnAdd: { text: 'Add Invitee', docked: 'bottom' },
    }),
  },
}) {
  /**
   * Guests are listed from the meeting's own store, not from a setting of this form.
   */
  static bindings = bindings<MeetingForm>({ inviteeList: { store: (me) => me.getValue().ATTENDEES } });
}

class CommentForm extends define(comment.Form, {
  type: 'sales_plans_form_comment',
  settings: { words: 'Comments', needsWords: false },
  eConfig: { txtaComments: comment(TextArea, 'DESCRIPTION') },
}) {
  /**
   * One word feeds label, error name and placeholder, so they can't drift apart: 'Notes' gives
   * 'Enter Notes'.
   */
  static bindings = bindings<CommentForm>({
    txtaComments: {
      label: (me) => me.getWords(),
      errorName: (me) => me.getWords(),
      placeholder: (me) => `Enter ${me.getWords()}`,
      required: (me) => me.getNeedsWords(),
    },
  });
}

/** What somebody plans to do; each type asks for what the server takes with it. */
export class ActivityForm extends define(activity.Form, {
  type: 'sales_plans_form_activity',
  eConfig: {
    txtTitle: activity(Text, 'ACTIVITY_DESCRIPTION', {
      label: 'Title',
      placeholder: 'Enter Title',
      required: true,
    }),
    dtDueDate: activity(DatePicker, 'DUE_DATE', {
      placeholder: 'Select Date',
      required: true,
      clearable: false,
    }),
    meeting: element(MeetingForm),
    contactList: element(ContactList),
    chkAddress: activity(Checkbox, 'HAS_ADDRESS', { label: 'Address' }),
    addressLocation: element(AddressForm),
    comment: element(CommentForm),
    chkRecurring: activity(Checkbox, 'IS_RECURRING', { label: 'Recurring' }),
    formSchedule: element(ScheduleForm),
  },
}) {
  static bindings = bindings<ActivityForm>({
    dtDueDate: {
      when: (me) => !!me.asked.day,
      // Label and error name are chosen by different rules. A meeting is labelled 'Date' but named
      // 'Meeting Date'; an on-site visit is labelled 'Date' and named 'Due Date'; next steps read
      // 'Due Date' in both.
      label: (me) => (me.asked.words === 'Notes' ? 'Date' : 'Due Date'),
      errorName: (me) => (me.asked.meeting ? 'Meeting Date' : 'Due Date'),
    },
    meeting: { when: (me) => !!me.asked.meeting, value: (me) => me.getValue().MEETING },
    contactList: {
      when: (me) => !!me.asked.contacts,
      store: (me) => me.getValue().CONTACTS,
      tqLoc: (me) => me.getValue().ACCT_TQ_LOC,
      customerNo: (me) => me.getValue().ACCT,
    },
    chkAddress: {
      when: (me) => me.getValue().canHaveAddress,
      // The server never hears that an address is no longer wanted.
      readOnly: (me) => !!me.getOriginal()?.isSaved && me.getOriginal()!.HAS_ADDRESS,
    },
    addressLocation: {
      // Ticking the box isn't enough by itself: the type must also allow an address, or the inputs
      // stay hidden.
      when: (me) => me.getValue().canHaveAddress && me.getValue().HAS_ADDRESS,
      value: (me) => me.getValue().ADDRESS,
    },
    comment: {
      // COMMENTS is a list, but the form edits its first row alone.
      value: (me) => me.getValue().COMMENTS.rows[0],
      words: (me) => me.asked.words,
      needsWords: (me) => !!me.asked.needsWords,
    },
    // Once the server has it, only what is done changes, not when.
    chkRecurring: { when: (me) => me.getValue().canRecur, readOnly: (me) => me.getValue().isSaved },
    formSchedule: {
      when: (me) => me.getValue().canRecur && me.getValue().IS_RECURRING,
      value: (me) => me.getValue().SCHEDULE,
      readOnly: (me) => me.getValue().isSaved,
    },
  });

  /**
   * Looked up from the current type at each reading, so the bindings that use it change with the
   * type.
   */
  get asked() {
    return asked[this.getValue().ACTV_TYPE_CD] ?? anyOther;
  }

  /**
   * Keeps the meeting in step with the activity: typing 'Visit' as the title also sets its SUBJECT
   * to 'Visit'. The schedule is read with `?.` because its form is there only while the activity
   * recurs.
   */
  protected override ready() {
    super.ready();
    this.follow(
      () => {
        // Null means there is nothing to copy, and the function below then leaves the meeting
        // alone.
        if (!this.asked.meeting) return null;
        const { MEETING, DUE_DATE, ACTIVITY_DESCRIPTION, COMMENTS } = this.getValue();
        const words = COMMENTS.rows[0]?.DESCRIPTION ?? '';
        return [MEETING, { MEETING_DATE: DUE_DATE, SUBJECT: ACTIVITY_DESCRIPTION, COMMENTS: words }] as const;
      },
      (found) => found?.[0].set(found[1]),
    );
    // Otherwise a meeting would be planned for every day.
    this.showAfter(
      () => this.getFormSchedule()?.getValue().TYPE,
      () => this.getFormSchedule()?.el.lastElementChild,
    );
  }
}
