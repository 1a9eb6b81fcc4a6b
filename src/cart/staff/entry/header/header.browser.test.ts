/*
 * Checks the header, confirmation and ship-to forms, their tools and the entry wizards in a real
 * browser against a fake server. Before each test the server answers from one shared table of
 * replies, and a test that needs other answers installs its own server or changes the table and
 * puts it back afterwards. Many tests change data on the server while a page is open, then come
 * back to it or save, to see whose values win. Those that work on the current staff order share
 * it, and so begin it anew when they finish.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { fakeServer, fakeSession, recordedNotices } from '../../../../data/request/testing';
import type { Notebooks } from '../../../../components/notebooks';
import { Notebook } from '../../../../components/notebooks/notebook-page';
import '../../../../customers';
import { Customer } from '../../../../customers/records/customer';
import { Attachments } from '../../../../data/common/attachment';
import { session } from '../../../../data/session/current';
import { settle } from '../../../../foundation/reactive';
import { route, router } from '../../../../foundation/router';
import { leave } from '../../../../foundation/testing/leave';
import { mount, show } from '../../../../foundation/testing/mount';
import { goToCreate } from '../../../../savings/links';
import { order as current } from '../../../current';
import { OverrideAddress } from '../../order/override-address';
import { StaffOrder } from '../../order/staff-order';
import type { OrderSavingsList } from '../order-savings';
import { CustomerStep } from '../steps/customer-step';
import { OrderEntryReview } from '../steps/review';
import { OrderEntryWizard, QuoteEntryWizard } from '../steps/wizards';
import { ConfirmationForm } from './confirmation-form';
import { validCodes } from '../../../../data/code-lists/valid-codes';
import { HeaderForm } from './header-form';
import { HeaderPage, OrderTools } from './header-page';
import { orderTools } from './order-tools';
import { OverrideForm } from './override-form';
import { shipToOverridePage } from './ship-to-override';
import { TransmittedFiles } from './transmitted-files';

const person = (SEQUENCE_NO: number, CONTACT_NAME: string) => {
  const CONTACT_INTNET_ID = `${CONTACT_NAME}@x.example`;
  return { TQ_LOC: 'TX13', CUSTOMER_NO: '1', SEQUENCE_NO, CONTACT_NAME, CONTACT_INTNET_ID };
};
/**
 * Answers by the name of the request; a name that isn't here gets an empty list. Of the two notes
 * one belongs to line '0', which stands for the order as a whole, and one to line '0001', so a
 * count for the header must be 1 and not 2.
 */
const replies: Record<string, object> = {
  'ValidCodesList.ShipChargesCodes': {
    rows: [
      { SHIP_CHARGES_CD: 'PP', SHIP_CHARGES_DESC: 'PREPAID', ACCT_REQUIRED: 'N' },
      { SHIP_CHARGES_CD: 'CO', SHIP_CHARGES_DESC: 'COLLECT', ACCT_REQUIRED: 'Y' },
    ],
  },
  'Order.GeoCodeCountries': {
    rows: [
      { COUNTRY_CD: 'US', GEO_CD_COUNTRY: 'UNITED STATES', GEO_CODE: '0' },
      { COUNTRY_CD: 'DE', GEO_CD_COUNTRY: 'GERMANY', GEO_CODE: '49', TAID: 'DE1' },
      { COUNTRY_CD: 'CA', GEO_CD_COUNTRY: 'CANADA', GEO_CODE: '70', TAID: 'CA1' },
      { COUNTRY_CD: 'GB', GEO_CD_COUNTRY: 'UNITED KINGDOM', GEO_CODE: '44', TAID: 'GB1' },
    ],
  },
  'TorvekMobileShoppingCart.Notebooks': {
    rows: ['0', '0001'].map((ORDER_LINE_NO) => ({ ORDER_LINE_NO, NOTEBOOK_TEXT: 'Gate 4' })),
  },
  'Lists.UsStates': { list: [{ code: 'TX', name: 'TEXAS' }] },
};
/**
 * A PO number must have 4 to 6 characters: '47' is too short, '4500123' with its 7 is too long,
 * and '45-123' just fits.
 */
const orderEdits = { customerPoNoRequired: true, customerPoNoMinLength: 4, customerPoNoMaxLength: 6 };
const profile = { CUSTOMER_NO: '1', TQ_LOC: 'TX13', CUSTOMER_NAME: 'Lone Star' };

/**
 * What a test gives in `more` comes last and so replaces the defaults, even the order number. The
 * customer keeps the common profile unless a test passes another one.
 */
const orderFor = (customer: object = {}, more: object = {}) =>
  StaffOrder.read({ customer: Customer.read({ profile, ...customer }), orderCtlNo: '9', ...more });

// Runs before each test, so that requests, session and notices of the test before don't reach into
// the next. A test that calls fakeServer or recordedNotices again works with its own from then on.
beforeEach(() => {
  fakeServer(({ name }) => replies[name] ?? { rows: [] });
  fakeSession();
  recordedNotices();
});

test('a header asks for what the customer and the charges demand, and a quote for nothing', async () => {
  const order = orderFor({ orderEdits }, { shipChargesCd: 'CO' });
  const form = mount(HeaderForm, { value: order });
  // The charges 'CO' demand an account, which the form knows only once the list of codes has
  // arrived; hence the polling. FOB isn't missing, since the order has its code already.
  const missing = ['Due Date', 'PO Number', 'Ship Method', 'Carrier Account'];
  await expect.poll(() => form.validate().required).toEqual(missing);
  order.set({ custPoNo: '47', shipChargesCd: 'PP' });
  // 'PP' demands no account, and '47' fills the PO number, so both leave the list of missing
  // fields. The number's length is an error of its own and not a missing field.
  await expect.poll(() => form.validate().required).toEqual(['Due Date', 'Ship Method']);
  expect(form.validate().errors).toEqual(['Enter at least 4 characters']);
  await userEvent.fill(form.getTxtPoNo()!.control, '4500123');
  // All 7 characters reach the order together with the error. Were the number cut to 6, it would
  // pass as valid and be a different number.
  expect([order.custPoNo, form.validate().errors]).toEqual(['4500123', ['Enter at most 6 characters']]);
  // Copied from a mail.
  await userEvent.fill(form.getTxtPoNo()!.control, '\u200B45\u2011123');
  // The invisible space is dropped and the special hyphen becomes a plain one, which leaves 6
  // characters. Counted as pasted there would be 7, and the customer's limit would refuse a number
  // that looks right.
  expect([order.custPoNo, form.validate().errors]).toEqual(['45-123', []]);
  // A phone's keyboard begins it with a capital, as most are written.
  expect(form.getTxtPoNo()!.control.autocapitalize).not.toBe('none');
  // This customer has no rules for its numbers at all, so an empty PO number must be accepted
  // rather than fail on the missing rules.
  order.set({ custPoNo: '', customer: Customer.read({ profile }) });
  settle();
  expect(form.getTxtPoNo()!.validate().valid).toBe(true);

  const quote = mount(HeaderForm, { value: orderFor({ orderEdits }), isQuote: true });
  expect(quote.validate().valid).toBe(true);
});

