/*
 * Plays out how changes made on several devices meet on one practice server, and what people are
 * asked when the changes clash. Code acts for the device that was last created or taken up, so the
 * order of deviceOfSomebody() and takeUp() decides whose data a line works with. Typically one
 * side saves offline or from an old copy, the other saves in between, and a synchronisation brings
 * both together. Questions go to the callback given to QEL.decideBy, which has to be set before
 * the save that raises them.
 */
import { expect, test, vi } from 'vitest';
import { notice } from '../data/request/notice';
import { sendWith } from '../data/request/transport';
import { parseDate, writeDate } from '../foundation/date-pattern';
import { QEL } from './qel';
import type { Department } from './records/department';
import type { Machine } from './records/machine';
import { change, deviceOfSomebody, MILL, newNote, open, withPlants } from './testing';
import { deleteRecord } from './tools/delete-record';

const world = withPlants();

test('two change an asset without a connection: only the field that both changed is asked about', async () => {
  const [ann, ben] = [deviceOfSomebody(), deviceOfSomebody()];
  ann.takeUp();
  const annSite = await open();
  const [asset] = annSite.list('assets').rows;
  const number = asset!.ASSET_NO;
  ben.takeUp();
  const benSite = await open();
  ben.connect('offline');
  world.later();
  const benAsset = benSite.find('assets', number)!;
  // Both sides hold the same asset number in separate objects. Without that, Ben's edit would show
  // up in Ann's copy at once and there would be nothing to merge.
  expect(benAsset).not.toBe(asset);
  expect(await change(benAsset, { ASSET_DESC: 'From Ben', MODEL_NO: 'B1' })).toMatchObject({ success: true });
  ann.takeUp();
  ann.connect('offline');
  // The two edits overlap in ASSET_DESC alone: MODEL_NO is touched by Ben only and BAY_LOCATION by
  // Ann only. Ann synchronises first, so her text is the server's value by the time Ben's edit is
  // sent.
  await change(asset!, { ASSET_DESC: 'From Ann', BAY_LOCATION: 'A7' });
  expect(annSite.site.UNSAVED_CHANGES).toBe(true);
  ann.connect('online');
  world.later();
  expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: true });
  expect(annSite.site.NEEDS_SYNC).toBe(false);

  // Ben was offline with an unsent edit. The restart shows that the edit is kept on the device,
  // not just in memory. It also puts him back online, since no connect call follows before the
  // save.
  ben.restart();
  world.later();
  const asked: string[] = [];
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
  ann.takeUp();
  world.later();
  await QEL.saveAllSiteEntities(MILL);
  expect(annSite.find('assets', number)).toMatchObject(both);
  expect(world.notices.shown).toEqual([]);
});

const hour = 3_600_000;
const STAMP = 'LAST_UPD_TMSTMP';

/** The devices' clocks are so far ahead of the server's, which reads their stamps as many hours later again. */
function keepTime(ahead: number, zones: number) {
  // Requests still reach the practice server, but with time shifted both ways. The answer's date
  // header is set back by ahead, and the stamp in a request is moved forward by ahead plus the
  // zones. With 20 minutes and no zones, a device at 12:00 reads 11:40 in the header, and a stamp
  // of 11:40 arrives as 12:00. The hours of the zones don't show in the header.
  sendWith(async (url, { body, ...init }) => {
    const fields = new URLSearchParams(body as URLSearchParams);
    const asked = parseDate(fields.get(STAMP) ?? '', 'Y-m-d-H.i.s.u');
    const read = asked && new Date(asked.getTime() + ahead + zones * hour);
    if (read) fields.set(STAMP, writeDate(read, 'Y-m-d-H.i.s.u'));
    const answer = await world.practice.carry(url, { ...init, body: fields });
    const headers = { date: new Date(Date.now() - ahead).toUTCString() };
    return new Response(answer.body, { status: answer.status, headers });
  });
}

