import { typedField } from './keyboard';
import { Reads } from './reactive';

/** A screen is a phone's while it is narrower or lower than this. */
const smallestTablet = 650;

/** What the window is large enough for; bindings that read it follow the window. */
class Screen {
  #reads = new Reads();
  #isPhone = false;
  #height = 0;

  constructor() {
    if (typeof window === 'undefined') return;
    this.#measure();
    addEventListener('resize', () => this.#measure());
  }

  get isPhone(): boolean {
    this.#reads.read('isPhone');
    return this.#isPhone;
  }

  get isTablet(): boolean {
    return !this.isPhone;
  }

  #measure() {
    const { innerWidth: width, innerHeight: height } = window;
    // The on-screen keyboard takes room away while somebody types and gives it back in steps.
    const isKeyboard = this.#height > 0 && !this.#isPhone && (!!typedField() || height > this.#height);
    this.#height = height;
    const isPhone = width < smallestTablet || (height < smallestTablet && !isKeyboard);
    if (isPhone === this.#isPhone) return;
    this.#isPhone = isPhone;
    this.#reads.changed('isPhone');
  }
}

export const screen = new Screen();
