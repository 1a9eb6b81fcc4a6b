import { isPlainObject } from '../values';
import type { Base } from './base';

export type Kind<T extends Base = Base> = new () => T;

/** Written as a method, so that an input for any value can show a field of one type. */
type Back<T, Me> = { set(value: T, me: Me): void }['set'];

/** A value that follows what its function reads; with `set`, the other way too. */
export class Bound<T, Me = unknown> {
  constructor(
    readonly get: (me: Me) => T | undefined,
    readonly set?: Back<T, Me>,
  ) {}

  /** The same binding read from another place: an element's settings follow its owner. */
  for(me: Me): Bound<T> {
    const { set } = this;
    return new Bound<T>(() => this.get(me), set && ((value) => set(value, me)));
  }
}

export const bound = <T>(get: () => T | undefined, set?: (value: T) => void) => new Bound<T>(get, set);

/** What a two-way binding writes into: a record. */
export interface FieldHolder<Values> {
  readonly $values: Values;
  get(name: string): any;
  set(name: string, value: any): unknown;
}

/** Shows a field of a record that may be absent or change, and writes into the record that it showed. */
export class BoundField<T, Me = unknown> extends Bound<T, Me> {
  constructor(
    readonly holder: (me: Me) => FieldHolder<any> | null | undefined,
    readonly name: string,
  ) {
    super((me) => holder(me)?.get(name));
  }

  override for(me: Me): Bound<T> {
    return new BoundField<T>(() => this.holder(me), this.name);
  }
}

export const field = <Me, Values, Name extends keyof Values & string>(
  holder: (me: Me) => FieldHolder<Values> | null | undefined,
  name: Name,
) => new BoundField<Values[Name], Me>(holder, name) as Bound<Values[Name], Me>;

/** Settings as a creator writes them: plain values or bindings. */
export type Given<Settings> = { [Name in keyof Settings]?: Settings[Name] | Bound<Settings[Name]> };

/** Names a component that its owner will build: its class, or the name under which another package brings it. */
export class ElementConfig<T extends Base> {
  constructor(
    readonly kind: Kind<T> | string,
    readonly given: Given<T['$settings']>,
    /** There only once a subclass or creator says more of it. */
    readonly isSpare = false,
  ) {}
}

export const element = <T extends Base>(kind: Kind<T>, given: Given<T['$settings']> = {}) =>
  new ElementConfig<T>(kind, given);

/** The same for an element that most of the class's components do without. */
export const spare = <T extends Base>(kind: Kind<T>, given: Given<T['$settings']> = {}) =>
  new ElementConfig<T>(kind, given, true);

/**
 * What an element can be set to: nothing, the declared one, a component of its own, another one to build,
 * or settings laid over those that it has.
 */
export type Slot<T extends Base> = null | boolean | T | ElementConfig<T> | Given<T['$settings']>;

/** Lays settings over settings, member by member; whatever isn't a plain object replaces. Changes neither. */
export function mergeSettings(old: any, value: any): any {
  if (value instanceof ElementConfig) {
    return old instanceof ElementConfig
      ? new ElementConfig(value.kind, mergeSettings(old.given, value.given))
      : value;
  }
  if (old instanceof ElementConfig) {
    return isPlainObject(value) ? new ElementConfig(old.kind, mergeSettings(old.given, value)) : value;
  }
  if (!isPlainObject(old) || !isPlainObject(value)) return value;
  const merged: Record<string, unknown> = { ...old };
  for (const name of Object.keys(value)) merged[name] = mergeSettings(old[name], value[name]);
  return merged;
}
