import type { Base } from './base';
import { ElementConfig, type Given, type Kind } from './configs';

/** Components that others open or place by name. Each feature adds its own here, as types only. */
export interface Types {}

type Name = keyof Types & string;
type Of<K extends Name> = Types[K] extends Base ? Types[K] : never;

const loaders = new Map<string, () => Promise<Kind<any>>>();
const loaded = new Map<string, Kind<any>>();

export function register<K extends Name>(type: K, load: () => Promise<Kind<Of<K>>>) {
  loaders.delete(type);
  loaded.delete(type);
  loaders.set(type, load);
}

/** Whether a package brings such components. */
export const isRegistered = (type: string) => loaders.has(type);

/** The class that answers to a name, once it has been loaded. */
export const kindNamed = (type: string): Kind<any> | null => loaded.get(type) ?? null;

/** Loads the class that answers to a name; null while no package brings it. */
export async function loadKind(type: string): Promise<Kind<any> | null> {
  const load = loaders.get(type);
  if (!loaded.has(type) && load) loaded.set(type, await load());
  return kindNamed(type);
}

/** Makes a component that another package brings, loading that package when it is the first. */
export async function make<K extends Name>(type: K, given: Given<Of<K>['$settings']> = {}): Promise<Of<K>> {
  const kind = await loadKind(type);
  if (!kind) throw new Error(`No package brings "${type as string}"`);
  return new kind().configure(given, null) as Of<K>;
}

/** An element that another package brings; it appears when its class has arrived, and not at all without it. */
export function named<K extends Name>(type: K, given?: Given<Of<K>['$settings']>): ElementConfig<Of<K>>;
export function named<T extends Base>(type: string, given?: Given<T['$settings']>): ElementConfig<T>;
export function named(type: string, given = {}) {
  return new ElementConfig<Base>(type, given);
}

/** The nearest component above of a kind that can't be imported from here. */
export const above = <K extends Name>(me: Base, type: K) => me.upTo(type) as Of<K> | null;
