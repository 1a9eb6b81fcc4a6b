/*
 * Runs the contact form, list, selector and tray in a real browser against a fake server that
 * keeps its contacts in `rows`. Before each test the contacts, session, notices and server are set
 * up afresh; a test then signs in with the rights it needs, mounts a component and works it by its
 * visible names. Many tests change `rows` or the server's answers halfway, to play a colleague's
 * change or a lost answer. What counts is what the field shows, what was sent and what people were
 * told.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { fakeServer, fakeSession, recordedNotices, type Sent } from '../../data/request/testing';
import { session } from '../../data/session/current';
import { mount } from '../../foundation/testing/mount';
import '..';
import { Contact } from '../records/contact';
import { ContactInfo } from './contact-form';
import { ContactList } from './contact-list';
import { ContactSelector } from './contact-selector';
import { ContactTray } from './contact-tray';
import { deleteContact, sendContact } from './send-contact';

/**
 * Names come from the server in capitals and show as "Ida Marlowe". Location, customer number and
 * sequence number make up the contact's id: "TX1", "100" and "1" give "TX1100-1".
 */
const ida = {
  TQ_LOC: 'TX1',
  CUSTOMER_NO: '100',
  SEQUENCE_NO: '1',
  CONTACT_NAME: 'IDA MARLOWE',
  CONTACT_PHONE_NO: '2145550140',
  CONTACT_INTNET_ID: 'ida@mill.example',
  CONTACT_TYPE: 'B',
};
const codes = [{ CODE_VALUE: 'B', DESCRIPTION: 'Buyer' }];

/** The server's contacts, and what it says to the next one that is saved. */
let rows: object[];
/**
 * Not set afresh before each test: whoever saves through the common server sets it first.
 */
let answerSave: (sent: Sent) => object;
let server: ReturnType<typeof fakeServer>;
let notices: ReturnType<typeof recordedNotices>;

beforeEach(() => {
  rows = [ida];
  fakeSession();
  notices = recordedNotices();
  // `rows` is read at each request, so a test can change what the next list brings without a new
  // server. Deleting is answered with the rows as well.
  server = fakeServer((sent) => {
    if (sent.name === 'ValidCodesList.List') return { rows: codes };
    return sent.name === 'CustomerContact.Update' ? answerSave(sent) : { rows };
  });
});
// Both outlive a test. Left at "BRELDA", the environment would give the next test the other
// description input.
afterEach(() => {
  session.setUserFacade(null);
  session.env = null;
});

/**
 * Replaces the whole session, so a second call takes away rights that it doesn't name, and a call
 * without arguments leaves none.
 */
const signIn = (...rights: string[]) =>
  session.setUserFacade({
    sessionId: 'S',
    user: { accessControl: Object.fromEntries(rights.map((right) => [right, 'Y'])) },
  });
const button = (name: string) => page.getByRole('button', { name, exact: true });
const input = (name: string) => page.getByRole('textbox', { name, exact: true });
/**
 * Looks at `server` when it is called, so it also works after a test has put another one in place.
 */
const saved = () => server.sent.filter(({ name }) => name === 'CustomerContact.Update');

