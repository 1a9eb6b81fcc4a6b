import { expect, test, vi } from 'vitest';
import { validCodes } from '../data/code-lists/valid-codes';
import { sqlite } from '../data/local/sqlite';
import { requestQueue } from '../data/request/request-queue';
import { DB_NAME } from '../data/local/repair';
import { sendWith } from '../data/request/transport';
import { giveUpWaiting } from '../data/request/view-mask';
import { signIn } from '../data/session/current';
import { device } from '../device/device';
import { QEL } from './qel';
import type { Asset } from './records/asset';
import { Sites } from './stores';
import type { Transaction } from './sync/edit';
import { change, createLathe, deviceOfSomebody, MILL, newNote, open, withPlants } from './testing';

const world = withPlants();
/** Another customer's site. */
const BOTTLER = '4004';
/**
 * Makes a new file at each call, but with the same name, which is what the check for files
 * attached twice goes by in a test below.
 */
const photo = () => new File(['pixels'], 'photo.jpg', { type: 'image/jpeg' });

test('whoever begins to edit while the device still stores a machine changes only what they type', async () => {
  deviceOfSomebody();
  const site = await open();
  const [machine] = site.list('machines').rows;
  const storing = sqlite.queryBatch.bind(sqlite);
  let copy = machine!;
  const spy = vi.spyOn(sqlite, 'queryBatch').mockImplementationOnce((...given) => {
    // The form's copy is taken in the middle of the first save, just before it is stored.
    copy = machine!.deepClone();
    return storing(...given);
  });
  await change(machine!, { SERIAL_NO: 'First' });
  spy.mockRestore();
  await change(machine!, { SERIAL_NO: 'Second' });
  // The copy was made before 'Second' was saved, so it holds an older serial number. Only the
  // model was set in it since, and only that may be carried over.
  copy.set({ MODEL_NO: 'M1' });
  await QEL.saveSiteEntity(copy);
  expect([machine!.SERIAL_NO, machine!.MODEL_NO]).toEqual(['Second', 'M1']);
});

test('many machines that were created without a connection get their numbers in one step', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  ann.connect('offline');
  // Twenty machines with one part each make forty creations that wait, and every part names its
  // machine by a provisional number that has to be replaced.
  for (let count = 0; count < 20; count++) {
    const machine = await createLathe(site);
    const part = { MACHINE_ID: machine.MACHINE_ID, COMPONENT_DESCR: 'Belt', COMPONENT_CUST_ID: 'B1' };
    await QEL.saveSiteEntity(
      QEL.createRecord(site, 'machineComponents', { ...part, COMPONENT_QTY: 1 }),
      'create',
    );
  }
  // Counting begins only now, so the events of the creations above aren't in it. A step for each
  // machine would already make 20, twice the limit of 10.
  let steps = 0;
  site.list('machines').on('data_changed', () => steps++);
  site.log.on('data_changed', () => steps++);
  ann.connect('online');
  world.later();
  expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: true });
  // A device stood still for minutes when everything was looked through for each of them.
  expect(steps).toBeLessThan(10);
  // Each machine must have lost its mark as local and still have its one part, which shows that
  // the parts were moved to the new numbers as well.
  const made = site.list('machines').getWhere('MACHINE_DESCR', 'Lathe');
  expect(made.map((each) => [each.IS_LOCAL, site.below(each, 'machineComponents').length])).toEqual(
    Array.from({ length: 20 }, () => [false, 1]),
  );
});

test('a week of work arrives, though the server takes minutes over it', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  ann.connect('offline');
  // At most sixty assets with three changed fields each, so up to 180 changes wait for one
  // synchronisation.
  for (const asset of site.list('assets').rows.slice(0, 60))
    await change(asset, { BAY_LOCATION: 'Z1', MODEL_NO: 'X', TAG_ID: `T${asset.ASSET_NO}` });
  ann.connect('online');
  world.later();
  // Only these three are faked; promises and `setImmediate` go on in real time, so the practice
  // server can still answer while the clock stands.
  vi.useFakeTimers({ now: Date.now(), toFake: ['Date', 'setTimeout', 'clearTimeout'] });
  // The clock is moved before the answer is given: 100 seconds for a push, 20 for anything else.
  // If the sender's own time limit runs out meanwhile, its signal is aborted and the request fails
  // here, as it would on a real line.
  const restore = sendWith(async (url, init) => {
    // On a busy machine that takes seconds, and nobody leaves a connection open that long.
    await vi.advanceTimersByTimeAsync(url.includes('Push') ? 100_000 : 20_000);
    init.signal?.throwIfAborted();
    return world.practice.carry(url, init);
  });
  expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: true });
  restore();
  expect(site.waiting).toEqual([]);
});

test('what is new comes while somebody looks at a site already, and holds up nothing that they save', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  const lathes = () => site.list('machines').getWhere('MACHINE_DESCR', 'Lathe').length;
  deviceOfSomebody();
  await createLathe(await open());
  ann.takeUp();
  vi.useFakeTimers({ now: Date.now(), toFake: ['Date', 'setTimeout', 'clearTimeout'] });
  // What the next requests for news have to wait for, one entry for each, in order. Once it is
  // empty they are answered at once. The dot in '.SynchronizeSite' keeps pushes out of this, as
  // their names end in '.PushSynchronizeSite'.
  const waits: ((init: RequestInit) => unknown)[] = [];
  let hasPictures = () => {};
  const restore = sendWith(async (url, init) => {
    if (url.endsWith('.SynchronizeSite')) await waits.shift()?.(init);
    init.signal?.throwIfAborted();
    const answer = await world.practice.carry(url, init);
    // Deferred, so that whoever waits for the pictures goes on only after this answer has been
    // returned.
    if (url.endsWith('.AttachmentList')) setImmediate(hasPictures);
    return answer;
  });
  const tooLong = () => vi.advanceTimersByTimeAsync(5000);
  // Never ends by itself, only when the sender aborts the request; the check after it then throws.
  const untilGivenUp = ({ signal }: RequestInit) => new Promise((done) => (signal!.onabort = done));

  world.later();
  // The site's page asks for its pictures meanwhile.
  const pictures = () =>
    new Promise<void>((resolve) => {
      hasPictures = resolve;
      void QEL.loadAttachments(site.site, undefined, true);
    });
  // The first request outlasts what opening a site waits for, and a second one is held until the
  // pictures have been answered. So the news must arrive while another request of the same site is
  // under way.
  waits.push(tooLong, pictures);
  await open();
  // The site has opened without the lathe, from what the device had; it comes in later without the
  // site being opened again.
  expect(lathes()).toBe(0);
  await expect.poll(lathes).toBe(1);

  world.later();
  // Now the second request would hang for good. The change below can only be saved if that request
  // is aborted in its favour.
  waits.push(tooLong, untilGivenUp);
  await open();
  // An empty queue proves that the hanging request has begun before the change is made.
  await expect.poll(() => waits).toEqual([]);
  await change(site.list('machines').rows[0]!, { MACHINE_DESCR: 'Press' });
  expect(site.waiting).toEqual([]);
  restore();
});

test('whoever has to sign in again over a site that they open finds there what is new', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  deviceOfSomebody();
  await createLathe(await open());
  ann.takeUp();
  world.later();
  vi.useFakeTimers({ now: Date.now(), toFake: ['Date', 'setTimeout', 'clearTimeout'] });
  // The server ends the session, so the next request asks for a new sign-in, and the queue of
  // requests is closed until then.
  await world.practice.control('expire');
  const opening = open();
  await expect.poll(() => requestQueue.isClosed).toBe(true);
  // So long they type their password.
  await vi.advanceTimersByTimeAsync(8000);
  // Opening has to finish before anybody has signed in. The lathe is looked for only after the
  // sign-in, which must set off the reading that was held up.
  await opening;
  await signIn.loginAgain('Torvek26');
  await expect.poll(() => site.list('machines').getWhere('MACHINE_DESCR', 'Lathe')).toHaveLength(1);
});

