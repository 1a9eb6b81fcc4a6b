/*
 * Replaces both web storages of the global object with ones in memory, and hands the way back to
 * temporary().
 */
import { temporary } from '../../device/temporary';

const names = ['sessionStorage', 'localStorage'] as const;

/** Gives a test outside a browser its two storages, empty. */
export function withWebStorage() {
  const page = globalThis as Record<string, unknown>;
  // Descriptors, not values: a storage defined by a getter comes back as that getter, and one that
  // didn't exist is deleted again.
  const before = names.map((name) => Object.getOwnPropertyDescriptor(page, name));
  for (const name of names)
    Object.defineProperty(page, name, { configurable: true, writable: true, value: memoryStorage() });
  temporary(() => {
    names.forEach((name, index) => {
      if (before[index]) Object.defineProperty(page, name, before[index]);
      else delete page[name];
    });
  });
}

function memoryStorage() {
  const items = new Map<string, string>();
  return {
    getItem: (key: string) => items.get(key) ?? null,
    setItem: (key: string, value: string) => void items.set(key, value),
    removeItem: (key: string) => void items.delete(key),
    clear: () => items.clear(),
  };
}
