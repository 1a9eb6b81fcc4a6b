import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { chromium } from 'playwright-core';
import { expect, test } from 'vitest';
import { build } from 'vite';
import { chromiumPath } from '../scripts/chromium.mjs';

test('the build for the device starts from a file address', async () => {
  const outDir = mkdtempSync(join(tmpdir(), 'torvek-device-'));
  const browser = await chromium.launch({ executablePath: chromiumPath(), args: ['--no-sandbox'] });
  try {
    await build({ mode: 'device', logLevel: 'error', build: { outDir, emptyOutDir: true } });
    const page = await browser.newPage({ viewport: { width: 400, height: 800 } });
    const errors: Error[] = [];
    page.on('pageerror', (error) => errors.push(error));
    await page.goto(pathToFileURL(join(outDir, 'index.html')).href);
    // No server answers here.
    await page.getByRole('alertdialog').getByRole('button').click();
    await page.getByRole('tab', { name: 'More' }).click();
    await expect.poll(() => new URL(page.url()).hash).toBe('#more');
    expect(await page.evaluate('BOOTSTRAP_OK')).toBe(true);
    expect(errors).toEqual([]);
  } finally {
    await browser.close();
    rmSync(outDir, { recursive: true });
  }
});
