/*
 * Opens addresses inside a site in a real browser and checks what people then see: which pages
 * their rights allow, and how lists, titles and waiting pictures behave when records are
 * renumbered, deleted or pulled from the server. Before each test a simulated offline device holds
 * site 1 with one machine and one asset that stands at it. Tests usually sign in, open a page
 * through `pageInSite` and look at the view's active item or its text. Session, device and window
 * size are shared, so views are ended and switched devices and sizes are put back before the next
 * test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { Action } from '../components/actions';
import { leavePage } from '../components/navigation';
import { validCodes } from '../data/code-lists/valid-codes';
import { ROLE } from '../data/constants';
import { fakeServer, fakeSession, recordedNotices } from '../data/request/testing';
import { session } from '../data/session/current';
import { browserDevice } from '../device/browser-device';
import { device, useDevice } from '../device/device';
import { simulatedDevice, type SimulatedDevice } from '../device/simulated/simulated-device';
import { Component } from '../foundation/component';
import { screen } from '../foundation/screen';
import { pageInSite } from './open-page';
import { openSites } from './open-sites';
import type { PlantList } from './lists/plant-list';
import { Asset } from './records/asset';
import { Attachment } from './records/attachment';
import { CustomerAccount } from './records/customer-account';
import { Machine } from './records/machine';
import { MachineComponent } from './records/machine-component';
import type { RecordPage } from './pages/record-page';
import { QEL } from './qel';
import { Site } from './records/site';
import { Storeroom } from './records/storeroom';
import type { SiteView } from './site/site-view';
import { SitesOfPlace } from './sites/sites-of-place';
import { cacheFile } from './sync/files';

beforeEach(() => {
  fakeSession();
  useDevice(simulatedDevice({ network: 'offline' }));
  // Open sites are kept per device, so the device has to be set first. While this hold lasts, each
  // further hold of "1" on that device gives the same object, and a record changed in a test is
  // the one its pages show.
  const site = openSites.hold('1');
  site.add('sites', [new Site({ SITE_ID: '1', SITE_NAME: 'Mill', DOWNLOADED: true })]);
  site.add('machines', [new Machine({ MACHINE_ID: '3', MACHINE_DESCR: 'Press' })]);
  site.add('assets', [new Asset({ ASSET_NO: '6', ASSET_DESC: 'Motor', MACHINE_ID: '3' })]);
  site.isLoaded = true;
});
afterEach(() => {
  // Looks in the map of the device in use now. A test that switches devices must switch back
  // before it ends, or no site is found here to release.
  openSites.release(openSites.find('1')!);
  session.setUserFacade(null);
});

/**
 * A list of rights becomes a record such as { CM_SITE_PROFILE_INQ: 'Y' }; a right that isn't given
 * is simply absent.
 */
const signIn = (rights: readonly string[]) =>
  session.setUserFacade({
    sessionId: 'S',
    user: { accessControl: Object.fromEntries(rights.map((right) => [right, 'Y'])) },
  });

/**
 * Null and undefined count as not opened, a component or a callback as opened. A component is
 * ended at once, so that no view is left over for the next address.
 */
async function opens(path: string) {
  const opened = await pageInSite(`qel/sites/1${path}`);
  if (opened instanceof Component) opened.end();
  return !!opened;
}

const [seeSites, changeSites] = ['CM_SITE_PROFILE_INQ', 'CM_SITE_PROFILE_UPD'];
const [seeAssets, changeAssets] = ['AT_ASSET_MGMT_INQ', 'AT_ASSET_MGMT_UPD'];
/**
 * Addresses are grouped by the right they depend on: machine pages go with the rights for sites,
 * asset pages with those for assets.
 */
