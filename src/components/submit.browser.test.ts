/*
 * Drives submit through real forms, a tray and a list, from typing to what the original record
 * holds afterwards. The tray's requests stay open until a test calls answer, so that it can look
 * at the page or type while one is underway. What was sent gathers in one array that is emptied
 * before each test. Further tests go through the checks that stop a submission early, and through
 * where the view and the focus go then.
 */
import { beforeEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { record, text } from '../data/record';
import { operation } from '../data/request/operation';
import { request } from '../data/request/request';
import { recordedNotices } from '../data/request/testing';
import { signIn } from '../data/session/current';
import { type Loaded, Store } from '../data/store';
import { define, element, html, validation } from '../foundation/component';
import { mount } from '../foundation/testing/mount';
import { paste } from '../foundation/testing/paste';
import { inputsOf, Text } from './fields';
import { List } from './list/list';
import { FastFind } from './lookups/fast-find';
import { Tray } from './panels/tray';
import { submit } from './submit';

class Contact extends record('test_contact', { NAME: text(), PHONE: text(), SEQUENCE_NO: text() }) {}
const contact = inputsOf(Contact);

class ContactForm extends define(contact.Form, {
  type: 'test_contact_form',
  eConfig: {
    txtName: contact(Text, 'NAME', { label: 'Name', required: true }),
    txtPhone: contact(Text, 'PHONE', { label: 'Phone' }),
  },
  eLayout: ['txtName', 'txtPhone'],
}) {}

/**
 * Resolves the request that the tray sent last; it is set anew by each send, so a test may call it
 * only after a save has got that far.
 */
let answer: (reply: { success: boolean; data?: { no: string } }) => void;
let sent: object[] = [];

class EditTray extends define(Tray, {
  type: 'test_edit_tray',
  eConfig: { form: element(ContactForm) },
  eLayout: ['...', 'form'],
}) {
  protected override save() {
    return submit({
      form: this.getForm()!,
      send: (edited) => {
        // A copy, so that what is typed afterwards can't change what the test compares.
        sent.push({ ...edited.getData() });
        return new Promise<{ success: boolean; data?: { no: string } }>((done) => (answer = done));
      },
      // The reply { no: "7" } becomes { SEQUENCE_NO: "7" }, the shape in which submit hands it to
      // the original.
      made: ({ no }) => ({ SEQUENCE_NO: no }),
    });
  }
}

class Contacts extends define(List<Contact>, { type: 'test_contacts', settings: { height: 200 } }) {
  protected override row({ NAME, PHONE, SEQUENCE_NO }: Contact) {
    return html`<span class="name">${NAME} ${PHONE} ${SEQUENCE_NO}</span>`;
  }
}

beforeEach(() => {
  sent = [];
  recordedNotices();
});

const input = (name: string) => page.getByRole('textbox', { name });
/**
 * Exact, so that a button whose name merely contains "Save" or "Cancel" isn't met.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });

test('a list shows what was saved, never what was only typed', async () => {
  const store = new Store({ model: Contact, data: [{ NAME: 'Ida', PHONE: '555' }] });
  const list = mount(Contacts, { store });
  const shown = () => list.el.querySelector('.name')!.textContent.trim();
  // The very record that the list shows is the form's original, so a premature change to it would
  // appear in the row.
  const original = store.rows[0]!;
  const tray = mount(EditTray, { form: { original }, open: true });

  await userEvent.fill(input('Name'), 'Eva');
  await userEvent.click(button('Cancel'));
  // The tray opens again with the original's name: what was typed before "Cancel" is gone.
  tray.show();
  await expect.element(input('Name')).toHaveValue('Ida');

  await userEvent.fill(input('Name'), 'Eva');
  // The second click comes while the form is still among those underway, so sendOnce returns
  // before it sends: one entry, not two.
  await userEvent.dblClick(button('Save'));
  expect(sent).toMatchObject([{ NAME: 'Eva' }]);
  // Without success the original isn't touched: the tray stays open with "Eva" in it while the
  // list goes on showing "Ida".
  answer({ success: false });
  await expect.poll(() => tray.getOpen()).toBe(true);
  await expect.element(input('Name')).toHaveValue('Eva');
  expect(shown()).toBe('Ida 555');

  await userEvent.click(button('Save'));
  expect(sent).toHaveLength(2);
  // Typed after the request has left with 555. The save takes over what was sent, so the row reads
  // "Eva 555 7", with the 7 from the reply.
  await userEvent.fill(input('Phone'), '556');
  answer({ success: true, data: { no: '7' } });
  await expect.poll(shown).toBe('Eva 555 7');
  // The original counts as saved: nothing in it is still to be sent, and the tray has closed.
  expect([original.isDirty, original.phantom, tray.getOpen()]).toEqual([false, false, false]);
});

test('a page that sends later takes the changes over as changes', () => {
  const original = Contact.read({ NAME: 'Ida' });
  const form = mount(ContactForm, { original });
  form.getTxtName()!.setValue('Eva');
  expect(original.NAME).toBe('Ida');
  // Here nothing has been sent yet, so the original takes "Eva" but keeps "Ida" among its modified
  // values; a save would leave it without changes.
  form.takeOver();
  expect([original.NAME, [...original.modified]]).toEqual(['Eva', [['NAME', 'Ida']]]);
});

class FoundForm extends define(contact.Form, {
  type: 'test_found_form',
  eConfig: { ffName: contact(FastFind, 'NAME', { displayField: 'NAME', valueField: 'NAME' }) },
}) {}

test('whoever is faster than a look-up saves nothing without what they typed, also where nothing else is checked', async () => {
  const notices = recordedNotices();
  // The look-up finds nothing until the test calls this, so the first save surely comes while it
  // is still running.
  let find = () => {};
  const found = new Promise<void>((done) => (find = done));
  const load = async (): Promise<Loaded> => found.then(() => ({ success: true, rows: [{ NAME: 'Eva' }] }));
  const form = mount(FoundForm, {
    original: Contact.read({ NAME: 'Ida' }),
    ffName: { store: { model: Contact, source: { load } }, queryParam: 'QUERY' },
  });
  const save = () =>
    submit({
      form,
      check: null,
      // push returns the new length, at least 1, so this reply is a success.
      send: async (edited) => ({ success: !!sent.push({ ...edited.getData() }) }),
    });
  await userEvent.fill(page.getByRole('combobox'), 'Eva');
  await userEvent.keyboard('{Tab}');
  expect(await save()).toBe(false);
  expect(notices.shown).toEqual([expect.stringContaining('still being looked up')]);
  // Once the row has come, the typed text turns into the value NAME, and the same save goes
  // through.
  find();
  await expect.poll(() => form.getValue().NAME).toBe('Eva');
  expect(await save()).toBe(true);
  expect(sent).toMatchObject([{ NAME: 'Eva' }]);
});

// Both kinds of record start with the phone number 75, one made by the constructor and one by
// read, and have to behave alike.
test.each(['a new', 'a stored'])(
  'whoever saves %s record right after pasting what doesn’t fit hears of it; then what stands there is meant',
  async (which) => {
    const notices = recordedNotices();
    const original = which === 'a new' ? new Contact({ PHONE: '75' }) : Contact.read({ PHONE: '75' });
    const form = mount(ContactForm, {
      original,
      txtName: { required: false },
      txtPhone: { inputFilter: /\d/ },
    });
    const save = () =>
      submit({ form, send: async (edited) => ({ success: !!sent.push({ ...edited.getData() }) }) });
    form.getTxtPhone()!.focus();
    await paste('76-12');
    // The dash doesn't pass the filter for digits, so the field keeps 75 and the person is told
    // before anything is sent.
    expect(await save()).toBe(false);
    expect(notices.shown).toEqual([expect.stringContaining('pasted')]);
    // Saving again without a change accepts the 75 that stands there.
    expect(await save()).toBe(true);
    await paste('76-12');
    // Typing on after the paste is an answer too: 75 becomes 756, and the save goes through at
    // once, without a refusal in between.
    await userEvent.keyboard('{End}6');
    expect(await save()).toBe(true);
    expect(sent).toMatchObject([{ PHONE: '75' }, { PHONE: '756' }]);
  },
);

test('what didn’t fit is said also after something else was missing', async () => {
  const notices = recordedNotices();
  const form = mount(ContactForm, { original: new Contact(), txtPhone: { inputFilter: /\d/ } });
  const save = () => submit({ form, send: async () => ({ success: true }) });
  form.getTxtPhone()!.focus();
  await paste('76-12');
  // The missing name stops submit before it asks for what is unanswered. The paste therefore has
  // to be reported by the second save, and only the third goes through.
  expect(await save()).toBe(false);
  form.getTxtName()!.setValue('Ida');
  expect(await save()).toBe(false);
  expect(notices.shown).toEqual(['Required Fields: Name', expect.stringContaining('pasted')]);
  expect(await save()).toBe(true);
});

// Each row changes one answer and lists what is to be seen by then, in order; the last row changes
// nothing and gets to the end.
test.each([
  ['fills in nothing', { missing: ['Name'] }, ['Required Fields: Name']],
  ['is not sure', { isSure: false }, ['Delete: Sure?']],
  ['meets a failure', { success: false }, ['Delete: Sure?', 'sent']],
  ['does all of it', {}, ['Delete: Sure?', 'sent', 'Success: It is gone.']],
])('who %s gets as far as that', async (_who, given, shown) => {
  const { missing = [], isSure = true, success = true }: Partial<Record<string, any>> = given;
  const notices = recordedNotices({ confirm: isSure });
  const isDone = await submit({
    check: { validate: () => validation(missing) },
    confirm: { title: 'Delete', message: 'Sure?' },
    // "sent" goes into the list of notices, which shows that sending comes after the question and
    // before the message of success.
    send: async () => (notices.shown.push('sent'), { success }),
    done: 'It is gone.',
  });
  // Three entries are there only when every step was taken, so the length also tells what submit
  // must return.
  expect([isDone, notices.shown]).toEqual([shown.length === 3, shown]);
});

test('who may no longer do it at their location hears so: the request is silent about that', async () => {
  const notices = recordedNotices();
  const save = operation({ name: 'Test.Save', changes: [], rights: ['SAVE'] });
  // The operation asks for a right that is missing here. The request just fails, and submit adds
  // the notice because isRefusedRight recognises the reply.
  expect(await submit({ send: () => request(save, {}) })).toBe(false);
  expect(notices.shown).toEqual([expect.stringContaining('Insufficient Access')]);
});

test('whoever falls idle while something is sent stays until they have read that it failed', async () => {
  recordedNotices();
  let fail = (_sent: { success: boolean }) => {};
  const isDone = submit({ send: () => new Promise<{ success: boolean }>((resolve) => (fail = resolve)) });
  // With nothing to check or confirm, submit has run up to the open request by now, so fail is set
  // and signIn already knows what to stay for.
  const isOut = signIn.logout({ isIdle: true });
  fail({ success: false });
  // The first false is the failed submission, the second the logout that didn't take place.
  expect([await isDone, await isOut]).toEqual([false, false]);
});

test('the field that is missing comes into view: on a phone the button stands far below', async () => {
  const tray = mount(EditTray, { form: { original: new Contact() }, open: true });
  const form = tray.getForm()!.el;
  // The padding puts the tray's end far below the name, so that the field is out of view when
  // "Save" is clicked.
  form.style.paddingBlockEnd = '2000px';
  form.scrollIntoView({ block: 'end' });
  await expect.element(input('Name')).not.toBeInViewport();
  await userEvent.click(button('Save'));
  await expect.element(input('Name')).toBeInViewport();
  // After a click with the mouse, the button doesn't match :focus-visible, so showWrongField
  // scrolls but leaves the focus alone.
  await expect.element(input('Name')).not.toHaveFocus();
});

test('whoever saves by keyboard goes on in the field that is missing', async () => {
  mount(EditTray, { form: { original: new Contact() }, open: true });
  await userEvent.click(input('Phone'));
  // Focus that a script moves on from a text field keeps :focus-visible, by which showWrongField
  // recognises the keyboard.
  button('Save').element().focus();
  await userEvent.keyboard('{Enter}');
  await expect.element(input('Name')).toHaveFocus();
});
