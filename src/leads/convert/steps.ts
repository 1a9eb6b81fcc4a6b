/*
 * Defines the two pages of the convert wizard: first the customer and its contact, then the
 * addresses. The inputs name the fields of Lead that they edit, and the nested forms take part in
 * the page that holds them. On the address page the USE_BILLING box decides whether the shipping
 * inputs are shown, and ready keeps what was typed there for when the box is cleared.
 */
import { Checkbox, Email, inputsOf, Phone, Text } from '../../components/fields';
import { fastFind } from '../../components/lookups';
import { check } from '../../data/record';
import { bindings, define, element } from '../../foundation/component';
import { areEqual } from '../../foundation/values';
import { Lead } from '../records/lead';
import { BillingAddress, ShippingAddress } from './address';

const lead = inputsOf(Lead);
/**
 * One text serves for errors and placeholder unless a second is given, as in required('Location',
 * 'Select Location').
 */
const required = (errorName: string, placeholder = errorName) => ({ errorName, placeholder, required: true });
/**
 * Compared with the trimmed name: 40 letters and a trailing blank pass, 41 letters don't.
 */
const longestName = 40;

/**
 * ConvertLead.copyOf decides the first CUSTOMER_LOC and may leave it empty on purpose, so the
 * location must not default to the current branch.
 */
class CustomerForm extends define(lead.Form, {
  type: 'leads_form_customer',
  settings: { label: 'Customer Information' },
  eConfig: {
    selLocation: lead(fastFind.Location, 'CUSTOMER_LOC', {
      ...required('Location', 'Select Location'),
      // A customer belongs to a branch.
      store: { filters: [{ property: 'PERCEIVED_USER_ROLE', value: 'BRCH' }] },
      defaultToCurrent: false,
    }),
    txtName: lead(Text, 'COMPANY_NAME', {
      ...required('Customer Name'),
      validators: [
        check(
          (name: string) => name.trim().length <= longestName,
          `The customer name can be a maximum of ${longestName} characters long.`,
        ),
      ],
    }),
  },
}) {}

class ContactForm extends define(lead.Form, {
  type: 'leads_form_contact',
  settings: { label: 'Contact Information' },
  eConfig: {
    txtContact: lead(Text, 'CONTACT_NAME', required('Contact Name')),
    selType: lead(fastFind.ValidCodes, 'CONTACT_TYPE', {
      ...required('Contact Type', 'Select Contact Type'),
      store: 'valid_codes_contact_type_codes',
    }),
    txtTitle: lead(Text, 'CONTACT_JOB_TITLE', required('Contact Job Title')),
    phPhone: lead(Phone, 'CONTACT_PHONE', required('Contact Phone')),
    phFax: lead(Phone, 'CONTACT_FAX', { placeholder: 'Contact Fax (Opt)', errorName: 'Contact Fax' }),
    txtEmail: lead(Email, 'CONTACT_EMAIL', required('Contact Email')),
  },
}) {}

export class CustomerInfo extends define(lead.Form, {
  type: 'leads_management_form_customer_info',
  eConfig: { customer: element(CustomerForm), contact: element(ContactForm) },
}) {}

export class CustomerAddress extends define(lead.Form, {
  type: 'leads_management_form_customer_address',
  eConfig: {
    billing: element(BillingAddress),
    chkBilling: lead(Checkbox, 'USE_BILLING', { label: 'Use Billing For Shipping' }),
    shipping: element(ShippingAddress),
    phPhone: lead(Phone, 'SHIP_TO_PHONE', required('Shipping Address Phone', 'Phone')),
    phFax: lead(Phone, 'SHIP_TO_FAX', { placeholder: 'Fax (Opt)', errorName: 'Shipping Address Fax' }),
  },
}) {
  static bindings = bindings<CustomerAddress>({
    shipping: { when: (me) => !me.getValue().USE_BILLING },
    phPhone: { when: (me) => !me.getValue().USE_BILLING },
    phFax: { when: (me) => !me.getValue().USE_BILLING },
  });

  /** Whoever ticks the box by mistake finds the address again that they have typed. */
  protected override ready() {
    super.ready();
    // Empty at first, so clearing a box that was ticked from the start puts nothing back.
    let typed = {};
    this.followChange(
      () => {
        const edited = this.getValue();
        // The prefix also catches SHIP_TO_PHONE and SHIP_TO_FAX, which are hidden and restored
        // with the address.
        const values = Object.entries(edited.getData()).filter(([name]) => name.startsWith('SHIP_TO_'));
        return { edited, isBilling: edited.USE_BILLING, shipping: Object.fromEntries(values) };
      },
      ({ edited, isBilling, shipping }, before) => {
        // Values are worth keeping only if the same record lost them with the tick. If the city
        // went from DALLAS to AUSTIN in that step, DALLAS is kept and comes back later. If nothing
        // changed, or another record is edited now, there is nothing to restore.
        const isSame = edited !== before.edited || areEqual(shipping, before.shipping);
        if (isBilling && !before.isBilling) typed = isSame ? {} : before.shipping;
        else if (before.isBilling && !isBilling) edited.setAny(typed);
      },
    );
  }
}
