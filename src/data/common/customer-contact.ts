import { toProperCase } from '../../foundation/text';
import * as server from '../operations';
import { date, each, flag, record, text } from '../record';
import { serverSource } from '../request/server-source';
import { store } from '../store';

/** A person at a customer of a branch. */
export class Contact extends record('customer contact', {
  ...each(text(), [
    'CONTACT_FAX_NO',
    'CONTACT_INTNET_ID',
    'CONTACT_PAGE_NO',
    'CONTACT_PHONE_NO',
    'CONTACT_TYPE',
  ]),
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
  ...each(text(), ['PRI_SEC_CD', 'SEQUENCE_NO']),
  ...each(flag(), ['CATALOG_CONTACT', 'VALIDATE_FLAG']),
}) {
  get CONTACT_ID() {
    return `${this.TQ_LOC}${this.CUSTOMER_NO}-${this.SEQUENCE_NO}`;
  }
}

export const Contacts = store({
  model: Contact,
  source: serverSource(server.customerContacts),
});
