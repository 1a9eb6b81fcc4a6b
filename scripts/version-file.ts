import type { Plugin } from 'vite';
import manifest from '../package.json' with { type: 'json' };
import { sendJson } from '../service/http.ts';

/**
 * The file beside the page that tells its version, which people read, and which build it is: an open page, which knows
 * its own, notices there that a newer one has taken its place. While developing there are no builds.
 */
export function versionFile(): Plugin {
  const file = { version: manifest.version, success: true };
  const build = new Date().toISOString();
  return {
    name: 'version-file',
    configureServer: ({ middlewares }) =>
      void middlewares.use('/version.json', (_request, response) => sendJson(response, 200, file)),
    transformIndexHtml: (_html, { bundle }) =>
      bundle && [{ tag: 'meta', attrs: { name: 'build', content: build }, injectTo: 'head' }],
    generateBundle() {
      this.emitFile({
        type: 'asset',
        fileName: 'version.json',
        source: JSON.stringify({ ...file, build }),
      });
    },
  };
}