test('on a dead line nobody waits long, also where something got no answer before', async () => {
  deviceOfSomebody();
  const site = await open();
  vi.useFakeTimers({ now: Date.now(), toFake: ['Date', 'setTimeout', 'clearTimeout'] });
  let isDead = true;
  const restore = sendWith(async (url, init) => {
    if (!isDead) return world.practice.carry(url, init);
    // Moves the clock in steps of half a second until the sender gives up. A limit of 5 seconds,
    // say, is reached after ten steps, and the request then fails without an answer.
    while (isDead && !init.signal!.aborted) await vi.advanceTimersByTimeAsync(500);
    throw new Error('No answer');
  });
  // The seconds are those of the faked clock, which moves mainly through the requests above; so
  // this measures how long the code is ready to wait, not how fast the test runs.
  const secondsFor = async (step: () => Promise<unknown>) => {
    world.later();
    const begun = Date.now();
    await step();
    return (Date.now() - begun) / 1000;
  };
  const synchronise = () => QEL.saveAllSiteEntities(MILL);
  expect(await secondsFor(synchronise)).toBeLessThan(32);
  // This site isn't on the device yet, so there is nothing to fall back on, and people are told
  // so.
  expect(await secondsFor(() => open(BOTTLER))).toBeLessThan(32);
  expect(world.notices.shown.at(-1)).toBe('Error: Unable to load new site when offline.');
  world.notices.shown.length = 0;
  // Not awaited yet: the opening must be under way when `giveUpWaiting` is called, which answers
  // true only if there was something to give up. No notice may follow, as nobody waits for the
  // site any longer.
  const opening = open(BOTTLER);
  await vi.advanceTimersByTimeAsync(100);
  // Whoever has gone back meanwhile does something else by then.
  expect(giveUpWaiting()).toBe(true);
  await opening;
  expect(world.notices.shown).toEqual([]);

  isDead = false;
  // The creation is carried out at the server but its answer gets lost, so the device has to keep
  // it as waiting and can't tell whether it arrived.
  await world.practice.control('lost', { operation: 'TMSiteProfile.PushSynchronizeSite' });
  world.later();
  await createLathe(site);
  isDead = true;
  world.notices.shown.length = 0;
  // With a copy on the device and an unanswered creation, opening must still fall back to the copy
  // within 7 seconds, silently. Saving gets up to 12, and says that the change was kept locally.
  expect(await secondsFor(() => open())).toBeLessThan(7);
  expect(world.notices.shown).toEqual([]);
  expect(await secondsFor(() => change(site.list('machines').rows[0]!, { MODEL_NO: 'X1' }))).toBeLessThan(12);
  expect(world.notices.shown).toEqual([expect.stringContaining('have been saved locally')]);

  isDead = false;
  world.later();
  // It answers, if only that a session has ended.
  await world.practice.control('fail', { operation: 'tqMobileLog.checkStatus', times: '2' });
  // Two failed status checks are answers all the same and mustn't make the line count as dead. The
  // lathe, sent a second time, is in the list once.
  expect(await synchronise()).toEqual({ success: true });
  expect(site.list('machines').getWhere('MACHINE_DESCR', 'Lathe')).toHaveLength(1);
  restore();
});

test('colleagues see a change also where people go on to something else while it is being saved', async () => {
  deviceOfSomebody();
  const site = await open();
  const restore = sendWith((url, init) => {
    // Gives up the waiting at each request, before it is sent. The change must nevertheless reach
    // the server, which an empty `waiting` shows.
    giveUpWaiting();
    return world.practice.carry(url, init);
  });
  await change(site.list('machines').rows[0]!, { MODEL_NO: 'X1' });
  restore();
  expect(site.waiting).toEqual([]);
});

test('notes and files of a machine that has no number yet follow it to the server', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  ann.connect('offline');
  const machine = await createLathe(site);
  // The note names the machine by its provisional number; it has to be rewritten once the server
  // has given the real one.
  const about = {
    NOTEBOOK_NO: machine.MACHINE_ID,
    NOTEBOOK_TYPE: QEL.getNotebookTypeFor(machine),
    TQ_LOC: 'TX13',
  };
  await QEL.saveSiteEntity(
    QEL.createRecord(site, 'notebooks', { ...about, NOTEBOOK_TEXT: 'Runs hot' }),
    'create',
  );
  expect(await QEL.createAttachment({ owner: machine, file: photo() })).toMatchObject({ success: true });
  // The second file has the same name as the first and is refused, although the first one hasn't
  // been uploaded yet.
  expect(await QEL.createAttachment({ owner: machine, file: photo() })).toEqual({ success: false });
  expect(world.notices.shown).toEqual(['Error: File is already attached - photo.jpg']);

  // After the restart the creation, the note and the photo can come only from what the device has
  // stored.
  ann.restart();
  world.later();
  expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: true });
  const again = await open();
  const [lathe] = again.list('machines').getWhere('MACHINE_DESCR', 'Lathe');
  // The uploaded file stays on the device under its local path, which must still lead to the
  // photo.
  const { LOCAL_PATH } = again.below(lathe!, 'attachments')[0]!;
  expect((await device.files!.read(LOCAL_PATH)).file.name).toContain('photo.jpg');

  deviceOfSomebody();
  const other = await open();
  // Found by the number that the first device now has for the lathe, so both devices agree on it.
  const same = other.find('machines', lathe!.MACHINE_ID)!;
  expect(other.below(same, 'notebooks').map(({ NOTEBOOK_TEXT }) => NOTEBOOK_TEXT)).toEqual(['Runs hot']);
  const [file] = other.below(same, 'attachments');
  expect([file!.USER_FILE, file!.IS_LOCAL]).toEqual(['photo.jpg', false]);
  // The colleague deletes the file at the server. When the first device synchronises, its record
  // goes, and the stored file has to go with it.
  await QEL.saveSiteEntity(file!, 'delete');
  ann.takeUp();
  world.later();
  await QEL.saveAllSiteEntities(MILL);
  expect(again.below(lathe!, 'attachments')).toEqual([]);
  await expect(device.files!.read(LOCAL_PATH)).rejects.toThrow('NOT_FOUND');
});

test('what somebody has deleted is gone with what was changed in it, and people read that', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  const [machine] = site.list('machines').rows;
  const [component] = site.below(machine!, 'machineComponents');
  ann.connect('offline');
  await change(machine!, { MACHINE_DESCR: 'Renamed' });
  // Two things wait now, the new name and a note, and both hang on the machine that is about to be
  // deleted elsewhere.
  await QEL.saveSiteEntity(newNote(site, 'Worn'), 'create');
  deviceOfSomebody();
  world.later();
  const other = await open();
  await QEL.saveSiteEntity(other.find('machines', machine!.MACHINE_ID)!, 'delete');
  // The parts of a machine are gone together with it on the device that deletes it.
  expect(other.find('machineComponents', component!.COMPONENT_SEQ_NO)).toBeNull();
  ann.takeUp();
  ann.connect('online');
  world.later();
  expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: true });
  // Nothing may be left to send, and the site mustn't go on asking for a synchronisation, though
  // the changes were dropped and not saved.
  expect([site.find('machines', machine!.MACHINE_ID), site.waiting, site.site.NEEDS_SYNC]).toEqual([
    null,
    [],
    false,
  ]);
  // One notice for both losses: a heading, then the machine under its new name, then the note. The
  // back reference demands that the note's line begins with exactly the same name of the machine.
  expect(world.notices.shown).toEqual([
    expect.stringMatching(/^Changes Removed: .*\n(Press .* - Renamed)\n\1: Notebook$/),
  ]);
});

