import { defineConfig, type Plugin } from 'vite';
import { contentPolicy } from './scripts/content-policy.ts';
import { firstFrame } from './scripts/first-frame/plugin.ts';
import { laterParts } from './scripts/later-parts.ts';
import { settings } from './scripts/settings.ts';
import { versionFile } from './scripts/version-file.ts';
import { practiceService } from './service/plugin.ts';

/**
 * The device's web view opens the page from a file address, where module scripts are refused. The shell puts its
 * bridge beside the page.
 */
const classicScript: Plugin = {
  name: 'classic-script',
  transformIndexHtml: {
    order: 'post',
    handler: (html) =>
      html
        .replace(
          /<script type="module" crossorigin/g,
          '<script src="cordova.js"></script>\n    <script defer',
        )
        .replace(/ crossorigin/g, ''),
  },
};

/** Modules of these layers only declare: what nobody uses of them isn't delivered. */
const declaring = /\/src\/(device|foundation|data|components)\/.*\.ts$/;

/** The cards and lists with which staff begin. */
const ofHome = /\/src\/(sales\/cards|components\/(cards|list))\//;

/**
 * Nearly all functions of the first script run at once, and so do those of Home: told so, a browser compiles them while
 * they arrive instead of one by one when they are called.
 */
const compileEarly: Plugin = {
  name: 'compile-early',
  generateBundle: {
    // The browser reads it in the first line only.
    order: 'post',
    handler(_options, bundle) {
      for (const each of Object.values(bundle)) {
        if (each.type !== 'chunk') continue;
        const isEarly = each.isEntry || each.moduleIds.some((id) => ofHome.test(id));
        if (isEarly) each.code = `//# allFunctionsCalledOnLoad\n${each.code}`;
      }
    },
  },
};

const isIcon = (id: string) => /fontawesome-free.*\.svg\?raw$/.test(id);

/**
 * Each icon says whose it is: that stands once in a script with many of them. And within a page, a drawing needs no
 * namespace.
 */
const shortDrawings = (): Plugin => {
  let notice = '';
  return {
    name: 'short-drawings',
    apply: 'build',
    transform(code, id) {
      if (!id.endsWith('.svg?raw')) return null;
      if (isIcon(id)) [, notice = notice] = /<!--(.*?)-->/.exec(code) ?? [];
      return { code: code.replace(/<!--.*?-->/, '').replace(/ xmlns=\\?"[^"]*"/, ''), map: null };
    },
    generateBundle: {
      order: 'post',
      handler(_options, bundle) {
        for (const each of Object.values(bundle))
          if (each.type === 'chunk' && each.moduleIds.some(isIcon)) each.code += `/*${notice}*/\n`;
      },
    },
  };
};

/** The first script comes before icons and styles: on a slow phone it takes a while to read what they say. */
const askEarly: Plugin = {
  name: 'ask-early',
  apply: 'build',
  transformIndexHtml: {
    order: 'post',
    handler(html) {
      const [script] = /<script type="module".*?<\/script>/.exec(html)!;
      return html
        .replace(script, '')
        .replace('<meta charset="utf-8" />', (charset) => `${charset}\n    ${script}`);
    },
  },
};

/** In KB. Everybody waits for it, also a guest on a slow phone. */
const largestFirstScript = 196;

/** Whoever builds with settings of their own can't help what these add to it. */
const limitFirstScript = (settings: { readonly isChanged: boolean }): Plugin => ({
  name: 'limit-first-script',
  generateBundle(_options, bundle) {
    if (settings.isChanged) return;
    for (const each of Object.values(bundle)) {
      const size = each.type === 'chunk' && each.isEntry ? each.code.length / 1024 : 0;
      if (size > largestFirstScript)
        this.error(
          `The first script has ${size.toFixed()} KB, at most ${largestFirstScript}. Import later what the first screen does without.`,
        );
    }
  },
});

export default defineConfig(({ mode }) => {
  const device = mode === 'device';
  const ownSettings = settings();
  // The simulated device is never delivered.
  const isDelivered = !device && process.env.VITE_SIMULATED_DEVICE !== 'on';
  return {
    base: './',
    cacheDir: '.cache/vite',
    // Not the pages of benchmarks, whose packages are installed only there.
    optimizeDeps: { entries: ['index.html', 'sheet/index.html', 'src/**/*.sheet.ts'] },
    publicDir: 'src/resources/public',
    plugins: [
      ownSettings,
      contentPolicy(ownSettings.api),
      practiceService(),
      versionFile(),
      firstFrame(),
      compileEarly,
      shortDrawings(),
      !device && askEarly,
      laterParts(),
      device && classicScript,
      isDelivered && limitFirstScript(ownSettings.api),
    ],
    build: {
      target: 'es2022',
      outDir: device ? 'dist/device' : 'dist/browser',
      emptyOutDir: true,
      modulePreload: { polyfill: false },
      cssCodeSplit: !device,
      // The device's script lies on the device.
      chunkSizeWarningLimit: device ? 5000 : 500,
      rolldownOptions: {
        // All parts stand in one script there, and nobody asks where they came from.
        checks: { emptyImportMeta: !device, bundlerTimings: false },
        treeshake: { moduleSideEffects: [{ test: declaring, sideEffects: false }] },
        output: {
          // One character beyond them would double a whole script in the browser's memory, and slow its reading.
          charset: 'ascii',
          ...(device && { format: 'iife', codeSplitting: false }),
        },
      },
    },
    // Checks and tests build into it while somebody tries the application.
    server: { host: '127.0.0.1', port: 5180, watch: { ignored: ['**/dist/**'] } },
    preview: { host: '127.0.0.1', port: 5180 },
  };
});
