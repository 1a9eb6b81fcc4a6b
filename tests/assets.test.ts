/*
 * Drives the asset pages of the running application in a browser, on a simulated device whose
 * network and camera two of the tests set from inside the page. The helpers find what is visible
 * by role and name, and their clicks and waits set the pace. The longest test goes through offline
 * edits, a closed page, a colleague's competing change and two synchronisations, and each stage
 * needs what the one before has left. The other two check who receives a missed photo and who may
 * edit a machine.
 */
import type { Page } from 'playwright-core';
import { expect, inject, test } from 'vitest';
import type { SimulatedDevice } from '../src/device/simulated/simulated-device';
import { continueAs, open } from './application';

/**
 * Keeps to what is shown, since a click fails when its locator matches several elements. With a
 * regular expression Playwright ignores exact, so /^Assets/ also finds a button named 'Assets 5'.
 */
const seen = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true });
/**
 * Chains the clicks, so a name is looked for once the click before it is done: 'Actions', 'Edit'
 * opens the menu and then taps its entry. A click that fails skips the names after it.
 */
const tap = (page: Page, ...names: (string | RegExp)[]) =>
  names.reduce((before, name) => before.then(() => seen(page, name).click()), Promise.resolve());
const row = (page: Page, name: RegExp) => page.getByRole('link', { name }).filter({ visible: true });
const title = (page: Page, name: string) =>
  page.getByRole('heading', { name, exact: true }).filter({ visible: true }).first().waitFor();
const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true });
/**
 * The click waits for the dialog, so a call also checks that the question was asked.
 */
const answer = (page: Page, question: string, text: string) =>
  page.getByRole('alertdialog', { name: question }).getByRole('button', { name: text, exact: true }).click();
/**
 * The function runs in the page and can't see the test's variables, so the network goes in as an
 * argument.
 */
const connect = (page: Page, network: 'online' | 'offline') =>
  page.evaluate((now) => {
    const { simulatedDevice } = globalThis as unknown as { simulatedDevice: SimulatedDevice };
    simulatedDevice.hand.answer({ network: now });
  }, network);

async function choose(page: Page, name: string, option: string) {
  await page.getByRole('combobox', { name }).filter({ visible: true }).click();
  await page.getByRole('option', { name: option }).click();
}

async function signIn(page: Page) {
  await page.getByRole('heading', { name: 'Sign In' }).waitFor();
  await page.getByRole('textbox', { name: 'Username' }).fill('SALES');
  await page.getByRole('textbox', { name: /^Password/ }).fill('Torvek26');
  await tap(page, 'Sign In');
}

/**
 * Works for M001 alone, whose number begins the title. Waiting for that title makes sure the new
 * name is shown before the caller goes on.
 */
async function renameMachine(page: Page, name: string) {
  await tap(page, 'Actions', 'Edit');
  await field(page, 'Press Description').fill(name);
  await tap(page, 'Save');
  await title(page, `M001 - ${name}`);
}

/** Somebody else of the same company. */
async function colleague(page: Page, name: string, hash: string) {
  const other = await open('tablet');
  // Cookies belong to the context, so they can still be read although the caller has closed its
  // page.
  await other.context().addCookies(await page.context().cookies());
  await continueAs(other, name, hash);
  return other;
}

