const isWebAddress = typeof location !== 'undefined' && /^https?:\/\//.test(location.href);

function rootsAt(host: string) {
  return {
    /** Attachments and the like. */
    appRoot: typeof location !== 'undefined' && isWebAddress ? `${location.origin}/` : `${host}/`,
    /** In front of every operation. */
    samRoot: `${host}/torvek3/tqm/json/`,
    imgRoot: `${host}/torvek3/fsdb/images/`,
  };
}

/**
 * Where the servers live. A page from a web address asks the host that it came from; the device's own page asks
 * the host of the setting VITE_MOBILE_HOST ("https://…", without a slash at its end).
 */
export const serverRoots = rootsAt(isWebAddress ? '' : (import.meta.env?.VITE_MOBILE_HOST ?? ''));
