/*
 * Runs the list of notes and the page that edits one in a real browser, against a fake server that
 * records what it is sent. A shared helper signs in a user with the given rights and mounts the
 * list; the tests then tap and type, and compare the recorded requests with what is on the screen.
 * Some tests put another server in place halfway, which stands for a colleague's change or a lost
 * answer.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { showNoticesWith } from '../../data/request/notice';
import { screenNotice } from '../../data/request/screen-notice';
import { fakeServer, fakeSession, type Sent } from '../../data/request/testing';
import { session } from '../../data/session/current';
import { Container } from '../../foundation/component';
import { mount } from '../../foundation/testing/mount';
import { setMainContainer } from '../navigation';
import { pages, setPages } from '../pages';
import { Notebooks } from '.';

/**
 * Only the supplier's flag is set, so a save of this note has to send `nbFaxPrt` and leave
 * `nbQuote` out. Date, time and micro together are the key by which the note is found again.
 */
const rows = [
  {
    NOTEBOOK_TEXT: 'Call before delivery.',
    NOTEBOOK_TYPE: 'G',
    NOTEBOOK_CTL_DATE: '2025-03-12',
    NOTEBOOK_CTL_TIME: '09:45:00',
    NOTEBOOK_CTL_MICRO: '000017',
    PRINT_FAX_FLAG: 'Y',
  },
];
let server: ReturnType<typeof fakeServer>;

beforeEach(() => {
  // The list stays the same whatever is saved, so a test can't tell from its rows that a save got
  // through; it has to look at the requests.
  server = fakeServer(({ name }: Sent) => (name === 'Notebook.Notebooks' ? { rows } : { success: true }));
  fakeSession();
  showNoticesWith(screenNotice);
});
// The session is shared by all tests here, so the rights of one must not reach the next.
afterEach(() => session.setUserFacade(null));

async function listFor(accessControl: object) {
  session.setUserFacade({ sessionId: 'S', user: { accessControl: { USERID: 'ANN', ...accessControl } } });
  const tab = mount(Container, { layout: 'card', height: 700 });
  setMainContainer(() => tab);
  // Pages that the list opens land as further cards in the same tab, where the test can reach
  // them.
  const addItemToTab = async (added: Parameters<Container['insert']>[0]) => {
    tab.insert(added);
    await tab.activate(added);
  };
  setPages({ ...pages, addItemToTab, cover: addItemToTab });
  const list = tab.add(Notebooks, { notebookSource: 'OCN', keyCtlNo: '4471820', title: 'Notebook' });
  // The rows come from a request; a test that taps at once needs them there.
  await expect.element(page.getByText('Call before delivery.')).toBeVisible();
  return list;
}

/**
 * Looks up `server` at each call, so it asks the one that a test has put in place meanwhile.
 */
const updates = () => server.sent.filter(({ name }) => name === 'Notebook.NotebookUpdate');
const tap = (name: string) => userEvent.click(page.getByRole('button', { name }));
const text = page.getByRole('textbox');

test('a note is edited as a copy, and saved under its own keys', async () => {
  const list = await listFor({ OP_INVOICE_UPD: 'Y' });
  await userEvent.click(page.getByText('Call before delivery.'));
  await userEvent.fill(text, 'Changed');
  await tap('Cancel');
  // The page edits a copy, so typing and then "Cancel" must leave the row in the store as it was.
  expect(list.getStore()!.rows[0]!.NOTEBOOK_TEXT).toBe('Call before delivery.');
  await userEvent.click(page.getByText('Call before delivery.'));
  await userEvent.fill(text, 'Changed');
  await tap('Save');
  await expect.element(page.getByText('Type: General')).toBeVisible();
  expect(updates().map(({ fields }) => fields)).toMatchObject([
    {
      notebook_Action: 'Update',
      notebook_Text: 'Changed',
      nbMicro: '000017',
      nbFaxPrt: 'on',
      keyLineNo: '0',
    },
  ]);
  // `toMatchObject` lets further fields pass, so a missing one needs its own check.
  expect(updates()[0]!.fields).not.toHaveProperty('nbQuote');
  // The list is also requested just before the update, to compare the note; only as the last
  // request does it show that the list was loaded again after saving.
  await expect.poll(() => server.names().at(-1)).toBe('Notebook.Notebooks');
});

