/*
 * Models an activity with its assignees, comments, meetings, product groups, history and files,
 * and works out what is sent to save it. The record formats its own fields, changed assignees and
 * product groups go as JSON lists, and the comments are joined into one text. A create sends what
 * has a value or was set, an update what has changed, and both take the lists and the comment from
 * the same private getters.
 */
import { ActivityComment } from '../../data/common/activity-comment';
import { Attachment } from '../../data/common/attachment';
import { any, date, each, flag, number, record, recordsOf, storeOf, text } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import type { Store } from '../../data/store';
import { isOver } from '../../components/dates/today';
import { toProperCase } from '../../foundation/text';
import { isEmpty, pruneEmpty, pruneNil } from '../../foundation/values';
import { activityDetail } from '../operations';
import { Meeting } from './meeting';

export const CLASS = { general: '12', integrated: '13' } as const;
export const STATUS = { open: '01', active: '02', closed: '03' } as const;
/** The type of integrated activities that are counts. */
export const PICKING = '01';

/**
 * Marks a field for create and for update, the 'C' and 'U' given to formatFor. ACTIVITY_CTL_NO
 * goes without it, which is why updateBody adds the number itself.
 */
const sent = { forActions: 'CU' };
const proper = { convert: toProperCase };
const timestamp = 'Y-m-d H:i:s.u';

/** Somebody who was given the activity, with one of their own. */
export class Assignee extends record('activity assignee', {
  ...each(text({ forCreate: true }), ['ACTIVITY_CTL_NO', 'EMP_ID']),
  ...each(date(timestamp), ['CREATION_TMSTMP', 'LAST_UPD_TMSTMP']),
  DUE_DATE: date('Y-m-d'),
  EMP_NAME: text(proper),
  STATUS_CD: text(),
  STATUS_DESC: text(),
}) {
  /** Has the activity already, also before the server has told the number of their own one. */
  get isSaved() {
    // The second half is for an assignee whose activity was just saved: EMP_ID is set and no
    // longer modified, but the number is still empty. A blank row or one being filled in fails
    // both halves.
    return this.ACTIVITY_CTL_NO !== '' || (this.EMP_ID !== '' && !this.isModified('EMP_ID'));
  }

  /** More than a day has gone since the due day began. */
  get PAST_DUE() {
    // Hours are cut to whole ones and have to exceed 24, so lateness starts with the 25th full
    // hour: with a due date of midnight on the 5th, 00:59 on the 6th gives 24 and is not late,
    // 01:00 gives 25 and is. Without a due date the hours are 0.
    const hours = this.DUE_DATE ? Math.trunc((Date.now() - +this.DUE_DATE) / 3_600_000) : 0;
    return hours > 24 && this.STATUS_CD !== STATUS.closed;
  }
}

export class HistoryEntry extends record('activity history', {
  ...each(text(), ['ACTION', 'ACTIVITY_CTL_NO', 'DESCRIPTION', 'LAST_UPD_BY_ID', 'SOURCE']),
  LAST_UPD_TMSTMP: date('Y-m-d-H:i:s'),
}) {}

/**
 * The two fields marked for create are what prodGrps tells of a group, whether it was added or
 * removed.
 */
export class ProductGroup extends record('activity product group', {
  ...each(text({ forCreate: true }), ['DESCRIPTION', 'EXT_PROD_TYPE']),
  ...each(text(), ['SHORT_DESC', 'VIEW_TYPE']),
}) {}

/** New rows and removed ones as the server takes them. */
function changesOf(store: Store<any>): string | undefined {
  // Removed rows are formatted as for a create too, since the fields marked for that are the ones
  // that identify a row, such as EMP_ID. Edited rows are not looked at.
  const { created, removed } = store.changes;
  const rows = pruneEmpty({
    create: created.map((each) => each.formatFor('C')),
    remove: removed.map((each) => each.formatFor('C')),
  });
  // An empty list is pruned above, so one new assignee gives {"create":[{"EMP_ID":"10002"}]}
  // without a remove. With no change at all the result is undefined, which lets pruneNil drop the
  // key from the body.
  return Object.keys(rows).length ? JSON.stringify(rows) : undefined;
}

