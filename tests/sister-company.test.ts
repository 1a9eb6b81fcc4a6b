/*
 * Builds the application with `VITE_EDITION` set to `BRELDA` into a folder of its own, serves that
 * build and goes through it as a guest and then as a customer. The build has to be complete before
 * the preview starts, and the folder is removed once the server has closed.
 */
import { rm } from 'node:fs/promises';
import { preview, type PreviewServer } from 'vite';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { continueAs, lookAtIt, open } from './application';
import { buildWith } from './build-with';

const outDir = 'dist/tests-sister';
let server: PreviewServer;

beforeAll(async () => {
  await buildWith({ VITE_EDITION: 'BRELDA' }, outDir);
  // Port 0 lets the system pick a free port, so the test has to read the address from
  // `resolvedUrls`.
  server = await preview({ logLevel: 'error', build: { outDir }, preview: { port: 0, open: false } });
});
afterAll(async () => {
  // After a failed build there is no server to close, but the folder still has to go.
  await server?.close();
  await rm(outDir, { recursive: true, force: true });
});

test('guests of the sister company only look, and its customers may order', async () => {
  const bearing = 'products/detail?itemNo=00100020';
  const page = await open('phone', bearing, server.resolvedUrls!.local[0]!);
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  await page.getByText('In Stock').waitFor();
  // `count` doesn't wait. Without the stock line awaited above, a page that is still empty would
  // give the two zeros as well.
  expect([
    await page.getByRole('tab', { name: 'Cart' }).count(),
    await button('Add to Cart').count(),
  ]).toEqual([0, 0]);

  await continueAs(page, 'wharf@lonestar.example', bearing);
  await button('Add to Cart').click();
  await button('OK').click();
  await page.getByRole('tab', { name: 'Cart' }).click();
  await button('Order').click();
  await page.getByRole('textbox', { name: 'PO Number' }).fill('WHARF');
  // There, 1 is another country's.
  await page.getByRole('textbox', { name: 'Phone' }).fill('+1 205 555 0100');
  for (const step of ['Shipping Address', 'Shipping Options', 'Payment Info'])
    await page.getByRole('group', { name: step }).getByRole('button', { name: 'Continue' }).click();
  // The number from the form has to come back as a link before the order is placed.
  await page.getByRole('link', { name: '+1 205 555 0100' }).waitFor();
  await lookAtIt(page);
  await button('Place Order').click();
  await page.getByText('The order has been submitted').waitFor();
});
