import { Observable } from '../../foundation/events';
import { Reads } from '../../foundation/reactive';

/** An object that the whole application shares; bindings follow the settings that they read. */
export class Facade extends Observable {
  readonly #reads = new Reads();
  readonly #values: Record<string, unknown> = {};

  protected readSetting(name: string, initial: unknown) {
    this.#reads.read(name);
    return name in this.#values ? this.#values[name] : initial;
  }

  protected writeSetting(name: string, value: unknown, initial: unknown) {
    const before = name in this.#values ? this.#values[name] : initial;
    if (Object.is(value, before)) return;
    this.#values[name] = value;
    this.#reads.changed(name);
  }
}

/** The base of a facade with these settings and their first values. */
export function facade<Settings extends object>(settings: Settings): new () => Facade & Settings {
  const made = class extends Facade {};
  for (const [name, initial] of Object.entries(settings))
    Object.defineProperty(made.prototype, name, {
      configurable: true,
      get(this: Facade) {
        return this.readSetting(name, initial);
      },
      set(this: Facade, value: unknown) {
        this.writeSetting(name, value, initial);
      },
    });
  return made as unknown as new () => Facade & Settings;
}