test('a number with which an order or quote was placed may stay, unless the customer takes no such order', () => {
  // Builds an order that holds a 7-character number from the start. Passing `custPoNo` changes the
  // number afterwards, so that it no longer counts as the one with which the order was placed.
  const errorsOf = (orderTypeCd: string, given: object = {}, custPoNo?: string) => {
    const value = orderFor({ orderEdits }, { orderTypeCd, custPoNo: '4500123', dueDate: '2099-03-06' });
    if (custPoNo) value.set({ custPoNo });
    return mount(HeaderForm, { value, ...given }).validate().errors;
  };
  const isTooLong = ['Enter at most 6 characters'];
  expect([errorsOf('O'), errorsOf('Q')]).toEqual([[], []]);
  // Also 7 characters, but typed since: the exception covers the stored number and not whatever
  // replaces it.
  expect(errorsOf('O', {}, '4500124')).toEqual(isTooLong);
  // An order that has been placed doesn't become one again, so `becomesOrder` stays false in spite
  // of `isPlacing`, and the long number may stay.
  expect(errorsOf('O', { isPlacing: true })).toEqual([]);
  expect(errorsOf('Q', { isPlacing: true, isQuote: true })).toEqual([]);
  // Here the quote turns into an order, and the customer's limit applies to the number that was
  // fine for the quote.
  expect(errorsOf('Q', { isPlacing: true })).toEqual(isTooLong);
  // Type 'U' doesn't count as placed, so there is no earlier number to respect, and the limit
  // holds for a quote too.
  expect(errorsOf('U', { isPlacing: true, isQuote: true })).toEqual(isTooLong);
});

test('a due date that has passed keeps an order from being placed, and nothing from being sent again', () => {
  const value = orderFor({}, { dueDate: '2020-03-06' });
  // Mounts a new form on the same order each time, so the results differ by the settings and the
  // order type alone.
  const errorsWhen = (given: object) => mount(HeaderForm, { value, ...given }).validate().errors;
  // The message names the earliest date allowed, which is the day on which the test runs; hence a
  // pattern instead of a fixed text.
  const hasPassed = [expect.stringMatching(/^Choose .* or later$/)];
  expect(errorsWhen({})).toEqual([]);
  expect(errorsWhen({ isPlacing: true })).toEqual(hasPassed);
  expect(errorsWhen({ isPlacing: true, isQuote: true })).toEqual([]);
  // As a quote that is about to be ordered it is checked like a cart. Once the type is 'O' below,
  // the same date passes, because the order has been placed already and is merely confirmed again.
  value.set({ orderTypeCd: 'Q' });
  expect(errorsWhen({ isPlacing: true })).toEqual(hasPassed);
  value.set({ orderTypeCd: 'O' });
  expect(errorsWhen({ isPlacing: true })).toEqual([]);
});

test('a page that stays open over midnight takes no due date of the day before', () => {
  // Only the date is faked. Timers keep running, so whatever waits for one isn't held up.
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  // Months count from 0, so this is March 7, ten minutes before midnight, and the due date is
  // still today. Twenty minutes later the same date lies in the past.
  vi.setSystemTime(new Date(2026, 2, 7, 23, 50));
  const form = mount(HeaderForm, { value: orderFor({}, { dueDate: '2026-03-07' }), isPlacing: true });
  expect(form.validate().errors).toEqual([]);
  vi.setSystemTime(new Date(2026, 2, 8, 0, 10));
  // Stands for somebody looking at the page again. The form isn't mounted anew: its earliest date
  // has to move from March 7 to March 8 while it is open.
  document.dispatchEvent(new Event('visibilitychange'));
  settle();
  expect(form.validate().errors).toEqual(['Choose 03/08/2026 or later']);
});

test('an order keeps what its codes stand for, without the codes', async () => {
  const order = orderFor({}, { shipChargesCd: 'PP', shipChargesDesc: 'PREPAID' });
  const charges = mount(HeaderForm, { value: order }).getSelShipCharges()!;
  // Choosing by position needs the list to be loaded; position 1 is 'CO' from the table of
  // replies.
  await expect.poll(() => charges.getStore()?.count).toBe(2);
  charges.select(1);
  expect([charges.control.value, order.shipChargesDesc]).toEqual(['CO - COLLECT', 'COLLECT']);
  // Emptying the field must empty the description as well, or the order would go on describing
  // charges that it no longer has.
  charges.setSelection(null);
  expect(order.shipChargesDesc).toBe('');
});

test('an order may be placed with a code that its list has no more, though nobody can choose it', async () => {
  const order = orderFor({}, { shipChargesCd: 'TP', dueDate: '2099-03-06', shipMethodCd: 'GR' });
  const form = mount(HeaderForm, { value: order, isPlacing: true });
  // Neither of the two rows is 'TP'. The form has to accept the code because the order came with
  // it, which `keepsCode` tells by the field being unmodified.
  await expect.poll(() => form.getSelShipCharges()!.getStore()?.count).toBe(2);
  // Reads the list a second time, since a code that survives the first loading could still be
  // dropped when the list is renewed.
  await validCodes.getCodes('valid_codes_ship_charges_codes')!.refreshCodes({ force: true });
  expect(form.validate().required).toEqual([]);
  // A changed code counts as modified, so `keepsCode` protects it no longer. It isn't in the list
  // either, and FOB is reported as missing.
  order.set({ shipChargesCd: 'XX' });
  await expect.poll(() => form.validate().required).toEqual(['FOB']);
});

test('a colleague’s carrier and account come also where the list calls the former carrier otherwise', async () => {
  const rows = [{ CARRIER_CD: 'UPSG', CARRIER_DESC: 'UPS GROUND' }];
  fakeServer(({ name }) => ({ rows: name.endsWith('CarrierCodes') ? rows : [] }));
  const order = orderFor({}, { carrierCd: 'UPSG', carrierDesc: 'UPS Ground', carrierAccount: 'U1' });
  mount(HeaderForm, { value: order });
  // By now the list has replaced the order's own wording with its own, though nobody chose
  // anything. That must not pass for an edit which would hold back the reply below.
  await expect.poll(() => order.carrierDesc).toBe('UPS GROUND');
  const theirs = { carrierCd: 'FEDX', carrierDesc: 'FedEx', carrierAccount: 'F9' };
  order.takeReply(theirs);
  // The account has to change along with the carrier: the old account 'U1' with the new carrier
  // would bill the wrong party. Nothing may be left to save either.
  expect(order).toMatchObject({ ...theirs, dirty: false });
});

test('the tools of an order count what belongs to its header', async () => {
  const order = orderFor({}, { tqLoc: 'TX13', shipToOverride: 'Y' });
  const { el } = mount(OrderTools, { order });
  const shown = () => [...el.querySelectorAll('button')].map((each) => each.textContent.trim());
  // Just the note of line '0' is counted. The lists that came back empty show no number, and the
  // ship-to override shows a mark instead, for which the next line looks.
  await expect.poll(shown).toEqual(['Notebook1', 'VAS', 'Cost Savings', 'Ship To Override', 'Attachments']);
  expect(el.querySelectorAll('[aria-label=Yes]').length).toBe(1);
});

