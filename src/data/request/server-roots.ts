import { mobileHost } from '../../foundation/settings';

/**
 * Where the servers live, for a page opened at an address. One from the web asks the host that it came from;
 * the device's own, opened from a file, asks the mobile host.
 */
export function rootsFor(address: string, host: string) {
  const isWebPage = /^https?:\/\//.test(address);
  const server = isWebPage ? '' : host;
  return {
    /** Where attachments and the like are found. */
    appRoot: `${isWebPage ? new URL(address).origin : host}/`,
    /** Stands in front of every operation's name. */
    samRoot: `${server}/torvek3/tqm/json/`,
    imgRoot: `${server}/torvek3/fsdb/images/`,
  };
}

export const serverRoots = rootsFor(typeof location === 'undefined' ? '' : location.href, mobileHost);
