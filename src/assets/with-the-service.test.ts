/*
 * Runs the offline work of QEL against a practice service, with simulated devices that share one
 * service but each keep their own disk. One service serves all tests and is reset before each of
 * them, when clock, web storage, device and session are set up anew as well. A test switches
 * between people by taking up another device, and QEL then works with that one. Changes go into a
 * site while the network is off, are sent later by saveAllSiteEntities, and are then looked up on
 * the same device or on another.
 */
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { linkSession } from '../data/request/session-link';
import { recordedNotices } from '../data/request/testing';
import { signIn } from '../data/session/current';
import { startPractice } from '../data/testing/practice-service';
import { withWebStorage } from '../data/testing/web-storage';
import { useDevice } from '../device/device';
import { memoryDisk } from '../device/simulated/disk';
import { simulatedDevice, type SimulatedDevice } from '../device/simulated/simulated-device';
// Comes before the service's stand-in for a page, by which it would take this for a browser.
import '../device/simulated/sql-engine';
import type { PlantRecord } from './records/fields';
import { QEL } from './qel';

let practice: Awaited<ReturnType<typeof startPractice>>;
beforeAll(async () => {
  practice = await startPractice();
  // The code under test reads a few globals of a page, which this environment does not bring
  // along. They stay for the whole file and go in afterAll.
  const browser = { location: { hash: '' }, navigator: { userAgent: '' }, innerWidth: 400, innerHeight: 800 };
  for (const [name, value] of Object.entries(browser)) vi.stubGlobal(name, value);
});
afterAll(async () => {
  vi.unstubAllGlobals();
  await practice.stop();
});

const MILL = '4001';
let notices: ReturnType<typeof recordedNotices>;
/** The practice service and the devices count in milliseconds: what comes next is later. */
let now: number;
/**
 * Without an argument it moves the clock on by 10 seconds, and later(3) by 3000 ms. As the date is
 * faked, it stands still between two calls.
 */
const later = (seconds = 10) => vi.setSystemTime((now += seconds * 1000));

beforeEach(async () => {
  // Nothing but Date is faked. Real timers go on, so that waiting for the service still comes to
  // an end.
  vi.useFakeTimers({ toFake: ['Date'] });
  now = Date.now();
  withWebStorage();
  linkSession(signIn);
  notices = recordedNotices();
  await practice.control('reset');
  // Who signs in with a device does so otherwise than in a browser.
  useDevice(simulatedDevice());
  await signIn.login('sales', 'Torvek26');
});

/** A device in somebody's hands, which can be put down, taken up again and started anew. */
function deviceOfSomebody() {
  // The disk outlives the device: a restart puts a new device on the same disk, so what was stored
  // is found again.
  const disk = memoryDisk();
  let device: SimulatedDevice = simulatedDevice({}, disk);
  const hand = {
    // It reads the variable when called, so after a restart it takes up the newest device.
    takeUp: () => void useDevice(device),
    // What connect has set goes with the old device. Without answers the new one starts with the
    // defaults of simulatedDevice, by which the tests below are online again.
    restart(answers: { network?: 'online' | 'offline' } = {}) {
      device = simulatedDevice(answers, disk);
      hand.takeUp();
    },
    connect: (network: 'online' | 'offline') => device.hand.answer({ network }),
  };
  return hand;
}

const open = async (id = MILL) => (await QEL.syncSiteWithServer(id))!;

/** As a form does: it edits a copy. */
async function change(record: PlantRecord, values: object) {
  const copy = record.deepClone();
  copy.set(values);
  return QEL.saveSiteEntity(copy);
}

test('two change an asset without a connection: only the field that both changed is asked about', async () => {
  const [ann, ben] = [deviceOfSomebody(), deviceOfSomebody()];
  ann.takeUp();
  const annSite = await open();
  const [asset] = annSite.list('assets').rows;
  // The number is what both devices know the asset by; the record objects are different ones.
  const number = asset!.ASSET_NO;
  ben.takeUp();
  const benSite = await open();
  ben.connect('offline');
  later();
  const benAsset = benSite.find('assets', number)!;
  // Were it the same object, the two edits would meet in memory and there would be nothing to ask
  // about.
  expect(benAsset).not.toBe(asset);
  expect(await change(benAsset, { ASSET_DESC: 'From Ben', MODEL_NO: 'B1' })).toMatchObject({ success: true });
  ann.takeUp();
  ann.connect('offline');
  // Both write ASSET_DESC, while MODEL_NO is changed by Ben alone and BAY_LOCATION by Ann alone.
  // These two have to be merged without a question.
  await change(asset!, { ASSET_DESC: 'From Ann', BAY_LOCATION: 'A7' });
  expect(annSite.site.UNSAVED_CHANGES).toBe(true);
  ann.connect('online');
  later();
  // Ann sends first, so her text is the server's value by the time Ben's changes arrive.
  expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: true });
  expect(annSite.site.NEEDS_SYNC).toBe(false);

  ben.restart();
  later();
  const asked: string[] = [];
  // Answers every conflict with the value of the device, so "From Ben" wins. The list shows
  // afterwards that there was one question.
  QEL.decideBy(async (site) => {
    for (const conflict of site.openConflicts) {
      asked.push(`${conflict.FIELD_NAME}: ${conflict.SERVER_VALUE} or ${conflict.CLIENT_VALUE}`);
      await QEL.resolveConflict(site, conflict, conflict.CLIENT_VALUE);
    }
  });
  expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: true });
  expect(asked).toEqual(['ASSET_DESC: From Ann or From Ben']);
  const again = await open();
  const both = { ASSET_DESC: 'From Ben', MODEL_NO: 'B1', BAY_LOCATION: 'A7' };
  expect(again.find('assets', number)).toMatchObject(both);
  expect([again.log.allRows.length, again.conflicts.allRows.length]).toEqual([0, 0]);
  // Ann's site is still the object opened at the start: saving also has to bring in what others
  // have changed.
  ann.takeUp();
  later();
  await QEL.saveAllSiteEntities(MILL);
  expect(annSite.find('assets', number)).toMatchObject(both);
  expect(notices.shown).toEqual([]);
});

