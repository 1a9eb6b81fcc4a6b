/*
 * Drives the pages for editing, creating, assigning and taking pictures in a browser, with a fake
 * server behind them and, for the camera and the gallery, a simulated device. Before each test a
 * site with the id '4' is filled with one machine, two assets and two customers, and shared
 * variables hand the site, the notices and the server to the test. A test then works by the names
 * that a person sees and compares the site's records, the notices and the sent actions. What
 * follows from a request is polled for, as it comes some time after the tap. Tests that open a
 * page end it themselves; afterwards the site is released and must be gone, since the next test
 * takes the same id.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { ROLE } from '../../data/constants';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { giveUpWaiting } from '../../data/request/view-mask';
import { session } from '../../data/session/current';
import type { Component } from '../../foundation/component';
import { useDevice } from '../../device/device';
import { simulatedDevice } from '../../device/simulated/simulated-device';
import type { AssetLocationInfo } from '../forms/asset-forms';
import { openSites } from '../open-sites';
import type { PlantSite } from '../plant-site';
import { Asset } from '../records/asset';
import { CustomerAccount } from '../records/customer-account';
import { Department } from '../records/department';
import { Machine } from '../records/machine';
import { ProductionLine } from '../records/production-line';
import { Site } from '../records/site';
import { assignAsset } from '../tools/assign-asset';
import type { EditPage } from './edit-page';
import { creationPage, editPages } from './pages';
import type { PicturePage } from './picture-page';

let site: PlantSite;
let notices: ReturnType<typeof recordedNotices>;
let server: ReturnType<typeof fakeServer>;

/**
 * The fake server gives these same rows for whatever code list is asked for, so location statuses
 * and transaction types share their names here. Tests choose by DESCRIPTION and compare by
 * CODE_VALUE: 'Out for repair' is stored as 'OR'.
 */
const codes = [
  { CODE_VALUE: 'IS', DESCRIPTION: 'In service' },
  { CODE_VALUE: 'OR', DESCRIPTION: 'Out for repair' },
  { CODE_VALUE: 'II', DESCRIPTION: 'In inventory' },
];

beforeEach(() => {
  fakeSession();
  notices = recordedNotices({ confirm: true });
  // Code lists and storerooms have rows of their own. Any other request succeeds: it gets one
  // success for each entry of its ACTIONS, so two actions are answered by two successes, and a
  // request without ACTIONS gets an empty list.
  server = fakeServer(({ name, fields }) => {
    if (name === 'ValidCodesList.List') return { rows: codes };
    if (name === 'Storeroom.Storerooms')
      return { rows: [{ TQ_LOC: 'TX13', STOREROOM_NO: '2', STOREROOM_NAME: 'Crib' }] };
    const actions = JSON.parse(fields.ACTIONS ?? '[]') as object[];
    return { ACTIONS: actions.map(() => ({ success: true })), rows: [] };
  });
  site = openSites.hold('4');
  // MACHINE_REF is the site's own word for a machine. That is why the tests look for 'Press
  // Description' and 'Edit Press' though the records are of the kind 'machines'.
  const flags = { MACHINE_MTNC_FLG: 'Y', MACHINE_REF: 'Press', LAST_SYNC: new Date() };
  site.add('sites', [new Site({ SITE_ID: '4', SITE_NAME: 'Mill', PRIMARY_TQ_LOC: 'TX13', ...flags })]);
  const account = { SITE_ID: '4', TQ_LOCATION: 'TX13' };
  // The order counts: '100' comes first, and the tests expect it as the customer of a new asset
  // and of one whose customer is emptied. The assets below belong to '200', so that a change to
  // the first customer can be seen.
  site.add(
    'customers',
    ['100', '200'].map((CUSTOMER_NUMBER) => new CustomerAccount({ ...account, CUSTOMER_NUMBER })),
  );
  site.add('machines', [new Machine({ MACHINE_ID: '7', SITE_ID: '4', MACHINE_DESCR: 'Winder' })]);
  const motor = { ASSET_DESC: 'Motor', ASSET_GRP_CD: 'E', ASSET_TYPE_CD: 'CO', ASSET_STATUS_CD: 'IS' };
  const owned = { SITE_ID: '4', AP_TQ_LOC: 'TX13', CUST_NO: '200', LOC_STATUS_CD: 'IS', MACHINE_ID: '7' };
  // Asset '21' gets the serial number 'S21' and asset '22' gets 'S22'. Both belong to customer
  // '200' and stand at machine '7', so tests that need an asset without a machine empty MACHINE_ID
  // first.
  site.add(
    'assets',
    ['21', '22'].map((ASSET_NO) => new Asset({ ...motor, ...owned, ASSET_NO, SERIAL_NO: `S${ASSET_NO}` })),
  );
  // Committed, these values are the state from which a test starts, not changes that it has made.
  for (const each of site.list('assets').rows) each.commit();
});
// What has been saved last holds the site until it is answered: the next test would go on with its records.
afterEach(async () => {
  openSites.release(site);
  await expect.poll(() => openSites.find('4')).toBeNull();
});

