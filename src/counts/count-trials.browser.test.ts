/*
 * Plays out random histories of two people who count one group on two simulated devices, against a
 * server that is kept in memory. serveCount holds the lines, their stamps and a record of what it
 * took from whom; a Counter holds one person's disk, which outlives their device. Each trial draws
 * its steps from a seeded dice: a restart, an upload that may be lost, late or cut off, or an
 * entry. Rounds of undisturbed uploads then deliver what is left, and the server's record is
 * compared with what was entered and what each person was told.
 */
import { afterEach, expect, test } from 'vitest';
import { random } from '../../service/company/random.ts';
import { type Message, plainText, showNoticesWith } from '../data/request/notice';
import { fakeServer, fakeSession } from '../data/request/testing';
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

/**
 * The checks compare these names with SHOWN_TQNO, so both must agree. A line that was added by
 * hand has an empty TQNO here and goes by its two parts: 20000 and B10003 give 20000B10003.
 */
const nameOf = ({ TQNO, MFR_CTL_NO, GROUP_SERIAL_NO }: Line) =>
  String(TQNO || `${MFR_CTL_NO}${GROUP_SERIAL_NO}`);
/**
 * The part after the last dot is the server's clock: 2026-11-02-08.15.02.100003 gives 100003.
 */
const timeOf = (stamp: unknown) => Number(String(stamp).split('.').at(-1));

const completed = { success: false, errors: { reason_code: 413, reason: 'The count has been completed.' } };

/** A count at the server, which takes a line only from whoever has its last state. An order completes it. */
function serveCount(plan: object) {
  // A clock that goes on by one with each stamp, so no two stamps are equal. The first four lines
  // take 100000 to 100003.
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
  const served = {
    lines,
    fate: 'answered',
    /** Whose order has completed it. */
    completer: '',
    /** What was taken of everybody. */
    taken: [] as { by: string; name: string; count: unknown; at: number }[],
    /** Counts in place of which somebody else's stand. */
    replaced: [] as { by: string; name: string; since: number }[],
    now: () => time,
  };
  /** What the server is still at when a device has given it up. */
  let finish = () => {};
  const names = ['TYPE', 'PAGE_NO', 'LINE_NO'];
  // Works in two passes: the stamps are compared before the first line is changed, so a refused
  // upload leaves nothing half taken.
  const take = (sent: readonly Line[], by: string, isOrder: boolean) => {
    if (served.completer) return completed;
    const taken = sent.map((item) => ({
      item,
      line: lines.find(
        (line) => names.every((name) => line[name] === item[name]) && line.TQNO === (item.TQNO ?? ''),
      ),
    }));
    if (taken.some(({ item, line }) => line && line.LAST_UPD_TMSTMP !== item.LAST_UPD_TMSTMP))
      return { success: false, reason: 'changed meanwhile' };
    // A new line is stored with an empty TQNO, under which the lookup above finds it when it is
    // sent again.
    for (const { item, line = { ...item, TQNO: '' } } of taken) {
      const { ACTUAL_COUNT, UNPROCESSED_RECEIPT_QTY } = item;
      const name = nameOf(line);
      const before = served.taken.findLast((each) => each.name === name);
      // A 0 may be of whoever counted the rest so, which gives way to what somebody has seen.
      if (before?.count && before.by !== by && before.count !== ACTUAL_COUNT)
        served.replaced.push({ by, name, since: before.at });
      // The same count again makes no new entry, and null takes a count back without one. The time
      // noted here is the number in the stamp that the line gets below.
      if (ACTUAL_COUNT !== null && before?.count !== ACTUAL_COUNT)
        served.taken.push({ by, name, count: ACTUAL_COUNT, at: time });
      const USER_UPDATED = ACTUAL_COUNT === null ? 'N' : 'Y';
      // The new stamp makes the copies on the devices out of date, also the sender's until it has
      // read the answer.
      Object.assign(line, { ACTUAL_COUNT, UNPROCESSED_RECEIPT_QTY, USER_UPDATED, LAST_UPD_TMSTMP: stamp() });
      if (!lines.includes(line)) lines.push(line);
    }
    if (isOrder) served.completer = by;
    return { success: true, ...(!isOrder && { groupData: structuredClone(lines) }) };
  };
  fakeServer(({ name, fields }) => {
    if (name.endsWith('InventoryCountGroups')) {
      const { completer: COMPLETED_BY } = served;
      const COUNT_COMPLETED = COMPLETED_BY ? 'Y' : 'N';
      const isListed = (fields.COUNT_COMPLETED ?? COUNT_COMPLETED) === COUNT_COMPLETED;
      return {
        rows: isListed ? [{ ...key, ...plan, NAME: 'Aisle C', LINES: 4, COUNT_COMPLETED, COMPLETED_BY }] : [],
      };
    }
    if (name.endsWith('CountItems')) {
      if (served.completer) return completed;
      // Copied before finish() runs: the device gets the old state, and where a late upload then
      // changes a line, the stamp that was just read is stale at once.
      const reply = { rows: structuredClone(lines), planOptions: { HAS_MANUAL_SHEETS: 'Y' } };
      finish();
      return reply;
    }
    if (!name.endsWith('ItemsArray')) return { success: true };
    const { fate } = served;
    if (fate === 'unsent') return new Error('no connection');
    const by = fields.userId!;
    const takeIt = () => take(JSON.parse(fields.itemsArray!), by, fields.createOrder === 'Y');
    if (fate === 'late') {
      // A late upload waits for the next download of the items. It clears itself first so that it
      // is taken once, and another late one before that download replaces it.
      finish = () => {
        finish = () => {};
        takeIt();
      };
      return new Error('no answer yet');
    }
    const reply = takeIt();
    return fate === 'lost' ? new Error('no answer') : reply;
  });
  return served;
}