// The second column is in milliseconds, the third in hours. A third of an hour is 20 minutes;
// three days fast with 26 zone hours moves a stamp 98 hours forward, and three days slow moves it
// 72 hours back.
test.each([
  ['26 hours east of the server', 0, 26],
  ['whose clock is 20 minutes fast', hour / 3, 0],
  ['whose clock is three days fast', 72 * hour, 26],
  ['whose clock is three days slow', -72 * hour, 0],
])("a colleague's change arrives on a device %s before it is written over", async (_which, ahead, zones) => {
  keepTime(ahead, zones);
  const ann = deviceOfSomebody();
  const [asset, other] = (await open()).list('assets').rows;
  deviceOfSomebody();
  world.later();
  const theirs = (await open()).find('assets', asset!.ASSET_NO)!;
  await change(theirs, { ASSET_DESC: 'From Ben', MODEL_NO: 'B1' });
  ann.takeUp();
  // Before that another save has pulled, too.
  await change(other!, { MODEL_NO: 'A1' });
  world.later();
  const asked: unknown[] = [];
  QEL.decideBy(async (site) => void asked.push(...site.openConflicts.map((each) => each.SERVER_VALUE)));
  await change(asset!, { ASSET_DESC: 'From Ann' });
  // B1 has come in with Ben's edit, though Ann didn't touch that field of this asset. No question
  // comes either: his text had reached her copy with the save of the other asset, so she
  // overwrites something she already had.
  expect([asset!.MODEL_NO, asked]).toEqual(['B1', []]);
});

test('an asset that becomes active again brings its attributes, and a colleague goes on with them', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  const { ASSET_NO } = site.list('assets').rows[0]!;
  const attributes = () => site.naming('assetAttributes', 'ASSET_NO', 'assets', ASSET_NO);
  const before = attributes().map(({ id }) => id);
  const ben = deviceOfSomebody();
  const theirs = (await open()).find('assets', ASSET_NO)!;
  // One round: Ben stores the status, then Ann synchronises and looks the asset up. She has
  // nothing of her own to send, so her save serves to fetch. The result is null where the asset is
  // no longer in her list.
  const set = async (ASSET_STATUS_CD: string) => {
    ben.takeUp();
    world.later();
    await change(theirs, { ASSET_STATUS_CD });
    ann.takeUp();
    world.later();
    await QEL.saveAllSiteEntities(MILL);
    return site.find('assets', ASSET_NO);
  };
  // Ben's device is the active one here. Staying at the asset lets him go on changing the same
  // object after he has set it inactive; the next test shows that it goes once it is left.
  const leave = QEL.beAt(theirs.within!, theirs);
  expect(await set('I')).toBeNull();
  expect(await set('A')).not.toBeNull();
  expect(attributes().map(({ id }) => id)).toEqual(before);
  leave();
});

test('whoever has set an asset inactive by mistake takes that back before they leave it', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  const [asset] = site.list('assets').rows;
  const leave = QEL.beAt(site, asset!);
  // Four rounds, inactive and active with each network. The lookup has to find the asset even at
  // I, because leave hasn't been called yet.
  for (const network of ['online', 'offline'] as const) {
    for (const ASSET_STATUS_CD of ['I', 'A']) {
      world.later();
      ann.connect(network);
      await change(asset!, { ASSET_STATUS_CD });
      ann.connect('online');
      world.later();
      expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: true });
      expect(site.find('assets', asset!.ASSET_NO)).toMatchObject({ ASSET_STATUS_CD });
    }
  }
  await change(asset!, { ASSET_STATUS_CD: 'I' });
  leave();
  // leave() isn't awaited, so an empty task is put through the site's turn before the lookup.
  // After that the inactive asset can't be found any more.
  await site.inTurn(async () => {});
  expect(site.find('assets', asset!.ASSET_NO)).toBeNull();
  expect(world.notices.shown).toEqual([]);
});