/**
 * The page has to be in the document before the locators of the browser can find its fields and
 * buttons.
 */
const show = (made: Component) => {
  document.body.append(made.el);
  return made;
};
/**
 * Opens the page that is registered under a name such as 'location/edit' for a record that is in
 * the site already. The record is looked up at the call, so a test has to set or number it before.
 */
const find = (name: string, kind: 'machines' | 'assets', id: string) =>
  show(editPages[name]!.page({ kind, record: site.find(kind, id)!, place: site.site, part: null }));
const save = () => userEvent.click(page.getByRole('button', { name: 'Save' }));
const fill = (name: string, text: string) => userEvent.fill(page.getByRole('textbox', { name }), text);
/**
 * Types the first three characters to narrow the list, then taps the option by its whole name: for
 * '7 - Winder' it types '7 -'. An option must therefore be found by its beginning.
 */
async function choose(name: string, option: string) {
  await userEvent.fill(page.getByRole('combobox', { name }), option.slice(0, 3));
  await userEvent.click(page.getByRole('option', { name: option }));
}
/**
 * Gathers the actions of what has been sent since the test began, in the order of sending.
 * Requests without ACTIONS add nothing, so the length counts actions and not requests.
 */
const actions = () =>
  server.sent.flatMap(
    ({ fields }) => JSON.parse(fields.ACTIONS ?? '[]') as { data: Record<string, string> }[],
  );

test("a record is edited in the site's words, and its page stays as it was until it is saved", async () => {
  const machine = site.find('machines', '7')!;
  const made = find('edit', 'machines', '7');
  expect([made.getTitle(), made.getSubTitle()]).toEqual(['Edit Press', '7 - Winder']);
  // A refused save must leave the record alone: the form holds the empty text while the machine is
  // still called 'Winder'.
  await fill('Press Description', '');
  await save();
  expect([notices.shown, machine.MACHINE_DESCR]).toEqual([['Error: Description is required'], 'Winder']);
  await fill('Press Description', 'Rewinder');
  await save();
  await expect.poll(() => machine.MACHINE_DESCR).toBe('Rewinder');
  made.end();
});

test('what somebody else deletes meanwhile can no more be saved', async () => {
  const made = find('edit', 'machines', '7');
  // The button must have been there first; otherwise its absence after the removal would prove
  // nothing.
  await expect.element(page.getByRole('button', { name: 'Save' })).toBeVisible();
  // The removal goes straight to the site, past the page. EditPage then finds that its original
  // isn't there any more, shows the empty text and takes away the form and the footer.
  site.remove(site.find('machines', '7')!);
  await expect.element(page.getByText('No data available')).toBeVisible();
  await expect.element(page.getByRole('button', { name: 'Save' })).not.toBeInTheDocument();
  made.end();
});

