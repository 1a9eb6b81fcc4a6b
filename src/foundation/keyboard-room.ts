import { typedField } from './keyboard';

/** A field that is typed in ends above this part of the screen. */
const clearPart = 0.45;

let stretched: HTMLElement | null = null;

/** Keeps the field that is typed in above a keyboard that covers the page; 0 when the keyboard is gone. */
export function makeRoomForKeyboard(height: number) {
  stretched?.style.removeProperty('padding-block-end');
  stretched = null;
  const field = height > 0 ? typedField() : null;
  const scroller = field?.closest<HTMLElement>('.scrollable, .scroll');
  if (!field || !scroller) return;
  const clear = clearPart * innerHeight;
  scroller.style.paddingBlockEnd = `${Math.max(height, innerHeight - clear)}px`;
  stretched = scroller;
  const hidden = field.getBoundingClientRect().bottom - clear;
  if (hidden > 0) scroller.scrollTop += hidden;
}