test('two move a machine: only its place is asked about, and its name goes with it', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  const [machine] = site.list('machines').rows;
  const [, second, third] = site.list('departments').rows;
  const move = (record: Machine, to: Department) => {
    const { DEPARTMENT_ID, DEPARTMENT_DESCR } = to;
    return change(record, { DEPARTMENT_ID, DEPARTMENT_DESCR });
  };
  ann.connect('offline');
  await move(machine!, second!);
  deviceOfSomebody();
  world.later();
  await move((await open()).find('machines', machine!.MACHINE_ID)!, third!);
  ann.takeUp();
  ann.connect('online');
  world.later();
  const asked: string[] = [];
  QEL.decideBy(async () => {
    for (const each of site.openConflicts) {
      asked.push(each.FIELD_NAME);
      await QEL.resolveConflict(site, each, each.SERVER_VALUE);
    }
  });
  expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: true });
  // Id and name both differ between the sides, but just the id is asked about. It is answered with
  // the server's value, so the name has to follow it to the third department, on Ann's device and
  // on a fresh one.
  expect(asked).toEqual(['DEPARTMENT_ID']);
  deviceOfSomebody();
  const { DEPARTMENT_ID, DEPARTMENT_DESCR } = third!;
  for (const each of [machine!, (await open()).find('machines', machine!.MACHINE_ID)!])
    expect(each).toMatchObject({ DEPARTMENT_ID, DEPARTMENT_DESCR });
});

test.each([
  ['server', 'SERVER_VALUE'],
  ['device', 'CLIENT_VALUE'],
] as const)(
  'an asset that two have moved is all where the %s has it, once people say so',
  async (_where, side) => {
    const ann = deviceOfSomebody();
    const site = await open();
    const asset = site.list('assets').rows.find(({ LOC_STATUS_CD }) => LOC_STATUS_CD === 'IS')!;
    const { DEPARTMENT_ID } = asset;
    const { STORE_ID } = site.list('storerooms').getWhere({ DEPARTMENT_ID })[0]!;
    const machine = site.list('machines').rows.find((each) => each.DEPARTMENT_ID !== DEPARTMENT_ID)!;
    // Ours and theirs spell out the same five fields, so a result mixed from both, such as our
    // storeroom with their machine, fails the last check.
    const ours = { LOC_STATUS_CD: 'II', DEPARTMENT_ID, PROD_LINE_ID: '', MACHINE_ID: '', STORE_ID };
    const { PROD_LINE_ID, MACHINE_ID } = machine;
    const place = { DEPARTMENT_ID: machine.DEPARTMENT_ID, PROD_LINE_ID, MACHINE_ID };
    const theirs = { LOC_STATUS_CD: 'IS', ...place, STORE_ID: '' };
    ann.connect('offline');
    await change(asset, ours);
    deviceOfSomebody();
    world.later();
    await change((await open()).find('assets', asset.ASSET_NO)!, theirs);
    ann.takeUp();
    ann.connect('online');
    // Whoever stops half-way is asked about the rest the next time.
    for (const isAll of [false, true]) {
      world.later();
      QEL.decideBy(async () => {
        // The first round settles two conflicts and leaves the rest open, the second settles what
        // is left. There have to be more than two at the start, otherwise the first save would
        // already succeed.
        for (const each of isAll ? site.openConflicts : site.openConflicts.slice(0, 2))
          await QEL.resolveConflict(site, each, each[side]);
      });
      expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: isAll });
    }
    deviceOfSomebody();
    const agreed = side === 'CLIENT_VALUE' ? ours : theirs;
    for (const each of [asset, (await open()).find('assets', asset.ASSET_NO)])
      expect(each).toMatchObject(agreed);
  },
);