const sites = {
  read: ['', '/machines', '/machines/3?departmentId=1', '/machines/3/notes', '/machines/3/location'],
  change: ['/edit', '/machines/3/edit', '/create/machine', '/machines/3/create/component'],
};
const assets = {
  read: ['/assets?machineId=3', '/assets/6', '/assets/6/attributes', '/assets/6/tag'],
  change: ['/assets/6/edit', '/create/asset?machineId=3', '/assets/6/attributes/add'],
};
const all = [sites.read, sites.change, assets.read, assets.change].flat();

// The right to change includes the right to see, so `changeAssets` opens the asset pages for
// reading. Changing an asset also takes `changeSites`, as the second and fourth rows show, and
// asset rights alone open nothing. The expected paths keep the order of `all`, because the
// comparison is sensitive to it.
test.each([
  [[seeSites], sites.read],
  [
    [seeSites, changeAssets],
    [...sites.read, ...assets.read],
  ],
  [
    [changeSites, seeAssets],
    [...sites.read, ...sites.change, ...assets.read],
  ],
  [[changeSites, changeAssets], all],
  [[changeAssets], []],
])('with %o the pages that need no more open', async (rights, open) => {
  signIn(rights);
  const found: string[] = [];
  for (const path of all) if (await opens(path)) found.push(path);
  expect(found).toEqual(open);
});

test("a machine's page shows what belongs to it in the site's words, and is left when it is deleted", async () => {
  signIn([changeSites!, changeAssets!]);
  const notices = recordedNotices({ confirm: true });
  const site = openSites.find('1')!;
  // MACHINE_REF is the site's own word for a machine; the notices further down use it in lower
  // case, as in "this press".
  site.site.set({ MACHINE_REF: 'Press', MACHINE_MTNC_FLG: 'Y', ASSET_MGMT_FLG: 'Y' });
  const view = (await pageInSite('qel/sites/1/machines/3')) as SiteView;
  document.body.append(view.el);
  const buttons = [...view.activeItem!.el.querySelectorAll('.onward')].map((each) => each.textContent.trim());
  // "Assets1" is the label with its count run together: one asset, number 6, stands at this
  // machine.
  expect(buttons).toEqual(['Location', 'Components', 'Assets1', 'Notebook', 'Attachments', 'Assign Asset']);
  const machine = view.activeItem as RecordPage;
  await machine.delete();
  // Deleting ends the page of the machine but not the view, which falls back to its master.
  expect([machine.isEnded, view.activeItem]).toEqual([true, view.getMaster()]);
  expect(notices.shown).toEqual([
    'Delete Press: Are you sure you wish to delete this press?',
    'Success: The press was successfully deleted.',
  ]);
  // The address of the deleted machine still gives a view; its page is built without a record and
  // says so.
  const gone = (await pageInSite('qel/sites/1/machines/3')) as SiteView;
  expect(gone.activeItem!.el.textContent).toContain('No data available');
  // Its asset is still there, though the server hasn't heard of the deletion yet.
  site.find('assets', '6')!.set({ LOC_STATUS_CD: 'IS' });
  const asset = (await pageInSite('qel/sites/1/assets/6/location')) as SiteView;
  // The machine can no longer be found, so the entry labelled with the site's word for it reads
  // N/A.
  expect(asset.activeItem!.el.querySelector('dl')!.textContent).toMatch(/Press\s*N\/A/);
  for (const each of [view, gone, asset]) each.end();
});

test('whoever looks for a machine in vain and creates it finds it in the list', async () => {
  signIn([changeSites!]);
  const view = (await pageInSite('qel/sites/1/machines')) as SiteView;
  document.body.append(view.el);
  const list = view.activeItem as PlantList;
  const store = list.getStore()!;
  const hide = [
    () => list.getRowSearch()!.setValue('lathe'),
    () => store.filterModel!.setAny('MACHINE_DESCR', 'lathe'),
  ];
  // The list starts with one row, Press. Without waiting for 0 first, the later wait for 1 could
  // succeed before the create action has had any effect. Each round empties the list in another
  // way, by search text or by filter.
  for (const look of hide) {
    look();
    await expect.poll(() => store.count).toBe(0);
    const [create] = list.getActions() as readonly Action<void>[];
    create!.handler();
    await expect.poll(() => store.count).toBe(1);
  }
  view.end();
});

