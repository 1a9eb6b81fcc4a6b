/*
 * Describes an activity of an opportunity, how it is read, and what is sent when it is created or
 * changed. Creating sends every field that persists, updating only the changed ones with the key.
 * The store of activities loads by itself.
 */
import { any, date, each, number, record, text } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { failureMessage } from '../../data/request/service';
import { store } from '../../data/store';
import { dashed, toProperCase } from '../../foundation/text';
import { taskDetail, taskList } from '../operations';

/**
 * Each part is optional, as the entries are taken over just as the server sends them.
 */
export interface HistoryEntry {
  readonly SOURCE?: string;
  readonly ACTION?: string;
  readonly TASK_ID?: string;
  readonly USERID?: string;
  readonly AUDIT_TMPSTMP?: string;
}

/**
 * Keeps what only the server writes out of both bodies.
 */
const local = { persist: false };

/** An activity of an opportunity. */
export class Task extends record(
  'opportunity task',
  {
    ...each(text(), ['TASK_ID', 'TASK_DESCRIPTION', 'NOTES', 'PARENT_TASK_ID', 'PREDECESSOR']),
    /** "X" removed, "C" complete, anything else open. */
    ...each(text(), ['STATUS', 'STATUS_REASON', 'TASK_RECURRENCE', 'TASK_RECURRENCE_WK_ON']),
    ASSIGNED_TO: text({ convert: toProperCase }),
    ACTUAL_START: date('Y-m-d H:i:s.u'),
    ...each(date('Y-m-d'), ['ESTIMATED_START', 'ESTIMATED_FINISH', 'TASK_RECURRENCE_RANGE_START']),
    ESTIMATED_SAVINGS: number({ allowNull: true }),
    ...each(number(), ['PERCENT_COMPLETE', 'TASK_RECURRENCE_RANGE_END', 'TASK_RECURRENCE_WK_CNT']),
    ATTACH_CNT: number(local),
    /** The server writes these two in two ways. */
    TASK_HISTORY: any<readonly HistoryEntry[]>({
      ...local,
      default: [],
      // An empty `taskHistory` still wins over `TASK_HISTORY`, since an empty array is truthy.
      mapping: (row) => row.taskHistory || row.TASK_HISTORY,
    }),
    ATTACHMENT_CONTROL_NO: text({
      ...local,
      // Here an empty text falls through to the second spelling.
      mapping: (row) => row.ATTACHMENT_CTL_NO || row.ATTACHMENT_CONTROL_NO,
    }),
  },
  { idProperty: 'TASK_ID', source: serverSource(taskDetail, { failureMessage }) },
) {
  get TASK_DISPLAY() {
    return dashed(this.TASK_ID, this.TASK_DESCRIPTION);
  }

  get statusText() {
    // A status that is empty or unknown finds no entry and so reads "Open".
    return { X: 'Removed', C: 'Complete' }[this.STATUS] ?? 'Open';
  }

  /**
   * `TASK_DISPLAY` is a getter and no field, so `getData` doesn't bring it along.
   */
  createBody(): Record<string, unknown> {
    return { ...this.getData({ persist: true, serialize: true }), TASK_DISPLAY: this.TASK_DISPLAY };
  }

  /**
   * The key doesn't change and would be missing among the changes, so it is put in by hand.
   */
  updateBody(): Record<string, unknown> {
    return { TASK_ID: this.TASK_ID, ...this.getData({ persist: true, serialize: true, changes: true }) };
  }
}

export const Tasks = store({ model: Task, source: serverSource(taskList), autoLoad: true });
