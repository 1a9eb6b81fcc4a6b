import { afterAll, beforeAll, beforeEach, vi } from 'vitest';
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
import type { PlantSite } from './plant-site';
import { QEL } from './qel';
import type { PlantRecord } from './records/fields';

/** A site with words of its own, and all levels. */
export const MILL = '4001';

/** Node has none; the simulated device reads its files by it. */
class Reader {
  result: unknown = null;
  onload = () => {};
  #answer(made: Promise<unknown>) {
    void made.then((result) => {
      this.result = result;
      this.onload();
    });
  }
  readAsArrayBuffer = (file: Blob) => this.#answer(file.arrayBuffer());
  readAsDataURL = (file: Blob) => this.#answer(file.text().then((text) => `data:,${text}`));
}

/** The practice service for a test file, anew for each test, with somebody of the sales staff signed in. */
export function withPlants({ isNative = true } = {}) {
  const world = {
    practice: null as unknown as Awaited<ReturnType<typeof startPractice>>,
    notices: null as unknown as ReturnType<typeof recordedNotices>,
    /** Stamps count seconds, and a site that was just pulled isn't pulled again. */
    later: () => void vi.setSystemTime(Date.now() + 10_000),
  };
  beforeAll(async () => {
    world.practice = await startPractice();
    const browser = {
      location: { hash: '' },
      navigator: { userAgent: '' },
      innerWidth: 400,
      innerHeight: 800,
    };
    for (const [name, value] of Object.entries({ ...browser, FileReader: Reader }))
      vi.stubGlobal(name, value);
  });
  afterAll(async () => {
    vi.unstubAllGlobals();
    await world.practice.stop();
  });
  beforeEach(async () => {
    vi.useFakeTimers({ toFake: ['Date'] });
    withWebStorage();
    linkSession(signIn);
    world.notices = recordedNotices();
    await world.practice.control('reset');
    await world.practice.control('wide');
    // Who signs in with a device does so otherwise than in a browser.
    if (isNative) useDevice(simulatedDevice());
    await signIn.login('sales', 'Torvek26');
  });
  return world;
}

/** A device in somebody's hands, which can be put down, taken up again and started anew. */
export function deviceOfSomebody() {
  const disk = memoryDisk();
  let device: SimulatedDevice = simulatedDevice({}, disk);
  const hand = {
    disk,
    takeUp: () => void useDevice(device),
    restart(answers: { network?: 'online' | 'offline' } = {}) {
      device = simulatedDevice(answers, disk);
      hand.takeUp();
    },
    connect: (network: 'online' | 'offline') => device.hand.answer({ network }),
  };
  hand.takeUp();
  return hand;
}

export const open = async (id = MILL) => (await QEL.syncSiteWithServer(id))!;

/** A new machine, as it stands in the site. */
export async function createLathe(site: PlantSite) {
  const made = QEL.createRecord(site, 'machines', { MACHINE_DESCR: 'Lathe' });
  await QEL.saveSiteEntity(made, 'create');
  return site.find('machines', made.MACHINE_ID)!;
}

/** A new note of the site's first machine, before it is saved. */
export function newNote(site: PlantSite, NOTEBOOK_TEXT: string) {
  const { MACHINE_ID } = site.list('machines').rows[0]!;
  const about = { NOTEBOOK_NO: MACHINE_ID, NOTEBOOK_TYPE: 'MN', TQ_LOC: 'TX13', NOTEBOOK_TEXT };
  return QEL.createRecord(site, 'notebooks', about);
}

/** As a form does: it edits a copy. */
export async function change(record: PlantRecord, values: object) {
  const copy = record.deepClone();
  copy.set(values);
  return QEL.saveSiteEntity(copy);
}
