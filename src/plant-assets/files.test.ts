/*
 * Tries what becomes of attached files and pictures when several people, broken connections and
 * equal names meet. Each test plays one or more devices against one practice server:
 * deviceOfSomebody brings in another device, takeUp goes back to an earlier one, and connect
 * switches its network. Faults come from world.practice.control or from sendWith, which puts a
 * function in place of the transport until the function it returned is called. Most checks end
 * with a synchronisation, and often with a fresh device, which can only know what the server has.
 * The order of steps is the substance of each test, so moving a line usually changes the case.
 */
import { expect, test, vi } from 'vitest';
import { sqlite } from '../data/local/sqlite';
import { sendWith } from '../data/request/transport';
import { signIn } from '../data/session/current';
import { settle } from './conflicts/settle';
import type { PlantSite } from './plant-site';
import { QEL } from './qel';
import { Attachment } from './records/attachment';
import type { PlantRecord } from './records/fields';
import { createLathe, deviceOfSomebody, MILL, open, withPlants } from './testing';

const world = withPlants();
const UPLOAD = { operation: 'Attachment.AttachFile' };

const image = (content: string, name = 'image.jpg') => new File([content], name, { type: 'image/jpeg' });
/**
 * Looked up at each call, so a test sees the machine as the given site has it now. Two people's
 * sites give the same machine, which is what makes their files collide.
 */
const machineIn = (site: PlantSite) => site.list('machines').rows[0]!;
const filesIn = (site: PlantSite) => site.below(machineIn(site), 'attachments');
/**
 * The entity stands before the name because it tells a document from a picture: "sitemach
 * image.jpg" is an attachment of the machine, "machlogo image.jpg" its picture. Sorting keeps the
 * order of arrival out of the comparisons.
 */
const namesIn = (site: PlantSite) =>
  filesIn(site)
    .map(({ ENTITY, USER_FILE }) => `${ENTITY} ${USER_FILE}`)
    .toSorted();

/**
 * Insists on success, so tests that expect a run to fail call saveAllSiteEntities themselves.
 */
async function synchronise(site: PlantSite) {
  world.later();
  expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: true });
  return namesIn(site);
}

test.each(['online', 'offline'] as const)(
  'two files called alike are both at the server, when the second comes from somebody who was %s',
  async (network) => {
    const ann = deviceOfSomebody();
    const site = await open();
    ann.connect(network);
    const ben = deviceOfSomebody();
    const theirs = await open();
    // Ben's file gets to the server first and takes the plain name, whether or not Ann is
    // connected. Hers has to give way in both cases.
    await QEL.createAttachment({ owner: machineIn(theirs), file: image('From Ben') });
    ann.takeUp();
    await QEL.createAttachment({ owner: machineIn(site), file: image('Ann') });
    ann.connect('online');
    const both = ['sitemach image (2).jpg', 'sitemach image.jpg'];
    expect(await synchronise(site)).toEqual(both);
    // Leaves the file that was attached on this device. That it is "image (2).jpg" shows that
    // Ann's was renamed, not Ben's.
    const own = filesIn(site).filter(({ IS_LOCAL }) => IS_LOCAL);
    expect(own.map(({ USER_FILE }) => USER_FILE)).toEqual(['image (2).jpg']);
    ben.takeUp();
    expect(await synchronise(theirs)).toEqual(both);
    expect(world.notices.shown).toEqual([]);
  },
);

test('of three files called alike none takes the place of another, whichever the server names first', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  ann.connect('offline');
  await QEL.createAttachment({ owner: machineIn(site), file: image('Ann') });
  deviceOfSomebody();
  const theirs = await open();
  // The numbered name is sent first, so that both "image.jpg" and "image (2).jpg" are taken when
  // Ann's arrives. Trying just one other name would replace a file; hers must go on to "image
  // (3).jpg".
  for (const name of ['image (2).jpg', 'image.jpg'])
    await QEL.createAttachment({ owner: machineIn(theirs), file: image('From Ben', name) });
  ann.takeUp();
  ann.connect('online');
  const all = ['sitemach image (2).jpg', 'sitemach image (3).jpg', 'sitemach image.jpg'];
  expect(await synchronise(site)).toEqual(all);
  deviceOfSomebody();
  expect(namesIn(await open())).toEqual(all);
});