test('whoever loses a change of a part that is gone reads of which machine it was', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  const [machine] = site.list('machines').rows;
  const [component] = site.below(machine!, 'machineComponents');
  ann.connect('offline');
  // Only the part is changed and deleted, while the machine stays; so the notice has to fetch the
  // name of the machine through the part.
  await change(component!, { COMPONENT_QTY: 9 });
  deviceOfSomebody();
  world.later();
  await QEL.saveSiteEntity((await open()).find('machineComponents', component!.COMPONENT_SEQ_NO)!, 'delete');
  ann.takeUp();
  ann.connect('online');
  world.later();
  await QEL.saveAllSiteEntities(MILL);
  // Part of the expected notice is the word from the table of kinds: components have no
  // `wordField`, so it reads 'BOM Component' at any site.
  const gone = `Press ${machine!.FULL_DISPLAY}: BOM Component ${component!.FULL_DISPLAY}`;
  expect(world.notices.shown).toEqual([expect.stringContaining(`\n${gone}`)]);
});

test('what was never sent is erased here, and nobody names it any more', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  ann.connect('offline');
  const line = QEL.createRecord(site, 'productionLines', { PROD_LINE_DESCR: 'L' });
  await QEL.saveSiteEntity(line, 'create');
  // Later steps use the record that the site holds, found by its number, rather than the one that
  // was made for saving.
  const held = site.find('productionLines', line.PROD_LINE_ID)!;
  const [machine] = site.list('machines').rows;
  await QEL.createAttachment({ owner: held, file: photo() });
  const { LOCAL_PATH } = site.below(held, 'attachments')[0]!;
  // The machine now names a line that the server has never heard of, with its number and its
  // description.
  await change(machine!, { PROD_LINE_ID: line.PROD_LINE_ID, PROD_LINE_DESCR: 'L' });
  const about = { NOTEBOOK_NO: held.PROD_LINE_ID, NOTEBOOK_TYPE: 'LN', TQ_LOC: 'TX13' };
  // Made while the line still exists, but saved only after it is gone, like a form that was left
  // open. The save must be refused, or the note would belong to nothing.
  const note = QEL.createRecord(site, 'notebooks', about);
  await QEL.saveSiteEntity(held, 'delete');
  expect(await QEL.saveSiteEntity(note, 'create')).toEqual({ success: false });
  // Both fields that named the line are emptied in the machine, the description as well as the
  // number.
  expect(machine).toMatchObject({ PROD_LINE_ID: '', PROD_LINE_DESCR: '' });
  // Neither the creation of the line nor its deletion is left to send, as the two cancel out; just
  // the machine's change waits.
  expect(site.waiting).toEqual([machine]);
  await expect(device.files!.read(LOCAL_PATH)).rejects.toThrow('NOT_FOUND');
});

test('renaming a machine leaves the serial number that a colleague has mended', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  const [machine] = site.list('machines').rows;
  deviceOfSomebody();
  world.later();
  // The first device still holds the old serial number at this point. Machines have no
  // `sendsChangesOnly` in the table of kinds, so that old number could travel along with the new
  // name unless the colleague's change is taken in first.
  await change((await open()).find('machines', machine!.MACHINE_ID)!, { SERIAL_NO: 'MENDED' });
  ann.takeUp();
  world.later();
  await change(machine!, { MACHINE_DESCR: 'Renamed' });
  // A third device reads the result from the server, so the check doesn't rest on what either of
  // the two has in memory.
  deviceOfSomebody();
  const { MACHINE_DESCR, SERIAL_NO } = (await open()).find('machines', machine!.MACHINE_ID)!;
  expect([MACHINE_DESCR, SERIAL_NO]).toEqual(['Renamed', 'MENDED']);
});

test('only what has waited tells the server when it was changed', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  const [machine] = site.list('machines').rows;
  const told = () => {
    // Looks at the latest push only, and gives the time of each action in it.
    const { fields } = world.practice.sent.findLast(({ name }) => name.endsWith('PushSynchronizeSite'))!;
    return (JSON.parse(fields.get('ACTIONS')!) as { timestamp: number }[]).map(({ timestamp }) => timestamp);
  };
  await change(machine!, { SERIAL_NO: 'A1' });
  // A change that goes out at once carries 0 instead of a time.
  expect(told()).toEqual([0]);
  // Without a connection, or on a bad line.
  for (const network of ['offline', 'online'] as const) {
    // In the second round there is a connection, but the request for news fails, so the change has
    // to wait just as in the first.
    ann.connect(network);
    if (network === 'online')
      await world.practice.control('fail', { operation: 'TMSiteProfile.SynchronizeSite' });
    const then = Date.now();
    await change(machine!, { SERIAL_NO: `A2 ${network}` });
    ann.connect('online');
    // A minute passes before the synchronisation. The time that is sent must be that of the
    // change, not one that is 60,000 milliseconds later.
    vi.setSystemTime(Date.now() + 60_000);
    await QEL.saveAllSiteEntities(MILL);
    expect(told()).toEqual([then]);
  }
});

test('a part whose creation got no answer is at the machine once, though it comes again much later', async () => {
  deviceOfSomebody();
  const site = await open();
  const [machine] = site.list('machines').rows;
  const part = { MACHINE_ID: machine!.MACHINE_ID, COMPONENT_CUST_ID: 'V1', COMPONENT_DESCR: 'V-belt' };
  // The server makes the part, but the device never hears of it and will send the same creation
  // again two minutes later.
  await world.practice.control('lost', { operation: 'TMSiteProfile.PushSynchronizeSite' });
  const made = QEL.createRecord(site, 'machineComponents', { ...part, COMPONENT_QTY: 1 });
  await QEL.saveSiteEntity(made, 'create');
  vi.setSystemTime(Date.now() + 120_000);
  expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: true });
  // Counted on another device, so two parts at the server couldn't be hidden by the first device
  // having merged them.
  deviceOfSomebody();
  const parts = (await open()).list('machineComponents').getWhere('COMPONENT_CUST_ID', 'V1');
  expect(parts).toHaveLength(1);
});

test('a clock that was wrong, and is set back, hides nothing that is new', async () => {
  const ann = deviceOfSomebody();
  const now = Date.now();
  // The device runs five minutes ahead when it reads the site. If it then asked for news by its
  // own clock, it would miss what happens in those five minutes.
  vi.setSystemTime(now + 300_000);
  const site = await open();
  const [machine, other] = site.list('machines').rows;
  // By the right clock the colleague's change and deletion come before the moment at which the
  // first device believes it read the site.
  vi.setSystemTime(now);
  deviceOfSomebody();
  const theirs = await open();
  await change(theirs.find('machines', machine!.MACHINE_ID)!, { SERIAL_NO: 'MENDED' });
  await QEL.saveSiteEntity(theirs.find('machines', other!.MACHINE_ID)!, 'delete');
  ann.takeUp();
  world.later();
  await QEL.saveAllSiteEntities(MILL);
  // Both kinds of news must arrive, the changed serial number and the deletion.
  expect([machine!.SERIAL_NO, site.find('machines', other!.MACHINE_ID)]).toEqual(['MENDED', null]);
});

