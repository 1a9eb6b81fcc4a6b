/*
 * Plays sixty random steps in which a user and a colleague change the same opportunity, with saves
 * that may fail in several ways. The fake server keeps its state in `held`, and the test works out
 * beside it what a save ought to leave there. After each save the two are compared, together with
 * what the page reported. States are kept as lines per field, so that joined texts and the list
 * can be compared in one way. A difference comes back with the log of the steps that led to it.
 */
import { expect, test } from 'vitest';
import { random } from '../../../service/company/random.ts';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { trials } from '../../foundation/testing/trials';
import { areEqual } from '../../foundation/values';
import { Opportunity } from '../records/opportunity';
import { OpportunityDetail } from './opportunity-detail';

/** Of each part of an opportunity its lines, or the numbers in a list. */
type Said = Readonly<Record<string, readonly string[]>>;

/**
 * In these fields a new value replaces the old one. The others collect what both people have
 * written.
 */
const single = ['PROJECT_TITLE', 'STATUS_REASON'];
const list = 'ASSOCIATIONS_MFR';

/**
 * `['Called', 'Wrote']` becomes the text `Called\nWrote`, while a number in the list becomes a row
 * with `MFR_CTL_NO`.
 */
const rowOf = (said: Said) =>
  Object.fromEntries(
    Object.entries(said).map(([name, lines]) => [
      name,
      name === list ? lines.map((MFR_CTL_NO) => ({ MFR_CTL_NO })) : lines.join('\n'),
    ]),
  );
/**
 * The way back from `rowOf`. An empty text gives no lines rather than one empty line, as
 * `''.split('\n')` would.
 */
const saidOf = (row: object): Said =>
  Object.fromEntries(
    Object.entries(row).map(([name, value]) => [
      name,
      name === list ? value.map((each: any) => each.MFR_CTL_NO) : value.split('\n').filter(Boolean),
    ]),
  );

