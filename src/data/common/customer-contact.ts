/*
 * Describes the contact persons of a customer and loads them from the server, with an id put
 * together from branch, customer and sequence number.
 */
import { toProperCase } from '../../foundation/text';
import * as server from '../operations';
import { date, each, flag, number, record, text } from '../record';
import { serverSource } from '../request/server-source';
import { store } from '../store';

/** A person at a customer of a branch. */
export class Contact extends record('customer contact', {
  ...each(text(), ['CONTACT_FAX_NO', 'CONTACT_INTNET_ID', 'CONTACT_PHONE_NO', 'CONTACT_TYPE']),
  /** A mobile phone's number. */
  CONTACT_PAGER_NO: text({ mapping: 'CONTACT_PAGE_NO' }),
  CONTACT_NAME: text({ convert: toProperCase }),
  ...each(date('Y-m-d H:i:s.u'), ['CREATION_TMSTMP', 'LAST_UPD_TMSTMP']),
  ...each(text(), [
    'CREATION_USERID',
    'LAST_UPD_USERID',
    'CUSTOMER_NO',
    'DESCRIPTION',
    'TQ_LOC',
    'PHONE_EXT',
  ]),
  PRI_SEC_CD: text(),
  /** Counts within the customer; new ones have none. */
  SEQUENCE_NO: number({ allowNull: true }),
  ...each(flag(), ['CATALOG_CONTACT', 'VALIDATE_FLAG']),
}) {
  /**
   * For branch T1, customer 200 and sequence 3 this is "T1200-3". A new contact has no sequence
   * number and gets "T1200-", so new contacts of one customer share the same id.
   */
  get CONTACT_ID() {
    return `${this.TQ_LOC}${this.CUSTOMER_NO}-${this.SEQUENCE_NO ?? ''}`;
  }
}

export const Contacts = store({
  model: Contact,
  source: serverSource(server.customerContacts),
});