/** Something that somebody has to do for a customer, a lead or a location. */
export class Activity extends record(
  'activity',
  {
    ACTIVITY_CTL_NO: text(),
    ...each(text(sent), ['ACCT', 'ACCT_TQ_LOC', 'ASSIGNED_EMP_ID', 'ASSIGNED_IND', 'ASSIGNED_LOC']),
    ...each(text(sent), ['ACTIVITY_DESCRIPTION', 'CREATION_EMP_ID', 'CREATION_LOC', 'LEAD_ID', 'LEAD_NAME']),
    ...each(text({ ...sent, ...proper }), ['ASSIGNED_NAME', 'ASSIGNED_TQ_LOC', 'ASSIGNEE_NAME']),
    ...each(text({ ...sent, ...proper }), ['ACTV_CLASSF_DESC', 'ACTV_TYPE_DESC', 'CREATION_NAME']),
    ...each(text({ ...sent, ...proper }), ['CUSTOMER_NAME', 'SOURCE_DESC', 'STATUS_DESC']),
    ...each(date('Y-m-d', sent), ['ACTIVITY_DATE', 'DUE_DATE', 'FOLLOW_UP_DATE']),
    ...each(date('m/d/Y', sent), ['CREATION_DATE', 'LAST_UPD_DATE']),
    ...each(date('g:i A', sent), ['CREATION_TIME', 'LAST_UPD_TIME']),
    ...each(date('Y-m-d-H:i:s', sent), ['CREATION_TMSTMP', 'LAST_UPD_TMSTMP']),
    ...each(flag(sent), ['CAN_EDIT', 'CAN_LINK', 'IS_CREATOR']),
    ACTV_CLASSF_CD: text({ ...sent, default: CLASS.general }),
    ACTV_TYPE_CD: text({ ...sent, default: '01' }),
    SOURCE_CD: text({ ...sent, default: '01' }),
    STATUS_CD: text({ ...sent, default: STATUS.open }),
    TEAM_ID: text(sent),
    /** The server writes it with one S or with two. */
    ASIGNEE_COUNT: number({ ...sent, mapping: (row) => row.ASIGNEE_COUNT || row.ASSIGNEE_COUNT }),
    INTEGRATION_INFO: any(sent),
    CHILDREN: storeOf(() => ({ model: Assignee })),
    COMMENTS: storeOf(() => ({ model: ActivityComment })),
    MEETINGS: storeOf(() => ({ model: Meeting })),
    PRODUCT_GROUPS: storeOf(() => ({ model: ProductGroup, sorters: [{ property: 'DESCRIPTION' }] })),
    ACTIVITY_HISTORY: recordsOf(() => HistoryEntry),
    /** Files that go with a new activity; those of a saved one lie at the server. */
    ATTACHMENTS: storeOf(() => ({ model: Attachment })),
  },
  { idProperty: 'ACTIVITY_CTL_NO', ignoreIdForFormat: true, source: serverSource(activityDetail) },
) {
  get isSaved() {
    return this.ACTIVITY_CTL_NO !== '';
  }

  /**
   * A type code has to be read together with the class: '01' is PICKING for an integrated
   * activity, but also the default type of a general one.
   */
  get INTEGRATED() {
    return this.ACTV_CLASSF_CD === CLASS.integrated;
  }

  /**
   * Goes by the day and not by hours as for an assignee, so an activity that was due yesterday is
   * late already.
   */
  get PAST_DUE() {
    return isOver(this.DUE_DATE) && this.STATUS_CD !== STATUS.closed;
  }

  /** What `create` is asked with. */
  get createBody() {
    // Empty, false and 0 count as not given unless they were set on purpose. The default STATUS_CD
    // '01' therefore goes out, while an untouched flag that is false stays away.
    const isGiven = (name: string) =>
      this.isModified(name) || !(isEmpty(this.get(name)) || this.get(name) === false || this.get(name) === 0);
    const files = this.ATTACHMENTS.rows.map(({ USER_FILE, CONTENT_TYPE, FILE_DATA }) => ({
      USER_FILE,
      CONTENT_TYPE,
      FILE_DATA,
    }));
    // Description and comment are set after the filter, so they go out even when blank; pruneNil
    // drops missing values but keeps an empty text.
    return pruneNil({
      ...Object.fromEntries(Object.entries(this.formatFor('C')).filter(([name]) => isGiven(name))),
      ACTIVITY_DESCRIPTION: this.ACTIVITY_DESCRIPTION,
      ...this.#lists,
      comment: this.#comment,
      attachments: files.length ? JSON.stringify(files) : undefined,
    });
  }

  /** What `update` is asked with; null when nothing has changed. */
  get updateBody() {
    const { created, updated, removed } = this.COMMENTS.changes;
    // A new row counts once it has text, so the blank row that the edit page may start with
    // doesn't pass for a change. An edited or removed row counts in any case.
    const hasComment = created.some((row) => row.DESCRIPTION) || updated.length > 0 || removed.length > 0;
    // The comment goes as a whole and not as its new part: with 'a' saved and 'b' added, 'a\nb' is
    // sent.
    const changed = pruneNil({
      ...this.formatFor('U', { changesOnly: true }),
      ...this.#lists,
      comment: hasComment ? this.#comment : undefined,
    });
    // The number is added after the test for changes; put in earlier, it would keep the body from
    // being empty, and null could not come out.
    return Object.keys(changed).length ? { ...changed, ACTIVITY_CTL_NO: this.ACTIVITY_CTL_NO } : null;
  }

  get #lists() {
    return { assignees: changesOf(this.CHILDREN), prodGrps: changesOf(this.PRODUCT_GROUPS) };
  }

  get #comment() {
    const texts = this.COMMENTS.rows.map(({ DESCRIPTION }) => DESCRIPTION);
    // A line break is set once there is text before it: '' and 'a' give 'a', 'a' and 'b' give
    // 'a\nb'. No rows give an empty text.
    return texts.reduce((all, each) => (all ? `${all}\n${each}` : each), '');
  }
}