test('a missing person is added beside the field, and is then the chosen one', async () => {
  signIn('CM_COST_SAVINGS_ADD');
  const field = mount(ContactSelector, { tqLoc: 'TX1', customerNo: '100', placeholder: 'Contact' });
  await userEvent.click(button('Create Contact'));
  await userEvent.click(button('Save'));
  expect(notices.shown).toEqual(['Required Fields: Contact Name\nPhone Number\nEmail Address']);
  await userEvent.fill(input('Contact Name'), 'Eva Lund');
  // Ten digits are enough for the form, so it is the server that refuses this area code.
  await userEvent.fill(input('Phone Number'), '0145550141');
  await userEvent.fill(input('Email Address'), 'Eva@Mill.example');

  answerSave = () => ({ errors: { reason_code: 10000, reason: 'Area Code 014 is not valid.' } });
  await userEvent.click(button('Save'));
  await expect
    .poll(() => notices.shown.at(-1))
    .toBe('Error: There was a problem creating the contact.\nArea Code 014 is not valid.');
  // The tray has stayed open with everything that was typed, so only the number is corrected
  // before the next attempt.
  await userEvent.fill(input('Phone Number'), '2145550141');
  // The new row is in the list before the answer goes out, so the selector finds "TX1100-7" when
  // it reloads.
  answerSave = ({ fields }) => {
    rows = [ida, { ...ida, SEQUENCE_NO: '7', CONTACT_NAME: fields.contactName!.toUpperCase() }];
    const made = { SEQUENCE_NO: '7', TQ_LOC: 'TX1', CUSTOMER_NO: '100' };
    // Here the answer comes as pairs, such as key "SEQUENCE_NO" with value "7"; the next test
    // gives one plain object instead. Both must lead to the same id.
    return { updateResults: Object.entries(made).map(([key, value]) => ({ key, value })) };
  };
  await userEvent.click(button('Save'));
  await expect.poll(() => field.control.value).toBe('Eva Lund');
  expect(field.getValue()).toBe('TX1100-7');
  // The address was typed with capitals and goes out in small letters. Outside the sister company
  // the override stays empty.
  expect(saved().at(-1)!.fields).toMatchObject({
    action: 'Insert',
    tqLoc: 'TX1',
    customerNo: '100',
    emailAddr: 'eva@mill.example',
    overridePhoneValidation: '',
  });
  await expect.element(button('Edit Contact')).toBeVisible();
  await expect.element(button('Create Contact')).not.toBeInTheDocument();
});

// Either the reload fails, or it succeeds without the new person. In both cases the selector has
// to put the saved contact into its store itself, or its value would point to nobody.
test.each([
  ['doesn’t come again', { success: false }],
  ['doesn’t have them yet', { rows: [ida] }],
])('who was added is the chosen one also when the list of people %s', async (_, listed) => {
  signIn('CM_COST_SAVINGS_ADD');
  const field = mount(ContactSelector, { tqLoc: 'TX1', customerNo: '100', placeholder: 'Contact' });
  await userEvent.click(button('Create Contact'));
  await userEvent.fill(input('Contact Name'), 'Eva Lund');
  await userEvent.fill(input('Phone Number'), '2145550141');
  await userEvent.fill(input('Email Address'), 'eva@mill.example');
  let answer = (_reply: object) => {};
  // Takes over only now, since it leaves every request but the save waiting; the first list has to
  // come from the common server. `answer` then releases the latest one that waits.
  server = fakeServer(({ name }) => {
    const made = [{ SEQUENCE_NO: '7', TQ_LOC: 'TX1', CUSTOMER_NO: '100' }];
    if (name === 'CustomerContact.Update') return { updateResults: made };
    return new Promise((resolve) => (answer = resolve));
  });
  await userEvent.click(button('Save'));
  await expect.poll(() => server.names().at(-1)).toBe('CustomerContact.List');
  // While the list is on its way nothing is chosen yet, and the mask keeps people from going on
  // without the new contact.
  expect([field.getValue(), notices.isMasked]).toEqual([null, true]);
  answer(listed);
  await expect.poll(() => field.control.value).toBe('Eva Lund');
  // Two rows are Ida, who was there before, and Eva, added by the selector.
  expect([field.getValue(), field.getStore()!.count, notices.isMasked]).toEqual(['TX1100-7', 2, false]);
});

