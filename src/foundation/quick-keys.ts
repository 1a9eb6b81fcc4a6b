/** Nobody needs so few milliseconds for each key. */
const PACE = 50;
/** The air may hold up some of a scanner's keys, but not for as long as people need to go on. */
const PAUSE = 200;

/** Tells what a scanner types, which is a keyboard to the device, from what people type. */
export class QuickKeys {
  static readonly pause = PAUSE;

  text = '';
  #begun = 0;
  #at = 0;

  /** Hears the next key; answers whether another text begins with it. */
  hear({ key, timeStamp, ctrlKey, metaKey }: KeyboardEvent): boolean {
    const isNew = timeStamp - this.#at > PAUSE;
    if (isNew) [this.text, this.#begun] = ['', timeStamp];
    this.#at = timeStamp;
    // Whoever selects what stands there types no letter.
    if (key.length === 1 && !ctrlKey && !metaKey) this.text += key;
    return isNew;
  }

  /** Takes a text that has come without keys. */
  take(text: string, timeStamp: number) {
    this.text = text;
    this.#begun = this.#at = timeStamp;
  }

  /** The text is a scanner's, if it is long enough. */
  get isQuick() {
    return this.#at - this.#begun <= PACE * this.text.length;
  }

  /** What comes next is another text. */
  end() {
    this.text = '';
    this.#at = -PAUSE;
  }
}
