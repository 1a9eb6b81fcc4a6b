/*
 * Drives panels in a real browser: who holds the keyboard, which panel is on top, which taps and
 * keys hide one, and when it ends. The tests mount a bare panel or a small page that owns one, act
 * on it, then read the document. Hiding has two stages: the dialog closes at once, but an animated
 * one is removed only after its leaving animation, so removal is polled.
 */
import { expect, onTestFinished, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { mount } from '../testing/mount';
import { Component, Container, create, define, element, leaveTop, Panel } from './index';

class Key extends define(Component, { type: 'test_key', settings: { text: '' } }) {
  static tag = 'button';
  updateText(text: string) {
    this.el.textContent = text;
  }
}

/**
 * The element inside has its getter on the page but stands in the panel. The panel floats, so only
 * the opener counts among innerItems.
 */
class Page extends define(Container, {
  type: 'test_page',
  eConfig: {
    opener: element(Key, { text: 'Open' }),
    panel: element(Panel, { title: 'Actions', edge: 'right' }),
    inside: element(Key, { text: 'Inside' }),
  },
  eLayout: ['opener', { name: 'panel', children: ['inside'] }],
}) {}

/**
 * In document order, which is the order of showing: a panel goes to the end of the body whenever
 * it appears.
 */
const open = () => [...document.querySelectorAll('dialog[open]')];
const isGone = (panel: Panel) => expect.poll(() => panel.el.isConnected).toBe(false);

test('a panel holds the keyboard, stands above its page and gives the keyboard back', async () => {
  const shown = mount(Page);
  const panel = shown.getPanel()!;
  expect([shown.innerItems.length, shown.contains(panel), panel.isShown]).toEqual([1, true, false]);
  shown.getOpener()!.el.focus();
  panel.show();
  expect(panel.el.contains(document.activeElement)).toBe(true);
  await userEvent.keyboard('{Tab}{Tab}{Tab}');
  expect(shown.getOpener()!.el).not.toBe(document.activeElement);
  panel.hide();
  expect(document.activeElement).toBe(shown.getOpener()!.el);
  await isGone(panel);
  expect(panel.isEnded).toBe(false);
});

// The bar marks the cursor, and the second value is what the field makes of its text on blur. With
// 1250.| the 5 goes behind the point of 1,250.000 and replaces the zeros: 1,250.5.
test.each([
  ['1|2', '12', '152'],
  ['1250|', '1,250', '1,2505'],
  ['1250.|', '1,250.000', '1,250.5'],
])('whoever has typed in a panel goes on at %s in the field behind it', async (typed, left, then) => {
  const [field, inside] = [document.createElement('input'), document.createElement('input')];
  document.body.append(field);
  onTestFinished(() => field.remove());
  field.onblur = () => (field.value = left);
  field.value = typed.replace('|', '');
  field.focus();
  field.setSelectionRange(typed.indexOf('|'), typed.indexOf('|'));
  // Opening notes the cursor before it takes the keyboard, so the field must have both by now.
  const panel = mount(Panel, { open: true });
  panel.el.append(inside);
  await userEvent.type(inside, 'password');
  panel.hide();
  await userEvent.keyboard('5');
  expect(field.value).toBe(then);
});

test('the page stays where it is while a panel slides in, also one that its only child fills', () => {
  const { el } = mount(Panel, { edge: 'right', layout: 'fit', open: true });
  // Keeps the panel on its way while the widths are read.
  el.style.animationDuration = '1s';
  const { scrollWidth, clientWidth } = document.documentElement;
  expect(scrollWidth).toBe(clientWidth);
});

test('an open panel is called what its title says by now', async () => {
  const panel = mount(Page).getPanel()!;
  panel.show();
  panel.setTitle('2 Results');
  await expect.element(panel.el).toHaveAccessibleName('2 Results');
});

test('a double tap that hides a panel leaves alone what lay below it', async () => {
  let taps = 0;
  const below = mount(Key, { text: 'Below' });
  below.el.style.cssText = 'position: fixed; inset: 0';
  below.el.onclick = () => taps++;
  const panel = mount(Panel, { edge: 'bottom', open: true });
  const close = panel.add(Key, { text: 'Close' });
  close.el.onclick = () => panel.hide();
  // The first click hides the panel; the second has a detail of 2 and is stopped at the document
  // before it reaches the button below.
  await userEvent.dblClick(close.el);
  expect([panel.getOpen(), taps]).toEqual([false, 0]);
  await userEvent.click(below.el);
  expect(taps).toBe(1);
});

test('a double tap that shows a panel chooses nothing in it', async () => {
  let taps = 0;
  const shown = mount(Page);
  const [opener, inside] = [shown.getOpener()!.el, shown.getInside()!.el];
  for (const each of [opener, inside]) each.style.cssText = 'position: fixed; inset: 0';
  opener.onclick = () => shown.getPanel()!.show();
  inside.onclick = () => taps++;
  // Where nothing moves, it lies under the finger at once.
  shown.getPanel()!.el.style.animation = 'none';
  await userEvent.dblClick(opener, { force: true });
  expect([open().length, taps]).toEqual([1, 0]);
  await userEvent.click(inside);
  expect(taps).toBe(1);
});

test('Escape and the back button leave the top panel only', async () => {
  const [lower, upper] = [mount(Panel, { open: true }), mount(Panel, { open: true, edge: 'bottom' })];
  expect(open()).toEqual([lower.el, upper.el]);
  await userEvent.keyboard('{Escape}');
  expect(open()).toEqual([lower.el]);
  // The first call closes the lower panel at once, so the second finds no open dialog, even if the
  // element is still sliding out.
  expect([leaveTop(), leaveTop()]).toEqual([true, false]);
  await isGone(lower);
});

test('a tap on the mask is reported and hides the panel unless it may not; one beginning inside is none', async () => {
  const panel = mount(Panel, { edge: 'right', width: 200, hideOnMaskTap: false, destroyOnHide: true });
  let taps = 0;
  panel.on('mask_tap', () => taps++);
  panel.show();
  // A press during the animation doesn't count as one on the mask.
  await Promise.all(panel.el.getAnimations().map((each) => each.finished));
  const tap = (from: number, to: number) => {
    // Both events go to the dialog itself, so only the coordinates decide: 20 lies on the mask,
    // 300 within the panel.
    const at = (type: string, clientX: number) =>
      panel.el.dispatchEvent(new PointerEvent(type, { clientX, clientY: 300, bubbles: true }));
    at('pointerdown', from);
    at('click', to);
  };
  tap(300, 20);
  expect(taps).toBe(0);
  await userEvent.click(document.documentElement, { position: { x: 20, y: 300 }, force: true });
  expect([taps, panel.getOpen()]).toEqual([1, true]);
  panel.setHideOnMaskTap(true);
  tap(20, 20);
  expect([taps, panel.getOpen()]).toEqual([2, false]);
  await expect.poll(() => panel.isEnded).toBe(true);
});

test('a panel shown again while it leaves stays; a refused one does not leave', async () => {
  const panel = mount(Panel, { edge: 'left', open: true, destroyOnHide: true });
  panel.hide();
  panel.show();
  // Leaves time for a late end of the animation, which removes the panel only if it isn't open by
  // then.
  await new Promise((done) => setTimeout(done, 400));
  expect([panel.isEnded, panel.el.open]).toEqual([false, true]);
  const accept = panel.on('beforehide', () => false);
  await userEvent.keyboard('{Escape}{Escape}');
  expect(panel.el.open).toBe(true);
  // The back gesture of a phone is no key: the browser itself closes the panel after a few.
  panel.el.onkeydown = null;
  let closings = 0;
  panel.listen(panel.el, 'close', () => closings++);
  await userEvent.keyboard('{Escape}{Escape}{Escape}{Escape}');
  // Closing by the browser leaves the open setting true, so the panel shows itself again on the
  // close event.
  await expect.poll(() => [closings > 0, panel.el.open]).toEqual([true, true]);
  accept();
  const owner = create(Container);
  owner.insert(panel);
  // Ending closes the dialog directly, without asking beforehide; the close event finds the panel
  // ended and doesn't show it again.
  owner.end();
  expect(panel.el.isConnected).toBe(false);
});