test('a list shows what stands at a machine also where the server has numbered that only since', async () => {
  signIn([seeSites!, seeAssets!]);
  const site = openSites.find('1')!;
  site.site.set({ MACHINE_MTNC_FLG: 'Y' });
  const view = (await pageInSite('qel/sites/1/assets')) as SiteView;
  document.body.append(view.el);
  // Fan stands at no machine. It is there to prove that the filter works: of assets 6 and 7 only 6
  // may remain.
  site.add('assets', [new Asset({ ASSET_NO: '7', ASSET_DESC: 'Fan' })]);
  const store = (view.activeItem as PlantList).getStore()!;
  store.filterModel!.setAny('MACHINE_ID', '3');
  await expect.poll(() => store.rows.map(({ id }) => id)).toEqual(['6']);
  // Only the machine is given a new number here. The filter, set to "3", has to follow to 10510
  // and must still match asset 6, or the list would become empty.
  site.find('machines', '3')!.MACHINE_ID = '10510';
  await expect.poll(() => store.filterModel!.get('MACHINE_ID')).toBe('10510');
  await expect.poll(() => store.rows.map(({ id }) => id)).toEqual(['6']);
  view.end();
});

test('a list shows what has arrived though nobody answered', async () => {
  signIn([seeSites!]);
  const view = (await pageInSite('qel/sites/1/machines')) as SiteView;
  const creation = { action: 'create', before: {}, timestamp: 0, creation: null, sent: [] } as const;
  // Stands for a creation whose answer never came. Machine 9, which the server sends afterwards,
  // has to appear in spite of it.
  view.getSite()!.unanswered.set('made here', creation);
  (device as SimulatedDevice).hand.answer({ network: 'online' });
  fakeServer(() => ({ machines: [{ MACHINE_ID: '9', MACHINE_DESCR: 'Lathe' }] }));
  document.body.append(view.el);
  await expect.element(page.getByText('9 - Lathe')).toBeVisible();
  view.end();
});

// The second text of each row is used in the test's title alone; the third makes the device on
// which the site is open.
test.each([
  ['in a browser', 'on their phone', browserDevice],
  ['on a phone', 'in a browser', () => simulatedDevice()],
])('a site that stays open %s shows what people have added %s since', async (_, _elsewhere, make) => {
  signIn([seeSites!]);
  // The new device has its own map of open sites, so the site held before the test isn't found
  // there and its data come from the fake server.
  const back = useDevice(make());
  const machines = [{ MACHINE_ID: '9', MACHINE_DESCR: 'Lathe' }];
  fakeServer(() => ({ sites: [{ SITE_ID: '1', SITE_NAME: 'Mill' }], machines }));
  const view = (await pageInSite('qel/sites/1/machines')) as SiteView;
  document.body.append(view.el);
  await expect.element(page.getByText('9 - Lathe')).toBeVisible();
  machines.push({ MACHINE_ID: '10', MACHINE_DESCR: 'Crane' });
  // With 0 the last pull looks long past, so coming back to the page leads to a new one. The fake
  // server answers with the same `machines` array, which by now includes the crane.
  view.getSite()!.pulledAt = 0;
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.element(page.getByText('10 - Crane')).toBeVisible();
  view.end();
  back();
});

