import { session, user } from '../../data/session/current';
import { Tray } from '../../components/panels/tray';
import { submit } from '../../components/submit';
import { bindings, define, element } from '../../foundation/component';
import { Contact } from '../records/contact';
import { ContactInfo } from './contact-form';
import { sendContact } from './send-contact';

/** Adds a person to an account, or corrects one, without leaving the page. */
export class ContactTray extends define(Tray, {
  type: 'customer_panel_add_contact',
  settings: {
    title: 'Create Contact',
    tqLoc: '',
    customerNo: '',
    /** Whom it corrects, or with what a new one begins. */
    contactData: null as Contact | object | null,
  },
  events: {} as {
    /** With the contact as it was saved, and as the next list has it. */
    save_successful: [contact: Contact];
    /** They may have been saved all the same. */
    unanswered: [];
  },
  eConfig: { form: element(ContactInfo) },
  eLayout: ['...', 'form'],
}) {
  static bindings = bindings<ContactTray>({
    form: { original: (me) => me.original },
    btnSave: { when: () => user.hasAccess('editCustomerContacts') },
  });

  get original(): Contact {
    const data = this.getContactData();
    if (data instanceof Contact) return data;
    return new Contact({ TQ_LOC: this.getTqLoc(), CUSTOMER_NO: this.getCustomerNo(), ...data });
  }

  protected override save() {
    return submit({
      form: this.getForm()!,
      send: async (edited) => {
        const outcome = await sendContact(edited, 'There was a problem creating the contact.', {
          overridePhoneValidation: session.env === 'BRELDA' ? 'Y' : '',
        });
        if ('fate' in outcome && outcome.fate === 'unknown') this.fire('unanswered');
        return outcome;
      },
      made: (saved) => saved,
      saved: () => this.fire('save_successful', this.getForm()!.getOriginal()!),
    });
  }
}