test("a serial number is taken once for each customer's assets", async () => {
  const made = creationPage('assets', site.find('machines', '7')!) as EditPage;
  show(made);
  const asset = made.getForm()!.getValue() as Asset;
  // The customer is filled in after the page has opened. Were '200' set before that, the late
  // default could replace it and the serial number would be compared for the wrong customer.
  await expect.poll(() => asset.CUST_NO).toBe('100');
  expect(asset).toMatchObject({ LOC_STATUS_CD: 'IS', MACHINE_ID: '7' });
  asset.set({ ASSET_GRP_CD: 'E', ASSET_TYPE_CD: 'CO', CUST_NO: '200' });
  await fill('Asset Description', 'Pump');
  // 'S21' belongs to asset '21' of customer '200', so isDouble finds it and the save is refused.
  // With customer '100' the same number matches no asset, and the second save goes through.
  await fill('Serial Number', 'S21');
  await save();
  expect(notices.shown).toEqual(['Error: Serial Number already exists']);
  asset.set({ CUST_NO: '100' });
  await save();
  await expect.poll(() => site.list('assets').getWhere('ASSET_DESC', 'Pump').length).toBe(1);
  made.end();
});

test('whoever says that a new asset is in service sees at once that its place is still to be named', async () => {
  const made = show(creationPage('assets', site.site)) as EditPage;
  const { el } = made.getForm()!;
  // So low a form can't show all its fields at once. An element counts as visible even when it is
  // scrolled out of sight, hence the comparison of the lower edges further down.
  el.style.cssText = 'height: 250px; overflow: auto';
  await userEvent.click(page.getByRole('combobox', { name: 'Location Status' }));
  await userEvent.click(page.getByRole('option', { name: 'In service' }));
  const bay = page.getByRole('textbox', { name: 'Bay Location' });
  await expect.element(bay).toBeVisible();
  expect(bay.element().getBoundingClientRect().bottom).toBeLessThanOrEqual(el.getBoundingClientRect().bottom);
  made.end();
});

test("an asset whose customer is emptied is the site's first one's", async () => {
  const made = find('edit', 'assets', '21');
  const asset = (made as EditPage).getForm()!.getValue() as Asset;
  const customer = page.getByRole('combobox', { name: 'Customer' });
  // The field shows the branch and the number together: 'TX13' and '200' give 'TX13200'. Emptying
  // it doesn't leave it empty but brings 'TX13100', the first customer of the site.
  await expect.element(customer).toHaveValue('TX13200');
  await userEvent.fill(customer, '');
  await expect.element(customer).toHaveValue('TX13100');
  await save();
  await expect.poll(() => site.find('assets', '21')!.CUST_NO).toBe('100');
  expect([asset.AP_TQ_LOC, notices.shown]).toEqual(['TX13', []]);
  made.end();
});

test('an asset without a serial number gets its tag, whatever other ones lack theirs', async () => {
  // Now both assets of customer '200' have an empty serial number. isDouble stops at an empty one;
  // without that, asset '22' would count as the double of '21' and the tag couldn't be saved.
  for (const each of site.list('assets').rows) each.set({ SERIAL_NO: '' }, { commit: true });
  const made = find('tag/edit', 'assets', '21');
  await fill('Tag Value', '0815');
  await save();
  await expect.poll(() => site.find('assets', '21')!.TAG_ID).toBe('0815');
  expect(notices.shown).toEqual([]);
  made.end();
});

