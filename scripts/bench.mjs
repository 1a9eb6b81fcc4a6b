// Runs bench/*.bench.ts in Chromium, each built as for production, and compares their figures with the limits.
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { chromium } from 'playwright-core';
import { build, preview } from 'vite';
import { chromiumPath } from './chromium.mjs';

const root = join(import.meta.dirname, '..');
const wanted = process.argv.slice(2);
const names = readdirSync(join(root, 'bench'))
  .filter((file) => file.endsWith('.bench.ts'))
  .map((file) => file.replace('.bench.ts', ''))
  .filter((name) => !wanted.length || wanted.includes(name));

const pages = {
  name: 'bench-pages',
  resolveId: (id) => (id.startsWith('/bench-page/') ? `\0${id}` : undefined),
  load(id) {
    const name = id.match(/^\0\/bench-page\/(.+)$/)?.[1];
    return name && `import { run } from '${join(root, 'bench', `${name}.bench.ts`)}'; window.run = run;`;
  },
};
const outDir = join(root, 'dist/bench');
process.env.VITE_SIMULATED_DEVICE = 'on';
await build({
  root,
  logLevel: 'error',
  plugins: [pages],
  build: {
    outDir,
    rolldownOptions: {
      input: Object.fromEntries(names.map((name) => [name, `/bench-page/${name}`])),
      output: { entryFileNames: '[name].js', assetFileNames: 'style[extname]' },
    },
    cssCodeSplit: false,
  },
});
// The sites below are measured as they are delivered.
delete process.env.VITE_SIMULATED_DEVICE;
const server = await preview({
  root,
  logLevel: 'error',
  build: { outDir },
  preview: { port: 0, open: false },
});
const address = `http://127.0.0.1:${server.httpServer.address().port}`;
const browser = await chromium.launch({
  executablePath: chromiumPath(),
  args: ['--no-sandbox', '--js-flags=--expose-gc', '--enable-precise-memory-info'],
});

const sites = new Map();

/** Builds the page of a folder as for production and answers where it is served. */
async function siteOf(folder) {
  const site = sites.get(folder);
  if (site) return site;
  const page = join(root, folder);
  const out = { outDir: join(root, 'dist', `bench-site-${sites.size}`), emptyOutDir: true };
  await build({ root: page, logLevel: 'error', build: out });
  const served = await preview({
    root: page,
    logLevel: 'error',
    build: out,
    preview: { port: 0, open: false },
  });
  sites.set(folder, served);
  return served;
}

/** Runs in the page before anything else: `shown` settles with the times when the texts of elements are painted first. */
function noteWhenShown(selectors) {
  const times = {};
  const mutations = new MutationObserver(() => {
    for (const selector of selectors)
      for (const found of document.querySelectorAll(`${selector}:not([elementtiming])`))
        found.setAttribute('elementtiming', selector);
  });
  mutations.observe(document, { childList: true, subtree: true, attributes: true });
  window.shown = new Promise((show) => {
    new PerformanceObserver((entries) => {
      for (const { identifier, renderTime } of entries.getEntries()) times[identifier] ??= renderTime;
      if (selectors.every((each) => each in times)) show(selectors.map((each) => times[each]));
    }).observe({ type: 'element', buffered: true });
  });
}

/** Runs in the page once it stands. */
function sizes() {
  const files = performance.getEntriesByType('resource');
  const sizeOf = (ending) =>
    files
      .filter(({ name }) => name.endsWith(ending))
      .reduce((sum, { decodedBodySize }) => sum + decodedBodySize, 0);
  return { script: sizeOf('.js'), style: sizeOf('.css') };
}

const targets = await browser.newBrowserCDPSession();

/**
 * A page that nobody debugs, as people open it. In pages of Playwright's own the inspector's runtime is on:
 * then Chromium reads a whole script again to tell from which line its first request comes.
 */
