/** Whether a value is null, undefined, an empty text or an empty list; 0 and false are not. */
export const isEmpty = (value: unknown) =>
  value == null || value === '' || (Array.isArray(value) && !value.length);

export const isPlainObject = (value: unknown): value is Record<string, any> => {
  if (typeof value !== 'object' || value === null) return false;
  const prototype = Object.getPrototypeOf(value);
  return prototype === Object.prototype || prototype === null;
};

export const isValidDate = (value: unknown): value is Date =>
  value instanceof Date && !Number.isNaN(value.getTime());

/** Compares by content: lists, plain objects and dates by what they hold, anything else by identity. */
export function areEqual(a: unknown, b: unknown): boolean {
  if (a === b || Object.is(a, b)) return true;
  if (a instanceof Date && b instanceof Date) return Object.is(a.getTime(), b.getTime());
  if (Array.isArray(a) && Array.isArray(b))
    return a.length === b.length && a.every((each, index) => areEqual(each, b[index]));
  if (!isPlainObject(a) || !isPlainObject(b)) return false;
  const names = Object.keys(a);
  return (
    names.length === Object.keys(b).length &&
    names.every((name) => Object.hasOwn(b, name) && areEqual(a[name], b[name]))
  );
}

const unsafeNames = new Set(['__proto__', 'constructor', 'prototype']);

/** Names that could reach an object's prototype when outside data is merged into it. */
export const isSafeName = (name: string) => !unsafeNames.has(name);

/** Kinds of empty members that stay. */
export interface Kept {
  readonly arrays?: boolean;
  readonly objects?: boolean;
  readonly strings?: boolean;
}

const isEmptyObject = (value: unknown) => isPlainObject(value) && !Object.keys(value).length;

/** A copy without empty members at any depth. Lists never keep empty texts and lists. */
export function pruneEmpty<T>(value: T, kept: Kept = {}): T {
  const isLeft = (each: unknown) => !isEmpty(each) && (kept.objects || !isEmptyObject(each));
  if (Array.isArray(value)) return value.map((each) => pruneEmpty(each, kept)).filter(isLeft) as T;
  if (!isPlainObject(value)) return value;
  const isMember = (each: unknown) =>
    isLeft(each) || (each === '' && kept.strings) || (Array.isArray(each) && kept.arrays);
  const pruned = Object.entries(value)
    .filter(([name]) => isSafeName(name))
    .map(([name, each]) => [name, pruneEmpty(each, kept)] as const)
    .filter(([, each]) => isMember(each));
  return Object.fromEntries(pruned) as T;
}

/** A copy without members that are null or undefined. */
export const pruneNil = <T>(value: T): T => pruneEmpty(value, { arrays: true, objects: true, strings: true });

function merge(below: unknown, above: unknown): unknown {
  if (!isPlainObject(below) || !isPlainObject(above)) return above;
  const merged = { ...below };
  for (const name of Object.keys(above).filter(isSafeName))
    merged[name] = Object.hasOwn(below, name) ? merge(below[name], above[name]) : above[name];
  return merged;
}

/** Lays values over defaults, member by member at any depth, and leaves out what is empty. */
export const mergeAndPrune = <T extends object>(values: Partial<T> | null, defaults: T): Partial<T> =>
  pruneEmpty(merge(defaults, values ?? {}) as Partial<T>);

type Some<T> = T | readonly T[];

/** Values and lists of values as one list without what is empty. */
export const cleanPush = <T>(...values: readonly Some<T>[]): NonNullable<T>[] =>
  (values.flat() as T[]).filter((value) => !isEmpty(value)) as NonNullable<T>[];

/** Values and lists of values as one list, each value once and without what is empty. */
export const cleanMerge = <T>(...values: readonly Some<T>[]): NonNullable<T>[] => [
  ...new Set(cleanPush(...values)),
];

/** Takes the first one that is meant out of a list. */
export function takeFirst<Item>(items: Item[], isMeant: (item: Item) => boolean): Item | undefined {
  const at = items.findIndex(isMeant);
  return at < 0 ? undefined : items.splice(at, 1)[0];
}
