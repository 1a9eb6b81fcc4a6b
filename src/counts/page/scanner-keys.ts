import type { Item } from '../records/item';

/** Nobody types so many characters with so few milliseconds between them. */
const LEAST = 6;
const PAUSE = 50;

/**
 * Some scanners are keyboards to the device. What they read is looked for: as a count it would belong to the item before.
 */
export class ScannerKeys {
  #text = '';
  #at = 0;
  #figures: Item['figures'] = [];
  #end: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly item: () => Item | null,
    private readonly search: (text: string) => unknown,
  ) {}

  /** To be told of each key before anybody else. */
  hear(event: KeyboardEvent) {
    const { key, timeStamp, repeat, ctrlKey, altKey, metaKey } = event;
    if (repeat || ctrlKey || altKey || metaKey || (key !== 'Enter' && key.length > 1)) return;
    const item = this.item();
    if (timeStamp - this.#at > PAUSE) {
      this.#text = '';
      this.#figures = item?.figures ?? [];
    }
    this.#at = timeStamp;
    if (key !== 'Enter') this.#text += key;
    if (this.#text.length < LEAST) return;
    event.preventDefault();
    event.stopImmediatePropagation();
    // By its first characters it looked like a count.
    if (item && this.#text.length === LEAST) item.figures = this.#figures;
    clearTimeout(this.#end);
    if (key === 'Enter') this.#finish();
    else this.#end = setTimeout(() => this.#finish(), 2 * PAUSE);
  }

  #finish() {
    const text = this.#text;
    this.#text = '';
    this.search(text);
  }
}
