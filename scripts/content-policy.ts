import { createHash } from 'node:crypto';
import type { Plugin } from 'vite';
import type { Settings } from './settings.ts';

type Named = readonly [name: string, value: string];

/** Map addresses have places for numbers, which are no part of a host: "https://{s}.tiles.example". */
const hostOf = (address: string) => address.replace(/\{\w+\}/, '*').replace(/^(https?:\/\/[^/]+).*/, '$1');

/** Writes into the page what it may load: scripts of our own, and nothing from hosts that no setting names. */
export function contentPolicy(settings: { readonly values: Settings }): Plugin {
  let rules: Record<string, readonly string[]> = {};
  return {
    name: 'content-policy',
    configResolved({ command, env }) {
      // One setting may list several.
      const addresses = Object.entries(settings.values).flatMap(([name, value]) =>
        value.split(',').flatMap((each) => (/^https?:/.test(each) ? [[name, each] as const] : [])),
      );
      const hostsOf = (all: readonly Named[]) => [...new Set(all.map(([, address]) => hostOf(address)))];
      const hosts = hostsOf(addresses);
      // The simulated device's database is a WebAssembly module.
      const maySimulate = command === 'serve' || env.VITE_SIMULATED_DEVICE === 'on';
      rules = {
        'default-src': ["'self'"],
        'script-src': [
          "'self'",
          ...(maySimulate ? ["'wasm-unsafe-eval'"] : []),
          ...hostsOf(addresses.filter(([name]) => name.startsWith('VITE_TAG_MANAGER'))),
        ],
        // While developing, it waits there for a server that starts again.
        ...(command === 'serve' && { 'worker-src': ["'self'", 'blob:'] }),
        'style-src': ["'self'", "'unsafe-inline'"],
        'img-src': ["'self'", 'data:', 'blob:', ...hosts],
        'connect-src': ["'self'", ...hosts],
        'object-src': ["'none'"],
        'base-uri': ["'none'"],
      };
    },
    transformIndexHtml: {
      order: 'post',
      handler(html) {
        // The page's own short scripts, known by what they say.
        const scripts = Array.from(
          html.matchAll(/<script(?: id="\w+")?>([^]*?)<\/script>/g),
          ([, script]) => {
            return `'sha256-${createHash('sha256').update(script!).digest('base64')}'`;
          },
        );
        const all = { ...rules, 'script-src': [...rules['script-src']!, ...scripts] };
        const content = Object.entries(all)
          .map(([rule, sources]) => `${rule} ${sources.join(' ')}`)
          .join('; ');
        const attrs = { 'http-equiv': 'Content-Security-Policy', content };
        return [{ tag: 'meta', attrs, injectTo: 'head-prepend' }];
      },
    },
  };
}
