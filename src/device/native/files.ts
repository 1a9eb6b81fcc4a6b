import type { Browser, Files, StoredFile } from '../abilities';
import { toBytes } from '../base64';
import { DeviceError } from '../device-error';
import { pageFile } from '../page-file';
import { errorOf, pluginCall } from './plugin-call';
import type { DirectoryPlugin, FileEntryPlugin, FileWriterPlugin, ShellPage } from './shell-page';

const temporary = 0;

/**
 * Names come from the server and mustn't lead out of the folder. The plugin refuses colons, which a Mac puts in the place
 * of slashes, and loses a file behind a question mark.
 */
const plainName = (name: string) => name.replace(/[/\\:?]/g, '_').replace(/^\.+/, '') || 'file';

async function write(folder: DirectoryPlugin, name: string, bytes: Blob) {
  const entry = await pluginCall<FileEntryPlugin>((answer, fail) =>
    folder.getFile(plainName(name), { create: true }, answer, fail),
  );
  const writer = await pluginCall<FileWriterPlugin>((answer, fail) => entry.createWriter(answer, fail));
  await pluginCall<void>((answer, fail) => {
    writer.onwriteend = answer;
    writer.onerror = fail;
    writer.write(bytes);
  }).catch(async (error: unknown) => {
    // What fitted in would only take the room that is left.
    await pluginCall<void>((answer, fail) => entry.remove(answer, fail)).catch(() => {});
    throw error;
  });
  return entry;
}

/**
 * Of what lies elsewhere still, some galleries tell no size. The plugin then reads a text, but never ends with the bytes
 * themselves.
 */
function bytesOf(file: File) {
  const isSized = file.size >= 0;
  return new Promise<ArrayBuffer | Uint8Array<ArrayBuffer>>((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () =>
      resolve(isSized ? (reader.result as ArrayBuffer) : toBytes((reader.result as string).split(',')[1]!));
    reader.onerror = () => reject(errorOf(reader.error));
    if (isSized) reader.readAsArrayBuffer(file);
    else reader.readAsDataURL(file);
  });
}

async function stored(entry: FileEntryPlugin): Promise<StoredFile> {
  const kept = await pluginCall<File>((answer, fail) => entry.file(answer, fail));
  const { name, type, lastModified } = kept;
  const PageFile = pageFile();
  return {
    // The plugin knows no type for endings that are strange to the device.
    file: new PageFile([await bytesOf(kept)], name, { type: type || '', lastModified }),
    address: entry.nativeURL,
    internalPath: entry.toURL(),
  };
}

/**
 * By which the device finds applications for a file: they know no character set behind it. Where the server only says
 * that these are bytes, the name tells.
 */
function typeOf({ type }: Blob) {
  const [plain = ''] = type.split(';');
  return plain.endsWith('/octet-stream') ? '' : plain.trim();
}

/** How an iPhone names the folder of an application, until the next update. */
const installation = /\/Application\/[^/]+\//;

/** Null without the file plugin. */
export function filesOf(page: ShellPage, browser: Browser): Files | null {
  const { requestFileSystem, resolveLocalFileSystemURL } = page;
  if (!requestFileSystem || !resolveLocalFileSystemURL) return null;
  const isIos = page.device?.platform === 'iOS';
  const ownFolder = () => page.cordova?.file?.dataDirectory ?? '';
  const addressNow = (address: string) =>
    address.replace(installation, (before) => installation.exec(ownFolder())?.[0] ?? before);
  const resolve = <T>(address: string) =>
    pluginCall<T>((answer, fail) => resolveLocalFileSystemURL(addressNow(address), answer, fail));

  function showPicture(file: Blob) {
    const address = URL.createObjectURL(file);
    const release = () => URL.revokeObjectURL(address);
    const opened = browser.open(address, { features: { location: true, EnableViewPortScale: true } });
    if (opened) opened.onLoad(release);
    else release();
  }

  return {
    addressNow,
    async open(file, name) {
      if (isIos && file.type.includes('image')) return showPicture(file);
      const opener = page.cordova?.plugins?.fileOpener2;
      if (!opener) throw new DeviceError('There is no viewer for files', 'unavailable');
      const { root } = await pluginCall<{ root: DirectoryPlugin }>((answer, fail) =>
        requestFileSystem(temporary, file.size, answer, fail),
      );
      const folder = await pluginCall<DirectoryPlugin>((answer, fail) =>
        root.getDirectory('Download', { create: true }, answer, fail),
      );
      const entry = await write(folder, name, file);
      const address = isIos ? entry.nativeURL : entry.toURL();
      await pluginCall<void>((success, error) =>
        opener.showOpenWithDialog(address, typeOf(file), { success, error }),
      );
    },
    async keep(file, name) {
      const folder = await resolve<DirectoryPlugin>(ownFolder());
      return stored(await write(folder, name, file));
    },
    read: async (address) => stored(await resolve<FileEntryPlugin>(address)),
    async remove(address) {
      const entry = await resolve<FileEntryPlugin>(address);
      // Read as an address, which leads through no "..".
      const { href } = new URL(entry.nativeURL);
      if (!ownFolder() || !href.startsWith(ownFolder()))
        throw new DeviceError('The file lies outside the folder of the application', 'refused');
      await pluginCall<void>((answer, fail) => entry.remove(answer, fail));
    },
  };
}
