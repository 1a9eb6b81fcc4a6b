import type { Values } from '../../data/request/operation';
import type { ServiceOptions } from '../../data/request/service';
import { sendNew } from '../../components/send-new';
import { customerContact } from '../operations';
import type { Contact } from '../records/contact';

/** Adds a person to an account, or corrects one. */
export function sendContact(edited: Contact, failureMessage: string, given: Values = {}) {
  const send = (options: ServiceOptions = {}) =>
    customerContact.saveContact({ ...edited.fetchServerData(), ...given }, { ...options, failureMessage });
  return edited.SEQUENCE_NO === null ? sendNew('contact', edited, send) : send();
}