test('whoever comes back to a site goes on there: nobody asks them to sign in, or another question than before', async () => {
  const { expiries } = fakeSession();
  // Fetched before the device is switched, because afterwards `find` would search the map of the
  // other device.
  const site = openSites.find('1')!;
  const back = useDevice(browserDevice());
  // The fake server reads this variable at each request, so assigning it again changes the next
  // answer.
  let reply: object = { success: false, errors: { reason_code: 90001 } };
  const { names } = fakeServer(() => reply);
  await QEL.followOthers(site);
  // The refused synchronization is sent once and leaves `expiries` empty: nobody is asked to sign
  // in.
  expect([names(), expiries]).toEqual([['TMSiteProfile.SynchronizeSite'], []]);
  const conflict = { CLIENT_VALUE: 'Press', SERVER_VALUE: 'Lathe' };
  site.openConflict(site.find('machines', '3')!, 'MACHINE_DESCR', conflict);
  // The server now sends Press, the client's own value, where the conflict had Lathe. The open
  // question must stay the only one: neither dropped nor asked twice.
  reply = { sites: [{ SITE_ID: '1' }], machines: [{ MACHINE_ID: '3', MACHINE_DESCR: 'Press' }] };
  await QEL.followOthers(site);
  expect(site.openConflicts).toHaveLength(1);
  back();
});

test('a store is found by the number that people read in the list', async () => {
  signIn([seeSites!]);
  openSites.find('1')!.add('storerooms', [new Storeroom({ STORE_ID: '5103', STORE_NAME: 'Roof' })]);
  const view = (await pageInSite('qel/sites/1/stores')) as SiteView;
  document.body.append(view.el);
  const list = view.activeItem as PlantList;
  // The text without a match comes first. Since the list begins with its single store, a search
  // for 5103 alone would find one row even if searching did nothing.
  for (const [text, found] of [
    ['none', 0],
    ['5103', 1],
  ] as const) {
    list.getRowSearch()!.setValue(text);
    await expect.poll(() => list.getStore()!.count).toBe(found);
  }
  view.end();
});

test('a machine needs as much of a part as was entered, which names its asset as that is called by now', async () => {
  signIn([seeSites!]);
  const site = openSites.find('1')!;
  // A quantity with a fraction shows that the page doesn't round it.
  const part = { COMPONENT_SEQ_NO: '9', MACHINE_ID: '3', COMPONENT_QTY: 2.5, ASSET_NO: '6' };
  site.add('machineComponents', [new MachineComponent(part)]);
  const view = (await pageInSite('qel/sites/1/machines/3/components')) as SiteView;
  document.body.append(view.el);
  await expect.element(page.getByText('Quantity: 2.5')).toBeVisible();
  // Changed while the page is open, so the text has to follow the asset and can't be a copy made
  // when the part was drawn.
  site.find('assets', '6')!.set({ CUST_ASSET_NO: 'E7' });
  await expect.element(page.getByText('Linked Asset: E7')).toBeVisible();
  view.end();
});

test('parts that were written down without a connection stand in their order behind those before', async () => {
  signIn([changeSites!]);
  // Only the date is faked; real timers go on, so that waiting inside the awaited calls still
  // ends.
  vi.useFakeTimers({ toFake: ['Date'] });
  const site = openSites.find('1')!;
  site.add('machineComponents', [new MachineComponent({ COMPONENT_SEQ_NO: '9', MACHINE_ID: '3' })]);
  const numbers = ['1', '2', '3', '4', '5', '6'];
  for (const COMPONENT_CUST_ID of numbers) {
    // The faked clock stands still between these calls, so each part is made exactly one second
    // after the one before and their times can't coincide.
    vi.setSystemTime(Date.now() + 1000);
    const part = QEL.createRecord(site, 'machineComponents', { MACHINE_ID: '3', COMPONENT_CUST_ID });
    await QEL.saveSiteEntity(part, 'create');
  }
  vi.useRealTimers();
  const view = (await pageInSite('qel/sites/1/machines/3/components')) as SiteView;
  const parts = (view.activeItem as PlantList).getStore()!.rows as readonly MachineComponent[];
  // Part 9 was there first and has no COMPONENT_CUST_ID, which reads as an empty text. The six new
  // parts follow it in the order they were made.
  expect(parts.map(({ COMPONENT_CUST_ID }) => COMPONENT_CUST_ID)).toEqual(['', ...numbers]);
  view.end();
});