test('what a damaged database has lost of a site comes again, but for what a colleague has deleted', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  // The first asset is set apart, to be deleted by a colleague; the other numbers are those
  // expected in the end.
  const [deleted, ...numbers] = site.list('assets').rows.map(({ ASSET_NO }) => ASSET_NO);
  QEL.releaseSite(site);
  deviceOfSomebody();
  await QEL.saveSiteEntity((await open()).find('assets', deleted!)!, 'delete');
  const file = (await ann.disk.read<Uint8Array>(DB_NAME))!;
  // Finds one asset's number in the raw file, so that the damage hits a place where assets are
  // kept.
  const at = Buffer.from(file).indexOf(`A${MILL}-00030`);
  // Rounds down to the start of a block of 4096 bytes: at position 10,000 the rest is 1,808, so
  // the block begins at 8,192. The whole block is then overwritten, in a copy of the file.
  const page = at - (at % 4096);
  await ann.disk.write(DB_NAME, file.slice().fill(0xff, page, page + 4096));
  vi.spyOn(console, 'error').mockImplementation(() => {});
  world.later();
  ann.restart();
  // Opening must notice the gap and ask again for the assets that are missing. The numbers are
  // sorted before they are compared, as the order in which they return isn't part of the promise.
  const left = (await open()).list('assets').rows.map(({ ASSET_NO }) => ASSET_NO);
  expect(world.notices.shown).toEqual([expect.stringMatching(/in part: plant assets\./)]);
  expect(left.toSorted()).toEqual(numbers);
});

test('a new picture is seen at once, and takes the place of the old one when the server has it', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  const [machine] = site.list('machines').rows;
  await QEL.changePicture(machine!, photo());
  // The path of the picture that the server has, kept to compare with while a newer one waits.
  const before = machine!.MACHINE_FILE_NAME;
  expect(before).toContain('photo.jpg');
  ann.connect('offline');
  await QEL.changePicture(machine!, new File(['new'], 'new.jpg', { type: 'image/jpeg' }));
  const files = () => QEL.picturesOf(machine!).map(({ USER_FILE }) => USER_FILE);
  // Without a connection both pictures are there, the new one first, while the machine's own field
  // still names the one at the server.
  expect([files(), machine!.MACHINE_FILE_NAME]).toEqual([['new.jpg', 'photo.jpg'], before]);
  ann.connect('online');
  world.later();
  expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: true });
  // Once the new picture has arrived, the old one is removed and the field follows. Deleting the
  // rest below leaves no picture behind.
  expect([files(), site.waiting]).toEqual([['new.jpg'], []]);
  expect(machine!.MACHINE_FILE_NAME).toContain('new.jpg');
  await QEL.deletePicture(machine!, QEL.picturesOf(machine!));
  expect([files(), machine!.MACHINE_FILE_NAME]).toEqual([[], '']);
});

test('what was created without an answer waits for somebody who may create it', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  const [machine] = site.list('machines').rows;
  // A full copy of an existing asset under a new number, so that the creation has all the values
  // the server may want.
  const asset = site.list('assets').rows[0]!.deepCopy(null);
  asset.set({ ASSET_NO: crypto.randomUUID(), SERIAL_NO: 'NEW-1', MACHINE_ID: machine!.MACHINE_ID });
  await world.practice.control('lost', { operation: 'TMSiteProfile.PushSynchronizeSite' });
  world.later();
  await QEL.saveSiteEntity(asset, 'create');
  ann.connect('offline');
  // Changed while the creation still has no answer. The change has to be kept beside the creation,
  // and arrive after it.
  await change(site.list('assets').getWhere('SERIAL_NO', 'NEW-1')[0]!, { MODEL_NO: 'later' });
  ann.connect('online');
  // The first of these accounts is tried before the second, and the creation must survive an
  // attempt by somebody who may not make it.
  for (const name of ['plants', 'sales']) {
    await signIn.login(name, 'Torvek26');
    world.later();
    await QEL.saveAllSiteEntities(MILL);
  }
  expect(site.waiting).toEqual([]);
  deviceOfSomebody();
  const made = (await open()).list('assets').getWhere('SERIAL_NO', 'NEW-1');
  // One asset, with the later model: the creation wasn't doubled, and the change that followed it
  // wasn't dropped.
  expect(made.map(({ MODEL_NO }) => MODEL_NO)).toEqual(['later']);
});

test('a creation without an answer keeps nobody from the site who may not repeat it', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  const [machine] = site.list('machines').rows;
  const [department] = site.list('departments').rows;
  // Creates an asset as a copy of the site's first one, under a number of its own; the serial
  // number tells the two creations apart later.
  const create = (SERIAL_NO: string, at = site) => {
    const asset = at.list('assets').rows[0]!.deepCopy(null);
    asset.set({ ASSET_NO: crypto.randomUUID(), SERIAL_NO });
    return QEL.saveSiteEntity(asset, 'create');
  };
  await world.practice.control('lost', { operation: 'TMSiteProfile.PushSynchronizeSite' });
  world.later();
  await create('ANN');
  deviceOfSomebody();
  const theirs = await open();
  await change(theirs.list('machines').rows[0]!, { MACHINE_DESCR: 'Renamed' });
  await create('BEN', theirs);

  ann.takeUp();
  await signIn.login('plants', 'Torvek26');
  world.later();
  await open();
  // The colleague's new name arrives, although the creation that waits can't be sent by this
  // account.
  expect(machine!.MACHINE_DESCR).toBe('Renamed');
  await change(department!, { DEPARTMENT_DESCR: 'Mended' });
  // A change of their own also gets through and no longer waits, so the blocked creation doesn't
  // hold up what stands behind it.
  expect(site.changeOf(department!)).toBeNull();
  await signIn.login('sales', 'Torvek26');
  world.later();
  await QEL.saveAllSiteEntities(MILL);
  expect(site.waiting).toEqual([]);
  // Each asset is there once: the first had reached the server without an answer and was sent
  // again, the other came from the colleague.
  for (const each of ['ANN', 'BEN']) expect(site.list('assets').getWhere('SERIAL_NO', each)).toHaveLength(1);
});

test('a note that follows a deleted one stays', async () => {
  deviceOfSomebody();
  const site = await open();
  const [machine] = site.list('machines').rows;
  const write = (text: string) => QEL.saveSiteEntity(newNote(site, text), 'create');
  await write('Runs hot');
  // Deletes the note that the first call made. The second one belongs to the same machine, so the
  // earlier deletion must not be applied to it.
  await QEL.saveSiteEntity(site.below(machine!, 'notebooks')[0]!, 'delete');
  world.later();
  await write('Mended');
  expect(site.below(machine!, 'notebooks').map(({ NOTEBOOK_TEXT }) => NOTEBOOK_TEXT)).toEqual(['Mended']);
  expect(world.notices.shown).toEqual([]);
});