test('a person who is added without an answer is the chosen one, once the server tells that they are there', async () => {
  signIn('CM_COST_SAVINGS_ADD');
  let isBroken = false;
  const eva = { ...ida, SEQUENCE_NO: '7', CONTACT_NAME: 'EVA LUND', CONTACT_PHONE_NO: '2145550141' };
  // The save takes effect, but its own answer and all later ones are lost until `isBroken` is
  // reset.
  server = fakeServer(({ name }) => {
    if (name === 'ValidCodesList.List') return { rows: codes };
    if (name === 'CustomerContact.Update') {
      rows = [ida, { ...eva, CONTACT_INTNET_ID: 'eva@mill.example' }];
      isBroken = true;
    }
    return isBroken ? new Error('lost') : { rows };
  });
  const field = mount(ContactSelector, { tqLoc: 'TX1', customerNo: '100', placeholder: 'Contact' });
  // The first list has to be there before the connection breaks.
  await expect.poll(() => field.getStore()!.count).toBe(1);
  await userEvent.click(button('Create Contact'));
  await userEvent.fill(input('Contact Name'), 'Eva Lund');
  await userEvent.fill(input('Phone Number'), '2145550141');
  await userEvent.fill(input('Email Address'), 'eva@mill.example');
  await userEvent.click(button('Save'));
  await expect.poll(() => notices.shown.join()).toContain('may have arrived');
  isBroken = false;
  // By now the server lists Eva with the same name, phone and address as were typed. The second
  // attempt has to recognise her: a single update in all shows that she wasn't added twice.
  await userEvent.click(button('Save'));
  await expect.poll(() => field.getValue()).toBe('TX1100-7');
  expect(saved()).toHaveLength(1);
});

test('who was corrected stays the chosen one also when the server says nothing of their number', async () => {
  signIn('OP_ORDER_ENTRY_UPD');
  const field = mount(ContactSelector, { tqLoc: 'TX1', customerNo: '100', value: 'TX1100-1' });
  await userEvent.click(button('Edit Contact'));
  await userEvent.fill(input('Contact Name'), 'Ida Berg');
  // The answer holds no id, so the contact has to keep the one it had.
  answerSave = ({ fields }) => {
    rows = [{ ...ida, CONTACT_NAME: fields.contactName! }];
    return {};
  };
  await userEvent.click(button('Save'));
  await expect.poll(() => field.control.value).toBe('Ida Berg');
  expect(field.getValue()).toBe('TX1100-1');
});

test('what was typed and not saved shows nowhere, and readers get no button', async () => {
  signIn('OP_ORDER_ENTRY_UPD');
  const field = mount(ContactSelector, { tqLoc: 'TX1', customerNo: '100', value: 'TX1100-1' });
  await userEvent.click(button('Edit Contact'));
  await userEvent.fill(input('Contact Name'), 'Somebody else');
  await userEvent.click(button('Cancel'));
  // The tray edits a clone of the chosen contact, so neither the field nor the selection sees the
  // typed name.
  expect([field.control.value, field.getSelection()?.get('CONTACT_NAME')]).toEqual([
    'Ida Marlowe',
    'Ida Marlowe',
  ]);
  expect(saved()).toEqual([]);
  // The right goes while the field is on the page, so the button has to follow without a new
  // mount.
  signIn();
  await expect.element(button('Edit Contact')).not.toBeInTheDocument();
});

test('whoever gets the right to change contacts can remove those that they see already', async () => {
  signIn();
  mount(ContactList, { params: { TQ_LOC: 'TX1', CUSTOMER_NO: '100' }, height: 300 });
  // Waits for the row first: `elements()` looks just once, and would find no button in an empty
  // list either.
  await expect.element(page.getByText('Ida Marlowe')).toBeVisible();
  expect(button('Remove').elements()).toEqual([]);
  signIn('OP_ORDER_ENTRY_UPD');
  await expect.element(button('Remove')).toBeInTheDocument();
});

test('a person’s type is named also while the list of types is missing', async () => {
  // No list of codes arrives, so the type's name can only come from the contact's own
  // CONTACT_TYPE_DESC.
  fakeServer(() => new Error('lost'));
  mount(ContactInfo, { value: Contact.read({ ...ida, CONTACT_TYPE_DESC: 'Buyer' }), height: 900 });
  await expect.element(page.getByRole('combobox', { name: 'Contact Type' })).toHaveValue('Buyer');
});

