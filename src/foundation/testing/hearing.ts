import { afterAll, vi } from 'vitest';

/** Imports what hears the keys or taps of the whole page. It ends with the file's tests: the next ones run in that page. */
export async function hearing(load: () => Promise<unknown>) {
  const added = vi.spyOn(document, 'addEventListener');
  await load();
  const calls = [...added.mock.calls];
  added.mockRestore();
  afterAll(() => calls.forEach((call) => document.removeEventListener(...call)));
}