const required = { ASSET_GRP_CD: 'PMP', ASSET_TYPE_CD: 'CO', ASSET_STATUS_CD: 'A', LOC_STATUS_CD: 'IS' };
const owner = { AP_TQ_LOC: 'TX13', CUST_NO: '10000100' };

test('what is created without a connection is there once, though the answer to it got lost', async () => {
  const device = deviceOfSomebody();
  device.takeUp();
  // Opened once while online, so that the site can be opened again after the restart without a
  // network.
  QEL.releaseSite(await open());
  device.restart({ network: 'offline' });
  const site = await open();
  const counts = () => (['departments', 'machines', 'assets'] as const).map((name) => site.list(name).count);
  const before = counts();
  const department = QEL.createRecord(site, 'departments', { DEPARTMENT_DESCR: 'Annex' });
  await QEL.saveSiteEntity(department, 'create');
  // The department is not on the server yet, so machine and asset refer to the ID it was given
  // here. The references have to hold once the server knows all three.
  const machine = QEL.createRecord(site, 'machines', {
    MACHINE_DESCR: 'New press',
    DEPARTMENT_ID: department.DEPARTMENT_ID,
  });
  await QEL.saveSiteEntity(machine, 'create');
  const place = { DEPARTMENT_ID: department.DEPARTMENT_ID, MACHINE_ID: machine.MACHINE_ID };
  const asset = QEL.createRecord(site, 'assets', {
    ...required,
    ...owner,
    ...place,
    ASSET_DESC: 'Oil pump',
    SERIAL_NO: 'NEW-1',
  });
  await QEL.saveSiteEntity(asset, 'create');

  device.restart();
  later();
  // The push reaches the service but its answer does not come back. The device must take it for
  // failed, although the records may exist there, and send them again later without making
  // doubles.
  await practice.control('lost', { operation: 'TMSiteProfile.PushSynchronizeSite' });
  expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: false });
  device.restart({ network: 'offline' });
  const again = await open();
  // Looked up by serial number, as the record was read anew after the restart.
  const [kept] = again.list('assets').getWhere('SERIAL_NO', 'NEW-1');
  await change(kept!, { ASSET_DESC: 'Oil pump, renamed' });
  device.connect('online');
  later();
  expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: true });
  expect(again.site.UNSAVED_CHANGES).toBe(false);

  const other = deviceOfSomebody();
  other.takeUp();
  // Checks the device that created the records, and then one with an empty disk, which knows
  // nothing but what the service tells it.
  for (const each of [again, await open()]) {
    const [pump, ...doubles] = each.list('assets').getWhere('SERIAL_NO', 'NEW-1');
    expect(doubles).toEqual([]);
    expect(pump).toMatchObject({
      IS_LOCAL: false,
      ASSET_DESC: 'Oil pump, renamed',
      DEPARTMENT_DESCR: 'Annex',
    });
    expect(pump!.MACHINE_DESCR).toBe('New press');
    expect(each.find('machines', pump!.MACHINE_ID)!.DEPARTMENT_ID).toBe(pump!.DEPARTMENT_ID);
    const names = ['departments', 'machines', 'assets'] as const;
    // One more of each kind than before, although the push was made twice.
    expect(names.map((name) => each.list(name).count)).toEqual(before.map((count) => count + 1));
  }
});

test('one of five changes is refused, and waits', async () => {
  const device = deviceOfSomebody();
  device.takeUp();
  const site = await open();
  device.connect('offline');
  const [first, second, third] = site.list('assets').rows;
  const [machine] = site.list('machines').rows;
  const [department] = site.list('departments').rows;
  // Four changes to four records, which the service accepts; the new asset below is the fifth.
  await change(first!, { LOC_CHG_TRAN_NO: '1' });
  await change(second!, { IMAGE_PATH: '/a.png' });
  await change(machine!, { BAY_LOCATION: 'Z1' });
  await change(department!, { DEPARTMENT_DESCR: 'Renamed' });
  // Another asset of the customer has this number.
  const taken = QEL.createRecord(site, 'assets', {
    ...required,
    ...owner,
    ASSET_DESC: 'x',
    SERIAL_NO: third!.SERIAL_NO,
  });
  // Without a connection the duplicate number is kept like any other change. The refusal comes
  // with the push.
  await QEL.saveSiteEntity(taken, 'create');
  device.connect('online');
  later();
  expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: false });
  // The refused one does not hold up the other four, yet the save as a whole counts as failed.
  expect(notices.shown).toEqual([expect.stringContaining('upload 1 of 5 changes')]);
  device.restart();
  later();
  const again = await open();
  expect(again.waiting.map(({ id }) => id)).toEqual([taken.ASSET_NO]);
  expect(again.site.UNSAVED_CHANGES).toBe(true);
  // A waiting record leaves the list as soon as it is changed, before anything is sent again.
  await change(again.waiting[0]!, { SERIAL_NO: 'FREE-1' });
  expect(again.waiting).toEqual([]);
});
