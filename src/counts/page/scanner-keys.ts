import type { Component } from '../../foundation/component';
import { QuickKeys } from '../../foundation/quick-keys';
import { isElsewhere } from '../keypad/keypad';
import type { Item } from '../records/item';

/** Fewer could be a count, unless Enter or Tab comes right after them. */
const LEAST = 6;
const LEAST_ENDED = 3;

/**
 * Some scanners are keyboards to the device. What they read is looked for: as a count it would belong to the item before.
 */
export class ScannerKeys {
  readonly #keys = new QuickKeys();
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
    const { key, repeat, ctrlKey, altKey, metaKey } = event;
    const keys = this.#keys;
    const isEnd = key === 'Enter' || key === 'Tab';
    // No scanner corrects itself.
    if (key === 'Backspace') keys.end();
    if (repeat || ctrlKey || altKey || metaKey || (!isEnd && key.length > 1)) return;
    if (keys.hear(event)) this.#begin();
    // It would press the button that has the keyboard's focus, such as "Next".
    else if (key === ' ' && keys.isQuick) event.preventDefault();
    if (!keys.isQuick || keys.text.length < (isEnd ? LEAST_ENDED : LEAST)) return;
    event.preventDefault();
    event.stopImmediatePropagation();
    // By its first characters it looked like a count.
    this.#restore();
    this.#restore = () => {};
    clearTimeout(this.#end);
    if (isEnd) this.#finish();
    else this.#end = setTimeout(() => this.#finish(), QuickKeys.pause);
  }

  #begin() {
    const item = this.item();
    // Also that nobody has counted it.
    const before = item && { figures: item.figures, IS_REST: item.IS_REST };
    this.#restore = () => void (item && Object.assign(item, before));
  }

  #finish() {
    const { text } = this.#keys;
    this.#keys.end();
    this.search(text);
  }
}
