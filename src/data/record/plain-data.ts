/** Null, nothing, the empty text and the empty list; 0 and false are values. */
export const isEmpty = (value: unknown) =>
  value == null || value === '' || (Array.isArray(value) && !value.length);

export const isPlainObject = (value: unknown): value is Record<string, unknown> => {
  if (typeof value !== 'object' || value === null) return false;
  const prototype = Object.getPrototypeOf(value);
  return prototype === Object.prototype || prototype === null;
};

/** Compares by content: lists, plain objects and dates by what they hold, anything else by identity. */
export function isEqual(a: unknown, b: unknown): boolean {
  if (Object.is(a, b)) return true;
  if (a instanceof Date && b instanceof Date) return Object.is(a.getTime(), b.getTime());
  if (Array.isArray(a) && Array.isArray(b))
    return a.length === b.length && a.every((each, index) => isEqual(each, b[index]));
  if (!isPlainObject(a) || !isPlainObject(b)) return false;
  const names = Object.keys(a);
  return (
    names.length === Object.keys(b).length &&
    names.every((name) => Object.hasOwn(b, name) && isEqual(a[name], b[name]))
  );
}

const unsafeNames = new Set(['__proto__', 'constructor', 'prototype']);

/** Names that could reach an object's prototype when outside data is merged into it. */
export const isSafeName = (name: string) => !unsafeNames.has(name);

/** A copy without empty members at any depth; empty texts stay when asked. */
export function pruneEmpty<T>(value: T, keepTexts = false): T {
  const isLeft = (each: unknown) => {
    if (each === '') return keepTexts;
    return !isEmpty(each) && !(isPlainObject(each) && !Object.keys(each).length);
  };
  if (Array.isArray(value)) return value.map((each) => pruneEmpty(each, keepTexts)).filter(isLeft) as T;
  if (!isPlainObject(value)) return value;
  const pruned = Object.entries(value)
    .filter(([name]) => isSafeName(name))
    .map(([name, each]) => [name, pruneEmpty(each, keepTexts)] as const)
    .filter(([, each]) => isLeft(each));
  return Object.fromEntries(pruned) as T;
}
