import { Reads } from './reactive';

/** A device is a phone while the smaller side of its screen is shorter than this. */
const smallestTablet = 650;
/** So many letters' heights give a list and a page beside it enough room each. */
const roomForBoth = 45;

const heightOfLetters = () => Number.parseFloat(getComputedStyle(document.documentElement).fontSize);

/** What the application runs on, and how much room its window gives at the moment. */
class Screen {
  /** Chosen once, however the device is held and whatever size its window takes. */
  readonly isPhone =
    typeof window !== 'undefined' && Math.min(window.screen.width, window.screen.height) < smallestTablet;
  #reads = new Reads();
  #isWide = true;

  constructor() {
    if (typeof window === 'undefined') return;
    this.#measure();
    addEventListener('resize', () => this.#measure());
  }

  get isTablet(): boolean {
    return !this.isPhone;
  }

  /**
   * There is room for things side by side. Bindings that read it follow the window: of a tablet's, half may be
   * another application's, and large letters need more. A phone never has it.
   */
  get isWide(): boolean {
    this.#reads.read('isWide');
    return this.#isWide;
  }

  #measure() {
    const isWide = this.isTablet && innerWidth >= roomForBoth * heightOfLetters();
    if (isWide === this.#isWide) return;
    this.#isWide = isWide;
    this.#reads.changed('isWide');
  }
}

export const screen = new Screen();