// The number is how many copies must be left. A file whose answer was lost may be at the server
// already, so sending it again must not make two, and deleting it must not leave one behind.
test.each([
  ['lost', 'sent again', 1],
  ['lost', 'deleted', 0],
  ['fail', 'deleted', 0],
])(
  'a file whose upload was met by "%s", and that is %s then, is there %i times',
  async (fault, then, times) => {
    deviceOfSomebody();
    const site = await open();
    // Set before the file is attached, because attaching it online starts the upload at once.
    await world.practice.control(fault, UPLOAD);
    await QEL.createAttachment({ owner: machineIn(site), file: image('Ann') });
    if (then === 'deleted') await QEL.saveSiteEntity(filesIn(site)[0]!, 'delete');
    expect(await synchronise(site)).toHaveLength(times);
    // Nothing may be left to send, neither the file nor its deletion.
    expect(site.waiting).toEqual([]);
    deviceOfSomebody();
    expect(filesIn(await open())).toHaveLength(times);
  },
);

test("whoever deletes a file leaves a colleague's that has got its name since", async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  await QEL.createAttachment({ owner: machineIn(site), file: image('old') });
  const ben = deviceOfSomebody();
  const theirs = await open();
  ben.connect('offline');
  // Deleted without a connection, so the server hears of it only after Ann has removed the same
  // file and attached another under its name.
  await QEL.saveSiteEntity(filesIn(theirs)[0]!, 'delete');
  ann.takeUp();
  await QEL.saveSiteEntity(filesIn(site)[0]!, 'delete');
  await QEL.createAttachment({ owner: machineIn(site), file: image('new') });
  ben.takeUp();
  ben.connect('online');
  // Going by the name alone, Ben's late deletion would hit Ann's new file and leave an empty list
  // here.
  expect(await synchronise(theirs)).toEqual(['sitemach image.jpg']);
  ann.takeUp();
  expect(await synchronise(site)).toEqual(['sitemach image.jpg']);
});

/** Ann and a colleague have attached files of one name to a machine, and Ann's got no answer. */
async function attachedByBoth() {
  // Ann opens the site before the colleague attaches a file, so her device doesn't know that the
  // name is taken.
  const ann = deviceOfSomebody();
  const site = await open();
  deviceOfSomebody();
  await QEL.createAttachment({ owner: machineIn(await open()), file: image('From Ben') });
  ann.takeUp();
  // Comes after the colleague's upload, so that the fault meets Ann's.
  await world.practice.control('lost', UPLOAD);
  await QEL.createAttachment({ owner: machineIn(site), file: image('Ann') });
  return { ann, site };
}

test.each([
  ['sent again', ['sitemach image (2).jpg', 'sitemach image.jpg']],
  ['deleted', ['sitemach image.jpg']],
])("a file that was refused without an answer is %s, and a colleague's stays", async (then, left) => {
  const { site } = await attachedByBoth();
  if (then === 'deleted') await QEL.saveSiteEntity(filesIn(site)[0]!, 'delete');
  await synchronise(site);
  // Both runs must succeed, but only the list after the second is compared.
  expect(await synchronise(site)).toEqual(left);
});

test("a colleague's file stays where it can't be compared with the one that was deleted here", async () => {
  const { ann, site } = await attachedByBoth();
  ann.connect('offline');
  await QEL.saveSiteEntity(filesIn(site)[0]!, 'delete');
  ann.connect('online');
  // Fetching any picture fails while other requests go through. The device can then see that a
  // file of this name exists, but not whether its content is the one deleted here.
  const restore = sendWith((url, init) => {
    if (url.includes('.jpg')) throw new Error('lost');
    return world.practice.carry(url, init);
  });
  world.later();
  // In doubt the deletion is put off and the run counts as failed; the next one, with the
  // transport restored, can compare and settle it.
  expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: false });
  restore();
  await synchronise(site);
  deviceOfSomebody();
  expect(namesIn(await open())).toEqual(['sitemach image.jpg']);
});

