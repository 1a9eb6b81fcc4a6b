/*
 * Mounts the form for a saving's details against a server played by a function, and checks what
 * ends up in the `Item` and in the requests. Form and record work on each other: a choice in a
 * field fills columns of the record, and `mergeRow`, standing for a colleague's save, changes what
 * the fields show. `expect.poll` waits where an answer or an update is still to come, while a
 * plain `expect` after a pick shows that it takes effect at once.
 */
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { Item } from '../records/item';
import { ItemInformation } from './item-information';

// Two switches play the server: `arrives` decides whether a file is stored, `answers` whether the
// reply is more than a 502. Four attempts go through them: stored without an answer, neither,
// stored without an answer again, and both.
test('a file of a saving whose answer is lost is there once, and one that hasn’t arrived can be sent again', async () => {
  fakeSession();
  const notices = recordedNotices();
  const files: object[] = [];
  let [arrives, answers] = [true, false];
  const { sent } = fakeServer(({ name, fields }) => {
    if (name.endsWith('.ViewCostSavingsDetail')) return { VAS_CTL_NO: '7', ATTACHMENTS: files };
    if (!name.endsWith('.AddAttachments')) return { rows: [] };
    // Stored before the reply is chosen, so a 502 can follow a file that has arrived.
    if (arrives) files.push({ ...JSON.parse(fields.ATTACHMENTS!)[0], FILE_PREFIX: String(files.length) });
    if (answers) return { PROBLEM_SOLUTION: 'Old', LAST_UPD_TMSTMP: '2', ATTACHMENTS: files };
    return new Response('', { status: 502 });
  });
  const item = new Item({ VAS_CTL_NO: '7', TQ_LOC: 'TX13', CUSTOMER_NO: '10000100' });
  const manager = mount(ItemInformation, { value: item }).getAttachmentManager()!;
  const choose = (name: string) =>
    manager.getFileAttachmentInput()!.fire('file_chosen', new File(['abc'], name));
  const names = () => manager.getValue().map(({ USER_FILE }) => USER_FILE);

  choose('Pump.jpg');
  // After the lost answer the saving is read once, and the file found there makes up for the
  // missing reply.
  await expect.poll(() => sent.filter(({ name }) => name.endsWith('Detail')).length).toBe(1);
  await expect.poll(names).toEqual(['Pump.jpg']);
  expect(notices.shown).toEqual([]);

  arrives = false;
  // A colleague's is no sign of it.
  files.push({ USER_FILE: 'Theirs.jpg', FILE_PREFIX: '8' });
  choose('Seal.jpg');
  await expect.poll(() => notices.shown).toEqual([expect.stringContaining('may have arrived')]);
  // Theirs.jpg is on the server by now, but shows up here only with the next upload that is found
  // there.
  await expect.poll(names).toEqual(['Pump.jpg']);
  arrives = true;
  choose('Seal.jpg');
  await expect.poll(names).toEqual(['Pump.jpg', 'Theirs.jpg', 'Seal.jpg']);
  // The second try has added Seal.jpg once: Pump, Theirs and Seal make three.
  expect(files).toHaveLength(3);

  answers = true;
  item.set({ PROBLEM_SOLUTION: 'New' });
  choose('Belt.jpg');
  await expect.poll(() => item.LAST_UPD_TMSTMP).toBe('2');
  // The reply says Old, but the text changed here wins, while the time stamp of the reply is taken
  // over.
  expect([names().at(-1), item.PROBLEM_SOLUTION]).toEqual(['Belt.jpg', 'New']);
  // They are saved.
  expect([...item.modified.keys()]).toEqual(['PROBLEM_SOLUTION']);
});

// An empty or absent answer goes into the request as N. That N must not count as a change made
// here, or it would hold off the colleague's Y.
test('what nobody has said of a saving is a no until a colleague says yes', () => {
  fakeSession();
  fakeServer(() => ({ rows: [] }));
  const value = Item.read({ TQ_LOC: 'TX13', VAS_CTL_NO: '7', COST_SAVINGS_BLITZ: '' });
  mount(ItemInformation, { value });
  value.mergeRow({ COST_SAVINGS_BLITZ: 'Y' });
  expect(value.updateBody()).toMatchObject({ COST_SAVINGS_BLITZ: 'Y', SUPPLIER_ASSISTANCE: 'N' });
});

