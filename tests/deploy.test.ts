/*
 * Replaces a served build by a newer one while a page has the older one open, and follows that
 * page until it runs the new one. The older build is copied to a folder that a preview server
 * serves, and the newer one is built meanwhile and copied over it. First the old scripts stay
 * beside the new ones, then they are removed.
 */
import { cp, readdir, rm } from 'node:fs/promises';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { preview } from 'vite';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { continueAs, open } from './application';
import { buildWith } from './build-with';

const deployed = 'dist/tests-deployed';
const newer = 'dist/tests-newer';
/**
 * Port 0 lets the system choose a free one, so the address is known only once the server has
 * started.
 */
const server = preview({
  logLevel: 'error',
  build: { outDir: deployed },
  preview: { port: 0, open: false },
});
const scripts = async (folder: string) => readdir(join(folder, 'assets'));
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

/**
 * Begun before the test but not awaited there, so that the first steps run during the build. The
 * test awaits it before it copies the result.
 */
let building: Promise<unknown>;

beforeAll(() => {
  // Another number in the first script gives all others new names.
  building = buildWith({ VITE_CUSTOMER_SERVICE_PHONE: '8005550199' }, newer);
});
afterAll(async () => {
  await (await server).close();
  for (const each of [deployed, newer]) await rm(each, { recursive: true, force: true });
});

test('whoever has the page open while a newer build is copied over it goes on, and is offered that one', async () => {
  // Copying adds to a folder and removes nothing, so scripts of an earlier run would stay.
  await rm(deployed, { recursive: true, force: true });
  await cp('dist/tests', deployed, { recursive: true });
  const address = (await server).resolvedUrls!.local[0]!;
  const page = await open('phone', '', address);
  await continueAs(page, 'buyer@lonestar.example', 'products/detail?itemNo=00100020');
  await button(page, 'Add to Cart').click();
  await button(page, 'OK').click();
  const old = await scripts(deployed);
  await building;
  await cp(newer, deployed, { recursive: true });

  await page.getByRole('tab', { name: 'Cart' }).click();
  await button(page, 'Order').click();
  await page.getByRole('group', { name: 'Shipping Address' }).waitFor();
  await page.getByRole('tab', { name: 'More' }).click();
  await page.getByRole('button', { name: 'Count', exact: true }).click();
  await page.getByRole('heading', { name: 'Count Groups' }).waitFor();
  await page.getByRole('button', { name: 'LOCATIONS' }).click();
  await page.getByRole('heading', { name: 'Locations' }).waitFor();

  const update = page.getByRole('alertdialog', { name: 'Application Update' });
  const answer = (text: string) => update.getByRole('button', { name: text }).click();
  // Puts the page's clock ahead by 4,000,000 ms, about 67 minutes, and has it believe that it was
  // just looked at again. The original function is kept aside, or the new one would call itself
  // without end.
  await page.evaluate(() => {
    const now = Date.now;
    Date.now = () => now() + 4_000_000;
    document.dispatchEvent(new Event('visibilitychange'));
  });
  await answer('No');

  const current = await scripts(newer);
  // A script whose name is the same in both builds stays, since the new page needs it.
  for (const each of old) if (!current.includes(each)) await rm(join(deployed, 'assets', each));
  // After so long nobody is signed in any more, and the page has begun anew.
  await page.getByRole('tab', { name: 'More' }).click();
  // Declined, the offer comes again at the next try. Accepted, it loads the page anew.
  for (const text of ['No', 'Yes']) {
    await page.getByRole('button', { name: 'Contact Us' }).click();
    await answer(text);
  }
  await page.waitForEvent('load');
  await page.getByRole('button', { name: 'Contact Us' }).click();
  await page.getByRole('heading', { name: 'Contact Us' }).waitFor();
  expect(await update.count()).toBe(0);
});
