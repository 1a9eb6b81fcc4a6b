/*
 * Lets somebody choose the people of an activity, one row with a selector for each. The list holds
 * the account, and every row hands that account and the store of the list down to its form. The
 * form needs the whole store for two things: to leave out whoever another row has, and to swap its
 * own record for another. A choice is written to the records, and the bindings bring it back to
 * the selector.
 */
import { ComponentList, ListItem } from '../../components/list/component-list';
import { phoneText } from '../../components/displays/contact';
import { inputsOf } from '../../components/fields';
import { ContactSelector } from '../../customers/contacts/contact-selector';
import type { Contact } from '../../customers/records/contact';
import { bindings, define, element, html, nothing, type ElementConfig } from '../../foundation/component';
import type { Store } from '../../data/store';
import { ActivityContact } from '../records/activity';

const contact = inputsOf(ActivityContact);

/**
 * Puts a customer's contact into the field names of an activity's contact. CONTACT_ID isn't
 * copied, although both kinds of record are compared by it.
 */
const valuesOf = (chosen: Contact) => ({
  CUSTOMER_NO: chosen.CUSTOMER_NO,
  TQ_LOC: chosen.TQ_LOC,
  SEQUENCE_NO: chosen.SEQUENCE_NO,
  NAME: chosen.CONTACT_NAME,
  PHONE_NO: chosen.CONTACT_PHONE_NO,
  EMAIL: chosen.CONTACT_INTNET_ID,
});

class ContactForm extends define(contact.Form, {
  type: 'sales_plans_form_contact',
  settings: {
    /** The account whose people can be chosen. */
    tqLoc: '',
    customerNo: '',
    /** All that the activity has. */
    contacts: null as Store<ActivityContact> | null,
  },
  eConfig: {
    selContact: element(ContactSelector, {
      placeholder: 'Select Contact',
      errorName: 'Contact',
      required: true,
      clearable: false,
      validateIfTouched: true,
      pickerTpl: ({ CONTACT_NAME, CONTACT_TYPE_DESC, CONTACT_PHONE_NO }: Contact) =>
        html`<span class="main"
          ><span class="name">${CONTACT_NAME}</span>${
            CONTACT_TYPE_DESC ? html`<span>(${CONTACT_TYPE_DESC})</span>` : nothing
          }<span class="small">${phoneText(CONTACT_PHONE_NO)}</span></span
        >`,
      addContactConfig: { contactData: { CONTACT_TYPE: 'L' } },
    }),
  },
}) {
  static bindings = bindings<ContactForm>({
    selContact: {
      tqLoc: (me) => me.getTqLoc(),
      customerNo: (me) => me.getCustomerNo(),
      // The selector shows what the record says, so a choice has to reach the record to be seen.
      value: (me) => me.getValue().CONTACT_ID,
      displayValue: (me) => me.getValue().NAME,
    },
  });

  updateSelContact(field: ContactSelector | null) {
    // Without a first entry in the selection nothing happens, and the record keeps whom it has.
    field?.on('select', (_field, [chosen]) => chosen && this.#choose(chosen as Contact));
    // The filter is there only while the choices are open. It is made anew each time, because
    // other rows may have changed since.
    field?.on('expanded', () => this.#leaveOutOthers(field.getStore()));
    field?.on('collapsed', () => field.getStore()?.removeFilter('alreadySelected'));
  }

  #leaveOutOthers(store: Store<Contact> | null) {
    const own = this.getValue().CONTACT_ID;
    // With Ann and Bo in two rows, the row of Bo offers Bo and everybody else but Ann. Its own
    // contact has to be let through, as it is in this set too.
    const taken = new Set(this.getContacts()!.rows.map(({ CONTACT_ID }) => CONTACT_ID));
    store?.filter({
      id: 'alreadySelected',
      property: 'CONTACT_ID',
      filterFn: ({ CONTACT_ID }: Contact) => CONTACT_ID === own || !taken.has(CONTACT_ID),
    });
  }

  /** The server only adds and removes: another choice takes the place of one that it knows. */
  #choose(chosen: Contact) {
    const [before, contacts] = [this.getValue(), this.getContacts()!];
    // Choosing the same person again must not count as a change.
    if (chosen.CONTACT_ID === before.CONTACT_ID) return;
    // Somebody who was taken off before and is chosen again comes back as the same record, so that
    // removal and addition cancel each other out.
    const known = contacts.changes.removed.find(({ CONTACT_ID }) => CONTACT_ID === chosen.CONTACT_ID);
    // The server doesn't know a phantom yet, so its values can simply be overwritten.
    if (!known && before.phantom) {
      before.set(valuesOf(chosen));
      return;
    }
    contacts.change(() => {
      // The place has to be read before the removal, after which the record would no longer be
      // found. In a list of Ann and Bo, Cy takes the place of Bo at 1.
      const at = contacts.allRows.indexOf(before);
      contacts.remove(before);
      contacts.add(known ?? valuesOf(chosen), at);
    });
  }
}

class ContactItem extends define(ListItem, {
  type: 'sales_plans_item_contact',
  eConfig: { form: element(ContactForm) },
}) {
  static bindings = bindings<ContactItem>({
    form: {
      tqLoc: (me) => me.#list?.getTqLoc(),
      customerNo: (me) => me.#list?.getCustomerNo(),
      contacts: (me) => me.#list?.getStore(),
    },
    // One is always asked for.
    btnRemove: { when: (me) => !me.getReadOnly() && (me.#list?.getStore()?.count ?? 0) > 1 },
  });

  /**
   * The owner may be null, which is why the bindings above reach through it with question marks.
   */
  get #list() {
    return this.owner as ContactList | null;
  }
}

/** With whom somebody wants to talk at a customer. */
export class ContactList extends define(ComponentList, {
  type: 'sales_plans_list_contacts',
  settings: {
    title: 'Contacts',
    item: element(ContactItem) as ElementConfig<ListItem>,
    /** The account whose people can be chosen. */
    tqLoc: '',
    customerNo: '',
  },
  eConfig: { btnAdd: { text: 'Add Another Contact' } },
}) {}