test('an empty note is only saved when the person says so', async () => {
  await listFor({ OP_INVOICE_UPD: 'Y' });
  await tap('Create New');
  await tap('Save');
  await tap('No');
  // "No" sends nothing and leaves the page open, so that "Save" can be tapped again.
  expect(updates()).toEqual([]);
  await tap('Save');
  await tap('Yes');
  await expect.poll(() => updates()[0]?.fields.notebook_Action).toBe('Add');
});

test('a new note without an answer is found among the others, but not taken for one that says the same', async () => {
  const list = await listFor({ OP_INVOICE_UPD: 'Y' });
  // A copy, since the fake server adds to it and `rows` serves the other tests too.
  const there: object[] = [...rows];
  let hasArrived = true;
  server = fakeServer(({ name, fields }: Sent) => {
    if (name === 'Notebook.Notebooks') return { rows: [...there] };
    const { nbType: NOTEBOOK_TYPE, notebook_Text: NOTEBOOK_TEXT } = fields;
    // The note is stored although the answer is a 504: the client can learn of it only by asking
    // for the list.
    if (hasArrived) there.push({ NOTEBOOK_TYPE, NOTEBOOK_TEXT, NOTEBOOK_CTL_MICRO: '000018' });
    return new Response('', { status: 504 });
  });
  const write = async () => {
    await tap('Create New');
    await userEvent.fill(text, 'Ring twice.');
    await tap('Save');
  };
  await write();
  await expect.poll(() => list.getStore()!.count).toBe(2);
  await expect.element(text).not.toBeInTheDocument();
  // Now the same words are sent but not stored. The list still holds the first "Ring twice.",
  // whose key was known before, so it must not count as the new note.
  hasArrived = false;
  await write();
  await expect.element(page.getByText('The note may have arrived')).toBeVisible();
  await tap('OK');
  // One request for each of the two notes: neither was sent again after its 504.
  expect(updates()).toHaveLength(2);
});

test('what a colleague has made of a note meanwhile stays beside what is changed here', async () => {
  await listFor({ OP_INVOICE_UPD: 'Y' });
  await userEvent.click(page.getByText('Call before delivery.'));
  await userEvent.fill(text, 'Call before delivery. Ring twice.');
  const theirs = { NOTEBOOK_TEXT: 'Call before delivery.\nAsk for Ida.', NOTEBOOK_TYPE: 'E' };
  // The empty row comes first, so the note has to be found by its key and not by its place.
  server = fakeServer(({ name }: Sent) =>
    name === 'Notebook.Notebooks' ? { rows: [{}, { ...rows[0], ...theirs }] } : { success: true },
  );
  await tap('Save');
  await tap('OK');
  // Their line comes first, then what was added here: "Call before delivery.", "Ask for Ida.",
  // "Ring twice."
  const both = `${theirs.NOTEBOOK_TEXT}\nRing twice.`;
  await expect.element(text).toHaveValue(both);
  expect(updates()).toEqual([]);
  await tap('Save');
  // The second save finds nothing new to join and goes through, with the type "E" that the
  // colleague chose.
  await expect.poll(() => updates()[0]?.fields).toMatchObject({ notebook_Text: both, nbType: 'E' });
});

test('nobody writes to a customer without knowing that a colleague sends them the note by now', async () => {
  await listFor({ OP_INVOICE_UPD: 'Y' });
  await userEvent.click(page.getByText('Call before delivery.'));
  await userEvent.fill(text, 'Call before delivery. They pay late.');
  // Only a flag differs and the text is as it was, so no texts are joined; the change of readers
  // alone has to stop the save.
  server = fakeServer(({ name }: Sent) =>
    name === 'Notebook.Notebooks' ? { rows: [{ ...rows[0], QUOTE_PRINT_FLAG: 'Y' }] } : { success: true },
  );
  await tap('Save');
  await tap('OK');
  expect(updates()).toEqual([]);
  const toCustomer = page.getByRole('checkbox', { name: 'Send to Cust Quote/Ack' });
  await expect.element(toCustomer).toBeChecked();
  // The server goes on answering "Y". The tick taken away here has to outlast that second
  // comparison, or the save would be stopped again.
  await toCustomer.click();
  await tap('Save');
  await expect.poll(updates).toHaveLength(1);
  expect(updates()[0]!.fields).not.toHaveProperty('nbQuote');
});

test('who may not write only reads', async () => {
  await listFor({ OP_INVOICE_INQ: 'Y' });
  await userEvent.click(page.getByText('Call before delivery.'));
  // Looks for a button of whatever name, so "Create New" has to be missing as well as "Save".
  await expect.element(page.getByRole('button')).not.toBeInTheDocument();
  await expect.element(text).not.toBeInTheDocument();
});
