import { afterEach, expect, test } from 'vitest';
import { random } from '../../service/company/random.ts';
import { fakeServer, fakeSession, recordedNotices } from '../data/request/testing';
import { session } from '../data/session/current';
import { useDevice } from '../device/device';
import { memoryDisk, type Disk } from '../device/simulated/disk';
import { simulatedDevice } from '../device/simulated/simulated-device';
import { trials } from '../foundation/testing/trials';
import { loadCountItems, saveCount } from './group-content';
import { uploadCountGroup } from './page/upload';
import { keyOf, type Group } from './records/group';
import { Groups } from './records/groups';
import { Item } from './records/item';

const key = { TQ_LOC: 'TX13', GROUP_ID: '1', COUNT_PLAN_ID: '7', STOREROOM_NO: '000' };

type Line = Record<string, string | number | undefined>;

/** A count at the server, which takes a line only from whoever has its last state. */
function serveCount() {
  let time = 100000;
  const stamp = () => `2026-11-02-08.15.02.${time++}`;
  const lines: Line[] = ['1', '2', '3', '4'].map((LINE_NO) => ({
    TQNO: `1234${LINE_NO}A12345`,
    ITEM_NO: `0000000${LINE_NO}`,
    TYPE: 'S',
    PAGE_NO: '1',
    LINE_NO,
    ACTUAL_COUNT: 0,
    USER_UPDATED: 'N',
    LAST_UPD_TMSTMP: stamp(),
  }));
  const served = { lines, fate: 'answered' };
  const names = ['TYPE', 'PAGE_NO', 'LINE_NO'];
  const take = (sent: readonly Line[]) => {
    const taken = sent.map((item) => ({
      item,
      line: lines.find(
        (line) => names.every((name) => line[name] === item[name]) && line.TQNO === (item.TQNO ?? ''),
      ),
    }));
    if (taken.some(({ item, line }) => line && line.LAST_UPD_TMSTMP !== item.LAST_UPD_TMSTMP))
      return { success: false, reason: 'changed meanwhile' };
    for (const { item, line = { ...item, TQNO: '' } } of taken) {
      const { ACTUAL_COUNT, UNPROCESSED_RECEIPT_QTY } = item;
      const USER_UPDATED = ACTUAL_COUNT === null ? 'N' : 'Y';
      Object.assign(line, { ACTUAL_COUNT, UNPROCESSED_RECEIPT_QTY, USER_UPDATED, LAST_UPD_TMSTMP: stamp() });
      if (!lines.includes(line)) lines.push(line);
    }
    return { success: true, groupData: structuredClone(lines) };
  };
  fakeServer(({ name, fields }) => {
    if (name.endsWith('InventoryCountGroups'))
      return {
        rows:
          fields.COUNT_COMPLETED === 'Y'
            ? []
            : [{ ...key, NAME: 'Aisle C', PLAN_TYPE: 'Cycle Count', LINES: 4 }],
      };
    if (name.endsWith('CountItems'))
      return { rows: structuredClone(lines), planOptions: { HAS_MANUAL_SHEETS: 'Y' } };
    if (!name.endsWith('ItemsArray')) return { success: true };
    const { fate } = served;
    if (fate === 'unsent') return new Error('no connection');
    const reply = take(JSON.parse(fields.itemsArray!));
    return fate === 'lost' ? new Error('no answer') : reply;
  });
  return served;
}

/** Whoever uses a device; both have the right to count at this branch. */
class Counter {
  readonly #kept = memoryDisk();
  /** How many times the device still stores something before it is ended. */
  #left = Infinity;
  #noteEnd = () => {};
  #device: ReturnType<typeof simulatedDevice> | null = null;
  #group: Group | null = null;

  constructor(readonly name: string) {}

  /** What isn't on the device by then is gone. */
  restart() {
    this.#device = this.#group = null;
  }