test.each([
  ['without a connection', 'offline', null],
  ['though the server has refused that', 'online', 'fail'],
  ['though the answer got lost', 'online', 'lost'],
] as const)('what was deleted here, %s, can be written again', async (_how, network, fault) => {
  const ann = deviceOfSomebody();
  const site = await open();
  const [asset] = site.list('assets').rows;
  const [attribute] = site.below(asset!, 'assetAttributes');
  const { ATTRIBUTE_ID } = attribute!;
  const NOTEBOOK_TYPE = QEL.getNotebookTypeFor(asset!);
  const write = (NOTEBOOK_TEXT: string) => {
    const note = { NOTEBOOK_NO: asset!.ASSET_NO, NOTEBOOK_TYPE, TQ_LOC: 'TX13', NOTEBOOK_TEXT };
    return QEL.saveSiteEntity(QEL.createRecord(site, 'notebooks', note), 'create');
  };
  // Written before the connection is changed, so the server has this note in all three cases.
  await write('first');
  ann.connect(network);
  const value = { ASSET_NO: asset!.ASSET_NO, ATTRIBUTE_ID, ATTRIBUTE_VALUE: 'other' };
  // Pairs of a record to delete and the way to write it anew. The attribute comes back with the
  // same asset and the same ATTRIBUTE_ID, so the new one has the identity of the one deleted.
  const anew = [
    [attribute!, () => QEL.saveSiteEntity(QEL.createRecord(site, 'assetAttributes', value), 'create')],
    [site.below(asset!, 'notebooks')[0]!, () => write('second')],
  ] as const;
  for (const [before, writeAgain] of anew) {
    // Set anew for each pair just before the deletion, so that the push of the deletion is the one
    // that meets the trouble.
    if (fault) await world.practice.control(fault, { operation: 'TMSiteProfile.PushSynchronizeSite' });
    await QEL.saveSiteEntity(before, 'delete');
    world.later();
    await writeAgain();
  }
  ann.connect('online');
  world.later();
  expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: true });
  deviceOfSomebody();
  const there = await open();
  const same = there.find('assets', asset!.ASSET_NO)!;
  // Looked up on a fresh device by the old id: it must hold the new value, and of the notes only
  // the second may be left.
  expect(there.find('assetAttributes', attribute!.id as string)?.ATTRIBUTE_VALUE).toBe('other');
  expect(there.below(same, 'notebooks').map(({ NOTEBOOK_TEXT }) => NOTEBOOK_TEXT)).toEqual(['second']);
});

test.each(['online', 'offline'] as const)(
  'a note that never arrived, %s since, can be written anew',
  async (line) => {
    const ann = deviceOfSomebody();
    const site = await open();
    const [machine, other] = site.list('machines').rows;
    const write = (text: string) => QEL.saveSiteEntity(newNote(site, text), 'create');
    // The first note is refused by the server, so it is known on this device alone, but a push was
    // tried.
    await world.practice.control('fail', { operation: 'TMSiteProfile.PushSynchronizeSite' });
    await write('Runs hot');
    ann.connect(line);
    world.later();
    // Gives the device a reason to go on with its work in between, either with a connection or, in
    // the other case, without one.
    await change(other!, { MACHINE_DESCR: 'Renamed' });
    if (line === 'offline') await QEL.saveAllSiteEntities(MILL);
    ann.connect('offline');
    // The note is deleted without a connection and the next one written with one, so both reach
    // the server close together. Only the second may be there in the end.
    await QEL.saveSiteEntity(site.below(machine!, 'notebooks')[0]!, 'delete');
    ann.connect('online');
    await write('Mended');
    world.later();
    expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: true });
    deviceOfSomebody();
    const there = await open();
    const notes = there.below(there.find('machines', machine!.MACHINE_ID)!, 'notebooks');
    expect(notes.map(({ NOTEBOOK_TEXT }) => NOTEBOOK_TEXT)).toEqual(['Mended']);
  },
);

test('the list shows the sites of a place, those on this device also without a connection', async () => {
  const ann = deviceOfSomebody();
  QEL.releaseSite(await open());
  // With a connection the list covers the whole place and marks which sites are on this device;
  // just the one opened before has the mark.
  const sites = new Sites({ secondaryParams: { USER_TQ_LOC: 'TX13' }, loadDefer: 0 });
  await sites.load();
  const marks = sites.rows.map(({ SITE_ID, DOWNLOADED }) => [SITE_ID, DOWNLOADED]);
  expect(Object.fromEntries(marks)).toEqual({ 4001: true, 4002: false, 4003: false, 4004: false });
  ann.connect('offline');
  // Without a connection only what the device holds can be searched, and the small letters of the
  // query still find the capitals in the name.
  const here = new Sites({ loadDefer: 0 });
  here.setQuery('paper mill');
  await here.load();
  expect(here.rows.map(({ SITE_NAME }) => SITE_NAME)).toEqual(['Paper Mill 1']);
});

test("a site offers its own customer's storerooms, also without a connection and after a restart", async () => {
  const ann = deviceOfSomebody();
  // The list of storerooms is shared by all sites, so it has to be exchanged whenever another site
  // is opened. More than one customer in it would mean that lists were mixed.
  const customers = () => {
    const { rows } = validCodes.getCodes('qelCustomerStorerooms')!;
    return [...new Set(rows.map(({ CUSTOMER_NO }) => CUSTOMER_NO))];
  };
  // The bottler's site is opened last, so its customer is the one that is left in the list.
  for (const id of [MILL, BOTTLER]) QEL.releaseSite(await open(id));
  expect(customers()).toEqual(['10000500']);
  // The line is gone before the device knows it.
  await world.practice.control('silent', { operation: 'CustStoreroomsSearch.FastFind' });
  const asked = () =>
    world.practice.names().filter((name) => name === 'CustStoreroomsSearch.FastFind').length;
  const before = asked();
  const opening = open(BOTTLER);
  // Waits until the request for storerooms is really under way, so that the connection breaks in
  // the middle of it.
  await expect.poll(asked).toBe(before + 1);
  ann.connect('offline');
  QEL.releaseSite(await open());
  // While the opening of the bottler's site still hangs, the mill's is opened, and the list must
  // be that of the mill.
  expect(customers()).toEqual(['10000100']);
  QEL.releaseSite(await opening);
  ann.restart({ network: 'offline' });
  // After a restart without a connection the list can come only from the device, and again it has
  // to be the right customer's.
  QEL.releaseSite(await open(BOTTLER));
  expect(customers()).toEqual(['10000500']);
});

test('lists that got no answer with a site come after it, or people read that they lack them', async () => {
  const ann = deviceOfSomebody();
  let left = Infinity;
  sendWith(async (url, init) => {
    // Counts down at each request for a list and fails while anything is left. Infinity stays as
    // it is when lowered, so in the first round no list ever arrives.
    if (url.includes('ValidCodesList.List') && left-- > 0) throw new TypeError('Failed to fetch');
    return world.practice.carry(url, init);
  });
  QEL.releaseSite(await open());
  // Taking the notices out here also empties the list, so the second round starts without any.
  expect(world.notices.shown.splice(0)).toEqual([expect.stringContaining('groups and statuses')]);
  ann.restart();
  world.later();
  // Five requests fail and later ones succeed. Since no notice may appear, the lists have to be
  // asked for again after the site has opened.
  left = 5;
  QEL.releaseSite(await open());
  expect(world.notices.shown).toEqual([]);
  ann.restart({ network: 'offline' });
  const groups = validCodes.getCodes('qelAssetGroups')!;
  // There is no connection now, so the groups must have been stored on the device when they
  // arrived late.
  await groups.refreshCodes();
  expect(groups.count).toBeGreaterThan(0);
});