/** Sixty changes by two people; answers the first save that ended otherwise than it said. */
async function findDifference(seed: number) {
  // The steps are drawn from the seed, so a seed that fails can be run again.
  const dice = random(seed);
  const log: string[] = [];
  let held: Said = {
    PROJECT_TITLE: ['Belts'],
    STATUS_REASON: [],
    NOTEBOOK: ['Called', 'Wrote'],
    [list]: ['1', '2'],
  };
  const names = Object.keys(held);
  // How the next save ends. It is changed just for the save and put back afterwards, so that
  // renewals between saves are answered.
  let fate = 'answered';
  fakeServer(({ name, fields }) => {
    const others = { PROJECT_CONTROL_NO: '7', PROJECT_DESCRIPTION: 'All', PROJECT_TYPE_CD: 'B' };
    if (name.endsWith('.ProjectDetail'))
      return fate === 'unread' ? new Error('no connection') : { success: true, ...others, ...rowOf(held) };
    if (!name.endsWith('.UpdateProject')) return { success: true, rows: [] };
    // `unsent` and `refused` end before `held` changes, while `lost` changes it and then fails.
    // The page hears of an error in either case, though the server's state differs.
    if (fate === 'unsent') return new Error('no connection');
    if (fate === 'refused') return { success: false, errors: { reason_code: 5, reason: 'Told to fail.' } };
    const { PROJECT_CONTROL_NO: _number, [list]: numbers, ...texts } = fields;
    // Only the fields that were sent replace those in `held`. The list arrives as JSON text and is
    // parsed first.
    held = { ...held, ...saidOf({ ...texts, ...(numbers && { [list]: JSON.parse(numbers) }) }) };
    return fate === 'lost' ? new Error('no answer') : { success: true };
  });
  fakeSession();
  const { shown } = recordedNotices({ confirm: true });
  const opportunity = new Opportunity();
  await opportunity.load({ PROJECT_CONTROL_NO: '7' });
  const page = mount(OpportunityDetail, { projectNo: '7', opportunity, readOnly: false });
  const seen = () => {
    const data = opportunity.getData(true);
    return saidOf(Object.fromEntries(names.map((name) => [name, data[name]])));
  };

  /** What was added and taken out here since it was last saved. */
  const [added, gone] = [new Set<string>(), new Set<string>()];
  // A single field gets the new line in place of the old. Elsewhere a line is taken out or the new
  // one put in at a random position; an empty list can only gain one.
  const changed = (lines: readonly string[], name: string, one: string) => {
    if (single.includes(name)) return [one];
    const left = lines[dice.int(0, lines.length - 1)];
    return lines.length && dice.chance(0.4)
      ? lines.filter((each) => each !== left)
      : lines.toSpliced(dice.int(0, lines.length), 0, one);
  };
  // Sorted, because the comparison is about which lines are there and not about their order.
  const sorted = (said: Said) => names.map((name) => said[name]!.toSorted());
  /** All of it, with what was changed here. */
  const joined = (now: Said): Said =>
    Object.fromEntries(
      names.map((name) => {
        // Lines added here count only while the record still shows them. With `1`, `2` and `B3` on
        // the server, `1` taken out here and `A4` added, the result is `2`, `B3` and `A4`. A line
        // that already arrived through a lost save isn't counted twice.
        const mine = seen()[name]!.filter((each) => added.has(each));
        const theirs = now[name]!.filter((each) => !gone.has(each) && !mine.includes(each));
        return [name, single.includes(name) && mine.length ? mine : [...theirs, ...mine]];
      }),
    );

  for (let step = 1; step <= 60; step++) {
    const name = dice.pick(names);
    const chance = dice.next();
    if (chance < 0.05) {
      // Stands for coming back to the page; the short wait lets the renewal be answered before the
      // next step.
      document.dispatchEvent(new Event('visibilitychange'));
      await new Promise((resolve) => setTimeout(resolve, 20));
      log.push('comes back to the device');
    } else if (chance < 0.3) {
      // The colleague's lines start with B and the user's own with A, followed by the step, so no
      // two are alike and the log shows whose they are.
      const lines = changed(held[name]!, name, `B${step}`);
      // Nobody takes out what the other one still believes to be on its way.
      if (held[name]!.some((each) => added.has(each) && !lines.includes(each))) continue;
      held = { ...held, [name]: lines };
      log.push(`a colleague makes ${name} ${lines.join()}`);
    } else if (chance < 0.7) {
      const before = seen()[name]!;
      const lines = changed(before, name, `A${step}`);
      // Compared with what the record showed before, so these sets hold the user's own changes and
      // not the colleague's.
      for (const each of lines) if (!before.includes(each)) added.add(each);
      for (const each of before) if (!lines.includes(each)) gone.add(each);
      opportunity.setAny(rowOf({ [name]: lines }));
      log.push(`makes ${name} ${lines.join()}`);
    } else {
      // Both are worked out before the save, since the server replaces `held` while it runs.
      const [before, wanted] = [held, joined(held)].map(sorted);
      // `lost` stands twice and so is drawn in two of six cases.
      fate = dice.pick(['answered', 'lost', 'lost', 'unsent', 'refused', 'unread']);
      const save = page.getFooter()!.getBtnSave()!;
      const isSaved = await save.getHandler()!(save);
      const told = shown.splice(0);
      log.push(`saves, ${fate}: ${told.join(' / ')}`);
      fate = 'answered';
      const now = sorted(held);
      // The joined state is right in any case. The unchanged one is accepted only if the page said
      // that the save failed, so a reported success that stored nothing is a difference. At least
      // two notices are expected: the question and the outcome.
      const isAsSaid = areEqual(now, wanted) || (!isSaved && areEqual(now, before));
      // They always read the question whether to save.
      if (!isAsSaid || told.length < 2) return { log, now, wanted };
      // After a failure both sets are kept, because those changes are still waiting for the next
      // save.
      if (!isSaved) continue;
      added.clear();
      gone.clear();
    }
  }
  return null;
}

test.each(trials())(
  'an opportunity holds what two people have changed in it, whichever answers are lost: %d',
  async (seed) => {
    // A difference is an object, so a failing run shows its log beside the state found and the one
    // wanted.
    expect(await findDifference(seed)).toBeNull();
  },
);
