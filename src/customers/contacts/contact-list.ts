/*
 * Shows the contacts of one account or lead, searchable by name, and lets people add, edit and
 * remove them. Adding and editing both open a ContactPage in the current tab and pass its `saved`
 * on as an event of the list; removing asks first, then takes the row out of the store. What is
 * offered depends on the user's right and on the list's own `readOnly`.
 */
import { user } from '../../data/session/current';
import type { Action } from '../../components/actions';
import { reached } from '../../components/displays/contact';
import { FormFooter } from '../../components/fields';
import { List } from '../../components/list/list';
import { pages } from '../../components/pages';
import { submit } from '../../components/submit';
import { bindings, create, define, element, html, nothing } from '../../foundation/component';
import { Contact, Contacts } from '../records/contact';
import { ContactPage } from './contact-page';
import { deleteContact } from './send-contact';

/** The people of an account or a lead, whichever its `params` name. */
export class ContactList extends define(List<Contact>, {
  type: 'customer_list_contacts',
  settings: {
    title: 'Contacts',
    store: Contacts,
    loadOnPainted: true,
    disableTap: true,
    customerName: '',
    /** Nobody is added or removed here. */
    readOnly: false,
  },
  events: {} as { contact_added: []; contact_changed: []; contact_removed: [contact: Contact] },
  eConfig: {
    pullRefresh: true,
    rowSearch: { placeholder: 'Search Contacts', searched: ['CONTACT_NAME'] },
    footer: element(FormFooter, { btnCancel: null }),
  },
}) {
  static bindings = bindings<ContactList>({
    subTitle: (me) => me.getCustomerName(),
    // Read within the binding, so that rows already on screen get "Remove" as soon as the user
    // gets the right.
    swipeActions: (me) => me.#actions,
    footer: {
      when: (me) => me.mayChange,
      btnSave: (me) => ({ text: 'Add Contact', handler: () => me.addContact() }),
    },
  });

  get mayChange() {
    return !this.getReadOnly() && user.hasAccess('editCustomerContacts');
  }

  /**
   * "Edit" is there for readers too, because the form that it opens is read-only without the
   * right. The list's `readOnly` doesn't reach that page; it only takes "Remove" and the footer
   * away.
   */
  get #actions(): readonly Action<Contact>[] {
    const edit: Action<Contact> = {
      text: 'Edit',
      icon: 'pencil-alt',
      handler: (contact) => this.editContact(contact),
    };
    const remove: Action<Contact> = {
      text: 'Remove',
      icon: 'trash-alt',
      kind: 'stop',
      handler: (contact) => this.removeContact(contact),
    };
    return this.mayChange ? [edit, remove] : [edit];
  }

  protected override classOf() {
    return 'top';
  }

  /**
   * A contact without a name still gets a row, as "No Name" in a softer style. An empty
   * description or type takes up no line.
   */
  protected override row(contact: Contact) {
    const { CONTACT_NAME, PRI_SEC_CD_DESC, DESCRIPTION, CONTACT_TYPE_DESC } = contact;
    const { CONTACT_PHONE_NO, CONTACT_INTNET_ID } = contact;
    return html`<span class="main"
      ><span class=${CONTACT_NAME ? 'name' : 'name soft'}>${CONTACT_NAME || 'No Name'}</span
      ><span class="amount per">${PRI_SEC_CD_DESC}</span>${[DESCRIPTION, CONTACT_TYPE_DESC].map((text) =>
        text ? html`<span class="small">${text}</span>` : nothing,
      )}${reached(CONTACT_PHONE_NO, CONTACT_INTNET_ID)}</span
    >`;
  }

  addContact() {
    this.showAll();
    // The new contact belongs to whatever the list was loaded for: location and customer number
    // for an account, LEAD_ID for a lead. What the params don't name stays undefined.
    const { TQ_LOC, CUSTOMER_NO, LEAD_ID } = this.getStore()!.params as Partial<Contact>;
    const contact = new Contact({ TQ_LOC, CUSTOMER_NO, LEAD_ID });
    return this.#open({ title: 'Create Contact', contact }, 'contact_added');
  }

  editContact(contact: Contact) {
    return this.#open({ title: 'Update Contact', contact }, 'contact_changed');
  }

  /**
   * The page only says `saved`; the second argument decides under which name the list's listeners
   * hear of it.
   */
  #open(given: { title: string; contact: Contact }, saved: 'contact_added' | 'contact_changed') {
    const page = create(ContactPage, { ...given, customerName: this.getCustomerName() });
    page.on('saved', () => void this.fire(saved));
    return pages.addItemToTab(page);
  }

  async removeContact(contact: Contact) {
    const isRemoved = await submit({
      confirm: { title: 'Remove Contact', message: 'Are you sure you want to remove this contact?' },
      send: () => deleteContact(contact),
      // Until the list has loaded again, people would remove them a second time.
      saved: () => this.getStore()?.removeSame(contact),
      done: 'The contact was succesfully removed.',
    });
    // The list may have been closed while the server was answering; then nobody is told.
    if (isRemoved && !this.isEnded) this.fire('contact_removed', contact);
  }
}
