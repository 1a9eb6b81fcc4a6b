import { temporary } from '../../device/temporary';

/** What packages add to a place that another package declares. They add at the start, in their `index.ts`. */
export class Contributions<T> {
  #all: readonly T[] = [];

  /** Everything that was added, in the order in which it came. */
  get all(): readonly T[] {
    return this.#all;
  }

  /** Answers how to take the additions away again. */
  add(...given: readonly T[]): () => void {
    this.#all = [...this.#all, ...given];
    return temporary(() => {
      this.#all = this.#all.filter((each) => !given.includes(each));
    });
  }
}