// NEWER stands for a column the client doesn't know. It is read along with the file but must not
// go back in the request.
test('a file is taken away without members that only the server knows', async () => {
  fakeSession();
  const { sent } = fakeServer(({ name }) =>
    name.endsWith('.RemoveAttachments') ? { ATTACHMENTS: [] } : { VAS_CTL_NO: '7', rows: [] },
  );
  const file = { USER_FILE: 'Pump.jpg', FILE_PREFIX: '7' };
  const value = Item.read({ TQ_LOC: 'TX13', VAS_CTL_NO: '7', ATTACHMENTS: [{ ...file, NEWER: '1' }] });
  const manager = mount(ItemInformation, { value }).getAttachmentManager()!;
  manager.getAttachmentList()!.fire('remove', manager.getValue()[0]!);
  const removal = () => sent.find(({ name }) => name.endsWith('.RemoveAttachments'));
  await expect.poll(removal).toBeTruthy();
  const [told] = JSON.parse(removal()!.fields.ATTACHMENTS!);
  expect(told).toMatchObject(file);
  expect(told).not.toHaveProperty('NEWER');
});

// The saving is opened as P, and the server has A by now. `settledSince` in save.ts words that as
// 'These cost savings have been approved meanwhile.', and the request for removal isn't sent.
test('a file stays in a saving that its customer has approved meanwhile', async () => {
  fakeSession();
  const notices = recordedNotices();
  const saving = {
    TQ_LOC: 'TX13',
    VAS_CTL_NO: '7',
    ATTACHMENTS: [{ USER_FILE: 'Pump.jpg', FILE_PREFIX: '7' }],
  };
  const { names } = fakeServer(({ name }) =>
    name.endsWith('.ViewCostSavingsDetail') ? { ...saving, CUST_APPROVED: 'A' } : { rows: [] },
  );
  const value = Item.read({ ...saving, CUST_APPROVED: 'P' });
  const manager = mount(ItemInformation, { value }).getAttachmentManager()!;
  manager.getAttachmentList()!.fire('remove', manager.getValue()[0]!);
  await expect.poll(() => notices.shown).toEqual([expect.stringContaining('approved meanwhile')]);
  await expect.poll(() => manager.getValue()).toHaveLength(1);
  expect(names().filter((name) => name.endsWith('.RemoveAttachments'))).toEqual([]);
});

test('a namesake takes nobody’s place before somebody picks them', async () => {
  fakeSession();
  // Two rows that differ only in their id, 1 and 2, so the name alone can't tell them apart.
  const people = (id: string, names: object) => [1, 2].map((at) => ({ ...names, [id]: String(at) }));
  fakeServer(({ name }) => {
    if (name.endsWith('Employees')) return { rows: people('EMPLOYEE_ID', { EMP_DISPLAY_NAME: 'ANN HALL' }) };
    if (name.endsWith('.Contacts')) return { rows: people('CONTACT_INTNET_ID', { CONTACT_NAME: 'KIM' }) };
    return { rows: [] };
  });
  const value = new Item({
    TQ_LOC: 'TX13',
    CUSTOMER_NO: '10000100',
    TORVEK_CONTACT: 'Ann Hall',
    EMPLOYEE_ID: '2',
    CUST_NAME: 'Kim',
    CUST_EMAIL_ADDRESS: '2',
  });
  const form = mount(ItemInformation, { value });
  const [employee, contact] = [form.getFfEmployee()!, form.getFfContact()!];
  const brought = () => [value.EMPLOYEE_ID, value.CUST_EMAIL_ADDRESS];
  await expect.poll(() => !!employee.getSelection() && !!contact.getSelection()).toBe(true);
  // Both lists have selected somebody by now, with names that fit the first row too, and the saved
  // ids still stand.
  expect(brought()).toEqual(['2', '2']);
  // The employee field picks row 0 and the contact field row 1, hence 1 and 2.
  for (const [at, field] of [employee, contact].entries()) field.pick(field.getStore()!.rows[at]!);
  expect(brought()).toEqual(['1', '2']);
  contact.pick(contact.getStore()!.rows[0]!);
  expect(brought()).toEqual(['1', '1']);
});

