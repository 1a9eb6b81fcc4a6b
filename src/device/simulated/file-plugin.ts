/*
 * Plays the shell's file plugin over a disk that maps addresses to files. A caller goes from the
 * file system to a directory and on to an entry, or resolves a known address, and then reads,
 * writes or removes through the entry. `answers` is consulted at the time of each call, so refusal
 * can be switched on while the device is in use.
 */
import type { DirectoryPlugin, FileEntryPlugin, FileWriterPlugin, ShellPage } from '../native/shell-page';
import type { Answers } from './answers';
import type { Disk } from './disk';

export const dataDirectory = 'file:///simulated/Application/1/';
/**
 * The root that `requestFileSystem` answers with, whatever kind and size are asked for.
 */
const temporaryDirectory = 'file:///simulated/temporary/';

/** The file's content as an address that a page can show. */
function contentAddress(file: File) {
  return new Promise<string>((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(reader.error ?? new Error('The file has no content'));
    reader.readAsDataURL(file);
  });
}

/** A device's files, each kept on the disk under its address. */
export function filePlugin(answers: Answers, disk: Disk) {
  const contents = new Map<string, string>();

  // Refusal comes before the search, so a refused caller doesn't learn whether the file exists.
  // The failures are plain objects with a code, of which `errorOf` makes "Error NOT_FOUND_ERR".
  async function found(address: string) {
    if (answers.files === 'refuse') throw { code: 'NO_MODIFICATION_ALLOWED_ERR' };
    const file = await disk.read<File>(address);
    if (!file) throw { code: 'NOT_FOUND_ERR' };
    return file;
  }

  function writer(address: string): FileWriterPlugin {
    // `write` reads the handlers from `made` when the disk has finished, so those set after
    // `createWriter` answered are found. Success calls `onwriteend` and failure `onerror`, not
    // both.
    const made: FileWriterPlugin = {
      onwriteend: null,
      onerror: null,
      write(bytes) {
        // The file is named after the last part of its address, decoded: ".../a%20b.txt" gives "a
        // b.txt".
        const name = decodeURIComponent(address.split('/').at(-1)!);
        const file = new File([bytes], name, { type: bytes.type });
        void disk.write(address, file).then(
          () => made.onwriteend?.(),
          (error: unknown) => made.onerror?.(error),
        );
      },
    };
    return made;
  }

  const entry = (address: string): FileEntryPlugin => ({
    name: decodeURIComponent(address.split('/').at(-1)!),
    nativeURL: address,
    // A page from a server can't show files of the device.
    toURL: () => `${contents.get(address) ?? ''}#${address}`,
    file: (answer, fail) =>
      void found(address)
        .then(async (file) => {
          // Filled before the answer is given, so `toURL` holds the content once `file` has
          // answered. Before that it is just "#" and the address.
          contents.set(address, await contentAddress(file));
          // Of an ending that the device doesn't know the plugin says null.
          return file.type
            ? file
            : Object.defineProperty(new File([file], file.name), 'type', { value: null });
        })
        .then(answer, fail),
    createWriter: (answer) => answer(writer(address)),
    // The file is looked up first, so removing one that is missing fails with NOT_FOUND_ERR
    // instead of seeming to succeed.
    remove: (answer, fail) =>
      void found(address)
        .then(() => disk.write(address, undefined))
        .then(answer, fail),
  });

  const directory = (address: string): DirectoryPlugin => ({
    // Directories aren't stored; they exist as the beginnings of addresses, so asking for one
    // succeeds whether or not it holds files.
    getDirectory: (name, _options, answer) => answer(directory(`${address}${name}/`)),
    // Encoding keeps a name to one part of the address: "a/b#c" becomes "a%2Fb%23c". An open "#"
    // would also mislead the resolving below, which splits there. The entry is given even if no
    // file is there yet, so that it can be written.
    getFile: (name, _options, answer, fail) =>
      answers.files === 'refuse'
        ? fail({ code: 'NO_MODIFICATION_ALLOWED_ERR' })
        : answer(entry(address + encodeURIComponent(name))),
  });

  return {
    requestFileSystem: (_kind, _size, answer) => answer({ root: directory(temporaryDirectory) }),
    resolveLocalFileSystemURL(given, answer, fail) {
      const address = given.split('#').at(-1)!;
      if (address.endsWith('/')) answer(directory(address));
      else void found(address).then(() => answer(entry(address)), fail);
    },
  } satisfies Pick<ShellPage, 'requestFileSystem' | 'resolveLocalFileSystemURL'>;
}
