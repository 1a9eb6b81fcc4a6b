/*
 * Runs the simulated device in a real browser, so that its storage, files and images are genuine.
 * The tests go through the abilities the application uses, which exercises the native code
 * together with the simulated plugins. What the person would have seen happen is read from
 * `hand.happenings`.
 */
import { expect, test, vi } from 'vitest';
import { browserDisk, memoryDisk } from './disk';
import { simulatedDevice } from './simulated-device';

test('the browser keeps database and secrets for the next page', async () => {
  // Both devices get a disk object of their own, so what the second one finds can only have come
  // through the browser's storage or the token.
  const before = simulatedDevice({}, browserDisk());
  const database = await before.database!.open('kept.db', 'default');
  // The database outlives the test run, so a table from an earlier run has to go first, or
  // creating it would fail.
  await database.batch([
    'DROP TABLE IF EXISTS T',
    'CREATE TABLE T (A)',
    ['INSERT INTO T VALUES (?)', ['kept']],
  ]);
  const token = await before.fingerprint!.protect('secret');

  const after = simulatedDevice({}, browserDisk());
  const { rows } = await (await after.database!.open('kept.db', 'default')).query('SELECT A FROM T');
  expect(rows).toEqual([{ A: 'kept' }]);
  expect(await after.fingerprint!.reveal(token)).toBe('secret');
});

test('a picture is taken also where the page has no room to remember it', async () => {
  // Every write to the storage fails as if it were full. `getPicture` has to swallow that, since
  // its note matters only if the application is ended.
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new Error('QuotaExceededError');
  });
  expect(await simulatedDevice().camera!.getPicture('camera', { page: '', person: null })).toMatch(/^file:/);
});

test('files are written, read and removed', async () => {
  const device = simulatedDevice();
  // The name points to a parent directory and holds characters that file systems refuse. It comes
  // back as "_3_4 in_.txt", so the file stays in its folder.
  const kept = await device.files!.keep(new Blob(['abc'], { type: 'text/plain' }), '../3:4 in?.txt');
  const { address, internalPath } = kept;
  for (const each of [address, internalPath]) {
    const { file } = await device.files!.read(each);
    expect([file.name, file.type, await file.text()]).toEqual(['_3_4 in_.txt', 'text/plain', 'abc']);
  }
  // Beyond being read through the plugin, the internal path must work as an address that the page
  // itself can load.
  expect(await (await fetch(internalPath)).text()).toBe('abc');
  await device.files!.remove(address);
  await expect(device.files!.read(address)).rejects.toThrow('NOT_FOUND');
});

test('a photo for which there is no room leaves no part of it', async () => {
  const kept = new Map<string, unknown>();
  const disk = {
    read: async <T>(name: string) => kept.get(name) as T | undefined,
    write: async (name: string, value: unknown) => {
      // Writing nothing means removing, so this must succeed for the tidying up to work. Any other
      // write leaves a part behind and then fails, like a disk that fills up halfway.
      if (!value) return void kept.delete(name);
      kept.set(name, new File(['a'], 'part'));
      throw new Error('No space left');
    },
  };
  await expect(simulatedDevice({}, disk).files!.keep(new Blob(['abc']), 'a.jpg')).rejects.toThrow('No space');
  expect([...kept.keys()]).toEqual([]);
});

test('a drawing that was kept, whose type the device does not know, opens by its name', async () => {
  const { files, hand } = simulatedDevice();
  const { file } = await files!.keep(new Blob(['abc']), 'pump.step');
  await files!.open(file, file.name);
  // The third item is the type asked for. It must be an empty text, although the file plugin
  // reports such a type as null.
  expect(hand.happenings).toEqual([['file', expect.stringContaining('pump.step'), '']]);
});

test("only the application's own files are removed", async () => {
  const disk = memoryDisk();
  const { files } = simulatedDevice({}, disk);
  // The kept file is called "a", so dropping the last character of its address leaves the folder
  // with its slash.
  const folder = (await files!.keep(new Blob(), 'a')).address.slice(0, -1);
  // The last two begin with the application's folder yet lead out of it, one of them with encoded
  // dots, so comparing beginnings alone would accept them.
  for (const address of ['file:///photos/1.jpg', `${folder}../1.jpg`, `${folder}%2e%2e/1.jpg`]) {
    // The file must really be there: the removal then fails for being refused, not for finding
    // nothing, and reading it afterwards shows that it survived.
    await disk.write(address, new File(['own'], '1.jpg'));
    await expect(files!.remove(address)).rejects.toMatchObject({ reason: 'refused' });
    expect((await files!.read(address)).file.name).toBe('1.jpg');
  }
});

test('a picture is a file of the device', async () => {
  const device = simulatedDevice();
  const { file } = await device.files!.read(
    await device.camera!.getPicture('camera', { page: '', person: null }),
  );
  // Decoding the picture proves that its content is an image, which the type alone wouldn't show.
  const { width } = await createImageBitmap(file);
  expect([file.type, width]).toEqual(['image/jpeg', 640]);
});

// Each row holds the name, the type of the content and the type that the opening application is
// asked for. Parameters such as the charset are dropped, and a type that says merely "bytes" is
// passed on as empty.
test.each([
  ['letter.pdf', 'application/pdf', 'application/pdf'],
  ['notes.txt', 'text/plain;charset=utf-8', 'text/plain'],
  ['pump.dwg', 'application/octet-stream', ''],
])('%s of the type %s opens in an application that the person chooses', async (name, type, asked) => {
  const device = simulatedDevice();
  await device.files!.open(new Blob(['a'], { type }), name);
  expect(device.hand.happenings).toEqual([['file', expect.stringContaining(`/Download/${name}`), asked]]);
});
