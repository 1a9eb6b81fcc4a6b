import { ActivityComment } from '../../data/common/activity-comment';
import { Attendee } from '../../data/common/attendee';
import {
  any,
  bodyOf,
  date,
  each,
  flag,
  number,
  presence,
  record,
  recordOf,
  SharedRecords,
  storeOf,
  text,
  type Problem,
} from '../../data/record';
import { user } from '../../data/session/current';
import { isOver } from '../../components/dates/today';
import type { Span } from '../../components/dates';
import { toProperCase } from '../../foundation/text';
import { pruneEmpty } from '../../foundation/values';
import { Schedule } from './schedule';

/** The class of all activities that belong to plans. */
const CLASS = '15';
export const TYPE = {
  note: '01',
  nextSteps: '02',
  meeting: '03',
  salesCall: '04',
  onSiteVisit: '05',
  phoneCall: '07',
  event: '08',
} as const;
/** They may lead to another address than the customer's. */
export const callTypes: readonly string[] = [TYPE.salesCall, TYPE.phoneCall];
export const STATUS = { open: '01', closed: '02' } as const;

const sent = { forActions: 'CU' };
const proper = { convert: toProperCase };
const timestamp = 'Y-m-d H:i:s.u';

/** Somebody at the customer whom the activity is about. */
export class ActivityContact extends record('plan activity contact', {
  ...each(text({ forActions: 'CD' }), ['CUSTOMER_NO', 'TQ_LOC', 'SEQUENCE_NO']),
  ...each(text(), ['EMAIL', 'NAME', 'PHONE_NO']),
}) {
  get CONTACT_ID() {
    const { TQ_LOC, CUSTOMER_NO, SEQUENCE_NO } = this;
    return SEQUENCE_NO ? `${TQ_LOC}${CUSTOMER_NO}-${SEQUENCE_NO}` : '';
  }
}

/** Of a saved meeting, the server gets everybody back with its number. */
class Invitee extends record('plan activity invitee', { MEETING_ID: text(sent) }, { base: Attendee }) {
  get isChosen() {
    return this.NAME !== '';
  }
}

