// Pictures of all components in all states, into dist/sheet: npm run sheet [-- button tab-panel]
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { chromium } from 'playwright-core';
import { createServer } from 'vite';
import { chromiumPath } from './chromium.mjs';

const root = join(import.meta.dirname, '..');
const folder = join(root, 'dist/sheet');
const sizes = { phone: { width: 400, height: 800 }, tablet: { width: 1024, height: 768 } };

mkdirSync(folder, { recursive: true });
/**
 * Port 0 lets the system choose a free port, so the address can be put together only after
 * listen() has settled.
 */
const server = await createServer({ root, logLevel: 'error', server: { port: 0, open: false, hmr: false } });
await server.listen();
const address = `http://127.0.0.1:${server.httpServer.address().port}/sheet/`;
const browser = await chromium.launch({ executablePath: chromiumPath(), args: ['--no-sandbox'] });
const page = await browser.newPage({ reducedMotion: 'reduce' });
/**
 * An uncaught error in a page does not stop the run: the remaining pictures are still taken, and
 * the exit code turns to 1 at the end.
 */
let hasFailed = false;
page.on('pageerror', (error) => {
  hasFailed = true;
  console.error(error);
});

// All of them at once would take longer than a page may, where none was loaded before.
await page.goto(address, { waitUntil: 'domcontentloaded' });
const wanted = process.argv.slice(2);
// Without names on the command line the list comes from the page itself, which is why it is opened
// once before the loop.
for (const name of wanted.length ? wanted : await page.evaluate(() => window.sheets)) {
  for (const [size, viewport] of Object.entries(sizes)) {
    for (const text of ['', '-large']) {
      await page.setViewportSize(viewport);
      // The suffix serves twice: "-large" adds "&large" to the query and ends the file name, as in
      // button-phone-large.png, while the empty one adds nothing to either.
      await page.goto(`${address}?file=${name}${text && '&large'}`, { waitUntil: 'networkidle' });
      await page.screenshot({ path: join(folder, `${name}-${size}${text}.png`), fullPage: true });
    }
  }
}
await browser.close();
await server.close();
console.log(`Look at the pictures in ${folder}`);
process.exit(hasFailed ? 1 : 0);