// Kim fits KIM whatever the case and keeps the typed spelling. Kimberly merely begins like it, so
// the address that came with Kim is emptied again.
test('a contact whose name is typed in full comes with their address, and somebody unknown without', async () => {
  fakeSession();
  const rows = [{ CONTACT_NAME: 'KIM', CONTACT_INTNET_ID: 'kim@mill.example', DESCRIPTION: 'Buyer' }];
  fakeServer(({ name }) => ({ rows: name.endsWith('.Contacts') ? rows : [] }));
  const value = new Item({ TQ_LOC: 'TX13', CUSTOMER_NO: '10000100' });
  const field = mount(ItemInformation, { value }).getFfContact()!;
  await expect.poll(() => field.getStore()!.count).toBe(1);
  for (const [typed, address] of [
    ['Kim', 'kim@mill.example'],
    ['Kimberly', ''],
  ] as const) {
    await userEvent.fill(field.control, typed);
    await userEvent.tab();
    await expect.poll(() => [value.CUST_NAME, value.CUST_EMAIL_ADDRESS]).toEqual([typed, address]);
  }
});

test('what was typed for a contact stays when they are tapped again, and goes with them', async () => {
  fakeSession();
  // The addresses begin with a capital here and are expected in small letters below.
  const rows = ['Kim', 'Eva'].map((name) => ({
    CONTACT_NAME: name,
    CONTACT_INTNET_ID: `${name}@mill.example`,
    DESCRIPTION: 'Buyer',
  }));
  fakeServer(({ name }) => ({ rows: name.endsWith('.Contacts') ? rows : [] }));
  const value = new Item({ TQ_LOC: 'TX13', CUSTOMER_NO: '10000100' });
  const field = mount(ItemInformation, { value }).getFfContact()!;
  await expect.poll(() => field.getStore()!.count).toBe(2);
  const pick = (at: number) => {
    field.pick(field.getStore()!.rows[at]!);
    return [value.CUST_NAME, value.CUST_EMAIL_ADDRESS, value.CUST_TITLE];
  };
  expect(pick(0)).toEqual(['Kim', 'kim@mill.example', 'Buyer']);
  value.set({ CUST_EMAIL_ADDRESS: 'plant@mill.example', CUST_TITLE: '' });
  // Tapped again, the chosen contact brings nothing: neither the other address nor the emptied
  // title is overwritten. Going on to Eva replaces all three.
  expect(pick(0)).toEqual(['Kim', 'plant@mill.example', '']);
  expect(pick(0)).toEqual(['Kim', 'plant@mill.example', '']);
  expect(pick(1)).toEqual(['Eva', 'eva@mill.example', 'Buyer']);
});

// The list knows only Kim, so Bob leaves the field without a selection. That must not be taken for
// somebody emptying the field, or his address and title would go too.
test('whom a colleague has chosen meanwhile keeps their address, also where no list knows them', async () => {
  fakeSession();
  const rows = [{ CONTACT_NAME: 'KIM', CONTACT_INTNET_ID: 'kim@mill.example', DESCRIPTION: 'Buyer' }];
  fakeServer(({ name }) => ({ rows: name.endsWith('.Contacts') ? rows : [] }));
  const contact = (CUST_NAME: string) => ({ CUST_NAME, CUST_EMAIL_ADDRESS: `${CUST_NAME}@mill.example` });
  const value = Item.read({ TQ_LOC: 'TX13', VAS_CTL_NO: '7', CUSTOMER_NO: '10000100', ...contact('Kim') });
  const field = mount(ItemInformation, { value }).getFfContact()!;
  await expect.poll(() => field.getSelection()).not.toBe(null);
  value.mergeRow({ ...contact('Bob'), CUST_TITLE: 'Planner' });
  await expect.poll(() => field.getSelection()).toBe(null);
  expect([value.CUST_EMAIL_ADDRESS, value.CUST_TITLE]).toEqual(['bob@mill.example', 'Planner']);
  // Half of one and half of the other would be nobody.
  value.CUST_EMAIL_ADDRESS = 'bob@plant.example';
  // The address was changed here, which holds back the colleague's whole contact, name included.
  value.mergeRow(contact('Eva'));
  expect(value.CUST_NAME).toBe('Bob');
});

