/*
 * Builds the application for a device, has Cordova pack it for Android, and runs the packed page
 * in Chromium, where playShell answers in place of the native side. The packed files are checked
 * first: the manifest, the settings and the sources of the plugins. Then two pages run one after
 * the other in the same browser context. The second finds what the first has stored, and errors of
 * both are gathered in one list that has to be empty at the end.
 */
import { execFileSync } from 'node:child_process';
import { existsSync, readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { chromium, type Page } from 'playwright-core';
import { expect, inject, onTestFinished, test } from 'vitest';
import { build } from 'vite';
import { chromiumPath } from '../scripts/chromium.mjs';
import { mapsApps } from '../src/components/directions';
import { playShell, type ShellBridge } from './shell-bridge';

const shell = join(import.meta.dirname, '../shell');
const packed = join(shell, 'platforms/android/app/src/main');
const address = pathToFileURL(join(packed, 'assets/www/index.html')).href;

/** The application as the shell packs it, with the plugins' own scripts. */
async function prepare() {
  // The build takes the server from the environment, and of its address only the origin. The
  // variable is deleted afterwards, so that nothing later in this process is built with it.
  process.env.VITE_MOBILE_HOST = new URL(inject('address')).origin;
  await build({ envDir: false, mode: 'device', logLevel: 'error' });
  delete process.env.VITE_MOBILE_HOST;
  // What a broken-off run has left can't be completed.
  for (const made of ['platforms', 'plugins']) rmSync(join(shell, made), { recursive: true, force: true });
  const cordova = join(shell, 'node_modules/.bin/cordova');
  execFileSync(cordova, ['prepare', 'android', '--no-telemetry'], { cwd: shell });
}

async function signIn(page: Page) {
  await page.getByRole('button', { name: 'SIGN IN', exact: true }).click();
  await page.getByLabel('Username').fill('SALES');
  await page.getByLabel('Password').fill('Torvek26');
  await page.getByRole('button', { name: 'Sign In', exact: true }).click();
}

test('the application runs in its shell with the real plugins', async () => {
  await prepare();
  // The s flag lets the dot run across line ends. If the manifest has no such element, taking the
  // match apart throws and the test fails here.
  const [, queries] = /<queries>(.*)<\/queries>/s.exec(
    readFileSync(join(packed, 'AndroidManifest.xml'), 'utf8'),
  )!;
  // Android keeps from an application whether others are installed, unless it names them.
  for (const name of mapsApps.Android) expect(queries).toContain(`<package android:name="${name}" />`);

  const settings = readFileSync(join(packed, 'res/xml/config.xml'), 'utf8');
  const ours = [...settings.matchAll(/value="(com\.torvek\.[^"]+)"/g)].map(([, name]) => name!);
  // One name that must be there, since an empty list would pass the next check unnoticed.
  expect(ours).toContain('com.torvek.field.TextSizePlugin');
  // A class name turns into a path: com.torvek.field.TextSizePlugin is looked for as
  // com/torvek/field/TextSizePlugin.java.
  const isPacked = (name: string) => existsSync(join(packed, 'java', `${name.replaceAll('.', '/')}.java`));
  expect(ours.filter((name) => !isPacked(name))).toEqual([]);

  // As the shell sets its web view.
  const args = ['--no-sandbox', '--disable-web-security', '--allow-file-access-from-files'];
  const browser = await chromium.launch({ executablePath: chromiumPath(), args });
  // Also closes the browser when an expectation fails on the way.
  onTestFinished(() => browser.close());
  const context = await browser.newContext({ viewport: { width: 400, height: 800 } });
  context.setDefaultTimeout(90_000);
  const errors: Error[] = [];
  const open = async (given: Parameters<typeof playShell>[0]) => {
    const page = await context.newPage();
    page.on('pageerror', (error) => errors.push(error));
    // Runs before the page's own scripts, and again after a reload, so the plugins find a shell
    // from their first call on.
    await page.addInitScript(playShell, given);
    await page.goto(address);
    const called = async () => {
      const all = await page.evaluate(
        () => (globalThis as unknown as { shellBridge: ShellBridge }).shellBridge.calls,
      );
      // Without the outer brackets a call reads as
      // "CDVOrientation.screenOrientation",3,"portrait". As text it can be compared whole or by a
      // part of it.
      return all.map((call) => JSON.stringify(call).slice(1, -1));
    };
    return { page, called };
  };

  const { page, called } = await open({ link: 'torvek://locations' });
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  const locations = page.getByRole('heading', { name: 'Locations' });
  await locations.waitFor();
  // Stands for the back button of the device. Opened by a link, the page has nothing of its own
  // before Locations, and still has to lead to the start.
  await page.evaluate(() =>
    (globalThis as unknown as { shellBridge: ShellBridge }).shellBridge.tell({ action: 'backbutton' }),
  );
  await locations.waitFor({ state: 'detached' });
  await button('Bearings').waitFor();

  await signIn(page);
  await button('Yes').click();
  // The insert is waited for, so that the calls which are read next hold the registration too.
  await expect.poll(async () => (await called()).join()).toContain('INSERT INTO TOUCHIDS');
  const calls = await called();
  expect(calls).toEqual(
    expect.arrayContaining([
      '"CDVOrientation.screenOrientation",3,"portrait"',
      expect.stringContaining('"SQLitePlugin.open",{"name":"torvek_local.db"'),
      expect.stringContaining('"Fingerprint.registerBiometricSecret"'),
    ]),
  );
  // The password was typed into the form and may not appear in what is handed to the plugins.
  expect(calls.join()).not.toContain('Torvek26');
  // The pictures and documents of a text lie at the server, not beside the page.
  await page.getByText('Forklift training').click();
  const picture = page.getByAltText('The new certificate');
  // The width stays 0 until the picture has really been loaded; its element alone would prove
  // nothing.
  await expect.poll(() => picture.evaluate((el: HTMLImageElement) => el.naturalWidth)).toBeGreaterThan(0);
  expect(await picture.locator('..').getAttribute('target')).toBe('_blank');
  // The server still knows the session.
  await page.reload();
  await button('SIGN OUT').waitFor();
  // Says which page wanted a picture and for whom. It has to be stored before the page closes, for
  // the next one to find it.
  await page.evaluate(() => localStorage.setItem('wantedPicture', '{"page":"locations","person":"SALES"}'));
  await page.close();

  // The system had ended the application while the camera was open: who took the picture signs in again.
  const again = await open({ picture: 'file:///data/files/1.jpg' });
  // The same person as in the stored entry, whose page, Locations, is then expected to open.
  await signIn(again.page);
  await again.page.getByRole('heading', { name: 'Locations' }).waitFor();
  expect(errors).toEqual([]);
});
