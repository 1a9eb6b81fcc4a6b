/*
 * Lets staff choose the customer and the contact of the order. The fields show what the order
 * holds, and a chosen customer passes through #take, which asks for consent where needed and has
 * the order changed. If that doesn't happen, the field is set back to the order's customer.
 * Contact and email follow from the order in the same way.
 */
import { Local } from '../../../../data/common/customer-summary';
import { notice } from '../../../../data/request/notice';
import { fastFind } from '../../../../components/lookups';
import { ContactSelector } from '../../../../customers/contacts/contact-selector';
import { bindings, Container, define, Display, element, html } from '../../../../foundation/component';
import { peek } from '../../../../foundation/reactive';
import { order } from '../../../current';
import { contactOf } from '../header/confirmation-form';
import { OrderStep } from './order-step';

/**
 * Asked only when the order already has a customer; the first one is taken without a question.
 */
const changing = {
  title: 'Changing Customer',
  message: 'Changing the customer will cause pricing to change. Do you wish to continue?',
};

class PricingNote extends define(Display, { type: 'om_display_pricing_note' }) {
  static css = 'small soft';
  override template() {
    return html`* If you change your customer, pricing will change.`;
  }
}

class ContactEmail extends define(Display, { type: 'om_display_contact_email' }) {
  override template(address: string) {
    return html`<span class="soft small">Email</span>
      <div>${address}</div>`;
  }
}

/** For whom the order is; another customer pays other prices at once. */
export class CustomerStep extends define(OrderStep, {
  type: 'om_page_int_customer_info',
  settings: { title: 'Customer Info' },
  eConfig: {
    fields: element(Container, { cls: 'form' }),
    selCustomer: element(fastFind.Customer, {
      label: 'Customer',
      localPlaceholder: 'Select Customer',
      errorName: 'Customer',
      required: true,
      selType: null,
    }),
    note: element(PricingNote),
    selContact: element(ContactSelector, {
      label: 'Contact',
      placeholder: 'Select Contact',
      errorName: 'Contact',
      required: true,
    }),
    email: element(ContactEmail),
  },
  eLayout: [{ name: 'fields', children: ['selCustomer', 'note', 'selContact', 'email'] }, '...'],
}) {
  static bindings = bindings<CustomerStep>({
    selCustomer: { selection: (me) => me.customer },
    selContact: contactOf((me) => me.order),
    // Nobody can say yet whether the contact is missing.
    btnContinue: { disabled: (me) => !!me.order.customerContacts?.isAwaited },
    email: {
      // Without a contact the whole email block is left out, not shown empty.
      when: (me) => !!me.order.orderContact,
      data: (me) => me.order.orderContact?.CONTACT_INTNET_ID,
    },
  });

  /** The order's customer, as a search would find them. */
  get customer(): Local | null {
    // Gives null while the order has no customer number. Once it has one, order.customer must be
    // there too, since the location is read from it unchecked.
    const { shipToCustNo: CUSTOMER_NO, customer, customerName: CUSTOMER_NAME } = this.order;
    return CUSTOMER_NO ? new Local({ CUSTOMER_NO, TQ_LOC: customer!.tqLoc, CUSTOMER_NAME }) : null;
  }

  protected override ready() {
    super.ready();
    // Anything but a Local is ignored, including an emptied field, so clearing the field doesn't
    // take the customer off the order.
    this.getSelCustomer()!.on('select', (_field, [found]) => {
      if (found instanceof Local) void this.#take(found);
    });
  }

  /**
   * Both number and location decide whether it is the same customer: number 100 at another
   * location counts as a change and is asked about. Choosing the present customer again ends here,
   * without a question or a request.
   */
  async #take({ TQ_LOC, CUSTOMER_NO }: Local) {
    const known = peek(() => this.customer);
    if (known?.CUSTOMER_NO === CUSTOMER_NO && known.TQ_LOC === TQ_LOC) return;
    const isWanted = !known || (await notice.confirm(changing));
    if (isWanted) {
      // The request is silent, so an error message that comes back with it is shown here.
      const { success, errorMsg } = await order.setOrderCustomer(TQ_LOC, CUSTOMER_NO, { silent: true });
      if (success) return;
      // Of a failed request the person has been told already.
      if (errorMsg) void notice.alert({ title: 'Error', message: errorMsg });
    }
    // Reached when the person declined or the change failed. The field still shows the customer
    // that was picked, which the order doesn't have, so it goes back to the order's own, or to
    // none.
    this.getSelCustomer()?.setSelection(peek(() => this.customer));
  }
}