test.each([
  ['server', 'SERVER_VALUE'],
  ['device', 'CLIENT_VALUE'],
] as const)(
  'an asset that a colleague has moved while its form was open is all where the %s has it, once people say so',
  async (_where, side) => {
    const ann = deviceOfSomebody();
    const site = await open();
    const asset = site.list('assets').rows.find(({ MACHINE_ID }) => MACHINE_ID)!;
    const { DEPARTMENT_ID, PROD_LINE_ID, MACHINE_ID, BAY_LOCATION } = asset;
    const form = asset.deepClone();
    form.set({ BAY_LOCATION: 'B7' });
    deviceOfSomebody();
    world.later();
    const { DEPARTMENT_ID: other } = site.list('departments').rows.find((each) => each.id !== DEPARTMENT_ID)!;
    // The colleague passes the bay on unchanged. Where the server's side is chosen, the old bay
    // therefore has to win over B7, although only Ann edited it: the bay is settled along with the
    // place.
    const theirs = { DEPARTMENT_ID: other, PROD_LINE_ID: '', MACHINE_ID: '', BAY_LOCATION };
    await change((await open()).find('assets', asset.ASSET_NO)!, theirs);
    ann.takeUp();
    world.later();
    await QEL.saveAllSiteEntities(MILL);
    expect(asset).toMatchObject(theirs);
    QEL.decideBy(async () => {
      for (const each of site.openConflicts) await QEL.resolveConflict(site, each, each[side]);
    });
    // The question comes up at this save, because the form's edit wasn't stored before. The form
    // still holds the place from before the move, so the device's side puts the asset back there,
    // with B7.
    await QEL.saveSiteEntity(form);
    deviceOfSomebody();
    world.later();
    const ours = { DEPARTMENT_ID, PROD_LINE_ID, MACHINE_ID, BAY_LOCATION: 'B7' };
    for (const each of [asset, (await open()).find('assets', asset.ASSET_NO)])
      expect(each).toMatchObject(side === 'CLIENT_VALUE' ? ours : theirs);
  },
);

// The expected accounts are AP_TQ_LOC followed by CUST_NO. The asset starts with TX13 and
// 10000100; one person sets the number to 88001, the other sets TX14. Merging field by field would
// give TX1488001, which neither of them chose. So it has to be TX14 with 10000100 from the server,
// or TX13 with 88001 from the device.
test.each([
  ['without a connection', 'SERVER_VALUE', 'TX1410000100'],
  ['in a form that stood open', 'CLIENT_VALUE', 'TX1388001'],
] as const)(
  'an asset that two have given to different accounts, one of them %s, belongs to one of these',
  async (how, side, account) => {
    const ann = deviceOfSomebody();
    const site = await open();
    const [asset] = site.list('assets').rows;
    const form = asset!.deepClone();
    const isWaiting = how === 'without a connection';
    form.set({ CUST_NO: '88001' });
    ann.connect('offline');
    // When waiting, the edit is stored offline and meets the colleague's at the synchronisation.
    // Otherwise the form stays unsaved until after it, and the conflict comes from the old values
    // that the clone still holds.
    if (isWaiting) await QEL.saveSiteEntity(form);
    deviceOfSomebody();
    world.later();
    await change((await open()).find('assets', asset!.ASSET_NO)!, { AP_TQ_LOC: 'TX14' });
    ann.takeUp();
    ann.connect('online');
    world.later();
    QEL.decideBy(async () => {
      for (const each of site.openConflicts) await QEL.resolveConflict(site, each, each[side]);
    });
    await QEL.saveAllSiteEntities(MILL);
    if (!isWaiting) await QEL.saveSiteEntity(form);
    deviceOfSomebody();
    world.later();
    for (const each of [asset, (await open()).find('assets', asset!.ASSET_NO)])
      expect(each!.FULL_CUSTOMER_NO).toBe(account);
  },
);

test('whoever puts back what they had changed is asked about what the colleague says now', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  const [asset] = site.list('assets').rows;
  const { ASSET_DESC } = asset!;
  ann.connect('offline');
  await change(asset!, { ASSET_DESC: 'From Ann' });
  const ben = deviceOfSomebody();
  const theirs = (await open()).find('assets', asset!.ASSET_NO)!;
  const hearFromBen = async (text: string) => {
    ben.takeUp();
    world.later();
    await change(theirs, { ASSET_DESC: text });
    ann.takeUp();
    ann.connect('online');
    world.later();
    return QEL.saveAllSiteEntities(MILL);
  };
  QEL.decideBy(async () => {});
  await hearFromBen('From Ben');
  ann.connect('offline');
  await change(asset!, { ASSET_DESC });
  const asked: unknown[] = [];
  QEL.decideBy(async () => {
    for (const each of site.openConflicts) {
      asked.push(each.SERVER_VALUE);
      await QEL.resolveConflict(site, each, each.SERVER_VALUE);
    }
  });
  expect(await hearFromBen('From Ben, later')).toEqual({ success: true });
  // One question, about the newest text. The earlier server value must not be asked about any
  // more, nor may the restored text go up without asking.
  expect(asked).toEqual(['From Ben, later']);
  deviceOfSomebody();
  expect((await open()).find('assets', asset!.ASSET_NO)!.ASSET_DESC).toBe('From Ben, later');
});