test(
  'what is done at a machine without a connection outlives a restart, and meets the changes of others',
  { timeout: 300_000 },
  async () => {
    let page = await open('phone');
    // Stored data live in the context, not in the page: closing the page and opening another one
    // here restarts the application with what it had saved.
    const context = page.context();
    await page.goto(`${inject('address')}?device=simulated`);
    await tap(page, 'SIGN IN');
    await signIn(page);
    await answer(page, 'Notice', 'No');
    await page.getByRole('tab', { name: 'More' }).click();
    await tap(page, 'Plant Asset Management');
    await row(page, /Paper Mill 1/).click();
    await tap(page, /^Press/);
    await row(page, /M001/).click();
    await title(page, 'M001 - Palletizer 1');
    const machine = new URL(page.url()).hash.slice(1);
    await connect(page, 'offline');
    await answer(page, 'Connection Lost', 'No');
    await renameMachine(page, 'Palletizer North');
    await tap(page, /^Assets/, 'Actions', 'Create Asset');
    await field(page, 'Asset Number').fill('E99');
    await field(page, 'Asset Description').fill('Oil pump');
    await field(page, 'Serial Number').fill('NEW-1');
    await choose(page, 'Select Group', 'Pumps');
    await choose(page, 'Select Type', 'Customer Owned');
    await tap(page, 'Save');
    await row(page, /E99 - Oil pump/).click();
    await tap(page, /^Tag/, 'Actions', 'Edit');
    await choose(page, 'Select Tag Type', 'Barcode');
    await tap(page, 'Scan');
    // An input's value isn't part of the page's text, so it is read from the elements. Save has to
    // wait until the scanned number has arrived in one of them.
    await expect
      .poll(() =>
        page.locator('input').evaluateAll((all) => all.map((each) => (each as HTMLInputElement).value)),
      )
      .toContain('012345678905');
    await tap(page, 'Save');
    await page.getByText('012345678905').waitFor();
    await page.goBack();
    await tap(page, /^Attachments/, 'Add Attachment', 'Camera');
    await page.getByText('Not uploaded yet').waitFor();
    await page.close();

    // The server gets another name for the same machine while 'Palletizer North' still waits on
    // the device, which makes the conflict that synchronising meets below.
    const manager = await colleague(page, 'MANAGER', machine);
    await renameMachine(manager, 'Palletizer South');

    page = await context.newPage();
    await page.goto(`${inject('address')}?device=simulated&network=offline`);
    await tap(page, 'Login');
    await page.getByRole('dialog', { name: 'No Connection' }).waitFor({ state: 'detached' });
    await signIn(page);
    await tap(page, 'Plant Asset Management');
    await field(page, 'Site, Customer, or Location').fill('lone star');
    await page.getByText('Needs Sync').waitFor();
    await connect(page, 'online');
    await answer(page, 'Connection Found', 'Yes');
    await page.getByRole('textbox', { name: 'Enter Password' }).fill('Torvek26');
    await tap(page, 'Sign In');
    // The server lists its sites again.
    await row(page, /Bottling Hall/).waitFor();

    // Only the server lists it; a key pressed before would meet a row that is just being renewed.
    await row(page, /Bottling Hall/).waitFor();
    /** It lies behind the row. */
    const synchronise = () => page.getByRole('button', { name: 'Sync', exact: true }).dispatchEvent('click');
    // The event goes straight to the button, where click() would wait for it to be uncovered.
    await synchronise();
    const tray = page.getByRole('dialog', { name: 'Conflict Resolution' });
    await tray.getByText('4001 - Paper Mill 1').waitFor();
    // Leaving without a decision must change nothing on the server: the colleague still reads
    // 'Palletizer South' and counts five assets, so E99 isn't among them.
    await tray.getByRole('button', { name: 'Close' }).click();
    await answer(page, 'Exit Without Resolving', 'Yes');
    await answer(page, 'Error', 'OK');
    await manager.reload();
    await title(manager, 'M001 - Palletizer South');
    await seen(manager, 'Assets 5').waitFor();

    // Whoever opens the site is asked again.
    await row(page, /Paper Mill 1/).click();
    await tap(page, 'Resolve Conflicts Individually');
    await tray.getByText('Palletizer South').waitFor();
    await tap(page, 'Use Local Value');
    await answer(page, 'All Conflicts Resolved', 'OK');
    await page.goBack();
    await synchronise();
    await page.getByText('Needs Sync').waitFor({ state: 'hidden' });
    await manager.reload();
    await title(manager, 'M001 - Palletizer North');
    // Five assets and E99 make six.
    await tap(manager, 'Assets 6');
    await row(manager, /E99 - Oil pump/).click();
    await tap(manager, 'Attachments 1');
    await row(manager, /\.jpg/).waitFor();
    // A tap on what has led to a searched list lists all again.
    await tap(manager, /^Assets \d\d/);
    // E1 has to vanish under the search and return after the tap. Two digits in the pattern mean a
    // list of ten or more, not the machine's own 'Assets 6'.
    await field(manager, 'Asset Number or Description').fill('Oil pump');
    await row(manager, /E1 -/).waitFor({ state: 'hidden' });
    await tap(manager, /^Assets \d\d/);
    await row(manager, /E1 -/).waitFor();
  },
);

