/*
 * Checks for many forms that what people fill in reaches the request. An entry of the table makes
 * a page and a function that builds its requests. The test finds the inputs of the page, changes
 * the matching fields of the record one at a time and compares the requests as text before and
 * after. Fields whose change makes no difference must be exactly those that the entry lists as
 * `unsent`, so a field that is forgotten in a request fails the test. Each change is undone before
 * the next one.
 */
import { expect, test } from 'vitest';
import { MeetingPage } from './activities/edit/meeting-page';
import { Meeting } from './activities/records/meeting';
import { EditedRule } from './alerts/rule/edited-rule';
import { configurationOf, newRule, type RuleType } from './alerts/rule/rule';
import { sections as ofRule } from './alerts/rule/sections/sections';
import { ForgotUsernamePassword } from './app/account/forgot-page';
import { paramsOf, Registration } from './app/account/registration/registration';
import { RegistrationForm } from './app/account/registration/registration-form';
import { CheckoutOrder } from './cart/customer/checkout/checkout-order';
import { PaymentInfoStep } from './cart/customer/checkout/payment-info-step';
import { ShippingAddressStep } from './cart/customer/checkout/shipping-address-step';
import { ShippingOptionsStep } from './cart/customer/checkout/shipping-options-step';
import type { CheckoutStep } from './cart/customer/checkout/step';
import { UserAddress } from './cart/customer/checkout/user-address';
import { ConfirmationForm } from './cart/staff/entry/header/confirmation-form';
import { HeaderForm } from './cart/staff/entry/header/header-form';
import { OverrideForm } from './cart/staff/entry/header/override-form';
import { VasItemPage } from './cart/staff/entry/services/vas-item-page';
import { CustomerStep, InformationStep } from './cart/staff/entry/unlisted/steps';
import { UnlistedItem } from './cart/staff/entry/unlisted/unlisted-item';
import { SourcingInfoPage } from './cart/staff/line/sourcing/sourcing-info-page';
import { OrderLine } from './cart/staff/order/order-line';
import { OverrideAddress } from './cart/staff/order/override-address';
import { StaffOrder } from './cart/staff/order/staff-order';
import { VasItem } from './cart/staff/order/vas-items';
import { Form, type FormFooter, Input, Radio, Select } from './components/fields';
import { Notebook } from './components/notebooks/notebook-page';
import { Sections } from './components/sections';
import { EmailPage } from './counts/page/email-page';
import { ManualItemForm } from './counts/page/manual-item-form';
import { PLAN } from './counts/kinds';
import { Group } from './counts/records/group';
import { Item as CountedItem } from './counts/records/item';
import { BookAddress } from './data/common/address-book';
import { fakeServer, fakeSession, recordedNotices } from './data/request/testing';
import type { DataRecord, Field } from './data/record';
import { type Component, Container, type Given, type Kind } from './foundation/component';
import { settle } from './foundation/reactive';
import { mount } from './foundation/testing/mount';
import { CommentPage, QuotePage } from './information/contact/contact-forms';
import { Feedback } from './information/feedback/feedback-page';
import { CustomerAddress, CustomerInfo } from './leads/convert/steps';
import { EditLead } from './leads/edit/edit-lead';
import { Lead } from './leads/records/lead';
import { AddAttendeePage } from './meetings/admin/add-attendee';
import { Meeting as CompanyMeeting } from './meetings/records/meeting';
import { Opportunity } from './pipeline/records/opportunity';
import * as ofOpportunity from './pipeline/sections/sections';
import { NewAssetInfo } from './plant-assets/forms/asset-forms';
import * as ofPlant from './plant-assets/forms/forms';
import { type KindName, kinds } from './plant-assets/kinds';
import { PlantSite } from './plant-assets/plant-site';
import { Site } from './plant-assets/records/site';
import { ScheduleForm } from './plans/activity/schedule-form';
import { Schedule, scheduleTypes } from './plans/records/schedule';
import { FeedbackForm } from './products/detail/feedback-form';
import { Product } from './products/records/product';
import { Item as Saving } from './savings/records/item';
import { ItemInformation } from './savings/wizard/item-information';

