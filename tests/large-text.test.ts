/*
 * Doubles the size of letters through devtools and checks that a phone still shows its content
 * whole. `findCut` is sent into the page as source, so it can use nothing from this module; it
 * returns whatever is cut, and an empty list passes. The size is set once per test and holds for
 * the pages visited after it.
 */
import { expect, test } from 'vitest';
import { continueAs, open, place } from './application';

/** Runs in the page: words that are broken, and what reaches beyond the window. Mail addresses have none. */
function findCut() {
  const cut: string[] = [];
  const range = document.createRange();
  const walker = document.createTreeWalker(document.querySelector('main')!, NodeFilter.SHOW_TEXT);
  for (let node = walker.nextNode(); node; node = walker.nextNode()) {
    const { parentElement: parent, textContent } = node;
    // What is for screen readers alone has no width.
    const isSeen = parent!.checkVisibility() && parent!.getBoundingClientRect().width > 1;
    if (!isSeen || textContent!.includes('@')) continue;
    // A word may hold `$`, points and commas, so `$4,938.78` has to stay on one line. A hyphen
    // ends a word, and a line may break there.
    for (const { 0: word, index } of textContent!.matchAll(/[\p{L}\p{N}$.,]+/gu)) {
      range.setStart(node, index);
      range.setEnd(node, index + word.length);
      // A range has a rectangle on each line it touches, so more than one means a broken word.
      // Slivers of up to a pixel don't count.
      const lines = [...range.getClientRects()].filter(({ width }) => width > 1);
      if (lines.length > 1 || lines.some(({ right }) => right > innerWidth)) cut.push(word);
    }
  }
  for (const control of document.querySelectorAll('main :is(button, input)'))
    if (control.checkVisibility() && control.getBoundingClientRect().right > innerWidth)
      cut.push(control.outerHTML);
  return cut;
}

test('a phone shows words, numbers and controls whole to whoever has set letters of twice the size', async () => {
  const page = await open('phone');
  const browser = await page.context().newCDPSession(page);
  await browser.send('Page.setFontSizes', { fontSizes: { standard: 32, fixed: 26 } });
  const pages = {
    'costsavings/item/20800/tx13': 'TX1310000100',
    'costsavings/edit/20800/tx13': '$4,938.78',
    'customer/search/local/TG9uZSBTdGFy': 'YTD SALES',
    'meetings/4100/survey/4103': 'Technical presentations',
    'projects/create': 'Opportunity Header',
    'alerts/list': 'NAME',
    'locations/branches/1/TX?branch=TX13': 'Torvek Dallas',
    'vendors/supplier/30414/info': 'A/P Supplier No.',
  };
  for (const [hash, text] of Object.entries(pages)) {
    await continueAs(page, 'SALES', hash);
    await page.getByText(text).filter({ visible: true }).first().waitFor();
    // Polled, as the layout may still be settling; the hash in the message tells which page
    // failed.
    await expect.poll(() => page.evaluate(findCut), { message: hash }).toEqual([]);
  }
});

test('a phone held sideways leaves such letters a line of an order above its total', async () => {
  const page = await open('phone');
  await continueAs(page, 'SALES');
  const order = await place(page, 'Order', '10000100');
  const browser = await page.context().newCDPSession(page);
  await browser.send('Page.setFontSizes', { fontSizes: { standard: 32, fixed: 26 } });
  await page.setViewportSize({ width: 800, height: 360 });
  const line = { orderCtlNo: order, lineNo: '0001', tqLoc: 'TX13', orderTypeCd: 'O', orderStatus: 'OP' };
  await continueAs(page, 'SALES', `orders/detail?${new URLSearchParams(line)}`);
  await page.getByText('Estimated Tax').waitFor();
  const goods = page.locator('.om-page-transactions-line-detail > .middle > .inner');
  // One line of letters of 32 pixels at a line height of 1.5, so 48 pixels.
  await expect.poll(async () => (await goods.boundingBox())!.height).toBeGreaterThan(32 * 1.5);
});