/** Whoever uses a device; both have the right to count at this branch. */
class Counter {
  /**
   * Outlives restarts and ended devices; it is what a person's next device knows of the one
   * before.
   */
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
    // Belongs to one device. When #left is Infinity again, a write of the ended device that comes
    // late still goes nowhere.
    let isEnded = false;
    return {
      read: (name) => this.#kept.read(name),
      write: (name, value) => {
        // With 2 writes left, two are stored and the third ends the device; with 0 the first one
        // does. Infinity never runs out.
        isEnded ||= this.#left-- <= 0;
        if (!isEnded) return this.#kept.write(name, value);
        this.#noteEnd();
        // A promise that stays open holds up whatever awaits the write, as if the program had
        // stopped there.
        return new Promise(() => {});
      },
    };
  }

  /** Does something, unless the device is ended meanwhile: then it answers null. */
  async unlessEnded<T>(writes: number, step: () => Promise<T>): Promise<T | null> {
    // Must be in place before the step starts, as its first write may already end the device. Null
    // stands for that end, so a step may not answer null itself.
    const ended = new Promise<null>((resolve) => (this.#noteEnd = () => resolve(null)));
    this.#left = writes;
    const answer = await Promise.race([step(), ended]);
    this.#left = Infinity;
    if (answer === null) this.restart();
    return answer;
  }

  /** Null once the count is completed. */
  async open(): Promise<Group | null> {
    this.#device ??= simulatedDevice({}, this.#startDisk());
    // The device and the session are shared by the whole program, so they are switched to this
    // person at each call, also where the group is still open.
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
    const group = await groups.find(keyOf(key));
    if (group && !(await loadCountItems(group))) return null;
    return (this.#group = group);
  }
}

afterEach(() => session.setUserFacade(null));

test.each(trials())(
  'what two people count arrives once, or they read that it may not, whatever becomes of their uploads: %d',
  async (seed) => {
    // The steps, people and figures come from this dice, so the seed in the name of a failed trial
    // repeats its history.
    const dice = random(seed);
    const log: string[] = [];
    const isOrder = dice.chance(0.3);
    const served = serveCount(
      isOrder ? { PLAN_TYPE: 'QUARN', ORDERS: 'Y', REPLEN: 'N' } : { PLAN_TYPE: 'Cycle Count' },
    );
    const people = ['ANN', 'BEN'].map((name) => new Counter(name));
    let [person] = people;
    /** Until when each of them knows what others have counted, by item. */
    const known = new Map<string, number>();
    const shown: string[] = [];
    // The notice names one item per line, as in "12341A12345: 7, here 18". Whoever reads it knows
    // of all counts taken until now.
    const note = ({ title, message }: Message) => {
      const text = `${title}: ${plainText(message)}`;
      shown.push(text);
      if (title === 'Counted Twice')
        for (const [, name] of text.matchAll(/^(\S+): /gm))
          known.set(`${person!.name} ${name}`, served.now());
    };
    showNoticesWith({
      mask() {},
      unmask() {},
      alert: async (message) => note(message),
      // Whether the count was completed from here.
      confirm: async (message) => (note(message), served.completer === person!.name),
      prompt: async () => null,
    });
    fakeSession();
    /** What each of them has entered last, by item. */
    const entered = new Map<string, Map<string, number>>();
    const received = new Map<string, Map<string, number>>();
    const enter = (who: Counter, item: Item, count: number, all = entered) => {
      const name = item.SHOWN_TQNO;
      log.push(`${who.name} ${all === entered ? 'counts' : 'has received'} ${count} of ${name}`);
      all.set(name, (all.get(name) ?? new Map<string, number>()).set(who.name, count));
      // The stamp tells which state of the line the person had before them. A count taken at
      // 100004 and read with that stamp is known, as 100004 isn't less than the time at which it
      // was taken.
      if (all === entered && item.LAST_UPD_TEXT) known.set(`${who.name} ${name}`, timeOf(item.LAST_UPD_TEXT));
    };
    const wrong: unknown[] = [];
    const upload = async (who: Counter, writes = Infinity) => {
      person = who;
      const group = await who.open();
      if (!group) return;
      const isDone = await who.unlessEnded(writes, () => uploadCountGroup(group));
      const end = isDone === null ? ', and the device is ended' : '';
      const told = shown.splice(0).join(' / ');
      log.push(`${who.name} uploads, ${served.fate}${end}: ${told}`);
      if (!isDone) return;
      who.restart();
      // Whoever is told that their count is not in, or may not be, has been promised nothing that
      // could be checked.
      if (/since (is|may) not/.test(told)) return;
      for (const [name, counts] of entered) {
        const count = counts.get(who.name);
        const isThere = served.taken.some((each) => each.name === name && each.count === count);
        if (count !== undefined && !isThere) wrong.push({ name, count, told });
      }
    };

    for (let step = 0; step < 16 && !served.completer; step++) {
      const who = dice.pick(people);
      const group = (await who.open())!;
      const chance = dice.next();
      // Nobody else counts as many: it can be told whose a count is.
      const count = dice.int(1, 9) + (who === people[0] ? 0 : 10);
      if (chance < 0.2) {
        log.push(`${who.name} restarts`);
        who.restart();
      } else if (chance < 0.45) {
        served.fate = dice.pick(['answered', 'lost', 'late', 'unsent']);
        // In two of five uploads the device is ended after 0 to 5 writes, so it may stop before,
        // between or after its notes.
        await upload(who, dice.chance(0.4) ? dice.int(0, 5) : Infinity);
        served.fate = 'answered';
      } else if (group.LOCAL_UPLOADED) {
        log.push(`${who.name} can enter nothing`);
      } else if (chance < 0.55) {
        // Each device numbers by the lines that it holds, so both people can give the same number
        // to different goods.
        const LINE_NO = group.ITEMS.getNextManualLine();
        const item = new Item({
          ...key,
          TYPE: 'M',
          PAGE_NO: '0',
          LINE_NO,
          NEW_MANUAL_ITEM: true,
          groupId: group.id,
        });
        item.set({ MFR_CTL_NO: '20000', GROUP_SERIAL_NO: `B${10000 + step}`, ACTUAL_COUNT: count });
        group.ITEMS.add(item);
        enter(who, item, count);
        await saveCount(group);
      } else if (chance < 0.6) {
        log.push(`${who.name} counts the rest as 0`);
        // These zeros aren't noted as entered, since they may give way to a colleague's count
        // without a word.
        group.ITEMS.countRestAsZero();
        await saveCount(group);
      } else if (chance < 0.7) {
        const item = dice.pick(group.ITEMS.allRows);
        item.UNPROCESSED_RECEIPT_QTY = count;
        enter(who, item, count, received);
        await saveCount(group);
      } else {
        const item = dice.pick(group.ITEMS.allRows);
        item.IS_REST = false;
        item.ACTUAL_COUNT = count;
        enter(who, item, count);
        await saveCount(group);
      }
    }
    // Several rounds, as an upload may first be refused or tell of a double count and get through
    // at a later attempt.
    for (const who of [...people, ...people, ...people]) await upload(who);

    for (const { by, name, since } of served.replaced)
      if ((known.get(`${by} ${name}`) ?? 0) < since) wrong.push({ name, replacedBy: by });
    const linesOf = (name: string) => served.lines.filter((line) => nameOf(line) === name);
    for (const [all, field] of [
      [entered, 'ACTUAL_COUNT'],
      [received, 'UNPROCESSED_RECEIPT_QTY'],
    ] as const)
      for (const [name, figures] of all) {
        const there = linesOf(name).map((line) => line[field]);
        // With 5 from one person and 14 from the other, either may stand, but on a single line,
        // and no third figure may.
        const isRight = there.length === 1 && [...figures.values()].includes(Number(there[0]));
        if (!isRight && !served.completer) wrong.push({ name, field, figures, there });
      }
    // Compared with null and not as a boolean, so that a failure prints what is wrong together
    // with the whole history.
    expect(wrong.length ? { wrong, log } : null).toBe(null);
  },
);
