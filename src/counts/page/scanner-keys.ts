import type { Component } from '../../foundation/component';
import { isElsewhere } from '../keypad/keypad';
import type { Item } from '../records/item';

/** Nobody types so many characters with so few milliseconds between them, nor so few with Enter right after them. */
const LEAST = 6;
const LEAST_ENDED = 3;
const PAUSE = 50;

/**
 * Some scanners are keyboards to the device. What they read is looked for: as a count it would belong to the item before.
 */
export class ScannerKeys {
  #text = '';
  #at = 0;
  /** Brings back what the item had that was shown when the text began. */
  #restore = () => {};
  #end: ReturnType<typeof setTimeout> | undefined;

  /** Hears each key before anybody else while the page is seen on which the item is counted. */
  constructor(
    page: Component,
    private readonly item: () => Item | null,
    private readonly search: (text: string) => unknown,
  ) {
    const hear = (event: KeyboardEvent) => page.isStaying && !isElsewhere(event) && this.#hear(event);
    page.listen(document, 'keydown', hear, { capture: true });
  }

  #hear(event: KeyboardEvent) {
    const { key, timeStamp, repeat, ctrlKey, altKey, metaKey } = event;
    // No scanner corrects itself.
    if (key === 'Backspace') this.#at = 0;
    if (repeat || ctrlKey || altKey || metaKey || (key !== 'Enter' && key.length > 1)) return;
    if (timeStamp - this.#at > PAUSE) this.#begin();
    // It would press the button that has the keyboard's focus, such as "Next".
    else if (key === ' ' && this.#text) event.preventDefault();
    this.#at = timeStamp;
    if (key !== 'Enter') this.#text += key;
    if (this.#text.length < (key === 'Enter' ? LEAST_ENDED : LEAST)) return;
    event.preventDefault();
    event.stopImmediatePropagation();
    // By its first characters it looked like a count.
    if (this.#text.length <= LEAST) this.#restore();
    clearTimeout(this.#end);
    if (key === 'Enter') this.#finish();
    else this.#end = setTimeout(() => this.#finish(), 2 * PAUSE);
  }

  #begin() {
    const item = this.item();
    const figures = item?.figures;
    this.#text = '';
    this.#restore = () => {
      if (item && figures) item.figures = figures;
    };
  }

  #finish() {
    const text = this.#text;
    this.#text = '';
    this.search(text);
  }
}
