/*
 * Runs saving, attaching and conflicts against a practice server, as in a browser where nothing is
 * stored for later. Each test opens a site, tells the server how to treat a coming request or puts
 * its own transport in between, and then saves through QEL. It checks the result, what the site
 * shows afterwards, what still waits and what people are told. Where it matters what the server
 * really has, the site is opened or loaded again. A second device plays the colleague who changes
 * the same records.
 */
import { expect, test, vi } from 'vitest';
import { browserDevice } from '../device/browser-device';
import { sendWith } from '../data/request/transport';
import { giveUpWaiting } from '../data/request/view-mask';
import { useDevice } from '../device/device';
import type { PlantSite } from './plant-site';
import { QEL } from './qel';
import { change, newNote, open, withPlants } from './testing';

const world = withPlants({ isNative: false });
const PULL = { operation: 'TMSiteProfile.SynchronizeSite' };
/**
 * The operations serve twice: to tell the practice server which request to disturb, and to
 * recognise requests by their address or name.
 */
const PUSH = { operation: 'TMSiteProfile.PushSynchronizeSite' };

test('nobody waits long for storerooms when the site itself is there', async () => {
  await world.practice.control('silent', { operation: 'CustStoreroomsSearch.FastFind' });
  // Settles the race after 20 seconds with a word instead of a site, so that a slow opening fails
  // the expectation rather than hanging.
  const late = new Promise((resolve) => setTimeout(resolve, 20_000, 'late'));
  const site = await Promise.race([open(), late]);
  expect(site).not.toBe('late');
  QEL.releaseSite(site as PlantSite);
});

// Goes through an update, a deletion, a refused serial number and an empty change in turn. After
// each failure the record has to look as it did before.
test('a save goes to the server at once, and what it does not take is taken back', async () => {
  const site = await open();
  const [machine, other] = site.list('machines').rows;
  expect(await change(machine!, { MACHINE_DESCR: 'Renamed' })).toEqual({ success: true, data: machine });
  expect(site.site.UNSAVED_CHANGES).toBe(false);
  const before = other!.MACHINE_DESCR;

  // Disturbs one request only, which is why it is called again before the deletion.
  await world.practice.control('fail', PUSH);
  expect(await change(other!, { MACHINE_DESCR: 'Never' })).toEqual({ success: false });
  await world.practice.control('fail', PUSH);
  expect(await QEL.saveSiteEntity(other!, 'delete')).toEqual({ success: false });
  expect(other).toMatchObject({ MACHINE_DESCR: before, DELETED: false });
  const [first, second] = site.list('assets').rows;
  // No disturbance is set here: the server itself refuses a serial number that another asset has.
  expect(await change(first!, { SERIAL_NO: second!.SERIAL_NO })).toEqual({ success: false });
  expect(first!.SERIAL_NO).not.toBe(second!.SERIAL_NO);
  // The change of an asset also brings an entry for its history. That makes the "1 of 2" in the
  // message below, and both have to be gone from the site, not just the refused one.
  expect([site.waiting, site.list('assetHistory').count]).toEqual([[], 0]);
  expect(world.notices.shown.at(-1)).toMatch(/^Error: 1 of 2 changes were not successfully saved\n/);

  // An empty change fails too, with its own message.
  expect(await change(machine!, {})).toEqual({ success: false });
  expect(world.notices.shown.at(-1)).toBe('Error: No changes to save');
});

test('a change is saved also where each answer takes 20 seconds', async () => {
  const [machine] = (await open()).list('machines').rows;
  // Only these two are faked, so that promises and the clock go on as usual while the test moves
  // the timeouts.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  sendWith(async (url, init) => {
    // Lets 20 seconds pass while the request is under way, so any shorter limit set with
    // setTimeout runs out here.
    await vi.advanceTimersByTimeAsync(20_000);
    // A request that was given up by then has to fail as a real one would; otherwise the answer
    // would still arrive and hide it.
    init.signal?.throwIfAborted();
    return world.practice.carry(url, init);
  });
  expect(await change(machine!, { MACHINE_DESCR: 'Slow' })).toMatchObject({ success: true });
});