/** Sections are edited on pages of their own, each with its form. */
const formsOf = (holder: Container) =>
  holder instanceof Sections
    ? holder.getSections().map(({ form: { kind, given } }) => {
        // The forms share the holder's own record and no copy, so an edit in one of them shows in
        // the requests that are built from that record.
        const value = holder.getRecord();
        return mount(kind as Kind<Form>, { ...given, value } as object);
      })
    : [];

/**
 * Walks down through containers and the forms of sections. An input is added by the container that
 * holds it, and is searched as well, as it may be a container itself.
 */
function inputsIn(holder: Component): Input[] {
  if (!(holder instanceof Container)) return [];
  const forms = formsOf(holder);
  // Pending updates run first, as items that follow from bindings might otherwise be missing from
  // the list.
  settle();
  return [...holder.innerItems, ...forms].flatMap((each) => [
    ...(each instanceof Input ? [each] : []),
    ...inputsIn(each),
  ]);
}

/** Two values that a field takes. */
function valuesFor({ name, type }: Field, input: Input): readonly unknown[] {
  // A choice takes one of its own options, however many there are. Without a list of options it
  // falls through to the values by type below.
  if (input instanceof Select || input instanceof Radio) {
    const options = input.getOptions();
    if (options) return options.map(({ value }) => value);
  }
  if (type !== 'string') return [7, 8];
  if (/mail/i.test(name)) return ['ada@mill.example', 'ida@mill.example'];
  if (/phone/i.test(name)) return ['4285550198', '4285550199'];
  // It is a state and a country, too.
  return ['CA', 'MX'];
}

/**
 * Gives a value that differs from the present one, and does so again when called on its own
 * result. A date that is empty becomes 6 May 2031 and then 7 May; an empty string becomes 'CA' and
 * then 'MX'.
 */
function another(field: Field, value: unknown, input: Input) {
  if (field.type === 'boolean' || field.type === 'flag') return !value;
  if (field.type === 'date') return new Date(2031, 4, value ? 7 : 6);
  // A filled list is emptied and an empty one gets a single blank entry, so the change shows in
  // either case.
  if (Array.isArray(value)) return value.length ? [] : [{}];
  return valuesFor(field, input).find((each) => each !== value);
}

/**
 * Pairs an input with the field of the same name in the record of the form above it. Inputs
 * outside a form, or whose name the record doesn't know, are left out, as there is nothing to
 * compare for them.
 */
const editsIn = (page: Component) =>
  inputsIn(page).flatMap((input) => {
    const record = input.up(Form)?.getValue() as DataRecord | undefined;
    const field = record?.kind.fields.find(({ name }) => name === input.getName());
    if (!record || !field) return [];
    // The present value is read when the change is made, not when the list is built. `sends`
    // relies on this: it changes everything once to fill the page in, and the test then changes
    // the fields again.
    const change = () => void record.setAny({ [field.name]: another(field, record.get(field.name), input) });
    return [{ record, name: field.name, change }];
  });

/** The fields that people fill in on a page, and of which its requests tell nothing. */
async function unsentOf(page: Component, requests: () => unknown): Promise<string[]> {
  const edits = editsIn(page);
  // Without this, a page on which no input is found would pass, as nothing would be unsent.
  expect(edits).not.toEqual([]);
  // Comparing text covers nested data at once. The `await` lets an entry give its requests
  // directly or as a promise.
  const sent = async () => JSON.stringify(await requests());
  const before = await sent();
  const unsent: string[] = [];
  for (const { record, name, change } of edits) {
    const value = record.get(name);
    change();
    // Names are gathered in the order of the inputs on the page, and a field with two inputs that
    // isn't sent would be named twice. The `unsent` lists have to match that.
    if ((await sent()) === before) unsent.push(name);
    record.setAny({ [name]: value });
    // Whatever stayed different would make the next one seem to be sent.
    expect(await sent()).toBe(before);
  }
  return unsent;
}

