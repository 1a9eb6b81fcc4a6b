import type { Values } from '../request/operation';
import { request } from '../request/request';
import { silent } from './silent';

/** Where the loader noted that the version file lies. */
const addressKey = 'VERSION.JSON';

/** What the build has written beside its page. */
interface VersionFile {
  readonly version?: string;
  /** Differs with every build; none while developing. */
  readonly build?: string;
}

async function read(address: string, params: Values): Promise<VersionFile | null> {
  if (location.protocol === 'file:') return JSON.parse(await (await import('./read-file')).readFile(address));
  const options = {
    ...silent,
    mask: false,
    isRead: true,
    isForAnybody: true,
    method: 'GET',
    isAddress: true,
  } as const;
  const { data } = await request({ name: address }, params, options);
  return data;
}

/** The file as it lies at the server now, or as the browser may have kept it; empty where it can't be had. */
export async function versionFile({ isFresh = false } = {}): Promise<VersionFile> {
  const params = isFresh ? { at: Date.now() } : {};
  return (await read(localStorage.getItem(addressKey) || 'version.json', params).catch(() => null)) ?? {};
}

/** The version of the application as people read it. */
export const readVersion = async () => (await versionFile()).version || 'N/A';