// The number decides who is selected: HALVORN is saved, 11097 - HALVORN is listed, and they still
// match. A number that the list lacks loses the selection but not the name.
test('a manufacturer whom a colleague has chosen meanwhile keeps their name', async () => {
  fakeSession();
  const maker = (MFR_CTL_NO: string) => ({ MFR_CTL_NO, MFR_DISPLAY_LIST: `${MFR_CTL_NO} - HALVORN` });
  fakeServer(({ name }) => ({ rows: name === 'Manufacturer.Search' ? [maker('11097')] : [] }));
  const helped = (SUPPLIER_ASST_MFR_CTL_NO: string) => ({
    SUPPLIER_ASST_MFR_CTL_NO,
    SUPPLIER_ASST_MFR_NAME: maker(SUPPLIER_ASST_MFR_CTL_NO).MFR_DISPLAY_LIST,
  });
  // The list has more words for them.
  const saved = { ...helped('11097'), SUPPLIER_ASST_MFR_NAME: 'HALVORN' };
  const value = Item.read({ TQ_LOC: 'TX13', VAS_CTL_NO: '7', ...saved });
  const field = mount(ItemInformation, { value }).getFfManufacturer()!;
  await expect.poll(() => field.getSelection()).not.toBe(null);
  value.mergeRow(helped('12723'));
  await expect.poll(() => field.getSelection()).toBe(null);
  expect(value.SUPPLIER_ASST_MFR_NAME).toBe('12723 - HALVORN');
  value.mergeRow(helped('11097'));
  await expect.poll(() => field.getSelection()).not.toBe(null);
  // Emptying the field, unlike a merge, takes the name along.
  field.setValue(null);
  await expect.poll(() => value.SUPPLIER_ASST_MFR_NAME).toBe('');
});

// Three people share a name, and the ids are their places in the list: 0 at GA10, 1 at TX13, 2 at
// TX14. The saving belongs to TX13, which makes it 1.
test('a saving is kept for whoever looks after its customer, not for a namesake at another branch', async () => {
  fakeSession();
  const rows = ['GA10', 'TX13', 'TX14'].map((EMP_TQ_LOC, at) => ({
    EMPLOYEE_ID: String(at),
    EMP_DISPLAY_NAME: 'ANN HALL',
    EMP_TQ_LOC,
  }));
  fakeServer(({ name }) => ({ rows: name.endsWith('Employees') ? rows : [] }));
  const value = new Item({ TQ_LOC: 'TX13', CUSTOMER_NO: '10000100', TORVEK_CONTACT: 'Ann Hall' });
  const employee = mount(ItemInformation, { value }).getFfEmployee()!;
  await expect.poll(() => value.EMPLOYEE_ID).toBe('1');
  // Picked by hand, somebody at another branch is accepted.
  employee.pick(employee.getStore()!.rows[2]!);
  expect(value.EMPLOYEE_ID).toBe('2');
});

test('an address that somebody typed stays when the list brings the contact only then', async () => {
  fakeSession();
  // Holds the reply back until the test calls it, so that the typed values come before the list.
  let answer: ((reply: object) => void) | null = null;
  fakeServer(({ name }) =>
    name.endsWith('.Contacts') ? new Promise((resolve) => (answer = resolve)) : { rows: [] },
  );
  const value = new Item({ TQ_LOC: 'TX13', CUSTOMER_NO: '10000100' });
  const contact = mount(ItemInformation, { value }).getFfContact()!;
  await expect.poll(() => answer).not.toBe(null);
  value.set({ CUST_NAME: 'Kim', CUST_EMAIL_ADDRESS: 'own@kim.example' });
  answer!({ rows: [{ CONTACT_NAME: 'KIM', CONTACT_INTNET_ID: 'kim@mill.example', DESCRIPTION: 'Buyer' }] });
  await expect.poll(() => contact.getSelection()).not.toBe(null);
  // Only what was still empty is filled from the list: the title is, the address isn't.
  expect([value.CUST_EMAIL_ADDRESS, value.CUST_TITLE]).toEqual(['own@kim.example', 'Buyer']);
});