test('whoever goes back while a change is being saved does not give it up', async () => {
  const [machine] = (await open()).list('machines').rows;
  const givenUp: boolean[] = [];
  const restore = sendWith((url, init) => {
    // Tries to give up in the middle of each request. The two false values at the end say that a
    // save sent two requests and that neither could be given up.
    givenUp.push(giveUpWaiting());
    return world.practice.carry(url, init);
  });
  expect(await change(machine!, { MACHINE_DESCR: 'Saved' })).toMatchObject({ success: true });
  restore();
  expect(givenUp).toEqual([false, false]);
});

test('people read of a change about which the answer says nothing', async () => {
  const [machine] = (await open()).list('machines').rows;
  // Answers the push with a bare success that names no change; everything else goes on to the
  // practice server. Success as a whole must not count as success of a change.
  const restore = sendWith(async (url, init) =>
    url.includes(PUSH.operation) ? Response.json({ success: true }) : world.practice.carry(url, init),
  );
  expect(await change(machine!, { MACHINE_DESCR: 'Unheard' })).toEqual({ success: false });
  restore();
  expect(world.notices.shown).toEqual([
    expect.stringContaining('1 of 1 changes were not successfully saved'),
  ]);
});

test('who saves again, as no answer came, has created it once', async () => {
  const site = await open();
  const department = QEL.createRecord(site, 'departments', { DEPARTMENT_DESCR: 'Anex' });
  // The server carries the push out, but its answer doesn't arrive. So the department exists there
  // while the site here has taken it back.
  await world.practice.control('lost', PUSH);
  expect(await QEL.saveSiteEntity(department, 'create')).toEqual({ success: false });
  expect(site.list('departments').getWhere('DEPARTMENT_DESCR', 'Anex')).toEqual([]);
  // The second try differs from the first, so the server has to change what it already has instead
  // of adding another one.
  department.set({ DEPARTMENT_DESCR: 'Annex' });
  world.later();
  expect(await QEL.saveSiteEntity(department, 'create')).toMatchObject({ success: true });
  QEL.releaseSite(site);
  // Reads the names from a site opened anew. "An" would match both spellings, so a leftover "Anex"
  // would show.
  const names = (await open()).list('departments').rows.map(({ DEPARTMENT_DESCR }) => DEPARTMENT_DESCR);
  expect(names.filter((name) => name.startsWith('An'))).toEqual(['Annex']);
});

test('whoever gives up on what a colleague has changed too sees what the server has', async () => {
  const site = await open();
  const [machine] = site.list('machines').rows;
  // From here until back() is called, the test acts on the colleague's device, and the site opened
  // there is a separate copy.
  const back = useDevice(browserDevice());
  await change((await open()).find('machines', machine!.MACHINE_ID)!, { MACHINE_DESCR: 'Theirs' });
  back();
  world.later();
  // Returns without resolving anything, which is how somebody gives up on a conflict.
  QEL.decideBy(async () => {});
  expect(await change(machine!, { MACHINE_DESCR: 'Ours' })).toEqual({ success: false });
  // The machine takes the value of the server and not the one it had here before, and no conflict
  // stays open.
  expect([machine!.MACHINE_DESCR, site.openConflicts]).toEqual(['Theirs', []]);
});

test('a new note is saved with the stamp that the server gives it', async () => {
  const site = await open();
  const note = newNote(site, 'Runs hot');
  expect(await QEL.saveSiteEntity(note, 'create')).toMatchObject({ success: true });
  expect(site.waiting).toEqual([]);
  // The record was made without a save, so a stamp that isn't empty shows that the answer reached
  // the note in the site.
  expect(site.find('notebooks', note.id)!.LAST_UPD_TMSTMP).not.toBe('');
});

// Both sides create a note, so the conflict is between two new records and not between two changes
// of one. Only the colleague's may remain, with nothing waiting.
test('whoever gives up a first note that a colleague has written meanwhile sees theirs', async () => {
  const write = (site: PlantSite, text: string) => QEL.saveSiteEntity(newNote(site, text), 'create');
  const site = await open();
  const back = useDevice(browserDevice());
  await write(await open(), 'Theirs');
  back();
  world.later();
  QEL.decideBy(async () => {});
  expect(await write(site, 'Ours')).toEqual({ success: false });
  const notes = site.list('notebooks').rows.map(({ NOTEBOOK_TEXT }) => NOTEBOOK_TEXT);
  expect([notes, site.waiting, site.openConflicts]).toEqual([['Theirs'], [], []]);
});

