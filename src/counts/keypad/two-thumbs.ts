import type { Component } from '../../foundation/component';
import { settle } from '../../foundation/reactive';

/** Of two thumbs, one comes down before the other is lifted: to the browser neither has tapped anything. */
export function takeTwoThumbs(pad: Component) {
  /** The button under the only finger on the screen: its click comes once that is lifted. */
  let held: HTMLElement | null = null;
  const touch = (event: TouchEvent) => {
    const button = (event.target as Element).closest('button');
    if (event.touches.length === 1) {
      held = button;
      return;
    }
    event.preventDefault();
    held?.click();
    held = null;
    // After "Next", the pad has the next item.
    settle();
    button?.click();
  };
  pad.listen(pad.el, 'touchstart', touch, { passive: false });
  for (const end of ['touchend', 'touchcancel'] as const) pad.listen(pad.el, end, () => (held = null));
}