/** A form of a record that says itself what is sent. */
const edits =
  <Edited extends DataRecord>(
    form: Kind<Form<Edited>>,
    make: () => Edited,
    requests: (of: Edited) => unknown,
  ) =>
  () => {
    // One record serves the form and the requests: the test edits it through the form's value, and
    // `requests` reads the same object.
    const value = make();
    return [mount(form, { value } as object), () => requests(value)] as const;
  };

/** The same of the sections of a record. */
const sections =
  <Edited extends DataRecord>(all: object, make: () => Edited, requests: (of: Edited) => unknown) =>
  () => {
    const record = make();
    return [mount(Sections, { record, sections: Object.values(all) }), () => requests(record)] as const;
  };

/** A page that sends what stands in it to a service, once everything is filled in. */
const sends =
  <Page extends Component & { getFooter(): FormFooter | null }>(
    service: string,
    kind: Kind<Page>,
    given: () => Given<Page['$settings']> = () => ({}),
  ) =>
  () => {
    // This server takes the place of the one that the test has set up, since `make` runs later. It
    // reports no success, so the page isn't done after the first request and can send again for
    // each field.
    const { sent } = fakeServer(() => ({ success: false }));
    const page = mount(kind, given());
    settle();
    // The page must be complete before its first request, as one that lacks something might send
    // nothing. The edits are changes to the record, so they are settled before the button is used.
    for (const { change } of editsIn(page)) change();
    settle();
    const save = page.getFooter()!.getBtnSave()!;
    const requests = async () => {
      // The array is emptied in place because the fake server goes on adding to this very one.
      sent.length = 0;
      await save.getHandler()!(save);
      // Lists may still be on their way.
      const own = sent.filter(({ name }) => name.startsWith(`${service}.`));
      // Exactly one request of the service has to go out. If the page refused to save, there would
      // be none, and the test fails here instead of comparing two empty lists.
      expect(own).toHaveLength(1);
      return own.map(({ name, fields }) => [name, fields]);
    };
    return [page, requests] as const;
  };

/**
 * The order doesn't use the shipping address for billing and has a billing address of its own, so
 * the two can be told apart in what is sent. The data are built anew at each call.
 */
const checkout = (step: Kind<CheckoutStep>) => () => {
  const order = new CheckoutOrder({
    BILLING_USE_SHIPPING: false,
    BILLING_ADDRESS: { LINE_1: '7 Quarry Lane' },
  });
  return [mount(step, { order }), () => order.fetchOrderData()] as const;
};
/**
 * A field counts as sent if it shows in either of the two bodies. Mail and fax to the customer are
 * switched on from the start.
 */
const staffOrder = (form: Kind<Form<StaffOrder>>) => () => {
  const sentTo = { emailToCustomer: true, faxToCustomer: true };
  const value = new StaffOrder({ orderCtlNo: '1', shipToCustNo: '1', ...sentTo });
  return [mount(form, { value }), () => [value.fetchHeaderInfoData(), value.fetchOrderSaveData()]] as const;
};
const lead = (form: Kind<Form<Lead>>) =>
  edits(
    form,
    () => new Lead({ USE_BILLING: false }),
    (of) => of.getLeadConversionData(),
  );
