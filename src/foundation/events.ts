/** Events with the form of each that is announced before it happens, such as "beforesave". */
export type WithBefore<Events> = Events & {
  readonly [
    Name in keyof Events & string as Name extends `before${string}` ? never : `before${Name}`
  ]: Events[Name];
};

/** What an event tells; the change of a setting that a subclass has yet to narrow stands open. */
type Told<Event> = Event extends readonly unknown[] ? Event : [value: unknown, old: unknown];

/** Hears who announces, then what the event tells. Written as a method, so that it may name narrower types. */
type Listener<Me, Told extends readonly unknown[]> = { hear(me: Me, ...told: Told): unknown }['hear'];
type AnyListener = (...args: any[]) => unknown;

/** Something that announces what happens to it: the events of its `$events`, each with what it tells. */
export class Observable {
  declare readonly $events: {};
  #listeners: Map<string, AnyListener[]> | null = null;
  #relays: Map<string, () => void> | null = null;

  /** Answers how to stop listening. A listener that answers false refuses or ends the event. */
  on<Me, Events, Name extends keyof Events & string>(
    this: Me & { readonly $events: Events },
    event: Name,
    listener: Listener<NoInfer<Me>, Told<Events[Name]>>,
  ): () => void;
  on(event: string, listener: AnyListener): () => void {
    this.#listeners ??= new Map();
    this.#listeners.set(event, [...(this.#listeners.get(event) ?? []), listener]);
    return () => this.#forget(event, listener);
  }

  once<Me, Events, Name extends keyof Events & string>(
    this: Me & { readonly $events: Events },
    event: Name,
    listener: Listener<NoInfer<Me>, Told<Events[Name]>>,
  ): () => void;
  once(event: string, listener: AnyListener): () => void {
    const stop = this.on(event as never, (...args: unknown[]) => {
      stop();
      return listener(...args);
    });
    return stop;
  }

  #forget(event: string, listener: AnyListener) {
    const left = this.#listeners?.get(event)?.filter((each) => each !== listener) ?? [];
    if (left.length) this.#listeners!.set(event, left);
    else this.#listeners?.delete(event);
  }

  /** Tells the listeners, this object first. False when one refused. */
  fire<Events, Name extends keyof Events & string>(
    this: { readonly $events: Events },
    event: Name,
    ...told: Told<Events[Name]>
  ): boolean;
  fire(event: string, ...told: unknown[]): boolean {
    return this.fireAny(event, told);
  }

  /** The same for events whose names come from a declaration. */
  protected fireAny(event: string, told: readonly unknown[]): boolean {
    const listeners = this.#listeners?.get(event);
    if (!listeners) return true;
    for (const listener of listeners) if (listener(this, ...told) === false) return false;
    return true;
  }

  get isHeard() {
    return !!this.#listeners?.size;
  }

  hasListener<Events>(this: { readonly $events: Events }, event: keyof Events & string): boolean;
  hasListener(event: string): boolean {
    return !!this.#listeners?.has(event);
  }

  /** Announces "before" and the event, acts unless refused, then announces the event. */
  act<Events, Name extends keyof Events & string>(
    this: { readonly $events: Events },
    event: Name,
    told: Told<Events[Name]>,
    step?: () => void,
  ): boolean;
  act(event: string, told: readonly unknown[], step?: () => void): boolean {
    if (!this.fireAny(`before${event}`, told)) return false;
    step?.();
    this.fireAny(event, told);
    return true;
  }

  /** From now on the target announces these events too, which hears of this object last; one target an event. */
  addEventPT<Events, Name extends keyof Events & string>(
    this: { readonly $events: Events },
    target: Observable & { readonly $events: { readonly [Each in Name]: Events[Each] } },
    names: Name | readonly Name[],
  ): void;
  addEventPT(target: Observable, names: string | readonly string[]) {
    this.#relays ??= new Map();
    for (const name of [names].flat()) {
      this.#relays.get(name)?.();
      const relay = (me: this, ...told: unknown[]) => target.fireAny(name, [...told, me]);
      this.#relays.set(name, this.on(name as never, relay as never));
    }
  }

  removeEventPT<Events>(
    this: { readonly $events: Events },
    names: (keyof Events & string) | readonly (keyof Events & string)[],
  ): void;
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
