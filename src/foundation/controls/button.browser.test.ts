/*
 * Checks the button by itself and together with the guards against taps that weren't meant for it.
 * Tests about quick taps send made-up pointer events whose times are set by hand, so that the gaps
 * between them don't depend on the machine; others use real clicks and real pauses. Many handlers
 * change the button while it is being tapped, since that is when a further tap could do something
 * else.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { mount } from '../testing/mount';
import { Button } from './button';
import { mask, unmask } from './mask';
import { showTouches } from './touch';

/** A tap at a given time: on a busy machine, quick ones would come too slowly. */
function tap(on: Element, time: number, { x = 5, detail = 1, pointerType = '' } = {}) {
  for (const type of ['pointerdown', 'click']) {
    const place = { bubbles: true, cancelable: true, clientX: x, clientY: 5 };
    // An event's timeStamp can't be given to its constructor and is read-only, so a property on
    // the event itself covers the inherited one.
    const event = new PointerEvent(type, { ...place, detail, pointerType });
    on.dispatchEvent(Object.defineProperty(event, 'timeStamp', { value: time }));
  }
}

test('a button tells of taps by finger and keyboard, unless it is disabled or busy', async () => {
  const told: string[] = [];
  const button = mount(Button, { icon: 'check', label: 'Done', handler: () => told.push('handler') });
  button.on('tap', () => told.push('tap'));
  await page.getByRole('button', { name: 'Done' }).click();
  await userEvent.keyboard('{Enter}');
  expect(told).toEqual(['handler', 'tap', 'handler', 'tap']);
  // The keyboard is still on the button from the click, so Enter would reach it; tap() returns
  // early while it is busy, before handler and event.
  button.setBusy(true);
  await userEvent.keyboard('{Enter}');
  button.setBusy(false);
  button.setDisabled(true);
  button.el.click();
  expect(told).toHaveLength(4);
});

test.each([
  ['as browsers count them', { detail: 2 }],
  ['on Android, which counts none', { pointerType: 'touch' }],
])('a double tap on a button that becomes another leaves that one alone, %s', async (_, second) => {
  // What showTouches answers is handed on as the clean-up, which runs even when an expectation
  // fails.
  onTestFinished(showTouches());
  const told: string[] = [];
  const save = () => told.push('Done');
  const edit = (button: Button) => {
    told.push('Edit');
    button.setText('Done');
    button.setHandler(save);
  };
  const { el } = mount(Button, { text: 'Edit', handler: edit });
  // The gaps are 200, 600 and 800 ms. The taps at 200 and 800 still belong to the first one and do
  // nothing, though the handler is already save; only the one at 1600 counts as new.
  tap(el, 0);
  tap(el, 200, second);
  // A browser counts no further than three.
  tap(el, 800);
  expect(told).toEqual(['Edit']);
  tap(el, 1600);
  expect(told).toEqual(['Edit', 'Done']);
});

test('a double tap chooses nothing of the page that it opens, and twice what it meets there', () => {
  onTestFinished(showTouches());
  const choice = document.createElement('label');
  choice.className = 'choice';
  const box = document.createElement('input');
  box.type = 'checkbox';
  choice.append(box, 'Percent');
  const { el } = mount(Button, { text: 'Edit', handler: (button) => button.el.replaceWith(choice) });
  tap(el, 0);
  // The label has taken the button's place, so this second half of the double tap must not tick
  // the box. The pair at 1000 and 1200 begins on the label itself, so both count: ticked, then
  // cleared.
  tap(choice, 200, { detail: 2 });
  expect(box.checked).toBe(false);
  tap(choice, 1000);
  expect(box.checked).toBe(true);
  tap(choice, 1200, { detail: 2 });
  expect(box.checked).toBe(false);
});

test('what has to be looked at first is done by nobody who goes on tapping from another button', async () => {
  const told: string[] = [];
  const last = (button: Button) => {
    told.push('Continue');
    button.setText('Place Order');
    button.setLookFirst(true);
    button.setHandler(() => void told.push('Place Order'));
  };
  const { el } = mount(Button, { text: 'Continue', handler: last });
  // These taps come in real time, 400 ms apart, at the same corner of the button, and each says
  // detail 1, so nothing marks them as a double tap.
  const tap = async () => {
    const { x, y } = el.getBoundingClientRect();
    el.dispatchEvent(new PointerEvent('click', { clientX: x, clientY: y, detail: 1 }));
    await new Promise((done) => setTimeout(done, 400));
  };
  for (let taps = 0; taps < 4; taps++) await tap();
  expect(told).toEqual(['Continue']);
  // Together with the 400 ms at the end of the last tap this makes a rest of 750 ms, after which
  // the button counts as looked at.
  await new Promise((done) => setTimeout(done, 350));
  await tap();
  expect(told).toEqual(['Continue', 'Place Order']);
});