async function openPage() {
  const { browserContextId } = await targets.send('Target.createBrowserContext');
  const { targetId } = await targets.send('Target.createTarget', { url: 'about:blank', browserContextId });
  const { sessionId } = await targets.send('Target.attachToTarget', { targetId, flatten: false });
  const waiting = new Map();
  const receive = (event) => {
    if (event.sessionId !== sessionId) return;
    const { id, method, result, error } = JSON.parse(event.message);
    const { resolve, reject } = waiting.get(id ?? method) ?? {};
    if (error) reject?.(new Error(error.message));
    else resolve?.(result);
  };
  targets.on('Target.receivedMessageFromTarget', receive);
  const answerTo = (key) => new Promise((resolve, reject) => waiting.set(key, { resolve, reject }));
  let lastId = 0;
  const send = (method, params = {}) => {
    const id = ++lastId;
    const answer = answerTo(id);
    const message = JSON.stringify({ id, method, params });
    return Promise.all([answer, targets.send('Target.sendMessageToTarget', { sessionId, message })]).then(
      ([result]) => result,
    );
  };
  return {
    send,
    once: answerTo,
    async evaluate(expression) {
      const { result, exceptionDetails } = await send('Runtime.evaluate', {
        expression,
        awaitPromise: true,
        returnByValue: true,
      });
      if (exceptionDetails) throw new Error(`${expression}: ${exceptionDetails.text}`);
      return result.value;
    },
    async close() {
      targets.off('Target.receivedMessageFromTarget', receive);
      await targets.send('Target.disposeBrowserContext', { browserContextId });
    },
  };
}

async function visit(folder, ...selectors) {
  const { resolvedUrls } = await siteOf(folder);
  const page = await openPage();
  await page.send('Page.enable');
  await page.send('Emulation.setDeviceMetricsOverride', {
    width: 400,
    height: 800,
    deviceScaleFactor: 1,
    mobile: false,
  });
  await page.send('Emulation.setCPUThrottlingRate', { rate: 6 });
  await page.send('Page.addScriptToEvaluateOnNewDocument', {
    source: `(${noteWhenShown.toString()})(${JSON.stringify(selectors)})`,
  });
  const arrived = page.once('Page.frameNavigated');
  await page.send('Page.navigate', { url: resolvedUrls.local[0] });
  await arrived;
  // Asking the page again and again whether it is ready would cost it time.
  const times = await page.evaluate('shown');
  const files = await page.evaluate(`(${sizes.toString()})()`);
  await page.close();
  return { times, ...files };
}

let isMissed = false;
for (const name of names) {
  const page = await browser.newPage({ viewport: { width: 400, height: 800 } });
  page.on('pageerror', (error) => console.error(error));
  const client = await page.context().newCDPSession(page);
  await page.exposeFunction('throttle', (rate) => client.send('Emulation.setCPUThrottlingRate', { rate }));
  await page.exposeFunction('heap', async () => {
    await client.send('HeapProfiler.collectGarbage');
    return (await client.send('Runtime.getHeapUsage')).usedSize;
  });
  await page.exposeFunction('visit', visit);
  await page.route('**/bench.html', (route) =>
    route.fulfill({
      contentType: 'text/html',
      body: `<!doctype html><link rel="stylesheet" href="/style.css"><body><script type="module" src="/${name}.js"></script>`,
    }),
  );
  await page.goto(`${address}/bench.html`);
  await page.waitForFunction(() => 'run' in window);
  for (const { name: what, value, limit, unit = '' } of await page.evaluate(() => window.run())) {
    const isOver = limit !== undefined && value > limit;
    isMissed ||= isOver;
    const verdict = limit === undefined ? '' : ` (at most ${limit}${unit})${isOver ? ' MISSED' : ''}`;
    console.log(`${name}: ${what}: ${Number(value.toFixed(2))}${unit}${verdict}`);
  }
  await page.close();
}
await browser.close();
await server.close();
for (const site of sites.values()) await site.close();
process.exit(isMissed ? 1 : 0);
