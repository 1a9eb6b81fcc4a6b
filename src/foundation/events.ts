type Listener = (...args: any[]) => unknown;

/** Something that announces what happens to it. */
export class Observable {
  #listeners: Map<string, Listener[]> | null = null;
  #relays: Map<string, () => void> | null = null;

  /** Answers how to stop listening. A listener that answers false refuses or ends the event. */
  on(event: string, listener: Listener): () => void {
    this.#listeners ??= new Map();
    this.#listeners.set(event, [...(this.#listeners.get(event) ?? []), listener]);
    return () => this.#forget(event, listener);
  }

  once(event: string, listener: Listener): () => void {
    const stop = this.on(event, (...args) => {
      stop();
      return listener(...args);
    });
    return stop;
  }

  #forget(event: string, listener: Listener) {
    const left = this.#listeners?.get(event)?.filter((each) => each !== listener) ?? [];
    if (left.length) this.#listeners!.set(event, left);
    else this.#listeners?.delete(event);
  }

  /** False when a listener refused. */
  fire(event: string, ...args: unknown[]): boolean {
    for (const listener of this.#listeners?.get(event) ?? []) if (listener(...args) === false) return false;
    return true;
  }

  hasListener(event: string) {
    return !!this.#listeners?.has(event);
  }

  /** Announces "before" and the event, acts unless refused, then announces the event. */
  act(event: string, args: readonly unknown[], step?: () => void): boolean {
    if (!this.fire(`before${event}`, ...args)) return false;
    step?.();
    this.fire(event, ...args);
    return true;
  }

  /** From now on the target fires these events too, with itself as the last argument; one target an event. */
  addEventPT(target: Observable, names: string | readonly string[]) {
    this.#relays ??= new Map();
    for (const name of [names].flat()) {
      this.#relays.get(name)?.();
      this.#relays.set(
        name,
        this.on(name, (...args) => target.fire(name, ...args, target)),
      );
    }
  }

  removeEventPT(names: string | readonly string[]) {
    for (const name of [names].flat()) {
      this.#relays?.get(name)?.();
      this.#relays?.delete(name);
    }
  }

  protected forgetListeners() {
    this.#listeners = null;
    this.#relays = null;
  }
}
