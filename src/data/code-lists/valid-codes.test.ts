/*
 * Runs the code lists from request to display against a fake server, a fake session and a device
 * whose disk lives in memory. A test plays a restart by making a second store on the same disk: it
 * knows nothing but what the first one has written. Requests are counted in `server.sent`, which
 * shows whether a list was taken from memory, the device or the server. Writing goes on after a
 * refresh has answered, so tests wait for `written` before they restart.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { browserDevice } from '../../device/browser-device';
import { useDevice, type Device } from '../../device/device';
import { memoryDisk, type Disk } from '../../device/simulated/disk';
import { simulatedDevice } from '../../device/simulated/simulated-device';
import { temporary } from '../../device/temporary';
import { fakeServer, fakeSession, recordedNotices } from '../request/testing';
import { commonCodeLists, makeStore, type CodeList } from './code-lists';
import { writeLastUpdate } from './last-updates';
import type { TreeStore } from '../store/tree-store';
import type { ProductGroupCode } from './code-records';
import { validCodes } from './valid-codes';
import type { CodeStore } from './valid-codes-store';

/**
 * Answers by operation name. The empty country code, the manufacturer "0" and the spaces around "
 * 12 " are there for the display test below.
 */
const replies: Record<string, object> = {
  'Lists.Countries': { list: ['FR', 'MX', 'US', 'DE', ''].map((code) => ({ code, name: `Land ${code}` })) },
  'Manufacturer.List': {
    manufacturers: [
      { mfrCtlNo: '0', name: 'All' },
      { mfrCtlNo: ' 12 ', name: 'Acme' },
    ],
  },
  'ValidCodesList.ProductGroups': [
    { id: 'C1', text: 'BEARINGS', children: [{ id: '110', text: 'BALL BEARINGS', leaf: true }] },
  ],
  'ValidCodesList.List': { rows: [{ CODE_VALUE: 'A', DESCRIPTION: 'Open' }] },
};
let server: ReturnType<typeof fakeServer>;
let session: ReturnType<typeof fakeSession>;
let disk: Disk;

beforeEach(() => {
  disk = memoryDisk();
  server = fakeServer(({ name }) => replies[name]);
  session = fakeSession();
});

/**
 * The default device is built anew at each call, on the disk of the current test, so tables
 * outlast a restart while the store begins empty.
 */
function restarted(
  list: CodeList = commonCodeLists.leadStatusCodes,
  device: Device = simulatedDevice({}, disk),
) {
  const store = makeStore(list);
  useDevice(device);
  temporary(() => store.end());
  return store;
}

const shown = (store: CodeStore) => store.rows.map(({ DISPLAY }) => DISPLAY as string);

/** Waits for what a load writes by itself. */
const written = (store: CodeStore) => expect.poll(() => store.rows[0]?.phantom).toBe(false);

// The first two calls overlap and share one refresh; the third finds a list that is new enough.
// Together they make one request.
test('codes are asked for once, kept, and there after a restart, also offline', async () => {
  const store = restarted();
  await Promise.all([store.refreshCodes(), store.refreshCodes()]);
  await store.refreshCodes();
  expect(server.sent.map(({ name, fields }) => [name, fields.codeType])).toEqual([
    ['ValidCodesList.List', 'LEADSTAT'],
  ]);
  // Without this wait the next store could look at the disk before the codes are there.
  await written(store);
  session.isOnline = false;
  const offline = restarted();
  // Offline even a forced refresh isn't due, so it reads the device and succeeds without a second
  // request.
  expect((await offline.refreshCodes({ force: true })).success).toBe(true);
  expect([shown(offline), server.sent.length]).toEqual([['A - Open'], 1]);
});

// The default age limit is 1440 minutes and counts as reached at exactly that number: 1439 asks
// nobody, 1440 asks once. Force asks even at age 0.
test.each([
  [1439, false, 0],
  [1440, false, 1],
  [0, true, 1],
])('after %i minutes, forced %o, the server is asked %i times', async (minutes, force, times) => {
  const first = restarted();
  await first.refreshCodes();
  await written(first);
  await first.sync();
  // Replaces the time kept by the first store. The moments that pass until it is read don't
  // matter, as the age is rounded down to whole minutes.
  await writeLastUpdate(first.storeId, new Date(Date.now() - minutes * 60_000));
  const store = restarted();
  await store.refreshCodes({ force });
  // One request is taken off for the first store's own load.
  expect([server.sent.length - 1, shown(store)]).toEqual([times, ['A - Open']]);
});

