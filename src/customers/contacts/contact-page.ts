/*
 * Wraps the contact form in a page with a footer, for new and existing contacts alike; whoever
 * opens it supplies the title and the contact. Saving hands the form to `submit`, which sends it
 * through `sendContact`, fires `saved` and leaves the page.
 */
import { user } from '../../data/session/current';
import { FormFooter } from '../../components/fields';
import { submit } from '../../components/submit';
import { bindings, Container, define, element } from '../../foundation/component';
import type { Contact } from '../records/contact';
import { ContactInfo } from './contact-form';
import { sendContact } from './send-contact';

/** Adds a person to an account or a lead, or corrects one. */
export class ContactPage extends define(Container, {
  type: 'customer_page_contact',
  settings: {
    title: 'Create Contact',
    scrollable: true,
    /** Edited as a copy. */
    contact: null as Contact | null,
    customerName: '',
  },
  events: {} as { saved: [] },
  eConfig: { form: element(ContactInfo), footer: element(FormFooter, { btnCancel: null }) },
}) {
  static bindings = bindings<ContactPage>({
    subTitle: (me) => me.getCustomerName(),
    form: { original: (me) => me.getContact() },
    footer: {
      when: () => user.hasAccess('editCustomerContacts'),
      btnSave: (me) => ({ handler: () => me.save() }),
    },
  });

  save() {
    return submit<Contact>({
      form: this.getForm()!,
      // The text introduces a failure; the server's reason may follow it.
      send: (edited) => sendContact(edited, 'There was a problem saving the contact.'),
      // What `sendContact` brings back is already a contact, so it is passed on unchanged.
      made: (saved) => saved,
      saved: () => this.fire('saved'),
      done: 'The contact was successfully saved.',
      leave: this,
    });
  }
}