  /** Nothing that waits for an ended device goes on. */
  #startDisk(): Disk {
    let isEnded = false;
    return {
      read: (name) => this.#kept.read(name),
      write: (name, value) => {
        isEnded ||= this.#left-- <= 0;
        if (!isEnded) return this.#kept.write(name, value);
        this.#noteEnd();
        return new Promise(() => {});
      },
    };
  }

  /** Does something, unless the device is ended meanwhile: then it answers null. */
  async unlessEnded<T>(writes: number, step: () => Promise<T>): Promise<T | null> {
    const ended = new Promise<null>((resolve) => (this.#noteEnd = () => resolve(null)));
    this.#left = writes;
    const answer = await Promise.race([step(), ended]);
    this.#left = Infinity;
    if (answer === null) this.restart();
    return answer;
  }

  async open(): Promise<Group> {
    this.#device ??= simulatedDevice({}, this.#startDisk());
    useDevice(this.#device);
    const place = { PERCEIVED_ROLE: 'BRCH', BRANCH_CODE: 'TX13' };
    const node = { id: 'TX13', SHORT_NAME: 'TX13', PERCEIVED_USER_ROLE: 'BRCH', hasRollupAccess: true };
    session.setUserFacade({
      sessionId: 'S',
      user: {
        accessControl: { USERID: this.name, CT_UPD: 'Y' },
        attribute: { ROZODAVA_VEZUZU: place },
        rolluptree: [node],
      },
    });
    if (this.#group) return this.#group;
    const groups = new Groups({ autoLoad: false, loadDefer: 0 });
    groups.choose('TX13');
    this.#group = (await groups.find(keyOf(key)))!;
    await loadCountItems(this.#group);
    return this.#group;
  }
}

afterEach(() => session.setUserFacade(null));

test.each(trials())(
  'what two people count arrives once, whatever becomes of their uploads: %d',
  async (seed) => {
    const dice = random(seed);
    const log: string[] = [];
    const served = serveCount();
    const notices = recordedNotices({ confirm: true });
    fakeSession();
    const people = ['ANN', 'BEN'].map((name) => new Counter(name));
    /** What each of them has entered last, by item. */
    const entered = new Map<string, Map<string, number>>();
    const received = new Map<string, Map<string, number>>();
    const enter = (who: Counter, item: Item, count: number, all = entered) => {
      const name = item.SHOWN_TQNO;
      log.push(`${who.name} ${all === entered ? 'counts' : 'has received'} ${count} of ${name}`);
      all.set(name, (all.get(name) ?? new Map<string, number>()).set(who.name, count));
    };
    const upload = async (who: Counter, writes = Infinity) => {
      const group = await who.open();
      const isDone = await who.unlessEnded(writes, () => uploadCountGroup(group));
      const end = isDone === null ? ', and the device is ended' : '';
      log.push(`${who.name} uploads, ${served.fate}${end}: ${notices.shown.splice(0).join(' / ')}`);
      if (isDone) who.restart();
    };

    for (let step = 0; step < 16; step++) {
      const who = dice.pick(people);
      const group = await who.open();
      const chance = dice.next();
      if (chance < 0.2) {
        log.push(`${who.name} restarts`);
        who.restart();
      } else if (chance < 0.45) {
        served.fate = dice.pick(['answered', 'lost', 'unsent']);
        await upload(who, dice.chance(0.4) ? dice.int(0, 5) : Infinity);
        served.fate = 'answered';
      } else if (group.LOCAL_UPLOADED) {
        log.push(`${who.name} can enter nothing`);
      } else if (chance < 0.55) {
        const LINE_NO = group.ITEMS.getNextManualLine();
        const item = new Item({
          ...key,
          TYPE: 'M',
          PAGE_NO: '0',
          LINE_NO,
          NEW_MANUAL_ITEM: true,
          groupId: group.id,
        });
        const count = dice.int(1, 9);
        item.set({ MFR_CTL_NO: '20000', GROUP_SERIAL_NO: `B${10000 + step}`, ACTUAL_COUNT: count });
        group.ITEMS.add(item);
        enter(who, item, count);
        await saveCount(group);
      } else if (chance < 0.65) {
        const item = dice.pick(group.ITEMS.allRows);
        item.UNPROCESSED_RECEIPT_QTY = dice.int(1, 9);
        enter(who, item, item.UNPROCESSED_RECEIPT_QTY, received);
        await saveCount(group);
      } else {
        const item = dice.pick(group.ITEMS.allRows);
        item.IS_REST = false;
        item.ACTUAL_COUNT = dice.int(1, 9);
        enter(who, item, item.ACTUAL_COUNT);
        await saveCount(group);
      }
    }
    for (const who of [...people, ...people, ...people]) await upload(who);

    const linesOf = (name: string) =>
      served.lines.filter(
        ({ TQNO, MFR_CTL_NO, GROUP_SERIAL_NO }) => (TQNO || `${MFR_CTL_NO}${GROUP_SERIAL_NO}`) === name,
      );
    const wrong = [
      { all: entered, field: 'ACTUAL_COUNT' },
      { all: received, field: 'UNPROCESSED_RECEIPT_QTY' },
    ].flatMap(({ all, field }) =>
      [...all].flatMap(([name, figures]) => {
        const there = linesOf(name).map((line) => line[field]);
        const isRight = there.length === 1 && [...figures.values()].includes(Number(there[0]));
        return isRight ? [] : [{ name, field, figures, there, log }];
      }),
    );
    expect(wrong).toEqual([]);
  },
);