test("a hotel's page isn't kept as the logo that it stands for", async () => {
  deviceOfSomebody();
  const theirs = await open();
  await QEL.changePicture(theirs.site, image('Logo'));
  deviceOfSomebody();
  const restore = sendWith(async (url, init) => {
    const headers = { 'content-type': 'text/html; charset=utf-8' };
    // A Response made like this has status 200, as the sign-in page of a public network may. Only
    // its type and content tell that it is no picture.
    return url.includes('.jpg')
      ? new Response('<h1>Welcome</h1>', { headers })
      : world.practice.carry(url, init);
  });
  // Opens the site anew each time on the same device. The second call thus also shows that a
  // refused answer doesn't keep the logo from being fetched later.
  const isKept = async () => {
    const site = await open();
    const logo = site.below(site.site, 'attachments').find(({ USER_FILE }) => USER_FILE === 'image.jpg')!;
    return logo.HAS_OFFLINE;
  };
  expect(await isKept()).toBe(false);
  restore();
  world.later();
  expect(await isKept()).toBe(true);
});

test("a file waits where nobody knows whether it has arrived or a colleague's is called the same", async () => {
  const { site } = await attachedByBoth();
  // Without the list of attachments the device can't tell a file of its own that arrived from a
  // colleague's of the same name. Sending it or dropping it would both be a guess, so the run
  // fails and the file waits.
  await world.practice.control('fail', { operation: 'Attachment.AttachmentList' });
  expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: false });
  await synchronise(site);
  deviceOfSomebody();
  expect(namesIn(await open())).toEqual(['sitemach image (2).jpg', 'sitemach image.jpg']);
});

test.each(['machines', 'assets'] as const)(
  "of %s a picture that comes late leaves a colleague's newer one, and is kept as a document",
  async (kind) => {
    const pictures = (site: PlantSite) =>
      QEL.picturesOf(site.list(kind).rows[0]!).map(({ USER_FILE }) => USER_FILE);
    const take = (site: PlantSite, name: string) =>
      QEL.changePicture(site.list(kind).rows[0]!, image(name, name));
    const ann = deviceOfSomebody();
    const site = await open();
    await take(site, 'old.jpg');
    ann.connect('offline');
    await take(site, 'first.jpg');
    await take(site, 'late.jpg');
    // Of the two pictures taken offline only the last is left: "first.jpg" was replaced before it
    // was ever sent. "old.jpg" is still listed, behind the newer one.
    expect(pictures(site)).toEqual(['late.jpg', 'old.jpg']);
    deviceOfSomebody();
    world.later();
    const theirs = await open();
    await take(theirs, 'newer.jpg');
    expect(pictures(theirs)).toEqual(['newer.jpg']);
    ann.takeUp();
    ann.connect('online');
    // Ann's picture reaches the server after the colleague's, though she began from the older
    // state.
    await synchronise(site);
    const record = site.list(kind).rows[0]!;
    // Machines and assets keep the path of their picture in different columns.
    const path = kind === 'machines' ? 'MACHINE_FILE_NAME' : 'IMAGE_PATH';
    expect([pictures(site), (record as PlantRecord).get(path)]).toEqual([
      ['newer.jpg'],
      expect.stringContaining('newer.jpg'),
    ]);
    deviceOfSomebody();
    const everybodys = (await open()).below(record, 'attachments');
    // "late.jpg" lost its place as the picture but not its content: everybody finds it among the
    // attachments.
    expect(everybodys.map(({ USER_FILE }) => USER_FILE).toSorted()).toEqual(['late.jpg', 'newer.jpg']);
  },
);

test('a file is at the server once, though whoever sent it was signed out before the answer came', async () => {
  deviceOfSomebody();
  const site = await open();
  const leave = sendWith(async (url, init) => {
    const answer = await world.practice.carry(url, init);
    if (!url.endsWith(UPLOAD.operation)) return answer;
    // The transport is restored before the sign-in, so that the sign-in goes the usual way and
    // only one upload is disturbed. The answer then reaches a session other than the one that
    // asked.
    leave();
    await signIn.login('manager', 'Torvek26');
    return answer;
  });
  await QEL.createAttachment({ owner: machineIn(site), file: image('Ann') });
  // A second copy would show up as "image (2).jpg".
  expect(await synchronise(site)).toEqual(['sitemach image.jpg']);
});

