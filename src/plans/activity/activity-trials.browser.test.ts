/*
 * Runs random trials of an activity's edit page against a fake server, with two people changing
 * the same activity. A seed picks a call or a meeting, then up to fifty steps mix a colleague's
 * changes, made straight in what the server holds, with edits on the mounted page and saves that
 * may fail in several ways. What should result is worked out before each save and compared with
 * what the server holds after it. The first mismatch is returned with its log, and null means
 * there was none.
 */
import { expect, test } from 'vitest';
import { random } from '../../../service/company/random.ts';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { trials } from '../../foundation/testing/trials';
import { areEqual } from '../../foundation/values';
import { EditActivity } from './edit-pages';

const subject = { kind: 'salesPlans', salesPlanId: '7', customerNo: '100', tqLoc: 'TX13' } as const;
const account = { TQ_LOC: 'TX13', CUSTOMER_NO: '100' };
const address = { ADDRESS1: '1 Main St', CITY: 'Waco', STATE_CD: 'TX', COUNTRY_CD: 'US', ZIP: '76701' };
const time = { FRM_TIME: '2026-12-01 10:00:00.000', TO_TIME: '2026-12-01 11:00:00.000' };

/** What stands in an activity: a title and a place, lines of words, and people by their numbers. */
type Said = Readonly<Record<'title' | 'place' | 'words' | 'people', readonly string[]>>;
type Part = keyof Said;
const parts: readonly Part[] = ['title', 'place', 'words', 'people'];
/**
 * A title or a place is replaced as a whole, whereas words and people gain or lose one entry at a
 * time.
 */
const isSingle = (part: Part) => part === 'title' || part === 'place';

/** How the server keeps a call to contacts at an address, or a meeting with invitees at a location. */
const kinds = {
  call: {
    rowOf: ({ place, people }: Said) => ({
      ACTV_TYPE_CD: '04',
      HAS_ADDRESS: 'Y',
      ADDRESS: { ...address, ADDRESS_NAME: place[0] },
      CONTACTS: people.map((SEQUENCE_NO) => ({ ...account, SEQUENCE_NO, NAME: SEQUENCE_NO })),
    }),
    // Contacts arrive as changes and not as a full list: with 101 and 102 held, removing 101 and
    // creating 5 leaves 102 and 5. Fields that weren't sent leave people and place as they were.
    take(held: Said, { ADDRESS, CONTACTS = '{}' }: Record<string, string>) {
      const { create = [], remove = [] } = JSON.parse(CONTACTS);
      const [made, gone] = [create, remove].map((rows) => rows.map((each: any) => each.SEQUENCE_NO));
      const people = [...held.people.filter((each) => !gone.includes(each)), ...made];
      return { people, place: ADDRESS ? [JSON.parse(ADDRESS).ADDRESS_NAME] : held.place };
    },
  },
  meeting: {
    rowOf: ({ title, place, words, people }: Said) => {
      const recipients = people.map((NAME) => ({ NAME, EMAIL: `${NAME}@torvek.example` }));
      const told = { SUBJECT: title[0], LOCATION: place[0], COMMENTS: words.join('\n') };
      return { ACTV_TYPE_CD: '03', MEETINGS: [{ MEETING_ID: 'M1', ...time, ...told, recipients }] };
    },
    // Invitees arrive as the full list, which replaces the one held. Without MEETINGS the empty
    // answer changes nothing when it is spread.
    take(held: Said, { MEETINGS }: Record<string, string>) {
      if (!MEETINGS) return {};
      const [{ LOCATION, recipients }] = JSON.parse(MEETINGS).update;
      return { people: recipients.map((each: any) => each.NAME), place: LOCATION ? [LOCATION] : held.place };
    },
  },
};

