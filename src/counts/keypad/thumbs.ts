import type { Component } from '../../foundation/component';
import { settle } from '../../foundation/reactive';

const topOf = (button: HTMLElement) => button.getBoundingClientRect().top;

/**
 * Of two thumbs, one comes down before the other is lifted, and a quick one slips on its key: to the browser neither has
 * tapped anything.
 */
export function takeThumbs(pad: Component) {
  /** The button under the only finger on the screen: its click comes once that is lifted. */
  let held: HTMLElement | null = null;
  let top = 0;
  /** The browser takes it for a finger that scrolls, or for one of two, and tells of no click. */
  let isMissed = false;
  const touch = (event: TouchEvent) => {
    const button = (event.target as Element).closest('button');
    if (event.touches.length === 1) {
      held = button;
      top = button ? topOf(button) : 0;
      isMissed = false;
      return;
    }
    event.preventDefault();
    held?.click();
    held = null;
    // After "Next", the pad has the next item.
    settle();
    button?.click();
  };
  const lift = ({ changedTouches: [finger] }: TouchEvent) => {
    const under = document.elementFromPoint(finger!.clientX, finger!.clientY);
    if (isMissed && held?.contains(under) && topOf(held) === top) held.click();
    held = null;
  };
  pad.listen(pad.el, 'touchstart', touch, { passive: false });
  pad.listen(pad.el, 'pointercancel', () => (isMissed = true));
  pad.listen(document, 'touchstart', ({ touches }) => (isMissed ||= touches.length > 1));
  pad.listen(pad.el, 'touchend', lift);
  pad.listen(pad.el, 'touchcancel', () => (held = null));
}