test('the pages of an order name whoever has it by now', async () => {
  const order = orderFor({}, { tqLoc: 'TX13' });
  const opened = [];
  // Pages are opened for one customer and stay open while the order passes to another, so their
  // titles must be bound to the order and not fixed on opening.
  for (const tool of orderTools) opened.push(show((await tool.page!(order))!));
  order.takeCustomer(Customer.read({ profile: { CUSTOMER_NO: '2', CUSTOMER_NAME: 'Bluewater' } }));
  settle();
  const titles = opened.map((each) => each.getTitle());
  expect(titles).toEqual(
    ['Notebooks', 'VAS Items', 'Cost Savings', 'Ship to Override', 'Attachments'].map(
      (name) => `${name} - Bluewater`,
    ),
  );
});

test('nobody is asked about unsaved changes because an order has notes', async () => {
  const order = orderFor({}, { tqLoc: 'TX13' });
  order.set({ emailToCustomer: true });
  const form = mount(HeaderForm, { value: order });
  // The field gets the focus but no text. If the form counts as changed afterwards, that came from
  // the arriving notes and not from typing.
  await userEvent.click(page.getByRole('textbox', { name: 'PO Number' }));
  const tools = mount(OrderTools, { order });
  await expect.poll(() => tools.el.textContent).toContain('Notebook1');
  expect(form.isChanged).toBe(false);
});

test('files and notes that others have added since stand there when people come back', async () => {
  const order = orderFor({}, { tqLoc: 'TX13', attachmentToCustomer: true });
  const tools = mount(OrderTools, { order });
  await expect.poll(() => tools.el.textContent).toContain('Notebook1');
  const form = mount(ConfirmationForm, { value: order });
  await expect.element(page.getByText('No Attachments')).toBeVisible();
  // Both are left before the server's data changes. The new file and note can therefore appear
  // only if coming back makes the lists load again.
  const comeBack = await leave(tools, form);
  const before = { ...replies };
  // The table had no entry for attachments at first, and assigning the earlier entries can't
  // remove a new one. So it is set to an empty list, which an earlier entry would still override.
  onTestFinished(() => void Object.assign(replies, { 'Attachment.AttachmentList': { rows: [] } }, before));
  // Both belong to line '0', so the count for the order goes from 1 to 2.
  const notes = ['4', '5'].map((NOTEBOOK_CTL_MICRO) => ({ ORDER_LINE_NO: '0', NOTEBOOK_CTL_MICRO }));
  replies['TorvekMobileShoppingCart.Notebooks'] = { rows: notes };
  replies['Attachment.AttachmentList'] = { rows: [{ USER_FILE: 'Drawing.pdf', FILE_PREFIX: '7' }] };
  comeBack();
  await expect.element(page.getByRole('checkbox', { name: 'Drawing.pdf' })).toBeVisible();
  await expect.poll(() => tools.el.textContent).toContain('Notebook2');
});

test('whoever ticks “Include Attachments” sees at once that the files are still to be marked', async () => {
  const before = { ...replies };
  onTestFinished(() => void Object.assign(replies, before));
  replies['Attachment.AttachmentList'] = { rows: [{ USER_FILE: 'Drawing.pdf', FILE_PREFIX: '7' }] };
  const order = orderFor({}, { tqLoc: 'TX13' });
  const tools = mount(OrderTools, { order });
  // Waits for the order's list of files, so that the form finds the file already there when the
  // box is ticked.
  await expect.poll(() => tools.el.textContent).toContain('Attachments1');
  const form = mount(ConfirmationForm, { value: order });
  // Makes the form too short for its fields, so that the files lie below its visible part unless
  // the form scrolls to them.
  form.el.style.cssText = 'height: 300px; overflow: auto';
  await page.getByRole('checkbox', { name: 'Include Attachments' }).click();
  const file = page.getByRole('checkbox', { name: 'Drawing.pdf' });
  await expect.element(file).toBeVisible();
  const { bottom } = file.element().getBoundingClientRect();
  // Being visible isn't enough, as an element that is scrolled out of view counts as visible too.
  // Its lower edge must lie within the form's.
  expect(bottom).toBeLessThanOrEqual(form.el.getBoundingClientRect().bottom);
});

test('a file that others add while the list is read again stands there when people come back meanwhile', async () => {
  let rows = [{ USER_FILE: 'Pump.pdf' }];
  let answer = () => {};
  const load = async () => {
    // What the server holds is read when the request begins, but delivered only when `answer` is
    // called. A request that is under way thus brings the old list, however much changes
    // meanwhile.
    const read = rows;
    await new Promise<void>((resolve) => (answer = resolve));
    return { success: true, rows: read };
  };
  const store = new Attachments({ source: { load } });
  const files = mount(TransmittedFiles, { store });
  // Lets the request that is waiting finish at every look. Polling with it therefore also sees a
  // further request through that begins after the first.
  const shown = () => (answer(), files.el.textContent);
  await expect.poll(shown).toContain('Pump.pdf');
  await expect.poll(() => (answer(), store.isAwaited)).toBe(false);
  // Starts a reading that already holds Pump.pdf and stays unanswered. Joining it on return would
  // show the old file, so another reading has to follow it.
  void store.renew();
  await expect.poll(() => store.isLoading).toBe(true);
  const comeBack = await leave(files);
  rows = [{ USER_FILE: 'Seal.pdf' }];
  // Registered before anybody comes back, since the event could otherwise pass before the test
  // listens for it.
  const seen = new Promise<void>((resolve) => files.onSeen(() => resolve()));
  comeBack();
  await seen;
  await expect.poll(shown).toContain('Seal.pdf');
});

test('a header shows what the server holds when it is opened, and again once it is left', () => {
  const order = orderFor({}, { dueDate: '2026-03-07', shipChargesCd: 'PP', shipChargesDesc: 'Prepaid' });
  order.set({ custPoNo: '4711' });
  const opened = mount(HeaderPage, { order });
  // The number was set before the page opened and never saved. Opening takes it back, so that
  // nobody takes it for what the server holds.
  expect([opened.getForm()!.getTxtPoNo()!.getValue(), order.dirty]).toEqual(['', false]);
  order.set({ dueDate: new Date(2026, 4, 1), shipChargesCd: 'CO', shipChargesDesc: 'Collect' });
  order.set({ emailToCustomer: true });
  opened.end();
  // Month 2 is March, the stored date, and no longer the May that was set above. The description
  // returns together with its code; otherwise 'PP' would be shown as Collect.
  expect([order.dueDate?.getMonth(), order.shipChargesDesc, order.dirty]).toEqual([2, 'Prepaid', false]);
  // Ending the page takes back the header's fields alone. The wish for a confirmation by mail
  // isn't among them and stays.
  expect(order.emailToCustomer).toBe(true);
});