/** Fifty steps of two people; answers the first save that ended otherwise than it said. */
async function findDifference(seed: number) {
  // Every choice below is drawn from this one generator, so the seed decides the whole run.
  const dice = random(seed);
  const isMeeting = dice.chance(0.5);
  const kind = kinds[isMeeting ? 'meeting' : 'call'];
  const log: string[] = [];
  let held: Said = { title: ['Visit'], place: ['Dock'], words: ['Ring', 'Wait'], people: ['101', '102'] };
  let fate = 'answered';
  // A function, so that each answer is built from what is held at that moment.
  const row = () => ({
    ACTIVITY_CTL_NO: '7',
    ACTIVITY_DESCRIPTION: held.title[0],
    DUE_DATE: '2026-12-01',
    COMMENTS: held.words.length ? [{ DESCRIPTION: held.words.join('\n') }] : [],
    ...kind.rowOf(held),
  });
  // The fates differ in whether the change takes hold. 'unsent' and 'refused' return before `held`
  // is touched; 'lost' changes it and then answers with an error; 'unread' fails the reading of
  // the activity but lets an update through.
  fakeServer(({ name, fields }) => {
    if (name.endsWith('.Activity')) return fate === 'unread' ? new Error('no connection') : row();
    if (!name.endsWith('.UpdateActivity')) return { success: true, rows: [] };
    if (fate === 'unsent') return new Error('no connection');
    if (fate === 'refused') return { success: false, errors: { reason_code: 5, reason: 'Told to fail.' } };
    // A title that wasn't sent stays as it was, but a missing comment counts as empty and clears
    // the words.
    const { ACTIVITY_DESCRIPTION: title = held.title[0]!, comment = '' } = fields;
    held = {
      ...held,
      title: [title],
      words: comment.split('\n').filter(Boolean),
      ...kind.take(held, fields),
    };
    return fate === 'lost' ? new Error('no answer') : row();
  });
  fakeSession();
  const { shown } = recordedNotices({ confirm: true });

  /** What the person has put there or taken out since they opened it, and what the other one has changed since. */
  const [mine, theirs] = [new Map<string, boolean>(), new Set<string>()];
  // Starts both records afresh, since they count from the opening of the page, and waits until the
  // row has arrived in the form.
  const open = async () => {
    mine.clear();
    theirs.clear();
    const page = mount(EditActivity, { subject, activityCtlNo: '7', height: 900 });
    await expect.poll(() => page.getForm()?.getValue().isSaved, { interval: 5 }).toBe(true);
    return page;
  };
  let page = await open();
  // Asked for anew each time, because `page` is replaced after a successful save.
  const edited = () => page.getForm()!.getValue();
  const seen = (): Said => {
    const { ACTIVITY_DESCRIPTION, MEETING, ADDRESS, CONTACTS, comment } = edited();
    return {
      title: [ACTIVITY_DESCRIPTION],
      place: [isMeeting ? MEETING.LOCATION : ADDRESS.ADDRESS_NAME],
      words: comment.split('\n').filter(Boolean),
      people: isMeeting
        ? MEETING.ATTENDEES.rows.map(({ NAME }) => NAME)
        : CONTACTS.rows.map(({ SEQUENCE_NO }) => SEQUENCE_NO),
    };
  };
  // Adds and removes only the people who differ, so the rows of the others stay as they are.
  const writePeople = (now: readonly string[]) => {
    const { MEETING, CONTACTS } = edited();
    const before = seen().people;
    const added = now.filter((each) => !before.includes(each));
    if (isMeeting) {
      MEETING.ATTENDEES.remove(MEETING.ATTENDEES.rows.filter(({ NAME }) => !now.includes(NAME)));
      MEETING.ATTENDEES.add(added.map((NAME) => ({ NAME, EMAIL: `${NAME}@torvek.example` })));
    } else {
      CONTACTS.remove(CONTACTS.rows.filter(({ SEQUENCE_NO }) => !now.includes(SEQUENCE_NO)));
      CONTACTS.add(added.map((SEQUENCE_NO) => ({ ...account, SEQUENCE_NO, NAME: SEQUENCE_NO })));
    }
  };
  const write = (part: Part, now: readonly string[]) => {
    const { MEETING, ADDRESS, COMMENTS } = edited();
    if (part === 'people') writePeople(now);
    else if (part === 'words') COMMENTS.rows[0]!.DESCRIPTION = now.join('\n');
    else if (part === 'title') edited().ACTIVITY_DESCRIPTION = now[0]!;
    else if (isMeeting) MEETING.LOCATION = now[0]!;
    else ADDRESS.ADDRESS_NAME = now[0]!;
  };
  /** One more, or one less of those that the other person hasn't changed. */
  const changed = (
    part: Part,
    before: readonly string[],
    one: string,
    isOthers: (each: string) => boolean,
  ) => {
    // `one` is the number of the step, so a new entry never equals an earlier one. From Ring and
    // Wait, with Ring changed by the other person, step 7 either takes out Wait or adds 7; a list
    // of one entry can only grow.
    if (isSingle(part)) return [one];
    const free = before.filter((each) => !isOthers(each));
    const gone = before.length > 1 && free.length && dice.chance(0.4) ? dice.pick(free) : null;
    return gone ? before.filter((each) => each !== gone) : [...before, one];
  };
  // Sorting makes the comparison blind to the order of entries.
  const sorted = (said: Said) => parts.map((part) => said[part].toSorted());
  /** As the server has it, with what was changed here. */
  const joined = (part: Part) => {
    if (isSingle(part)) return mine.has(part) ? seen()[part] : held[part];
    const own = seen()[part].filter((each) => mine.get(each));
    // Say the server holds Ring, Wait and 3, and here Ring was taken out and 5 added: Ring is
    // dropped as touched here, 5 comes from `own`, and the result is Wait, 3 and 5. An entry the
    // colleague removed is missing from `held` and so stays gone.
    return [...held[part].filter((each) => !mine.has(each)), ...own];
  };

  for (let step = 1; step <= 50; step++) {
    const part = dice.pick(parts);
    const chance = dice.next();
    if (chance < 0.25) {
      // Lists are never entered under their part's name, so this skips only a title or place
      // already changed here. With the check in the other branch, the two people never compete for
      // one single value.
      if (mine.has(part)) continue;
      const before = held[part];
      const now = changed(part, before, `${step}`, (each) => mine.has(each));
      // The part's name isn't among its entries and so is always marked; of the entries, those now
      // gone are. New ones needn't be, as the open page doesn't show them yet.
      for (const each of [part, ...before]) if (!now.includes(each)) theirs.add(each);
      held = { ...held, [part]: now };
      log.push(`a colleague makes ${part} ${now.join()}`);
    } else if (chance < 0.7) {
      if (isSingle(part) && theirs.has(part)) continue;
      const before = seen()[part];
      const now = changed(part, before, `${step}`, (each) => theirs.has(each));
      if (isSingle(part)) mine.set(part, true);
      // Records just the entries that came or went: adding 7 to Ring and Wait sets 7 to true and
      // leaves the other two unmarked.
      for (const each of [...before, ...now])
        if (before.includes(each) !== now.includes(each)) mine.set(each, now.includes(each));
      write(part, now);
      log.push(`makes ${part} ${now.join()}`);
    } else {
      // Has to come before the save, which changes `held`, the base of both.
      const [before, wanted] = [sorted(held), parts.map((each) => joined(each).toSorted())];
      // 'lost' stands here twice and so comes up in two of six draws.
      fate = dice.pick(['answered', 'lost', 'lost', 'unsent', 'refused', 'unread']);
      const save = page.getFooter()!.getBtnSave()!;
      const isSaved = await save.getHandler()!(save);
      // Emptying the list gives each save its own notices in the log.
      log.push(`saves, ${fate}: ${shown.splice(0).join(' / ')}`);
      fate = 'answered';
      const now = sorted(held);
      // A save that reports success must leave exactly what was wanted. One that reports failure
      // may leave the server as it was or with the whole change, but nothing in between.
      if (!areEqual(now, wanted) && (isSaved || !areEqual(now, before))) return { log, now, wanted };
      // The page stays open with its edits and both records, so a later save has to bring them
      // through.
      if (!isSaved) continue;
      page.end();
      page = await open();
    }
  }
  return null;
}

test.each(trials())(
  'a planned activity holds what two people have changed in it, whichever answers are lost: %d',
  async (seed) => {
    // When it fails, the answer carries the log of steps beside what was held and what was wanted.
    expect(await findDifference(seed)).toBeNull();
  },
);