test('a known asset moves by a transaction, which its history tells', async () => {
  const made = find('location/edit', 'assets', '21') as EditPage;
  const transaction = page.getByRole('textbox', { name: 'Transaction Number' });
  // The transaction is asked for once the place differs from the original. Before the first
  // change, and again when the bay is set back to empty, its field is not on the page.
  await expect.element(transaction).not.toBeInTheDocument();
  await fill('Bay Location', 'B7');
  await save();
  expect(notices.shown).toEqual(['Required Fields: Transaction Type\nTransaction Number']);
  (made.getForm() as AssetLocationInfo).getFfTransactionType()!.setValue('OR');
  await userEvent.fill(transaction, '4711');
  // On the way to another bay, it may be for a moment where it was.
  await fill('Bay Location', '');
  await expect.element(transaction).not.toBeInTheDocument();
  // The type and number aren't entered again: what was given before the field went away must still
  // be there, as the sent change below tells 'OR' and '4711'.
  await fill('Bay Location', 'B7');
  await save();
  await expect.poll(() => actions().length).toBe(2);
  // The second action carries the history. Its changeList is JSON text within the JSON of the
  // request, so it is parsed once more, and its first row is the change of the bay.
  const [row] = JSON.parse(actions()[1]!.data.changeList!) as object[];
  const move = { FIELD: 'Bay Location', AFTER_VALUE: 'B7', UPDATE_TRAN_TYPE: 'OR', UPDATE_TRAN_NO: '4711' };
  expect(row).toMatchObject(move);
  made.end();
});

test('a machine that is created in a department says what that is called', async () => {
  const hall = new Department({ SITE_ID: '4', DEPARTMENT_ID: '5', DEPARTMENT_DESCR: 'Hall' });
  site.add('departments', [hall]);
  const made = creationPage('machines', hall);
  show(made);
  await fill('Press Description', 'Slitter');
  await save();
  await expect.poll(() => actions().length).toBe(1);
  // The form is given the department alone, yet the action must carry its description beside its
  // id.
  expect(actions()[0]!.data).toMatchObject({ DEPARTMENT_ID: '5', DEPARTMENT_DESCR: 'Hall' });
  made.end();
});

test('a form offers the machines of a department also where the server has numbered that since', async () => {
  const department = new Department({ DEPARTMENT_ID: '5', DEPARTMENT_DESCR: 'Hall' });
  site.site.set({ DEPARTMENT_MTNC_FLG: 'Y' });
  site.add('departments', [department]);
  site.find('machines', '7')!.set({ DEPARTMENT_ID: '5' }, { commit: true });
  const made = creationPage('assets', department);
  show(made);
  // Waits until the form stands there with the department's old number '5'; numbering it earlier
  // would not try a form that is already open.
  await expect.element(page.getByRole('combobox', { name: 'Press' })).toBeVisible();
  department.DEPARTMENT_ID = '10510';
  await choose('Press', '7 - Winder');
  made.end();
});

test.each(['that is gone', 'in a plant that keeps none any more'])(
  'an asset of a department %s can stand at any machine',
  async (which) => {
    const isGone = which === 'that is gone';
    // In the first case the site keeps departments but this one is removed; in the second the
    // department remains but the site keeps none. Either way the asset's '5' must not narrow the
    // list, for machine '7' has no department and would be missing from it.
    site.site.set({ DEPARTMENT_MTNC_FLG: isGone ? 'Y' : 'N' });
    const hall = new Department({ SITE_ID: '4', DEPARTMENT_ID: '5', DEPARTMENT_DESCR: 'Hall' });
    site.add('departments', [hall]);
    site.find('assets', '21')!.set({ DEPARTMENT_ID: '5', MACHINE_ID: '' }, { commit: true });
    // Removed after the asset has been given its id, so that the asset still names a department
    // that can't be found.
    if (isGone) site.remove(hall);
    const made = find('location/edit', 'assets', '21');
    await choose('Press', '7 - Winder');
    made.end();
  },
);

/** All but the last tap. */
async function beginAssigning() {
  // The last tap is left to the caller, who may change a record between the choice and the
  // assignment.
  assignAsset(site.find('machines', '7')!);
  await choose('Select Asset', '21 - Motor');
  await choose('Transaction Type', 'Out for repair');
  await fill('Transaction Number', '4711');
}