test('a confirmation goes to the chosen person, unless another address was typed for them', async () => {
  const order = orderFor({ contacts: [person(1, 'ann'), person(2, 'bob')] });
  const form = mount(ConfirmationForm, { value: order });
  const [ann, bob] = order.customerContacts!.allRows;
  form.getSelContact()!.setSelection(ann!);
  expect([order.orderContactName, order.emailToCustomerAddress]).toEqual(['Ann', 'ann@x.example']);
  form.getSelContact()!.setSelection(bob!);
  expect(order.emailToCustomerAddress).toBe('bob@x.example');
  form.getSelContact()!.setSelection(null);
  // The server names nobody here, so emptying the field does remove the person, and the address
  // goes with them. Left behind, it would send the confirmation to somebody who is no longer
  // chosen.
  expect(order.emailToCustomerAddress).toBe('');
  form.getSelContact()!.setSelection(bob!);
  order.set({ emailToCustomerAddress: 'gate@x.example' });
  // A colleague has noted their fax number meanwhile.
  order.customerContacts!.loadRawData([{ ...person(2, 'bob'), CONTACT_FAX_NO: '2145550188' }]);
  await expect.poll(() => order.faxToCustomerNumber).toBe('2145550188');
  // The record of the chosen person was replaced. Their new fax number is taken over, while the
  // address that was typed for this order isn't overwritten by the one in the record.
  expect(order.emailToCustomerAddress).toBe('gate@x.example');
  form.end();
  // A new form looks at the chosen contact right away. It may fetch addresses only where the order
  // has neither mail nor fax, or the typed address would be lost whenever the form is opened
  // again.
  mount(ConfirmationForm, { value: order });
  expect([order.orderContactName, order.emailToCustomerAddress]).toEqual(['Bob', 'gate@x.example']);
  // Goes through JSON text, as a stored order would, so both person and typed address must survive
  // without the objects they came from.
  const restored = StaffOrder.restore(
    JSON.parse(JSON.stringify(order.getData({ persist: true, serialize: true }))),
  );
  expect([restored.orderContactName, restored.emailToCustomerAddress]).toEqual(['Bob', 'gate@x.example']);
});

test('a confirmation goes to the address that was corrected with its person', async () => {
  session.setUserFacade({ sessionId: 'S', user: { accessControl: { OP_ORDER_ENTRY_UPD: 'Y' } } });
  onTestFinished(() => session.setUserFacade(null));
  // The fake server keeps this record: an update writes the new address into it, and later
  // readings return it. Without that, loading the contacts again would bring back the old address.
  let bob = { ...person(2, 'bob'), CONTACT_PHONE_NO: '2145550140' };
  const { TQ_LOC, CUSTOMER_NO, SEQUENCE_NO } = bob;
  fakeServer(({ name, fields }) => {
    if (name === 'ValidCodesList.List') return { rows: [{ CODE_VALUE: 'B', DESCRIPTION: 'Buyer' }] };
    if (name !== 'CustomerContact.Update') return { rows: [bob] };
    bob = { ...bob, CONTACT_INTNET_ID: fields.emailAddr! };
    return { updateResults: [{ TQ_LOC, CUSTOMER_NO, SEQUENCE_NO }] };
  });
  const order = orderFor({ contacts: [bob] });
  order.set({ orderContact: order.customerContacts!.allRows[0] });
  mount(ConfirmationForm, { value: order });
  await page.getByRole('button', { name: 'Edit Contact' }).click();
  const tray = page.getByRole('dialog');
  await userEvent.fill(tray.getByRole('textbox', { name: 'Email Address' }), 'robert@x.example');
  await tray.getByRole('button', { name: 'Save' }).click();
  // Nobody chooses the contact again. The order has to notice that the person it already has is
  // reached elsewhere now.
  await expect.poll(() => order.emailToCustomerAddress).toBe('robert@x.example');
});

test('whoever empties the contact whom the server names can add somebody else', async () => {
  session.setUserFacade({ sessionId: 'S', user: { accessControl: { OP_ORDER_ENTRY_UPD: 'Y' } } });
  // These come from the server and make Ann the named contact, while the other tests of this form
  // begin with nobody named.
  const named = { custContactName: 'Ann', custContactEmail: 'ann@x.example' };
  const order = orderFor({ contacts: [person(1, 'ann')] }, named);
  const form = mount(ConfirmationForm, { value: order });
  await userEvent.click(form.getSelContact()!.control);
  await page.getByRole('button', { name: 'Clear' }).click();
  await page.getByRole('button', { name: 'Create Contact' }).click();
  // The field is empty and asks for somebody, yet the order still has Ann, as the next line shows.
  // If she were removed there, the server's name would fill the field again at once and leave no
  // room for a new contact.
  expect(form.validate().required).toEqual(['Contact Name']);
  expect(order.orderContactName).toBe('Ann');
});

test('a contact with two e-mail addresses is in nobody’s way until a confirmation goes there', () => {
  const ann = { ...person(1, 'ann'), CONTACT_INTNET_ID: 'ann@x.example; bob@x.example' };
  const order = orderFor({ contacts: [ann] });
  order.set({ orderContact: order.customerContacts!.allRows[0] });
  const form = mount(ConfirmationForm, { value: order });
  // The two addresses are taken over as they stand. No mail is wanted yet, so the field isn't
  // required and its check finds no fault.
  expect([order.emailToCustomerAddress, form.validate().errors]).toEqual([ann.CONTACT_INTNET_ID, []]);
  order.set({ emailToCustomer: true });
  settle();
  // Ticking the mail makes the address required, and with that the usual check applies: two
  // addresses in one field are no valid address.
  expect(form.validate().errors).toEqual(['This is not a valid e-mail address']);
});

test('a confirmation follows the person who is chosen in another step, also at another customer', async () => {
  const order = orderFor({ contacts: [person(1, 'ann'), person(2, 'bob')] });
  const [ann, bob] = order.customerContacts!.allRows;
  order.set({ orderContact: ann });
  mount(ConfirmationForm, { value: order });
  order.set({ emailToCustomer: true, orderContact: bob });
  // Read without waiting, since an order could be saved right after the choice. Name and address
  // must belong to the same person already.
  expect(order.fetchOrderSaveData()).toMatchObject({ contactName: 'Bob', emailAddress: 'bob@x.example' });
  const other = { profile: { ...profile, CUSTOMER_NO: '2' }, contacts: [person(3, 'cid')] };
  order.takeCustomer(Customer.read(other));
  // The person doesn't exist at the other customer. Keeping the address would send this customer's
  // confirmation to somebody at the former one.
  expect(order.emailToCustomerAddress).toBe('');
  // Now the server names a contact there. The order has neither mail nor fax, which is the case in
  // which the form fetches the person's addresses itself.
  order.set({ custContactName: 'Cid', custContactEmail: 'cid@x.example' });
  await expect.poll(() => order.emailToCustomerAddress).toBe('cid@x.example');
});

