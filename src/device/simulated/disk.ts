/** Where a simulated device keeps what outlives the page. */
export interface Disk {
  /**
   * Gives undefined for a name that was not written, and equally for one whose value was
   * overwritten with undefined.
   */
  read<T>(name: string): Promise<T | undefined>;
  /**
   * Writing undefined is how a value is removed; there is no separate call for it.
   */
  write(name: string, value: unknown): Promise<void>;
}

/** Lasts as long as the object does. */
export function memoryDisk(): Disk {
  const kept = new Map<string, unknown>();
  return {
    // Hands back the very object that was written, so changing it later changes what is kept.
    // `browserDisk` stores a copy instead.
    read: async <T>(name: string) => kept.get(name) as T | undefined,
    write: async (name, value) => void kept.set(name, value),
  };
}

const answerOf = <T>(request: IDBRequest<T>) =>
  new Promise<T>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error ?? new Error('The browser keeps nothing'));
  });

const shelf = 'kept';

function openShelf() {
  const request = indexedDB.open('simulated-device', 1);
  // Runs when the browser has no such database yet or one of a lower version. Another store would
  // need a higher version, or existing databases would lack it and `transaction` would throw.
  request.onupgradeneeded = () => request.result.createObjectStore(shelf);
  return answerOf(request);
}

export function browserDisk(): Disk {
  let opened: Promise<IDBDatabase> | null = null;
  // Keeps the promise, not the finished database, so calls that come while it is still opening
  // share one connection.
  const open = () => (opened ??= openShelf());
  return {
    async read<T>(name: string) {
      const found = (await open()).transaction(shelf).objectStore(shelf).get(name);
      return answerOf(found as IDBRequest<T | undefined>);
    },
    async write(name, value) {
      await answerOf((await open()).transaction(shelf, 'readwrite').objectStore(shelf).put(value, name));
    },
  };
}
