/*
 * Checks the plugins' odd behaviour against small pages made by hand, which hold only the members
 * that the tested path touches. One test ends and restarts the application around a picture, the
 * others deal with odd addresses and with files of unknown size.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { filesOf } from './files';
import { cameraOf } from './plugins';
import type { ShellPage } from './shell-page';

test('a picture that outlives the application waits for whoever took it, where they took it', () => {
  const kept = new Map<string, string>();
  const page = {
    document: new EventTarget(),
    localStorage: {
      getItem: (name: string) => kept.get(name) ?? null,
      setItem: (name: string, text: string) => void kept.set(name, text),
      removeItem: (name: string) => void kept.delete(name),
    },
  } as unknown as ShellPage;
  // Each start makes a new camera over the same `kept`, as a restarted application would find it.
  // This `getPicture` doesn't answer, so the promise stays open and the note of what was wanted
  // remains in the storage.
  const start = () => cameraOf(page)({ getPicture() {} });
  const ann = { page: 'machines/7/image', person: 'ANN' };
  void start().getPicture('camera', ann);

  const came: unknown[] = [];
  const camera = start();
  camera.watchMissed(() => came.push(camera.missed));
  const pendingResult = { pluginServiceName: 'Camera', pluginStatus: 'OK', result: 'file:///1.jpg' };
  page.document.dispatchEvent(Object.assign(new Event('resume'), { pendingResult }));
  expect(came).toEqual([expect.objectContaining(ann)]);
  // Each differs from `ann` in one field. Asking for them gives null and must leave the picture in
  // place; the first `ann` then gets it and the second finds it gone.
  const others = [
    { ...ann, person: 'BEN' },
    { ...ann, page: 'machines/8/image' },
  ];
  const later = start();
  expect([...others, ann, ann].map((at) => later.takeMissed(at))).toEqual([
    null,
    null,
    'file:///1.jpg',
    null,
  ]);
});

test('a picture from the gallery is found whatever its name', async () => {
  const page = { localStorage: { setItem() {}, removeItem() {} } } as unknown as ShellPage;
  const from = (address: string) =>
    cameraOf(page)({ getPicture: (answer) => answer(address) }).getPicture('library', {
      page: '',
      person: null,
    });
  // The question mark and the digits go, and the rest is encoded: "#" becomes %23, "," becomes %2C
  // and "%" becomes %25. Left as it was, the "#" would begin a fragment and cut the path short.
  expect(await from('file:///cache/Pump #2, 50%.jpg?1767100000000')).toBe(
    'file:///cache/Pump%20%232%2C%2050%25.jpg',
  );
  // Without a time at its end the address counts as encoded already. Encoding it again would turn
  // %20 into %2520.
  expect(await from('file:///cache/a%20b.jpg')).toBe('file:///cache/a%20b.jpg');
});

test('a picture of which the gallery tells no size is read all the same', async () => {
  // Stands in for the reader that the file plugin puts into the page. With a size of -1
  // `readAsArrayBuffer` doesn't call `onload`, so a read that relied on it would hang until the
  // test times out.
  const PluginReader = class {
    result = '';
    onload = () => {};
    readAsDataURL() {
      this.result = 'data:image/jpeg;base64,YWJj';
      setTimeout(() => this.onload());
    }
    readAsArrayBuffer({ size }: File) {
      setTimeout(() => size >= 0 && this.onload());
    }
  };
  vi.stubGlobal('FileReader', PluginReader);
  // Registered before anything is awaited, so the true `FileReader` comes back even if the test
  // fails.
  onTestFinished(() => void vi.unstubAllGlobals());
  const picture = { name: 'content', type: 'image/jpeg', size: -1, lastModified: 0 };
  const entry = { toURL: () => '', file: (answer: (file: object) => void) => answer(picture) };
  const page = {
    requestFileSystem() {},
    resolveLocalFileSystemURL: (_address: string, answer: (found: object) => void) => answer(entry),
  } as unknown as ShellPage;
  const { file } = await filesOf(page, { open: () => null })!.read('content://photos/1');
  expect([file.type, await file.text()]).toEqual(['image/jpeg', 'abc']);
});
