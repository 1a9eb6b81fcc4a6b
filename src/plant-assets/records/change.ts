import { any, number, record, text } from '../../data/record';
import type { Change, Entry, SaveAction, Values } from '../sync/change-log';
import { joined, PlantRecord, siteOfOwner } from './fields';

interface Unanswered {
  readonly creation: Entry | null;
  readonly sent: readonly Values[];
}

/** The line of the change log that tells of one record. */
export class ModifiedRecord extends record(
  'plant modified record',
  {
    id: joined(['RECORD_TYPE', 'RECORD_ID'], (each) => `${each.RECORD_TYPE}-${each.RECORD_ID}`),
    RECORD_TYPE: text(),
    RECORD_ID: text(),
    COMMITTED_ACTION: text(),
    COMMITTED_CHANGES: any<Values>({ default: () => ({}) }),
    /** What an application before this one had on its way when it ended. */
    STAGED_ACTION: text(),
    STAGED_CHANGES: any<Values>({ default: () => ({}) }),
    TIMESTAMP: number({ allowNull: true }),
    UNANSWERED: any<Unanswered | null>(),
    ...siteOfOwner,
  },
  { base: PlantRecord },
) {
  /** The same for the functions of the change log. */
  get change(): Change {
    const { COMMITTED_ACTION, STAGED_ACTION, COMMITTED_CHANGES, STAGED_CHANGES, UNANSWERED } = this;
    const isStillNew = COMMITTED_ACTION === 'create' && STAGED_ACTION === 'update';
    const isLast = COMMITTED_ACTION === 'delete' || isStillNew || !STAGED_ACTION;
    return {
      action: ((isLast ? COMMITTED_ACTION : STAGED_ACTION) || 'update') as SaveAction,
      before: { ...STAGED_CHANGES, ...COMMITTED_CHANGES },
      timestamp: this.TIMESTAMP ?? 0,
      creation: UNANSWERED?.creation ?? null,
      sent: UNANSWERED?.sent ?? [],
    };
  }

  /** As values of a line. */
  static valuesOf({ action, before, timestamp, creation, sent }: Change) {
    return {
      COMMITTED_ACTION: action,
      COMMITTED_CHANGES: before,
      STAGED_ACTION: '',
      STAGED_CHANGES: {},
      TIMESTAMP: timestamp,
      UNANSWERED: creation || sent.length ? { creation, sent } : null,
    };
  }
}
