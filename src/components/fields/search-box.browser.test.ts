/*
 * Drives a mounted SearchBox in a browser by typing, tapping and scanning, and compares the texts
 * that reach its handler with what stays in the field. The scanner tests first install a simulated
 * device and a way to show notices, since the Scan button exists only while the device says it is
 * native. That device takes its answer before the scan begins. The table in the middle checks on
 * its own how a scanned code becomes a search text, and the last tests scan into a plain text
 * field and without a field.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { useDevice } from '../../device/device';
import { simulatedDevice, type SimulatedDevice } from '../../device/simulated/simulated-device';
import { typedField } from '../../foundation/keyboard';
import { settle } from '../../foundation/reactive';
import { mount } from '../../foundation/testing/mount';
import { showNoticesWith } from '../../data/request/notice';
import { screenNotice } from '../../data/request/screen-notice';
import { barcode, searchTextOf } from '../barcode';
import { SearchBox, Text } from '.';

/**
 * The handler comes after the given settings, so no test can replace the one that fills the
 * returned list.
 */
function makeBox(given = {}) {
  const searches: unknown[] = [];
  const box = mount(SearchBox, { ...given, handler: (text) => searches.push(text) });
  return { box, searches };
}

describe('the search box', () => {
  test('unfolds its button with the keyboard, searches by a tap and empties itself', async () => {
    const { box, searches } = makeBox();
    const button = page.getByRole('button', { name: 'Search' });
    // A collapsed tray is inert, and its button stays in the document; the state is therefore read
    // from an ancestor.
    const isFolded = () => !!button.element().closest('[inert]');
    expect(isFolded()).toBe(true);
    await userEvent.type(page.getByRole('textbox'), 'seal');
    await userEvent.click(button);
    // The text is read before the field is emptied, so the handler gets "seal" while the value is
    // already empty. No field has the keyboard any more, because a search puts the text field to
    // rest.
    expect([searches, box.getValue(), typedField()]).toEqual([['seal'], '', null]);
    expect(isFolded()).toBe(true);
    expect(box.getBtnBarcode()).toBeNull();
  });

  test('searches by the keyboard’s own button, not for nothing, and keeps the text when asked', async () => {
    const { box, searches } = makeBox({ clearOnSearch: false, collapsible: false });
    await expect.element(page.getByRole('button', { name: 'Search' })).toBeVisible();
    // Three spaces are trimmed to nothing, so this Enter must not reach the handler. Of "v-belt "
    // the handler gets the trimmed text, while the field keeps its space.
    await userEvent.type(page.getByRole('textbox'), '   {Enter}');
    await userEvent.fill(page.getByRole('textbox'), 'v-belt ');
    await userEvent.keyboard('{Enter}');
    expect([searches, box.getValue()]).toEqual([['v-belt'], 'v-belt ']);
  });

  test('does without its button where each letter counts', async () => {
    // Without a tray there is nothing to fold; typing makes the field take the focus and so runs
    // the folding code with none there.
    const { box } = makeBox({ collapsingTray: null });
    await userEvent.type(page.getByRole('textbox'), 'seal');
    expect(box.getValue()).toBe('seal');
  });
});

// A plain code is searched for as it stands. An address of the shop gives its decoded sku, in
// whatever case it is written, and a broken escape such as "%" stays as it is. Other hosts give
// null, also when the shop's name is only in the path or only ends a longer name.
test.each([
  ['00471182', '00471182'],
  ['https://www.torvek.example/item?sku=AB%2012&from=label', 'AB 12'],
  ['HTTP://TORVEK.EXAMPLE/ITEM?LANG=EN&SKU=12345', '12345'],
  ['https://elsewhere.example/item?sku=12345', null],
  ['https://elsewhere.example/torvek.example?sku=12345', null],
  ['https://nottorvek.example/item?sku=12345', null],
  ['https://torvek.example/item?sku=%', '%'],
])('the code %s is searched as %s', (code, text) => {
  expect(searchTextOf(code)).toBe(text);
});

describe('the scanner', () => {
  let device: SimulatedDevice;
  beforeEach(() => {
    device = simulatedDevice();
    useDevice(device);
    showNoticesWith(screenNotice);
  });

  const shop = 'https://torvek.example/item?sku=471';

  test.each([
    [{ code: shop }, ['471']],
    [{ code: 'https://elsewhere.example' }, []],
    [{ scanner: 'cancel' as const }, []],
  ])('with %j searches for %j', async (answer, expected) => {
    device.hand.answer(answer);
    const { box, searches } = makeBox({ value: 'old' });
    // The tap starts a scan that nobody here can await, so the test runs a second one itself. Both
    // may search for the same text, which is why duplicates are dropped below.
    await userEvent.click(page.getByRole('button', { name: 'Scan' }));
    await box.scan();
    expect([...new Set(searches)]).toEqual(expected);
    expect(document.querySelector('.mask')).toBeNull();
    // It needs no button to search.
    expect(box.getCollapsingTray()!.getCollapsed()).toBe(true);
  });

  test('stands beside the button that makes room for the next search', async () => {
    const { searches } = makeBox({ value: '6205', clearOnSearch: false });
    await userEvent.click(page.getByRole('button', { name: 'Clear' }));
    // The keys go to whatever has the focus, so this works only if Clear gives it to the field.
    // The old 6205 must not be part of the search.
    await userEvent.keyboard('A48{Enter}');
    expect(searches).toEqual(['A48']);
  });

  test('fills a text field unless somebody refuses', async () => {
    const input = mount(Text, { barcode: true, value: 'old' });
    const scans: unknown[] = [];
    input.on('barcode_scan_success', (_input, text) => void scans.push(text));
    // A listener that returns false stops the tap before it scans; no answer has been prepared for
    // it either.
    const stop = input.on('barcode_icon_tap', () => false);
    await userEvent.click(page.getByRole('button', { name: 'Scan' }));
    stop();
    device.hand.answer({ code: shop });
    await userEvent.click(page.getByRole('button', { name: 'Scan' }));
    await expect.poll(() => scans).toEqual(['471']);
    // Unlike the search box, which leaves its value alone after a foreign code, the text field
    // reports an empty text and ends up empty.
    device.hand.answer({ code: 'https://elsewhere.example' });
    await userEvent.click(page.getByRole('button', { name: 'Scan' }));
    await expect.poll(() => scans).toEqual(['471', '']);
    expect(input.getValue()).toBe('');
  });

  test('tells who has refused the camera, and leaves the field as it was', async () => {
    device.hand.answer({ scanner: 'refuse' });
    // The rejection is caught at once and turned into its message, so the notice can be answered
    // before the outcome is awaited.
    const scanned = barcode.scan().catch((error: Error) => error.message);
    await expect.element(page.getByText('Access Denied')).toBeVisible();
    await userEvent.click(page.getByRole('button', { name: 'OK' }));
    expect(await scanned).toMatch(/prohibited/);
    device.hand.answer({ scanner: 'missing' });
    await expect(barcode.scan()).rejects.toThrow('Barcode scanner plugin is not present');
    settle();
  });
});
