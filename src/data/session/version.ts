import { request } from '../request/request';
import { silent } from './silent';

/** Where the loader noted that the version file lies. */
const addressKey = 'VERSION.JSON';

/** `fetch` refuses the files beside a page that was itself opened from a file. */
const readFile = (address: string) =>
  new Promise<string>((resolve, reject) => {
    const reading = new XMLHttpRequest();
    reading.onload = () => resolve(reading.responseText);
    reading.onerror = () => reject(new Error(`${address} can't be read`));
    reading.open('GET', address);
    reading.send();
  });

async function versionFile(address: string): Promise<unknown> {
  if (location.protocol === 'file:') return JSON.parse(await readFile(address));
  const options = {
    ...silent,
    mask: false,
    isRead: true,
    isForAnybody: true,
    method: 'GET',
    isAddress: true,
  } as const;
  const { data } = await request({ name: address }, {}, options);
  return data;
}

/** The version of the application as the file beside the page tells it. */
export async function readVersion(): Promise<string> {
  try {
    const file = (await versionFile(localStorage.getItem(addressKey) || 'version.json')) as {
      version?: string;
    };
    return file.version || 'N/A';
  } catch {
    return 'N/A';
  }
}