test('a site offers its own storerooms again after another one was opened in another tab', async () => {
  signIn([seeSites!]);
  // A second site needs its own release at the end of the test, since the general cleanup lets go
  // of site 1 alone.
  const site = openSites.hold('2');
  site.add('sites', [new Site({ SITE_ID: '2', DOWNLOADED: true })]);
  site.isLoaded = true;
  for (const id of ['1', '2'])
    openSites.find(id)!.add('customers', [new CustomerAccount({ CUSTOMER_NUMBER: id, TQ_LOCATION: 'TX13' })]);
  // There is one such code list for all sites, so its parameter tells which site set it last.
  const offered = () => validCodes.getCodes('qelCustomerStorerooms')!.fetchParam('CUSTOMER_NO');
  const open = async (id: string) => {
    const view = (await pageInSite(`qel/sites/${id}`)) as SiteView;
    document.body.append(view.el);
    await expect.poll(offered).toEqual([id]);
    return view;
  };
  const first = await open('1');
  first.setHidden(true);
  const second = await open('2');
  second.setHidden(true);
  // The first view is shown again, not opened anew, and that alone has to bring the parameter back
  // from "2" to "1".
  first.setHidden(false);
  await expect.poll(offered).toEqual(['1']);
  for (const each of [first, second]) each.end();
  openSites.release(site);
});

const node = (id: string, PERCEIVED_USER_ROLE: string) => ({
  id,
  PERCEIVED_USER_ROLE,
  hasRollupAccess: true,
});
const rolluptree = [node('OSV1', ROLE.TEAM), node('TX1', ROLE.BRANCH)];

test('a team finds without a connection the sites that it has opened, whose customers belong to branches', async () => {
  // An order has led them to a branch.
  session.setUserFacade({ sessionId: 'S', user: { rolluptree, currentRollup: 'TX1', ledFrom: 'OSV1' } });
  // The site is opened and its hold given back at once. Having been opened is enough for the team
  // to find it later, although the current location is the branch TX1.
  QEL.releaseSite((await QEL.syncSiteWithServer('1'))!);
  const found = new SitesOfPlace({ loadDefer: 0 });
  // The second argument says whether there is a connection; without one, the search has to manage
  // with what the device knows.
  found.choose(session.user.fetchRollupNode('OSV1'), false, '');
  await found.load();
  expect(found.rows.map(({ SITE_NAME }) => SITE_NAME)).toEqual(['Mill']);
  found.end();
});

test('sites stay those of the chosen customer when the connection goes, and are all there at another location', () => {
  session.setUserFacade({ sessionId: 'S', user: { rolluptree, currentRollup: 'TX1' } });
  const found = new SitesOfPlace();
  const customer = () => found.filterModel!.get('PRIMARY_CUSTOMER');
  const choose = (place: string, isOnline: boolean) =>
    found.choose(session.user.fetchRollupNode(place), isOnline, '');
  choose('TX1', true);
  found.filterModel!.setAny({ PRIMARY_CUSTOMER: '100' });
  // The same place without a connection keeps customer 100. Choosing OSV1 afterwards empties the
  // filter, or sites there would be hidden by a customer picked at TX1.
  choose('TX1', false);
  expect(customer()).toBe('100');
  choose('OSV1', false);
  expect(customer()).toBe('');
  found.end();
});

test('a picture that waits for what somebody has deleted leads nobody there again', async () => {
  signIn([seeSites, changeAssets]);
  const wanted = { page: 'qel/sites/1/assets/9/attach', person: session.user.userId };
  localStorage.setItem('missedPicture', JSON.stringify({ ...wanted, picture: 'file:///9.jpg' }));
  // Another asset's page must leave the waiting picture alone, since it is kept for one exact page
  // and person.
  await opens('/assets/6/attach');
  expect(device.camera!.missed).toMatchObject(wanted);
  // The site has no asset 9, so opening its page takes the picture out of waiting.
  await opens('/assets/9/attach');
  expect(device.camera!.missed).toBeNull();
});

