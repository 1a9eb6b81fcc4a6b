import { features } from '../features';
import { report } from '../reactive';
import { untilFetched } from '../until-fetched';
import type { Base } from './base';
import { ElementConfig, type Given, type Kind } from './configs';

/** Components that others open or place by name. Each feature adds its own here, as types only. */
export interface Types {}

type Name = keyof Types & string;
type Of<K extends Name> = Types[K] extends Base ? Types[K] : never;

const loaders = new Map<string, () => Promise<Kind<any>>>();
const loaded = new Map<string, Kind<any>>();
const awaited = new Map<string, Set<() => void>>();

export function register<K extends Name>(type: K, load: () => Promise<Kind<Of<K>>>) {
  loaded.delete(type);
  loaders.set(type, load);
  if (awaited.get(type)?.size) void bring(type);
}

/** Whether a package brings such components. */
export const isRegistered = (type: string) => loaders.has(type);

/** The class that answers to a name, once it has been loaded. */
export const kindNamed = (type: string): Kind<any> | null => loaded.get(type) ?? null;

/** Loads the class that answers to a name; null while no package brings it. */
async function loadKind(type: string): Promise<Kind<any> | null> {
  if (!loaders.has(type)) await features();
  const load = loaders.get(type);
  if (!loaded.has(type) && load) loaded.set(type, await load());
  return kindNamed(type);
}

/** Fetches a class ahead of whoever will make one. */
export const preload = (type: string): Promise<unknown> => loadKind(type).catch(report);

async function bring(type: string) {
  const isAwaited = () => !!awaited.get(type)?.size;
  if (!(await untilFetched(() => loadKind(type), isAwaited))) return;
  const arrived = awaited.get(type) ?? [];
  awaited.delete(type);
  for (const each of arrived) each();
}

/** Calls back once a package has brought the class, maybe never; answers how to stop waiting. */
export function whenLoaded(type: string, arrived: () => void): () => void {
  const waiting = awaited.get(type) ?? new Set();
  awaited.set(type, waiting.add(arrived));
  void bring(type);
  return () => waiting.delete(arrived);
}

/** Makes a component that another package brings, loading that package when it is the first. */
export async function make<K extends Name>(type: K, given: Given<Of<K>['$settings']> = {}): Promise<Of<K>> {
  const kind = await loadKind(type);
  if (!kind) throw new Error(`No package brings "${type as string}"`);
  return new kind().configureWith(given, null) as Of<K>;
}

/** An element that another package brings; it appears when its class has arrived, and not at all without it. */
export function named<K extends Name>(type: K, given?: Given<Of<K>['$settings']>): ElementConfig<Of<K>>;
export function named<T extends Base>(type: string, given?: Given<T['$settings']>): ElementConfig<T>;
export function named(type: string, given = {}) {
  return new ElementConfig<Base>(type, given);
}

/** The nearest component above of a kind that can't be imported from here. */
export const above = <K extends Name>(me: Base, type: K) => me.upTo(type) as Of<K> | null;