test('an address abroad has its country’s tax district, and at home again its own', async () => {
  const place = { state: 'TX', zip: '75201', geoCode: '44', countyName: 'Dallas', taid: 'TX1' };
  const original = OverrideAddress.read(place);
  const form = mount(OverrideForm, { original });
  // This is what the form edits; `original` remains beside it and supplies the values that come
  // back later in the test.
  const edited = form.getValue();
  const district = () => [edited.geoCode, edited.countyName, edited.taid];
  await page.getByRole('checkbox', { name: 'Export' }).click();
  const country = form.getSelCountry()!;
  await expect
    .poll(() => country.getStore()?.rows.map((each) => each.get('CODE')))
    .toEqual(['CA', 'DE', 'GB']);
  // Position 1 is Germany, as the list is sorted by code and leaves out the United States.
  country.select(1);
  // Country code and tax district come from the chosen row, and the county of the Texan address is
  // emptied, since it means nothing abroad.
  await expect.poll(() => [edited.country, ...district()]).toEqual(['Germany', '49', '', 'DE1']);
  await expect.poll(() => [form.getSelState(), edited.state, edited.zip]).toEqual([null, '', '']);
  // The form shows 'Germany', but the server gets the name in capitals, as its own list writes it.
  expect(edited.fetchServerData()).toMatchObject({ country: 'GERMANY' });
  await page.getByRole('checkbox', { name: 'Export' }).click();
  await expect.poll(() => [edited.country, edited.export]).toEqual(['', false]);
  // The city is still the original one, so its county and district come back instead of having to
  // be looked up or typed again.
  expect([form.getSelCountry(), ...district()]).toEqual([null, '44', 'Dallas', 'TX1']);
  expect([edited.state, edited.zip]).toEqual(['TX', '75201']);
  // Another one takes the place of the one that is tapped.
  await page.getByRole('textbox', { name: 'Zip Code' }).click();
  // Typed without deleting anything first: the tap has to select the old code, or the two would
  // run together.
  await userEvent.keyboard('77002');
  expect(edited.zip).toBe('77002');
  // For another city they are asked for anew.
  edited.set({ city: 'Chicago', country: 'Germany' });
  settle();
  form.getChkExport()!.setValue(false);
  // State and zip belonged to the original city. Bringing them back for Chicago would make up an
  // address that doesn't exist.
  await expect.poll(() => [edited.country, edited.state, edited.zip]).toEqual(['', '', '']);
});

// Each row gives the typed code, the position of the country in the list (Canada 0, Germany 1,
// United Kingdom 2), the code that remains, and how many required fields are then marked as empty.
// For Canada that is 2, the postal code and the province.
test.each([
  ['80331', 1, '80331', 0],
  ['SW1A 1AA', 2, '', 1],
  // Its provinces aren't offered before either.
  ['H2X 1Y4', 0, '', 2],
])(
  'a postal code that was typed before the country is kept if it is whole, and else asked for: %s',
  async (typed, chosen, kept, missing) => {
    const form = mount(OverrideForm, { original: new OverrideAddress() });
    // Typed key by key and before the country is known, so the fields treat the text as they would
    // for an address at home.
    await userEvent.type(page.getByRole('textbox', { name: 'City' }), 'Elsewhere');
    await userEvent.type(page.getByRole('textbox', { name: 'Zip Code' }), typed);
    await page.getByRole('checkbox', { name: 'Export' }).click();
    const country = form.getSelCountry()!;
    await expect.poll(() => country.getStore()?.count).toBe(3);
    country.select(chosen);
    await expect.poll(() => form.getValue().country).not.toBe('');
    settle();
    expect(form.getValue().zip).toBe(kept);
    await expect.poll(() => page.getByText('This field is required').elements().length).toBe(missing);
  },
);

test('an address abroad keeps the state with which it was saved, but in no other city', async () => {
  const place = { country: 'Germany', city: 'Munich', state: 'BY', geoCode: '49', taid: 'DE1' };
  const form = mount(OverrideForm, { original: OverrideAddress.read(place) });
  const edited = form.getValue();
  const country = form.getSelCountry()!;
  const chosen = () => country.getSelection()?.get('CODE');
  await expect.poll(chosen).toBe('DE');
  // Finding the country in the loaded list sets fields by itself. That must not make the untouched
  // address look edited.
  expect([edited.state, edited.hasChanges]).toEqual(['BY', false]);
  country.select(0);
  await expect.poll(chosen).toBe('CA');
  // Back at Germany the saved state has to return, though Canada lay between, and the address
  // counts as unchanged again.
  country.select(1);
  await expect.poll(chosen).toBe('DE');
  expect([edited.state, edited.hasChanges]).toEqual(['BY', false]);
  // The state belongs to the saved city: Berlin empties it and Munich brings it back, with the
  // country the same throughout.
  for (const [city, state] of [
    ['Berlin', ''],
    ['Munich', 'BY'],
  ] as const) {
    edited.city = city;
    settle();
    expect(edited.state).toBe(state);
  }
});

test('an address in another city has that city’s county', async () => {
  const original = OverrideAddress.read({
    city: 'Dallas',
    state: 'TX',
    geoCode: '44',
    countyName: 'Dallas',
    taid: 'TX1',
  });
  const edited = mount(OverrideForm, { original }).getValue();
  const district = () => [edited.geoCode, edited.countyName, edited.taid];
  edited.city = 'Houston';
  // The server knows no county for Houston here. An empty district is right then, whereas the one
  // of Dallas would be wrong without anybody noticing.
  await expect.poll(district).toEqual(['', '', '']);
  edited.city = 'Dallas';
  await expect.poll(district).toEqual(['44', 'Dallas', 'TX1']);

  const abroad = OverrideAddress.read({ city: 'Bonn', country: 'Germany', geoCode: '49', taid: 'DE1' });
  const form = mount(OverrideForm, { original: abroad });
  form.getValue().city = 'Berlin';
  // Two changes in a row: first another city, then back from abroad. The German district must not
  // remain with an address at home.
  form.getChkExport()!.setValue(false);
  await expect
    .poll(() => [form.getValue().country, form.getValue().geoCode, form.getValue().taid])
    .toEqual(['', '', '']);
});

/**
 * Puts order 9 of customer 1 into the shared staff order and returns it. The order is begun anew
 * when the test finishes, so the next one doesn't inherit its customer or number.
 */
const begun = () => {
  const { orderData } = current.forStaff;
  onTestFinished(() => current.forStaff.beginAnew());
  orderData.set({ orderCtlNo: '9', customer: Customer.read({ profile }) });
  return orderData;
};

