import { report } from './reactive';

const pause = 2000;

/** Without a connection code may not come: it is asked for again for as long as it is wanted. */
export async function untilFetched<T>(fetch: () => Promise<T>, isWanted: () => boolean): Promise<T | null> {
  while (isWanted()) {
    try {
      return await fetch();
    } catch (error) {
      report(error);
      await new Promise((later) => setTimeout(later, pause));
    }
  }
  return null;
}