// A place lists department, line and machine after the assignment; the asset comes from department
// '5' and line '9'. A machine that names neither leaves both as they were. One in department '6'
// without a line empties the line, since '9' belongs to '5'. One that names just line '8' takes
// its department from that line, here '6'. Where line '8' has no department, the machine's own '6'
// stands.
test.each([
  { where: 'in no department', machine: {}, place: ['5', '9', '7'] },
  { where: 'in another one, at no line', machine: { DEPARTMENT_ID: '6' }, place: ['6', '', '7'] },
  { where: 'known only by its line', machine: { PROD_LINE_ID: '8' }, line: '6', place: ['6', '8', '7'] },
  {
    where: 'in another one, at a line of none',
    machine: { DEPARTMENT_ID: '6', PROD_LINE_ID: '8' },
    place: ['6', '8', '7'],
  },
])('an asset of a department is assigned to a machine $where', async ({ machine, line = '', place }) => {
  const asset = site.find('assets', '21')!;
  const departments = ['5', '6'].map((DEPARTMENT_ID) => new Department({ SITE_ID: '4', DEPARTMENT_ID }));
  site.add('departments', departments);
  // Serves twice: as the record of line '9', and as the place where the asset stands before it is
  // assigned.
  const before = { PROD_LINE_ID: '9', DEPARTMENT_ID: '5' };
  const lines = [before, { PROD_LINE_ID: '8', DEPARTMENT_ID: line }];
  site.add(
    'productionLines',
    lines.map((each) => new ProductionLine({ SITE_ID: '4', ...each })),
  );
  site.find('machines', '7')!.set(machine, { commit: true });
  asset.set({ ...before, MACHINE_ID: '', BAY_LOCATION: 'B12' }, { commit: true });
  await beginAssigning();
  await userEvent.click(page.getByRole('button', { name: 'Assign' }));
  await expect.element(page.getByRole('button', { name: 'Assign' })).not.toBeInTheDocument();
  expect([asset.DEPARTMENT_ID, asset.PROD_LINE_ID, asset.MACHINE_ID]).toEqual(place);
  // That was where it stood before.
  expect(asset.BAY_LOCATION).toBe('');
});

test('an asset is assigned to a machine also where the server has numbered it since it was chosen', async () => {
  const asset = site.find('assets', '21')!;
  asset.set({ MACHINE_ID: '' }, { commit: true });
  await beginAssigning();
  // The asset was chosen as '21' and has another number by the time of the tap. The assignment
  // must still reach the same record, which a search by the old number would miss.
  asset.ASSET_NO = '10511';
  await userEvent.click(page.getByRole('button', { name: 'Assign' }));
  await expect.poll(() => asset.MACHINE_ID).toBe('7');
  await expect.element(page.getByRole('button', { name: 'Assign' })).not.toBeInTheDocument();
});

test('what leaves the plant goes by the branch of whoever sends it, unless it went by another one', async () => {
  const branch = (id: string) => ({ id, PERCEIVED_USER_ROLE: ROLE.BRANCH, hasRollupAccess: true });
  // The current rollup is 'TX15' but the expected branch is 'TX13', so taking the current one
  // would fail here.
  const rolluptree = ['TX13', 'TX15'].map(branch);
  // An order for a customer of another branch is open.
  session.setUserFacade({
    sessionId: 'S',
    user: { rolluptree, defaultRollup: 'TX13', currentRollup: 'TX15', ledFrom: 'TX13' },
  });
  // This asset has a branch of its own already, 'TX14', which must outlast the change to 'OR'.
  // Asset '21' has none and gets 'TX13'.
  site.find('assets', '22')!.set({ LOC_STATUS_CD: 'SI', AL_TQ_LOC: 'TX14' }, { commit: true });
  for (const [id, place] of [
    ['21', 'TX13'],
    ['22', 'TX14'],
  ] as const) {
    const made = find('location/edit', 'assets', id) as EditPage;
    const form = made.getForm() as AssetLocationInfo;
    form.getSelLocationStatus()!.setValue('OR');
    await expect.poll(() => form.getValue()).toMatchObject({ LOC_STATUS_CD: 'OR', AL_TQ_LOC: place });
    await expect.poll(() => form.getFfLocation()!.control.value).toContain(place);
    made.end();
  }
  // The user given above belongs to this test alone and is taken out of the session again.
  session.setUserFacade(null);
});

