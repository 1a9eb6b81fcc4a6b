import { boolean, date, record, text } from '../../data/record';
import { joined, plain, PlantRecord, siteOfOwner } from './fields';

/** A field that was changed both here and at the server. */
export class Conflict extends record(
  'plant conflict',
  {
    id: joined(
      ['RECORD_TYPE', 'RECORD_ID', 'FIELD_NAME'],
      (each) => `${each.RECORD_TYPE}-${each.RECORD_ID}-${each.FIELD_NAME}`,
    ),
    RECORD_TYPE: text(),
    RECORD_ID: text(),
    ACCEPTED_VALUE: plain({ forCreate: 'accepted' }),
    CLIENT_VALUE: plain({ forCreate: 'client' }),
    FIELD_NAME: text({ forCreate: 'name' }),
    FRIENDLY_FIELD_NAME: text(),
    /** Before it was changed here. */
    ORIGINAL_VALUE: plain({ forCreate: 'original' }),
    /** Somebody has decided. */
    RESOLVED: boolean(),
    RESOLVED_AT: date('Y-m-d H:i:s', { forCreate: 'resolvedAt' }),
    SERVER_VALUE: plain({ forCreate: 'server' }),
    ...siteOfOwner,
  },
  { base: PlantRecord },
) {
  get FIELD_DISPLAY() {
    return this.FRIENDLY_FIELD_NAME || this.FIELD_NAME;
  }
}
