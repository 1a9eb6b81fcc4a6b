import { Checkbox, Email, inputsOf, Phone, YesNo } from '../../../../components/fields';
import { bindings, Bound, define, element } from '../../../../foundation/component';
import { ContactSelector } from '../../../../customers/contacts/contact-selector';
import type { Contact } from '../../../../customers/records/contact';
import { orderLists } from '../../order/order-lists';
import { StaffOrder } from '../../order/staff-order';
import { TransmittedFiles } from './transmitted-files';

const confirmation = inputsOf(StaffOrder);
const order = (me: ConfirmationForm) => me.getValue();

/**
 * Whoever empties the field chooses or adds somebody else next. The order keeps its contact until then: whom the server
 * names would come back at once, so that nobody could be added.
 */
function takeContact(to: StaffOrder, contact: Contact | null) {
  const { namedContact, orderContact, customerContacts } = to;
  const isThere = customerContacts?.allRows.some((each) => each.CONTACT_ID === orderContact?.CONTACT_ID);
  if (contact || !namedContact || !isThere) to.set({ orderContact: contact });
}

/** The person at the customer for whom the order is. */
export const contactOf = <Me>(of: (me: Me) => StaffOrder) => ({
  store: (me: Me) => of(me).customerContacts ?? undefined,
  tqLoc: (me: Me) => of(me).tqLoc,
  customerNo: (me: Me) => of(me).shipToCustNo,
  selection: new Bound<Contact | null, Me>(
    (me) => of(me).orderContact,
    (contact, me) => takeContact(of(me), contact),
  ),
});

/** Two addresses, with which a contact was saved elsewhere, keep nobody from an order of which no mail goes there. */
class ConfirmedEmail extends define(Email, { type: 'om_email_confirmation' }) {
  protected override check(value: string) {
    return this.getRequired() ? super.check(value) : [];
  }
}

/** Who gets the confirmation of an order, and how. */
export class ConfirmationForm extends define(confirmation.Form, {
  type: 'om_form_order_contact',
  settings: { isQuote: false },
  eConfig: {
    selContact: element(ContactSelector, {
      label: 'Contact Name',
      placeholder: 'Select Contact',
      errorName: 'Contact Name',
      required: true,
    }),
    txtEmail: confirmation(ConfirmedEmail, 'emailToCustomerAddress', { label: 'Email Address' }),
    txtFax: confirmation(Phone, 'faxToCustomerNumber', { label: 'Fax Number' }),
    chkEmail: confirmation(Checkbox, 'emailToCustomer', { label: 'Send Email Confirmation' }),
    chkFax: confirmation(Checkbox, 'faxToCustomer', { label: 'Send Fax Confirmation' }),
    chkAttachments: confirmation(Checkbox, 'attachmentToCustomer', { label: 'Include Attachments' }),
    files: element(TransmittedFiles),
    rdoEdi: confirmation(YesNo, 'ediAck', { label: 'Transmit via EDI?' }),
  },
}) {
  static bindings = bindings<ConfirmationForm>({
    selContact: contactOf(order),
    txtEmail: { required: (me) => order(me).emailToCustomer },
    txtFax: { required: (me) => order(me).faxToCustomer },
    files: {
      when: (me) => order(me).attachmentToCustomer,
      store: (me) => order(me).list(orderLists.attachments),
    },
    rdoEdi: { when: (me) => !me.getIsQuote() && (order(me).showEDIOrderAck || order(me).customerEDI) },
  });

  protected override ready() {
    super.ready();
    this.follow(
      () => order(this).orderContact,
      (contact) => {
        if (!contact) return;
        // They stay chosen when a colleague corrects the address by which they were found.
        order(this).set({ orderContact: contact });
        // Whom the server names has no addresses in the order yet.
        const { emailToCustomerAddress, faxToCustomerNumber } = order(this);
        if (!emailToCustomerAddress && !faxToCustomerNumber) order(this).takeAddresses(contact);
      },
    );
    // None is marked yet: a confirmation would go without them.
    this.showAfter(
      ({ attachmentToCustomer }) => attachmentToCustomer,
      () => this.getFiles()?.el,
    );
  }
}
