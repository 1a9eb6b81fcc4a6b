/*
 * Makes a real touch through the browser's own protocol, since made-up events would not set
 * :active, and checks that endOfTap settles soon afterwards.
 */
import { expect, test } from 'vitest';
import { cdp } from 'vitest/browser';
import { mount } from '../testing/mount';
import { Button } from './button';
import { endOfTap } from './end-of-tap';

test('a message waits for no further tap once the finger has left, though its button is still marked', async () => {
  const { el } = mount(Button, { text: 'Save' });
  const touch = (type: string, touchPoints: readonly object[]) =>
    (cdp() as unknown as { send(name: string, given: object): Promise<unknown> }).send(
      'Input.dispatchTouchEvent',
      { type, touchPoints },
    );
  const { x, y, width, height } = el.getBoundingClientRect();
  // The touch is placed in the outermost page, while the button's place is measured within the
  // test's frame, so the frame's own offset is added.
  const frame = window.frameElement?.getBoundingClientRect();
  const finger = { x: (frame?.x ?? 0) + x + width / 2, y: (frame?.y ?? 0) + y + height / 2 };
  // Listens before the touch begins, or the click could be missed.
  const clicked = new Promise((resolve) => el.addEventListener('click', resolve, { once: true }));
  await touch('touchStart', [finger]);
  await touch('touchEnd', []);
  await clicked;
  // Makes sure that the case is the one meant: without something active, endOfTap would have
  // nothing to wait for.
  expect(document.querySelector(':active')).not.toBeNull();
  const isOver = Promise.race([
    endOfTap().then(() => true),
    new Promise((resolve) => setTimeout(resolve, 1000, false)),
  ]);
  expect(await isOver).toBe(true);
});