test('the history of an asset tells its first value, its last one and why', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  const [asset] = site.list('assets').rows;
  const { BAY_LOCATION, MODEL_NO } = asset!;
  ann.connect('offline');
  // Saves by way of a copy, like a form, and gives the reason along with the change.
  const move = async (values: object, why: Transaction) => {
    const copy = asset!.deepClone();
    copy.set(values);
    await QEL.saveSiteEntity(copy, 'update', why);
  };
  await move({ BAY_LOCATION: 'A1', MODEL_NO: 'other' }, { transactionNo: '7', transactionType: 'M' });
  // The model goes back to what it was before the first move, so in the end only the bay has
  // changed. Neither the asset's data nor its history may mention the model.
  await move({ BAY_LOCATION: 'A2', MODEL_NO }, { transactionNo: '8', transactionType: 'M' });
  ann.connect('online');
  world.later();
  await QEL.saveAllSiteEntities(MILL);
  const sent = world.practice.sent.findLast(({ name }) => name === 'TMSiteProfile.PushSynchronizeSite')!;
  const actions = JSON.parse(sent.fields.get('ACTIONS')!) as { type: string; data: Record<string, string> }[];
  expect(actions.map(({ type }) => type)).toEqual(['assets', 'assetHistory']);
  expect(actions[0]!.data).toEqual({ ASSET_NO: asset!.ASSET_NO, BAY_LOCATION: 'A2' });
  // Two moves become one entry: the value from before the first, the value after the second, and
  // the number of the first transaction, 7 and not 8. The list is JSON inside JSON, as the `body`
  // of the history makes it, so it is parsed a second time.
  expect(JSON.parse(actions[1]!.data.changeList!)).toEqual([
    {
      ASSET_NO: asset!.ASSET_NO,
      BEFORE_VALUE: BAY_LOCATION,
      AFTER_VALUE: 'A2',
      FIELD: 'Bay Location',
      SECTION: 'Location',
      UPDATE_TRAN_NO: '7',
      UPDATE_TRAN_TYPE: 'M',
    },
  ]);
  // Entries of the history are gone from the site once they have been sent.
  expect(site.list('assetHistory').allRows).toEqual([]);
});

test('what reads like a list stays a text on the device, and is sent as one', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  const [{ ASSET_NO }] = site.list('assets').rows as [Asset];
  ann.connect('offline');
  // A text that would also pass as JSON. If it were parsed on its way into the device's storage or
  // out of it, an array would be sent in its place.
  const value = '[0, 10]';
  const attribute = { ASSET_NO, ATTRIBUTE_ID: 'NEW', ATTRIBUTE_VALUE: value };
  await QEL.saveSiteEntity(QEL.createRecord(site, 'assetAttributes', attribute), 'create');
  await change(site.find('assets', ASSET_NO)!, { MODEL_NO: value });
  // Forces the values to be read back from storage before they are sent.
  ann.restart();
  world.later();
  expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: true });
  const { fields } = world.practice.sent.findLast(
    ({ name }) => name === 'TMSiteProfile.PushSynchronizeSite',
  )!;
  const sent = JSON.parse(fields.get('ACTIONS')!) as { data: { changeList?: string } }[];
  expect(sent.map(({ data }) => data)).toEqual([
    attribute,
    { ASSET_NO, MODEL_NO: value },
    { changeList: expect.stringContaining(`"AFTER_VALUE":"${value}"`) },
  ]);
});

test.each([true, false])('an asset gets the attributes of a template (answered: %s)', async (success) => {
  deviceOfSomebody();
  const site = await open();
  const [asset] = site.list('assets').rows;
  // The server applies the template, but its answer gets lost.
  if (!success)
    await world.practice.control('lost', { operation: 'AssetManagement.ConsumeAttributeTemplate' });
  expect(await QEL.useAssetAttributeTemplate(asset!, 'T1', 'A')).toEqual({ success });
  // The attributes are there in both cases, also where the call reports no success, so the site
  // has to be read again after a lost answer too.
  const attributes = site.below(asset!, 'assetAttributes');
  expect(attributes.find(({ ATTRIBUTE_ID }) => ATTRIBUTE_ID === 'LUBE')).toMatchObject({
    ATTRIBUTE_VALUE: 'Polyurea',
  });
});

test('who has given an asset a template reads so, also where its site is not read again', async () => {
  deviceOfSomebody();
  const [asset] = (await open()).list('assets').rows;
  // The template itself is applied, only the reading afterwards fails. That still counts as a
  // success, with a notice that the site may not show the latest.
  await world.practice.control('fail', { operation: 'TMSiteProfile.SynchronizeSite' });
  expect(await QEL.useAssetAttributeTemplate(asset!, 'T1', 'A')).toEqual({ success: true });
  expect(world.notices.shown).toEqual([expect.stringContaining('may lack what was saved last')]);
});

test('the attributes of an asset become a template once', async () => {
  deviceOfSomebody();
  const [asset] = (await open()).list('assets').rows;
  expect(await QEL.createAssetAttributeTemplate(asset!, 'Like this')).toMatchObject({ success: true });
  // The same name a second time is refused.
  expect(await QEL.createAssetAttributeTemplate(asset!, 'Like this')).toMatchObject({ success: false });
});

test('an asset that was created without a connection gets a template once there is one', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  // The number is left out, so the new asset doesn't take over that of the one it is copied from.
  const { ASSET_NO: _, ...values } = site.list('assets').rows[0]!.getData();
  const asset = QEL.createRecord(site, 'assets', { ...values, SERIAL_NO: 'NEW' });
  ann.connect('offline');
  await QEL.saveSiteEntity(asset, 'create');
  ann.connect('online');
  const [made] = site.list('assets').getWhere('SERIAL_NO', 'NEW');
  // Nothing here asks for a synchronisation after the connection is back; the asset has to reach
  // the server before a template can be given to it there.
  expect(await QEL.useAssetAttributeTemplate(made!, 'T1', 'A')).toEqual({ success: true });
  expect(site.below(made!, 'assetAttributes').map(({ ATTRIBUTE_VALUE }) => ATTRIBUTE_VALUE)).toContain(
    'Polyurea',
  );
});

test('a site is removed with its files, and needs a connection then', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  await QEL.createAttachment({ owner: site.site, file: photo() });
  const { LOCAL_PATH } = site.below(site.site, 'attachments')[0]!;
  QEL.releaseSite(site);
  // Removing the site also removes the files that belong to its records, even one that has only
  // been stored here.
  await QEL.clearLocalSiteData(MILL);
  await expect(device.files!.read(LOCAL_PATH)).rejects.toThrow('NOT_FOUND');
  ann.restart({ network: 'offline' });
  // Nothing is left to open without a connection, so the answer is null and not an empty site.
  expect(await open()).toBeNull();
  expect(world.notices.shown).toEqual(['Error: Unable to load new site when offline.']);
});

test.each(['', '{"success":true}'])(
  'the answer %o is taken neither for a whole site nor for all that is new there',
  async (nothing) => {
    deviceOfSomebody();
    // Collects the time since which each request wants the news, in the order of the requests.
    const asked: (string | null)[] = [];
    let isInTrouble = true;
    const restore = sendWith(async (url, init) => {
      if (!url.endsWith('.SynchronizeSite')) return world.practice.carry(url, init);
      asked.push((init.body as URLSearchParams).get('LAST_UPD_TMSTMP'));
      return isInTrouble ? new Response(nothing) : world.practice.carry(url, init);
    });
    // The very first reading gets the useless answer. It must give null instead of a site without
    // records.
    expect(await QEL.syncSiteWithServer(MILL)).toBeNull();
    expect(world.notices.shown).toEqual([expect.stringContaining('problem communicating with the server')]);
    isInTrouble = false;
    expect((await open()).list('assets').count).toBeGreaterThan(0);
    // The loop sets the variable that the network above reads: one synchronisation with the
    // useless answer, then one with a real one.
    for (isInTrouble of [true, false]) {
      world.later();
      await QEL.saveAllSiteEntities(MILL);
    }
    restore();
    // The requests in order are the failed first reading, the opening, the useless answer and the
    // repetition. The last two must ask for the same time: had the useless answer been taken for
    // news, the time would have moved on and what lay between would be missed.
    const [, whole, since, again] = asked;
    expect([whole, again]).toEqual(['', since]);
  },
);