test("whoever has taken a colleague's value isn't asked about the colleague's next one", async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  const [asset, other] = site.list('assets').rows;
  ann.connect('offline');
  await change(asset!, { ASSET_DESC: 'From Ann' });
  const ben = deviceOfSomebody();
  const theirs = (await open()).find('assets', asset!.ASSET_NO)!;
  const asked: unknown[] = [];
  QEL.decideBy(async () => {
    for (const each of site.openConflicts) {
      asked.push(each.SERVER_VALUE);
      await QEL.resolveConflict(site, each, each.SERVER_VALUE);
    }
  });
  // Three rounds: in the first, Ann's offline text meets Ben's and she takes his. From then on she
  // has no text of her own to defend, so the second and third have to come in unasked.
  for (const [at, ASSET_DESC] of ['From Ben', 'From Ben, later', 'From Ben, at last'].entries()) {
    ben.takeUp();
    world.later();
    await change(theirs, { ASSET_DESC });
    ann.takeUp();
    ann.connect('online');
    world.later();
    // What is said about the first one waits until the whole site is synchronised.
    await change(other!, { MODEL_NO: `A${at}` });
    expect(asset!.ASSET_DESC).toBe(ASSET_DESC);
  }
  expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: true });
  expect([asked, asset!.ASSET_DESC, site.site.NEEDS_SYNC]).toEqual([
    ['From Ben'],
    'From Ben, at last',
    false,
  ]);
});

test("an asset that a colleague sends to another supplier doesn't keep the name of the one before", async () => {
  const ann = deviceOfSomebody();
  const [asset] = (await open()).list('assets').rows;
  await change(asset!, { LOC_STATUS_CD: 'OR', AL_SUP_LOC_NO: '30006', SUPPLIER_NAME: 'BEACON TIRE' });
  deviceOfSomebody();
  world.later();
  const theirs = (await open()).find('assets', asset!.ASSET_NO)!;
  await change(theirs, { AL_SUP_LOC_NO: '30001', SUPPLIER_NAME: 'COASTAL GRAIN' });
  ann.takeUp();
  // Reads the asset anew on each call. Before the synchronisation Ann still has her own pair;
  // afterwards the number is Ben's, and the name that belonged to 30006 must not stand beside it.
  const supplier = () => [asset!.AL_SUP_LOC_NO, asset!.SUPPLIER_NAME];
  expect(supplier()).toEqual(['30006', 'BEACON TIRE']);
  world.later();
  await QEL.saveAllSiteEntities(MILL);
  expect(supplier()).toEqual(['30001', '']);
});

test('two save the same field at the same moment: the later one is asked', async () => {
  const ann = deviceOfSomebody();
  const [asset] = (await open()).list('assets').rows;
  const ben = deviceOfSomebody();
  // No world.later() comes between this save and Ann's, which is what makes them the same moment.
  // Her decider settles nothing, so Ben's text stays on the server.
  await change((await open()).find('assets', asset!.ASSET_NO)!, { ASSET_DESC: 'From Ben' });
  ann.takeUp();
  const asked: unknown[] = [];
  QEL.decideBy(async (site) => void asked.push(...site.openConflicts.map((each) => each.SERVER_VALUE)));
  await change(asset!, { ASSET_DESC: 'From Ann' });
  expect(asked).toEqual(['From Ben']);
  ben.takeUp();
  expect((await open()).find('assets', asset!.ASSET_NO)!.ASSET_DESC).toBe('From Ben');
});