test('a picture that has arrived while the line broke takes its place with the next synchronisation', async () => {
  deviceOfSomebody();
  const site = await open();
  const shown = () => machineIn(site).MACHINE_FILE_NAME;
  await QEL.changePicture(machineIn(site), image('old', 'old.jpg'));
  expect(site.site.NEEDS_SYNC).toBe(false);
  // Only the list fails, not the upload: the file is at the server, but the device doesn't learn
  // where.
  await world.practice.control('fail', { operation: 'Attachment.AttachmentList', times: '2' });
  await QEL.changePicture(machineIn(site), image('new', 'new.jpg'));
  // Until the place is known the machine goes on showing the old picture, and the site says that
  // something is left to do. Pointing to the new one earlier would need a path that nobody has
  // yet.
  expect([shown(), site.site.NEEDS_SYNC]).toEqual([expect.stringContaining('old.jpg'), true]);
  expect(world.notices.shown).toEqual([expect.stringContaining('saved locally')]);
  expect(await synchronise(site)).toEqual(['machlogo new.jpg']);
  expect([shown(), site.site.NEEDS_SYNC]).toEqual([expect.stringContaining('new.jpg'), false]);
});

test('a machine that somebody has deleted stays so, though its new picture finds its place only then', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  const machine = machineIn(site);
  // Leaves a picture that has arrived without its place, so that a later run still has something
  // to write to the machine.
  await world.practice.control('fail', { operation: 'Attachment.AttachmentList', times: '2' });
  await QEL.changePicture(machine, image('new'));
  ann.connect('offline');
  await QEL.saveSiteEntity(machine, 'delete');
  ann.connect('online');
  world.later();
  // The run may find the picture's place, but can't send the deletion. Writing the path must not
  // bring the machine back, which the next line but one checks.
  await world.practice.control('fail', { operation: 'TMSiteProfile.SynchronizeSite' });
  await QEL.saveAllSiteEntities(MILL);
  expect(machine.DELETED).toBe(true);
  await synchronise(site);
  deviceOfSomebody();
  expect((await open()).find('machines', machine.MACHINE_ID)).toBeNull();
});

test('of many files nobody waits for each while the line is dead; one that fails alone keeps none back', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  ann.connect('offline');
  for (const name of ['1.jpg', '2.jpg', '3.jpg'])
    await QEL.createAttachment({ owner: machineIn(site), file: image(name, name) });
  ann.connect('online');
  const uploadsWhile = async (isDead: boolean) => {
    let uploads = 0;
    const restore = sendWith(async (url, init) => {
      if (url.includes('AttachFile')) uploads++;
      // With a dead line everything fails from the first upload on, while the requests before it
      // get through. Otherwise just the first upload itself is lost, and the two after it arrive.
      const isLost = isDead ? uploads > 0 : uploads === 1 && url.includes('AttachFile');
      if (isLost) throw new Error('lost');
      return world.practice.carry(url, init);
    });
    world.later();
    expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: false });
    restore();
    return [uploads, site.waiting.length];
  };
  // One attempt is enough to see that the line is dead: the other two files aren't tried, and all
  // three wait.
  expect(await uploadsWhile(true)).toEqual([1, 3]);
  // Here the failure concerns one file, so all three are tried and only that one is left waiting.
  expect(await uploadsWhile(false)).toEqual([3, 1]);
  expect(await synchronise(site)).toHaveLength(3);
});

test('nobody waits at a machine for its picture where the network leads nowhere', async () => {
  deviceOfSomebody();
  const site = await open();
  const asked: string[] = [];
  const restore = sendWith(async (url) => {
    // Keeps the last part of each address, which names the operation.
    asked.push(url.split('/').at(-1)!);
    throw new Error('lost');
  });
  expect(await QEL.changePicture(machineIn(site), image('Ann'))).toMatchObject({ success: true });
  restore();
  // Only the question whether the server can be reached went out. Had the upload been tried too,
  // the person would have waited for a second failure.
  expect(asked).toEqual(['tqMobileLog.checkStatus']);
  expect(world.notices.shown).toEqual([expect.stringContaining('saved locally')]);
  expect(await synchronise(site)).toEqual(['machlogo image.jpg']);
});