test('a failed refresh leaves the old codes and says nothing', async () => {
  const store = restarted();
  await store.refreshCodes();
  // From here on this server answers in place of the one from `beforeEach`.
  fakeServer(() => new Response('', { status: 500 }));
  const notices = recordedNotices();
  expect((await store.refreshCodes({ force: true })).success).toBe(false);
  expect(shown(store)).toEqual(['A - Open']);
  // A tree that has never had codes fails just as quietly; both kinds of store are made with
  // `silentLoads`.
  expect((await restarted(commonCodeLists.productGroupCodes).refreshCodes()).success).toBe(false);
  expect(notices.shown).toEqual([]);
});

// A page instead of data, nothing at all, and a success without a tree. Each leaves the tree
// empty, and an empty tree is never current, so the second refresh needs no force.
test.each(['<html>', '', '{"success":true}'])(
  'an answer %o in place of the product groups is none: the next look asks again',
  async (text) => {
    const tree = restarted(commonCodeLists.productGroupCodes);
    fakeServer(() => new Response(text));
    await tree.refreshCodes();
    expect(shown(tree)).toEqual([]);
    fakeServer(({ name }) => replies[name]);
    await tree.refreshCodes();
    expect(shown(tree)).toEqual(['All Product Groups', 'Bearings']);
  },
);

test('codes come from the server where the device can neither read nor store them', async () => {
  // `undefined` picks the default list. The refused read counts as an empty one, which sends the
  // load on to the server.
  const store = restarted(undefined, simulatedDevice({ database: 'refuse' }));
  vi.spyOn(console, 'error').mockImplementation(() => {});
  expect((await store.refreshCodes()).success).toBe(true);
  expect(shown(store)).toEqual(['A - Open']);
});

test('old lists that the device has used are renewed at the start', async () => {
  useDevice(simulatedDevice({}, disk));
  // The table now names a list whose codes aren't on the disk, with a time far beyond the age
  // limit.
  await writeLastUpdate('valid_codes_contact_type_codes', new Date(0));
  await validCodes.refreshUsed();
  // `refreshUsed` starts the refreshes without waiting for them, so the request has to be polled
  // for.
  await expect.poll(() => server.sent.map(({ fields }) => fields.codeType)).toEqual(['CUCONTYP']);
  // `getCodes` gives the store that `refreshUsed` has made, not a second one.
  await written(validCodes.getCodes('contact_type')!);
});

test('each list shows its codes in its own way, also in a browser', async () => {
  const countries = restarted(commonCodeLists.countryCodes, browserDevice());
  await countries.refreshCodes();
  // The empty code comes first, and its name "Land " loses the space at the end.
  expect(shown(countries)).toEqual(['Land', 'Land US', 'Land MX', 'Land FR', 'Land DE']);
  const manufacturers = restarted(commonCodeLists.manufacturerCodes, browserDevice());
  await manufacturers.refreshCodes();
  // "0" shows its name alone, while " 12 " is trimmed before it is put in front of "Acme".
  expect(shown(manufacturers)).toEqual(['All', '12 - Acme']);
});

test('product groups are a tree below one node', async () => {
  const tree = restarted(commonCodeLists.productGroupCodes) as TreeStore<ProductGroupCode> & CodeStore;
  await tree.refreshCodes();
  // The server sends only BEARINGS and its child. The node above is added here, and the child
  // stays hidden until a filter finds it.
  expect(shown(tree)).toEqual(['All Product Groups', 'Bearings']);
  tree.filter({ property: 'DISPLAY', value: 'ball' });
  expect(shown(tree)).toEqual(['All Product Groups', 'Bearings', 'Ball Bearings']);
  // The filter doesn't make the tree look empty, so this refresh asks nobody.
  await tree.refreshCodes();
  expect(server.sent).toHaveLength(1);
});

// The names are found by store id, by id with the prefix and ending added, by own name, by code
// type and by service. An unknown or blank name gives null, hence undefined here.
test('a list answers to several names', async () => {
  useDevice(browserDevice());
  const idOf = (name: string) => validCodes.getCodes(name)?.storeId;
  expect(
    ['valid_codes_carrier_codes', 'carrier', 'CarrierCodes', 'LEADSTAT', 'Countries', 'none', ' '].map(idOf),
  ).toEqual([
    'valid_codes_carrier_codes',
    'valid_codes_carrier_codes',
    'valid_codes_carrier_codes',
    'valid_codes_lead_status_codes',
    'valid_codes_country_codes',
    undefined,
    undefined,
  ]);
  validCodes.addStore({ qelTagTypes: { storeId: 'valid_codes_qel_tag_types', codeType: 'QELTGTYP' } });
  expect(idOf('QELTGTYP')).toBe('valid_codes_qel_tag_types');
  // `getCodes` has already begun these refreshes; awaiting them here joins those still running, so
  // that the test doesn't end before them.
  await Promise.all(
    ['carrier', 'LEADSTAT', 'Countries', 'QELTGTYP'].map((name) => validCodes.getCodes(name)!.refreshCodes()),
  );
});