test('a site opens with what has moved there from another site of the device', async () => {
  const ann = deviceOfSomebody();
  const [mill, bottler] = [await open(), await open(BOTTLER)];
  const { ASSET_NO } = mill.list('assets').rows[0]!;
  for (const each of [mill, bottler]) QEL.releaseSite(each);
  const moved = { ASSET_NO, SITE_ID: BOTTLER, ASSET_DESC: 'Moved', DELETED: 'N' };
  const restore = sendWith(async (url, init) => {
    // Each request for a site gets the moved asset alone, so nothing tells the mill that it has
    // lost it.
    if (!url.includes('SynchronizeSite')) return world.practice.carry(url, init);
    return Response.json({ success: true, assets: [moved] });
  });
  ann.restart();
  world.later();
  expect((await open(BOTTLER))?.find('assets', ASSET_NO)?.ASSET_DESC).toBe('Moved');
  restore();
  ann.restart({ network: 'offline' });
  // Read without a connection, so from the device alone: the mill no longer has the asset, and the
  // bottler's site has it under its own number. It mustn't be in both.
  const owners = [(await open()).find('assets', ASSET_NO), (await open(BOTTLER)).find('assets', ASSET_NO)];
  expect(owners.map((asset) => asset?.SITE_ID)).toEqual([undefined, BOTTLER]);
});

/** The company moves an asset: one site hears that it has come, any other one that it has gone. */
const moveToBottler = (asset: object) =>
  sendWith(async (url, init) => {
    // The request is carried out first, and the rest of the real answer is kept; only its `assets`
    // are replaced. Pushes pass unchanged, as their name doesn't contain the text looked for.
    const reply = await world.practice.carry(url, init);
    if (!url.includes('TMSiteProfile.SynchronizeSite')) return reply;
    const isThere = (init.body as URLSearchParams).get('SITE_ID') === BOTTLER;
    const assets = [{ ...asset, DELETED: isThere ? 'N' : 'Y' }];
    return Response.json({ ...((await reply.json()) as object), assets });
  });

test('what was changed in an asset goes with it to the site where the company has moved it', async () => {
  const ann = deviceOfSomebody();
  const [mill, bottler] = [await open(), await open(BOTTLER)];
  const [asset, other] = mill.list('assets').rows as [Asset, Asset];
  const { ASSET_NO, MODEL_NO } = asset;
  ann.connect('offline');
  // One of the two changed assets will move and the other stays, so that it can be seen which
  // changes go along.
  for (const each of [asset, other]) await change(each, { MODEL_NO: 'M7' });
  const about = { NOTEBOOK_NO: ASSET_NO, NOTEBOOK_TYPE: 'RP', TQ_LOC: 'TX13', NOTEBOOK_TEXT: 'Runs hot' };
  await QEL.saveSiteEntity(QEL.createRecord(mill, 'notebooks', about), 'create');
  for (const each of [mill, bottler]) QEL.releaseSite(each);
  // The server still gives the old model, so the change made here meets no other one and can be
  // kept.
  const restore = moveToBottler({ ASSET_NO, MODEL_NO, ASSET_DESC: 'Moved' });
  ann.restart();
  world.later();
  const found = (await open(BOTTLER)).find('assets', ASSET_NO)!;
  expect([found.ASSET_DESC, found.MODEL_NO]).toEqual(['Moved', 'M7']);
  restore();
  // Starts the device anew, synchronises one site and gives the types of what its last push
  // contained, in order.
  const sentBy = async (id: string) => {
    ann.restart();
    await QEL.saveAllSiteEntities(id);
    const { fields } = world.practice.sent.findLast(({ name }) => name.endsWith('PushSynchronizeSite'))!;
    return (JSON.parse(fields.get('ACTIONS')!) as { type: string }[]).map(({ type }) => type);
  };
  // The moved asset takes its change, its history and its note along. The mill is left with the
  // change and the history of the other asset.
  expect(await sentBy(BOTTLER)).toEqual(['assets', 'assetHistory', 'notebooks']);
  expect(await sentBy(MILL)).toEqual(['assets', 'assetHistory']);
});

test('a site that is open in another tab lets go of what has moved, and a photo that waits there is sent once', async () => {
  const ann = deviceOfSomebody();
  const mill = await open();
  const owner = mill.list('assets').rows[0]!;
  const { ASSET_NO } = owner;
  ann.connect('offline');
  await change(owner, { MODEL_NO: 'M7' });
  await QEL.createAttachment({ owner, file: photo() });
  ann.connect('online');
  const restore = moveToBottler({ ASSET_NO });
  const bottler = await open(BOTTLER);
  world.later();
  // Both sites are synchronised, so a photo that still waited in the two of them would be sent
  // twice.
  for (const id of [MILL, BOTTLER]) expect(await QEL.saveAllSiteEntities(id)).toEqual({ success: true });
  restore();
  expect(world.notices.shown).toEqual([]);
  const owners = [mill, bottler].map((site) => site.find('assets', ASSET_NO)?.MODEL_NO);
  // The mill was open all the time and must have let go of the asset in memory as well, not only
  // in storage.
  expect(owners).toEqual([undefined, 'M7']);
  ann.restart({ network: 'offline' });
  const kept = await open(BOTTLER);
  const photos = kept.below(kept.find('assets', ASSET_NO)!, 'attachments');
  expect(photos.map(({ USER_FILE }) => USER_FILE)).toEqual(['photo.jpg']);
  // The mill has dropped its record of the photo, but the file itself must stay, since the
  // bottler's record now points to it.
  await expect(device.files!.read(photos[0]!.LOCAL_PATH)).resolves.toBeTruthy();
});

test('what people are still to decide about an asset goes with it, also from a site that is open', async () => {
  const ann = deviceOfSomebody();
  const mill = await open();
  const asset = mill.list('assets').rows[0]!;
  ann.connect('offline');
  await change(asset, { MODEL_NO: 'M7' });
  // Puts a question before people by hand: the device says M7 and the server M8.
  mill.openConflict(asset, 'MODEL_NO', { CLIENT_VALUE: 'M7', SERVER_VALUE: 'M8' });
  await mill.store();
  ann.connect('online');
  const restore = moveToBottler({ ASSET_NO: asset.ASSET_NO, MODEL_NO: 'M9' });
  await open(BOTTLER);
  restore();
  // The mill is stored again after the asset has left. What it still has in memory mustn't bring
  // the question back to this site.
  await mill.store();
  ann.restart({ network: 'offline' });
  const asked = (await open(BOTTLER)).openConflicts.map(({ SERVER_VALUE }) => SERVER_VALUE);
  // There is one question, and it has the server's newest value: M9 has taken the place of M8.
  expect(asked).toEqual(['M9']);
});

test('what the device cannot store or find is told', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  const [machine, other] = site.list('machines').rows;
  const stores = sqlite.queryBatch.bind(sqlite);
  const storing = vi.spyOn(sqlite, 'queryBatch');
  // Lets every batch fail and returns the spy, so that a single call that succeeds can be put in
  // front of the failures.
  const fillUp = () => storing.mockRejectedValue(new Error('Disk full'));
  // Hands over the notices and empties the list, so that each check sees only what came since the
  // one before.
  const told = () => world.notices.shown.splice(0);

  fillUp();
  world.later();
  expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: false });
  expect(await QEL.createAttachment({ owner: machine!, file: photo() })).toEqual({ success: false });
  const trouble = 'Error: There was a problem with the storage of this device. Please try again later.';
  expect(told()).toEqual([trouble, 'Error: There was a problem saving the attachment']);
  // The first batch is stored for real and those after it fail. The change itself is kept by then,
  // so saving reports success, together with the notice about the storage.
  fillUp().mockImplementationOnce(stores);
  expect(await change(machine!, { MACHINE_DESCR: 'Renamed' })).toMatchObject({ success: true });
  expect(told()).toEqual([trouble]);
  storing.mockRestore();

  ann.connect('offline');
  // Forms give the copy that they edit.
  await QEL.createAttachment({ owner: other!.deepClone(), file: photo() });
  const [attachment] = site.below(other!, 'attachments');
  // Both sources of the file are taken away, the stored one here and the one in memory below, so
  // nothing is left to upload.
  await device.files!.remove(attachment!.LOCAL_PATH);
  attachment!.set({ FILE: null });
  ann.connect('online');
  expect(await QEL.uploadAttachment(attachment!)).toEqual({ success: false });
  expect(told()).toEqual(['Error: No file found']);
});