test.each([
  ['without a connection', 'offline'],
  ['whose first sending failed', 'online'],
] as const)('two write the first note of a machine: the later one, %s, is asked', async (_how, network) => {
  // Returns a reader bound to the site that was open at the time. That lets the end of the test
  // look at both devices' notes, whichever device is active then.
  const write = async (text: string) => {
    const site = await open();
    const note = newNote(site, text);
    await QEL.saveSiteEntity(note, 'create');
    return () => site.find('notebooks', note.id)!.NOTEBOOK_TEXT;
  };
  const ann = deviceOfSomebody();
  await open();
  ann.connect(network);
  // The failure has to hit Ann's push and be over before Ben's, whose text is expected on the
  // server later. Ann's note then waits on her device, just as it does offline.
  if (network === 'online')
    await world.practice.control('fail', { operation: 'TMSiteProfile.PushSynchronizeSite' });
  const annNote = await write('From Ann');
  const ben = deviceOfSomebody();
  const benNote = await write('From Ben');
  ann.takeUp();
  ann.connect('online');
  world.later();
  const asked: unknown[] = [];
  QEL.decideBy(async (site) => {
    for (const each of site.openConflicts) {
      asked.push(`${each.FIELD_NAME}: ${each.SERVER_VALUE} or ${each.CLIENT_VALUE}`);
      await QEL.resolveConflict(site, each, 'From both');
    }
  });
  expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: true });
  expect(asked).toEqual(['NOTEBOOK_TEXT: From Ben or From Ann']);
  ben.takeUp();
  world.later();
  await QEL.saveAllSiteEntities(MILL);
  expect([annNote(), benNote()]).toEqual(['From both', 'From both']);
});

test.each(['online', 'offline'] as const)(
  'what somebody has written into a note, %s, stays though a colleague has deleted what stood there before',
  async (network) => {
    const ann = deviceOfSomebody();
    const site = await open();
    const [machine] = site.list('machines').rows;
    await QEL.saveSiteEntity(newNote(site, 'Runs hot'), 'create');
    const [note] = site.below(machine!, 'notebooks');
    const ben = deviceOfSomebody();
    const theirs = await open();
    ann.takeUp();
    ann.connect(network);
    // Offline, Ann's text is stored before the deletion and waits. Online, it is written after the
    // deletion, further down, but before her device has heard of it. Either way Ben deleted
    // without having seen her text.
    if (network === 'offline') await change(note!, { NOTEBOOK_TEXT: 'Runs hot\nThe seat is worn' });
    ben.takeUp();
    world.later();
    await QEL.saveSiteEntity(theirs.find('notebooks', note!.id)!, 'delete');
    ann.takeUp();
    ann.connect('online');
    world.later();
    if (network === 'online') await change(note!, { NOTEBOOK_TEXT: 'Runs hot\nThe seat is worn' });
    expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: true });
    expect([site.waiting, world.notices.shown]).toEqual([[], []]);
    ben.takeUp();
    world.later();
    expect((await open()).find('notebooks', note!.id)?.NOTEBOOK_TEXT).toBe('Runs hot\nThe seat is worn');
  },
);

test.each(['online', 'offline'] as const)(
  'a note that somebody deletes, %s, stays where a colleague has written into it since they have seen it',
  async (network) => {
    const ann = deviceOfSomebody();
    const site = await open();
    const [machine] = site.list('machines').rows;
    await QEL.saveSiteEntity(newNote(site, 'Runs hot'), 'create');
    const [note] = site.below(machine!, 'notebooks');
    ann.connect(network);
    const remove = () => QEL.saveSiteEntity(note!, 'delete');
    if (network === 'offline') await remove();
    deviceOfSomebody();
    world.later();
    await change((await open()).find('notebooks', note!.id)!, { NOTEBOOK_TEXT: 'Runs hot\nOrder a seal' });
    ann.takeUp();
    ann.connect('online');
    world.later();
    // Offline, the deletion was already given before the colleague wrote, so a fixed answer fills
    // in here. Online, the save itself has to report failure, because the text has changed since
    // Ann saw it.
    const answered = network === 'online' ? await remove() : { success: false };
    expect(answered).toEqual({ success: false });
    expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: true });
    expect(site.below(machine!, 'notebooks')).toEqual([note]);
    expect([note!.NOTEBOOK_TEXT, site.waiting]).toEqual(['Runs hot\nOrder a seal', []]);
    // Now they know what they delete.
    expect(await remove()).toMatchObject({ success: true });
    expect(site.below(machine!, 'notebooks')).toEqual([]);
  },
);