test.each([
  ['machines', 'given it one'],
  ['assets', 'given it one'],
  ['machines', 'deleted the one before'],
] as const)(
  'whoever gives one of the %s a picture while a colleague has %s is not asked about paths',
  async (kind, done) => {
    // Lets the application's own way of settling conflicts run, so that a question about paths
    // would come up here as it would for a person.
    QEL.decideBy(settle);
    const recordIn = (site: PlantSite): PlantRecord => site.list(kind).rows[0]!;
    const take = (site: PlantSite, name: string) => QEL.changePicture(recordIn(site), image(name, name));
    const ann = deviceOfSomebody();
    const site = await open();
    // For the case of a deletion there must first be a picture that the colleague can delete.
    if (done !== 'given it one') await take(site, 'before.jpg');
    deviceOfSomebody();
    const theirs = recordIn(await open());
    if (done === 'given it one') await take(theirs.within!, 'first.jpg');
    else await QEL.deletePicture(theirs, QEL.picturesOf(theirs));
    ann.takeUp();
    world.later();
    await take(site, 'second.jpg');
    // Both people have changed the column with the picture's path, yet no conflict is open and no
    // notice was shown.
    expect([site.openConflicts, world.notices.shown]).toEqual([[], []]);
    deviceOfSomebody();
    const record = recordIn(await open());
    const path = record.get(kind === 'machines' ? 'MACHINE_FILE_NAME' : 'IMAGE_PATH');
    // The record's path and its newest picture must agree; either alone could be right while the
    // other still points to the colleague's file.
    expect([QEL.picturesOf(record)[0]!.FILE_NAME, path]).toEqual([path, expect.stringContaining('second')]);
  },
);

test.each([
  ['stays', 'SERVER_VALUE', ['new.jpg']],
  ['goes, too', 'CLIENT_VALUE', []],
] as const)(
  "where a picture is deleted, a colleague's that has taken its place %s if the person wants that",
  async (_what, side, left) => {
    const pictures = (site: PlantSite) => QEL.picturesOf(machineIn(site)).map(({ USER_FILE }) => USER_FILE);
    const ann = deviceOfSomebody();
    const site = await open();
    await QEL.changePicture(machineIn(site), image('old', 'old.jpg'));
    deviceOfSomebody();
    world.later();
    await QEL.changePicture(machineIn(await open()), image('new', 'new.jpg'));
    ann.takeUp();
    world.later();
    // Stands in for the person: it answers the first open conflict with the value of the side
    // under test. The server's value keeps the colleague's picture, the client's carries the
    // deletion through.
    QEL.decideBy(async ({ openConflicts: [conflict] }) => {
      await QEL.resolveConflict(site, conflict!, conflict![side]);
    });
    // The items are worked out in order, so the pictures are read only after the deletion is done.
    expect([
      await QEL.deletePicture(machineIn(site), QEL.picturesOf(machineIn(site))),
      pictures(site),
    ]).toMatchObject([{ success: true }, left]);
    deviceOfSomebody();
    expect(pictures(await open())).toEqual(left);
  },
);

test('a picture stays that a colleague has given a machine while somebody was asked whether to delete the one before', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  await QEL.changePicture(machineIn(site), image('old', 'old.jpg'));
  // Noted before the colleague's change, as PicturePage does before it asks. Reading the list
  // again at the deletion would include "new.jpg" and hide the case.
  const seen = QEL.picturesOf(machineIn(site));
  deviceOfSomebody();
  world.later();
  await QEL.changePicture(machineIn(await open()), image('new', 'new.jpg'));
  ann.takeUp();
  await synchronise(site);
  const remove = () => QEL.deletePicture(machineIn(site), seen);
  // Refused as a whole: the picture that was seen is gone, and the one in its place was never part
  // of the question.
  expect(await remove()).toEqual({ success: false });
  expect(QEL.picturesOf(machineIn(site)).map(({ USER_FILE }) => USER_FILE)).toEqual(['new.jpg']);
  expect(world.notices.shown).toEqual([expect.stringContaining('Changed Meanwhile')]);
});