test('a site opens on a full device, with what is new at the server and what waits here', async () => {
  const ann = deviceOfSomebody();
  const { ASSET_NO } = (await open()).list('assets').rows[0]!;
  ann.connect('offline');
  await change((await open()).find('assets', ASSET_NO)!, { BAY_LOCATION: 'A1' });
  deviceOfSomebody();
  world.later();
  await change((await open()).find('assets', ASSET_NO)!, { MODEL_NO: 'theirs' });

  ann.restart();
  world.later();
  // Batches without any statement still pass; anything that would really write fails.
  const storing = vi.spyOn(sqlite, 'queryBatch').mockImplementation(async ({ length }) => {
    if (length) throw new Error('Disk full');
  });
  const site = await open();
  const asset = site.find('assets', ASSET_NO)!;
  // The colleague's model comes from the server and the bay from the change that waits here; both
  // are in the opened site though nothing could be written.
  expect(asset).toMatchObject({ MODEL_NO: 'theirs', BAY_LOCATION: 'A1' });
  await QEL.loadNotebook(site.site);
  await QEL.loadAttachments(site.site);
  // Opening the site, the notebook and the attachments all run into the full device, but people
  // read of it once.
  expect(world.notices.shown).toEqual([expect.stringContaining('problem with the storage')]);
  storing.mockRestore();
  expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: true });
});

test('what the device cannot store changes nothing that waits', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  const [asset] = site.list('assets').rows;
  ann.connect('offline');
  await change(asset!, { MODEL_NO: 'ours', BAY_LOCATION: 'A1' });
  deviceOfSomebody();
  world.later();
  await change((await open()).find('assets', asset!.ASSET_NO)!, { MODEL_NO: 'theirs' });
  ann.takeUp();
  ann.connect('online');
  world.later();
  // Nobody decides anything, so the two models stay an open question and the synchronisation
  // reports no success.
  QEL.decideBy(async () => {});
  expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: false });
  ann.connect('offline');
  const storing = vi.spyOn(sqlite, 'queryBatch').mockRejectedValue(new Error('Disk full'));
  // From here to the photo every step is refused, as its batch can't be stored, and each must
  // leave the records in memory as they were.
  expect(await change(asset!, { MODEL_NO: 'other', BAY_LOCATION: 'A2' })).toEqual({ success: false });
  expect(await QEL.saveSiteEntity(asset!, 'delete')).toEqual({ success: false });
  expect(await QEL.createAttachment({ owner: asset!, file: photo() })).toEqual({ success: false });
  storing.mockRestore();
  expect(asset).toMatchObject({ MODEL_NO: 'ours', BAY_LOCATION: 'A1', DELETED: false });
  const conflicts = site.openConflicts.map(({ SERVER_VALUE, CLIENT_VALUE }) => [SERVER_VALUE, CLIENT_VALUE]);
  // The question still has the values from before the failed change: 'ours' and not 'other'.
  expect(conflicts).toEqual([['theirs', 'ours']]);
  const history = site.list('assetHistory').rows.map(({ AFTER_VALUE }) => AFTER_VALUE);
  // The history has the two entries of the first change and none of 'other' or 'A2', and the photo
  // left no record behind.
  expect([history, site.below(asset!, 'attachments')]).toEqual([['ours', 'A1'], []]);
});

test('whoever leaves a site while files of it are asked for, and returns, finds each once', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  const [machine] = site.list('machines').rows;
  deviceOfSomebody();
  world.later();
  await QEL.createAttachment({
    owner: (await open()).find('machines', machine!.MACHINE_ID)!,
    file: photo(),
  });
  ann.takeUp();
  world.later();
  // Holds the answer back for 300 milliseconds, time enough to leave the site and open it again
  // before it arrives.
  await world.practice.control('slow', { operation: 'Attachment.AttachmentList', ms: '300' });
  const loading = QEL.loadAttachments(machine!);
  QEL.releaseSite(site);
  const again = await open();
  await loading;
  // The file is asked for on behalf of the site that was left, but the one opened since must have
  // it, and not twice. The change below shows that saving still works after that.
  expect(again.list('attachments').count).toBe(1);
  expect(await change(again.list('assets').rows[0]!, { MODEL_NO: 'other' })).toMatchObject({ success: true });
  expect(world.notices.shown).toEqual([]);
});

test('a form that was open while the machine of its asset got a number leaves the asset where it is now', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  ann.connect('offline');
  const lathe = await createLathe(site);
  const [asset] = site.list('assets').rows;
  const { MACHINE_ID } = asset!;
  await change(asset!, { MACHINE_ID: lathe.MACHINE_ID });
  // The form keeps the lathe's provisional number, which the synchronisation below replaces
  // everywhere else.
  const form = asset!.deepClone();
  ann.connect('online');
  world.later();
  await QEL.saveAllSiteEntities(MILL);
  // The asset goes back to its first machine while the form is still open, so the machine in the
  // form is out of date twice over.
  await change(asset!, { MACHINE_ID });
  form.set({ MODEL_NO: 'other' });
  expect(await QEL.saveSiteEntity(form)).toMatchObject({ success: true });
  // Only the model was typed in the form. Its old machine is neither taken for a change nor for a
  // conflict with the present one.
  expect(asset).toMatchObject({ MACHINE_ID, MODEL_NO: 'other' });
  expect(site.openConflicts).toEqual([]);
});

test('a form that was open while its machine got a number saves it, and what stands at it', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  ann.connect('offline');
  const machine = await createLathe(site);
  const form = machine.deepClone();
  const part = { MACHINE_ID: machine.MACHINE_ID, COMPONENT_DESCR: 'Belt', COMPONENT_CUST_ID: 'B1' };
  // Made with the provisional number but not saved until the machine has its real one, so the old
  // number has to be translated when it is saved.
  const component = QEL.createRecord(site, 'machineComponents', { ...part, COMPONENT_QTY: 1 });
  ann.connect('online');
  world.later();
  expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: true });
  expect(machine.IS_LOCAL).toBe(false);

  // The owner is a copy of a copy that still has the old number, and yet the photo must be found
  // below the machine itself.
  await QEL.createAttachment({ owner: form.deepClone(), file: photo() });
  expect(site.below(machine, 'attachments').map(({ IS_LOCAL }) => IS_LOCAL)).toEqual([true]);
  form.set({ MACHINE_DESCR: 'Saw' });
  // What comes back is the record that the site holds, not the form.
  expect(await QEL.saveSiteEntity(form)).toEqual({ success: true, data: machine });
  await QEL.saveSiteEntity(component, 'create');
  expect(site.below(machine, 'machineComponents').map(({ IS_LOCAL }) => IS_LOCAL)).toEqual([false]);
  expect([machine.MACHINE_DESCR, site.waiting, world.notices.shown]).toEqual(['Saw', [], []]);
});
