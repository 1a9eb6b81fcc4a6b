/*
 * Plays a random stretch of work on one saving and checks what the server holds after each attempt
 * to save. A colleague, the customer and the person at the form act on the shared `held`, `worth`
 * and `decision`, while `mine`, `lines` and `theirs` record what should come out. `findDifference`
 * works out the expected row before it calls `save` and compares afterwards, so a refused or lost
 * save is judged as well as a successful one. The returned log tells the steps that led to a
 * difference.
 */
import { expect, test } from 'vitest';
import { random } from '../../service/company/random.ts';
import { submit } from '../components/submit';
import { fakeServer, fakeSession, recordedNotices } from '../data/request/testing';
import { mount } from '../foundation/testing/mount';
import { trials } from '../foundation/testing/trials';
import { areEqual } from '../foundation/values';
import { Item } from './records/item';
import { save } from './save';
import { EditWizard } from './wizard/wizards';

const count = { DATA_TYPE: 'INT', INPUT_MASK: '[0-9]{1,7}', VALIDATION_REGEX: '[0-9]{1,7}' };
/**
 * The worth is computed from two columns that different people may change: a colleague's price of
 * 7 and a quantity of 9 entered here have to be saved as 63.
 */
const TEMPLATE = [
  { ...count, COLUMN_NAME: 'OLD_PRICE' },
  { ...count, COLUMN_NAME: 'NEW_ANNUAL_USAGE_QTY' },
  {
    COLUMN_NAME: 'VAS_EXT_PRICE',
    DATA_TYPE: 'EXPRESSION',
    EXPRESSION: '{OLD_PRICE} * {NEW_ANNUAL_USAGE_QTY}',
  },
];

type Row = Readonly<Record<string, string>>;

/** What people change together, as a number makes it. */
const parts: Readonly<Record<string, (at: number) => Row>> = {
  price: (at) => ({ OLD_PRICE: `${at}` }),
  quantity: (at) => ({ NEW_ANNUAL_USAGE_QTY: `${at}` }),
  // Columns that belong together change in one go. An even number empties the title, so that
  // emptied values are saved too: 4 gives Kim4 without a title, 5 gives Chief5.
  contact: (at) => ({
    CUST_NAME: `Kim${at}`,
    CUST_EMAIL_ADDRESS: `${at}@mill.example`,
    CUST_TITLE: at % 2 ? `Chief${at}` : '',
  }),
  manufacturer: (at) => ({
    SUPPLIER_ASST_MFR_CTL_NO: at % 3 ? `${at}` : '',
    SUPPLIER_ASST_MFR_NAME: at % 3 ? `Maker${at}` : '',
  }),
  reminder: (at) => ({ REMINDER_DATE: at % 3 ? `20${at + 30}-01-05 00:00:00.000` : '' }),
};
const words = 'PROBLEM_SOLUTION';
const linesOf = (row: Row) => row[words]!.split('\n').filter(Boolean);
const differing = (before: readonly string[], now: readonly string[]) =>
  [...before, ...now].filter((each) => before.includes(each) !== now.includes(each));
/** With its worth, and its lines in any order. */
const settled = (row: Row) => ({
  ...row,
  [words]: linesOf(row).toSorted(),
  VAS_EXT_PRICE: Number(row.OLD_PRICE) * Number(row.NEW_ANNUAL_USAGE_QTY),
});

