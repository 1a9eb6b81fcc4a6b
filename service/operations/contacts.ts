/*
 * Reads and changes the contacts of a customer or a lead. Each call gets its list from contactsOf,
 * which hides where the two kinds are kept, and changes are made in that very list, with no
 * separate step to save them. Within a list a contact is known by its sequence, a number kept as
 * text. Reading goes through rowsOf, which names the fields for the page, and writing through
 * written, which reads them from the parameters.
 */
import { codeLists } from '../company/code-lists.ts';
import type { Company } from '../company/company.ts';
import { type Contact, findCustomer } from '../company/customers.ts';
import { type Call, GENERAL_ERROR, type Operations, page, Refusal } from '../operation.ts';

const CHANGE = ['OP_ORDER_ENTRY_UPD', 'CM_COST_SAVINGS_ADD'];

/** The people at customers and leads. */
export const contacts: Operations = {
  'customer.Contacts': {
    signedIn: true,
    required: ['TQ_LOC', 'CUSTOMER_NO'],
    answer: (call) =>
      page(
        call,
        // This one names the mobile phone in its own way.
        rowsOf(call).map(({ CONTACT_PAGER_NO, ...row }) => ({ ...row, CONTACT_PAGE_NO: CONTACT_PAGER_NO })),
      ),
  },
  'CustomerContact.List': {
    signedIn: 'ULDA',
    required: [['TQ_LOC', 'CUSTOMER_NO'], ['LEAD_ID']],
    answer: (call) => page(call, rowsOf(call)),
  },
  'CustomerContact.Update': {
    signedIn: 'ULDA',
    rights: CHANGE,
    required: ['action', 'contactName', 'phoneNo'],
    answer(call) {
      const {
        action,
        seqNo,
        overridePhoneValidation,
        tqLoc = '',
        customerNo = '',
        leadId = '',
      } = call.params;
      const all = contactsOf(call.company, call.params);
      const known = all.find(({ sequence }) => sequence === seqNo);
      // Only "Update" needs an existing contact, and any other action adds one.
      if (action === 'Update' && !known) throw new Refusal(GENERAL_ERROR, 'The contact does not exist.');
      // Runs before anything is changed, so a refused number leaves the contact as it was. The
      // caller can override it with "Y".
      if (overridePhoneValidation !== 'Y') checkPhones(call);
      // One more than the highest in use: after "1" and "3" comes "4", and an empty list starts
      // with "1". Gaps aren't filled, but the number of a deleted last contact is given out again.
      const last = Math.max(0, ...all.map(({ sequence }) => Number(sequence)));
      const saved = { ...written(call), sequence: action === 'Update' ? seqNo! : String(last + 1) };
      // Every field from written is replaced, so a parameter left out of an update empties its
      // field instead of keeping the old value.
      if (action === 'Update') Object.assign(known!, saved);
      else all.push(saved);
      const made = { SEQUENCE_NO: saved.sequence, TQ_LOC: tqLoc, CUSTOMER_NO: customerNo, LEAD_ID: leadId };
      return { updateResults: Object.entries(made).map(([key, value]) => ({ key, value })) };
    },
  },
  'CustomerContact.Delete': {
    signedIn: 'ULDA',
    rights: CHANGE,
    required: ['seqNo'],
    answer({ company, params }) {
      const all = contactsOf(company, params);
      const at = all.findIndex(({ sequence }) => sequence === params.seqNo);
      if (at < 0) throw new Refusal(GENERAL_ERROR, 'The contact does not exist.');
      // Removes it from the kept list itself. The others keep their sequence, so numbers held by a
      // page remain valid.
      all.splice(at, 1);
    },
  },
};

interface Owner {
  tqLoc?: string;
  customerNo?: string;
  leadId?: string;
}

/** The people at a lead, by its id. */
const atLeads = (_company: Company) => new Map<string, Contact[]>();

function contactsOf(company: Company, { tqLoc, customerNo, leadId }: Owner): Contact[] {
  // A lead id takes precedence over a customer, and without one the customer's own list is
  // returned.
  if (!leadId) return findCustomer(company, tqLoc, customerNo)?.contacts ?? [];
  const all = company.get(atLeads);
  const found = all.get(leadId) ?? [];
  // A list made on first use is stored right away, or a contact pushed to it would be lost after
  // the call.
  all.set(leadId, found);
  return found;
}

/**
 * A flag that was never set reads as "N". Where the row should say "Y" in that case, its caller
 * passes true by means of ??.
 */
const flag = (isSet = false) => (isSet ? 'Y' : 'N');

function rowsOf({ company, params }: Call) {
  const { TQ_LOC = '', CUSTOMER_NO = '', LEAD_ID = '' } = params;
  const all = contactsOf(company, { tqLoc: TQ_LOC, customerNo: CUSTOMER_NO, leadId: LEAD_ID });
  return all.map((contact) => ({
    TQ_LOC,
    CUSTOMER_NO,
    LEAD_ID,
    SEQUENCE_NO: contact.sequence,
    CONTACT_NAME: contact.name.toUpperCase(),
    DESCRIPTION: contact.description,
    CONTACT_TYPE: contact.type,
    CONTACT_TYPE_DESC: codeLists.CUCONTYP![contact.type] ?? '',
    PRI_SEC_CD: contact.isPrimary ? 'P' : 'S',
    PRI_SEC_CD_DESC: contact.isPrimary ? 'Primary' : 'Secondary',
    CONTACT_PHONE_NO: contact.phone,
    PHONE_EXT: contact.extension,
    CONTACT_FAX_NO: contact.fax,
    CONTACT_PAGER_NO: contact.mobile ?? '',
    CONTACT_INTNET_ID: contact.email,
    EMAIL_INVOICES: flag(contact.invoices),
    EMAIL_ORDERS: flag(contact.orders),
    MARKETING_MATERIALS: flag(contact.marketing ?? true),
    CATALOG_CONTACT: flag(contact.catalog),
    VALIDATE_FLAG: flag(contact.validated ?? true),
    CREATION_USERID: 'SALES',
    CREATION_TMSTMP: '2019-03-05 14:07:00.123456',
    LAST_UPD_USERID: 'SALES',
    LAST_UPD_TMSTMP: '2024-11-30 08:01:59.000001',
  }));
}

/**
 * The flags are on only with an exact "Y", except validated, which is on unless the page says "N".
 */
const written = ({ params }: Call) => ({
  name: params.contactName ?? '',
  description: params.desc ?? '',
  type: params.contactType ?? '',
  isPrimary: params.priSecCde === 'P',
  phone: params.phoneNo ?? '',
  extension: params.phoneExt ?? '',
  fax: params.faxNo ?? '',
  mobile: params.pagerNo ?? '',
  email: params.emailAddr ?? '',
  invoices: params.emailInvoice === 'Y',
  orders: params.emailOrder === 'Y',
  marketing: params.marketingMat === 'Y',
  catalog: params.catalogContact === 'Y',
  validated: params.validateFlag !== 'N',
});

/** No area code of the continent begins with 0 or 1. */
function checkPhones({ params }: Call) {
  for (const number of [params.phoneNo, params.faxNo, params.pagerNo]) {
    // Punctuation is dropped before the first three digits are taken: "(123) 555-0100" gives 123
    // and is refused. A number that is missing or has no digits passes.
    const area = number?.replace(/\D/g, '').slice(0, 3);
    if (area && /^[01]/.test(area)) throw new Refusal(GENERAL_ERROR, `Area Code ${area} is not valid.`);
  }
}