// The second pair would show digits being appended: "12" and "4521" make six, more than the four
// that fit.
test.each([
  ['447', '215'],
  ['12', '4521'],
])('a new extension takes the place of the old one: %s, %s', async (there, typed) => {
  signIn('CM_COST_SAVINGS_ADD');
  mount(ContactInfo, { value: Contact.read({ ...ida, PHONE_EXT: there }), height: 900 });
  await userEvent.click(input('Phone Ext.'));
  await userEvent.keyboard(typed);
  await expect.element(input('Phone Ext.')).toHaveValue(typed);
});

test('of an extension without room for all digits, nobody saves the beginning unasked', async () => {
  signIn('CM_COST_SAVINGS_ADD');
  const form = mount(ContactInfo, { value: Contact.read(ida), height: 900 });
  await userEvent.fill(input('Phone Ext.'), '');
  await userEvent.type(input('Phone Ext.'), '45123');
  expect(form.getTxtExt()!.unanswered().errors).toEqual(['Enter at most 4 digits']);
  // The input has kept "4512" and remembered that a digit was left over. Backspace makes it "451",
  // the 7 makes it "4517", and the complaint is gone.
  await userEvent.keyboard('{Backspace}7');
  expect([form.getTxtExt()!.getValue(), form.getTxtExt()!.hitch]).toEqual(['4517', '']);
});

test('the keyboard leads from a chosen person to the next field, and back over the button between them', async () => {
  signIn('OP_ORDER_ENTRY_UPD');
  const chosen = { tqLoc: 'TX1', customerNo: '100', value: 'TX1100-1' };
  const [first, next] = [mount(ContactSelector, chosen), mount(ContactSelector, chosen)];
  // The edit buttons appear only once both lists have loaded and the value has found its person.
  await expect.poll(() => button('Edit Contact').all().length).toBe(2);
  first.focus();
  // While the input has the focus, its button is out of the tab order, so Tab goes straight to the
  // second field. Leaving the input puts the button back, which is why Shift and Tab stop there.
  await userEvent.tab();
  expect(document.activeElement).toBe(next.control);
  await userEvent.tab({ shift: true });
  expect(document.activeElement?.ariaLabel).toBe('Edit Contact');
});

test('what a colleague has changed since the list came stays as it is', async () => {
  signIn('OP_ORDER_ENTRY_UPD');
  mount(ContactTray, { tqLoc: 'TX1', customerNo: '100', contactData: Contact.read(ida), open: true });
  // The tray still holds the number ending in 0140. Only the name is edited, so the save must
  // carry the new name together with the colleague's 0199.
  rows = [{ ...ida, CONTACT_PHONE_NO: '2145550199' }];
  await userEvent.fill(input('Contact Name'), 'Ida Berg');
  answerSave = () => ({ updateResults: [] });
  await userEvent.click(button('Save'));
  await expect.poll(saved).toHaveLength(1);
  expect(saved()[0]!.fields).toMatchObject({ contactName: 'Ida Berg', phoneNo: '2145550199' });
});