test('an order that a colleague has placed meanwhile goes to its address, whoever clears it here', async () => {
  const address = { addrLine1: '9 Dock Rd', customerNo: '1', tqLoc: 'TX13', orderCtlNo: '9' };
  // The answer to questions is kept in an object so that it can change midway: yes to clearing,
  // then no to whatever is asked after the order has been read again.
  const person = { confirm: true };
  const notices = recordedNotices(person);
  const { names } = fakeServer(({ name }) => {
    if (name !== 'TorvekMobileShoppingCart.Order') return { rows: [address] };
    // They clear it, and don't close the order.
    person.confirm = false;
    return { orderCtlNo: '9', orderTypeCd: 'O', shipToCustNo: '1', tqLoc: 'TX13' };
  });
  current.isInternal = true;
  onTestFinished(() => void (current.isInternal = false));
  const order = begun();
  // Set as if the server had said so, hence not as a change. Here the order still counts as open,
  // while the server's reply calls it placed.
  order.set({ orderTypeCd: 'U' }, { dirty: false });
  show((await shipToOverridePage(order, {}))!);
  // Fields may have a button of that name too; the page's own comes last.
  await page.getByRole('button', { name: 'Clear' }).last().click();
  await expect.poll(() => notices.shown.at(-1)).toContain('has been submitted');
  // The deletion must not be sent before the order's state is known. Sent first, it would leave
  // the colleague's placed order without its address.
  expect(names()).not.toContain('Order.DeleteShipToOverrideSP');
});

test('an address that was typed for one customer ships another one’s order only once that is confirmed', async () => {
  const order = begun();
  const notices = recordedNotices();
  const { names } = fakeServer(() => ({ rows: [] }));
  const override = show((await shipToOverridePage(order, {}))!);
  override.getForm()!.getValue().city = 'Waco';
  // The order passes to another customer while the typed city is still unsaved on the open page.
  order.set({
    customer: Customer.read({ profile: { ...profile, CUSTOMER_NO: '2', CUSTOMER_NAME: 'Mill' } }),
  });
  const save = page.getByRole('button', { name: 'Save' });
  await save.click();
  await expect
    .poll(() => notices.shown)
    .toEqual([expect.stringContaining('OCN 9 is for Mill - TX132 by now')]);
  expect(names()).not.toContain('Order.UpdateShipToOverrideSP');
  // Saving a second time is the confirmation. The warning comes once and doesn't block the address
  // for good.
  await save.click();
  await expect.poll(names).toContain('Order.UpdateShipToOverrideSP');
});

test('a note that was written for one customer goes out with another one’s order only once that is confirmed', async () => {
  current.isInternal = true;
  onTestFinished(() => void (current.isInternal = false));
  const order = begun();
  const notices = recordedNotices();
  const { names } = fakeServer(() => ({ rows: [] }));
  const notes = show(orderTools.find(({ text }) => text === 'Notebook')!.page!(order) as Notebooks);
  // The note gets the check from the order's list of notes through `mayAdd`; it knows the order
  // itself just by its number.
  const note = mount(Notebook, { mayAdd: notes.getMayAdd(), keyCtlNo: '9', keyLineNo: '0' });
  note.getForm()!.getValue().set({ NOTEBOOK_TEXT: 'As agreed', NOTEBOOK_TYPE: 'G' });
  // Makes the order one for customer 2 whose content was written for customer 1, as if a reply had
  // brought it.
  order.set({ tqLoc: 'TX13', namedCustNo: '2', writtenFor: 'TX13 1' }, { dirty: false });
  await note.save();
  expect(notices.shown).toEqual([expect.stringMatching(/OCN 9 is for .* by now/)]);
  expect(names()).not.toContain('Notebook.NotebookUpdate');
  // As with the address, the first attempt warns and sends nothing, and the repeated one goes
  // through.
  await note.save();
  expect(names()).toContain('Notebook.NotebookUpdate');
});

test('a saving that is begun at an order is for whoever has the order by now', async () => {
  const order = begun();
  show(orderTools.find(({ text }) => text === 'Cost Savings')!.page!(order) as OrderSavingsList);
  // Changed after the list of savings was opened, so an address that was prepared on opening would
  // still name Lone Star.
  order.set({
    customer: Customer.read({ profile: { ...profile, CUSTOMER_NO: '2', CUSTOMER_NAME: 'Mill' } }),
  });
  let opened: object | null = null;
  // Catches the address to which the button leads, in place of the page that would open there.
  router.add(route(goToCreate, { open: (address) => void (opened = address) }));
  await page.getByRole('button', { name: 'Create New' }).click();
  const place = { customerNo: '2', tqLoc: 'TX13', orderCtlNo: '9', orderLineNo: '0', customerName: 'Mill' };
  await expect.poll(() => opened).toMatchObject(place);
});

// Each row gives what is entered here and what must be sent. A phone number alone joins the
// colleague's address. A new street makes it another address, which keeps its own city Waco, yet
// takes the colleague's phone number since none was entered here.
test.each([
  [{ phone: '2145550100' }, { addrLine1: '9 Dock Rd', city: 'Dallas', phone: '2145550100' }],
  // Its county was missing, and came by itself.
  [
    { phone: '2145550100', geoCode: '309' },
    { addrLine1: '9 Dock Rd', city: 'Dallas', geoCode: '' },
  ],
  [{ addrLine1: '1 Main Ave' }, { addrLine1: '1 Main Ave', city: 'Waco', phone: '8175550123' }],
])(
  'an address that a colleague has changed meanwhile stays, unless it is another one',
  async (typed, sent) => {
    let theirs: object = {
      addrLine1: '1 Main St',
      city: 'Waco',
      customerNo: '1',
      tqLoc: 'TX13',
      orderCtlNo: '9',
    };
    const { sent: requests } = fakeServer(({ name }) =>
      name === 'Order.shipToOverrideSP' ? { rows: [theirs] } : [{}, {}],
    );
    const override = show((await shipToOverridePage(begun(), {}))!);
    // Changed after the page has read the former address, so what was entered meets a newer state
    // when it is saved.
    theirs = { ...theirs, addrLine1: '9 Dock Rd', city: 'Dallas', phone: '8175550123' };
    override.getForm()!.getValue().set(typed);
    await page.getByRole('button', { name: 'Save' }).click();
    await expect.poll(() => requests.at(-1)?.fields).toMatchObject(sent);
  },
);

test('an address that a colleague has changed meanwhile stays also where the county of the former one was found here', async () => {
  const place = { customerNo: '1', tqLoc: 'TX13', orderCtlNo: '9', name: 'Mill' };
  let theirs: object = { ...place, addrLine1: '1 Main St', city: 'WACO', state: 'TX', zip: '76701' };
  // The looked-up county depends on the city: Waco gives district T1, Dallas gives T5. The wrong
  // one in the saved address thus shows which city was used.
  const counties = [
    { COUNTY: 'MCLENNAN', GEOCODE: '44', TAID: 'T1', CITY: 'WACO', STATE: 'TX' },
    { COUNTY: 'DALLAS', GEOCODE: '55', TAID: 'T5', CITY: 'DALLAS', STATE: 'TX' },
  ];
  const { sent } = fakeServer(({ name, fields }) => {
    if (name === 'lists.geoCodesByCityState')
      return { taidArray: counties.filter(({ CITY }) => CITY === fields.city) };
    return name === 'Order.shipToOverrideSP' ? { rows: [theirs] } : (replies[name] ?? [{}, {}]);
  });
  const override = show((await shipToOverridePage(begun(), {}))!);
  const edited = override.getForm()!.getValue();
  // Waits until the form has filled in the district by itself. The test is about just that value,
  // which nobody typed and which must not count as an edit.
  await expect.poll(() => edited.taid).toBe('T1');
  const dallas = { addrLine1: '9 Dock Rd', city: 'DALLAS', zip: '75201', geoCode: '55', taid: 'T5' };
  theirs = { ...theirs, ...dallas, countyName: 'DALLAS' };
  edited.phone = '2145550100';
  await page.getByRole('button', { name: 'Save' }).click();
  const saved = () => sent.find(({ name }) => name === 'Order.UpdateShipToOverrideSP')?.fields;
  // The phone number is the sole thing entered here, so everything else has to be the colleague's.
  // T1 beside Dallas would put the order into the wrong tax district.
  await expect.poll(saved).toMatchObject({ ...dallas, phone: '2145550100' });
});