function alertRule() {
  const BASE: RuleType = { ID: 1, CATEGORY_CD: 1, FIELDS: [] };
  const CONDITIONS = [{ COMBINATOR: 'AND', CONDITIONS: [{ ID: 1, OPERATOR: 1, VALUE: '7' }] }];
  // The spread comes first, so `BASE` and `CONDITIONS` replace whatever `newRule` has put there.
  return new EditedRule({ ...newRule({ ID: '1', TYPE: 'E' }), BASE, CONDITIONS });
}
/** What is sent for a day of the month, and for a weekday of one of its weeks. */
function scheduleBodies(of: Schedule) {
  // The other variant is made from a copy, so the record under test stays as it is. As the copy is
  // taken at each call, it includes the edit that is being tried, and a field that matters to just
  // one variant still changes the pair.
  const other = of.deepClone();
  other.rule!.setAny({ SPECIFIC: !of.rule!.get('SPECIFIC') });
  return [of.bodyFor('C'), other.bodyFor('C')];
}
/** A record of a plant that keeps all levels. */
const plant =
  (form: Kind<Form>, kind: KindName, values: object = {}) =>
  () => {
    // The site has its levels switched on, and the record is added to it before its form is
    // mounted, so that the form finds both in place.
    const site = new PlantSite('1');
    const levels = {
      DEPARTMENT_MTNC_FLG: 'Y',
      PROD_LINE_MTNC_FLG: 'Y',
      MACHINE_MTNC_FLG: 'Y',
      STORE_MTNC_FLG: 'Y',
    };
    site.add('sites', [new Site({ SITE_ID: '1', ...levels })]);
    const value = new kinds[kind].model(values);
    site.add(kind, [value as never]);
    return [mount(form, { value }), () => value.formatFor('U')] as const;
  };
const overrideAddress = edits(
  OverrideForm,
  () => new OverrideAddress(),
  (of) => of.fetchServerData(),
);
const unlistedItem = (step: Kind<InformationStep | CustomerStep>) => () => {
  const item = new UnlistedItem();
  // The order is new at each call and otherwise empty, so a difference between two results can
  // come from the item alone.
  return [mount(step, { item }), () => new StaffOrder().fetchAddItemData(item)] as const;
};
function orderedService() {
  const page = mount(VasItemPage, { vasItem: new VasItem() });
  return [page, () => page.getForm()!.getValue().fetchServerData()] as const;
}

/**
 * Forms whose requests name what they send. What isn't sent itself says so here: it goes with its name or with files, is
 * only kept, follows from others, or decides what else is asked.
 */
