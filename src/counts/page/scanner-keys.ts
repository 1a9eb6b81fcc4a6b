import type { Component } from '../../foundation/component';
import { QuickKeys } from '../../foundation/quick-keys';
import { isElsewhere } from '../keypad/keypad';
import type { Item } from '../records/item';

/** Fewer could be a count, unless Enter or Tab comes right after them. */
const LEAST = 6;
const LEAST_ENDED = 3;

const isEnd = (key: string) => key === 'Enter' || key === 'Tab';
const isTyped = ({ key, repeat, ctrlKey, altKey, metaKey }: KeyboardEvent) =>
  !repeat && !ctrlKey && !altKey && !metaKey && (isEnd(key) || key.length === 1);

/**
 * Some scanners are keyboards to the device. What they read is looked for: as a count it would belong to the item before.
 */
export class ScannerKeys {
  readonly #keys = new QuickKeys();
  /** Brings back what the item had that was shown when the text began to reach it. */
  #restore: (() => void) | null = null;
  #end: ReturnType<typeof setTimeout> | undefined;

  /** Hears each key before anybody else while the page is seen on which the item is counted. */
  constructor(
    page: Component,
    private readonly item: () => Item | null,
    private readonly search: (text: string) => unknown,
  ) {
    // Also those that a mask refuses: the rest of the code would pass for a count.
    page.listen(window, 'keydown', (event) => this.#note(event), { capture: true });
    const hear = (event: KeyboardEvent) => page.isStaying && !isElsewhere(event) && this.#hear(event);
    page.listen(document, 'keydown', hear, { capture: true });
  }

  #note(event: KeyboardEvent) {
    // No scanner corrects itself.
    if (event.key === 'Backspace' || isElsewhere(event)) this.#keys.end();
    else if (isTyped(event) && this.#keys.hear(event)) this.#restore = null;
  }

  #hear(event: KeyboardEvent) {
    if (!isTyped(event)) return;
    const { key } = event;
    const { text, isQuick } = this.#keys;
    this.#restore ??= this.#remember();
    // It would press the button that has the keyboard's focus, such as "Next".
    if (key === ' ' && text.length > 1 && isQuick) event.preventDefault();
    if (!isQuick || text.length < (isEnd(key) ? LEAST_ENDED : LEAST)) {
      // A count has been typed, and the next item may be scanned at once.
      if (isEnd(key)) this.#keys.end();
      return;
    }
    event.preventDefault();
    event.stopImmediatePropagation();
    // By its first characters it looked like a count.
    this.#restore();
    this.#restore = () => {};
    clearTimeout(this.#end);
    if (isEnd(key)) this.#finish();
    else this.#end = setTimeout(() => this.#finish(), QuickKeys.pause);
  }

  #remember() {
    const item = this.item();
    // Also that nobody has counted it.
    const before = item && { figures: item.figures, IS_REST: item.IS_REST };
    return () => void (item && Object.assign(item, before));
  }

  #finish() {
    const { text } = this.#keys;
    this.#keys.end();
    this.search(text);
  }
}