test('a note stays where what a colleague has written comes while somebody is asked whether to delete it', async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  const [machine] = site.list('machines').rows;
  await QEL.saveSiteEntity(newNote(site, 'Runs hot'), 'create');
  const [note] = site.below(machine!, 'notebooks');
  deviceOfSomebody();
  world.later();
  await change((await open()).find('notebooks', note!.id)!, { NOTEBOOK_TEXT: 'Order a seal' });
  ann.takeUp();
  // Says yes to the question, but first loads the colleague's text, as if it came in while the
  // question was open. The first deletion therefore has to stop, since the yes was given for
  // another text. At the second nothing new comes, and the note goes.
  vi.spyOn(notice, 'confirm').mockImplementation(async () => {
    await QEL.loadNotebook(machine!, true);
    return true;
  });
  expect(await deleteRecord(note!)).toBe(false);
  expect([note!.NOTEBOOK_TEXT, note!.DELETED]).toEqual(['Order a seal', false]);
  expect(await deleteRecord(note!)).toBe(true);
});

test("where a colleague's value is taken, the history tells nothing of the other one", async () => {
  const ann = deviceOfSomebody();
  const [asset] = (await open()).list('assets').rows;
  ann.connect('offline');
  await change(asset!, { ACQ_PRICE: 7, REPL_PRICE: 9 });
  deviceOfSomebody();
  world.later();
  await change((await open()).find('assets', asset!.ASSET_NO)!, { ACQ_PRICE: 8 });
  ann.takeUp();
  ann.connect('online');
  world.later();
  const before = world.practice.sent.length;
  // Whoever puts the question off decides it with the whole site.
  QEL.decideBy(async () => {});
  await change(asset!, { MODEL_NO: 'other' });
  QEL.decideBy(async (site) => {
    for (const each of site.openConflicts) await QEL.resolveConflict(site, each, each.SERVER_VALUE);
  });
  expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: true });
  const actions = world.practice.sent.slice(before).flatMap(({ fields }) => {
    const sent = JSON.parse(fields.get('ACTIONS') ?? '[]') as {
      type: string;
      data: { changeList?: string };
    }[];
    // Takes the first field name out of a change list, for instance Model Number where FIELD is
    // set to that. An action without a list gives undefined, as the asset itself does below.
    return sent.map(({ type, data }) => [type, /"FIELD":"(.*?)"/.exec(data.changeList ?? '')?.[1]]);
  });
  // Over both saves the asset goes up once, and the history speaks of the replacement price and
  // the model number. ACQ_PRICE, where Ann wrote 7 and took the colleague's 8, has no entry.
  expect(actions).toEqual([
    ['assets', undefined],
    ['assetHistory', 'Replacement Price'],
    ['assetHistory', 'Model Number'],
  ]);
});

test("an asset's history tells also where somebody leaves it against a colleague's move", async () => {
  const ann = deviceOfSomebody();
  const site = await open();
  const [asset] = site.list('assets').rows;
  const { DEPARTMENT_ID, MACHINE_ID } = asset!;
  const machine = site.list('machines').rows.find((each) => each.MACHINE_ID !== MACHINE_ID)!;
  ann.connect('offline');
  await change(asset!, { MACHINE_ID: machine.MACHINE_ID });
  deviceOfSomebody();
  world.later();
  const theirs = await open();
  const other = theirs.list('departments').rows.find((each) => each.DEPARTMENT_ID !== DEPARTMENT_ID)!;
  await change(theirs.find('assets', asset!.ASSET_NO)!, { DEPARTMENT_ID: other.DEPARTMENT_ID });
  ann.takeUp();
  ann.connect('online');
  world.later();
  QEL.decideBy(async () => {
    for (const each of site.openConflicts) await QEL.resolveConflict(site, each, each.CLIENT_VALUE);
  });
  await change(asset!, { MODEL_NO: 'other' });
  const told = world.practice.sent.flatMap(({ fields }) => {
    const actions = JSON.parse(fields.get('ACTIONS') ?? '[]') as { data: { changeList?: string } }[];
    return actions.flatMap(({ data }) => JSON.parse(data.changeList ?? '[]') as Record<string, string>[]);
  });
  // Requests of both devices are collected, so only the last three entries about the place are
  // compared: the colleague's move, Ann's new machine and the department set back. The last one
  // starts from the colleague's department, not from the one Ann's copy had, because that is what
  // her answer replaces.
  const places = told.filter(({ SECTION }) => SECTION === 'Location').slice(-3);
  expect(places.map(({ FIELD, BEFORE_VALUE, AFTER_VALUE }) => [FIELD, BEFORE_VALUE, AFTER_VALUE])).toEqual([
    ['Department', DEPARTMENT_ID, other.DEPARTMENT_ID],
    ['Machine', MACHINE_ID, machine.MACHINE_ID],
    ['Department', other.DEPARTMENT_ID, DEPARTMENT_ID],
  ]);
  expect(site.site.NEEDS_SYNC).toBe(false);
});