/** Fifty steps of two people and their customer; answers the first save that ended otherwise than it said. */
async function findDifference(seed: number) {
  const dice = random(seed);
  const log: string[] = [];
  let held: Row = Object.assign({ [words]: 'Ring\nWait' }, ...Object.values(parts).map((part) => part(1)));
  let worth = Number(held.OLD_PRICE);
  let [decision, answer] = ['P', 'I'];
  let fate = 'answered';
  fakeServer(({ name, fields }) => {
    const place = { TQ_LOC: 'TX13', VAS_CTL_NO: '20800', CUSTOMER_NO: '100' };
    const all = { ...place, ...held, VAS_EXT_PRICE: worth, CUST_APPROVED: decision, CAN_UPDATE: true };
    // Some servers leave out what is empty.
    const told = Object.entries(all).filter(([, value]) => seed % 2 || value !== '');
    if (name.endsWith('.ViewCostSavingsDetail'))
      return fate === 'unread' ? new Error('no connection') : { ...Object.fromEntries(told), TEMPLATE };
    if (!name.endsWith('.UpdateCostSavings')) return { success: true, rows: [] };
    // These two leave the saving as it was, whereas `lost` fails only after the change has been
    // stored.
    if (fate === 'unsent') return new Error('no connection');
    if (fate === 'refused') return { success: false, errors: { reason_code: 5, reason: 'Told to fail.' } };
    held = Object.fromEntries(Object.keys(held).map((key) => [key, fields[key] ?? '']));
    worth = Number(fields.VAS_EXT_PRICE);
    decision = 'P';
    return fate === 'lost' ? new Error('no answer') : { success: true };
  });
  fakeSession();
  const { shown } = recordedNotices();

  /** What was changed here since it was opened, lines by whether they are there, and what others have changed since. */
  let mine: Row = {};
  // `theirs` holds lines and column names side by side; `lines` says false for a line that was
  // taken out here.
  const [lines, theirs] = [new Map<string, boolean>(), new Set<string>()];
  let seen = decision;
  const open = async () => {
    mine = {};
    lines.clear();
    theirs.clear();
    seen = decision;
    const item = new Item();
    await item.load({ TQ_LOC: 'TX13', VAS_CTL_NO: '20800' });
    return mount(EditWizard, { item, height: 900 });
  };
  let page = await open();
  /** One line more, or one less of those that the other person hasn't touched. */
  const rewritten = (before: readonly string[], line: string, isOthers: (each: string) => boolean) => {
    const free = before.filter((each) => !isOthers(each));
    // The last line is never taken out. With Ring and Wait, of which Wait is the other person's,
    // only Ring can go; otherwise the new line is added.
    const gone = before.length > 1 && free.length && dice.chance(0.4) ? dice.pick(free) : null;
    return gone ? before.filter((each) => each !== gone) : [...before, line];
  };

  for (let step = 2; step <= 50; step++) {
    const item = page.getItem()!;
    const name = dice.pick([words, ...Object.keys(parts)]);
    const change = parts[name]?.(step);
    // For lines there is no `change`, so this is false, and `rewritten` keeps the two people apart
    // instead.
    const isTouched = (by: Row | ReadonlySet<string>) =>
      Object.keys(change ?? {}).some((key) => (by instanceof Set ? by.has(key) : key in by));
    const chance = dice.next();
    // A quarter of the steps goes to the colleague, a tenth to the customer, 35 percent to changes
    // here and 30 percent to saving. Skipped ones count among the fifty.
    if (chance < 0.25) {
      // Of two who write the same short text, the last one wins.
      if (isTouched(mine)) continue;
      const before = linesOf(held);
      const now = change ? before : rewritten(before, `W${step}`, (each) => lines.has(each));
      for (const each of [...differing(before, now), ...Object.keys(change ?? {})]) theirs.add(each);
      held = { ...held, ...change, [words]: now.join('\n') };
      worth = settled(held).VAS_EXT_PRICE;
      decision = 'P';
      log.push(`a colleague changes ${name}: ${Object.values(change ?? now).join()}`);
    } else if (chance < 0.35) {
      if (decision !== 'P') continue;
      // Answers alternate D, I, D. The same one twice, with a change in between, would look to
      // `settledSince` as if nothing had happened.
      decision = answer = answer === 'D' ? 'I' : 'D';
      log.push(`the customer answers ${decision}`);
    } else if (chance < 0.7) {
      if (isTouched(theirs)) continue;
      const before = linesOf({ [words]: item.PROBLEM_SOLUTION });
      const now = change ? before : rewritten(before, `W${step}`, (each) => theirs.has(each));
      for (const each of differing(before, now)) lines.set(each, now.includes(each));
      mine = { ...mine, ...change };
      item.setAny(change ?? { [words]: now.join('\n') });
      log.push(`changes ${name}: ${Object.values(change ?? now).join()}`);
    } else {
      const own = [...lines].filter(([, isThere]) => isThere).map(([line]) => line);
      // From the server's lines those touched here are dropped, then the ones still present here
      // are added; a line taken out here thus stays out.
      const joined = [...linesOf(held).filter((line) => !lines.has(line)), ...own].join('\n');
      const [before, wanted] = [held, { ...held, ...mine, [words]: joined }].map(settled);
      const isUnseen = decision !== 'P' && decision !== seen;
      fate = dice.pick(['answered', 'lost', 'lost', 'unsent', 'refused', 'unread']);
      const isSaved = await submit({ send: async () => ({ success: await save(item) }) });
      log.push(`saves, ${fate}: ${shown.splice(0).join(' / ')}`);
      // Unless reading failed, the form has learnt of the decision by now, and a second save may
      // go ahead.
      if (fate !== 'unread') seen = decision;
      // `open` below reads the saving again and needs a server that answers.
      fate = 'answered';
      const now = { ...settled(held), VAS_EXT_PRICE: worth };
      // Success demands the wanted row. After a failure the old row will do too, but the wanted
      // one is still right, because a lost answer may belong to a stored change.
      const isAsSaid = areEqual(now, wanted) || (!isSaved && areEqual(now, before));
      if (!isAsSaid || (isSaved && isUnseen)) return { log, now, wanted };
      // The form stays open with its changes, so a later step can save them again.
      if (!isSaved) continue;
      page.end();
      page = await open();
    }
  }
  return null;
}

test.each(trials())(
  'a saving holds what two people have changed in it, whichever answers are lost: %d',
  async (seed) => {
    expect(await findDifference(seed)).toBeNull();
  },
);
