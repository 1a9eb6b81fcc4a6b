import { expect, test } from 'vitest';
import { CheckoutOrder } from './cart/customer/checkout/checkout-order';
import { PaymentInfoStep } from './cart/customer/checkout/payment-info-step';
import { ShippingAddressStep } from './cart/customer/checkout/shipping-address-step';
import { ShippingOptionsStep } from './cart/customer/checkout/shipping-options-step';
import type { CheckoutStep } from './cart/customer/checkout/step';
import { ConfirmationForm } from './cart/staff/entry/header/confirmation-form';
import { HeaderForm } from './cart/staff/entry/header/header-form';
import { OverrideForm } from './cart/staff/entry/header/override-form';
import { VasItemPage } from './cart/staff/entry/services/vas-item-page';
import { CustomerStep, InformationStep } from './cart/staff/entry/unlisted/steps';
import { UnlistedItem } from './cart/staff/entry/unlisted/unlisted-item';
import { OverrideAddress } from './cart/staff/order/override-address';
import { StaffOrder } from './cart/staff/order/staff-order';
import { VasItem } from './cart/staff/order/vas-items';
import { Form, Input } from './components/fields';
import { fakeServer, fakeSession } from './data/request/testing';
import type { DataRecord, Field } from './data/record';
import { type Component, Container, type Kind } from './foundation/component';
import { settle } from './foundation/reactive';
import { mount } from './foundation/testing/mount';
import { CustomerAddress, CustomerInfo } from './leads/convert/steps';
import { Lead } from './leads/records/lead';

const inputsIn = (holder: Component): Input[] =>
  holder instanceof Container
    ? holder.innerItems.flatMap((each) => [...(each instanceof Input ? [each] : []), ...inputsIn(each)])
    : [];

function another({ type }: Field, value: unknown) {
  if (type === 'boolean' || type === 'flag') return !value;
  if (type === 'date') return new Date(2031, 4, 6);
  // It is a state and a country, too.
  return type === 'string' ? 'CA' : 7;
}

/** The fields that people fill in on a page, and of which its requests tell nothing. */
function unsentOf(page: Component, requests: () => object): string[] {
  const edited = inputsIn(page).flatMap((input) => {
    const record = input.up(Form)?.getValue() as DataRecord | undefined;
    const field = record?.kind.fields.find(({ name }) => name === input.getName());
    return record && field ? [{ record, field }] : [];
  });
  expect(edited).not.toEqual([]);
  return edited.flatMap(({ record, field }) => {
    const [value, before] = [record.get(field.name), JSON.stringify(requests())];
    record.setAny({ [field.name]: another(field, value) });
    const isSent = JSON.stringify(requests()) !== before;
    record.setAny({ [field.name]: value });
    return isSent ? [] : [field.name];
  });
}

const checkout = (step: Kind<CheckoutStep>) => () => {
  const order = new CheckoutOrder({
    BILLING_USE_SHIPPING: false,
    BILLING_ADDRESS: { LINE_1: '7 Quarry Lane' },
  });
  return [mount(step, { order }), () => order.fetchOrderData()] as const;
};
const staffOrder = (form: Kind<Form<StaffOrder>>) => () => {
  const sentTo = { emailToCustomer: true, faxToCustomer: true };
  const value = new StaffOrder({ orderCtlNo: '1', shipToCustNo: '1', ...sentTo });
  return [mount(form, { value }), () => [value.fetchHeaderInfoData(), value.fetchOrderSaveData()]] as const;
};
const lead = (form: Kind<Form<Lead>>) => () => {
  const value = new Lead({ USE_BILLING: false });
  return [mount(form, { value }), () => value.getLeadConversionData()] as const;
};
function overrideAddress() {
  const value = new OverrideAddress();
  return [mount(OverrideForm, { value }), () => value.fetchServerData()] as const;
}
const unlistedItem = (step: Kind<InformationStep | CustomerStep>) => () => {
  const item = new UnlistedItem();
  return [mount(step, { item }), () => new StaffOrder().fetchAddItemData(item)] as const;
};
function orderedService() {
  const page = mount(VasItemPage, { vasItem: new VasItem() });
  return [page, () => page.getForm()!.getValue().fetchServerData()] as const;
}

/**
 * Forms whose requests name what they send. What isn't sent itself says so here: it goes with its name or with files, is
 * only kept, or decides what else is asked.
 */
const forms: readonly {
  readonly what: string;
  readonly make: () => readonly [Component, () => object];
  readonly unsent?: readonly string[];
}[] = [
  {
    what: 'where a customer’s order goes',
    make: checkout(ShippingAddressStep),
    unsent: ['CONTACT_EMAIL_CONFIRM', 'COUNTRY'],
  },
  { what: 'how a customer’s order goes', make: checkout(ShippingOptionsStep) },
  { what: 'who pays a customer’s order', make: checkout(PaymentInfoStep), unsent: ['CONTACT_NAME'] },
  { what: 'the header of an order of staff', make: staffOrder(HeaderForm) },
  {
    what: 'the confirmation of an order of staff',
    make: staffOrder(ConfirmationForm),
    unsent: ['attachmentToCustomer'],
  },
  { what: 'another address of an order', make: overrideAddress, unsent: ['export'] },
  { what: 'a service that is ordered', make: orderedService, unsent: ['VAS_PRICE_TYPE'] },
  { what: 'an item outside the catalogue', make: unlistedItem(InformationStep) },
  { what: 'the customer’s numbers of such an item', make: unlistedItem(CustomerStep) },
  { what: 'the customer that a lead becomes', make: lead(CustomerInfo) },
  { what: 'the addresses of that customer', make: lead(CustomerAddress) },
];

test.each(forms)('what is filled in for $what is sent', ({ make, unsent = [] }) => {
  fakeSession();
  fakeServer(() => ({}));
  const [page, requests] = make();
  settle();
  expect(unsentOf(page, requests)).toEqual(unsent);
});