test('nobody deletes a successor, or gives them what belongs to whom they follow', async () => {
  signIn('OP_ORDER_ENTRY_UPD');
  answerSave = () => ({ updateResults: [] });
  const sentOf = () => server.names().filter((name) => /Update|Delete/.test(name));
  const stale = () => Contact.read(ida);
  // One copy for each step, because sending changes the contact it is given.
  const [edited, corrected, deleted] = [stale(), stale(), stale()];
  edited.CONTACT_PHONE_NO = '2145550142';
  corrected.CONTACT_NAME = 'Ida Marlow';
  // Sequence number 1 now belongs to somebody else, so the id alone would still match.
  rows = [{ ...ida, CONTACT_NAME: 'BOB BERG' }];
  const steps = [
    ...[edited, corrected].map((each) => () => sendContact(each, '')),
    () => deleteContact(deleted),
  ];
  // The first round only tells people: nothing is updated or deleted, and each contact takes over
  // what the server has now.
  for (const step of steps) expect(await step()).toEqual({ success: false });
  // The old name is the one that was loaded, even for the contact whose name had been edited to
  // "Ida Marlow".
  const told = expect.stringContaining('“Ida Marlowe” was changed to “Bob Berg”');
  expect([sentOf(), notices.shown]).toEqual([[], [told, told, told]]);
  expect(corrected.CONTACT_NAME).toBe('Bob Berg');
  // The same steps again are meant for Bob, whose name people have now seen, so all three go out.
  for (const step of steps) await step();
  expect(sentOf()).toEqual(['CustomerContact.Update', 'CustomerContact.Update', 'CustomerContact.Delete']);
});

test('whoever corrects a name once more after an answer was lost isn’t taken for somebody else', async () => {
  signIn('OP_ORDER_ENTRY_UPD');
  // Each save arrives, though its answer doesn't. Before the second one the server has "IDA
  // MARLOW", which is neither the loaded name nor the "Ida Marlo" now typed; it must still count
  // as the same person. The third goes back to the loaded name.
  answerSave = ({ fields }) => {
    rows = [{ ...ida, CONTACT_NAME: fields.contactName!.toUpperCase() }];
    return new Error('no answer');
  };
  const edited = Contact.read(ida);
  const names = ['Ida Marlow', 'Ida Marlo', 'Ida Marlowe'];
  for (const name of names) {
    edited.CONTACT_NAME = name;
    await sendContact(edited, '');
    edited.noteUnheard();
  }
  expect(saved().map(({ fields }) => fields.contactName)).toEqual(names);
});

test('somebody who was removed goes before the list has loaded again', async () => {
  notices = recordedNotices({ confirm: true });
  signIn('OP_ORDER_ENTRY_UPD');
  rows = [ida, { ...ida, SEQUENCE_NO: '2', CONTACT_NAME: 'BOB BERG' }];
  const list = mount(ContactList, { params: { TQ_LOC: 'TX1', CUSTOMER_NO: '100' }, height: 500 });
  const names = () => list.getStore()!.rows.map((each) => each.CONTACT_NAME);
  await expect.poll(names).toEqual(['Ida Marlowe', 'Bob Berg']);
  let isDeleted = false;
  // The deletion itself is still answered; every request after it waits for good. So the row can't
  // vanish through a reload.
  fakeServer(({ name }) => {
    if (isDeleted) return new Promise(() => {});
    isDeleted = name === 'CustomerContact.Delete';
    return { rows };
  });
  // Taken before the reload, so the store has to find the row by who it is and not by the object.
  const [first] = list.getStore()!.rows;
  // As after somebody else was removed.
  await list.getStore()!.reload();
  await list.removeContact(first!);
  expect(names()).toEqual(['Bob Berg']);
});

test('the sister company takes any phone, and describes people by their types or in its own words', async () => {
  session.env = 'BRELDA';
  signIn('OP_ORDER_ENTRY_UPD');
  mount(ContactTray, { tqLoc: 'TX1', customerNo: '100', contactData: ida, open: true });
  const description = page.getByRole('combobox', { name: 'Description' });
  await userEvent.fill(description, 'Bu');
  await expect.element(page.getByRole('option', { name: 'Buyer' })).toBeVisible();
  // These words are in no list; they must survive leaving the field and be sent as typed.
  await userEvent.fill(description, 'Night shift');
  await userEvent.keyboard('{Tab}');
  answerSave = () => ({ updateResults: [] });
  await userEvent.click(button('Save'));
  await expect.poll(saved).toHaveLength(1);
  expect(saved()[0]!.fields).toMatchObject({ desc: 'Night shift', overridePhoneValidation: 'Y' });
});