const required = { ASSET_GRP_CD: 'PMP', ASSET_TYPE_CD: 'CO', ASSET_STATUS_CD: 'A', LOC_STATUS_CD: 'IS' };
const owner = { AP_TQ_LOC: 'TX13', CUST_NO: '10000100' };

test('what is created without a connection is there once, though the answer to it got lost', async () => {
  const device = deviceOfSomebody();
  QEL.releaseSite(await open());
  device.restart({ network: 'offline' });
  const site = await open();
  const counts = () => (['departments', 'machines', 'assets'] as const).map((name) => site.list(name).count);
  const before = counts();
  // The order matters: the machine names the department's id and the asset names both, so each has
  // to exist before the next is created.
  const department = QEL.createRecord(site, 'departments', { DEPARTMENT_DESCR: 'Annex' });
  await QEL.saveSiteEntity(department, 'create');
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
  world.later();
  // The server takes the push in but the answer goes missing, so the device sees a failure and
  // can't tell that its records have arrived. The later synchronisation must not create them
  // twice.
  await world.practice.control('lost', { operation: 'TMSiteProfile.PushSynchronizeSite' });
  expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: false });
  device.restart({ network: 'offline' });
  const again = await open();
  const [kept] = again.list('assets').getWhere('SERIAL_NO', 'NEW-1');
  await change(kept!, { ASSET_DESC: 'Oil pump, renamed' });
  device.connect('online');
  world.later();
  expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: true });
  expect(again.site.UNSAVED_CHANGES).toBe(false);

  deviceOfSomebody();
  for (const each of [again, await open()]) {
    // Anything after the first match would be a second copy of the pump. The counts below check
    // the same for departments and machines: one more of each than before.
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
    expect(names.map((name) => each.list(name).count)).toEqual(before.map((count) => count + 1));
  }
});

test('one of five changes is refused, and waits', async () => {
  const device = deviceOfSomebody();
  const site = await open();
  device.connect('offline');
  const [first, second, third] = site.list('assets').rows;
  const [machine] = site.list('machines').rows;
  const [department] = site.list('departments').rows;
  // Four edits and one new asset make the five changes. They are collected offline so that they go
  // up in one synchronisation.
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
  await QEL.saveSiteEntity(taken, 'create');
  device.connect('online');
  world.later();
  expect(await QEL.saveAllSiteEntities(MILL)).toEqual({ success: false });
  const told = /upload 1 of 5 changes .*\nAsset x - The serial number is in use\.$/s;
  expect(world.notices.shown).toEqual([expect.stringMatching(told)]);
  device.restart();
  world.later();
  const again = await open();
  // The four accepted changes are done with; just the refused asset still waits, and it does so
  // even after a restart.
  expect(again.waiting.map(({ id }) => id)).toEqual([taken.ASSET_NO]);
  expect(again.site.UNSAVED_CHANGES).toBe(true);
  await change(again.waiting[0]!, { SERIAL_NO: 'FREE-1' });
  expect(again.waiting).toEqual([]);
});
