import type {} from '@vitest/browser-playwright';
import { cdp } from 'vitest/browser';

const nextFrame = () => new Promise(requestAnimationFrame);

/** Puts a finger on the middle of an element; answers how it moves and leaves. */
export async function press(el: Element, by: { x?: number; y?: number } = {}) {
  const frame = window.frameElement!.getBoundingClientRect();
  const scale = frame.width / window.innerWidth;
  const { left, top, width, height } = el.getBoundingClientRect();
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', part = 0) => {
    const [x, y] = [left + width / 2 + (by.x ?? 0) * part, top + height / 2 + (by.y ?? 0) * part];
    const touchPoints = type === 'touchEnd' ? [] : [{ x: frame.left + x * scale, y: frame.top + y * scale }];
    return cdp().send('Input.dispatchTouchEvent', { type, touchPoints });
  };
  await touch('touchStart');
  return {
    move: (part: number) => touch('touchMove', part),
    leave: async () => {
      await touch('touchEnd');
      await nextFrame();
    },
  };
}

/** Moves a finger from the middle of an element, where it rests before it leaves. */
export async function drag(el: Element, by: { x?: number; y?: number }) {
  const finger = await press(el, by);
  for (let step = 1; step <= 8; step++) {
    await finger.move(step / 8);
    await nextFrame();
  }
  await new Promise((done) => setTimeout(done, 120));
  await finger.leave();
}
