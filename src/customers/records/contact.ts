/*
 * Describes the people at an account or a lead, and the store that fetches them. Rows are read
 * under the server's column names, but a contact is sent under other names, which
 * `fetchServerData` takes from the map `sent`. The sequence number matters on both ways: it tells
 * a new contact from a known one, and it ends the contact's id.
 */
import { Contact as CustomerContact } from '../../data/common/customer-contact';
import { any, bodyOf, date, each, flag, number, record, text, type Members } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { store } from '../../data/store';
import { toLower } from '../../foundation/text';
import * as server from '../operations';

/**
 * On the left the name in the request, on the right the field of the record. A new field needs an
 * entry here to be sent as well.
 */
const sent: Members<Contact> = [
  { tqLoc: 'TQ_LOC', customerNo: 'CUSTOMER_NO', leadId: 'LEAD_ID', seqNo: 'SEQUENCE_NO' },
  { contactName: 'CONTACT_NAME', contactType: 'CONTACT_TYPE', phoneNo: 'CONTACT_PHONE_NO' },
  { pagerNo: 'CONTACT_PAGER_NO', faxNo: 'CONTACT_FAX_NO', emailAddr: 'CONTACT_INTNET_ID' },
  { desc: 'DESCRIPTION', priSecCde: 'PRI_SEC_CD', validateFlag: 'VALIDATE_FLAG', phoneExt: 'PHONE_EXT' },
  { emailInvoice: 'EMAIL_INVOICES', emailOrder: 'EMAIL_ORDERS' },
  { marketingMat: 'MARKETING_MATERIALS', catalogContact: 'CATALOG_CONTACT' },
];

/** A person with whom the distributor deals, at an account or a lead. */
export class Contact extends record(
  'customer_contact',
  {
    id: any({ persist: false }),
    /** An e-mail address. */
    CONTACT_INTNET_ID: text({ convert: toLower }),
    CONTACT_TYPE: text({ default: 'B' }),
    /** "P" or "S": the first person to ask, or another one. */
    PRI_SEC_CD: text({ default: 'S' }),
    /** Whose contact it is, unless that is an account. */
    LEAD_ID: text(),
    MARKETING_MATERIALS: flag({ default: true }),
    ...each(flag(), ['EMAIL_INVOICES', 'EMAIL_ORDERS', 'TQ_INTEGRATION', 'WEB_REGISTERED']),
    ...each(text(), ['MRO_USERID', 'REPORT_DESCRIPTION', 'WEB_REGISTERED_STATUS']),
    REPORT_FORMAT_NO: number(),
    LAST_ORDER_DATE: date('Y-m-d'),
    HAS_ATTACHMENT: flag({ persist: false }),
    SORT_1: date('Y-m-d', { persist: false }),
    ...each(date('Y-m-d H:i:s.u', { persist: false }), ['CREATION_TMSTMP', 'LAST_UPD_TMSTMP']),
    ...each(text({ persist: false }), ['CONTACT_TYPE_DESC', 'PRI_SEC_CD_DESC', 'LOGO_IMAGE', 'SORT_2']),
    ...each(text({ persist: false }), ['CREATION_USERID', 'LAST_UPD_USERID']),
  },
  { base: CustomerContact },
) {
  /**
   * A contact of lead 7 with sequence number 1 has the id `7-1`, and `7-` while it has no number.
   * At an account the base class makes the id, such as `TX1100-3`.
   */
  override get CONTACT_ID() {
    return this.LEAD_ID ? `${this.LEAD_ID}-${this.SEQUENCE_NO ?? ''}` : super.CONTACT_ID;
  }

  /**
   * Null means that the server has not numbered the contact yet, so it is inserted. Flags leave as
   * letters: `MARKETING_MATERIALS` is true by default and is sent as `Y`.
   */
  fetchServerData() {
    const action = this.SEQUENCE_NO === null ? 'Insert' : 'Update';
    return { action, ...bodyOf(this, sent), overridePhoneValidation: 'N' };
  }
}

export const Contacts = store({
  model: Contact,
  source: serverSource(server.contacts),
});
