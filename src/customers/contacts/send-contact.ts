import type { Values } from '../../data/request/operation';
import type { ServiceOptions } from '../../data/request/service';
import { catchUp, numbered } from '../../components/catch-up';
import { sendNew } from '../../components/send-new';
import { contacts, customerContact } from '../operations';
import type { Contact } from '../records/contact';

/** Adds a person to an account, or corrects one. */
export async function sendContact(edited: Contact, failureMessage: string, given: Values = {}) {
  const send = (options: ServiceOptions = {}) =>
    customerContact.saveContact({ ...edited.fetchServerData(), ...given }, { ...options, failureMessage });
  const { SEQUENCE_NO, TQ_LOC, CUSTOMER_NO, LEAD_ID } = edited;
  if (SEQUENCE_NO === null) return sendNew('contact', edited, send);
  await catchUp(edited, contacts, { TQ_LOC, CUSTOMER_NO, LEAD_ID }, numbered(SEQUENCE_NO));
  return send();
}
