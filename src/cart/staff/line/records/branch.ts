/*
 * Describes a branch as a record of texts, with a label and a postal code derived from them, and a
 * store that reads such records from the server. Source locations hold the same record as their
 * BRANCH_INFO.
 */
import { each, record, text } from '../../../../data/record';
import { serverSource } from '../../../../data/request/server-source';
import { store } from '../../../../data/store';
import { dashed, toProperCase } from '../../../../foundation/text';
import * as server from '../../../operations';

/** A branch of the company, or another place that goods come from. */
export class Branch extends record('branch', {
  ...each(text(), ['TQ_LOC', 'SHORT_NAME', 'DIVISION', 'GROUP', 'PHONE_NO', 'FAX_NO', 'EMAIL_ADDRESS']),
  ...each(text(), ['SHIP_TO_STATE', 'SHIP_TO_ZIP', 'SHIP_TO_ZIP4', 'SHIP_TO_ZIP_NONUSA']),
  ...each(text({ convert: toProperCase }), ['DIVISION_NAME', 'GROUP_NAME', 'GEN_MANAGER', 'SHIP_TO_NAME']),
  ...each(text({ convert: toProperCase }), ['SHIP_TO_ADDR1', 'SHIP_TO_ADDR2', 'SHIP_TO_ADDR3']),
  SHIP_TO_CITY: text({ convert: toProperCase }),
}) {
  get DISPLAY() {
    return dashed(this.TQ_LOC, this.SHORT_NAME);
  }

  /** Abroad there is a code of another form. */
  get postalCode() {
    const { SHIP_TO_ZIP, SHIP_TO_ZIP4, SHIP_TO_ZIP_NONUSA } = this;
    // The foreign code goes first. Otherwise empty parts are dropped before joining, so 12345 with
    // 6789 gives 12345-6789, and 12345 alone gets no hyphen.
    return SHIP_TO_ZIP_NONUSA || [SHIP_TO_ZIP, SHIP_TO_ZIP4].filter(Boolean).join('-');
  }
}

export const Branches = store({ model: Branch, source: serverSource(server.branches), autoLoad: true });