test('only with a connection something moves to a supplier', async () => {
  site.find('assets', '21')!.set({ LOC_STATUS_CD: 'OR' }, { commit: true });
  const made = find('location/edit', 'assets', '21');
  const button = page.getByRole('button', { name: 'Save' });
  // The page stays open while the connection changes, so the button must follow it both ways.
  // Ending with true also leaves the session online for the tests that follow.
  for (const isOnline of [false, true]) {
    session.isOnline = isOnline;
    await expect.poll(() => (button.element() as HTMLButtonElement).disabled).toBe(!isOnline);
  }
  made.end();
});

test("an asset's location names the storeroom where it is, and asks for its supplier only with a connection", async () => {
  const away = { LOC_STATUS_CD: 'OR', AL_SUP_LOC_NO: '30001', TQ_STOREROOM_NO: '2' };
  site.find('assets', '21')!.set(away, { commit: true });
  // Offline has to come first: the names of the requests add up over both rounds, and a search
  // made online would still be among them in an offline round after it.
  for (const isOnline of [false, true]) {
    session.isOnline = isOnline;
    const made = find('location/edit', 'assets', '21') as EditPage;
    const storeroom = () => (made.getForm() as AssetLocationInfo).getSelTQStoreroom()!.control.value;
    // The text is put together from the storeroom's row: 'TX13', '2' and 'Crib'. It must appear
    // offline too, unlike the search for the supplier.
    await expect.poll(storeroom).toBe('TX13-2 - Crib');
    // What is searched for is sent a moment later.
    await new Promise((resolve) => setTimeout(resolve, 700));
    expect(server.names().includes('SupplierSearch.FastFind')).toBe(isOnline);
    made.end();
  }
});

test('a picture comes from the camera, whose refusal is told and whose closing is not', async () => {
  const device = simulatedDevice();
  const putDown = useDevice(device);
  const made = find('image', 'machines', '7');
  // The answer is laid ready before the taps, as the camera gives it when it is asked. The button
  // is called Add or Change depending on whether there is a picture already.
  const take = async (camera: 'cancel' | 'unavailable' | 'accept') => {
    device.hand.answer({ camera });
    await userEvent.click(page.getByRole('button', { name: /(Add|Change) Image/ }));
    await userEvent.click(page.getByRole('button', { name: 'Camera' }));
  };
  await expect.element(page.getByText('No Image Set')).toBeVisible();
  await take('cancel');
  await take('unavailable');
  // Two attempts have failed by now and there is one notice: closing the camera said nothing.
  await expect.poll(() => notices.shown).toEqual(['Error: There is no camera available']);
  await take('accept');
  await expect.element(page.getByRole('button', { name: 'Change Image' })).toBeVisible();
  expect(made.el.querySelector('img')!.src).toMatch(/^data:image\/jpeg/);
  await userEvent.click(page.getByRole('button', { name: 'Delete Image' }));
  await expect.element(page.getByText('No Image Set')).toBeVisible();
  // Deleting asks first; the notices were set up with confirm: true, which lets the deletion go
  // on.
  expect(notices.shown).toContain('Delete Logo: Are you sure you wish to delete the logo');
  // The work behind the mask has to end before the page and the device are taken away.
  await expect.poll(() => notices.isMasked).toBe(false);
  made.end();
  putDown();
});

