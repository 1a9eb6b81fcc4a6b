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

/** Runs in the page once it stands. */
async function cost() {
  const files = performance.getEntriesByType('resource');
  const sizeOf = (ending) =>
    files
      .filter(({ name }) => name.endsWith(ending))
      .reduce((sum, { decodedBodySize }) => sum + decodedBodySize, 0);
  const sizes = { script: sizeOf('.js'), style: sizeOf('.css') };
  // The browser tells later when it has drawn first.
  const firstPaint = await new Promise((told) => {
    const take = (entries) =>
      entries.getEntriesByName('first-contentful-paint').forEach(({ startTime }) => told(startTime));
    new PerformanceObserver(take).observe({ type: 'paint', buffered: true });
  });
  return { firstPaint, ...sizes };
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

/** Opens an address at a sixth of the speed; `prepare` runs in the page before anything else. */
async function openSlowly(address, prepare, { height = 800, connection } = {}) {
  const page = await openPage();
  await page.send('Page.enable');
  await page.send('Emulation.setDeviceMetricsOverride', {
    width: 400,
    height,
    deviceScaleFactor: 1,
    mobile: false,
  });
  await page.send('Emulation.setCPUThrottlingRate', { rate: 6 });
  if (connection) {
    // Frames are drawn all the time only for who has the focus.
    await page.send('Emulation.setFocusEmulationEnabled', { enabled: true });
    await page.send('Network.enable');
    await page.send('Network.emulateNetworkConditions', { offline: false, ...connection });
  }
  await page.send('Page.addScriptToEvaluateOnNewDocument', { source: prepare });
  const arrived = page.once('Page.frameNavigated');
  await page.send('Page.navigate', { url: address });
  await arrived;
  return page;
}

async function visit(folder, selectors) {
  const { resolvedUrls } = await siteOf(folder);
  const prepare = `window.shown = (${timesAfter.toString()})(() => {}, ${JSON.stringify(selectors)})`;
  const page = await openSlowly(resolvedUrls.local[0], prepare);
  // Asking the page again and again whether it is ready would cost it time.
  const times = await page.evaluate('shown');
  const others = await page.evaluate(`(${cost.toString()})()`);
  await page.close();
  return { times, ...others };
}

/** A slow mobile one: 1.6 Mbit/s. Scripts travel compressed to a third, which they aren't here. */
const slowConnection = { latency: 150, downloadThroughput: 3 * 200_000, uploadThroughput: 100_000 };

/** Runs in the page: the milliseconds until each of the elements is seen after a step. */
function timesAfter(step, selectors) {
  const begin = performance.now();
  const isSeen = (selector) =>
    [...document.querySelectorAll(selector)].some((each) => each.checkVisibility());
  const seen = selectors.map(
    (selector) =>
      new Promise((show) => {
        let isDue = false;
        const look = () => {
          isDue = false;
          if (!isSeen(selector)) return;
          mutations.disconnect();
          setTimeout(() => show(performance.now() - begin));
        };
        // Once a frame, which styles the page anyway: to ask in between would cost it time.
        const lookSoon = () => {
          if (!isDue) requestAnimationFrame(look);
          isDue = true;
        };
        const mutations = new MutationObserver(lookSoon);
        mutations.observe(document, { childList: true, subtree: true, attributes: true });
        lookSoon();
      }),
  );
  step();
  return Promise.all(seen);
}

/** Runs in the page before anything else: a script comes only once another one imports it. */
function fetchNothingAhead() {
  Object.defineProperty(navigator.connection, 'saveData', { value: true });
  Object.defineProperty(HTMLLinkElement.prototype, 'rel', {
    set(rel) {
      if (rel !== 'modulepreload') this.setAttribute('rel', rel);
    },
  });
}

async function walk(address, steps, fetchesAhead) {
  const { resolvedUrls } = await siteOf('.');
  const prepare = fetchesAhead ? '' : `(${fetchNothingAhead.toString()})()`;
  // So high that all cards are seen.
  const options = { height: 2600, connection: slowConnection };
  const page = await openSlowly(`${resolvedUrls.local[0]}#${address}`, prepare, options);
  const times = [];
  for (const { act, shown, pause = 0 } of steps) {
    const given = `() => { ${act} }, ${JSON.stringify(shown)}`;
    times.push(await page.evaluate(`(${timesAfter.toString()})(${given})`));
    await new Promise((next) => setTimeout(next, pause));
  }
  await page.close();
  return times;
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
  await page.exposeFunction('walk', walk);
  await page.route('**/bench.html', (route) =>
    route.fulfill({
      contentType: 'text/html',
      // Then its clock tells microseconds apart.
      headers: {
        'Cross-Origin-Opener-Policy': 'same-origin',
        'Cross-Origin-Embedder-Policy': 'require-corp',
      },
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