test('a photo behind which the application ended waits for whoever took it, at the machine', async () => {
  const page = await open('phone');
  await page.goto(`${inject('address')}?device=simulated`);
  await continueAs(page, 'SALES', 'qel/sites/4001/machines');
  await row(page, /M001/).click();
  await tap(page, 'Actions', 'Edit Image');
  await page.getByText('No Image Set').waitFor();
  await page.evaluate(() => {
    const { hand } = (globalThis as unknown as { simulatedDevice: SimulatedDevice }).simulatedDevice;
    // A silent camera leaves the request for a picture open, so the mask stays up until Back is
    // pressed.
    hand.answer({ camera: 'silent' });
  });
  await tap(page, 'Add Image', 'Camera');
  await page.locator('.mask.waiting').waitFor();
  await page.evaluate(() => {
    const { hand } = (globalThis as unknown as { simulatedDevice: SimulatedDevice }).simulatedDevice;
    hand.pressBack();
    hand.answer({ camera: 'accept' });
  });
  // A trial click makes the checks of a click without clicking, so it passes once the mask no
  // longer covers the button.
  await seen(page, 'Add Image').click({ trial: true });
  await page.evaluate(async () => {
    const { camera } = (globalThis as unknown as { simulatedDevice: SimulatedDevice }).simulatedDevice;
    // Page and person are stored beside the picture, and both count below: MANAGER sees no image
    // at this very address, while SALES is led to it and finds the image set.
    const wanted = { page: location.hash.slice(1), person: 'SALES' };
    const picture = await camera!.getPicture('camera', wanted);
    localStorage.setItem('missedPicture', JSON.stringify({ ...wanted, picture }));
  });
  const image = new URL(page.url()).hash.slice(1);
  await continueAs(page, 'MANAGER', image);
  await page.getByText('No Image Set').waitFor();
  await seen(page, 'Add Image').waitFor();
  await continueAs(page, 'SALES');
  await seen(page, 'Change Image').waitFor();
  expect(new URL(page.url()).hash.slice(1)).toBe(image);
});

test('a machine is found again by its address, and changed only by whoever has the right to', async () => {
  const page = await open('phone');
  await continueAs(page, 'LOOK', 'qel/sites/4001');
  await tap(page, /^Train/);
  await row(page, /L1/).click();
  await tap(page, /^Press/);
  await row(page, /M001/).click();
  await page.reload();
  await title(page, 'M001 - Palletizer 1');
  await page.getByText('L1 - Pump House line').filter({ visible: true }).waitFor();
  // count() answers at once, so zero means something only after the title and the line have been
  // seen.
  expect(await seen(page, 'Actions').count()).toBe(0);
  const { hash } = new URL(page.url());
  // The query is cut off before the ending is added: '#a/b?c=1' becomes '#a/b/edit'.
  const toEdit = `${hash.split('?')[0]}/edit`;
  await page.goto(`${inject('address')}${toEdit}`);
  // Nothing opens, and the address is again that of the page that is seen.
  await page.waitForURL((url) => url.hash === hash);
  expect(await seen(page, 'Save').count()).toBe(0);

  // Keeps plants in order, but not their assets.
  await continueAs(page, 'PLANTS', toEdit.slice(1));
  // PLANTS gets the form at the address that LOOK was refused, so the right made the difference
  // and not the address.
  await title(page, 'Edit Press');
  await tap(page, 'Cancel');
  await tap(page, /^Assets/);
  await row(page, /E1 -/).click();
  await title(page, 'E1 - Electric motor 1');
  expect(await seen(page, 'Actions').count()).toBe(0);
});