test('nobody is asked about the stamp of a note that they save again and again, as no answer comes', async () => {
  const site = await open();
  const { MACHINE_ID } = site.list('machines').rows.at(-1)!;
  const note = QEL.createRecord(site, 'notebooks', {
    NOTEBOOK_NO: MACHINE_ID,
    NOTEBOOK_TYPE: 'MN',
    TQ_LOC: 'TX13',
  });
  // Collects the names of the fields that somebody was asked about; a set, since the same field
  // may come up at each try.
  const asked = new Set<string>();
  // Answers each conflict with the person's own value, so that the save can go on.
  QEL.decideBy(async () => {
    for (const each of site.openConflicts) {
      asked.add(each.FIELD_NAME);
      await QEL.resolveConflict(site, each, each.CLIENT_VALUE);
    }
  });
  for (const text of ['One', 'Two', 'Three']) {
    world.later();
    note.set({ NOTEBOOK_TEXT: text });
    // The first two answers are lost, so the server is ahead of the site each time; only the third
    // save hears back.
    if (text !== 'Three') await world.practice.control('lost', PUSH);
    // Whether the note is still in the site after a failed save decides how it is saved next.
    const isThere = !!site.find('notebooks', note.id);
    expect(await QEL.saveSiteEntity(note, isThere ? 'update' : 'create')).toMatchObject({
      success: text === 'Three',
    });
  }
  // The text did change between the tries and may be asked about. The stamp changed only through
  // the person's own saves, so it must not be.
  expect([...asked]).toEqual(['NOTEBOOK_TEXT']);
});

test('a file is deleted at the server also where the first try to attach it was refused', async () => {
  const site = await open();
  const owner = site.list('machines').rows[0]!;
  const files = () => site.below(owner, 'attachments');
  const attach = () => QEL.createAttachment({ owner, file: new File(['blurred'], 'motor.jpg') });
  await world.practice.control('fail', { operation: 'Attachment.AttachFile' });
  expect(await attach()).toEqual({ success: false });
  expect(await attach()).toMatchObject({ success: true });
  expect(await QEL.saveSiteEntity(files()[0]!, 'delete')).toMatchObject({ success: true });
  // Loads the list from the server again, as the site alone would only show that the file is gone
  // here.
  await QEL.loadAttachments(owner);
  expect(files()).toEqual([]);
  QEL.releaseSite(site);
});

// The same name with the same content counts as the same file, so the second try succeeds and
// leaves one. Other content under that name is refused, and people read why.
test('who attaches a file again, as no answer came, has attached it once', async () => {
  const site = await open();
  const owner = site.list('machines').rows[0]!;
  const attach = (content: string) => QEL.createAttachment({ owner, file: new File([content], 'image.jpg') });
  await world.practice.control('lost', { operation: 'Attachment.AttachFile' });
  expect(await attach('first')).toEqual({ success: false });
  expect(await attach('first')).toMatchObject({ success: true });
  expect(site.below(owner, 'attachments').map(({ USER_FILE }) => USER_FILE)).toEqual(['image.jpg']);
  expect(await attach('other')).toEqual({ success: false });
  expect(world.notices.shown.at(-1)).toBe('Error: File is already attached - image.jpg');
});

/** The tests before leave the other site open. */
const BOTTLER = '4004';

// Each case lets one push fail, the first or the second, so that the work stops at either point
// between the file and the machine that names it.
test.each([
  ['changed', 1],
  ['changed', 2],
  ['deleted', 1],
  ['deleted', 2],
])('a picture that is %s leads nobody to a file that is gone when request %i fails', async (how, failing) => {
  const picture = (name: string) => new File([name], name, { type: 'image/jpeg' });
  const site = await open(BOTTLER);
  const machine = site.list('machines').rows[0]!;
  await QEL.changePicture(machine, picture('old.jpg'));
  let pushes = 0;
  const restore = sendWith(async (url, init) => {
    // The count goes up only for pushes, because the address is checked first; other requests pass
    // without being counted.
    const isFailing = url.includes('PushSynchronizeSite') && ++pushes === failing;
    return isFailing ? Response.json({ success: false }) : world.practice.carry(url, init);
  });
  await (how === 'deleted'
    ? QEL.deletePicture(machine, QEL.picturesOf(machine))
    : QEL.changePicture(machine, picture('new.jpg')));
  restore();
  // How many pushes there were is left open, but people must have read exactly one message.
  expect([pushes, world.notices.shown]).toEqual([expect.any(Number), [expect.stringContaining('problem')]]);
  QEL.releaseSite(site);
  world.later();
  const later = await open(BOTTLER);
  const theirs = later.find('machines', machine.MACHINE_ID)!;
  const files = QEL.picturesOf(theirs).map(({ FILE_NAME }) => FILE_NAME);
  // The rule that matters: what the machine names is either nothing or a file that is still there,
  // whichever step failed.
  expect(['', ...files]).toContain(theirs.MACHINE_FILE_NAME);
  QEL.releaseSite(later);
});