// With an empty VAS_CTL_NO the saving isn't recorded yet, and the default of 48.50 is filled in.
// With 7 the empty value is somebody's choice and stays.
test.each([
  ['what a saving begins with', '', '48.50'],
  ['nothing where that was emptied before', '7', ''],
])('a template shows %s', (_, VAS_CTL_NO, expected) => {
  fakeSession();
  fakeServer(() => ({ rows: [] }));
  const TEMPLATE = [{ COLUMN_NAME: 'HOUR_COST', DATA_TYPE: 'DECIMAL', DEFAULT_VALUE: '48.50' }];
  const value = Item.read({ VAS_CTL_NO, TEMPLATE, HOUR_COST: '' });
  mount(ItemInformation, { value });
  expect(value.get('HOUR_COST')).toBe(expected);
});

// The pattern wants exactly two decimals, which 12.5, 4 and 3.12345 lack. They pass as saved
// values, and the request repeats them as they came, number or text.
test('prices that a saving has can stay, also where their last zeros are missing or it has more decimals', () => {
  fakeSession();
  fakeServer(() => ({ rows: [] }));
  const prices = { CREDIT_AMT_ISSUED: 12.5, OLD_PRICE: '4', NEW_PRICE: 3.12345 };
  const pattern = String.raw`[0-9]{1,7}\.[0-9]{2}`;
  const TEMPLATE = Object.keys(prices).map((COLUMN_NAME) => ({
    COLUMN_NAME,
    DATA_TYPE: 'DECIMAL',
    INPUT_MASK: pattern,
    VALIDATION_REGEX: pattern,
  }));
  const value = Item.read({ VAS_CTL_NO: '7', TEMPLATE, ...prices });
  const fields = mount(ItemInformation, { value }).getDynamicFields()!;
  expect(fields.validate().errors).toEqual([]);
  expect(value.updateBody()).toMatchObject(prices);
  // A changed value has no such allowance: 3.123 is one error.
  value.setAny('NEW_PRICE', 3.123);
  expect(fields.validate().errors).toHaveLength(1);
});

// Leaving the field completes the text for its pattern: .75 gets a leading zero, 1,250.5 loses the
// comma and gains a last zero, and 4 stays where the pattern has no decimals.
test.each([
  ['.75', String.raw`[0-9]{1,7}\.[0-9]{2}`, '0.75'],
  ['1,250.5', String.raw`[0-9]{1,7}\.[0-9]{2}`, '1250.50'],
  // Its shortest text has a decimal, though the pattern does without.
  ['4', String.raw`[0-9]{1,7}(\.[0-9]{1,2})?`, '4.0'],
  ['4', '[0-9]{1,7}', '4'],
])('a price of %s is whole for %s once its field is left', async (typed, mask, expected) => {
  fakeSession();
  fakeServer(() => ({ rows: [] }));
  const price = { COLUMN_NAME: 'NEW_PRICE', DATA_TYPE: 'DECIMAL' };
  const value = Item.read({ TEMPLATE: [{ ...price, INPUT_MASK: mask, VALIDATION_REGEX: mask }] });
  const fields = mount(ItemInformation, { value }).getDynamicFields()!;
  await userEvent.type(fields.el.querySelector('input')!, typed);
  await userEvent.tab();
  expect([fields.validate().errors, value.get('NEW_PRICE')]).toEqual([[], expected]);
});

// The saving has 77 as a number, while an input holds text, so it has to stand there as '77'.
test('a number that a saving has stands in its field', () => {
  fakeSession();
  fakeServer(() => ({ rows: [] }));
  const TEMPLATE = [{ COLUMN_NAME: 'NEW_ANNUAL_USAGE_QTY', DATA_TYPE: 'INT', DISPLAY_NAME: 'Quantity' }];
  const value = Item.read({ VAS_CTL_NO: '7', TEMPLATE, NEW_ANNUAL_USAGE_QTY: 77 });
  const { el } = mount(ItemInformation, { value });
  expect(el.querySelector<HTMLInputElement>('[name=NEW_ANNUAL_USAGE_QTY]')!.value).toBe('77');
});
