/*
 * Saves and deletes the people of an account, with a check before an existing record is touched. A
 * contact without a SEQUENCE_NO goes through sendNew, which also gets a way to look the person up
 * afterwards; any other is sent only once isSomebodyElse has said no. A refusal comes back as
 * success false and no update is sent.
 */
import type { Values } from '../../data/request/operation';
import type { RequestOptions } from '../../data/request/request';
import type { ServiceOptions } from '../../data/request/service';
import { isSomebodyElse } from '../../components/catch-up';
import { findPerson } from '../../components/find-created';
import { sendNew } from '../../components/send-new';
import { contacts, customerContact } from '../operations';
import type { Contact } from '../records/contact';

/** Whose contact it is. */
const accountOf = ({ TQ_LOC, CUSTOMER_NO, LEAD_ID }: Contact) => ({ TQ_LOC, CUSTOMER_NO, LEAD_ID });

/** Without an answer the people of the account say whether somebody is among them by now. */
function findAdded(added: Contact) {
  const account = accountOf(added);
  const find = findPerson(contacts, account, added);
  return async (options: RequestOptions) => {
    const found = await find(options);
    // A number such as 3 becomes '3', the type that the reply of saveContact declares; when nobody
    // is found, the empty result passes through as it is.
    return found && { ...account, SEQUENCE_NO: String(found.SEQUENCE_NO) };
  };
}

/** Adds a person to an account, or corrects one. */
export async function sendContact(edited: Contact, failureMessage: string, given: Values = {}) {
  // Later spreads win: a value in given replaces the contact's own field of that name, and
  // failureMessage replaces one in options.
  const send = (options: ServiceOptions = {}) =>
    customerContact.saveContact({ ...edited.fetchServerData(), ...given }, { ...options, failureMessage });
  // Only null counts as new; an empty string would go on to the check below.
  if (edited.SEQUENCE_NO === null) return sendNew('contact', edited, send, findAdded(edited));
  return (await isSomebodyElse(edited, contacts, accountOf(edited))) ? { success: false } : send();
}

export async function deleteContact(contact: Contact) {
  const { CUSTOMER_NO: customerNo, TQ_LOC: tqLoc, LEAD_ID: leadId, SEQUENCE_NO: seqNo } = contact;
  // The await matters, since a promise is truthy by itself and would turn down every deletion.
  if (await isSomebodyElse(contact, contacts, accountOf(contact))) return { success: false };
  return customerContact.deleteContact({ customerNo, tqLoc, leadId, seqNo });
}