test('whoever looks for what got no answer finds what has arrived, and can still save it again', async () => {
  const site = await open(BOTTLER);
  const lathe = QEL.createRecord(site, 'machines', { MACHINE_DESCR: 'Lathe' });
  const models = () =>
    site
      .list('machines')
      .getWhere('MACHINE_DESCR', 'Lathe')
      .map((each) => each.MODEL_NO);
  await world.practice.control('lost', PUSH);
  expect(await QEL.saveSiteEntity(lathe, 'create')).toEqual({ success: false });
  expect(models()).toEqual([]);
  // Fetches what the server has by now. The lathe appears with an empty model number, just as it
  // was created.
  await QEL.lookForUnanswered(site);
  expect(models()).toEqual(['']);
  lathe.set({ MODEL_NO: 'X1' });
  // Looking once more holds up nobody, also while the line is dead.
  world.later();
  // Counts the pulls sent so far, so that the test can tell when the next one has gone out.
  const looks = () => world.practice.sent.filter(({ name }) => name === PULL.operation).length;
  const before = looks();
  await world.practice.control('silent', PULL);
  // Not awaited, since this pull gets no answer and the test would stand still.
  void QEL.lookForUnanswered(site);
  // Waits until the pull is really under way; a save that started earlier would prove nothing
  // about being held up.
  await expect.poll(looks).toBe(before + 1);
  expect(await QEL.saveSiteEntity(lathe, 'create')).toMatchObject({ success: true });
  // One entry with 'X1' shows that saving as new again changed the lathe that had arrived and
  // added no second one.
  expect(models()).toEqual(['X1']);
  QEL.releaseSite(site);
}, 30_000);

test('who saves an asset again, as no answer came, tells its history once', async () => {
  const site = await open(BOTTLER);
  const [asset] = site.list('assets').rows;
  const { MODEL_NO } = asset!;
  // Both tries save the same edited copy, so they carry the same change from the old model number
  // to 'X7'.
  const edited = asset!.deepClone();
  edited.set({ MODEL_NO: 'X7' });
  await world.practice.control('lost', PUSH);
  expect(await QEL.saveSiteEntity(edited)).toEqual({ success: false });
  world.later();
  expect(await QEL.saveSiteEntity(edited)).toMatchObject({ success: true });
  // Comes back to 'X7' on purpose: this is a change of its own and must not be taken for a
  // repetition of the first.
  for (const model of ['X8', 'X7']) await change(asset!, { MODEL_NO: model });
  // Gathers from all pushes the actions whose list of changes mentions the model number.
  const entries = world.practice.sent
    .filter(({ name }) => name === PUSH.operation)
    .flatMap(({ fields }) => JSON.parse(fields.get('ACTIONS')!) as { data: { changeList?: string } }[])
    .filter(({ data }) => data.changeList?.includes('Model Number'));
  // The server knows what it is sent twice.
  const told = [...new Set(entries.map((entry) => JSON.stringify(entry)))].map((entry) => {
    // The list of changes is JSON inside the JSON of the action, so it is parsed a second time.
    const [row] = JSON.parse(JSON.parse(entry).data.changeList) as Record<string, string>[];
    return [row!.BEFORE_VALUE, row!.AFTER_VALUE];
  });
  // The repeated save sent its entry twice, and the set above joins the two only if they are equal
  // to the letter. An entry that differed in anything would appear here as a fourth row.
  expect(told).toEqual([
    [MODEL_NO, 'X7'],
    ['X7', 'X8'],
    ['X8', 'X7'],
  ]);
  QEL.releaseSite(site);
});