test('a new picture stays that has got the name of one whose place another took before', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  const take = (name: string) => QEL.changePicture(machineIn(site), image(name, name));
  await take('image.jpg');
  ann.connect('offline');
  await take('image.jpg');
  ann.connect('online');
  // It arrives, and the server doesn't tell where it is.
  await world.practice.control('fail', { operation: 'Attachment.AttachmentList', times: '2' });
  await take('other.jpg');
  ann.connect('offline');
  await take('image.jpg');
  ann.connect('online');
  // The last one taken wins although "image.jpg" had been used before it. Taking it for the
  // earlier file of that name would lose it or leave "other.jpg" in its place.
  expect(await synchronise(site)).toEqual(['machlogo image (2).jpg']);
});

test('a file is sent as soon as somebody wants that, with the machine that was created without a connection', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  ann.connect('offline');
  // Created offline, so the server doesn't know the machine yet and has nothing to attach a file
  // to.
  const owner = await createLathe(site);
  await QEL.createAttachment({ owner, file: new File(['pixels'], 'photo.jpg') });
  const [attachment] = site.below(owner, 'attachments');
  ann.connect('online');
  world.later();
  expect(await QEL.uploadAttachment(attachment!)).toMatchObject({ success: true });
  // Sending the one file has taken the machine along: it no longer counts as local, and nothing
  // waits.
  expect([owner.IS_LOCAL, site.waiting]).toEqual([false, []]);
});

test('a new picture may be called like the old one', async () => {
  deviceOfSomebody();
  const site = await open();
  for (const content of ['old', 'new'])
    expect(await QEL.changePicture(machineIn(site), image(content))).toMatchObject({ success: true });
  // The second picture goes up under a free name, and the first leaves the list.
  expect(namesIn(site)).toEqual(['machlogo image (2).jpg']);
  expect(world.notices.shown).toEqual([]);
});

test('a file that could not be noted leaves nothing on the device', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  // Makes the database refuse, so that the file is on the disk but can't be noted.
  const storing = vi.spyOn(sqlite, 'queryBatch').mockRejectedValue(new Error('disk I/O error'));
  const written = vi.spyOn(ann.disk, 'write');
  await QEL.createAttachment({ owner: machineIn(site), file: image('Ann') });
  storing.mockRestore();
  const [kept] = written.mock.calls[0]!;
  // The last write goes to the same path as the first, with no content, which takes the file away
  // again. Without it the disk would fill with files that no record knows.
  expect(written.mock.lastCall).toEqual([kept, undefined]);
  expect(world.notices.shown).toEqual(['Error: There was a problem saving the attachment']);
});

test('a photo that waits on an iPhone is shown and sent also after an update, which moves it', async () => {
  const ann = deviceOfSomebody();
  const opened = await open();
  ann.connect('offline');
  await QEL.createAttachment({ owner: machineIn(opened), file: image('Ann') });
  // Turns the stored paths back into those of an earlier installation: "/Application/1/" becomes
  // "/Application/0/", while the device itself still uses 1.
  const before = (column: string) => `${column} = replace(${column}, '/Application/1/', '/Application/0/')`;
  await sqlite.query(`UPDATE QEL_ATTACHMENTS SET ${before('LOCAL_PATH')}, ${before('INTERNAL_PATH')}`);
  // The change was made in the database only; the restart makes the application read it from
  // there.
  ann.restart();
  const site = await open();
  expect(filesIn(site).map(({ FULL_FILE_PATH }) => FULL_FILE_PATH)).toEqual([
    expect.stringContaining('/Application/1/'),
  ]);
  await synchronise(site);
  expect(world.notices.shown).toEqual([]);
});

test('a file that an earlier version has stored is shown, and known by its time', () => {
  const stored = { INTERNAL_PATH: 'cdvfile://localhost/files/a.jpg', LOCAL_PATH: 'file:///data/a.jpg' };
  // Months count from 0, so 4 is May. The date is local time, as is the text expected below.
  const taken = new Date(2026, 4, 31, 13, 45, 12, 123);
  // The time is stored as milliseconds in a string, and has to come out as a readable date with
  // its milliseconds kept.
  const file = new Attachment({ ...stored, CREATION_TMSTMP: String(taken.getTime()) });
  expect([file.FULL_FILE_PATH, file.CREATION_TMSTMP]).toEqual([
    'file:///data/a.jpg',
    expect.stringMatching(/^2026-05-31 13:45:12\.123/),
  ]);
});