test('icon, text and badge change without losing each other', () => {
  const button = mount(Button, { text: 'VAS', icon: 'check', badge: 2, kind: 'onward', busy: true });
  // A part without text gives its node name: SPAN is the turning mark, which stands in place of
  // the icon while the button is busy, and svg is the icon once it isn't.
  const shown = () => [...button.el.childNodes].map((each) => each.textContent || each.nodeName);
  expect(shown()).toEqual(['SPAN', 'VAS', '2']);
  button.setBusy(false);
  button.setText('VAS Items');
  expect(shown()).toEqual(['svg', 'VAS Items', '2']);
  button.setBadge(0);
  button.setIcon(null);
  button.setKind('stacked');
  // The class of 'onward' is gone, and 'stacked' brings two, 'bare' and 'stacked'.
  expect([shown(), button.el.className]).toEqual([['VAS Items'], 'button bare stacked']);
});

test('a touch is marked at once, and stays so until what it opens has come, which nobody opens twice', async () => {
  onTestFinished(showTouches());
  let open = () => {};
  let count = 0;
  const handler = () => {
    count++;
    // Each call puts the end of its own promise into open, so the test decides when the opened
    // thing has come.
    return new Promise<void>((done) => (open = done));
  };
  const { el } = mount(Button, { text: 'Open', handler });
  const touch = (type: string) =>
    el.dispatchEvent(new PointerEvent(type, { bubbles: true, isPrimary: true, button: 0 }));
  const isMarked = () => el.classList.contains('pressed');
  touch('pointerdown');
  expect(isMarked()).toBe(true);
  touch('pointercancel');
  await expect.poll(isMarked).toBe(false);
  touch('pointerdown');
  touch('pointerup');
  el.click();
  // The finger left 150 ms ago, yet the promise is still pending, and that keeps the mark.
  await new Promise((done) => setTimeout(done, 150));
  expect(isMarked()).toBe(true);
  // The button is still at work on the first click, so the handler isn't called again; once open()
  // has settled the promise, the last click below gets through.
  el.click();
  expect(count).toBe(1);
  open();
  await expect.poll(isMarked).toBe(false);
  el.click();
  expect(count).toBe(2);
});

test('whoever goes on tapping after an answer presses nothing that has come there unseen', async () => {
  onTestFinished(showTouches());
  let count = 0;
  const button = mount(Button, { text: 'Continue', handler: () => void count++ });
  const { el } = button;
  let time = 0;
  // The tap meets the cover that mask() has put over the page, and the cover is gone again before
  // the next tap.
  const tapInVain = () => {
    mask();
    tap(document.querySelector('.mask')!, time);
    unmask();
  };
  tapInVain();
  button.setText('Place Order');
  // The taps come at 300, 600, 900 and 1200, each too soon after the one before; the next, at
  // 1950, follows a rest of 750 ms and counts.
  for (let taps = 0; taps < 4; taps++) tap(el, (time += 300));
  expect(count).toBe(0);
  tap(el, (time += 750));
  expect(count).toBe(1);
  tapInVain();
  button.setText('Close');
  // No time has passed since the tap in vain, but this one is 45 pixels away from it, so it is
  // meant for the new text.
  tap(el, time, { x: 50 });
  expect(count).toBe(2);
  // What has been there all the time is meant, such as the way back.
  tapInVain();
  tap(el, time);
  tap(el, time);
  expect(count).toBe(4);
});

test('a click counts also where the button is redrawn before the mouse lets go', async () => {
  const handler = vi.fn<() => void>();
  const button = mount(Button, { icon: 'times', label: 'Close', badge: 1, handler });
  // Setting the badge draws the button's contents anew, so the badge that the mouse went down on
  // is gone before it is let go.
  button.el.onpointerdown = () => button.setBadge(2);
  await userEvent.click(button.el.querySelector('.badge')!);
  expect(handler).toHaveBeenCalledOnce();
});