test('a picture waits at its machine also where the server has numbered that only since', async () => {
  signIn([changeSites!]);
  const { userId: person } = session.user;
  const at = (id: string) => ({ page: `qel/sites/1/machines/${id}/attach`, person });
  localStorage.setItem('missedPicture', JSON.stringify({ ...at('3'), picture: 'file:///3.jpg' }));
  // The picture was stored under number 3 and the old address is opened below, yet it must then be
  // found under 10510.
  openSites.find('1')!.find('machines', '3')!.MACHINE_ID = '10510';
  await opens('/machines/3/attach');
  expect(device.camera!.takeMissed(at('10510'))).toBe('file:///3.jpg');
});

test('a document opens and is kept also where the server names its file and prefix, but no path', async () => {
  signIn([seeSites!]);
  const server = fakeServer(() => new Response('bytes', { headers: { 'content-type': 'application/pdf' } }));
  (device as SimulatedDevice).hand.answer({ network: 'online' });
  const file = new Attachment({
    ENTITY: 'sitemach',
    CTL_NO: '3',
    USER_FILE: 'Pump #3.pdf',
    FILE_PREFIX: 'F7',
  });
  openSites.find('1')!.add('attachments', [file]);
  const view = (await pageInSite('qel/sites/1/machines/3/attach')) as SiteView;
  document.body.append(view.el);
  await page.getByText('Pump #3.pdf').click();
  // The name stands in the path and again in the query. Its "#" has to be written as %23, as a
  // bare one would start a fragment and cut off the rest of the address.
  const address = `${location.origin}/torvek3/DownloadAttachment/Pump%20%233.pdf?FILE_PREFIX=F7&FILE_NAME=Pump%20%233.pdf`;
  await expect.poll(() => server.sent.map(({ url }) => url)).toContain(address);
  await cacheFile(file);
  expect(file.HAS_OFFLINE).toBe(true);
  view.end();
});

test('a site whose data are taken off the device is left', async () => {
  signIn([seeSites!]);
  const view = (await pageInSite('qel/sites/1/machines')) as SiteView;
  // The test doesn't end the view itself; removing the data has to do that.
  await QEL.clearLocalSiteData('1');
  await expect.poll(() => view.isEnded).toBe(true);
});

test.each([
  ['is done', ({ activeItem }: SiteView) => leavePage(activeItem!, false)],
  ['is left by "Back"', (view: SiteView) => view.goBack({ animate: false })],
])('a note with which a tablet begins leaves the site open when it %s', async (_way, leave) => {
  signIn([changeSites!]);
  await page.viewport(1024, 700);
  // The width is followed with a delay, so the page is opened only once the screen counts as wide.
  await expect.poll(() => screen.isWide).toBe(true);
  const view = (await pageInSite('qel/sites/1/notes')) as SiteView;
  document.body.append(view.el);
  expect(view.canGoBack).toBe(true);
  await leave(view);
  // Leaving the note shows the master page, with nothing further to go back to, and the view
  // itself lives on.
  expect([view.isEnded, view.seenPage, view.canGoBack]).toEqual([false, view.getMaster(), false]);
  view.end();
  await page.viewport(400, 800);
});

test('on a tablet nobody edits the site under the title of an asset', async () => {
  signIn([changeSites!, seeAssets!]);
  await page.viewport(1024, 700);
  await expect.poll(() => screen.isWide).toBe(true);
  const view = (await pageInSite('qel/sites/1/assets/6')) as SiteView;
  // While asset 6 is open, the action in the title is hidden; ending the asset's page brings it
  // back.
  expect(view.navActiveItem.hideAction).toBe(true);
  view.activeItem!.end();
  expect(view.navActiveItem.hideAction).toBe(false);
  view.end();
  await page.viewport(400, 800);
});