test('an address that a colleague has given the order meanwhile isn’t cleared with what was typed here', async () => {
  let rows: object[] = [];
  const { names } = fakeServer(({ name }) => (name === 'Order.shipToOverrideSP' ? { rows } : [{}]));
  const notices = recordedNotices({ confirm: true });
  // Opens the page with the rows as they are and adds the address afterwards. In the first round
  // the page has therefore never shown it; in the second it was there from the beginning.
  const clear = async () => {
    show((await shipToOverridePage(begun(), {}))!);
    rows = [{ addrLine1: '9 Dock Rd', customerNo: '1', tqLoc: 'TX13', orderCtlNo: '9' }];
    await page.getByRole('button', { name: 'Clear' }).last().click();
  };
  await clear();
  // The address is shown to whoever wanted to clear it, and nothing is deleted, though the person
  // agrees to every question.
  await expect.poll(() => notices.shown.at(-1)).toContain('9 Dock Rd');
  expect(names()).not.toContain('Order.DeleteShipToOverrideSP');
  await clear();
  await expect.poll(names).toContain('Order.DeleteShipToOverrideSP');
});

test('an address whose saving had no answer can be cleared at once', async () => {
  const rows: object[] = [];
  const { names } = fakeServer(({ name, fields }) => {
    if (name === 'Order.shipToOverrideSP') return { rows };
    if (name !== 'Order.UpdateShipToOverrideSP') return [{}];
    // The server keeps the address and then fails to answer, so the page can't know whether its
    // saving arrived.
    rows.push(fields);
    return new Error('The line is broken');
  });
  const notices = recordedNotices({ confirm: true });
  const override = show((await shipToOverridePage(begun(), {}))!);
  override.getForm()!.getValue().addrLine1 = '9 Dock Rd';
  await page.getByRole('button', { name: 'Save' }).click();
  await expect.poll(() => notices.shown.at(-1)).toContain('may have arrived');
  await page.getByRole('button', { name: 'Clear' }).last().click();
  // The address found on the server is the one that was typed here. It must not be taken for a
  // colleague's, which would stop the clearing as in the test before.
  await expect.poll(names).toContain('Order.DeleteShipToOverrideSP');
});

test.each(['while its county is', 'after its county couldn’t be'])(
  'an address that is saved %s looked up has its tax district',
  async (when) => {
    const isSlow = when.startsWith('while');
    let asked = 0;
    const { sent } = fakeServer(async ({ name, fields }) => {
      if (name !== 'lists.geoCodesByCityState') return replies[name] ?? { rows: [] };
      // Answers for the exact spelling with a plain apostrophe. Any other spelling finds no
      // county, so the test also fails if the city is looked up as it was typed.
      if (fields.city !== "Lee's Summit") return { taidArray: [] };
      if (isSlow) await new Promise((resolve) => setTimeout(resolve, 300));
      else if (!asked++) return { success: false };
      return { taidArray: [{ COUNTY: 'MCLENNAN', GEOCODE: '44', TAID: 'TX1' }] };
    });
    const override = show((await shipToOverridePage(begun(), {}))!);
    override.getForm()!.getValue().set({ addrLine1: '1 Main St', state: 'MO', zip: '64063' });
    // As a tablet writes it, and as it stands in a mail.
    await page.getByRole('textbox', { name: 'City' }).fill('Lee’s Summit, ');
    const counties = override.getForm()!.getSelCounty()!.getStore()!;
    // In the slow case saving begins right away, with the answer 300 ms off. In the other it waits
    // until the first question has failed.
    await expect.poll(() => isSlow || counties.hasFailed).toBe(true);
    await page.getByRole('button', { name: 'Save' }).click();
    const saved = () => sent.find(({ name }) => name === 'Order.UpdateShipToOverrideSP')?.fields;
    await expect.poll(saved).toMatchObject({ geoCode: '44', countyName: 'Mclennan', taid: 'TX1' });
  },
);

test('nobody is told that a contact is missing while the customer’s people are still to come', async () => {
  const customer = Customer.read({ profile });
  current.forStaff.orderData.set({ customer });
  const goOn = mount(CustomerStep).getBtnContinue()!;
  const loading = customer.loadContacts();
  // While the contacts are loading, the button is disabled instead of letting people go on and be
  // told that a contact is missing.
  await expect.poll(() => goOn.getDisabled()).toBe(true);
  await loading;
  await expect.poll(() => goOn.getDisabled()).toBe(false);
});

test('whoever was added on the account’s own pages can be chosen for the order', async () => {
  const people = [person(1, 'ann')];
  fakeServer(({ name }) => ({ rows: name === 'CustomerContact.List' ? people : [] }));
  current.forStaff.orderData.set({ customer: Customer.read({ profile }) });
  const wizard = mount(OrderEntryWizard, { height: 600 });
  const names = () =>
    current.forStaff.orderData.customer?.contacts.allRows.map(({ CONTACT_NAME }) => CONTACT_NAME);
  // The wizard has read the list once before anybody leaves, so Bob can come only from a second
  // reading.
  await expect.poll(names).toEqual(['Ann']);
  const comeBack = await leave(wizard);
  people.push(person(2, 'bob'));
  comeBack();
  await expect.poll(names).toEqual(['Ann', 'Bob']);
});

test('a confirmation goes to the person and address that a colleague has given the order since it began', async () => {
  let people = [person(1, 'ann'), person(2, 'bob')];
  fakeServer(({ name }) => ({ rows: name === 'CustomerContact.List' ? people : [] }));
  onTestFinished(() => current.forStaff.beginAnew());
  const { orderData } = current.forStaff;
  const named = { custContactName: 'Ann', custContactEmail: 'ann@x.example' };
  // The customer's people are known from the start. Who among them is named comes in the reply of
  // the next line.
  orderData.set({ customer: Customer.read({ profile, contacts: people }), orderCtlNo: '9' });
  orderData.takeReply(named);
  mount(OrderEntryWizard, { height: 600 });
  const confirmedTo = () => [orderData.orderContactName, orderData.emailToCustomerAddress];
  await expect.poll(confirmedTo).toEqual(['Ann', 'ann@x.example']);
  // The address changes in the list of contacts and in the order's reply alike, as one correction
  // reaches both.
  people = [{ ...people[0]!, CONTACT_INTNET_ID: 'ann@new.example' }, people[1]!];
  orderData.takeReply({ custContactEmail: 'ann@new.example' });
  await expect.poll(confirmedTo).toEqual(['Ann', 'ann@new.example']);
  // The server writes the name in capitals. It must still be found among the contacts, or Bob's
  // address would stand beside Ann's name.
  orderData.takeReply({ custContactName: 'BOB', custContactEmail: 'bob@x.example' });
  await expect.poll(confirmedTo).toEqual(['Bob', 'bob@x.example']);
});