/** Title, day and words of a meeting are those of its activity. */
export class ActivityMeeting extends record('plan activity meeting', {
  ...each(text(sent), [
    'ACTIVITY_CTL_NO',
    'COMMENTS',
    'LOCATION',
    'ORGANIZER_EMAIL',
    'ORGANIZER_NAME',
    'STATUS',
  ]),
  DATE_CREATED: date('Y-m-d', sent),
  FRM_TIME: date(timestamp, { ...sent, validators: [presence('Meeting start time is required')] }),
  LAST_UPD_TMSTMP: date(timestamp),
  MEETING_DATE: date('Y-m-d', { ...sent, validators: [presence('Meeting Date is required')] }),
  MEETING_ID: text({ forUpdate: true, alwaysInclude: true }),
  SUBJECT: text({ ...sent, validators: [presence('Subject is required')] }),
  TO_TIME: date(timestamp, { ...sent, validators: [presence('Meeting end time is required')] }),
  ATTENDEES: storeOf(() => ({ model: Invitee }), { mapping: 'recipients' }),
  TIME: any<Span>({ persist: false }),
}) {
  static override readonly together = ['FRM_TIME', 'TO_TIME'] as const;

  override get TIME(): Span {
    return { start: this.FRM_TIME, end: this.TO_TIME };
  }
  override set TIME({ start, end }: Span) {
    this.set({ FRM_TIME: start, TO_TIME: end });
  }

  /** Somebody has said where, when or with whom; the rest is that of any activity. */
  get isPlanned() {
    const { MEETING_ID, LOCATION, FRM_TIME, TO_TIME, ATTENDEES } = this;
    return !!(MEETING_ID || LOCATION || FRM_TIME || TO_TIME) || ATTENDEES.rows.some((each) => each.isChosen);
  }

  /** Whom the person has added before a save that got no answer: if the server has them, no colleague has invited them. */
  #named: readonly Invitee[] = [];

  /**
   * All who are invited go along with any change: whom colleagues have added or taken out since stays so, and so does
   * what somebody has answered.
   */
  followInvitees({ rows: theirs }: ActivityMeeting['ATTENDEES']) {
    const { ATTENDEES: mine } = this;
    const known = [...mine.rows, ...mine.changes.removed, ...this.#named];
    // Several may share a mailbox.
    const sameIn = (invitees: readonly Invitee[], { EMAIL, NAME }: Invitee) =>
      invitees.find((each) => each.EMAIL === EMAIL && each.NAME === NAME);
    mine.remove(mine.rows.filter((each) => !each.phantom && !sameIn(theirs, each)));
    for (const each of mine.rows) {
      const same = sameIn(theirs, each);
      if (same) each.set({ ACTION: same.ACTION }, { dirty: false });
    }
    mine.add(theirs.filter((each) => !sameIn(known, each)));
    this.#named = [...this.#named, ...mine.rows.filter((each) => each.phantom)];
  }

  /** Null while there is nothing to send. */
  get body() {
    const { created, updated, removed } = this.ATTENDEES.changes;
    const isSame = !created.some(({ isChosen }) => isChosen) && !updated.length && !removed.length;
    // Somebody who was invited without an answer may have been taken out again.
    if (isSame && !this.isDirty && !this.isUnheard) return null;
    const invited = this.ATTENDEES.rows.filter(({ isChosen }) => isChosen);
    const recipients = invited.map((each) => each.formatFor('C', { prune: true }));
    const { together } = ActivityMeeting;
    const time = together.some((name) => this.isModified(name)) && bodyOf(this, together);
    return this.MEETING_ID
      ? { update: [{ ...this.formatFor('U', { changesOnly: true }), ...time, recipients }] }
      : { create: [pruneEmpty({ ...this.formatFor('C'), recipients })] };
  }
}

export class ActivityAddress extends record('plan activity address', {
  ...each(text({ ...sent, trim: false }), ['ADDRESS1', 'ADDRESS2']),
  ...each(text(sent), ['ADDRESS_NAME', 'CITY', 'STATE_CD', 'COUNTRY_CD', 'ZIP', 'PHONE']),
  ...each(text(sent), ['ZIP_PLUS_FOUR', 'DELETE_FLAG']),
  ...each(number({ allowNull: true }), ['LATITUDE', 'LONGITUDE']),
}) {
  static override readonly together = [
    'ADDRESS1',
    'ADDRESS2',
    'CITY',
    'STATE_CD',
    'COUNTRY_CD',
    'ZIP',
    'ZIP_PLUS_FOUR',
    'LATITUDE',
    'LONGITUDE',
  ];

  /** It always comes whole, but for what is empty; it is sent whole as well. */
  override mergeRow(row: object) {
    return super.mergeRow({ ...new ActivityAddress().getData(), ...row });
  }
}

/** What is missing in the words of each type. */
const wordsNeeded: Readonly<Record<string, string>> = {
  [TYPE.note]: 'Note is required',
  [TYPE.nextSteps]: 'Comment is required',
};

/** Something that a representative has planned to do for a customer. */
export class PlanActivity extends record(
  'plan activity',
  {
    ...each(text(sent), ['ACCT', 'ACCT_TQ_LOC', 'ASSIGNED_EMP_ID', 'SALES_PLAN_ID', 'TEAM_ID']),
    ...each(date('Y-m-d', sent), ['ACTIVITY_DATE', 'DUE_DATE', 'FOLLOW_UP_DATE']),
    ACTIVITY_CTL_NO: text({ forUpdate: true }),
    ACTIVITY_DESCRIPTION: text({ ...sent, validators: [presence('Title is required')] }),
    ACTV_CLASSF_CD: text({ ...sent, default: CLASS, validators: [presence('Activity Class')] }),
    ACTV_TYPE_CD: text({ ...sent, default: TYPE.note, validators: [presence('Activity Type')] }),
    SOURCE_CD: text({ ...sent, default: '01' }),
    STATUS_CD: text({ ...sent, default: STATUS.open, validators: [presence('Status')] }),
    ...each(text(proper), ['ACTV_TYPE_DESC', 'CUSTOMER_NAME']),
    ...each(text(), ['STATUS', 'COMMENT']),
    ...each(flag(), ['IS_RECURRING', 'HAS_ADDRESS']),
    ...each(number({ allowNull: true }), ['LATITUDE', 'LONGITUDE']),
    CONTACTS: storeOf(() => ({ model: ActivityContact })),
    COMMENTS: storeOf(() => ({ model: ActivityComment })),
    /** There is never more than one. */
    MEETING: recordOf(() => ActivityMeeting, { mapping: (row) => row.MEETINGS?.[0] }),
    SCHEDULE: recordOf(() => Schedule),
    ADDRESS: recordOf(() => ActivityAddress),
  },
  { idProperty: 'ACTIVITY_CTL_NO' },
) {
  get isSaved() {
    return this.ACTIVITY_CTL_NO !== '';
  }

  get PAST_DUE() {
    return isOver(this.DUE_DATE) && this.STATUS_CD !== STATUS.closed;
  }

  /** A note tells what has been, which doesn't come again. */
  get canRecur() {
    return this.ACTV_TYPE_CD !== TYPE.note;
  }

  get canHaveAddress() {
    return callTypes.includes(this.ACTV_TYPE_CD);
  }

  /** What the server has without a meeting can be changed without one. */
  get hasMeeting() {
    return this.ACTV_TYPE_CD === TYPE.meeting && (!this.isSaved || this.MEETING.isPlanned);
  }

  get comment() {
    return this.COMMENTS.rows.map(({ DESCRIPTION }) => DESCRIPTION).join('\n');
  }

  override validate(): Problem[] {
    const type = this.ACTV_TYPE_CD;
    const words = wordsNeeded[type];
    const needsWords = !!words && this.COMMENTS.rows.some(({ DESCRIPTION }) => !DESCRIPTION);
    return [
      ...super.validate(),
      ...(this.hasMeeting ? this.MEETING.validate() : []),
      ...(needsWords ? [{ field: 'COMMENTS', message: words }] : []),
      // Once the server has it, nobody can change when it comes again, nor add what a rule from elsewhere lacks.
      ...(this.canRecur && this.IS_RECURRING && !this.isSaved ? this.SCHEDULE.validate() : []),
    ];
  }

  /** What the server is asked with to make it. */
  get createBody() {
    const contacts = this.CONTACTS.rows.filter(({ CONTACT_ID }) => CONTACT_ID);
    return this.#bodyWith(this.formatFor('C', { prune: true }), {
      CONTACTS: { create: contacts.map((each) => each.formatFor('C')) },
      SCHEDULE: this.SCHEDULE.bodyFor('C'),
      ADDRESS: this.ADDRESS.formatFor('C', { prune: true }),
    });
  }

  /** What has changed. */
  get updateBody() {
    const { created, removed } = this.CONTACTS.changes;
    const body = this.#bodyWith(this.formatFor('U', { changesOnly: true }), {
      CONTACTS: {
        create: created.filter(({ CONTACT_ID }) => CONTACT_ID).map((each) => each.formatFor('C')),
        remove: removed.map((each) => each.formatFor('D')),
      },
      SCHEDULE: this.SCHEDULE.bodyFor('U'),
      ADDRESS: this.ADDRESS.isDirty ? this.ADDRESS.formatFor('U') : null,
    });
    return { ...body, ACTIVITY_CTL_NO: this.ACTIVITY_CTL_NO };
  }

  /** Only what its type asks for goes along. */
  #bodyWith(
    fields: object,
    { CONTACTS, SCHEDULE, ADDRESS }: Record<'CONTACTS' | 'SCHEDULE' | 'ADDRESS', object | null>,
  ) {
    const type = this.ACTV_TYPE_CD;
    const parts = {
      MEETINGS: this.hasMeeting ? this.MEETING.body : null,
      CONTACTS: type === TYPE.salesCall ? pruneEmpty(CONTACTS) : null,
      SCHEDULE: this.canRecur && this.IS_RECURRING ? SCHEDULE : null,
      ADDRESS: this.canHaveAddress && this.HAS_ADDRESS ? ADDRESS : null,
    };
    const sentParts = Object.entries(parts).filter(([, part]) => part && Object.keys(part).length);
    return {
      ...fields,
      comment: this.comment,
      ...Object.fromEntries(sentParts.map(([name, part]) => [name, JSON.stringify(part)])),
    };
  }
}

/** The activities that lists and pages of plans show: what one of them saves, all show. */
export const shared = new SharedRecords();
user.on('user_changed', (_user, { idChanged }) => {
  if (idChanged) shared.clear();
});
