/** Of several steps within a short time, takes only the last one: `keep` it and let it `run` after each change. */
export class Deferred {
  #timer: ReturnType<typeof setTimeout> | null = null;

  get isPending() {
    return this.#timer !== null;
  }

  run(step: () => unknown, milliseconds = 50) {
    this.end();
    this.#timer = setTimeout(() => {
      this.#timer = null;
      step();
    }, milliseconds);
  }

  /** Drops the step that still waits. */
  end() {
    if (this.#timer !== null) clearTimeout(this.#timer);
    this.#timer = null;
  }
}
