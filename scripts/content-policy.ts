import type { Plugin } from 'vite';

export interface Hosts {
  /** Where data and pictures may come from beside the page's own address. */
  readonly data?: readonly string[];
  /** Where scripts may come from: the analytics service, when one is set. */
  readonly scripts?: readonly string[];
}

/** Writes into the page what it may load: scripts of our own, and nothing from hosts that no setting names. */
export function contentPolicy({ data = [], scripts = [] }: Hosts = {}): Plugin {
  let mayAssemble = false;
  return {
    name: 'content-policy',
    configResolved({ command, env }) {
      // The simulated device's database is a WebAssembly module.
      mayAssemble = command === 'serve' || env.VITE_SIMULATED_DEVICE === 'on';
    },
    transformIndexHtml() {
      const rules = {
        'default-src': ["'self'", ...data],
        'script-src': ["'self'", ...(mayAssemble ? ["'wasm-unsafe-eval'"] : []), ...scripts],
        'style-src': ["'self'", "'unsafe-inline'"],
        'img-src': ["'self'", 'data:', 'blob:', ...data, ...scripts],
        'connect-src': ["'self'", ...data, ...scripts],
        'object-src': ["'none'"],
        'base-uri': ["'none'"],
      };
      const content = Object.entries(rules)
        .map(([rule, sources]) => `${rule} ${sources.join(' ')}`)
        .join('; ');
      const attrs = { 'http-equiv': 'Content-Security-Policy', content };
      return [{ tag: 'meta', attrs, injectTo: 'head-prepend' }];
    },
  };
}