/** An order whose confirmation goes to Bob, though the server names Ann; the test may change who the contacts are. */
function quoteForBob() {
  // An object is handed out and not a bare list: a test that replaces `rows` changes what the next
  // reading returns.
  const contacts = { rows: [person(1, 'ann'), person(2, 'bob')] };
  fakeServer(({ name }) => (name === 'CustomerContact.List' ? contacts : { rows: [] }));
  const notices = recordedNotices();
  onTestFinished(() => current.forStaff.beginAnew());
  const customer = Customer.read({ profile, contacts: contacts.rows });
  const { orderData } = current.forStaff;
  orderData.set({ customer, orderCtlNo: '9', custContactName: 'Ann', custContactEmail: 'ann@x.example' });
  // Bob is chosen after the server has named Ann, so he is a deliberate choice. If he disappears,
  // the order falls back to Ann, and that is what must not go unnoticed.
  orderData.set({ orderContact: customer.contacts.allRows[1], emailToCustomer: true });
  return { orderData, contacts, notices };
}

test.each(['they read the review', 'they look at the lines once more'])(
  'a quote whose contact a colleague has removed while %s goes to nobody else unasked',
  async (when) => {
    const { orderData, contacts, notices } = quoteForBob();
    const isReviewed = when === 'they read the review';
    // In this case Bob is gone before the wizard opens; in the other he is removed while the
    // review is being read.
    if (!isReviewed) contacts.rows = contacts.rows.slice(0, 1);
    const wizard = mount(QuoteEntryWizard, { height: 600 });
    const review = wizard.getReviewPage()!;
    const [first] = wizard.pages;
    if (isReviewed) {
      while (wizard.activeItem !== review) await wizard.nextStep();
      const comeBack = await leave(wizard);
      contacts.rows = contacts.rows.slice(0, 1);
      comeBack();
    }
    // The order has already turned to Ann by itself. From here on the quote would go to her if
    // nobody were told.
    await expect.poll(() => orderData.emailToCustomerAddress).toBe('ann@x.example');
    await wizard.nextStep();
    const told = [expect.stringContaining('Bob is no longer a contact')];
    expect(notices.shown).toEqual(told);
    // From the review people are taken back to the contact, where they can choose again. On the
    // first step they simply stay, as the contact is still ahead of them.
    expect(wizard.activeItem).toBe(isReviewed ? wizard.getContactInfoPage() : first);
    while (wizard.activeItem !== review) await wizard.nextStep();
    // Going on after the message counts as having read it; telling it again at later steps would
    // hold people up for nothing.
    expect(notices.shown).toEqual(told);
  },
);

test('a quote isn’t placed with what a colleague has ordered, also where something else was told first', async () => {
  current.isInternal = true;
  onTestFinished(() => void (current.isInternal = false));
  const { orderData, contacts, notices } = quoteForBob();
  const items: object[] = [];
  const header = { orderCtlNo: '9', tqLoc: 'TX13', shipToCustNo: '1', custContactName: 'Ann' };
  const { names } = fakeServer(({ name }) => {
    if (name === 'CustomerContact.List') return contacts;
    return name === 'TorvekMobileShoppingCart.Order' ? { ...header, items } : { rows: [] };
  });
  // Reads the order while it has no lines, so that the line added later differs from what the
  // review showed.
  await current.refreshOrder();
  const wizard = mount(QuoteEntryWizard, { height: 600 });
  while (wizard.activeItem !== wizard.getReviewPage()) await wizard.nextStep();
  items.push({ orderLineNo: '0001', itemNo: '7', opQtyOrdered: 99 });
  await current.refreshOrder();
  // The chosen file isn't among the order's attachments, which gives the wizard a second thing to
  // tell besides the new line.
  orderData.set({ attachmentToCustomer: true, chosenFiles: ['/price'] });
  await wizard.nextStep();
  // The first attempt ends with the notice about the file. The second must still mention the
  // changed lines: being stopped for one reason doesn't mean that the other was read.
  await wizard.nextStep();
  expect(notices.shown).toEqual([
    expect.stringContaining('no longer attached'),
    expect.stringContaining('look through it again'),
  ]);
  expect(names()).not.toContain('TorvekMobileShoppingCart.SaveAsQuote');
});

test('a quote goes to no address that a colleague has corrected while its review was read', async () => {
  const { orderData, contacts, notices } = quoteForBob();
  const mailedTo: string[] = [];
  vi.spyOn(current, 'submitOrder').mockImplementation(async () => {
    // Notes the address at the very moment of placing, since a later look at the order wouldn't
    // show where the quote went.
    mailedTo.push(orderData.emailToCustomerAddress);
    return { success: true };
  });
  const wizard = mount(QuoteEntryWizard, { height: 600 });
  while (wizard.activeItem !== wizard.getReviewPage()) await wizard.nextStep();
  const [ann, bob] = contacts.rows;
  contacts.rows = [ann!, { ...bob!, CONTACT_INTNET_ID: 'bob@new.example' }];
  await wizard.nextStep();
  // Bob is still a contact, so nothing has to be chosen again. The new address is told, and the
  // quote waits until people go on once more.
  expect([mailedTo, notices.shown]).toEqual([
    [],
    [expect.stringContaining('Bob is reached at bob@new.example')],
  ]);
  await wizard.nextStep();
  expect(mailedTo).toEqual(['bob@new.example']);
  contacts.rows = [ann!, { ...bob!, CONTACT_INTNET_ID: '' }];
  await wizard.nextStep();
  // Without any address the quote isn't placed at all: the count of mails stays at 1, and the
  // missing field is named.
  expect([mailedTo.length, notices.shown.at(-1)]).toEqual([1, expect.stringContaining('Email Address')]);
});

test('a review counts only what it could read', async () => {
  fakeServer(({ name }) =>
    name.startsWith('VasCode.') ? new Error('lost') : (replies[name] ?? { rows: [] }),
  );
  onTestFinished(() => current.forStaff.beginAnew());
  current.forStaff.orderData.set({ orderCtlNo: '9', tqLoc: 'TX13' });
  mount(OrderEntryReview);
  const about = page.getByText('Notebooks:').element().parentElement!;
  // The notes could be read and show their count. The failed list shows no number, since a 0 would
  // claim that the order has none.
  await expect
    .poll(() => about.innerText.replaceAll(/\s+/g, ' '))
    .toContain('Notebooks: 1 VAS: Cost Savings:');
});