const forms: readonly {
  readonly what: string;
  /**
   * A function, because pages may be mounted only after the test has set up session, notices and
   * server. It gives the page and what builds its requests.
   */
  readonly make: () => readonly [Component, () => unknown];
  /**
   * Left out, it means that every field found must be sent. The comparison is exact: a field that
   * starts to be sent has to leave this list.
   */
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
  {
    what: 'a registration',
    make: edits(
      RegistrationForm,
      () => new Registration({ hasTorvekAccount: true }),
      (of) => paramsOf(of.getData() as Registration['$values'], []),
    ),
  },
  ...['username', 'password'].map((forgotWhich) => ({
    what: `a forgotten ${forgotWhich}`,
    // What was forgotten is set on the form's own record before the inputs are gathered, so each
    // of the two cases is tried with what the page shows for it.
    make: () => {
      const page = mount(ForgotUsernamePassword);
      const value = page.getForm()!.getValue();
      value.set({ forgotWhich });
      return [page, () => value.getServiceParams()] as const;
    },
  })),
  {
    what: 'an address of a customer’s book',
    make: () => {
      const page = mount(UserAddress, { entry: new BookAddress() });
      return [page, () => page.getForm()!.getValue().fetchServerData()];
    },
    unsent: ['COUNTRY'],
  },
  { what: 'an alert rule', make: sections(ofRule, alertRule, (of) => configurationOf(of.asRule())) },
  {
    what: 'a cost saving',
    make: edits(
      ItemInformation,
      () => new Saving(),
      (of) => of.createBody(),
    ),
  },
  {
    what: 'an opportunity',
    make: sections(
      ofOpportunity,
      () => new Opportunity({ ASSOCIATIONS_MFR: [{}], ASSOCIATIONS_GRP: [{}] }),
      (of) => of.createBody(),
    ),
  },
  {
    what: 'a lead that is edited',
    make: () => {
      // Both lists start with one entry, so there is something to be taken out of them as well.
      const interests = { MANUFACTURERS: [{ key: '1' }], PRODUCT_GROUPS: [{ key: '1' }] };
      const page = mount(EditLead, { lead: new Lead(interests) });
      return [page, () => page.getForm()!.getValue().getCleanUpdateData()];
    },
  },
  { what: 'a message to the company', make: sends('contact', CommentPage) },
  { what: 'a request for a quote', make: sends('contact', QuotePage) },
  { what: 'feedback about the application', make: sends('feedback', Feedback) },
  {
    what: 'feedback about a product',
    make: sends('Feedback', FeedbackForm, () => ({ product: new Product({ itemNo: '1' }) })),
  },
  { what: 'a note on a document', make: sends('Notebook', Notebook) },
  {
    what: 'somebody who comes to a meeting',
    make: sends('Meeting', AddAttendeePage, () => ({ meeting: new CompanyMeeting({ id: '1' }) })),
  },
  {
    what: 'a meeting of an activity',
    make: () => {
      const meeting = new Meeting();
      return [mount(MeetingPage, { meeting }), () => meeting.body];
    },
  },
  ...Object.entries(scheduleTypes).map(([TYPE, { text }]) => ({
    what: `an activity that is planned ${text.toLowerCase()}`,
    make: edits(ScheduleForm, () => new Schedule({ TYPE }), scheduleBodies),
  })),
  {
    what: 'the mail with a count',
    make: () => {
      const group = new Group({ EMAIL_RECIPIENTS: [{ EMAIL: 'ada@mill.example' }] });
      return [mount(EmailPage, { group }), () => group.fetchEmailData()];
    },
  },
  {
    what: 'goods that aren’t on a count’s list',
    make: edits(
      ManualItemForm,
      () => new CountedItem({ PLAN_TYPE: PLAN.PI_BELTING }),
      (of) => of.fetchUploadData(),
    ),
    unsent: ['ACTUAL_COUNT'],
  },
  {
    what: 'how a line’s goods are sent',
    // The form edits one source of the line, but the request is that of the whole line. `takeOver`
    // therefore runs before the line's data are built, so that they include what stands in the
    // form.
    make: () => {
      const line = new OrderLine({ itemSourcing: [{}] });
      const [source] = line.itemSourcing.rows;
      source!.set({ requestTo: 'GA10' });
      const page = mount(SourcingInfoPage, { source });
      return [page, () => (page.getForm()!.takeOver(), line.fetchServerData())];
    },
  },
  { what: 'a plant’s department', make: plant(ofPlant.DepartmentInfo, 'departments') },
  { what: 'a plant’s production line', make: plant(ofPlant.ProductionLineInfo, 'productionLines') },
  { what: 'a plant’s storeroom', make: plant(ofPlant.StoreroomInfo, 'storerooms') },
  { what: 'a plant’s machine', make: plant(ofPlant.MachineInfo, 'machines') },
  { what: 'where a machine stands', make: plant(ofPlant.MachineLocationInfo, 'machines') },
  { what: 'a part of a machine', make: plant(ofPlant.MachineComponentInfo, 'machineComponents') },
  { what: 'an attribute of an asset', make: plant(ofPlant.AssetAttributeInfo, 'assetAttributes') },
  ...Object.entries({ 'in use': 'IS', 'in a store': 'II', 'under repair': 'OR' }).map(
    ([where, LOC_STATUS_CD]) => ({
      what: `an asset ${where}`,
      make: plant(NewAssetInfo, 'assets', { LOC_STATUS_CD }),
      unsent: ['CUSTOMER_ACCOUNT_ID'],
    }),
  ),
];

// Session, notices and server have to stand before `make`, which mounts the page. Questions are
// answered with yes, so none of them holds up a request, and other requests get an empty answer.
// Updates are settled before the inputs are looked for.
test.each(forms)('what is filled in for $what is sent', async ({ make, unsent = [] }) => {
  fakeSession();
  recordedNotices({ confirm: true });
  fakeServer(() => ({}));
  const [page, requests] = make();
  settle();
  expect(await unsentOf(page, requests)).toEqual(unsent);
});