test('a picture that a slow device hands over late is kept, also for whoever has gone on meanwhile', async () => {
  const device = simulatedDevice();
  const camera = device.camera!;
  let handOver = () => {};
  // The promise hands out its own resolve function, so the test decides when the camera answers.
  // The executor runs at once, which means that handOver is the real one before anybody can call
  // it.
  const slow = new Promise<void>((done) => (handOver = done));
  const getPicture: typeof camera.getPicture = async (...asked) => {
    await slow;
    return camera.getPicture(...asked);
  };
  const putDown = useDevice({ ...device, camera: { ...camera, getPicture } });
  const made = find('image', 'machines', '7');
  await userEvent.click(page.getByRole('button', { name: 'Add Image' }));
  await userEvent.click(page.getByRole('button', { name: 'Camera' }));
  // The mask shows that the camera has been asked. Then the wait is given up and the page ended,
  // all before the picture arrives.
  await expect.poll(() => notices.isMasked).toBe(true);
  expect(giveUpWaiting()).toBe(true);
  made.end();
  // Closed, it wouldn't tell the machine where its picture is.
  expect(openSites.find('4')).not.toBeNull();
  handOver();
  await expect.poll(() => site.list('attachments').rows).toHaveLength(1);
  // It ends with a message, which the next test would read.
  await expect.poll(() => notices.shown).toHaveLength(1);
  putDown();
});

test('a file that nobody could see takes the place of no picture', async () => {
  const made = find('image', 'machines', '7') as PicturePage;
  // A script can't type a path into a file input, but it can assign the files of a DataTransfer.
  // Assigning them fires no event, so the change event is sent by hand afterwards.
  const files = new DataTransfer();
  files.items.add(new File(['%PDF-1.4'], 'Winder.pdf', { type: 'application/pdf' }));
  const { input } = made.getBtnChange()!;
  input.files = files.files;
  input.dispatchEvent(new Event('change'));
  await expect.poll(() => notices.shown).toEqual(["Error: Winder.pdf can't be shown as a picture."]);
  expect(site.list('attachments').rows).toEqual([]);
  made.end();
});

test("a picture from Android's gallery, which doesn't tell its name, has the ending of its kind", async () => {
  const putDown = useDevice(simulatedDevice());
  const made = find('image', 'machines', '7');
  await userEvent.click(page.getByRole('button', { name: 'Add Image' }));
  await userEvent.click(page.getByRole('button', { name: 'Gallery' }));
  await expect.poll(() => site.list('attachments').rows.map(({ USER_FILE }) => USER_FILE)).toHaveLength(1);
  // The name may hold digits, dots, spaces and hyphens before '.jpeg'; a name with letters there,
  // or without an ending, would fail.
  expect(site.list('attachments').rows[0]!.USER_FILE).toMatch(/^[\d. -]+\.jpeg$/);
  await expect.poll(() => notices.isMasked).toBe(false);
  made.end();
  putDown();
});

test('a picture is not lost when the system ends the application behind the camera', async () => {
  const device = simulatedDevice();
  // The page and the person for whom the picture was taken. The application must ask for the
  // missed picture with the same two, or the expectation in takeMissed fails.
  const here = { page: location.hash.slice(1), person: session.user.userId };
  const missed = [await device.camera!.getPicture('camera', here)];
  const takeMissed = (at: object) => {
    expect(at).toEqual(here);
    // Hands the picture over once; whoever asks again gets null, so it can't be attached twice.
    return missed.pop() ?? null;
  };
  const putDown = useDevice({ ...device, camera: { ...device.camera!, takeMissed } });
  // Nothing is tapped here: opening the page is enough for the missed picture to be fetched and
  // the button to read 'Change Image'.
  const made = find('image', 'assets', '21');
  await expect.element(page.getByRole('button', { name: 'Change Image' })).toBeVisible();
  await expect.poll(() => notices.isMasked).toBe(false);
  made.end();
  putDown();
});
